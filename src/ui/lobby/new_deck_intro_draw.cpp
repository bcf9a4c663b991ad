#include <cmath>
#include <numbers>

#include "app/mouse.h"
#include "app/system_basic.h"
#include "data/game_params.h"
#include "data/sheet_ids.h"
#include "render/font_manager.h"
#include "render/render2d.h"
#include "ui/battle/battle_ui.h"
#include "ui/battle/scene.h"
#include "ui/battle/scene_buttons.h"
#include "ui/lobby/elements/deck_rows.h"
#include "ui/lobby/elements/details_parts.h"
#include "ui/lobby/elements/draw_parts.h"
#include "ui/lobby/elements/mini_shop.h"
#include "ui/lobby/heroes_screen.h"
#include "ui/shop/shop.h"
#include "ui/widgets/sheet_button.h"

// New decks are offered over the heroes screen, with their slots above the shade: first a hint how
// the decks turn, then the price.

namespace {

using Scene = CXGameUIScene;

std::string Text(int line) { return GameText(kTextHeadings, line); }

void WriteCentred(const std::string& text, const PVRTVec2& pos, float size,
                  int font = ID_FONT_REGULAR_NO_OUTLINE, const PVRTVec3& tint = g_vColorWhite) {
  DrawPanelText(text, pos, size, tint, TextHAlignment::center, font);
}

void DrawHint(Scene& scene) {
  constexpr PVRTVec3 kInk = colour(22, 56, 117);
  CXRender2D::DrawRectFull({0, 0, 0, 0.55f});
  DrawDeckRow(scene, kHeroes, 0, scene.m_vDeckSwipe.x == 0 || scene.m_bPause != 0 ? 2 : 0);
  const float turn = static_cast<float>(scene.m_iCurTick % 36) * 10;
  const float bob = 10 * std::sin(turn * std::numbers::pi_v<float> / 180);
  DrawSheetFrame({ui_battle04, 43, 2, {563, 440 + bob}, 0.9f});
  WriteCentred(Text(23), {563, 440 + bob}, 35, ID_FONT_REGULAR_NO_OUTLINE, kInk);
  DrawSheetButton(scene.m_pButtons[kPressClose], kBackButton);
}

// --- The offer ---

std::string GetPeriod() {
  const CXGameUIShop& shop = *GetBattleUI()->m_pGameUIShop;
  const bool korean = Params().GetLanguageCode() == LANGUAGE_KOREAN;
  const int last = shop.m_iSaleDayTo;
  return Text(1) + ": " + std::to_string(shop.m_iSaleDayFrom) + (korean ? "일 부터" : "") + "-" +
         (last == 31 ? Text(2) : std::to_string(last)) + (korean ? "일 까지" : "") + ". ";
}

void DrawOffer(const Scene& scene, const std::string& text, float price, SceneButton buy) {
  constexpr PVRTVec2 kPanel{568, 268}, kTitle{568, 49};
  const PVRTVec2 button = kBuyNewDeckButton.vPos;
  DrawSheetButton(scene.m_pButtons[kPressClose], kBackButton);
  DrawSheetFrame({ui_shop14, 5, 8, kPanel, 0.9f});
  DrawSheetFrame({ui_battle06, 1, 2, kTitle, 0.7f, 0.84f});
  DrawSheetFrame({ui_battle01, 38, 4, {568, 144}});
  WriteCentred(text, {568, 276}, 28);
  WriteCentred(Text(24), kTitle, 29, ID_FONT_REGULAR);
  WriteCentred(GetPeriod(), {568, 366}, 30);
  DrawSheetButton(scene.m_pButtons[buy], kBuyNewDeckButton);
  WriteCentred(GetDollarText(price), button + PVRTVec2{30, 0}, 40, ID_FONT_REGULAR);
  DrawRegularPrice(price, button - PVRTVec2{70, 0});
}

}  // namespace

void DrawNewDeckIntroduction(Scene& scene) {
  if (IsNewDeckHinted(scene)) DrawHint(scene);
  if (!IsNewDeckOffered(scene)) return;
  const int dollars = Params().m_iGameParams[PARAM_DECK_PRICE];
  CXRender2D::DrawRectFull({0, 0, 0, 0.7f});
  DrawDeckRow(scene, kNewDeckRow, 0, 0);
  DrawOffer(scene, Text(25), static_cast<float>(dollars) + 0.99f, kPressBuyNewDeck01);
}

// The second new deck lies behind the others: it is shown at their places.
void Scene::DrawBuyBattleNewDeck() {
  constexpr float kPrice = 7.99f;
  if (m_iDeckBPreview == 0) return;
  CXRender2D::DrawRectFull({0, 0, 0, 0.7f});
  const PVRTVec3 way = GetDeckPlace(0, 0) - GetDeckPlace(0, 2);
  for (CXGameUIBattleMiniShop* slot : GetDeckSlots(*this, kNewDeckRow + 1)) {
    const PVRTVec3 place = slot->m_vBasePos;
    slot->m_vPos = slot->m_vBasePos = place + way;
    slot->OnRender2D();
    slot->m_vPos = slot->m_vBasePos = place;
  }
  DrawOffer(*this, Text(25) + "\n\n" + Text(40), kPrice, kPressBuyNewDeck02);
}
