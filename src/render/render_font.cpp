#include "render/render_font.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <string_view>

#include "platform/log.h"
#include "render/render2d.h"
#include "render/render_desc.h"

namespace {

// Glyphs of the sheet: small letters, then capitals or, in fonts with both, 26 further on.
constexpr int kFirstDigit = 26;
constexpr std::string_view kPunctuation = ".,!\"?-:/+$%&";  // glyphs after the digits
constexpr int kFirstPunctuation = kFirstDigit + 10;

constexpr std::string_view kNarrow = " !,.:";
constexpr std::string_view kHanging = "gpqy";
constexpr float kHang = 4;

constexpr char kColourMark = '^';
constexpr size_t kColourCodeLength = 9;  // "1.00.50.0"
constexpr int kModeColour = 2;

bool IsIn(std::string_view set, char c) { return set.find(c) != std::string_view::npos; }
bool IsSmall(char c) { return c >= 'a' && c <= 'z'; }
bool IsCapital(char c) { return c >= 'A' && c <= 'Z'; }
bool IsDigit(char c) { return c >= '0' && c <= '9'; }

// The glyph of a character, -1 for none. `second` is where the second half of the set begins.
int GlyphOf(char c, int second) {
  if (IsSmall(c)) return c - 'a';
  if (IsCapital(c)) return second + c - 'A';
  if (IsDigit(c)) return second + kFirstDigit + c - '0';
  const size_t mark = kPunctuation.find(c);
  if (mark == std::string_view::npos) return -1;
  return second + kFirstPunctuation + static_cast<int>(mark);
}

// How far a character moves the pen, in advances.
float Width(char c) {
  if (IsIn(kNarrow, c)) return 0.5f;
  return IsSmall(c) || c == 'I' ? 0.65f : 1.0f;
}

// Reads the two digits of a colour, in tenths.
float Tenths(char high, char low) {
  const auto digit = [](char c) { return IsDigit(c) ? c - '0' : 0; };
  return static_cast<float>(digit(high) * 10 + digit(low)) * 0.1f;
}

PVRTVec3 ReadColour(std::string_view code) {
  return {Tenths(code[0], code[2]), Tenths(code[3], code[5]), Tenths(code[6], code[8])};
}

// By which part of its width, or height, an alignment moves a text.
float Share(TextHAlignment h) {
  return h == TextHAlignment::left ? 0.0f : h == TextHAlignment::center ? 0.5f : 1.0f;
}
float Share(TextVAlignment v) {
  return v == TextVAlignment::bottom ? 0.0f : v == TextVAlignment::center ? 0.5f : 1.0f;
}

}  // namespace

void GetSizePercent(float* w, float* h, float percentW, float percentH) {
  if (percentW != 0) *w *= percentW / 100;
  if (percentH != 0) *h *= percentH / 100;
}

CXRenderFont::~CXRenderFont() { platform::log("Destructor: ~MyFont() \n"); }

void CXRenderFont::Initialize(MyBitmapPtr bitmap, float w, float h, int columns, float top) {
  m_pBitmap = std::move(bitmap);
  m_fFontW = w;
  m_fFontH = h;
  m_iColumns = columns;
  m_fSrcTop = top;
  SetSizePercent(100, 100);
}

void CXRenderFont::SetColor(const PVRTVec3& colour) {
  m_vColor = colour;
  m_iRenderMode = kModeColour;
}

void CXRenderFont::SetSizePercent(float w, float h) {
  m_fSizePercentW = w;
  m_fSizePercentH = h;
}

void CXRenderFont::SetCapital(int capital, int lowerOffset) {
  m_bCapital = capital;
  m_bLowerOffset = lowerOffset;
}

void CXRenderFont::PutFont(int glyph, float x, float y) {
  if (!m_pBitmap) return;
  XRenderDESC desc = XRenderDESC::Zero();
  if (m_pGlyphSheet) {
    desc.iCurMotion = glyph;
    desc.m_bProjection = m_fDepth != 0;
    desc.m_fProjectionZ = m_fDepth;
    if (m_iRenderMode != 0) {
      desc.m_iRenderMode = m_iRenderMode;
      desc.m_vColor = PVRTVec4(m_vColor, m_fAlpha);
    }
    CXRender2D::DrawSpriteSDF(m_pGlyphSheet.get(), {x, y, m_fDepth}, {0, 0, 0},
                              {m_fSizePercentW / 100, m_fSizePercentH / 100, 0}, &desc);
    return;
  }
  const int column = m_iColumns != 0 ? glyph % m_iColumns : glyph;
  const int row = m_iColumns != 0 ? glyph / m_iColumns : 0;
  float w = m_fFontW;
  float h = m_fFontH;
  GetSizePercent(&w, &h, m_fSizePercentW, m_fSizePercentH);
  desc.m_pBitmap = m_pBitmap.get();
  desc.m_vTexelMargin[0] = 0.5f;
  desc.m_vTexelMargin[1] = 0.4f;
  CXRender2D::DrawSprite(x, y, w, h, static_cast<float>(column) * m_fFontW,
                         static_cast<float>(row) * m_fFontH + m_fSrcTop, m_fFontW, m_fFontH, &desc);
}

void CXRenderFont::PutNumber(int n, float x, float y) {
  do {
    PutFont(kFirstDigit + n % 10, x, y);
    x -= m_fFontW;
    n /= 10;
  } while (n > 0);
}

void CXRenderFont::PutString(std::string_view text, float x, float y, float, TextHAlignment h,
                             TextVAlignment v) {
  if (text.empty()) return;
  float fontW = m_fFontW;
  float fontH = m_fFontH;
  GetSizePercent(&fontW, &fontH, m_fSizePercentW, m_fSizePercentH);
  const float advance = fontW + m_fSrcGapW * m_fSizePercentW / 100;
  const float line = fontH + m_fSrcGapH * m_fSizePercentH / 100;

  float start = x;
  if (h != TextHAlignment::left) {
    const auto thin =
        std::count_if(text.begin(), text.end(), [](char c) { return IsIn(kNarrow, c); });
    start -= static_cast<float>(text.size() - 1) * advance * Share(h);
    start += static_cast<float>(thin) * advance / 2;
  }
  PVRTVec2 pen{start, y + fontH * Share(v)};
  const int second = m_bCapital ? 26 : 0;
  for (size_t i = 0; i < text.size(); ++i) {
    const char c = text[i];
    if (c == kColourMark) {
      const std::string_view code = text.substr(i + 1, kColourCodeLength);
      if (code.size() < kColourCodeLength) return;  // cut short: the rest is no text
      SetColor(ReadColour(code));
      i += kColourCodeLength;
      continue;
    }
    if (c == '\n' || c == '|') {
      pen = {start, pen.y + line};
      continue;
    }
    if (c == 'I') pen.x -= 0.1625f * advance;
    const bool hangs = m_bLowerOffset && IsIn(kHanging, c);
    const int glyph = GlyphOf(c, second);
    if (glyph >= 0) PutFont(glyph, pen.x, hangs ? pen.y + kHang : pen.y);
    pen.x += Width(c) * advance;
  }
}

void CXRenderFont::DrawString(std::string_view text, float x, float y, TextHAlignment h,
                              TextVAlignment v, const XRenderDESC* desc) {
  if (desc != nullptr) {
    if (desc->m_iRenderMode != 0) m_iRenderMode = desc->m_iRenderMode;
    if (desc->m_vColor.a != 0) m_fAlpha = desc->m_vColor.a;
    m_fDepth = desc->m_fProjectionZ;
  }
  PutString(text, x, y, 0, h, v);
  SetSizePercent(100, 100);
  m_fSrcGapW = 10;
  m_fSrcGapH = 10;
  m_iRenderMode = 0;
  m_fDepth = 0;
  m_fAlpha = 1;
}
