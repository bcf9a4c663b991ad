#pragma once

// Zombies and showdown lobbies.
struct XModeLobbies {
  int m_iUIBattleZombiesMode = 0;
  int m_iZombiesSelect = 0;
  int m_iUIBattleShowdownMode = 0;
  int m_iShowdownStepReady = 0;
  int m_iShowdownStepInfo = 0;
  int m_iShowdownStepReward = 0;
  int m_iShowdownNameSet = 0;
  int m_iShowdownLoading = 0;
  int m_iShowdownRequests = 0;
};
