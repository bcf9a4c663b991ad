#pragma once

#include "ui/panels/list_panel.h"

// A coupon. There are none yet, so it shows nothing.
class CXGameUICoupons {
 public:
  virtual ~CXGameUICoupons() = default;

  void OnRender2D() { ++m_iTick; }
  int IsDeactive() const { return m_iState == 3; }
  int GetList() const { return m_iGroup; }

  PVRTVec3 m_vPos{0, 0, 0};
  int m_iTick = 0;
  int m_iSortKey = 0;
  int m_iGroup = 0;
  int m_iState = 0;
};

// The largest key first
template <class T>
struct CXCouponsSortList {
  bool operator()(const T* a, const T* b) const {
    return a != nullptr && b != nullptr && a->m_iSortKey > b->m_iSortKey;
  }
};

class CXGameUICouponsManager : public CXListPanel<CXGameUICoupons, 1> {
 public:
  CXGameUICouponsManager();

  void SetList();
  void SetCoupons() {}  // nobody gives any
  void SetCouponsSort() { SortRows(0, CXCouponsSortList<CXGameUICoupons>()); }
  void OnTransform();
  void OnRender2D();
};
