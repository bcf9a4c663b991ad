#include "net/network.h"

bool CCNetwork::OnDownloadGetCurrentTimer(const std::string&) { return false; }
bool CCNetwork::OnDownloadGetSetCurrentTimer(const std::string&) { return false; }
bool CCNetwork::OnDownloadGetGamePackTimer(const std::string&) { return false; }
bool CCNetwork::OnDownloadGetSetGamePackTimer(const std::string&) { return false; }
