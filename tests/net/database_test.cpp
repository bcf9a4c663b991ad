#include "net/database.h"

#include <gtest/gtest.h>

#include <nlohmann/json.hpp>

#include "app/engine.h"
#include "app/system_basic.h"
#include "app/system_game_server.h"
#include "data/game_gift.h"
#include "net/network.h"
#include "net/opponent_record.h"
#include "platform/request.h"
#include "support/running_game.h"
#include "support/save_services.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/scene.h"

namespace {

using nlohmann::json;

constexpr int kBattleView = 3, kShopView = 5;

// The game without assets, in the hub or in another view
class DatabaseGame {
 public:
  explicit DatabaseGame(int view = kBattleView) : game(Empty()) {
    EXPECT_TRUE(game.loadView());
    if (view == kBattleView) return;
    GetView()->SetNextViewID(view);
    EXPECT_TRUE(game.loadView(view));
  }

  // Goes on with what the replies have left; false when that doesn't bring the player to the hub.
  bool Run() {
    game.steps(200);
    return game.loadView();
  }

  // Delivers a reply as the client would; true when it was taken.
  bool Deliver(int id, const std::string& text) {
    XGameNetworkValue& slot = Slot(id);
    slot.m_iBusy = 1;
    slot.m_iDone = 0;
    platform::Response response;
    response.status = 200;
    response.ok = true;
    response.body = text;
    GetNetwork()->OnFinishedGameDB(id, response);
    return slot.m_iDone != 0;
  }
  bool DeliverRecord(int id, const json& record) { return Deliver(id, record.dump()); }
  static XGameNetworkValue& Slot(int id) { return GetNetwork()->m_XNetworkValue[id]; }

 private:
  platform::Settings Empty() const {
    platform::Settings settings;
    settings.assets = empty.path();
    settings.server = "http://127.0.0.1:9/";  // nobody answers there
    return settings;
  }

  TempFolder empty;
  RunningGame game;
};

json ToRecord(const XDatabaseValues& values, int version) {
  json record;
  for (const XDatabaseValue& value : values)
    record[GetDatabaseColumn(version, value.iColumn)] = std::to_string(value.nValue);
  return record;
}

TEST(DatabaseTable, HasTheColumnsAndScriptsOfEachVersion) {
  EXPECT_EQ(GetDatabaseColumn(1, 12), "Gift");
  EXPECT_EQ(GetDatabaseColumn(1, 13), "");
  EXPECT_EQ(GetDatabaseColumn(2, 3), "P01_LV");
  EXPECT_EQ(GetDatabaseColumn(2, 194), "P64_COS");
  EXPECT_EQ(GetDatabaseColumn(3, 166), "P55_ST");
  EXPECT_EQ(GetDatabaseColumn(2, 195), "B01_LV");
  EXPECT_EQ(GetDatabaseColumn(2, 226), "B32_LV");
  EXPECT_EQ(GetDatabaseColumn(2, 244), "S09_Gift");
  EXPECT_EQ(GetDatabaseColumn(2, 258), "Lose_Gift");
  EXPECT_EQ(GetDatabaseColumn(2, 259), "");
  EXPECT_EQ(GetDatabaseColumn(4, 13), "P06_LV");
  EXPECT_EQ(GetDatabaseColumn(4, 51), "");
  for (int id = 51; id <= 112; ++id) EXPECT_EQ(FindDatabaseRow(id)->iID, id);
  EXPECT_EQ(FindDatabaseRow(50), nullptr);
  EXPECT_EQ(FindDatabaseRow(113), nullptr);
  EXPECT_TRUE(GetDatabaseAddress(*FindDatabaseRow(70))
                  .ends_with("gameserver/vornadelkastrin/DbGetUserNickname.php?"));
}

// A played save's uploads, given back to a new one, restore it.
TEST(DatabaseProgress, ComesBackFromItsOwnColumns) {
  json records[2];
  const auto own = [](XPlayerLevelIO& unit, float level) {
    unit.bBuy = 1;
    unit.fLV = level;
    for (int part = 0; part < 3; ++part) unit.XParts[part].fLV = level + static_cast<float>(part);
  };
  {
    DatabaseGame played;
    auto& units = GetSave<CXFileIOGameExt>()->m_XPlayerLevelIO;
    own(units[kLevelHeroes][3], 17);
    own(units[kLevelHeroes][39], 2);
    own(units[kLevelDroids][1], 9);
    own(units[kLevelBugs][7], 4);
    own(GetSave<CXFileIOGame>()->m_XBaseLevelIO[5], 12);
    GetSave<CXFileIOGame>()->m_fGold = 123456;
    GetSave<CXFileIOGame>()->m_fGems = 789;
    GetSave<CXFileIOGame>()->m_iStageProgress[0] = 42;
    GetSave<CXFileIOGame>()->m_XFactoryItemIO[2] = {1, 5};
    GetSave<CXFileIOGameEquip>()->m_XGameEquipItems[0][14] = {1, 2};
    for (int version : {2, 3}) records[version - 2] = ToRecord(GetDatabaseRecord(version), version);
    EXPECT_EQ(GetDatabaseRecord(2).size(), 128u);
    EXPECT_EQ(GetDatabaseRecord(3).size(), 68u);
  }
  DatabaseGame fresh;
  EXPECT_TRUE(fresh.DeliverRecord(74, records[0]));
  EXPECT_TRUE(fresh.DeliverRecord(87, records[1]));
  const auto& units = GetSave<CXFileIOGameExt>()->m_XPlayerLevelIO;
  EXPECT_EQ(units[kLevelHeroes][3].fLV, 17);
  EXPECT_EQ(units[kLevelHeroes][3].XParts[2].fLV, 19);
  EXPECT_EQ(units[kLevelHeroes][39].bBuy, 1);
  EXPECT_EQ(units[kLevelDroids][1].XParts[1].fLV, 10);
  EXPECT_EQ(units[kLevelBugs][7].fLV, 4);
  EXPECT_EQ(GetSave<CXFileIOGame>()->m_XBaseLevelIO[5].fLV, 12);
  EXPECT_EQ(GetSave<CXFileIOGame>()->m_fGold, 123456);
  EXPECT_EQ(GetSave<CXFileIOGame>()->m_fGems, 789);
  EXPECT_EQ(GetSave<CXFileIOGame>()->m_iStageProgress[0], 42);
  EXPECT_EQ(GetSave<CXFileIOGame>()->m_XFactoryItemIO[2].iCount, 5);
  EXPECT_EQ(GetSave<CXFileIOGameEquip>()->m_XGameEquipItems[0][14].iLV, 2);
}

struct RestoredLevel {
  int id;
  const char *column, *text;
  UnitFamily family;
  int unit;
  float level;
  int extra;
};

// Levels above those that gold buys prove that more were bought, up to what there is.
TEST(DatabaseProgress, RaisesTheLimitOfWhoeverStoodAboveIt) {
  DatabaseGame game;
  constexpr RestoredLevel kLevels[] = {
      {74, "P01_LV", "50", kHeroes, 0, 50, 2},  {74, "P01_LV", "60", kHeroes, 0, 60, 12},
      {74, "P01_LV", "47", kHeroes, 0, 47, 0},  {87, "P01_LV", "45", kDroids, 0, 45, 3},
      {87, "P01_LV", "70", kDroids, 0, 70, 18}, {87, "P08_LV", "50", kDroids, 7, 50, 28},
      {87, "P34_LV", "-1", kBugs, 1, 0, 0},
  };
  for (const RestoredLevel& row : kLevels) {
    *GetSave<CXFileIOGameMaxLV>() = {};
    game.DeliverRecord(row.id, json{{row.column, row.text}});
    const XPlayerLevelIO& unit =
        GetSave<CXFileIOGameExt>()->m_XPlayerLevelIO[levelFamily(row.family)][row.unit];
    EXPECT_EQ(unit.fLV, row.level) << row.column << row.text;
    EXPECT_EQ(GetSave<CXFileIOGameMaxLV>()->m_XUnitMaxLV[row.family][row.unit].iExtraLV, row.extra)
        << row.column << row.text;
  }
}

class DatabaseReplies : public testing::TestWithParam<int> {};
INSTANTIATE_TEST_SUITE_P(InViews, DatabaseReplies, testing::Values(kBattleView, kShopView));

TEST_P(DatabaseReplies, DoNoHarmWhateverTheyHold) {
  DatabaseGame game(GetParam());
  json numbers, texts;
  for (int version : {1, 2, 4})
    for (int column = 0; !GetDatabaseColumn(version, column).empty(); ++column) {
      numbers[GetDatabaseColumn(version, column)] = column;
      texts[GetDatabaseColumn(version, column)] = "-2147483648";
    }
  for (int i = 0; i < 40; ++i) texts["a" + std::to_string(i)] = "99999999999999999999";
  texts["MyRanking"] = std::string(200, '9');
  for (int id = 51; id <= 112; ++id) {
    const bool update = id == 57 || id == 80 || id == 93 || id == 106;
    if (FindDatabaseRow(id)->pParser == nullptr) continue;
    for (const std::string& text :
         {numbers.dump(), texts.dump(), std::string("no record"), std::string("{}"),
          std::string("[]"), std::string("5"), std::string(), std::string(2 << 20, '[')}) {
      const bool asks = id == 55 || id == 56 || id == 70 || id == 104 || id == 105;
      for (int column : asks ? std::vector{-1, 0, 1, 13, 14, 400} : std::vector{0}) {
        DatabaseGame::Slot(id).m_iSelect = column;
        game.Deliver(id, text);
        EXPECT_EQ(DatabaseGame::Slot(id).m_iBusy != 0, update) << id;
      }
      if (CXGameUIScene* scene = GetGameUIScene()) scene->ReleaseRanking();
    }
  }
  EXPECT_TRUE(game.Run());
}

TEST(DatabaseFriends, BringTheHeroesThatTheyHave) {
  DatabaseGame game;
  EXPECT_TRUE(game.DeliverRecord(
      78, json{{"P01_LV", ""}, {"P02_LV", "0"}, {"P03_LV", "-1"}, {"P09_LV", "7"}}));
  const PVRTVec2(&deck)[8] = GetGameUIScene()->m_vFriendDeck[1];
  EXPECT_EQ(deck[0].x, 2);
  EXPECT_EQ(deck[1].x, 9);
  EXPECT_EQ(deck[1].y, 7);
}

TEST(DatabaseRankings, MakeARowOfEveryWholeGroup) {
  DatabaseGame game;
  const auto items = [](int count) {
    json page;
    for (int i = 0; i < count; ++i) page["a" + std::to_string(i)] = std::to_string(i);
    return page;
  };
  auto& lists = GetGameUIScene()->m_plRanking;
  EXPECT_TRUE(game.DeliverRecord(58, items(13)));
  ASSERT_EQ(lists[0].size(), 1u);
  EXPECT_EQ(lists[0].front()->m_strNickName, "1");
  EXPECT_EQ(lists[0].front()->m_iNation, 6);
  json page = items(24);
  page["a11"] = 11;  // no text: the first group isn't whole
  Params().m_iShowdownPoint = 40;
  EXPECT_TRUE(game.DeliverRecord(110, page));
  ASSERT_EQ(lists[6].size(), 1u);
  EXPECT_EQ(lists[6].front()->m_iRank, 41);
  EXPECT_EQ(lists[6].front()->m_fScore, 19);
  EXPECT_TRUE(game.DeliverRecord(111, json{{"MyRanking", "17"}}));
  EXPECT_EQ(Params().m_iShowdownRanking, 17);
}

// Every column that the grants need, without any
json NoGrants() {
  json record{{"UserID", "server's id"}};
  for (int column : {248, 252, 258, 254, 256, 245, 246, 244, 243})
    record[GetDatabaseColumn(2, column)] = "0";
  return record;
}

TEST(DatabaseGrants, ReachTheSavesAndTheGiftBox) {
  DatabaseGame game;
  CXFileIOGame& save = *GetSave<CXFileIOGame>();
  EXPECT_TRUE(game.DeliverRecord(83, NoGrants()));
  EXPECT_TRUE(Registry().m_pvXGameUIGift.empty());
  json record = NoGrants();
  record["Gold_Gift"] = "500";
  record["P35_LV"] = "-1012";
  record["S09"] = "26";
  const float gems = save.m_fGems;
  EXPECT_TRUE(game.DeliverRecord(83, record));
  ASSERT_EQ(Registry().m_pvXGameUIGift.size(), 1u);
  EXPECT_EQ(Registry().m_pvXGameUIGift.front()->m_iGiftAmount, 500);
  EXPECT_EQ(GetSave<CXFileIOGameExt>()->m_XPlayerLevelIO[kLevelHeroes][34].fLV, 12);
  EXPECT_EQ(save.m_fGems, gems + 18000);

  record["S09"] = "14";
  EXPECT_TRUE(game.DeliverRecord(83, record));
  GetFileIO()->LoadForBattleView();
  EXPECT_EQ(GetSave<CXFileIOBattleShip>()->m_XShipLevelIO[1].bBuy, 1) << "the next view has it";

  record = NoGrants();
  record.erase("S09");
  record["Win_Gift"] = "-5";
  save.m_iStageProgress[0] = 3;
  EXPECT_FALSE(game.DeliverRecord(83, record)) << "a column is missing";
  EXPECT_EQ(save.m_iStageProgress[0], 0) << "what came before it stands";

  game.DeliverRecord(96, json{{"UserID", 5}, {"P54_LV", "-1003"}, {"P54_ST", "-999"}});
  EXPECT_EQ(GetSave<CXFileIOGameEquip>()->m_XGameEquipItems[0][9].iLV, 3);
  EXPECT_EQ(GetSave<CXFileIOGameEquip>()->m_XGameEquipItems[0][10].bBuy, 0);
}

TEST(DatabaseRecords, AreMadeForPlayersWhoHaveNone) {
  DatabaseGame game;
  CXSystemGameServer& records = *CXSystemBasic::GetInstPtr()->m_pXGameServer;
  EXPECT_TRUE(game.Deliver(73, "nobody"));
  EXPECT_STREQ(records.m_XSystemGameServer02.cUserID, "CreateID");
  EXPECT_STREQ(records.m_XSystemGameServer03.cUserID, "CreateID");
  EXPECT_EQ(DatabaseGame::Slot(72).m_iBusy, 1);
  EXPECT_EQ(DatabaseGame::Slot(85).m_iBusy, 1);
  EXPECT_FALSE(game.Deliver(73, "nobody")) << "one is on its way";
  EXPECT_TRUE(game.DeliverRecord(73, json{{"UserID", std::string(64, 'x')}}));
  EXPECT_STREQ(records.m_XSystemGameServer02.cUserID, "CreateID") << "an id is never cut";
}

// The opponent's gold is known: his gems are asked for with the same request.
TEST(DatabaseRecords, TellWhatAnOpponentHasAtStake) {
  DatabaseGame game;
  DatabaseGame::Slot(104).m_iSelect = 13;
  EXPECT_TRUE(game.DeliverRecord(104, json{{"P06_LV", "250"}}));
  EXPECT_EQ(Params().m_iBattleShowdownEnemygold, 250);
  EXPECT_EQ(DatabaseGame::Slot(104).m_iSelect, 14);
  EXPECT_TRUE(game.DeliverRecord(104, json{{"P07_LV", "30"}}));
  EXPECT_EQ(Params().m_iBattleShowdownEnemygems, 30);
}

}  // namespace
