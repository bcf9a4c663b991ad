#pragma once

#include <memory>
#include <string_view>

#include "platform/vectors.h"
#include "render/text_alignment.h"
#include "render/texture_loader.h"

struct XRenderDESC;

// Draws text and numbers from a sheet of glyphs. It knows ASCII letters, digits and twelve
// punctuation marks. "|" breaks a line; "^" begins a colour code: "^1.00.50.0" is orange.
class CXRenderFont {
 public:
  CXRenderFont() = default;
  ~CXRenderFont();
  CXRenderFont(const CXRenderFont&) = delete;
  CXRenderFont& operator=(const CXRenderFont&) = delete;

  // The glyph sheet comes afterwards; without one the texture is a grid of cells.
  void Initialize(MyBitmapPtr bitmap, float w, float h, int columns, float top);

  void SetColor(const PVRTVec3& colour);
  void SetAlpha(int mode) { m_iRenderMode = mode; }
  void SetSizePercent(float w, float h);
  void SetSrcGapW(int gap) { m_fSrcGapW = static_cast<float>(gap); }
  void SetSrcGapH(int gap) { m_fSrcGapH = static_cast<float>(gap); }
  void SetCapital(int capital, int lowerOffset);

  void PutFont(int glyph, float x, float y);
  // The number ends at x.
  void PutNumber(int n, float x, float y);
  void PutString(std::string_view text, float x, float y, float z, TextHAlignment h,
                 TextVAlignment v);
  // Draws with the descriptor's mode, alpha and depth, then goes back to the plain settings.
  void DrawString(std::string_view text, float x, float y, TextHAlignment h, TextVAlignment v,
                  const XRenderDESC* desc);

  float m_fSrcGapW = 0;  // extra space between glyphs and between lines, in glyph pixels
  float m_fSrcGapH = 5;
  float m_fFontW = 0;  // size of a glyph's cell
  float m_fFontH = 0;
  float m_fSrcTop = 0;  // first row of the grid
  int m_iColumns = 0;
  float m_fDepth = 0;      // not 0: projected
  int m_bCapital = 0;      // capitals, digits and punctuation lie 26 glyphs further on
  int m_bLowerOffset = 1;  // g, p, q and y hang lower
  float m_fSizePercentW = 100;
  float m_fSizePercentH = 100;
  int m_iRenderMode = 0;
  float m_fAlpha = 1;
  PVRTVec3 m_vColor{1, 1, 1};  // used with a render mode
  MyBitmapPtr m_pBitmap;
  std::unique_ptr<VXSPRITE> m_pGlyphSheet;
};

// Sizes by percentages; 0 leaves a size as it is.
void GetSizePercent(float* w, float* h, float percentW, float percentH);
