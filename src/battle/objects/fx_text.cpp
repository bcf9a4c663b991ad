#include <algorithm>
#include <string>

#include "app/system_basic.h"
#include "app/system_files.h"
#include "battle/objects/fx.h"
#include "data/object_names.h"
#include "render/font_manager.h"
#include "render/render2d.h"
#include "render/render_font.h"

namespace {

constexpr int kCountFont = 4;
constexpr float kCountDepth = 599.7f;
constexpr int kBombTicks = 150;

XRenderDESC AtDepth(float z) {
  XRenderDESC desc;
  desc.m_fAlpha = 0;
  desc.m_bProjection = 1;
  desc.m_fProjectionZ = z;
  return desc;
}

void SetGlyphGap(int font, int gap) {
  const CXFontManager* fonts = GetFontManager();
  if (!fonts || font < 0 || font >= static_cast<int>(fonts->m_pXRenderFont.size())) return;
  if (fonts->m_pXRenderFont[font]) fonts->m_pXRenderFont[font]->SetSrcGapW(gap);
}

void DrawCentred(int font, const std::string& text, const PVRTVec2& pos, float z, float size,
                 const PVRTVec3& colour, int gap = 0) {
  const XRenderDESC desc = AtDepth(z);
  SetGlyphGap(font, gap);
  CXRender2D::DrawString(font, text, pos, size, colour, TextHAlignment::center,
                         TextVAlignment::center, &desc);
}

std::string WithCommas(float value) {
  return CXSystemFiles::GetComma(static_cast<uint64_t>(std::max(value, 0.0f)));
}

}  // namespace

// The fixed texts. True: nothing else is to be drawn.
bool CXFx::OnRenderCount() {
  const CXPlayer* owner = m_ppTarget[ID_TARGET_LINK];
  const auto draw = [this](const std::string& text, float size, int gap = 0) {
    DrawCentred(kCountFont, text, {m_vTransform.x, m_vTransform.y}, kCountDepth, size, {1, 1, 1},
                gap);
  };
  switch (GetNameID()) {
    case objectName("Fx-ID_CREATE_FX_BOMB_COUNT"):
      if (!owner) return false;
      if (owner->m_iBombCount > 0) {
        draw(WithCommas(static_cast<float>((kBombTicks - owner->m_iBombCount) / 30 + 1)), 100);
      }
      return true;
    case objectName("Fx-ID_CREATE_FX_FONT_DEAD"):
      draw("DEAD", 55);
      if (m_iCurTick >= 11) OnSendMessage(kMessageRelease, nullptr);
      return true;
    case objectName("Fx-ID_CREATE_FX_FONT_HEAD_SHOT"): draw("HEAD SHOT", 50, 3); return true;
    case objectName("Fx-ID_CREATE_FX_FONT_TESTLV"):
      if (!owner) return false;
      draw("L/A/H: \n" + WithCommas(owner->m_fLV + 1) + "/" + WithCommas(owner->m_fAP) + "/" +
               WithCommas(owner->m_fHP),
           45);
      return true;
    default: return false;
  }
}

// Free texts: damage numbers and the like.
bool CXFx::OnRenderFont() {
  if (m_iFontType != 0) OnMoveFont();  // labels, too, which are pictures
  if (m_strFont.empty()) return false;
  const PVRTVec2 pos = {m_vTransform.x, m_vTransform.y};
  DrawCentred(m_iFontID, m_strFont, pos, m_vTransform.z, m_fFontSize, m_vFontColor);
  if (!m_strFontTitle.empty()) {
    DrawCentred(m_iFontID, m_strFontTitle, {pos.x, pos.y - m_fFontSizeBase * 0.6f - 25},
                m_vTransform.z, m_fFontSize * 0.6f, m_vFontColor);
  }
  return true;
}

void CXFx::OnMoveFont() {
  const int tick = m_iCurTick;
  float step = 4;
  float sign = 1;
  if (m_iFontType == 1) {  // pops, trembles and flies up
    step = tick < 12 ? 8 : 0.7f;
    if (tick == 12 || tick == 13 || tick == 16 || tick == 17) sign = -1;
    if (tick >= 18) {
      m_fJumpUp = m_fJumpDown = 0;
      m_vDelta = {0, -10, 0};
    }
  } else {
    m_vDelta.y = tick < 20 ? -10 : -2;
  }
  const float size = m_fFontSize + static_cast<float>(tick) * step * sign;
  m_fFontSize = std::max(std::min(size, m_fFontSizeBase * 1.6f), m_fFontSizeBase);
  const float scale = m_fFontSize * 0.01f;
  m_vScale = {scale, scale, scale};
}
