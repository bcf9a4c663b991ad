#include <algorithm>
#include <cmath>

#include "app/transform.h"
#include "battle/objects/create_obj.h"
#include "battle/objects/fx.h"
#include "battle/random.h"
#include "battle/structures/box.h"
#include "battle/structures/box_kinds.h"
#include "battle/structures/box_remains.h"
#include "battle/structures/guns.h"
#include "battle/structures/shoot.h"
#include "battle/units/child_ids.h"
#include "battle/units/move_states.h"
#include "data/file_io.h"
#include "data/object_names.h"
#include "data/sheet_ids.h"
#include "platform/log.h"

namespace {

constexpr float kDegrees = 57.29578f;

float GetFollowedAP(const CXBox& box, float share) {
  const CXPlayer* followed = box.GetFollowed();
  return followed != nullptr ? share * followed->m_fFullHP : box.m_fAP;
}

// ---- The gun of a bunker that a hero has built

void FireBunkerShell(CXBox& gun, int id) {
  const float facing = gun.GetRotateY();
  CXShoot* shell = FireShell(gun, id, 16, PVRTVec3(facing * 45, -45, 0) * gun.m_vScale.x, facing,
                             gun.m_ppTarget[ID_TARGET_OWNER], 150);
  if (shell == nullptr) return;
  shell->m_ppTarget[ID_TARGET_SHOOTER] = gun.m_ppTarget[ID_TARGET_PARENT];
  if (CXFx* muzzle = CXCreateObj::SetFx()) {
    muzzle->Create2D(fx_particle23);
    muzzle->SetMotion(3);
    muzzle->m_vTransform = shell->m_vTransform - PVRTVec3(0, 0, 0.001f);
    muzzle->m_vScale = shell->m_vScale;
    muzzle->m_XRenderDESC.m_iFlip = shell->m_XRenderDESC.m_iFlip;
  }
  gun.SetPlayWave(39);
}

void FireBunkerBullet(CXBox& gun, int id) {
  const XBarrel barrel{.fLength = 220 * gun.m_vScale.x, .fHeight = 0};
  if (CXShoot* bullet = FireBullet(gun, id, gun.m_fAimAngle, barrel)) {
    if (gun.m_iKindTick == 6) bullet->SetName("Shoot-Object-Down");
    bullet->m_ppTarget[ID_TARGET_SHOOTER] = gun.m_ppTarget[ID_TARGET_PARENT];
  }
  gun.SetPlayWave(35);
  platform::log("Ranger Pink Bunker: %.2f", gun.m_fAP);
}

// It fires for its first 286 frames: bursts of three shots, now and then a shell.
void RunBunkerGun(CXBox& box) {
  constexpr int kLastTick = 286, kBurstPeriod = 31;
  const CXPlayer* target = box.m_ppTarget[ID_TARGET_OWNER];
  if (box.m_iType != 483 || box.GetNameID() != objectName("Box-Ranger-Pink-Bunker-Gun") ||
      target == nullptr) {
    return;
  }
  const CXPlayer* builder = box.m_ppTarget[ID_TARGET_PARENT];
  const int id = builder != nullptr ? builder->GetShotID() : kPlayerShot;
  if (box.m_iCurTick < kLastTick) {
    AimGun(box, *target, 15);
    if (box.m_iCurTick % 60 == 0) FireBunkerShell(box, id);
    if (box.m_iKindTick == 0) {
      box.m_iKindTick = 1;
      box.SetMotion(156);
    }
    if (box.m_iKindTick <= 7 && box.m_iKindTick % 2 == 0) FireBunkerBullet(box, id);
  } else {
    float step = 0;
    CXTransform::Delta(step, box.m_fAimAngle, 0, 0.1f);
    box.m_fAimAngle += step;
  }
  box.m_vRotate.z = box.m_fAimAngle;
  if (++box.m_iKindTick >= kBurstPeriod) box.m_iKindTick = 0;
}

void SetUpNormal(CXBox& box) {
  if (box.m_iType == 540 && box.m_XRenderDESC.m_iFlip != 0) box.m_vLinkOffset.x += 54;
}

// ---- Lasers of boss stages

void SetUpLaser(CXBox& box) {
  if (box.m_iType != 463) return;
  box.m_vTransform.z = 600.501f;
  box.m_vStartPos = box.m_vTransform;
  box.m_vMoveSpeed.z = 0;
}

// The emitters fire in turn while the boss's attack goes on.
void FireBeam(CXBox& box, const CXPlayer& boss) {
  CXShoot* beam = FireShot(box, kEnemyShot, 596, 5);
  if (beam == nullptr) return;
  beam->m_vTransform.y += 13 * boss.m_vScale.x;
  beam->m_vScale = boss.m_vScale;
  beam->m_fAP = GetFollowedAP(box, 0.3f);
  beam->m_iLifeTicks = 0;
  beam->m_iHitTiles = 0;
  beam->m_bCollideBox = 0;
  beam->m_iLandEffect = 0;
  beam->m_iHitMode = kShootHitNone;
  beam->m_iMoveState = kMovesAsBoss;
  beam->m_bCollideFromFrame = 0;
  beam->m_vCollide = {0, 0, 0};
}

void RunEmitter(CXBox& box, const CXPlayer& boss) {
  constexpr int kSlotTicks = 30, kSlots = 6, kBeamTicks = 16;
  if (boss.m_XRenderDESC.iCurMotion != 368 || boss.m_iAttackStep == 0) return;
  platform::log("CXIDObject::ID_BOX43: (%d, %d) (%d) %.2f %.2f \n", box.m_iRegenID, box.m_iMapValue,
                boss.m_iAttackStep, box.m_vTransform.x, box.m_vTransform.y);
  const int slot = boss.m_iAttackStep / kSlotTicks;
  if (slot >= kSlots) return;
  if (slot % 3 == box.m_iMapValue - 1 && box.m_iAttackStep == 0) box.m_iAttackStep = 1;
  if (box.m_iAttackStep == 0) return;
  if (box.m_iAttackStep == 1) FireBeam(box, boss);
  if (++box.m_iAttackStep >= kBeamTicks) box.m_iAttackStep = 0;
}

// The box shows the laser; this is what hurts.
void FireSphinxLaser(CXBox& box) {
  box.SetPlayWave(22);
  CXShoot* laser = CXCreateObj::SetShoot(kEnemyShot);
  if (laser == nullptr) return;
  laser->m_vTransform = box.m_vTransform;
  laser->m_vLinkOffset = {110, -580, 0};
  laser->m_vCollide = {30, 5400, 0};
  laser->m_vRotate.z = 85;
  laser->m_bClipping = 0;
  laser->m_iFinished = 1;
  laser->m_iLifeTicks = 60;
  laser->m_fAP = GetFollowedAP(box, 0.3f);
  laser->m_iHitTiles = 0;
  laser->m_bCollideBox = 0;
  laser->m_bOBBCollide = 1;
  laser->m_iHitMode = kShootHitNone;
  laser->m_iLandEffect = 0;
  laser->m_iMoveState = kMovesAsBoss;
  laser->m_ppTarget[ID_TARGET_PARENT] = &box;
  laser->SetName("SHOOT-SPHINX-LASER");
  platform::log("case CXIDObject::ID_ENEMY103: // SHOOT-SPHINX-LASER (%.2f) \n", laser->m_fAP);
}

// A hiding boss calls the laser. It slides in, fires twice, slides back and lets the boss return.
// m_vMoveSpeed: x has arrived, y shots so far (odd: firing), z the next place to stop at.
void RunSlidingLaser(CXBox& box, CXPlayer& boss) {
  constexpr float kSpeed = 20, kWay = 540, kPause = 30;
  PVRTVec3& state = box.m_vMoveSpeed;
  const float start = box.m_vStartPos.x;
  float& x = box.m_vTransform.x;
  switch (box.m_XRenderDESC.iCurMotion) {
    case 0:
      if (state.x == 0) {
        if (boss.m_iHideTimer2 != 0) {
          box.m_bEnable = 1;
          box.m_vDelta.x = -kSpeed;
        }
        const float stop = start - kWay + state.z * kWay;
        if (x >= stop) return;
        x = stop;
        box.m_vDelta.x = 0;
        box.SetMotion(1);
        state.x = 1;
        return;
      }
      box.m_vDelta.x = kSpeed;
      if (x <= start) return;
      x = start;
      box.m_bEnable = 0;
      box.m_vDelta.x = 0;
      state = {0, 0, state.z == 0 ? 1.0f : 0.0f};
      boss.m_iHideTimer2 = 0;
      boss.SetMotion(367);
      boss.m_bEnable = boss.m_bDamageEnable = 1;
      boss.m_bHold = 0;
      return;
    case 1:
      if (state.x != 0 && ++state.x > kPause) {
        state.x = 0;
        if (state.y == 0 || state.y == 2) ++state.y;
      }
      if (state.y == 1) box.SetMotion(2);
      if (state.y == 3) box.SetMotion(3);
      return;
    case 2:
    case 3:
      if (box.m_XRenderDESC.iAniCurFrame == 1 && box.m_iFrameTick == 0) FireSphinxLaser(box);
      return;
    default: return;
  }
}

void RunLaser(CXBox& box) {
  CXPlayer* boss = box.m_ppTarget[ID_TARGET_OWNER];
  if (boss == nullptr) return;
  if (box.m_iType == 470) RunEmitter(box, *boss);
  if (box.m_iType == 463) RunSlidingLaser(box, *boss);
}

// ---- The place at which a boss comes out again

void SetUpPin(CXBox& box) {
  if (box.m_iType != 471) return;
  const PVRTVec3& pos = box.m_vTransform;
  platform::log("CXIDObject::ID_BOX44 %.2f %.2f %.2f \n", pos.x, pos.y, pos.z);
  box.m_vStartPos = pos;
}

void RunPin(CXBox& box) {
  CXPlayer* boss = box.m_ppTarget[ID_TARGET_OWNER];
  if (box.m_iType != 471 || boss == nullptr) return;
  const int motion = boss->m_XRenderDESC.iCurMotion;
  if (motion != 365 && motion != 368) return;
  boss->m_vTransform.x = box.m_vTransform.x;
  boss->m_vTransform.y = box.m_vTransform.y;
  boss->m_bEnable = 1;
}

// ---- Towers and shields of the player's side

// The shield keeps its damage from battle to battle.
void SetUpShield(CXBox& box) {
  box.m_fHP = box.m_fFullHP = GetSave<CXFileIOGame>()->m_fShieldHP;
  CXPlayer* bar = box.OnCreateID(kChildHPBar);
  if (bar == nullptr) return;
  bar->m_vScale = {1, 1, 0};
  bar->SetName("ID_CREATE_UI_BATTLE_HP");
  bar->m_vLinkOffset.x = -bar->m_fBmpWidth * bar->m_vScale.x / 2;
}

void EndTower(CXBox& box) {
  if (box.m_pDestroyer != nullptr) LeaveBroken(box, 5, "Fx-ID_TYPE_BOX_DEFENSETOWER");
}

void EndShield(CXBox& box) {
  if (box.m_pDestroyer != nullptr) LeaveBroken(box, 5, "Fx-ID_TYPE_BOX_DEFENSESHIELD");
}

}  // namespace

const BoxRules kNormalBox{SetUpNormal, RunBunkerGun, nullptr};
const BoxRules kLaserGun{SetUpLaser, RunLaser, nullptr};
const BoxRules kPinBox{SetUpPin, RunPin, nullptr};
const BoxRules kDefenseTower{nullptr, nullptr, EndTower};
const BoxRules kDefenseShield{SetUpShield, nullptr, EndShield};

CXShoot* FireShot(const CXBox& gun, int id, int sheet, int motion) {
  CXShoot* shot = CXCreateObj::SetShoot(id);
  if (shot == nullptr) return nullptr;
  shot->SetCreateID(sheet, motion);
  shot->m_vTransform = gun.m_vTransform;
  shot->m_fAP = gun.m_fAP;
  shot->m_XRenderDESC.m_iFlip = gun.m_XRenderDESC.m_iFlip;
  return shot;
}

CXShoot* FireBullet(const CXBox& gun, int id, float angle, const XBarrel& barrel) {
  constexpr float kSpeed = 30;
  CXShoot* bullet = FireShot(gun, id, shoot01, 0);
  if (bullet == nullptr) return nullptr;
  const PVRTVec3 way{std::cos(angle / kDegrees) * barrel.fSide, std::sin(angle / kDegrees), 0};
  bullet->m_XRenderDESC.m_iFlip = 0;  // its angle turns it
  bullet->m_vTransform += way * barrel.fLength - PVRTVec3(0, barrel.fHeight, 0.5f);
  bullet->m_vDelta = way * kSpeed;
  bullet->m_vScale = gun.m_vScale;
  bullet->m_iLifeTicks = 30;
  bullet->m_bRotateDelta = 1;
  bullet->m_bOBBCollide = 1;
  bullet->SetName("Shoot-Object-Hit");
  return bullet;
}

CXShoot* FireShell(const CXBox& gun, int id, int motion, const PVRTVec3& muzzle, float direction,
                   CXPlayer* target, int end) {
  CXShoot* shell = FireShot(gun, id, shoot01, motion);
  if (shell == nullptr) return nullptr;
  shell->m_vTransform += muzzle;
  shell->m_vDelta = {direction * 30, -10, 0};
  shell->m_vScale = {1, 1, 1};
  shell->m_iLifeTicks = 150;
  shell->SetName("Shoot-Bazooka");
  shell->m_XRenderDESC.m_iFlip = direction < 0;
  shell->m_bRotateDelta = 1;
  shell->m_fJumpUp = 45;
  shell->m_bOBBCollide = 1;
  shell->m_iMissile = 1;
  shell->m_iHomingEndTick = end;
  shell->m_fSteer = 0.05f + 0.01f * static_cast<float>(RandomBelow(10));
  shell->m_ppTarget[ID_TARGET_MISSILE] = target;
  return shell;
}

float AimGun(CXBox& gun, const CXPlayer& target, float highest) {
  constexpr float kLowest = -80, kRate = 0.1f;
  const PVRTVec3 way = target.m_vTransform - gun.m_vTransform;
  const float aim = std::atan2(way.y - target.m_vCollide.y / 2, std::fabs(way.x)) * kDegrees;
  float step = 0;
  CXTransform::Delta(step, gun.m_fAimAngle, std::clamp(aim, kLowest, highest), kRate);
  return gun.m_fAimAngle += step;
}
