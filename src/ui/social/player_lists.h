#pragma once

#include <list>
#include <memory>
#include <string>

#include "platform/vectors.h"

class CXGameUIGameServer;

// Friends and rankings.
struct XPlayerLists {
  std::list<std::unique_ptr<CXGameUIGameServer>> m_plRanking[7];
  int m_iRankingCount[7] = {};
  PVRTVec3 m_pvListScroll[4] = {};  // 1 friends, sharks and showdown, 2 gifts, 3 friend list
  PVRTVec3 m_pvListMotion[4] = {};
  int m_piListHold[4] = {};
  int m_iUIPVPFriends = 0;
  int m_iPVPFriendsSlot = 0;
  std::unique_ptr<CXGameUIGameServer> m_pPVPFriendsPick;  // a copy: its list may be deleted
  CXGameUIGameServer* m_pPVPFriendsPreset = nullptr;
  int m_iPVPFriendsPreset = 0;
  int m_iUIListFriend = 0;
  int m_iUIListFriendCall = 0;
  std::string m_strFriendFocus;
  int m_iUIAddFriend = 0;
  PVRTVec2 m_vFriendDeck[6][8] = {};  // by side: hero, from 1, and level
  int m_iUISharkRankings = 0;
  int m_iUIRanking = 0;
  int m_iUIRankingBack = 0;
  int m_iNationChange = 0;
  int m_iUINationPage = 0;
};
