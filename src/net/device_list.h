#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "app/singleton.h"

// Devices that get a gift once, with its amounts.
struct XGameDeviceIDLoad {
  int iReady = 0;
  std::uint64_t uGems = 0;
  std::uint64_t uGold = 0;
  std::vector<std::string> strDeviceID;
};

// The packaged list until the server's replaces it. Made anew for each request; null without a
// list.
class CXGameDeviceIDLoader : public CXSingleton<CXGameDeviceIDLoader> {
 public:
  CXGameDeviceIDLoader();
  void LoadGameDeviceID(std::string_view text);

  std::unique_ptr<XGameDeviceIDLoad> m_pXLoad;
};

// Other games to show, each with two texts.
struct XGameMoreAdv {
  int bDraw = 0;
  std::vector<std::pair<std::string, std::string>> m_vecXMore;
};

// Nothing creates it yet.
class CXGameNoticeLoader : public CXSingleton<CXGameNoticeLoader> {
 public:
  CXGameNoticeLoader();
  void LoadGameMore01(std::string_view text);

  std::unique_ptr<XGameMoreAdv> m_pXMoreAdv;
};
