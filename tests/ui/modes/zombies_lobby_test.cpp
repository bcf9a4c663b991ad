#include "support/hub_test.h"
#include "ui/shop/shop.h"

namespace {

constexpr PVRTVec2 kHire{568, 458}, kDrawAnew{810, 377}, kStart{568, 540}, kFamilyDown{205, 400},
    kFamilyUp{335, 400}, kLeft{230, 210}, kRight{906, 210}, kClose{965, 72};

class ZombiesLobbyTest : public HubTest {
 protected:
  void SetUp() override {
    HubTest::SetUp();
    if (IsSkipped()) return;
    EnterHub(60);
    Open();
  }

  void Open() {
    scene().m_iUIBattleZombiesMode = 1;
    game.steps(2);
  }

  void Press(const PVRTVec2& pos) {
    platform::tap(pos.x, pos.y);
    game.steps(4);
  }

  static CXFileIOOptionsExt& options() { return *GetSave<CXFileIOOptionsExt>(); }
  static float& gems() { return GetSave<CXFileIOGame>()->m_fGems; }
};

TEST_F(ZombiesLobbyTest, ASquadIsChosenHiredAndPaidOnce) {
  const int first = Params().m_iVSValue02;
  EXPECT_GE(first, 10);
  Press(kDrawAnew);  // nobody is hired yet
  Press(kHire);
  EXPECT_EQ(options().m_iZombiesAlly, 1);
  EXPECT_EQ(Params().m_iVSValue02, first);
  Press(kFamilyDown);
  EXPECT_EQ(options().m_iZombiesAllyFamily, 3);
  Press(kFamilyUp);
  Press(kFamilyUp);
  EXPECT_EQ(options().m_iZombiesAllyFamily, 1);
  EXPECT_EQ(Params().m_XGameVSPlayer[2][0].iType, 1);
  const int price = Params().m_iVSValue02;
  ASSERT_GE(price, 10);

  gems() = static_cast<float>(price - 1);
  Press(kStart);
  EXPECT_EQ(GetBattleUI()->m_pGameUIShop->m_iShopTab, CXGameUIShop::kGems);
  EXPECT_NE(scene().m_iUIBattleZombiesMode, 0);
  EXPECT_EQ(gems(), static_cast<float>(price - 1));
  platform::back();
  game.steps(4);

  gems() = static_cast<float>(price + 5);
  Press(kStart);
  EXPECT_EQ(scene().m_iUIBattleZombiesMode, 0);
  EXPECT_EQ(Params().m_iZombiesStart, 1);
  EXPECT_EQ(gems(), 5);
}

TEST_F(ZombiesLobbyTest, WithoutASquadTheStartIsFree) {
  gems() = 7;
  Press(kLeft);
  EXPECT_EQ(scene().m_iZombiesSelect, 2);
  Press(kRight);
  EXPECT_EQ(scene().m_iZombiesSelect, 0);
  Press(kStart);
  EXPECT_EQ(Params().m_iZombiesStart, 1);
  EXPECT_EQ(gems(), 7);
}

TEST_F(ZombiesLobbyTest, ClosesByItsCrossAndByTheBackKey) {
  Press(kClose);
  EXPECT_EQ(scene().m_iUIBattleZombiesMode, 0);
  Open();
  platform::back();
  game.steps(4);
  EXPECT_EQ(scene().m_iUIBattleZombiesMode, 0);
  EXPECT_EQ(Params().m_iZombiesStart, 0);
  EXPECT_EQ(Params().m_iVSValue02, 0) << "the hub would show the squad's price as a match's prize";
}

}  // namespace
