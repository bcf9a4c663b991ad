#include <cstdio>

#include "app/mouse.h"
#include "app/surface.h"
#include "app/system_basic.h"
#include "app/system_files.h"
#include "data/file_io.h"
#include "data/item_ids.h"
#include "render/render2d.h"
#include "ui/battle/scene.h"
#include "ui/lobby/elements/draw_blocks.h"
#include "ui/lobby/elements/draw_parts.h"
#include "ui/lobby/elements/element_catalogue.h"
#include "ui/lobby/elements/element_draw.h"
#include "ui/lobby/elements/mini_shop.h"
#include "ui/lobby/suit_levels.h"
#include "ui/widgets/sheet_button.h"

namespace {

constexpr int kWornFrame = 7;

// --- Suits ---

void DrawSuitIcon(const XElementDraw& draw, const XRenderDESC& desc) {
  CXSurface::OnBeginClip(kSuitListArea);
  CXRender2D::DrawSpriteSDF(CXGameUIScene::GetSheet(ui_battle25), draw.vPos, {0, 0, 0},
                            {0.95f, 0.95f, 0.95f}, &desc);
  CXSurface::OnEndClip({1, 1, 1, 1});
}

// A pack's suit that was earned asks to be taken.
bool IsEarned(const XItemProgress& suit) {
  return !suit.IsOwned() && suit.pPrice->iPack != 0 &&
         GetSave<CXFileIOGameEquip>()->m_XGameEquipItems[0][suit.iIndex].iQuest != 0;
}

struct SuitValue {
  float fShown;
  std::string strUnit;
};

SuitValue GetShownValue(int ability, float value) {
  constexpr float kTicks = 30;
  if (ability == kAbilityGiant || ability == kAbilitySafety || ability == kAbilityShadow)
    return {value / kTicks, " " + GameText(kTextCaptions, 27)};
  if (ability == kAbilitySkills) return {value, ""};
  return {value * 100, " %"};
}

void DrawAbilities(const XItemProgress& suit) {
  constexpr PVRTVec3 kPink = colour(244, 138, 138);
  const XSuitsAbility abilities = GetSuitAbilities(
      kSuitCards.iFirst + suit.iIndex, static_cast<float>(std::max(suit.GetLevel(), 0)));
  constexpr float kFirst = 294, kStep = 24;
  float y = kFirst;
  const auto draw = [&](const std::string& text, float x, TextHAlignment align) {
    CXRender2D::DrawString(ID_FONT_REGULAR_NO_OUTLINE, text, {x, y}, 30, kPink, align,
                           TextVAlignment::center);
  };
  for (int i = 0; i < static_cast<int>(abilities.size()); ++i) {
    if (abilities[i] == 0) continue;
    const SuitValue value = GetShownValue(i, abilities[i]);
    char number[32];
    std::snprintf(number, sizeof(number), " %.1f", static_cast<double>(value.fShown));
    draw(GameText(kTextSuitGains, 2 * i) + " :", 445, TextHAlignment::left);
    draw(GameText(kTextSuitGains, 2 * i + 1) + number + value.strUnit, 669, TextHAlignment::right);
    y += kStep;
  }
}

// The suit that shoots shows its shot.
void DrawShot(const XElementDraw& draw) {
  constexpr int kMotion = 2;
  const VXSPRITE* shots = draw.scene.m_pXWindowSprite[kSheetSuitSkill];
  if (draw.element.m_iID != kShootingSuit || shots == nullptr) return;
  DrawSheetFrame({ui_battle09, 0, 0, {560, 370}, 0.3f});
  DrawSheetFrame({0,
                  kMotion,
                  GetLoopFrame(shots, kMotion, draw.element.m_iCurTick),
                  {560, 375},
                  0.3f,
                  0,
                  shots});
}

// --- Costumes ---

struct CostumeCard {
  int iHero;
  int iCostume;
};

// Only those of the selected hero are there.
bool IsShown(const XElementDraw& draw, CostumeCard& card) {
  const int number = draw.element.m_iID - kCostumeCards.iFirst;
  card = {number / 2, number % 2};
  return card.iHero == draw.scene.m_iSelectID[kSelectHero] - kHeroCards.iFirst;
}

void DrawWindowSheet(const XElementDraw& draw, SceneSheet sheet, const PVRTVec3& scale,
                     const XRenderDESC& desc) {
  CXSurface::OnBeginClip(kUnitListArea);
  CXRender2D::DrawSpriteSDF(draw.scene.m_pXWindowSprite[sheet], draw.vPos, {0, 0, 0}, scale, &desc);
  CXSurface::OnEndClip({1, 1, 1, 1});
}

void DrawCostumeFrame(const XElementDraw& draw) {
  const CXGameUIBattleMiniShop& card = draw.element;
  if (draw.scene.m_iMiniShopSelectID != card.m_iID) return;
  CXSurface::OnBeginClip(kUnitListArea);
  DrawSelectFrame(card.m_vPos,
                  card.m_vScale * (1.1f * 0.5f * 0.8f * GetHeldScale(card.m_pButton[0])));
  CXSurface::OnEndClip({1, 1, 1, 1});
}

void DrawWornMark(const XElementDraw& draw) {
  CXSurface::OnBeginClip(kUnitListArea);
  DrawSheetFrame({ui_battle04,
                  33,
                  1,
                  {draw.vPos.x + 33, draw.vPos.y - 33},
                  0.4f * GetHeldScale(draw.element.m_pButton[0])});
  CXSurface::OnEndClip({1, 1, 1, 1});
}

void DrawCostumeShade(const XElementDraw& draw, bool owned) {
  XRenderDESC desc = draw.element.m_XRenderDESC;
  desc.iCurMotion = 3;
  desc.iAniCurFrame = 5;
  desc.m_iRenderMode = kRenderShade;
  desc.m_vColor = {0, 0, 0, owned ? 0.5f : 0.8f};
  DrawWindowSheet(draw, kSheetCostume, {1, 1, 1}, desc);
}

}  // namespace

bool DrawSuitPlate(XElementDraw& draw) {
  const XItemProgress suit = FindItem(draw.element.m_iID, 0);
  if (suit.IsOwned() && GetWearer(suit) != 0) draw.desc.iAniCurFrame = kWornFrame;
  DrawClippedFace(draw, kSuitListArea);
  return true;
}

bool DrawSuitCard(XElementDraw& draw) {
  if (draw.element.m_bEnabled == 0) return true;
  const XItemProgress suit = FindItem(draw.element.m_iID, 0);
  DrawSuitIcon(draw, draw.desc);
  const bool glows = IsEarned(suit) && draw.element.m_iCurTick % 15 <= 7;
  if (glows) DrawSuitIcon(draw, Glowing(draw.desc));
  if (suit.IsOwned()) return true;
  DrawCardCover(draw, kSuitListArea, 0);
  if (!glows) DrawCardCover(draw, kSuitListArea, 0);
  return true;
}

void DrawSuitHeading(XElementDraw& draw) {
  if (draw.element.m_bEnabled == 0) return;
  const int line = 2 * draw.item.iIndex;
  const std::string name = GameText(kTextSuits, line);
  const int length = CXSystemFiles::GetConvertStringLength(name);
  DrawPanelText(name, {445, 153}, 47 * (length >= 7 ? 0.9f : 1) * (length >= 13 ? 0.85f : 1));
  DrawPanelText(GameText(kTextSuits, line + 1), {445, 178}, 30, kPanelGreen);
  DrawSheetFrame({ui_battle09, 0, 5, {550, 273}});
  DrawAbilities(draw.item);
  DrawLevelBar({{560, 225}, -97, 6}, std::min(draw.iLevel, draw.iLevelCap - 1), draw.iLevelCap);
  DrawShot(draw);
  const bool missing = !draw.item.IsOwned() && draw.item.pPrice->iPack != 0;
  if (missing && !IsEarned(draw.item)) draw.offer = {};  // it can't be bought
}

bool DrawCostumePlate(XElementDraw& draw) {
  CostumeCard card;
  if (!IsShown(draw, card)) return false;
  DrawWindowSheet(draw, kSheetCostume, draw.vScale, draw.desc);
  if (draw.element.m_bEnabled == 0) DrawCardCover(draw, kUnitListArea, 0);
  return true;
}

bool DrawCostumeCard(XElementDraw& draw) {
  CostumeCard card;
  if (!IsShown(draw, card) || draw.element.m_bEnabled == 0) return true;
  const float saved =
      GetSave<CXFileIOGameExt>()->m_XPlayerLevelIO[kLevelHeroes][card.iHero].XParts[5].fLV;
  const bool worn = (saved >= 1) == (card.iCostume == 1);
  const bool owned = FindItem(draw.element.m_iID, 0).IsOwned();
  DrawWindowSheet(draw, kSheetCostume24, draw.vScale, draw.desc);
  DrawCostumeFrame(draw);
  if (worn) DrawWornMark(draw);
  if (!owned || !worn) DrawCostumeShade(draw, owned);
  if (!owned) DrawCostumeFrame(draw);
  return true;
}
