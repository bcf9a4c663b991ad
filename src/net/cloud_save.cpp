#include "net/network.h"

bool CCNetwork::SetUserIDGamePVP(const std::string& /*text*/, XGameUploadDatas& /*player*/) {
  return false;
}

bool CCNetwork::OnDownloadGameDownloadData(const std::string& /*text*/) { return false; }

bool CCNetwork::OnDownloadGameDownloadData02(const std::string& /*text*/) { return false; }
