#include <cmath>

#include "battle/objects/create_obj.h"
#include "battle/objects/fx.h"
#include "battle/structures/box.h"
#include "battle/structures/box_kinds.h"
#include "battle/structures/box_parts.h"
#include "battle/structures/box_remains.h"
#include "battle/structures/shoot.h"
#include "battle/units/child_ids.h"

namespace {

void ShowScore(CXBox& box) { box.CreateScore(box.m_pDestroyer, 0, 0, 0, -box.m_vCollide.y); }

// The same crate again, flying off: it strikes whom it meets.
CXBox* ThrowCopy(CXBox& box, int motion, float depth) {
  CXBox* copy = CXCreateObj::SetBox(box.m_iType);
  if (copy == nullptr) return nullptr;
  copy->Create2D(box.m_pXSprite);
  copy->SetMotion(motion);
  copy->m_vScale = box.m_vScale;
  copy->m_vTransform = box.m_vTransform + PVRTVec3(0, 0, depth);
  copy->m_XRenderDESC.m_iFlip = box.m_XRenderDESC.m_iFlip;
  copy->m_bAttackBox = copy->m_bAttackCollideBody = 1;
  copy->m_fJumpUp = 1;
  return copy;
}

void SetThrowSpeed(CXBox& copy, float direction) {
  copy.m_vDelta.x = 20 * direction;
  copy.m_fMoveSpeed = std::fabs(copy.m_vDelta.x) * 0.1f;
}

// The upper part of a crate, on which units land.
void AddLid(CXBox& box, float width) {
  constexpr float kHeight = 54;
  CXBox* lid = AddPlatform(box, {0, kHeight - box.m_vCollide.y, 0.001f}, {width, kHeight});
  if (lid == nullptr) return;
  lid->m_iSolidGroup = kGroupPlayer;
  box.m_ppTarget[ID_TARGET_TARGET] = lid;
}

void OpenLid(const CXBox& box) {
  CXPlayer* part = box.m_ppTarget[ID_TARGET_TARGET];
  CXBox* lid = part != nullptr ? part->AsBox() : nullptr;
  if (lid != nullptr) lid->m_bSolid = lid->m_bDamageEnable = 0;
}

// ---- Breakable crates

void SetUpBreakable(CXBox& box) {
  box.m_bBounceObject = 1;
  if (box.m_XRenderDESC.iCurMotion == 0) AddLid(box, box.m_vCollide.x);
}

// What lies in the crate, by the value that the map gives it.
void DropContents(CXBox& box) {
  const int value = box.m_iMapValue;
  if (value >= 5000) {
    DropItems(box, value - 4949, 1);
  } else if (value >= 4000) {
    DropItems(box, value - 3952, 1);
  } else if (value >= 3000) {
    const bool few = value == 3001, some = value == 3002;
    DropItems(box, kChildCoin, few ? 5 : 6);
    if (!few) DropItems(box, kChildGem, 2);
    if (!few && !some) DropItems(box, kChildSmallCoin, 1);
  } else if (value >= 2000) {
    CXBox* capsule = CXCreateObj::SetBox(428);
    if (capsule == nullptr) return;
    capsule->m_vTransform = box.m_vTransform - PVRTVec3(0, 0, 0.05f);
    capsule->m_fJumpUp = 1;
    capsule->SetMotion(value - 2001);
  }
}

void EndBreakable(CXBox& box) {
  if (box.m_pDestroyer == nullptr) return;
  const int motion = box.m_XRenderDESC.iCurMotion;
  if (motion == 1) OpenLid(box);
  if (motion != 0) return;
  if (CXBox* copy = ThrowCopy(box, 1, 0)) SetThrowSpeed(*copy, copy->GetRotateY());
  if (CXFx* pieces = LeaveFx(box, 2, -0.15f)) pieces->SetDeleteAlpha(19);
  DropContents(box);
}

// ---- Something heavy on a stand: when the stand breaks it flies at the enemy

void SetUpDropper(CXBox& box) {
  const int motion = box.m_XRenderDESC.iCurMotion;
  if (motion != 1 && motion != 2) return;
  CXBox* stand = AddBlock(box, {0, -10, 0}, {54, 260});
  if (stand != nullptr) stand->m_bJumpEnable = stand->m_bCollideBox = 0;
}

CXShoot* ThrowAtEnemies(const CXBox& box, int motion) {
  CXShoot* shot = CXCreateObj::SetShoot(kPlayerShot);
  if (shot == nullptr) return nullptr;
  shot->Create2D(box.m_pXSprite);
  shot->SetMotion(motion);
  shot->m_vScale = box.m_vScale;
  shot->SetCreateAttackCollide();
  shot->m_vTransform = box.m_vTransform;
  shot->m_vDelta.x = 30 * box.m_pDestroyer->GetRotateY();
  shot->m_fJumpUp = 1;
  shot->m_vJumpStep.y = 40;
  shot->m_vSpeed.y = 20;
  shot->m_iLifeTicks = 60;
  shot->m_iHitMode = kShootHitNone;
  shot->m_iBounce = 1;
  shot->m_iHoldLastFrame = 1;
  shot->m_iHitShots = 0;
  return shot;
}

void EndDropper(CXBox& box) {
  if (box.m_pDestroyer == nullptr) return;
  const int motion = box.m_XRenderDESC.iCurMotion;
  if (CXFx* broken = LeaveBroken(box, motion == 1 ? 3 : motion == 2 ? 4 : 0)) {
    broken->m_bDamageEnable = broken->m_bShootCollide = 0;
    broken->m_bCollideTile = broken->m_bCollideBox = 0;
  }
  if (CXShoot* object = ThrowAtEnemies(box, 5)) {
    object->m_vTransform.y -= 54;
    object->m_fAP = 50;
    object->m_fHP = 10;
    object->m_fWeight = 100;
    object->m_bCollideBox = 0;
    object->m_iLandEffect = 0;
    object->SetDeleteAlpha(19);
    object->SetName("Shoot-Object-Down");
  }
  ShowScore(box);
}

// ---- Fire hydrants: the water drives enemies back

void SetUpHydrant(CXBox& box) {
  if (box.m_XRenderDESC.iCurMotion == 0) AddLid(box, 54);
}

void EndHydrant(CXBox& box) {
  if (box.m_pDestroyer == nullptr) return;
  if (box.m_XRenderDESC.iCurMotion == 0) {
    if (CXShoot* water = CXCreateObj::SetShoot(kPlayerShot)) {
      water->Create2D(box.m_pXSprite);
      water->SetMotion(box.m_pDestroyer->GetRotateY() > 0 ? 3 : 2);
      water->m_vScale = box.m_vScale;
      water->SetCreateAttackCollide();
      water->m_vTransform = box.m_vTransform;
      water->m_XRenderDESC.m_iFlip = box.m_XRenderDESC.m_iFlip;
      water->m_iLifeTicks = 0;
      water->m_fAP = box.m_fAP;
      water->m_iHitTiles = 0;
      water->m_bCollideBox = 0;
      water->m_iHitShots = 0;
      water->m_iLandEffect = 0;
      water->m_iHitMode = kShootHitNone;
      water->m_iEndAtLastFrame = 0;
      water->SetName("Shoot-ID_TYPE_BOX_FIREHYDRANT");
    }
    LeaveFx(box, 1);
    box.SetPlayWave(44);
  }
  ShowScore(box);
}

// ---- Kind 46: flies off once

void SetUpKind46(CXBox& box) {
  const int motion = box.m_XRenderDESC.iCurMotion;
  if (motion == 0) {
    box.m_iBoxType = ID_TYPE_BOX_NORMAL;
    box.m_bDamageEnable = 0;
  }
  if (motion != 1) return;
  box.m_vTransform.x += 27;
  box.m_ppTarget[ID_TARGET_TARGET] = AddBlock(box, {0, 0, 0}, {54, 270});
}

void EndKind46(CXBox& box) {
  if (box.m_iBaseIndex != 0) return;
  CXBox* copy = ThrowCopy(box, 2, -0.05f);
  if (copy == nullptr) return;
  if (const CXObj* destroyer = box.m_pDestroyer) {
    copy->m_XRenderDESC.m_iFlip = destroyer->m_XRenderDESC.m_iFlip;
  }
  SetThrowSpeed(*copy, copy->GetRotateY());
  copy->m_bMoveEnable = 0;
  copy->m_vCollide = box.m_vCollide;
  copy->m_iBaseIndex = 1;
}

// ---- Crates that fly at the enemy when they are struck

// Stronger kinds hit harder; by the variant.
struct XThrown {
  float fPower, fHP, fScale;
};

XThrown GetThrown(const CXBox& box) {
  switch (box.m_iBaseIndex) {
    case 24: return {2, 4, 1};
    case 25: return {2.2f, 4, 1};
    case 26: return {2.4f, 5, 1.2f};
    default: return {2, 5, 1};
  }
}

void SetUpThrown(CXBox& box) {
  const float scale = GetThrown(box).fScale;
  box.m_vScale.x *= scale;
  box.m_vScale.y *= scale;
  box.SetAttack();
  box.SetCollide();
}

void EndThrown(CXBox& box) {
  if (box.m_pDestroyer == nullptr) return;
  if (box.m_iType == 496) LeaveWreck(box, 1, 0.001f);
  if (CXShoot* crate = ThrowAtEnemies(box, 2)) {
    const XThrown thrown = GetThrown(box);
    const CXPlayer* striker = box.m_pDestroyer->AsPlayer();
    const float power = striker != nullptr ? striker->m_fAP : 0;
    crate->m_fAP = power * 0.5f * thrown.fPower * thrown.fScale;
    crate->m_fHP = thrown.fHP;
    crate->m_fWeight = thrown.fScale * 100;
    crate->m_iAttackStep = 1;  // it breaks no further
    crate->SetName("Shoot-Object-Throw");
  }
  ScatterDebris(box, {.iCount = 12, .fScale = 0.7f});
  DropRewards(box);
}

}  // namespace

const BoxRules kBreakableCrate{SetUpBreakable, nullptr, EndBreakable};
const BoxRules kDropperBox{SetUpDropper, nullptr, EndDropper};
const BoxRules kFireHydrant{SetUpHydrant, nullptr, EndHydrant};
const BoxRules kKind46Box{SetUpKind46, nullptr, EndKind46};
const BoxRules kThrowCrate{SetUpThrown, nullptr, EndThrown};
