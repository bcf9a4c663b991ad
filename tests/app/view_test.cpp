#include <gtest/gtest.h>

#include "app/mouse.h"
#include "app/systems.h"
#include "app/view_battle.h"
#include "data/game_params.h"
#include "data/game_singletons.h"
#include "data/state_global.h"
#include "platform/input.h"
#include "platform/node.h"
#include "platform/picture.h"
#include "platform/request.h"
#include "render/sprite.h"
#include "support/draws.h"
#include "support/running_game.h"
#include "ui/battle/battle_ui.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/scene.h"
#include "ui/battle/stage/stage.h"

namespace {

class ViewTest : public testing::Test {
 protected:
  ViewTest() { EXPECT_TRUE(game.loadView()); }

  // Runs one frame and answers how black it ended, 0 to 255.
  int blackness() {
    const Draws draws = Trace([&] { game.steps(1); });
    const auto& last = draws.back();
    const bool full = last.kind == platform::DrawRecord::rectangle && last.colour.r == 0 &&
                      last.corners.front().x == 0 && last.corners.front().y == 0;
    return full ? last.colour.a : 0;
  }

  void finishFadeIn() {
    for (int i = 0; GetView()->m_bFade && i < 500; ++i) game.steps(1);
    ASSERT_FALSE(GetView()->m_bFade);
  }

  RunningGame game;
};

TEST_F(ViewTest, FadesOutOverTheSetLengthAndBuildsTheNextView) {
  finishFadeIn();
  GetStateGlobal()->m_fFadeLength = 30;
  const CXViewEntry* old = GetView();
  GetView()->SetNextViewID(3);
  std::vector<int> alphas;
  while (!GetView()->m_bChangeView && alphas.size() < 100) alphas.push_back(blackness());
  ASSERT_EQ(alphas.size(), 32u);
  EXPECT_EQ(alphas[0], 0);
  EXPECT_EQ(alphas[15], 127);
  EXPECT_EQ(alphas[30], 255);
  EXPECT_EQ(alphas[31], 255);
  EXPECT_EQ(GetView(), old);
  game.steps(1);
  EXPECT_EQ(GetView()->GetViewID(), 3);
  EXPECT_EQ(GetView()->GetState(), CXViewEntry::kLoading);
  EXPECT_FALSE(GetView()->IsNextView());
  EXPECT_TRUE(game.loadView());
}

TEST_F(ViewTest, TwoBlackFramesReplaceTheFade) {
  finishFadeIn();
  GetView()->m_iBlackCount = 1;
  GetView()->SetNextViewID(3);
  EXPECT_EQ(blackness(), 255);
  EXPECT_FALSE(GetView()->m_bChangeView);
  EXPECT_EQ(blackness(), 255);
  EXPECT_TRUE(GetView()->m_bChangeView);
}

TEST_F(ViewTest, WithoutALengthTheFadeIsOverAtOnce) {
  GetStateGlobal()->m_fFadeLength = 0;
  game.steps(1);
  EXPECT_FALSE(GetView()->m_bFade);
  GetView()->SetNextViewID(3);
  game.steps(1);
  EXPECT_TRUE(GetView()->m_bChangeView);
}

TEST_F(ViewTest, SheetsOutliveTheBattleViewUnlessAPurchaseChangedThem) {
  const CXSprite* bank = GetGames()->m_pXSprite;
  GetView()->SetNextViewID(3);
  ASSERT_TRUE(game.loadView());
  EXPECT_EQ(GetGames()->m_pXSprite, bank);
  EXPECT_TRUE(bank->m_bLoadingDone);

  constexpr int kUniform = 51;
  CXGameUIParams::GetInstPtr()->OnBuyInApps(kUniform);
  for (int i = 0; !GetView()->m_bChangeView && i < 500; ++i) game.steps(1);
  ASSERT_TRUE(GetView()->m_bChangeView);
  game.steps(1);
  EXPECT_FALSE(GetGames()->m_pXSprite->m_bLoadingDone);
}

TEST_F(ViewTest, PicturesStayLoadedFromViewToView) {
  const std::weak_ptr<platform::Texture> ships = platform::loadTexture("ui_base01.png");
  GetView()->SetNextViewID(3);
  ASSERT_TRUE(game.loadView());
  EXPECT_FALSE(ships.expired());
  EXPECT_TRUE(GetView()->m_vecOldTextures.empty());
}

TEST_F(ViewTest, AViewWithoutContentLeadsBackToTheBattleView) {
  GetView()->SetNextViewID(5);
  ASSERT_TRUE(game.loadView(5));
  EXPECT_EQ(GetBattleUI(), nullptr);
  EXPECT_EQ(CXGames::ms_pXSprite, nullptr);
  platform::toBackground();
  platform::toForeground();
  EXPECT_TRUE(game.loadView(3));
}

TEST_F(ViewTest, UnknownViewsChangeNothing) {
  const CXViewEntry* view = GetView();
  for (const int id : {0, 8, -1}) {
    EXPECT_EQ(CXEngine::GetInstPtr()->CreateView(id), 0);
    EXPECT_EQ(GetView(), view);
  }
}

TEST_F(ViewTest, TakesTheBackKeyOnceAndOnlyWhileRunning) {
  platform::Node& layer = *platform::scene();
  layer.keyReleased(platform::backKey + 1);
  int clicked = 7;
  GetView()->GetBackClicked(clicked);
  EXPECT_EQ(clicked, 7);

  layer.keyReleased(platform::backKey);
  layer.keyReleased(platform::backKey);
  GetView()->GetBackClicked(clicked);
  EXPECT_EQ(clicked, 1);
  clicked = 0;
  GetView()->GetBackClicked(clicked);
  EXPECT_EQ(clicked, 0);

  CXEngine::GetInstPtr()->CreateView(3);
  layer.keyReleased(platform::backKey);
  EXPECT_FALSE(GetView()->m_bBackClicked);
}

TEST_F(ViewTest, TouchesLiveForOneFrameAndRestDuringASwitch) {
  using platform::TouchPhase;
  platform::Node& layer = *platform::scene();
  const PVRTVec2 all{1136, 640};
  layer.touches(TouchPhase::began, {{{100, 600}, {100, 600}}});
  layer.touches(TouchPhase::cancelled, {{{100, 600}, {100, 600}}});
  XTouchControl touch;
  EXPECT_EQ(GetMouse()->IsTouched(ID_TOUCH_BEGAN, {0, 0}, all, &touch), 1);
  EXPECT_EQ(touch.m_vPos, PVRTVec2(100, 40));
  EXPECT_EQ(GetMouse()->IsTouched(ID_TOUCH_ENDED, {0, 0}, all), 1);
  game.steps(1);
  EXPECT_EQ(GetMouse()->IsTouched(ID_TOUCH_BEGAN, {0, 0}, all), 0);

  GetView()->SetNextViewID(3);
  layer.touches(TouchPhase::began, {{{100, 600}, {100, 600}}});
  EXPECT_EQ(GetMouse()->IsTouched(ID_TOUCH_BEGAN, {0, 0}, all), 0);
}

TEST_F(ViewTest, TheExitFlagEndsTheGame) {
  GetView()->m_bExit = 1;
  EXPECT_FALSE(game.runtime.step());
  EXPECT_EQ(CXEngine::GetInstPtr(), nullptr);
  EXPECT_EQ(CXSystems::GetInstPtr(), nullptr);
  game.app.background();
  game.app.foreground();
}

TEST(ViewStart, AsksForTheGameParametersOncePerRun) {
  RunningGame game;
  const auto asked = [] {
    const auto& sent = platform::sentRequests();
    return std::count_if(sent.begin(), sent.end(), [](const platform::Request& request) {
      return request.url.find("/game_params.txt") != std::string::npos;
    });
  };
  ASSERT_TRUE(game.loadView());
  EXPECT_EQ(asked(), 1);
  GetView()->SetNextViewID(3);
  ASSERT_TRUE(game.loadView());
  EXPECT_EQ(asked(), 1);
}

// A pause over a battle that is still loading has no button that would end it.
TEST_F(ViewTest, ALoadingBattleIsNotPaused) {
  Params().m_iBattleReady = 1;
  GetView()->SetNextViewID(3);
  for (int frame = 0; frame < 600 && GetGameUIScene()->m_iBattleTick < 2; ++frame) {
    game.steps(1);
    if (GetGameUIScene()->m_iCurTick != 0) continue;
    platform::toBackground();
    platform::toForeground();
  }
  EXPECT_EQ(GetGameUIScene()->m_bPause, 0);
  EXPECT_GT(GetGameUIScene()->m_iBattleTick, 1);
}

TEST_F(ViewTest, GoingToTheBackgroundPausesARunningBattle) {
  game.steps(1);
  struct Case {
    const char* name;
    int battleTick, gameOver, tutorial;
    bool pauses;
  };
  for (const Case& c : {Case{"hub", 0, 0, 0, false}, Case{"battle", 50, 0, 0, true},
                        Case{"lost battle", 50, 1, 0, false}, Case{"tutorial", 50, 0, 1, false}}) {
    SCOPED_TRACE(c.name);
    CXGameUIScene& scene = *GetGameUIScene();
    scene.m_bPause = 0;
    scene.m_iBattleTick = c.battleTick;
    GetGameUIStage()->m_iGameOverTick = c.gameOver;
    CXGameUISingletons::GetInstPtr()->m_iTutorial = c.tutorial;
    platform::toBackground();
    EXPECT_EQ(scene.m_bPause != 0, c.pauses);
    platform::toForeground();
  }
}

}  // namespace
