// Forts that fly ahead of their place and are called back, in battles with real forts.

#include <gtest/gtest.h>

#include <cmath>

#include "battle/objects/render_camera.h"
#include "battle/structures/base.h"
#include "battle/structures/ui_button.h"
#include "data/file_io.h"
#include "real_battle.h"
#include "render/geometry.h"

namespace {

// One row of the test tables. The ship number serves both sides: it goes into the save and into
// the settings of the opponent's base.
struct Battle {
  const char* name;
  int mode, teams, ship;
};

std::ostream& operator<<(std::ostream& out, const Battle& battle) { return out << battle.name; }

// Starts a battle from the row's settings and moves it only through Step, which counts breaches of
// the rules of movement. Charge, Tap and FireGuns step through it as well, so their frames are
// watched too.
class FortOrdersTest : public testing::TestWithParam<Battle> {
 protected:
  FortOrdersTest() {
    CXFileIOBattleShip& ships = *GetSave<CXFileIOBattleShip>();
    ships.m_iShipIndex = GetParam().ship;
    ships.m_XShipLevelIO[GetParam().ship].bBuy = 1;
    StoreSave<CXFileIOBattleShip>();
    CXGameUIParams& params = Params();
    params.m_iGameMode = GetParam().mode;
    params.m_iBattleTeamMode = GetParam().teams;
    params.m_iCurrentStage = 10;
    params.m_XGameVSBase[1][0].iShipIndex = GetParam().ship;
    // The battle member was built before this body ran, so it has to start again after the save
    // and the settings are in place.
    battle.Restart();
  }

  // Runs a frame. No fort may leap or turn round in it.
  void Step() {
    battle.KeepBases();
    float before[2];
    for (const int side : {0, 1}) before[side] = GetSideBase(side)->m_vTransform.x;
    battle.game.steps(1);
    for (const int side : {0, 1}) {
      const CXBox& fort = *GetSideBase(side);
      // A fort may move by its speed in one frame, with 0.001 left for rounding. Breaches are
      // added up and judged at the end of a test, not in each frame.
      leaps += std::fabs(fort.m_vTransform.x - before[side]) > fort.m_fMoveSpeed + 0.001f;
      // Side 0 is drawn with flip 0 and side 1 with flip 1, so the side number is also the
      // expected direction.
      turns += fort.m_XRenderDESC.m_iFlip != side;
    }
  }
  void Step(int frames) {
    for (; frames > 0; --frames) Step();
  }

  // Gives null if the side has no live button of this kind. FireGuns skips such a gun, but Charge
  // and Tap need the button to be there.
  CXUIButton* FindButton(int side, int kind) {
    for (CXObj* object : battle.manager().m_listType[kGroupButton]) {
      auto* button = dynamic_cast<CXUIButton*>(object);
      if (button != nullptr && !button->IsDeactive() && button->m_iGroupBase == side &&
          button->m_iButtonKind == kind)
        return button;
    }
    return nullptr;
  }

  // Orders wait until both guns were fired.
  void FireGuns(int side) {
    for (const int kind : {kButtonWeapon1, kButtonWeapon2}) {
      CXUIButton* gun = FindButton(side, kind);
      if (gun == nullptr) continue;
      // Filled anew for each gun, so that the first can't use up what the second needs.
      battle.scene().m_XBattleGAS[side].fGAS = 1e5f;
      gun->m_XCoolTimeAttack.fCharge = gun->m_XCoolTimeAttack.fMax;
      gun->Press();
    }
    Step(300);
  }

  // As if its button had been charging for long: what the rules forbid begins anew.
  void Charge(int side, int kind) {
    XCoolTimeAttack& charge = FindButton(side, kind)->m_XCoolTimeAttack;
    // Leaves a gap of at most 3 for the game's own frames to close, and never takes charge away:
    // with a maximum of 300, 40 becomes 297 but 299 stays.
    charge.fCharge = std::max(charge.fCharge, charge.fMax - 3);
    Step(5);
  }

  void Tap(int kind) {
    const PVRTVec3 at = FindButton(0, kind)->m_vTransform;
    GetCamera()->SetTarget(GetSideBase(0));
    Step(60);
    // The camera gets 60 frames to reach the fort, and its offset is read only after them; an
    // earlier one could put the tap in the wrong place.
    const PVRTVec3 seen = at - GetCamera()->m_vWorld;
    platform::tap(CXGeometry::PROJ_X(seen.x, at.z), CXGeometry::PROJ_Y(seen.y, at.z));
    Step(3);
  }

  RealBattle battle;
  int leaps = 0, turns = 0;
};

// Only other players have forts that fly.
class OpponentsFortTest : public FortOrdersTest {};

const auto kMatches =
    testing::Values(Battle{"VS1", MODE_VS, 1, 1}, Battle{"VS2", MODE_VS, 1, 2},
                    Battle{"combat1", MODE_COMBAT, 1, 1}, Battle{"combat2", MODE_COMBAT, 1, 2});
const auto kStages =
    testing::Values(Battle{"zombies1", MODE_ZOMBIES, 0, 1}, Battle{"zombies2", MODE_ZOMBIES, 0, 2},
                    Battle{"stage1", MODE_STAGE, 0, 1}, Battle{"stage2", MODE_STAGE, 0, 2},
                    Battle{"wave2", MODE_WAVE, 0, 2});

// Becomes the last part of the test's name, where gtest accepts only letters, digits and
// underscores and wants no name twice within a suite.
std::string NameOf(const testing::TestParamInfo<Battle>& info) { return info.param.name; }

}  // namespace

TEST_P(FortOrdersTest, TheOwnFortGoesAheadAndComesBack) {
  const CXBox& fort = *GetSideBase(0);
  const float home = fort.m_vTransform.x;
  FireGuns(0);
  // The second trip shows that both orders can be given again after a return.
  for (int trip = 0; trip < 2; ++trip) {
    // Both ends are reckoned from the first place, not from where the last flight stopped, so a
    // small miss can't be carried along unseen.
    for (const auto& [kind, end] : {std::pair{kButtonAdvance, home + fort.m_fAdvanceRange},
                                    std::pair{kButtonRetreat, home}}) {
      Charge(0, kind);
      Tap(kind);
      ASSERT_NE(fort.m_vDelta.x, 0) << "no order was given: " << trip << ", " << kind;
      // The fort's delta is zero when it rests, so the loop ends on arrival. The limit of 1500
      // frames turns a flight without end into a failure below.
      for (int i = 0; i < 1500 && fort.m_vDelta.x != 0; ++i) Step();
      ASSERT_EQ(fort.m_vTransform.x, end) << trip;
    }
  }
  EXPECT_EQ(leaps, 0);
  EXPECT_EQ(turns, 0);
}

// They don't turn back: he would strike the fort for ever.
TEST_P(FortOrdersTest, HeroesComeOutBehindAFoeWhomTheFortHasPassed) {
  const CXBox& fort = *GetSideBase(0);
  const float home = fort.m_vTransform.x;
  FireGuns(0);
  Charge(0, kButtonAdvance);
  Tap(kButtonAdvance);
  for (int i = 0; i < 1500 && fort.m_vDelta.x != 0; ++i) Step();
  // The foe stands 100 beyond the fort's old place. The hero must appear between the two, so from
  // home up to the foe.
  const CXPlayer* foe = battle.Put(106, 1, home + 100);
  battle.scene().m_XBattleGAS[0].fGAS = battle.scene().m_XBattleGAS[0].fGASMax = 5000;
  for (const auto& card : battle.scene().m_vecPlayerButtons) {
    if (card->m_iButtonKind != CXGameUIBattleCreateButton::kPlayerUnit) continue;
    card->m_XCoolTime.fCharge = card->m_XCoolTime.fMax;
    platform::tap(card->m_vPos.x, card->m_vPos.y);
    break;
  }
  Step(3);
  // The next line reads the first of the row, so exactly one hero may have come out.
  ASSERT_EQ(battle.manager().GetRow(kGroupPlayer).size(), 1u);
  const float x = battle.manager().GetRow(kGroupPlayer)[0]->m_vTransform.x;
  EXPECT_LT(x, foe->m_vTransform.x);
  EXPECT_GE(x, home);
}

// Opponents give their orders themselves.
TEST_P(OpponentsFortTest, AnFortGoesAheadAndComesBack) {
  const CXBox& fort = *GetSideBase(1);
  const float home = fort.m_vTransform.x;
  FireGuns(1);
  for (int trip = 0; trip < 2; ++trip) {
    for (const auto& [kind, end] : {std::pair{kButtonAdvance, home - fort.m_fAdvanceRange},
                                    std::pair{kButtonRetreat, home}}) {
      // Nothing is tapped for this side. Each Charge runs 5 frames, so the opponent has up to 5000
      // frames to give the order.
      for (int i = 0; i < 1000 && fort.m_vDelta.x == 0; ++i) Charge(1, kind);
      ASSERT_NE(fort.m_vDelta.x, 0) << "no order was given: " << trip << ", " << kind;
      for (int i = 0; i < 1500 && fort.m_vDelta.x != 0; ++i) Step();
      ASSERT_EQ(fort.m_vTransform.x, end) << trip;
    }
  }
  EXPECT_EQ(leaps, 0);
  EXPECT_EQ(turns, 0);
}

INSTANTIATE_TEST_SUITE_P(Matches, FortOrdersTest, kMatches, NameOf);
INSTANTIATE_TEST_SUITE_P(Stages, FortOrdersTest, kStages, NameOf);
INSTANTIATE_TEST_SUITE_P(Matches, OpponentsFortTest, kMatches, NameOf);
