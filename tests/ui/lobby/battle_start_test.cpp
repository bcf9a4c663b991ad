#include <gtest/gtest.h>

#include <algorithm>
#include <map>
#include <vector>

#include "app/self_play.h"
#include "app/system_basic.h"
#include "battle/units/player.h"
#include "platform/files.h"
#include "platform/input.h"
#include "platform/sound.h"
#include "support/draws.h"
#include "support/hub_test.h"
#include "ui/battle/battle_ui.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/items/item.h"
#include "ui/battle/production/create_button.h"
#include "ui/battle/scene.h"
#include "ui/battle/stage/stage.h"
#include "ui/lobby/elements/element_catalogue.h"
#include "ui/lobby/elements/mini_shop.h"
#include "ui/shop/shop.h"
#include "ui/widgets/popup.h"

namespace {

class BattleStartTest : public HubTest {
 protected:
  static constexpr PVRTVec2 kNext{673, 535}, kOK{463, 535};  // of a battle's result
  static constexpr PVRTVec2 kFirstCard{240, 575};            // calls a unit

  // From a new hub, through the heroes whom it shows on the way
  void BeginSecondStage() {
    CXEngine::GetInstPtr()->CreateView(3);
    ASSERT_TRUE(game.loadView());
    game.steps(3);
    CloseNotices();
    Tap(kBattleButton);
    EXPECT_NE(scene().m_iMenuHero, 0);
    platform::back();
    game.steps(10);
  }

  // Wins the running battle and leaves its result by one of the two buttons.
  void Win(const PVRTVec2& button) {
    CloseNotices();
    game.steps(60);
    const CXGameUIScene* battle = &scene();
    GetGameUIStage()->m_iStageClearTick = 1;
    for (int i = 0; i < 100 && &scene() == battle && !GetView()->IsNextView(); ++i) {
      platform::tap(button.x, button.y);
      game.steps(10);
    }
    ASSERT_TRUE(game.loadView());
    game.steps(3);
  }
};

// What makes one battle differ from another.
struct Field {
  int stage, mode, team, mission, lineup, background;
  float width, right, base, enemyBase;
  std::vector<int> enemies, guns;

  bool operator==(const Field&) const = default;
};

Field GetField() {
  const CXGameUIScene& scene = *GetGameUIScene();
  const CXGameUIParams& params = Params();
  Field field{params.m_iCurrentStage,
              params.m_iGameMode,
              params.m_iBattleTeamMode,
              params.m_iStageKind,
              scene.m_iLineup,
              GetGameUIStage()->m_iBackGndStageID,
              params.m_fWorldLimit[0],
              scene.m_fStageAreaRight,
              scene.m_pXBase[0]->AsPlayer()->m_fFullHP,
              scene.m_pXBase[1]->AsPlayer()->m_fFullHP,
              {},
              {}};
  for (const auto& button : scene.m_vecEnemyButtons) field.enemies.push_back(button->m_iID);
  for (const XPartsModule& gun : scene.m_pXBase[0]->AsPlayer()->m_pXPartsModule)
    field.guns.push_back(gun.m_iRenderMode);
  return field;
}

TEST_F(BattleStartTest, TheNewestStageBeginsOnTheFieldOfTheHub) {
  ASSERT_NO_FATAL_FAILURE(EnterHub(12));
  const CXGameUIScene* hub = &scene();
  Tap(kBattleButton);
  EXPECT_EQ(&scene(), hub);
  EXPECT_GT(scene().m_iBattleTick, 1);
  EXPECT_EQ(Params().m_iCurrentStage, 12);
  game.steps(60);
  const Field begunHere = GetField();
  ASSERT_TRUE(game.startStage(12));
  game.steps(60);
  EXPECT_EQ(GetField(), begunHere);
}

TEST_F(BattleStartTest, ANewPlayerIsTrainedAndThenFightsTheFirstStage) {
  Tap(kBattleButton);
  EXPECT_GT(scene().m_iBattleTick, 1);
  EXPECT_EQ(Registry().m_iTutorial, 1);
  EXPECT_EQ(GetSave<CXFileIOGame>()->iAutoControl, 0);
  game.steps(60);
  GetBattleUI()->m_bTutorialAnswer = 1;  // skip it
  game.steps(2);
  ASSERT_TRUE(game.loadView());
  game.steps(2);
  EXPECT_GT(scene().m_iBattleTick, 0);
  EXPECT_EQ(Registry().m_iTutorial, 0);
  EXPECT_EQ(Params().m_iCurrentStage, 0);
}

TEST_F(BattleStartTest, AnOlderStageGetsAViewOfItsOwn) {
  ASSERT_NO_FATAL_FAILURE(EnterHub(12));
  Params().m_iCurrentStage = 5;
  Tap(kBattleButton);
  ASSERT_TRUE(game.loadView());
  game.steps(2);
  EXPECT_GT(scene().m_iBattleTick, 0);
  EXPECT_EQ(Params().m_iCurrentStage, 5);
}

TEST_F(BattleStartTest, AMissionThatWasLeftWaitsOnItsStage) {
  ASSERT_NO_FATAL_FAILURE(EnterHub(13));
  Params().m_iMissionResult = MISSION_FIRES;
  Tap(kBattleButton);
  ASSERT_TRUE(game.loadView());
  EXPECT_EQ(Params().m_iStageKind, MISSION_FIRES);
  ASSERT_NO_FATAL_FAILURE(EnterHub(12));  // this stage has none
  Params().m_iMissionResult = MISSION_FIRES;
  Tap(kBattleButton);
  EXPECT_GT(scene().m_iBattleTick, 1);
  EXPECT_EQ(Params().m_iStageKind, MISSION_NONE);
}

// The ways out of a battle that was won: "next stage" goes on, "OK" leads to the hub.
TEST_F(BattleStartTest, AfterAVictoryThePlayerGoesOnOrGoesHome) {
  ASSERT_NO_FATAL_FAILURE(EnterHub(14));
  Tap(kBattleButton);
  ASSERT_NO_FATAL_FAILURE(Win(kNext));
  EXPECT_GT(scene().m_iBattleTick, 0);
  EXPECT_EQ(Params().m_iCurrentStage, 15);
  ASSERT_NO_FATAL_FAILURE(Win(kOK));
  EXPECT_EQ(scene().m_iBattleTick, 0);
  EXPECT_EQ(Params().m_iCurrentStage, 16);
}

TEST_F(BattleStartTest, AMissionThatWasWonIsOver) {
  ASSERT_NO_FATAL_FAILURE(EnterHub(12));
  Params().m_iGameParams[PARAM_MISSIONS] = 1;
  Tap(kBattleButton);
  ASSERT_NO_FATAL_FAILURE(Win(kNext));
  EXPECT_EQ(Params().m_iStageKind, MISSION_FIRES);
  ASSERT_NO_FATAL_FAILURE(Win(kOK));
  CloseNotices();
  Tap(kBattleButton);
  game.steps(60);
  EXPECT_GT(scene().m_iBattleTick, 1);
  EXPECT_EQ(Params().m_iCurrentStage, 13);
  EXPECT_EQ(Params().m_iStageKind, MISSION_NONE);
}

TEST_F(BattleStartTest, AHeapOfItemsHoldsEveryKind) {
  ASSERT_NO_FATAL_FAILURE(EnterHub(30));
  Params().m_iCampaignPlay = Params().m_iBattleTeamMode = 1;
  Params().m_iStageKind = MISSION_ITEMS;
  game.steps(2);
  ASSERT_TRUE(game.loadView());
  GetSave<CXFileIOGame>()->iAutoControl = 0;
  std::map<int, float> taken;
  for (int i = 0; i < 300; ++i) {
    game.steps(1);
    for (const auto& item : scene().m_pXGameUIItemManager->m_listItem[0])
      taken[item->m_iKind] = item->m_fValue;
  }
  const std::map<int, float> all{{1, 50}, {2, 100}, {3, 0}, {4, 0},
                                 {5, 0},  {6, 50},  {7, 0}, {8, 0}};
  EXPECT_EQ(taken, all);
}

TEST_F(BattleStartTest, HomeLeadsFromThePauseToTheHub) {
  ASSERT_NO_FATAL_FAILURE(EnterHub(12));
  Tap(kBattleButton);
  game.steps(30);
  platform::back();
  game.steps(2);
  ASSERT_NE(scene().m_bPause, 0);
  Tap(kHomeButton);
  ASSERT_EQ(GetBattleUI()->m_vecPopUp.size(), 1u);
  GetBattleUI()->m_vecPopUp[0]->m_iResult = 1;  // yes
  game.steps(2);
  ASSERT_TRUE(game.loadView());
  game.steps(3);
  EXPECT_EQ(scene().m_iBattleTick, 0);
  EXPECT_EQ(Params().m_iCurrentStage, 12);
}

TEST_F(BattleStartTest, HeroesFightInTheCostumesThatTheyWear) {
  ASSERT_NO_FATAL_FAILURE(EnterHub(5));
  CXFileIOGameExt& units = *GetSave<CXFileIOGameExt>();
  units.m_XPlayerLevelIO[kLevelHeroes][0].bBuy = 1;
  units.m_XPlayerLevelIO[kLevelHeroes][0].XParts[ID_PARTS06].fLV = 1;
  units.m_XBattleSlot[kLevelHeroes][0] = {1, kUnitFamilies[kHeroes].iFirstSlot};
  GetSave<CXFileIOCostumeEquip>()->m_XCostumeEquip[0][0].XCostume[1].bBuy = 1;
  StoreSave<CXFileIOGameExt>();
  StoreSave<CXFileIOCostumeEquip>();
  ASSERT_TRUE(game.startStage(5));
  game.steps(200);
  const auto countParts = [this] {
    const Draws draws = Trace([&] { game.steps(1); });
    return std::ranges::count(draws, "costume01_02.png", &platform::DrawRecord::texture);
  };
  const auto onHisCard = countParts();
  EXPECT_GT(onHisCard, 0);
  platform::tap(kFirstCard.x, kFirstCard.y);
  game.steps(10);
  EXPECT_GT(countParts(), onHisCard);
}

// Its pause, which shows the hub, is part of it: the music goes on, also after a phone call.
TEST_F(BattleStartTest, TheFirstTrainingLeadsThroughAPauseWithMusic) {
  constexpr int kShowsHub = 6;
  constexpr PVRTVec2 kFingers[kShowsHub] = {{568, 320},  kFirstCard, {110, 554},
                                            {1027, 580}, {1104, 33}, {35, 35}};
  ASSERT_NO_FATAL_FAILURE(EnterHub(0));
  Tap(kBattleButton);
  ASSERT_TRUE(game.loadView());
  const int& step = scene().m_iUITutorialStep;
  game.steps(100);
  const std::string lesson = GameText(kTextTraining, 0);
  ASSERT_NE(lesson, "");
  const Draws draws = Trace([&] { game.steps(1); });
  EXPECT_EQ(std::ranges::count(draws, lesson, &platform::DrawRecord::texture), 1);
  for (int i = 0; i < 100 && step < kShowsHub; ++i) {
    platform::tap(kFingers[step].x, kFingers[step].y);
    game.steps(20);
  }
  ASSERT_NE(scene().m_bPause, 0);
  platform::toBackground();
  EXPECT_TRUE(platform::isMusicPaused());
  platform::toForeground();
  EXPECT_FALSE(platform::isMusicPaused());
}

// The second stage shows the way to the heroes, then it is fought, here by droids.
TEST_F(BattleStartTest, TheShortTrainingLeadsThroughThePauseBackIntoTheBattle) {
  ASSERT_NO_FATAL_FAILURE(EnterHub(1));
  GetSave<CXFileIOOptionsExt>()->m_iBattleFamily = kDroids;
  CXFileIOGameExt& units = *GetSave<CXFileIOGameExt>();
  units.m_XPlayerLevelIO[kLevelDroids][0].bBuy = 1;
  units.m_XBattleSlot[kLevelDroids][0] = {1, kUnitFamilies[kDroids].iFirstSlot};
  StoreSave<CXFileIOOptionsExt>();
  StoreSave<CXFileIOGameExt>();
  ASSERT_NO_FATAL_FAILURE(BeginSecondStage());
  EXPECT_EQ(Registry().m_iTutorial, 1);
  game.steps(120);
  platform::tap(35, 35);
  game.steps(10);
  EXPECT_EQ(Registry().m_iTutorial, 0);
  EXPECT_NE(GetSave<CXFileIOOptionsExt>()->m_iPauseUsed, 0);  // no hand points at it any more
  EXPECT_NE(scene().m_bPause, 0);
  EXPECT_NE(scene().m_iMenuHero, 0);
  EXPECT_EQ(scene().m_iHeroTab, kHeroes);
  platform::back();
  game.steps(10);
  EXPECT_EQ(scene().m_iMenuHero, 0);
  EXPECT_EQ(scene().m_iHeroTab, kDroids);
  EXPECT_EQ(scene().m_bPause, 0);
  const int tick = scene().m_iBattleTick;
  game.steps(30);
  EXPECT_EQ(scene().m_iBattleTick, tick + 30);

  ASSERT_NO_FATAL_FAILURE(BeginSecondStage());  // he has lost, and tries again
  EXPECT_GT(scene().m_iBattleTick, 1);
  EXPECT_EQ(Registry().m_iTutorial, 0);
}

// The game is killed in it, on a new day and after a long absence.
TEST_F(BattleStartTest, TheFirstMarchsTrainingTakesNothingAway) {
  ASSERT_NO_FATAL_FAILURE(EnterHub(11));
  CXFileIOOptionsExt& options = *GetSave<CXFileIOOptionsExt>();
  options.m_iDailyLastDate = 0;
  StoreSave<CXFileIOOptionsExt>();
  Params().m_ulCurrentTime = 10000;
  Params().m_iGameCodeAOS = 2000;
  const int& automatic = GetSave<CXFileIOGame>()->iAutoControl;
  ASSERT_EQ(automatic, 1);
  Tap(kSharkButton);
  ASSERT_TRUE(game.loadView());
  game.steps(60);
  EXPECT_EQ(Registry().m_iTutorial, 1);
  EXPECT_EQ(automatic, 0);
  EXPECT_EQ(scene().m_iGameEventDaily + scene().m_iGameVideoTimer, 0);

  CXFileIO();  // as the next start begins
  CXEngine::GetInstPtr()->CreateView(3);
  ASSERT_TRUE(game.loadView());
  game.steps(3);
  LoadSave<CXFileIOGame>();
  EXPECT_EQ(automatic, 1);
  EXPECT_NE(scene().m_iGameEventDaily, 0);
  EXPECT_NE(scene().m_iGameVideoTimer, 0);
}

// A run that was left is paid by the next hub, and only then the second season opens.
TEST_F(BattleStartTest, ARunThatOpensTheSecondSeasonIsNotItsRecord) {
  constexpr int kScore = 120000;
  ASSERT_NO_FATAL_FAILURE(EnterHub(99));
  Tap(kWaveButton);
  ASSERT_TRUE(game.loadView());
  game.steps(60);
  Params().m_iDamagedWave = kScore;
  platform::back();
  game.steps(2);
  Tap(kHomeButton);
  ASSERT_EQ(GetBattleUI()->m_vecPopUp.size(), 1u);
  GetBattleUI()->m_vecPopUp[0]->m_iResult = 1;  // yes
  game.steps(2);
  ASSERT_TRUE(game.loadView());
  game.steps(3);
  const CXFileIOOptionsExt& options = *GetSave<CXFileIOOptionsExt>();
  EXPECT_EQ(options.m_iBestDamagedWave, kScore);
  EXPECT_EQ(options.m_iBestDamagedWave02, 0);
  EXPECT_EQ(Registry().m_iSeasonWave, 1);
}

// As a gift from the server does that comes early
TEST_F(BattleStartTest, AHubThatIsBuiltAnewAtOnceLeavesItsNewsToTheNext) {
  ASSERT_NO_FATAL_FAILURE(EnterHub(99));
  CXFileIOOptionsExt& options = *GetSave<CXFileIOOptionsExt>();
  options.m_iDailyLastDate = 0;
  options.m_iWaveSaved = 1;
  options.m_iWaveSavedScore = 500;
  StoreSave<CXFileIOOptionsExt>();
  CXEngine::GetInstPtr()->CreateView(3);
  scene().ResetViewBattle();
  ASSERT_TRUE(game.loadView());
  game.steps(3);
  EXPECT_NE(scene().m_iGameEventDaily, 0);
  EXPECT_EQ(GetBattleUI()->m_vecPopUp.size(), 1u);
}

TEST_F(BattleStartTest, WithoutAUnitInTheDeckNoBattleBegins) {
  ASSERT_NO_FATAL_FAILURE(EnterHub(30));
  for (XBattleSlot& slot : GetSave<CXFileIOGameExt>()->m_XBattleSlot[kLevelHeroes]) slot.bOpen = 0;
  Tap(kBattleButton);
  EXPECT_EQ(scene().m_iBattleTick, 0);
  EXPECT_EQ(GetBattleUI()->m_vecPopUp.size(), 1u);
  EXPECT_NE(scene().m_iDeckAlertBlink, 0);

  // A prepared match is dropped.
  GetBattleUI()->m_vecPopUp.clear();
  scene().m_iBattleVSmodeTeam = 2;
  game.steps(10);
  EXPECT_EQ(scene().m_iBattleVSmodeTeam, 0);
  EXPECT_FALSE(GetView()->IsNextView());

  // A refused colony battle leaves nothing of its building behind.
  GetBattleUI()->m_vecPopUp.clear();
  Params().m_iCampaignPlay = 1;
  Params().m_iStageKind = MISSION_TIME;
  game.steps(10);
  EXPECT_EQ(Params().m_iCampaignPlay, 0);
  EXPECT_EQ(Params().m_iStageKind, MISSION_NONE);
  EXPECT_FALSE(GetView()->IsNextView());
}

struct Mode {
  const char* name;
  int button, mode, stages;
  int CXGameUIParams::*request = nullptr;  // what the lobby leaves
  int team = 0;
};
std::ostream& operator<<(std::ostream& out, const Mode& mode) { return out << mode.name; }

constexpr Mode kModes[] = {
    {"wave", kWaveButton, MODE_WAVE, 99},
    {"combat", kCombatButton, MODE_COMBAT, 49, &CXGameUIParams::m_iCombatFactory, 2},
    {"colony", kColonyButton, MODE_COLONY, 29, &CXGameUIParams::m_iCampaignPlay, 1},
    {"zombies", kZombiesButton, MODE_ZOMBIES, 199},
    {"shark", kSharkButton, MODE_SHARK, 11},
};

class BattleModeTest : public BattleStartTest, public testing::WithParamInterface<Mode> {};

TEST_P(BattleModeTest, OpensWithItsStageAndLeadsBackToTheNewestOne) {
  const Mode& mode = GetParam();
  ASSERT_NO_FATAL_FAILURE(EnterHub(mode.stages - 1));
  Tap(mode.button);
  EXPECT_FALSE(GetView()->IsNextView());
  EXPECT_EQ(GetBattleUI()->m_vecPopUp.size(), 1u);

  ASSERT_NO_FATAL_FAILURE(EnterHub(mode.stages));
  GetSave<CXFileIOOptionsExt>()->m_iSharkStagesCleared = Params().m_iCurrentShark = 1;  // trained
  GetSave<CXFileIOOptionsExt>()->m_iFactoryOff = 0;
  if (mode.request == nullptr) {
    Tap(mode.button);
  } else {
    Params().*mode.request = 1;
    Params().m_iBattleTeamMode = mode.team;
    game.steps(2);
  }
  ASSERT_NE(scene().m_iMenuFactory, 0) << "it lies on the way";
  game.steps(5);
  platform::back();
  for (int i = 0; i < 5 && !GetView()->IsNextView(); ++i) game.steps(1);
  ASSERT_TRUE(GetView()->IsNextView());
  ASSERT_TRUE(game.loadView());
  game.steps(60);
  EXPECT_GT(scene().m_iBattleTick, 1);
  EXPECT_EQ(Params().m_iGameMode, mode.mode);
  EXPECT_EQ(Params().m_iBattleTeamMode, mode.team);
  for (const CXGameUIBattleMiniShop* element : scene().m_pvShopPlayer[ID_SHOPSELECT_HUB])
    EXPECT_EQ(element->m_iCurTick, 0);  // the hub's buttons rest

  // Left by any way that asks for no further battle
  GetView()->SetNextViewID(3);
  game.steps(1);
  ASSERT_TRUE(game.loadView());
  game.steps(10);
  Tap(kBattleButton);
  game.steps(60);
  EXPECT_GT(scene().m_iBattleTick, 1);
  const Field field = GetField();
  ASSERT_TRUE(game.startStage(mode.stages));
  game.steps(60);
  EXPECT_EQ(GetField(), field);
}

INSTANTIATE_TEST_SUITE_P(All, BattleModeTest, testing::ValuesIn(kModes),
                         [](const auto& info) { return info.param.name; });

TEST_F(BattleStartTest, ACombatBattleKeepsItsScoreInAPauseAndTheHubBanksIt) {
  ASSERT_NO_FATAL_FAILURE(EnterHub(49));
  int& total = GetSave<CXFileIOOptionsExt>()->m_iScoreCombat;
  total = 20000000;
  StoreSave<CXFileIOOptionsExt>();
  Params().m_iCombatFactory = 1;
  Params().m_iBattleTeamMode = 2;
  game.steps(2);
  ASSERT_TRUE(game.loadView());
  game.steps(10);
  Params().m_iCurrentScore = 500;
  GetBattleUI()->m_vecPopUp.clear();
  scene().SetUIPause();
  game.steps(5);
  EXPECT_EQ(Params().m_iCurrentScore, 500);
  scene().ResetUIPause();
  GetView()->SetNextViewID(3);
  game.steps(1);
  ASSERT_TRUE(game.loadView());
  game.steps(3);
  EXPECT_EQ(Params().m_iCurrentScore, 0);
  EXPECT_EQ(total, 20000500);
}

// Fort, guns and minerals of the enemy follow it as well as his units.
TEST_F(BattleStartTest, AChangedPlayLevelCountsFromTheNextBattleOn) {
  ASSERT_NO_FATAL_FAILURE(EnterHub(60));
  Tap(kStagePanelButton);
  Tap(kPlayLevelButton);
  ASSERT_EQ(GetSave<CXFileIOGame>()->m_iPlayLevel, 1);
  CloseNotices();
  Tap(kBattleButton);
  ASSERT_TRUE(game.loadView());
  game.steps(60);
  EXPECT_GT(scene().m_iBattleTick, 1);
  const Field changed = GetField();
  ASSERT_TRUE(game.startStage(60));
  game.steps(60);
  EXPECT_EQ(changed, GetField());
}

TEST_F(BattleStartTest, ASecondFingerOpensNothingAboveTheBattle) {
  Params().m_iGameCodeAOS = 2000;  // there is an event shop
  ASSERT_NO_FATAL_FAILURE(EnterHub(12));
  const PVRTVec3 fingers[] = {Find(kBattleButton)->m_vPos, Find(kEventShopButton)->m_vPos};
  for (int finger = 0; finger < 2; ++finger)
    platform::press(fingers[finger].x, fingers[finger].y, finger);
  game.steps(3);
  for (int finger = 0; finger < 2; ++finger)
    platform::release(fingers[finger].x, fingers[finger].y, finger);
  game.steps(60);
  EXPECT_FALSE(GetBattleUI()->m_pGameUIShop->IsOpen());
  EXPECT_GT(scene().m_iBattleTick, 50);
}

// The factory opens below his finger, and sells there.
TEST_F(BattleStartTest, ADoubleTapOnStartBuysNothing) {
  ASSERT_NO_FATAL_FAILURE(EnterHub(12));
  GetSave<CXFileIOOptionsExt>()->m_iFactoryOff = 0;
  CXFileIOGame& saved = *GetSave<CXFileIOGame>();
  saved.m_fGems = saved.m_fGold = 1e6f;
  const PVRTVec3 start = Find(kBattleButton)->m_vPos;
  for (int tap = 0; tap < 3; ++tap) {
    platform::tap(start.x, start.y);
    game.steps(10);
  }
  EXPECT_NE(scene().m_iMenuFactory, 0);
  EXPECT_EQ(saved.m_fGems, 1e6f);
  EXPECT_EQ(saved.m_fGold, 1e6f);
}

// What lies on the way from a lobby to its battle may build the hub anew. There the player chooses
// again: nobody would stand on the other side.
TEST_F(BattleStartTest, APackFromTheFactoryStartsNoBattleWithoutItsLobby) {
  constexpr int kUniform = 51;
  for (int CXGameUIParams::*request :
       {&CXGameUIParams::m_iCombatFactory, &CXGameUIParams::m_iCampaignPlay}) {
    ASSERT_NO_FATAL_FAILURE(EnterHub(49));
    GetSave<CXFileIOOptionsExt>()->m_iFactoryOff = 0;
    Params().*request = Params().m_iBattleTeamMode = 1;
    Params().m_iVSValue02 = 100;
    game.steps(5);
    ASSERT_NE(scene().m_iMenuFactory, 0);
    Params().OnBuyInApps(kUniform);
    game.steps(2);
    ASSERT_TRUE(GetView()->IsNextView());
    ASSERT_TRUE(game.loadView());
    game.steps(60);
    EXPECT_FALSE(IsSomethingOpen());
    EXPECT_FALSE(GetView()->IsNextView());
    EXPECT_EQ(scene().m_iBattleTick, 0);
    EXPECT_EQ(Params().m_iVSValue02, 0);
  }
}

class OfflineTest : public HubTest {
 protected:
  OfflineTest() : HubTest(WithoutServer()) {}

  static platform::Settings WithoutServer() {
    platform::Settings settings = NoPicture();
    settings.replies.clear();
    return settings;
  }
};

// It shows an offer after a defeat, and the lobbies wait for that.
TEST_F(OfflineTest, WithoutAnEventShopTheLobbiesStartAllTheSame) {
  Params().m_iShowEventPack = 1;
  ASSERT_NO_FATAL_FAILURE(EnterHub(49));
  Params().m_iCombatFactory = Params().m_iBattleTeamMode = 1;
  game.steps(5);
  EXPECT_TRUE(GetView()->IsNextView());
}

TEST_F(BattleStartTest, AMatchBeginsFromWhatItsLobbyLeaves) {
  ASSERT_NO_FATAL_FAILURE(EnterHub(12));
  scene().m_iBattleVSmodeTeam = 2;
  game.steps(2);
  ASSERT_TRUE(GetView()->IsNextView());
  ASSERT_TRUE(game.loadView());
  game.steps(10);
  EXPECT_EQ(Params().m_iGameMode, MODE_VS);
  EXPECT_EQ(Params().m_iBattleTeamMode, 2);
  EXPECT_GT(scene().m_iBattleTick, 1);
}

// The guides for new players stand on the way from the hub to the battle.
class GuidedPlayerTest : public BattleStartTest, public testing::WithParamInterface<int> {};

TEST_P(GuidedPlayerTest, GetsIntoABattleByItself) {
  if (GetParam() != 0) {
    ASSERT_NO_FATAL_FAILURE(EnterHub(GetParam()));
    GetSave<CXFileIOOptionsExt>()->m_iFactoryOff = 0;
  }
  const XBattleReport report = PlayBattle(game.runtime, 100);
  EXPECT_EQ(report.iStage, GetParam());
  EXPECT_GT(report.iTicks, 90);
  EXPECT_EQ(Params().m_iGameMode, MODE_STAGE);
  const bool guided = GetParam() == 1 || GetParam() == 2;
  EXPECT_EQ(GetSave<CXFileIOOptionsExt>()->m_iUpgradeGuide, guided ? 2 : 0);
}

INSTANTIATE_TEST_SUITE_P(ClearedStages, GuidedPlayerTest, testing::Values(0, 1, 2, 4, 7, 12));

}  // namespace
