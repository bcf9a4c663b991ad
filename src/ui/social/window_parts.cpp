#include "ui/social/window_parts.h"

#include "app/engine.h"
#include "app/mouse.h"
#include "render/render2d.h"
#include "ui/battle/scene.h"

bool IsWindowClosed(CXGameUIScene& scene, const XSheetFrame& cross) {
  return IsClickedOrBack(scene.m_pButtons[kWindowClose], cross);
}

void DrawCentred(const std::string& text, const PVRTVec2& pos, float size, int font,
                 const PVRTVec3& tint) {
  CXRender2D::DrawString(font, text, pos, size, tint, TextHAlignment::center,
                         TextVAlignment::center);
}

std::string GetLoadingText(int tick) {
  constexpr int kFrames = 20, kMostDots = 3;
  return "Now Loading" + std::string(1 + tick / kFrames % kMostDots, '.');
}
