#include "app/mouse.h"
#include "ui/battle/items/item.h"

namespace {

// Ticks until a side may get the next item of a kind, 1 to 8.
constexpr int kCoolTicks[8] = {2700, 1800, 1500, 5400, 2700, 900, 2700, 12600};

// The row of icons
constexpr float kRowX = 568, kRowY = 107, kRowStep = 80;

bool HasCoolTime(int kind) { return kind >= ID_COUNTITEM_HEAL && kind <= ID_COUNTITEM_NUCLEAR; }

bool IsCountDown(const CXGameUIItem& item) {
  return item.m_iSide == 0 && item.m_iKind == ID_COUNTITEM_NUCLEARCOUNT;
}

}  // namespace

CXGameUIItemManager::~CXGameUIItemManager() { Release(); }

void CXGameUIItemManager::OnTransform() {
  OBM_ListAddProc();
  Initialize();
  OnMove();
}

void CXGameUIItemManager::OnRender2D() {
  OnDraw();
  OBM_MessageProc();
  ++m_iTick;
}

void CXGameUIItemManager::OnMove() {
  m_iCurrentID = -1;
  for (int side = 0; side < 2; ++side) {
    auto& list = m_listItem[side];
    if (list.empty() || (side == 0 && m_bEnable == 0)) continue;
    if (side == 0) list.sort([](const auto& a, const auto& b) { return a->m_iKind < b->m_iKind; });
    std::vector<CXGameUIItem*> items;  // a copy: items bring further ones
    int shown = 0;
    for (const auto& item : list) {
      items.push_back(item.get());
      if (IsCountDown(*item))
        m_iCurrentID = kHoldsCamera;  // before the items act
      else
        ++shown;
    }
    PVRTVec3 place{kRowX - kRowStep / 2 * static_cast<float>(shown - 1), kRowY, 0};
    for (CXGameUIItem* item : items) {
      if (item->m_bShowInRow != 0) item->m_vPos = place;
      item->OnTransform();
      if (HasCoolTime(item->m_iKind)) m_iCoolTick[side][item->m_iKind - 1] = 1;
      if (!IsCountDown(*item)) place.x += kRowStep;
    }
  }
  OnCheck();
}

void CXGameUIItemManager::OnCheck() {
  for (int kind = 0; kind < 8; ++kind)
    for (int side = 0; side < 2; ++side) {
      int& tick = m_iCoolTick[side][kind];
      if (tick != 0 && ++tick > kCoolTicks[kind]) tick = 0;
    }
  m_iTargetCount[0] = m_iTargetCount[1] = 0;
}

void CXGameUIItemManager::OnDraw() {
  for (const auto& list : m_listItem)
    for (const auto& item : list) item->OnRender2D();
}

CXGameUIItem* CXGameUIItemManager::Add(int side, int kind, float value) {
  if (side < 0 || side > 1) return nullptr;
  auto item = std::make_unique<CXGameUIItem>();
  item->m_iKind = kind;
  item->m_fValue = value;
  item->m_iSide = side;
  m_listItem[side].push_back(std::move(item));
  return m_listItem[side].back().get();
}
