#include "platform/picture.h"
#include "render/render2d.h"
#include "render/render_desc.h"

namespace {

using platform::Factor;

// Modes 5 to 19 are steps towards opaque.
constexpr int kFirstStep = 5;
constexpr int kStepCount = 15;

bool IsGrey(const PVRTVec4& colour, float value) {
  return colour.r == value && colour.g == value && colour.b == value;
}

void Blend(const XRenderDESC& desc) {
  const int mode = desc.m_iRenderMode;
  if (mode == 1 || (mode >= kFirstStep && mode < kFirstStep + kStepCount))
    platform::blend(Factor::srcAlpha, Factor::oneMinusSrcAlpha);
  else if (mode == 3 || (mode == 4 && IsGrey(desc.m_vColor, 1)))
    platform::blend(Factor::srcAlpha, Factor::one);
  else if ((mode == 2 || mode == 4) && IsGrey(desc.m_vColor, 0))
    platform::blend(Factor::zero, Factor::oneMinusSrcAlpha);
  else if (mode == 2 || mode == 4)
    platform::blend(Factor::srcColor, Factor::oneMinusSrcAlpha);
  else
    platform::blend(Factor::one, Factor::oneMinusSrcAlpha);
}

}  // namespace

void CXRender2D::SetAlpha(XRenderDESC& desc) {
  const int mode = desc.m_iRenderMode;
  if (mode == 0)
    desc.m_vColor = {1, 1, 1, 1};
  else if (mode == 1)
    desc.m_vColor = {1, 1, 1, 0.5f};
  else if (mode == 3)
    desc.m_vColor = {1, 1, 1, desc.m_fAlpha / 255.0f};
  else if (mode >= kFirstStep && mode < kFirstStep + kStepCount)
    desc.m_vColor = {1, 1, 1, static_cast<float>(mode - kFirstStep) / kStepCount};
}

void CXRender2D::SetBlendFunc(const XRenderDESC* desc) {
  if (desc != nullptr)
    Blend(*desc);
  else
    platform::blend(Factor::one, Factor::oneMinusSrcAlpha);
}
