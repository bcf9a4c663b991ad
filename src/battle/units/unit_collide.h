#pragma once

#include "battle/units/unit_records.h"

// What the unit meets: floor, tiles, structures, bodies, shots.
struct XUnitCollide {
  int m_bDamageEnable = 1;  // takes part in hits
  int m_bBodyCollide = 1;   // blocks other bodies; 0: no attack rectangle strikes it
  int m_bShootCollide = 1;  // shots meet it
  int m_bCollideTile = 1;
  int m_bCollideBox = 1;
  int m_bBoxCollideShot = 0;  // on a shot: structures stop it
  int m_bMoveCollide = 1;
  int m_bOBBCollide = 0;  // hit tests turn the rectangles
  int m_bAreaCheck = 1;   // the limits of the battle area hold
  int m_bStrikeBox = 1;   // also strikes structures
  int m_iTypeCollideSaved = 0;
  int m_bBodyInTile = 0;
  int m_bCollideFromFrame = 1;  // the size follows the sheet's frame

  int m_bBodyBlocked = 0;
  int m_bMoveBlocked = 0;
  int m_bWallHit = 0;
  int m_iInsideBlock = 0;
  int m_iWallMotion = 0;  // played when it flies into a wall
  int m_bLandingMotion = 0;
  float m_fLandingHeight = 0;  // below it a thrown unit collides again
  int m_bLeaveBox13 = 0;
  int m_bPassPlatform = 0;
  int m_bSlideEffect = 0;
  PVRTVec3 m_vCarry{0, 0, 0};  // a structure carries along on these axes what stands on it
  PVRTVec3 m_vWallBounce{0, 0, 0};
  float m_fWallBounce = 0;
  XCollideWall m_XCollideWall;
  XCollideLanding m_XCollideLanding;
  XObjectState m_XObjectState;
};
