#include "app/mouse.h"
#include "data/messages.h"
#include "render/render2d.h"
#include "ui/battle/scene.h"
#include "ui/battle/scene_buttons.h"
#include "ui/widgets/window_parts.h"

// Lies over a backup window while its request runs. The window goes on asking for its own cross.
void CXGameUIScene::OnDrawGameServerLoading() {
  CXRender2D::DrawRectFull({0, 0, 0, 0.75f});
  DrawSheetButton(m_pButtons[kPressClose], kWindowCross);
  // From its left end on, so that it stands still while the dots run
  CXRender2D::DrawString(ID_FONT_BOLD, GetLoadingText(m_iCurTick), {455, 350}, 60, {1, 1, 1},
                         TextHAlignment::left, TextVAlignment::center);
  DrawCentred(GetAlertText(g_strAlertInApp, 2), {568, 240}, 50);
}
