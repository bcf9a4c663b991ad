#pragma once

#include "platform/vectors.h"

class CXObj;

// Places in CXPlayer::m_ppTarget. Every link is null or an object that still exists.
enum TargetLink {
  ID_TARGET_TARGET = 0,  // what the unit attacks
  ID_TARGET_LINK = 1,    // the master that it follows or belongs to
  ID_TARGET_PARENT = 1,
  ID_TARGET_BOX = 3,        // the structure stood on
  ID_TARGET_TILE = 4,       // the map tile touched
  ID_TARGET_APPEAR = 5,     // attached appear or disappear effect
  ID_TARGET_SHIELD = 6,     // suit shield, or a bearer's shield
  ID_TARGET_HITSHOOT = 10,  // on a shot the unit that it hit, on a unit the shot that hit it
  ID_TARGET_SHOOTER = 11,   // on a shot: the unit that fired it
  ID_TARGET_OWNER = 11,
  ID_TARGET_MISSILE = 12,      // between a missile and its target, both ways
  ID_TARGET_GRAP = 13,         // the unit held or holding
  ID_TARGET_BOX_VEHICLE = 14,  // the vehicle's or mechanic's structure
  ID_TARGET_RIDER = 15,
  ID_TARGET_COMPANION = 16,
  ID_TARGET_COUNT = 17,
};

// The movement that a hit forces on a unit.
struct XMotionDamage {
  void Start(const PVRTVec3& speed, const PVRTVec3& accel, const PVRTVec3& limit, int ticks) {
    vDelta = speed;
    vAccel = accel;
    vLimit = limit;
    iTick = 1;
    iTickMax = ticks;
  }

  int iMotion = 0;
  int iTick = 0;  // 0: none, 1 starts it
  int iTickMax = 0;
  int bKnockAway = 0;  // hits reach the unit even while it lies down
  PVRTVec3 vDelta{0, 0, 0};
  PVRTVec3 vDeltaAdd{0, 0, 0};  // one push
  PVRTVec3 vLimit{0, 0, 0};     // the point not to pass; 0: none on that axis
  PVRTVec3 vAccel{0, 0, 0};
  const CXObj* pDamageMotionObj = nullptr;  // whose hit it was: compared, never read through
};

struct XTargetDamageCheck {
  int iMotion = 0;
};

// What the unit's own decisions make it do.
struct XMoveState {
  int iKind = 0;   // 0 advance, 1 back off, 2 stop, 3 rush
  int iCount = 0;  // 0: idle
  int iLength = 0;
  PVRTVec3 vFactor{0, 0, 0};
};

// What the unit carries.
struct XObjectState {
  void Reset() { *this = {}; }
  void SetHP(float hp) { fHP = fFullHP = hp; }
  int iID = -1;  // place in the table of carried objects; -1: nothing
  int iSpare = 0;
  float fFullHP = 1.0f;
  float fHP = 1.0f;
};

struct XCollideWall {
  void Reset() { *this = {}; }
  int iKind = 0;
  int iSide = 0;
};

struct XCollideLanding {
  void Reset() { *this = {}; }
  int iKind = 0;
};

struct XAttackAction {
  void Reset() { iTick = 0; }
  int iTick = 0;
};

struct XAttackSkillUse {
  void Reset() { iUse = 0; }
  int iUse = 0;
};

struct XAbility {
  int bEnable = 0;
  float fValue = 0;
  float fPeriod = 0;  // ticks
};
