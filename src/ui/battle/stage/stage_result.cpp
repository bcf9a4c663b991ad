#include <algorithm>
#include <cmath>
#include <cstdint>
#include <cstring>
#include <limits>
#include <utility>

#include "app/engine.h"
#include "app/game_in_buy.h"
#include "app/surface.h"
#include "app/system_basic.h"
#include "app/system_files.h"
#include "battle/structures/box.h"
#include "data/file_io.h"
#include "data/game_gift.h"
#include "data/game_params.h"
#include "data/game_singletons.h"
#include "data/item_ids.h"
#include "data/save_together.h"
#include "data/totals.h"
#include "data/unit_families.h"
#include "net/network.h"
#include "net/request_table.h"
#include "net/requests.h"
#include "net/server_update.h"
#include "net/upload_datas.h"
#include "platform/clock.h"
#include "platform/log.h"
#include "ui/battle/battle_state.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/joystick.h"
#include "ui/battle/scene.h"
#include "ui/battle/stage/stage.h"
#include "ui/modes/missions.h"

namespace {

constexpr float kMostGold = 300000, kMostMissionGold = 5000000;
constexpr float kBrokenScore = 1e10f;

// Factory items that the tenth, twentieth and thirtieth stage give, counted from 225.
constexpr int kStageItems[] = {0, 2, 4, 6, 12, 13, 19, 10, 11, 14};

int& ClearedStages() {
  return GetSave<CXFileIOGame>()->m_iStageProgress[std::clamp(Params().m_iCurrentSeason, 0, 128)];
}

void Post(int id, const XGameServerUpdate& update = {}) {
  if (CCNetwork* network = GetNetwork()) network->OnPost(id, &update);
}

void ShowBannerFromStage(int stage) {
  if (stage >= 3 && GetSave<CXFileIOOptions>()->m_iAdsFree == 0)
    CXGameInBuy::GetInstPtr()->OnVisibleAdView(1);
}

// HP of a base as a share of its full HP; 0 for one that is gone.
float BaseShare(const CXObj* object) {
  const CXBox* base = object != nullptr ? const_cast<CXObj*>(object)->AsBox() : nullptr;
  return base != nullptr && base->m_fHP > 0 && base->m_fFullHP > 0 ? base->m_fHP / base->m_fFullHP
                                                                   : 0;
}

void ConquerBuilding() {
  const CXGameUIParams& params = Params();
  XCampaignSaveEntry& building = GetSave<CXFileIOCampaignBuildings>()->m_XBuildings[std::clamp(
      params.m_iCampaignValue01, 0, 7)][std::clamp(params.m_iCampaignBuilding, 0, 511)];
  building.iConquered = building.iState = 1;
  building.bLevelUp = 1;
  building.iStateTime = static_cast<int>(platform::now());
  StoreSave<CXFileIOCampaignBuildings>();
}

// What the victory on a mission pays; the tests' GetMissionPay has the same rule.
float MissionGold(float gold) {
  const CXGameUIParams& params = Params();
  gold *= 6;
  switch (params.m_iStageKind) {
    case 1: gold *= 1.2f; break;
    case 2:
    case MISSION_BOSSES: gold *= 1.5f; break;
    case MISSION_TIME:
    case MISSION_MARCH: {
      constexpr float kByVariant[3] = {1.05f, 1.1f, 1.2f};
      gold *= kByVariant[std::clamp(params.m_iStageValue, 0, 2)];
      break;
    }
    default: break;
  }
  return std::min(gold, kMostMissionGold);
}

}  // namespace

// Books the end of a battle that was won, or of a run that lasted as long as it could; once.
void CXGameUIStage::OnSetStageClear() {
  if (m_bStageClearDone != 0) return;
  const XSaveTogether saves;  // the stage, what it pays, and its gift
  CXGameUIParams& params = Params();
  m_bStageClearDone = 1;
  m_iClearedStage = params.m_iCurrentStage;
  m_bResultShown = 1;
  m_iResultTick = 1;
  ResetVisibleAdFullReward();
  const int mode = params.m_iGameMode;
  const bool mission = IsMissionStage();
  if (mode == MODE_STAGE) ShowBannerFromStage(params.m_iCurrentStage);
  if (mode == MODE_SHARK) ShowBannerFromStage(params.m_iCurrentShark);
  if (mode == MODE_SHOWDOWN) params.m_iBattleEnded = 1;
  if (mode == MODE_COLONY) {
    m_bResultShown = 0;
    m_iResultTick = 0;
    params.m_iCampaignEnded = 1;
    ConquerBuilding();
    SetRenderBattle();
  }
  // The windows over a march need its HUD.
  CXGameUIScene& scene = *GetGameUIScene();
  if (scene.m_iUISharkRankings == 0) scene.m_XPlayerControllerAction.bMove = 1;
  GetGameUIJoyPad()->OnResetButtons();

  const int newProgress = mission ? 0 : CountProgress();
  OnSetGameResult(newProgress);
  OnSetGamePlayerExp();
  if (mode != MODE_STAGE && mode != MODE_SHARK) params.ResetBattleGameParams();
  AddTo(GetSave<CXFileIOOptions>()->m_iReviewCount, 1);
  if (mode == MODE_VS) AddTo(GetSave<CXFileIOOptionsExt>()->m_iPVPWin, 1);
  if (mode == MODE_SHARK) BookSharkMarch();
  StoreSave<CXFileIOGame>();
  StoreSave<CXFileIOGameExt>();
  StoreSave<CXFileIOOptionsExt>();
  StoreSave<CXFileIOOptions>();
  StoreSave<CXFileIOCostumeEquip>();
}

// 1 when this clear opened a new stage.
int CXGameUIStage::CountProgress() {
  const CXGameUIParams& params = Params();
  if (params.m_iGameMode == MODE_STAGE && params.m_iCurrentStage >= ClearedStages()) {
    ++ClearedStages();
    SetRewardStageMode(ClearedStages());
    Post(kPostCopy);
    GetBattleState()->SetBattleMissionStage(params.m_iCurrentStage + 1);
    return 1;
  }
  int& best = GetSave<CXFileIOOptionsExt>()->m_iSharkStagesCleared;
  if (params.m_iGameMode == MODE_SHARK && params.m_iCurrentShark >= best) {
    ++best;
    Post(kPostCopy);
    return 1;
  }
  return 0;
}

void CXGameUIStage::OnSetGameResult(int newProgress) {
  CXGameUIParams& params = Params();
  const int mode = params.m_iGameMode;
  if (mode == MODE_SHARK) return;
  const bool mission = newProgress == 0 && IsMissionStage();
  params.m_iBattleResult = 1;
  XGameResult& result = m_XGameResult;
  int level = params.m_iCurrentStage;
  if (mode == MODE_WAVE) level = params.m_iCurrentWave;
  if (mode == MODE_ZOMBIES) level = params.m_iCurrentZombies;
  if (mode == MODE_COLONY || mode == MODE_SHOWDOWN) {
    level = 0;
    result.fClearGold = result.fGetGold = 0;
  }
  OnSetEnemiesDead();

  float gold = ClearGold(level);
  if (mission) {
    gold = MissionGold(gold);
    result.iGems = static_cast<int>(gold / 1200);
  } else {
    gold = std::min(gold, kMostGold);
  }
  XBattleState& scene = *GetBattleState();
  const float share = newProgress != 0 ? 1.0f : 0.6f;
  scene.GetChangedModeLV(gold, 0.3f);
  scene.GetChangedModeLV(result.fExp, 0.3f);
  result.fClearGold = gold * share;
  result.fExp *= share;
  if (mode == MODE_VS) SetVSResult();
  if (mode == MODE_STAGE && params.m_iCurrentStage >= 3 && newProgress == 1) SetTimeBonus();
  if (mode == MODE_COMBAT) SetCombatResult();
  SetScore();
  BookResult();
  OfferReviewBonus(mission);
  if (mission) {
    EndMission();
    GetSystemFiles()->ResetGameUIFileTXT(kTextColonyHints);
  } else {
    BookRecords();
  }
}

float CXGameUIStage::ClearGold(int level) const {
  const int stage = Params().m_iCurrentStage;
  const float tool = GetSave<CXFileIOGame>()->m_XBaseLevelIO[kToolGold - kFirstPart].fLV;
  float gold = 500.0f * static_cast<float>(level) + 500;
  gold = std::min(gold + gold * 0.1f * tool, 3000 * tool + 7000);
  const float base = gold;
  if (Params().m_iGameMode == MODE_STAGE && stage % 10 == 0)
    gold += 100.0f * static_cast<float>(level);
  const int minutes = std::min(GetBattleState()->m_iBattleTick / 30 / 60, 100);
  gold += 100.0f * static_cast<float>(minutes);
  platform::log("Stage Gold Bonus, %.2f %d (%d, %d)", gold, minutes, static_cast<int>(base), level);
  return gold;
}

void CXGameUIStage::SetVSResult() {
  const CXGameUIParams& params = Params();
  XGameResult& result = m_XGameResult;
  SetGameClearPVP();
  const auto own = std::find_if(m_vecRankingPVP.begin(), m_vecRankingPVP.end(),
                                [](const auto& row) { return row->iSide == 0; });
  const CXGameRankingPVP* entry = own != m_vecRankingPVP.end() ? own->get() : nullptr;
  if (params.m_iVSValue01 != 0) {
    result.fExp = 2.0f * static_cast<float>(params.m_iVSValue01);
    result.fClearGold = static_cast<float>(entry != nullptr ? entry->iScore : params.m_iVSValue01);
  }
  if (params.m_iVSValue02 != 0) {
    result.fExp = 2000.0f * static_cast<float>(params.m_iVSValue02);
    result.iGems = entry != nullptr ? entry->iScoreEx : params.m_iVSValue02;
  }
}

// A new stage pays more the faster it was won and the less the base has lost.
void CXGameUIStage::SetTimeBonus() {
  const int stage = Params().m_iCurrentStage;
  XGameResult& result = m_XGameResult;
  m_iPlayedMinutes = m_iClearFrames / 1800;
  m_iParMinutes = std::clamp((stage + 24) / 25 + 1 - (stage > 150 ? 1 : 0), 1, 30);
  if (m_iParMinutes < m_iPlayedMinutes) {
    const int late = m_iPlayedMinutes / m_iParMinutes;
    result.fExp = std::max(result.fExp * (1 - 0.6f * static_cast<float>(late)), 0.0f);
  } else {
    result.iGems = std::clamp(static_cast<int>(result.fClearGold / 1000), 10, 1000);
    result.fExp = std::max(result.fExp, 1400.0f);
    const float whole = 1 + 0.5f * BaseShare(GetBattleState()->m_pXBase[0]);
    result.fClearGold *= whole;
    result.fExp *= whole;
    const int early = (m_iParMinutes - m_iPlayedMinutes + 1) / m_iParMinutes;
    result.fExp *= static_cast<float>(1 + early) * 3;
  }
  if (stage != 9 && stage != 19 && stage != 29) return;
  for (const int item : kStageItems) {
    XGameItemStock& stock = GetSave<CXFileIOGame>()->m_XFactoryItemIO[item];
    AddTo(stock.iCount, 1);
    stock.bOwned = 1;
  }
}

void CXGameUIStage::SetCombatResult() {
  CXGameUIParams& params = Params();
  const XBattleState& scene = *GetBattleState();
  m_XGameResult.fClearGold = static_cast<float>(params.m_iCombatStep);
  params.m_iCurrentScore += static_cast<int>(3000 * BaseShare(scene.m_pXBase[0]));
  const XBattleGAS& reserve = scene.m_XBattleGASReserve[0];
  if (reserve.fGAS != 0 && reserve.fGASMax != 0)
    params.m_iCurrentScore += static_cast<int>(3000 * reserve.fGAS / reserve.fGASMax);
}

void CXGameUIStage::SetScore() {
  const CXGameUIParams& params = Params();
  CXFileIOGame& game = *GetSave<CXFileIOGame>();
  XGameResult& result = m_XGameResult;
  platform::log("fCurrentScore = %.2f", game.m_fScore);
  if (game.m_fScore > kBrokenScore) game.m_fScore = 99999;
  if (params.m_iGameMode == MODE_STAGE) result.fExp = std::max(result.fExp, 100.0f);
  result.fScore = result.fExp;
  if (params.m_iGameMode == MODE_WAVE)
    result.fScore = result.fExp = static_cast<float>(params.m_iDamagedWave);
  if (params.m_iGameMode == MODE_COMBAT) result.fScore = static_cast<float>(TakeCombatScore());
  if (params.m_iGameMode == MODE_ZOMBIES)
    result.fScore = static_cast<float>(params.m_iDamagedZombies);
}

void CXGameUIStage::BookResult() {
  CXFileIOGame& game = *GetSave<CXFileIOGame>();
  XGameResult& result = m_XGameResult;
  result.fBookedGold = result.fGetGold;
  result.iBookedGems = result.iGems;
  result.fGoldTotal = game.m_fGold + result.fClearGold + result.fGetGold;
  XGameRecordsIO& totals = game.m_XGameRecords;
  totals.fExp += result.fExp;
  AddTo(totals.iScore, std::trunc(result.fExtraScore));
  AddTo(totals.iGold, std::trunc(result.fGetGold));
  AddTo(totals.iTicks, GetBattleState()->m_iBattleTick);
  AddTo(totals.iWins, 1);
  game.m_fScore += result.fScore;
  game.m_fGems += static_cast<float>(result.iGems);
  game.m_fGold = result.fGoldTotal;
  StoreSave<CXFileIOGame>();
  StoreSave<CXFileIOGameExt>();
}

// Adds the points that a combat match has made since the last time to the player's total.
int CXGameUIStage::TakeCombatScore() {
  constexpr int kOverflown = 9999999;  // what is left of a total that no int can hold
  int& total = GetSave<CXFileIOOptionsExt>()->m_iScoreCombat;
  const int score = std::exchange(Params().m_iCurrentScore, 0);
  const std::int64_t sum = std::int64_t{total} + score;
  const bool fits = total >= 0 && sum >= 0 && sum <= std::numeric_limits<int>::max();
  total = fits ? static_cast<int>(sum) : kOverflown;
  return score;
}

// The last foes fall behind the result, which shows what they leave. Marches pay at once. Who goes
// while the last fort still burns has his result at once.
void CXGameUIStage::BookLateMoney() {
  const int mode = Params().m_iGameMode;
  const bool runEnds = (mode == MODE_WAVE || mode == MODE_ZOMBIES) && m_iGameOverTick > 1 &&
                       GetGameOverContinue() == 0;
  if ((m_iStageClearTick > 1 || runEnds) && m_bGameOverDone == 0) OnSetStageClear();
  if (m_iGameOverTick > 1 && m_bResultShown == 0 && GetGameOverContinue() == 0) {
    if (mode == MODE_STAGE && m_iMissionKind == 0) OnSetGameOver();
    if (mode == MODE_COMBAT) {
      TakeCombatScore();
      StoreSave<CXFileIOOptionsExt>();
    }
  }
  if (m_bResultShown == 0 || mode == MODE_SHARK) return;
  if (mode == MODE_COMBAT) StoreSave<CXFileIOOptionsExt>();  // the late points
  XGameResult& result = m_XGameResult;
  const float gold = result.fGetGold - result.fBookedGold;
  const int gems = result.iGems - result.iBookedGems;
  if (gold == 0 && gems == 0) return;
  result.fBookedGold = result.fGetGold;
  result.iBookedGems = result.iGems;
  CXFileIOGame& game = *GetSave<CXFileIOGame>();
  AddTo(game.m_XGameRecords.iGold, std::trunc(gold));
  game.m_fGold += gold;
  game.m_fGems += static_cast<float>(gems);
  StoreSave<CXFileIOGame>();
}

// What a rewarded video would add.
void CXGameUIStage::OfferReviewBonus(bool mission) {
  const XGameResult& result = m_XGameResult;
  m_iFullRewardGold = m_iFullRewardGems = 0;
  if (mission) return;
  const float earned = result.fGetGold + result.fClearGold;
  if (earned > 5000)
    m_iFullRewardGold = static_cast<int>(std::min(2 * earned, 5000000.0f)) / 100 * 100;
  if (result.iGems <= 10) return;
  const int mode = Params().m_iGameMode;
  if (mode != MODE_VS && mode != MODE_ZOMBIES && CXSurface::IsRandom(100, 30) == 0) return;
  m_iFullRewardGold = 0;
  m_iFullRewardGems = std::min(result.iGems, 5000);
}

void CXGameUIStage::BookRecords() {
  const CXGameUIParams& params = Params();
  CXFileIOOptionsExt& options = *GetSave<CXFileIOOptionsExt>();
  if (params.m_iGameMode == MODE_WAVE) {
    options.m_iWaveSaved = 0;  // an autosaved run is paid by this result
    int& best = CXGameUISingletons::GetInstPtr()->m_iSeasonWave == 1 ? options.m_iBestDamagedWave02
                                                                     : options.m_iBestDamagedWave;
    best = std::max(best, params.m_iDamagedWave);
    platform::log("3. XParams->m_iDamagedWave, %d", params.m_iDamagedWave);
    StoreSave<CXFileIOOptionsExt>();
  }
  if (params.m_iGameMode == MODE_ZOMBIES) {
    options.m_iZombiesSaved = 0;
    options.m_iBestDamagedZombies =
        std::max(options.m_iBestDamagedZombies, params.m_iDamagedZombies);
    platform::log("3. XParams->m_iDamagedZombies, %d", params.m_iDamagedZombies);
    StoreSave<CXFileIOOptionsExt>();
  }
  if (params.m_iGameMode == MODE_SHOWDOWN) SendShowdownResult();
}

void CXGameUIStage::OnSetGamePlayerExp() {
  constexpr int kHeroCount = kUnitFamilies[kHeroes].iCount;
  constexpr int kCostumes = 64;
  const CXFileIOGameExt& units = *GetSave<CXFileIOGameExt>();
  CXFileIOCostumeEquip& costumes = *GetSave<CXFileIOCostumeEquip>();
  for (int hero = 0; hero < kHeroCount; ++hero) {
    const int worn =
        static_cast<int>(units.m_XPlayerLevelIO[kLevelHeroes][hero].XParts[ID_PARTS06].fLV);
    if (worn <= 0 || worn >= kCostumes) continue;
    const float gathered = m_XCostumeEquipIO[hero].XCostume[worn].fExp;
    if (gathered == 0) continue;
    float& saved = costumes.m_XCostumeEquip[0][hero].XCostume[worn].fExp;
    saved = std::min(saved + std::min(gathered, 0.01f), 100.0f);
    platform::log("OnSetGamePlayerExp, %d, %.6f", hero, saved);
  }
}

// Every tenth stage brings a gift. It lies in its box at once, which opens after the result.
void CXGameUIStage::SetRewardStageMode(int clearedCount) {
  if (clearedCount % 10 != 0) return;
  const int gold = 3000 * clearedCount + 10000;
  platform::log("Stage %s\nGold +%d",
                CXSystemFiles::GetComma(static_cast<uint64_t>(clearedCount)).c_str(), gold);
  GetGameUIScene()->m_bGameServerGiftHold = m_bStageGift = 1;
  CXGameUISingletons::GetInstPtr()->AddGameUIGift(GIFT_GOLD, gold, 0);
  GetGameUIScene()->OnSetGameGift();
}

// The battle waits until the box closes.
void CXGameUIStage::OpenStageGift() {
  m_bStageGift = 0;
  CXGameUIScene& scene = *GetGameUIScene();
  scene.m_iGameServerGift = scene.m_bGameServerGiftLocal = scene.m_iGameServerGiftAutoClose = 1;
  scene.SetUIPause();
}

void CXGameUIStage::SetGameClearPVP() {
  const int sides = 2 * std::clamp(Params().m_iBattleTeamMode, 0, 3);
  const bool cleared = m_iStageClearTick != 0;
  for (int side = 0; side < sides; ++side) {
    const XGameUploadDatas& player = CXGameUISingletons::GetInstPtr()->m_tGamePVPUploadDatas[side];
    auto row = std::make_unique<CXGameRankingPVP>();
    row->strName = player.strName;
    row->iPortrait = player.iNation;
    row->iUnitID = player.iLeaderUnit;
    row->iUnitGroup = player.iFamily;
    row->iLevel = player.iLeaderLevel;
    row->iCostume = player.iLeaderCostume;
    row->iCount = CXGameUISingletons::GetInstPtr()->m_iKillCount[side];
    row->iSide = side;
    const bool won = cleared == (side % 2 == 0);
    if (won)
      PayRanking(*row, side);
    else
      row->bDimmed = 1;
    if (cleared && side % 2 == 1) TakeRankingPoints(side);
    m_vecRankingPVP.push_back(std::move(row));
  }
  if (cleared) CXGameUISingletons::GetInstPtr()->m_iPVPCleared = 1;
}

// The winners share the stake by what they have destroyed. Players from the lists get a gift: the
// armies of the others are drawn, whoever lends them his name.
void CXGameUIStage::PayRanking(CXGameRankingPVP& row, int side) {
  const CXGameUIParams& params = Params();
  const auto share = [&](int stake) {
    const auto more = static_cast<int64_t>(stake) * row.iCount / 2500;
    return stake + static_cast<int>(std::clamp<int64_t>(more, 0, stake));
  };
  row.iScore = share(params.m_iVSValue01);
  row.iScoreEx = share(params.m_iVSValue02);
  const XGameUploadDatas& player = CXGameUISingletons::GetInstPtr()->m_tGamePVPUploadDatas[side];
  const std::string code = player.strUserID;
  if (player.iLoadedLeader == 0 || !IsSoundName(code)) return;
  // One gift for both: the folder keeps one file for each player.
  XGameServerUpdate gift;
  gift.m_vValue = PVRTVec3(row.iScore / 100, row.iScoreEx / 100, 0);
  if (gift.m_vValue.x == 0 && gift.m_vValue.y == 0) return;
  std::copy_n(code.c_str(), code.size(), gift.m_szName2);
  Post(kPostVSGift, gift);
}

// A beaten opponent who stands higher in the lists gives some of the difference.
void CXGameUIStage::TakeRankingPoints(int side) {
  CXGameUISingletons& registry = *CXGameUISingletons::GetInstPtr();
  XGameUploadDatas& own = registry.m_tGamePVPSavedID[0];
  const auto theirs = registry.m_tGamePVPUploadDatas[side].uiPowerScore;
  if (theirs <= own.uiPowerScore) return;
  constexpr int kPercent[3] = {5, 25, 100};
  const int rank = std::clamp(GetSave<CXFileIOOptionsExt>()->m_iAllyRankLevel, 0, 2);
  const auto won = (theirs - own.uiPowerScore) * static_cast<unsigned>(kPercent[rank]) / 100;
  platform::log("SetGameClearPVP, uiPVPScore, %llu = %llu + %llu",
                static_cast<unsigned long long>(own.uiPVPScore + won),
                static_cast<unsigned long long>(own.uiPVPScore),
                static_cast<unsigned long long>(won));
  own.uiPVPScore += won;
  own.uiPowerScore += won;
  PostScore(static_cast<float>(own.uiPVPScore));
}
