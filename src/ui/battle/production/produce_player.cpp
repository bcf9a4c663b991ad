/*
 * Runs a production button of the player's team for one tick and turns touches into taps or deck
 * swipes. A touch is first tested as a click, then as a drag that may swap the deck rows; what
 * remains a tap goes to Production::Run, which is called without a tap too. The drag spans many
 * ticks and buttons, so its state lies in the scene: m_iDragUnitID names the button that owns it
 * and m_vDeckSwipe holds its direction.
 */
#include <algorithm>
#include <cmath>

#include "app/engine.h"
#include "app/mouse.h"
#include "app/systems.h"
#include "app/view_entry.h"
#include "battle/structures/box.h"
#include "data/constants.h"
#include "data/file_io.h"
#include "ui/battle/battle_state.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/production/create_button.h"
#include "ui/battle/production/produce_rules.h"
#include "ui/battle/sides.h"
#include "ui/battle/stage/stage.h"
#include "ui/widgets/sheet_button.h"

namespace {

using Button = CXGameUIBattleCreateButton;

constexpr float kDragScale = 1.65f;
constexpr float kDragLimit = 100;
constexpr int kSwipeTicks = 16;

// The deck rows lie behind each other; a drag up or down moves the front row to the back.

int RowCount(const XBattleState& scene) {
  return 1 + !scene.m_vecDeckButtons[1].empty() + !scene.m_vecDeckButtons[2].empty();
}

// Rows 1 and 2 are enough to look at: a swipe moves two different rows, so at least one of them is
// among these.
int SwipeTick(const XBattleState& scene) {
  int tick = 0;
  for (int row : {1, 2})
    if (!scene.m_vecDeckButtons[row].empty())
      tick = std::max(tick, scene.m_vecDeckButtons[row].front()->m_iSwipeTick);
  return tick;
}

void StartSwipe(XBattleState& scene, const Button& touched) {
  const int rows = RowCount(scene);
  const int step = rows == 3 ? 28 : 16;
  const int page = touched.m_iPage;
  const int before = (page + rows - 1) % rows;
  const auto move = [&scene](int row, int by) {
    for (Button* button : scene.m_vecDeckButtons[row]) {
      button->m_iSwipeStep = by;
      // Drag calls StartSwipe again on later ticks while the finger is held, so a running count
      // must not start over.
      if (!button->m_iSwipeTick) button->m_iSwipeTick = 1;
    }
  };
  move(page, -step);
  move(before, step);
}

void EndSwipe(XBattleState& scene) {
  constexpr int kHintStep = 3;  // the player has been told to try it
  const int rows = RowCount(scene);
  for (auto& row : scene.m_vecDeckButtons) {
    for (Button* button : row) {
      const int place = (button->m_iRow + 1) % rows;
      // With three rows the places go 0 to 1, 1 to 2 and 2 to 0; the last shifts by -2, which
      // brings it back to the front position.
      button->m_vPos += g_vDeckShift * static_cast<float>(place - button->m_iRow);
      button->m_iRow = place;
      button->m_iSwipeStep = button->m_iSwipeTick = 0;
      button->m_pButton->Reset();
    }
  }
  scene.m_iDragUnitID = 0;
  scene.m_vDeckSwipe = {0, 0, 0};
  CXFileIOOptionsExt& options = *GetSave<CXFileIOOptionsExt>();
  // The step moves on to 4 and is stored, so later swipes don't write the save again.
  if (options.m_iNewDeckStage != kHintStep) return;
  ++options.m_iNewDeckStage;
  StoreSave<CXFileIOOptionsExt>();
}

// A held button follows the finger: sideways the drag belongs to the camera. True when it takes the
// tap away.
bool Drag(XBattleState& scene, Button& button, const PVRTVec2& pos, const PVRTVec2& size) {
  CXMouse& mouse = *GetMouse();
  PVRTVec3& swipe = scene.m_vDeckSwipe;
  const bool still = SwipeTick(scene) == 0;
  if (button.m_pButton->m_iPress && still && mouse.IsTouched(ID_TOUCH_BEGAN, pos, size) == 1) {
    scene.m_iDragUnitID = button.m_iID;
    swipe = {0, 0, 0};
  }
  if (scene.m_iDragUnitID != button.m_iID || RowCount(scene) == 1) return false;

  PVRTVec2 drag{0, 0};
  if (const PVRTVec2* finger = mouse.FindFinger(button.m_pButton->m_iFinger))
    drag = *finger - button.m_pButton->m_vPressPos;
  const float length = std::hypot(drag.x, drag.y);
  if (button.m_pButton->m_iPress && length < kDragLimit && !swipe.x) {
    // Sideways is tested first and wins a diagonal: 13 across gives 21.45, above 20, however far
    // the finger went down. Setting swipe.x then bars a row swipe until a new touch clears it.
    if (std::fabs(drag.x) * kDragScale > 20) {
      swipe.x = 1;
    } else if (std::fabs(drag.y) * kDragScale > 16) {
      swipe.y = drag.y * kDragScale;
      StartSwipe(scene, button);
    }
  }
  if (!swipe.y) return false;
  const bool ended = mouse.IsTouched(ID_TOUCH_ENDED, pos, size) == 1 ||
                     (!button.m_pButton->m_iPress && length > kDragLimit) ||
                     SwipeTick(scene) >= kSwipeTicks;
  // EndSwipe clears swipe.y, yet the result stays true, so the release that ends a swipe doesn't
  // also produce a unit.
  if (ended) EndSwipe(scene);
  return true;
}

// Did the player press this button now?
bool IsTapped(XBattleState& scene, Button& button) {
  constexpr int kTouchesOff = -1;
  const XSheetFrame shown{ui_battle10,
                          button.m_XRenderDESC.iCurMotion,
                          0,
                          {button.m_vPos.x, button.m_vPos.y},
                          button.m_vScale.x,
                          button.m_vScale.y};
  const PVRTVec4 box = GetTouchBox(shown);
  const PVRTVec2 pos{box.x, box.y}, size{box.z, box.w};
  bool tapped = IsClicked(*button.m_pButton, shown);
  // The mark holds for one tick only, since the next line overwrites it.
  if (button.m_bPressed == kTouchesOff) tapped = false;
  button.m_bPressed = 0;
  if (button.m_iButtonKind == Button::kPlayerUnit) {
    // Rows behind the front one take no taps, and their press is reset so that it can't carry over
    // when they come forward.
    if (button.m_iRow) {
      button.m_pButton->Reset();
      return false;
    }
    if (Drag(scene, button, pos, size)) return false;
  }
  button.m_bPressed = tapped;
  return tapped;
}

}  // namespace

void CXGameUIBattleCreateButton::OnMovePlayer() {
  CXBox* base = GetLiveBase(m_iTypeBase);
  if (!base || GetView()->IsNextView()) return;
  if (GetGameUIStage()->IsGameStageEnd()) {
    m_iSwipeStep = m_iSwipeTick = 0;
    return;
  }
  // Buttons of allied bases skip IsTapped altogether and so can't disturb the shared drag; they
  // run untapped.
  const bool tapped = m_iTypeBase == 0 && IsTapped(*GetBattleState(), *this);
  Production(*this, *base).Run(tapped);
}
