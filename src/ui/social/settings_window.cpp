#include <iterator>
#include <memory>
#include <string>

#include "app/edit_boxes.h"
#include "app/engine.h"
#include "app/game_in_buy.h"
#include "app/mouse.h"
#include "app/music.h"
#include "app/system_basic.h"
#include "app/system_files.h"
#include "app/systems.h"
#include "app/view_entry.h"
#include "data/constants.h"
#include "data/file_io.h"
#include "data/game_gift.h"
#include "data/game_params.h"
#include "data/messages.h"
#include "data/save_together.h"
#include "net/open_url.h"
#include "net/requests.h"
#include "net/server_update.h"
#include "net/support_mail.h"
#include "render/render2d.h"
#include "ui/battle/battle_ui.h"
#include "ui/battle/scene.h"
#include "ui/battle/scene_buttons.h"
#include "ui/lobby/elements/hub_buttons.h"
#include "ui/modes/reward_parts.h"
#include "ui/widgets/popup.h"
#include "ui/widgets/window_parts.h"

namespace {

constexpr const char* kLanguages[] = {
    "English", "한국어",  "Pусский",  "Português", "Tiếng Việt",
    "ภาษาไทย", "Español", "Deutsche", "Français",
};
static_assert(std::size(kLanguages) == LANGUAGE_COUNT);
constexpr int kPageLink = 4;

// Controls besides the grid
constexpr XSheetFrame kPanel{ui_battle06, 21, 0, {568, 320}, 1, 1.1f};
constexpr XSheetFrame kLanguageBox{ui_popup01, 6, 3, {568, 150}, 0.5f, 0.6f};
constexpr XSheetFrame kCodeField{ui_battle04, 6, 1, {568, 459}, 0.6f};
struct XArrow {
  int iButton, iMotion, iStep;
  float x;
};
constexpr XArrow kArrows[] = {{kPressLanguageLeft, 43, -1, 448}, {kPressLanguageRight, 44, 1, 688}};

std::string GetCode() { return GetSave<CXFileIODeviceID>()->m_szGameID; }
bool IsConsentAsked() { return CXGameInBuy::GetInstPtr()->GetGDPRMessage() != 0; }

// --- What the buttons of the grid do ---

void Switch(int& option) {
  option = (option + 1) % 2;
  CXMusic::InitVolume();
  StoreSave<CXFileIOOptions>();
  CXMusic::OnPlayWave(kWaveSelect);
}
void SwitchMusic(CXGameUIScene&) { Switch(GetSave<CXFileIOOptions>()->m_iMusic); }
void SwitchSound(CXGameUIScene&) { Switch(GetSave<CXFileIOOptions>()->m_iSound); }

void Write(CXGameUIScene&) {
  constexpr int kLongToast = 550;
  if (Params().m_iDeviceListed == 0 || !MailPlayerCode()) return;
  GetBattleUI()->AddToast(GetAlertText(g_strAlertMail, 0)).m_iTickMax = kLongToast;
}

void OpenCalendar(CXGameUIScene& scene) {
  if (Options().m_iDailyBonusDays == 0)
    GetBattleUI()->AddNotice(g_strAlertDailyBonus).SetVisibleTick();
  else
    scene.m_iGameEventDaily = 1;
}

void ChangeNation(CXGameUIScene& scene) {
  if (scene.m_iBattleTick != 0) {
    GetBattleUI()->AddToast(GameText(kTextRefusals, 1));
    return;
  }
  scene.m_iNationChange = 1;
  CXMusic::OnPlayWave(kWaveSelect);
}

// The first visit is paid.
void OpenPage(CXGameUIScene&) {
  Params().m_pXGameUINetWork->SetOpenUrl(kPageLink);
  if (Options().m_iPageLinkReward != 0) return;
  const XSaveTogether together;
  Options().m_iPageLinkReward = 1;
  StoreSave<CXFileIOOptionsExt>();
  CreditReward(GIFT_GOLD, kPageReward);
  StoreSave<CXFileIOGameExt>();
  GetBattleUI()->AddNotice(g_strAlertCompleted).SetVisibleTick();
  SendNow(kPostCopy);
}

void OpenUpload(CXGameUIScene& scene) { scene.m_iGameServerUpload = 1; }

void OpenDownload(CXGameUIScene& scene) {
  constexpr int kCodeBox = 5;
  scene.m_iGameServerDownload = 1;
  auto box = CEditBoxLoad::create();
  box->Initialize();
  box->visible = false;
  CXEngine::GetInstPtr()->m_pLayer->add(std::move(box), 0, kCodeBox);
}

void AskForConsent(CXGameUIScene&) {
  CXMusic::OnPlayWave(kWaveSelect);
  CXGameInBuy::GetInstPtr()->OnReloadUmpFormUpdate();
}

struct XOption {
  int iButton;
  XSheetFrame frame;
  void (*pPress)(CXGameUIScene&);
  int CXFileIOOptions::*pSwitch = nullptr;  // drawn grey while it is 0
};
constexpr XOption kOptions[] = {
    {kPressMusic, {ui_battle20, 2, 0, {418, 245}}, SwitchMusic, &CXFileIOOptions::m_iMusic},
    {kPressSound, {ui_battle20, 3, 0, {518, 245}}, SwitchSound, &CXFileIOOptions::m_iSound},
    {kPressWrite, {ui_battle20, 37, 0, {618, 245}}, Write},
    {kPressCalendar, {ui_battle20, 56, 0, {718, 245}}, OpenCalendar},
    {kPressNation, {ui_battle20, 74, 0, {418, 350}}, ChangeNation},
    {kPressPage, {ui_battle20, 45, 0, {518, 350}}, OpenPage},
    {kPressUpload, {ui_battle20, 60, 0, {618, 350}}, OpenUpload},
    {kPressDownload, {ui_battle20, 61, 0, {718, 350}}, OpenDownload},
};
constexpr XOption kConsent{kPressConsent, {ui_battle20, 74, 0, {818, 350}}, AskForConsent};

// --- The rest of the window ---

void TellOfBackups() {
  if (Options().m_iSettingsNotice != 0) return;
  GetBattleUI()->AddNotice(GameText(kTextReports, 1), 1);
  ++Options().m_iSettingsNotice;
  StoreSave<CXFileIOOptionsExt>();
}

// The line below the code works too.
bool IsCodeTapped() {
  const PVRTVec4 box = GetTouchBox(kCodeField);
  return GetMouse()->IsTouched(ID_TOUCH_BEGAN, {box.x, box.y}, {box.z, 2 * box.w}) == 1;
}

void CopyCode() {
  CXGameInBuy::GetInstPtr()->SetClipboardText(GetCode());
  GetBattleUI()->AddNotice(GameText(kTextButtons, 3) + "\n" + GetCode()).m_fFontSize *= 1.1f;
  GetMouse()->Release();
}

void TurnLanguage(int step) {
  const int code = (Params().GetLanguageCode() + step + LANGUAGE_COUNT) % LANGUAGE_COUNT;
  Params().SetLanguageCode(code);
  Options().m_iLanguageChoice = code + 1;
  StoreSave<CXFileIOOptionsExt>();
}

void DrawOption(const CXGameUIScene& scene, const XOption& option) {
  XSheetFrame frame = option.frame;
  if (option.pSwitch != nullptr && GetSave<CXFileIOOptions>()->*option.pSwitch == 0)
    frame.iFrame = 1;
  DrawSheetButton(scene.m_pButtons[option.iButton], frame);
}

void DrawLanguage() {
  DrawSheetFrame(kLanguageBox);
  DrawCentred(kLanguages[Params().GetLanguageCode()], {568, 150}, 40);
  for (const XArrow& arrow : kArrows)
    DrawSheetFrame({ui_battle20, arrow.iMotion, 0, {arrow.x, 150}, 0.8f});
}

}  // namespace

void CXGameUIScene::OnMoveGameSettings() {
  if (m_iGameSettings == 0 || GetView()->IsNextView() != 0) return;
  if (IsWindowClosed(*this)) {
    m_iGameSettings = 0;
    GetMouse()->Release();
    return;
  }
  TellOfBackups();
  if (IsCodeTapped()) return CopyCode();
  for (const XArrow& arrow : kArrows)
    if (IsClicked(m_pButtons[arrow.iButton],
                  {ui_battle20, arrow.iMotion, 0, {arrow.x, 150}, 0.84f, 0.88f}))
      TurnLanguage(arrow.iStep);
  for (const XOption& option : kOptions)
    if (IsClicked(m_pButtons[option.iButton], option.frame)) return option.pPress(*this);
  if (IsConsentAsked() && IsClicked(m_pButtons[kConsent.iButton], kConsent.frame))
    kConsent.pPress(*this);
}

void CXGameUIScene::OnDrawGameSettings() {
  if (m_iGameSettings == 0 || GetView()->IsNextView() != 0) return;
  CXRender2D::DrawRectFull({0, 0, 0, 0.75f});
  DrawSheetFrame(kPanel);
  // Windows that lie above have a cross of their own beside it.
  if (m_iNationChange == 0 && m_iGameEventDaily == 0)
    DrawSheetButton(m_pButtons[kPressClose], kWindowCross);
  DrawLanguage();
  DrawSheetFrame(kCodeField);
  DrawCentred(GetCode(), {568, 460}, 35);
  DrawCentred(GameText(kTextButtons, 6) + " " + GameText(kTextButtons, 4), {568, 498}, 30);
  for (const XOption& option : kOptions) DrawOption(*this, option);
  DrawSheetFrame({ui_shop04, Options().m_iCurrentNation, 0, {418, 350}});
  if (Options().m_iPageLinkReward == 0)
    DrawCentred(CXSystemFiles::GetComma(kPageReward), {518, 405}, 35, ID_FONT_BOLD, g_vColorYellow);
  if (!IsConsentAsked()) return;
  DrawOption(*this, kConsent);
  DrawCentred("GDPR", kConsent.frame.vPos, 45, ID_FONT_BOLD);
}
