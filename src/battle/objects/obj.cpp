/*
 * Gives things on the battlefield their shared behaviour: movement, animation by ticks, drawing
 * and release. SetMotion picks a motion and loads its frame count and delay from the sheet, so the
 * sheet has to be set before. IncCurTick moves the motion clock on, and OnAnimation compares its
 * last two values to see whether the next frame is due. DrawSprite works on a copy of the render
 * description and draws either a sheet frame with its parts or a plain rectangle of the texture. A
 * release message marks the object and tells the manager, after which DrawSprite draws nothing.
 */
#include "battle/objects/obj.h"

#include <algorithm>
#include <cstring>

#include "app/music.h"
#include "app/systems.h"
#include "battle/objects/obj_manager.h"
#include "battle/objects/render_camera.h"
#include "data/game_singletons.h"
#include "render/render2d.h"
#include "render/sprite.h"
#include "ui/battle/battle_state.h"
#include "ui/battle/game_ui.h"

namespace {

// On a crowded field, things at or behind this depth are drawn without their effects.
constexpr float kBottomBand = 615;
constexpr float kBottomBandFullSide = 585;

constexpr int kSkipEffectModules = 20;

bool IsInBottomBand(const XBattleState& scene, float z) {
  const XBattleGAS& player = scene.m_XBattleGAS[0];
  // With 10 of 10 units the band begins at 585 instead of 615, so something at depth 600 is in it;
  // with 9 of 10 it is not.
  const bool full = player.iUnitCount > player.iUnitTotal - 1;
  return z >= (full ? kBottomBandFullSide : kBottomBand);
}

bool IsAttackMotionWithEffects(int motion) {
  return (motion >= 6 && motion <= 8) || motion == 22 || motion == 25;
}

}  // namespace

CXObj::CXObj() {
  if (CXGames* games = GetGames()) {
    m_pXCamera = games->m_pXCamera.get();
    m_pXObjManager = games->m_pXObjManager.get();
  }
}

CXObj::~CXObj() = default;

void CXObj::OnTransform() { m_vTransform += m_vDelta; }

void CXObj::OnRender2D() { DrawSprite(); }

void CXObj::OnAnimation() {
  if (!m_bAnimation || !m_bAnimationEnable) return;

  bool advance = true;
  if (m_fFrameDelay != 0) {
    const VXSPRITEFRAME* frame = GetCurFrame();
    float own = frame ? static_cast<float>(frame->iDelay) : 0;  // hundredths of a tick
    // A frame without a delay of its own takes the speed as hundredths of a tick: 250 gives 2.5
    // ticks.
    if (m_fAnimationSpeed != 0) {
      own = own != 0
                ? own * std::max(m_fAnimationSpeed, 100.0f) / std::max(m_fFrameDelay * 100, 100.0f)
                : m_fAnimationSpeed;
    }
    // At 2.5 ticks a frame the quotient steps up at motion ticks 3, 5, 8 and 10, so the fractions
    // even out. A frame's own delay counts as at least one tick.
    const float delay = own != 0 ? std::max(own, 100.0f) / 100 : m_fFrameDelay;
    advance = static_cast<unsigned>(m_iMotionTick / delay) >
              static_cast<unsigned>(m_iPrevMotionTick / delay);
  }
  if (!advance) {
    ++m_iFrameTick;
    return;
  }
  int& frame = m_XRenderDESC.iAniCurFrame;
  frame += m_iFrameStep;
  // Tick 0 marks the start of the new frame, which IsAtFrame tests for.
  m_iFrameTick = 0;
  // Only backwards: who plays a motion in a loop forward wraps the frame himself.
  if (m_iFrameStep < 0 && frame < 0 && m_iFrameCount != 0) frame = m_iFrameCount - 1;
}

void CXObj::OnSendMessage(int message, CXObj* /*sender*/) {
  // A second release is ignored, so the manager is told just once.
  if (message != kMessageRelease || IsDeactive()) return;
  if (m_pXObjManager) m_pXObjManager->OBM_SendDelObjMsg(this);
  m_iState = kObjReleased;
}

void CXObj::IncCurTick() {
  ++m_iCurTick;
  m_iPrevMotionTick = m_iMotionTick++;
}

void CXObj::SetMotion(int motion) {
  if (!m_pXSprite) {  // it begins when the sheet comes
    // There is no upper bound to check yet; GetCurAnimation guards against a number beyond the
    // sheet.
    m_XRenderDESC.iCurMotion = std::max(motion, 0);
    return;
  }
  // Asking again for the running motion does not restart it.
  if (motion != m_XRenderDESC.iCurMotion) {
    m_XRenderDESC.iAniCurFrame = 0;
    m_iMotionTick = 0;
    m_iPrevMotionTick = 0;
    m_iFrameTick = 0;
  }
  // In a sheet of 5 motions, 9 becomes 4 and -1 becomes 0.
  m_XRenderDESC.iCurMotion = std::max(std::min(motion, m_pXSprite->nSprCount - 1), 0);
  if (const VXSPRITEANI* animation = GetCurAnimation()) {
    m_iFrameCount = animation->nFrameCount;
    m_fFrameDelay = GetSheetDelay();
  }
}

void CXObj::AddMoveDelta() { m_vTransform += m_vDelta; }

void CXObj::ResetMoveDelta() { m_vDelta = {0, 0, 0}; }

VXSPRITE* CXObj::Create2D(int id) {
  const CXGames* games = GetGames();
  return Create2D(games && games->m_pXSprite ? games->m_pXSprite->GetAppendSDF(id) : nullptr);
}

VXSPRITE* CXObj::Create2D(VXSPRITE* sheet) {
  m_pXSprite = sheet;
  return sheet;
}

void CXObj::SetXSprite(VXSPRITE* sheet, _MyBitmap* bitmap) {
  m_pXSprite = sheet;
  m_pBitmap = bitmap;
}

void CXObj::CreateModule(int count) {
  // The first positive count decides; later calls leave the existing parts alone.
  if (count > 0 && m_pXPartsModule.empty()) m_pXPartsModule.resize(count);
}

void CXObj::SetName(std::string_view name) {
  char* text = m_XRenderDESC.m_cDebugName;
  // One byte stays free for the closing zero. A longer name is cut, and its ID is looked up by the
  // cut name.
  const size_t length = std::min(name.size(), sizeof m_XRenderDESC.m_cDebugName - 1);
  std::memset(text, 0, sizeof m_XRenderDESC.m_cDebugName);
  name.copy(text, length);
  CXGameUISingletons* names = CXGameUISingletons::GetInstPtr();
  m_XRenderDESC.m_iNameID = names ? names->GetObjectNameID({text, length}) : 0;
}

void CXObj::SetTypeCollide(float& x, float& y, float& width, float& height) const {
  width = m_vCollide.x;
  height = m_vCollide.y;
  switch (m_iTypeCollide) {
    case 2: height /= 2; break;
    // With no size for the moment, the corner falls on the position itself; the real size returns
    // below.
    case 3: width = height = 0; break;
    case 4: std::swap(width, height); break;
  }
  // At 100, 200 with size 40 by 60 the corner is 80, 140; type 2 gives 80, 170 and height 30. Type
  // 1 keeps this corner but takes the size of m_vCollideSub.
  x = m_vTransform.x - width / 2;
  y = m_vTransform.y - height;
  if (m_iTypeCollide == 1) {
    width = m_vCollideSub.x;
    height = m_vCollideSub.y;
  } else if (m_iTypeCollide == 3) {
    width = m_vCollide.x;
    height = m_vCollide.y;
  }
}

void CXObj::SetObjSortCountDepthZ(int index) {
  if (!m_bSortDepthZ || !m_pXObjManager) return;
  float& nudge = m_pXObjManager->m_fSortDepth[index];
  // The nudge is shared by objects that pass the same index and starts again at 0 once past 0.05.
  // Repeated calls for one object add up.
  m_vTransform.z += nudge;
  nudge += 0.001f;
  if (nudge > 0.05f) nudge = 0;
}

void CXObj::SetPlayWave(int sound, int frame, int tick, int kind) {
  if (frame >= 0 && (m_XRenderDESC.iAniCurFrame != frame || m_iFrameTick != tick)) return;
  CXMusic::OnPlayWave(sound, static_cast<CXMusic::eXWaveTypeCount>(kind));
}

void CXObj::DrawSprite() {
  if (!m_pXSprite || IsDeactive()) return;

  XRenderDESC desc = m_XRenderDESC;
  const PVRTVec3 pos = m_vTransform + m_vDrawOffset;
  desc.m_bProjection = m_bProjection;
  desc.m_fProjectionZ = pos.z;

  if (!m_bSpriteSheet) {
    desc.m_pBitmap = m_pXSprite->pBitmap;
    CXRender2D::DrawSprite(pos.x, pos.y, m_fBmpWidth, m_fBmpHeight, m_fBmpSrcX, m_fBmpSrcY,
                           m_fBmpSrcWidth, m_fBmpSrcHeight, &desc);
    return;
  }

  // The copy borrows the parts for this one drawing, so nobody has to free a list.
  desc.m_pPartsModule = m_pXPartsModule.data();
  desc.m_iPartsModuleCount = static_cast<int>(m_pXPartsModule.size());
  if (m_pBitmap && m_pBitmap->pTexture) desc.m_pBitmap = m_pBitmap;

  const XBattleState* scene = GetBattleState();
  if (scene && scene->GetGameTotalUnitCount() && IsInBottomBand(*scene, pos.z)) {
    if (m_iGroup == kGroupEnemy || m_iGroup == kGroupPlayer) {
      if (IsAttackMotionWithEffects(desc.iCurMotion)) desc.m_iEffectFilter = kSkipEffectModules;
    } else if (m_iGroup >= kGroupEnemyShoot && m_iGroup <= kGroupFx) {
      if (m_bHideBottom) return;
      if (m_bSkipModulesBottom) desc.m_iEffectFilter = kSkipEffectModules;
    }
  }
  CXRender2D::DrawSpriteSDF(m_pXSprite, pos, m_vRotate, m_vScale, &desc);
}

float CXObj::GetSheetDelay() const {
  const VXSPRITEANI* animation = GetCurAnimation();
  if (!animation) return m_fFrameDelay;
  // With the switch on, a sheet delay of 0.03 means 3 ticks.
  return animation->fDelay * (m_bTimingHundredths ? 100 : 1);
}

const VXSPRITEANI* CXObj::GetCurAnimation() const {
  if (!m_pXSprite || !m_pXSprite->pVxAni) return nullptr;
  const int motion = m_XRenderDESC.iCurMotion;
  return motion >= 0 && motion < m_pXSprite->nSprCount ? &m_pXSprite->pVxAni[motion] : nullptr;
}

CXPlayer* CXObj::GetFollowed() const { return m_pXCamera ? m_pXCamera->m_pTarget : nullptr; }

const VXSPRITEFRAME* CXObj::GetCurFrame() const {
  return m_pXSprite ? m_pXSprite->GetFrame(m_XRenderDESC.iCurMotion, m_XRenderDESC.iAniCurFrame)
                    : nullptr;
}
