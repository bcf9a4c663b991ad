#include <gtest/gtest.h>

#include <algorithm>
#include <memory>

#include "net/cloud_fields.h"
#include "net/network.h"
#include "support/running_game.h"

namespace {

using enum XCloudField;

std::unique_ptr<XGameUploadDatas> MakePlayer() {
  auto player = std::make_unique<XGameUploadDatas>();
  player->strUserID = "Ab12cd34ef56";
  player->iVersion = 1;
  player->uiGold = 5'000'000'000;
  player->tLevelHeroes[9] = {.fLV = 41.9f, .XParts = {{0, 3}, {0, 4}, {0, -5}}, .bBuy = 1};
  player->tShipLevels[2].XParts[7].fLV = 6;
  player->tCostumeID[63] = {1, 1};
  player->tCostumeEquip[1].XCostume[1] = {.bBuy = 1, .fExp = 12.34f};
  player->strName = "[Jo]100%";
  player->iNation = 192;
  player->uiPVPScore = ~uint64_t{0};
  player->uiParams[3] = 1'700'000'000;
  player->tSlotSet03[7] = {1, 10003};
  player->strLater = "pilot.3*packs.0.70";
  return player;
}

TEST(CloudText, IsWrittenInItsForm) {
  const std::string text = WriteCloudText(*MakePlayer());
  EXPECT_TRUE(
      text.starts_with("Ab12cd34ef56\n1, 0, 5000000000, 0, 0, \n0, 0, 0, 0, 0, \n\n"
                       "(0, 0, (0, 0, 0,)), "));
  EXPECT_NE(text.find("(1, 41, (3, 4, -5,)), \n(0, 0, (0"), std::string::npos);
  EXPECT_NE(text.find("(1, 12.3, ), (0, 0.0, ), "), std::string::npos);
  EXPECT_NE(text.find("\n\n0,\n\n0,\n\n[Jo]100%\n\n192,\n\n(0, 0, ), "), std::string::npos);
  EXPECT_NE(text.find("\n\n0, 0, 0, 1700000000, \n\n"), std::string::npos);
  EXPECT_TRUE(text.ends_with("(0, 0,), (1, 10003,), \n\npilot.3*packs.0.70, \n\n"));
}

TEST(CloudText, ComesBackAsItWas) {
  const std::string text = WriteCloudText(*MakePlayer());
  const auto player = std::make_unique<XGameUploadDatas>();
  EXPECT_EQ(ReadCloudText(text, *player, kLater), kLater);
  EXPECT_EQ(WriteCloudText(*player), text);
}

TEST(CloudText, ReadsAsFarAsItGoes) {
  const auto player = std::make_unique<XGameUploadDatas>();
  player->iPoint = 8;
  int levels = 0;
  const auto count = [&](const XCloudRow& row) {
    if (row.eField == kHeroLevels) levels += row.iValues;
    return true;
  };
  EXPECT_EQ(ReadCloudText(" \n", *player, kNewDeck02), kNothing);
  EXPECT_EQ(ReadCloudText("gift\n0, 0, 5, -6, 7, \n", *player, kNewDeck02), kBlackStone);
  EXPECT_EQ(static_cast<int64_t>(player->uiGems), -6);
  EXPECT_EQ(player->iPoint, 8);
  EXPECT_EQ(
      ReadCloudText("a 1 2 3 4 5 1 2 3 4 5 (1, 2, (3, 4, 5)) (6, 7", *player, kNewDeck02, count),
      kHeroLevels);
  EXPECT_EQ(levels, 7);
  EXPECT_EQ(player->tLevelHeroes[1].fLV, 7);
}

// Fields that later versions add are skipped, up to a hundred of them.
TEST(CloudText, RecordsMayFollowEachOther) {
  std::string rest;
  for (int i = 1; i < 100; ++i) rest += "7, ";
  const std::string text = WriteCloudText(*MakePlayer()) + rest;
  for (const XCloudField last : {kNewDeck02, kLater}) {
    const auto player = std::make_unique<XGameUploadDatas>();
    EXPECT_EQ(ReadCloudText(text + "# 1 2", *player, last), last);
    EXPECT_EQ(ReadCloudText(text + "next, 3", *player, last), kVersion);
    EXPECT_EQ(player->strUserID, "next");
    EXPECT_EQ(player->iVersion, 3);
  }
}

// Whoever keeps or edits these files may drop the last line feed, and older ones have fewer fields.
TEST(CloudText, IsWholeWhenItEndsWithAFieldOrALine) {
  const auto trim = [](const std::string& text) {
    return text.substr(0, text.find_last_not_of(" \n") + 1);
  };
  const std::string text = WriteCloudText(*MakePlayer()), trimmed = trim(text);
  const std::string old = text.substr(0, text.find("pilot"));
  const std::string older = text.substr(0, text.find("\n\n[Jo]"));
  for (const std::string& whole :
       {text, trimmed, trimmed + " 0 0 0", text + "#", old, trim(old), older, older + "\n\n"})
    EXPECT_FALSE(IsBrokenOff(whole, kLater))
        << whole.substr(std::max<size_t>(whole.size(), 30) - 30);
  for (const std::string& half :
       {trimmed.substr(0, trimmed.size() - 1), trimmed.substr(0, trimmed.size() - 10),
        trim(old).substr(0, trim(old).size() - 3), text.substr(0, text.size() / 2),
        older + "\n\n[J", std::string("Ab12cd34ef56"), std::string()})
    EXPECT_TRUE(IsBrokenOff(half, kLater)) << half.substr(std::max<size_t>(half.size(), 30) - 30);
  EXPECT_FALSE(IsBrokenOff(trimmed.substr(0, trimmed.size() - 10))) << "others don't need its end";
}

class PlayerText : public ::testing::Test {
 protected:
  bool Read(const std::string& text) {
    *player = {};
    return CCNetwork::SetUserIDGamePVP(text, *player);
  }

  RunningGame game;
  std::unique_ptr<XGameUploadDatas> player = std::make_unique<XGameUploadDatas>();
};

TEST_F(PlayerText, FillsARecord) {
  auto written = MakePlayer();
  written->tCostumeID[3].fValue = 7;
  written->tCostumeEquip[0].XCostume[1].fExp = 250.5f;
  ASSERT_TRUE(Read(WriteCloudText(*written)));
  EXPECT_EQ(player->iDownloaded, 1);
  EXPECT_EQ(player->strName, "[Jo]100%");
  EXPECT_EQ(player->uiGold, 5'000'000'000);
  EXPECT_EQ(player->tCostumeID[3].fLV, 1);
  EXPECT_EQ(player->tLevelHeroes[3].XParts[ID_PARTS06].fValue, 1);
  EXPECT_EQ(player->tCostumeEquip[0].XCostume[1].fExp, 100);
}

TEST_F(PlayerText, HoldsWhatItsNumbersChooseWithinTheirTables) {
  auto written = MakePlayer();
  written->iNation = 5000;
  written->uiPVPScore = 25000000;
  written->strUserID = std::string(64, 'x');
  for (int i = 0; i < 32; ++i) written->strName += "\xc3\xa9";  // a letter of two bytes
  ASSERT_TRUE(Read(WriteCloudText(*written)));
  EXPECT_EQ(player->iNation, 234);
  EXPECT_EQ(player->uiPVPScore, 10000000u);
  EXPECT_EQ(player->strUserID, "");
  EXPECT_EQ(player->strName.size(), 62u);
}

// Levels weigh in the reward of a match.
TEST_F(PlayerText, HoldsLevelsToWhatTheyCanReach) {
  auto written = MakePlayer();
  written->tLevelHeroes[0] = {.fLV = 62, .XParts = {{0, 9}}, .bBuy = 1};
  written->tLevelHeroes[1] = {.fLV = 999, .XParts = {{0, 99}}, .bBuy = 1};
  written->tLevelDevils[13].fLV = -5;
  written->tLevelGame[12].fLV = 999;
  written->tShipLevels[3] = {.fLV = 999, .XParts = {{0, 999}, {}, {0, 999}}};
  written->tEquipItems[13].iLV = 999;
  ASSERT_TRUE(Read(WriteCloudText(*written)));
  EXPECT_EQ(player->tLevelHeroes[0].fLV, 62);
  EXPECT_EQ(player->tLevelHeroes[0].XParts[0].fLV, 9);
  EXPECT_EQ(player->tLevelHeroes[1].fLV, 62);
  EXPECT_EQ(player->tLevelHeroes[1].XParts[0].fLV, 9);
  EXPECT_EQ(player->tLevelDevils[13].fLV, 0);
  EXPECT_EQ(player->tLevelGame[12].fLV, 9);
  EXPECT_EQ(player->tShipLevels[3].fLV, 27);
  EXPECT_EQ(player->tShipLevels[3].XParts[0].fLV, 34);
  EXPECT_EQ(player->tShipLevels[3].XParts[2].fLV, 0);
  EXPECT_EQ(player->tEquipItems[13].iLV, 1);
}

TEST_F(PlayerText, WithoutNameAndNationGetsThem) {
  GetSave<CXFileIOOptionsExt>()->m_iCurrentNation = 100;
  int near = 0;
  for (int i = 0; i < 200; ++i) {
    ASSERT_TRUE(Read("Ab12cd34ef56"));
    near += player->iNation >= 95 && player->iNation <= 104;
    EXPECT_TRUE(player->iNation >= 0 && player->iNation < 235);
  }
  EXPECT_GT(near, 130);
  EXPECT_LT(near, 190);
  EXPECT_EQ(player->strName, "Ab12cd34e");
}

TEST_F(PlayerText, IsRefusedWithoutCodeOrWithANegativeVersion) {
  EXPECT_FALSE(Read(" ,\n"));
  EXPECT_FALSE(Read("Ab12, -1, 5"));
  EXPECT_EQ(player->strUserID, "Ab12");
  EXPECT_EQ(player->iProgress, 0);
  EXPECT_EQ(player->iDownloaded, 0);
  EXPECT_TRUE(player->strName.empty());
}

}  // namespace
