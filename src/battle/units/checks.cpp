/*
 * Runs a unit's checks for each tick: fades in and out, facing and slides, animation speed,
 * movement limits, badges and the suit's shield. CXPlayer::OnCheck calls them in a fixed order,
 * and later ones build on fields that earlier ones wrote. Time is measured as m_iCurTick minus a
 * stored tick, and units leave through a release message. It shares m_iBoxEffect, m_fSlideSpeed
 * and m_bSlideEffect with the floor effects.
 */
#include <algorithm>
#include <cmath>

#include "app/surface.h"
#include "app/transform.h"
#include "battle/cool_time.h"
#include "battle/objects/create_obj.h"
#include "battle/objects/fx.h"
#include "battle/objects/obj_manager.h"
#include "battle/structures/box_kinds.h"
#include "battle/units/children.h"
#include "battle/units/move_states.h"
#include "battle/units/player.h"
#include "data/game_params.h"
#include "data/item_ids.h"
#include "data/sheet_ids.h"
#include "data/state_loader.h"
#include "platform/log.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/joystick.h"
#include "ui/battle/stage/stage.h"

namespace {

constexpr int kFadeTicks = 15;
constexpr int kFadeModes = 5;  // render modes 5 to 19 are the steps of a fade

// Fades are shared with the companion effect.
void SetFade(CXPlayer& unit, int mode) {
  unit.m_XRenderDESC.m_iRenderMode = mode;
  // The companion is optional, and only its render mode is changed.
  if (CXPlayer* companion = unit.m_ppTarget[ID_TARGET_APPEAR]) {
    companion->m_XRenderDESC.m_iRenderMode = mode;
  }
}

void FaceMovement(CXPlayer& unit) {
  const float speed = std::abs(unit.m_vDelta.x);
  // Slow drifting does not turn a unit: with a move speed of 4 it must move faster than 2. Units
  // that are hit, attacking, down or locked keep their facing too.
  if (speed <= 0.01f || speed <= unit.m_fMoveSpeed / 2 || unit.m_XMotionDamage.iTick != 0 ||
      unit.m_bMoveEnable == 0 || unit.m_bTurnLock != 0 || unit.m_bTurnEnable == 0 ||
      unit.IsAnimationAttack() || unit.IsAnimationDown()) {
    return;
  }
  unit.m_XRenderDESC.m_iFlip = unit.m_vDelta.x < 0;
}

// Who turns round while sliding, slides on.
void TurnSlide(CXPlayer& unit) {
  // Cleared on each call, so the flag reports a turn for one pass only; OnIce reads it for dust
  // and sound.
  unit.m_bSlideEffect = 0;
  const bool turned = unit.m_XRenderDESC.m_iFlip != unit.m_XRenderDESCPrev.m_iFlip;
  if (!turned || unit.IsJumping() || unit.m_vDelta.y != 0 || unit.m_fSlideSpeed == 0) return;
  // Moving along with the old slide ends it. Moving against it strengthens it by half: a slide of
  // 4 becomes 6.
  unit.m_fSlideSpeed = unit.m_vDelta.x * unit.m_fSlideSpeed > 0 ? 0 : unit.m_fSlideSpeed * 1.5f;
  unit.m_vAccel.x = 0;
  unit.m_bSlideEffect = 1;
}

// Makes an attack ready at once. Attacks count from 0, but the cool time records lie one further
// on, so attack 1 fills record 2.
void Refill(CXPlayer& unit, int attack) {
  unit.m_pXAttackAction[attack].iTick = 0;
  if (!unit.m_pXCoolTimeAttack) return;
  XCoolTimeAttack& record = unit.m_pXCoolTimeAttack[attack + 1];
  record.fCharge = record.fMax;
}

// With a base motion of 6, attack 2 would play motion 8. The caller makes sure the unit has that
// attack.
void ChainTo(CXPlayer& unit, int attack) {
  unit.SetMotion(unit.GetAttackBaseID() + attack);
  unit.m_pXAttackAction[attack].iTick = 1;
}

// A power-up item makes the first attack go on with the second or third.
void ChainAttacks(CXPlayer& unit) {
  // The item's flag stays set until one of the moments below arrives, so an item picked up at
  // another time is not lost.
  if (unit.m_bItemCombo == 0 || unit.m_pXAttackAction.empty() || unit.m_pXState == nullptr) return;
  const CXGameUIJoyStick* stick = GetGameUIJoyStick();
  const bool steered = stick != nullptr && stick->IsControlPlayer(&unit) != 0;
  const int motion = unit.m_XRenderDESC.iCurMotion;
  const int attacks = unit.m_pXState->iAttackMax;
  // A player at the stick chooses the attack, so the later attacks are only refilled, and only
  // while the unit is in motion 1 or 2.
  if (steered && (motion == 1 || motion == 2)) {
    if (attacks >= 2) Refill(unit, 1);
    if (attacks >= 3) Refill(unit, 2);
    unit.m_bItemCombo = 0;
  } else if (!steered && motion == unit.GetAttackBaseID()) {
    // A unit that is not steered goes straight from its first attack into a later one. The item is
    // used up even if the skill lock or a lack of attacks prevents that.
    if (unit.m_bSkillLock == 0 && attacks >= 2) {
      ChainTo(unit, attacks >= 3 && CXSurface::IsRandom(100, 60) ? 2 : 1);
    }
    unit.m_bItemCombo = 0;
  }
}

// The first attack gets faster with the side's base.
float GetFirstAttackDelay(const CXPlayer& unit, float delay, float slow) {
  if (const CXGameUIStage* stage = GetGameUIStage()) {
    // The index is kept within 0 to 5 before it selects a side's levels.
    const int side = std::clamp(unit.m_iSideIndex, 0, 5);
    delay -= 0.025f * stage->m_XBaseLevelIO[side][kToolAttacks - kFirstPart].fLV;
  }
  // A delay of 4 at level 10 drops to 3.75; a speed rate of 0.2 makes it 3, and a dragging floor
  // 4.5. It never goes below 1.
  return std::max((delay - delay * unit.m_fAttackSpeedRate) * slow, 1.0f);
}

// Sets how long each frame stays, from the sheet's own delay. A motion that matches no case keeps
// the delay it has.
void SetFrameDelay(CXPlayer& unit) {
  if (unit.GetCurAnimation() == nullptr) return;
  const float sheet = unit.GetSheetDelay();
  // m_iBoxEffect was set by the floor's Drag, so feet move slower where the unit does.
  const float slow = IsDraggingFloor(unit.m_iBoxEffect) ? 1.5f : 1.0f;
  const int motion = unit.m_XRenderDESC.iCurMotion;
  const int mode = CXGameUIParams::GetInstPtr()->m_iGameMode;
  const bool teamMode = mode == MODE_VS || mode == MODE_COMBAT || mode == MODE_SHOWDOWN;

  if (motion == 2 || motion == 115 || unit.IsAnimationObjectsWalk()) {
    if (unit.m_XMoveState.iCount != 0) {
      // With a sheet delay of 2, a dragging floor gives 3, and move kind 1 doubles that to 6.
      unit.m_fFrameDelay = sheet * slow * (unit.m_XMoveState.iKind == 1 ? 2 : 1);
    }
  } else if (motion == 6 &&
             (unit.m_iGroup == kGroupPlayer || (unit.m_iGroup == kGroupEnemy && teamMode))) {
    unit.m_fFrameDelay = GetFirstAttackDelay(unit, sheet, slow);
  } else if (motion >= 127 && motion <= 129) {
    const CXPlayer* partner = unit.m_ppTarget[ID_TARGET_GRAP];
    // The partner's weight counts as a percentage: 150 makes the motion half as slow again.
    if (partner != nullptr) unit.m_fFrameDelay = sheet * partner->m_fWeight / 100;
  } else if (motion == 53 || motion == 55 || (motion >= 145 && motion <= 148) || motion == 415 ||
             motion == 419) {
    if (const XAbility* ability = unit.GetAbility(0)) {
      unit.m_fFrameDelay = sheet * ability->fValue;
    }
  }
  // Comes after the other cases, so while an object is carried this replaces whatever delay they
  // chose.
  const bool heavy = motion == 184 || (motion >= 251 && motion <= 256);
  if (heavy && unit.m_XObjectState.iID >= 0) unit.m_fFrameDelay = sheet * 1.5f;
}

// Walls and landings push the drawing aside; it eases there and back.
void EaseDrawOffset(CXPlayer& unit) {
  PVRTVec3& bounce = unit.m_vWallBounce;
  if (bounce.z == 0) return;
  // The sign of z is the phase: positive eases out to the offset in x and y, negative eases back
  // to zero, and 0 means nothing to do.
  const PVRTVec3 target = bounce.z > 0 ? PVRTVec3(bounce.x, bounce.y, 0) : PVRTVec3(0, 0, 0);
  const float rate = unit.m_fWallBounce != 0 ? unit.m_fWallBounce : 0.5f;
  PVRTVec3 step{0, 0, 0};
  CXTransform::Delta(step, unit.m_vDrawOffset, target, rate);
  unit.m_vDrawOffset += step;
  // Once a step is shorter than 0.1 the offset snaps to its goal and the phase is cleared. The way
  // back starts only when z is set again.
  if (glm::length(step) >= 0.1f) return;
  unit.m_vDrawOffset = target;
  bounce = {0, 0, 0};
  unit.m_fWallBounce = 0;
}

void FollowHolder(CXPlayer& unit) {
  const CXPlayer* holder = unit.m_ppTarget[ID_TARGET_OWNER];
  // Runs near the end of OnCheck, so the holder's position overrides what the movement checks did.
  if (holder != nullptr) unit.m_vTransform = holder->m_vTransform + unit.m_vLinkOffset;
}

// HP above m_fShieldFullHP are the suit's shield: they grow back as long as any are left.
void RefillShield(CXPlayer& unit) {
  if (unit.m_fShieldFullHP == 0) return;
  // With 1000 HP below the shield, a shield of 400 and 1200 HP in all, 200 of the shield is left.
  // It regains 0.2 every second tick while no hit flash runs.
  unit.m_fShieldHP = unit.m_fHP - unit.m_fShieldFullHP;
  if (unit.m_fShieldHP >= unit.m_fShieldLifeHP) {
    unit.m_fShieldHP = unit.m_fShieldLifeHP;
  } else if (unit.m_fShieldHP > 0 && unit.m_iCurTick % 2 == 0 && unit.m_iHitFlash == 0) {
    unit.m_fHP += unit.m_fShieldLifeHP * 0.0005f;
    unit.m_fShieldHP = unit.m_fHP - unit.m_fShieldFullHP;
  }
  // A broken shield does not come back: the full HP returns to the value without it, the HP is
  // capped to that, and the zero in m_fShieldFullHP ends these checks.
  if (unit.m_fShieldHP > 0) return;
  unit.m_fShieldHP = 0;
  unit.m_fFullHP = unit.m_fShieldFullHP;
  unit.m_fHP = std::min(unit.m_fHP, unit.m_fFullHP);
  unit.m_fShieldFullHP = 0;
}

// Shows a text and a glow, each made only if its effect can be created. Both link to the unit, and
// CheckReleaseTargetLink watches that link.
void CreateBadge(CXPlayer& unit, const char* text) {
  if (CXFx* fx = CXCreateObj::SetFx()) {
    fx->m_vTransform = unit.m_vTransform - PVRTVec3(0, 0, 0.5f);
    fx->SetFont(text);
    SetText(*fx, {60, 45, 20, 1, {1, 1, 1}});
    fx->m_ppTarget[ID_TARGET_LINK] = &unit;
  }
  if (CXFx* fx = CXCreateObj::SetFx()) {
    fx->Create2D(fx_particle23);
    fx->SetMotion(5);
    fx->m_vScale = unit.m_vScale * 2.0f;
    fx->m_vTransform = unit.m_vTransform;
    fx->m_XRenderDESC.m_iFlip = unit.m_XRenderDESC.m_iFlip;
    fx->m_ppTarget[ID_TARGET_LINK] = &unit;
    fx->m_vLinkOffset = {0, 20, -0.1f};
  }
}

}  // namespace

void CXPlayer::OnCheck() {
  CXObj::OnCheck();
  OnCheckCreateAppear();
  // Comes after the appear check, so a unit that is leaving shows the fade-out even if it is still
  // fading in.
  OnCheckReleaseDisappear();
  OnCheckHitCount();
  OnCheckBaseHeight();
  OnCheckAnimation();
  OnCheckMove();
  OnCheckArea();
  OnCheckInside();
  CheckReleaseTargetLink();
  if (!IsGroupPlayer()) return;
  FollowHolder(*this);
  RefillShield(*this);
}

// Who follows a released master is told at the manager's next message pass.
void CXPlayer::CheckReleaseTargetLink() {
  const CXPlayer* master = m_ppTarget[ID_TARGET_LINK];
  // A unit that is itself inactive, or has been queued before, is not queued again.
  if (master == nullptr || !master->IsDeactive() || IsDeactive() || m_bReleaseWithMaster != 0) {
    return;
  }
  if (m_pXObjManager != nullptr) m_pXObjManager->m_listRelease.push_back(this);
  // The link is dropped at once so the released master is not used again; the flag carries the
  // news to OnCheckRelease.
  m_ppTarget[ID_TARGET_LINK] = nullptr;
  m_bReleaseWithMaster = 1;
}

void CXPlayer::OnCheckRelease() {
  if (m_bReleaseWithMaster == 0) return;
  // Player units survive their master and only lose the link.
  if (!IsGroupPlayer()) OnSendMessage(kMessageRelease, this);
  m_ppTarget[ID_TARGET_LINK] = nullptr;
}

void CXPlayer::OnCheckCreateAppear() {
  if (m_bAppear == 0) return;
  m_iDuplicateMotion01 = m_iDuplicateMotion02 = 0;
  const int ticks = m_iCurTick - m_iCreateTick;
  if (m_iAppearMode == 3) {  // a flash that lasts until m_iCreateTick
    // The creation tick may lie ahead. Until it is reached the unit is drawn in mode 3, afterwards
    // plainly.
    m_XRenderDESC.m_iRenderMode = ticks <= 0 ? 3 : 0;
    if (ticks <= 0) m_XRenderDESC.m_fAlpha = 255;
  } else if (ticks < kFadeTicks) {
    // Tick 0 gives mode 5 and tick 14 gives 19. With an appear mode of 11, tick 3 gives 8 and tick
    // 9 is held at 11.
    const int mode = ticks + kFadeModes;
    SetFade(*this, m_iAppearMode != 0 ? std::min(mode, m_iAppearMode) : mode);
  } else if (ticks == kFadeTicks) {
    // Settles on the final mode, which is 0 for a plain appearance. The flag falls one tick later.
    SetFade(*this, m_iAppearMode);
  } else {
    m_bAppear = 0;
  }
}

void CXPlayer::OnCheckReleaseDisappear() {
  // A stamp of 0 means the unit is not leaving.
  if (IsDeactive() || m_iStampTick == 0) return;
  const int ticks = m_iCurTick - m_iStampTick;
  if (ticks > kFadeTicks) return;
  if (ticks == kFadeTicks) {
    SetFade(*this, kFadeModes);
    OnSendMessage(kMessageRelease, this);
    return;
  }
  // The fade runs backwards, from 19 at the stamp to 5 at tick 14. A stamp that lies ahead counts
  // as tick 0.
  const int mode = 19 - std::max(ticks, 0);
  SetFade(*this, mode);
  if (IsGroupPlayer()) m_XRenderDESC.m_iModuleMode = mode;
  m_iEffectTick = m_iSlowTick = m_iStunTick = 0;
  m_iDuplicateMotion01 = 0;
}

void CXPlayer::OnCheckBaseHeight() {
  // Only raises the flag; landing does not clear it here.
  if (IsJumping() || m_vDelta.y != 0) m_bInAir = 1;
}

void CXPlayer::OnCheckAnimation() {
  // The order matters: TurnSlide needs the flip FaceMovement has just set, and SetFrameDelay must
  // see the motion ChainAttacks may have started.
  FaceMovement(*this);
  TurnSlide(*this);
  if (IsAnimationDamage()) m_XMotionDamage.pDamageMotionObj = nullptr;
  ChainAttacks(*this);
  SetFrameDelay(*this);

  CXPlayer* target = m_ppTarget[ID_TARGET_TARGET];
  // Once the target stops attacking, a living unit forgets the damage check kept for it, so the
  // target's next attack starts afresh.
  if (target != nullptr && target->IsGroupPlayer() && m_fHP != 0 && !target->IsAnimationAttack()) {
    m_XTargetDamageCheck = {};
  }
  if (!IsAnimationHit()) m_bAnimation = 1;
  EaseDrawOffset(*this);
}

void CXPlayer::OnCheckMove() {
  if (m_iInsideBlock != 0) return;
  XMotionDamage& reaction = m_XMotionDamage;
  // A limit of 0 on one axis means that axis is free.
  if (reaction.vLimit != PVRTVec3(0, 0, 0) && !IsJumping()) {
    const float x = reaction.vLimit.x;
    const bool right = m_vDelta.x > 0 && m_vDelta.y == 0 && m_vTransform.x > x;
    const bool left = m_vDelta.x < 0 && m_vTransform.x < x;
    if (x != 0 && (right || left)) {
      // Takes back the step that crossed the limit: past 300 at 302 with a step of 5, the unit
      // returns to 297. The reaction's own speed is cleared too, or it would push on next tick.
      m_vTransform.x -= m_vDelta.x;
      m_vDelta.x = reaction.vDelta.x = reaction.vAccel.x = 0;
    }
    if (reaction.vLimit.y != 0 && m_vDelta.y < 0 && m_vTransform.y < reaction.vLimit.y) {
      m_vTransform.y -= m_vDelta.y;
      m_vDelta.y = reaction.vDelta.y = reaction.vAccel.y = 0;
    }
  }
  // A unit on its way to the ground that sinks below its starting height is put back there and,
  // unless it is attacking, set to motion 5.
  if (m_iMoveState == kMovesToGround && m_vTransform.y > m_vStartPos.y) {
    m_vTransform.y = m_vStartPos.y;
    if (!IsAnimationAttack()) SetMotion(5);
  }
}

void CXPlayer::OnCheckInside() {
  // The two badges appear 30 ticks apart, so they do not cover each other.
  if (m_iCurTick != 15 && m_iCurTick != 45) return;
  if (!IsGroupPlayer()) return;
  const int mode = CXGameUIParams::GetInstPtr()->m_iGameMode;
  if (m_iGroup == kGroupEnemy && mode == MODE_STAGE) return;
  // The HP badge shows from a rate of 2 upwards, the AP badge at exactly 2.
  if (m_iCurTick == 15 && m_fHPRate >= 2) CreateBadge(*this, "HPx2");
  if (m_iCurTick == 45 && m_fAPRate == 2) CreateBadge(*this, "APx2");
}

void CXPlayer::OnCheckInside(const PVRTVec4& rect, int block) {
  // Enemies are treated like items here. Of the player's side only units other than the controlled
  // hero go on.
  const bool item = m_iGroup == kGroupItem || m_iGroup == kGroupEnemy;
  if (!item && (m_iGroup != kGroupPlayer || m_bControlHero != 0)) return;
  if (block == 0 || block == 2 || (block >= 9 && block <= 16) || (block >= 20 && block <= 39)) {
    return;
  }
  const PVRTVec3& pos = m_vTransform;
  // The unit has to cover the block well, not just touch it. For a block at x 100 with rect.z 10,
  // its left must be under 90 and its right edge beyond 120; y works the same way.
  if (pos.x + rect.z >= rect.x || pos.y + rect.w >= rect.y ||
      pos.x + m_vCollide.x - rect.z <= rect.x + rect.z ||
      pos.y + m_vCollide.y - rect.w <= rect.y + rect.w) {
    return;
  }
  if (item) OnSendMessage(kMessageRelease, this);
  // Block 0 was refused above, so this is non-zero and OnCheckMove leaves the unit alone from now
  // on.
  m_iInsideBlock = block;
  platform::log("OnCheckInside, m_iInsideBlock (%d) %.2f, %.2f %d %s \n", block, pos.x, pos.y,
                m_iType, m_XRenderDESC.m_cDebugName);
}
