#include <gmock/gmock.h>

#include <set>

#include "app/mouse.h"
#include "platform/clock.h"
#include "support/battle_hub.h"
#include "support/hub_test.h"
#include "ui/widgets/popup.h"

using testing::ElementsAre;

// What the server's modes bring on each day of the week.
TEST(SalesTest, FollowTheDaysOfTheWeek) {
  constexpr const char* kSundayToSaturday[] = {"-------", "xxxxxxx", "-xxxxx-", "x-----x",
                                               "-------"};
  constexpr const char* kCash[] = {"xxxxxxx", "x----xx", "xxxxxxx", "xxxxxxx", "xxxxxxx"};
  BattleHub hub;
  CXGameUIParams& params = *hub.params;
  for (int days = 0; days < 7; ++days, platform::addSeconds(86400)) {
    const int weekday = (days + 1) % 7;  // the clock starts on a Monday
    for (int mode = 0; mode < 5; ++mode) {
      SCOPED_TRACE(testing::Message() << "day " << weekday << ", mode " << mode);
      const int onSale = kSundayToSaturday[mode][weekday] == 'x';
      for (const int sale : {PARAM_PREMIUM_SALE, PARAM_HEROES_PACK, PARAM_CASH_EVENT})
        params.m_iGameParams[sale] = mode;
      params.m_iPremiumPack = params.m_iPremiumPackPopUp = 0;
      params.m_iEventCash = 1;
      hub.shop->SetShopEventPremiumPack();
      hub.shop->SetShopEventHeroesPack();
      hub.shop->SetEventCashEnable();
      EXPECT_EQ(params.m_iPremiumPack, onSale);
      EXPECT_EQ(params.m_iPremiumPackPopUp, onSale) << "a new player hears of it later";
      EXPECT_EQ(params.m_iGameParams[PARAM_HEROES_PACK], onSale * mode);
      EXPECT_EQ(params.m_iEventCash, kCash[mode][weekday] == 'x');
    }
  }
}

TEST(OfferedPackTest, IsOneThatThePlayerLacks) {
  BattleHub hub;
  const auto offered = [&] {
    std::set<int> products;
    for (int i = 0; i < 200; ++i) {
      hub.shop->SetShowEventPackBasic();
      products.insert(hub.shop->m_iEventPackID + 12);
    }
    return products;
  };
  EXPECT_THAT(offered(), ElementsAre(17, 36, 37));
  EXPECT_EQ(hub.shop->m_iGamePackPage, hub.shop->m_iEventPackIndex / 4);

  for (const int hero : {36, 45})
    GetSave<CXFileIOGameExt>()->m_XPlayerLevelIO[kLevelHeroes][hero].bBuy = 1;
  GetSave<CXFileIOOptionsExt>()->m_iAllHeroesPackCount = 1;
  GetSave<CXFileIOGameParamsUint64>()->m_uPackDaily[3] = 1;
  hub.params->m_iCurrentStage = 9;
  EXPECT_THAT(offered(), ElementsAre(13));
  GetSave<CXFileIOBattleShip>()->m_XShipLevelIO[2].bBuy = 1;
  EXPECT_THAT(offered(), ElementsAre(25));
}

namespace {

class EventPageTest : public HubTest {
 protected:
  EventPageTest() : HubTest(PracticeStore()) {}

  // Between two frames, so that only this page hears the finger.
  void TapPage(float x, float y) {
    const PVRTVec2 at{x, 640 - y};  // from the bottom left
    for (const int state : {ID_TOUCH_BEGAN, ID_TOUCH_ENDED}) {
      GetMouse()->Set(state, at, at);
      shop().OnMoveEventPack();
      GetMouse()->Release();
    }
    shop().OnDrawEventPack();
  }

  static CXGameUIShop& shop() { return *GetBattleUI()->m_pGameUIShop; }
};

}  // namespace

TEST_F(EventPageTest, SellsThePackThatItShowsAndTurnsToTheNext) {
  constexpr int kLeonasPack = 24;
  ASSERT_NO_FATAL_FAILURE(EnterHub(20));
  shop().ShowGamePack(kLeonasPack);
  game.steps(20);
  for (int frame = 0; frame < 10; ++frame) shop().OnMoveEventPack();
  const int index = shop().m_iEventPackIndex;
  TapPage(1025, 335);
  EXPECT_EQ(shop().m_iEventPackIndex, index + 1);
  TapPage(110, 335);
  EXPECT_EQ(shop().m_iEventPackIndex, index);
  EXPECT_EQ(shop().m_iEventPackID + 12, kLeonasPack);
  const float gems = GetSave<CXFileIOGame>()->m_fGems;
  TapPage(568, 564);
  game.steps(5);
  EXPECT_EQ(GetSave<CXFileIOGame>()->m_fGems, gems + 3000);
}

// The server may answer while the hub fades out.
TEST_F(EventPageTest, ASalesWindowWaitsForTheNextHub) {
  ASSERT_NO_FATAL_FAILURE(EnterHub(12));
  GetSave<CXFileIOOptionsExt>()->m_iLobbyProgress = 5;
  Params().m_iGameParams[PARAM_PREMIUM_SALE] = 1;
  GetView()->SetNextViewID(3);
  shop().SetShopEventPremiumPack();
  game.steps(1);
  ASSERT_TRUE(game.loadView());
  game.steps(3);
  EXPECT_NE(scene().m_iGameEventPremiumPack, 0);
}
