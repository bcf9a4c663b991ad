#include "net/network.h"

bool CCNetwork::OnDownloadStateData(const std::string&, int) { return false; }
bool CCNetwork::OnDownloadTileData(const std::string&) { return false; }
bool CCNetwork::OnDownloadGameAds(const std::string&) { return false; }
bool CCNetwork::OnDownloadAdsUpdate(const std::string&) { return false; }
bool CCNetwork::OnDownloadGameUpdate(const std::string&) { return false; }
bool CCNetwork::OnDownloadGameVersion(const std::string&) { return false; }
bool CCNetwork::OnDownloadGameParams(const std::string&) { return false; }
bool CCNetwork::OnDownloadGamePlayParams(const std::string&) { return false; }
bool CCNetwork::OnDownloadGamePlayID(const std::string&) { return false; }
bool CCNetwork::OnDownloadGamePackIndex(const std::string&) { return false; }
bool CCNetwork::OnDownloadGameNewRelease(const std::string&) { return false; }
