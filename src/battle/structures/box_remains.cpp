#include "battle/structures/box_remains.h"

#include <algorithm>

#include "battle/objects/create_obj.h"
#include "battle/objects/fx.h"
#include "battle/objects/obj_manager.h"
#include "battle/random.h"
#include "battle/structures/box.h"
#include "battle/structures/box_kinds.h"
#include "battle/units/attack_damage.h"
#include "battle/units/child_ids.h"
#include "data/sheet_ids.h"

namespace {

void SetDebrisLook(CXFx& piece, const CXBox& box) {
  if (box.m_iBoxType != ID_TYPE_BOX_THROWCRATE) {
    piece.Create2D(fx_particle23);
    piece.SetMotion(RandomBelow(3));
    return;
  }
  piece.Create2D(box.m_pXSprite);
  piece.SetMotion(3);
  piece.m_XRenderDESC.iAniCurFrame = RandomBelow(piece.m_iFrameCount);
  piece.m_bAnimation = 0;
}

PVRTVec3 GetRandomPlace(const CXBox& box) {
  const PVRTVec3& size = box.m_vCollide;
  return box.m_vTransform +
         PVRTVec3(RandomWithin(size.x) - size.x / 2, RandomWithin(size.y) - size.y / 2, 0);
}

// Pieces lie scattered on the ground, not in one row.
float GetDebrisDepth(int index) {
  constexpr int kStep = 23, kSpread = 60;
  return static_cast<float>(index * kStep % kSpread - kSpread / 2);
}

}  // namespace

CXFx* LeaveFx(const CXBox& box, int motion, float depth) {
  CXFx* fx = CreateLike(box, box.m_pXSprite, motion);
  if (fx == nullptr) return nullptr;
  fx->m_vCollide = box.m_vCollide;
  fx->m_vTransform.z += depth;
  // The structure is no longer drawn in this frame: what is left of it takes its place at once.
  if (fx->m_pXObjManager != nullptr) fx->m_pXObjManager->AddObject(fx);
  return fx;
}

CXFx* LeaveWreck(const CXBox& box, int motion, float depth) {
  CXFx* wreck = LeaveFx(box, motion, depth);
  if (wreck == nullptr) return nullptr;
  wreck->m_bDeleteAnimationEnd = 0;
  wreck->m_bAnimation = 0;
  return wreck;
}

CXFx* LeaveBroken(const CXBox& box, int motion, std::string_view name) {
  CXFx* broken = LeaveFx(box, motion);
  if (broken == nullptr) return nullptr;
  broken->SetDeleteAlpha(19);
  broken->m_iDeleteTick = 40;
  broken->m_bHoldLastFrame = 1;
  if (!name.empty()) broken->SetName(name);
  return broken;
}

void ScatterDebris(const CXBox& box, const XDebris& debris) {
  for (int i = 0; i < debris.iCount; ++i) {
    CXFx* piece = CXCreateObj::SetFx();
    if (piece == nullptr) return;
    SetDebrisLook(*piece, box);
    piece->m_vTransform = debris.pPlace != nullptr ? *debris.pPlace : GetRandomPlace(box);
    piece->m_vTransform.z = box.m_vTransform.z - 0.15f - GetDebrisDepth(i);
    piece->m_vScale = PVRTVec3(debris.fScale + 0.003f * static_cast<float>(RandomBelow(100)));
    piece->m_XRenderDESC.m_iFlip = RandomBelow(2);
    Toss(*piece, i, debris.iCount,
         {.fFan = debris.fFan,
          .fCarried = 0.1f * box.m_vDelta.x,
          .iArc = debris.iHeight,
          .iArcSpread = debris.iHeightSpread,
          .iSpeed = debris.iSpeed,
          .iSpeedSpread = debris.iSpeedSpread});
  }
}

void DropItems(CXBox& box, int creation, int count) {
  for (int i = 0; i < count; ++i) {
    XAttackDamage record;
    record.m_iParam = 1;
    box.OnCreateID(creation, &record);
  }
}

void DropRewards(CXBox& box) {
  if (box.m_iBoxParam == kGroupEnemy || box.m_iHitGroup == kGroupEnemyShoot) return;
  DropItems(box, kChildSmallCoin, std::clamp(static_cast<int>(box.m_fFullHP / 200), 1, 30));
  const PVRTVec3& size = box.m_vCollide;
  box.CreateScore(box.m_pDestroyer, -size.x / 2, -size.y / 2, size.x, size.y);
}
