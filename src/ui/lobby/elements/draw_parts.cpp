#include "ui/lobby/elements/draw_parts.h"

#include <algorithm>
#include <cstdint>

#include "app/mouse.h"
#include "app/surface.h"
#include "app/system_files.h"
#include "data/sheet_ids.h"
#include "render/render2d.h"
#include "ui/battle/scene.h"
#include "ui/lobby/elements/element_draw.h"
#include "ui/lobby/elements/mini_shop.h"
#include "ui/widgets/sheet_button.h"

namespace {

constexpr float kHeldFactor = 1.1f;
constexpr float kLeast = 0.1f;  // an empty clip would clip nothing

float Grown(const XElementDraw& draw) {
  return draw.element.m_pButton[0].m_iPress != 0 ? kHeldFactor : 1;
}

void CutOff(float& from, float& size, float first, float length) {
  const float end = std::min(from + size, first + length);
  from = std::max(from, first);
  size = std::max(end - from, kLeast);
}

}  // namespace

PVRTVec4 GetCardWindow(const XElementDraw& draw, const PVRTVec4& list) {
  const float size = 62 * Grown(draw);
  PVRTVec4 window{draw.vPos.x - size / 2 + 1, draw.vPos.y - size / 2 - 2, size, size};
  CutOff(window.x, window.z, list.x, list.z);
  CutOff(window.y, window.w, list.y, list.w);
  return window;
}

void DrawClippedFace(const XElementDraw& draw, const PVRTVec4& list) {
  DrawClippedPicture(draw, list, CXGameUIScene::GetSheet(draw.element.m_iSpriteSheet));
}

void DrawClippedPicture(const XElementDraw& draw, const PVRTVec4& list, const VXSPRITE* sheet) {
  CXSurface::OnBeginClip(list);
  CXRender2D::DrawSpriteSDF(sheet, draw.vPos, {0, 0, 0}, draw.vScale, &draw.desc);
  CXSurface::OnEndClip({1, 1, 1, 1});
}

void DrawCardCover(const XElementDraw& draw, const PVRTVec4& list, int mode) {
  constexpr int kCover = 22;
  XRenderDESC desc = draw.element.m_XRenderDESC;
  desc.iCurMotion = kCover;
  desc.iAniCurFrame = 0;
  if (mode != 0) desc.m_iRenderMode = mode;
  const float scale = 0.86f * Grown(draw);
  CXSurface::OnBeginClip(list);
  CXRender2D::DrawSpriteSDF(CXGameUIScene::GetSheet(ui_battle20), draw.vPos, {0, 0, 0},
                            {scale, scale, scale}, &desc);
  CXSurface::OnEndClip({1, 1, 1, 1});
}

XRenderDESC Glowing(XRenderDESC desc) {
  constexpr int kAdded = 3;
  desc.m_iRenderMode = kAdded;
  desc.m_fAlpha = 120;  // with 255 the picture would vanish in white
  return desc;
}

void DrawSelectFrame(const PVRTVec3& pos, const PVRTVec3& scale, int mode) {
  constexpr int kFrame = 19;
  XRenderDESC desc;
  desc.iCurMotion = kFrame;
  desc.m_iRenderMode = mode;
  CXRender2D::DrawSpriteSDF(CXGameUIScene::GetSheet(ui_battle02), pos, {0, 0, 0}, scale, &desc);
}

void DrawHand(const PVRTVec2& pos, float angle, float scale, int tick, XRenderDESC desc) {
  constexpr int kHand = 35;
  desc.iCurMotion = kHand;
  desc.iAniCurFrame = GetLoopFrame(ui_battle04, kHand, tick);
  CXRender2D::DrawSpriteSDF(CXGameUIScene::GetSheet(ui_battle04), {pos.x, pos.y, 0}, {0, 0, angle},
                            {scale, scale, 1}, &desc);
}

void DrawHandAtBack(int tick) { DrawHand({46, 42}, kFromRight, 0.62f, tick); }

void DrawPanelText(const std::string& text, const PVRTVec2& pos, float size, const PVRTVec3& colour,
                   TextHAlignment align, int font) {
  CXRender2D::DrawString(font, text, pos, size, colour, align, TextVAlignment::center);
}

void DrawLevelBar(const XLevelBar& bar, int level, int cap) {
  const auto& [pos, badge, numbers] = bar;
  const int highest = std::max(cap - 1, 1);
  const PVRTVec2 size = GetTextureSize(ui_battle09_01);
  DrawSheetFrame({ui_battle09, 1, 0, pos});
  DrawBar(ui_battle09_01, pos - size * 0.5f,
          static_cast<float>(std::clamp(level, 0, highest)) / static_cast<float>(highest));
  const std::string shown = CXSystemFiles::ToString(std::max(level, 0) + 1);
  const PVRTVec2 badgePos{pos.x + badge, pos.y};
  DrawSheetFrame({ui_battle09, 1, 1, badgePos});
  DrawPanelText(shown, badgePos, 40, g_vColorWhite, TextHAlignment::center, ID_FONT_BOLD);
  DrawPanelText(shown + "/" + CXSystemFiles::ToString(highest + 1), {pos.x + numbers, pos.y}, 35,
                g_vColorWhite, TextHAlignment::center, ID_FONT_BOLD);
}

void DrawShip(const XElementDraw& draw, int ship, const PVRTVec3& pos, float scale) {
  const VXSPRITE* sheet = draw.scene.m_pXWindowSprite[kSheetBattleShip];
  XRenderDESC desc;
  desc.iCurMotion = ship + 1;
  desc.iAniCurFrame = GetLoopFrame(sheet, desc.iCurMotion, draw.element.m_iCurTick);
  CXRender2D::DrawSpriteSDF(sheet, pos, {0, 0, 0}, {scale, scale, scale}, &desc);
}

void DrawItemHead(const XSheetFrame& picture, int font, const std::string& name, const char* kind) {
  constexpr int kLongName = 16;
  DrawSheetFrame({ui_battle02, 3, 0, picture.vPos, 0.6f});
  DrawSheetFrame(picture);
  const float size = CXSystemFiles::GetConvertStringLength(name) >= kLongName ? 45 * 0.8f : 45;
  DrawPanelText(name, {820, 165}, size, g_vColorWhite, TextHAlignment::left, font);
  DrawPanelText(kind, {820, 140}, 30, colour(6, 152, 230), TextHAlignment::left,
                ID_FONT_BOLD_NO_OUTLINE);
}

void DrawStatRow(const XStatRow& row) {
  const float x = row.vPos.x, y = row.vPos.y;
  DrawSheetFrame({ui_battle09, 3, row.iPlate, row.vPos, 0.8f});
  DrawSheetFrame({ui_battle09, 4, row.iIcon, {x - 73, y}, 0.8f});
  if (row.iMark != 0)
    DrawPanelText(CXSystemFiles::ToString(row.iMark), {x - 61, y + 12}, 24, row.vColour,
                  TextHAlignment::left, ID_FONT_BOLD_NO_OUTLINE);
  const float size = row.strValue.size() >= 10 ? 38 * 0.9f : 38;
  DrawPanelText(row.strValue, {x - 35, y + 9}, size, row.vColour, TextHAlignment::left, row.iFont);
  DrawPanelText(row.strCaption, {x - 35, y - 10}, row.fCaptionSize, kPanelBlue);
}

std::string GetStatText(float value) {
  constexpr float kMost = 1e15f;  // damaged saves know no limit
  const float shown = value > 0 ? std::min(value + 0.001f, kMost) : 0;
  return CXSystemFiles::GetMKFont(static_cast<std::uint64_t>(shown));
}
