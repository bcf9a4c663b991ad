#pragma once

#include "ui/battle/game_ui.h"
#include "ui/battle/scene.h"

// The player has seen what a purchase opens besides its message: the new level, the gift box.
inline void CloseRewards() {
  CXGameUIScene& scene = *GetGameUIScene();
  scene.m_iConfirmLevelUp = scene.m_iGameServerGift = scene.m_iGameServerGiftWait = 0;
}
