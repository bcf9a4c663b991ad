#include <algorithm>

#include "app/game_in_buy.h"
#include "app/system_basic.h"
#include "platform/picture.h"
#include "support/draws.h"
#include "support/hub_test.h"
#include "ui/shop/shop.h"
#include "ui/widgets/popup.h"
#include "ui/widgets/sheet_button.h"

namespace {

class HubButtonsTest : public HubTest {
 protected:
  static Draws Look(int button) {
    return Trace([button] { Find(button)->OnDraw(); });
  }
};

struct Lock {
  int button, opensAt;
};
constexpr Lock kLocks[] = {
    {kVSButton, 11},     {kSharkButton, 11}, {kColonyButton, 29},
    {kCombatButton, 49}, {kWaveButton, 99},  {kZombiesButton, 199},
};

TEST_F(HubButtonsTest, EachLockOpensAtItsStage) {
  ASSERT_NO_FATAL_FAILURE(EnterHub(12));
  const auto lock = Trace([] { DrawSheetFrame({736, 24, 0, {300, 300}}); }).at(0).texels;
  for (const Lock& row : kLocks)
    for (int cleared = row.opensAt - 2; cleared <= row.opensAt + 1; ++cleared) {
      SCOPED_TRACE(testing::Message() << "button " << row.button << ", " << cleared << " cleared");
      GetSave<CXFileIOGame>()->m_iStageProgress[0] = cleared;
      const Draws look = Look(row.button);
      ASSERT_FALSE(look.empty());
      const bool locked = cleared < row.opensAt;
      EXPECT_EQ(look[0].colour.r < 255, locked) << "its face is dark";
      EXPECT_EQ(std::any_of(look.begin(), look.end(),
                            [&](const auto& draw) { return draw.texels == lock; }),
                locked);
    }
}

TEST_F(HubButtonsTest, ArrowsFadeWhereTheStagesEnd) {
  ASSERT_NO_FATAL_FAILURE(EnterHub(12));
  Tap(kStagePanelButton);
  const auto isFaded = [](int arrow) { return Look(arrow).at(0).colour.a < 255; };
  int& shark = GetSave<CXFileIOOptionsExt>()->m_iSharkStagesCleared;
  shark = 2;
  Params().m_iCurrentShark = 2;
  for (int target = 0; target < 2; ++target) {
    SCOPED_TRACE(target == 0 ? "stages" : "shark stages");
    EXPECT_TRUE(isFaded(kStageUpButton));
    EXPECT_FALSE(isFaded(kStageDownButton));
    Tap(kStageDownButton);
    EXPECT_FALSE(isFaded(kStageUpButton));
    EXPECT_FALSE(isFaded(kStageDownButton));
    for (int i = 0; i < 12; ++i) Tap(kStageDownButton);
    EXPECT_FALSE(isFaded(kStageUpButton));
    EXPECT_TRUE(isFaded(kStageDownButton));
    Tap(kStageModeButton);
  }
}

TEST_F(HubButtonsTest, TheMatchesShowTheirPriceOnceTheyHaveOne) {
  ASSERT_NO_FATAL_FAILURE(EnterHub(12));
  const auto shows = [](const char* number) {
    const Draws look = Look(kVSButton);
    return std::any_of(look.begin(), look.end(),
                       [&](const auto& draw) { return draw.texture == number; });
  };
  EXPECT_FALSE(shows("0"));
  Params().m_iVSValue02 = 70;
  EXPECT_TRUE(shows("70"));
}

// What is still loading leaves a gap at its place; a cover would flash.
TEST_F(HubButtonsTest, NoScreenIsCoveredWhileItOpens) {
  constexpr PVRTVec2 kCentre{568, 320};
  ASSERT_NO_FATAL_FAILURE(EnterHub(120));
  GetBattleUI()->m_pGameUIShop->m_iGamePackPage = 3;  // with heroes
  for (const int button :
       {kHeroesButton, kSuitsButton, kMechanicButton, kToolsButton, kFactoryButton,
        kBattleShipButton, kFreeGemButton, kGuideButton, kVSButton, kCombatButton}) {
    SCOPED_TRACE(button);
    ASSERT_NO_FATAL_FAILURE(CloseNotices());
    const PVRTVec3& place = Find(button)->m_vPos;
    platform::tap(place.x, place.y);
    const Draws draws = Trace([&] { game.steps(20); });
    EXPECT_TRUE(IsSomethingOpen());
    EXPECT_TRUE(std::none_of(draws.begin(), draws.end(), [&](const auto& draw) {
      return draw.texture == "Loading" && draw.corners[0] == kCentre;
    }));
  }
}

// Whichever button lies first in the hub's list.
TEST_F(HubButtonsTest, TwoFingersOpenOneScreen) {
  ASSERT_NO_FATAL_FAILURE(EnterHub(200));
  GetSave<CXFileIOOptionsExt>()->m_iVSHintCount = 3;  // the lobby is known
  constexpr int kButtons[] = {kVSButton,       kColonyButton, kCombatButton, kShowdownButton,
                              kSettingsButton, kSuitsButton,  kHeroesButton, kEventShopButton};
  for (const int first : kButtons)
    for (const int second : kButtons) {
      if (first == second) continue;
      SCOPED_TRACE(testing::Message() << first << " and " << second);
      for (const int button : {first, second})
        platform::tap(Find(button)->m_vPos.x, Find(button)->m_vPos.y);
      game.steps(3);
      EXPECT_EQ(scene().GetOpenWindows().count() + GetBattleUI()->m_pGameUIShop->IsOpen(), 1u);
      ASSERT_NO_FATAL_FAILURE(CloseNotices());
    }
}

// The question comes once in a run of the game; the answer begins the battle.
TEST_F(HubButtonsTest, TheWavesBeginAfterAQuestion) {
  ASSERT_NO_FATAL_FAILURE(EnterHub(99));
  Registry().m_iPopUpDone = 0;
  Tap(kWaveButton);
  ASSERT_EQ(GetBattleUI()->m_vecPopUp.size(), 1u);
  game.steps(10);
  ASSERT_FALSE(GetView()->IsNextView());
  platform::tap(568, 420);  // OK
  game.steps(10);
  EXPECT_TRUE(GetView()->IsNextView());
  EXPECT_EQ(Params().m_iGameMode, MODE_WAVE);
}

TEST_F(HubButtonsTest, TheMatchesAreExplainedThreeTimes) {
  ASSERT_NO_FATAL_FAILURE(EnterHub(11));
  for (int visit = 1; visit <= 4; ++visit) {
    SCOPED_TRACE(visit);
    Tap(kVSButton);
    const auto& notices = GetBattleUI()->m_vecPopUp;
    ASSERT_EQ(notices.size(), visit <= 3 ? 1u : 0u);
    if (notices.empty()) continue;
    EXPECT_FLOAT_EQ(notices[0]->m_vDisappearScale.x, 0.7f * 1.2f) << "a little larger than others";
    game.steps(100);
    EXPECT_GT(scene().m_iGameModePVPStep, 90) << "the lobby goes on below";
    ASSERT_EQ(notices.size(), 1u);
    game.steps(240);
    ASSERT_TRUE(notices.empty());
    platform::back();
    game.steps(6);
  }
}

// The explanation waits for the next visit.
TEST_F(HubButtonsTest, WhoHasWonAMatchIsToldOnlyOfThat) {
  ASSERT_NO_FATAL_FAILURE(EnterHub(11));
  Registry().m_iPVPCleared = 1;
  Tap(kVSButton);
  EXPECT_TRUE(GetBattleUI()->m_vecPopUp.empty());
  EXPECT_EQ(scene().m_iConfirmLevelUp, kVSButton);
  EXPECT_EQ(GetSave<CXFileIOOptionsExt>()->m_iVSHintCount, 0);

  constexpr PVRTVec2 kOK{568, 480};
  for (const bool lobbyStands : {false, true}) {  // it opens below
    platform::tap(kOK.x, kOK.y);
    game.steps(1);
    EXPECT_EQ(scene().m_iConfirmLevelUp == 0, lobbyStands);
    game.steps(60);
  }
  EXPECT_NE(scene().m_iGameModePVPStep, 0);
}

// Over a battle the button waits for its time, and leads through the pause to the gifts.
TEST_F(HubButtonsTest, FreeGemsAreOfferedOnceInABattle) {
  Params().m_iGameCodeAOS = 1173;
  ASSERT_NO_FATAL_FAILURE(EnterHub(12));
  CXGameInBuy::GetInstPtr()->m_iDisableAds = 0;
  Tap(kBattleButton);
  CXGameUIBattleMiniShop& button = *scene().m_pvShopPlayer[ID_SHOPSELECT_VERSION].at(0);
  const auto isShown = [&] { return !Trace([&] { button.OnDraw(); }).empty(); };
  while (scene().m_iFreeRewardTick < 29) game.steps(1);
  EXPECT_FALSE(isShown());
  game.steps(1);
  EXPECT_TRUE(isShown());
  platform::tap(button.m_vPos.x, button.m_vPos.y);
  game.steps(4);
  EXPECT_NE(scene().m_bPause, 0);
  EXPECT_FALSE(isShown());
}

// A hero for dollars names the stage that he waits for, while he is sold for dollars.
TEST_F(HubButtonsTest, AHeaderTellsHowItsHeroCanBeHad) {
  constexpr int kNextYear = 9999000;
  ASSERT_NO_FATAL_FAILURE(EnterHub(44));  // of 45
  CXGameUIBattleMiniShop& header = *scene().m_pvShopPlayer[ID_SHOPSELECT_PANELS].at(0);
  scene().m_iMiniShopSelectID = 151;
  const auto says = [&](const std::string& caption) {
    const Draws draws = Trace([&] { header.OnDraw(); });
    return std::any_of(draws.begin(), draws.end(),
                       [&](const auto& draw) { return draw.texture == caption; });
  };
  header.m_iCurTick = 1;
  EXPECT_TRUE(says(GameText(kTextMenus, 8)));
  Params().m_iGameMiniShopPaidDay[0] = kNextYear;
  EXPECT_TRUE(says(GameText(kTextCaptions, 1)));
  Params().m_iGameMiniShopPaidDay[0] = 0;
  GetSave<CXFileIOGame>()->m_iStageProgress[0] = 45;
  EXPECT_TRUE(says(GameText(kTextCaptions, 12)));
}

}  // namespace
