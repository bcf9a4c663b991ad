#pragma once

#include "ui/panels/list_panel.h"

struct XGameClearQuest;

// A quest in the list. What it shows comes from the quest table and the save.
class CXGameUIMissionQuest {
 public:
  virtual ~CXGameUIMissionQuest() = default;

  void OnRender2D();
  int GetList() const { return 0; }

  PVRTVec3 m_vPos{0, 0, 0};
  int m_iTick = 0;
  int m_iKind = 0;  // its row of the table

 private:
  void OnDraw() const;
  void DrawStars(int stars) const;
  void DrawReward(const XGameClearQuest& step) const;
  void DrawProgress(const XGameClearQuest& step, int state, int progress) const;
};

// The player's quests. A reached step is paid by its button, once.
class CXGameUIMissionQuestManager : public CXListPanel<CXGameUIMissionQuest, 1> {
 public:
  CXGameUIMissionQuestManager();

  void SetMissionQuest();  // fills the list
  void OnTransform();
  void OnRender2D();

 private:
  bool Press(const CXGameUIMissionQuest& row);
};
