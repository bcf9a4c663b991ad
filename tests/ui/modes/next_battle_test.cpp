#include <string>
#include <tuple>
#include <vector>

#include "battle/objects/create_obj.h"
#include "battle/structures/box.h"
#include "battle/units/player.h"
#include "platform/clock.h"
#include "support/colony_test.h"
#include "support/match_lobby.h"
#include "ui/battle/sides.h"

namespace {

// What another battle's opponents could lend to this one's foes.
struct Foes {
  std::vector<std::tuple<int, int, float, int>> forts;  // object, ship, HP, whether it can advance
  std::vector<int> items;
  std::vector<float> heroes;  // their HP
  size_t units = 0;           // that could come

  bool operator==(const Foes&) const = default;
};

void PrintTo(const Foes& foes, std::ostream* out) {
  for (const auto& [object, ship, hp, advance] : foes.forts)
    *out << "fort " << object << ", ship " << ship << ", HP " << hp << ", advance " << advance
         << '\n';
  *out << "items " << testing::PrintToString(foes.items) << "\nheroes "
       << testing::PrintToString(foes.heroes) << "\nunits " << foes.units;
}

class NextBattleTest : public MatchLobbyTest {
 protected:
  static constexpr int kFirstCopy = 689, kLastCopy = 708;  // of heroes, who fight for the enemy

  void Enter() {
    ASSERT_NO_FATAL_FAILURE(EnterHub(200));
    Options().m_iVSTeamSize = 3;
    Options().m_iAllyRankLevel = 2;  // strong opponents wear costumes and own large ships
    Options().m_iVSHintCount = 3;
    Options().m_iMissionNotice = 1;
    Options().m_iSharkStagesCleared = 30;
    Params().m_iCurrentShark = 30;
    StoreSave<CXFileIOOptionsExt>();
  }

  void LookIntoTheLobby() {
    Tap(kVSButton);
    game.steps(110);
    ASSERT_GT(CountUnits(5), 0);
  }

  void LoseMatch() {
    ASSERT_NO_FATAL_FAILURE(LookIntoTheLobby());
    TapAt(kStart, 3);
    ASSERT_TRUE(game.loadView());
    game.steps(60);
    ASSERT_EQ(Params().m_iGameMode, MODE_VS);
    GetGameUIStage()->m_iGameOverTick = 1;
    ASSERT_NO_FATAL_FAILURE(FinishBattle(platform::back));
    game.steps(110);
  }

  // The building with two forts
  void BeginColonyBattle() {
    constexpr int kBuilding = 13;
    Tap(kColonyButton);
    game.steps(25);
    for (const auto& building : scene().m_vCampaignBuildings) {
      if (building->m_iBuildIndex != kBuilding) continue;
      CXGameUIScene::m_svCampaignMapPos = {568 - static_cast<float>(building->m_XInfo.iMapX),
                                           320 - static_cast<float>(building->m_XInfo.iMapY), 0};
      game.steps(1);
      const PVRTVec2 pos = GetBuildingFrame(scene(), *building, false).vPos;
      TapAt(pos, 6);
      break;
    }
    TapAt({665, 405}, 3);
  }

  Foes Begin(int button) {
    platform::seedRandom(5);
    button == kColonyButton ? BeginColonyBattle() : Tap(button);
    EXPECT_TRUE(game.loadView());
    game.steps(60);
    EXPECT_GT(scene().m_iBattleTick, 1);
    return GetFoes();
  }

  Foes GetFoes() {
    Foes foes;
    for (int side = 1; side < kBattleSides; side += 2) {
      for (const XGameBattleFactoryItem& item : Params().m_XBattleFactoryItem[side])
        foes.items.push_back(item.iLV);
      const CXBox* fort = scene().m_pXBase[side] ? scene().m_pXBase[side]->AsBox() : nullptr;
      if (fort != nullptr)
        foes.forts.emplace_back(fort->m_iType, fort->m_iShipModel, fort->m_fFullHP,
                                fort->m_bBaseAdvance);
    }
    foes.units = scene().m_vecEnemyUnits.size();
    for (int i = 0; i < 300 && IsFightOnHold(); ++i) game.steps(1);
    for (int copy = kFirstCopy; copy <= kLastCopy; ++copy) {
      CXPlayer* foe = CXCreateObj::SetPlayer(copy);
      foe->m_iSideIndex = 1;
      foe->m_vTransform = {2500, 1728, 570};
      game.steps(2);
      foes.heroes.push_back(foe->m_fFullHP);
    }
    return foes;
  }
};

using NextBattle = std::tuple<bool, int>;  // after a lost match; its button

class AfterMatchTest : public NextBattleTest, public testing::WithParamInterface<NextBattle> {};

TEST_P(AfterMatchTest, FoesFortsAndItemsAreAsOnFreshSaves) {
  const auto [lost, button] = GetParam();
  ASSERT_NO_FATAL_FAILURE(Enter());
  const Foes fresh = Begin(button);
  ASSERT_NO_FATAL_FAILURE(Enter());
  if (lost)
    ASSERT_NO_FATAL_FAILURE(LoseMatch());
  else
    ASSERT_NO_FATAL_FAILURE(LookIntoTheLobby());
  ASSERT_NO_FATAL_FAILURE(CloseNotices());
  EXPECT_EQ(Begin(button), fresh);
}

TEST_F(NextBattleTest, AnEasyStageThatWasChosenMakesNoOtherModeEasier) {
  for (const int button : {kWaveButton, kZombiesButton}) {
    ASSERT_NO_FATAL_FAILURE(Enter());
    const Foes fresh = Begin(button);
    ASSERT_NO_FATAL_FAILURE(Enter());
    Options().m_iLastStage = 5;
    Tap(kStagePanelButton);
    ASSERT_EQ(Params().m_iCurrentStage, 5);
    EXPECT_EQ(Begin(button), fresh);
  }
}

INSTANTIATE_TEST_SUITE_P(
    All, AfterMatchTest,
    testing::Combine(testing::Bool(), testing::Values(kBattleButton, kWaveButton, kZombiesButton,
                                                      kSharkButton, kColonyButton)));

}  // namespace
