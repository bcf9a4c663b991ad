#pragma once

#include "battle/units/player.h"

struct XVehicleAttackCoolTime {
  int iCoolTime = 0;
  int iCoolTimeMax = 0;
  int iCoolTimeTick = 0;  // ticks per step of the charge; 0: never charges
};

// A vehicle that a unit has boarded; the rider waits in ID_TARGET_RIDER. The player drives it with
// the button pad, or it drives itself.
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

  int m_iRidingTickMax = 450;  // of a special attack
  XVehicleAttackCoolTime m_XVehicleAttackCoolTime[2];

 private:
  // vehicle.cpp
  void CarryRider();
  void ChargeWeapons();
  bool OnRise(float step);
  void OnFall(float step);
  void StartFall();
  void EndAttack();
  void GetOff();

  // vehicle_driving.cpp
  void FireOnGround(int button, int motion);
  void FireInAir(int button, int motion);
  void SetWeaponMotion(int motion);
  bool IsWeaponFull(int motion) const;
  void DriveByOrder();
};
