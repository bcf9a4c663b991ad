#include "battle/units/player_equipment.h"

#include <algorithm>

#include "app/transform.h"
#include "battle/objects/create_obj.h"
#include "battle/objects/obj_manager.h"
#include "battle/objects/render_camera.h"
#include "battle/random.h"
#include "battle/structures/box.h"
#include "battle/structures/box_kinds.h"
#include "battle/structures/shoot.h"
#include "data/game_player.h"
#include "data/sheet_ids.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/script.h"
#include "ui/battle/stage/stage.h"

namespace {

enum EquipmentMotion { kRest = 0, kMove = 1, kWindUp = 2, kStrike = 3, kFirstShot = 4 };

constexpr float kLowestPower = 0.1f;

struct Bird {
  int type, kind, cycle;
  PVRTVec3 rest, attack;
};
constexpr Bird kBirds[] = {
    {671, kEquipmentStriking, 150, {-100, 0, 0}, {200, 50, 0}},
    {672, kEquipmentRing, 210, {-150, 50, 0}, {250, 50, 0}},
    {673, kEquipmentVolley, 270, {-100, 100, 0}, {-150, 0, 0}},
};

// A boss has been met, but the battle with it has not begun.
bool IsBossComing() {
  const CXGameUIStage* stage = GetGameUIStage();
  return stage != nullptr && stage->m_bStopObjects != 0 && stage->m_bBossHP == 0;
}

bool IsSceneRunning() {
  const CXGameUIScript* script = GetGameUIScript();
  if (script == nullptr) return false;
  const XEnemyRegenState& state = script->m_XEnemyRegenState;
  return state.iBossTick != 0 || state.bPlayerStop != 0;
}

bool IsBattleOver() {
  const CXGameUIStage* stage = GetGameUIStage();
  return stage != nullptr && (stage->m_bResultShown != 0 || stage->m_bGameOverDone != 0);
}

// The hero walks to its place before a boss.
bool IsWalkingInScene() {
  const CXGameUIScript* script = GetGameUIScript();
  return script != nullptr && script->m_XEnemyRegenState.vTarget != PVRTVec3{0, 0, 0};
}

CXShoot* FireShot(const CXPlayer& bird, int motion, const PVRTVec3& delta) {
  CXShoot* shot = CXCreateObj::SetShoot(kPlayerShot);
  if (shot == nullptr) return nullptr;
  shot->Create2D(bird.m_pXSprite);
  shot->SetMotion(motion);
  shot->SetCreateAttackCollide();
  shot->m_vTransform = bird.m_vTransform;
  shot->m_vDelta = delta;
  shot->m_fAP = bird.m_fAP;
  CXGameUIPlayer::SetAP(shot->m_fAP, kLowestPower);
  shot->m_fHP = 0;
  shot->m_bShootCollide = shot->m_iHitTiles = 0;
  shot->m_bCollideBox = shot->m_bBoxCollideShot = 0;
  return shot;
}

void FireVolley(CXPlayer& bird) {
  constexpr int kShots = 10;
  const float facing = bird.GetRotateY();
  bird.SetPlayWave(16, -1, 0, 1);
  for (int i = 0; i < kShots; ++i) {
    CXShoot* shot = FireShot(bird, kFirstShot + i % 2, {30 * facing, 0, 0});
    if (shot == nullptr) return;
    shot->m_vTransform += PVRTVec3{20 * facing, -10, 0} * bird.m_vScale;
    shot->m_vScale = bird.m_vScale;
    shot->m_vTraceTarget = {0, bird.m_vTransform.y, 0};
    shot->m_vTrace = {facing, i % 2 ? 1 : -1, 90 + RandomBelow(90)};
    shot->m_bRotateDelta = 1;
  }
}

void FireRing(CXPlayer& bird) {
  constexpr int kShots = 12;
  constexpr float kSpeed = 20;
  bird.SetPlayWave(4, -1, 0, 1);
  for (int i = 0; i < kShots; ++i) {
    const float angle = static_cast<float>(i) * 2 * 3.1415927f / kShots;
    FireShot(bird, kFirstShot, PVRTVec3{std::cos(angle), std::sin(angle), 0} * kSpeed);
  }
}

// A shield that meets the shots of the other side.
void RaiseShield(CXPlayer& bearer) {
  constexpr int kMotion = 19;
  CXShoot* shield = CXCreateObj::SetShoot(kPlayerShot);
  const CXPlayer* hero = bearer.m_ppTarget[ID_TARGET_LINK];
  if (shield == nullptr || hero == nullptr) return;
  const CXPlayer* followed = bearer.GetFollowed();
  const CXPlayer& model = followed != nullptr ? *followed : *hero;
  shield->SetCreateID(fx_particle16, kMotion);
  shield->m_vTransform = bearer.m_vTransform;
  shield->m_vScale = model.m_vScale * model.GetTypeScale();
  shield->m_ppTarget[ID_TARGET_LINK] = &bearer;
  shield->m_vLinkOffset = {0, 0, -0.001f};
  shield->m_iHitUnits = shield->m_iHitTiles = 0;
  shield->m_bShootCollide = 1;
  shield->m_iHoldLastFrame = shield->m_iEndAtLastFrame = 0;
  shield->m_iLifeTicks = shield->m_iLifeArmed = 0;
  shield->m_bCollideBox = shield->m_bBoxCollideShot = 0;
  shield->m_XRenderDESC.m_iRenderMode = 3;
  shield->m_vCollide = hero->m_vCollide * 2.0f;
  shield->m_fHP = shield->m_fAP = 0;
  shield->SetName("Shoot-Attack_Shield01");
  bearer.m_ppTarget[ID_TARGET_SHIELD] = shield;
}

bool MayStrike(const CXPlayer& equipment, CXPlayer& target) {
  if (&target == &equipment || target.m_bDamageEnable == 0 || target.m_fHP == 0 ||
      target.m_bBodyCollide == 0) {
    return false;
  }
  const CXBox* box = target.AsBox();
  return box == nullptr || box->m_iBoxType == ID_TYPE_BOX_WEAPON;
}

}  // namespace

void CXPlayerEquipment::OnTransform() {
  Initialize();
  SetMoveParams();
  OnMove();
  OnAttackCollide();
  OnArmsPlayer();
  OnCheckAnimation();
  CheckReleaseTargetLink();
}

void CXPlayerEquipment::OnRender2D() {
  if (m_bEnable == 0) return;
  CXObj::OnRender2D();
  OnDrawDuplicate();
}

// Units outlive their masters; this one does not.
void CXPlayerEquipment::OnCheckRelease() {
  if (m_bReleaseWithMaster != 0) OnSendMessage(kMessageRelease, this);
}

void CXPlayerEquipment::Initialize() {
  if (m_iCurTick != 0) return;
  SetObjSortCountDepthZ(0);
  m_fBaseAP = m_fAP;
}

void CXPlayerEquipment::OnMove() {
  const CXPlayer* hero = m_ppTarget[ID_TARGET_LINK];
  if (hero == nullptr) return;
  const int motion = m_XRenderDESC.iCurMotion;
  const bool attacks = m_iAttackCycle != 0 && (motion == kWindUp || motion == kStrike);
  const PVRTVec3& offset = attacks ? m_vAttackOffset : m_vLinkOffset;
  const PVRTVec3 place =
      hero->m_vTransform +
      PVRTVec3{hero->GetRotateY() * offset.x, m_vCollide.y / 2 - hero->m_vCollide.y + offset.y, 0};
  m_vDelta = {0, 0, 0};
  CXTransform::Delta(m_vDelta, m_vTransform, place, 0.1f);
  m_vTransform += m_vDelta;
  if (m_bEnable == 0) m_vTransform = hero->m_vTransform + m_vLinkOffset;
  m_XRenderDESC.m_iFlip = hero->m_XRenderDESC.m_iFlip;
}

void CXPlayerEquipment::OnAttackCollide() {
  SetAttackAP();
  ResetAttack();
  if (!IsAnimationAttack() || m_pXObjManager == nullptr) return;
  SetAttack();
  for (int group : {kGroupEnemy, kGroupBox}) {
    for (CXObj* obj : m_pXObjManager->m_listType[group]) {
      CXPlayer* target = obj->AsPlayer();
      if (target == nullptr || !MayStrike(*this, *target)) continue;
      target->SetBoxCollide();
      const bool turned = m_bOBBCollide != 0 || target->m_bOBBCollide != 0;
      if (turned ? !IsOBBCollide(target)
                 : !IsAttackCollide(0, target) && !IsAttackCollide(1, target)) {
        continue;
      }
      if (target->m_iGroup != m_iGroup) m_ppTarget[ID_TARGET_TARGET] = target;
      target->OnSendMessage(kMessageHit, this);
    }
  }
}

bool CXPlayerEquipment::IsAnimationAttack(int motion) {
  return (motion < 0 ? m_XRenderDESC.iCurMotion : motion) == kStrike;
}

void CXPlayerEquipment::OnArmsPlayer() {
  const CXGameUIScript* script = GetGameUIScript();
  const bool enemyStops = script != nullptr && script->m_XEnemyRegenState.bEnemyStop != 0;
  if (IsSceneRunning() || enemyStops || IsBossComing()) return;
  if (!IsAnimationAttack() || m_XRenderDESC.iAniCurFrame != 2 || m_iFrameTick != 0) return;
  if (m_iEquipmentKind == kEquipmentVolley) FireVolley(*this);
  if (m_iEquipmentKind == kEquipmentRing) FireRing(*this);
}

void CXPlayerEquipment::OnCheckAnimation() {
  if (IsSceneRunning() || IsWalkingInScene() || IsBattleOver()) return;
  if (IsBossComing()) {
    m_iAttackTick = 0;
    return;
  }
  const bool bearer = m_iEquipmentKind == kEquipmentShield;
  if (bearer) m_iAttackTick = m_ppTarget[ID_TARGET_SHIELD] ? 0 : std::max(m_iAttackTick, 1);
  if (m_iAttackCycle == 0 || ++m_iAttackTick <= m_iAttackCycle) return;
  m_iAttackTick = 0;
  if (bearer)
    RaiseShield(*this);
  else if (m_bEnable != 0)
    SetMotion(kWindUp);
}

void CXPlayerEquipment::OnAnimation() {
  if (m_bEnable == 0) return;
  CXObj::OnAnimation();
  const int motion = m_XRenderDESC.iCurMotion;
  const int moving = m_vDelta.x != 0 ? kMove : kRest;
  if (motion > kStrike) return;
  if (motion < kWindUp) {
    if (motion != moving) SetMotion(moving);
  } else {
    if (motion == kStrike && m_iEquipmentKind == kEquipmentStriking) SetPlayWave(22, 0, 0, 0);
    m_iAttackTick = 0;
  }
  if (m_XRenderDESC.iAniCurFrame < m_iFrameCount) return;
  m_XRenderDESC.iAniCurFrame = 0;
  if (motion >= kWindUp) SetMotion(motion == kWindUp ? kStrike : moving);
}

void CXPlayerEquipment::SetAttackAP() {
  const CXPlayer* hero = m_ppTarget[ID_TARGET_LINK];
  if (hero == nullptr) return;
  const float power =
      m_fBaseAP * CXGameUIPlayer::GetAP(hero->m_pXState, hero->m_fLV, hero->m_fAbility06) +
      hero->m_fAPAdd;
  m_fAP = (power + power * hero->m_fAPRate) * 0.2f;
  CXGameUIPlayer::SetAP(m_fAP, kLowestPower);
}

void CXPlayerEquipment::SetAttackBirds() {
  for (const Bird& bird : kBirds) {
    if (bird.type != m_iType) continue;
    m_iEquipmentKind = bird.kind;
    m_iAttackCycle = bird.cycle;
    m_vLinkOffset = bird.rest;
    m_vAttackOffset = bird.attack;
  }
}
