#include <algorithm>
#include <cmath>

#include "app/mouse.h"
#include "app/music.h"
#include "app/system_basic.h"
#include "app/systems.h"
#include "data/file_io.h"
#include "ui/battle/battle_ui.h"
#include "ui/battle/scene.h"
#include "ui/lobby/elements/deck_rows.h"
#include "ui/lobby/elements/deck_stack.h"
#include "ui/lobby/elements/element_blocks.h"
#include "ui/lobby/elements/element_step.h"
#include "ui/lobby/elements/mini_shop.h"
#include "ui/lobby/selection_save.h"
#include "ui/widgets/popup.h"
#include "ui/widgets/sheet_button.h"

// A finger on a slot of the front row: a tap selects its unit, a move sideways gives it another
// place, a swipe up or down turns the stack of rows.

namespace {

using Slot = CXGameUIBattleMiniShop;
using Scene = CXGameUIScene;

constexpr PVRTVec2 kScreen{1136, 640};
constexpr float kFingerGain = 1.65f;
constexpr float kSideways = 20, kVertical = 16, kTooFar = 100;

bool IsRowShown(Scene& scene, int row) {
  const int family = GetDeckRow(row).iFamily;
  return family < 0 || (scene.m_iHeroTab == family && IsFamilyOpen(scene, family));
}

// The deck is saved as it lies on the screen. A slot in the hand counts where it would fall back
// to: so no place has two units, whenever the game ends. Over a paused battle units only rest.
void SaveSlot(const XElementStep& step, Slot& slot) {
  const int row = FindDeckRow(slot.m_iID);
  const bool held = step.scene.m_iDeckDragID[row] == slot.m_iID;
  slot.m_iSlotIndex = FindDeckPlace(held ? step.scene.m_vDeckDragOrigin[row].x : slot.m_vBasePos.x);
  XBattleSlot& saved = GetSavedSlot(slot);
  saved.iDeckID = slot.m_iSlotUnit;
  if (!step.bPause) saved.bOpen = slot.m_bSlotInUse;
}

void SaveRow(const XElementStep& step, int row) {
  for (Slot* slot : GetDeckSlots(step.scene, row)) SaveSlot(step, *slot);
}

// --- Begin ---

// The first touch ever is answered by the guide's page about decks, unless a hint asks for it.
bool ShowsGuide(XElementStep& step, int row) {
  constexpr int kDeckPage = 6, kHinted = 1;
  if (row != 0 || Options().m_iGameTutorialFirst != 0 || Options().m_iNewDeckStage == kHinted)
    return false;
  Options().m_iGameTutorialFirst = 1;
  StoreSave<CXFileIOOptionsExt>();
  step.scene.m_iGameTutorial = 1;
  step.scene.m_iGameTutorialPage = kDeckPage;
  return true;
}

void BeginDrag(XElementStep& step, int row) {
  Scene& scene = step.scene;
  scene.m_iDeckDragID[row] = step.element.m_iID;
  scene.m_vDeckDragOrigin[row] = step.element.m_vPos;
  scene.m_vDeckDragPoint[row] = scene.m_vDeckSwipe = {0, 0, 0};
  if (row < kNewDeckRow) scene.m_iMenuPowerUp = 0;
  CXMusic::OnPlayWave(kWaveClick);
}

// A drag can lose its finger to a popup, to the background or with the screen. The next touch then
// finds all slots at their places, and no row on its way.
void EndLostDrags(XElementStep& step) {
  if (GetMouse()->IsTouched(ID_TOUCH_BEGAN, {0, 0}, kScreen) != 0) EndDeckDrags(step.scene);
}

// False when the touch went to the guide.
bool TakeTouch(XElementStep& step, int row) {
  const bool began = GetMouse()->IsTouched(ID_TOUCH_BEGAN, {step.vHit.x, step.vHit.y},
                                           {step.vHit.z, step.vHit.w}) == 1;
  if (began) {
    if (ShowsGuide(step, row)) return false;
    BeginDrag(step, row);
  }
  step.element.m_bPassedOver = step.element.m_iRowSpeed = 0;
  return true;
}

// --- Move ---

struct FingerMove {
  float fLength = 0;
  float fX = 0;           // place
  PVRTVec2 vSpeed{0, 0};  // nothing for jumps
  bool bMoved = false;
};

FingerMove GetFingerMove() {
  FingerMove move;
  XTouchControl touch;
  if (GetMouse()->IsTouched(ID_TOUCH_MOVED, {0, 0}, kScreen, &touch) == 0) return move;
  const PVRTVec2 way = touch.m_vPos - touch.m_vPrevPos;
  move.fLength = std::hypot(way.x, way.y);
  move.fX = touch.m_vPos.x;
  if (move.fLength > kTooFar) return move;
  move.bMoved = true;
  move.vSpeed = way * kFingerGain;
  if (std::abs(move.vSpeed.y) > kVertical) move.vSpeed.x = 0;
  return move;
}

// In a running battle every unit keeps its place.
void HoldInPause(XElementStep& step, int row, FingerMove& move) {
  const float limit = row < kNewDeckRow ? 200 : 20;
  if (step.scene.m_vDeckSwipe.y == 0 && std::abs(move.vSpeed.x) > limit) {
    step.scene.m_vDeckSwipe.x = 1;
    if (row == 0 && Options().m_iPauseMoveCount < 3) {
      GetBattleUI()->AddToast(GameText(kTextRefusals, 1));
      ++Options().m_iPauseMoveCount;
    }
  }
  move.vSpeed.x = 0;
}

void FollowFinger(XElementStep& step, int row, float x) {
  Slot& slot = step.element;
  slot.m_vPos.x = slot.m_vBasePos.x = std::clamp(x, step.scene.m_fDeckMinX, step.scene.m_fDeckMaxX);
  step.scene.m_vDeckDragPoint[row] = slot.m_vBasePos;
}

void MoveDrag(XElementStep& step, int row, FingerMove& move) {
  Scene& scene = step.scene;
  if (step.bPause) HoldInPause(step, row, move);
  if (!IsDeckBought(row)) move.vSpeed.x = 0;
  HoldStack(step, row, move.vSpeed);
  const bool turning = scene.m_vDeckSwipe.y != 0;
  if (!turning && std::abs(move.vSpeed.x) > kSideways) scene.m_vDeckSwipe.x = 1;
  if (std::abs(move.vSpeed.x) <= GetDeckRow(row).fFollowsFrom)
    BeginStackTurn(step, row, move.vSpeed);
  else if (!turning || GetDeckRow(row).bMovesInSwipe)
    FollowFinger(step, row, move.fX);
}

// --- End ---

void SelectUnit(XElementStep& step, int row) {
  const XUnitFamily* units = FamilyOfDeckCode(step.element.m_iSlotUnit);
  if (units == nullptr || !IsDeckBought(row)) return;
  Scene& scene = step.scene;
  const int family = static_cast<int>(units - kUnitFamilies);
  const int card = units->iFirstCard + step.element.m_iSlotUnit - units->iFirstSlot;
  RememberSelection(scene, family, card);
  scene.m_iMiniShopSelectID = card;
  scene.m_pMiniShopSelect = &step.element;
  if (row >= kNewDeckRow) {
    scene.m_iHeroTab = family;
    scene.m_iNewDeckTab[row - kNewDeckRow] = family == Options().m_iBattleFamily ? -1 : family;
  }
  if (row < kNewDeckRow || family == 0) ScrollToCard(scene, family, card);
}

void EndDrag(XElementStep& step, int row) {
  Scene& scene = step.scene;
  const bool turned = scene.m_vDeckSwipe.y != 0;
  if (scene.m_vDeckDragPoint[row] != PVRTVec3{0, 0, 0})
    step.element.m_vPos.x = step.element.m_vBasePos.x = scene.m_vDeckDragOrigin[row].x;
  else if (!turned)
    SelectUnit(step, row);
  if (turned) EndStackTurn(step, row);
  if (row == kNewDeckRow + 1) CXMusic::OnPlayWave(turned ? 43 : kWaveClick);
  scene.m_iDeckDragID[row] = 0;
  scene.m_vDeckDragOrigin[row] = scene.m_vDeckDragPoint[row] = scene.m_vDeckSwipe = {0, 0, 0};
  SaveRow(step, row);
  if (row == 0 || row >= kNewDeckRow) StoreSave<CXFileIOGame>();
  StoreSave<CXFileIOGameExt>();
}

bool IsReleased(XElementStep& step, float fingerMove) {
  if (IsStackTurned(step, fingerMove)) {
    step.element.m_pButton[0].m_iPress = 0;
    return true;
  }
  return step.bPressed || GetMouse()->IsTouched(ID_TOUCH_ENDED, {0, 0}, kScreen) != 0;
}

void MoveDraggedSlot(XElementStep& step, int row) {
  FingerMove move = GetFingerMove();
  if (move.bMoved) MoveDrag(step, row, move);
  if (IsReleased(step, move.fLength)) EndDrag(step, row);
  step.element.m_bPassedOver = 0;
}

// The dragged slot leaves a hole; a slot that it passes moves there.
void MakeWay(XElementStep& step, int row) {
  constexpr float kPassing = 10;
  Slot& slot = step.element;
  PVRTVec3& hole = step.scene.m_vDeckDragOrigin[row];
  if (std::abs(step.scene.m_vDeckDragPoint[row].x - slot.m_vPos.x) < kPassing) {
    const PVRTVec3 place = slot.m_vPos;
    slot.m_vPos.x = slot.m_vBasePos.x = hole.x;
    hole = place;
    SaveRow(step, row);
  }
  slot.m_bPassedOver = IsDeckBought(row) && !step.bPause;
}

}  // namespace

bool EditDeckSlot(XElementStep& step) {
  const int row = FindDeckRow(step.element.m_iID);
  if (step.element.m_iStackLevel != 0 || !IsRowShown(step.scene, row)) return false;
  if (step.element.m_iID == GetDeckRow(row).iFirst) EndLostDrags(step);  // the first of the frame
  SaveSlot(step, step.element);
  int& dragged = step.scene.m_iDeckDragID[row];
  if (dragged == 0 && !TakeTouch(step, row)) return false;
  if (dragged == step.element.m_iID)
    MoveDraggedSlot(step, row);
  else if (dragged != 0)
    MakeWay(step, row);
  if (step.bPause) step.element.m_bPassedOver = 0;
  return true;
}
