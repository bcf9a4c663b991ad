#include "net/open_url.h"

#include <string>

#include "app/game_in_buy.h"
#include "data/constants.h"
#include "data/game_params.h"
#include "platform/settings.h"

namespace {

enum Link { kOtherGame = 0, kUpdate = 1, kStore = 2, kNewRelease = 7, kLinks = 9 };
enum Release { kReleaseAndroid = 1 };

// The server may name a better address than the one that the game knows.
std::string Address(int link) {
  switch (link) {
    case kOtherGame: return g_strStoreDetailsPrefix + Params().m_strGameAds[kReleaseAndroid];
    case kUpdate:
      return Params().m_strGameUpdateAOS.empty() ? g_strStoreLink : Params().m_strGameUpdateAOS;
    case kStore: return g_strStoreLink;
    case kNewRelease: {
      const std::string& address = Params().m_strNewRelease[kReleaseAndroid];
      return address.empty() ? g_strStoreLink : address;
    }
    default: return platform::settings().links[static_cast<size_t>(link)];
  }
}

}  // namespace

void CXGameUINetWork::SetOpenUrl(int link) {
  if (link < 0 || link >= kLinks) return;
  const std::string address = Address(link);
  if (!address.empty()) CXGameInBuy::GetInstPtr()->OnOpenUrl(address);
}
