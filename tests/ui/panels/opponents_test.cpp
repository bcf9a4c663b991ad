#include <limits>

#include "platform/clock.h"
#include "support/panels.h"
#include "ui/panels/pvsp.h"

namespace {

using DrawnOpponentsTest = PanelTest;

// --- Companions ---

constexpr PVRTVec3 kState = g_xNPCButton01.m_vPos, kAd = g_xNPCButton02.m_vPos;

template <class Panel>
PVRTVec2 GetButton(const Panel& panel, int row, const PVRTVec3& button) {
  const PVRTVec3 at = panel.GetShownPos(**std::next(panel.m_listItem[0].begin(), row)) + button;
  return {at.x, at.y};
}

template <class Panel>
std::vector<int> GetStates(const Panel& panel) {
  std::vector<int> states;
  for (const auto& row : panel.m_listItem[0]) states.push_back(row->m_iNPCState);
  return states;
}

class CompanionsTest : public PanelTest {
 protected:
  CompanionsTest() {
    AddSheet(896, 10);
    for (int i = 0; i < 4; ++i) {
      records[i].iRestTime = 0;  // new players' heroes rest for an hour
      hero(i).bBuy = 1;
      hero(i).fLV = static_cast<float>(i);
    }
    saved().m_iLeadHero = 1;
  }
  static void Wait(CXGameUINPCManager& panel) {
    for (int i = 0; i < 20; ++i) Step(panel);
  }
  XNPCLevelIO* records = saved().m_XNPCList[0].XNPC;
};

TEST_F(CompanionsTest, OneHeroFightsAlongButNeverTheLeader) {
  records[1].XLevel.bBuy = 1;
  CXGameUINPCManager panel;
  EXPECT_EQ(records[1].XLevel.bBuy, 0);
  ASSERT_EQ(panel.m_listItem[0].size(), 3u);
  EXPECT_EQ(panel.m_listItem[0].front()->m_iHeroID, 3);  // the strongest first
  TapOn(panel, GetButton(panel, 0, kState));
  EXPECT_EQ(GetStates(panel), (std::vector{0, 0, 0})) << "the panel has only just opened";
  Wait(panel);
  TapOn(panel, GetButton(panel, 0, kState));
  EXPECT_EQ(GetStates(panel), (std::vector{1, 0, 0}));
  TapOn(panel, GetButton(panel, 1, kState));
  EXPECT_EQ(GetStates(panel), (std::vector{0, 1, 0}));
  EXPECT_EQ(records[2].XLevel.bBuy, 1);
  EXPECT_EQ(records[3].XLevel.bBuy, 0);
  TapOn(panel, GetButton(panel, 1, kState));
  EXPECT_EQ(GetStates(panel), (std::vector{0, 0, 0}));
}

TEST_F(CompanionsTest, AHeroRestsForAnHourOrAVideo) {
  const int now = static_cast<int>(platform::now());
  records[3].iRestTime = records[2].iRestTime = now - 60;
  records[2].iAdTime = now - 60;  // a video ended his last rest
  CXGameUINPCManager panel;
  Wait(panel);
  EXPECT_EQ(GetStates(panel), (std::vector{2, 2, 0}));
  TapOn(panel, GetButton(panel, 0, kState));  // he can only be bought, and nobody asks here
  EXPECT_EQ(GetStates(panel), (std::vector{2, 2, 0}));
  TapOn(panel, GetButton(panel, 0, kAd));
  TapOn(panel, GetButton(panel, 1, kAd));
  EXPECT_EQ(GetStates(panel), (std::vector{0, 2, 0}));
  EXPECT_GE(records[3].iAdTime, now);
  platform::addSeconds(3600);
  Step(panel);
  EXPECT_EQ(GetStates(panel), (std::vector{0, 0, 0}));
}

// --- Drawn opponents ---

TEST_F(DrawnOpponentsTest, TenAreDrawnEveryHalfHour) {
  CXGameUIPVSPManager panel;
  XNPCListIO* lists = saved().m_XPVSPList;
  ASSERT_EQ(panel.m_listItem[0].size(), 10u);
  Step(panel);
  const int rolled = lists[0].iTime;
  EXPECT_NE(rolled, 0);
  int teams[3] = {};
  for (int roll = 0; roll < 30; ++roll) {
    for (auto& list : {&lists[1], &lists[2]})
      for (XNPCLevelIO& member : list->XNPC) member.XLevel.iLast = 0;
    platform::addSeconds(1800);
    Step(panel);
    for (int i = 0; i < 10; ++i) {
      const XNPCLevelIO& opponent = lists[0].XNPC[i];
      const int members = lists[1].XNPC[i].XLevel.iLast + lists[2].XNPC[i].XLevel.iLast;
      ++teams[members];
      EXPECT_NE(opponent.iGold == 0, opponent.iGems == 0);
      if (opponent.iGold != 0) {
        EXPECT_GE(opponent.iGold, 3700 * (1 + members));
        EXPECT_LE(opponent.iGold, 12000 * (1 + members));
      } else {
        EXPECT_GE(opponent.iGems, 19 * (1 + members));
        EXPECT_LE(opponent.iGems, 65 * (1 + members));
      }
    }
  }
  EXPECT_GT(lists[0].iTime, rolled);
  EXPECT_GT(teams[2], teams[0]);
  EXPECT_GT(teams[0], 0);
  EXPECT_GT(teams[1], 0);
  const XNPCLevelIO first = lists[0].XNPC[0];
  platform::addSeconds(1000);
  Step(panel);
  EXPECT_EQ(lists[0].XNPC[0].iGold, first.iGold);
}

TEST_F(DrawnOpponentsTest, OneIsEnabledWithItsCompanions) {
  CXGameUIPVSPManager panel;
  Step(panel);
  constexpr PVRTVec3 kButton{500, 51, 0};
  const auto record = [&](int row) {
    return (*std::next(panel.m_listItem[0].begin(), row))->m_iRecord;
  };
  XNPCListIO* lists = saved().m_XPVSPList;
  lists[1].XNPC[record(0)].XLevel.iLast = 1;
  lists[2].XNPC[record(0)].XLevel.iLast = 0;
  TapOn(panel, GetButton(panel, 0, kButton));
  EXPECT_EQ(lists[0].XNPC[record(0)].XLevel.bBuy, 1);
  EXPECT_EQ(lists[1].XNPC[record(0)].XLevel.bBuy, 1);
  EXPECT_EQ(lists[2].XNPC[record(0)].XLevel.bBuy, 0);
  TapOn(panel, GetButton(panel, 2, kButton));
  EXPECT_EQ(lists[0].XNPC[record(0)].XLevel.bBuy, 0);
  EXPECT_EQ(lists[0].XNPC[record(2)].XLevel.bBuy, 1);
  TapOn(panel, GetButton(panel, 5, kButton));  // below the list
  EXPECT_EQ(lists[0].XNPC[record(2)].XLevel.bBuy, 1);
}

// Saves may hold anything.
TEST_F(DrawnOpponentsTest, NumbersOutsideTheirTablesDoNoHarm) {
  AddSheet(896, 10);
  AddSheet(899, 10);
  for (const int id : {-1, 53, std::numeric_limits<int>::max(), std::numeric_limits<int>::min()}) {
    saved().m_iLeadHero = id;
    saved().m_XPVSPList[0].iTime = static_cast<int>(platform::now());
    for (XNPCListIO& list : saved().m_XPVSPList)
      for (XNPCLevelIO& record : list.XNPC) {
        record.iHeroID = record.iRestTime = record.XLevel.iLast = id;
        record.XLevel.fGrade = record.XLevel.fLV = std::numeric_limits<float>::infinity();
      }
    hero(2).bBuy = 1;
    hero(2).fLV = std::numeric_limits<float>::quiet_NaN();
    CXGameUIPVSPManager opponents;
    Step(opponents);
    CXGameUINPCManager companions;
    for (int i = 0; i < 3; ++i) Step(companions);
    CXGameUINPCManager::SetComputer();
  }
}

// --- The computer's opponent ---

TEST_F(DrawnOpponentsTest, TheComputerIsAboutAsStrongAsTheBestHero) {
  const XNPCLevelIO& computer = saved().m_XNPCList[1].XNPC[0];
  const struct {
    float lead, other, best;
  } cases[] = {{12.7f, 3, 12.7f}, {12.7f, 20.9f, 20}, {20.9f, 0, 20.9f}, {2, 0, 2}};
  for (const auto& c : cases) {
    hero(0).fLV = c.lead;
    hero(7).fLV = c.other;
    hero(7).bBuy = 1;
    for (int i = 0; i < 50; ++i) {
      CXGameUINPCManager::SetComputer();
      EXPECT_GE(computer.XLevel.fLV, std::max(c.best - 3.001f, 0.0f));
      EXPECT_LE(computer.XLevel.fLV, c.best + 3.001f);
      EXPECT_LT(static_cast<unsigned>(computer.iHeroID), 53u);
      EXPECT_LT(computer.XLevel.XParts[3].fValue, 10);
    }
  }
}

}  // namespace
