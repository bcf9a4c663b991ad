// Several fingers at once, through whole frames.

#include "support/hub_test.h"
#include "support/steered_unit.h"
#include "ui/battle/joystick_layout.h"
#include "ui/shop/shop.h"
#include "ui/widgets/popup.h"

namespace {

constexpr int kFirst = 0, kSecond = 1;

class BattleFingersTest : public SteeredUnitTest {
 protected:
  BattleFingersTest() { FillStore(); }

  static CXGameUIBattleCreateButton& Card() {
    return *GetGameUIScene()->m_vecDeckButtons[0].front();
  }

  // Enough for several units of the first card, which is charged.
  static void FillStore() {
    XBattleGAS& gas = GetGameUIScene()->m_XBattleGAS[0];
    gas.fGASMax = gas.fGAS = 100000;
    Card().m_XCoolTime.fCharge = Card().m_XCoolTime.fMax;
  }

  static std::size_t CountUnits() { return GetObjManager()->m_vecUnits[0].size(); }
  bool IsStriking() { return stick().m_pXButtonControl[1].m_iPress != 0; }

  void TapCard(int finger) {
    const PVRTVec3 at = Card().m_vPos;
    platform::press(at.x, at.y, finger);
    game.steps(4);
    platform::release(at.x, at.y, finger);
    game.steps(4);
  }

  const PVRTVec2 attack{kJoyAttacks[0].vPos.x, kJoyAttacks[0].vPos.y};
};

class HubFingersTest : public HubTest {
 protected:
  static int tab() { return GetBattleUI()->m_pGameUIShop->m_iShopTab; }
};

}  // namespace

TEST_F(BattleFingersTest, WhoLetsGoOfTheStickStrikesOn) {
  platform::press(170, 390, kFirst);
  platform::press(attack.x, attack.y, kSecond);
  game.steps(5);
  ASSERT_TRUE(points(1));
  ASSERT_TRUE(IsStriking());
  platform::drag(180, 390, kFirst);
  platform::release(190, 390, kFirst);
  game.steps(5);
  EXPECT_FALSE(points(1));
  EXPECT_TRUE(IsStriking());
  platform::release(attack.x, attack.y, kSecond);
  game.steps(2);
  EXPECT_FALSE(IsStriking());
}

// The card is held while the stick is pressed, moved or let go.
TEST_F(BattleFingersTest, ACardMakesItsUnitWhateverTheOtherThumbDoes) {
  const PVRTVec3 card = Card().m_vPos;
  struct Case {
    const char* thumb;
    void (*act)(float x, float y, int finger);
    float x;
  };
  platform::press(170, 390, kFirst);
  game.steps(3);
  for (const Case& c : {Case{"moves", platform::drag, 100}, Case{"lets go", platform::release, 100},
                        Case{"comes down", platform::press, 170}}) {
    SCOPED_TRACE(c.thumb);
    FillStore();
    const std::size_t before = CountUnits();
    platform::press(card.x, card.y, kSecond);
    game.steps(2);
    c.act(c.x, 390, kFirst);
    game.steps(2);
    platform::release(card.x, card.y, kSecond);
    game.steps(20);
    EXPECT_EQ(CountUnits(), before + 1);
  }
}

// Otherwise the next tap anywhere would complete it.
TEST_F(BattleFingersTest, APressThatEndsUnseenMakesNoUnit) {
  const PVRTVec3 card = Card().m_vPos;
  struct Case {
    const char* above;
    void (*open)();
    void (*close)();
  };
  for (const Case& c :
       {Case{"pause", [] { GetGameUIScene()->SetUIPause(); },
             [] { GetGameUIScene()->ResetUIPause(); }},
        Case{"notice", [] { GetBattleUI()->AddNotice("Hello", 0); },
             [] { GetBattleUI()->m_vecPopUp.clear(); }},
        Case{"call", platform::toBackground, [] { GetGameUIScene()->ResetUIPause(); }}}) {
    SCOPED_TRACE(c.above);
    FillStore();
    const std::size_t before = CountUnits();
    platform::press(card.x, card.y, kFirst);
    game.steps(2);
    c.open();
    platform::release(card.x, card.y, kFirst);
    game.steps(3);
    platform::toForeground();
    game.steps(3);
    c.close();
    game.steps(10);
    platform::tap(card.x, card.y - 80);  // beside it
    game.steps(20);
    EXPECT_EQ(CountUnits(), before);
    TapCard(kFirst);
    game.steps(20);
    EXPECT_EQ(CountUnits(), before + 1);
  }
}

// A second finger rests somewhere and is lifted while the first one taps.
TEST_F(HubFingersTest, LobbyAndShopHearEachFinger) {
  ASSERT_NO_FATAL_FAILURE(EnterHub(20));
  struct Case {
    const char* name;
    PVRTVec2 at;
    bool (*done)();
  };
  const auto button = [](int id) { return PVRTVec2{Find(id)->m_vPos.x, Find(id)->m_vPos.y}; };
  for (const Case& c :
       {Case{"heroes", button(kHeroesButton), [] { return scene().m_iMenuHero != 0; }},
        Case{"settings", button(kSettingsButton), [] { return scene().m_iGameSettings != 0; }},
        Case{"shop", button(kEventShopButton), [] { return tab() == CXGameUIShop::kGamePacks; }},
        Case{"shop's tab", {710, 110}, [] { return tab() == CXGameUIShop::kGold; }}}) {
    SCOPED_TRACE(c.name);
    if (tab() == CXGameUIShop::kClosed) CloseNotices();
    platform::press(500, 200, kSecond);
    game.steps(2);
    platform::press(c.at.x, c.at.y, kFirst);
    game.steps(2);
    platform::release(500, 200, kSecond);
    game.steps(2);
    platform::release(c.at.x, c.at.y, kFirst);
    game.steps(40);
    EXPECT_TRUE(c.done());
  }
}
