#include <algorithm>
#include <iterator>

#include "ui/shop/shop.h"

const int c_iGameEventPackIndex[ID_GAME_EVENT_PACKS] = {
    16, 0,  0,  0,   //
    25, 25, 24, 24,  //
    33, 33, 34, 34,  //
    22, 23, 18, 17,  //
    9,  15, 5,  11,  //
    13, 16, 14, 12,  //
    6,  7,  8,  4,   //
    10, 1,  3,  2,   //
    19, 19, 19, 19,
};

int CXGameUIShop::GetGameEventIndexID(int product) {
  const int card = std::max(product - 12, 0);
  const auto* first = std::begin(c_iGameEventPackIndex);
  const auto* last = std::end(c_iGameEventPackIndex);
  const auto* found = std::find(first, last, card);
  return found == last ? ID_GAME_EVENT_PACKS - 1 : static_cast<int>(found - first);
}

void CXGameUIShop::ShowGamePack(int product) {
  m_iEventPackIndex = GetGameEventIndexID(product);
  m_iEventPackID = c_iGameEventPackIndex[m_iEventPackIndex];
  Set(kGamePacks);
  m_iEventPackOpen = 1;
  SetEventCashEnable();
  ResetCashScroll();
  m_iGamePackPage = m_iEventPackIndex / kCardsOnPage;
  m_iGamePackSelectedID = m_iEventPackID;
  m_iGamePackSelected = 1;
}

void CXGameUIShop::SetShowEventPackBasic() {}
void CXGameUIShop::SetEventCashEnable() {}
void CXGameUIShop::SetShopEventPremiumPack() {}
void CXGameUIShop::SetShopEventHeroesPack() {}
void CXGameUIShop::OnDrawEventText() {}
void CXGameUIShop::OnMoveEventButtonSmall() {}
void CXGameUIShop::OnDrawEventButtonSmall() {}
