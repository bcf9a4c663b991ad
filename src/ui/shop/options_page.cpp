#include "app/mouse.h"
#include "app/music.h"
#include "app/systems.h"
#include "data/constants.h"
#include "data/file_io.h"
#include "data/game_params.h"
#include "net/support_mail.h"
#include "render/render2d.h"
#include "ui/lobby/elements/draw_parts.h"
#include "ui/shop/shop.h"
#include "ui/shop/shop_buttons.h"
#include "ui/widgets/sheet_button.h"

// Switches, the player's code and a letter to the support: open while m_iOptionOpen is set.

namespace {

XSheetFrame SwitchFrame(int sheet, int place, int frame) {
  return {sheet, place + 1, frame, {366 + 135 * static_cast<float>(place), 270}};
}

int* GetSwitch(int place) {
  CXFileIOOptions& options = *GetSave<CXFileIOOptions>();
  int* switches[] = {&options.m_iMusic, &options.m_iSound, &options.m_iTutorialSwitch};
  return switches[place];
}
constexpr int kSwitches = 3;

void PressSwitch(int& on) {
  on = on == 0;
  CXMusic::InitVolume();
  StoreSave<CXFileIOOptions>();
  GetMouse()->Release();
  CXMusic::OnPlayWave(kWaveSelect);
}

XSheetFrame CloseFrame(int sheet) { return {sheet, 5, 0, {780, 455}}; }
XSheetFrame MailFrame(int sheet) { return {sheet, 5, 0, {665, 455}}; }

// The subject tells how far the player has come: tens of stages, and the stage within.
void WriteToSupport() {
  const int cleared = GetSave<CXFileIOGame>()->m_iStageProgress[Params().m_iCurrentSeason];
  OpenSupportMail("Tarvolin_GamePack_" + std::to_string(cleared / 10 + 1) + "-" +
                      std::to_string(cleared % 10 + 1) + "_v1.1.0",
                  GetSave<CXFileIODeviceID>()->m_szGameID);
}

}  // namespace

void CXGameUIShop::OnMoveOption() {
  for (int place = 0; place < kSwitches; ++place) {
    if (!IsReleased(SwitchFrame(m_iSpriteIDOption, place, 0))) continue;
    PressSwitch(*GetSwitch(place));
    break;
  }
  if (IsClicked(m_pXButton[kShopOptionsClose], CloseFrame(m_iSpriteIDOption))) {
    CXMusic::OnPlayWave(kWaveSelect);
    m_iOptionOpen = 0;
  }
  if (Params().m_iDeviceListed != 0 &&
      IsClicked(m_pXButton[kShopOptionsMail], MailFrame(m_iSpriteIDOption))) {
    CXMusic::OnPlayWave(kWaveSelect);
    WriteToSupport();
  }
}

void CXGameUIShop::OnDrawOption() {
  CXRender2D::DrawRectFull({0, 0, 0, 0.5f});
  DrawSheetFrame({m_iSpriteIDOption, 0, 0, {568, 320}});
  for (int place = 0; place < kSwitches; ++place)
    DrawSheetFrame(SwitchFrame(m_iSpriteIDOption, place, *GetSwitch(place) == 0));
  XSheetFrame close = CloseFrame(m_iSpriteIDOption);
  close.iFrame = m_pXButton[kShopOptionsClose].m_iPress != 0;
  DrawSheetFrame(close);
  if (Params().m_iDeviceListed != 0) DrawSheetFrame(MailFrame(m_iSpriteIDOption));
  DrawPanelText(GetSave<CXFileIODeviceID>()->m_szGameID, {568, 401}, 35, g_vColorWhite,
                TextHAlignment::center, ID_FONT_REGULAR);
}
