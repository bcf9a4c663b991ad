#include <algorithm>

#include "app/engine.h"
#include "app/mouse.h"
#include "app/system_basic.h"
#include "app/system_files.h"
#include "app/view_entry.h"
#include "data/game_params.h"
#include "data/sheet_ids.h"
#include "render/font_manager.h"
#include "render/render2d.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/stage/stage.h"
#include "ui/battle/stage/stage_layout.h"
#include "ui/shop/speed_ads.h"

namespace {

constexpr PVRTVec2 kCentre{568, 320};
constexpr PVRTVec3 kWhite{1, 1, 1}, kGold{1, 208 / 255.0f, 0}, kGems{0.45f, 0.85f, 1};

std::string Number(float value) {
  return CXSystemFiles::GetComma(static_cast<uint64_t>(std::max(value, 0.0f)));
}

void Write(int font, const std::string& text, const PVRTVec2& pos, float size,
           const PVRTVec3& colour = kWhite, TextHAlignment align = TextHAlignment::center) {
  CXRender2D::DrawString(font, text, pos, size, colour, align, TextVAlignment::center);
}

// The battle's mission, as the shared state forgets it with the end.
bool IsMission() {
  return Params().m_iGameMode == MODE_STAGE && GetGameUIStage()->m_iMissionKind != 0;
}

// What is written above the title: the mode, or the mission.
std::string Subtitle() {
  switch (Params().m_iGameMode) {
    case MODE_STAGE: return IsMission() ? GameText(kTextHeadings, 38) : "";
    case MODE_WAVE: return GameText(kTextMenus, 4);
    case MODE_COMBAT: return GameText(kTextMenus, 5);
    case MODE_ZOMBIES: return GameText(kTextMenus, 11);
    default: return "";
  }
}

// The first victory on a stage is. Missions and repeated stages always have the same score.
bool IsTimed() {
  return Params().m_iGameMode == MODE_STAGE && GetGameUIStage()->m_iParMinutes != 0;
}

int Grade(float score, int tick) {
  const int stage = Params().m_iCurrentStage;
  int grade = std::max(1, static_cast<int>(score / 1000));
  if (Params().m_iGameMode == MODE_STAGE && (!IsTimed() || stage < 4))
    grade = 6;
  else if (Params().m_iGameMode == MODE_STAGE && stage < 9)
    grade = std::max(grade, 5);
  return std::min({tick / 3, grade - 1, 5});
}

}  // namespace

bool HasNextStage() {
  return Params().m_iGameMode == MODE_STAGE && Params().m_iCurrentStage != kLastStage;
}

bool HasRetry() {
  return Params().m_iGameMode == MODE_WAVE || Params().m_iGameMode == MODE_ZOMBIES;
}

bool HasFullReward(const CXGameUIStage& stage) {
  return stage.m_bFullRewardTaken == 0 &&
         (stage.m_iFullRewardGold != 0 || stage.m_iFullRewardGems != 0);
}

XSheetFrame GetOKButton() {
  XSheetFrame button = kOKButton;
  if (!HasNextStage() && !HasRetry()) button.vPos.x = kCentre.x;
  return button;
}

XSheetFrame GetFullRewardButton() {
  return Params().m_iGameMode == MODE_VS ? kMatchRewardButton : kRewardButton;
}

void DrawDefeat(const std::string& advice) {
  constexpr PVRTVec2 kTitle{568, 240}, kAdvice{568, 342};
  DrawSheetFrame({ui_battle03, 5, 2, kAdvice});
  DrawSheetFrame({ui_battle03, 5, 0, kTitle});
  Write(ID_FONT_REGULAR, advice, kAdvice, 38);
}

void CXGameUIStage::OnDrawGameOver() {
  if (m_iGameOverTick == 0) return;
  const int mode = Params().m_iGameMode;
  const bool late = m_iGameOverTick > 59;
  if (IsMission() && late && GetGameOverContinue() == 0) return OnDrawGameOverMissionStage();
  if (mode == MODE_VS && late) {
    CXRender2D::DrawRectFull({0, 0, 0, 0.35f});
    return OnDrawGameClearPVP();
  }
  if (GetGameOverContinue() != 0 || m_iGameOverTick < kDefeatFrom || m_bResultShown != 0) return;
  const float alpha = std::min(static_cast<float>(m_iGameOverTick - kDefeatFrom) * 0.05f, 0.5f);
  CXRender2D::DrawRectFull({0, 0, 0, alpha});
  if (GetView()->IsNextView() != 0) return;
  const bool beaten = mode == MODE_COMBAT && m_iCombatDefeatTick != 0;
  const std::string advice = GameText(kTextReports, beaten ? 8 : 6);
  if (mode != MODE_SHOWDOWN) return DrawDefeat(advice);
  DrawSheetFrame({ui_battle03, 5, 1, {568, 240}, 0.8f});
  Write(ID_FONT_REGULAR, advice, kCentre, 30);
  Write(ID_FONT_REGULAR, GameText(kTextButtons, 9), {568, 290}, 30);
  for (int i = 0; i < 2; ++i)
    Write(ID_FONT_BOLD, Number(static_cast<float>(Params().m_iGameOverInfo[i])),
          {680, i == 0 ? 369.0f : 425.0f}, 40, kWhite, TextHAlignment::right);
}

void CXGameUIStage::OnDrawGameResult() {
  if (m_iResultTick == 0) return;
  CXRender2D::DrawRectFull({0, 0, 0, std::min(0.05f * static_cast<float>(m_iResultTick), 0.5f)});
  if (GetView()->IsNextView() != 0) return;
  const int mode = Params().m_iGameMode;
  if (mode == MODE_VS) return OnDrawGameClearPVP();
  if (mode == MODE_SHARK) return;
  DrawSheetFrame({ui_shop14, 0, 8, kCentre, 1.03f});
  DrawResultTitle();
  DrawResultMoney();
  if (m_iResultButtonTick != 0) DrawResultButtons();
}

void CXGameUIStage::DrawResultTitle() {
  const std::string subtitle = Subtitle();
  const bool timed = IsTimed();
  const float y = 220.0f - (subtitle.empty() ? 0 : 50) - (timed ? 80 : 0);
  DrawSheetFrame({ui_battle03, 0, subtitle.empty() ? 0 : 1, {568, y}, 0.8f});
  if (!subtitle.empty()) {
    Write(ID_FONT_REGULAR, subtitle, {568, y - 77}, 45);
    Write(ID_FONT_BOLD, Number(m_XGameResult.fShown[0]), {568, y + 60}, 40);
  }
  DrawSheetFrame({ui_battle03, 1, Grade(m_XGameResult.fScore, m_iResultTick), {568, 320}});
  if (!timed) return;
  const auto minutes = [](int value) {
    return " " + Number(static_cast<float>(value)) + " " +
           GameText(kTextOffers, value == 1 ? 6 : 7);
  };
  Write(ID_FONT_REGULAR, GameText(kTextReports, 14) + minutes(m_iParMinutes), {568, 222}, 30);
  Write(ID_FONT_REGULAR,
        GameText(kTextReports, m_iPlayedMinutes <= m_iParMinutes ? 15 : 16) +
            minutes(m_iPlayedMinutes),
        {568, 252}, 30, kGold);
}

void CXGameUIStage::DrawResultMoney() {
  constexpr float kScale = 1.4f, kBelow = 36;  // what the battle was fought for is large
  const XGameResult& result = m_XGameResult;
  const PVRTVec2 gold{483, 408}, gems{653, 408};
  DrawSheetFrame({ui_battle03, 9, 0, gold, kScale});
  Write(ID_FONT_BOLD, Number(result.fShown[2] + result.fShown[5]), {gold.x, gold.y + kBelow}, 42,
        kGold);
  if (m_iParMinutes != 0 && result.iGems != 0) DrawSheetFrame({ui_battle03, 9, 2, gems});
  DrawSheetFrame({ui_battle03, 9, 1, gems, kScale});
  Write(ID_FONT_BOLD, Number(result.fShown[6]), {gems.x, gems.y + kBelow}, 42);
}

void CXGameUIStage::DrawResultButtons() {
  const CXGameUIParams& params = Params();
  const auto button = [&](const XSheetFrame& place, const CXButton& state, const std::string& label,
                          float size) {
    DrawSheetButton(state, place);
    Write(ID_FONT_REGULAR, label, place.vPos, size * GetHeldScale(state));
  };
  if (HasNextStage()) {
    const int kind = params.m_iMissionStage;
    const std::string name = kind == MISSION_NONE     ? GameText(kTextButtons, 48)
                             : kind == MISSION_BOSSES ? GameText(kTextButtons, 49)
                                                      : GameText(kTextCaptions, 6);
    const std::string label = name + " " + Number(static_cast<float>(m_iNextCountDown));
    button(kRightButton, m_pXButton[5], label, label.size() > 6 ? 45 * 0.9f : 45);
  }
  if (HasRetry()) button(kRightButton, m_pXButton[1], GameText(kTextButtons, 39), 45);
  button(GetOKButton(), m_pXButton[2], GameText(kTextButtons, 40), 45);
  DrawFullReward();
}

void CXGameUIStage::DrawFullReward() {
  if (AdsAreOff() || !HasFullReward(*this)) return;
  const bool inGems = m_iFullRewardGems != 0;
  const int amount = inGems ? m_iFullRewardGems : m_iFullRewardGold;
  XSheetFrame button = GetFullRewardButton();
  button.iMotion = inGems ? 4 : 3;
  const PVRTVec2 pos = button.vPos;
  const float scale = button.fScale;
  DrawSheetButton(m_pXButton[4], button);
  Write(ID_FONT_BOLD, Number(static_cast<float>(amount)), {pos.x + 60 * scale, pos.y},
        scale * (amount >= 1000000 ? 40 * 0.9f : 40), inGems ? kGems : kGold);
  DrawSheetFrame({ui_shop14, 7, inGems ? 1 : 0, {pos.x - 70 * scale, pos.y}, 0.4f * scale});
}
