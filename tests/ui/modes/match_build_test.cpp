/*
 * Builds VS and combat matches from chosen options and checks the armies, bases, rewards and
 * counters they leave in the shared parameters and the scene. Slot 0 is the player; odd slots are
 * enemies and even ones allies, and a team size of n uses slots 0 to 2n - 1. Most tests write
 * options and owned levels into the save in memory, call Build or BuildCombat, then read the
 * result directly. The last ones go on to start a battle and compare the units that are produced
 * with the armies that were built. Draws are random, so tests fix the seed, repeat, or check
 * bounds.
 */
#include "ui/modes/match_build.h"

#include <gmock/gmock.h>

#include <algorithm>
#include <set>

#include "app/systems.h"
#include "battle/objects/create_obj.h"
#include "battle/objects/obj_manager.h"
#include "battle/units/player.h"
#include "data/constants.h"
#include "data/game_params.h"
#include "data/game_singletons.h"
#include "data/play_type.h"
#include "data/unit_families.h"
#include "net/upload_datas.h"
#include "platform/clock.h"
#include "support/hub_test.h"
#include "ui/battle/production/create_button.h"
#include "ui/battle/production/production_tables.h"
#include "ui/battle/stage/stage.h"
#include "ui/modes/match_steps.h"
#include "ui/modes/vs_slots.h"

namespace {

class MatchBuildTest : public HubTest {
 protected:
  void SetUp() override {
    HubTest::SetUp();
    // A skip or fatal failure in the base SetUp returns from that function alone, so it has to be
    // asked for here before the hub is entered.
    if (!IsSkipped() && !HasFatalFailure()) EnterHub(40);
  }

  // Changes the save in memory without storing it. Each family keeps its records in the row given
  // by eLevels, which need not equal its place in kUnitFamilies.
  static void OwnUnits(float level) {
    for (const XUnitFamily& family : kUnitFamilies)
      for (int unit = 0; unit < family.iCount; ++unit) {
        XPlayerLevelIO& record = GetSave<CXFileIOGameExt>()->m_XPlayerLevelIO[family.eLevels][unit];
        record.bBuy = 1;
        record.fLV = level;
      }
  }

  // The tab and options must be set before the scene calls, and the player's buttons before
  // BuildMatch, which draws the other slots. Slot 0 is left out of the family loop because the
  // player's family comes from the hero tab.
  static void Build(int own, int others, int grade, int team) {
    CXFileIOOptionsExt& options = *GetSave<CXFileIOOptionsExt>();
    scene().m_iHeroTab = own;
    options.m_iAllyRankLevel = grade;
    options.m_iVSTeamSize = team;
    for (int slot = 1; slot < kVSSlots; ++slot)
      if (GetSlotFamily(slot) != others) SetSlotFamily(slot, others);
    scene().ResetBattleCreateButtons();  // the player's own army
    scene().SetBattleVSmodeMatch();
    scene().SetBattleVSmodeSwitch(1);
    BuildMatch(scene(), DrawMatchBands());
  }

  // Goes the same way as Build but with the combat options, and sets no slot families: the
  // enemies' family is drawn by the build itself.
  static void BuildCombat(int own, int grade, int team) {
    CXFileIOOptionsExt& options = *GetSave<CXFileIOOptionsExt>();
    scene().m_iHeroTab = own;
    options.m_iCombatGrade = grade;
    options.m_iCombatTeamSize = team;
    scene().ResetBattleCreateButtons();
    scene().SetBattleVSmodeMatch();
    scene().SetBattleVSmodeSwitch(1);
    BuildCombatMatch(scene(), DrawMatchBands());
  }

  // A level of 0 marks an empty entry, whatever its other fields hold.
  static int CountUnits(int slot) {
    const XGameVSPlayer(&army)[128] = Params().m_XGameVSPlayer[slot];
    return static_cast<int>(std::count_if(std::begin(army), std::end(army),
                                          [](const auto& unit) { return unit.iLV != 0; }));
  }

  // Somebody can be paid from a full store, or the side would never send anybody.
  static void ExpectSomebodyToCome(int slot, int family) {
    constexpr float kStart[4] = {200, 250, 150, 300};
    // The full store is the family's start value plus 100 times each level up to 4 more than base
    // part 4 has. Heroes with that part at 0 hold 200 + 100 + 200 + 300 + 400 = 1200; at level 2
    // they hold 2300.
    float store = kStart[family], least = 1e9f;
    for (int level = 1; level <= 4 + Params().m_XGameVSBase[slot][4].iLV; ++level)
      store += 100 * static_cast<float>(level);
    for (int entry = 0; entry < 53; ++entry) {
      const XGameVSPlayer& unit = Params().m_XGameVSPlayer[slot][entry];
      const XProductionRow* row = unit.iLV != 0 ? FindProductionRow(unit.iObjectID) : nullptr;
      if (row == nullptr) continue;
      const float walker = unit.iMechanicID != 0 ? 8000 : 0;
      // A level in part 3 halves the cost, but a unit with a mechanic needs at least 8000: a cost
      // of 10000 is halved to 5000 and then counts as 8000. If no entry has a production row,
      // least stays at 1e9 and the check fails.
      least = std::min(least, std::max(row->fCost * (unit.XParts[3].fLV != 0 ? 0.5f : 1), walker));
    }
    EXPECT_LE(least, store);
  }

  // `units` and `ship`: levels above the highest that can be bought
  static void ExpectSoundArmy(int slot, int family, int units, int ship) {
    SCOPED_TRACE(testing::Message() << "slot " << slot);
    // Indexed by family, so the order must match the family constants: heroes, droids, bugs,
    // devils.
    const PVRTVec3* const powerUps[4] = {g_vHeroUpgradeMax.data(), g_vDroidsUpgradeMax.data(),
                                         g_vBugsUpgradeMax.data(), g_vDevilsUpgradeMax.data()};
    EXPECT_GT(CountUnits(slot), 0);
    ExpectSomebodyToCome(slot, family);
    for (const XGameVSPlayer& unit : Params().m_XGameVSPlayer[slot]) {
      if (unit.iLV == 0) continue;
      const int number = UnitOfType(unit.iType, unit.iObjectID);
      // Turning the object into its number in the family and back must give the same object; a
      // type that does not fit the object would break this.
      EXPECT_EQ(unit.iObjectID, kUnitFamilies[unit.iType].iFirstObject + number);
      if (unit.iType != family) {  // guests join the heroes of the first enemy
        EXPECT_TRUE(slot == 1 && family == kHeroes && GetMatchGrade() > 0);
        continue;
      }
      // The cap depends on how far the save has come, and the grade may go a few levels beyond it.
      EXPECT_LE(unit.iLV, GetHighestLevel(GetUnitCap(family, number), units));
      // Power-ups have limits of their own for each unit and part, which the grade does not raise.
      for (int part = 0; part < 3; ++part)
        EXPECT_LE(unit.XParts[part].fLV, powerUps[family][number][part]);
    }
    const XGameVSPlayer(&base)[128] = Params().m_XGameVSBase[slot];
    EXPECT_LT(base[0].iShipIndex, 6);
    // Just these base parts are held to a cap; the ship allowance is separate from that of the
    // units.
    for (int part : {3, 4, 5, 6, 7, 9, 11, 12})
      EXPECT_LE(base[part].iLV, GetHighestLevel(GetPartCap(part), ship));
    EXPECT_TRUE(scene().m_XBattleSideInfo[slot].iNation >= 0 &&
                scene().m_XBattleSideInfo[slot].iNation < 235);
  }

  void StartBattle(int mode, int team) {
    Params().m_iGameMode = mode;
    Params().m_iBattleTeamMode = team;
    Params().m_iBattleReady = 1;
    Params().m_iResetGameMode = 0;
    GetView()->SetNextViewID(3);
    game.steps(1);
    // A failed assertion leaves this helper but not its caller, so callers that must stop wrap the
    // call in ASSERT_NO_FATAL_FAILURE.
    ASSERT_TRUE(game.loadView());
    game.steps(30);
  }

  // Compares the objects in a side's army with those on its production buttons, in any order but
  // with duplicates counted. Call it after StartBattle, whose steps let the buttons appear.
  static void ExpectBuiltUnits(int side) {
    std::vector<int> built, produced;
    for (const XGameVSPlayer& unit : Params().m_XGameVSPlayer[side])
      if (unit.iLV != 0) built.push_back(unit.iObjectID);
    // Allies are listed with the player and enemies apart, so both lists are searched and the side
    // is told by m_iTypeBase.
    for (const auto* list : {&scene().m_vecPlayerUnits, &scene().m_vecEnemyUnits})
      for (const CXGameUIBattleCreateButton* button : *list)
        if (button->m_iTypeBase == side) produced.push_back(button->m_iID);
    EXPECT_FALSE(built.empty());
    EXPECT_THAT(produced, testing::UnorderedElementsAreArray(built)) << side;
  }

  // Runs until all other sides have sent somebody. `guest` stands already, in entry `guestEntry`.
  void ExpectUnitsAsBuilt(const CXPlayer* guest = nullptr, int guestEntry = 0) {
    std::set<int> fighting;
    for (int frame = 0; frame < 3000 && fighting.size() < 3; ++frame) {
      game.steps(1);
      for (const int group : {kGroupPlayer, kGroupEnemy})
        for (CXObj* object : GetObjManager()->m_listType[group]) {
          const CXPlayer* unit = object->AsPlayer();
          // A unit is looked at in its first tick alone, so it is checked once, with the level it
          // arrived with. The player's own side is passed over.
          if (unit == nullptr || unit->m_iSideIndex == 0 || unit->m_iCurTick != 1) continue;
          const int side = unit->m_iSideIndex, entry = Params().FindEntry(side, unit->m_iType);
          EXPECT_EQ(unit->m_fLV, Params().m_XGameVSPlayer[side][entry].iLV);
          // The guest was placed by the test, so he does not show that side 1 sends anybody; one
          // of its produced units still has to come.
          if (unit == guest)
            EXPECT_EQ(entry, guestEntry);
          else
            fighting.insert(side);
        }
    }
    // Running out of the 3000 frames ends the loop too, and the missing side then shows here.
    EXPECT_EQ(fighting, (std::set<int>{1, 2, 3}));
  }

  // The reward of armies that the test has set up, as it is paid.
  static int Reward(int grade, int currency) {
    GetSave<CXFileIOOptionsExt>()->m_iVSRewardKind = currency;
    // SetMatchReward works out the amount and CountMatch brings it to the value shown, so both are
    // needed, in this order. Currency 0 is gold and 1 is gems.
    SetMatchReward({.scene = scene(), .rules = kVSRules, .iGrade = grade, .iTeam = 2});
    CountMatch(scene(), false);
    return currency == 0 ? Params().m_iVSValue01 : Params().m_iVSValue02;
  }
};

}  // namespace

TEST_F(MatchBuildTest, EveryFamilyMeetsEveryFamily) {
  OwnUnits(30);
  for (int own = 0; own < 4; ++own)
    for (int others = 0; others < 4; ++others)
      for (int grade = 0; grade < 3; ++grade)
        for (int team = 1; team < 4; ++team) {
          SCOPED_TRACE(testing::Message()
                       << own << " meets " << others << ", grade " << grade << ", team " << team);
          // Each combination has its own seed, up to 3323, so a failing one gives the same draws
          // whatever ran before it.
          platform::seedRandom(
              static_cast<uint32_t>(1000 * own + 100 * others + 10 * grade + team));
          Build(own, others, grade, team);
          const XMatchGrade& rules = kVSRules.Grades[grade];
          for (int slot = 1; slot < 2 * team; ++slot)
            ExpectSoundArmy(slot, others, rules.iMoreUnits, rules.iMoreShip);
          // Team sizes run upwards within a grade, so a team of 1 follows a team of 3 and this
          // also shows that the old slots are emptied.
          for (int slot = 2 * team; slot < kVSSlots; ++slot) EXPECT_EQ(CountUnits(slot), 0);
        }
}

// How many units come on average, and how high they are beside the player's.
TEST_F(MatchBuildTest, ChancesHoldOverManyMatches) {
  constexpr int kMatches = 200;
  constexpr float kLevel = 30;
  // units is the mean number of units in slot 1, and rate their mean level divided by the
  // player's: 1.32 stands for an average level of 39.6.
  const struct {
    const char* name;
    int own, others, grade;
    float units, rate;
  } cases[] = {
      {"hard droids all come", kDroids, kDroids, 2, 10, 1.32f},
      {"middle bugs", kBugs, kBugs, 1, 7.7f, 0.74f},
      {"easy devils", kDevils, kDevils, 0, 7.5f, 0.49f},
      {"hard heroes against heroes", kHeroes, kHeroes, 2, 18.2f, 1.35f},
      {"hard heroes against droids", kDroids, kHeroes, 2, 51, 1.35f},
  };
  for (const auto& c : cases) {
    SCOPED_TRACE(c.name);
    platform::seedRandom(7);
    float units = 0, levels = 0;
    OwnUnits(kLevel);
    for (int match = 0; match < kMatches; ++match) {
      Build(c.own, c.others, c.grade, 1);
      units += static_cast<float>(CountUnits(1));
      for (const XGameVSPlayer& unit : Params().m_XGameVSPlayer[1])
        levels += static_cast<float>(unit.iLV);
    }
    // The fixed seed makes the outcome repeatable, but a change in the number or order of draws
    // shifts it. The margins leave room for that: 7 percent of the units, and 0.06 of the rate,
    // which is 1.8 levels.
    EXPECT_NEAR(units / kMatches, c.units, 0.07f * c.units);
    // Dividing by the units that came, and not by the matches, keeps the two measures apart.
    EXPECT_NEAR(levels / units / kLevel, c.rate, 0.06f);
  }
}

// The first enemy has his own items, not those of an ally whom the player has chosen.
TEST_F(MatchBuildTest, AKeptAllysItemsAreNoEnemys) {
  constexpr int kAlly = 2, kHard = 2;
  Build(kHeroes, kHeroes, kHard, 2);
  ASSERT_EQ(GetMatchGrade(), kHard);
  // A saved name marks slot 2 as a chosen ally. This is set up after the first build, and
  // BuildMatch is then called directly so that it meets the kept ally and his items.
  Registry().m_tGamePVPSavedID[kAlly].strUserID = "Ally";
  for (XGameBattleFactoryItem& item : Params().m_XBattleFactoryItemSaved[kAlly]) item.iLV = 1;
  scene().m_iBattleVSmodeSlot[kAlly] = 0;
  BuildMatch(scene(), DrawMatchBands());
  for (const XGameBattleFactoryItem& item : Params().m_XBattleFactoryItem[1])
    EXPECT_EQ(item.iLV, 0);
}

TEST_F(MatchBuildTest, ABeginnerMeetsSomebodyAndASavedDifficultyMayBeWrong) {
  // With every hero record cleared the player owns nothing to measure opponents by, yet no slot
  // may stay empty.
  for (XPlayerLevelIO& hero : GetSave<CXFileIOGameExt>()->m_XPlayerLevelIO[kLevelHeroes]) hero = {};
  // Grades 7 and -1 lie outside the three that exist. Armies are drawn, so each grade is tried 50
  // times.
  for (const int grade : {0, 7, -1})
    for (int match = 0; match < 50; ++match) {
      Build(kHeroes, 4, grade, 3);
      for (int slot = 1; slot < kVSSlots; ++slot) EXPECT_GT(CountUnits(slot), 0);
    }
}

TEST_F(MatchBuildTest, TheRewardWeighsBothTeams) {
  CXGameUIParams& params = Params();
  scene().SetBattleVSmodeSwitch(1);
  for (auto& item : params.m_XBattleFactoryItem[0]) item = {};
  // Without levels on either side the base amounts of the three grades remain.
  EXPECT_EQ(Reward(0, 0), 400);
  EXPECT_EQ(Reward(1, 0), 419);
  EXPECT_EQ(Reward(2, 0), 500);

  // The item sits at index 6 and doubles gold alone: 500 becomes 1000, while the single gem stays
  // one.
  constexpr int kDoubleGold = 231 - 225;
  params.m_XBattleFactoryItem[0][kDoubleGold].iLV = 1;
  EXPECT_EQ(Reward(2, 0), 1000);
  EXPECT_EQ(Reward(2, 1), 1);  // gems stay

  // Ten levels of an enemy, more when he was listed, less when an ally was
  XGameVSPlayer& enemy = params.m_XGameVSPlayer[1][0];
  enemy.iLV = 10;
  enemy.iObjectID = 1;
  // Gems are whole numbers: 2000 / 1050 gives 1 and 3000 / 1050 gives 2.
  EXPECT_EQ(Reward(0, 1), 2000 / 1050);
  Registry().m_tGamePVPUploadDatas[1].iLoadedLeader = 1;
  EXPECT_EQ(Reward(0, 1), 3000 / 1050);
  // This ally has half the enemy's levels and was not listed, which leaves the reward as it was;
  // being listed is what lowers it.
  params.m_XGameVSPlayer[2][0] = enemy;
  params.m_XGameVSPlayer[2][0].iLV = 5;
  EXPECT_EQ(Reward(0, 1), 3000 / 1050);
  Registry().m_tGamePVPUploadDatas[2].iLoadedLeader = 1;
  EXPECT_EQ(Reward(0, 1), 2000 / 1050);

  // Once the reward is fixed, even an enemy of level 1000 must not move it. enemy refers to the
  // live army, so the assignment reaches the calculation.
  scene().m_iBattleVSmodeRewardFixed = 1;
  enemy.iLV = 1000;
  EXPECT_EQ(Reward(0, 1), 2000 / 1050);
}

TEST_F(MatchBuildTest, CountersRestWhileOpponentsAreAskedFor) {
  scene().m_iBattleVSmodeWait = 0;
  Build(kHeroes, kHeroes, 2, 3);
  scene().m_iBattleVSmodeRewardFixed = 1;
  CountMatch(scene(), true);
  EXPECT_EQ(scene().m_iBattleVSmodeMatch, 1);
  EXPECT_EQ(scene().m_iBattleVSmodeWait, 2);
  // The counter stands at 1 after the call that waits. Nine calls take it to 10, and the next one
  // brings it back to 0, clearing the fixed reward and the slot marks with it.
  for (int frame = 0; frame < 9; ++frame) CountMatch(scene(), false);
  EXPECT_EQ(scene().m_iBattleVSmodeMatch, 10);
  EXPECT_EQ(scene().m_iBattleVSmodeSlot[3], 1);
  CountMatch(scene(), false);
  EXPECT_EQ(scene().m_iBattleVSmodeMatch, 0);
  EXPECT_EQ(scene().m_iBattleVSmodeRewardFixed, 0);
  EXPECT_EQ(scene().m_iBattleVSmodeSlot[3], 0);

  // Every costume has come by now.
  for (int slot = 1; slot < kVSSlots; ++slot)
    for (int hero = 0; hero < kArmyEntries; ++hero) {
      const XGameVSPlayer& unit = Params().m_XGameVSPlayer[slot][hero];
      const int costume = static_cast<int>(unit.XParts[ID_PARTS06].fLV);
      if (unit.iLV == 0 || unit.iType != kHeroes || costume == 0) continue;
      // A costume's sheet is stored under twice the entry plus the costume number, so entry 3 with
      // costume 2 is found at 8. Guests standing in hero entries are left out above, as their type
      // is not kHeroes.
      const XSheetList& sheets = CXGameUIPlayType::GetInstPtr()->m_vecBattleCostume[slot];
      EXPECT_NE(sheets.Find(2 * hero + costume), nullptr) << slot << ", " << hero;
    }
}

TEST_F(MatchBuildTest, TheStrongestUnitLeads) {
  Build(kHeroes, kDroids, 0, 2);
  XGameVSPlayer(&army)[128] = Params().m_XGameVSPlayer[1];
  std::fill(std::begin(army), std::end(army), XGameVSPlayer());
  army[0] = {.iType = kDroids, .iLV = 3, .iObjectID = 715};
  army[2] = {.iType = kDroids, .iLV = 40, .iObjectID = 717};
  army[5] = {.iType = kBugs, .iLV = 90, .iObjectID = 730};  // not of the side's family
  std::fill(std::begin(Params().m_XGameVSPlayer[3]), std::end(Params().m_XGameVSPlayer[3]),
            XGameVSPlayer());
  // The build chose its leaders from the armies it made, so they must be found again after the
  // armies are replaced by hand.
  FindTeamLeaders(scene());
  const XBattleSideInfo* sides = scene().m_XBattleSideInfo;
  EXPECT_EQ(sides[1].iLeaderUnit, 2);
  EXPECT_EQ(sides[1].iLeaderLV, 40);
  EXPECT_EQ(Registry().m_tGamePVPUploadDatas[1].iLeaderLevel, 40);
  EXPECT_EQ(sides[3].iLeaderUnit, 2);  // nobody: the one before
  EXPECT_EQ(sides[3].iLeaderLV, 0);
  // The player's own has the level of his save.
  EXPECT_EQ(
      sides[0].iLeaderLV,
      static_cast<int>(
          GetSave<CXFileIOGameExt>()->m_XPlayerLevelIO[kLevelHeroes][sides[0].iLeaderUnit].fLV));
}

// Allies field what the player does, and all enemies one family.
TEST_F(MatchBuildTest, CombatMeetsEveryFamilyAtEveryGradeAndTeamSize) {
  // Levels allowed above the highest that can be bought, by grade and then family. The hardest
  // grade lets droids go 11 levels over and their ship 9.
  constexpr int kUnits[3][4] = {{3, 3, 3, 3}, {4, 4, 4, 4}, {8, 11, 10, 7}};  // by enemies' family
  constexpr int kShip[3][4] = {{2, 2, 2, 2}, {5, 8, 7, 4}, {6, 9, 8, 5}};
  OwnUnits(90);  // so that the highest levels show
  // Guests follow the VS grade even in combat, and ExpectSoundArmy accepts them only while that
  // grade is above 0.
  GetSave<CXFileIOOptionsExt>()->m_iAllyRankLevel = 1;
  std::set<int> met;
  for (int own = 0; own < 4; ++own)
    for (int grade = 0; grade < 3; ++grade)
      for (int team = 1; team < 4; ++team)
        for (int match = 0; match < 4; ++match) {
          SCOPED_TRACE(testing::Message() << own << ", grade " << grade << ", team " << team);
          platform::seedRandom(static_cast<uint32_t>(1000 * own + 100 * grade + 10 * team + match));
          BuildCombat(own, grade, team);
          // The enemies' family is not set by the test, so it is read from the first entry's type,
          // and all enemy slots are then held to it.
          const int enemies = Params().m_XGameVSPlayer[1][0].iType;
          met.insert(enemies);
          for (int slot = 1; slot < 2 * team; ++slot)
            ExpectSoundArmy(slot, slot % 2 == 1 ? enemies : own, kUnits[grade][enemies],
                            kShip[grade][enemies]);
          for (int slot = 2 * team; slot < kVSSlots; ++slot) EXPECT_EQ(CountUnits(slot), 0);
          EXPECT_GE(Params().m_iVSLobbyValue, 300);
          EXPECT_GT(scene().m_XBattleSideInfo[1].iLeaderLV, 0);
        }
  // The 144 matches together must have drawn each family at least once.
  EXPECT_EQ(met, (std::set<int>{kHeroes, kDroids, kBugs, kDevils}));
}

// An enemy's unit is as strong as the player's unit that stands for it.
TEST_F(MatchBuildTest, CombatLevelsComeFromSimilarUnits) {
  // A row says that the enemies' entry `unit` takes its level from the player's unit `source` of
  // `family`. Droids that meet heroes, for instance, lend hero entry 27 the level of droid 6.
  const struct {
    int own, enemies, unit, family, source;
  } cases[] = {
      {kHeroes, kDroids, 0, kHeroes, 4},  {kHeroes, kDroids, 9, kHeroes, 23},
      {kHeroes, kBugs, 0, kHeroes, 2},    {kHeroes, kDevils, 6, kHeroes, 22},
      {kBugs, kDevils, 7, kDevils, 7},    {kDroids, kDevils, 7, kDroids, 7},
      {kDroids, kHeroes, 27, kDroids, 6}, {kBugs, kHeroes, 27, kBugs, 5},
      {kDevils, kDevils, 8, kDevils, 8},
  };
  GetSave<CXFileIOOptionsExt>()->m_iAllyRankLevel = 0;  // no guests
  for (const auto& c : cases) {
    SCOPED_TRACE(testing::Message() << c.own << " meets " << c.enemies << ", unit " << c.unit);
    // All units get level 2 and the source alone 20. At most 219 percent of 2 is 4, so a level of
    // 16 or more can only come from the right unit.
    OwnUnits(2);
    GetSave<CXFileIOGameExt>()->m_XPlayerLevelIO[kUnitFamilies[c.family].eLevels][c.source].fLV =
        20;
    // The armies are fixed arrays, so this reference shows each new build.
    const XGameVSPlayer& unit = Params().m_XGameVSPlayer[1][c.unit];
    int match = 0;
    // Both the enemies' family and whether the unit comes are drawn, so matches are built until
    // both fit, at most 200 times.
    do BuildCombat(c.own, 2, 1);
    while ((unit.iType != c.enemies || unit.iLV == 0) && ++match < 200);
    EXPECT_TRUE(unit.iLV >= 16 && unit.iLV <= 43) << unit.iLV;  // 80 to 219 %
  }
}

// Nobody who was chosen or downloaded for a VS match fights in combat.
TEST_F(MatchBuildTest, CombatArmiesAreAllDrawn) {
  OwnUnits(20);
  GetSave<CXFileIOOptionsExt>()->m_iAllyRankLevel = 0;  // no guests
  Registry().m_tGamePVPSavedID[1].strUserID = "somebody";
  Registry().m_tGamePVPSavedID[1].iLoadedLeader = 1;
  Params().m_XGameVSPlayerSaved[1][40] = {.iLV = 77, .iObjectID = 41};
  scene().SetBattleVSmodeSwitch(0);  // his record came late
  // Puts the leftover into the live army as well, so that the build has to clear it and not merely
  // ignore the saved copy.
  Params().m_XGameVSPlayer[1][40] = Params().m_XGameVSPlayerSaved[1][40];
  GetSave<CXFileIOOptionsExt>()->m_iCombatGrade = 2;
  // A size far out of range must not reach the slot loops; it is treated as a team of one, so slot
  // 2 stays empty.
  GetSave<CXFileIOOptionsExt>()->m_iCombatTeamSize = 2000000000;
  scene().m_iHeroTab = kDroids;
  // An army of heroes may fill entry 40 by itself, so the draw is repeated until another family
  // comes and a unit there could only be left over.
  do BuildCombatMatch(scene(), DrawMatchBands());
  while (Params().m_XGameVSPlayer[1][0].iType == kHeroes);
  EXPECT_EQ(Params().m_XGameVSPlayer[1][40].iLV, 0);
  EXPECT_GT(CountUnits(1), 3);
  EXPECT_EQ(CountUnits(2), 0);
  // The choice made for VS is passed over in combat but has to survive it.
  EXPECT_EQ(Registry().m_tGamePVPSavedID[1].strUserID, "somebody");
}

TEST_F(MatchBuildTest, CombatPaysMoreWithEachStep) {
  // The steps multiply the base by 1.25, 1.625 and 2, and doubling follows: 1000 at step 1 gives
  // 1625, then 3250. A base of 0 counts as 1 before doubling, and step 7, which does not exist,
  // pays like step 0.
  const struct {
    int base, doubled, step, shown;
  } cases[] = {{1000, 0, 0, 1250}, {1000, 0, 2, 2000}, {1000, 1, 1, 3250},
               {0, 0, 0, 1},       {0, 1, 0, 2},       {1000, 0, 7, 1250}};
  for (const auto& c : cases) {
    Params().m_iVSLobbyValue = c.base;
    Params().m_iVSValue04 = c.doubled;
    GetSave<CXFileIOOptionsExt>()->m_iCombatRewardStep = c.step;
    CountCombatMatch(scene(), false);
    EXPECT_EQ(Params().m_iCombatStep, c.shown);
    // A changed base must not show while opponents are awaited, so the old amount is expected
    // again.
    Params().m_iVSLobbyValue = 5000;
    CountCombatMatch(scene(), true);  // waits for opponents
    EXPECT_EQ(Params().m_iCombatStep, c.shown);
  }
  // The last row may leave its doubling behind, and the rewards below are set without it.
  Params().m_iVSValue04 = 0;
  // Two empty teams
  for (int slot = 0; slot < kVSSlots; ++slot)
    std::fill(std::begin(Params().m_XGameVSPlayer[slot]), std::end(Params().m_XGameVSPlayer[slot]),
              XGameVSPlayer());
  constexpr int kRewards[3] = {400, 419, 500};
  for (int grade = 0; grade < 3; ++grade) {
    SetMatchReward({.scene = scene(), .rules = kCombatRules, .iGrade = grade, .iTeam = 2});
    EXPECT_EQ(Params().m_iVSLobbyValue, kRewards[grade]);
  }
}

TEST_F(MatchBuildTest, ACombatBattleIsFoughtByTheBuiltTeams) {
  OwnUnits(20);
  BuildCombat(kDroids, 1, 2);
  CountCombatMatch(scene(), false);
  // m_iCombatStep holds the amount shown in the lobby. It is read before the battle starts, to be
  // compared with what is paid.
  const int reward = Params().m_iCombatStep;
  StartBattle(MODE_COMBAT, 2);
  for (int side = 1; side < 4; ++side) ExpectBuiltUnits(side);
  ExpectUnitsAsBuilt();

  // A win pays what the lobby showed.
  const CXFileIOGame& save = *GetSave<CXFileIOGame>();
  // save is a reference that follows the payment, so the gold before the win needs its own copy.
  const float gold = save.m_fGold;
  for (XBattleGAS& reserve : scene().m_XBattleGASReserve) reserve.fGAS = 0;
  GetGameUIStage()->m_iStageClearTick = 1;
  // Paying takes some frames after the clear tick, so the battle runs until it has a result, for
  // at most 600 frames.
  for (int frame = 0; frame < 600 && Params().m_iBattleResult == 0; ++frame) game.steps(1);
  const XGameResult& result = GetGameUIStage()->m_XGameResult;
  EXPECT_EQ(result.fClearGold, reward);
  // Gold gathered during the battle comes on top of the shown reward, so it is added separately.
  EXPECT_EQ(save.m_fGold, gold + static_cast<float>(reward) + result.fGetGold);
}

// The most careful of all opponents saves for his base, while the player waits for him.
TEST_F(MatchBuildTest, ACarefulOpponentComesToo) {
  constexpr int kCareful = 1, kFourMinutes = 14400;
  for (const int family : {kHeroes, kDroids, kBugs, kDevils}) {
    SCOPED_TRACE(family);
    // The battle of the family before has left the hub, so it is entered anew for each one.
    ASSERT_NO_FATAL_FAILURE(EnterHub(20));
    Build(kHeroes, family, 0, 1);
    ASSERT_NO_FATAL_FAILURE(StartBattle(MODE_VS, 1));
    GetSave<CXFileIOGame>()->iAutoControl = 0;
    CXGameUIPlayType& types = *CXGameUIPlayType::GetInstPtr();
    // SetPlayType draws the bias, so it is called until the most careful one comes up.
    do types.SetPlayType(1, kCareful);
    while (types.GetPlayBias(1) != 1);
    // A reference to the live list, which fills while the game is stepped. The frame limit is four
    // minutes at 60 frames a second.
    const auto& foes = GetObjManager()->m_vecUnits[1];
    for (int frame = 0; frame < kFourMinutes && foes.empty(); ++frame) game.steps(1);
    EXPECT_FALSE(foes.empty());
  }
}

// The others' first units come soon enough, and would be too many.
TEST_F(MatchBuildTest, OnlyDroidsAndDevilsEarnFasterEarlyOn) {
  // kIncome is the place of the part in the base, and kFaster the level from which it counts as
  // raised. Hub stage 8 keeps the match early enough for the raise to matter.
  constexpr int kIncome = 5, kFaster = 8;
  ASSERT_NO_FATAL_FAILURE(EnterHub(8));
  for (const int family : {kHeroes, kDroids, kBugs, kDevils}) {
    Build(kHeroes, family, 0, 1);
    const bool faster = Params().m_XGameVSBase[1][kIncome].iLV >= kFaster;
    EXPECT_EQ(faster, family == kDroids || family == kDevils) << family;
  }
}

// Their first unit costs many times what their store holds at first.
TEST_F(MatchBuildTest, DevilsComeBeforeAnEarlyMatchIsOver) {
  constexpr int kMinute = 3600;
  // Nothing fixes the seed here, so three matches are played to catch an unlucky draw.
  for (int match = 0; match < 3; ++match) {
    ASSERT_NO_FATAL_FAILURE(EnterHub(15));
    Build(kHeroes, kDevils, 0, 1);
    ASSERT_NO_FATAL_FAILURE(StartBattle(MODE_VS, 1));
    GetSave<CXFileIOGame>()->iAutoControl = 0;
    const auto& foes = GetObjManager()->m_vecUnits[1];
    for (int frame = 0; frame < kMinute && foes.empty(); ++frame) game.steps(1);
    EXPECT_FALSE(foes.empty()) << match;
  }
}

// What was built is what fights: each side produces its units, at their levels.
TEST_F(MatchBuildTest, TheBattleIsFoughtByTheBuiltTeams) {
  OwnUnits(20);
  Build(kHeroes, kHeroes, 1, 2);
  // All send somebody before a base falls, and a guest stands in the place of a hero.
  constexpr int kGuest = 723, kEntry = 30;
  // Gives every side the same cheap first unit at level 9, a level that the fight then has to
  // show.
  for (int side = 1; side < 4; ++side)
    Params().m_XGameVSPlayer[side][0] = {.iLV = 9, .iObjectID = 1};
  // A droid in entry 30 of an army of heroes: the entry must be found by its object, since its
  // place in the droid family is a different number.
  Params().m_XGameVSPlayer[1][kEntry] = {.iType = kDroids, .iLV = 33, .iObjectID = kGuest};

  StartBattle(MODE_VS, 2);
  for (int side = 1; side < 4; ++side) ExpectBuiltUnits(side);

  // The guest is made by hand after the buttons were compared. His side is set before the next
  // step, because ExpectUnitsAsBuilt sees him in his first tick alone and expects level 33 from
  // entry 30.
  CXPlayer* guest = CXCreateObj::SetGroup(kGuest, kGroupEnemy)->AsPlayer();
  guest->m_iSideIndex = 1;
  guest->m_vTransform = {2500, 1728, 570};
  ExpectUnitsAsBuilt(guest, kEntry);
}
