#pragma once

#include <cstdint>
#include <string>

#include "data/save_records.h"

inline constexpr int kNations = 235;

// A player's whole progress as it travels: own backups, friends and opponents.
struct XGameUploadDatas {
  std::string strUserID;
  int iVersion = 0;
  int iProgress = 0;
  int iProgressShared = 0;
  uint64_t uiGold = 0;
  uint64_t uiGems = 0;
  uint64_t uiBlackStone = 0;
  int iBoughtGold = 0;
  int iBoughtGems = 0;
  int iOptionsExt13 = 0;
  int iPoint = 0;
  int iPointBest = 0;
  int iOptionsExtEntry03 = 0;
  int iOptionsExtEntry04 = 0;
  std::string strName;
  int iNation = 0;
  int iFamily = 0;  // 0 heroes, 1 droids, 2 bugs, 3 devils
  uint64_t uiPVPScore = 0;
  int iOptionsExtEntry17 = 0;
  uint64_t uiParam00 = 0;
  int iOptionsExt32 = 0;
  int iOptionsExtEntry26 = 0;
  int iOptionsExtEntry31 = 0;
  uint64_t uiParams[4] = {};

  XPlayerLevelIO tLevelHeroes[128];
  XPlayerLevelIO tLevelDroids[128];
  XPlayerLevelIO tLevelBugs[128];
  XPlayerLevelIO tLevelDevils[128];
  XPlayerLevelIO tLevelGame[64];
  XGameEquipItems tEquipItems[256];
  XGameEquipItems tEquipItems02[256];
  XGameItemStock tGamePairs[24];
  XPlayerPartIO tCostumeID[128];  // costume owned and worn
  XGameCostumeEquipIO tCostumeEquip[128];
  XBattleSlot tSlotHeroes[8];
  XBattleSlot tSlotDroids[8];
  XBattleSlot tSlotBugs[8];
  XBattleSlot tSlotDevils[8];
  XBattleSlot tSlotSet02[8];
  XBattleSlot tSlotSet03[8];
  XPlayerLevelIO tShipLevels[128];
  std::string strLater;  // all that older texts lack (cloud_later.cpp)

  // Not part of the text that travels
  int iDownloaded = 0;    // the record came from the server
  int iScoreAddend = 0;   // only ever read
  int iLoadedLeader = 0;  // store index of the leader + 1; 0: no listed player sits here
  int iLeaderUnit = 0;
  int iLeaderCostume = 0;
  int iLeaderLevel = 0;
  uint64_t uiPowerScore = 0;
  uint64_t uiRank = 0;
};

// A nation near the player's own, or any: for players who don't tell theirs.
int GuessNation();
