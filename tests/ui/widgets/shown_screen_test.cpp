#include "ui/widgets/shown_screen.h"

#include "support/hub_test.h"
#include "support/rewards.h"
#include "ui/lobby/elements/item_offer.h"
#include "ui/lobby/upgrade_screen.h"
#include "ui/shop/shop.h"
#include "ui/widgets/popup.h"

namespace {

constexpr int kPaces[] = {9, 15, 24};  // frames from tap to tap
constexpr int kSeen = 30;              // frames after which the player has noticed something new

// A player with a little money, and a store in which every purchase succeeds at once.
class ShownScreenTest : public HubTest {
 protected:
  ShownScreenTest() : HubTest(PracticeStore()) {}

  static CXGameUIShop& shop() { return *GetBattleUI()->m_pGameUIShop; }
  static CXFileIOGame& saved() { return *GetSave<CXFileIOGame>(); }

  static float GetMoney() { return saved().m_fGold + saved().m_fGems; }

  void SetMoney(float gold, float gems, float stones) {
    saved().m_fGold = gold;
    saved().m_fGems = gems;
    GetSave<CXFileIOGameEquip>()->m_fBlackStone = stones;
    StoreSave<CXFileIOGame>();
    StoreSave<CXFileIOGameEquip>();
  }

  // A screen that sells levels.
  struct Screen {
    const char* name;
    int iButton;                 // of the hub
    std::vector<PVRTVec2> vWay;  // from there
    PVRTVec2 vUpgrade;
  };
  const std::vector<Screen> kScreens{
      {"heroes", kHeroesButton, {}, {700, 462}},
      {"suits", kSuitsButton, {}, {673, 575}},
      {"tools", kToolsButton, {{122, 200}}, {880, 560}},
      {"factory", kFactoryButton, {{122, 200}}, {964, 560}},
      {"fort", kBattleShipButton, {{70, 168}}, {700, 540}},
      {"weapons", kBattleShipButton, {{70, 168}, {1010, 188}}, {568, 470}},
  };

  // With an item of his own chosen, whose levels are all to come
  void Open(const Screen& screen) {
    ASSERT_NO_FATAL_FAILURE(EnterHub(30));
    GetSave<CXFileIOOptionsExt>()->m_iCostumeIntro = 1;  // nobody guides him there
    Tap(screen.iButton);
    game.steps(30);
    for (const PVRTVec2& at : screen.vWay) TapOnce(at, 30);
    XItemProgress item = FindItem(scene().m_iMiniShopSelectID, 0);
    item.Own();
    item.SetLevel(0);
  }

  // One tap and the time up to the next.
  void TapOnce(const PVRTVec2& at, int pace) {
    constexpr int kTouch = 4;
    platform::press(at.x, at.y);
    game.steps(kTouch);
    platform::release(at.x, at.y);
    game.steps(pace - kTouch);
  }
};

}  // namespace

// The refused press opens the shop, with a card under the finger.
TEST_F(ShownScreenTest, WhoTapsUntilTheMoneyIsGoneOrdersNothing) {
  for (const Screen& screen : kScreens)
    for (const int pace : kPaces) {
      SCOPED_TRACE(testing::Message() << screen.name << " every " << pace << " frames");
      ASSERT_NO_FATAL_FAILURE(Open(screen));
      SetMoney(300000, 300, 1000000);
      int levels = 0;
      for (float left = 0; shop().m_iShopTab == CXGameUIShop::kClosed; ++levels) {
        ASSERT_NE(GetMoney(), left) << "each tap counts";
        left = GetMoney();
        TapOnce(screen.vUpgrade, pace);
      }
      EXPECT_GT(levels, 2);
      const float left = GetMoney();
      for (int frames = pace; frames < kSeen; frames += pace) TapOnce(screen.vUpgrade, pace);
      game.steps(20);
      EXPECT_EQ(GetMoney(), left);
      TapOnce({23, 43}, 6);
      EXPECT_EQ(shop().m_iShopTab, CXGameUIShop::kClosed);
    }
}

// The next one costs gems, or real money when those are sold out, too.
TEST_F(ShownScreenTest, WhoTapsUntilTheLastLevelForGoldBuysNoOther) {
  constexpr int kPace = 24, kTapsOn = 120;  // frames
  for (const Screen& screen : kScreens)
    for (const bool forMoney : {false, true}) {
      SCOPED_TRACE(testing::Message() << screen.name << ", for money " << forMoney);
      ASSERT_NO_FATAL_FAILURE(Open(screen));
      SetMoney(90000000, 10000, 90000000);
      XItemProgress item = FindItem(scene().m_iMiniShopSelectID, 0);
      if ((forMoney ? item.GetStoreLevels() : item.pPrice->iExtraLevels) == 0) continue;
      item.SetExtraLevels(forMoney ? item.pPrice->iExtraLevels : 0);
      const int cap = item.GetLevelCap();
      item.SetLevel(cap - 3);
      for (int frames = -2 * kPace; frames < kTapsOn; frames += kPace)
        TapOnce(screen.vUpgrade, kPace);
      EXPECT_EQ(item.GetLevel(), cap - 1);
      EXPECT_EQ(item.GetLevelCap(), cap);
      game.steps(20);
      TapOnce(screen.vUpgrade, 30);
      EXPECT_EQ(item.GetLevelCap(), cap + 1) << "this one is meant so";
      CloseRewards();
      CloseNotices();
    }
}

// What the guide gives to a new player, and a suit that was earned
TEST_F(ShownScreenTest, WhoTapsOnBehindWhatIsFreePaysNothing) {
  constexpr int kTapsOn = 120;  // frames
  for (const Screen& screen : {kScreens[0], kScreens[1]})
    for (const int pace : kPaces) {
      SCOPED_TRACE(testing::Message() << screen.name << " every " << pace << " frames");
      ASSERT_NO_FATAL_FAILURE(Open(screen));
      SetMoney(1000000, 1000, 1000000);
      if (screen.iButton == kHeroesButton) {
        GetSave<CXFileIOOptionsExt>()->m_iUpgradeGuide = 0;
        scene().m_iUpgradeGuideStep = 1;
      } else {
        GetSave<CXFileIOGameEquip>()->m_XGameEquipItems[0][0] = {.iQuest = 1};
      }
      const float money = GetMoney();
      for (int frames = 0; frames < kTapsOn; frames += pace) TapOnce(screen.vUpgrade, pace);
      XItemProgress item = FindItem(scene().m_iMiniShopSelectID, 0);
      EXPECT_TRUE(item.IsOwned());
      EXPECT_EQ(GetMoney(), money);
      game.steps(30);
      TapOnce(screen.vUpgrade, 30);
      EXPECT_LT(GetMoney(), money) << "this one is meant so";
    }
}

// He still sees the hub.
TEST_F(ShownScreenTest, WhoTapsWhileAScreenLoadsBuysNothingOnIt) {
  const std::pair<const Screen&, int CXGameUIScene::*> screens[] = {
      {kScreens[0], &CXGameUIScene::m_iMenuHero}, {kScreens[1], &CXGameUIScene::m_iMenuSuits}};
  for (const auto& [screen, open] : screens) {
    SCOPED_TRACE(screen.name);
    ASSERT_NO_FATAL_FAILURE(Open(screen));
    SetMoney(300000, 300, 1000000);
    platform::back();
    game.steps(40);
    const float money = GetMoney();
    const PVRTVec3 button = Find(screen.iButton)->m_vPos;
    platform::tap(button.x, button.y);
    for (int i = 0; i < 10 && scene().*open < kUnseenFrames; ++i) game.steps(1);
    ASSERT_EQ(scene().*open, kUnseenFrames);
    platform::tap(screen.vUpgrade.x, screen.vUpgrade.y);
    game.steps(40);
    EXPECT_EQ(GetMoney(), money);
    TapOnce(screen.vUpgrade, 30);
    EXPECT_LT(GetMoney(), money) << "now he sees it";
  }
}

TEST_F(ShownScreenTest, ADoubleTapOnANoticeOrdersNothingBelow) {
  constexpr PVRTVec2 kOK{568, 420};
  ASSERT_NO_FATAL_FAILURE(EnterHub(30));
  for (const int pace : kPaces) {
    shop().Set(CXGameUIShop::kGold);
    game.steps(40);
    GetBattleUI()->AddNotice("text", 0);
    game.steps(40);
    const float left = GetMoney();
    TapOnce(kOK, pace);
    EXPECT_TRUE(GetBattleUI()->m_vecPopUp.empty());
    TapOnce(kOK, pace);
    game.steps(40);
    EXPECT_EQ(GetMoney(), left) << pace;
    TapOnce(kOK, 40);
    EXPECT_GT(GetMoney(), left) << "the next one is meant for the pack";
    CloseNotices();
  }
}

// The next one may lie where the first one lay in memory.
TEST_F(ShownScreenTest, ADoubleTapOnANoticeLeavesTheNextOneOpen) {
  constexpr PVRTVec2 kOK{568, 420};
  ASSERT_NO_FATAL_FAILURE(EnterHub(30));
  for (const int pace : kPaces) {
    GetBattleUI()->AddNotice("first", 0);
    game.steps(40);
    TapOnce(kOK, pace);
    ASSERT_TRUE(GetBattleUI()->m_vecPopUp.empty());
    GetBattleUI()->AddNotice("second", 0);
    TapOnce(kOK, kSeen);
    EXPECT_EQ(GetBattleUI()->m_vecPopUp.size(), 1u) << pace;
    TapOnce(kOK, 40);
    EXPECT_TRUE(GetBattleUI()->m_vecPopUp.empty()) << "now it has been read";
  }
}
