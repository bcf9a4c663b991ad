#include "data/tokens.h"

#include <gtest/gtest.h>

#include <cfloat>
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

TEST(Tokens, CutOneAnewByOtherDelimiters) {
  Tokens tokens("1, ((a, b)) 2, c", " ,()");
  tokens.Next();
  tokens.CutAnew(" ");
  EXPECT_EQ(tokens.Get(), "((a,");
  tokens.Next();
  EXPECT_EQ(tokens.Get(), "b");
  tokens.Next();
  tokens.CutAnew("c");
  EXPECT_EQ(tokens.Get(), ") 2, ");
  tokens.Next();
  EXPECT_TRUE(tokens.IsEnd());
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

  const std::pair<const char*, uint64_t> large[] = {{"18446744073709551615", ~uint64_t{0}},
                                                    {"-1", ~uint64_t{0}},
                                                    {"5000000000x", 5'000'000'000},
                                                    {"99999999999999999999", ~uint64_t{0}}};
  for (const auto& [text, value] : large) EXPECT_EQ(Tokens::ToUint64(text), value) << text;

  const std::pair<const char*, float> real[] = {
      {"", 0},     {"-.5", -.5f},   {"+1.25", 1.25f}, {"2.", 2},    {"nan", 0},
      {"-inf", 0}, {"1.5.5", 1.5f}, {".", 0},         {"1e-60", 0}, {"1e60", FLT_MAX}};
  for (const auto& [text, value] : real) EXPECT_EQ(Tokens::ToFloat(text), value) << text;
}

}  // namespace
