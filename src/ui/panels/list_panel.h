#pragma once

#include <string>

#include "app/surface.h"
#include "data/layout.h"
#include "platform/vectors.h"
#include "ui/widgets/queued_lists.h"
#include "ui/widgets/sheet_button.h"

class CXGameUIPopUp;

// Where the rows of a panel stand and scroll.
struct XListLook {
  PVRTVec4 rect{0, 0, 0, 0};  // shows the rows and takes their touches
  float pitch = 0;            // from one row to the next
  float indent = 0;           // of the rows
  bool halfRowAlways = true;  // also for a list of one row or none
};

// How far a group of a panel is scrolled and how it moves. A target makes it glide there instead of
// following the finger, until its owner takes the target back.
struct XPanelScroll {
  PVRTVec3 vOffset{0, 0, 0};
  PVRTVec3 vMotion{0, 0, 0};  // see list_scroll.h
  float fTarget = 0;          // 0: none
  int bTouched = 0;

  bool IsMoving() const { return vMotion.x != 0 || vMotion.z != 0; }
};

void ScrollPanel(const XListLook& look, XPanelScroll& scroll, int rows);

// A finger that was lifted from a button of a row. One outside the list presses nothing, but ends
// the frame's taps too.
enum class RowTap { kNone, kOutside, kInside };
RowTap GetRowTap(const XListLook& look, const PVRTVec4& button);

// A button of a sheet, beside a row.
XSheetFrame GetRowFrame(int sheet, const XUISpriteButton& place, const PVRTVec3& row);

// Numbers of saves may be anything.
int GetWhole(float value);

void StoreGameSaves();

// Opens the message of the shop's view. Elsewhere there is none: null.
CXGameUIPopUp* OpenShopPopUp(int kind, int state);

// A panel that lists entries in groups, each of which scrolls by itself.
template <class Entry, int Groups>
class CXListPanel : public XQueuedLists<Entry, Groups> {
 public:
  explicit CXListPanel(const XListLook& look) : m_look(look) {}
  virtual ~CXListPanel() = default;
  CXListPanel(const CXListPanel&) = delete;
  CXListPanel& operator=(const CXListPanel&) = delete;

  void ResetScroll() {
    for (XPanelScroll& scroll : m_scroll) scroll = {};
  }
  void Scroll(int group) {
    ScrollPanel(m_look, m_scroll[group], static_cast<int>(this->m_listItem[group].size()));
  }

  // Rows of the same rank keep their order.
  template <class Order>
  void SortRows(int group, Order order) {
    this->m_listItem[group].sort(
        [&](const auto& a, const auto& b) { return order(a.get(), b.get()); });
    LayRows(group);
  }
  void LayRows(int group) {
    float y = m_look.rect.y;
    for (const auto& entry : this->m_listItem[group]) {
      entry->m_vPos.x = m_look.rect.x + m_look.indent;
      entry->m_vPos.y = y;
      y += m_look.pitch;
    }
  }

  // Where a row is seen
  PVRTVec3 GetShownPos(const Entry& entry) const {
    const PVRTVec3& offset = m_scroll[entry.GetList()].vOffset;
    return {entry.m_vPos.x + offset.x, entry.m_vPos.y + offset.y, entry.m_vPos.z};
  }
  void DrawRows(int group) {
    CXSurface::OnBeginClip(m_look.rect);
    for (const auto& entry : this->m_listItem[group]) {
      const PVRTVec3 place = entry->m_vPos;
      entry->m_vPos = GetShownPos(*entry);
      entry->OnRender2D();
      entry->m_vPos = place;
    }
    CXSurface::OnEndClip({1, 1, 1, 1});
  }

  const XListLook m_look;
  XPanelScroll m_scroll[Groups];
  int m_iTick = 0;  // drawn frames
};
