#pragma once

#include <string_view>

#include "data/layout.h"
#include "platform/vectors.h"
#include "render/render_desc.h"

class CXGameUIInvenManager;
struct VXSPRITE;

// The groups of an inventory
enum {
  kInvenItems,
  kInvenSlots,
  kInvenSlotted,   // what lies in the slots
  kInvenSelected,  // the last one is the selection
  kInvenDragged,
  kInvenLoose,
  kInvenGotSlots,
  kInvenGot,  // what lies in those
  kInvenGroups
};

// What can be done with an item
enum { kInvenNothing, kInvenClaim = 3, kInvenBuy = 4 };

// Anything that the inventory shows: an item, a slot or what lies in it, the selection.
class CXGameUIInventory {
 public:
  explicit CXGameUIInventory(CXGameUIInvenManager& panel);
  virtual ~CXGameUIInventory() = default;

  void OnTransform() { OnDeactive(); }
  void OnRender2D();
  void Create2D(int sheet);
  void DrawSprite() const;
  void DrawMask() const;  // darkens what isn't owned
  void SetName(std::string_view name);
  int GetCompareName(std::string_view name) const { return name == m_XRenderDESC.m_cDebugName; }
  int IsDeactive() const { return m_iState == 3; }
  int GetList() const { return m_iGroup; }
  PVRTVec4 GetBox() const;

  PVRTVec3 m_vPos{0, 0, 0};
  PVRTVec3 m_vSize = g_vInvenSlot;
  PVRTVec3 m_vScale{1, 1, 1};
  const VXSPRITE* m_pXSprite = nullptr;
  XRenderDESC m_XRenderDESC = XRenderDESC::Zero();  // its animation is the item
  int m_iKind = 0;
  int m_iGroup = kInvenItems;
  int m_iTick = 0;
  int m_bOwned = 1;
  int m_bComplete = 0;
  int m_iLifeTime = 0;  // frames until it leaves, 0: stays
  int m_bOpen = 0;      // of a slot
  int m_bLocked = 0;
  int m_iAction = kInvenNothing;
  int m_iQuest = 0, m_iQuestGoal = 0;
  int m_iGold = 0, m_iGems = 0;  // its prices
  int m_iState = 0;

 private:
  void OnDeactive();
  void OnDraw();
  void DrawItem();
  void DrawSlot(int sheet, int open, int closed, int free, int contents) const;
  void DrawSlotted() const;

  CXGameUIInvenManager& m_panel;
};
