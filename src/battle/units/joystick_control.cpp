#include <algorithm>
#include <cmath>

#include "app/surface.h"
#include "battle/cool_time.h"
#include "battle/objects/collide.h"
#include "battle/structures/box.h"
#include "battle/units/move_states.h"
#include "battle/units/player.h"
#include "data/state_loader.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/joystick.h"

namespace {

enum { kStickLeft = 0, kStickRight = 1 };
constexpr int kTurnTicks = 40;  // the stick is held that long before a backing hero turns
constexpr int kCounterAttack = 125;

// Lessens a count by the level and the unit's factor, down to a fifth but not below `least`.
int LessenCount(int count, float less, float factor, int least) {
  const auto start = static_cast<float>(count);
  float left = std::trunc(std::trunc(start - less) * factor);
  if (left < start * 0.2f) left = std::trunc(start * 0.2f);
  return std::max(static_cast<int>(left), least);
}

}  // namespace

void CXPlayer::OnMoveControl() { OnMoveController(); }

// The stick walks the unit and turns it, the buttons start its attacks.
void CXPlayer::OnMoveController() {
  CXGameUIJoyStick* stick = GetGameUIJoyStick();
  if (!stick || !m_pXState) return;
  const bool ridden = CXGameUIJoyStick::GetPilot(this) != nullptr;
  if (ridden && stick->m_bEjectRequest) {
    stick->m_bEjectRequest = 0;
    OnSendMessage(kMessageRelease, nullptr);
    return;
  }
  m_bMoveEnable = 0;
  m_iFrameStep = 1;
  const int motion = m_XRenderDESC.iCurMotion;
  if (motion != 1 && motion != 2) return;
  OnMoveStick(*stick);
  OnAttackButtons(*stick, ridden);
  SetMovingAirDelta();
}

void CXPlayer::OnMoveStick(const CXGameUIJoyStick& stick) {
  const float speed = m_pXState->fRun;
  const auto walk = [&](int flip) {
    m_XRenderDESC.m_iFlip = flip;
    m_vDelta.x = speed * GetRotateY();
  };
  if (!stick.IsControllerDirect(kStickLeft, stick.m_fStickAngle)) {
    if (stick.IsControllerDirect(kStickRight, stick.m_fStickAngle)) walk(0);
    return;
  }
  m_vDelta = {0, 0, 0};
  if (m_XRenderDESC.m_iFlip) {
    walk(1);
    return;
  }
  // Backs away from what lies ahead.
  if (GetCurAnimation()) m_fFrameDelay = GetSheetDelay() * 1.5f;
  m_iFrameStep = -1;
  m_vDelta.x = -0.7f * speed;
  const bool turns = m_XRenderDESC.iCurMotion == 1
                         ? stick.IsExistEnemyBack(this) != 0
                         : m_XRenderDESC.iAniCurFrame >= m_iFrameCount - 1 &&
                               stick.m_pXButtonControl[0].m_iHold > kTurnTicks;
  if (turns) walk(1);
}

void CXPlayer::OnAttackButtons(const CXGameUIJoyStick& stick, bool ridden) {
  for (int button = 1; button <= 3; ++button) {
    const int attack = button - 1;
    if (!stick.m_pXButtonControl[button].m_iPress ||
        attack >= static_cast<int>(m_pXAttackAction.size()) ||
        (attack > 0 && attack >= static_cast<int>(m_pXState->pAttack.size())) ||
        m_pXAttackAction[attack].iTick != 0)
      continue;
    const bool blocked = m_iBusterTime != 0 || m_bBoxEffectAttack != 0;
    if (button > 1 && !ridden && (blocked || !IsAttackEnableSkillCoolTime(button))) continue;
    SetMotion(GetAttackBaseID() + attack);
    m_pXAttackAction[attack].iTick = 1;
    UseSuitSkill(GetAttackBaseID() + attack);
  }
}

// A flying unit rises to its height.
void CXPlayer::SetMovingAirDelta() {
  if (!m_bFly) return;
  m_vDelta.y = m_vTransform.y < kFloorLine - m_fFlyHeight ? 0 : -0.7f * m_fMoveSpeed;
}

// Bosses strike back from the ground, or get up early.
void CXPlayer::OnMoveAIController() {
  const int motion = m_XRenderDESC.iCurMotion;
  const bool lands = motion == 64 || motion == 65 || motion == 110 || motion == 111;
  if (m_bControl || lands || !m_pXState || m_fLV < m_pXState->fLV ||
      m_iMoveState != kMovesAsLastBoss || m_iGroup == kGroupPlayer)
    return;
  const bool lies = motion == 38 || motion == 42;
  if (lies && m_vDelta.y == 0 && !IsJumping()) {
    if (m_iRebirthState == 6) return;
    StrikeFromGround();
  }
  if (!IsAnimationDamage() || IsAnimationGrap() || IsJumping() || m_vDelta.y != 0) return;
  if (!CXSurface::IsRandom(100, m_pXState->fGetUp)) return;
  m_bMoveEnable = 1;
  m_bTurnLock = 0;
  if (!IsAnimationDown()) {
    SetMotion(1);
    m_fJumpDown = 180;
  } else if (lies && m_iRebirthState != 6) {
    SetMotion(20);
  }
}

void CXPlayer::StrikeFromGround() {
  const CXPlayer* target = m_ppTarget[ID_TARGET_TARGET];
  if (!target) return;
  const XStateAttack& attack = *m_pXState->GetAttack(GetAttackID(kCounterAttack));
  if (!CXCollide::IsDistance(m_vTransform, target->m_vTransform, attack.fMinDist, attack.fMaxDist))
    return;
  if (!CXSurface::IsRandom(100, GetAttackChance(attack))) return;
  SetMotion(kCounterAttack);
  m_XRenderDESC.m_iFlip = target->m_vTransform.x < m_vTransform.x;
}

bool CXPlayer::IsSkillBarred() const {
  return m_iBusterTime != 0 || m_bSkillLock != 0 || m_bBoxEffectAttack != 0;
}

// Slots 2 and 3 are the skills.
bool CXPlayer::IsAttackEnableSkillCoolTime(int slot) {
  if (m_bControl) return true;
  if (slot == 2 || slot == 3) {
    if (m_iSuitsSkillCount != 0) return !IsSkillBarred();
    if (m_bSkillBusy) return false;
  }
  if (!m_pXCoolTimeAttack || slot < 0 || slot > 3) return true;
  return m_pXCoolTimeAttack[slot].fCharge >= m_pXCoolTimeAttack[slot].fMax;
}

// The attack that a motion (below 0: the current one) belongs to.
int CXPlayer::GetAttackID(int motion) {
  if (!m_pXState) return 0;
  if (motion < 0) motion = m_XRenderDESC.iCurMotion;
  const int last = static_cast<int>(m_pXState->pAttack.size()) - 1;
  return std::max(std::min(motion - GetAttackBaseID(), last), 0);
}

float CXPlayer::GetAttackChance(const XStateAttack& attack) {
  float chance = attack.fRate != 0 ? attack.fRate + m_fAG : 0;
  int none = 0;
  SetExAttackParams(none, none, none, none, chance, none);
  return chance;
}

bool CXPlayer::RollFinishAttack(int motion) {
  return m_pXState != nullptr &&
         CXSurface::IsRandom(100, m_pXState->GetAttack(GetAttackID(motion))->fFinishAttack);
}

// Shortens the waits of an attack and raises its chance with the level.
void CXPlayer::SetExAttackParams(int& a, int& b, int& c, int& d, float& chance, int& e) {
  const float less = 0.1f * m_fLV;
  int* counts[] = {&a, &b, &c, &d};
  for (int i = 0; i < 4; ++i)
    if (*counts[i] != 0) *counts[i] = LessenCount(*counts[i], less, m_fExAttackParams[i], 3);
  if (chance != 0)
    chance = std::min({(chance + 0.01f * m_fLV) * m_fExAttackParams[4], chance * 5, 20.0f});
  if (e == 0) return;
  if (m_iEnemyHeroID != 0)
    e = static_cast<int>(static_cast<float>(e) * m_fExAttackParams[5]);
  else
    e = LessenCount(e, less, m_fExAttackParams[5], 30);
}
