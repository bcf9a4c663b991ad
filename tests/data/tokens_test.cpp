#include "data/tokens.h"

#include <gtest/gtest.h>

#include <climits>

namespace {

TEST(Tokens, KeepOnlyTheNumbersOfATable) {
  Tokens tokens("iID = -12, fScale: 1.5 [1e3] {#}");
  EXPECT_EQ(tokens.Int(), -12);
  EXPECT_EQ(tokens.Float(), 1.5f);
  EXPECT_EQ(tokens.Int(), 1);
  EXPECT_EQ(tokens.Int(), 3);
  EXPECT_TRUE(tokens.IsEndMark());
  tokens.Next();
  EXPECT_TRUE(tokens.IsEnd());
  EXPECT_EQ(tokens.Int(), 0);
}

TEST(Tokens, TakeOtherDelimiters) {
  Tokens tokens("one two;;three", ";");
  EXPECT_EQ(tokens.Get(), "one two");
  tokens.Next();
  EXPECT_EQ(tokens.Get(), "three");
}

TEST(Tokens, ReadNumbersAtTheFront) {
  const std::pair<const char*, int> whole[] = {{"", 0},
                                               {"#", 0},
                                               {"7.9", 7},
                                               {"+5", 5},
                                               {"-5x", -5},
                                               {"+-5", 0},
                                               {" 4", 4},
                                               {"--4", 0},
                                               {"99999999999", INT_MAX},
                                               {"-99999999999", INT_MIN}};
  for (const auto& [text, value] : whole) EXPECT_EQ(Tokens::ToInt(text), value) << text;

  const std::pair<const char*, float> real[] = {{"", 0},         {"-.5", -.5f}, {"+1.25", 1.25f},
                                                {"2.", 2},       {"nan", 0},    {"-inf", 0},
                                                {"1.5.5", 1.5f}, {".", 0}};
  for (const auto& [text, value] : real) EXPECT_EQ(Tokens::ToFloat(text), value) << text;
}

}  // namespace
