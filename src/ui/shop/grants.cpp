#include <algorithm>

#include "data/file_io.h"
#include "data/game_params.h"
#include "data/game_singletons.h"
#include "data/item_prices.h"
#include "ui/battle/battle_ui.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/scene.h"
#include "ui/lobby/elements/element_catalogue.h"
#include "ui/lobby/elements/mini_shop.h"
#include "ui/shop/shop.h"

namespace {

// Against a team only the boosters help.
bool HelpsInBattle(int item) {
  return Params().m_iCombatFactory == 0 || item == 225 || item == 227 || item == 229 || item == 231;
}

bool IsOffered(const CXGameUIBattleMiniShop* item) {
  return item != nullptr && item->m_bEnabled != 0 && item->m_bShown != 0 &&
         HelpsInBattle(item->m_iID);
}

bool IsBought(const CXGameUIBattleMiniShop* item) {
  return GetSave<CXFileIOGame>()->m_XFactoryItemIO[item->m_iID - kFactoryCards.iFirst].bOwned != 0;
}

}  // namespace

void CXGameUIShop::SetBuyPlayer(int) {}
void CXGameUIShop::SetBuyPlayerLV(int, int) {}
void CXGameUIShop::SetBuySuits(int) {}
void CXGameUIShop::SetBuySuitsLV(int, int) {}
void CXGameUIShop::GamePackMineral(int, int) {}
void CXGameUIShop::GamePackGold(float, float, float, int) {}
void CXGameUIShop::GamePackFactory(int, int) {}

// Whether nothing is left to take along, or the player has chosen already.
int CXGameUIShop::IsBuyFactory() {
  if (GetBattleUI()->m_bBuyFactory != 0) return 1;
  CXGameUIScene& scene = *GetGameUIScene();
  scene.OnSetFactoryLV();
  const auto& items = scene.m_pvShopPlayer[ID_SHOPSELECT_FACTORY];
  return std::none_of(items.begin(), items.end(),
                      [](const auto* item) { return IsOffered(item) && !IsBought(item); });
}

void CXGameUIShop::SetBuyFactoryItem() {
  CXGameUIScene& scene = *GetGameUIScene();
  const CXGameUIBattleMiniShop* dearest = nullptr;
  const auto price = [](const auto* item) { return GetItemPrice(item->m_iID).iGems; };
  for (const CXGameUIBattleMiniShop* item : scene.m_pvShopPlayer[ID_SHOPSELECT_FACTORY])
    if (IsOffered(item) && !IsBought(item) && (dearest == nullptr || price(item) > price(dearest)))
      dearest = item;
  if (dearest == nullptr) return;
  scene.m_iMiniShopSelectID = scene.m_iSelectID[kSelectFactory] =
      scene.m_iLastSelectID[kSelectFactory] = Registry().m_XGameMiniShopPos[kSelectFactory].iID =
          dearest->m_iID;
}

void CXGameUIShop::OpenFactory() {
  CXGameUIScene& scene = *GetGameUIScene();
  if (scene.m_iMenuFactory != 0) return;
  Reset();
  scene.m_iMenuFactory = 1;
  scene.SetMiniShopSelectSave();
  scene.m_iMenuList = 1;
  scene.m_iMiniShopSelectID = scene.m_iLastSelectID[kSelectFactory];
}
