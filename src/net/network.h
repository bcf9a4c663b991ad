#pragma once

#include <array>
#include <string>
#include <vector>

#include "net/server_update.h"
#include "platform/node.h"

// What became of the last request of one id. Screens look at it every frame and reset it when they
// have taken the result.
struct XGameNetworkValue {
  void Reset() { *this = {}; }

  int m_iBusy = 0;  // under way
  int m_iDone = 0;  // the last reply was accepted
  int m_iSelect = 0;
  int m_iValue = 0;
  char m_szName[64] = {};
};

// The game's only client of its server. One node lives in the root layer for the whole run. The
// table of requests (request_table.h) says where each id goes and which parser takes its reply.
class CCNetwork : public platform::Node {
 public:
  static constexpr int kTag = 1;
  static constexpr int kRequests = 136;  // 0 to 119 are fetched, 120 to 135 uploaded
  static constexpr int kFirstPost = 120;

  void Reset();
  void OnSend(int id, const XGameServerUpdate* params = nullptr);
  void OnPost(int id, const XGameServerUpdate* params = nullptr);
  void ReleaseContentsType();
  void EraseContestsType(int list);  // empties one list of markers

  // Parsers of the server's files. Each takes the whole reply and tells whether it was one.
  // config_files.cpp
  bool OnDownloadStateData(const std::string& text, int table);
  bool OnDownloadTileData(const std::string& text);
  bool OnDownloadGameAds(const std::string& text);
  bool OnDownloadAdsUpdate(const std::string& text);
  bool OnDownloadGameUpdate(const std::string& text);
  bool OnDownloadGameVersion(const std::string& text);
  bool OnDownloadGameParams(const std::string& text);
  bool OnDownloadGamePlayParams(const std::string& text);
  bool OnDownloadGamePlayID(const std::string& text);
  bool OnDownloadGamePackIndex(const std::string& text);
  bool OnDownloadGameNewRelease(const std::string& text);
  // server_time.cpp
  bool OnDownloadGetCurrentTimer(const std::string& text);
  bool OnDownloadGetSetCurrentTimer(const std::string& text);
  bool OnDownloadGetGamePackTimer(const std::string& text);
  bool OnDownloadGetSetGamePackTimer(const std::string& text);
  // device_list.cpp
  bool OnDownloadGameDeviceID(const std::string& text);
  bool OnDownloadGameMore01(const std::string& text);

  std::array<XGameNetworkValue, kRequests> m_XNetworkValue;
  int m_iPendingCount = 0;    // downloads under way
  int m_iLoadingCount = 0;    // polls of the loading since the view started
  int m_iLoadingTimeOut = 0;  // loading no longer waits
  // Lists that are on their way: [0] VS players, [1] shark players
  std::array<std::vector<int>, 2> m_vecContentsType;

 private:
  void Start(int id);
  void Error(int id);
};
