#pragma once

#include <memory>

#include "battle/cool_time.h"
#include "platform/vectors.h"
#include "render/render_desc.h"
#include "ui/widgets/queued_lists.h"

// The badge of a unit kind that is produced boosted, with the time it has left.
class CXGameUIItemCoolTime {
 public:
  CXGameUIItemCoolTime() = default;
  virtual ~CXGameUIItemCoolTime() = default;
  CXGameUIItemCoolTime(const CXGameUIItemCoolTime&) = delete;
  CXGameUIItemCoolTime& operator=(const CXGameUIItemCoolTime&) = delete;

  void OnTransform();
  void OnRender2D();
  void OnCheck();
  void OnDraw();
  int IsDeactive() const { return m_iState == 3; }
  int GetList() const { return m_iSide; }

  XRenderDESC m_XRenderDESC;
  PVRTVec3 m_vPos{0, 0, 0};
  PVRTVec3 m_vScale{1, 1, 1};
  int m_iTick = 0;
  int m_iSlot = 0;
  int m_iSide = 0;
  int m_iUnitID = 0;
  int m_iFamily = 0;  // 0 hero, 1 droid, 2 bug, 3 devil
  int m_bVisible = 1;
  XCoolTimeAttack m_XCoolTimeAttack;
  int m_iState = 0;
};

class CXGameUIItemCoolTimeManager : public XQueuedLists<CXGameUIItemCoolTime, 2> {
 public:
  CXGameUIItemCoolTimeManager() = default;
  virtual ~CXGameUIItemCoolTimeManager();
  CXGameUIItemCoolTimeManager(const CXGameUIItemCoolTimeManager&) = delete;
  CXGameUIItemCoolTimeManager& operator=(const CXGameUIItemCoolTimeManager&) = delete;

  void Initialize() {}
  void OnTransform();
  void OnRender2D();
  void OnMove();
  void OnDraw();
  void OnCheck();

  // Shows a boost of `ticks` frames; answers the badge for dressing.
  CXGameUIItemCoolTime* Add(int side, int slot, int family, int unitID, float ticks);

  int m_iTick = 0;
  int m_iCoolTick[2][8] = {};
};
