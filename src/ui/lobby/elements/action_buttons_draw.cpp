#include "app/system_basic.h"
#include "app/system_files.h"
#include "data/constants.h"
#include "data/file_io.h"
#include "data/sheet_ids.h"
#include "render/render2d.h"
#include "ui/battle/battle_ui.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/scene.h"
#include "ui/lobby/elements/details_parts.h"
#include "ui/lobby/elements/draw_blocks.h"
#include "ui/lobby/elements/draw_parts.h"
#include "ui/lobby/elements/element_catalogue.h"
#include "ui/lobby/elements/element_draw.h"
#include "ui/lobby/elements/mini_shop.h"
#include "ui/lobby/elements/offers.h"
#include "ui/widgets/sheet_button.h"

// The headers of the upgrade screens: each says what its press does with the selected item. The
// price stands in the panel of the item (prices_draw.cpp).

namespace {

constexpr PVRTVec3 kBlack{0, 0, 0};
constexpr TextHAlignment kCentre = TextHAlignment::center;

// Lines of the table of captions
enum CaptionLine {
  kUpgrade = 0,
  kBuy = 1,
  kPowerUp = 2,
  kRaiseLimit = 3,
  kFree = 5,
  kMission = 6,
  kUse = 8,
  kLevel = 11,
  kGet = 12,
  kTrain = 31,
};

PVRTVec2 At(const XElementDraw& draw, float x, float y) {
  return {draw.vPos.x + x, draw.vPos.y + y};
}

XItemProgress GetSelected(const CXGameUIScene& scene) {
  return FindItem(scene.m_iMiniShopSelectID,
                  scene.m_iLastSelectID[kSelectBattleShip] - kShipCards.iFirst);
}

void DrawFace(const XElementDraw& draw, const XRenderDESC& desc) {
  CXRender2D::DrawSpriteSDF(CXGameUIScene::GetSheet(draw.element.m_iSpriteSheet), draw.vPos,
                            {0, 0, 0}, draw.vScale, &desc);
}

// --- Captions ---

struct Caption {
  std::string strText;
  bool bLarge = false;   // on the button; else on a plate above it
  bool bRaised = false;  // makes room for the price
  bool bMax = false;     // nothing is left to buy
};

std::string GetLine(int line) { return GameText(kTextCaptions, line); }

// What is sold for dollars is had from the store.
int GetBuyLine(const XItemOffer& offer) { return offer.fDollars != 0 ? kGet : kBuy; }

int GetLevelLine(const XItemOffer& offer) {
  switch (offer.eStep) {
    case OfferStep::extraLevel: return kRaiseLimit;
    case OfferStep::storeLevels: return kGet;
    default: return kUpgrade;
  }
}

Caption GetUnitCaption(const XElementDraw& draw, const XItemProgress& unit) {
  const int page = draw.scene.m_iMenuPowerUp;
  const XItemOffer offer = GetItemOffer(unit, page);
  if (page != 0)
    return {GetLine(kPowerUp), true, true, unit.IsOwned() && offer.eStep == OfferStep::none};
  if (unit.IsOwned()) return {GetLine(GetLevelLine(offer))};
  if (!IsGamePaidDay(kSaleUnits)) return {GetLine(kBuy)};
  return {draw.iClearedStages < offer.iStage ? GameText(kTextMenus, 8)
                                             : GetLine(GetBuyLine(offer))};
}

Caption GetSuitCaption(const XItemProgress& suit, const XItemOffer& offer) {
  if (suit.pPrice->iPack == 0)
    return {GetLine(IsGamePaidDay(kSaleEquipment) ? GetBuyLine(offer) : kBuy)};
  const bool earned = GetSave<CXFileIOGameEquip>()->m_XGameEquipItems[0][suit.iIndex].iQuest != 0;
  return {GetLine(earned ? kFree : kMission), true};
}

// Most walkers are cheaper to wait for.
Caption GetWalkerCaption(const XItemOffer& offer) {
  constexpr int kOnSaleIn = 3, kDays = 4, kDay = 5;
  int days = 0;
  IsGamePaidWeekly(&days);
  if (offer.fDollars != 0 || days == 0) return {GetLine(GetBuyLine(offer))};
  return {GameText(kTextOffers, kOnSaleIn) + " " + CXSystemFiles::ToString(days) +
          GameText(kTextOffers, days == 1 ? kDay : kDays)};
}

Caption GetCaption(const XElementDraw& draw, const XItemProgress& item) {
  if (item.IsUnit()) return GetUnitCaption(draw, item);
  if (item.eKind == ItemKind::factory) return {"", true};
  if (item.eKind == ItemKind::none || item.eKind == ItemKind::costume) return {};
  const XItemOffer offer = GetItemOffer(item);
  const bool weapon = item.eKind == ItemKind::weapon;
  if (item.IsOwned()) return {GetLine(GetLevelLine(offer)), weapon, weapon};
  if (item.eKind == ItemKind::suit) return GetSuitCaption(item, offer);
  if (item.eKind == ItemKind::mechanic) return GetWalkerCaption(offer);
  return {GetLine(GetBuyLine(offer)), weapon, weapon};
}

void DrawCaption(const XElementDraw& draw, const Caption& caption) {
  constexpr PVRTVec3 kGreen = colour(58, 166, 67);
  if (caption.bLarge) {
    DrawPanelText(caption.strText, At(draw, 0, caption.bRaised ? -22 : 0), 40, kBlack, kCentre);
  } else if (!caption.strText.empty()) {
    DrawSheetFrame({ui_battle09, 5, 2, At(draw, 0, -37)});
    DrawPanelText(caption.strText, At(draw, 0, -37), 30, kGreen, kCentre);
  }
  if (caption.bMax)
    DrawPanelText(GetLine(kLevel) + ": MAX", At(draw, 0, 16), 45, g_vColorWhite, kCentre,
                  ID_FONT_REGULAR);
}

// --- What there is nothing to press for ---

bool IsHalfCostRunning(const CXGameUIScene& scene, const XItemProgress& unit) {
  return scene.m_iMenuPowerUp == kHalfCostPage && unit.IsOwned() &&
         GetPowerUpCount(unit, kHalfCostPage) != 0;
}

// The first look of a hero is his own.
bool IsCostumeOfShownHero(const CXGameUIScene& scene, const XItemProgress& costume) {
  return costume.iIndex / 2 == scene.m_iSelectID[kSelectHero] - kHeroCards.iFirst &&
         costume.iIndex % 2 != 0;
}

bool IsHidden(const CXGameUIScene& scene, const XItemProgress& item) {
  if (item.eKind == ItemKind::costume) return !IsCostumeOfShownHero(scene, item);
  return IsOfClosedFamily(item) || (item.IsUnit() && IsHalfCostRunning(scene, item));
}

// --- Glows and the guide ---

// Counts a glow that was started to its end, and answers whether it goes on.
bool CountGlow(int& tick, int length, int end) {
  if (tick == 0) return false;
  const bool glows = ++tick < length;
  if (tick >= end) tick = 0;
  return glows;
}

bool IsGlowing(const XElementDraw& draw) {
  CXGameUIScene& scene = *GetGameUIScene();
  constexpr int kForEver = 1 << 30;  // closing the tools ends it
  const int tick = draw.element.m_iCurTick;
  // The heroes screen below the tools is drawn, too.
  bool glows =
      draw.element.m_iID == kToolsHeader && CountGlow(scene.m_bToolsResumeSelect, 60, kForEver);
  glows |= CountGlow(scene.m_iAnswerFlash, 62, 61);
  glows |= CountGlow(GetBattleUI()->m_iCostumeNoticeTick, 180, 361);
  return (glows && tick % 20 <= 9) || (scene.m_iUpgradeGuideStep == 1 && tick % 30 <= 9);
}

// New players raise their first hero, then leave by the corner.
void Guide(const XElementDraw& draw) {
  CXGameUIScene& scene = *GetGameUIScene();
  if (scene.m_iUpgradeGuideStep == 1) {
    scene.m_iMiniShopSelectID = scene.m_iSelectID[kSelectHero] = scene.m_iMiniShopSelectSaveID =
        kHeroCards.iFirst;
    DrawHand(At(draw, 90, 5), kFromRight, 1, draw.element.m_iCurTick);
  } else if (scene.m_iUpgradeGuideStep == 2) {
    DrawHandAtBack(draw.element.m_iCurTick);
  }
}

// --- Costumes have no panel: their price stands on the button ---

void DrawCostumePrice(const XElementDraw& draw, const XItemProgress& costume) {
  const float dollars = g_XHeroCostume[costume.iIndex].m_fPrice;
  if (!costume.IsOwned()) {
    if (dollars == 0) return;
    const std::string text = GetDollarText(dollars);
    DrawPanelText(text, At(draw, 30, 0), text.size() >= 8 ? 45 * 0.85f : 45, g_vColorWhite, kCentre,
                  ID_FONT_REGULAR);
    return DrawRegularPrice(dollars, At(draw, -50, 0));
  }
  constexpr float kFull = 100, kRounding = 0.001f;
  const float progress = *costume.pLevel + kRounding;
  if (!(progress < kFull))
    return DrawPanelText(GetLine(kLevel) + ": MAX", At(draw, 0, 0), 40, g_vColorWhite, kCentre,
                         ID_FONT_REGULAR);
  DrawPanelText(GetLine(kTrain), At(draw, 0, -40), 33, g_vColorWhite, kCentre, ID_FONT_REGULAR);
  const int price = GetCostumePrice(costume.iIndex, *costume.pLevel);
  DrawPanelText(CXSystemFiles::GetComma(price), At(draw, 0, 0), price >= 1000000 ? 40 * 0.8f : 40,
                g_vColorWhite, TextHAlignment::left, ID_FONT_BOLD);
  DrawSheetFrame({ui_battle01, 16, 0, At(draw, -22, 0), 0.5f});
}

// --- The three buttons ---

void DrawHeader(const XElementDraw& draw) {
  const XItemProgress item = GetSelected(draw.scene);
  if (IsHidden(draw.scene, item)) return;
  const Caption caption = GetCaption(draw, item);
  DrawFace(draw, draw.desc);
  if (IsGlowing(draw)) DrawFace(draw, Glowing(draw.desc));
  DrawCaption(draw, caption);
  Guide(draw);
  if (item.eKind == ItemKind::costume) DrawCostumePrice(draw, item);
}

// Some factory items are sold by the pack.
void DrawStoreButton(const XElementDraw& draw) {
  const int item = draw.scene.m_iMiniShopSelectID, size = GetStorePackSize(item);
  if (size == 0 || draw.scene.m_pMiniShopSelect == nullptr) return;
  DrawFace(draw, draw.desc);
  DrawPanelText(GetDollarText(GetItemPrice(item).fDollars), At(draw, 0, 12), 45, g_vColorWhite,
                kCentre, ID_FONT_REGULAR);
  DrawPanelText("x " + CXSystemFiles::ToString(size), At(draw, 0, -14), 35, g_vColorWhite, kCentre,
                ID_FONT_BOLD);
}

// For owned ships that don't fly now.
void DrawShipButton(const XElementDraw& draw) {
  const XItemProgress ship = GetSelected(draw.scene);
  if (ship.eKind != ItemKind::ship || !ship.IsOwned() ||
      GetSave<CXFileIOBattleShip>()->m_iShipIndex == ship.iIndex)
    return;
  DrawFace(draw, draw.desc);
  DrawPanelText(GetLine(kUse), At(draw, 0, 0), 40, kBlack, kCentre);
}

}  // namespace

bool DrawActionButton(XElementDraw& draw) {
  switch (draw.element.m_iID) {
    case kFactoryStoreButton: DrawStoreButton(draw); break;
    case kShipSelectButton: DrawShipButton(draw); break;
    default: DrawHeader(draw); break;
  }
  return true;
}
