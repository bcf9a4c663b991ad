#include <gtest/gtest.h>

#include "app/singleton.h"
#include "app/surface.h"
#include "app/transform.h"
#include "platform/picture.h"
#include "support/hidden_game.h"
#include "support/painter.h"

namespace {

struct Service : CXSingleton<Service> {
  explicit Service(int* deaths = nullptr) : deaths(deaths) {}
  ~Service() override {
    if (deaths) ++*deaths;
  }
  int* deaths;
};

TEST(Singleton, NewInstanceReplacesTheOldOne) {
  EXPECT_EQ(Service::GetInstPtr(), nullptr);
  CXPoweredBy::Release<Service>();
  int deaths = 0;
  CXPoweredBy::Create<Service>()->deaths = &deaths;
  Service* second = CXPoweredBy::Create<Service>();
  EXPECT_EQ(deaths, 1);
  EXPECT_EQ(Service::GetInstPtr(), second);
  CXPoweredBy::Release<Service>();
  EXPECT_EQ(Service::GetInstPtr(), nullptr);
}

TEST(Surface, TurnsPointsOver) {
  PVRTVec2 point{3, 0};
  CXSurface::OnLandScape(point);
  EXPECT_EQ(point, PVRTVec2(3, 640));
  CXSurface::OnLandScape(point);
  EXPECT_EQ(point, PVRTVec2(3, 0));
}

TEST(Surface, ClipsInFramePixelsAndOnlyRectanglesWithSize) {
  platform::Settings settings;
  settings.width = 2272;
  settings.height = 1280;
  HiddenGame game(settings);
  const PVRTVec4 rect{100, 50, 200, 100};
  platform::setScene(std::make_unique<Painter>([&] {
    CXSurface::OnBeginClip(rect);
    CXSurface::OnBeginClip({0, 0, 0, 100});
    CXSurface::OnEndClip({0, 0, 0, 100});
    platform::fillRect({0, 0}, {1136, 640}, {255, 0, 0, 255});
    CXSurface::OnEndClip(rect);
  }));
  game.steps(1);
  const platform::Image frame = platform::readFrame();
  EXPECT_EQ(frame.at(200, 100).r, 255);
  EXPECT_EQ(frame.at(599, 299).r, 255);
  EXPECT_EQ(frame.at(199, 100).r, 0);
  EXPECT_EQ(frame.at(200, 99).r, 0);
  EXPECT_EQ(frame.at(600, 299).r, 0);
  EXPECT_EQ(frame.at(599, 300).r, 0);
}

TEST(Surface, RollsChances) {
  float roll = -1;
  EXPECT_FALSE(CXSurface::IsRandom(100, 0, &roll));
  EXPECT_EQ(roll, -1);
  int hits = 0;
  for (int i = 0; i < 10000; ++i) {
    ASSERT_TRUE(CXSurface::IsRandom(100, 100, nullptr));
    hits += CXSurface::IsRandom(100, 30, &roll);
    ASSERT_TRUE(roll >= 0 && roll < 100 && roll == static_cast<int>(roll));
  }
  EXPECT_NEAR(hits, 3200, 250);  // large numbers lose their last bits as floats
}

TEST(Transform, StepsAndLimits) {
  float step = 7;
  CXTransform::Delta(step, 5, 5, 0.1f);
  EXPECT_EQ(step, 7);
  CXTransform::Delta(step, 0, 10, 0.1f);
  EXPECT_FLOAT_EQ(step, 1);
  CXTransform::Delta(step, 10, 0, 0.1f);
  EXPECT_FLOAT_EQ(step, -1);
  EXPECT_EQ(CXTransform::RoundOff(-1.5f), -1);
  EXPECT_EQ(CXTransform::RoundOff(2.5f), 3);
  for (auto [value, limited] : {std::pair{-3, 0}, {12, 9}, {4, 4}}) {
    CXTransform::GetLimitedParams(value, 0, 10);
    EXPECT_EQ(value, limited);
  }
}

TEST(Transform, VectorsCompareExactly) {
  EXPECT_TRUE(CXPVRTVec2(1, 2) != PVRTVec2(1, 2.000001f));
  EXPECT_TRUE(CXPVRTVec3(1, 2, 3) == CXPVRTVec3(PVRTVec3(1, 2, 3)));
}

}  // namespace
