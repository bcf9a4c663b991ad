/*
 * Draws one lobby element per frame by looking its identifier up in a table and running the
 * drawing blocks found there. OnDraw is the entry point: it finds the row, fills one XElementDraw
 * and hands that same object from block to block, so what an earlier block writes is there for the
 * later ones. The plate gets the element's current transform; the blocks after it get the base
 * one. A block that returns false ends the drawing for this frame, which makes the order of the
 * calls part of the behaviour.
 */
#include "ui/lobby/elements/element_draw.h"

#include <algorithm>
#include <iterator>

#include "app/mouse.h"
#include "data/file_io.h"
#include "data/game_params.h"
#include "data/sheet_ids.h"
#include "render/render2d.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/scene.h"
#include "ui/lobby/elements/draw_blocks.h"
#include "ui/lobby/elements/element_catalogue.h"
#include "ui/lobby/elements/mini_shop.h"

namespace {

constexpr float kHeldFactor = 1.1f;
// The span from 120 to 500 is widened by 40 at both ends, which gives 80 to 540.
constexpr float kListTop = 120 - 40, kListBottom = 120 + 380 + 40;

using Scene = CXGameUIScene;

// The first row that holds an identifier counts. Elements without a row show their default look.
constexpr XElementLook kLooks[] = {
    // Units; heroes and devils have the long lists
    {kHeroCards.iFirst, kHeroCards.iLast, &Scene::m_iHeroTab, 0, DrawUnitPlate, DrawUnitCard,
     nullptr, DrawUnitExtras, FindItemValues, DrawDetails},
    {kDroidCards.iFirst, kDroidCards.iLast, &Scene::m_iHeroTab, 1, DrawUnitPlate, DrawUnitCard,
     nullptr, DrawUnitExtras, FindItemValues, DrawDetails},
    {kBugCards.iFirst, kBugCards.iLast, &Scene::m_iHeroTab, 2, DrawUnitPlate, DrawUnitCard, nullptr,
     DrawUnitExtras, FindItemValues, DrawDetails},
    {kDevilCards.iFirst, kDevilCards.iLast, &Scene::m_iHeroTab, 3, DrawUnitPlate, DrawUnitCard,
     nullptr, DrawUnitExtras, FindItemValues, DrawDetails},
    // Items, by the page of the upgrade screens
    {kToolCards.iFirst, kToolCards.iLast, &Scene::m_iMenuList, kToolsList, DrawToolPlate,
     DrawToolCard, nullptr, nullptr, FindItemValues, DrawDetails},
    {kFactoryCards.iFirst, kFactoryCards.iLast, &Scene::m_iMenuList, kFactoryList, DrawFactoryPlate,
     DrawFactoryCard, nullptr, nullptr, nullptr, DrawFactoryDetails},
    {kSuitCards.iFirst, kSuitCards.iLast, &Scene::m_iMenuList, kSuitsList, DrawSuitPlate,
     DrawSuitCard, nullptr, nullptr, FindItemValues, DrawDetails},
    {kShipCards.iFirst, kShipCards.iLast, &Scene::m_iMenuList, kShipsList, DrawShipPlate,
     DrawShipCard, nullptr, nullptr, FindItemValues, DrawDetails},
    {kWeaponCards.iFirst, kWeaponCards.iLast, &Scene::m_iMenuList, kWeaponsList, DrawWeaponPlate,
     DrawWeaponCard, nullptr, nullptr, FindItemValues, DrawDetails},
    {kMechanicCards.iFirst, kMechanicCards.iLast, &Scene::m_iMenuList, kMechanicsList,
     DrawMechanicPlate, DrawMechanicCard, nullptr, nullptr, FindItemValues, DrawDetails},
    {kCostumeCards.iFirst, kCostumeCards.iLast, nullptr, 0, DrawCostumePlate, DrawCostumeCard,
     nullptr, nullptr, nullptr, nullptr},
    // Deck slots
    {kDeckSlots[0].iFirst, kDeckSlots[0].iLast, nullptr, 0, DrawDeckPlate, DrawDeckSlot,
     DrawDeckMarks, nullptr, nullptr, nullptr},
    {kDeckSlots[1].iFirst, kDeckSlots[1].iLast, nullptr, 0, DrawDeckPlate, DrawDeckSlot,
     DrawDeckMarks, nullptr, nullptr, nullptr},
    {kDeckSlots[2].iFirst, kDeckSlots[2].iLast, nullptr, 0, DrawDeckPlate, DrawDeckSlot,
     DrawDeckMarks, nullptr, nullptr, nullptr},
    {kDeckSlots[3].iFirst, kDeckSlots[3].iLast, nullptr, 0, DrawDeckPlate, DrawDeckSlot,
     DrawDeckMarks, nullptr, nullptr, nullptr},
    {kDeckSlots[4].iFirst, kDeckSlots[5].iLast, nullptr, 0, DrawDeckPlate, DrawDeckSlot,
     DrawDeckMarks, nullptr, nullptr, nullptr},
    // Buttons
    {kFreeGemButton, kMechanicButton, nullptr, 0, DrawHubButton, nullptr, nullptr, nullptr, nullptr,
     nullptr},
    {kStageDownButton, kStageModeButton, nullptr, 0, DrawHubButton, nullptr, nullptr, nullptr,
     nullptr, nullptr},
    {kUpdateButton, kUpdateButton, nullptr, 0, DrawHubButton, nullptr, nullptr, nullptr, nullptr,
     nullptr},
    {kFreeGemButton2, kFreeGemButton2, nullptr, 0, DrawHubButton, nullptr, nullptr, nullptr,
     nullptr, nullptr},
    {kHeroesHeader, kWeaponsHeader, nullptr, 0, DrawActionButton, nullptr, nullptr, nullptr,
     nullptr, nullptr},
    {kShipSelectButton, kCostumeHeader, nullptr, 0, DrawActionButton, nullptr, nullptr, nullptr,
     nullptr, nullptr},
    {kGemsBar, kStonesBar, nullptr, 0, DrawMoneyBar, nullptr, nullptr, nullptr, nullptr, nullptr},
    {kSuitPanel, kMechanicPanel, nullptr, 0, DrawEquipPanel, nullptr, nullptr, nullptr, nullptr,
     nullptr},
};

// Scans the rows from the top with both bounds inclusive. The result is null when no row matches,
// and OnDraw then falls back to an empty row.
const XElementLook* FindLook(int id) {
  const auto* look = std::find_if(std::begin(kLooks), std::end(kLooks), [id](const auto& row) {
    return id >= row.iFirst && id <= row.iLast;
  });
  return look != std::end(kLooks) ? look : nullptr;
}

// Called once with the current transform and once with the base one. The held factor is applied to
// the scale passed in, not to draw.vScale, so the second call doesn't enlarge twice: a held
// element with scale 1 gets 1.1 both times.
void TakeLook(XElementDraw& draw, const XRenderDESC& desc, const PVRTVec3& pos,
              const PVRTVec3& scale) {
  draw.desc = desc;
  draw.vPos = pos;
  draw.vScale = draw.element.m_pButton[0].m_iPress != 0 ? scale * kHeldFactor : scale;
}

XElementDraw BeginDraw(CXGameUIBattleMiniShop& element, CXGameUIScene& scene) {
  const CXFileIOGame& game = *GetSave<CXFileIOGame>();
  XElementDraw draw{element, scene};
  // The season is clamped to the array, so -1 reads the first entry and a season past the end
  // reads the last.
  draw.iClearedStages = game.m_iStageProgress[std::clamp(
      Params().m_iCurrentSeason, 0, static_cast<int>(std::size(game.m_iStageProgress)) - 1)];
  draw.bPause = scene.IsOpenMenuForPause() != 0;
  if (element.m_pButton[0].m_iPress != 0) draw.fTextScale = kHeldFactor;
  TakeLook(draw, element.m_XRenderDESC, element.m_vPos, element.m_vScale);
  return draw;
}

// An empty slot in a row counts as a block that lets the drawing go on.
bool Runs(DrawBlock block, XElementDraw& draw) { return block == nullptr || block(draw); }

// Only the unit rows have an extras block, and their iShownValue is a tab from 0 to 3 that also
// serves as the index into m_iSelectID. Testing extras first keeps the other rows' values from
// being used as that index, and lets OnDraw call look.extras without a null test.
bool IsUnitSelected(const XElementLook& look, const XElementDraw& draw) {
  return look.extras != nullptr && draw.element.m_bEnabled != 0 &&
         draw.scene.m_iSelectID[look.iShownValue] == draw.element.m_iID;
}

void DrawDefaultLook(XElementDraw& draw) {
  CXRender2D::DrawSpriteSDF(CXGameUIScene::GetSheet(ui_battle20), draw.vPos, {0, 0, 0}, draw.vScale,
                            &draw.desc);
}

}  // namespace

void CXGameUIBattleMiniShop::OnDraw() {
  if (m_iCurTick == 0 || m_bShown == 0) return;
  CXGameUIScene& scene = *GetGameUIScene();
  // All members are zero or null, so an element without a row is tied to no tab, gets the default
  // sprite and has no further blocks.
  static constexpr XElementLook kPlain{};
  const XElementLook* found = FindLook(m_iID);
  const XElementLook& look = found != nullptr ? *found : kPlain;
  if (look.pShownBy != nullptr && scene.*look.pShownBy != look.iShownValue) return;

  XElementDraw draw = BeginDraw(*this, scene);
  // The word is compared as well as the value, because rows that depend on another word or on none
  // can hold the same numbers.
  const bool longList = look.pShownBy == &CXGameUIScene::m_iHeroTab &&
                        (look.iShownValue == 0 || look.iShownValue == 3);
  // Both limits still count as visible: a y of 80 is on screen, 79 is not. The flag only informs
  // the blocks; nothing is skipped here.
  draw.bOffScreen = longList && (m_vPos.y < kListTop || m_vPos.y > kListBottom);
  if (look.plate == nullptr)
    DrawDefaultLook(draw);
  else if (!look.plate(draw))
    return;
  if (m_bSelectable == 0) return;

  // Replaces the transform that the plate used, so this must stay after the plate and before the
  // card.
  TakeLook(draw, m_XRenderBaseDESC, m_vBasePos, m_vBaseScale);
  if (!Runs(look.card, draw) || !Runs(look.overlay, draw)) return;
  DrawSelectedDeck();
  // A false from the extras also drops the selection frame and the details panel.
  if (IsUnitSelected(look, draw) && !look.extras(draw)) return;
  DrawSelectedRect();
  // The values block has to run before the details block, which reads the item, offer and levels
  // from draw.
  if (scene.m_iMiniShopSelectID != m_iID || !Runs(look.values, draw)) return;
  Runs(look.details, draw);
}
