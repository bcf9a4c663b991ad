// Lists of single players: that the server has a file named after the player is all it says.

#include "app/game_in_buy.h"
#include "data/game_singletons.h"
#include "net/network.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/scene.h"

bool CCNetwork::OnDownloadGameHakerList(const std::string& /*text*/) {
  if (Registry().m_iVIP == 0) Registry().m_iAdsFlag = 1;
  return true;
}

bool CCNetwork::OnDownloadGameConsent(const std::string& /*text*/) {
  if (CXGameInBuy* bridge = CXGameInBuy::GetInstPtr()) bridge->m_iDisableAds = 1;
  return true;
}

bool CCNetwork::OnDownloadGameRestrictions(const std::string& /*text*/) {
  if (CXGameUIScene* scene = GetGameUIScene()) scene->m_iGameRestrictions = 1;
  return true;
}
