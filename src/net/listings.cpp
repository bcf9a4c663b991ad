#include "net/network.h"

bool CCNetwork::OnDownloadGameReadFilePVP(const std::string& /*text*/) { return false; }

bool CCNetwork::OnDownloadReadGamePVP(const std::string& /*text*/) { return false; }

bool CCNetwork::OnDownloadReadGameShark(const std::string& /*text*/) { return false; }
