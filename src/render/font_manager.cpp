#include "render/font_manager.h"

#include "render/render_font.h"
#include "render/system_font.h"

CXFontManager::CXFontManager() = default;
CXFontManager::~CXFontManager() = default;
void CXFontManager::DrawString(int, std::string_view, const PVRTVec2&, float, const PVRTVec3&,
                               TextHAlignment, TextVAlignment, const XRenderDESC*) {}
void CXFontManager::DrawStringEx(int, std::string_view, const PVRTVec2&, float, const PVRTVec3&,
                                 TextHAlignment, TextVAlignment, const XRenderDESC*,
                                 const PVRTVec3&) {}
platform::Label* CXFontManager::GetLabel(int) const { return nullptr; }
void CXFontManager::OnLoadSprite() {}
void CXFontManager::ReleaseSprite() {}
void CXFontManager::DrawLoading() {}
