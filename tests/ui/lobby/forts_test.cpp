#include <functional>
#include <iterator>
#include <ostream>
#include <vector>

#include "app/systems.h"
#include "battle/objects/obj_manager.h"
#include "battle/objects/render_camera.h"
#include "battle/structures/ui_button.h"
#include "data/pending_purchases.h"
#include "support/whole_battle.h"
#include "ui/widgets/popup.h"

namespace {

int CountOrders() {
  int count = 0;
  for (CXObj* obj : GetObjManager()->m_listType[kGroupButton]) {
    const auto* button = dynamic_cast<const CXUIButton*>(obj);
    count += button != nullptr && button->m_iGroupBase == 0 &&
             (button->m_iButtonKind == kButtonAdvance || button->m_iButtonKind == kButtonRetreat);
  }
  return count;
}

// What stands on the field for the player.
struct Fort {
  int type, model;
  float hp;
  std::vector<float> guns;
  int orders;

  bool operator==(const Fort&) const = default;
};

std::ostream& operator<<(std::ostream& out, const Fort& fort) {
  out << fort.type << '/' << fort.model << ", " << fort.hp << " HP, guns";
  for (const float gun : fort.guns) out << ' ' << gun;
  return out << ", orders: " << fort.orders;
}

Fort GetFort() {
  const CXBox& base = *GetGameUIScene()->m_pXBase[0]->AsBox();
  const auto& guns = base.m_fBaseAttackAP;
  return {base.m_iType,
          base.m_iShipModel,
          base.m_fFullHP,
          {std::begin(guns), std::end(guns)},
          CountOrders()};
}

constexpr int kPlain = 194, kFlying = 195, kLarge = 196, kOther = 197;  // forts by their cards

class FortsTest : public WholeBattleTest {
 protected:
  static constexpr int kStage = 12;  // without a mission

  // The first two are his.
  static void GiveForts(int chosen) {
    CXFileIOBattleShip& ships = *GetSave<CXFileIOBattleShip>();
    for (int ship = 0; ship < 2; ++ship) {
      ships.m_XShipLevelIO[ship].bBuy = 1;
      ships.m_XShipLevelIO[ship].fLV = 9;
      for (const int gun : {0, 1, 5}) ships.m_XShipLevelIO[ship].XParts[gun].fLV = 4;
    }
    ships.m_iShipIndex = chosen - kPlain;
    StoreSave<CXFileIOBattleShip>();
    GetSave<CXFileIOGame>()->m_fGold = 1e8f;
    GetSave<CXFileIOGame>()->m_fGems = 1e5f;
    GetSave<CXFileIOGame>()->m_XFactoryItemIO[kFactoryRevival - kFirstFactoryItem] = {1, 9};
    StoreSave<CXFileIOGame>();
    CXFileIOOptionsExt& options = *GetSave<CXFileIOOptionsExt>();
    options.m_iLobbyProgress = 5;
    options.m_iWeaponSlotHint = 1;
    StoreSave<CXFileIOOptionsExt>();
  }

  void TapAt(float x, float y) {
    platform::tap(x, y);
    game.steps(8);
  }
  void Back() {
    platform::back();
    game.steps(5);
  }

  void Pause() {
    scene().SetUIPause();
    game.steps(5);
    ASSERT_NE(scene().m_bPause, 0);
  }
  void Resume() {
    for (int i = 0; i < 9 && (scene().m_bPause != 0 || IsSomethingOpen()); ++i) Back();
    ASSERT_EQ(scene().m_bPause, 0);
    game.steps(10);
  }

  void Open() {
    TapAt(380, 575);
    ASSERT_NE(scene().m_iMenuBattleShip, 0);
  }
  void TapCard(int fort) {
    for (const auto* card : scene().m_pvShopPlayer[ID_SHOPSELECT_BATTLESHIP])
      if (card->m_iID == fort) platform::tap(card->m_vPos.x, card->m_vPos.y);
    game.steps(8);
    ASSERT_EQ(scene().m_iMiniShopSelectID, fort);
  }
  void Choose(int fort) {
    TapCard(fort);
    TapAt(488, 540);
    ASSERT_EQ(GetSave<CXFileIOBattleShip>()->m_iShipIndex, fort - kPlain);
  }
  void Raise(int fort) {
    TapCard(fort);
    const float& level = GetSave<CXFileIOBattleShip>()->m_XShipLevelIO[fort - kPlain].fLV;
    const float before = level;
    TapAt(700, 540);
    ASSERT_EQ(level, before + 1);
  }
  // The row of the panel: 0 the walls, then the guns
  void RaisePart(int fort, int row) {
    TapCard(fort);
    TapAt(1010, 135 + 53 * static_cast<float>(row));
    ASSERT_NE(scene().m_iMenuWeapons, 0);
    const float gold = GetSave<CXFileIOGame>()->m_fGold;
    TapAt(568, 470);
    ASSERT_LT(GetSave<CXFileIOGame>()->m_fGold, gold);
    Back();
  }

  void EnterHubWith(int fort) {
    EnterHub(kStage);
    GiveForts(fort);
    CXEngine::GetInstPtr()->CreateView(3);
    ASSERT_TRUE(game.loadView());
    game.steps(3);
    CloseNotices();
  }

  // Begins a battle, and the same again with this fort.
  void Fight(int fort, int mode = MODE_STAGE, int stage = kStage) {
    Begin(stage, mode);
    GiveForts(fort);
    scene().SetBattleMissionStage(stage);
    Params().m_iBattleReady = 1;
    CXEngine::GetInstPtr()->CreateView(3);
    ASSERT_TRUE(game.loadView());
    ASSERT_EQ(Params().m_iGameMode, mode);
    game.steps(5);
    CloseNotices();
    for (int i = 0; i < 300 && IsFightOnHold(); ++i) game.steps(1);
    game.steps(30);
  }

  void LoseAndRevive() {
    LoseFort();
    game.steps(100);
    ASSERT_NE(GetLiveBase(0), nullptr);
    CloseNotices();
  }

  // The fort of the battle that begins on the field of the hub
  Fort StartHere() {
    Tap(kBattleButton);
    EXPECT_GT(scene().m_iBattleTick, 1);
    game.steps(60);
    return GetFort();
  }

  // The fort with which a battle would begin now
  Fort GetNext() {
    EXPECT_TRUE(game.startStage(kStage));
    game.steps(10);
    return GetFort();
  }
};

}  // namespace

TEST_F(FortsTest, ABattleOnTheFieldOfTheHubBeginsWithWhatWasPaidThere) {
  const struct {
    const char* what;
    std::function<void()> shop;
  } cases[] = {
      {"another fort is raised",
       [&] {
         Choose(kFlying);
         Raise(kFlying);
         Choose(kPlain);
       }},
      {"the fort is raised while another is chosen",
       [&] {
         Choose(kFlying);
         Raise(kPlain);
         Choose(kPlain);
       }},
      {"a gun is raised", [&] { RaisePart(kPlain, 1); }},
      {"a gun is bought", [&] { RaisePart(kPlain, 3); }},
      {"all of it",
       [&] {
         for (int row = 0; row < 5; ++row) RaisePart(kPlain, row);
         Raise(kPlain);
       }},
  };
  for (const auto& row : cases) {
    SCOPED_TRACE(row.what);
    ASSERT_NO_FATAL_FAILURE(EnterHubWith(kPlain));
    ASSERT_NO_FATAL_FAILURE(Open());
    ASSERT_NO_FATAL_FAILURE(row.shop());
    Back();
    ASSERT_FALSE(GetView()->IsNextView());
    const Fort fort = StartHere();
    EXPECT_EQ(fort, GetNext());
  }
}

TEST_F(FortsTest, WhatIsPaidLateInTheHubFightsInTheNextBattle) {
  const struct {
    const char* what;
    int fort;
    XPurchasePlace place;
    int orders;
  } cases[] = {
      {"another fort", kPlain, {.iElement = kOther}, 0},
      {"a flying fort", kPlain, {.iElement = kLarge}, 2},
      {"its level", kFlying, {.iElement = kFlying}, 2},
      {"the level of another", kPlain, {.iElement = kFlying}, 0},
      {"a gun", kPlain, {.iElement = 207, .iShip = kPlain}, 0},
      {"another's gun", kPlain, {.iElement = 207, .iShip = kFlying}, 0},
      {"the order to advance", kPlain, {.iElement = 211, .iShip = kPlain}, 2},
  };
  for (const auto& row : cases) {
    SCOPED_TRACE(row.what);
    ASSERT_NO_FATAL_FAILURE(EnterHubWith(row.fort));
    constexpr int kProduct = 44;
    Params().OnRequestInApps(kProduct, row.place);
    Params().OnBuyInApps(kProduct);
    game.steps(5);
    ASSERT_TRUE(IsSomethingOpen());
    for (int i = 0; i < 40 && IsSomethingOpen() && !GetView()->IsNextView(); ++i) Back();
    ASSERT_TRUE(game.loadView());
    game.steps(3);
    const Fort fort = StartHere();
    EXPECT_EQ(fort, GetNext());
    EXPECT_EQ(fort.orders, row.orders);
  }
}

TEST_F(FortsTest, ABattleKeepsItsFortWhenAnotherIsBoughtInThePause) {
  for (const int mode : {MODE_STAGE, MODE_SHARK}) {
    SCOPED_TRACE(mode);
    ASSERT_NO_FATAL_FAILURE(Fight(kFlying, mode));
    const Fort fort = GetFort();
    Pause();
    Open();
    TapCard(kOther);
    TapAt(700, 540);
    ASSERT_EQ(GetSave<CXFileIOBattleShip>()->m_iShipIndex, kOther - kPlain);
    Raise(kOther);
    EXPECT_EQ(GetFort(), fort);
    Resume();  // in a march he doesn't begin anew
    game.steps(60);
    EXPECT_EQ(GetFort(), fort);
    ASSERT_NO_FATAL_FAILURE(LoseAndRevive());
    EXPECT_EQ(GetFort(), fort);
  }
}

TEST_F(FortsTest, AFortRaisedInThePauseIsThatOfTheNextBattle) {
  for (const int fort : {kPlain, kFlying}) {
    SCOPED_TRACE(fort);
    ASSERT_NO_FATAL_FAILURE(Fight(fort));
    Pause();
    Open();
    for (int row = 0; row < 3; ++row) RaisePart(fort, row);
    Raise(fort);
    const Fort raised = GetFort();
    EXPECT_EQ(raised, GetNext());
  }
}

TEST_F(FortsTest, AMarchGoesOnInTheSameView) {
  for (const int fort : {kPlain, kFlying}) {
    SCOPED_TRACE(fort);
    ASSERT_NO_FATAL_FAILURE(Fight(fort, MODE_SHARK));
    const auto place = [] { return GetLiveBase(0)->m_vTransform.x - GetCamera()->m_vWorld.x; };
    game.steps(60);
    const float before = place();
    ASSERT_NO_FATAL_FAILURE(LoseAndRevive());
    EXPECT_EQ(place(), before);
  }
}

// They have grown with the minerals that the lost fort had.
TEST_F(FortsTest, TheGunsOfARevivedFortGrowOn) {
  ASSERT_NO_FATAL_FAILURE(Fight(kPlain));
  const float begun = GetFort().guns[0];
  GetLiveBase(0)->m_iBaseUpgradeLV = 5;
  ASSERT_NO_FATAL_FAILURE(LoseAndRevive());
  EXPECT_FLOAT_EQ(GetFort().guns[0], begun * 1.5f);
  Pause();
  Open();
  RaisePart(kPlain, 1);
  const float raised = GetFort().guns[0];
  EXPECT_FLOAT_EQ(raised, GetNext().guns[0] * 1.5f);
}

TEST_F(FortsTest, AFlyingFortGetsNoOrdersByItsUpgradeWhereThereAreNone) {
  const struct {
    int mode, stage, orders;
  } cases[] = {{MODE_STAGE, kStage, 2}, {MODE_STAGE, kMarch, 0}, {MODE_SHARK, kStage, 0}};
  for (const auto& row : cases) {
    SCOPED_TRACE(testing::Message() << row.mode << ", " << row.stage);
    ASSERT_NO_FATAL_FAILURE(Fight(kFlying, row.mode, row.stage));
    EXPECT_EQ(CountOrders(), row.orders);
    Pause();
    Open();
    Raise(kFlying);
    Resume();
    EXPECT_EQ(CountOrders(), row.orders);
  }
}
