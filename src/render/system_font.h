#pragma once

#include <array>
#include <memory>
#include <string_view>

#include "platform/vectors.h"
#include "render/text_alignment.h"

namespace platform {
class Label;
}

// Draws text in every language of the game with four labels that are set anew for each text.
class CXSystemFont {
 public:
  CXSystemFont();
  ~CXSystemFont();

  void Initialize();

  // With an outline, then without. `label` replaces the label of the language.
  void DrawString(std::string_view text, const PVRTVec2& pos, float size, const PVRTVec3& colour,
                  TextHAlignment h, TextVAlignment v, platform::Label* label = nullptr);
  void DrawString_NoOutline(std::string_view text, const PVRTVec2& pos, float size,
                            const PVRTVec3& colour, TextHAlignment h, TextVAlignment v,
                            platform::Label* label = nullptr);
  void DrawString_Bold(std::string_view text, const PVRTVec2& pos, float size,
                       const PVRTVec3& colour, TextHAlignment h, TextVAlignment v);
  void DrawString_Bold_NoOutline(std::string_view text, const PVRTVec2& pos, float size,
                                 const PVRTVec3& colour, TextHAlignment h, TextVAlignment v);

  // The label of regular text in the current language.
  platform::Label* GetLanguageLabel() const;

  // Regular text, Korean, alphabets that the game's own fonts lack, bold text.
  std::array<std::unique_ptr<platform::Label>, 4> m_pLabel;
  float m_fFontSize = 0;  // of the last text
  float m_fLineSize = 0;  // screens set lines apart by it

 private:
  void DrawRegular(std::string_view text, const PVRTVec2& pos, float size, const PVRTVec3& colour,
                   TextHAlignment h, TextVAlignment v, platform::Label* label, int outline);
  void Draw(platform::Label& label, std::string_view text, const PVRTVec2& pos,
            const PVRTVec3& colour, TextHAlignment h, TextVAlignment v, int outline);
};
