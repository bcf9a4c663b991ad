#pragma once

#include <array>
#include <memory>
#include <string_view>

#include "platform/vectors.h"
#include "render/text_alignment.h"

class CXRenderFont;
class CXSystemFont;
struct VXSPRITE;
struct XRenderDESC;

namespace platform {
class Label;
}

// Fonts of `DrawString` that write every language; 0 to 4 are the bitmap fonts.
enum XFontID {
  ID_FONT_REGULAR = -1000,
  ID_FONT_BOLD = -999,
  ID_FONT_BOLD_NO_OUTLINE = -998,
  ID_FONT_REGULAR_NO_OUTLINE = -997,
  ID_FONT_SYSTEM = -996,
  ID_FONT_SYSTEM_NO_OUTLINE = -995,
};

// The one place through which every screen draws text. It lives as long as the app, and also draws
// the loading screen.
class CXFontManager {
 public:
  CXFontManager();
  ~CXFontManager();
  CXFontManager(const CXFontManager&) = delete;
  CXFontManager& operator=(const CXFontManager&) = delete;

  // `size` is a percentage for bitmap fonts, else about twice the size in points.
  void DrawString(int font, std::string_view text, const PVRTVec2& pos, float size,
                  const PVRTVec3& colour, TextHAlignment h, TextVAlignment v,
                  const XRenderDESC* desc = nullptr);
  // With a shadow two units down and right.
  void DrawStringEx(int font, std::string_view text, const PVRTVec2& pos, float size,
                    const PVRTVec3& colour, TextHAlignment h, TextVAlignment v,
                    const XRenderDESC* desc, const PVRTVec3& shadow);
  // How wide `DrawString` writes a text in one of the fonts for every language.
  float GetWidth(int font, std::string_view text, float size) const;
  // The label that draws a font, to switch an effect on around a text; null for bitmap fonts.
  platform::Label* GetLabel(int font) const;

  void OnLoadSprite();
  void ReleaseSprite();
  void DrawLoading();
  void SetLoadingDone() {}

  std::unique_ptr<CXSystemFont> m_pXSystemFont;
  std::array<std::unique_ptr<CXRenderFont>, 5> m_pXRenderFont;
  std::array<std::unique_ptr<VXSPRITE>, 2> m_pVXSpriteLoading;  // each owns its texture
  int m_bSendLoadParams = 0;     // the battle view has sent its start-up request
  int m_bKeepLoadingSprite = 0;  // the next `ReleaseSprite` keeps the sheets
};
