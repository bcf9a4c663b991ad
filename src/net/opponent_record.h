#pragma once

#include <cstdint>
#include <span>
#include <string>

#include "data/save_records.h"

class CXGameUIScene;
struct XGameUploadDatas;

// A downloaded player in a list of friends, opponents or rankings. Hundreds are held at once, so
// the record keeps only what lists and matches show and need of the player's progress.
class CXGameUIGameServer {
 public:
  // The one costume of a hero that texts carry
  struct XCostume {
    int iCount = 0;
    float fProgress = 0;
  };

  virtual ~CXGameUIGameServer() = default;

  int m_iRankingKind = 0;  // list that holds the record: 1 VS players, 2 friends, 5 shark players
  int m_iRank = 0;         // from 1: place in the list as last drawn
  float m_fScore = 0;      // the lists' order
  std::string m_strUserID;
  int m_iProgress = 0;  // cleared stages
  int m_iPoint = 0;     // the lists' order when the player chose so
  int m_iPointBest = 0;
  std::string m_strNickName;
  int m_iNation = 0;      // 0 to 234
  int m_iExtraScore = 0;  // no text carries it
  int m_iBestUnit = 0;    // strongest unit of the deck, counted within its family
  int m_iBestCostume = 0;
  int m_iFamily = 0;  // of the deck: 0 heroes, 1 droids, 2 bugs, 3 devils
  int m_iBestLevel = 0;
  uint64_t m_uRankValue = 0;      // VS score; shark list: the shark rank
  uint64_t m_uRankShown = 0;      // place as the list shows it
  XPlayerLevelIO m_XLevels[128];  // units of the deck's family
  XPlayerLevelIO m_XLevelsGame[64];
  XGameEquipItems m_XEquipItems[256];
  XGameItemStock m_XPairs[24];
  XPlayerPartIO m_XCostumeFlags[128];
  XCostume m_XCostumeEquip[128];
  XBattleSlot m_XBattleSlots[8];
  XPlayerLevelIO m_XShipLevels[128];
};

// Highest score first, or most points, as the player chose; null comes before nothing.
template <class T>
struct CXGamePVPFriendsSortList {
  bool operator()(const T* a, const T* b) const;
};
template <>
bool CXGamePVPFriendsSortList<CXGameUIGameServer>::operator()(const CXGameUIGameServer* a,
                                                              const CXGameUIGameServer* b) const;

// The strongest unit of a downloaded player's deck (opponents.cpp).
struct XDeckLeader {
  int iUnit = 0;  // within the deck's family
  int iCostume = 0;
  float fLevel = 0;
  float fPower = 0;  // 0: the deck is empty
};
// `secondDeck`: the first new deck counts too
XDeckLeader FindDeckLeader(const XGameUploadDatas& player, bool secondDeck);
// Condenses a downloaded player into a record of a list.
void SetOpponent(CXGameUIGameServer& record, int kind, const XGameUploadDatas& player,
                 const XDeckLeader& leader);

bool IsSamePlayer(const std::string& code, const std::string& other);  // whatever the case

// The player's friends (friends.cpp). Who was removed leaves a free entry, without a code.
std::span<XFileGamePVPFriendList> GetFriendEntries();
XFileGamePVPFriendList* FindFriend(const std::string& code);  // null: none

// The name of a player who has chosen none
std::string GetDefaultName(const std::string& code);

// The file of somebody whom the last listing names, by chance, for a place of the match: each draws
// from its own part, of fifty. Where that part is missing or names somebody who is in the match
// already, the whole listing serves.
std::string DrawOpponentFile(int slot, int part);

// The scene while a lobby prepares a match, else null. A battle reads the armies of its sides from
// where the lobby put them: replies that come late must leave them alone.
CXGameUIScene* GetOpenLobby();
// Whether the open lobby keeps this place for somebody, whom chance must not replace. Who is kept
// for VS matches has no place in a combat match.
bool IsPlaceKept(int slot);
