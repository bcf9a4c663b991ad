#include <gtest/gtest.h>

#include <string>

#include "app/game_in_buy.h"
#include "app/systems.h"
#include "app/view_entry.h"
#include "platform/hostapp.h"
#include "render/sprite.h"
#include "support/running_game.h"

namespace {

// Tells which loading steps ran, and answers them as told.
class RecordingView : public CXViewEntry {
 public:
  void OnLoadParams() override { steps += 'p'; }
  int OnLoadTexture() override {
    steps += 't';
    return textures;
  }
  int OnLoadingTexture() override {
    steps += 'l';
    return loaded;
  }
  int OnLoadObjects() override {
    steps += 'o';
    return 1;
  }

  std::string steps;
  int textures = 0;
  int loaded = 0;
};

TEST(ViewLoading, GoesOnStepByStep) {
  RunningGame game;
  RecordingView view;
  view.SetViewID(1, 0);  // draws no loading screen
  view.OnLoading();
  view.OnLoading();
  EXPECT_EQ(view.steps, "pt");
  view.textures = 1;
  view.OnLoading();
  EXPECT_EQ(view.steps, "pttl");
  EXPECT_EQ(view.m_iCurTick, 0);
  EXPECT_EQ(view.GetState(), CXViewEntry::kLoading);
  view.loaded = 1;
  view.OnLoading();
  EXPECT_EQ(view.steps, "pttltlo");
  EXPECT_EQ(view.m_iCurTick, 1);
  EXPECT_EQ(view.GetState(), CXViewEntry::kRunning);
}

// Two steps show the banner: the first one, and one that waits for sheets.
TEST(ViewLoading, WhoHasPaidSeesNoBanner) {
  RunningGame game;
  platform::offer("IsBannerViewAdRequest",
                  [](const platform::HostArgs&) { return platform::HostValue{true}; });
  CXGameInBuy& buy = *CXGameInBuy::GetInstPtr();
  buy.m_iDisableAds = 0;
  buy.m_iInitializeAds = 1;
  GetSave<CXFileIOOptionsExt>()->m_iLobbyProgress = 1;
  GetGames()->m_pXSprite->Loading("waiting", 1);
  for (const int paid : {0, 1}) {
    GetSave<CXFileIOOptions>()->m_iAdsFree = paid;
    RecordingView view;
    view.SetViewID(3, 0);
    for (int step = 0; step < 2; ++step) {
      buy.m_iVisibleAdView = 0;
      view.OnLoading();
      EXPECT_EQ(buy.m_iVisibleAdView, 1 - paid) << "step " << step;
    }
  }
}

}  // namespace
