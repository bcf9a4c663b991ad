#include "battle/units/children.h"
#include "data/constants.h"
#include "data/sheet_ids.h"
#include "platform/picture.h"
#include "render/geometry.h"
#include "render/sprite_sheet.h"
#include "ui/battle/damage_display.h"
#include "ui/battle/game_ui.h"

// Signs on the screen that belong to a unit, and its gauges in the HUD.

namespace {

constexpr int kBossList = 2, kObjectList = 3;
constexpr int kBossKind = 1, kObjectKind = 3;

CXGameUIDamageDisplay* OpenDisplay(CXPlayer& unit, int list, int kind, const PVRTVec3& pos) {
  CXGameUIManager* manager = GetGameUIManager();
  if (manager == nullptr) return nullptr;
  manager->DeleteObj(&unit, list);
  CXGameUIDamageDisplay* display = manager->CreateObj(kind);
  if (display != nullptr) display->m_vPos = pos;
  return display;
}

}  // namespace

// Points from the edge of the screen to a unit outside it.
CXPlayer* CreateArrow(const ChildOrder& order) {
  CXFx* arrow = MakeChildFx(order.unit, ui_battle12, 2, {0, 0, 0}, 617);
  if (arrow == nullptr) return nullptr;
  RunOn(*arrow);
  FollowMaster(*arrow, &order.unit, {0, 0, 0});
  arrow->m_bClipping = 0;
  arrow->m_vParallax = {0, 0, 0};
  arrow->m_vLinkAxis = {0, 0, 0};
  arrow->m_vTransform = {30, 200, CXGeometry::GetGameModeProjZ()};
  arrow->m_bSortDepthZ = 0;
  arrow->SetName("UI_BATTLE12_03_ARROW");
  order.unit.m_ppTarget[ID_TARGET_LINK] = arrow;
  return arrow;
}

// A whole picture below the unit.
CXPlayer* CreateBanner(const ChildOrder& order) {
  CXFx* banner = MakeChildFx(order.unit, ui_battle18, 0, {0, 0, 0});
  if (banner == nullptr) return nullptr;
  const _MyBitmap* bitmap = banner->m_pXSprite != nullptr ? banner->m_pXSprite->pBitmap : nullptr;
  if (bitmap != nullptr && bitmap->pTexture != nullptr) {
    banner->m_fBmpWidth = banner->m_fBmpSrcWidth = static_cast<float>(bitmap->pTexture->width());
    banner->m_fBmpHeight = banner->m_fBmpSrcHeight = static_cast<float>(bitmap->pTexture->height());
  }
  banner->m_bSpriteSheet = 0;
  FollowMaster(*banner, &order.unit, {-banner->m_fBmpWidth / 2, 20, -0.5f});
  banner->m_vLinkFlip = {0, 1, 1};
  return banner;
}

CXPlayer* ShowBossBar(const ChildOrder& order) {
  CXPlayer& unit = order.unit;
  if (!unit.IsStageBoss()) return nullptr;
  CXGameUIDamageDisplay* bar = OpenDisplay(unit, kBossList, kBossKind, g_vCreateIDOffset02);
  if (bar == nullptr) return nullptr;
  bar->SetHP(&unit);
  bar->m_iLifeTick = 0;
  return nullptr;
}

// What the steered unit carries; kChildCarriedHP fades.
CXPlayer* ShowCarriedBar(const ChildOrder& order) {
  CXPlayer& unit = order.unit;
  if (unit.m_bControl == 0) return nullptr;
  CXGameUIDamageDisplay* bar = OpenDisplay(unit, kObjectList, kObjectKind, g_vCreateIDOffset01);
  if (bar == nullptr) return nullptr;
  const XObjectState& carried = unit.m_XObjectState;
  if (order.id == kChildCarriedHP) {
    bar->SetHP(carried.fHP, carried.fFullHP);
    bar->m_iLifeTick = 20;
  } else {
    bar->SetHP(&unit);
    bar->m_iLifeTick = 0;
  }
  bar->m_iIcon = carried.iID / 6;
  return nullptr;
}
