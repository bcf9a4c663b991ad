#include "ui/battle/damage_display.h"

#include <gtest/gtest.h>

#include "platform/picture.h"
#include "support/battlefield.h"
#include "support/draws.h"

namespace {

// What a boss bar draws at a share of its HP: widths from the bottom layer up.
std::vector<float> LayersAt(float percent) {
  CXGameUIDamageDisplay& bar = *GetGameUIManager()->CreateObj(1);
  bar.SetHP(percent, 100);
  bar.m_iTick = 100;  // filled long ago
  const Draws drawn = Trace([&] { bar.OnRender2D(); });
  std::vector<float> widths;
  for (const platform::DrawRecord& record : drawn)
    if (record.kind == platform::DrawRecord::rectangle)
      widths.push_back(record.corners[1].x - record.corners[0].x);
  return widths;
}

TEST(BossBarTest, LosesItsLayersOneByOne) {
  const Battlefield field;
  const struct {
    float percent;
    std::vector<float> widths;
  } kCases[] = {{100, {432, 432}}, {80, {432, 216}}, {60, {432, 0}},
                {45, {432, 216}},  {30, {432, 0}},   {15, {216}}};
  for (const auto& row : kCases) EXPECT_EQ(LayersAt(row.percent), row.widths) << row.percent;
}

}  // namespace
