#pragma once

#include <string>

// Records of the game's database, filled by its replies and shown by the screens.

struct XSystemGameServer {
  char cUserID[64] = {};
  char cNickName[32] = {};
  int iValues[11] = {};
};

struct XSystemGameServer02 {
  char cUserID[64] = {};
  char cSecretNum[32] = {};
  std::string m_strLoadID;  // the text typed into the load box
  int iInitialized = 0;
  int iGem = 0;
};

struct XSystemGameServer04 {
  char cUserID[64] = {};
  char cNickName[32] = {};
  char cString[3][64] = {};
  int iValues[11] = {};  // P01_LV, P02_LV, -, P04_LV, P05_LV, P08_LV, -, Player, Level, Nation, S10
};

inline constexpr int ID_GAMEDB_COLUMNS = 51;
extern const char* const c_strGameDBColumnName[ID_GAMEDB_COLUMNS];

class CXSystemGameServer {
 public:
  virtual ~CXSystemGameServer() = default;

  // Sends a database update; nothing without a network node.
  void OnSendGameServer(int id, int selector, int value);

  XSystemGameServer m_XSystemGameServer;      // the player's own record
  XSystemGameServer02 m_XSystemGameServer02;  // the same of the second and third database
  XSystemGameServer02 m_XSystemGameServer03;
  XSystemGameServer04 m_XSystemGameServer04;  // the player's own record
  XSystemGameServer04 m_XSystemGameServer05;  // another player's
  XSystemGameServer04 m_XSystemGameServer06;  // found by nickname
  int m_iRankingMy[4] = {};                   // own rank: scenario, VS, wave, combat
};
