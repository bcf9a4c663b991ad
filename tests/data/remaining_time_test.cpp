#include "data/remaining_time.h"

#include <gtest/gtest.h>

#include "platform/clock.h"
#include "support/hidden_game.h"

namespace {

// Saves hold 32 bits of a time. They end on 19 January 2038, and all waits go on.
TEST(RemainingTimeTest, WaitsCountOnAnyDate) {
  constexpr int64_t kDates[] = {HiddenGame::kStart, (int64_t{1} << 31) - 60, int64_t{1} << 32};
  constexpr int kLength = 1800, kDay = 86400;
  const struct {
    int64_t iStartedAgo;
    int iLeft;
    bool bAhead;
  } waits[] = {{0, kLength, false},   {100, kLength - 100, false}, {kLength, 0, false},
               {30 * kDay, 0, false}, {-100, kLength, true},       {-365 * kDay, kLength, true}};
  HiddenGame game;
  for (const int64_t date : kDates) {
    platform::addSeconds(date + kDay - platform::now());
    for (const auto& wait : waits) {
      SCOPED_TRACE(testing::Message() << "on " << date << ", " << wait.iStartedAgo << " s ago");
      int start = static_cast<int>(platform::now() - wait.iStartedAgo);
      EXPECT_EQ(GetRemainTime(start, kLength), wait.iLeft);
      EXPECT_EQ(StartNowIfAhead(start), wait.bAhead);
      EXPECT_EQ(GetRemainTime(start, kLength), wait.iLeft);
      EXPECT_FALSE(StartNowIfAhead(start));
    }
    int never = 0;
    EXPECT_FALSE(StartNowIfAhead(never));
    EXPECT_EQ(GetRemainTime(never, kLength), 0);
  }
}

}  // namespace
