/*
 * Shared helpers of the list panels: they scroll a group and keep it within its ends, sort taps on
 * row buttons by where they fell, and reach the saves and the shop's message.
 */
#include "ui/panels/list_panel.h"

#include <algorithm>
#include <cmath>

#include "app/mouse.h"
#include "app/systems.h"
#include "app/transform.h"
#include "app/view_shells.h"
#include "battle/objects/collide.h"
#include "data/file_io.h"
#include "ui/widgets/list_scroll.h"
#include "ui/widgets/popup.h"

void ScrollPanel(const XListLook& look, XPanelScroll& scroll, int rows) {
  float& offset = scroll.vOffset.y;
  // Since 0 means no target, a glide to exactly 0 can't be asked for.
  if (scroll.fTarget == 0) {
    const XListRules rules{
        {look.rect.x, look.rect.y}, {look.rect.z, look.rect.w}, 1.65f, 5, look.pitch, 0};
    DragList(*GetMouse(), rules, {scroll.vOffset, scroll.vMotion, scroll.bTouched});
  } else {
    float step = 0;
    CXTransform::Delta(step, offset, scroll.fTarget, 0.4f);
    offset += step;
  }
  const float half = look.pitch / 2;
  const float last = static_cast<float>(1 - rows) * look.pitch;
  offset = std::min(offset, look.rect.y + half);
  // With a pitch of 150 and four rows the offset stops at -375, half a pitch short of the -450
  // that would bring the last row to the top.
  offset = std::max(offset, look.halfRowAlways || rows > 1 ? last + half : last);
}

RowTap GetRowTap(const XListLook& look, const PVRTVec4& button) {
  XTouchControl touch;
  if (GetMouse()->IsTouched(ID_TOUCH_ENDED, {button.x, button.y}, {button.z, button.w}, &touch) !=
      1)
    return RowTap::kNone;
  return CXCollide::IsRect2D({touch.m_vPos.x, touch.m_vPos.y, 1, 1}, look.rect) ? RowTap::kInside
                                                                                : RowTap::kOutside;
}

XSheetFrame GetRowFrame(int sheet, const XUISpriteButton& place, const PVRTVec3& row) {
  return {sheet,
          place.m_iAni,
          place.m_iFrame,
          {row.x + place.m_vPos.x, row.y + place.m_vPos.y},
          place.m_vScale.x};
}

// Casting NaN or a float beyond int's range is undefined, so both are caught first. The fraction
// is dropped: 2.9 gives 2.
int GetWhole(float value) {
  return std::isnan(value) ? 0 : static_cast<int>(std::clamp(value, -1e9f, 1e9f));
}

void StoreGameSaves() {
  StoreSave<CXFileIOGame>();
  StoreSave<CXFileIOGameExt>();
}

CXGameUIPopUp* OpenShopPopUp(int kind, int state) {
  const CXRenderShopUI* shop = GetShopUI();
  CXGameUIPopUp* popup = shop != nullptr ? shop->m_pPopUp : nullptr;
  if (popup == nullptr) return nullptr;
  popup->m_iKind = kind;
  popup->m_iState = state;
  return popup;
}
