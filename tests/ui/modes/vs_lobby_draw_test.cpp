#include <algorithm>
#include <cmath>

#include "data/unit_families.h"
#include "net/upload_datas.h"
#include "render/render_desc.h"
#include "support/draws.h"
#include "support/hub_test.h"
#include "ui/battle/stage/stage.h"
#include "ui/widgets/unit_icon.h"

namespace {

constexpr int kOwn = 0, kOpponent = 1;

// What the lobby for matches shows of two teams.
class VSLobbyDrawTest : public HubTest {
 protected:
  VSLobbyDrawTest() : HubTest(SmallPicture()) {}

  void SetUp() override {
    HubTest::SetUp();
    if (IsSkipped()) return;
    GetGameUIStage()->CreateSpritePlayerBodyID();
    scene().m_iGameModePVPStep = 3;
    for (auto& side : Params().m_XGameVSPlayer) std::fill(std::begin(side), std::end(side), Unit());
  }

  using Unit = XGameVSPlayer;

  static void Join(int side, int hero) {
    Unit& unit = Params().m_XGameVSPlayer[side][hero];
    unit.iLV = 1;
    unit.iObjectID = hero + 1;
  }

  static int CountArmy(int side) {
    int count = 0;
    scene().OnDrawGamePVPPlayers(Params().m_XGameVSPlayer, side,
                                 {side == 0 ? 130.0f : 1006.0f, 470, 0}, {}, {1, 1, 1}, count, 0,
                                 nullptr);
    return count;
  }

  // The heroes of a side's army, from the first drawn to the last.
  static std::vector<int> GetArmy(int side) {
    return GetArmy([side] { CountArmy(side); });
  }

  template <class Draw>
  static std::vector<int> GetArmy(Draw drawArmy) {
    std::vector<std::vector<PVRTVec2>> looks;
    for (int hero = 0; hero < kUnitFamilies[kHeroes].iCount; ++hero) {
      XUnitIcon icon;
      icon.iUnit = hero;
      icon.iTick = scene().m_iCurTick;
      XRenderDESC desc;
      TakeLobbySheet(icon, desc);
      looks.push_back(Trace([&] { DrawUnitIcon(icon, {}, {1, 1, 1}, desc); }).at(0).texels);
    }
    std::vector<int> army;
    for (const auto& draw : Trace(drawArmy)) {
      const auto hero = std::find_if(looks.begin(), looks.end(), [&](auto look) {
        std::vector<PVRTVec2> flipped = {look.at(1), look.at(0), look.at(3), look.at(2)};
        return draw.texels == look || draw.texels == flipped;
      });
      if (hero != looks.end()) army.push_back(static_cast<int>(hero - looks.begin()));
    }
    return army;
  }

  static std::vector<std::string> GetTexts() {
    std::vector<std::string> texts;
    for (const auto& draw : Trace([] { scene().OnDrawGameModePVP(); }))
      if (draw.kind == platform::DrawRecord::label) texts.push_back(draw.texture);
    return texts;
  }
  static bool IsWritten(const std::string& text) {
    const auto texts = GetTexts();
    return std::find(texts.begin(), texts.end(), text) != texts.end();
  }
};

TEST_F(VSLobbyDrawTest, OutsideTheLobbyOnlyTheFirstOfASideAreShown) {
  scene().m_iGameModePVPStep = 0;
  for (const int hero : {0, 1, 2, 3, 4, 5, 10, 11, 13, 15, 16, 49}) Join(kOpponent, hero);
  int count = 0;
  const auto army = GetArmy([&] {
    scene().OnDrawGameShopPlayers(Params().m_XGameVSPlayer, kOpponent, {600, 300, 0}, {}, {1, 1, 1},
                                  count, 0, nullptr);
  });
  EXPECT_EQ(count, 12);
  EXPECT_EQ(army, (std::vector{49, 3, 16, 15, 13, 11, 10, 5}));
}

TEST_F(VSLobbyDrawTest, HigherGradesStandInFront) {
  for (const int hero : {0, 1, 3, 22, 49}) Join(kOpponent, hero);
  EXPECT_EQ(CountArmy(kOpponent), 5);
  EXPECT_EQ(GetArmy(kOpponent), (std::vector{49, 22, 3, 1, 0}));
}

TEST_F(VSLobbyDrawTest, OpponentsLeaderTakesTheLastPlaceOfACrowd) {
  for (int hero = 0; hero < 40; ++hero) Join(kOpponent, hero);
  for (const int leader : {0, 1, 49}) {  // the last two, and one who isn't there
    scene().m_XBattleSideInfo[kOpponent].iLeaderUnit = leader;
    const std::vector<int> army = GetArmy(kOpponent);
    ASSERT_EQ(army.size(), 24U);
    EXPECT_EQ(army.back() == leader, leader < 40);
  }
}

TEST_F(VSLobbyDrawTest, LargeFiguresHaveMoreRoom) {
  // Between the first two of each row; every figure follows its shadow.
  const auto measure = [](const std::vector<int>& heroes) {
    for (const int hero : heroes) Join(kOwn, hero);
    const auto draws = Trace([] { CountArmy(kOwn); });
    for (const int hero : heroes) Params().m_XGameVSPlayer[kOwn][hero].iLV = 0;
    const auto left = [&](size_t place) { return draws.at(2 * place).corners.at(0).x; };
    return std::pair(std::round(left(1) - left(0)), std::round(left(4) - left(3)));
  };
  EXPECT_EQ(measure({0, 1, 2, 4, 5, 10}), std::pair(104.0f, 110.0f));
  EXPECT_EQ(measure({7, 22, 37, 38, 42, 49}), std::pair(130.0f, 132.0f));
}

TEST_F(VSLobbyDrawTest, TeamsStandOppositeEachOther) {
  const auto middles = [](int side) {
    std::vector<float> all;
    for (const auto& draw : Trace([&] { CountArmy(side); }))
      all.push_back((draw.corners.at(0).x + draw.corners.at(1).x) / 2);
    return all;
  };
  for (const int side : {kOwn, kOpponent})
    for (const int hero : {0, 1, 3, 22, 49}) Join(side, hero);
  const auto left = middles(kOwn), right = middles(kOpponent);
  ASSERT_EQ(left.size(), right.size());
  for (size_t i = 0; i < left.size(); ++i) EXPECT_NEAR(left[i] + right[i], 1136, 1.5f) << i;
}

TEST_F(VSLobbyDrawTest, RewardFlickersWhileTheMatchIsBuilt) {
  Params().m_iVSValue01 = 76543;
  EXPECT_TRUE(IsWritten("76,543"));
  const auto isShown = [](int match, int wait) {
    scene().m_iBattleVSmodeMatch = match;
    scene().m_iBattleVSmodeWait = wait;
    return IsWritten("76,543");
  };
  EXPECT_FALSE(isShown(10, 0));
  EXPECT_TRUE(isShown(9, 0));
  EXPECT_FALSE(isShown(1, 42));
  EXPECT_TRUE(isShown(1, 43));
  EXPECT_TRUE(isShown(0, 42)) << "the last wait hides nothing";
}

TEST_F(VSLobbyDrawTest, EveryPlayerHasANameThatKeepsToItsPlate) {
  CXFileIODeviceID& device = *GetSave<CXFileIODeviceID>();
  device.m_szPlayerName[0] = '\0';
  Registry().m_tGamePVPUploadDatas[kOpponent].strName = std::string(60, 'W');
  const auto texts = GetTexts();
  EXPECT_EQ(std::count(texts.begin(), texts.end(), "Player"), 1);
  EXPECT_STREQ(device.m_szPlayerName, "Player");
  const auto cut = std::find_if(texts.begin(), texts.end(),
                                [](const std::string& text) { return text.starts_with("WWW"); });
  ASSERT_NE(cut, texts.end());
  EXPECT_LT(cut->size(), 20U);
}

}  // namespace
