#include "ui/lobby/parts_widgets.h"

#include "app/surface.h"
#include "app/system_files.h"
#include "app/view_shells.h"
#include "data/file_io.h"
#include "render/render2d.h"
#include "ui/widgets/sheet_button.h"

namespace {

constexpr int kSheet = 893, kFirstPictures = 939;
constexpr float kLift = 6, kWindow = 105, kBadgeHeight = 37;

// What the shop view has selected; nothing outside it.
const CXRenderShopUI& GetSelection() {
  static const CXRenderShopUI none;
  const CXRenderShopUI* shop = GetShopUI();
  return shop != nullptr ? *shop : none;
}

}  // namespace

bool CXGameUIPartsCostume::IsOwned() const {
  return GetSave<CXFileIOGame>()->m_XParts[m_iPart][m_iType][m_iItem].bBuy != 0;
}

bool CXGameUIPartsCostume::IsEquipped() const {
  return GetSave<CXFileIOGameExt>()
             ->m_XPlayerLevelIO[kLevelHeroes][m_iPart]
             .XParts[m_iItem]
             .fValue == static_cast<float>(m_iType);
}

PVRTVec3 CXGameUIPartsCostume::GetLiftedPos() const {
  const bool lifted = m_iKind == kPartCell && m_bRaised != 0;
  return m_vPos - PVRTVec3{0, lifted ? kLift * m_vScale.x : 0, 0};
}

void CXGameUIPartsCostume::DrawFrame(int motion, int frame, const PVRTVec3& pos,
                                     int moduleMode) const {
  XRenderDESC desc;
  desc.m_iModuleMode = moduleMode;
  DrawSheetFrame({kSheet, motion, frame, {pos.x, pos.y}, m_vScale.x, m_vScale.y}, desc);
}

void CXGameUIPartsCostume::OnMove() {
  constexpr int kBlinks = 1;  // selection mode
  const CXRenderShopUI& shop = GetSelection();
  m_bRaised = 1;
  if (m_iKind == kPartCell && m_iItem == shop.m_iSelectItem)
    m_bRaised = shop.m_iSelectMode == kBlinks && m_iCurTick % 40 >= 20;
  ++m_iCurTick;
}

void CXGameUIPartsCostume::OnDraw() {
  DrawSelectedBack();
  DrawParts();
  DrawSelectedFront();
}

void CXGameUIPartsCostume::DrawSelectedBack() const {
  constexpr int kMarks = 2, kGlow = 11;  // selection mode, render mode
  if (m_bFrame == 0) return;
  if (m_iKind == kTypeCell) {
    const int motion = m_bPicture == 0 ? 24 : !IsOwned() ? 11 : IsEquipped() ? 12 : 10;
    DrawFrame(motion, 0, m_vPos);
  }
  if (m_iKind != kPartCell) return;
  const CXRenderShopUI& shop = GetSelection();
  DrawFrame(1, 0, m_vPos);
  if (m_iType == 0) DrawFrame(m_bRaised != 0 ? 29 : 27, m_iItem, m_vPos);
  if (shop.m_iSelectMode == kMarks && shop.m_iSelectItem == m_iItem)
    DrawFrame(1, 1, m_vPos, m_iType == 0 ? kGlow : 0);
  if (m_bRaised != 0 && m_iType != 0) DrawFrame(26, 0, m_vPos);
}

void CXGameUIPartsCostume::DrawParts() const {
  if (m_bPicture == 0 || IsEmpty()) return;
  const PVRTVec3 pos = GetLiftedPos();
  const float width = kWindow * m_vScale.x;
  CXSurface::OnBeginClip({pos.x - width / 2, pos.y - width / 2, width, width});
  DrawSheetFrame(
      {kFirstPictures + m_iPart, m_iItem, m_iType, {pos.x, pos.y}, m_vScale.x, m_vScale.y});
  CXSurface::OnEndClip({1, 1, 1, 1});
}

void CXGameUIPartsCostume::DrawSelectedFront() const {
  if (m_bFrame == 0 || (m_iKind != kPartCell && m_iKind != kTypeCell)) return;
  DrawFrame(26, 1, GetLiftedPos());
  if (m_iKind == kTypeCell && m_bPicture != 0 && GetSelection().m_iSelectType[m_iItem] == m_iType)
    DrawFrame(13, IsEquipped() ? 1 : 0, m_vPos);
}

void CXGameUIPartsTypeList::OnDraw() {
  CXGameUIPartsCostume::OnDraw();
  if (m_bPicture == 0 || m_bFrame == 0 || IsEmpty()) return;
  const PVRTVec3 badge{0, kBadgeHeight * m_vScale.x, 0};
  if (m_iKind == kTypeCell && IsEquipped()) DrawFrame(28, 0, m_vPos - badge);
  const PVRTVec3 label = GetLiftedPos() + badge;
  CXRender2D::DrawString(1, "+" + CXSystemFiles::ToString(m_fLV + 1), {label.x, label.y},
                         40 * m_vScale.x, {1, 1, 1}, TextHAlignment::center,
                         TextVAlignment::center);
}
