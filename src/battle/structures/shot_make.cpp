/*
 * Builds shots and effects in the likeness of an object already in play. LeaveShot takes a new
 * shot by id, gives it its maker's place, look, AP and HP, and resets how it lives and hits;
 * callers then change what they need. DressItemStrike and TakeHitWords only set fields on an
 * object that already exists. A failed creation comes back as null, so callers check before use.
 */
#include "battle/structures/shot_make.h"

CXFx* LeaveEffect(const CXPlayer& from, int motion, float scale) {
  CXFx* fx = CreateLike(from, from.m_pXSprite, motion);
  if (fx == nullptr) return nullptr;
  fx->m_pBitmap = from.m_pBitmap;
  fx->m_vScale *= scale;
  return fx;
}

CXFx* LeaveEffect(const CXPlayer& from, int sheet, int motion, float scale) {
  CXFx* fx = CreateLike(from, sheet, motion);
  if (fx != nullptr) fx->m_vScale *= scale;
  return fx;
}

CXShoot* LeaveShot(const CXPlayer& from, int motion, float scale, int id) {
  CXShoot* shot = CXCreateObj::SetShoot(id != 0 ? id : ShotOfSide(from));
  if (shot == nullptr) return nullptr;
  TakePlace(*shot, from, scale);
  shot->m_vTransform.z -= kInFront;
  shot->SetXSprite(from.m_pXSprite, from.m_pBitmap);
  shot->SetMotion(motion);
  shot->m_iLifeTicks = 0;
  shot->m_fAP = from.m_fAP;
  // A maker with 0 HP still gives its shot 1, so the shot does not begin at zero.
  shot->m_fHP = shot->m_fFullHP = from.m_fHP != 0 ? from.m_fHP : 1;
  shot->m_iHitTiles = 0;
  shot->m_iLandEffect = 0;
  shot->m_iHitMode = kShootHitNone;
  return shot;
}

void DressItemStrike(CXShoot& shot, int delay) {
  shot.SetCreateAttackCollide();
  shot.m_iHitTiles = shot.m_bShootCollide = shot.m_bAreaCheck = 0;
  shot.m_bAttackExcept = shot.m_bAttackChance = 1;
  shot.m_bItemStrike = shot.m_bHeavyShoot = 1;
  shot.m_iHitMode = kShootHitNone;
  shot.m_iLifeTicks = shot.m_iEndAtLastFrame = 0;
  shot.m_bEnable = shot.m_bDamageEnable = 0;
  shot.m_iAppearTick = delay;
}

void TakeHitWords(CXPlayer& made, const CXPlayer& from) {
  made.m_bAttackExcept = from.m_bAttackExcept;
  made.m_bAttackChance = from.m_bAttackChance;
  made.m_bAttackMark = from.m_bAttackMark;
  made.m_iAttackEffect = from.m_iAttackEffect;
}
