#pragma once

#include <algorithm>

#include "app/mouse.h"
#include "app/systems.h"
#include "app/view_entry.h"
#include "data/unit_families.h"
#include "support/running_game.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/scene.h"
#include "ui/lobby/elements/deck_rows.h"
#include "ui/lobby/elements/mini_shop.h"
#include "ui/lobby/heroes_screen.h"

// The heroes screen alone, run frame by frame. The player owns the first ten units of each family;
// eight heroes fight.
class HeroesScreen : public RunningGame {
 public:
  HeroesScreen() : RunningGame(NoPicture()) {}

  // False when the game doesn't get there.
  bool open(int newDecks = 1, bool paused = false) {
    if (!loadView()) return false;
    for (const XUnitFamily& family : kUnitFamilies)
      for (int unit = 0; unit < 10; ++unit) saved().m_XPlayerLevelIO[family.eLevels][unit].bBuy = 1;
    for (int i = 0; i < 8; ++i) saved().m_XBattleSlot[kLevelHeroes][i] = {1, 45 + i};
    CXFileIOOptionsExt& options = *GetSave<CXFileIOOptionsExt>();
    options.m_iLobbyProgress = 5;
    options.m_iDailyLastDate = 9999999;  // no calendar opens over the screen
    options.m_iGameTutorialFirst = options.m_iCostumeIntro = 1;
    options.m_iNewDeckStage = newDecks > 0 ? 3 : 2;
    options.m_iNewDeck01 = newDecks > 0;
    options.m_iNewDeck02 = newDecks > 1;
    if (newDecks > 0) fill(kNewDeckRow, {53, 10004, 20005});
    if (newDecks > 1) fill(kNewDeckRow + 1, {54, 30006});
    GetSave<CXFileIOGame>()->m_iStageProgress[0] = 20;
    StoreSave<CXFileIOGame>();
    StoreSave<CXFileIOGameExt>();
    StoreSave<CXFileIOOptionsExt>();
    if (!paused) return reload();
    if (!startStage()) return false;
    steps(5);
    scene().SetUIPause();
    steps(2);
    return scene().IsOpenMenuForPause() != 0;
  }

  bool reload() {
    GetView()->SetNextViewID(3);
    steps(1);
    const bool loaded = loadView();
    steps(5);
    return loaded;
  }

  static CXGameUIScene& scene() { return *GetGameUIScene(); }
  static CXFileIOGameExt& saved() { return *GetSave<CXFileIOGameExt>(); }

  // --- Decks ---

  static const std::vector<CXGameUIBattleMiniShop*>& row(int row) {
    return GetDeckSlots(scene(), row);
  }
  static int front() {
    for (const int newDeck : {kNewDeckRow, kNewDeckRow + 1})
      if (row(newDeck).front()->m_iStackLevel == 0) return newDeck;
    return scene().m_iHeroTab;
  }
  static XBattleSlot* savedDeck(int row) { return saved().m_XBattleSlot[GetDeckRow(row).iSaved]; }
  static void fill(int row, std::initializer_list<int> units) {
    XBattleSlot* slot = savedDeck(row);
    for (const int unit : units) *slot++ = {1, unit};
  }
  static PVRTVec2 slotPlace(int slot) {
    const PVRTVec3 place = GetDeckPlace(slot, 0);
    return {place.x, place.y};
  }

  static void select(int family, int unit) {
    const int card = kUnitFamilies[family].iFirstCard + unit;
    scene().m_iHeroTab = family;
    scene().m_iSelectID[family] = scene().m_iLastSelectID[family] = card;
    scene().m_iMiniShopSelectID = card;
  }

  // --- Touches ---

  static void frame() {
    scene().m_iMenuHero = kRuns;
    scene().OnMoveMainMenuHero();
    GetMouse()->Release();
  }

  static void touch(int state, PVRTVec2 from, PVRTVec2 to) {
    GetMouse()->Set(state, {to.x, 640 - to.y}, {from.x, 640 - from.y});  // from the bottom left
    frame();
  }

  // A finger that is lost never lifts.
  static void drag(PVRTVec2 from, PVRTVec2 to, int frames, bool lost = false) {
    touch(ID_TOUCH_BEGAN, from, from);
    PVRTVec2 at = from;
    for (int i = 1; i <= frames; ++i) {
      const PVRTVec2 next =
          from + (to - from) * (static_cast<float>(i) / static_cast<float>(frames));
      touch(ID_TOUCH_MOVED, at, next);
      at = next;
    }
    if (lost) return;
    touch(ID_TOUCH_ENDED, at, at);
    frame();
  }

  static void tap(PVRTVec2 at) { drag(at, at, 0); }
  static void swipe(int slot) { drag(slotPlace(slot), slotPlace(slot) - PVRTVec2{0, 60}, 3); }
  static void pressDeckButton() { tap({334, 120}); }
  static void pressEmptyButton() { tap({100, 572}); }
  static void pressNewDeckButton() { tap({1050, 572}); }
  static void pressTab(int family) {
    for (const XFamilyTab& tab : GetFamilyTabs(scene()))
      if (tab.iFamily == family) return tap(tab.plate.vPos);
  }

 private:
  static constexpr int kRuns = 10;  // frames since it was opened
};
