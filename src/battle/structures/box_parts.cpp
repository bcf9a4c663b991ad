/*
 * Creates structures attached to another one and tells when an awaited unit reaches a frame of its
 * motion. AddPlatform builds on AddBlock and that on AddPart; each returns null when no structure
 * can be created.
 */
#include "battle/structures/box_parts.h"

#include "battle/objects/create_obj.h"
#include "battle/structures/box.h"
#include "battle/structures/box_kinds.h"

bool IsTriggerAt(const CXBox& box, int motion, int frame) {
  const CXPlayer* trigger = box.m_ppTarget[ID_TARGET_OWNER];
  return trigger != nullptr && trigger->m_XRenderDESC.iCurMotion == motion &&
         trigger->IsAtFrame(frame);
}

CXBox* AddPart(CXBox& box, int id, const PVRTVec3& offset, int flip) {
  CXBox* part = CXCreateObj::SetBox(id);
  if (part == nullptr) return nullptr;
  part->m_vTransform = box.m_vTransform;
  part->m_ppTarget[ID_TARGET_PARENT] = &box;
  part->m_XRenderDESC.m_iFlip = flip;
  part->m_vLinkOffset = offset;
  // If GetRotateY gives -1, an offset of 30 is stored as -30, and the later mirroring turns it
  // back.
  part->m_vLinkOffset.x *= part->GetRotateY();  // following mirrors it
  return part;
}

CXBox* AddBlock(CXBox& box, const PVRTVec3& offset, const PVRTVec2& size) {
  constexpr int kInvisible = 437;
  CXBox* block = AddPart(box, kInvisible, offset);
  if (block == nullptr) return nullptr;
  block->m_iBoxType = ID_TYPE_BOX_NORMAL;
  block->m_vCollide = {size.x, size.y, 0};
  block->m_bSolid = 1;
  block->m_bDamageEnable = 1;
  return block;
}

CXBox* AddPlatform(CXBox& box, const PVRTVec3& offset, const PVRTVec2& size) {
  CXBox* platform = AddBlock(box, offset, size);
  // A platform differs from a solid block only in this collision type.
  if (platform != nullptr) platform->m_iCollideType = 2;
  return platform;
}
