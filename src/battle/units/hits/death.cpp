// What follows when a unit's HP are gone: how the body falls, whether it rises again, what it pays.
// The body stays until its motion has ended; only beams and missiles go at once.

#include "battle/units/hits/death.h"

#include <algorithm>
#include <cmath>

#include "app/surface.h"
#include "battle/objects/fx.h"
#include "battle/objects/render_camera.h"
#include "battle/random.h"
#include "battle/structures/shoot.h"
#include "battle/units/attack_damage.h"
#include "battle/units/child_ids.h"
#include "battle/units/hits/infection.h"
#include "battle/units/hits/knock_back.h"
#include "battle/units/move_states.h"
#include "battle/units/player.h"
#include "battle/units/unit_costume.h"
#include "data/file_io.h"
#include "platform/clock.h"
#include "ui/battle/battle_state.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/stage/stage.h"

namespace {

void AddScore(float points) {
  if (CXGameUIStage* stage = GetGameUIStage()) stage->m_XGameResult.fKillScore += points;
}

void LeaveBody(CXPlayer& unit) {
  if (CXFx* body = CreateLike(unit, unit.m_pXSprite, 1)) {
    body->m_vDelta = {0, 10, 0};
    body->SetName("FX-ID_ENEMYTYPE_BODY");
    body->m_bDeleteAnimationEnd = 0;
    body->m_iDeleteTick = 30;
  }
  if (CXPlayer* burst = unit.OnCreateID(kChildFlame)) burst->SetMotion(18);
  unit.OnSendMessage(kMessageRelease, &unit);
}

void EndBoss(CXPlayer& unit) {
  AddScore(100);
  unit.m_bJumpEnable = unit.m_bTurnEnable = 1;
  CXPlayer* hero = unit.GetFollowed();
  if (hero != nullptr && hero->m_bControlHero != 0) hero->m_iInvincible = 1;
  if (CXGameUIStage* stage = GetGameUIStage()) stage->OnSetEnemiesDead();
}

void EndByState(CXPlayer& unit) {
  switch (unit.m_iMoveState) {
    case kMovesAsBeam:
      unit.SetPlayWave(2, -1, 0, 1);
      LeaveBody(unit);
      break;
    case kMovesLaunched: unit.SetPlayWave(2, -1, 0, 1); break;
    case kMovesHeld:
    case kMovesAsOwn:
    case 10: AddScore(40); break;
    case kMovesCarried: unit.m_ppTarget[ID_TARGET_OWNER] = nullptr; break;
    case kMovesAsBoss:
    case kMovesAsLastBoss: EndBoss(unit); break;
    default: break;
  }
}

void StopFighting(CXPlayer& unit) {
  unit.m_fHP = 0;
  unit.m_bDamageEnable = 0;
  unit.m_bDeadStop = 0;
  unit.m_vAccel = {0, 0, 0};
  unit.m_iFxBackground = 0;
  if (unit.m_iBusterTime != 0) {
    unit.EndBuster();
    unit.m_fAPRate = unit.m_fAPRateSaved;
  }
  if (unit.IsGroupPlayer()) unit.m_bAnimation = 1;
}

// A field effect lets the body go on the way it was flying, slowly.
void DriftOn(CXPlayer& unit) {
  unit.m_vDelta = {0, 0, 0};
  XMotionDamage& reaction = unit.m_XMotionDamage;
  float speed = reaction.vDelta.x * 0.2f;
  if (speed != 0 && std::fabs(speed) < 2) speed = std::copysign(2.0f, speed);
  if (speed != 0) reaction.vDelta = {unit.GetWeight(speed), 0, 0};
  reaction.vAccel = reaction.vLimit = {0, 0, 0};
  reaction.iTick = 1;
  if (reaction.bKnockAway == 0) reaction.iTickMax = static_cast<int>(unit.GetWeightHit(20));
  Lift(unit, unit.GetWeightJump(50), unit.GetWeight(10));
}

bool WearsCostume(const CXPlayer& unit) {
  const XBattleState* scene = GetBattleState();
  const bool off = unit.m_iSideIndex == 0 && scene != nullptr && scene->m_bCostumeOff != 0;
  return !off && GetFileIO() != nullptr && GetWornCostume(unit) != 0;
}

XDeath Examine(CXPlayer& unit, CXPlayer& killer) {
  CXShoot* shot = killer.IsGroupShoot() ? killer.AsShoot() : nullptr;
  CXPlayer* owner = shot != nullptr ? shot->m_ppTarget[ID_TARGET_SHOOTER] : nullptr;
  XDeath death{unit,
               killer,
               shot,
               owner,
               owner != nullptr ? owner->m_iType : killer.m_iType,
               owner != nullptr ? shot->m_iOwnerMotion : killer.m_XRenderDESC.iCurMotion,
               killer.m_XRenderDESC.iAniCurFrame,
               -unit.GetRotateY()};
  // One kind sometimes kills for good.
  constexpr int kBug10 = 734;
  const CXPlayer* source = death.GetSource();
  if (source != nullptr && source->m_iType == kBug10 && CXSurface::IsRandom(100, 30) &&
      unit.m_bSuitsZombieMode == 1) {
    unit.m_bSuitsZombieMode = unit.m_iZombieGrade = 0;
  }
  death.bWhole = unit.m_iZombieGrade != 0 || WearsCostume(unit);
  return death;
}

void EndSuits(CXPlayer& unit) {
  if (unit.m_bInvincibleSuitsEquip == 1) {
    const bool running = unit.m_iSuitsInvincible != 0;
    unit.m_bInvincibleSuitsEquip = unit.m_iSuitsInvincible = unit.m_iInvincibleSuitsTime = 0;
    if (running) unit.ResetAPRate(unit.m_iSuitsInvincible);
  }
  if (unit.m_iSuitsAlphaState == 1) {
    unit.m_iSuitsAlphaState = unit.m_iSuitsShadow = unit.m_iShadowSuitsTime = 0;
    unit.m_iDuplicateMotion01 = unit.m_iDuplicateMotion02 = 0;
  }
}

// The unit will rise where it lies.
void PrepareRising(CXPlayer& unit) {
  ++unit.m_iDeathCount;
  --unit.m_iZombieGrade;
  if (unit.m_iDarkenTick != 0) return;
  unit.m_iDarkenTick = 1;
  unit.m_iRebirthTime = (unit.m_bSuitsZombieMode == 1 ? 120 : 100) + RandomBelow(50);
  if (unit.m_iHulkState == 2) {
    unit.m_iHulkTick = unit.m_iCurTick;
    unit.m_iHulkState = 3;
  }
  CXRenderCamera* camera = unit.m_pXCamera;
  if (camera != nullptr && camera->m_pTarget == &unit) camera->FollowMap();
}

void DieByDefault(const XDeath& death) {
  CXPlayer& unit = death.Unit;
  const int infected = GetInfectedGroup(death.Killer.GetNameID());
  if (infected == unit.m_iGroup && !IsInfected(unit)) Infect(unit);
  if (unit.m_iZombieGrade != 0) {
    PrepareRising(unit);
  } else {
    unit.SetXParts();
  }
  const bool far = CXSurface::IsRandom(100, 60), first = CXSurface::IsRandom(100, 50);
  unit.SetMotion(far ? (first ? 15 : 16) : (first ? 17 : 19));
  unit.m_bTurnLock = 1;
  LaunchBody(unit, death.fDir, true);
}

void ThrowHeavyBody(CXPlayer& unit, float dir) {
  if (unit.m_iMoveState != kMovesLaunched && unit.m_iMoveState != kMovesHeld) return;
  XMotionDamage& reaction = unit.m_XMotionDamage;
  reaction.vAccel = {unit.GetWeight(1) * dir, 0, 0};
  reaction.vDelta = {unit.GetWeight(unit.m_iMoveState == kMovesLaunched ? 20.0f : 1.0f) * dir, 0,
                     0};
  unit.m_vJumpStep.y = unit.GetWeightJump(50);
  unit.m_vSpeed.y = unit.GetWeight(0.5f);
}

void DropObject(CXPlayer& unit) {
  if (unit.m_XObjectState.iID < 0) return;
  XAttackDamage record;
  record.m_fAP = 0.2f * unit.m_XObjectState.fHP;
  record.m_iParam = 12;
  unit.OnCreateID(kChildCarriedObject, &record);
}

void Burst(CXPlayer& unit) {
  const auto scatter = [] { return std::fmod(static_cast<float>(platform::random()), 6.0f) - 3; };
  for (int pass = 0; pass < 5; ++pass) {
    for (int look = 0; look < 2; ++look) {
      CXPlayer* fx = unit.OnCreateID(kChildSplash + look);
      if (fx == nullptr) continue;
      fx->m_vTransform += PVRTVec3(scatter(), scatter(), 0);
      fx->m_vLinkOffset += PVRTVec3(scatter(), scatter(), 0);
      fx->SetName("Fx-ID_CREATE_FX_PARTICLE16-10");
    }
  }
  XAttackDamage record;
  unit.OnCreateID(kChildBurst, &record);
  unit.OnCreateID(kChildHitMark + RandomBelow(3), &record);
}

}  // namespace

void LaunchBody(CXPlayer& unit, float dir, bool limited) {
  unit.m_XMotionDamage.Start({unit.GetWeight(10) * dir, 0, 0}, {unit.GetWeight(1) * dir, 0, 0},
                             {0, 0, limited ? 1.0f : 0.0f},
                             static_cast<int>(unit.GetWeightHit(30)));
  Lift(unit, unit.GetWeightJump(20), unit.GetWeight(15));
}

void CXPlayer::OnMotionDead(CXObj* obj, int message) {
  constexpr int kLying = 38, kLyingFlat = 42;
  CXPlayer* killer = obj != nullptr ? obj->AsPlayer() : nullptr;
  if (killer == nullptr) killer = this;
  EndByState(*this);
  StopFighting(*this);

  const int motion = m_XRenderDESC.iCurMotion;
  if (message == kMessageField && (motion == kLying || motion == kLyingFlat)) {
    DriftOn(*this);
  } else if (motion == kLyingFlat) {
    SetMotion(206);
    m_bTurnLock = 1;
    LaunchBody(*this, -GetRotateY(), true);
  }

  XDeath death = Examine(*this, *killer);
  SetCreatePilotID();
  DieByKiller(death);
  EndSuits(*this);
  if (!death.bHandled) DieByDefault(death);
  ThrowHeavyBody(*this, death.fDir);
  if (m_bHitResist != 0) {
    m_XMotionDamage = {};
    m_fJumpUp = 0;
    m_fJumpDown = m_bFly != 0 ? 180.0f : 0.0f;  // it drops where it is
  }
  PayForDeath(death);
  DropObject(*this);
  if (m_iMoveState != kMovesAsBeam) Burst(*this);
}
