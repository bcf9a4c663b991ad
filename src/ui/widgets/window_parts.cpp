#include "ui/widgets/window_parts.h"

#include "app/game_in_buy.h"
#include "app/mouse.h"
#include "app/system_basic.h"
#include "data/messages.h"
#include "render/render2d.h"
#include "ui/battle/scene.h"
#include "ui/battle/scene_buttons.h"
#include "ui/widgets/sheet_button.h"

bool IsWindowClosed(CXGameUIScene& scene, const XSheetFrame& cross) {
  return IsClickedOrBack(scene.m_pButtons[kPressClose], cross);
}

void DrawCentred(const std::string& text, const PVRTVec2& pos, float size, int font,
                 const PVRTVec3& tint) {
  CXRender2D::DrawString(font, text, pos, size, tint, TextHAlignment::center,
                         TextVAlignment::center);
}

float FitText(int font, const std::string& text, float size, float room) {
  const float width = GetFontManager()->GetWidth(font, text, size);
  return width > room ? size * room / width : size;
}

bool WarnIfOffline() {
  if (CXGameInBuy::GetInstPtr()->IsConnectedNetwork() != 0) return false;
  TellOffline();
  return true;
}

void TellOffline() {
  CXGameInBuy::GetInstPtr()->DrawTextToast(GetAlertText(g_strAlertInternet, 1));
}

std::string GetLoadingText(int tick) {
  constexpr int kFrames = 20, kMostDots = 3;
  return "Now Loading" + std::string(1 + tick / kFrames % kMostDots, '.');
}
