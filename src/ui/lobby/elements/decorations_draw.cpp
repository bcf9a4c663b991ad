#include <algorithm>
#include <iterator>

#include "app/mouse.h"
#include "app/surface.h"
#include "app/system_files.h"
#include "data/layout.h"
#include "data/sheet_ids.h"
#include "render/font_manager.h"
#include "render/render2d.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/scene.h"
#include "ui/lobby/elements/draw_parts.h"
#include "ui/lobby/elements/element_catalogue.h"
#include "ui/lobby/elements/mini_shop.h"

namespace {

constexpr float kHeldFactor = 1.1f;
constexpr PVRTVec4 kUnitList = g_vMenuArea01, kSuitList = g_vMenuArea02, kItemList = g_vMenuArea03;

// --- The selected card ---

struct FrameRule {
  int iFirst, iLast;
  const PVRTVec4* pClip;
  bool bAlways;  // locked cards too
};
constexpr FrameRule kFrameRules[] = {
    {kHeroCards.iFirst, kHeroCards.iLast, &kUnitList, false},
    {kDroidCards.iFirst, kDroidCards.iLast, &kUnitList, false},
    {kBugCards.iFirst, kBugCards.iLast, &kUnitList, false},
    {kDevilCards.iFirst, kDevilCards.iLast, &kUnitList, false},
    {kToolCards.iFirst, kToolCards.iLast, &kItemList, false},
    {kShipCards.iFirst, kShipCards.iLast, &kUnitList, false},
    {kWeaponCards.iFirst, kWeaponCards.iLast, &kItemList, false},
    {kFactoryCards.iFirst, kFactoryCards.iLast, &kItemList, true},
    {kSuitCards.iFirst, kSuitCards.iLast, &kSuitList, false},
};

}  // namespace

void CXGameUIBattleMiniShop::DrawAlertIcon(PVRTVec3 pos, PVRTVec3 scale, int count) {
  XRenderDESC desc;
  desc.iCurMotion = 16;
  CXRender2D::DrawSpriteSDF(CXGameUIScene::GetSheet(ui_battle06), pos, {0, 0, 0}, scale, &desc);
  CXRender2D::DrawString(ID_FONT_BOLD_NO_OUTLINE, CXSystemFiles::GetComma(count), {pos.x, pos.y},
                         60 * scale.x, {1, 1, 1}, TextHAlignment::center, TextVAlignment::center);
}

void CXGameUIBattleMiniShop::DrawSelectedRect() {
  if (GetGameUIScene()->m_iMiniShopSelectID != m_iID) return;
  if (m_iID >= kCostumeCards.iFirst && m_iID <= kCostumeCards.iLast) return;
  const float scale = 0.8f * (m_pButton[0].m_iPress != 0 ? kHeldFactor : 1);
  const auto* rule = std::find_if(
      std::begin(kFrameRules), std::end(kFrameRules),
      [this](const FrameRule& row) { return m_iID >= row.iFirst && m_iID <= row.iLast; });
  if (rule == std::end(kFrameRules)) {
    DrawSelectFrame(m_vPos, m_vScale * scale);
    return;
  }
  const bool unit =
      rule->pClip == &kUnitList && !(m_iID >= kShipCards.iFirst && m_iID <= kShipCards.iLast);
  const bool weapon = m_iID >= kWeaponCards.iFirst && m_iID <= kWeaponCards.iLast;
  if ((!rule->bAlways && m_bEnabled == 0) || (unit && m_bHideSelect != 0) ||
      (weapon && m_bClipTest == 0))
    return;
  CXSurface::OnBeginClip(*rule->pClip);
  DrawSelectFrame(m_vPos, m_vScale * scale);
  CXSurface::OnEndClip({1, 1, 1, 1});
}
