/*
 * Runs the window that pays gold or gems for the time away, once or doubled by a video.
 * OnMoveGameVideoTimer handles the clicks and OnDrawGameVideoTimer paints the same state:
 * m_iGameVideoTimer, where 0 means closed, the seconds in m_ulCurrentTime and the choice kept in
 * the options save. Both payments go through Pay, which credits the reward, restarts the time
 * through EndTimeAway and closes the window.
 */
#include <algorithm>

#include "app/engine.h"
#include "app/mouse.h"
#include "app/music.h"
#include "app/system_basic.h"
#include "app/system_files.h"
#include "app/systems.h"
#include "data/constants.h"
#include "data/file_io.h"
#include "data/game_gift.h"
#include "data/game_params.h"
#include "data/save_together.h"
#include "platform/clock.h"
#include "render/font_manager.h"
#include "render/render2d.h"
#include "ui/battle/battle_ui.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/scene.h"
#include "ui/battle/scene_buttons.h"
#include "ui/battle/stage/stage.h"
#include "ui/modes/reward_parts.h"
#include "ui/widgets/popup.h"
#include "ui/widgets/sheet_button.h"

namespace {

constexpr XSheetFrame kGold{ui_battle04, 28, 1, {463, 255}}, kGems{ui_battle04, 28, 2, {673, 255}};
constexpr XSheetFrame kVideo{ui_battle03, 3, 1, {673, 505}},
    kClose{ui_battle04, 49, 0, {801, 85}, 0.7f};

// Alone the button sits in the middle at 568; with the video button at 673 it moves to 463, so
// that the pair stays centred.
XSheetFrame GetClaim(bool video) { return {ui_battle03, 2, 0, {video ? 463.0f : 568.0f, 505}}; }

// Gems for the time away; gold is worth less
int GetGems() {
  constexpr int kSecondsPerGem = 500, kLeast = 10;
  // The division drops the rest: 7200 seconds give 14 gems, and anything below 5500 seconds gives
  // the least, 10.
  return std::max(static_cast<int>(Params().m_ulCurrentTime / kSecondsPerGem), kLeast);
}
int GetGold() { return 965 * GetGems(); }

// Any value other than 1 counts as gems.
bool TakesGold() { return GetSave<CXFileIOOptionsExt>()->m_iVideoTimerChoice == 1; }

void Pay(CXGameUIScene& scene, int times, int line) {
  const XSaveTogether together;  // the money, and that it is paid
  const bool gold = TakesGold();
  // Must come before EndTimeAway, which sets the time to 0: the amounts are worked out from it and
  // would fall to the least.
  CreditReward(gold ? GIFT_GOLD : GIFT_GEMS, times * (gold ? GetGold() : GetGems()));
  EndTimeAway();
  // Stores the choice between gold and gems as well; a click on either changes it just in memory.
  StoreSave<CXFileIOOptionsExt>();
  scene.m_iGameVideoTimer = 0;
  GetBattleUI()->AddNotice(GameText(kTextButtons, line));
}

// The close button and the back key are one more way to take it.
bool IsClaimed(CXGameUIScene& scene, bool video) {
  CXButton& button = scene.m_pButtons[kPressClaimTimeAway];
  return IsClickedOrBack(button, GetClaim(video)) || IsClicked(button, kClose);
}

// --- Drawing ---

std::string Minutes(float minutes) {
  return CXSystemFiles::GetMKFont(static_cast<std::uint64_t>(minutes)) + "M";
}

void DrawGauge() {
  constexpr PVRTVec3 kBlue = colour(170, 208, 253);
  constexpr int kUsualMost = 120;  // thousands of seconds
  const int setting = Params().m_iGameParams[PARAM_TIME_AWAY];
  // The setting counts thousands of seconds, and 0 stands for the usual 120: 120 * 1000 / 60 makes
  // 2000 minutes.
  const float most = static_cast<float>(setting != 0 ? setting : kUsualMost) * 1000 / 60;
  const float away = static_cast<float>(Params().m_ulCurrentTime) / 60;
  const PVRTVec2 size = GetTextureSize(ui_battle28);
  // The bar stops at full, while the minutes written beside it go on counting past the most.
  const float share = std::min(away / most, 1.0f), left = 568 - size.x / 2, top = 433 - size.y / 2;
  DrawBar(ui_battle28, {left, top}, share);
  DrawSheetFrame({ui_battle04, 28, 4, {left + size.x * share, top - 10}});
  DrawRewardText(ID_FONT_BOLD_NO_OUTLINE, Minutes(away), {365, 398}, 29, g_vColorWhite,
                 TextHAlignment::left);
  DrawRewardText(ID_FONT_BOLD_NO_OUTLINE, Minutes(most), {770, 398}, 29, kBlue,
                 TextHAlignment::right);
  DrawRewardText(ID_FONT_REGULAR_NO_OUTLINE, GameText(kTextReports, 13), {365, 380}, 29, kBlue,
                 TextHAlignment::left);
}

void DrawChoices() {
  DrawSheetFrame(kGold);
  DrawRewardText(ID_FONT_BOLD, CXSystemFiles::GetComma(GetGold()), {463, 295}, 50,
                 colour(255, 196, 14));
  DrawSheetFrame(kGems);
  DrawRewardText(ID_FONT_BOLD, CXSystemFiles::GetComma(GetGems()), {673, 295}, 50,
                 colour(236, 94, 236));
  DrawSheetFrame({ui_battle04, 28, 3, TakesGold() ? kGold.vPos : kGems.vPos});
}

void DrawButton(const CXButton& button, const XSheetFrame& frame, int line) {
  DrawSheetButton(button, frame);
  DrawRewardLabel(button, GameText(kTextReports, line), frame.vPos, 43);
}

}  // namespace

void EndTimeAway() {
  Params().m_ulCurrentTime = 0;
  // The next time away is counted from this stamp, so it is stored together with the reset of the
  // time.
  GetSave<CXFileIOGameParamsUint64>()->m_ulServerTimeStamp =
      static_cast<std::uint64_t>(platform::now());
  StoreSave<CXFileIOGameParamsUint64>();
}

void CXGameUIScene::OnMoveGameVideoTimer() {
  if (m_iGameVideoTimer == 0) return;
  // The counter is 1 just on the first tick after opening, so the reset runs once for each
  // opening.
  if (m_iGameVideoTimer == 1) GetGameUIStage()->ResetVisibleAdFullReward();
  ++m_iGameVideoTimer;
  const bool video = IsDoublingOffered();
  // A reference into the save, so a click below already counts for a Pay in the same tick.
  int& choice = GetSave<CXFileIOOptionsExt>()->m_iVideoTimerChoice;
  if (IsClicked(m_pButtons[kPressTimeAwayGold], kGold)) choice = 1;
  if (IsClicked(m_pButtons[kPressTimeAwayGems], kGems)) choice = 0;
  if (IsClaimed(*this, video)) {
    Pay(*this, 1, 47);
    GetMouse()->Release();
    CXMusic::OnPlayWave(kWaveSelect);
    // Without this return IsDoubled could lead to a second payment in the same tick.
    return;
  }
  if (video && IsClicked(m_pButtons[kPressTimeAwayVideo], kVideo)) AskToDouble();
  // Checked on every tick while the window is open, as the answer to AskToDouble may come later;
  // it pays twice the amount without a further click.
  if (IsDoubled()) Pay(*this, 2, 34);
}

void CXGameUIScene::OnDrawGameVideoTimer() {
  if (m_iGameVideoTimer == 0) return;
  const bool video = IsDoublingOffered();
  CXRender2D::DrawRectFull({0, 0, 0, 0.7f});
  DrawSheetFrame({ui_battle04, 28, 0, {568, 320}});
  // The cross and the claim button share one button object, so both show the same pressed state
  // and lead to the same payment.
  DrawSheetButton(m_pButtons[kPressClaimTimeAway], kClose);
  DrawButton(m_pButtons[kPressClaimTimeAway], GetClaim(video), 9);
  if (video) DrawButton(m_pButtons[kPressTimeAwayVideo], kVideo, 10);
  DrawChoices();
  DrawGauge();
  DrawRewardText(ID_FONT_REGULAR_NO_OUTLINE, GameText(kTextReports, 11), {568, 85}, 40);
  DrawRewardText(ID_FONT_REGULAR_NO_OUTLINE, GameText(kTextReports, 12), {568, 115}, 29,
                 colour(234, 80, 251));
}
