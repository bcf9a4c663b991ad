#include "battle/objects/fx.h"

#include <algorithm>
#include <cstdlib>

#include "app/systems.h"
#include "battle/objects/create_obj.h"
#include "battle/objects/render_camera.h"
#include "data/map_loader.h"
#include "data/object_names.h"
#include "ui/battle/battle_state.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/stage/stage.h"

namespace {

constexpr int kFadeOpaque = 19;  // stepped fades run through the render modes 19 to 5
constexpr int kFadeLast = 5;
constexpr int kFadeByAlpha = 3;
constexpr int kAlphaStep = 20;
constexpr int kShakeTicks = 10;

bool IsStepped(int fade) { return fade >= kFadeLast && fade <= kFadeOpaque; }

}  // namespace

CXFx* CreateLike(const CXPlayer& from) {
  CXFx* fx = CXCreateObj::SetFx();
  if (!fx) return nullptr;
  fx->m_vTransform = from.m_vTransform;
  fx->m_vScale = from.m_vScale;
  fx->m_XRenderDESC.m_iFlip = from.m_XRenderDESC.m_iFlip;
  return fx;
}

CXFx* CreateLike(const CXPlayer& from, VXSPRITE* sheet, int motion) {
  CXFx* fx = CreateLike(from);
  if (!fx) return nullptr;
  fx->Create2D(sheet);
  fx->SetMotion(motion);
  return fx;
}

CXFx* CreateLike(const CXPlayer& from, int sheet, int motion) {
  CXFx* fx = CreateLike(from);
  if (!fx) return nullptr;
  fx->Create2D(sheet);
  fx->SetMotion(motion);
  return fx;
}

CXFx::CXFx() {
  m_iTypeCollide = 2;
  m_bDamageEnable = 0;
  m_bAppear = 0;
  m_bDeltaMax = 0;
  m_XRenderDESCFX.m_fAlpha = 0;
}

void CXFx::OnTransform() {
  Initialize();
  OnMove();
  OnCollide();
  OnRotate();
  OnCheck();
}

void CXFx::Initialize() {
  if (m_iCurTick != 0) return;
  m_vRotateSpeedSaved = m_vRotateSpeed;
  m_vTransform += m_vLinkOffset;
  m_vStartPos = m_vTransform;
  SetObjSortCountDepthZ(4);
  if (m_bJumpCountEnable) m_vSpeed.x = std::abs(m_vDelta.x);
  if (m_iDelayTick != 0) m_bAnimationEnable = 0;
}

void CXFx::OnRender2D() {
  if (!m_bVisible || !m_bEnable) return;
  if (OnRenderCount() || OnRenderFont()) return;
  if (m_bAlphaFX) {
    m_XRenderDESC.m_iRenderMode = m_XRenderDESC.m_iModuleMode = m_XRenderDESCFX.m_iRenderMode;
    m_XRenderDESC.m_fAlpha = m_XRenderDESCFX.m_fAlpha;
    m_XRenderDESC.m_vColor = m_XRenderDESCFX.m_vColor;
  }
  CXObj::OnRender2D();
  OnDrawColoredAlpha();
  OnDrawDuplicate();
}

void CXFx::OnAnimation() {
  CXObj::OnAnimation();
  if (GetNameID() == objectName("Fx-ID_CREATE_FX_PARTICLE11")) {
    OnAnimationStun();
    return;
  }
  if (m_iDeleteTick != 0) m_bDeactive = 1;
  int& frame = m_XRenderDESC.iAniCurFrame;
  if (frame > m_iFrameCount - 1 || (m_iFrameCount == 1 && m_bAnimation)) {
    frame = m_bHoldLastFrame ? std::max(m_iFrameCount - 1, 0) : 0;
    if (m_bDeleteAnimationEnd) m_bDeactive = 1;
  }
  OnDeactive();
}

// Carries an armed end out: at once, at its tick, or by fading from there.
void CXFx::OnDeactive() {
  if (!m_bDeactive) return;
  if (m_iDeleteTick != 0 && m_iCurTick <= m_iDeleteTick) return;
  if (m_iDeleteTick == 0 || !m_bDeleteAlpha) {
    OnSendMessage(kMessageRelease, this);
    return;
  }
  const int past = m_iCurTick - m_iDeleteTick - 1;
  if (IsStepped(m_iDeleteAlpha)) {
    int& mode = m_XRenderDESC.m_iRenderMode;
    if (past == 0) m_fDeleteAlphaStart = static_cast<float>(mode ? mode : m_iDeleteAlpha);
    mode = m_XRenderDESC.m_iModuleMode = static_cast<int>(m_fDeleteAlphaStart - past);
    if (mode < kFadeLast) OnSendMessage(kMessageRelease, this);
  } else if (m_iDeleteAlpha == kFadeByAlpha) {
    float& alpha = m_XRenderDESC.m_fAlpha;
    if (past == 0) m_fDeleteAlphaStart = alpha;
    alpha = m_fDeleteAlphaStart - static_cast<float>(kAlphaStep * past);
    if (alpha >= 0) return;
    alpha = 0;
    OnSendMessage(kMessageRelease, this);
  }
}

// Fades in. True: nothing else is to happen in this tick.
bool CXFx::OnInitialAlpha() {
  if (!m_bInitialAlpha || !m_bDeleteAlpha) return false;
  if (IsStepped(m_iDeleteAlpha)) {
    int& mode = m_XRenderDESC.m_iRenderMode;
    mode = m_XRenderDESC.m_iModuleMode = m_iCurTick + kFadeLast;
    if (m_iInitialAlpha != 0 && mode >= m_iInitialAlpha) {
      mode = m_iInitialAlpha;
      m_bInitialAlpha = 0;
      return true;
    }
    if (mode > kFadeOpaque) {
      mode = 0;
      m_bInitialAlpha = 0;
    }
  } else if (m_iDeleteAlpha == kFadeByAlpha) {
    float& alpha = m_XRenderDESC.m_fAlpha;
    alpha = static_cast<float>(10 * m_iCurTick);
    m_XRenderDESC.m_iRenderMode = m_XRenderDESC.m_iModuleMode = 3;
    if (m_iInitialAlpha != 0 && alpha > static_cast<float>(m_iInitialAlpha)) {
      alpha = static_cast<float>(m_iInitialAlpha);
      m_bInitialAlpha = 0;
      return true;
    }
    if (alpha > 255) {
      alpha = 255;
      m_bInitialAlpha = 0;
    }
  }
  return false;
}

void CXFx::OnSendMessage(int message, CXObj* sender) {
  if (IsDeactive() || message != kMessageRelease) return;
  m_pMessageSender = sender;
  Release();
  m_pMessageSender = nullptr;
  CXObj::OnSendMessage(message, sender);
}

void CXFx::OnCheckRelease() {
  if (!m_bLinkLife) {
    CXPlayer::OnCheckRelease();
    return;
  }
  // A master that has left counts as a dead one: the effect may still fade.
  m_bReleaseWithMaster = 0;
  EndWithOwner();
}

void CXFx::EndWithOwner() {
  m_bDeleteAnimationEnd = 1;
  m_bDeactive = 1;
  m_iDeleteTick = m_iCurTick;
  m_ppTarget[ID_TARGET_LINK] = nullptr;
  m_bLinkLife = 0;
}

void CXFx::OnCheck() {
  OnCheckCreateAppear();
  OnCheckReleaseDisappear();
  OnCheckFxArea();
  CheckReleaseTargetLink();

  if (m_iShake != 0) {
    m_vDrawOffset.x = static_cast<float>(m_iShake % 2 * 10 - 5);
    if (++m_iShake > kShakeTicks) {
      m_iShake = 0;
      m_vDrawOffset = {0, 0, 0};
    }
  }
  if (m_iType == 606) OnPop();
  if (m_iDelayTick != 0 && m_iCurTick >= m_iDelayTick) {
    m_bEnable = m_bDamageEnable = m_bAnimationEnable = 1;
    if (m_vDelayDelta != PVRTVec3{0, 0, 0}) m_vDelta = m_vDelayDelta;
    m_iDelayTick = 0;
  }
}

// A sprite that swells and shrinks back.
void CXFx::OnPop() {
  int size = 60 + m_iCurTick * 10;
  if (m_iCurTick >= 16) {
    size = 60 - m_iCurTick * 10;
    m_vDelta.y = 0;
  }
  if (size > 72) {
    size = 72;
    m_vDelta.y = 0;
  }
  const float scale = static_cast<float>(std::max(size, 60)) / 100;
  m_vScale = {scale, scale, scale};
}

// Flying body parts and thrown objects stay on the field.
void CXFx::OnCheckFxArea() {
  switch (GetNameID()) {
    case objectName("ID_CREATE_FX_PARTS01-HEAD"):
    case objectName("ID_FX_ENEMY101-HEAD"):
    case objectName("Shoot-Object-Throw"):
    case objectName("ID_CREATE_FX_PARTS01-ARMS"): break;
    default: return;
  }
  const XBattleState* scene = GetBattleState();
  const CXGameUIStage* stage = GetGameUIStage();
  if (!scene || !stage || !m_pXCamera) return;
  const float w = m_vCollide.x;
  float& x = m_vTransform.x;

  if (m_iGroup == kGroupFx) {
    x = std::min(std::max(x, scene->m_fStageAreaLeft + w / 2), scene->m_fStageAreaRight - w / 2);
    const float limit =
        stage->m_fCameraRight != 0 ? stage->m_fCameraRight : m_pXCamera->m_fAreaRight;
    const int area = std::clamp(stage->m_iCurrentArea, 0, 9);
    if (limit != 0 && !stage->m_XAreaPointSet[area].bPass && x <= limit) x = std::min(x, limit - w);
  }
  if (stage->m_bMapEdge) {
    x = std::max(x, m_pXCamera->m_fAreaLeft + 108 + w / 2);
    const CXMapLoader* map = GetMapLoader();
    if (map && map->m_iTileX > 0) x = std::min(x, map->m_iTileX * 54.0f - 270 - w / 2);
  }
}

void CXFx::SetDeleteAlpha(int kind) {
  m_iDeleteAlpha = kind;
  m_bDeleteAlpha = kind != 0;
}

void CXFx::SetInitialAlpha(int level) {
  m_bInitialAlpha = 1;
  m_iInitialAlpha = level;
}

void CXFx::SetAlphaFX(const XRenderDESC& desc) {
  m_XRenderDESCFX = desc;
  m_bAlphaFX = 1;
}

void CXFx::SetTargetDelta(const PVRTVec3& delta, int tick, int slowTick) {
  m_vTargetDelta = delta;
  m_iTargetDeltaTick = tick;
  m_iTargetSlowTick = slowTick;
}
