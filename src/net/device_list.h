#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "app/singleton.h"

// Devices that get a gift once, with its amounts.
struct XGameDeviceIDLoad {
  int iReady = 0;
  std::uint64_t uGems = 0;
  std::uint64_t uGold = 0;
  std::vector<std::string> strDeviceID;
};

// The list as last downloaded. Made anew for each request; null without a list.
class CXGameDeviceIDLoader : public CXSingleton<CXGameDeviceIDLoader> {
 public:
  std::unique_ptr<XGameDeviceIDLoad> m_pXLoad;
};
