#include <algorithm>
#include <cmath>

#include "app/mouse.h"
#include "app/music.h"
#include "app/system_basic.h"
#include "app/systems.h"
#include "ui/battle/battle_ui.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/scene.h"
#include "ui/battle/stage/stage.h"
#include "ui/shop/catalogue.h"
#include "ui/shop/factory_pack.h"
#include "ui/shop/shop.h"
#include "ui/shop/shop_buttons.h"
#include "ui/shop/speed_ads.h"
#include "ui/widgets/popup.h"

// The game-pack tab: nine pages of four places, turned by a swipe or by two arrows. A card's button
// only notes the product: the shop's next frame starts the purchase.

namespace {

constexpr int kPages = ID_GAME_EVENT_PACKS / kCardsOnPage;

// Pages whose cards show no unit
bool ShowsUnits(int page) { return page != 0 && page != kPages - 1; }

void TurnPage(CXGameUIShop& shop, int by) {
  shop.m_iGamePackPage = (shop.m_iGamePackPage + by + kPages) % kPages;
}

bool IsAnyClicked(const CXGameUIShop& shop) {
  return std::any_of(&shop.m_pXButton[0], &shop.m_pXButton[CXGameUIShop::kButtons],
                     [](const CXButton& button) { return button.m_iClick != 0; });
}

// True when the finger turned the page: nothing else is pressed in such a frame.
bool Swipe(CXGameUIShop& shop) {
  constexpr float kFaster = 1.65f, kLeast = 10;
  XTouchControl touch;
  if (GetMouse()->IsTouched(ID_TOUCH_MOVED, {0, 165}, {1136, 450}, &touch) != 1) return false;
  const float way = (touch.m_vPos.x - touch.m_vPrevPos.x) * kFaster;
  if (std::abs(way) <= kLeast) return false;
  if (IsAnyClicked(shop)) return true;
  TurnPage(shop, way > 0 ? -1 : 1);
  for (int i = 0; i < CXGameUIShop::kButtons; ++i) shop.m_pXButton[i].Reset();
  return true;
}

void PressArrows(CXGameUIShop& shop) {
  for (int side = 0; side < 2; ++side) {
    if (!IsClicked(shop.m_pXButton[kShopPage + side], GetPageArrow(side))) continue;
    CXMusic::OnPlayWave(kWaveSelect);
    TurnPage(shop, side == 0 ? -1 : 1);
    return;
  }
}

// Whether a button can be pressed now, beside what its card asks for.
bool IsAsleep(CardKind kind, int card, int place) {
  switch (kind) {
    case CardKind::pack: return IsPackOwned(card);
    case CardKind::speed2X: return OwnsDoubleSpeed();
    case CardKind::speed3X: return place == 0 && AdsAreOff();
    case CardKind::dayOffers: return IsOfferTaken(false, place);
    case CardKind::monthOffers: return IsOfferTaken(true, place);
    default: return false;
  }
}

// The first pressed button of a card, -1 for none.
int FindPressed(CXGameUIShop& shop, CardKind kind, int card,
                const std::vector<XCardButton>& buttons) {
  for (int i = 0; i < static_cast<int>(buttons.size()); ++i)
    if (!IsAsleep(kind, card, i) &&
        IsClicked(shop.m_pXButton[buttons[i].iButton], buttons[i].frame))
      return i;
  return -1;
}

}  // namespace

void CXGameUIShop::LoadUnits() {
  constexpr int kAsked = 1, kLoads = 2, kLoaded = 3;
  if (m_iShopPlayerLoadStep == kAsked) {  // the empty cards show themselves first
    m_iShopPlayerLoadStep = kLoads;
    return;
  }
  if (m_iShopPlayerLoadStep != kLoads || !ShowsUnits(m_iGamePackPage)) return;
  CXGameUIScene& scene = *GetGameUIScene();
  if (scene.m_iGameVideoReward == 0) GetGameUIStage()->ResetVisibleAdFullReward();
  scene.OnLoadShopPlayer(kHeroes, 0);
  scene.OnLoadShopPlayer(kDroids, 10);
  scene.OnLoadShopPlayer(kBugs, 10);
  scene.OnLoadShopPlayer(kDevils, 8);
  GetGameUIStage()->CreateSpritePlayerBodyID();
  m_iShopPlayerLoadStep = kLoaded;
}

void CXGameUIShop::OnMoveGamePack() {
  LoadUnits();
  if (m_iShopTab == kGamePacks) {
    if (Swipe(*this)) return;
    PressArrows(*this);
  }
  if (IsSliding() || m_iTick == 0) return;
  for (int slot = 0; slot < kCardsOnPage; ++slot)
    OnMoveGameCard(GetCardPlace(m_vPos, slot), 2 - slot % 2, slot,
                   c_iGameEventPackIndex[kCardsOnPage * m_iGamePackPage + slot]);
}

void CXGameUIShop::OnMoveGameCard(PVRTVec3 pos, int, int slot, int card) {
  const CardKind kind = GetCardKind(card, slot);
  if (kind == CardKind::none) return;
  const bool forSpeed = kind == CardKind::speed2X || kind == CardKind::speed3X;
  if (forSpeed) PrepareAds();
  const auto buttons = GetCardButtons(card, slot, {pos.x, pos.y}, m_vPos.y);
  const int pressed = FindPressed(*this, kind, card, buttons);
  if (pressed >= 0) {
    if (kind == CardKind::speed3X && !OwnsDoubleSpeed()) {
      GetBattleUI()->AddNotice(GameText(kTextShop, 13));
      return;
    }
    ChooseCard(card);
  }
  if (pressed >= 0) {
    if (kind == CardKind::doublePack) m_iGameCardIndex = slot;
    if (card == kCardFactory && IsFactoryGiftLeft())
      AskFactoryGift();
    else if (buttons[pressed].iProduct != kWatchAd)
      BuyFromCard(buttons[pressed].iProduct);
    else
      kind == CardKind::speed2X ? MoveGamePack2XADS() : MoveGamePack3XADS();
  }
  if (kind == CardKind::speed2X) OnMoveGamePack2XADS();
  if (kind == CardKind::speed3X) OnMoveGamePack3XADS();
  if (card == kCardFactory) PayFactoryGift();
}
