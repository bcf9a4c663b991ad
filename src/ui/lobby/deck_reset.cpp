#include "app/engine.h"
#include "app/mouse.h"
#include "app/system_basic.h"
#include "app/view_entry.h"
#include "data/sheet_ids.h"
#include "render/font_manager.h"
#include "render/render2d.h"
#include "ui/battle/battle_ui.h"
#include "ui/battle/scene.h"
#include "ui/battle/scene_buttons.h"
#include "ui/lobby/elements/deck_rows.h"
#include "ui/lobby/elements/mini_shop.h"
#include "ui/shop/shop.h"
#include "ui/widgets/sheet_button.h"

// The button beside the decks that empties the one in front.

namespace {

using Slot = CXGameUIBattleMiniShop;

constexpr XSheetFrame kButton{ui_battle09, 2, 1, {100, 572}, 0.7f};
constexpr PVRTVec3 kLabelBlue{118 / 255.0f, 199 / 255.0f, 1};

bool IsShown(CXGameUIScene& scene) {
  return GetView()->IsNextView() == 0 && !GetBattleUI()->m_pGameUIShop->IsOpen() &&
         scene.IsOpenMenuForPause() == 0 && IsFamilyOpen(scene, scene.m_iHeroTab);
}

bool FightsInNewDeck(CXGameUIScene& scene, int unit) {
  for (const int row : {kNewDeckRow, kNewDeckRow + 1}) {
    const Slot* slot = FindUnitInRow(scene, row, unit);
    if (slot != nullptr && slot->m_bSlotInUse != 0) return true;
  }
  return false;
}

// A family's slots name its first units until they are filled again.
int GetWaitingUnit(CXGameUIScene& scene, int row, int place) {
  const int family = GetDeckRow(row).iFamily;
  if (family < 0) return -1;
  const int unit = kUnitFamilies[family].iFirstSlot + place;
  return FightsInNewDeck(scene, unit) ? -1 : unit;
}

void Empty(CXGameUIScene& scene, int row) {
  int place = 0;
  for (Slot* slot : GetDeckSlots(scene, row)) {
    if (slot->m_iStackLevel != 0) return;
    slot->m_vPos = slot->m_vBasePos = GetDeckPlace(place, 0);
    slot->m_iSlotIndex = place;
    SetDeckSlot(*slot, 0, GetWaitingUnit(scene, row, place));
    ++place;
  }
}

}  // namespace

void CXGameUIScene::OnMoveBattleSlot() {
  if (!IsShown(*this) || m_iDeckBPreview != 0 || !IsClicked(m_pButtons[kPressDeckReset], kButton))
    return;
  EndDeckDrags(*this);
  for (const int row : {m_iHeroTab, kNewDeckRow, kNewDeckRow + 1}) Empty(*this, row);
}

// It blinks when a unit has found no free place.
void CXGameUIScene::OnDrawBattleSlot() {
  constexpr int kBlinkTicks = 30;
  if (!IsShown(*this)) return;
  DrawSheetButton(m_pButtons[kPressDeckReset], kButton);
  CXRender2D::DrawString(ID_FONT_REGULAR_NO_OUTLINE, GameText(kTextCaptions, 28), kButton.vPos, 25,
                         kLabelBlue, TextHAlignment::center, TextVAlignment::center);
  if (m_iBattleSlotHint == 0) return;
  if (m_iCurTick % 10 <= 4) DrawSheetFrame({ui_battle02, 19, 0, kButton.vPos, 0.32f});
  if (++m_iBattleSlotHint > kBlinkTicks) m_iBattleSlotHint = 0;
}
