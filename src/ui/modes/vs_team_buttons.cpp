#include "app/mouse.h"
#include "data/file_io.h"
#include "ui/battle/scene.h"
#include "ui/battle/scene_buttons.h"
#include "ui/modes/lobby_painter.h"
#include "ui/modes/vs_controls.h"
#include "ui/widgets/sheet_button.h"

// The team sizes of VS matches as a column of buttons, for a window without the lobby's own. None
// shows it yet.

namespace {

constexpr int kSizes = 3;

XSheetFrame GetButton(int size) {
  return {ui_battle02, 4, 0, {50, 75 + 55 * static_cast<float>(size)}, 0.4f};
}

}  // namespace

void CXGameUIScene::OnMoveUIBattleVSmodeButton() {
  for (int size = 1; size <= kSizes; ++size)
    if (IsClicked(m_pButtons[kPressTeamSize + size - 1], GetButton(size)))
      ChooseTeamSize(*this, size);
}

void CXGameUIScene::OnDrawUIBattleVSmodeButton() {
  constexpr const char* kTexts[kSizes] = {"1:1", "2:2", "3:3"};
  constexpr PVRTVec3 kGrey{0.5f, 0.5f, 0.5f};
  for (int size = 1; size <= kSizes; ++size) {
    const XSheetFrame button = GetButton(size);
    const bool chosen = GetSave<CXFileIOOptionsExt>()->m_iVSTeamSize == size;
    DrawSheetFrame(button);
    XLobbyPainter::Write(ID_FONT_REGULAR, kTexts[size - 1], button.vPos, chosen ? 50 : 45,
                         TextHAlignment::center,
                         chosen && IsTeamSizeOpen(size) ? XLobbyPainter::kWhite : kGrey);
  }
}
