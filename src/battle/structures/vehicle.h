#pragma once

#include "battle/units/player.h"

struct XVehicleAttackCoolTime {
  int iCoolTime = 0;
  int iCoolTimeMax = 0;
  int iCoolTimeTick = 0;  // ticks per step of the charge
};

// A vehicle that a unit has boarded; the rider waits in ID_TARGET_RIDER.
class CXVehicle : public CXPlayer {
 public:
  // vehicle.cpp
  void OnTransform() override;
  void OnRender2D() override;
  void Initialize() override;
  void OnMove() override;
  void OnCollideLanding(CXObj* surface) override;
  void OnMoveJump() override;
  void OnMoveAnimation() override;
  void OnMovePlayer() override;
  void OnAnimationPlayer() override;
  void OnMotionDead(CXObj* killer, int message) override;
  void OnAnimationVehicle();

  // vehicle_driving.cpp
  void OnAttack() override;
  void OnMoveControl() override;
  void OnMoveController() override;
  bool IsAttackEnable(int index, int& found) override;
  void OnMoveAIVehicle();
  void OnMoveControlAuto();

  int m_iRidingTickMax = 450;
  XVehicleAttackCoolTime m_XVehicleAttackCoolTime[2];
};
