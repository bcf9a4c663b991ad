// What happens when a motion's frames run out: back to standing, falling, getting up, dying, rising
// again, or the next motion of a combo.

#include <algorithm>
#include <cmath>
#include <utility>

#include "battle/objects/create_obj.h"
#include "battle/objects/fx.h"
#include "battle/objects/obj_manager.h"
#include "battle/objects/render_camera.h"
#include "battle/structures/box.h"
#include "battle/units/child_ids.h"
#include "battle/units/hits/protection.h"
#include "battle/units/player.h"
#include "battle/units/unit_costume.h"
#include "data/game_params.h"
#include "data/sheet_ids.h"
#include "data/state_loader.h"
#include "render/sprite_sheet.h"
#include "ui/battle/battle_state.h"
#include "ui/battle/game_ui.h"

namespace {

constexpr int kStand = 1;
constexpr int kWalk = 2;
constexpr int kFall = 4;
constexpr int kGetUp = 20;

int& Frame(CXPlayer& unit) { return unit.m_XRenderDESC.iAniCurFrame; }
void Hold(CXPlayer& unit) { Frame(unit) = std::max(unit.m_iFrameCount - 1, 0); }
void Wrap(CXPlayer& unit) { Frame(unit) = 0; }

int CarryStand(const CXPlayer& unit) { return 227 + unit.m_XObjectState.iID / 6 * 6; }

// A structure under the feet that holds up what stands on it, whatever it does.
const CXBox* GetStep(CXPlayer& unit) {
  CXPlayer* step = unit.m_ppTarget[ID_TARGET_BOX];
  return step != nullptr ? step->AsBox() : nullptr;
}

// Looks for the ground again, unless something carries the unit or moves it.
void StartFall(CXPlayer& unit) {
  const CXBox* step = GetStep(unit);
  const int kind = step != nullptr ? step->m_iBoxType : 0;
  const bool carried = kind == 3 || kind == 6 || kind == 7 || kind == 9 ||
                       (step != nullptr && step->m_vCarry.y != 0);
  if (carried || unit.m_XMotionDamage.pDamageMotionObj != nullptr || unit.m_fJumpUp != 0 ||
      unit.m_bFly == 1 || unit.IsEllapsedTile()) {
    return;
  }
  if (unit.m_fJumpDown == 0) unit.m_fJumpDown = 180;
}

// The next motion of a combo, if one is queued.
bool TakeQueued(CXPlayer& unit) {
  const int motion = std::exchange(unit.m_iComboMotion, 0);
  if (motion != 0) unit.SetMotion(motion);
  return motion != 0;
}

void NextOrStand(CXPlayer& unit) {
  if (TakeQueued(unit)) return;
  unit.SetMotion(kStand);
  unit.m_vDelta.x = 0;
  unit.m_fJumpDown = 180;
}

bool IsReactionOver(CXPlayer& unit) {
  XMotionDamage& reaction = unit.m_XMotionDamage;
  if (reaction.vLimit.z != 0) reaction.vDelta = {0, 0, 0};
  return !unit.IsJumping() && unit.m_vDelta.y == 0 && reaction.vLimit == PVRTVec3(0, 0, 0);
}

// --- Standing, walking, jumping ---

void OnStand(CXPlayer& unit) {
  unit.OnResetParam();
  if (unit.m_XObjectState.iID >= 0) unit.SetMotion(CarryStand(unit));
  if (unit.m_vDelta.x != 0 || unit.m_vDelta.z != 0) unit.SetMotion(kWalk);
  if (!unit.IsMotionEnd()) return;
  Wrap(unit);
  if (unit.m_XRenderDESC.iCurMotion == 43 || unit.m_XRenderDESC.iCurMotion == 44) {
    unit.SetMotion(kStand);
  } else {
    StartFall(unit);
  }
}

void OnWalk(CXPlayer& unit) {
  unit.m_bDoubleJump = 0;
  unit.m_bDoubleJumpDone = 0;
  unit.m_iDuplicateMotion01 = 0;
  if (unit.m_bControlHero != 0 && unit.m_pXCamera != nullptr) unit.m_pXCamera->ResetCamZoom();
  if (TakeQueued(unit)) return;
  if (unit.m_vDelta.x == 0 && unit.m_vDelta.z == 0) {
    unit.SetMotion(kStand);
    return;
  }
  const bool starts = Frame(unit) == 0 && unit.m_XRenderDESC.iCurMotion == kWalk;
  if (starts || Frame(unit) == unit.m_iFrameCount / 2) StartFall(unit);
  if (!unit.IsMotionEnd()) return;
  Wrap(unit);
  StartFall(unit);
}

// A jump attack that is queued starts near the top.
void RiseTo(CXPlayer& unit, int attack, int airAttack) {
  constexpr float kNearTop = 110;
  const int queued = unit.m_iComboMotion;
  if ((queued == attack || queued == airAttack) && unit.m_fJumpUp > kNearTop) TakeQueued(unit);
  if (unit.m_ppTarget[ID_TARGET_BOX] == nullptr) unit.m_vAccel = {0, 0, 0};
  if (unit.IsMotionEnd()) Hold(unit);
}

void OnRise(CXPlayer& unit) {
  unit.SetPlayWave(10, 0, 1, 1);
  unit.m_bAttackMoveDown = 0;
  unit.m_iActionTimer[1] = 0;
  RiseTo(unit, 61, 107);
}

void OnSecondRise(CXPlayer& unit) {
  unit.SetPlayWave(0, 0, 1, 1);
  RiseTo(unit, 62, 108);
}

void OnHold(CXPlayer& unit) {
  if (unit.IsMotionEnd()) Hold(unit);
}

void OnWrap(CXPlayer& unit) {
  if (unit.IsMotionEnd()) Wrap(unit);
}

void OnLanding(CXPlayer& unit) {
  if (unit.m_bControl != 0) unit.SetPlayWave(8, 0, 1, 1);
  if (!unit.IsMotionEnd()) return;
  Hold(unit);
  if (!TakeQueued(unit) && unit.m_bLandingMotion == 0) {
    unit.SetMotion(kStand);
    unit.m_vDelta.x = 0;
  }
  unit.OnResetParam();
}

// --- Attacks ---

void EndAttack(CXPlayer& unit) {
  if (unit.m_iAttackAfterTick == 0) unit.m_iAttackAfterTick = 1;
  if (!TakeQueued(unit)) {
    unit.SetAttackMoveDown();
    unit.SetMotion(unit.IsAnimationObjects() ? CarryStand(unit) : kStand);
  }
  unit.SetAnimationEndFrame();
}

void OnAttackMotion(CXPlayer& unit) {
  // The player's units may cut into the end of an attack with the next one.
  const bool late = Frame(unit) > unit.m_iFrameCount - 1 - 2;
  if (unit.m_iGroup == kGroupPlayer && unit.m_iComboMotion != 0 &&
      unit.IsAnimationAttackBase(unit.m_iComboMotion) && unit.m_bAttackRectActive != 0 &&
      (unit.m_iAttackChainFrame == 0 || late)) {
    if (unit.m_iAttackAfterTick == 0) unit.m_iAttackAfterTick = 1;
    TakeQueued(unit);
    unit.SetAnimationEndFrame();
  }
  const bool early = unit.m_iMotionEndFrame != 0 && Frame(unit) > unit.m_iMotionEndFrame;
  if (!unit.IsMotionEnd() && !early) return;
  unit.m_iMotionEndFrame = 0;
  if (unit.m_vDelta.y == 0 || unit.IsAttackJumpDownCount()) {
    Wrap(unit);
    EndAttack(unit);
  } else {
    Hold(unit);  // until it lands
  }
}

// A boss's pattern decides how long it stays in these.
void OnBossAttack(CXPlayer& unit) {
  constexpr int kBoss104 = 209;
  const int motion = unit.m_XRenderDESC.iCurMotion;
  if (unit.m_iType == kBoss104 && (motion == 369 || (motion == 368 && unit.m_iAttackStep != 0))) {
    OnWrap(unit);
  } else {
    OnAttackMotion(unit);
  }
}

void OnCarryMotion(CXPlayer& unit) {
  if (unit.IsAnimationAttack()) {
    OnAttackMotion(unit);
  } else {
    OnWrap(unit);
  }
}

void OnQueuedMotion(CXPlayer& unit) {
  if (unit.IsMotionEnd()) NextOrStand(unit);
}

// --- Reactions to hits ---

void OnHit(CXPlayer& unit) {
  if (!unit.IsMotionEnd()) return;
  Hold(unit);
  if (!IsReactionOver(unit)) return;
  if (unit.m_XRenderDESC.iCurMotion == 29) unit.m_iComboMotion = 0;
  NextOrStand(unit);
}

void OnHitLoop(CXPlayer& unit) {
  if (unit.IsMotionEnd()) {
    if (unit.m_XRenderDESC.iCurMotion == 217) {
      Hold(unit);
    } else {
      Wrap(unit);
    }
  }
  if (IsReactionOver(unit)) NextOrStand(unit);
}

void OnEffectHit(CXPlayer& unit) {
  if (!unit.IsMotionEnd()) return;
  Wrap(unit);
  if (IsReactionOver(unit)) NextOrStand(unit);
}

void OnAirHit(CXPlayer& unit) {
  const int motion = unit.m_XRenderDESC.iCurMotion;
  if (!unit.IsMotionEnd()) return;
  Hold(unit);
  if ((motion == 202 || motion == 203) && unit.m_XMotionDamage.iTick != 0) return;
  if (!IsReactionOver(unit)) return;
  const bool liesDown = motion != 201 && unit.m_bGetUpAfterLanding != 0;
  NextOrStand(unit);
  if (!liesDown) return;
  unit.SetMotion(motion == 205 ? 116 : kGetUp);
  unit.m_bGetUpAfterLanding = 0;
  unit.m_fJumpDown = 0;
}

void OnHeld(CXPlayer& unit) {
  if (unit.IsMotionEnd()) Wrap(unit);
  const CXPlayer* holder = unit.m_ppTarget[ID_TARGET_TARGET];
  if (unit.IsJumping() || (holder != nullptr && holder->m_ppTarget[ID_TARGET_GRAP] != nullptr)) {
    return;
  }
  unit.SetMotion(kStand);
  StartFall(unit);
}

// Guarding, and frozen by ice
void OnGuard(CXPlayer& unit) {
  unit.m_bDoubleJump = 0;
  unit.m_iAttackID = 0;
  unit.m_iAttackWaitTick = 0;
  unit.m_iAttackAfterTick = 0;
  unit.m_bAttackReady = 0;
  if (!unit.IsMotionEnd()) return;
  Hold(unit);
  if (unit.m_vDelta.y != 0 && !unit.IsAttackJumpDownCount()) return;
  if (!IsReactionOver(unit) || unit.m_bControl != 0) return;
  ++unit.m_iIcedState;
  const CXPlayer* attacker = unit.m_ppTarget[ID_TARGET_TARGET];
  const bool attacked = attacker != nullptr && attacker->m_bAttackRectActive != 0;
  if (unit.m_iIcedState <= unit.m_pXState->iGuardTick && attacked) return;
  unit.m_iIcedState = 0;
  unit.m_bIced = 0;
  unit.SetMotion(kStand);
}

// Who flies doesn't fall, also when a blow has found him higher than usual.
bool IsAboveFloor(const CXPlayer& unit) {
  return unit.m_bFly != 1 && unit.m_vTransform.y < kFloorLine - unit.m_fFlyHeight;
}

void OnGetUp(CXPlayer& unit) {
  unit.m_bTurnLock = 0;
  unit.m_fJumpDirect = 0;
  unit.m_iWallMotion = 0;
  unit.m_bMoveEnable = 1;
  if (!unit.IsMotionEnd()) return;
  Hold(unit);
  if (TakeQueued(unit)) return;
  if (IsAboveFloor(unit)) {
    StartFall(unit);
    unit.SetMotion(kFall);
  } else {
    unit.SetMotion(kStand);
  }
}

// --- Lying down, dying, rising again ---

void RiseFromGround(CXPlayer& unit) {
  const int queued = unit.m_iComboMotion;
  unit.OnResetParam();
  unit.GetRebirth();
  unit.SetMotion(queued != 0 ? queued : kGetUp);
}

void Die(CXPlayer& unit) {
  if (unit.m_iStampTick != 0 || unit.OnSetGameStageClear()) return;
  unit.m_iStampTick = unit.m_iCurTick;
  unit.OnSetDeathMotionFx();
  unit.OnSetDeathMotionShoot();
}

// While an enemy side's production stands still, its dead stay dead.
bool MayRise(const CXPlayer& unit) {
  const XBattleState* scene = GetBattleState();
  if (scene == nullptr || CXGameUIParams::GetInstPtr()->m_iGameMode != MODE_STAGE) return true;
  if (unit.m_iGroup != kGroupEnemy || unit.m_iZombieGroup != 0) return true;
  const int side = std::clamp(unit.m_iSideIndex, 0, kBattleSides - 1);
  const XBattleGAS& gas = scene->m_XBattleGAS[side];
  return !gas.IsSilenced();
}

// The skin that goes with its costume, else the plain one.
void WearZombieSkin(CXPlayer& unit) {
  const int costume = GetWornCostume(unit);
  const VXSPRITE* worn = nullptr;
  for (const VXSPRITE* skin : GetBattleState()->m_vecZombieSprite) {
    if (skin->iIndex != unit.m_iType) continue;
    if (skin->iSpare0 == costume || (worn == nullptr && skin->iSpare0 == 0)) worn = skin;
  }
  if (worn != nullptr) unit.m_pBitmap = worn->pBitmap;
  unit.m_fHP = unit.m_fFullHP * unit.m_fSuitsZombieModeHP;
  unit.m_bSuitsZombieMode = 2;
  unit.m_iColoredAlphaMode = 2;
  unit.m_vColoredAlpha = {0.1f, 1, 0.1f, 1};
}

void CreateRiseEffect(CXPlayer& unit) {
  CXFx* fx = CXCreateObj::SetFx();
  if (fx == nullptr) return;
  fx->Create2D(fx_particle27);
  fx->SetMotion(unit.m_iGroup == kGroupEnemy ? 3 : 2);
  fx->m_vTransform = unit.m_vTransform;
  fx->m_vLinkOffset = {unit.m_vCollide.x / 5, -1.25f * unit.m_vCollide.y, 0};
  fx->m_iDeleteTick = 600;
  fx->SetDeleteAlpha(19);
  fx->m_ppTarget[ID_TARGET_LINK] = &unit;
}

void ChangeSides(CXPlayer& unit) {
  std::unique_ptr<CXObj> self = unit.m_pXObjManager->SetEliminate(&unit);
  if (!self) return;
  unit.m_fHP = 0.3f * unit.m_fFullHP;
  unit.m_iGroup = std::exchange(unit.m_iZombieGroup, 0);
  unit.m_bZombieState = 1;
  unit.m_ppTarget[ID_TARGET_TARGET] = nullptr;
  unit.m_iTargetLockTick = 0;
  unit.SetTargetBase();
  CXCreateObj::AddList(std::move(self), unit.m_iType);
  CreateRiseEffect(unit);
}

void Rise(CXPlayer& unit) {
  unit.m_iDarkenTick = 0;
  unit.m_fHP = unit.m_fFullHP / 2;
  unit.m_bDamageEnable = 1;
  unit.m_XRenderDESC.m_iRenderMode = 0;
  unit.m_XRenderDESC.m_vColor = {0, 0, 0, 0};
  const XBattleState* scene = GetBattleState();
  if (scene != nullptr && scene->m_bCostumeOff == 0) WearCostume(unit);
  if (unit.m_bSuitsZombieMode == 1) WearZombieSkin(unit);
  if (unit.m_iZombieGroup != 0) ChangeSides(unit);
  if (unit.m_iSmallerState == 2) unit.m_iSmallerTick = unit.m_iCurTick;
  StartFullPower(unit, 60);
  Protect(unit, 90);
  RiseFromGround(unit);
}

// The body darkens until it rises.
void DarkenBody(CXPlayer& unit) {
  const float shade = std::max(0.7f, 1 - unit.m_iDarkenTick / 30.0f);
  unit.m_XRenderDESC.m_iRenderMode = kRenderTinted;
  unit.m_XRenderDESC.m_vColor = {shade, shade, shade, 1};
  unit.m_iDuplicateMotion01 = unit.m_iDuplicateMotion02 = 0;
  if (++unit.m_iDarkenTick <= unit.m_iRebirthTime) return;
  if (MayRise(unit)) {
    Rise(unit);
  } else {
    unit.m_iDarkenTick = 0;
  }
}

void LieOnGround(CXPlayer& unit) {
  if (unit.m_fHP != 0) {
    if (unit.m_XMotionDamage.iTick == 0) RiseFromGround(unit);
    return;
  }
  unit.m_iFxBackground = 0;
  unit.EndBuster();
  if (unit.m_iDarkenTick == 0) {
    Die(unit);
  } else {
    DarkenBody(unit);
  }
}

void OnLieDown(CXPlayer& unit) {
  if (!unit.IsMotionEnd()) {
    if (unit.m_fHP != 0) return;
    unit.m_iEffectTick = unit.m_iSlowTick = unit.m_iStunTick = 0;
    unit.m_iDuplicateMotion01 = 0;
    return;
  }
  Hold(unit);
  unit.m_iAttackWaitTick = 0;
  unit.m_bAttackReady = 0;
  if (unit.IsJumping()) return;
  if (unit.m_fHP != 0 && unit.m_iComboMotion == 0 && IsAboveFloor(unit)) {
    unit.m_vDelta.x = 0;
    StartFall(unit);
    unit.SetMotion(kFall);
  } else if (IsReactionOver(unit)) {
    LieOnGround(unit);
  }
}

struct MotionEnd {
  int iFirst, iLast;
  void (*pEnd)(CXPlayer&);
};

// By motion; all others start again at their end.
constexpr MotionEnd kMotionEnds[] = {
    {1, 1, OnStand},
    {2, 2, OnWalk},
    {3, 3, OnRise},
    {4, 4, OnHold},
    {5, 5, OnLanding},
    {6, 8, OnAttackMotion},
    {12, 13, OnHit},
    {14, 14, OnHitLoop},
    {15, 19, OnLieDown},
    {20, 20, OnGetUp},
    {21, 21, OnHit},
    {22, 22, OnEffectHit},
    {23, 23, OnHit},
    {24, 24, OnLieDown},
    {25, 25, OnEffectHit},
    {26, 26, OnHit},
    {27, 27, OnLieDown},
    {28, 28, OnEffectHit},
    {29, 29, OnHit},
    {30, 30, OnLieDown},
    {32, 36, OnLieDown},
    {37, 37, OnGuard},
    {38, 38, OnLieDown},
    {42, 42, OnLieDown},
    {43, 44, OnStand},
    {49, 49, OnSecondRise},
    {50, 50, OnHold},
    {51, 51, OnLanding},
    {52, 52, OnAttackMotion},
    {64, 65, OnAttackMotion},
    {95, 95, OnHitLoop},
    {100, 100, OnGetUp},
    {102, 102, OnLieDown},
    {103, 103, OnGetUp},
    {104, 106, OnLieDown},
    {110, 111, OnAttackMotion},
    {115, 115, OnWalk},
    {116, 116, OnGetUp},
    {125, 125, OnAttackMotion},
    {131, 131, OnHeld},
    {132, 132, OnHit},
    {138, 138, OnQueuedMotion},
    {184, 184, OnQueuedMotion},
    {201, 205, OnAirHit},
    {206, 216, OnHit},
    {217, 217, OnHitLoop},
    {218, 223, OnHit},
    {227, 256, OnCarryMotion},
    {361, 362, OnBossAttack},
    {365, 367, OnAttackMotion},
    {368, 369, OnBossAttack},
    {462, 463, OnHit},
};

void EndMotion(CXPlayer& unit) {
  const int motion = unit.m_XRenderDESC.iCurMotion;
  const auto rule = std::lower_bound(std::begin(kMotionEnds), std::end(kMotionEnds), motion,
                                     [](const MotionEnd& row, int id) { return row.iLast < id; });
  if (rule != std::end(kMotionEnds) && motion >= rule->iFirst) {
    rule->pEnd(unit);
  } else {
    OnWrap(unit);
  }
}

// Debris of a body that is thrown down dead
void CreateDeathDebris(CXPlayer& unit) {
  const int motion = unit.m_XRenderDESC.iCurMotion;
  const bool thrown = (motion >= 15 && motion <= 19) || motion == 96 || motion == 206;
  if (!thrown || unit.m_fHP != 0 || !unit.IsAtFrame(unit.m_iFrameCount / 2)) return;
  if (CXPlayer* part = unit.OnCreateID(kChildBurst)) {
    if (CXFx* fx = part->AsFx()) fx->m_bFlyOff = 0;
  }
  for (auto [look, speed] : {std::pair{0, -20.0f}, {1, -15.0f}}) {
    CXPlayer* part = unit.OnCreateID(kChildSplash + look);
    if (part == nullptr) continue;
    part->SetName("Fx-ID_CREATE_FX_PARTICLE16-10");
    part->m_vDelta.x = speed * unit.GetRotateY();
    part->m_ppTarget[ID_TARGET_LINK] = nullptr;
  }
}

}  // namespace

void CXPlayer::OnAnimationPlayer() {
  if (m_pXState == nullptr) return;
  EndMotion(*this);
  CreateDeathDebris(*this);

  const bool attacks = IsAnimationAttack();
  if (m_bFly != 0 && attacks) m_fJumpUp = m_fJumpDown = 0;
  if (m_vAttackRect[0].z == 0 || m_vAttackRect[0].w == 0) {
    m_bAttackRectActive = 0;
  } else if (attacks) {
    m_bAttackRectActive = 1;
  }
}

void CXPlayer::EndBuster() {
  if (m_iBusterTime == 0) return;
  m_iBusterTime = 0;
  m_fAnimationSpeed = m_fAnimationSpeedSaved;
  if (m_fMoveSpeedBase != 0) m_fMoveSpeedSaved = std::exchange(m_fMoveSpeedBase, 0.0f);
  if (m_fMoveSpeedSaved != 0) m_fMoveSpeed = m_fMoveSpeedSaved;
  m_bFieldDamaged = 0;
  ResetAPRate(m_iBusterTime);
}
