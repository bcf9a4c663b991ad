/*
 * Draws text by picking one of four labels, setting it up from scratch and drawing it at once.
 * Regular text goes through DrawRegular, which applies the language's sizes, and bold text goes
 * straight to Draw. Both store the sizes in m_fFontSize and m_fLineSize first, because Draw reads
 * the font size from there. Initialize has to run before anything is drawn, as the labels are null
 * until then.
 */
#include "render/system_font.h"

#include "app/surface.h"
#include "data/game_params.h"
#include "platform/label.h"
#include "render/colour.h"

namespace {

// The values index both kFontFiles and m_pLabel, so all three must keep the same order.
enum LabelNumber { kLabelRegular, kLabelKorean, kLabelSystem, kLabelBold };

constexpr const char* kFontFiles[4] = {"fonts/LilitaOne-Regular.ttf", "fonts/NanumGothicBold.ttf",
                                       "fonts/", "fonts/LilitaOne-Regular.ttf"};
constexpr float kFirstSize = 45;
constexpr int kOutlineWidth = 2;

// Korean letters are drawn smaller, with more space between the lines.
constexpr float kKoreanSize = 0.92f;
constexpr float kKoreanLine = 1.2f;

int CurrentLanguage() {
  const CXGameUIParams* params = CXSingleton<CXGameUIParams>::GetInstPtr();
  // Without parameters the language is English, so the regular label is chosen.
  return params != nullptr ? params->GetLanguageCode() : LANGUAGE_ENGLISH;
}

LabelNumber LabelOf(int language) {
  switch (language) {
    case LANGUAGE_KOREAN: return kLabelKorean;
    case LANGUAGE_RUSSIAN:
    case LANGUAGE_VIETNAMESE:
    case LANGUAGE_THAI: return kLabelSystem;
    default: return kLabelRegular;
  }
}

// The share of a text's width, or height, that lies left of, or below, its position.
PVRTVec2 Anchor(TextHAlignment h, TextVAlignment v) {
  // Indexed by the enumerators' values. Right gives 1, as the whole width lies left of the
  // position; top gives 1, as the whole height lies below it.
  constexpr float across[] = {0, 0.5f, 1};
  constexpr float up[] = {1, 0.5f, 0};
  return {across[static_cast<int>(h)], up[static_cast<int>(v)]};
}

}  // namespace

CXSystemFont::CXSystemFont() = default;
CXSystemFont::~CXSystemFont() = default;

void CXSystemFont::Initialize() {
  for (size_t i = 0; i < m_pLabel.size(); ++i)
    m_pLabel[i] = std::make_unique<platform::Label>(kFontFiles[i], kFirstSize);
}

platform::Label* CXSystemFont::GetLanguageLabel() const {
  return m_pLabel[LabelOf(CurrentLanguage())].get();
}

void CXSystemFont::DrawString(std::string_view text, const PVRTVec2& pos, float size,
                              const PVRTVec3& colour, TextHAlignment h, TextVAlignment v,
                              platform::Label* label) {
  DrawRegular(text, pos, size, colour, h, v, label, kOutlineWidth);
}

void CXSystemFont::DrawString_NoOutline(std::string_view text, const PVRTVec2& pos, float size,
                                        const PVRTVec3& colour, TextHAlignment h, TextVAlignment v,
                                        platform::Label* label) {
  DrawRegular(text, pos, size, colour, h, v, label, 0);
}

void CXSystemFont::DrawString_Bold(std::string_view text, const PVRTVec2& pos, float size,
                                   const PVRTVec3& colour, TextHAlignment h, TextVAlignment v) {
  // Bold text takes the size as given in every language, without the Korean adjustment.
  m_fFontSize = m_fLineSize = size;
  Draw(*m_pLabel[kLabelBold], text, pos, colour, h, v, kOutlineWidth);
}

void CXSystemFont::DrawString_Bold_NoOutline(std::string_view text, const PVRTVec2& pos, float size,
                                             const PVRTVec3& colour, TextHAlignment h,
                                             TextVAlignment v) {
  m_fFontSize = m_fLineSize = size;
  Draw(*m_pLabel[kLabelBold], text, pos, colour, h, v, 0);
}

void CXSystemFont::DrawRegular(std::string_view text, const PVRTVec2& pos, float size,
                               const PVRTVec3& colour, TextHAlignment h, TextVAlignment v,
                               platform::Label* label, int outline) {
  const bool korean = CurrentLanguage() == LANGUAGE_KOREAN;
  // In Korean a size of 50 gives letters of 46 and lines of 60. The language decides this, not the
  // label, so a label passed in by the caller is scaled too.
  m_fFontSize = korean ? size * kKoreanSize : size;
  m_fLineSize = korean ? size * kKoreanLine : size;
  Draw(label != nullptr ? *label : *GetLanguageLabel(), text, pos, colour, h, v, outline);
}

void CXSystemFont::Draw(platform::Label& label, std::string_view text, const PVRTVec2& pos,
                        const PVRTVec3& colour, TextHAlignment h, TextVAlignment v, int outline) {
  label.size(m_fFontSize);
  // Turns y over within the surface's height: at a height of 640, a y of 100 becomes 540.
  label.position({pos.x, CXSurface::m_vSize.y - pos.y});
  label.colour(ToBytes(PVRTVec4(colour, 1)));
  label.anchor(Anchor(h, v));
  // The cast relies on platform::Align listing its values in the order of TextHAlignment.
  label.align(static_cast<platform::Align>(h));
  label.outline(outline);
  label.text(text);
  label.draw();
}
