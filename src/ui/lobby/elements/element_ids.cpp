#include <algorithm>

#include "app/game_in_buy.h"
#include "data/game_params.h"
#include "ui/lobby/elements/element_catalogue.h"
#include "ui/lobby/elements/mini_shop.h"

// The new decks' slots are numbered on from each other, so that a slot is held within its own deck.
int CXGameUIBattleMiniShop::GetID(int base) const {
  constexpr int kFirstDeck = 40000, kSecondDeck = 40008, kSlots = 8;
  const bool newDeck = base == kFirstDeck || base == kSecondDeck;
  return newDeck ? std::clamp(m_iID, base, base + kSlots - 1) : m_iID;
}

int CXGameUIBattleMiniShop::IsMiniShopHeroID(int id) {
  return id >= kHeroCards.iFirst && id <= kHeroCards.iLast;
}

int CXGameUIBattleMiniShop::IsDeactivatedFactoryID(int /*id*/) { return 0; }

void CXGameUIBattleMiniShop::OnVisibleAdVideo() {
  ++Params().m_iVideoCount;
  CXGameInBuy::GetInstPtr()->OnVisibleAdVideo();
}

void CXGameUIBattleMiniShop::SetFactoryLV() {}

void CXGameUIBattleMiniShop::SetDebugTestGold(float& /*gold*/, unsigned long long /*amount*/) {}
