// The periods that a unit goes through. Other code starts their counters, here they run and end.
// The enlarged and shrunk bodies stand in body_scale.cpp.

#include <algorithm>

#include "battle/cool_time.h"
#include "battle/objects/create_obj.h"
#include "battle/objects/fx.h"
#include "battle/random.h"
#include "battle/structures/box.h"
#include "battle/structures/box_kinds.h"
#include "battle/units/player.h"
#include "data/game_params.h"
#include "data/item_ids.h"
#include "data/sheet_ids.h"
#include "data/state_loader.h"
#include "platform/log.h"
#include "ui/battle/battle_state.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/joystick.h"
#include "ui/battle/stage/stage.h"

namespace {

// A counter of 0 is off. True in the frame in which it ends.
bool RunCounter(int& counter, int limit) {
  // A counter started at 1 with a limit of 10 ends on the tenth call. A limit of 0 ends it on the
  // next call, and so does any value already at or above the limit, which lets callers change the
  // limit or push the counter between frames.
  if (counter == 0 || ++counter <= limit) return false;
  counter = 0;
  return true;
}

// Has no end of its own: the counter grows until something sets it back to 0, as RunBuster does
// with m_iFxBackground.
void CountUp(int& counter) {
  if (counter != 0) ++counter;
}

void ResetPad() {
  if (CXGameUIJoyPad* pad = GetGameUIJoyPad()) pad->OnResetButtons();
}

void RunHitFlash(CXPlayer& unit) {
  constexpr int kFlash = 3;
  if (unit.m_iHitFlash == 0) return;
  // While one of these states is on, the flash leaves m_iDuplicateMotion01 alone, but its counter
  // still runs and ends on time.
  const bool shows = unit.m_iHulkState == 0 && unit.m_iSmallerState == 0 &&
                     unit.m_iSuitsInvincible == 0 && unit.m_iSuitsShadow == 0 &&
                     unit.m_bAppear == 0;
  if (shows) {
    // A short flash shows in ticks 1 and 2 only, a long one until the counter ends.
    unit.m_iDuplicateMotion01 = unit.m_iHitFlash <= 2 || unit.m_bHitFlashLong != 0 ? kFlash : 0;
  }
  if (RunCounter(unit.m_iHitFlash, 10)) {
    unit.m_bHitFlashLong = 0;
    if (shows) unit.m_iDuplicateMotion01 = 0;
  }
  // Comes last so that it overrides the flash set above.
  if (unit.m_iGroup == kGroupPlayer && unit.IsAnimationAttack()) unit.m_iDuplicateMotion01 = 0;
}

void RunSlow(CXPlayer& unit) {
  if (unit.m_iSlowTick == 0) return;
  // Worked out from the base speed, not the current one; halving the current speed every frame
  // would bring the unit to a stop.
  unit.m_vSpeed = unit.m_vSpeedBase * 0.5f;
  const int motion = unit.m_XRenderDESC.iCurMotion;
  const bool basic = motion == 1 || motion == 2 || (motion >= 6 && motion <= 8) || motion == 43 ||
                     motion == 44 || motion == 115;
  if (basic) unit.m_fFrameDelay = unit.GetSheetDelay() * 2;
  if (!RunCounter(unit.m_iSlowTick, 90)) return;
  unit.m_vSpeed = unit.m_vSpeedBase;
  unit.m_iDuplicateMotion01 = 0;
}

void RunStun(CXPlayer& unit) {
  if (unit.m_iStunTick == 0) return;
  // The pad is cleared at the start and again at the end, so that no button held before or during
  // the stun takes effect after it.
  if (unit.m_iStunTick == 1) ResetPad();
  if (!unit.IsJumping()) unit.SetMotion(1);
  if (!RunCounter(unit.m_iStunTick, 90)) return;
  unit.m_bStun = 0;
  ResetPad();
}

// Fast and strong, at the price of half the HP.
void RunBuster(CXPlayer& unit) {
  if (unit.m_iBusterTime == 0) return;
  const int motion = unit.m_XRenderDESC.iCurMotion;
  // Motions 7 and 8 keep their normal speed. In others the delay before attacks is dropped as
  // well, before OnCheckAttackDelay could use it to take back the readiness.
  if (motion == 7 || motion == 8) {
    unit.m_fAnimationSpeed = unit.m_fAnimationSpeedSaved;
  } else {
    unit.m_fAnimationSpeed = 100;
    unit.m_iAttackReadyTick = 0;
  }

  const int tick = ++unit.m_iBusterTime;
  const float half = unit.m_fBusterHP / 2;
  // With a buster HP of 1000 this costs 25 a tick from tick 11, so a full unit is down to 500
  // after 20 ticks. The max keeps the last step from going below half.
  if (tick >= 11 && tick < 300 && unit.m_fHP > half) {
    unit.m_fHP = std::max(unit.m_fHP - unit.m_fBusterHP * 0.025f, half);
  }
  // Settles the price for a unit that still has more than half, and leaves at least 1 HP so that
  // the buster itself does not kill.
  if (tick == 300) unit.m_fHP = std::max(std::min(unit.m_fHP, half), 1.0f);
  if (tick <= 600) return;

  unit.EndBuster();
  unit.m_iFxBackground = 0;
  // Starts the counter that OnCheckHitCount runs for 60 ticks, beginning later in this same frame.
  unit.m_bFieldDamaged = 1;
}

void RunInvincible(CXPlayer& unit) {
  if (unit.m_iInvincibleTick != 0) {
    // Written again in each frame of the period, so the 900-tick limit below applies only to
    // invincibility that has no period of its own.
    unit.m_iInvincible = 1;
    if (RunCounter(unit.m_iInvincibleTick, unit.m_iInvincibleTime)) {
      unit.m_iBlink = 0;
      unit.m_iInvincible = 0;
      // A saved length marks a boss with more periods to come; the pause before the next one
      // starts here.
      if (unit.m_iInvincibleTimeSaved != 0) unit.m_iInvincibleRepeat = 1;
    }
  } else {
    RunCounter(unit.m_iInvincible, 900);
  }

  // Bosses are invincible again and again, longer each time, until the saved length is reached. The
  // strongest are so only once: they reach theirs before the second time begins.
  int& full = unit.m_iInvincibleTimeSaved;
  // Past this point the unit is in a pause, and the period grows in every frame of it. A saved 350
  // gives pauses of 3 frames that add 35 each: the periods last 30, 135, 240 and 345 ticks, and
  // the next pause reaches 350 and ends the series. With 1800 a pause has 18 frames of 180, so the
  // limit comes first and no second period starts.
  if (unit.m_iInvincibleRepeat == 0 || full == 0) return;
  if (RunCounter(unit.m_iInvincibleRepeat, full / 100)) unit.m_iInvincibleTick = 1;
  unit.m_iInvincibleTime = std::min(unit.m_iInvincibleTime + full / 10, full);
  if (unit.m_iInvincibleTime == full) full = unit.m_iInvincibleRepeat = 0;
}

void RunGuard(CXPlayer& unit) {
  // An unbroken guard refills by a thousandth each tick, so 1000 ticks take it from empty to full.
  // A broken one waits for its countdown and then returns whole.
  if (unit.m_iGuardBreakTick == 0 && unit.m_fGuardHP < unit.m_fGuardFullHP) {
    unit.m_fGuardHP = std::min(unit.m_fGuardHP + unit.m_fGuardFullHP * 0.001f, unit.m_fGuardFullHP);
  }
  if (RunCounter(unit.m_iIcedState, 10)) unit.m_bIced = 0;
  if (unit.m_iGuardBreakTick > 0 && --unit.m_iGuardBreakTick == 0) {
    unit.m_fGuardHP = unit.m_fGuardFullHP;
  }
}

void RunTargetLock(CXPlayer& unit) {
  RunCounter(unit.m_iTargetLockTick, 10);
  const CXPlayer* target = unit.m_ppTarget[ID_TARGET_TARGET];
  // A dead target frees the lock at once instead of after the 10 ticks.
  if (target != nullptr && target->m_fHP == 0) unit.m_iTargetLockTick = 0;
}

// True in the ticks in which a periodic ability works.
bool IsAbilityTick(const CXPlayer& unit, size_t number) {
  const XAbility* ability = unit.GetAbility(number);
  const int period = ability != nullptr ? static_cast<int>(ability->fPeriod) : 0;
  // The period is tested first because a missing ability or a period below 1 gives 0, and a
  // remainder by 0 must not be computed. A period of 30 works at ticks 30, 60 and so on.
  return period >= 1 && unit.m_iCurTick % period == 0;
}

void RunAbilities(CXPlayer& unit) {
  constexpr int kHeal = 6, kGuardHeal = 8;
  const int motion = unit.m_XRenderDESC.iCurMotion;
  // HP comes back only in these three motions, while the guard below refills in any. Indexing the
  // ability is fine once IsAbilityTick has found it.
  if (IsAbilityTick(unit, kHeal) && (motion == 1 || motion == 43 || motion == 44)) {
    unit.m_fHP =
        std::min(unit.m_fHP + unit.m_fFullHP * unit.m_pXAbility[kHeal].fValue, unit.m_fFullHP);
  }
  if (IsAbilityTick(unit, kGuardHeal)) {
    const float gain = unit.m_fGuardFullHP * unit.m_pXAbility[kGuardHeal].fValue;
    unit.m_fGuardHP = std::min(unit.m_fGuardHP + gain, unit.m_fGuardFullHP);
  }
}

// The target has got away from its holder.
void CheckGrab(CXPlayer& unit) {
  CXPlayer* target = unit.m_ppTarget[ID_TARGET_TARGET];
  if (target == nullptr || !unit.IsAnimationGrap()) return;
  const CXPlayer* partner = target->m_ppTarget[ID_TARGET_GRAP];
  if (partner == nullptr) return;
  // The hold stays only while the target is held by this very unit, is alive and is not in a
  // damage animation. Otherwise the holder is let go.
  if (partner == &unit && !target->IsAnimationDamage() && target->m_fHP != 0) return;
  unit.ComeFree();
  platform::log("bGrapRelease %d", unit.m_iType);
}

void RunActionTimers(CXPlayer& unit) {
  constexpr int kLimits[] = {7, 20, 10, 10};
  const int motion = unit.m_XRenderDESC.iCurMotion;
  const bool starts = unit.m_XRenderDESC.iAniCurFrame == 0;
  int(&timers)[4] = unit.m_iActionTimer;
  // Some motions end a timer early, on their first frame. This happens before the counting below,
  // so a timer cleared here is not counted again.
  if (timers[0] != 0 && motion == 3 && starts) timers[0] = 0;
  if (timers[2] != 0 && (motion == 3 || motion == 4)) unit.m_fJumpDirect = 0;
  if (timers[3] != 0 && starts && (motion == 45 || motion == 86 || motion == 263)) timers[3] = 0;
  for (int i = 0; i < 4; ++i) RunCounter(timers[i], kLimits[i]);
}

void RefillCoolTimes(CXPlayer& unit) {
  if (!unit.m_pXCoolTimeAttack || !unit.IsGroupPlayer()) return;
  const CXGameUIStage* stage = GetGameUIStage();
  XBattleState* scene = GetBattleState();
  if (stage == nullptr || scene == nullptr) return;
  // The side is used as an index, so a value out of range is pulled to the nearest valid one.
  const int side = std::clamp(unit.m_iSideIndex, 0, 5);
  float level = stage->m_XBaseLevelIO[side][kToolSkills - kFirstPart].fLV;
  if (unit.m_iGroup == kGroupEnemy) {
    // Without team mode the enemy starts from level 0 here, whatever its side's tool level is.
    if (CXGameUIParams::GetInstPtr()->m_iBattleTeamMode == 0) level = 0;
    scene->GetChangedModeLV(level, 0.1f);
  }
  for (int i = 0; i < 4; ++i) {
    XCoolTimeAttack& record = unit.m_pXCoolTimeAttack[i];
    // Each level adds 30 percent of the rate: a rate of 2 at level 5 charges 2 + 3 = 5 a tick.
    record.fCharge =
        std::min(record.fCharge + record.fRate + level * record.fRate * 0.3f, record.fMax);
    // With a maximum of 100 the blink starts between 95 and 100. It runs for 40 ticks and can
    // start again if the charge is still in that band; a charge that jumps straight to the maximum
    // does not blink.
    if (record.fCharge < record.fMax && record.fCharge > 0.95f * record.fMax &&
        record.iBlink == 0) {
      record.iBlink = 1;
    }
    RunCounter(record.iBlink, 40);
  }
}

void RunFullPower(CXPlayer& unit) {
  if (unit.m_iFullPowerTick == 0) return;
  // Set anew in each frame, because OnCheckStateUltra puts the saved critical rate back earlier in
  // the frame.
  unit.m_fAvoidAttack = unit.m_fCritical = 100;
  if (!RunCounter(unit.m_iFullPowerTick, unit.m_iFullPowerTime)) return;
  unit.m_fAvoidAttack = unit.m_fAvoidAttackSaved;
  unit.m_fCritical = unit.m_fCriticalSaved;
}

// How long an attack keeps from being used again
int GetReAttack(CXPlayer& unit, int attack) {
  const XStateAttack& record = *unit.m_pXState->GetAttack(attack);
  int limit = record.iReAttack;
  int none[4] = {};
  float chance = 0;
  // Only the limit is wanted from this call; the other results go into throwaway variables.
  unit.SetExAttackParams(none[0], none[1], none[2], none[3], chance, limit);

  const int kind = record.iMotion - 1;
  float time = static_cast<float>(limit);
  if (kind == 6) {
    // Skills from a suit cut the wait to a quarter, 200 ticks to 50. The buster, a box effect or a
    // unit with more than one attack rules that out for this kind.
    if (unit.m_iSuitsSkillCount != 0 && unit.m_iBusterTime == 0 && unit.m_bBoxEffectAttack == 0 &&
        unit.m_pXState->iAttackMax <= 1) {
      time *= 0.25f;
    } else if (unit.m_fAnimationSpeed != 0) {
      // Both values count as at least 100, which also keeps the division away from 0.
      time *= std::max(100.0f, unit.m_fAnimationSpeed) / std::max(100.0f, unit.m_fFrameDelay * 100);
    } else {
      time -= time * unit.m_fCoolTimeReduce01;
    }
  } else if (kind == 7 || kind == 8) {
    time = unit.m_iSuitsSkillCount != 0 ? time * 0.25f : time - time * unit.m_fCoolTimeReduce02;
  }
  // Reductions of more than 1 in all would make the time negative. At 0 the attack is free again
  // on the next count.
  return std::max(static_cast<int>(time), 0);
}

// A wait between two limits, shorter for agile units
int RollWait(const CXPlayer& unit, int least, int most) {
  if (unit.m_iBusterTime != 0) return 0;
  // Needs most to be no smaller than least. With limits of 20 and 40, a roll of 30 and an agility
  // of 50 give 15.
  const int wait = least + RandomBelow(most - least + 1);
  return std::max(static_cast<int>(wait - wait * unit.m_fAG * 0.01f), 0);
}

void CreateInvincibleEffect(CXPlayer& unit) {
  CXFx* fx = CXCreateObj::SetFx();
  if (fx == nullptr) return;
  fx->Create2D(fx_particle27);
  fx->SetMotion(5);
  fx->m_vTransform = unit.m_vTransform - PVRTVec3(0, 0, 0.5f);
  fx->SetTargetDelta({0, -15, 0}, 10, 20);
  fx->m_iDeleteTick = 30;
  fx->m_vScale = PVRTVec3(0.7f);
  fx->m_ppTarget[ID_TARGET_LINK] = &unit;
  fx->m_vLinkOffset = {unit.m_vCollide.x / 3, -unit.m_vCollide.y / 2, 0};
  fx->m_vLinkAxis = {1, 0, 0};
  fx->SetDeleteAlpha(19);
  fx->m_bHoldLastFrame = 1;
  fx->m_bReleaseUnits = 1;
}

void RunSuits(CXPlayer& unit) {
  if (unit.m_bInvincibleSuitsEquip == 1 && unit.m_iSuitsInvincible != 0 &&
      unit.m_iInvincibleSuitsTime != 0) {
    // The counter is 1 for a single pass, since the next statement moves it on. That is why the
    // effect is created once per suit.
    if (unit.m_iSuitsInvincible == 1) CreateInvincibleEffect(unit);
    if (RunCounter(unit.m_iSuitsInvincible, unit.m_iInvincibleSuitsTime)) {
      // Taking the equipment away makes the suit work once only: SetInvincibleSuitsEnable finds it
      // gone and does not start it again.
      unit.m_bInvincibleSuitsEquip = unit.m_iInvincibleSuitsTime = 0;
      unit.ResetAPRate(unit.m_iSuitsInvincible);
    }
  }
  if (unit.m_iSuitsAlphaState == 1 && unit.m_iShadowSuitsTime != 0 &&
      RunCounter(unit.m_iSuitsShadow, unit.m_iShadowSuitsTime)) {
    // The shadow suit is used up the same way, as its hit method asks for a state of 1.
    unit.m_iSuitsAlphaState = unit.m_iShadowSuitsTime = 0;
  }
}

}  // namespace

// Runs a frame's worth of every counter. The order matters in places: RunBuster comes before the
// attack delays that it affects, the Ultra, AutoPlay and SpeedMove checks build on one another,
// and RunFullPower has the last word on the critical rate.
void CXPlayer::OnCheckHitCount() {
  if (m_bControl != 0) m_bControlHero = 1;
  RunHitFlash(*this);
  RunCounter(m_iHitRecent, 10);
  RunCounter(m_bFieldHit, 5);
  RunCounter(m_iHitMotionTick, 5);
  RunCounter(m_iHitRepeatLock, 14);
  RunCounter(m_iHitSkipTick, 5);
  RunCounter(m_iEffectTick, 60);
  if (RunCounter(m_iAttackAPTick, 90)) ResetAPRate(m_iAttackAPTick);
  RunSlow(*this);
  RunStun(*this);
  RunCounter(m_bLandingMotion, 8);
  CountUp(m_iBooster);
  CountUp(m_iFxBackground);
  RunBuster(*this);
  RunInvincible(*this);
  RunGuard(*this);
  RunTargetLock(*this);
  RunCounter(m_bFieldDamaged, 60);
  RunAbilities(*this);
  // Counts frames in motion 1 without a break; any other motion sets it back to 0.
  m_iStandTick = m_XRenderDESC.iCurMotion == 1 ? m_iStandTick + 1 : 0;
  CheckGrab(*this);
  if (m_bHitFlying == 2 && m_XRenderDESC.iAniCurFrame > m_iFrameCount * 2 / 3) m_bHitFlying = 1;
  RunActionTimers(*this);
  RefillCoolTimes(*this);

  OnCheckStateUltra();
  OnCheckStateAgilityAutoPlay();
  OnCheckStateAgilitySpeedMove();
  OnCheckMotionDamage();
  OnCheckAttackAction();
  OnCheckAttackDelay();
  OnCheckAttackScale();
  RunFullPower(*this);
}

void CXPlayer::OnCheckStateUltra() {
  if (m_pXState == nullptr) return;
  const int motion = m_XRenderDESC.iCurMotion;
  if (motion < 6 || motion > 8) m_fAPAdd = m_fAPAddSaved;
  // Each frame starts again from the saved values, so the bonuses below do not pile up from frame
  // to frame.
  m_fAG = m_fAGSaved;
  m_fCritical = m_fCriticalSaved;
  m_fShopItem03 = m_fShopItem03Saved;

  CXPlayer* step = m_ppTarget[ID_TARGET_BOX];
  const CXBox* box = step != nullptr ? step->AsBox() : nullptr;
  if (box != nullptr && IsDraggingFloor(box->m_iBoxType)) m_fShopItem03 = -0.5f;

  // In need a unit outgrows itself.
  if (m_fUT != 0 && m_fHP < 0.1f * m_fFullHP) {
    // Below a tenth of the HP, an m_fUT of 20 adds 20 to agility and 2 to the critical rate, up to
    // 100 and 50.
    m_fAG = std::min(m_fAG + m_fUT, 100.0f);
    m_fCritical = std::min(m_fCritical + m_fUT * 0.1f, 50.0f);
    if (IsAnimationAttack()) {
      m_fAPAdd += m_pXState->GetAttack(GetAttackID())->fAP * m_fUT * 0.01f;
    }
  }
  const CXGameUI* ui = GetGameUI();
  if (m_bControlHero != 0 && ui != nullptr) m_fAPRate += ui->GetAttackComboAP();
}

void CXPlayer::OnCheckStateAgilityAutoPlay() {
  if (m_bControlHero != 0 && m_bControl == 0 && m_bVehicle == 0) {
    // Adds to what OnCheckStateUltra has just put back, and has to run before the speed is worked
    // out from it.
    m_fAG = std::min(m_fAG + 35, 100.0f);
  }
}

void CXPlayer::OnCheckStateAgilitySpeedMove() {
  if (m_fAG == 0) return;
  // Agility of 50 gives 1.25 times the saved speed and 100 gives 1.5. Starting from the saved
  // speed keeps the gain from compounding.
  m_vSpeedBase.x = m_vSpeed.x = m_vSpeedSaved.x * (1 + 0.5f * m_fAG / 100);
}

void CXPlayer::OnCheckMotionDamage() {
  constexpr float kFastest = 30;
  XMotionDamage& reaction = m_XMotionDamage;
  if (reaction.iTick == 0) return;
  reaction.vDelta += reaction.vAccel;
  for (int axis : {0, 1}) {
    const float speed = std::clamp(reaction.vDelta[axis], -kFastest, kFastest);
    // Once an axis reaches the limit its acceleration stops and the speed stays there: 28 with an
    // acceleration of 5 becomes 33, is cut to 30 and remains 30.
    if (speed != reaction.vDelta[axis]) reaction.vAccel[axis] = 0;
    reaction.vDelta[axis] = speed;
  }
  // Time counts only on the ground, so a reaction that sends a unit up cannot run out in the air.
  if (!IsJumping() && ++reaction.iTick > reaction.iTickMax) reaction = {};
}

void CXPlayer::OnCheckAttackAction() {
  if (m_pXState == nullptr || (IsJumping() && m_pXState->fHeight == 0)) return;
  // The buster's limit of 0 ends a move on the next count. Clearing the whole record also drops
  // its length.
  if (RunCounter(m_XMoveState.iCount, m_iBusterTime != 0 ? 0 : m_XMoveState.iLength))
    m_XMoveState = {};
  for (size_t i = 0; i < m_pXAttackAction.size(); ++i) {
    int& tick = m_pXAttackAction[i].iTick;
    // The limit is worked out in every frame, so a buster or skill count that changes during the
    // wait takes effect at once.
    if (tick != 0) RunCounter(tick, GetReAttack(*this, static_cast<int>(i)));
  }
  if (m_bSkillBusy > 0) --m_bSkillBusy;
}

void CXPlayer::OnCheckAttackDelay() {
  if (m_pXState == nullptr) return;
  if (m_iAttackReadyTick != 0) {
    // A new ready phase cancels whatever wait was under way. After its 10 ticks the first wait
    // starts and is already counted in this same call.
    m_iAttackWaitTick = m_iAttackAfterTick = m_bAttackReady = 0;
    if (RunCounter(m_iAttackReadyTick, m_iBusterTime != 0 ? 0 : 10)) m_iAttackWaitTick = 1;
  }
  if (m_iAttackWaitTick == 0 && m_iAttackAfterTick == 0) return;

  const XStateAttack& attack = *m_pXState->GetAttack(GetAttackID(m_iAttackID));
  int firstLeast = attack.iDelayMinInit, firstMost = attack.iDelayMaxInit;
  int afterLeast = attack.iDelayMinAfter, afterMost = attack.iDelayMaxAfter;
  float chance = 0;
  int none = 0;
  SetExAttackParams(firstLeast, firstMost, afterLeast, afterMost, chance, none);
  if (m_iAttackWaitTick != 0) {
    m_iAttackAfterTick = 0;
    // The limit is rolled again in each frame, so the wait ends as soon as the counter passes that
    // frame's roll. Without agility and with limits of 20 and 40 it cannot end before the counter
    // passes 20, and does so at 41 at the latest.
    if (RunCounter(m_iAttackWaitTick, RollWait(*this, firstLeast, firstMost))) m_bAttackReady = 1;
  } else {
    RunCounter(m_iAttackAfterTick, RollWait(*this, afterLeast, afterMost));
  }
}

void CXPlayer::OnCheckAttackScale() {
  // Suits, enlarged and shrunk bodies run out only for units that pass this test; for others their
  // counters stand still here.
  if (!IsGroupPlayer() || m_pXState == nullptr) return;
  RunEnlarged();
  RunShrunk();
  RunSuits(*this);
}
