#include "ui/modes/vs_slots.h"

#include <limits>

#include "data/game_params.h"
#include "data/game_singletons.h"
#include "net/opponent_record.h"
#include "net/upload_datas.h"
#include "support/hub_test.h"
#include "ui/modes/match_build.h"

namespace {

using VSSlotsTest = HubTest;

// A player whose deck has a bug of level 0, another one twice, and one that he doesn't own.
std::unique_ptr<CXGameUIGameServer> BugPlayer() {
  auto player = std::make_unique<CXGameUIGameServer>();
  player->m_strUserID = "somebody";
  player->m_strNickName = "Some Body";
  player->m_iFamily = kBugs;
  player->m_iNation = 17;
  player->m_iBestUnit = 4;
  player->m_iBestLevel = 20;
  player->m_fScore = 1234.5f;
  player->m_uRankShown = 3;
  const int units[] = {20000, 20004, 20004, 20005};
  for (size_t i = 0; i < std::size(units); ++i) player->m_XBattleSlots[i] = {1, units[i]};
  player->m_XLevels[0].bBuy = player->m_XLevels[4].bBuy = 1;
  player->m_XLevels[4].fLV = 20;
  player->m_XLevels[4].XParts[1].fLV = 6;
  player->m_XEquipItems[2] = {1, 5};
  player->m_XPairs[3] = {1, 2};
  player->m_XShipLevels[0].bBuy = player->m_XShipLevels[3].bBuy = 1;
  player->m_XShipLevels[0].fLV = 1;
  player->m_XShipLevels[3].fLV = 9;
  player->m_XShipLevels[3].XParts[2].fLV = 8;
  return player;
}

}  // namespace

TEST_F(VSSlotsTest, APickedPlayerTakesHisPlaceForGood) {
  constexpr int kSlot = 2;
  Registry().m_tGamePVPSavedID[kSlot].strUserID = "before";
  Registry().m_tGamePVPSavedID[kSlot].strName = "Who Was Here";
  scene().m_iPVPFriendsSlot = kSlot;
  EXPECT_EQ(scene().SetBattlePVPLoadInfo(), 0);  // nobody was picked
  scene().m_pPVPFriendsPick = BugPlayer();
  EXPECT_EQ(scene().SetBattlePVPLoadInfo(), 1);
  EXPECT_EQ(scene().m_pPVPFriendsPick, nullptr);

  const XGameVSPlayer(&team)[128] = Params().m_XGameVSPlayer[kSlot];
  EXPECT_EQ(team[0].iType, kBugs);
  EXPECT_EQ(team[0].iLV, 1);
  EXPECT_EQ(team[4].iLV, 20);
  EXPECT_EQ(team[4].XParts[1].fLV, 6);
  EXPECT_EQ(team[5].iLV, 0);
  EXPECT_EQ(Params().m_XGameGetSuits[kSlot][0].iSuitsID[0], 100147);
  EXPECT_EQ(Params().m_XGameGetSuits[kSlot][4].iSuitsID[0], 0);
  EXPECT_EQ(Params().m_fVSSuitsLV[kSlot][2], 5);
  EXPECT_EQ(Params().m_XBattleFactoryItem[kSlot][3].iLV, 2);
  const XGameVSPlayer(&base)[128] = Params().m_XGameVSBase[kSlot];
  EXPECT_EQ(base[0].iShipIndex, 3);
  EXPECT_EQ(base[0].iLV, 9);
  EXPECT_EQ(base[8].iLV, 8);
  EXPECT_EQ(Params().m_XGameVSPlayerSaved[kSlot][4].iLV, 20);
  EXPECT_EQ(scene().m_XBattleSideInfo[kSlot].iNation, 17);

  const XGameUploadDatas& record = Registry().m_tGamePVPUploadDatas[kSlot];
  EXPECT_EQ(record.strName, "Some Body");
  EXPECT_EQ(record.uiPowerScore, 1234u);
  EXPECT_NE(record.iLoadedLeader, 0);
  EXPECT_EQ(record.tLevelBugs[4].fLV, 20);
  EXPECT_TRUE(HasKeptOpponent(kSlot));

  // The battle has used him up; the next match begins with him as he came.
  std::fill_n(Params().m_XGameGetSuits[kSlot], 128, XGameGetSuits());
  std::fill_n(Params().m_fVSSuitsLV[kSlot], 128, 0.0f);
  BuildMatch(scene(), DrawMatchBands());
  EXPECT_EQ(Params().m_XGameGetSuits[kSlot][0].iSuitsID[0], 100147);
  EXPECT_EQ(Params().m_fVSSuitsLV[kSlot][2], 5);

  // Also after a restart
  LoadSave<CXFileIOGamePVPNameList>();
  LoadSave<CXFileIOOptionsExt>();
  EXPECT_STREQ(GetSave<CXFileIOGamePVPNameList>()->m_XNameList[kSlot].strUserID, "somebody");
  EXPECT_EQ(GetSlotFamily(kSlot), kBugs);

  ForgetOpponent(kSlot);
  LoadSave<CXFileIOGamePVPNameList>();
  EXPECT_STREQ(GetSave<CXFileIOGamePVPNameList>()->m_XNameList[kSlot].strUserID, "");
  EXPECT_FALSE(HasKeptOpponent(kSlot));
}

// Another player's text may hold any number.
TEST_F(VSSlotsTest, NoOpponentHasMoreThanABattleCanCount) {
  auto player = BugPlayer();
  player->m_XLevels[4].fLV = player->m_XShipLevels[3].fLV = 3e9f;
  player->m_XLevelsGame[5].fLV = -3e9f;
  player->m_XPairs[3].iCount = std::numeric_limits<int>::min();
  scene().SetBattlePVPLoadData(1, player.get());
  EXPECT_EQ(Params().m_XGameVSPlayer[1][4].iLV, 999);
  EXPECT_EQ(Params().m_XGameVSBase[1][0].iLV, 999);
  EXPECT_EQ(Params().m_XGameVSBase[1][5].iLV, 0);
  EXPECT_EQ(Params().m_XBattleFactoryItem[1][3].iLV, 0);
}

TEST_F(VSSlotsTest, ANewMatchLeavesTheOwnScoreAndTheKeptOpponents) {
  Registry().m_tGamePVPSavedID[0].uiPVPScore = 77;
  scene().SetBattlePVPLoadData(1, BugPlayer().get());
  scene().SetBattlePVPLoadData(3, BugPlayer().get());
  scene().SetBattleVSmodeSwitch(1);
  EXPECT_EQ(Params().m_XGameVSPlayer[1][4].iLV, 0);
  EXPECT_TRUE(HasKeptOpponent(1));
  scene().SetBattleVSmodeEach(1, -1);
  EXPECT_FALSE(HasKeptOpponent(1));
  EXPECT_TRUE(HasKeptOpponent(3));
  ForgetOpponents();
  EXPECT_FALSE(HasKeptOpponent(3));
  EXPECT_EQ(Registry().m_tGamePVPSavedID[0].uiPVPScore, 77u);
}

TEST_F(VSSlotsTest, TheLastUnitsOfAFamilyStayOutOfWeakArmies) {
  struct Case {
    int family, unit, difficulty, least, most;  // how often of 100
  };
  const Case cases[] = {{kHeroes, 30, 0, 0, 0},     {kHeroes, 40, 0, 1, 99},
                        {kHeroes, 48, 0, 100, 100}, {kDroids, 5, 0, 0, 0},
                        {kDroids, 7, 0, 100, 100},  {kDevils, 13, 2, 0, 0}};
  for (const Case& one : cases) {
    int out = 0;
    for (int i = 0; i < 100; ++i)
      out += scene().IsGameModeBattleOut(one.family, one.unit, one.difficulty);
    EXPECT_GE(out, one.least) << one.family << " " << one.unit;
    EXPECT_LE(out, one.most) << one.family << " " << one.unit;
  }
}
