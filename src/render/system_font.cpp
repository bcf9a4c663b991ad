#include "render/system_font.h"

namespace platform {
class Label {};
}  // namespace platform

CXSystemFont::CXSystemFont() = default;
CXSystemFont::~CXSystemFont() = default;
void CXSystemFont::Initialize() {}
void CXSystemFont::DrawString(std::string_view, const PVRTVec2&, float, const PVRTVec3&,
                              TextHAlignment, TextVAlignment, platform::Label*) {}
void CXSystemFont::DrawString_NoOutline(std::string_view, const PVRTVec2&, float, const PVRTVec3&,
                                        TextHAlignment, TextVAlignment, platform::Label*) {}
void CXSystemFont::DrawString_Bold(std::string_view, const PVRTVec2&, float, const PVRTVec3&,
                                   TextHAlignment, TextVAlignment) {}
void CXSystemFont::DrawString_Bold_NoOutline(std::string_view, const PVRTVec2&, float,
                                             const PVRTVec3&, TextHAlignment, TextVAlignment) {}
platform::Label* CXSystemFont::GetLanguageLabel() const { return nullptr; }
