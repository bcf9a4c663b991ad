#include <SDL.h>
#include <gtest/gtest.h>

#include "support/hub_test.h"
#include "support/steered_unit.h"
#include "ui/shop/shop.h"

namespace {

void Key(SDL_Scancode code, bool down) {
  SDL_Event event{};
  event.type = down ? SDL_KEYDOWN : SDL_KEYUP;
  event.key.keysym.scancode = code;
  SDL_PushEvent(&event);
}

class ShopKeysTest : public HubTest {
 protected:
  ShopKeysTest() : HubTest(PracticeStore()) {}
};

}  // namespace

// The keys of the battle's controls lie over the cards of the shop.
TEST_F(ShopKeysTest, NoKeyBuysAnything) {
  ASSERT_NO_FATAL_FAILURE(EnterHub(20));
  GetBattleUI()->m_pGameUIShop->Set(CXGameUIShop::kGems);
  game.steps(20);
  const float gems = GetSave<CXFileIOGame>()->m_fGems;
  for (const SDL_Scancode key : {SDL_SCANCODE_SPACE, SDL_SCANCODE_X, SDL_SCANCODE_C}) {
    Key(key, true);
    game.steps(2);
    Key(key, false);
    game.steps(12);
    EXPECT_TRUE(GetBattleUI()->m_vecPopUp.empty()) << key;
  }
  EXPECT_EQ(GetSave<CXFileIOGame>()->m_fGems, gems);
}

TEST_F(SteeredUnitTest, ArrowKeysPullTheStickUntilThePause) {
  Key(SDL_SCANCODE_RIGHT, true);
  game.steps(2);
  EXPECT_TRUE(points(1));
  Key(SDL_SCANCODE_LEFT, true);
  Key(SDL_SCANCODE_RIGHT, false);
  game.steps(1);
  EXPECT_TRUE(points(0));
  platform::back();
  game.steps(2);
  Key(SDL_SCANCODE_LEFT, false);
  Key(SDL_SCANCODE_SPACE, true);
  game.steps(2);
  ASSERT_NE(GetGameUIScene()->m_bPause, 0);
  GetGameUIScene()->ResetUIPause();
  game.steps(2);
  EXPECT_FALSE(stick().IsControllerPress());
}
