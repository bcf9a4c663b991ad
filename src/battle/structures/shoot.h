#pragma once

#include "battle/units/player.h"

// What a landed hit costs a shot.
enum ShootHitMode {
  kShootHitHP = 0,  // the target's HP, off its own
  kShootHitNone = 1,
  kShootHitEnd = 3,    // its end, when m_iEndOnHit is set
  kShootHitPower = 4,  // its attack power: it hurts once
};

// Every projectile. Its name decides how it flies, hits and ends; whoever fires it dresses it
// right after it is made. What ends a shot:
//   a hit that takes its last HP, or that m_iHitMode makes the last; a power-up's explosion
//   ground and walls, unless it bounces; some bounces end it too (shoot_hits.cpp)
//   its way or its time: m_fMaxDistance, m_iLifeTicks, its last frame with m_iEndAtLastFrame
//   the edge of the field (units/area.cpp)
//   its kind's own flight (shot_flights.cpp, shot_rains.cpp)
// Each sends kMessageRelease, whose sender is what ended it; shot_ends.cpp says what is left then.
class CXShoot : public CXPlayer {
 public:
  CXShoot();
  CXShoot* AsShoot() override { return this; }

  // shoot.cpp
  void OnTransform() override;
  void OnRender2D() override;
  void OnAnimation() override;
  void SetMotion(int motion) override { CXObj::SetMotion(motion); }
  void Initialize() override;
  void OnMove() override;
  void SetInitialAlpha(int limit);
  void SetDeleteAlpha(int kind);

  // shot_paths.cpp, shot_flights.cpp
  void OnStraight();
  void OnMissile();
  void OnTrace();
  void OnTwist();
  void OnMoveTarget();
  void OnMovedItems();
  void OnBoxLaser();
  void OnAnimationShoot();

  // shoot_hits.cpp
  void OnSendMessage(int message, CXObj* sender) override;
  void OnCheck() override;
  void OnAttack() override;
  void OnCollide() override;
  void OnCollideTile() override;
  void OnCollideTileShoot();
  void OnCollideBox() override;
  void OnCollideLanding(CXObj* surface) override;
  void OnCollideWall(CXObj* wall) override;
  void SetJumpCount() override;
  void OnDeactive();

  // shot_ends.cpp
  void Release() override;
  void SetReleaseFX();

  // Hits
  int m_iHitMode = kShootHitHP;
  int m_iHitOwnSide = 0;
  int m_iHitUnits = 1;
  int m_iHitShots = 1;
  int m_iHitTiles = 1;
  int m_iRectOnly = 0;
  int m_iEndOnHit = 0;
  int m_bPierce = 0;
  int m_bItemStrike = 0;     // of a power-up item
  int m_iFractionGroup = 0;  // m_fAPRate strikes this group once
  float m_fHitLoss = 0;      // HP lost by a hit

  // Life
  int m_iLifeArmed = 0;    // ends once the tick passes m_iLifeTicks
  int m_iLifeTicks = 100;  // 0: at once
  int m_iHoldLastFrame = 0;
  int m_iEndAtLastFrame = 1;
  float m_fMaxDistance = 0;  // 0: no limit
  int m_iStopCount = 0;
  int m_iFinished = 0;  // no longer drawn, only waits for its end
  int m_iAppearTick = 0;
  PVRTVec3 m_vAppearDelta{0, 0, 0};
  int m_iFadeIn = 0;
  int m_iFadeInLimit = 0;
  int m_iFadeKind = 0;  // 3 by alpha, 5 to 19 by steps
  int m_iFadeOut = 0;
  float m_fFadeStart = 0;
  int m_iLandEffect = 1;
  int m_iEndEffect = 1;
  int m_iEndBurst = 0;
  int m_iNoShadow = 0;

  // Flight
  int m_iStraight = 0;
  int m_iMissile = 0;
  int m_iHoming = 0;
  int m_iHoldTick = 0;
  int m_iHomingEndTick = 0;  // 0: steers for ever
  int m_iSpeedSet = 0;
  float m_fSteer = 0.05f;
  float m_fArcSpeed = 0;
  PVRTVec3 m_vTrace{0, 0, 0};  // direction and speed, factor, angle of the opening arc
  PVRTVec3 m_vTraceTarget{0, 0, 0};
  PVRTVec3 m_vFollow{1, 1, 1};
  PVRTVec3 m_vFollowFlip{1, 1, 1};
  PVRTVec3 m_vSignedSpeed{0, 0, 0};
  PVRTVec3 m_vSpin{0, 0, 0};
  PVRTVec3 m_vSpinStart{0, 0, 0};
  PVRTVec3 m_vCollideStart{0, 0, 0};
  int m_iTwist = 0;
  float m_fTwistRadius = 0;
  float m_fTwistAngle = 0;
  float m_fTwistStep = 0;

  // Bounces
  int m_iBounce = 0;
  int m_iBounceCount = 0;
  int m_iBounceMax = 5;
  int m_iRoll = 1;
  PVRTVec3 m_vRoll{0, 0, 0};
  PVRTVec3 m_vBounceScale{1, 1, 1};
  PVRTVec3 m_vLandDelta{0, 0, 0};

  // What its makers and the power-up items leave on it
  int m_iOwnerMotion = 0;       // the attack that fired it
  int m_iOwnerMotionStart = 0;  // its owner's motion on the first frame
  int m_iItemDrop = 0;
  int m_iItemDropMotion = 0;
  int m_iItemMark = 0;  // 5: struck by one

 private:
  void Roll();
  void Follow();
  void Appear();
  void CheckDistance();
  void SetFadeIn(bool& reached);
  void LeaveCopy(int fade, float speed);
};
