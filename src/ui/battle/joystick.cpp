/*
 * Turns touches into the steering of one unit: stick, attack buttons and a small menu.
 * OnMoveJoyStick is the frame step; it reads from the camera whether a unit is steered, only
 * selected or absent, then slides the panel, polls the controls and at last may hand control to
 * the selected unit. The selection is the camera's m_pSaved, and control is its m_bControlView
 * together with its hero slot. With no unit active, held fingers are still followed and taps on
 * the field are noted for the units.
 */
#include "ui/battle/joystick.h"

#include <algorithm>
#include <cmath>

#include "app/music.h"
#include "app/surface.h"
#include "app/systems.h"
#include "battle/objects/obj_manager.h"
#include "battle/objects/render_camera.h"
#include "battle/structures/box.h"
#include "battle/structures/box_kinds.h"
#include "battle/units/player.h"
#include "data/file_io.h"
#include "data/layout.h"
#include "data/level_caps.h"
#include "data/state_loader.h"
#include "data/unit_families.h"
#include "platform/input.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/joystick_layout.h"
#include "ui/battle/stage/stage.h"
#include "ui/widgets/sheet_button.h"

namespace {

constexpr int kControls = 4;
constexpr int kTakeOverDelay = 60;
constexpr int kTouchBlock = 30;
constexpr int kComboFrames = 15;
constexpr float kSlideStep = 30, kSlideFar = 300;
constexpr float kButtonReach = 100;

// Field on which units are tapped; while another unit is steered only its middle.
constexpr PVRTVec2 kFieldPos{0, 70};
constexpr float kFieldHeight = 440;

// Steps of the controller tutorial
constexpr int kTutorialHint = 2, kTutorialDone = 3;

struct Sector {
  float from, to;
};
// Degrees grow clockwise because screen y points down: 90 is down and 270 is up. The index is the
// direction number of IsControllerDirect, which excludes both ends and adds the missing part of
// right, 0 to 45.
constexpr Sector kSectors[8] = {{135, 225}, {315, 360}, {225, 315}, {45, 135},
                                {90, 180},  {0, 90},    {225, 270}, {270, 315}};

bool IsAlive(const CXPlayer* unit) { return unit != nullptr && unit->m_fHP != 0; }

// A unit's skills can be used by hand from the level on that opens them.
bool HasSkillLevel(const CXPlayer& unit) {
  // m_fLV counts from 0 while the opening level counts from 1, hence the minus one: a skill that
  // opens at level 5 needs an m_fLV of 4, which the panel shows as LV 5.
  const int family = unit.m_iUnitFamily;
  return unit.m_fLV >=
         static_cast<float>(GetSkillLevel(family, UnitOfType(family, unit.m_iType)) - 1);
}

// The result holds the corner in x and y, the width in z and the height in w. It is the place at
// rest; a caller that wants the slide adds it.
PVRTVec4 HitBox(const XJoyControl& control, int frame, float scale) {
  return GetTouchBox(
      {control.iSheet, control.iMotion, frame, {control.vPos.x, control.vPos.y}, scale});
}

bool IsInside(const PVRTVec4& box, const PVRTVec2& pos) {
  return pos.x >= box.x && pos.x <= box.x + box.z && pos.y >= box.y && pos.y <= box.y + box.w;
}

}  // namespace

CXGameUIJoyStick::CXGameUIJoyStick()
    : m_pXButtonControl(std::make_unique<CXButton[]>(kControls)),
      m_pXButtonMenu(std::make_unique<CXButton[]>(kControls)),
      m_pXCommandCombo(std::make_unique<XCommandCombo[]>(2)) {}
CXGameUIJoyStick::~CXGameUIJoyStick() = default;

CXPlayer* CXGameUIJoyStick::GetPilot(const CXPlayer* unit) {
  const CXBox* box = unit != nullptr && unit->m_iGroup == kGroupBox
                         ? const_cast<CXPlayer*>(unit)->AsBox()
                         : nullptr;
  // Only a box of the mechanic type can carry a pilot, and a linked unit with 0 HP counts as none.
  // Callers therefore use a non-null result as the test for a manned mechanic.
  if (box == nullptr || box->m_iBoxType != ID_TYPE_BOX_MECHANIC) return nullptr;
  CXPlayer* pilot = unit->m_ppTarget[ID_TARGET_LINK];
  return IsAlive(pilot) ? pilot : nullptr;
}

XJoySkills CXGameUIJoyStick::GetSkills(const CXPlayer* unit) {
  XJoySkills skills;
  if (!IsAlive(unit) || unit->m_pXState == nullptr || unit->m_pXAttackAction.empty()) return skills;
  // A manned mechanic skips the level test; other units must have reached their skill level.
  if (GetPilot(unit) == nullptr && !HasSkillLevel(*unit)) return skills;
  // The normal attack is counted in iAttackMax, so 2 opens just the first skill and 3 opens both.
  skills.bSkill[0] = unit->m_pXState->iAttackMax >= 2;
  skills.bSkill[1] = unit->m_pXState->iAttackMax >= 3;
  return skills;
}

void CXGameUIJoyStick::OnMoveJoyStick() {
  CXRenderCamera* camera = GetCamera();
  if (camera == nullptr) return;
  // A reference into the camera, so clearing it here drops the selection for everyone, and a
  // release in MoveMenuButtons can change it during this call.
  CXPlayer*& selected = camera->m_pSaved;
  if (GetGameUIStage()->IsGameStageEnd() != 0) {
    FollowFingers();  // the hero stops with them, and a revived player finds the stick free
    selected = nullptr;
    return;
  }

  bool active = false, pending = false, takeOver = false;
  if (camera->m_pTarget == camera->m_pMainCamera[kCameraHero]) {
    // The camera already rests on the selected unit in the hero slot, so control starts at once,
    // without the pending wait.
    if (camera->m_pTarget == selected && selected != nullptr && camera->m_bControlView == 0) {
      camera->m_bControlView = 1;
      camera->m_bControlTeam = 0;
    }
    if (camera->m_bControlView != 0) {
      active = true;
      m_iPendingTick = 0;
    }
  }
  // Tested anew because the block above may just have switched control on. What remains is a unit
  // that is selected but not steered yet.
  if (camera->m_bControlView == 0) {
    if (IsAlive(selected)) {
      active = pending = true;
      // Counts frames in which the unit merely waits. With a delay of 60 the 61st frame takes
      // over, unless a touch on the stick or an attack button does so earlier.
      if (++m_iPendingTick > m_iTakeOverDelay) {
        takeOver = true;
        m_iTakeOverDelay = kTakeOverDelay;
      }
    }
    if (selected == nullptr && m_bPanelIn != 0 && !active) Slide(-1);
  }
  // 0 means no block. Once started, the count runs up to 30 and falls back to 0 on the next step.
  if (m_iTouchBlockTick != 0 && ++m_iTouchBlockTick > kTouchBlock) m_iTouchBlockTick = 0;
  if (!active) {
    FollowFingers();
    SetEnablePlayerTouched();
    return;
  }
  platform::keysSteer();
  if (m_bPanelIn == 0) Slide(1);
  ++m_iShownTick;

  // The call stands before the test of pending so that the stick is also polled while a unit is
  // already steered. The same holds for the attack buttons below.
  if (MoveStick() && pending) takeOver = true;
  if (MoveAttackButtons(selected) && pending) takeOver = true;
  // After a release the frame ends here, so the unit just let go is not taken over again.
  if (!MoveMenuButtons(selected)) return;
  AgeButtons();
  if (takeOver && IsAlive(selected) && camera->m_bControlView == 0) TakeOver(*camera);
}

// Both groups of the panel move in from the screen's edges and out again.
void CXGameUIJoyStick::Slide(float direction) {
  // Moves by at most 30 and lands exactly on the goal, as the last step is clamped to what is
  // left. This makes the comparison for equality reliable; the full way of 300 takes ten calls.
  const auto approach = [](float& value, float goal) {
    value += std::clamp(goal - value, -kSlideStep, kSlideStep);
    return value == goal;
  };
  const float far = direction > 0 ? 0 : kSlideFar;
  // All four values are moved while the array is filled. Calling approach inside all_of would stop
  // at the first unfinished one and leave the others standing.
  const bool done[] = {approach(m_vSlideLeft.x, -far), approach(m_vSlideLeft.y, far),
                       approach(m_vSlideRight.x, far), approach(m_vSlideRight.y, far)};
  if (std::all_of(std::begin(done), std::end(done), [](bool end) { return end; }))
    m_bPanelIn = direction > 0 ? 1 : 0;
}

bool CXGameUIJoyStick::IsOnControls(const PVRTVec2& pos) const {
  const CXRenderCamera* camera = GetCamera();
  if (camera == nullptr || (camera->m_bControlView == 0 && !IsAlive(camera->m_pSaved)))
    return false;
  if (IsInside(HitBox(kJoyStick, 1, kJoyStick.fScale), pos)) return true;
  // Uses the same enlarged boxes as MoveAttackButtons, so both agree on what belongs to a button.
  return std::any_of(std::begin(kJoyAttacks), std::end(kJoyAttacks),
                     [&](const XJoyControl& attack) {
                       return IsInside(HitBox(attack, 0, attack.fScale * kHeldScale), pos);
                     });
}

bool CXGameUIJoyStick::MoveStick() {
  CXMouse& mouse = *GetMouse();
  CXButton& stick = m_pXButtonControl[0];
  const PVRTVec4 box = HitBox(kJoyStick, 1, kJoyStick.fScale);
  XTouchControl touch;
  bool touched = false;
  stick.m_iTouch = 0;
  // New touches go first. A finger that slides onto the stick takes it only when it is free, but a
  // new touch takes it even from another finger.
  for (const int phase : {ID_TOUCH_BEGAN, ID_TOUCH_MOVED}) {
    // A finger that only passes by doesn't take the stick from the one that holds it.
    if (touched || (phase == ID_TOUCH_MOVED && stick.m_iPress != 0)) continue;
    if (mouse.IsTouched(phase, {box.x, box.y}, {box.z, box.w}, &touch) != 1) continue;
    touched = true;
    // The one-frame mark is set only when the stick was free; a change of fingers does not count
    // as a new press.
    if (stick.m_iPress == 0) stick.m_iTouch = 1;
    stick.m_iPress = 1;
    stick.m_vPressPos = touch.m_vPos;
    stick.m_iFinger = touch.m_iFinger;
  }
  if (stick.m_iPress == 0) return touched;
  if (FollowFinger()) touched = true;
  TurnStick();
  return touched;
}

// The stick goes where its finger goes.
bool CXGameUIJoyStick::FollowFinger() {
  CXButton& stick = m_pXButtonControl[0];
  if (stick.m_iPress == 0) return false;
  // The finger is looked up by its id, not by the stick's box, so it keeps steering after it has
  // left the box.
  const PVRTVec2* finger = GetMouse()->FindFinger(stick.m_iFinger);
  if (finger == nullptr) {
    stick.m_iRelease = 1;
    stick.m_iPress = 0;
    return false;
  }
  const bool moved = *finger != stick.m_vPressPos;
  stick.m_vPressPos = *finger;
  return moved;
}

void CXGameUIJoyStick::TurnStick() {
  CXButton& stick = m_pXButtonControl[0];
  float angle =
      std::atan2(stick.m_vPressPos.y - kJoyStick.vPos.y, stick.m_vPressPos.x - kJoyStick.vPos.x) *
      180 / 3.14159265f;
  // atan2 yields -180 to 180; straight up is -90 and becomes 270, as kSectors expects.
  if (angle < 0) angle += 360;
  for (int direction = 0; direction < 4; ++direction) {
    if (IsControllerDirect(direction, angle) == 0) continue;
    // The hold time restarts when the main direction changes: from 10 to 50 degrees is right to
    // down and resets it, from 50 to 100 stays down and keeps it. An exact border such as 45
    // matches no direction and leaves it alone. m_fStickAngle must still be the old angle here.
    if (IsControllerDirect(direction, m_fStickAngle) == 0) stick.m_iHold = 0;
    break;
  }
  m_fStickAngle = angle;
}

bool CXGameUIJoyStick::MoveAttackButtons(const CXPlayer* unit) {
  const XJoySkills skills = GetSkills(unit);
  bool clicked = false;
  for (int i = 0; i < 3; ++i) {
    CXButton& button = m_pXButtonControl[i + 1];
    const PVRTVec4 box = HitBox(kJoyAttacks[i], 0, kJoyAttacks[i].fScale * kHeldScale);
    button.m_iTouch = 0;
    const bool click =
        GetMouse()->IsButton(&button, {box.x, box.y}, {box.z, box.w}, 1, kButtonReach) == 1;
    // Button 0 is the normal attack and needs no skill. A locked skill is cleared after polling,
    // so a touch on its place leaves no press behind and does not count as a click.
    if (i != 0 && !skills.bSkill[i - 1]) {
      button.Reset();
      button.m_iHold = 0;
      continue;
    }
    if (click) button.m_iPress = 1;  // a tap within one frame counts too
    // Attacking restarts the stick's hold time.
    if (button.m_iPress != 0) m_pXButtonControl[0].m_iHold = 0;
    clicked = clicked || click;
  }
  return clicked;
}

bool CXGameUIJoyStick::IsMenuClicked(int button, const XJoyControl& control) {
  // The box follows the horizontal slide, as the drawn buttons do, so a panel that has moved out
  // cannot be hit at its old place.
  const PVRTVec4 box = HitBox(control, 0, control.fScale);
  return GetMouse()->IsButton(&m_pXButtonMenu[button], {box.x + m_vSlideLeft.x, box.y},
                              {box.z, box.w}, 1, kButtonReach) == 1;
}

bool CXGameUIJoyStick::MoveMenuButtons(CXPlayer* unit) {
  int& tutorial = GetSave<CXFileIOOptionsExt>()->m_iControllerTutorialStep;
  // Release is checked first and ends the call, so team and eject are not polled in that frame. It
  // works at every tutorial step, but only step 2 moves on to 3 and is saved.
  if (IsMenuClicked(kMenuRelease, kJoyRelease)) {
    if (unit != nullptr) {
      unit->m_bMoveEnable = 1;
      unit->m_XMoveState = {};
      unit->m_ppTarget[ID_TARGET_TARGET] = nullptr;
    }
    GetCamera()->ResetCamSaved();
    CXMusic::OnPlayWave(kWaveClick);
    if (tutorial == kTutorialHint) {
      tutorial = kTutorialDone;
      StoreSave<CXFileIOOptionsExt>();
    }
    return false;
  }
  // The click is polled before the tutorial step is tested, which keeps the button's state current
  // even while the button has no effect yet.
  if (IsMenuClicked(kMenuTeam, kJoyTeam) && tutorial > kTutorialHint) {
    m_iTeamMode = (m_iTeamMode + 1) % 2;
    CXMusic::OnPlayWave(kWaveClick);
  }
  if (IsMenuClicked(kMenuEject, kJoyEject) && tutorial > kTutorialHint &&
      GetPilot(unit) != nullptr) {
    // Only a request is raised here; ResetButtons withdraws it.
    m_bEjectRequest = 1;
    CXMusic::OnPlayWave(kWaveClick);
  }
  return true;
}

void CXGameUIJoyStick::AgeButtons() {
  for (int i = 0; i < kControls; ++i)
    if (m_pXButtonControl[i].m_iPress != 0) ++m_pXButtonControl[i].m_iHold;
  for (int i = 0; i < 2; ++i) {
    XCommandCombo& combo = m_pXCommandCombo[i];
    // A tick of 0 means that no combo runs. A running one is dropped when its tick passes 15.
    if (combo.m_iTick != 0 && ++combo.m_iTick > kComboFrames) combo.Reset();
  }
}

void CXGameUIJoyStick::TakeOver(CXRenderCamera& camera) {
  // The hero slot and the target must name the same unit: OnMoveJoyStick and IsControlPlayer
  // accept control only when both match.
  camera.m_pMainCamera[kCameraHero] = camera.m_pSaved;
  camera.SetTarget(camera.m_pSaved);
  camera.m_bControlView = 1;
  camera.m_bControlTeam = 0;
  m_iTouchBlockTick = 0;
  m_pCandidate = nullptr;
}

// Notes a tap on the field; the units then look whether it is theirs.
void CXGameUIJoyStick::SetEnablePlayerTouched() {
  const CXRenderCamera& camera = *GetCamera();
  if (camera.m_pSaved != nullptr) return;
  CXMouse& mouse = *GetMouse();
  const PVRTVec2 size{CXSurface::GetSize().x, kFieldHeight};
  XTouchControl moved;
  const bool hasMoved = mouse.IsTouched(ID_TOUCH_MOVED, kFieldPos, size, &moved) == 1;
  // Only vertical movement counts as a drag: 1.5 units since the last position give 2.475 and pass
  // as a tap, 1.6 give 2.64 and do not.
  const bool drags = hasMoved && std::abs((moved.m_vPos.y - moved.m_vPrevPos.y) * 1.65f) > 2.5f;
  const bool glides = camera.m_pTarget == camera.m_pMainCamera[kCameraMap] &&
                      camera.m_pTarget != nullptr && camera.m_vVelocity.x != 0;
  if (drags || glides) {
    m_pCandidate = nullptr;
    return;
  }
  // While a unit is steered, a tap needs a touch reported as moved that lies inside g_vTouchArea;
  // otherwise nothing is noted.
  if (camera.m_bControlView != 0) {
    const bool inMiddle = hasMoved && IsInside(g_vTouchArea, moved.m_vPos);
    if (!inMiddle) return;
  }
  CXButton& field = m_pXButtonMenu[kMenuField];
  // Cleared first, so that a set mark after IsButton stems from this frame.
  field.m_iTouch = 0;
  mouse.IsButton(&field, kFieldPos, size, 1, kButtonReach);
  if (field.m_iTouch == 0) return;
  m_pCandidate = nullptr;
  mouse.IsTouched(ID_TOUCH_BEGAN, kFieldPos, size, &m_XTouchTap);
}

int CXGameUIJoyStick::IsControllerDirect(int direction, float angle) const {
  if (m_pXButtonControl[0].m_iPress == 0 || direction < 0 || direction > 7) return 0;
  // Right crosses 0 degrees and needs two ranges; 315 to 360 comes from the table. A released
  // stick points nowhere, whatever the angle.
  if (direction == 1 && angle >= 0 && angle < 45) return 1;
  return angle > kSectors[direction].from && angle < kSectors[direction].to ? 1 : 0;
}

int CXGameUIJoyStick::IsControllerPress() const {
  return std::any_of(m_pXButtonControl.get(), m_pXButtonControl.get() + kControls,
                     [](const CXButton& button) { return button.m_iPress != 0; });
}

int CXGameUIJoyStick::IsControlPlayer(const CXPlayer* unit) const {
  const CXRenderCamera* camera = GetCamera();
  return unit != nullptr && camera != nullptr && camera->m_pTarget == unit &&
         camera->m_pMainCamera[kCameraHero] == unit && camera->m_bControlView != 0;
}

int CXGameUIJoyStick::IsExistEnemyBack(CXPlayer* unit) const {
  if (!IsAlive(unit)) return 0;
  const auto& enemies = GetObjManager()->m_vecUnits[1];
  return std::any_of(enemies.begin(), enemies.end(), [unit](const CXPlayer* enemy) {
    // Behind means a smaller x: for a unit at 500 a living enemy at 480 counts, one at exactly 500
    // does not.
    return IsAlive(enemy) && enemy->m_vTransform.x < unit->m_vTransform.x;
  });
}

void CXGameUIJoyStick::ResetButtons() {
  for (int i = 0; i < kControls; ++i)
    for (CXButton* button : {&m_pXButtonControl[i], &m_pXButtonMenu[i]}) {
      button->Reset();
      button->m_iHold = 0;
    }
  // Unlike LetGo, a full reset also ends the team mode, an open eject request and the wait for
  // control.
  m_iPendingTick = m_iTeamMode = m_bEjectRequest = 0;
}

void CXGameUIJoyStick::LetGo() {
  for (int i = 0; i < kControls; ++i) {
    m_pXButtonControl[i].Reset();
    m_pXButtonControl[i].m_iHold = 0;
  }
}

void CXGameUIJoyStick::FollowFingers() {
  // Only lifting and moving are noticed here; no new press is accepted.
  FollowFinger();
  for (int i = 1; i < kControls; ++i) {
    CXButton& button = m_pXButtonControl[i];
    if (GetMouse()->FindFinger(button.m_iFinger) == nullptr) button.Reset();
  }
}

void CXGameUIJoyStick::OnObjectReleased(const CXObj* object) {
  // The candidate is not owned, so it has to be forgotten before its object goes; only the address
  // is compared.
  if (m_pCandidate == object) m_pCandidate = nullptr;
}
