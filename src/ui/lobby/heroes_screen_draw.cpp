#include <algorithm>

#include "app/engine.h"
#include "app/mouse.h"
#include "app/system_basic.h"
#include "app/view_entry.h"
#include "data/file_io.h"
#include "data/messages.h"
#include "data/sheet_ids.h"
#include "data/state_loader.h"
#include "data/unit_families.h"
#include "render/font_manager.h"
#include "render/render2d.h"
#include "ui/battle/battle_ui.h"
#include "ui/battle/scene.h"
#include "ui/battle/scene_buttons.h"
#include "ui/lobby/elements/deck_rows.h"
#include "ui/lobby/elements/draw_parts.h"
#include "ui/lobby/elements/element_catalogue.h"
#include "ui/lobby/elements/mini_shop.h"
#include "ui/lobby/heroes_screen.h"
#include "ui/shop/shop.h"
#include "ui/widgets/sheet_button.h"

// The heroes screen: cards on the left, the selected unit beside them, the decks below. Cards,
// slots and the unit's panel draw themselves; the rest is drawn around them.

namespace {

using Scene = CXGameUIScene;
using Slot = CXGameUIBattleMiniShop;

bool IsNewDeckInFront(Scene& scene) {
  const auto inFront = [&](int row) {
    const auto& slots = GetDeckSlots(scene, row);
    return !slots.empty() && slots.front()->m_iStackLevel == 0;
  };
  return inFront(kNewDeckRow) || inFront(kNewDeckRow + 1);
}

// --- Panels ---

// The values of a unit with three attacks begin where their heading stands.
bool HasRoomForHeading(const Scene& scene) {
  if (scene.m_pMiniShopSelect == nullptr) return true;
  if (scene.m_iHeroTab != kHeroes && scene.m_iHeroTab != kDevils) return true;
  const XUnitFamily& family = kUnitFamilies[scene.m_iHeroTab];
  const XStatePlayer* state = CXStateLoader::GetInstPtr()->GetXState(
      family.iStateTable, family.iFirstState + scene.m_pMiniShopSelect->m_iID - family.iFirstCard);
  return state == nullptr || state->iAttackMax < 3;
}

void DrawPanels(Scene& scene, bool newDeck) {
  if (!newDeck) DrawSheetFrame({ui_battle09, 0, 0, {700, 265}});
  DrawSheetFrame({ui_battle09, 0, 1, {150, 312}, 0.75f});
  DrawPanelLabel("SELECT", {22, 95});
  if (scene.IsMainMenuUnlocked(kSuitsButton) != 0) DrawPanelLabel("SUITS", {301, 300});
  if (scene.m_iHeroTab == kHeroes && scene.IsMainMenuUnlocked(kMechanicButton) != 0)
    DrawPanelLabel("MECHANIC", {301, 410});
  if (HasRoomForHeading(scene)) DrawPanelLabel("STATS", {913, 95});
}

// The family on the screen is white. The others are green while a new deck takes their units.
void DrawTabs(Scene& scene, bool newDeck) {
  constexpr PVRTVec3 kBlue = colour(150, 212, 255);  // readable in dense scripts, too
  bool title = true;
  for (const XFamilyTab& tab : GetFamilyTabs(scene)) {
    const int family = title && scene.m_bPause != 0 ? scene.m_iHeroTab : tab.iFamily;
    const PVRTVec3 tint = scene.m_iHeroTab == tab.iFamily ? g_vColorWhite
                          : newDeck                       ? kPanelGreen
                                                          : kBlue;
    if (title)
      DrawPanelText(GameText(kTextFamilies, family), {85, 40}, 55, tint, TextHAlignment::left,
                    ID_FONT_REGULAR);
    else
      DrawPanelText(GameText(kTextFamilies, family), tab.plate.vPos, 40, tint,
                    TextHAlignment::center, ID_FONT_REGULAR);
    DrawSheetFrame(tab.plate);
    title = false;
  }
}

void DrawListCovers() {
  DrawSheetFrame({ui_battle09, 0, 2, {149, 508}, 0.76f});
  DrawSheetFrame({ui_battle09, 0, 3, {149, 114}, 0.76f});
}

// --- Decks ---

// A slot in the hand lies above its neighbours.
void DrawHeldSlot(Scene& scene, int row) {
  for (Slot* slot : GetDeckSlots(scene, row))
    if (slot->m_iID == scene.m_iDeckDragID[row] && slot->m_iRowSpeed == 0) slot->OnRender2D();
}

// From the back of the stack to its front. While a slot is moved sideways only the front shows.
void DrawDecks(Scene& scene) {
  constexpr int first = kNewDeckRow, second = kNewDeckRow + 1;
  const bool resting = scene.m_vDeckSwipe.x == 0 || scene.m_bPause != 0;
  const bool held = scene.m_vDeckSwipe.x != 0 || scene.m_bPause != 0;
  const int family = std::clamp(scene.m_iHeroTab, 0, 3);
  scene.m_pSelectedDeckSlot = nullptr;
  if (resting) {
    DrawDeckRow(scene, second, 2, 2);
    DrawDeckRow(scene, first, 1, 2);
  }
  DrawDeckRow(scene, family, 0, resting ? 2 : 0);
  DrawHeldSlot(scene, family);
  if (IsDeckBought(second)) DrawDeckRow(scene, second, 0, resting ? 1 : 0);
  DrawDeckRow(scene, first, 0, 0);
  if (held && IsDeckBought(second)) DrawHeldSlot(scene, second);
  if (held) DrawHeldSlot(scene, first);
  if (scene.m_pSelectedDeckSlot != nullptr && scene.m_pSelectedDeckSlot->m_iStackLevel == 0)
    scene.m_pSelectedDeckSlot->DrawSelectedDeck();
}

// --- Locked families ---

void DrawLockedFamily(Scene& scene) {
  constexpr int kOfferLines[4] = {0, 14, 15, 13};
  const int family = scene.m_iHeroTab;
  if (family < kDroids || family > kDevils || IsFamilyOpen(scene, family)) return;
  CXRender2D::DrawRect(0, 70, 1136, 435, {0, 0, 0, 0.75f});
  DrawSheetFrame({ui_battle06, 17, 0, {568, 270}, 0.6f});
  const bool hidden = scene.m_iDeckAlertBlink != 0 && scene.m_iDeckAlertBlink % 8 < 4;
  XMessageTable& rule = family == kDevils ? g_strAlertDevilSelect : g_strAlertHeroSelect;
  if (!hidden)
    DrawPanelText(std::string(GetAlertText(rule, 1)) + "\n" + GetAlertText(rule, 2), {568, 270}, 42,
                  g_vColorWhite, TextHAlignment::center);
  DrawSheetButton(scene.m_pButtons[kPressFamilyPack], kFamilyPackButton);
  DrawPanelText(GameText(kTextWaves, kOfferLines[family]), kFamilyPackButton.vPos, 35,
                g_vColorWhite, TextHAlignment::center, ID_FONT_REGULAR);
}

}  // namespace

void DrawDeckRow(CXGameUIScene& scene, int row, int first, int last) {
  const auto& slots = GetDeckSlots(scene, row);
  const auto isShown = [&](const Slot* slot) {
    return slot->m_iStackLevel >= first && slot->m_iStackLevel <= last;
  };
  for (Slot* slot : slots)
    if (isShown(slot) && slot->m_iRowSpeed == 0) slot->OnRender2D();
  for (Slot* slot : slots) {
    if (!isShown(slot) || slot->m_iRowSpeed == 0) continue;
    const PVRTVec3 place = slot->m_vBasePos;
    slot->m_vBasePos.y += static_cast<float>(slot->m_iRowSpeed);
    slot->m_vPos = slot->m_vBasePos;
    slot->OnRender2D();
    slot->m_vPos = slot->m_vBasePos = place;
  }
}

void CXGameUIScene::OnDrawMainMenuHero() {
  if (GetView()->IsNextView() != 0 || m_iMenuHero <= kUnseenFrames) return;
  const bool newDeck = IsNewDeckInFront(*this);
  DrawUpgradeBackground(*this, false, newDeck ? m_pXWindowSprite[kSheetHeroes] : nullptr);
  DrawSheetButton(m_pButtons[kPressClose], kBackButton);
  DrawPanels(*this, newDeck);
  DrawTabs(*this, newDeck);
  DrawHeaders(*this, {kHeroesHeader, 0});
  DrawCards(*this, GetUnitCards(*this, std::clamp(m_iHeroTab, 0, 3)));
  DrawListCovers();
  DrawDecks(*this);
  OnDrawBuyBattleNewDeck();
  OnDrawBattleSlot();
  DrawLockedFamily(*this);
  GetBattleUI()->m_pGameUIShop->OnDrawMiniShop();
  DrawNewDeckIntroduction(*this);
  DrawBuyBattleNewDeck();
}
