// What a base does in the frames of its attack motions: sounds, and the shots of battle ships.

#include <cmath>
#include <vector>

#include "battle/objects/create_obj.h"
#include "battle/objects/obj_manager.h"
#include "battle/random.h"
#include "battle/structures/base.h"
#include "battle/structures/box.h"
#include "battle/structures/shoot.h"
#include "data/game_player.h"
#include "ui/battle/battle_state.h"

namespace {

enum Look { kNone, kPlain, kLook34, kLook5, kShip537, kShip538 };

// A sound in a frame of one of the four attacks.
struct Cue {
  Look eLook;
  int iAttack;
  int iSound;
  int iFrame;
};

constexpr Cue kCues[] = {
    // clang-format off
    {kPlain, 0, 21, 2},
    {kPlain, 1, 59, 7}, {kPlain, 1, 58, 14},
    {kPlain, 2, 21, 0}, {kPlain, 2, 21, 2},
    {kPlain, 3, 21, 1},
    {kLook34, 0, 14, 4},
    {kLook34, 1, 59, 4}, {kLook34, 1, 33, 11},
    {kLook5, 0, 15, 5},
    {kLook5, 1, 71, 3}, {kLook5, 1, 49, 9},
    {kShip537, 0, 21, 6},
    {kShip537, 1, 59, 9}, {kShip537, 1, 58, 13},
    {kShip537, 2, 21, 2}, {kShip537, 2, 21, 4},
    {kShip537, 3, 21, 2},
    {kShip538, 0, 16, 1}, {kShip538, 0, 54, 4}, {kShip538, 0, 43, 5}, {kShip538, 0, 19, 8},
    {kShip538, 0, 61, 10},
    {kShip538, 1, 26, 2}, {kShip538, 1, 16, 4}, {kShip538, 1, 54, 7}, {kShip538, 1, 59, 8},
    {kShip538, 1, 58, 12},
    {kShip538, 2, 36, 3}, {kShip538, 2, 36, 7},
    {kShip538, 3, 33, 4}, {kShip538, 3, 61, 7}, {kShip538, 3, 33, 10}, {kShip538, 3, 18, 13},
    {kShip538, 3, 61, 15}, {kShip538, 3, 18, 16}, {kShip538, 3, 19, 20}, {kShip538, 3, 19, 23},
    // clang-format on
};

Look GetLook(const CXBox& base) {
  if (IsShipModel(base.m_iShipModel) && (base.m_iType == 528 || IsEnemyBase(base.m_iType))) {
    return base.m_iShipModel == 537 ? kShip537 : kShip538;
  }
  const int type = GetShipType(base);
  switch (base.m_iType) {
    case 528: return type == 0 ? kPlain : kNone;
    case 531:
    case 532: return kLook34;
    case 533: return kLook5;
    case 529:
    case 530:
      return type == 0 ? kPlain : type == 3 || type == 4 ? kLook34 : type == 5 ? kLook5 : kNone;
    default: return kNone;
  }
}

constexpr float kBehind = -0.15f, kInFront = 0.15f;

// Where a shot of the base starts, x ahead of the base.
struct Place {
  float x, y, z;
};

CXShoot* Fire(CXBox& base, const Place& place, int motion) {
  CXShoot* shoot =
      CXCreateObj::SetShoot(base.m_iBaseGroup == kGroupEnemy ? kEnemyShot : kPlayerShot);
  if (shoot == nullptr) return nullptr;
  shoot->Create2D(base.m_pXSprite);
  shoot->m_pBitmap = base.m_pBitmap;
  shoot->SetMotion(motion);
  shoot->m_vScale = base.m_vScale;
  shoot->m_vTransform = base.m_vTransform + PVRTVec3(base.GetRotateY() * place.x * base.m_vScale.x,
                                                     place.y * base.m_vScale.y, place.z);
  shoot->m_XRenderDESC.m_iFlip = base.m_XRenderDESC.m_iFlip;
  shoot->m_fAP = CXGameUIPlayer::GetAbilitiesAP(&base, -1);
  shoot->m_fHP = base.m_fFullHP;
  shoot->m_iOwnerMotion = base.m_XRenderDESC.iCurMotion;
  shoot->m_ppTarget[ID_TARGET_OWNER] = &base;
  shoot->m_bShootCollide = 0;
  shoot->m_bAttackChance = base.m_bAttackChance;
  shoot->m_bAttackMark = base.m_bAttackMark;
  shoot->m_iAttackEffect = base.m_iAttackEffect;
  return shoot;
}

// A bolt straight ahead that ends with its motion.
void SetBolt(CXShoot& shoot, const CXBox& base, float speed, float rise, float distance) {
  shoot.m_vDelta = {base.GetRotateY() * speed, rise, 0};
  shoot.m_iLifeTicks = 40;
  shoot.m_iHoldLastFrame = 1;
  shoot.m_fMaxDistance = distance;
  shoot.m_bRotateDelta = 1;
}

void FireSalvoA(CXBox& base) {
  constexpr struct {
    int iCount;
    float x, y, yStep, fRise;
  } kGroups[] = {
      {3, 0, -200, 3, 3},    {3, 80, -160, -3, -2}, {2, 10, -130, -5, 3},
      {2, 110, -180, -5, 3}, {2, 110, -30, 5, 3},
  };
  for (const auto& group : kGroups) {
    for (int i = 0; i < group.iCount; ++i) {
      const float step = static_cast<float>(i);
      const Place place{group.x + 50 * step, group.y + group.yStep * step, kBehind};
      CXShoot* shoot = Fire(base, place, 43);
      if (shoot == nullptr) return;
      SetBolt(*shoot, base, 40, group.fRise, 650);
      shoot->m_iEndEffect = 0;
      shoot->m_iEndBurst = 1;
    }
  }
}

void FireSalvoB(CXBox& base) {
  for (int i = 0; i < 4; ++i) {
    const float step = static_cast<float>(i % 2);
    const Place place =
        i < 2 ? Place{-20, 60 * step - 80, kBehind} : Place{80, 60 * step - 135, kInFront};
    CXShoot* shoot = Fire(base, place, 44);
    if (shoot == nullptr) return;
    SetBolt(*shoot, base, 60, 6 * step + 0.5f, 1000);
    shoot->m_iLandEffect = 0;
    shoot->m_iHitMode = kShootHitNone;
  }
}

// Enemies near the ship, or else their bases.
std::vector<CXPlayer*> FindTargets(const CXBox& base) {
  std::vector<CXPlayer*> targets = FindOpponentsNear(base, 1000);
  if (!targets.empty()) return targets;
  for (int side = base.m_iBaseGroup == kGroupEnemy ? 0 : 1; side < kBattleSides; side += 2) {
    if (CXBox* other = GetSideBase(side)) targets.push_back(other);
  }
  return targets;
}

void SetVolley(CXShoot& shoot, const CXBox& base) {
  shoot.m_bAttackChance = 0;
  shoot.m_bAttackMark = 1;
  shoot.m_iAttackEffect = -1;
  shoot.m_fHP = base.m_fFullHP * 3;
  shoot.m_iLifeTicks = 110;
  shoot.m_iMoveState = base.m_iMoveState;
  shoot.m_bAppear = 1;
  shoot.m_iAppearMode = 3;
  shoot.m_iCreateTick = 3;
  shoot.m_iEndBurst = 1;
}

void FireStraight(CXBox& base) {
  constexpr Place kPlaces[] = {
      {0, -15, kBehind}, {152, -65, kInFront}, {-152, 40, kBehind}, {85, -103, kInFront}};
  for (int i = 0; i < 4; ++i) {
    CXShoot* shoot = Fire(base, kPlaces[i], 43);
    if (shoot == nullptr) return;
    const bool large = i >= 2;
    SetVolley(*shoot, base);
    shoot->SetName("Base02-Shoot-Straight");
    shoot->m_vScale = base.m_vScale * (large ? 1.1f : 0.9f);
    shoot->m_vSpeed.x = 45;
    shoot->m_vTrace = {0, i % 2 == 0 ? -0.3f : 0.3f, large ? 10.0f : 20.0f};
    shoot->m_fArcSpeed = large ? 3.0f : static_cast<float>(RandomBelow(5) + 3);
    shoot->m_iHoldTick = large ? 20 : 10;
    shoot->m_iStraight = 1;
    shoot->m_fMaxDistance = 1200;
    shoot->m_iEndEffect = 0;
    shoot->m_iHitMode = kShootHitNone;
  }
}

void FireMissiles(CXBox& base) {
  constexpr Place kPlaces[] = {{-100, -230, kBehind}, {-50, -90, kBehind}, {-70, -165, kInFront}};
  const std::vector<CXPlayer*> targets = FindTargets(base);
  for (const Place& place : kPlaces) {
    CXShoot* shoot = Fire(base, place, 45);
    if (shoot == nullptr) return;
    SetVolley(*shoot, base);
    shoot->SetName("Base02-Shoot-Missile");
    shoot->m_vScale = base.m_vScale * 0.5f;
    shoot->m_vDelta.x = base.GetRotateY() * 25;
    shoot->m_vTraceTarget = {0, shoot->m_vTransform.y, 0};
    shoot->m_vTrace = {base.GetRotateY(), static_cast<float>(RandomBelow(3) - 1),
                       static_cast<float>(RandomBelow(90) + 90)};
    shoot->m_iMissile = 1;
    shoot->m_bRotateDelta = 1;
    shoot->m_iHoldTick = 15;
    shoot->m_iHomingEndTick = 80;
    shoot->m_fSteer = 0.15f;
    shoot->m_fMaxDistance = 1000;
    if (!targets.empty()) {
      shoot->m_ppTarget[ID_TARGET_MISSILE] = targets[RandomBelow(static_cast<int>(targets.size()))];
    }
  }
}

void FireBeam(CXBox& base, int frame) {
  constexpr struct {
    int iFrame;
    int iMotion;
    Place vPlace;
    float fScale;
  } kBeams[] = {
      {4, 46, {145, -5, kBehind}, 1.1f},    {7, 48, {385, 40, kBehind}, 1.2f},
      {10, 46, {270, -90, kInFront}, 1.1f}, {13, 46, {-30, -75, kBehind}, 0.8f},
      {15, 48, {385, 40, kBehind}, 1.2f},   {16, 46, {70, -160, kInFront}, 0.8f},
      {20, 47, {-110, 5, kBehind}, 1.4f},   {23, 47, {100, -115, kInFront}, 1.4f},
  };
  for (const auto& beam : kBeams) {
    if (beam.iFrame != frame) continue;
    CXShoot* shoot = Fire(base, beam.vPlace, beam.iMotion);
    if (shoot == nullptr) return;
    SetBolt(*shoot, base, 60, 0.5f, 1400);
    shoot->SetName("Base02-Shoot-Beam");
    shoot->m_vScale = base.m_vScale * beam.fScale;
    shoot->m_bAttackMark = 1;
    shoot->m_iLandEffect = 0;
    shoot->m_iHitMode = kShootHitNone;
  }
}

void FireLook5(CXBox& base) {
  CXShoot* shoot = Fire(base, {190, 0, 0.001f}, 16);
  if (shoot == nullptr) return;
  shoot->SetName("Base106-Shoot");
  shoot->m_pBitmap = nullptr;
  shoot->m_vScale = PVRTVec3(1.5f);
  shoot->m_bAttackMark = 1;
  shoot->m_iLifeTicks = 0;
  shoot->m_iHoldLastFrame = 1;
  shoot->m_iLandEffect = shoot->m_iEndEffect = 0;
  shoot->m_iHitMode = kShootHitNone;
  shoot->m_fMaxDistance = 1200;
}

void FireShots(CXBox& base, Look look, int attack) {
  const int frame = base.m_XRenderDESC.iAniCurFrame;
  if (base.m_iFrameTick != 0) return;
  if (look == kLook5 && attack == 1 && frame == 9) FireLook5(base);
  if (look == kShip537 && attack == 2 && (frame == 2 || frame == 4)) FireSalvoA(base);
  if (look == kShip537 && attack == 3 && (frame == 2 || frame == 3)) FireSalvoB(base);
  if (look == kShip538 && attack == 2 && (frame == 3 || frame == 7)) {
    FireStraight(base);
    FireMissiles(base);
  }
  if (look == kShip538 && attack == 3) FireBeam(base, frame);
}

}  // namespace

void FireBaseWeapons(CXBox& base) {
  base.m_bAttackChance = 0;
  const Look look = GetLook(base);
  if (look == kShip537 || look == kShip538) base.SetAttackBox101();
  const int attack = GetBaseAttack(base.m_XRenderDESC.iCurMotion);
  if (attack < 0) return;
  for (const Cue& cue : kCues) {
    if (cue.eLook != look || cue.iAttack != attack) continue;
    base.m_bAttackChance = 1;
    base.SetPlayWave(cue.iSound, cue.iFrame);
  }
  FireShots(base, look, attack);
}
