#include <gtest/gtest.h>

#include <climits>
#include <filesystem>
#include <limits>
#include <map>
#include <memory>
#include <random>
#include <typeinfo>

#include "data/equipment.h"
#include "data/game_gift.h"
#include "data/level_caps.h"
#include "data/unit_families.h"
#include "net/cloud_save.h"
#include "net/network.h"
#include "net/request_table.h"
#include "net/upload.h"
#include "platform/files.h"
#include "support/running_game.h"
#include "support/usual_save.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/production/create_button.h"
#include "ui/battle/scene.h"
#include "ui/modes/campaign_buildings.h"
#include "ui/modes/vs_slots.h"

namespace {

using enum XCloudField;

// A text whose every value is there, and small enough for any field
std::string MakeFullText(const std::string& code) {
  std::mt19937 random(5);
  std::string numbers;
  for (int i = 0; i < 5000; ++i) numbers += std::to_string(random() % 3 + 1) + " ";
  const auto player = std::make_unique<XGameUploadDatas>();
  ReadCloudText(numbers, *player, kNewDeck02);
  player->strUserID = code;
  player->iVersion = 1;
  player->uiGold = uint64_t{5} << 30;  // more than an int
  player->uiParams[1] = uint64_t{1} << 60;
  player->strName = "Jo,Smith(3)";
  player->iProgressShared = 0;                 // only of the second season
  player->uiPVPScore = 0;                      // comes with the player's own file
  GetSave<CXFileIOOptions>()->m_iAdsFree = 1;  // who has the faster game sees none
  player->strLater = WriteLater();
  return WriteCloudText(*player);
}

std::string WriteSaves() { return CCNetwork::SetGameUploadDatas({}); }

// The files of the player's progress
std::string ReadFiles() {
  std::string bytes;
  for (const char* name : {"deviceid", "options", "optionsext", "game", "gameext", "gameequip",
                           "gamemaxlv", "costumequip", "battleship", "gameparamsuint64",
                           "gamepilot", "gamegift", "campaignbuildings"})
    bytes += platform::readFile(platform::savePath(std::string("xfileio_") + name + ".csv"))
                 .value_or("none");
  return bytes;
}

class CloudRestore : public ::testing::Test {
 protected:
  CloudRestore() { SetUsualSave(12); }

  RunningGame game;
};

TEST_F(CloudRestore, BringsEveryFieldBack) {
  const std::string text = MakeFullText(GetSave<CXFileIODeviceID>()->m_szGameID);
  ASSERT_EQ(RestoreProgress(text), XRestored::kStored);
  EXPECT_EQ(WriteSaves(), text);
}

// Texts of earlier versions lie on the server, and other players read them.
TEST_F(CloudRestore, WhatThePlayerHasKeepsItsPlaceInTheText) {
  CXFileIOGame& main = *GetSave<CXFileIOGame>();
  CXFileIOOptions& options = *GetSave<CXFileIOOptions>();
  CXFileIOOptionsExt& counters = *GetSave<CXFileIOOptionsExt>();
  CXFileIOGameParamsUint64& times = *GetSave<CXFileIOGameParamsUint64>();
  CXFileIOGameEquip& equip = *GetSave<CXFileIOGameEquip>();
  XPlayerLevelIO& fort = GetSave<CXFileIOBattleShip>()->m_XShipLevelIO[0];
  const auto level = [](int family) -> float& {
    return GetSave<CXFileIOGameExt>()->m_XPlayerLevelIO[family][0].fLV;
  };
  const auto deck = [](int number) -> int& {
    return GetSave<CXFileIOGameExt>()->m_XBattleSlot[number][0].iDeckID;
  };
  constexpr int kFirst = 7001;
  int next = kFirst;
  const auto count = [&next](auto&... words) {
    ((words = static_cast<std::remove_reference_t<decltype(words)>>(next++)), ...);
  };
  count(GetClearedStages(), main.m_fGold, main.m_fGems, equip.m_fBlackStone,
        options.m_iInAppsGoldTotal, options.m_iInAppsGemsTotal, counters.m_iFreeGoldAdCount,
        counters.m_iPVPWin, counters.m_iBestDamagedWave, level(kLevelHeroes), level(kLevelDroids),
        level(kLevelBugs), main.m_XBaseLevelIO[0].fLV, equip.m_XGameEquipItems[0][0].iLV,
        deck(kLevelHeroes), fort.fLV, fort.XParts[0].fLV, fort.XParts[4].fLV,
        counters.m_iGameSpeed2XBought, counters.m_iGameSpeed3XSeconds, level(kLevelDevils),
        deck(kLevelDroids), deck(kLevelBugs), deck(kLevelDevils), counters.m_iBattleFamily,
        counters.m_iSharkStagesCleared, times.m_uTotalShark, counters.m_iUniform,
        equip.m_XGameEquipItems[1][0].iLV, times.m_uPackMonthly[0], deck(4), counters.m_iNewDeck01,
        counters.m_iNewDeck02, deck(5));

  const std::string text = WriteSaves();
  size_t at = 0;
  for (int number = kFirst; number < next; ++number) {
    at = text.find(std::to_string(number), at);
    ASSERT_NE(at, std::string::npos) << number;
  }
}

TEST_F(CloudRestore, TheRunningGameGoesOnWithIt) {
  ASSERT_TRUE(game.loadView());
  const std::string text = WriteSaves();
  const int stages = GetClearedStages();
  SetUsualSave(1);
  ASSERT_EQ(RestoreProgress(text), XRestored::kStored);
  game.steps(1);
  ASSERT_TRUE(game.loadView());
  EXPECT_EQ(GetClearedStages(), stages);
  EXPECT_EQ(WriteSaves(), text);
}

// The records are stored one after the other. When the game ends between two of them, it starts
// again with the mixture, and the same text completes it.
TEST(CloudRestoreTwice, CompletesAnInterruptedOne) {
  const TempFolder saves;
  std::string text;
  {
    RunningGame game;
    ASSERT_TRUE(game.loadView());
    SetUsualSave(40);
    text = WriteSaves();
    SetUsualSave(2);
    for (const auto& [name, bytes] : game.saves.contents()) saves.write(name, bytes);
    ASSERT_EQ(RestoreProgress(text), XRestored::kStored);
    for (const char* stored : {"deviceid", "options", "optionsext", "game"}) {
      const std::string name = std::string("xfileio_") + stored + ".csv";
      saves.write(name, game.saves.contents().at(name));
    }
  }
  platform::Settings settings;
  settings.saves = saves.path("");
  RunningGame game(settings);
  ASSERT_TRUE(game.loadView());
  EXPECT_NE(WriteSaves(), text);
  ASSERT_EQ(RestoreProgress(text), XRestored::kStored);
  EXPECT_EQ(WriteSaves(), text);
}

// --- All that a player can own ---

// Counters that aren't the device's own
constexpr int CXFileIOOptionsExt::*kEarned[] = {&CXFileIOOptionsExt::m_iScoreCombat,
                                                &CXFileIOOptionsExt::m_iBestDamagedWave,
                                                &CXFileIOOptionsExt::m_iBestDamagedWave02,
                                                &CXFileIOOptionsExt::m_iBestDamagedZombies,
                                                &CXFileIOOptionsExt::m_iPVPWin,
                                                &CXFileIOOptionsExt::m_iPVPLose,
                                                &CXFileIOOptionsExt::m_iGameSpeed2XSeconds,
                                                &CXFileIOOptionsExt::m_iGameSpeed3XSeconds,
                                                &CXFileIOOptionsExt::m_iSharkStagesCleared,
                                                &CXFileIOOptionsExt::m_iDailyBonusDays,
                                                &CXFileIOOptionsExt::m_iDailyLastDate,
                                                &CXFileIOOptionsExt::m_iAllHeroesPackCount,
                                                &CXFileIOOptionsExt::m_iUnlockAll,
                                                &CXFileIOOptionsExt::m_iSeasonLimit,
                                                &CXFileIOOptionsExt::m_iFactoryPackClaimed,
                                                &CXFileIOOptionsExt::m_iPageLinkReward,
                                                &CXFileIOOptionsExt::m_iWaveSavedGold,
                                                &CXFileIOOptionsExt::m_iZombiesSavedGems};

// Everything is at its highest level, and all further ones are bought, but not reached yet. Whoever
// adds something that players own or earn adds it here, too.
void OwnEverything() {
  SetUsualSave(60);
  CXFileIOGame& game = *GetSave<CXFileIOGame>();
  CXFileIOGameMaxLV& more = *GetSave<CXFileIOGameMaxLV>();
  CXFileIOBattleShip& ships = *GetSave<CXFileIOBattleShip>();
  auto& equipment = GetSave<CXFileIOGameEquip>()->m_XGameEquipItems;
  game.m_fGold = 5e9f;
  game.m_fGems = 700;
  const auto raise = [](const XLevelCap& cap, auto& level, auto& extra) {
    level = static_cast<std::remove_reference_t<decltype(level)>>(std::max(cap.iBase - 1, 0));
    extra = static_cast<std::remove_reference_t<decltype(extra)>>(cap.iExtra + cap.iBonus);
  };
  for (int family = kHeroes; family <= kDevils; ++family)
    for (int i = 0; i < kUnitFamilies[family].iCount; ++i) {
      XPlayerLevelIO& unit =
          GetSave<CXFileIOGameExt>()->m_XPlayerLevelIO[kUnitFamilies[family].eLevels][i];
      unit = {.XParts = {{0, 1}, {0, 2}, {0, 3}, {0, 40}}, .bBuy = 1};
      if (family == kHeroes) unit.XParts[ID_PARTS05].fLV = 9;
      raise(GetUnitCap(family, i), unit.fLV, more.m_XUnitMaxLV[family][i].iExtraLV);
    }
  // Gifts go further than what can be bought.
  GetSave<CXFileIOGameExt>()->m_XPlayerLevelIO[kLevelHeroes][5].fLV = 99;
  for (int i = 0; i < kBaseParts; ++i) {
    game.m_XBaseLevelIO[i].bBuy = 1;
    raise(GetPartCap(i), game.m_XBaseLevelIO[i].fLV, more.m_XItemMaxLV[0][i].iExtraLV);
  }
  for (int i = 0; i < kBattleShips; ++i) {
    XPlayerLevelIO &ship = ships.m_XShipLevelIO[i], &extra = ships.m_XShipMaxLV[i];
    ship.bBuy = 1;
    raise(GetShipCap(i), ship.fLV, extra.fLV);
    for (int weapon = 0; weapon < 6; ++weapon)
      raise(GetWeaponCap(weapon, i), ship.XParts[weapon].fLV, extra.XParts[weapon].fLV);
  }
  ships.m_iShipIndex = FindStrongestShip(ships.m_XShipLevelIO);
  for (int i = 0; i < kSuitKind.iCount; ++i) {
    equipment[0][i].bBuy = 1;
    equipment[0][i].iQuest = i < 8 ? i + 1 : 0;
    raise(GetSuitCap(i), equipment[0][i].iLV, more.m_XItemMaxLV[2][i].iExtraLV);
  }
  for (int i = 0; i < 3; ++i) equipment[1][i] = {.bBuy = 1, .iLV = 2};
  for (const auto& [kind, item, family, unit, slot] : {std::tuple(kSuitKind, 3, kHeroes, 40, 2),
                                                       {kSuitKind, 4, kDevils, 0, 0},
                                                       {kMechanicKind, 2, kHeroes, 0, 4}}) {
    equipment[kind.iPage][item].iWearer = kUnitFamilies[family].iFirstCard + unit;
    equipment[kind.iPage][item].iSlot = slot;
    GetSave<CXFileIOGameEquip>()->m_XGameEquipPlayerSlot[family][unit].iItem[slot] =
        kind.iFirst + item;
  }
  for (XGameItemStock& item : game.m_XFactoryItemIO) item = {1, 7};
  for (int hero = 0; hero < 64; ++hero)  // his own look
    GetSave<CXFileIOCostumeEquip>()->m_XCostumeEquip[0][hero].XCostume[0].bBuy = 1;
  GetSave<CXFileIOGamePilot>()->m_XPlayerLevelIO[0][kMachineHero].fLV = 4;
  GetSave<CXFileIOGameGift>()->m_XFileGameGift[0] = {1, 0, GIFT_GOLD, 20000, 7};
  GetSave<CXFileIOGameGift>()->m_XFileGameGift[49] = {1, 0, GIFT_GEMS, 30, 2};
  for (int i = 0; i < XCampaignState::kBuildings; i += 2) {
    const XCampaignBuildingInfo& info = c_XCampaignBuildings[i];
    GetSave<CXFileIOCampaignBuildings>()->m_XBuildings[0][i] = {
        .iConquered = 1,
        .iLV = i % CXCampaignBuildings::kLevels,
        .iState = i % 4 == 0 ? CXCampaignLedger::kReady : CXCampaignLedger::kProducing,
        .iStateTime = 1704110400,
        .bUpgrade = i % 4 / 2,
        .iUpgradeTime = 1704110400,
        .fEarnLV = static_cast<float>(info.iEarnLVMax)};
  }
  CXFileIOGameParamsUint64& packs = *GetSave<CXFileIOGameParamsUint64>();
  for (auto* starts : {&packs.m_uPackDaily, &packs.m_uPackMonthly, &packs.m_uPackEnded[0]})
    std::ranges::fill(*starts, 1704110400);
  CXFileIOOptions& options = *GetSave<CXFileIOOptions>();
  options.m_iAdsFree = options.m_bReviewDone = 1;
  for (int& bonus : options.m_iReviewBonus) bonus = 1;
  int value = 100;
  for (const auto counter : kEarned) GetSave<CXFileIOOptionsExt>()->*counter = ++value;
}

template <class... T>
std::map<std::string, std::string> Copy() {
  return {{typeid(T).name(), {reinterpret_cast<const char*>(GetSave<T>()), sizeof(T)}}...};
}

std::map<std::string, std::string> GetPossessions() {
  auto records =
      Copy<CXFileIOGame, CXFileIOGameExt, CXFileIOGamePilot, CXFileIOGameMaxLV, CXFileIOGameEquip,
           CXFileIOOptions, CXFileIOGameParamsUint64, CXFileIOGameGift, CXFileIOCampaignBuildings,
           CXFileIOCostumeEquip, CXFileIOBattleShip>();
  for (const auto counter : kEarned)
    records["counters"] += std::to_string(GetSave<CXFileIOOptionsExt>()->*counter) + " ";
  return records;
}

TEST(CloudRestoreTwice, ANewPhoneGetsAllThatThePlayerOwned) {
  std::string text;
  std::map<std::string, std::string> owned;
  {
    RunningGame game;
    ASSERT_TRUE(game.loadView());
    OwnEverything();
    text = WriteSaves();
    owned = GetPossessions();
  }
  RunningGame game;
  ASSERT_TRUE(game.loadView());
  ASSERT_EQ(RestoreProgress(text), XRestored::kStored);
  for (const auto& [record, bytes] : GetPossessions()) {
    const std::string& before = owned[record];
    const auto [at, other] = std::ranges::mismatch(bytes, before);
    EXPECT_EQ(at - bytes.begin(), static_cast<std::ptrdiff_t>(before.size()))
        << "the first byte of " << record << " that didn't come back";
  }
}

TEST_F(CloudRestore, TakesNothingFromWhatIsNoSave) {
  const std::string before = WriteSaves(), files = ReadFiles();
  std::mt19937 random(3);
  std::string noise(5000, ' ');
  for (char& letter : noise) letter = static_cast<char>(random());
  for (const std::string& text :
       {std::string(), std::string("<html><body>404 not found 1 2 3 4 5 6</body></html>"),
        std::string("code\n-1, 3, 4, 5, 6, \n"), std::string("code\n1, 3, 4, 5"),
        std::string("code\n1, 3, 4, 5, x6, \n7"), noise}) {
    EXPECT_EQ(RestoreProgress(text), XRestored::kRefused) << text;
    EXPECT_EQ(WriteSaves(), before);
    EXPECT_EQ(ReadFiles(), files);
  }
}

// What he wears stays on, as far as it is still his.
TEST_F(CloudRestore, WhatIsNotHisComesOffAndHisStrongestFortFlies) {
  ASSERT_TRUE(game.loadView());
  constexpr int kOwnSuit = kSuitKind.iFirst + 1, kOwnPlace = kSuitKind.iFirstSlot + 1;
  const std::string text = [] {
    CXFileIOBattleShip& ships = *GetSave<CXFileIOBattleShip>();
    ships.m_XShipLevelIO[1] = {.fLV = 20, .bBuy = 1};
    GetEquipment(kSuitKind, kOwnSuit).bBuy = 1;
    return WriteSaves();
  }();
  constexpr int kSuit = kSuitKind.iFirst + 4, kWalker = kMechanicKind.iFirst + 2;
  const auto wear = [](const XEquipmentKind& kind, int item, int place) {
    XGameEquipItems& saved = GetEquipment(kind, item);
    saved.bBuy = 1;
    saved.iWearer = kUnitFamilies[kHeroes].iFirstCard;
    saved.iSlot = place - kind.iFirstSlot;
    GetSave<CXFileIOGameEquip>()->m_XGameEquipPlayerSlot[kHeroes][0].iItem[place] = item;
  };
  GetSave<CXFileIOBattleShip>()->m_XShipLevelIO[3].bBuy = 1;
  GetSave<CXFileIOBattleShip>()->m_iShipIndex = 3;
  wear(kSuitKind, kSuit, kSuitKind.iFirstSlot);
  wear(kSuitKind, kOwnSuit, kOwnPlace);
  wear(kMechanicKind, kWalker, kMechanicKind.iFirstSlot);
  StoreProgress();
  ASSERT_EQ(RestoreProgress(text), XRestored::kStored);
  game.steps(1);
  ASSERT_TRUE(game.loadView());
  EXPECT_EQ(GetSave<CXFileIOBattleShip>()->m_iShipIndex, 1);
  const auto& worn = GetSave<CXFileIOGameEquip>()->m_XGameEquipPlayerSlot[kHeroes][0].iItem;
  for (int place = 0; place < 8; ++place)
    EXPECT_EQ(worn[place], place == kOwnPlace ? kOwnSuit : 0) << place;
  EXPECT_EQ(FindWearer(kSuitKind, kOwnSuit).iFamily, kHeroes);
  EXPECT_EQ(GetEquipment(kSuitKind, kSuit).iWearer, 0);
  EXPECT_EQ(GetEquipment(kMechanicKind, kWalker).iWearer, 0);
  ASSERT_TRUE(game.startStage(3));
  game.steps(60);
  const auto& deck = GetGameUIScene()->m_vecDeckButtons[0];
  ASSERT_FALSE(deck.empty());
  EXPECT_LT(deck.front()->GetPrice(), 1000) << "he rides no walker";
}

// His earlier save may be from before the level that a place needs.
TEST_F(CloudRestore, WhatNeedsAHigherLevelComesOff) {
  constexpr int kWithLocks = 4, kOlderSave = 1;
  constexpr struct {
    const XEquipmentKind& kind;
    int iFamily, iPlace, iUnlockAll;
    bool bStays;
  } kCases[] = {{kMechanicKind, kHeroes, 4, kWithLocks, false},
                {kMechanicKind, kHeroes, 4, kOlderSave, false},
                {kSuitKind, kDevils, 0, kWithLocks, true},
                {kSuitKind, kDevils, 1, kWithLocks, false},
                {kSuitKind, kDevils, 1, kOlderSave, true}};
  for (const auto& row : kCases) {
    SCOPED_TRACE(&row - kCases);
    const XUnitFamily& family = kUnitFamilies[row.iFamily];
    const int item = row.kind.iFirst + 2;
    XPlayerLevelIO& unit = GetSave<CXFileIOGameExt>()->m_XPlayerLevelIO[family.eLevels][0];
    int& worn =
        GetSave<CXFileIOGameEquip>()->m_XGameEquipPlayerSlot[row.iFamily][0].iItem[row.iPlace];
    XGameEquipItems& saved = GetEquipment(row.kind, item);
    TakeOff(row.kind, item);
    Options().m_iUnlockAll = row.iUnlockAll;
    saved.bBuy = unit.bBuy = 1;
    unit.fLV = 3;
    const std::string earlier = WriteSaves();
    unit.fLV = 45;
    saved.iWearer = family.iFirstCard;
    saved.iSlot = row.iPlace;
    worn = item;
    StoreProgress();
    for (const auto& [text, stays] : {std::pair(WriteSaves(), true), {earlier, row.bStays}}) {
      ASSERT_EQ(RestoreProgress(text), XRestored::kStored);
      EXPECT_EQ(worn, stays ? item : 0);
      EXPECT_EQ(saved.iWearer, stays ? family.iFirstCard : 0);
      EXPECT_EQ(saved.bBuy, 1);
    }
  }
}

// Seasons are opened once, and what is chosen must be open.
TEST_F(CloudRestore, SeasonsAndChoicesFollowIt) {
  ASSERT_TRUE(game.loadView());
  CXFileIOOptionsExt& counters = *GetSave<CXFileIOOptionsExt>();
  struct Device {
    int stages, season, wave, waveSeason;
  };
  const auto set = [&](const Device& device) {
    GetClearedStages() = device.stages;
    counters.m_iStageSeason = device.season;
    counters.m_iBestDamagedWave = device.wave;
    counters.m_iWaveSeason = device.waveSeason;
    counters.m_iBestDamagedZombies = 500000;  // opens no season
    StoreProgress();
  };
  constexpr Device kNew{0, 0, 0, 0}, kFirst{5, 0, 900, 0}, kSecond{1050, 1, 120000, 1};
  for (const auto& [backup, device] :
       {std::pair(kSecond, kNew), {kFirst, kSecond}, {kSecond, kFirst}, {kSecond, kSecond}}) {
    SCOPED_TRACE(backup.stages);
    set(backup);
    const std::string text = WriteSaves();
    set(device);
    counters.m_iGameSpeed = 2;
    counters.m_iStagePanelTarget = 1;
    Params().m_iDamagedWave = device.wave;
    ASSERT_EQ(RestoreProgress(text), XRestored::kStored);
    Registry().m_iSeasonStageValue = 0;  // the game was killed
    game.steps(1);
    ASSERT_TRUE(game.loadView());
    EXPECT_EQ(GetClearedStages(), backup.stages);
    EXPECT_EQ(Registry().m_iSeasonStage, backup.season);
    EXPECT_EQ(Registry().m_iSeasonWave, backup.waveSeason);
    EXPECT_EQ(counters.m_iGameSpeed + counters.m_iStagePanelTarget, 0);
  }
}

TEST_F(CloudRestore, LeavesRoomToCountOn) {
  std::string text = "code 1";
  for (int i = 0; i < 1561; ++i) text += " 2147483647";
  ASSERT_EQ(RestoreProgress(text), XRestored::kStored);
  EXPECT_EQ(GetClearedStages(), 999999);
  EXPECT_EQ(GetSave<CXFileIOOptionsExt>()->m_iSharkStagesCleared, 999999);
  EXPECT_EQ(GetSave<CXFileIOOptionsExt>()->m_iFreeGoldAdCount, 2000000000);
  EXPECT_EQ(GetSave<CXFileIOOptionsExt>()->m_iBattleFamily, 0);
}

TEST_F(CloudRestore, KeepsWhatTheTextDoesNotReach) {
  CXFileIOOptionsExt& counters = *GetSave<CXFileIOOptionsExt>();
  counters.m_iPVPWin = 12;
  counters.m_iFactoryGoldAdCount = 3;
  counters.m_iBattleFamily = 2;
  StoreSave<CXFileIOOptionsExt>();
  GetSave<CXFileIOGamePilot>()->m_XPlayerLevelIO[0][kMachineHero].fLV = 2;
  const float level = GetSave<CXFileIOGameExt>()->m_XPlayerLevelIO[kLevelHeroes][1].fLV;
  ASSERT_EQ(RestoreProgress("code\n1, 3, 4, -5, 6, \n7"), XRestored::kStored);
  EXPECT_EQ(GetClearedStages(), 3);
  EXPECT_EQ(GetSave<CXFileIOGame>()->m_fGold, 4);
  EXPECT_EQ(GetSave<CXFileIOGame>()->m_fGems, 0);
  EXPECT_EQ(GetSave<CXFileIOOptions>()->m_iInAppsGoldTotal, 7);
  EXPECT_EQ(counters.m_iPVPWin, 12);
  EXPECT_EQ(counters.m_iFactoryGoldAdCount, 3);
  EXPECT_EQ(counters.m_iBattleFamily, 2);
  EXPECT_EQ(GetSave<CXFileIOGameExt>()->m_XPlayerLevelIO[kLevelHeroes][1].fLV, level);
  EXPECT_EQ(GetSave<CXFileIOGamePilot>()->m_XPlayerLevelIO[0][kMachineHero].fLV, 2);
  EXPECT_STREQ(GetSave<CXFileIODeviceID>()->m_szPlayerName, "Player");
}

// Fillers stand for fields to come. A later game may have more parts, and numbers in them.
TEST_F(CloudRestore, TakesFromTheLastWordWhatItKnows) {
  const float& pilot = GetSave<CXFileIOGamePilot>()->m_XPlayerLevelIO[0][kMachineHero].fLV = 2;
  const XPlayerPartIO* parts = GetSave<CXFileIOGameExt>()->m_XPlayerLevelIO[kLevelHeroes][0].XParts;
  const auto& colony = GetSave<CXFileIOCampaignBuildings>()->m_XBuildings[0];
  const int& reviewed = GetSave<CXFileIOOptions>()->m_bReviewDone = 1;
  std::string old = WriteSaves();
  old.resize(old.find("counters"));
  std::string fillers;
  for (int i = 0; i < 100; ++i) fillers += "0, ";
  for (const std::string& nothing : {std::string(), fillers, std::string("pilots.1*pilot, ")}) {
    ASSERT_EQ(RestoreProgress(old + nothing), XRestored::kStored);
    EXPECT_EQ(pilot, 2) << nothing;
  }
  ASSERT_EQ(
      RestoreProgress(old + "new.7*counters.5*pilot.9.7*heroes.-5.70.99*colony.0.1.12.999.7, "),
      XRestored::kStored);
  EXPECT_EQ(GetSave<CXFileIOOptionsExt>()->m_iScoreCombat, 5);
  EXPECT_EQ(reviewed, 1);
  EXPECT_EQ(pilot, 4);
  EXPECT_EQ(parts[ID_PARTS04].fLV, 0);
  EXPECT_EQ(parts[ID_PARTS05].fLV, 9);
  EXPECT_EQ(GetSave<CXFileIOGameMaxLV>()->m_XUnitMaxLV[kHeroes][0].iExtraLV, 15);
  EXPECT_EQ(colony[0].iConquered, 0);
  EXPECT_EQ(colony[1].iLV, CXCampaignBuildings::kLevels - 1);
  EXPECT_EQ(colony[1].fEarnLV, c_XCampaignBuildings[1].iEarnLVMax);
  EXPECT_EQ(colony[1].iState, CXCampaignLedger::kReady);
}

// What no number is counts as nothing, and the rest is held to its range.
TEST_F(CloudRestore, MendsADamagedSave) {
  const float nan = std::numeric_limits<float>::quiet_NaN();
  float& pilot = GetSave<CXFileIOGamePilot>()->m_XPlayerLevelIO[0][kMachineHero].fLV = nan;
  XPlayerPartIO* parts = GetSave<CXFileIOGameExt>()->m_XPlayerLevelIO[kLevelHeroes][0].XParts;
  parts[ID_PARTS04].fLV = std::numeric_limits<float>::infinity();
  parts[ID_PARTS05].fLV = -3;
  int& score = GetSave<CXFileIOOptionsExt>()->m_iScoreCombat = INT_MIN;
  uint64_t& pack = GetSave<CXFileIOGameParamsUint64>()->m_uPackDaily[0] = ~uint64_t{0};
  XCampaignSaveEntry& building = GetSave<CXFileIOCampaignBuildings>()->m_XBuildings[0][0];
  building = {.iConquered = 1, .iLV = INT_MAX, .iStateTime = -5, .fEarnLV = nan};
  XFileGameGift& gift = GetSave<CXFileIOGameGift>()->m_XFileGameGift[0];
  gift = {1, 0, GIFT_GOLD, INT_MIN, 0};
  ASSERT_EQ(RestoreProgress(WriteSaves()), XRestored::kStored);
  for (const float value : {pilot, parts[ID_PARTS04].fLV, parts[ID_PARTS05].fLV})
    EXPECT_EQ(value, 0);
  EXPECT_EQ(score, 0);
  EXPECT_EQ(pack, 0);
  EXPECT_EQ(building.iLV, CXCampaignBuildings::kLevels - 1);
  EXPECT_EQ(building.iStateTime, 0);
  EXPECT_EQ(building.fEarnLV, c_XCampaignBuildings[0].iEarnLVMin);
  EXPECT_EQ(gift.m_iGiftAmount, INT_MIN);
}

// Their files on the server are gone. A gift of both the device and the text comes once.
TEST_F(CloudRestore, KeepsTheGiftsThatHaveComeToTheDevice) {
  XFileGameGift(&gifts)[64] = GetSave<CXFileIOGameGift>()->m_XFileGameGift;
  const auto amounts = [&] {
    std::vector<int> found;
    for (const XFileGameGift& gift : gifts)
      if (gift.m_iGiftUse != 0) found.push_back(gift.m_iGiftAmount);
    return found;
  };
  gifts[0] = {1, 0, GIFT_GOLD, 500, 7};
  gifts[1] = {1, 0, GIFT_GEMS, 30, 2};
  const std::string text = WriteSaves();
  gifts[0] = {1, 0, GIFT_GEMS, 2000, 0};  // the first was collected, and another has come
  for (int i = 0; i < 2; ++i) {
    ASSERT_EQ(RestoreProgress(text), XRestored::kStored);
    EXPECT_EQ(amounts(), (std::vector{500, 30, 2000}));
  }
}

TEST_F(CloudRestore, CountsLevelsAboveTheCapAsBought) {
  auto& units = GetSave<CXFileIOGameMaxLV>()->m_XUnitMaxLV;
  units[kHeroes][2].iExtraLV = 5;
  const auto player = std::make_unique<XGameUploadDatas>();
  TakeProgress(*player);
  player->tLevelHeroes[0].fLV = 52;
  player->tLevelHeroes[1].fLV = 47;
  player->tLevelHeroes[2].fLV = 45;
  player->tLevelHeroes[7].fLV = 70;
  player->tLevelDroids[7].fLV = 30;
  player->tEquipItems[14].iLV = 9;
  player->tShipLevels[1].fLV = 24;
  player->tShipLevels[0].XParts[5].fLV = 12;
  player->tShipLevels[31].fLV = 12;  // there is no such ship
  ASSERT_EQ(RestoreProgress(WriteCloudText(*player)), XRestored::kStored);
  EXPECT_EQ(units[kHeroes][0].iExtraLV, 4);
  EXPECT_EQ(units[kHeroes][1].iExtraLV, 0);
  EXPECT_EQ(units[kHeroes][2].iExtraLV, 5);
  EXPECT_EQ(units[kHeroes][7].iExtraLV, 26);
  EXPECT_EQ(GetSave<CXFileIOGameExt>()->m_XPlayerLevelIO[kLevelHeroes][7].fLV, 70);
  EXPECT_EQ(units[kDroids][7].iExtraLV, 10);
  EXPECT_EQ(GetSave<CXFileIOGameMaxLV>()->m_XItemMaxLV[2][14].iExtraLV, 2);
  const XPlayerLevelIO* ships = GetSave<CXFileIOBattleShip>()->m_XShipMaxLV;
  EXPECT_EQ(ships[1].fLV, 1);
  EXPECT_EQ(ships[0].XParts[5].fLV, 3);
  EXPECT_EQ(ships[31].fLV, 0);
}

TEST_F(CloudRestore, AnOldTextHasItsShipAmongTheTools) {
  const auto player = std::make_unique<XGameUploadDatas>();
  TakeProgress(*player);
  player->iVersion = 0;
  player->iFamily = 7;
  player->tLevelGame[0].fLV = 41;
  player->tLevelGame[8].fLV = 6;
  ASSERT_EQ(RestoreProgress(WriteCloudText(*player)), XRestored::kStored);
  const CXFileIOBattleShip& ships = *GetSave<CXFileIOBattleShip>();
  EXPECT_EQ(ships.m_XShipLevelIO[0].fLV, 41);
  EXPECT_EQ(ships.m_XShipLevelIO[0].XParts[2].fLV, 6);
  EXPECT_EQ(ships.m_XShipMaxLV[0].fLV, 2);
  EXPECT_EQ(GetSave<CXFileIOOptionsExt>()->m_iBattleFamily, 0);
}

TEST_F(CloudRestore, TellsWhenARecordCouldNotBeStored) {
  const std::string path = platform::savePath("xfileio_gamemaxlv.csv");
  std::filesystem::remove(path);
  std::filesystem::create_directory(path);
  EXPECT_EQ(RestoreProgress(MakeFullText("code")), XRestored::kNotStored);
  XReply reply;
  reply.strText = MakeFullText("code");
  EXPECT_FALSE(GetNetwork()->OnDownloadGameDownloadData02(reply));
}

TEST_F(CloudRestore, ANameHoldsTogetherInTheText) {
  CXFileIODeviceID& device = *GetSave<CXFileIODeviceID>();
  std::copy_n("Ab12cd34ef56", 13, device.m_szGameID);
  const auto player = std::make_unique<XGameUploadDatas>();
  for (const auto& [name, written] : {std::pair{" Jo \tSmith\x7f", "JoSmith"},
                                      {"\t ", "Ab12cd34e"},
                                      {"", "Ab12cd34e"},
                                      {"(\xc3\xa9|", "(\xc3\xa9|"}}) {
    std::copy_n(name, strlen(name) + 1, device.m_szPlayerName);
    ASSERT_TRUE(CCNetwork::SetUserIDGamePVP(WriteSaves(), *player));
    EXPECT_EQ(player->strName, written);
    EXPECT_EQ(player->iNation, GetSave<CXFileIOOptionsExt>()->m_iCurrentNation);
  }
  EXPECT_STREQ(device.m_szPlayerName, "(\xc3\xa9|");
}

TEST_F(CloudRestore, WhoeverSpentMuchSeesNoAds) {
  CXFileIOOptions& options = *GetSave<CXFileIOOptions>();
  options.m_iInAppsGemsTotal = 1000;
  WriteSaves();
  EXPECT_EQ(options.m_iAdsFree, 0);
  options.m_iInAppsGemsTotal = 1001;
  WriteSaves();
  EXPECT_EQ(options.m_iAdsFree, 1);
}

}  // namespace
