/*
 * Draws the stick, the attack buttons and the panel of the selected unit from the state that the
 * joystick's frame step leaves behind. OnDrawJoyStick decides whether anything shows and picks one
 * render mode, 0 for live or a waiting mode, which it passes down to the parts. Positions are the
 * layout's places plus the current slide, so drawing follows the panel in and out. Apart from the
 * release hint, which advances the tutorial, the parts leave the state as it is.
 */
#include <cmath>
#include <string>

#include "app/system_basic.h"
#include "app/systems.h"
#include "battle/objects/render_camera.h"
#include "battle/units/player.h"
#include "battle/units/unit_place.h"
#include "data/file_io.h"
#include "data/play_type.h"
#include "data/unit_families.h"
#include "render/font_manager.h"
#include "render/render2d.h"
#include "render/render_desc.h"
#include "ui/battle/battle_state.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/joystick.h"
#include "ui/battle/joystick_layout.h"
#include "ui/battle/stage/stage.h"
#include "ui/widgets/sheet_button.h"
#include "ui/widgets/unit_icon.h"

namespace {

constexpr int kWaitingMode = 11;  // render mode of a panel that is not live
constexpr int kSecondSkillMode = 14;
constexpr float kKnobReach = 40;

constexpr PVRTVec3 kPortrait{35, 100, 0}, kGauge{65, 100, 0};
constexpr PVRTVec2 kNamePos{145, 88}, kLevelPos{75, 88};

constexpr int kHintFrames = 90;

void Draw(const XJoyControl& control, const PVRTVec3& pos, int frame, float scale, int mode) {
  XRenderDESC desc;
  desc.iCurMotion = control.iMotion;
  desc.iAniCurFrame = frame;
  desc.m_iRenderMode = desc.m_iModuleMode = mode;
  CXRender2D::DrawSpriteSDF(XBattleState::GetSheet(control.iSheet), pos, {0, 0, 0},
                            {scale, scale, scale}, &desc);
}

// The left `share` of a sheet's whole texture, at half its size.
void Write(int font, const std::string& text, const PVRTVec2& pos) {
  CXRender2D::DrawString(font, text, pos, 40, {1, 1, 1}, TextHAlignment::left,
                         TextVAlignment::center);
}

void DrawPortrait(int family, int unit, const PVRTVec3& at, int tick, int mode) {
  constexpr float kSize = 1.2f;
  Draw({kPortrait, 0.75f, ui_battle15, 1}, at, 0, 0.75f, mode);
  XUnitIcon icon;
  icon.iFamily = family;
  icon.iUnit = unit;
  icon.iTick = tick;
  icon.bKeepColour = true;
  // The icon is cut to a window of 46 by 47 around the portrait's centre: at x 35 and y 100 it
  // spans 12 to 58 and 76 to 123.
  icon.vClip = {at.x - 23, at.y - 24, 46, 47};
  XRenderDESC desc;
  desc.m_iRenderMode = desc.m_iModuleMode = mode;
  DressIcon(icon, desc);
  const XIconPlace face = GetFacePlace(icon.iFamily, icon.iUnit);
  const float scale = face.fScale * kSize;
  // Heroes share one fixed offset. Other families take theirs from the face table, enlarged by the
  // same 1.2 as the icon so that the face stays in the window.
  const PVRTVec3 feet =
      icon.iFamily == kHeroes ? PVRTVec3{-12, 60, 0} : face.vOffset * kSize + PVRTVec3{0, 4, 0};
  DrawUnitIcon(icon, at + feet, {scale, scale, scale}, desc);
}

}  // namespace

void CXGameUIJoyStick::OnDrawJoyStick() {
  const CXRenderCamera* camera = GetCamera();
  if (camera == nullptr || IsBattleEnding()) return;
  CXPlayer* unit = camera->m_pSaved;
  const bool alive = unit != nullptr && unit->m_fHP != 0;
  int mode = 0;
  if (camera->m_bControlView == 0) {
    // With nothing selected, drawing goes on until the panel has slid out. A selected unit that is
    // dead hides it at once.
    if (!alive && (unit != nullptr || m_bPanelIn == 0)) return;
    mode = kWaitingMode;
  } else if (camera->m_pTarget != camera->m_pMainCamera[kCameraHero]) {
    return;
  }
  DrawStick(mode);
  DrawAttackButtons(unit, mode);
  // A dead or absent unit still gets the stick and the attack button, but the parts below read the
  // unit and need it alive.
  if (!alive) return;
  DrawUnitPanel(unit, mode);
  DrawMenuButtons(unit, mode);
  DrawReleaseHint();
}

void CXGameUIJoyStick::DrawStick(int mode) {
  const PVRTVec3 pos = kJoyStick.vPos + m_vSlideLeft;
  Draw(kJoyStick, pos, 1, kJoyStick.fScale, mode);
  PVRTVec3 knob = pos;
  const CXButton& stick = m_pXButtonControl[0];
  // The pull is measured from the place at rest, because the finger's position knows nothing of
  // the slide.
  const PVRTVec2 pull{stick.m_vPressPos.x - kJoyStick.vPos.x,
                      stick.m_vPressPos.y - kJoyStick.vPos.y};
  const float length = std::hypot(pull.x, pull.y);
  // The knob sits 40 from the centre however far the finger is: a pull of (30, 40) has length 50
  // and moves it by (24, 32). A length of 0 would divide by zero.
  if (stick.m_iPress != 0 && length > 0) {
    knob.x += pull.x / length * kKnobReach;
    knob.y += pull.y / length * kKnobReach;
  }
  Draw(kJoyKnob, knob, 0, kJoyKnob.fScale, mode);
}

void CXGameUIJoyStick::DrawAttackButtons(CXPlayer* unit, int mode) {
  const XJoySkills skills = GetSkills(unit);
  const bool piloted = GetPilot(unit) != nullptr;
  for (int i = 0; i < 3; ++i) {
    // Without a unit GetSkills offers none, so just the normal attack is drawn.
    if (i != 0 && !skills.bSkill[i - 1]) continue;
    bool busy = false;
    // Only a live panel shows busy buttons, and a unit may have fewer attacks than there are
    // buttons, so the index is checked before use.
    if (mode == 0 && unit != nullptr && unit->m_fHP != 0 &&
        i < static_cast<int>(unit->m_pXAttackAction.size())) {
      busy = unit->m_pXAttackAction[i].iTick != 0;
      // Skills of a unit on its own feet are also blocked by the buster time, the box effect and
      // the cooldown, whose skill numbers are one above the index. For a manned mechanic only the
      // running attack counts.
      if (i != 0 && !piloted)
        busy = busy || unit->m_iBusterTime != 0 || unit->m_bBoxEffectAttack != 0 ||
               !unit->IsAttackEnableSkillCoolTime(i + 1);
    }
    const XJoyControl& control = kJoyAttacks[i];
    const float held = GetHeldScale(m_pXButtonControl[i + 1]);
    Draw(control, control.vPos + m_vSlideRight, busy ? 1 : 0, control.fScale * held,
         i == 2 && mode == 0 ? kSecondSkillMode : mode);
  }
}

// Foes of the stage, who can be turned, have no family: no name and no face.
void CXGameUIJoyStick::DrawUnitPanel(const CXPlayer* unit, int mode) {
  const CXPlayer* pilot = GetPilot(unit);
  // Face and name are the pilot's, while HP and level below remain those of the mechanic.
  const CXPlayer& shown = pilot != nullptr ? *pilot : *unit;
  const PVRTVec3 slide{m_vSlideLeft.x, 0, 0};
  const PVRTVec2 gauge{kGauge.x + slide.x, kGauge.y};
  DrawBar(ui_battle12_07, gauge, 1, 0.5f, mode);
  // The empty bar is already drawn; the filled part needs a full HP above 0 to divide by. 30 of
  // 120 HP fill a quarter.
  if (unit->m_fFullHP > 0)
    DrawBar(ui_battle12_06, gauge, unit->m_fHP / unit->m_fFullHP, 0.5f, mode);
  const int family = GetUnitPlace(shown.m_iType).iFamily;
  if (family != kFamilyNone) {
    const int number = UnitOfType(family, shown.m_iType);
    DrawPortrait(family, number, kPortrait + slide, m_iShownTick, mode);
    // The text group is found by adding the family number, so the name groups must follow each
    // other in family order.
    Write(ID_FONT_REGULAR, GameText(kTextHeroNames + family, number),
          {kNamePos.x + slide.x, kNamePos.y});
  }
  // m_fLV counts from 0 and may hold a fraction: 4.5 is shown as LV 5.
  Write(ID_FONT_BOLD, "LV " + std::to_string(static_cast<int>(unit->m_fLV) + 1),
        {kLevelPos.x + slide.x, kLevelPos.y});
}

void CXGameUIJoyStick::DrawMenuButtons(const CXPlayer* unit, int mode) {
  const auto button = [&](const XJoyControl& control, int index, int frame) {
    const float held = GetHeldScale(m_pXButtonMenu[index]);
    Draw(control, {control.vPos.x + m_vSlideLeft.x, control.vPos.y, 0}, frame,
         control.fScale * held, mode);
  };
  button(kJoyRelease, kMenuRelease, 0);
  // The same limit as in MoveMenuButtons: team and eject stay hidden as long as a click on them
  // would do nothing.
  if (GetSave<CXFileIOOptionsExt>()->m_iControllerTutorialStep <= 2) return;
  button(kJoyTeam, kMenuTeam, m_iTeamMode == 0 ? 1 : 0);
  if (GetPilot(unit) != nullptr) button(kJoyEject, kMenuEject, 1);
}

// Shows once how to let the unit go again.
void CXGameUIJoyStick::DrawReleaseHint() {
  int& step = GetSave<CXFileIOOptionsExt>()->m_iControllerTutorialStep;
  if ((step != 1 && step != 2) || m_bPanelIn == 0) return;
  GetGameUIStage()->m_bTutorialTitle = 0;
  if (m_iShownTick <= kHintFrames) return;
  // From here on a click on release completes the tutorial; at step 1 it would not. The hint
  // returns each frame until then.
  step = 2;
  constexpr float kHintY = 150, kHintHeight = 56;
  GetGameUIStage()->DrawStageTutorialRect({568, kHintY, 0}, kHintHeight);  // it lies on the base
  // Blinks: drawn enlarged for 10 frames out of 20, on top of the normal button.
  if (m_iShownTick % 20 < 10) Draw(kJoyRelease, kJoyRelease.vPos, 0, kJoyRelease.fScale * 1.2f, 0);
  constexpr int kHandMotion = 1;
  DrawSheetFrame({ui_battle23,
                  kHandMotion,
                  GetLoopFrame(ui_battle23, kHandMotion, m_iShownTick),
                  {60, kHintY},
                  0.7f});
  Write(ID_FONT_REGULAR, GameText(kTextOrders, 25), {155, kHintY});
}
