#include <gtest/gtest.h>

#include <string>

#include "app/view_entry.h"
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

}  // namespace
