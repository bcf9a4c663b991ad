#include "app/system_files.h"

#include <gtest/gtest.h>

#include "data/game_params.h"
#include "support/hidden_game.h"
#include "support/save_services.h"

namespace {

class TextTableTest : public testing::Test {
 protected:
  static constexpr int kTable = 28;

  TextTableTest() { CXPoweredBy::Create<CXGameUIParams>(); }
  ~TextTableTest() override { CXPoweredBy::Release<CXGameUIParams>(); }

  void load(const std::string& text) {
    files.write("table.txt", text);
    texts.ResetGameUIFileTXT(kTable);
    texts.LoadFileTXT("table", kTable);
  }
  std::string line(int number, int language = 0) {
    CXGameUIParams::GetInstPtr()->SetLanguageCode(language);
    return texts.GetGameUIFileTXT(kTable, number);
  }

  TempFolder files;
  HiddenGame game{settings()};
  SaveServices saves;
  CXSystemFiles texts;

 private:
  platform::Settings settings() const {
    platform::Settings settings;
    settings.assets = files.path("");
    return settings;
  }
};

TEST_F(TextTableTest, ReadsABlockForEachLanguage) {
  load("{\nOne\\two\nThree four\n}\n{\n\tEins\n}\n#\n{\nNever\n}\n");
  EXPECT_EQ(line(0), "One\ntwo");
  EXPECT_EQ(line(1), "Three four");
  EXPECT_EQ(line(2), "");
  EXPECT_EQ(line(-1), "");
  EXPECT_EQ(line(0, 1), "Eins");
  EXPECT_EQ(line(0, 2), "");  // no other language steps in
  EXPECT_EQ(texts.GetGameUIFileTXT(46, 0), "");

  texts.LoadFileTXT("other", kTable);
  EXPECT_EQ(line(1, 0), "Three four");
  texts.ResetGameUIFileTXT(kTable);
  EXPECT_EQ(line(1), "");
}

TEST_F(TextTableTest, CutsComments) {
  load("{\nword // note\nword// note\n//kept\n   // note\nlast // }\n}\n{\nnext\n}\n");
  EXPECT_EQ(line(0), "word");
  EXPECT_EQ(line(1), "wor");
  EXPECT_EQ(line(2), "//kept");
  EXPECT_EQ(line(3), "last");
  EXPECT_EQ(line(0, 1), "next");
}

TEST_F(TextTableTest, KeepsTenLanguagesAtMost) {
  std::string text;
  for (int i = 0; i < 12; ++i) text += "{\nt" + std::to_string(i) + "\n}\n";
  load(text);
  EXPECT_EQ(line(0, 9), "t9");
  EXPECT_EQ(line(0, 10), "");
}

TEST(TextFormat, WritesNumbers) {
  const std::pair<uint64_t, const char*> commas[] = {
      {0, "0"}, {999, "999"}, {1000, "1,000"}, {1234567, "1,234,567"}};
  for (const auto& [number, text] : commas) EXPECT_EQ(CXSystemFiles::GetComma(number), text);
  const std::pair<uint64_t, const char*> units[] = {
      {99'999, "99,999"},
      {100'000, "100K"},
      {99'999'999, "99,999K"},
      {123'456'789, "123M"},
      {1'234'567'890'123, "1,234G"},
      {99'999'999'999'999'999, "99,999T"},
      {UINT64_MAX, "18,446E"},
  };
  for (const auto& [number, text] : units) EXPECT_EQ(CXSystemFiles::GetMKFont(number), text);
  EXPECT_EQ(CXSystemFiles::ToString(0.5f), "0.5");
  EXPECT_EQ(CXSystemFiles::ToString(1234567.0f), "1.23457e+06");
}

TEST(TextFormat, ReadsNumbers) {
  EXPECT_EQ(CXSystemFiles::ToInt(" -12x"), -12);
  EXPECT_EQ(CXSystemFiles::ToInt("x"), 0);
  EXPECT_EQ(CXSystemFiles::ToInt("99999999999"), INT32_MAX);
  EXPECT_EQ(CXSystemFiles::ToFloat("1.5e1 "), 15);
  EXPECT_EQ(CXSystemFiles::ToFloat("nan"), 0);
}

TEST(TextFormat, MeasuresTexts) {
  const std::string korean = "\xEA\xB0\x80\xEB\x82\x98\xEB\x8B\xA4\xEB\x9D\xBC\xEB\xA7\x88";
  EXPECT_EQ(CXSystemFiles::GetConvertStringLength(korean), 5);
  EXPECT_EQ(CXSystemFiles::GetConvertStringLength("\xF0\x9F\x98\x80"), 2);
  std::string text = "123456789";
  CXSystemFiles::SetConvertStringLength(text, 10);
  EXPECT_EQ(text, "123456789");
  CXSystemFiles::SetConvertStringLength(text, 9);
  EXPECT_EQ(text, "");
  EXPECT_EQ(CXSystemFiles::GetStringCountSpaces("a b\tc\n"), 3);
  EXPECT_EQ(CXSystemFiles::GetStringCountReturn("a b\tc\n"), 2);
  char name[] = "ABC-DEF";
  EXPECT_STREQ(CXSystemFiles::ToLower(name, '-'), "abc-DEF");
  EXPECT_STREQ(CXSystemFiles::ToUpper(name, 0), "ABC-DEF");
}

}  // namespace
