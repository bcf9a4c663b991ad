#pragma once

#include "battle/units/unit_records.h"

// Walking, jumping and flying.
struct XUnitMove {
  float m_fMoveSpeed = 0;
  float m_fMoveSpeedSaved = 0;  // to go back to
  float m_fMoveSpeedBase = 0;   // kept while the buster runs; 0: nothing kept
  PVRTVec3 m_vSpeed{0, 0, 0};   // x walk speed, y the vertical speed of a jump
  PVRTVec3 m_vSpeedBase{0, 0, 0};
  PVRTVec3 m_vSpeedSaved{0, 0, 0};
  PVRTVec3 m_vAccel{0, 0, 0};  // x: push of slides and surfaces
  float m_fSlideSpeed = 0;
  int m_bHold = 0;      // keeps its place, moves only while jumping
  int m_bDeadStop = 0;  // frozen
  int m_bAdvance = 1;
  int m_bDeltaMax = 1;

  // A jump runs by two angles in degrees; both 0: on the ground
  float m_fJumpUp = 0;            // starts at 1
  float m_fJumpDown = 0;          // starts at 180
  PVRTVec3 m_vJumpStep{0, 0, 0};  // y: degrees per frame of this jump, z: the same, fixed
  float m_fJumpDirect = 0;        // share of the walk speed, with its sign
  int m_bJumpEnable = 1;          // jumps and falls
  int m_bJumpStart = 0;           // a jump is asked for
  int m_bJumpWithObject = 0;
  int m_bInAir = 0;
  int m_iBooster = 0;
  int m_bFly = 0;
  float m_fFlyHeight = 0;  // above the floor line
  float m_fBeginHeight = 0;

  int m_bTurnLock = 0;  // a hit reaction keeps the facing
  int m_bTurnEnable = 1;
  int m_bRotateDelta = 0;  // turns along its heading
  int m_bRotateTile = 0;

  // Bounces
  int m_bJumpCount = 0;
  int m_iUnitJumpCount = 0;
  int m_iUnitJumpCountMax = 5;
  int m_bUnitJumpCountLeft = 0;
  int m_bBounced = 0;
  PVRTVec3 m_vJumpCountSlide{0, 0, 0};
  PVRTVec3 m_vJumpCountSpeed{0, 0, 0};

  PVRTVec3 m_vStartPos{0, 0, 0};
  PVRTVec3 m_vLandingPos{0, 0, 0};  // of the first landing
  PVRTVec3 m_vJumpPos{0, 0, 0};
  PVRTVec3 m_vScriptTarget{0, 0, 0};
  PVRTVec3 m_vTransformPrev{0, 0, 0};
  PVRTVec3 m_vNormal[4] = {};  // up, down, left, right
  XMoveState m_XMoveState;
  int m_bRushBase = 0;  // sometimes passes its opponents and heads for the base
  int m_iRushBaseTick = 0;
  int m_iAdvanceTick = 0;

  // Timed special attacks of bases
  int m_iSpecialTimer1 = 0;
  int m_iSpecialTimer2 = 0;
  // A boss that hides; the second also calls the sliding laser, which brings the boss back
  int m_iHideTimer1 = 0;
  int m_iHideTimer2 = 0;
};
