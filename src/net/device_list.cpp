#include "net/network.h"

bool CCNetwork::OnDownloadGameDeviceID(const std::string&) { return false; }
bool CCNetwork::OnDownloadGameMore01(const std::string&) { return false; }
