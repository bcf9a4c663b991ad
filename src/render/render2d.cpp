#include "render/render2d.h"

void CXRender2D::DrawSpriteSDF(const VXSPRITE*, const PVRTVec3&, const PVRTVec3&, const PVRTVec3&,
                               const XRenderDESC*) {}
void CXRender2D::DrawSprite(int, float, float, float, float, int, int, const XRenderDESC*) {}
void CXRender2D::DrawSprite(float, float, float, float, float, float, float, float,
                            const XRenderDESC*, const PVRTVec3&) {}
void CXRender2D::DrawTexture(tpoint*, const XRenderDESC*) {}
void CXRender2D::DrawRect(float, float, float, float, const PVRTVec4&, const XRenderDESC*) {}
void CXRender2D::DrawRectFull(const PVRTVec4&, const XRenderDESC*) {}
void CXRender2D::DrawRectLine(float, float, float, float, const PVRTVec4&, const XRenderDESC*) {}
void CXRender2D::DrawRectGradient(float, float, float, float, const PVRTVec4&, const PVRTVec4&,
                                  const XRenderDESC*) {}
void CXRender2D::DrawLine(float, float, float, float, const PVRTVec4&, const XRenderDESC*) {}
void CXRender2D::DrawPoint(float, float, const PVRTVec4&, const XRenderDESC*) {}
void CXRender2D::DrawCircle(float, float, float, int, const PVRTVec4&, const XRenderDESC*) {}
void CXRender2D::DrawPoly(PVRTVec3*, int, const PVRTVec4&) {}
void CXRender2D::DrawString(int, std::string_view, const PVRTVec2&, float, const PVRTVec3&,
                            TextHAlignment, TextVAlignment, const XRenderDESC*) {}
void CXRender2D::GetCollideBox(const VXSPRITE*, int, int, const PVRTVec3&, PVRTVec4&, int) {}
void CXRender2D::GetBoxPos(PVRTVec3&, PVRTVec3&, const PVRTVec4&) {}
void CXRender2D::SetAlpha(XRenderDESC&) {}
void CXRender2D::SetBlendFunc(const XRenderDESC*) {}
void CXDraw2D::DrawSpriteAnimation(VXSPRITE*, const PVRTVec3&, const PVRTVec3&, const PVRTVec3&,
                                   XRenderDESC*, int, float) {}
