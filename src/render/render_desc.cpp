#include "render/render_desc.h"

#include <algorithm>

XRenderDESC XRenderDESC::Zero() {
  XRenderDESC desc;
  desc.m_fAlpha = 0;
  return desc;
}

void XRenderDESC::Reset() {
  const int flip = m_iFlip;
  *this = {};
  m_iFlip = flip;
}

void XRenderDESC::AppendModule(const PVRTVec2& pos, _MyBitmap* bitmap, XPartsModule*) {
  auto* list = new XPartsModule[m_iPartsModuleCount + 1];
  std::copy_n(m_pPartsModule, m_iPartsModuleCount, list);
  list[m_iPartsModuleCount].m_vPos = pos;
  list[m_iPartsModuleCount].m_pBitmap = bitmap;
  delete[] m_pPartsModule;
  m_pPartsModule = list;
  ++m_iPartsModuleCount;
}

void XRenderDESC::Release() {
  delete[] m_pPartsModule;
  m_pPartsModule = nullptr;
  m_iPartsModuleCount = 0;
}
