#include "ui/lobby/elements/draw_parts.h"

#include <algorithm>

#include "app/mouse.h"
#include "app/surface.h"
#include "render/render2d.h"
#include "ui/battle/scene.h"
#include "ui/lobby/elements/element_draw.h"
#include "ui/lobby/elements/mini_shop.h"

namespace {

constexpr float kHeldFactor = 1.1f;
constexpr float kLeast = 0.1f;  // an empty clip would clip nothing

float Grown(const XElementDraw& draw) {
  return draw.element.m_pButton[0].m_iPress != 0 ? kHeldFactor : 1;
}

void CutOff(float& from, float& size, float first, float length) {
  const float end = std::min(from + size, first + length);
  from = std::max(from, first);
  size = std::max(end - from, kLeast);
}

}  // namespace

PVRTVec4 GetCardWindow(const XElementDraw& draw, const PVRTVec4& list) {
  const float size = 62 * Grown(draw);
  PVRTVec4 window{draw.vPos.x - size / 2 + 1, draw.vPos.y - size / 2 - 2, size, size};
  CutOff(window.x, window.z, list.x, list.z);
  CutOff(window.y, window.w, list.y, list.w);
  return window;
}

void DrawClippedFace(const XElementDraw& draw, const PVRTVec4& list) {
  CXSurface::OnBeginClip(list);
  CXRender2D::DrawSpriteSDF(CXGameUIScene::GetSheet(draw.element.m_iSpriteSheet), draw.vPos,
                            {0, 0, 0}, draw.vScale, &draw.desc);
  CXSurface::OnEndClip({1, 1, 1, 1});
}

void DrawCardCover(const XElementDraw& draw, const PVRTVec4& list, int mode) {
  constexpr int kCover = 22;
  XRenderDESC desc = draw.element.m_XRenderDESC;
  desc.iCurMotion = kCover;
  desc.iAniCurFrame = 0;
  if (mode != 0) desc.m_iRenderMode = mode;
  const float scale = 0.86f * Grown(draw);
  CXSurface::OnBeginClip(list);
  CXRender2D::DrawSpriteSDF(CXGameUIScene::GetSheet(755), draw.vPos, {0, 0, 0},
                            {scale, scale, scale}, &desc);
  CXSurface::OnEndClip({1, 1, 1, 1});
}
