/*
 * Launches the game without a picture, brings its hub on screen and plays it by taps, back presses
 * and frames. SetUp waits for the first view. A test then calls EnterHub, which stores a save,
 * asks for the view anew and closes what popped up, and afterwards presses buttons with Tap.
 */
#pragma once

#include <gtest/gtest.h>

#include "platform/files.h"
#include "platform/input.h"
#include "support/running_game.h"
#include "support/usual_save.h"
#include "ui/battle/battle_ui.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/scene.h"
#include "ui/lobby/elements/element_catalogue.h"
#include "ui/lobby/elements/mini_shop.h"

// A store that sells without money.
inline platform::Settings PracticeStore() {
  platform::Settings settings = NoPicture();
  settings.store = platform::Store::practice;
  return settings;
}

// A player in the hub who has cleared some stages.
class HubTest : public testing::Test {
 protected:
  explicit HubTest(const platform::Settings& settings = NoPicture()) : game(settings) {}

  void SetUp() override {
    if (!platform::assetExists("state_player.txt")) GTEST_SKIP() << "no assets have been built";
    ASSERT_TRUE(game.loadView());
    game.steps(3);
  }

  void EnterHub(int stages) {
    SetUsualSave(stages);
    CXFileIOOptionsExt& options = *GetSave<CXFileIOOptionsExt>();
    options.m_iLobbyProgress = stages != 0;
    options.m_iFactoryOff = 1;
    StoreSave<CXFileIOOptionsExt>();
    Registry().m_iPopUpDone = 1;  // the wave question was answered
    CXEngine::GetInstPtr()->CreateView(3);
    ASSERT_TRUE(game.loadView());
    game.steps(3);
    // View 3 shows battles as well as the hub; a tick of 0 tells that this is the hub.
    ASSERT_EQ(scene().m_iBattleTick, 0);
    CloseNotices();
  }

  void CloseNotices() {
    // At most 40 presses, or 200 frames: a window that stays open fails the assertion below
    // instead of hanging the test.
    for (int i = 0; i < 40 && IsSomethingOpen(); ++i) {
      platform::back();
      game.steps(5);
    }
    ASSERT_FALSE(IsSomethingOpen());
  }

  static bool IsSomethingOpen() {
    return scene().IsMenuOpen() || !GetBattleUI()->m_vecPopUp.empty();
  }

  // A button that isn't there is no failure, the frames run all the same. The test has to check
  // the effect.
  void Tap(int button) {
    if (const CXGameUIBattleMiniShop* element = Find(button))
      platform::tap(element->m_vPos.x, element->m_vPos.y);
    game.steps(6);  // 0.1 s
  }

  static CXGameUIBattleMiniShop* Find(int button) {
    for (CXGameUIBattleMiniShop* element : scene().m_pvShopPlayer[ID_SHOPSELECT_HUB])
      if (element->m_iID == button) return element;
    return nullptr;
  }

  static CXGameUIScene& scene() { return *GetGameUIScene(); }

  RunningGame game;
};
