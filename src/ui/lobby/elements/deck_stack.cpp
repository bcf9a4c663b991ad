#include "ui/lobby/elements/deck_stack.h"

#include <cmath>

#include "app/system_basic.h"
#include "data/file_io.h"
#include "platform/log.h"
#include "ui/battle/battle_ui.h"
#include "ui/battle/scene.h"
#include "ui/lobby/elements/deck_rows.h"
#include "ui/lobby/elements/element_step.h"
#include "ui/lobby/elements/mini_shop.h"
#include "ui/shop/shop.h"

namespace {

using Slot = CXGameUIBattleMiniShop;

constexpr float kTurnSpeed = 16;

int RowsInStack() { return Options().m_iNewDeck02 != 0 ? 3 : 2; }

void SetMotion(CXGameUIScene& scene, int row, int speed) {
  for (Slot* slot : GetDeckSlots(scene, row)) {
    slot->m_iRowSpeed = speed;
    slot->m_bPassedOver = 0;
    if (slot->m_iRowTick == 0) slot->m_iRowTick = 1;
  }
}

// The row that comes to the front.
int RowBehind(int row) {
  if (row < kNewDeckRow) return RowsInStack() == 2 ? kNewDeckRow : kNewDeckRow + 1;
  return row == kNewDeckRow ? GetBattleFamily() : kNewDeckRow;
}

// How a row settles after the turn that began on another.
int EndMark(int began, int row) {
  const bool newDeck = row >= kNewDeckRow;
  if (began == 0 || began == kNewDeckRow + 1) return 5;
  return newDeck == (began == kNewDeckRow) ? 5 : 0;
}

// Behind a new deck the base deck of the battle's family lies in front again.
void ShowBattleFamily(CXGameUIScene& scene, int newDeck) {
  const int family = Options().m_iBattleFamily;
  if (scene.m_iHeroTab == family) return;
  scene.m_iNewDeckTab[newDeck] = -1;
  scene.m_iHeroTab = family;
  if (family >= 0 && family <= 3) scene.m_iMiniShopSelectID = scene.m_iLastSelectID[family];
}

}  // namespace

void HoldStack(XElementStep& step, int row, PVRTVec2& speed) {
  if (row >= kNewDeckRow) return;
  const CXFileIOOptionsExt& options = Options();
  if ((row != 0 && options.m_iNewDeckStage < 2) ||
      (options.m_iNewDeck01 == 0 && options.m_iNewDeckStage == 0))
    speed.y = 0;
  const bool needsUnits =
      row != 0 && (options.m_iNewDeck01 == 0 || step.scene.m_iHeroTab == options.m_iBattleFamily);
  if (!needsUnits || CountOwnedUnits(row) != 0) return;
  speed.y = 0;
  GetBattleUI()->AddToast(GameText(kTextWaves, 9 + row));
}

void BeginStackTurn(XElementStep& step, int row, const PVRTVec2& speed) {
  CXGameUIScene& scene = step.scene;
  const int needed = row == kNewDeckRow + 1 ? kNewDeckRow + 1 : kNewDeckRow;
  if (scene.m_vDeckSwipe.x != 0 || std::abs(speed.y) <= kTurnSpeed ||
      GetDeckSlots(scene, needed).empty())
    return;
  const int pace = RowsInStack() == 3 ? 28 : 16;
  scene.m_vDeckSwipe.y = speed.y;
  SetMotion(scene, row, -pace);
  SetMotion(scene, RowBehind(row), pace);
  if (row != 0) return;
  platform::log("fAccelX, fAccelY, %.2f, %.2f", speed.x, speed.y);
  EndNewDeckHint();
}

void EndNewDeckHint() {
  if (Options().m_iNewDeckStage != 1) return;
  Options().m_iNewDeckStage = 2;
  StoreSave<CXFileIOOptionsExt>();
}

bool IsStackTurned(const XElementStep& step, float fingerMove) {
  constexpr int kLongestTurn = 16;
  constexpr float kTooFar = 100;
  if (step.scene.m_vDeckSwipe.y != 0 && fingerMove > kTooFar) return true;
  for (const int row : {kNewDeckRow, kNewDeckRow + 1}) {
    const auto& slots = GetDeckSlots(step.scene, row);
    if (!slots.empty() && slots.front()->m_iRowTick >= kLongestTurn) return true;
  }
  return false;
}

void EndStackTurn(XElementStep& step, int began) {
  CXGameUIScene& scene = step.scene;
  if (began >= kNewDeckRow) ShowBattleFamily(scene, began - kNewDeckRow);
  // Each row goes one place back, the last one to the front. A second new deck that isn't bought
  // stays below.
  for (int row = 0; row < kDeckRows; ++row) {
    const auto& slots = GetDeckSlots(scene, row);
    if (slots.empty() || (row == kNewDeckRow + 1 && Options().m_iNewDeck02 == 0)) continue;
    PlaceDeckRow(scene, row, (slots.front()->m_iStackLevel + 1) % RowsInStack());
    for (Slot* slot : slots) slot->m_iRowEndMark = EndMark(began, row);
  }
  int& purpose = GetBattleUI()->m_pGameUIShop->m_iInAppPurpose;
  if (began >= kNewDeckRow && Options().m_iNewDeckStage == 2 && purpose == 1) purpose = 0;
}
