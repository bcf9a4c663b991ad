/*
 * Scatters pieces and dust from thrown things when they bounce or break. AreaOf picks the
 * rectangle the debris comes from, PointIn draws a random place in it, and LeavePiece and
 * LeavePuff put effects there. The two public functions differ in the number, size and speed of
 * the pieces.
 */
#include "battle/structures/shot_debris.h"

#include <algorithm>

#include "battle/random.h"
#include "battle/structures/shot_make.h"
#include "data/object_names.h"
#include "data/sheet_ids.h"

namespace {

constexpr int kPieceMotion = 3;

// Where pieces come from: corner from the shot's position, and size.
struct Area {
  PVRTVec2 corner{0, 0};
  PVRTVec2 size{0, 0};
};

// The body box is the fallback, and the last attack rectangle that is not empty replaces it.
// Facing left mirrors the rectangle: x 10 with width 30 starts at -40.
Area AreaOf(const CXShoot& shot) {
  Area area{{-shot.m_vCollide.x / 2, -shot.m_vCollide.y / 2},
            {shot.m_vCollide.x, shot.m_vCollide.y}};
  for (const PVRTVec4& rect : shot.m_vAttackRect) {
    if (rect.z == 0 || rect.w == 0) continue;
    area = {{shot.GetRotateY() < 0 ? -rect.x - rect.z : rect.x, rect.y}, {rect.z, rect.w}};
  }
  return area;
}

PVRTVec3 PointIn(const CXShoot& shot, const Area& area) {
  return {shot.m_vTransform.x + area.corner.x +
              static_cast<float>(RandomBelow(static_cast<int>(area.size.x))),
          shot.m_vTransform.y + area.corner.y +
              static_cast<float>(RandomBelow(static_cast<int>(area.size.y))),
          shot.m_vTransform.z - kInFront};
}

struct PieceKind {
  float scale;    // of the shot's
  int arcStep;    // least degrees per tick
  float carried;  // of the shot's speed
};

void LeavePiece(const CXShoot& shot, const Area& area, int index, int count,
                const PieceKind& kind) {
  CXFx* piece = LeaveEffect(shot, kPieceMotion);
  if (piece == nullptr) return;
  piece->m_XRenderDESC.iAniCurFrame = RandomBelow(std::max(piece->m_iFrameCount, 1));
  piece->m_vTransform = PointIn(shot, area);
  // Up to 0.297 is added at random, so pieces of one shot differ in size.
  const float scale = kind.scale * shot.m_vScale.x + static_cast<float>(RandomBelow(100)) * 0.003f;
  piece->m_vScale = {scale, scale, scale};
  piece->m_XRenderDESC.m_iFlip = RandomBelow(2);
  Toss(*piece, index, count, {.fCarried = kind.carried * shot.m_vDelta.x, .iArc = kind.arcStep});
}

void LeavePuff(const CXShoot& shot, const Area& area, float scale) {
  CXFx* puff = LeaveEffect(shot, fx_particle23, 3, scale);
  if (puff == nullptr) return;
  puff->m_vTransform = PointIn(shot, area);
  puff->m_XRenderDESC.m_iFlip = RandomBelow(2);
}

}  // namespace

void LeaveBounceDust(CXShoot& shot) {
  Area area;
  if (shot.GetNameID() == objectName("Shoot-Object-Throw")) {
    area = AreaOf(shot);
    // One piece per 40 units of width, within 2 to 10: a width of 120 gives 3.
    const int count = std::clamp(static_cast<int>(area.size.x / 40), 2, 10);
    for (int i = 0; i < count; ++i) LeavePiece(shot, area, i, count, {0.5f, 20, 0.1f});
  }
  LeavePuff(shot, area, 0.5f);
  if (CXFx* trail = LeaveEffect(shot, fx_particle23, 4, 1)) {
    trail->m_vTransform = PointIn(shot, area);
    // The trail takes its height from the shot itself and only its x and z from the random point.
    trail->m_vTransform.y = shot.m_vTransform.y;
  }
}

void LeaveWreck(CXShoot& shot) {
  const Area area = AreaOf(shot);
  // One piece per 10 units of width, within 5 to 20, so the same width of 120 gives 12 here.
  const int count = std::clamp(static_cast<int>(area.size.x / 10), 5, 20);
  for (int i = 0; i < count; ++i) LeavePiece(shot, area, i, count, {0.7f, 30, 0.05f});
  for (int i = 0; i < 5; ++i) LeavePuff(shot, area, 1);
  if (CXFx* last = LeaveEffect(shot, shot.m_XRenderDESC.iCurMotion)) {
    last->m_iDeleteTick = 5;
    last->SetDeleteAlpha(19);
    last->m_bDamageEnable = 1;
    last->m_bCollideTile = 1;
  }
}
