#pragma once

#include <algorithm>
#include <list>
#include <memory>

#include "data/save_records.h"
#include "ui/panels/list_panel.h"

enum NPCState { ID_NPC_READY, ID_NPC_ENABLED, ID_NPC_RESTING };

// The highest level first
template <class T>
struct CXNPCSortList {
  bool operator()(const T* a, const T* b) const {
    return a != nullptr && b != nullptr && a->m_fLevel > b->m_fLevel;
  }
};

// The state button enables a row in place of any other, or takes it back. Answers whether the row
// rests and can only be bought.
template <class Entry>
bool PressNPC(const std::list<std::unique_ptr<Entry>>& rows, Entry& pressed) {
  if (pressed.m_iNPCState == ID_NPC_RESTING) return true;
  const bool enable = pressed.m_iNPCState == ID_NPC_READY;
  for (const auto& row : rows)
    if (row->m_iNPCState == ID_NPC_ENABLED) row->m_iNPCState = ID_NPC_READY;
  if (enable) pressed.m_iNPCState = ID_NPC_ENABLED;
  return false;
}

// Somebody who can be enabled, and then rests for a while.
class XNPCRow {
 public:
  int IsDeactive() const { return m_iState == 3; }
  int GetList() const { return m_iGroup; }
  void Load(XNPCLevelIO& record);  // who is enabled doesn't rest
  void Store(XNPCLevelIO& record) const;
  int GetRest(int length);  // the seconds that are left; 0 ends it

  PVRTVec3 m_vPos{0, 0, 0};
  int m_iTick = 0;
  int m_iNPCState = ID_NPC_READY;
  float m_fLevel = 0;
  int m_iHeroID = 0;
  int m_iRestTime = 0;  // when the rest began, 0: none
  int m_iGroup = 0;
  int m_iRecord = 0;  // in the save's list
  int m_iState = 0;
};

// One of the player's heroes, who may fight along as a companion and then rests for an hour.
class CXGameUINPC : public XNPCRow {
 public:
  virtual ~CXGameUINPC() = default;

  void OnRender2D();

  int m_bAdReady = 0;  // a video ends the rest

 private:
  void OnDraw();
};

// The player's heroes but the leading one, of whom one can be enabled as the companion.
class CXGameUINPCManager : public CXListPanel<CXGameUINPC, 1> {
 public:
  CXGameUINPCManager();

  // Draws a new opponent for the computer, about as strong as the player's best hero.
  static void SetComputer();

  static void SetNPC_PlayerCopy();
  void SetNPCList();
  void SetNPC(int list);
  void SetNPCSort(int group) { SortRows(group, CXNPCSortList<CXGameUINPC>()); }
  void OnTransform();
  void OnRender2D();

  int m_iShownTick = 0;  // drawn frames since the list was built

 private:
  void OnMove();
  bool Press(CXGameUINPC& row);
  void WriteBack() const;
};
