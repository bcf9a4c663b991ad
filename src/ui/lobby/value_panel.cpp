#include "ui/lobby/value_panel.h"

#include "app/engine.h"
#include "app/mouse.h"
#include "app/music.h"
#include "app/system_files.h"
#include "app/systems.h"
#include "app/view_entry.h"
#include "render/render2d.h"
#include "ui/battle/scene.h"
#include "ui/lobby/elements/draw_parts.h"
#include "ui/lobby/upgrade_screen.h"
#include "ui/widgets/window_parts.h"

void DrawValuePanel(const XValuePanel& panel) {
  constexpr PVRTVec2 kPicture{300, 180};
  DrawSheetFrame({ui_battle06, 30, 3, {568, 280}, 1});
  DrawSheetFrame({ui_battle02, 3, panel.iPlate, kPicture, 0.7f});
  XSheetFrame picture{ui_battle09, 4, panel.iIcon, kPicture, 1.4f};
  if (panel.picture.iSheet != 0) picture = panel.picture;
  picture.vPos = kPicture;
  DrawSheetFrame(picture);
  DrawSheetFrame({ui_battle09, 4, panel.iIcon, {440, 280}, 0.85f});
  if (panel.bHasLevel) DrawSheetFrame({ui_battle06, 30, 2, {326, 204}, 1});
}

void DrawValueTitle(const std::string& title, const std::string& value) {
  DrawPanelText(title, {365, 190}, 50, g_vColorWhite, TextHAlignment::left, ID_FONT_REGULAR);
  DrawPanelText(value, {470, 254}, 30, kPanelBlue);
}

void DrawValueNote(const std::string& note, float y, TextVAlignment align) {
  constexpr PVRTVec3 kRed = colour(255, 104, 116);
  CXRender2D::DrawString(ID_FONT_REGULAR_NO_OUTLINE, note, {365, y}, FitLine(note, 30), kRed,
                         TextHAlignment::left, align);
}

float FitLine(const std::string& line, float size) {
  constexpr int kLong = 31;
  return CXSystemFiles::GetConvertStringLength(line) >= kLong ? size * 0.9f : size;
}

bool IsUnitPanelShown(const CXGameUIScene& scene, int open) {
  return GetView()->IsNextView() == 0 && open != 0 && scene.m_pMiniShopSelect != nullptr;
}

bool MoveUnitPanel(CXGameUIScene& scene, int& open) {
  if (!IsUnitPanelShown(scene, open)) return false;
  if (!IsWindowClosed(scene, kPanelBackButton)) return true;
  open = 0;
  GetMouse()->Release();
  CXMusic::OnPlayWave(kWaveBack);
  return false;
}
