#include <algorithm>
#include <string>
#include <utility>

#include "app/engine.h"
#include "app/system_basic.h"
#include "app/system_files.h"
#include "data/constants.h"
#include "data/file_io.h"
#include "data/game_params.h"
#include "data/game_singletons.h"
#include "data/play_type.h"
#include "data/remaining_time.h"
#include "data/save_together.h"
#include "data/seasons.h"
#include "data/unit_families.h"
#include "net/network.h"
#include "net/requests.h"
#include "net/server_update.h"
#include "platform/clock.h"
#include "platform/log.h"
#include "ui/battle/battle_ui.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/scene.h"
#include "ui/modes/daily_bonus.h"
#include "ui/shop/shop.h"
#include "ui/widgets/popup.h"

namespace {

constexpr int64_t kDay = 86400, kMonth = 30 * kDay;
constexpr int kPacks = 4;
constexpr int kSpeedPack = 0;  // place of pack 1

// What the V.I.P. players get each day, by the total of their purchases.
constexpr int kVIPGold = 500000, kVIPGems = 300;

constexpr int kSeasonStartEarly = 400;
constexpr int kStagesWithHint[] = {399, 499, 599, 899, 949, 999};
constexpr int kHintFrames = 330;

CXFileIOGame& Game() { return *GetSave<CXFileIOGame>(); }

void AddReward(CXRenderBattleUI& root, int kind, int amount) {
  CXGameUIPopUp& popup = root.AddNotice(CXSystemFiles::GetComma(amount) + "\n\n Thank you.");
  popup.m_iKind = kind;
  popup.m_strTitle = "V.I.P Rewards";
  popup.m_iAutoTick = 1;
}

// The last second of a pack still counts.
bool HasTimeLeft(uint64_t start, int64_t length) {
  return GetRemainTime(static_cast<int64_t>(start), length + 1) > 0;
}

// Clears the start of a pack that has run out. Packs that don't run have no start. One that a wrong
// date had ended was paid for, and goes on.
bool EndsNow(uint64_t& start, uint64_t& ended, int64_t length) {
  const bool tooEarly =
      ended <= static_cast<uint64_t>(platform::now()) && HasTimeLeft(ended, length);
  if (start == 0 && tooEarly) start = std::exchange(ended, 0);
  if (start == 0 || HasTimeLeft(start, length)) return false;
  ended = std::exchange(start, 0);
  return true;
}

std::string GoldAndGems(int gold, int gems) {
  return "\nGold +" + CXSystemFiles::GetComma(gold) + "\nGems +" + CXSystemFiles::GetComma(gems);
}

void PayModeResult(int gold, int gems) {
  Game().m_fGold += static_cast<float>(gold);
  Game().m_fGems += static_cast<float>(gems);
}

bool IsSpeedPackRunning() {
  const CXFileIOGameParamsUint64& packs = *GetSave<CXFileIOGameParamsUint64>();
  const CXFileIOOptionsExt& options = Options();
  return options.m_iGameSpeed2XBought != 0 || options.m_iGameSpeed3XSeconds != 0 ||
         options.m_iGameSpeed2XSeconds != 0 || packs.m_uPackDaily[kSpeedPack] != 0 ||
         packs.m_uPackMonthly[kSpeedPack] != 0;
}

// Days are saved as the year and the day in it.
int GetDayKey(const std::tm& day) { return (1900 + day.tm_year) * 1000 + day.tm_yday; }

// The score of the VS matches starts anew with the first visit to their lobby on a Monday.
void KeepDay(CXFileIOOptionsExt& options, const std::tm& today) {
  constexpr int kMonday = 1;
  options.m_iDailyLastDate = GetDayKey(today);
  options.m_iWeekFlag = today.tm_wday == kMonday;
  platform::log("CXSystemTime::GetWeek, %d \n", today.tm_wday);
}

}  // namespace

// The day's rewards, once a day and only forward in time.
void CXRenderBattleUI::PassDay() {
  const std::tm today = platform::localTime();
  const int key = GetDayKey(today);
  CXFileIOOptionsExt& options = Options();
  // Who travels may have been a day ahead. Any other day to come is that of a wrong clock: the
  // rewards go on tomorrow.
  const int tomorrow = GetDayKey(platform::localTime(platform::now() + kDay));
  if (options.m_iDailyLastDate > tomorrow) KeepDay(options, today);
  CXGameUIScene& scene = *m_pGameUI->m_pXGameUIManager->m_pXGameUIScene;
  scene.PayDailyReward();  // of a game that was killed over its window
  if (key <= options.m_iDailyLastDate || options.m_iLobbyProgress == 0) return;
  if (!HasRoomForTheDay(scene)) return;  // it waits for the next hub
  // The day counts as paid together with its goods.
  const XSaveTogether together;
  KeepDay(options, today);
  SetGameGoldEventDaily();
  SetGameGoldVIPDaily();
  SetGameGemsVIPDaily();
  SetGamePowerUpMineralDaily();
  const CXFileIOGameParamsUint64& packs = *GetSave<CXFileIOGameParamsUint64>();
  if (packs.m_uPackMonthly[1] != 0) m_pGameUIShop->GamePackMineral(1, 1);
  if (packs.m_uPackMonthly[2] != 0) m_pGameUIShop->GamePackGold(4000000, 3000, 3500, 1);
  if (packs.m_uPackMonthly[3] != 0) m_pGameUIShop->GamePackFactory(5, 1);
  StoreSave<CXFileIOOptionsExt>();
  StoreSave<CXFileIOGame>();
  StoreSave<CXFileIOGameExt>();
  StoreSave<CXFileIOGameEquip>();
}

void CXRenderBattleUI::EndPacks() {
  CXFileIOGameParamsUint64& packs = *GetSave<CXFileIOGameParamsUint64>();
  const auto end = [&](uint64_t& start, uint64_t& ended, int64_t length, int pack, int line) {
    if (!EndsNow(start, ended, length)) return;
    if (pack == kSpeedPack) {
      Options().m_iGameSpeed = 0;
      m_pGameUI->m_pXGameUIManager->m_pXGameUIScene->m_bSpeedEnd = 1;
    }
    AddNotice(std::to_string(pack + 1) + ". " + GameText(kTextReports, line)).m_strTitle = "NOTICE";
  };
  for (int pack = 0; pack < kPacks; ++pack) {
    end(packs.m_uPackDaily[pack], packs.m_uPackEnded[0][pack], kDay, pack, 3);
    end(packs.m_uPackMonthly[pack], packs.m_uPackEnded[1][pack], kMonth, pack, 4);
  }
  if (!IsSpeedPackRunning()) Options().m_iGameSpeed = 0;
}

void CXRenderBattleUI::SetGameGoldEventDaily() {
  if (Registry().m_iTutorial != 0) return;
  ++Options().m_iDailyBonusDays;
  Options().m_iDailyCounter = kDailyRewardWaits;
  CXGameUIScene& scene = *m_pGameUI->m_pXGameUIManager->m_pXGameUIScene;
  scene.m_iGameEventDaily = 1;
  scene.m_iGameVideoDailyWait = 1;  // follows the calendar
  StoreSave<CXFileIOOptionsExt>();
}

void CXRenderBattleUI::SetGameGoldVIPDaily() {
  if (GetSave<CXFileIOOptions>()->m_iInAppsGoldTotal <= kVIPGoldAbove) return;
  AddReward(*this, 19, kVIPGold);
  Game().m_fGold += kVIPGold;
  StoreSave<CXFileIOGame>();
}

void CXRenderBattleUI::SetGameGemsVIPDaily() {
  if (GetSave<CXFileIOOptions>()->m_iInAppsGemsTotal <= kVIPGemsAbove) return;
  AddReward(*this, 20, kVIPGems);
  Game().m_fGems += kVIPGems;
  StoreSave<CXFileIOGame>();
}

// The days of half cost that a power-up brought go by.
void CXRenderBattleUI::SetGamePowerUpMineralDaily() {
  CXFileIOGameExt& save = *GetSave<CXFileIOGameExt>();
  bool changed = false;
  for (const XUnitFamily& family : kUnitFamilies)
    for (int unit = 0; unit < family.iCount; ++unit) {
      float& days = save.m_XPlayerLevelIO[family.eLevels][unit].XParts[ID_PARTS04].fLV;
      if (days == 0) continue;
      days = std::max(days - 1.0f, 0.0f);
      changed = true;
      if (family.eLevels == kLevelHeroes)
        platform::log("XPlayerLevelIO::ID_PARTS04].fLV, %.2f", days);
    }
  if (changed) StoreSave<CXFileIOGameExt>();
}

// A wave battle that was left keeps what it had earned in the save until the next view pays it.
void CXRenderBattleUI::SetGameWaveModeSaved() {
  CXFileIOOptionsExt& options = Options();
  if (options.m_iWaveSaved == 0) return;
  const XSaveTogether together;  // the money, and that it is paid
  options.m_iWaveSaved = 0;
  PayModeResult(options.m_iWaveSavedGold, options.m_iWaveSavedGems);
  const int damage = Params().m_iDamagedWave = options.m_iWaveSavedScore;
  const bool season = Registry().m_iSeasonWave != 0;
  if (GetNetwork() != nullptr) {
    int& best = season ? options.m_iBestDamagedWave02 : options.m_iBestDamagedWave;
    const int old = best;
    best = std::max(best, damage);
    platform::log("2. XParams->m_iDamagedWave, %d", damage > old || old == 0 ? damage : old);
  }
  StoreSave<CXFileIOGame>();
  StoreSave<CXFileIOOptionsExt>();
  AddNotice((season ? "Damage2: " : "Damage: ") + CXSystemFiles::GetComma(damage) +
                GoldAndGems(options.m_iWaveSavedGold, options.m_iWaveSavedGems),
            1);
}

void CXRenderBattleUI::SetGameZombiesModeSaved() {
  CXFileIOOptionsExt& options = Options();
  if (options.m_iZombiesSaved == 0) return;
  const XSaveTogether together;
  options.m_iZombiesSaved = 0;
  PayModeResult(options.m_iZombiesSavedGold, options.m_iZombiesSavedGems);
  const int score = Params().m_iDamagedZombies = options.m_iZombiesSavedScore;
  if (CCNetwork* network = GetNetwork()) {
    options.m_iBestDamagedZombies = std::max(options.m_iBestDamagedZombies, score);
    platform::log("2. XParams->m_iDamagedZombies, %d", score);
    XGameServerUpdate update;
    network->OnSend(kDBDownloadUserInfo04, &update);
    update.m_iSelect = 18;
    update.m_nInfo = score;
    update.m_iSendMode = 1;
    network->OnSend(kDBUpdateUserInfo04, &update);
  }
  StoreSave<CXFileIOGame>();
  StoreSave<CXFileIOOptionsExt>();
  AddNotice("Z-Score: " + CXSystemFiles::GetComma(score) +
                GoldAndGems(options.m_iZombiesSavedGold, options.m_iZombiesSavedGems),
            1);
}

// The second season of the stages opens at 1000 cleared ones and starts the ladder there.
void CXRenderBattleUI::SetGameModeSeasonStage() {
  CXGameUIParams& params = Params();
  CXGameUISingletons& registry = Registry();
  CXFileIOOptionsExt& options = Options();
  int& progress = Game().m_iStageProgress[params.m_iCurrentSeason];
  registry.m_iSeasonStage = 0;
  if (options.m_iStageSeason != 0) {
    const int limit = options.m_iSeasonLimit == 1 ? kSeasonStartEarly : kSeasonStart;
    registry.m_iSeasonStage = progress < limit || params.m_iCurrentStage >= limit;
    return;
  }
  if (progress >= kSeasonStart) {
    registry.m_iSeasonStage = options.m_iStageSeason = 1;
    StoreSave<CXFileIOOptionsExt>();
    progress = registry.m_iSeasonStageValue != 0 ? registry.m_iSeasonStageValue : kSeasonStart;
    registry.m_iSeasonStageValue = 0;
    StoreSave<CXFileIOGame>();
    params.m_iCurrentStage = progress;
    AddNotice(GameText(kTextWaves, 4));
    return;
  }
  const bool hint = std::find(std::begin(kStagesWithHint), std::end(kStagesWithHint),
                              params.m_iCurrentStage) != std::end(kStagesWithHint);
  if (!hint || m_bSeasonNotice != 0) return;
  m_bSeasonNotice = 1;
  AddToast(GameText(kTextWaves, 5)).m_iTickMax = kHintFrames;
}

void CXRenderBattleUI::SetGameModeSeasonWave() {
  CXFileIOOptionsExt& options = Options();
  CXGameUISingletons& registry = Registry();
  registry.m_iSeasonWave = options.m_iWaveSeason != 0;
  if (registry.m_iSeasonWave != 0) return;
  // The run that reached the score belongs to the first season to its end, and to its last "retry".
  if (options.m_iWaveSaved != 0 || Params().m_iGameMode == MODE_WAVE) return;
  if (std::max(options.m_iBestDamagedWave, Params().m_iDamagedWave) < kWaveSeasonScore) return;
  registry.m_iSeasonWave = options.m_iWaveSeason = 1;
  Params().m_iDamagedWave = 0;
  StoreSave<CXFileIOOptionsExt>();
  AddNotice(GameText(kTextWaves, 2));
}
