#include <string>

#include "app/engine.h"
#include "app/game_in_buy.h"
#include "app/mouse.h"
#include "app/systems.h"
#include "app/view_entry.h"
#include "data/file_io.h"
#include "data/game_params.h"
#include "net/open_url.h"
#include "platform/settings.h"
#include "render/render2d.h"
#include "ui/battle/battle_ui.h"
#include "ui/battle/scene.h"
#include "ui/widgets/popup.h"
#include "ui/widgets/window_parts.h"

namespace {

constexpr int kPolicyLink = 6;
constexpr PVRTVec2 kPolicyPos{348, 365}, kPolicySize{440, 42};  // both lines
constexpr int kTickedFrames = 10;  // the ticked box is shown for so long
constexpr float kTextSize = 32;

constexpr const char* kStatement =
    "Privacy Policy and Information by Dulvex Games \n"
    "    We respect the privacy of our customers and comply \n"
    "    with laws and regulations such as the Promotion of \n"
    "    Information and Communication Network Utilization \n"
    "    and Information Protection and guidelines established \n"
    "    by related organizations. The Company will disclose \n"
    "    the personal information provided through the Personal \n"
    "    Information Protection Policy to the purpose and manner \n"
    "    in which the personal information provided by the customer \n"
    "    is used and what measures are being taken to protect personal \n"
    "    information. Collection ANDROID_ID and Collection Methods. \n"
    "    Children under 13 years of age require consent from a parent or guardian. \n";
constexpr const char* kAboutLink =
    "    For more information about this privacy policy, click the link below. \n";
constexpr const char* kAgree = "    Please click the checkbox to accept.";
constexpr const char* kReminder =
    "\n\nTo save your game information, \nplease upload data in settings.";
constexpr const char* kKoreanReminder =
    "\n\n게임 정보를 저장하려면 \n설정에서 데이터를 업로드해 주세요.";
constexpr const char* kRestriction =
    "Use is restricted for children \nunder 13 years of age. \n"
    "If you would like to resume, \nplease email us your game ID.";

constexpr XSheetFrame CheckBox(int frame) { return {ui_battle02, 14, frame, {568, 320}}; }

bool IsLinkTapped() { return GetMouse()->IsTouched(ID_TOUCH_ENDED, kPolicyPos, kPolicySize) == 1; }

}  // namespace

void CXGameUIScene::OnMoveGamePersonality() {
  if (m_iGamePersonality == 0 || GetView()->IsNextView() != 0) return;
  if (m_iGamePersonalityTick == 0) {
    if (IsTapped(CheckBox(0))) {
      m_iGamePersonalityTick = 1;
      GetMouse()->Release();
      CXGameInBuy::GetInstPtr()->OnVisibleAdView(0);
    } else if (IsLinkTapped()) {
      Params().m_pXGameUINetWork->SetOpenUrl(kPolicyLink);
    }
  }
  if (m_iGamePersonalityTick == 0 || ++m_iGamePersonalityTick <= kTickedFrames) return;
  m_iGamePersonality = m_iGamePersonalityTick = 0;
  GetSave<CXFileIOOptionsExt>()->m_iPersonalityAgreed = 1;
  StoreSave<CXFileIOOptionsExt>();
}

void CXGameUIScene::OnDrawGamePersonality() {
  if (m_iGamePersonality == 0 || GetView()->IsNextView() != 0) return;
  constexpr int kBlink = 30, kLit = 15;
  const bool korean = Params().GetLanguageCode() == LANGUAGE_KOREAN;
  CXRender2D::DrawRectFull({0, 0, 0, 0.6f});
  DrawSheetFrame({ui_battle06, 17, 0, {568, 270}});
  const int blinking = m_iCurTick % kBlink < kLit ? 1 : 0;
  DrawSheetFrame(CheckBox(m_iGamePersonalityTick != 0 ? 2 : blinking));
  const std::string& link = platform::settings().links[kPolicyLink];
  // The lines of the Korean font are higher, and would run into the box.
  DrawCentred(std::string(kStatement) + (link.empty() ? "" : kAboutLink) + kAgree, {568, 185},
              korean ? 28 : kTextSize, ID_FONT_REGULAR_NO_OUTLINE);
  if (!link.empty())
    DrawCentred("Privacy Policy: \n" + link, {568, 385}, kTextSize, ID_FONT_REGULAR,
                {0.7f, 0.7f, 0.7f});
  DrawCentred(korean ? kKoreanReminder : kReminder, {568, 420}, kTextSize,
              ID_FONT_REGULAR_NO_OUTLINE);
}

// The message stays the only thing that reacts for as long as the scene lives.
void CXGameUIScene::OnMoveGameRestrictions() {
  if (m_iGameRestrictions == 0 || m_iGameRestrictionsShown != 0 || GetView()->IsNextView() != 0)
    return;
  GetBattleUI()->Ask(kPopUpRestriction, kRestriction).m_iState = 7;
  m_iGameRestrictionsShown = 1;
}
