#pragma once

#include <algorithm>
#include <iterator>

#include "data/game_singletons.h"
#include "platform/input.h"
#include "ui/battle/battle_ui.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/scene.h"
#include "ui/lobby/heroes_screen.h"
#include "ui/widgets/popup.h"

// How a player gets out of wherever he is.

inline bool IsSomethingOpen() {
  return GetGameUIScene()->IsMenuOpen() || !GetBattleUI()->m_vecPopUp.empty();
}

inline bool IsInHub() { return GetGameUIScene()->m_iBattleTick == 0 && !IsSomethingOpen(); }

// The heroes screen keeps a player whose family has no units until he chooses another.
inline void ChooseHeroes() {
  CXGameUIScene& scene = *GetGameUIScene();
  if (scene.m_iMenuHero == 0) return;
  for (const XFamilyTab& tab : GetFamilyTabs(scene))
    if (tab.iFamily == 0) platform::tap(tab.plate.vPos.x, tab.plate.vPos.y);
}

inline bool IsAskedToLeave() {
  constexpr int kQuestions[] = {kPopUpLeaveBattle, kPopUpLeaveMission, kPopUpSkipTutorial};
  const auto& popups = GetBattleUI()->m_vecPopUp;
  return !popups.empty() &&
         std::ranges::find(kQuestions, popups.back()->m_iKind) != std::end(kQuestions);
}

// Mostly the back key. What it doesn't end comes now and then: a reward has to be taken, and the
// training's first step asks for a tap.
inline void LookForWayOut(int tries) {
  const CXGameUIScene& scene = *GetGameUIScene();
  const bool paused = scene.m_iBattleTick != 0 && scene.m_bPause != 0 && !IsSomethingOpen();
  if (IsAskedToLeave()) return platform::tap(671, 405);  // yes
  if (scene.m_iGamePersonality != 0 && GetBattleUI()->m_vecPopUp.empty())
    return platform::tap(568, 320);
  if (Registry().m_iTutorial != 0 && tries % 3 == 0) return platform::tap(568, 320);
  if (paused) return platform::tap(718, 375);
  if (scene.m_iBattleTick != 0 && IsBattleEnding() && !IsSomethingOpen()) {
    constexpr float kButtons[] = {463, 568, 463, 568, 673};  // of the results
    if (tries % 6 == 5) return platform::back();             // from the ranking of a match
    return platform::tap(kButtons[tries % 5], 535);
  }
  if (scene.m_iMenuHero != 0 && tries % 4 == 3 && GetBattleUI()->m_vecPopUp.empty())
    return ChooseHeroes();
  switch (tries % 9) {
    case 6: return platform::tap(568, 480);
    case 7: return platform::tap(458, 480);
    default: platform::back();
  }
}
