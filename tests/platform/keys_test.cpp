#include <SDL.h>
#include <gtest/gtest.h>

#include "platform/device.h"
#include "platform/entrybox.h"
#include "support/hub_test.h"
#include "support/steered_unit.h"
#include "ui/shop/shop.h"

namespace {

void Key(SDL_Scancode code, bool down, SDL_Keycode symbol = SDLK_UNKNOWN, Uint16 held = 0) {
  SDL_Event event{};
  event.type = down ? SDL_KEYDOWN : SDL_KEYUP;
  event.key.keysym.scancode = code;
  event.key.keysym.sym = symbol;
  event.key.keysym.mod = held;
  SDL_PushEvent(&event);
}

class ShopKeysTest : public HubTest {
 protected:
  ShopKeysTest() : HubTest(PracticeStore()) {}
};

}  // namespace

TEST(EntryKeys, BackspaceTakesWholeLetters) {
  HiddenGame game;
  auto node = std::make_unique<platform::EntryBox>(PVRTVec2{100, 20}, "");
  const platform::EntryBox& box = *node;
  platform::setScene(std::move(node));
  game.steps(1);
  platform::type("a\u00e9\uac00");
  for (const char* left : {"a\u00e9", "a", "", ""}) {
    Key(SDL_SCANCODE_BACKSPACE, true, SDLK_BACKSPACE);
    game.steps(1);
    EXPECT_EQ(box.text(), left);
  }
}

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

TEST(EntryKeys, TheClipboardIsTypedAndBothEnterKeysEndAnEntry) {
  HiddenGame game;
  struct Notes : platform::EntryBoxEvents {
    void entryReturned(platform::EntryBox& box) override { texts.push_back(box.text()); }
    std::vector<std::string> texts;
  } notes;
  auto box = std::make_unique<platform::EntryBox>(PVRTVec2{200, 40}, "");
  box->events(&notes);
  platform::setScene(std::move(box));
  game.steps(1);
  platform::copyText("Code 7\n");
  Key(SDL_SCANCODE_V, true, SDLK_v, KMOD_LCTRL);
  Key(SDL_SCANCODE_KP_ENTER, true, SDLK_KP_ENTER);
  Key(SDL_SCANCODE_V, true, SDLK_v);
  Key(SDL_SCANCODE_RETURN, true, SDLK_RETURN);
  game.steps(1);
  EXPECT_EQ(notes.texts, std::vector<std::string>(2, "Code 7"));
}
