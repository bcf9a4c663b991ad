#include "ui/modes/daily_bonus.h"

#include <algorithm>
#include <string>

#include "app/engine.h"
#include "app/game_in_buy.h"
#include "app/mouse.h"
#include "app/music.h"
#include "app/system_basic.h"
#include "app/system_files.h"
#include "app/systems.h"
#include "data/constants.h"
#include "data/file_io.h"
#include "data/game_params.h"
#include "data/game_singletons.h"
#include "data/item_ids.h"
#include "data/save_together.h"
#include "data/totals.h"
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
#include "ui/widgets/window_parts.h"

namespace {

constexpr PVRTVec2 kCentre{568, 320};

// Steps of the calendar, counted in frames since it opened
constexpr int kLoaded = 3, kStampFalls = 30, kRewardOpens = 66;
constexpr int kCloseDelay = 240, kPatience = 900;

// --- Days ---

// Counted from 0
int Today() { return std::max(GetSave<CXFileIOOptionsExt>()->m_iDailyBonusDays - 1, 0); }

uint64_t AmountOf(int day) {
  return CXRenderBattleUI::GetGameGoldEventDaily(static_cast<uint64_t>(day));
}

// How a reward looks, in the calendar and in the window that pays it
struct Icon {
  int iSheet, iMotion, iFrame;
  float fCell, fWindow, y;
};
constexpr Icon kIcons[10] = {
    {ui_shop14, 7, 3, 0.7f, 1.5f, 328},    {ui_shop14, 7, 4, 0.7f, 1.5f, 328},
    {ui_shop14, 7, 2, 0.7f, 1.5f, 328},    {ui_battle23, 15, 0, 0.6f, 0.8f, 300},
    {ui_battle23, 16, 0, 0.6f, 0.8f, 300}, {ui_battle23, 17, 0, 0.6f, 0.8f, 300},
    {ui_battle23, 18, 0, 0.6f, 0.8f, 300}, {ui_shop11, 27, 1, 0.65f, 0.85f, 310},
    {ui_shop11, 27, 2, 0.65f, 0.85f, 310}, {ui_shop11, 27, 3, 0.65f, 0.85f, 310}};
constexpr int kFactoryItems[] = {226,           228, 230, 232, kFactoryMinerals, kFactoryRevival,
                                 kFactoryMeteor};  // kinds 3 to 9

const XDailyReward& RewardOf(int day) { return c_iGameEventDaily[day % kDailyCycle]; }

// --- The calendar ---

struct Calendar {
  int today, tomorrow;  // cells
  int round;            // day of the first cell
  int age;              // frames since it opened
  int stamp;            // frames since today's stamp began to fall
  bool free;            // no window lies above: tomorrow's cell is shown
};

PVRTVec2 CellPlace(int cell) {
  const int column = cell % 7;
  const auto wide = static_cast<float>(column == 6 ? 20 : 0);
  return {175 + 130 * static_cast<float>(column) + wide, 210 + 130 * static_cast<float>(cell / 7)};
}

bool IsWide(int cell) { return cell % 7 == 6; }

void DrawMark(int frame, const PVRTVec2& pos) { DrawSheetFrame({ui_battle06, 28, frame, pos}); }

bool IsPaid(const Calendar& calendar, int cell) {
  if (cell == calendar.tomorrow && calendar.age >= kRewardOpens) return false;
  return cell < calendar.today || (cell == calendar.today && calendar.age > kStampFalls);
}

void DrawCell(const Calendar& calendar, int cell) {
  constexpr PVRTVec3 kBlue = colour(112, 253, 255), kGold = colour(246, 200, 69);
  const PVRTVec2 pos = CellPlace(cell);
  const bool wide = IsWide(cell);
  const Icon& icon = kIcons[c_iGameEventDaily[cell].iKind];
  const PVRTVec2 below = pos + PVRTVec2{0, wide ? 8.0f : 0.0f};  // the day's number
  DrawMark(wide ? 2 : 0, pos);
  DrawSheetFrame({icon.iSheet, icon.iMotion, icon.iFrame, below, icon.fCell});
  DrawRewardText(ID_FONT_BOLD, "DAY " + CXSystemFiles::GetComma(cell + 1),
                 pos + PVRTVec2(wide ? -70 : -50, -35), 30, wide ? kGold : kBlue,
                 TextHAlignment::left);
  DrawRewardText(ID_FONT_BOLD, CXSystemFiles::GetComma(AmountOf(calendar.round + cell)),
                 pos + PVRTVec2(wide ? 65 : 45, 25), 35, g_vColorWhite, TextHAlignment::right);
  if (IsPaid(calendar, cell)) DrawMark(wide ? 7 : 1, pos);
}

void DrawTomorrow(const Calendar& calendar) {
  const PVRTVec2 pos = CellPlace(calendar.tomorrow);
  const bool wide = IsWide(calendar.tomorrow);
  DrawMark(wide ? 5 : 3, pos);
  DrawMark(wide ? 6 : 5, pos);
  DrawRewardText(ID_FONT_BOLD_NO_OUTLINE, "Tomorrow item", pos + PVRTVec2(-5, -73), 30, {0, 0, 0});
}

// The stamp falls, bounces and lies.
float GetStampScale(int tick) {
  const auto t = static_cast<float>(tick);
  if (tick <= 20) return 4 - 0.15f * t;
  if (tick <= 23) return 1 + 0.07f * (t - 21);
  return tick <= 26 ? 1 + 0.07f * (t - 26) : 1;
}

void DrawStamps(const Calendar& calendar) {
  constexpr int kFadedIn = 15, kFirstFade = 5, kMoved = 31;
  if (calendar.age >= kStampFalls) {
    XRenderDESC desc;
    if (calendar.stamp < kFadedIn) desc.m_iRenderMode = kFirstFade + calendar.stamp;
    DrawSheetFrame({ui_battle06, 14, 2, CellPlace(calendar.today), GetStampScale(calendar.stamp)},
                   desc);
  }
  for (int cell = 0; cell < calendar.today; ++cell)
    if (cell != calendar.tomorrow || calendar.stamp < kMoved)
      DrawSheetFrame({ui_battle06, 14, 2, CellPlace(cell)});
}

void DrawCalendar(const Calendar& calendar, bool waits) {
  CXRender2D::DrawRectFull({0, 0, 0, 0.85f});
  DrawSheetFrame({ui_battle06, 1, waits ? 1 : 0, kCentre});
  const bool korean = Params().GetLanguageCode() == LANGUAGE_KOREAN;
  DrawRewardText(ID_FONT_REGULAR, korean ? "데일리 보너스!" : "Daily Bonus!", {568, 52}, 45);
  DrawRewardText(ID_FONT_BOLD_NO_OUTLINE, "Reset after 21 days", {568, 75}, 25,
                 colour(255, 150, 100));
  const bool showsTomorrow = calendar.free && calendar.age >= kRewardOpens;
  if (showsTomorrow) DrawMark(4, CellPlace(calendar.tomorrow));
  for (int cell = 0; cell < kDailyCycle; ++cell) DrawCell(calendar, cell);
  if (showsTomorrow) DrawTomorrow(calendar);
  DrawStamps(calendar);
}

void CloseCalendar(CXGameUIScene& scene) {
  scene.m_iGameEventDaily = scene.m_iGameEventDailyClose = scene.m_iGameEventDailyBlink = 0;
}

// --- Today's reward ---

bool CanDouble() { return RewardOf(Today()).iKind <= 2 && IsDoublingOffered(); }

void PayToday(CXGameUIScene& scene, int times) {
  const XSaveTogether together;
  GetSave<CXFileIOOptionsExt>()->m_iDailyCounter = 0;
  StoreSave<CXFileIOOptionsExt>();
  const auto day = static_cast<unsigned long long>(Today());
  scene.SetGameVideoDaily(day, static_cast<unsigned long long>(times) * AmountOf(Today()));
  scene.m_iGameVideoDaily = scene.m_iGameVideoDailyWait = 0;
  scene.m_iGameEventDailyClose = scene.m_iGameEventDaily != 0;
}

bool IsTired(const CXGameUIScene& scene) {
  return scene.m_bGameVideoDailyAsked == 0 && scene.m_iGameVideoDaily > kPatience &&
         CXGameInBilling::m_bFullRewardUse == 0;
}

}  // namespace

// Amounts grow by a tenth with every round of the table, to three times their start.
uint64_t CXRenderBattleUI::GetGameGoldEventDaily(uint64_t day) {
  const uint64_t base = static_cast<uint64_t>(c_iGameEventDaily[day % kDailyCycle].iAmount);
  if (day > 20 * kDailyCycle) return 3 * base;  // before the product could overflow
  return std::min(base + base * 10 * day / kDailyCycle / 100, 3 * base);
}

void CXGameUIScene::OnMoveGameEventDaily() {
  if (m_iGameEventDaily == 0) return;
  if (m_iGameEventDaily >= kLoaded && m_iGameEventDailyClose != 0 &&
      ++m_iGameEventDailyClose > kCloseDelay)
    return CloseCalendar(*this);
  if (++m_iGameEventDaily <= 2) return;
  if (m_iGameEventDaily > kStampFalls) ++m_iGameEventDailyBlink;
  if (m_iGameVideoDailyWait != 0) return;
  if (!IsClickedOrBack(m_pButtons[kPressDailyPanel], {ui_battle06, 1, 0, kCentre})) return;
  CXMusic::OnPlayWave(kWaveSelect);
  CloseCalendar(*this);
  GetMouse()->Release();
}

void CXGameUIScene::OnDrawGameEventDaily() {
  if (m_iGameEventDaily < kLoaded || m_iGamePersonality != 0) return;
  const int today = Today();
  DrawCalendar({today % kDailyCycle, (today + 1) % kDailyCycle, today / kDailyCycle * kDailyCycle,
                m_iGameEventDaily, m_iGameEventDailyBlink, m_iGameVideoDaily == 0},
               m_iGameVideoDailyWait != 0 || m_iGameVideoDaily != 0);
}

void CXGameUIScene::OnMoveGameVideoDaily() {
  if (m_iGameVideoDailyWait != 0 && ++m_iGameVideoDailyWait >= kRewardOpens) {
    m_iGameVideoDaily = 1;
    m_iGameVideoDailyWait = 0;
    GetGameUIStage()->ResetVisibleAdFullReward();
  }
  if (m_iGameVideoDaily == 0) return;
  ++m_iGameVideoDaily;
  const bool video = CanDouble();
  if (IsClickedOrBack(m_pButtons[kPressClaimDaily], GetRewardButton(1, video ? 458 : 568)) ||
      IsTired(*this)) {
    CXMusic::OnPlayWave(kWaveSelect);
    PayToday(*this, 1);
    GetMouse()->Release();
    return;
  }
  if (video && IsClicked(m_pButtons[kPressDailyVideo], GetRewardButton(0, 678))) {
    m_bGameVideoDailyAsked = 1;
    AskToDouble();
  }
  if (!IsDoubled()) return;
  PayToday(*this, 2);
  GetBattleUI()->AddNotice(GameText(kTextButtons, 34));
}

void CXGameUIScene::OnDrawGameVideoDaily() {
  if (m_iGameVideoDaily == 0) return;
  const bool video = CanDouble();
  const XSheetFrame claim = GetRewardButton(1, video ? 458 : 568);
  CXRender2D::DrawRectFull({0, 0, 0, 0.75f});
  DrawSheetFrame({ui_battle06, 14, 0, kCentre});
  DrawSheetButton(m_pButtons[kPressClaimDaily], claim);
  DrawRewardLabel(m_pButtons[kPressClaimDaily], GameText(kTextButtons, 17), claim.vPos, 50);
  if (video) {
    const CXButton& button = m_pButtons[kPressDailyVideo];
    DrawSheetButton(button, GetRewardButton(0, 678));
    DrawSheetButton(button, {ui_shop14, 8, 0, {619, 480}, 0.65f});
    const std::string label = GameText(kTextButtons, 21);
    DrawRewardLabel(button, label, {707, 480}, FitText(ID_FONT_REGULAR, label, 40, 108));
  }
  const Icon& icon = kIcons[RewardOf(Today()).iKind];
  DrawSheetFrame({icon.iSheet, icon.iMotion, icon.iFrame, {568, icon.y}, icon.fWindow});
  DrawRewardText(ID_FONT_BOLD, CXSystemFiles::GetComma(AmountOf(Today())), {568, 370}, 50);
  DrawRewardText(ID_FONT_BOLD, "REWARDS", {568, 245}, 30);
}

bool HasRoomForTheDay(const XBattleState& scene) {
  return Registry().m_iTutorial == 0 &&
         (scene.m_iBattleTick == 0 || Params().m_iGameMode == MODE_SHARK);
}

// The day is booked already: whoever ends the wait for its reward pays it.
void CXGameUIScene::PayDailyReward() {
  if (GetSave<CXFileIOOptionsExt>()->m_iDailyCounter == kDailyRewardWaits) PayToday(*this, 1);
}

void CXGameUIScene::SetGameVideoDaily(unsigned long long day, unsigned long long amount) {
  const int kind = c_iGameEventDaily[day % kDailyCycle].iKind;
  CXFileIOGame& game = *GetSave<CXFileIOGame>();
  const auto sum = static_cast<float>(amount);
  if (kind == 0) game.m_fGold += sum;
  if (kind == 1) game.m_fGems += sum;
  if (kind == 2) GetSave<CXFileIOGameEquip>()->m_fBlackStone += sum;
  if (kind > 2) {
    XGameItemStock& stock = game.m_XFactoryItemIO[kFactoryItems[kind - 3] - kFirstFactoryItem];
    stock.bOwned = 1;
    AddTo(stock.iCount, static_cast<double>(amount));
  }
  StoreSave<CXFileIOGame>();
  StoreSave<CXFileIOGameEquip>();
}
