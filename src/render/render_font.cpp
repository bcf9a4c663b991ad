#include "render/render_font.h"

void CXRenderFont::Initialize(MyBitmapPtr, float, float, int, int, float) {}
void CXRenderFont::SetColor(const PVRTVec3&) {}
void CXRenderFont::SetSizePercent(float, float) {}
void CXRenderFont::SetCapital(int, int) {}
void CXRenderFont::PutFont(int, float, float) {}
void CXRenderFont::PutNumber(int, float, float) {}
void CXRenderFont::PutString(std::string_view, float, float, float, TextHAlignment,
                             TextVAlignment) {}
void CXRenderFont::DrawString(std::string_view, float, float, TextHAlignment, TextVAlignment,
                              const XRenderDESC*) {}
