#include "ui/panels/coupons.h"

namespace {

constexpr XListLook kLook{{250, 175, 645, 425}, 238, 25, false};

}  // namespace

CXGameUICouponsManager::CXGameUICouponsManager() : CXListPanel(kLook) { SetList(); }

void CXGameUICouponsManager::SetList() {
  ResetScroll();
  Release();
  SetCoupons();
  SetCouponsSort();
}

void CXGameUICouponsManager::OnTransform() {
  OBM_ListAddProc();
  Scroll(0);
}

void CXGameUICouponsManager::OnRender2D() {
  XRenderDESC desc = XRenderDESC::Zero();
  desc.m_iRenderMode = 16;
  DrawSheetFrame({900, 0, 0, {m_look.rect.x, 165}}, desc);
  DrawRows(0);
  OBM_MessageProc();
  ++m_iTick;
}
