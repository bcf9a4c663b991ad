/*
 * Wins and losses are mostly brought about by setting m_iStageClearTick or m_iGameOverTick to 1,
 * and the steps that follow let the game run through its ending. What was paid is then read from
 * the saves: LoadSave puts the stored state back into the same objects, so references taken
 * earlier show what really was written. Tests that need several battles in a row go from one to
 * the next with StartNext, and KillAnEnemy supplies a quick kill. Much rests on the number of
 * steps, as the same event can come before, during or after the result.
 */
#include <algorithm>

#include "app/game_in_buy.h"
#include "armies/real_battle.h"
#include "data/game_params.h"
#include "data/unit_families.h"
#include "net/opponent_record.h"
#include "net/upload_datas.h"
#include "platform/request.h"
#include "support/draws.h"
#include "support/last_ad.h"
#include "support/match_lobby.h"
#include "ui/battle/stage/stage.h"
#include "ui/battle/stage/stage_layout.h"
#include "ui/modes/match_build.h"
#include "ui/widgets/popup.h"
#include "ui/widgets/sheet_button.h"

namespace {

using StageResultTest = HubTest;

// A match of three on each side. The first ally comes from the lists, a hero in his costume; the
// second one lends a drawn army his name, which came when the match stood already.
void BuildMatchWithFriend(CXGameUIScene& scene) {
  // This one index has to fit three tables: the hero's slot is the family's first slot plus 4,
  // while levels and costume flags take the 4 itself.
  constexpr int kHero = 4;
  CXGameUIGameServer ally;
  ally.m_strUserID = "Friend7";
  ally.m_XBattleSlots[0] = {1, kUnitFamilies[kHeroes].iFirstSlot + kHero};
  ally.m_XLevels[kHero] = {.fLV = 20, .bBuy = 1};
  ally.m_XCostumeFlags[kHero] = {1, 1};
  // The ally goes to place 2, where the gift test later looks for his costume in m_vecRankingPVP.
  scene.SetBattlePVPLoadData(2, &ally);
  GetSave<CXFileIOOptionsExt>()->m_iVSTeamSize = 3;
  scene.SetBattleVSmodeMatch();
  scene.SetBattleVSmodeSwitch(1);
  BuildMatch(scene, DrawMatchBands());
  // Written after BuildMatch, so the match was put together without this name. He counts as
  // downloaded all the same, and a gift to him would show as a second request.
  Registry().m_tGamePVPUploadDatas[4].strUserID = "Stranger";
  Registry().m_tGamePVPUploadDatas[4].iDownloaded = 1;
}

// The folder keeps one file for each player: two gifts would overwrite each other.
TEST_F(StageResultTest, AnAllyFromTheListsGetsGoldAndGemsOfAWonMatchInOneGift) {
  ASSERT_NO_FATAL_FAILURE(EnterHub(30));
  BuildMatchWithFriend(scene());
  Params().m_iBattleTeamMode = 3;
  Params().m_iVSValue01 = 50000;
  Params().m_iVSValue02 = 300;
  GetGameUIStage()->m_iStageClearTick = 1;
  // Entering the hub and building the match may have sent requests of their own; from here on only
  // those of SetGameClearPVP count.
  platform::forgetRequests();
  GetGameUIStage()->SetGameClearPVP();
  const auto& sent = platform::sentRequests();
  // Fatal, because the next checks read sent[0]. A count of one also shows that the stranger in
  // place 4 got nothing.
  ASSERT_EQ(sent.size(), 1u);
  EXPECT_NE(sent[0].body.find("Friend7.txt"), std::string::npos);
  // The ally's share is a hundredth of each prize: 500 of the 50000 gold and 3 of the 300 gems,
  // both in the one body.
  EXPECT_NE(sent[0].body.find("Friend7\n0, 0, 500, 3, 0, \n"), std::string::npos);
  EXPECT_EQ(GetGameUIStage()->m_vecRankingPVP[2]->iCostume, 1);
  EXPECT_EQ(Registry().m_iPVPCleared, 1);  // the VS button has something to tell
}

// New players have no points of matches; their scores in the lists differ from the start.
TEST_F(StageResultTest, ABeatenOpponentGivesPointsByHisScoreInTheLists) {
  ASSERT_NO_FATAL_FAILURE(EnterHub(30));
  Params().m_iBattleTeamMode = 1;
  XGameUploadDatas& own = Registry().m_tGamePVPSavedID[0];
  own.uiPVPScore = 10;
  own.uiPowerScore = 100;
  GetGameUIStage()->m_iStageClearTick = 1;
  // Against the own 100, an opponent of 99 adds nothing and the 10 points stay; one of 500 adds
  // 20, which makes 30. Both passes work on the same score, so the second starts from what the
  // first one left.
  for (const auto& [theirs, points] : {std::pair(99u, 10u), std::pair(500u, 30u)}) {
    Registry().m_tGamePVPUploadDatas[1].uiPowerScore = theirs;
    GetGameUIStage()->SetGameClearPVP();
    EXPECT_EQ(own.uiPVPScore, points);
  }
}

// Missions and repeated stages aren't timed, and always have the same score.
TEST_F(StageResultTest, OnlyATimedVictoryCanMissStars) {
  ASSERT_NO_FATAL_FAILURE(EnterHub(30));
  CXGameUIStage& stage = *GetGameUIStage();
  Params().m_iCurrentStage = 20;
  stage.m_iResultTick = 60;
  stage.m_XGameResult.fScore = 100;
  // Draws the wanted frame of the sheet alone to learn its texels, then looks for the same texels
  // among all draws of the result. Nothing is stepped, so the result is drawn just as the fields
  // above describe it.
  const auto shows = [&](int stars) {
    const auto frame = Trace([&] { DrawSheetFrame({ui_battle03, 1, stars}); }).at(0).texels;
    const Draws draws = Trace([&] { stage.OnDrawGameResult(); });
    return std::ranges::any_of(draws, [&](const auto& draw) { return draw.texels == frame; });
  };
  EXPECT_TRUE(shows(5));
  // The score stays at 100; the par time alone turns frame 5 into frame 0.
  stage.m_iParMinutes = 3;
  EXPECT_TRUE(shows(0));
}

// The next battle in this mode, from the moment in which both sides may move.
void StartNext(RealBattle& battle, int mode) {
  // The parameters have to be in place before the view is loaded, for the new scene starts from
  // them. Callers wrap this in ASSERT_NO_FATAL_FAILURE, since a failed ASSERT leaves only this
  // function and not the test.
  Params().m_iGameMode = mode;
  Params().m_iBattleReady = 1;
  Params().m_iResetGameMode = 0;
  GetView()->SetNextViewID(3);
  battle.game.steps(1);
  ASSERT_TRUE(battle.game.loadView());
  // The loop also ends when its 300 steps are used up, so the hold is checked once more below.
  for (int i = 0; i < 300 && IsFightOnHold(); ++i) battle.game.steps(1);
  ASSERT_FALSE(IsFightOnHold());
  battle.StopProduction();
  battle.KeepBases();
}

// Puts a unit of the player 500 before his fort and a foe 70 further on, lets them settle for 5
// steps and leaves the foe a single hit point, so that the next blow fells him. Success is read
// from the saved kill total, which makes the foe's pointer needless once the fight goes on. The
// function returns with the kill counted, while the gold for it may still be on its way.
void KillAnEnemy(RealBattle& battle) {
  const float x = GetLiveBase(0)->m_vTransform.x + 500;
  battle.Put(4, 0, x);
  CXPlayer* enemy = battle.Put(106, 1, x + 70);
  battle.game.steps(5);
  enemy->m_fHP = 1;
  const int& kills = GetSave<CXFileIOGame>()->m_iKillTotal;
  const int before = kills;
  for (int i = 0; i < 600 && kills == before; ++i) battle.game.steps(1);
  ASSERT_GT(kills, before);
}

// The count lives in the registry, which outlasts the view, so the same reference serves both
// battles. The first must leave it above zero, or the zero after StartNext would prove nothing.
TEST(MatchTest, CountsItsOwnKills) {
  RealBattle battle(1);
  ASSERT_NO_FATAL_FAILURE(KillAnEnemy(battle));
  const int& kills = Registry().m_iKillCount[0];
  EXPECT_GT(kills, 0);
  ASSERT_NO_FATAL_FAILURE(StartNext(battle, MODE_VS));
  EXPECT_EQ(kills, 0);
}

// The last foes fall behind the result.
TEST(ResultTest, PaysWhatItShowsOnceHoweverThePlayerGoes) {
  RealBattle battle;
  battle.StopProduction();
  battle.KeepBases();
  const float x = GetLiveBase(0)->m_vTransform.x + 500;
  battle.Put(4, 0, x);
  // Eight foes stand 100, 150 and so on up to 450 beyond the player's unit. They are too many to
  // fall before the result, so the gold still grows while it is shown.
  for (int i = 0; i < 8; ++i) battle.Put(106, 1, x + 100 + 50 * static_cast<float>(i));
  battle.game.steps(5);
  CXGameUIStage& stage = *GetGameUIStage();
  const XGameResult& result = stage.m_XGameResult;
  const float &gold = GetSave<CXFileIOGame>()->m_fGold, &gems = GetSave<CXFileIOGame>()->m_fGems;
  const float goldBefore = gold, gemsBefore = gems;
  // Compares the stored save with the result as it stands at the time of the call. Both amounts
  // are measured from the start of the battle, so a second payment of the same sum would show as
  // too much.
  const auto expectPaid = [&] {
    LoadSave<CXFileIOGame>();
    EXPECT_EQ(gold - goldBefore, result.fClearGold + result.fGetGold);
    EXPECT_EQ(gems - gemsBefore, result.iGems);
  };
  stage.m_bReviewAsked = 1;
  stage.m_XGameResult.iGems = 3;
  stage.m_iStageClearTick = 1;
  battle.game.steps(95);
  ASSERT_EQ(stage.m_bResultShown, 1);
  const float first = result.fGetGold;
  battle.game.steps(300);
  ASSERT_GT(result.fGetGold, first);
  // Raised after the result has come up. The save must then hold 5 gems more than before the
  // battle: neither the first 3 alone, nor 3 and another 5.
  stage.m_XGameResult.iGems += 2;
  platform::toBackground();  // where the game may end
  expectPaid();
  platform::toForeground();
  // Once more the result grows after a payment. Leaving by the button has to add these 100 and
  // whatever else came in since, but not the whole sum again.
  stage.m_XGameResult.fGetGold += 100;
  platform::tap(kOKButton.vPos.x, kOKButton.vPos.y);
  battle.game.steps(2);
  ASSERT_NE(GetView()->IsNextView(), 0);
  expectPaid();
}

// What else could be had comes after what was won. Who is in a hurry taps the counting away.
TEST(ResultTest, IsSeenBeforeABonusIsOffered) {
  // Each pass has a game of its own and runs until the first question appears. The frames in which
  // the result was up are counted on the way.
  for (const bool hurries : {false, true}) {
    RunningGame game;
    ASSERT_TRUE(game.startStage(0));
    game.steps(10);
    CXGameUIStage& stage = *GetGameUIStage();
    const auto& questions = GetBattleUI()->m_vecPopUp;
    stage.m_iStageClearTick = 1;
    int seen = 0;
    for (int frame = 0; frame < 1000 && questions.empty(); ++frame) {
      // The tap comes at tick 40, while the amounts are still being counted up.
      if (hurries && stage.m_iResultTick == 40) platform::tap(463, 535);
      game.steps(1);
      if (stage.m_iResultTick != 0) ++seen;
    }
    ASSERT_FALSE(questions.empty());
    EXPECT_EQ(questions.front()->m_iKind, kPopUpStageBonus);
    // The full amount must stand there in both passes, so a tap ends the counting but doesn't cut
    // it short.
    EXPECT_EQ(stage.m_XGameResult.fShown[2], stage.m_XGameResult.fClearGold);
    // One check for both directions: at least 100 frames without a tap, fewer with one.
    EXPECT_EQ(seen < 100, hurries) << seen;
    EXPECT_FALSE(GetView()->IsNextView());  // the tap left nothing
  }
}

// Each mode gets a battle within the same game, so the wins add up and are compared with the count
// just before. Going to the background must book the win, and the result that follows must not
// book it again.
TEST(ResultTest, IsHisWhoGoesWhileTheLastFortStillBurns) {
  RealBattle battle;
  const int& wins = GetSave<CXFileIOGame>()->m_XGameRecords.iWins;
  for (const int mode : {MODE_STAGE, MODE_COMBAT, MODE_WAVE, MODE_ZOMBIES}) {
    ASSERT_NO_FATAL_FAILURE(StartNext(battle, mode));
    CXGameUIStage& stage = *GetGameUIStage();
    stage.m_bReviewAsked = 1;
    stage.m_iReviveCount = 0;
    const int before = wins;
    const bool run = mode == MODE_WAVE || mode == MODE_ZOMBIES;  // ends with the player's own
    (run ? stage.m_iGameOverTick : stage.m_iStageClearTick) = 1;
    // After 20 steps the result isn't up yet; the 150 steps further down bring it.
    battle.game.steps(20);
    platform::toBackground();
    LoadSave<CXFileIOGame>();
    EXPECT_EQ(wins, before + 1) << mode;
    platform::toForeground();
    battle.game.steps(150);
    EXPECT_EQ(stage.m_bResultShown, 1);
    EXPECT_FALSE(GetView()->IsNextView());
    EXPECT_EQ(wins, before + 1);
  }
}

// Foes fall behind the result, too; and what the opponent fells are his points. Who ends the game
// there has them, and who has gathered enough a suit.
TEST(CombatTest, BanksThePointsThatItsResultShows) {
  // From 99000, a little more than 1000 points lead past 100000. The battle below yields more than
  // that, and the suit is looked for at the end.
  constexpr int kBefore = 99000, kFoxSuit = 6;
  RealBattle battle;
  const int& score = Params().m_iCurrentScore;
  int& total = GetSave<CXFileIOOptionsExt>()->m_iScoreCombat;
  // The player's victory comes second on purpose of the rest: the test goes on in the battle that
  // the last pass leaves behind.
  for (const int winner : {1, 0}) {
    ASSERT_NO_FATAL_FAILURE(StartNext(battle, MODE_COMBAT));
    CXBox* base = GetLiveBase(1 - winner);
    const float x = base->m_vTransform.x;
    // The attacker starts 100 before the loser's fort, on the side he comes from: left of it for
    // the player, right of it for the opponent. With one hit point left, the fort falls to his
    // first blow.
    battle.Put(winner == 0 ? 4 : 106, winner, winner == 0 ? x - 100 : x + 100);
    battle.game.steps(5);
    base->m_fHP = 1;
    for (int i = 0; i < 900 && !IsBattleEnding(); ++i) battle.game.steps(1);
    ASSERT_TRUE(IsBattleEnding());
    // Felling the fort is worth 1000 to the player. When the opponent does it, the player's score
    // stays at 0.
    EXPECT_EQ(score, winner == 0 ? 1000 : 0);
  }
  GetSave<CXFileIOOptionsExt>()->m_iCombatGrade = 2;  // full points
  total = kBefore;
  CXGameUIStage& stage = *GetGameUIStage();
  stage.m_bReviewAsked = 1;
  // The foes are put in only after 80 steps of the ending, and 15 more bring up the result. Most
  // of the fight thus takes place behind it.
  battle.game.steps(80);
  const float x = GetLiveBase(0)->m_vTransform.x + 500;
  battle.Put(4, 0, x);
  for (int i = 0; i < 8; ++i) battle.Put(106, 1, x + 100 + 50 * static_cast<float>(i));
  battle.game.steps(15);
  ASSERT_EQ(stage.m_bResultShown, 1);
  LoadSave<CXFileIOOptionsExt>();
  const int first = total - kBefore;
  // The fort's 1000 and something more must be in the save as soon as the result is up.
  EXPECT_GT(first, 1000);
  battle.game.steps(300);
  const float shown = stage.m_XGameResult.fShown[0];
  EXPECT_GT(shown, static_cast<float>(first));
  platform::toBackground();
  LoadSave<CXFileIOOptionsExt>();
  EXPECT_EQ(static_cast<float>(total - kBefore), shown);
  platform::toForeground();
  platform::tap(568, kOKButton.vPos.y);
  battle.game.steps(2);
  ASSERT_TRUE(battle.game.loadView());
  battle.game.steps(3);
  // Leaving by the button and loading the next view must not add the points a second time.
  EXPECT_EQ(static_cast<float>(total - kBefore), shown);
  EXPECT_NE(GetSave<CXFileIOGameEquip>()->m_XGameEquipItems[0][kFoxSuit].iQuest, 0);
}

// The ad pays once, even if it was the last one, and who tries again has no points yet.
TEST(RunTest, TheButtonsOfItsResultWorkOnce) {
  RealBattle battle;
  CXGameInBuy& ads = *CXGameInBuy::GetInstPtr();
  for (const int mode : {MODE_WAVE, MODE_ZOMBIES}) {
    ASSERT_NO_FATAL_FAILURE(StartNext(battle, mode));
    // The first pass has an ordinary offer, the second the last one, so the reward is tested in
    // both situations.
    if (mode == MODE_ZOMBIES) OfferLastAd();
    ads.m_iInitializeAds = 1;
    ads.m_iDisableAds = 0;
    CXGameUIStage& stage = *GetGameUIStage();
    stage.m_bReviewAsked = 1;
    stage.m_iReviveCount = 0;
    stage.m_XGameResult.fGetGold = 6000;
    // Both counters get a value, so the zero at the end can only come from the button.
    Params().m_iDamagedWave = Params().m_iDamagedZombies = 700;
    stage.m_iGameOverTick = 1;
    battle.game.steps(100);
    ASSERT_EQ(stage.m_bResultShown, 1);
    ASSERT_GT(stage.m_iFullRewardGold, 0);

    // Taken while the result is already up, so that whatever is added afterwards is the reward
    // alone.
    const float& gold = GetSave<CXFileIOGame>()->m_fGold;
    const float before = gold;
    // The same button is tapped three times, but the gold may rise only at the first tap. Popups
    // are cleared in between, or they would take the next tap in the button's place.
    for (int i = 0; i < 3; ++i) {
      platform::tap(kRewardButton.vPos.x, kRewardButton.vPos.y);
      battle.game.steps(30);
      EXPECT_EQ(gold, before + static_cast<float>(stage.m_iFullRewardGold));
      GetBattleUI()->m_vecPopUp.clear();
    }
    platform::tap(kRightButton.vPos.x, kRightButton.vPos.y);
    battle.game.steps(5);
    EXPECT_NE(GetView()->IsNextView(), 0);
    EXPECT_EQ(mode == MODE_WAVE ? Params().m_iDamagedWave : Params().m_iDamagedZombies, 0);
  }
}

// He comes back to one that goes on, too, and its result pays all of it.
TEST(RunTest, IsPaidOnceWhenThePlayerGoes) {
  // Pairs a mode with the field that tells whether a run of that mode is kept, so one body can
  // check both.
  struct Mode {
    int mode, CXFileIOOptionsExt::*saved;
  };
  for (const auto& [mode, saved] : {Mode{MODE_WAVE, &CXFileIOOptionsExt::m_iWaveSaved},
                                    Mode{MODE_ZOMBIES, &CXFileIOOptionsExt::m_iZombiesSaved}})
    for (void (*leave)() : {platform::toBackground, platform::end}) {
      RealBattle battle;
      ASSERT_NO_FATAL_FAILURE(StartNext(battle, mode));
      CXGameUIStage& stage = *GetGameUIStage();
      stage.m_XGameResult.fGetGold = 700;  // but no point yet
      XGameItemStock& item =
          GetSave<CXFileIOGame>()->m_XFactoryItemIO[kFactoryMeteor - kFirstFactoryItem];
      // Three are stored before the use. On leaving, the save must hold 2, although the gold of
      // the run isn't paid yet.
      item = {1, 3};
      StoreSave<CXFileIOGame>();
      stage.ResetFactoryItemsResult(kFactoryMeteor);
      const float& gold = GetSave<CXFileIOGame>()->m_fGold;
      const float before = gold;
      leave();
      LoadSave<CXFileIOGame>();
      LoadSave<CXFileIOOptionsExt>();
      EXPECT_EQ(gold, before);
      EXPECT_EQ(item.iCount, 2) << "it has been used";
      // A run that can be continued is marked as kept, and for that reason the gold above has to
      // be unchanged.
      EXPECT_EQ(GetSave<CXFileIOOptionsExt>()->*saved, 1);
      if (platform::ended()) continue;  // the next start pays it

      platform::toForeground();
      GetGameUIScene()->ResetUIPause();
      stage.m_iReviveCount = 0;
      stage.m_iGameOverTick = 1;
      battle.game.steps(100);
      ASSERT_EQ(stage.m_bResultShown, 1);
      platform::toBackground();
      LoadSave<CXFileIOGame>();
      LoadSave<CXFileIOOptionsExt>();
      // The whole amount arrives with the result, and the mark is gone, so the same run can't be
      // continued and paid again.
      EXPECT_EQ(gold - before, stage.m_XGameResult.fClearGold + stage.m_XGameResult.fGetGold);
      EXPECT_EQ(GetSave<CXFileIOOptionsExt>()->*saved, 0);
    }
}

// The server is the first base and therefore exists before HubTest is built, which takes its
// settings; bases are constructed in the order of this list.
class TrophyTest : private ServerOnThisMachine, public HubTest {
 protected:
  TrophyTest() : ServerOnThisMachine(Server::empty), HubTest(settings) {}
};

// The victory is his already while he looks it up.
TEST_F(TrophyTest, OpensRankingsThatStayUntilThePlayerHasSeenThem) {
  constexpr PVRTVec2 kTrophy{1040, 470};
  constexpr int kMarch = 20;
  ASSERT_NO_FATAL_FAILURE(EnterHub(40));
  CXFileIOOptionsExt& options = *GetSave<CXFileIOOptionsExt>();
  options.m_iSharkTutorialShown = 1;
  // The current march is also the number of those cleared, so a victory in it raises the count
  // from 20 to 21.
  options.m_iSharkStagesCleared = Params().m_iCurrentShark = kMarch;
  StoreSave<CXFileIOOptionsExt>();
  Tap(kSharkButton);
  ASSERT_TRUE(game.loadView());
  for (int i = 0; i < 300 && IsFightOnHold(); ++i) game.steps(1);
  GetGameUIStage()->m_bReviewAsked = 1;
  GetGameUIStage()->m_iStageClearTick = 1;
  game.steps(10);
  platform::tap(kTrophy.x, kTrophy.y);
  // Long enough for a march to move on by itself, as the last test of this file shows. The open
  // rankings have to hold it back.
  game.steps(300);
  EXPECT_NE(scene().m_iUISharkRankings, 0);
  EXPECT_FALSE(GetView()->IsNextView());
  // Read back while the rankings are still open: the victory is in the save before the player has
  // closed them.
  LoadSave<CXFileIOOptionsExt>();
  EXPECT_EQ(options.m_iSharkStagesCleared, kMarch + 1);
  platform::back();
  game.steps(10);
  ASSERT_TRUE(game.loadView());
  EXPECT_EQ(Params().m_iCurrentShark, kMarch + 1);
}

// The system may end the game in the background, and the player may close it.
TEST(MarchTest, KeepsItsMoneyWhenThePlayerGoes) {
  for (void (*leave)() : {platform::toBackground, platform::end}) {
    RealBattle battle;
    ASSERT_NO_FATAL_FAILURE(StartNext(battle, MODE_SHARK));
    const float& gold = GetSave<CXFileIOGame>()->m_fGold;
    const float before = gold;
    ASSERT_NO_FATAL_FAILURE(KillAnEnemy(battle));
    // The kill is counted before its gold arrives, so the test waits for the sum to change.
    for (int i = 0; i < 300 && gold == before; ++i) battle.game.steps(1);
    const float earned = gold - before;
    EXPECT_GT(earned, 0);
    leave();
    LoadSave<CXFileIOGame>();
    EXPECT_EQ(gold - before, earned);
  }
}

// The victory is booked there; the last foes still drop their gold.
TEST(MarchTest, WaitsForItsLastGoldWhenThePlayerComesBack) {
  // Indexed by whether the player left: the undisturbed march gives the measure, and the
  // interrupted one must earn exactly the same. Gold that was lost or paid twice would make them
  // differ.
  float earned[2];
  for (const bool leaves : {false, true}) {
    RealBattle battle;
    ASSERT_NO_FATAL_FAILURE(StartNext(battle, MODE_SHARK));
    const float& gold = GetSave<CXFileIOGame>()->m_fGold;
    const float before = gold;
    GetGameUIStage()->m_bReviewAsked = 1;
    ASSERT_NO_FATAL_FAILURE(KillAnEnemy(battle));
    GetGameUIStage()->m_iStageClearTick = 1;
    battle.game.steps(2);
    if (leaves) {
      platform::toBackground();
      platform::toForeground();
    }
    // No tap is needed here: a won march asks for the next view by itself.
    for (int i = 0; i < 300 && !GetView()->IsNextView(); ++i) battle.game.steps(1);
    ASSERT_TRUE(GetView()->IsNextView());
    earned[leaves] = gold - before;
  }
  EXPECT_GT(earned[0], 0);
  EXPECT_EQ(earned[1], earned[0]);
}

}  // namespace
