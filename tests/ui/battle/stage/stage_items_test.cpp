#include "data/item_ids.h"
#include "support/whole_battle.h"

namespace {

using StageItemsTest = WholeBattleTest;

// From foes, or as a match's prize; what they leave at a building is lost, and those of a march
// against time leave nothing.
TEST_F(StageItemsTest, DoubleGoldIsUsedWhereABattlePaysGold) {
  struct Case {
    int iMode, iTeam;
    int iGold, iGems;  // a match's prize
    bool bUsed;
    int iMarch = 0;
  };
  for (const Case& battle : {Case{MODE_STAGE, 0, 0, 0, true},
                             {MODE_WAVE, 0, 0, 0, true},
                             {MODE_VS, 1, 50000, 0, true},
                             {MODE_VS, 2, 0, 50, false},
                             {MODE_VS, 3, 0, 50, true},
                             {MODE_COMBAT, 1, 0, 0, false},
                             {MODE_COMBAT, 2, 0, 0, false},
                             {MODE_COMBAT, 3, 0, 0, true},
                             {MODE_COLONY, 1, 0, 0, false},
                             {MODE_COLONY, 3, 0, 0, false},
                             {MODE_SHARK, 0, 0, 0, true, 20},
                             {MODE_SHARK, 0, 0, 0, false, 59}}) {
    SetUsualSave(30);
    XGameItemStock& item =
        GetSave<CXFileIOGame>()->m_XFactoryItemIO[kFactoryDoubleGold - kFirstFactoryItem];
    item = {1, 5};
    StoreSave<CXFileIOGame>();
    Params().m_iGameMode = battle.iMode;
    Params().m_iBattleTeamMode = battle.iTeam;
    Params().m_iVSValue01 = battle.iGold;
    Params().m_iVSValue02 = battle.iGems;
    Params().m_iCurrentShark = battle.iMarch;
    Params().m_iBattleReady = 1;
    CXEngine::GetInstPtr()->CreateView(3);
    ASSERT_TRUE(game.loadView());
    game.steps(10);
    ASSERT_GT(scene().m_iBattleTick, 1);
    EXPECT_EQ(item.iCount, battle.bUsed ? 4 : 5)
        << battle.iMode << ' ' << battle.iTeam << ' ' << battle.iMarch;
  }
}

// Whom a zombie bomb has felled rises in rags, wherever foes come from a stage's list.
TEST_F(StageItemsTest, FoesOfEveryModeHaveTheLooksOfZombies) {
  constexpr int kStage = 20;
  Params().m_iCurrentShark = kStage;
  for (const int mode : {MODE_STAGE, MODE_SHARK, MODE_WAVE}) {
    GetSave<CXFileIOGame>()->m_XFactoryItemIO[kFactoryZombieBomb - kFirstFactoryItem] = {1, 9};
    ASSERT_NO_FATAL_FAILURE(Begin(kStage, mode));
    EXPECT_FALSE(scene().m_vecZombieSprite.empty()) << mode;
  }
}

}  // namespace
