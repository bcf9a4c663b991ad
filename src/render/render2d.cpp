#include "render/render2d.h"

#include <algorithm>
#include <cmath>
#include <vector>

#include "app/surface.h"
#include "app/system_basic.h"
#include "platform/picture.h"
#include "render/colour.h"
#include "render/font_manager.h"
#include "render/geometry.h"
#include "render/render_desc.h"
#include "render/rotation.h"
#include "render/sprite_sheet.h"

namespace {

// A point on the platform's side, where y grows upwards.
PVRTVec2 Platform(float x, float y) { return {x, CXSurface::m_vSize.y - y}; }

}  // namespace

void CXRender2D::DrawTexture(tpoint* quad, const XRenderDESC* desc) {
  if (desc == nullptr || desc->m_pBitmap == nullptr || !desc->m_pBitmap->pTexture) return;
  const platform::Texture& texture = *desc->m_pBitmap->pTexture;
  const float marginU = desc->m_vTexelMargin[0];
  const float marginV = desc->m_vTexelMargin[1];
  quad[0].u -= marginU;
  quad[1].u -= marginU;
  quad[2].u += marginU;
  quad[3].u += marginU;
  quad[0].v -= marginV;
  quad[1].v += marginV;
  quad[2].v += marginV;
  quad[3].v -= marginV;

  platform::Quad drawn;
  const float width = static_cast<float>(texture.width());
  const float height = static_cast<float>(texture.height());
  constexpr int order[4] = {1, 2, 0, 3};  // bottom left, bottom right, top left, top right
  for (int i = 0; i < 4; ++i) {
    const tpoint& corner = quad[order[i]];
    drawn.corners[i] = Platform(corner.x, corner.y);
    drawn.texels[i] = {corner.u / width, corner.v / height};
  }
  drawn.colour = ToBytes(desc->m_vColor);
  SetBlendFunc(desc);
  platform::drawQuad(texture, drawn);
}

void CXRender2D::DrawSprite(float x, float y, float w, float h, float srcX, float srcY, float srcW,
                            float srcH, const XRenderDESC* desc, const PVRTVec3& rot) {
  if (desc == nullptr || desc->m_pBitmap == nullptr || !desc->m_pBitmap->pTexture) return;
  const platform::Texture& texture = *desc->m_pBitmap->pTexture;
  const float left = std::max(srcX, 0.0f);
  const float top = std::max(srcY, 0.0f);
  const float right = std::min(srcX + srcW, static_cast<float>(texture.width()));
  const float bottom = std::min(srcY + srcH, static_cast<float>(texture.height()));
  const float inset = desc->m_iFlip != 0 ? w : 0;
  tpoint quad[4] = {{x + inset, y, 0, left, top},
                    {x + inset, y + h, 0, left, bottom},
                    {x + w - inset, y + h, 0, right, bottom},
                    {x + w - inset, y, 0, right, top}};

  XRenderDESC work = *desc;
  if (work.m_iModuleMode != 0) work.m_iRenderMode = work.m_iModuleMode;
  SetAlpha(work);

  const PVRTVec2 centre{x + w / 2, y + h / 2};
  Turn(quad, centre, rot.z);
  TiltY(quad, centre.y, rot.x);
  if (work.m_bProjection)
    for (tpoint& corner : quad) {
      corner.x = CXGeometry::PROJ_X(corner.x, work.m_fProjectionZ);
      corner.y = CXGeometry::PROJ_Y(corner.y, work.m_fProjectionZ);
    }
  DrawTexture(quad, &work);
}

void CXRender2D::DrawRect(float x, float y, float w, float h, const PVRTVec4& colour,
                          const XRenderDESC* desc) {
  SetBlendFunc(desc);
  platform::fillRect(Platform(x, y + h), Platform(x + w, y), ToBytes(colour));
}

void CXRender2D::DrawRectFull(const PVRTVec4& colour, const XRenderDESC* desc) {
  DrawRect(0, 0, CXSurface::m_vSize.x + 1, CXSurface::m_vSize.y, colour, desc);
}

void CXRender2D::DrawRectLine(float x, float y, float w, float h, const PVRTVec4& colour,
                              const XRenderDESC* desc) {
  DrawLine(x, y, x, y + h, colour, desc);
  DrawLine(x, y + h, x + w, y + h, colour, desc);
  DrawLine(x + w, y, x + w, y + h, colour, desc);
  DrawLine(x, y, x + w, y, colour, desc);
}

void CXRender2D::DrawRectGradient(float x, float y, float w, float h, const PVRTVec4& from,
                                  const PVRTVec4& to, const XRenderDESC* desc) {
  const float height = std::max(h, 1.0f);
  for (int row = 0; static_cast<float>(row) < height; ++row) {
    PVRTVec4 colour = from + (to - from + 1.0f) * (static_cast<float>(row) / height);
    colour.a = to.a;
    DrawRect(x, y + static_cast<float>(row), w, 1, colour / 255.0f, desc);
  }
}

void CXRender2D::DrawLine(float x1, float y1, float x2, float y2, const PVRTVec4& colour,
                          const XRenderDESC* desc) {
  SetBlendFunc(desc);
  platform::drawLine(Platform(x1, y1), Platform(x2, y2), ToBytes(colour));
}

void CXRender2D::DrawPoint(float x, float y, const PVRTVec4& colour, const XRenderDESC* desc) {
  SetBlendFunc(desc);
  platform::drawPoint(Platform(x, y), ToBytes(colour));
}

void CXRender2D::DrawCircle(float cx, float cy, float radius, int step, const PVRTVec4& colour,
                            const XRenderDESC* desc) {
  for (int angle = 0; angle < 360; angle += std::max(step, 1)) {
    const float radians = Radians(static_cast<float>(angle));
    DrawPoint(cx + CXGeometry::MulCosf(radius, radians), cy + CXGeometry::MulSinf(radius, radians),
              colour, desc);
  }
}

void CXRender2D::DrawPoly(PVRTVec3* points, int count, const PVRTVec4& colour) {
  std::vector<PVRTVec2> corners;
  for (int i = 0; i < count; ++i) {
    corners.push_back(Platform(points[i].x, points[i].y));
    points[i].y = corners.back().y;
  }
  platform::fillPolygon(corners.data(), count, ToBytes(colour));
}

void CXRender2D::DrawString(int font, std::string_view text, const PVRTVec2& pos, float size,
                            const PVRTVec3& colour, TextHAlignment h, TextVAlignment v,
                            const XRenderDESC* desc) {
  const CXSystemBasic* services = CXSingleton<CXSystemBasic>::GetInstPtr();
  if (services != nullptr && services->m_pXFontManager)
    services->m_pXFontManager->DrawString(font, text, pos, size, colour, h, v, desc);
}

void CXRender2D::GetCollideBox(const VXSPRITE* sheet, int motion, int frame, const PVRTVec3& scale,
                               PVRTVec4& out, int kind) {
  const VXSPRITEFRAME* found = sheet != nullptr ? sheet->GetFrame(motion, frame) : nullptr;
  if (found == nullptr) return;
  const VXSPRITEFRAME& f = *found;
  const auto box = [&](int left, int top, int right, int bottom) {
    out = PVRTVec4(left, top, right - left, bottom - top) *
          PVRTVec4(scale.x, scale.y, scale.x, scale.y);
  };
  if (kind == 0) box(f.iBox0Left, f.iBox0Top, f.iBox0Right, f.iBox0Bottom);
  if (kind == 1) box(f.iBox1Left, f.iBox1Top, f.iBox1Right, f.iBox1Bottom);
}

void CXRender2D::GetBoxPos(PVRTVec3& pos, PVRTVec3& size, const PVRTVec4& box) {
  pos += PVRTVec3(box.x, box.y, 0);
  size = {box.z, box.w, 0};
}
