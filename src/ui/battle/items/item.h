#pragma once

#include <memory>

#include "platform/vectors.h"
#include "render/render_desc.h"
#include "ui/widgets/queued_lists.h"

class CXButton;
struct VXSPRITE;

// Power-up items, by kind.
enum {
  ID_COUNTITEM_HEAL = 1,
  ID_COUNTITEM_CRITICAL,
  ID_COUNTITEM_SHIELD,
  ID_COUNTITEM_SKILL,
  ID_COUNTITEM_ICE,
  ID_COUNTITEM_MINERAL,
  ID_COUNTITEM_BASESHIELD,
  ID_COUNTITEM_NUCLEAR,
  ID_COUNTITEM_NUCLEARCOUNT,
  ID_COUNTITEM_METEOR,
  ID_COUNTITEM_LIGHTNING,
  ID_COUNTITEM_COOLINGTIME,
  ID_COUNTITEM_ZOMBIEBOMB,
  ID_COUNTITEM_STIMPACK,
};

// One power-up item that a side holds: its icon in the row, when it is used, and its effect.
class CXGameUIItem {
 public:
  CXGameUIItem();
  virtual ~CXGameUIItem();
  CXGameUIItem(const CXGameUIItem&) = delete;
  CXGameUIItem& operator=(const CXGameUIItem&) = delete;

  void OnTransform();
  void OnRender2D();
  int IsDeactive() const { return m_iState == 3; }
  int GetList() const { return m_iSide; }

  VXSPRITE* m_pXSprite = nullptr;  // sheet of its own icon, a link
  XRenderDESC m_XRenderDESC;
  std::unique_ptr<CXButton> m_pXButton;
  PVRTVec3 m_vPos{0, 0, 0};
  int m_iTick = 0;
  float m_fValue = 0;  // strength
  int m_bShowInRow = 1;
  int m_iCountDown = kCountDown;  // of the nuclear bomb
  int m_iWaitTick = 0;            // stopwatch before an enemy's answer, with its limit
  int m_iWaitLimit = 0;
  int m_iCount = 1;  // uses left
  int m_iKind = 0;
  int m_iSide = 0;   // 0 player, 1 enemy
  int m_iState = 0;  // 3: waits to be deleted

  void Initialize();
  void SetStopCamera();
  void OnMove();
  void OnCheck();
  void OnDraw();
  void OnMovePlayer();  // the player's tap or the automatic play decides
  void OnMoveEnemy();
  void OnUseItem();  // carries out the effect of its kind

 private:
  static constexpr int kCountDown = 300;

  bool IsTapped();
  bool IsUseful();  // what the computer thinks of using it now
  bool IsDimmed() const;
  void SpendUse();
};

// 1 while a living unit of the player still runs on a stimpack.
int IsStimpackActive();

// The items of both sides, with the cool-down of each kind.
class CXGameUIItemManager : public XQueuedLists<CXGameUIItem, 2> {
 public:
  CXGameUIItemManager() = default;
  virtual ~CXGameUIItemManager();
  CXGameUIItemManager(const CXGameUIItemManager&) = delete;
  CXGameUIItemManager& operator=(const CXGameUIItemManager&) = delete;

  void Initialize() {}
  void OnTransform();
  void OnRender2D();
  void OnMove();
  void OnDraw();
  void OnCheck();

  // Gives a side an item; answers it for dressing.
  CXGameUIItem* Add(int side, int kind, float value);

  bool HoldsCamera() const { return m_iCurrentID == kHoldsCamera; }

  static constexpr int kHoldsCamera = 7;  // the view stays where a nuclear bomb falls

  int m_iTick = 0;
  int m_iCurrentID = -1;
  int m_bEnable = 1;  // 0: the player's items rest this frame
  int m_iCoolTick[2][8] = {};
  int m_bForceUse[2][8] = {};
  int m_iTargetCount[2] = {};  // units under an item aura this frame
};
