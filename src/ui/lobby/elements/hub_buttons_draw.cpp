#include <algorithm>
#include <iterator>

#include "app/system_basic.h"
#include "data/file_io.h"
#include "render/font_manager.h"
#include "render/render2d.h"
#include "ui/battle/scene.h"
#include "ui/lobby/elements/draw_blocks.h"
#include "ui/lobby/elements/element_catalogue.h"
#include "ui/lobby/elements/element_draw.h"
#include "ui/lobby/elements/mini_shop.h"

namespace {

// The buttons of the pause, which stay hidden without one.
struct PauseButton {
  int id;
  int textTable, textLine;
  PVRTVec3 colour;
};
constexpr PVRTVec3 kBlue{118 / 255.0f, 199 / 255.0f, 1};
constexpr PauseButton kPauseButtons[] = {
    {kRetryButton, 1, 40, {233 / 255.0f, 206 / 255.0f, 204 / 255.0f}},
    {kResumeButton, 1, 41, kBlue},
    {kPlayTypeButton, 10, 5, kBlue},  // a line for each type
};

const PauseButton* FindPauseButton(int id) {
  const auto row = std::find_if(std::begin(kPauseButtons), std::end(kPauseButtons),
                                [id](const PauseButton& button) { return button.id == id; });
  return row != std::end(kPauseButtons) ? row : nullptr;
}

bool IsOfPause(int id) {
  return id == kRetryButton || id == kResumeButton || id == kPlayTypeButton ||
         id == kEventPackButton;
}

void DrawPauseText(const XElementDraw& draw, const PauseButton& button) {
  const int id = draw.element.m_iID;
  const int type = id == kPlayTypeButton ? GetSave<CXFileIOOptionsExt>()->m_iPlayType : 0;
  CXRender2D::DrawString(ID_FONT_REGULAR_NO_OUTLINE,
                         GameText(button.textTable, button.textLine + type),
                         {draw.vPos.x, draw.vPos.y + 62}, 33, button.colour, TextHAlignment::center,
                         TextVAlignment::center);
}

}  // namespace

bool DrawHubButton(XElementDraw& draw) {
  const int id = draw.element.m_iID;
  if (IsOfPause(id) != (draw.scene.m_bPause != 0) || draw.scene.m_iGameServerGiftAutoClose != 0)
    return true;
  CXRender2D::DrawSpriteSDF(CXGameUIScene::GetSheet(draw.element.m_iSpriteSheet), draw.vPos,
                            {0, 0, 0}, draw.vScale, &draw.desc);
  if (const PauseButton* button = FindPauseButton(id)) DrawPauseText(draw, *button);
  return true;
}
