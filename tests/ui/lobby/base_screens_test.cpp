#include <gtest/gtest.h>

#include <limits>
#include <ostream>

#include "battle/structures/box.h"
#include "platform/files.h"
#include "platform/input.h"
#include "render/sprite.h"
#include "render/sprite_sheet.h"
#include "support/running_game.h"
#include "support/usual_save.h"
#include "ui/battle/battle_ui.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/scene.h"
#include "ui/lobby/elements/details_parts.h"
#include "ui/lobby/elements/element_catalogue.h"
#include "ui/lobby/elements/mini_shop.h"
#include "ui/widgets/popup.h"

namespace {

constexpr PVRTVec2 kFort{380, 575}, kFactory{240, 575}, kTools{520, 575};
constexpr PVRTVec2 kFirstWeapon{1010, 188}, kCross{1035, 62};

// A rich player in the hub who has cleared thirty stages.
class BaseScreensTest : public testing::Test {
 protected:
  void SetUp() override {
    if (!platform::assetExists("state_player.txt")) GTEST_SKIP() << "no assets have been built";
    ASSERT_TRUE(game.loadView());
    game.steps(3);
    SetUsualSave(30);
    saved().m_fGold = 5000000;
    saved().m_fGems = 20000;
    options().m_iLobbyProgress = 5;
    options().m_iWeaponSlotHint = 1;
    Registry().m_iPopUpDone = 1;  // the wave question was answered
    ASSERT_NO_FATAL_FAILURE(Reload());
  }

  void Reload() {
    StoreSave<CXFileIOGame>();
    StoreSave<CXFileIOOptionsExt>();
    StoreSave<CXFileIOBattleShip>();
    CXEngine::GetInstPtr()->CreateView(3);
    ASSERT_TRUE(game.loadView());
    game.steps(3);
    for (int i = 0; i < 40 && IsSomethingOpen(); ++i) Back();
    ASSERT_FALSE(IsSomethingOpen());
  }

  static bool IsSomethingOpen() {
    return scene().IsMenuOpen() || !GetBattleUI()->m_vecPopUp.empty();
  }

  void Tap(const PVRTVec2& at) {
    platform::tap(at.x, at.y);
    game.steps(8);
  }
  void Back() {
    platform::back();
    game.steps(5);
  }

  // The ship 197 becomes the one in use when it is bought.
  void BuyShip() {
    Tap(kFort);
    ASSERT_NE(scene().m_iMenuBattleShip, 0);
    for (const auto* card : scene().m_pvShopPlayer[ID_SHOPSELECT_BATTLESHIP])
      if (card->m_iID == 197) platform::tap(card->m_vPos.x, card->m_vPos.y);
    game.steps(8);
    ASSERT_EQ(scene().m_iMiniShopSelectID, 197);
    Tap({700, 540});
    ASSERT_EQ(GetSave<CXFileIOBattleShip>()->m_iShipIndex, 3);
  }

  // Every screen of the base with each of its cards.
  void VisitAll() {
    for (const PVRTVec2& button : {kTools, kFactory, kFort}) {
      Tap(button);
      for (const float y : {200.0f, 300.0f, 400.0f})
        for (float x = 122; x < 640; x += 100) {
          platform::tap(x, y);
          game.steps(2);
        }
      Back();
    }
    Tap(kFort);
    Tap({70, 168});
    for (int weapon = 0; weapon < 6; ++weapon) {
      Tap({1010, 135 + 53 * static_cast<float>(weapon)});
      Back();
    }
    for (int i = 0; i < 12 && IsSomethingOpen(); ++i) Back();
    ASSERT_TRUE(!IsSomethingOpen() || GetView()->IsNextView());
  }

  static CXGameUIScene& scene() { return *GetGameUIScene(); }
  static CXFileIOGame& saved() { return *GetSave<CXFileIOGame>(); }
  static CXFileIOOptionsExt& options() { return *GetSave<CXFileIOOptionsExt>(); }

  RunningGame game{NoPicture()};
};

TEST_F(BaseScreensTest, ANewShipStandsOnTheFieldWhenItsScreenCloses) {
  EXPECT_EQ(scene().m_pXBase[0]->m_iType, 528);
  Tap(kFort);
  Back();
  EXPECT_FALSE(GetView()->IsNextView()) << "nothing was chosen";
  ASSERT_NO_FATAL_FAILURE(BuyShip());
  Back();
  ASSERT_TRUE(game.loadView());
  game.steps(3);
  EXPECT_EQ(scene().m_pXBase[0]->m_iType, 531);
  EXPECT_EQ(scene().m_iBattleTick, 0);
}

TEST_F(BaseScreensTest, ASharkBattleGoesOnWithItsShipUntilThePlayerSaysOtherwise) {
  options().m_iSharkStagesCleared = 1;  // trained
  Tap({860, 420});
  ASSERT_TRUE(game.loadView());
  game.steps(60);
  ASSERT_GT(scene().m_iBattleTick, 1);
  scene().SetUIPause();
  game.steps(5);
  ASSERT_NO_FATAL_FAILURE(BuyShip());
  Back();
  ASSERT_EQ(GetBattleUI()->m_vecPopUp.size(), 2u) << "a question, and once its reason";
  EXPECT_EQ(GetBattleUI()->m_vecPopUp[0]->m_iKind, kPopUpLeaveBattle);
  EXPECT_FALSE(GetView()->IsNextView());
}

// Below and above the levels that gems bring.
TEST_F(BaseScreensTest, AFortHasInBattleWhatItsPanelShows) {
  constexpr int kWalls = 5;
  CXFileIOBattleShip& ships = *GetSave<CXFileIOBattleShip>();
  for (int ship = 0; ship < 6; ++ship)
    for (const int level : {8, 60}) {
      SCOPED_TRACE(testing::Message() << "ship " << ship << ", level " << level);
      ships.m_iShipIndex = ship;
      XPlayerLevelIO& record = ships.m_XShipLevelIO[ship];
      record.bBuy = 1;
      record.fLV = static_cast<float>(level);
      for (XPlayerPartIO& weapon : record.XParts) weapon.fLV = static_cast<float>(level);
      StoreSave<CXFileIOBattleShip>();
      ASSERT_TRUE(game.startStage(29));
      game.steps(2);
      const CXBox& base = *scene().m_pXBase[0]->AsBox();
      EXPECT_FLOAT_EQ(base.m_fFullHP, GetWeaponValue(ship, kWalls, level));
      for (int gun = 0; gun < (ship < 3 ? 4 : 2); ++gun)
        EXPECT_FLOAT_EQ(base.m_fBaseAttackAP[gun], GetWeaponValue(ship, gun, level)) << gun;
    }
}

// Also a level above those that gems bring, which counts more.
TEST_F(BaseScreensTest, AFortRaisedInThePauseIsAsStrongAsInTheNextBattle) {
  CXFileIOBattleShip& ships = *GetSave<CXFileIOBattleShip>();
  for (const float level : {8.0f, 45.0f}) {
    saved().m_fGold = 5e7f;
    ships.m_XShipLevelIO[0].fLV = level;
    ships.m_XShipMaxLV[0].fLV = 8;
    StoreSave<CXFileIOBattleShip>();
    ASSERT_TRUE(game.startStage(29));
    game.steps(60);
    const CXBox& base = *scene().m_pXBase[0]->AsBox();
    const float before = base.m_fFullHP;
    scene().SetUIPause();
    game.steps(5);
    Tap(kFort);
    Tap({700, 540});
    ASSERT_EQ(ships.m_XShipLevelIO[0].fLV, level + 1);
    const float raised = base.m_fFullHP;
    EXPECT_GT(raised, before);
    ASSERT_TRUE(game.startStage(29));
    game.steps(2);
    EXPECT_FLOAT_EQ(scene().m_pXBase[0]->AsBox()->m_fFullHP, raised) << level;
  }
}

TEST_F(BaseScreensTest, TheWeaponsOfAShipLieOverItsScreen) {
  Tap(kFort);
  Tap(kFirstWeapon);
  ASSERT_NE(scene().m_iMenuWeapons, 0);
  const int weapon = scene().m_iMiniShopSelectID;
  EXPECT_EQ(weapon, 207);
  const float gold = saved().m_fGold;
  const float level = GetSave<CXFileIOBattleShip>()->m_XShipLevelIO[0].XParts[0].fLV;
  Tap({568, 470});
  EXPECT_LT(saved().m_fGold, gold);
  EXPECT_EQ(GetSave<CXFileIOBattleShip>()->m_XShipLevelIO[0].XParts[0].fLV, level + 1);
  Tap(kCross);
  EXPECT_EQ(scene().m_iMenuWeapons, 0);
  EXPECT_NE(scene().m_iMenuBattleShip, 0);
  EXPECT_EQ(scene().m_iMiniShopSelectID, 194);
}

TEST_F(BaseScreensTest, FactoryItemsGoIntoBattleUnlessTheyAreSwitchedOff) {
  const int& taken = Params().m_XBattleFactoryItem[0][0].iLV;
  Tap(kFactory);
  EXPECT_EQ(scene().m_iMiniShopSelectID, 242) << "the dearest comes first";
  Tap({122, 200});
  ASSERT_EQ(scene().m_iMiniShopSelectID, 225);
  Tap({964, 560});
  Tap({964, 560});
  EXPECT_EQ(taken, 2);
  Tap({630, 115});
  EXPECT_EQ(taken, 0);
  EXPECT_EQ(options().m_iFactoryOff, 1);
  Tap({630, 115});
  Back();
  EXPECT_EQ(taken, 2);
}

// --- On the way into a battle ---

struct Mode {
  const char* name;
  int mode;
  PVRTVec2 button{0, 0};
  int CXGameUIParams::*request = nullptr;  // what the lobby leaves in place of a tap
};
std::ostream& operator<<(std::ostream& out, const Mode& mode) { return out << mode.name; }

constexpr Mode kModes[] = {
    {"stage", MODE_STAGE, {1030, 570}},
    {"wave", MODE_WAVE, {1030, 280}},
    {"zombies", MODE_ZOMBIES, {860, 280}},
    {"shark", MODE_SHARK, {860, 420}},
    {"combat", MODE_COMBAT, {0, 0}, &CXGameUIParams::m_iCombatFactory},
    {"colony", MODE_COLONY, {0, 0}, &CXGameUIParams::m_iCampaignPlay},
};

class FactoryVisitTest : public BaseScreensTest, public testing::WithParamInterface<Mode> {};

TEST_P(FactoryVisitTest, TheBattleBeginsWhenTheFactoryCloses) {
  const Mode& mode = GetParam();
  saved().m_iStageProgress[0] = 200;  // every mode is open
  ASSERT_NO_FATAL_FAILURE(Reload());
  options().m_iSharkStagesCleared = Params().m_iCurrentShark = 1;
  if (mode.request == nullptr) {
    Tap(mode.button);
  } else {
    Params().*mode.request = 1;
    Params().m_iBattleTeamMode = 1;
    game.steps(2);
  }
  ASSERT_NE(scene().m_iMenuFactory, 0);
  game.steps(30);
  EXPECT_EQ(scene().m_iBattleTick, 0);
  Back();
  ASSERT_TRUE(game.loadView());
  game.steps(5);
  EXPECT_EQ(scene().m_iMenuFactory, 0);
  EXPECT_GT(scene().m_iBattleTick, 0);
  EXPECT_EQ(Params().m_iGameMode, mode.mode);
}

INSTANTIATE_TEST_SUITE_P(All, FactoryVisitTest, testing::ValuesIn(kModes),
                         [](const auto& info) { return info.param.name; });

// Whether an opponent has an item that was just bought is rolled once.
TEST_F(BaseScreensTest, AnOpponentMayHaveWhatThePlayerBuysBeforeAMatch) {
  constexpr int kItem = 244 - 225;
  XGameBattleFactoryItem& own = Params().m_XBattleFactoryItem[0][kItem];
  const int& theirs = Params().m_XBattleFactoryItem[1][kItem].iLV;
  options().m_iAllyRankLevel = 2;
  options().m_iVSTeamSize = 1;
  const auto visit = [&](int team, int bought) {
    scene().m_iMenuFactory = 1;
    scene().m_iMenuList = 1;
    game.steps(4);
    scene().m_iBattleVSmodeTeam = team;
    own.bOwned = bought;
    platform::back();
    game.steps(1);
    scene().m_iBattleVSmodeTeam = 0;
  };
  visit(0, 1);
  EXPECT_EQ(own.bOwned, 1) << "no match is prepared";
  int rolls = 0;
  for (; rolls < 300 && theirs == 0; ++rolls) visit(1, 1);
  EXPECT_EQ(theirs, 1) << "one in five";
  EXPECT_EQ(own.bOwned, 0);
}

// --- Bad input ---

TEST_F(BaseScreensTest, OpenAndCloseWithoutTheirSheets) {
  for (const int id : {599, 676, 736, 737, 739, 741, 744, 745, 755, 758, 767, 779, 809}) {
    SCOPED_TRACE(id);
    VXSPRITE* sheet = CXGameUIScene::GetSheet(id);
    if (sheet == nullptr) continue;
    sheet->iID = -1;
    ASSERT_NO_FATAL_FAILURE(VisitAll());
    sheet->iID = id;
  }
  for (const int slot : {+kSheetFactory, +kSheetBattleShip}) scene().ReleaseWindowSheet(slot);
  game.steps(5);
}

TEST_F(BaseScreensTest, OpenAndCloseWithDamagedSaves) {
  const float levels[] = {-5, 1e9f, std::numeric_limits<float>::quiet_NaN(), -1e30f};
  for (const float level : levels) {
    SCOPED_TRACE(level);
    for (XPlayerLevelIO& part : saved().m_XBaseLevelIO) part.fLV = level;
    for (XGameItemStock& stock : saved().m_XFactoryItemIO) stock = {-7, 2000000000};
    CXFileIOBattleShip& ships = *GetSave<CXFileIOBattleShip>();
    for (int ship = 0; ship < 12; ++ship) {
      ships.m_XShipLevelIO[ship].fLV = ships.m_XShipMaxLV[ship].fLV = level;
      ships.m_XShipLevelIO[ship].bBuy = 77;
      for (auto& part : ships.m_XShipLevelIO[ship].XParts) part.fLV = level;
      for (auto& part : ships.m_XShipMaxLV[ship].XParts) part.fLV = level;
    }
    ships.m_iShipIndex = level < 0 ? -2000000000 : 2000000000;
    options().m_iAllyRankLevel = options().m_iVSTeamSize = 2000000000;
    ASSERT_NO_FATAL_FAILURE(VisitAll());
  }
}

}  // namespace
