#include "ui/battle/items/item_cool_time.h"

#include <algorithm>

#include "data/sheet_ids.h"
#include "data/unit_families.h"
#include "platform/log.h"
#include "render/render2d.h"
#include "ui/battle/battle_state.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/production/create_button.h"
#include "ui/battle/sides.h"
#include "ui/widgets/unit_icon.h"

namespace {

constexpr int kCounterTicks = 3600;
constexpr float kRowX = 568, kRowY = 486, kRowStep = 64;
constexpr PVRTVec2 kBox{50, 55};
constexpr float kCreatedScale = 0.8f;

// The unit's production buttons are boosted no more.
void EndBoost(const CXGameUIItemCoolTime& badge) {
  XBattleState& scene = *GetBattleState();
  for (const auto& button : badge.m_iSide == 0 ? scene.m_vecPlayerButtons : scene.m_vecEnemyButtons)
    if (MakesUnit(*button, badge.m_iSide, badge.m_iUnitID)) button->m_bDoubleBoost = 0;
}

XIconPlace PlaceOfIcon(int family, int unit, float size) {
  // Devils keep their size, whatever the badge's.
  if (family == kDevils) return GetDevilPlace(unit, 0.4f, {-10, 45, 0});
  const XIconPlace icon = GetFigurePlace(family, unit);
  const float factor = family == kHeroes ? size : 0.9f * size;
  return {icon.fScale * factor, (icon.vOffset + PVRTVec3{1, 0, 0}) * factor};
}

}  // namespace

void CXGameUIItemCoolTime::OnTransform() { OnCheck(); }

void CXGameUIItemCoolTime::OnCheck() {
  m_XCoolTimeAttack.fCharge += m_XCoolTimeAttack.fRate;
  if (m_XCoolTimeAttack.fCharge < m_XCoolTimeAttack.fMax) return;
  GetBattleState()->m_pXGameUIItemCoolTimeManager->OBM_SendDelObjMsg(this);
  EndBoost(*this);
}

void CXGameUIItemCoolTime::OnRender2D() {
  if (m_iSide == 0) OnDraw();
  ++m_iTick;
}

void CXGameUIItemCoolTime::OnDraw() {
  if (m_bVisible == 0 || IsBattleEnding()) return;
  const float size = m_vScale.x;
  const PVRTVec2 box{kBox.x * size, kBox.y * size};
  const PVRTVec2 corner{m_vPos.x - box.x / 2, m_vPos.y - box.y / 2};
  XRenderDESC plate;
  plate.iAniCurFrame = 6;
  CXRender2D::DrawSpriteSDF(XBattleState::GetSheet(ui_battle23), m_vPos, {0, 0, 0},
                            PVRTVec3{0.8f, 0.8f, 0.8f} * size, &plate);
  if (m_iFamily >= 0 && m_iFamily < 4) {
    const XUnitFamily& family = kUnitFamilies[m_iFamily];
    XUnitIcon icon;
    icon.iFamily = m_iFamily;
    icon.iUnit = std::clamp(m_iUnitID - family.iFirstObject, 0, family.iCount - 1);
    icon.iTick = m_iTick;
    icon.vClip = {corner.x, corner.y, box.x, box.y - 5};
    XRenderDESC desc;
    desc.iCurMotion = 1;
    DressIcon(icon, desc);
    const XIconPlace place = PlaceOfIcon(m_iFamily, icon.iUnit, size);
    DrawUnitIcon(icon, m_vPos + place.vOffset, {place.fScale, place.fScale, place.fScale}, desc);
  }
  const float passed = m_XCoolTimeAttack.fMax > 0
                           ? std::min(m_XCoolTimeAttack.fCharge / m_XCoolTimeAttack.fMax, 1.0f)
                           : 1;
  CXRender2D::DrawRect(corner.x, corner.y, box.x, box.y * passed, {0, 0, 0, 0.5f});
}

CXGameUIItemCoolTimeManager::~CXGameUIItemCoolTimeManager() { Release(); }

void CXGameUIItemCoolTimeManager::OnTransform() {
  OBM_ListAddProc();
  Initialize();
  OnMove();
}

void CXGameUIItemCoolTimeManager::OnRender2D() {
  OnDraw();
  OBM_MessageProc();
  ++m_iTick;
}

void CXGameUIItemCoolTimeManager::OnMove() {
  m_listItem[0].sort([](const auto& a, const auto& b) { return a->m_iSlot < b->m_iSlot; });
  for (int side = 0; side < 2; ++side) {
    const auto count = static_cast<float>(m_listItem[side].size());
    PVRTVec3 place{kRowX - kRowStep / 2 * (count - 1), kRowY, 0};
    for (const auto& badge : m_listItem[side]) {
      badge->m_vPos = place;
      place.x += kRowStep;
      badge->OnTransform();
      const int slot = std::clamp(badge->m_iSlot, 0, 7);
      if (slot != badge->m_iSlot)
        platform::log("%d. CXGameUIItemCoolTimeManager::OnMove %d, %d", badge->m_iSlot < 0 ? 1 : 2,
                      side, badge->m_iSlot);
      if (side == 1) platform::log("e-CXGameUIItemCoolTime %d", slot);
      m_iCoolTick[side][slot] = 1;
    }
  }
  OnCheck();
}

void CXGameUIItemCoolTimeManager::OnCheck() {
  for (int slot = 0; slot < 8; ++slot)
    for (int side = 0; side < 2; ++side) {
      int& tick = m_iCoolTick[side][slot];
      if (tick != 0 && ++tick > kCounterTicks) tick = 0;
    }
}

void CXGameUIItemCoolTimeManager::OnDraw() {
  for (const auto& list : m_listItem)
    for (const auto& badge : list) badge->OnRender2D();
}

CXGameUIItemCoolTime* CXGameUIItemCoolTimeManager::Add(int side, int slot, int family, int unitID,
                                                       float ticks) {
  if (side < 0 || side > 1) return nullptr;
  auto badge = std::make_unique<CXGameUIItemCoolTime>();
  badge->m_iSide = side;
  badge->m_iSlot = slot;
  badge->m_iFamily = family;
  badge->m_iUnitID = unitID;
  badge->m_vScale = {kCreatedScale, kCreatedScale, kCreatedScale};
  badge->m_XCoolTimeAttack.fMax = ticks;
  badge->m_XCoolTimeAttack.fRate = 1;
  badge->m_bVisible = side == 0 ? 1 : 0;
  m_listItem[side].push_back(std::move(badge));
  return m_listItem[side].back().get();
}
