#include "battle/objects/fx.h"

CXFx::CXFx() {
  m_iTypeCollide = 2;
  m_bDamageEnable = 0;
  m_bAppear = 0;
  m_bDeltaMax = 0;
  m_XRenderDESCFX.m_fAlpha = 0;
}

void CXFx::OnTransform() {}

void CXFx::OnRender2D() {}

void CXFx::OnAnimation() {}

void CXFx::OnSendMessage(int /*message*/, CXObj* /*sender*/) {}

void CXFx::OnCheck() {}

void CXFx::OnCheckRelease() {}

void CXFx::Initialize() {}

void CXFx::OnMove() {}

void CXFx::OnCollide() {}

void CXFx::Release() {}

void CXFx::OnCollideLanding(CXObj* /*surface*/) {}

void CXFx::OnCollideWall(CXObj* /*wall*/) {}

void CXFx::SetDeleteAlpha(int /*kind*/) {}

void CXFx::SetInitialAlpha(int /*level*/) {}

void CXFx::SetAlphaFX(const XRenderDESC& /*desc*/) {}

void CXFx::SetTargetDelta(const PVRTVec3& /*delta*/, int /*tick*/, int /*slowTick*/) {}

void CXFx::OnDeactive() {}

void CXFx::SetJumpCount() {}

void CXFx::OnCheckFxArea() {}
