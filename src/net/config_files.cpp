// The small texts with which the server tunes a running game. Until one arrives, the defaults of
// the shared state hold.

#include <algorithm>

#include "app/game_in_buy.h"
#include "app/systems.h"
#include "data/game_params.h"
#include "data/game_singletons.h"
#include "data/map_loader.h"
#include "data/state_loader.h"
#include "net/network.h"
#include "net/requests.h"
#include "net/text_groups.h"
#include "platform/log.h"
#include "ui/battle/battle_ui.h"
#include "ui/shop/shop.h"

namespace {

CXGameUIShop* GetShop() {
  const CXRenderBattleUI* root = GetBattleUI();
  return root != nullptr ? root->m_pGameUIShop.get() : nullptr;
}

// Numbers or texts in a row, up to "#". False when there is none.
template <class T, size_t kCount, class Take>
bool ReadList(Tokens tokens, T (&list)[kCount], Take take) {
  if (tokens.IsEnd()) return false;
  for (size_t i = 0; i < kCount && !tokens.IsEnd() && !tokens.IsEndMark(); ++i) {
    ReadFields(tokens, {&list[i]});
    take(static_cast<int>(i) + 1, list[i]);
  }
  return true;
}

// Levels, waves and prices are computed with these numbers.
constexpr int kLargest = 1000000;
constexpr float kLargestRate = 10000;

// Ads are on or off by the first number; 1 leaves it to the second, which names a provider.
void SwitchAds() {
  CXGameInBuy* bridge = CXGameInBuy::GetInstPtr();
  const int mode = Params().m_iGameParams[PARAM_ADS];
  if (bridge == nullptr) return;
  int argument = 0;
  if (mode == 1) {
    const int provider = Params().m_iGameParams[PARAM_ADS_PROVIDER];
    const bool known = bridge->GetDeviceSDKVersion() != 0;
    const bool needsVersion = provider >= 4 && provider <= 6;
    bridge->m_iDisableAds = provider == 0 || provider == 1 || (needsVersion && known) ? 0 : 1;
    argument = known && (provider == 4 || provider == 6);
  } else if (mode != 0) {
    bridge->m_iDisableAds = 0;
  }
  if (bridge->m_iDisableAds == 0) bridge->OnInitializeAdmobAds(argument);
}

}  // namespace

bool CCNetwork::OnDownloadStateData(const std::string& text, int table) {
  CXStateLoader& states = *CXStateLoader::GetInstPtr();
  states.Release(table);
  states.LoadData(text, table);
  return true;
}

bool CCNetwork::OnDownloadTileData(const std::string& text) {
  CXMapLoader* map = GetMapLoader();
  if (map == nullptr) return false;
  map->Release();
  map->LoadData(text);
  return true;
}

bool CCNetwork::OnDownloadGameAds(const std::string& text) {
  auto& ads = Params().m_strGameAds;
  return ReadGroups(Tokens(text, kLines), {&ads[0], &ads[1], &ads[2], &ads[3]});
}

bool CCNetwork::OnDownloadAdsUpdate(const std::string& text) {
  CXGameUIParams& params = Params();
  auto& texts = params.m_strAdsUpdate;
  return ReadGroups(Tokens(text, kLines),
                    {&texts[0], &texts[1], &texts[2], &params.m_fAdsUpdate, &params.m_iAdsUpdate});
}

bool CCNetwork::OnDownloadGameUpdate(const std::string& text) {
  return ReadGroups(Tokens(text, kWords),
                    {&Params().m_strGameUpdateIOS, &Params().m_strGameUpdateAOS});
}

bool CCNetwork::OnDownloadGameVersion(const std::string& text) {
  CXGameUIParams& params = Params();
  const bool whole =
      ReadGroups(Tokens(text, kWholeNumbers), {&params.m_iGameCodeIOS, &params.m_iGameCodeAOS});
  platform::log("Game Code iOS: %d", params.m_iGameCodeIOS);
  platform::log("Game Code AOS: %d", params.m_iGameCodeAOS);
  if (!whole) return false;
  CXGameUIShop* shop = GetShop();
  int& told = Registry().m_iNewVersion;
  if (shop != nullptr && shop->IsNewGameVersion() != 0 && told == 0) told = 1;
  return true;
}

// Others follow from these numbers: the server's time, the ads, and the shop's offers.
bool CCNetwork::OnDownloadGameParams(const std::string& text) {
  int(&numbers)[22] = Params().m_iGameParams;
  if (!ReadList(Tokens(text, kWholeNumbers), numbers, [](int place, int& value) {
        value = std::clamp(value, -kLargest, kLargest);
        platform::log("OnDownloadGameParams, %d %d", place, value);
      }))
    return false;
  if (numbers[PARAM_TIME_AWAY] != 0) OnSend(kGetServerTime);
  SwitchAds();
  if (CXGameUIShop* shop = GetShop()) {
    shop->SetShopEventPremiumPack();
    shop->SetShopEventHeroesPack();
  }
  return true;
}

bool CCNetwork::OnDownloadGamePlayParams(const std::string& text) {
  return ReadList(Tokens(text), Params().m_fGamePlayParams, [](int place, float& value) {
    value = std::clamp(value, -kLargestRate, kLargestRate);
    platform::log("OnDownloadGamePlayParams, %d, %.3f", place, value);
  });
}

bool CCNetwork::OnDownloadGamePlayID(const std::string& text) {
  return ReadList(Tokens(text, kWords), Params().m_strGamePlayID,
                  [](int place, const std::string& id) {
                    platform::log("OnDownloadGamePlayID, %d = %s", place, id.c_str());
                  });
}

// Nothing reads the order of packs any more.
bool CCNetwork::OnDownloadGamePackIndex(const std::string& /*text*/) { return true; }

// The file has another order: both entries of one system, then both of the other.
bool CCNetwork::OnDownloadGameNewRelease(const std::string& text) {
  auto& links = Params().m_strNewRelease;
  return ReadGroups(Tokens(text, kWords), {&links[0], &links[2], &links[1], &links[3]});
}
