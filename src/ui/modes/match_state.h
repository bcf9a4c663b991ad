#pragma once

#include <cstdint>

#include "data/play_type.h"

// Who leads a side of a team battle.
struct XBattleSideInfo {
  std::uint64_t uRankValue = 0;
  int iLeaderUnit = 0;
  int iLeaderLV = 0;
  int iLeaderIndex = 0;
  int iNation = 0;
  int iKeepRank = 0;
};

// VS and combat lobby.
struct XMatchState {
  int m_iGameModePVPStep = 0;
  int m_iBattleVSmodeMatch = 0;  // 1 builds the match, to 10
  int m_iBattleVSmodeWait = 0;
  int m_iBattleVSmodeTeam = 0;
  int m_iBattleVSmodeRewardFixed = 0;
  int m_iBattleVSmodeSlot[6] = {};
  XBattleSideInfo m_XBattleSideInfo[6];
  int m_iBattleCombatmode = 0;
  int m_iBattleRewardBase = 0;
  XSheetList m_vecPVPCostume;  // of players in lists; keys as for the sides of a battle
};
