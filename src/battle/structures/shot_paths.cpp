/*
 * Steers shots by rewriting their velocity from the current tick and a few counters. The arc angle
 * in m_vTrace.z is shared by the straight and trace flights and drops by 10 a call. A straight
 * flight shuts out the missile and trace ones, and homing shuts out the trace.
 */
#include <algorithm>
#include <cmath>

#include "battle/random.h"
#include "battle/structures/shoot.h"
#include "platform/log.h"

namespace {

float Radians(float degrees) { return degrees * 3.14159265f / 180; }

// The same way, at another speed. Without a way nothing changes.
void SetSpeed(PVRTVec3& velocity, float speed) {
  // Dropping z first makes the speed count over x and y alone: (3, 4) at speed 10 becomes (6, 8).
  velocity.z = 0;
  const float length = glm::length(velocity);
  if (length > 0) velocity *= speed / length;
}

}  // namespace

// Opens in an arc, hangs in the air until its time has come, and shoots off.
void CXShoot::OnStraight() {
  if (m_iStraight == 0) return;
  m_vTrace.z = std::max(m_vTrace.z - 10, 0.0f);
  if (m_vTrace.z > 0) {
    const float angle = Radians(m_vTrace.z) * m_vTrace.y;
    m_vDelta = {0, m_fArcSpeed * std::cos(angle), m_fArcSpeed * std::sin(angle)};
    m_bRotateDelta = 0;
    return;
  }
  if (m_iHoldTick == 0) return;
  if (m_iCurTick <= m_iHoldTick) {
    m_vDelta *= 0.7f;
    // The launch below waits for an x of exactly 0, which shrinking alone would hardly reach. From
    // 10 it takes 20 ticks, so a shorter hold would miss the launch.
    if (std::abs(m_vDelta.x) < 0.01f) m_vDelta.x = 0;
  } else if (m_vDelta.x == 0) {
    m_vDelta = {m_vSpeed.x * GetRotateY(), m_vSpeed.y, m_vDelta.z};
    m_bRotateDelta = 1;
  }
}

void CXShoot::OnMissile() {
  if (m_iMissile == 0 || m_iStraight != 0) return;
  CXPlayer*& target = m_ppTarget[ID_TARGET_MISSILE];
  if (target == nullptr) {
    if (m_iSpeedSet == 0) SetSpeed(m_vDelta, m_vSpeed.x);
    m_iSpeedSet = 1;
    return;
  }
  if (target->m_fHP == 0) {
    // `target` is a reference to the slot itself, so the other side must be cleared before it
    // becomes null.
    target->m_ppTarget[ID_TARGET_MISSILE] = nullptr;
    target = nullptr;
    platform::log("CXShoot::OnMissile %.2f %.2f", m_vDelta.x, m_vDelta.y);
    return;
  }
  const bool due = m_fJumpDown >= 270 || (m_iHoldTick != 0 && m_iCurTick > m_iHoldTick);
  if (due && m_iHoming == 0) {
    m_fJumpUp = m_fJumpDown = 0;
    m_iHoming = 1;
    // Ends the trace flight for good, even after homing stops.
    m_vTrace.x = 0;
  }
  if (m_iHomingEndTick != 0 && m_iCurTick > m_iHomingEndTick) {
    if (m_iHoming != 0) SetSpeed(m_vDelta, m_vSpeed.x);
    m_iHoming = 0;
    return;
  }
  if (m_iHoming == 0) return;
  PVRTVec3 wanted = target->m_vTransform - m_vTransform;
  wanted.y -= target->m_vCollide.y / 2;
  const float way = glm::length(wanted);
  wanted = way > 0 ? wanted * (m_vSpeed.x / way) : m_vDelta;
  // Closes a fixed share of the gap each tick: at 0.1, from 0 towards 20, it gives 2, then 3.8.
  m_vDelta += (wanted - m_vDelta) * m_fSteer;
  m_vDelta.z = 0;
}

void CXShoot::OnTrace() {
  if (m_vTrace.x == 0 || m_iHoming != 0 || m_iStraight != 0) return;
  // The sign of m_vTrace.x carries the direction, so the speed taken over is made positive.
  if (m_iCurTick == 0 && m_vSpeed == PVRTVec3{0, 0, 0})
    m_vSpeed = {std::abs(m_vDelta.x), m_vDelta.y, 0};
  m_XRenderDESC.m_iFlip = m_vTrace.x <= 0 ? 1 : 0;
  m_vTrace.z = std::max(m_vTrace.z - 10, 0.0f);
  if (m_vTrace.z > 0) {
    const float speed = static_cast<float>((RandomBelow(5) + 3) * 2) + m_fArcSpeed;
    const float angle = Radians(m_vTrace.z);
    m_vDelta = {speed * m_vTrace.x * std::cos(angle), speed * std::sin(angle * m_vTrace.y), 0};
    return;
  }
  // Height eases in: at a steer of 0.1, 100 away gives 10.
  m_vDelta = {m_vSpeed.x * m_vTrace.x, m_fSteer * (m_vTraceTarget.y - m_vTransform.y), 0};
}

void CXShoot::OnTwist() {
  if (m_iTwist == 0) return;
  m_fTwistAngle += m_fTwistStep;
  const float angle = Radians(m_fTwistAngle);
  const bool sinks = static_cast<int>(m_fTwistAngle) % 360 >= 181;
  m_vDelta = {m_fTwistRadius * std::cos(angle), sinks ? 5.0f : 0.0f,
              m_fTwistRadius * std::sin(angle)};
}
