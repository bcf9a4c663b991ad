#pragma once

#include "battle/units/player.h"

// An invisible object that the world camera follows instead of a unit: for the opening pan, and
// while the player drags the map.
class CXCamera : public CXPlayer {
 public:
  void OnTransform() override;
  void OnRender2D() override {}
  void OnCheck() override {}
  void OnMove() override;

  PVRTVec3 m_vCamTarget{-100, -100, -100};  // where it travels
  PVRTVec3 m_vCamTargetFix{0, 0, 0};        // replaces the second leg's target
  int m_iCamPhase = 0;                      // 0 idle, 1 and 2 the legs of the opening pan

 private:
  bool IsPanEnd(float distance) const;
  void StartSecondLeg();
  void EndPan();
};
