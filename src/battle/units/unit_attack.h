#pragma once

#include "platform/vectors.h"

// Choice and course of the unit's attacks.
struct XUnitAttack {
  int m_iAttackID = 0;  // motion of the chosen attack
  int m_iAttackReadyTick = 0;
  int m_iAttackWaitTick = 0;
  int m_iAttackAfterTick = 0;
  int m_bAttackReady = 0;
  int m_bAttackEnable[6] = {};  // contact counts
  float m_fAttackReach = 0;
  int m_bSkillBusy = 0;
  int m_bSkillLock = 0;  // skills are not unlocked yet
  int m_bItemCombo = 0;
  int m_bBoxEffectAttack = 0;
  int m_iAttackKind = 0;      // overrides the record's kind
  int m_iTargetLockTick = 0;  // takes no new target while it runs
  int m_bFirstContact = 0;    // has met an opponent right after it appeared
  int m_bEngaged = 0;         // has struck something
  int m_iAttackAPTick = 0;
  int m_iActionTimer[4] = {};

  PVRTVec4 m_vAttackRect[2] = {};  // x, y, width, height, seen from the unit facing right
  int m_bAttackRect = 1;
  int m_bAttackRectActive = 0;
  int m_iAttackParam = 0;    // handed on with each hit; nothing sets it
  int m_iAttackEffect = -1;  // reaction that the hit asks for: 0 to 2
  int m_bInvincibleAttack = 0;
  int m_iMotionEndFrame = 0;  // ends the attack early
  int m_bAttackMoveDown = 0;
  int m_iIcedHit = 0;     // its hits pass invincibility
  int m_bHeavyShoot = 0;  // on a shot: it hits as power-up items do; shadows feel little of it
  int m_bGrabAttack = 0;
  int m_bAlwaysCritical = 0;  // nothing sets it
  // A quarter of the full HP of all that it has struck: taken off each of its hits on a base.
  float m_fHitScore = 0;
  float m_fBaseDamageMemory = 0;  // each further hit on a base does less
  int m_bEnableTargetMiss = 0;    // on a shot: 1 may miss once, 2 has missed

  int m_iAttackStep = 0;         // pattern counter of bosses
  int m_iBossAttackFactory = 0;  // items that the boss may still use
  int m_iBossItemTick = 0;       // since it used the last one
  PVRTVec3 m_vPunchAim{0, 0, 0};
  int m_iBombCount = 0;
};
