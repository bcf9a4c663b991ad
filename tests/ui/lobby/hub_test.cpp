#include "support/hub_test.h"

#include <random>

#include "render/sprite_sheet.h"
#include "ui/widgets/popup.h"

namespace {

constexpr int kStages = 120;
constexpr int kExitQuestion = 15;

class StagePanelTest : public HubTest {
 protected:
  void SetUp() override {
    ASSERT_NO_FATAL_FAILURE(HubTest::SetUp());
    if (IsSkipped()) return;
    ASSERT_NO_FATAL_FAILURE(EnterHub(kStages));
    Tap(kStagePanelButton);
    ASSERT_EQ(Find(kStageUpButton)->m_bShown, 1);
  }

  // How many stages the choice moved while the finger lay on the arrow.
  int Hold(int arrow, int frames) {
    const int before = Params().m_iCurrentStage;
    const PVRTVec3 place = Find(arrow)->m_vPos;
    platform::press(place.x, place.y);
    game.steps(frames);
    const int moved = Params().m_iCurrentStage - before;
    platform::release(place.x, place.y);
    game.steps(2);
    return moved;
  }
};

TEST_F(StagePanelTest, AHeldArrowRunsFasterAndFaster) {
  ASSERT_EQ(Params().m_iCurrentStage, kStages);
  int expected = kStages;
  for (const int frames : {1, 5, 8, 15}) {
    Hold(kStageDownButton, frames);
    EXPECT_EQ(Params().m_iCurrentStage, --expected) << "a tap of " << frames;
  }
  const int early = Hold(kStageDownButton, 30);
  EXPECT_LT(early, -5);
  const int late = Hold(kStageDownButton, 60);
  EXPECT_LT(late, 3 * early);

  const int before = Params().m_iCurrentStage;
  Tap(kStageUpButton);
  EXPECT_EQ(Params().m_iCurrentStage, before + 1) << "a tap after a hold is a tap";
  Hold(kStageUpButton, 150);
  EXPECT_EQ(Params().m_iCurrentStage, kStages);
  Hold(kStageDownButton, 150);
  EXPECT_EQ(Params().m_iCurrentStage, 0);
}

TEST_F(StagePanelTest, ANoticeLetsGoOfTheArrow) {
  const PVRTVec3 place = Find(kStageDownButton)->m_vPos;
  platform::press(place.x, place.y);
  game.steps(30);
  GetBattleUI()->AddNotice("text", 0);
  game.steps(5);
  const int chosen = Params().m_iCurrentStage;
  platform::back();
  game.steps(60);
  platform::release(place.x, place.y);
  game.steps(5);
  EXPECT_EQ(Params().m_iCurrentStage, chosen);
}

TEST_F(StagePanelTest, TheChosenStageIsTheOneThatBegins) {
  Tap(kStageDownButton);
  Tap(kStageDownButton);
  Tap(kBattleButton);
  ASSERT_TRUE(game.loadView());
  game.steps(5);
  EXPECT_GT(scene().m_iBattleTick, 0);
  EXPECT_EQ(Params().m_iCurrentStage, kStages - 2);
}

TEST_F(StagePanelTest, TheBackKeyClosesItAndTheNextViewRemembersTheStage) {
  Tap(kStageDownButton);
  platform::back();
  game.steps(3);
  EXPECT_EQ(Find(kStageUpButton)->m_bShown, 0);
  EXPECT_FALSE(IsSomethingOpen()) << "the game doesn't end";
  GetView()->SetNextViewID(3);
  game.steps(1);
  ASSERT_TRUE(game.loadView());
  game.steps(3);
  EXPECT_EQ(Params().m_iCurrentStage, kStages);
  Tap(kStagePanelButton);
  EXPECT_EQ(Params().m_iCurrentStage, kStages - 1);

  Tap(kStagePanelButton);
  GetSave<CXFileIOOptionsExt>()->m_iLastStage = kStages + 5;  // an older backup was loaded
  Tap(kStagePanelButton);
  EXPECT_EQ(Params().m_iCurrentStage, kStages) << "no stage that isn't open";
}

TEST_F(HubTest, AMinuteWithoutATouchChangesNoSave) {
  ASSERT_NO_FATAL_FAILURE(EnterHub(12));
  game.steps(120);
  const auto before = game.saves.contents();
  game.steps(3600);
  const auto after = game.saves.contents();
  ASSERT_EQ(before.size(), after.size());
  for (const auto& [name, bytes] : before)
    EXPECT_TRUE(after.count(name) != 0 && after.at(name) == bytes) << name;
}

TEST_F(HubTest, WithoutItsSheetsItRunsAndTheBackKeyLeadsOut) {
  ASSERT_NO_FATAL_FAILURE(EnterHub(12));
  for (const int id : {736, 737, 739, 741, 744, 755, 758, 767, 779, 809})
    if (VXSPRITE* sheet = CXGameUIScene::GetSheet(id)) sheet->iID = -1;
  for (int tap = 0; tap < 200; ++tap) {
    platform::tap(static_cast<float>(tap % 20 * 57), static_cast<float>(tap / 20 * 64));
    game.steps(2);
  }
  EXPECT_EQ(scene().m_iBattleTick, 0) << "there is nothing to press";
  ASSERT_FALSE(IsSomethingOpen());
  platform::back();
  game.steps(3);
  ASSERT_FALSE(GetBattleUI()->m_vecPopUp.empty());
  EXPECT_EQ(GetBattleUI()->m_vecPopUp.back()->m_iKind, kExitQuestion);
  platform::tap(671, 405);  // "Yes"
  int frames = 0;
  while (frames < 10 && game.runtime.step()) ++frames;
  EXPECT_LT(frames, 10) << "the game goes on";
}

struct Wealth {
  float fGold, fGems, fStones;
  bool operator==(const Wealth&) const = default;
};

Wealth GetWealth() {
  const CXFileIOGame& game = *GetSave<CXFileIOGame>();
  return {game.m_fGold, game.m_fGems, GetSave<CXFileIOGameEquip>()->m_fBlackStone};
}

// Numbers that no game has written.
void DamageSaves(std::mt19937& random) {
  const auto damage = [&random](auto& record, int words) {
    auto* bytes = reinterpret_cast<unsigned char*>(&record);
    for (int i = 0; i < words; ++i) {
      const size_t place = random() % (sizeof(record) / 4) * 4;
      const int value = static_cast<int>(random()) >> random() % 32;
      std::copy_n(reinterpret_cast<const unsigned char*>(&value), 4, bytes + place);
    }
  };
  damage(*GetSave<CXFileIOGameExt>(), 2000);
  damage(*GetSave<CXFileIOGameMaxLV>(), 200);
  damage(*GetSave<CXFileIOGameEquip>(), 500);
  damage(*GetSave<CXFileIOBattleShip>(), 200);
  damage(*GetSave<CXFileIOOptionsExt>(), 40);
  StoreSave<CXFileIOGameExt>();
  StoreSave<CXFileIOGameMaxLV>();
  StoreSave<CXFileIOGameEquip>();
  StoreSave<CXFileIOBattleShip>();
  StoreSave<CXFileIOOptionsExt>();
}

// The back key asks whether the game shall end; here it goes on.
void StayInTheGame() {
  auto& questions = GetBattleUI()->m_vecPopUp;
  if (!questions.empty() && questions.back()->m_iKind == kExitQuestion) questions.clear();
}

class RandomTaps : public HubTest, public testing::WithParamInterface<int> {};

TEST_P(RandomTaps, NeitherStopTheGameNorMoveMoney) {
  std::mt19937 random(static_cast<unsigned>(GetParam()));
  ASSERT_NO_FATAL_FAILURE(EnterHub(40));
  if (GetParam() % 2 != 0) {
    DamageSaves(random);
    CXEngine::GetInstPtr()->CreateView(3);
    ASSERT_TRUE(game.loadView());
  }
  constexpr int kTaps = 1250;
  for (int tap = 0; tap < kTaps; ++tap) {
    StayInTheGame();
    if (random() % 12 == 0)
      platform::back();
    else
      platform::tap(static_cast<float>(random() % 1136), static_cast<float>(random() % 640));
    const bool fights = scene().m_iBattleTick != 0;
    if (fights && !scene().IsOpenMenuForPause()) scene().SetUIPause();
    game.steps(1 + static_cast<int>(random() % 4));
    if (GetView()->GetViewID() != 3 || GetView()->IsNextView() != 0) {
      ASSERT_TRUE(game.loadView());
    }
    if (tap % 50 != 0) continue;
    game.steps(3);  // what was pressed has had its effect
    const Wealth before = GetWealth();
    game.steps(20);
    if (!fights) {
      EXPECT_EQ(GetWealth(), before);
    }
  }
}

INSTANTIATE_TEST_SUITE_P(Seeds, RandomTaps, testing::Range(0, 8));

}  // namespace
