#include "render/font_manager.h"

#include <algorithm>
#include <string>

#include "app/surface.h"
#include "platform/label.h"
#include "platform/picture.h"
#include "render/render2d.h"
#include "render/render_desc.h"
#include "render/render_font.h"
#include "render/sprite.h"
#include "render/system_font.h"
#include "render/texture_loader.h"

namespace {

struct BitmapFont {
  const char* texture;
  const char* glyphs;  // description that cuts the texture
  float cellWidth;
};
constexpr BitmapFont kBitmapFonts[5] = {
    {"ui_font01", "ui_font01", 38}, {"ui_font02", "ui_font02", 39}, {"ui_font03", "ui_font02", 39},
    {"ui_font04", "ui_font02", 39}, {"ui_font05", "ui_font05", 38},
};
constexpr float kCellHeight = 42;
constexpr int kColumns = 26;

constexpr const char* kLoadingSheets[2] = {"ui_loading01", "ui_loading02"};

constexpr float kPointsPerSize = 0.55f;
constexpr PVRTVec3 kWhite{1, 1, 1};

std::unique_ptr<VXSPRITE> MakeSheet(_MyBitmap* bitmap, const char* description) {
  auto sheet = std::make_unique<VXSPRITE>();
  sheet->pBitmap = bitmap;
  CXTextureLoader::SDF(description, sheet.get());
  return sheet;
}

std::unique_ptr<CXRenderFont> MakeFont(const BitmapFont& kind) {
  auto font = std::make_unique<CXRenderFont>();
  MyBitmapPtr texture(CXTextureLoader::Load(kind.texture, -1));
  font->m_pGlyphSheet = MakeSheet(texture.get(), kind.glyphs);
  font->SetCapital(1, 0);
  font->Initialize(std::move(texture), kind.cellWidth, kCellHeight, kColumns, 0);
  return font;
}

bool HasTexture(const VXSPRITE* sheet) {
  return sheet != nullptr && sheet->pBitmap != nullptr && sheet->pBitmap->pTexture;
}

void DrawFrame(const VXSPRITE& sheet, int motion, int frame, const PVRTVec2& pos) {
  XRenderDESC desc = XRenderDESC::Zero();
  desc.iCurMotion = motion;
  desc.iAniCurFrame = frame;
  CXRender2D::DrawSpriteSDF(&sheet, {pos.x, pos.y, 0}, {0, 0, 0}, {1, 1, 1}, &desc);
}

// The left part of the bar's texture; `share` runs from 0 to 1.
void DrawBar(const VXSPRITE& sheet, float share) {
  const auto width = static_cast<float>(sheet.pBitmap->pTexture->width());
  const auto height = static_cast<float>(sheet.pBitmap->pTexture->height());
  XRenderDESC desc = XRenderDESC::Zero();
  desc.m_pBitmap = sheet.pBitmap;
  CXRender2D::DrawSprite((CXSurface::m_vSize.x - width) / 2, CXSurface::m_vSize.y - 98 - height / 2,
                         width * share, height, 0, 0, width * share, height, &desc);
}

}  // namespace

CXFontManager::CXFontManager() : m_pXSystemFont(std::make_unique<CXSystemFont>()) {
  m_pXSystemFont->Initialize();
  for (size_t i = 0; i < m_pXRenderFont.size(); ++i) m_pXRenderFont[i] = MakeFont(kBitmapFonts[i]);
  OnLoadSprite();
}

CXFontManager::~CXFontManager() {
  m_bKeepLoadingSprite = 0;
  ReleaseSprite();
}

void CXFontManager::DrawString(int font, std::string_view text, const PVRTVec2& pos, float size,
                               const PVRTVec3& colour, TextHAlignment h, TextVAlignment v,
                               const XRenderDESC* desc) {
  const float points = size * kPointsPerSize;
  CXSystemFont& labels = *m_pXSystemFont;
  switch (font) {
    case ID_FONT_REGULAR: return labels.DrawString(text, pos, points, colour, h, v);
    case ID_FONT_BOLD: return labels.DrawString_Bold(text, pos, points, colour, h, v);
    case ID_FONT_BOLD_NO_OUTLINE:
      return labels.DrawString_Bold_NoOutline(text, pos, points, colour, h, v);
    case ID_FONT_REGULAR_NO_OUTLINE:
      return labels.DrawString_NoOutline(text, pos, points, colour, h, v);
    case ID_FONT_SYSTEM: return labels.DrawString(text, pos, points, colour, h, v, GetLabel(font));
    case ID_FONT_SYSTEM_NO_OUTLINE:
      return labels.DrawString_NoOutline(text, pos, points, colour, h, v, GetLabel(font));
    default: break;
  }
  if (font < 0 || font >= static_cast<int>(m_pXRenderFont.size())) return;
  CXRenderFont& glyphs = *m_pXRenderFont[font];
  if (colour != kWhite) glyphs.SetColor(colour);
  glyphs.SetSizePercent(size, size);
  glyphs.DrawString(text, pos.x, pos.y, h, v, desc);
  glyphs.SetSrcGapW(0);
  glyphs.SetSrcGapH(0);
}

void CXFontManager::DrawStringEx(int font, std::string_view text, const PVRTVec2& pos, float size,
                                 const PVRTVec3& colour, TextHAlignment h, TextVAlignment v,
                                 const XRenderDESC* desc, const PVRTVec3& shadow) {
  DrawString(font, text, pos + PVRTVec2{2, 2}, size, shadow, h, v, desc);
  DrawString(font, text, pos, size, colour, h, v, desc);
}

float CXFontManager::GetWidth(int font, std::string_view text, float size) const {
  platform::Label* label = GetLabel(font);
  if (label == nullptr) return 0;
  label->text(text);
  label->size(size * kPointsPerSize);
  return label->extent().x;
}

platform::Label* CXFontManager::GetLabel(int font) const {
  switch (font) {
    case ID_FONT_REGULAR:
    case ID_FONT_REGULAR_NO_OUTLINE: return m_pXSystemFont->GetLanguageLabel();
    case ID_FONT_SYSTEM:
    case ID_FONT_SYSTEM_NO_OUTLINE: return m_pXSystemFont->m_pLabel[2].get();
    case ID_FONT_BOLD:
    case ID_FONT_BOLD_NO_OUTLINE: return m_pXSystemFont->m_pLabel[3].get();
    default: return nullptr;
  }
}

void CXFontManager::OnLoadSprite() {
  for (size_t i = 0; i < m_pVXSpriteLoading.size(); ++i)
    if (!m_pVXSpriteLoading[i])
      m_pVXSpriteLoading[i] =
          MakeSheet(CXTextureLoader::Load(kLoadingSheets[i], -1), kLoadingSheets[i]);
}

void CXFontManager::ReleaseSprite() {
  if (m_bKeepLoadingSprite) {
    m_bKeepLoadingSprite = 0;
    return;
  }
  for (auto& sheet : m_pVXSpriteLoading) {
    if (sheet) CXTextureLoader::FreeMyBitmap(sheet->pBitmap);
    sheet = nullptr;
  }
}

void CXFontManager::DrawLoading() {
  const float w = CXSurface::m_vSize.x;
  const float h = CXSurface::m_vSize.y;
  const VXSPRITE* picture = m_pVXSpriteLoading[0].get();
  if (picture == nullptr) {
    DrawString(ID_FONT_BOLD, "Loading", {w - 50, h - 50}, 40, kWhite, TextHAlignment::right,
               TextVAlignment::center);
    return;
  }
  const CXSprite* bank = CXSprite::GetCurrent();
  if (!HasTexture(picture) || (bank != nullptr && bank->m_pvXSpriteLoading.empty())) return;

  const PVRTVec2 textPos{w / 2, h - 100};
  DrawFrame(*picture, 0, 0, {w / 2, h / 2});
  DrawFrame(*picture, 1, 2, textPos);
  int percent = 0;
  if (bank != nullptr) {
    const int queued = static_cast<int>(bank->m_pvXSpriteLoading.size());
    const int loaded = std::clamp(bank->m_iLoadingIndex, 0, queued);
    const VXSPRITE* bar = m_pVXSpriteLoading[1].get();
    if (!HasTexture(bar)) return;
    DrawBar(*bar, static_cast<float>(loaded) / static_cast<float>(queued));
    percent = loaded * 100 / queued;
  }
  DrawString(ID_FONT_BOLD, "Loading... " + std::to_string(percent) + "%", textPos, 40, kWhite,
             TextHAlignment::center, TextVAlignment::center);
}
