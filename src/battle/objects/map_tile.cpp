/*
 * Draws a stage cell unless it is marked invisible, and moves it by its delta in every update. In
 * its first update, a tile with attribute 15 also places a box that is linked to it.
 */
#include "battle/objects/map_tile.h"

#include "battle/objects/create_obj.h"
#include "battle/structures/box.h"
#include "battle/structures/box_kinds.h"

namespace {

constexpr int kDeadLineAttribute = 15;
constexpr int kDeadLineBox = 437;

}  // namespace

// A tile draws a square of the tile sheet's texture.
CXMapTile::CXMapTile() { m_bSpriteSheet = 0; }

void CXMapTile::OnTransform() {
  Initialize();
  m_vTransform += m_vDelta;
  OnVector();
  CheckReleaseTargetLink();
}

void CXMapTile::OnRender2D() {
  if (!m_iInvisible) CXObj::OnRender2D();
}

void CXMapTile::Initialize() {
  // The attribute is filled in after construction, so this waits for the update at tick 0.
  if (m_iCurTick != 0 || m_iAttribute != kDeadLineAttribute) return;
  CXBox* line = CXCreateObj::SetBox(kDeadLineBox);
  if (!line) return;
  line->m_vTransform = m_vTransform;
  line->m_ppTarget[ID_TARGET_LINK] = this;
  line->m_vLinkOffset = {0, -297, 0.001f};
  line->m_iBoxType = ID_TYPE_BOX_DEADLINEPART;
  line->m_vCollide = {54, 54, 0};
  line->m_bDamageEnable = line->m_bSolid = 1;
}
