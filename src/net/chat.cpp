#include "net/network.h"

bool CCNetwork::OnDownloadGameReadFilePVPChat(const std::string& /*text*/) { return false; }

bool CCNetwork::OnDownloadUserIDGamePVPChat(const std::string& /*text*/) { return false; }
