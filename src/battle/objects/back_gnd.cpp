#include "battle/objects/back_gnd.h"

#include <cmath>

#include "battle/objects/create_obj.h"
#include "battle/objects/obj_manager.h"
#include "battle/objects/render_camera.h"
#include "battle/structures/base.h"
#include "battle/structures/box.h"
#include "battle/units/player.h"
#include "data/game_params.h"
#include "platform/log.h"
#include "render/sprite_sheet.h"
#include "ui/battle/battle_state.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/stage/stage.h"

namespace {

constexpr float kRowPieces = 6;
constexpr float kPiecesBehindBase = 2;  // the training looks at the base from farther away

// Modes in which the rows run along with the player's base.
bool FollowsBase() {
  const CXGameUIParams* params = CXGameUIParams::GetInstPtr();
  return params && params->IsBaseMarch();
}

bool IsStageMode() {
  const CXGameUIParams* params = CXGameUIParams::GetInstPtr();
  return !params || params->m_iGameMode == MODE_STAGE;
}

const CXPlayer* GetLivingBase() {
  const XBattleState* scene = GetBattleState();
  const CXBox* base = GetSideBase(0);
  return base && base->m_fHP != 0 && scene->m_iBattleTick != 0 ? base : nullptr;
}

}  // namespace

void CXBackGnd::OnTransform() {
  m_vTransform += m_vDelta;
  OnCheck();
}

void CXBackGnd::OnRender2D() {
  if (m_fBmpWidth != 0 && m_fBmpHeight != 0) {
    m_vDrawOffset.x = -m_vCollide.x / 2;
    m_vDrawOffset.y = -m_vCollide.y / 2;
    m_bSpriteSheet = 0;
  }
  CXObj::OnRender2D();
}

void CXBackGnd::OnAnimation() {
  if (m_iFrameCount < 2) return;
  CXObj::OnAnimation();
  if (m_XRenderDESC.iAniCurFrame > m_iFrameCount - 1) m_XRenderDESC.iAniCurFrame = 0;
}

void CXBackGnd::OnCheck() {
  if (IsDeactive() || !m_pXCamera || !m_pXCamera->m_pTarget) return;
  if (FollowsBase()) {
    OnCheckBaseRow();
  } else if (IsStageMode()) {
    OnScrollDown(m_pXCamera->m_pTarget->m_vTransform.y);
  } else if (m_vDelta.x != 0) {
    const float y = OnScrollDown(m_pXCamera->m_pTarget->m_vTransform.y);
    if (m_vDelta.x < 0 && m_vTransform.x <= -m_vCollide.x) WrapRow(y);
  }
}

void CXBackGnd::OnCheckBaseRow() {
  const CXPlayer* base = GetLivingBase();
  if (!base) return;
  m_bClipping = m_bClippingY = 0;
  OnScrollDown(base->m_vTransform.y);
  if (m_vTransform.x >= base->m_vTransform.x - kPiecesBehindBase * m_vCollide.x) return;
  if (m_vTransform.x == 0 && m_vTransform.y == 0) return;
  const CXGameUIParams* params = CXGameUIParams::GetInstPtr();
  const CXGameUIStage* stage = GetGameUIStage();
  const bool ended = stage && (stage->m_bResultShown || stage->m_bGameOverDone);
  if (params->m_iGameMode != MODE_SHARK || !ended) MoveAhead();
}

// A piece that scrolls downward comes in again at the top. Answers the height that it goes by.
float CXBackGnd::OnScrollDown(float y) {
  if (m_vDelta.y == 0) return y;
  float offset = 0;
  if (const CXGameUIStage* stage = GetGameUIStage()) {
    y = stage->m_vBackGndRef.y;
    offset = stage->m_vBackGndPos.y;
  }
  if (m_vTransform.y >= y + m_vCollide.y) {
    m_vTransform.y = y - 3 * m_vCollide.y + 2 * m_vDelta.y - 2 * offset;
  }
  return y;
}

// Ends here and goes on as a new piece at the other end of the row.
void CXBackGnd::MoveAhead() {
  auto* piece = dynamic_cast<CXBackGnd*>(CXCreateObj::SetGroup(m_iType, m_iGroup));
  if (!piece) return;
  piece->m_vTransform = m_vTransform;
  piece->m_vTransform.x += kRowPieces * m_vCollide.x;
  piece->m_vCollide = m_vCollide;
  piece->m_vScale = m_vScale;
  piece->m_vDelta = m_vDelta;
  piece->m_iBackGndIndex = m_iBackGndIndex;
  piece->m_iBackGndMotion = m_iBackGndMotion;
  piece->m_XRenderDESC.m_iFlip = m_XRenderDESC.m_iFlip;
  piece->SetSpriteBackGnd();
  platform::log("CXBackGnd, %d = %d %.2f, %.2f, %.2f, ", m_iType, m_iBackGndIndex,
                piece->m_vTransform.x, piece->m_vTransform.y, piece->m_vTransform.z);
  OnSendMessage(kMessageRelease, this);
}

void CXBackGnd::WrapRow(float centreY) {
  const bool scrolls = m_vDelta.y != 0;
  PVRTVec3 last{0, 0, 0};
  bool found = false;
  if (m_pXObjManager) {
    for (const CXObj* obj : m_pXObjManager->m_listType[m_iGroup]) {
      if (obj == this || obj->m_iType != m_iType) continue;
      const PVRTVec3& pos = obj->m_vTransform;
      if (pos.y != m_vTransform.y || (scrolls && pos.x != m_vTransform.x)) continue;
      if (found && (scrolls ? pos.y >= last.y : pos.x <= last.x)) continue;
      last = pos;
      found = true;
    }
  }
  m_vTransform.x = last.x + m_vCollide.x - 2 * std::fabs(m_vDelta.x);
  if (scrolls) m_vTransform.y = last.y - m_vCollide.y + 4 * std::fabs(m_vDelta.y) + centreY;
}

void CXBackGnd::SetSpriteBackGnd() {
  SetObjSortCountDepthZ(3);
  const XBattleState* scene = GetBattleState();
  if (scene && m_iType >= 584 && m_iType <= 589) {
    if (VXSPRITE* sheet = scene->GetBattleSheet(m_iType)) Create2D(sheet);
  }
  SetMotion(m_iBackGndMotion);
  platform::log("OSC_BACKGND, (%d, = %d),  %.2f, %.2f, %.2f", m_iType, m_iBackGndIndex,
                m_vTransform.x, m_vTransform.y, m_vTransform.z);
  if (FollowsBase()) m_bClipping = m_bClippingY = 0;
}

void CXBackGnd::SetCollideBox() {
  const VXSPRITEFRAME* frame = GetCurFrame();
  if (!frame) return;
  m_vCollide.x = static_cast<float>(frame->iBox0Right - frame->iBox0Left) * m_vScale.x;
  m_vCollide.y = static_cast<float>(frame->iBox0Bottom - frame->iBox0Top) * m_vScale.y;
}
