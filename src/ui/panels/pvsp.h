#pragma once

#include "ui/panels/npc.h"

// A drawn opponent: a hero with up to two companions, who carries gold or gems.
class CXGameUIPVSP : public XNPCRow {
 public:
  virtual ~CXGameUIPVSP() = default;

  void OnRender2D();

  struct XMember {
    int iHeroID = 0;
    int iPicture = 0;
    int bMember = 0;
  };

  int m_iPicture = 0;
  int m_iGold = 0, m_iGems = 0;
  XMember m_XMember[2];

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
