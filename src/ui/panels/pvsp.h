#pragma once

#include "ui/panels/npc.h"

// A drawn opponent: a hero with up to two companions, who carries gold or gems.
class CXGameUIPVSP {
 public:
  virtual ~CXGameUIPVSP() = default;

  void OnRender2D();
  int IsDeactive() const { return m_iState == 3; }
  int GetList() const { return m_iGroup; }

  struct XMember {
    int iHeroID = 0;
    int iPicture = 0;
    int bMember = 0;
  };

  PVRTVec3 m_vPos{0, 0, 0};
  int m_iTick = 0;
  int m_iNPCState = ID_NPC_READY;
  float m_fLevel = 0;
  int m_iPicture = 0;
  int m_iHeroID = 0;
  int m_iRestTime = 0;
  int m_iGroup = 0;
  int m_iRecord = 0;  // in the save's lists
  int m_iGold = 0, m_iGems = 0;
  XMember m_XMember[2];
  int m_iState = 0;

 private:
  void OnDraw();
  void DrawTeam() const;
  void DrawReward() const;
};

// Ten opponents, drawn anew every half hour, of whom one can be enabled.
class CXGameUIPVSPManager : public CXListPanel<CXGameUIPVSP, 1> {
 public:
  CXGameUIPVSPManager();

  void SetNPCList();
  void SetNPCRandom();
  void SetNPC();
  void SetNPCSort() { SortRows(0, CXNPCSortList<CXGameUIPVSP>()); }
  void OnTransform();
  void OnRender2D();

 private:
  void OnMove();
  bool Press(CXGameUIPVSP& row);
  void WriteBack() const;
  void OnCheck();
};
