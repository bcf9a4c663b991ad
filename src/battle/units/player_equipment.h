#pragma once

#include "battle/units/player.h"

enum EquipmentKind {
  kEquipmentPlain = 0,
  kEquipmentVolley = 5,    // a bird with arcing shots
  kEquipmentRing = 6,      // a bird with a ring of shots
  kEquipmentStriking = 7,  // a bird that strikes itself
  kEquipmentShield = 8,    // raises a shield
};

// A companion that flies beside its hero, and ends with it.
class CXPlayerEquipment : public CXPlayer {
 public:
  void OnTransform() override;
  void OnRender2D() override;
  void OnAnimation() override;
  void OnCheckRelease() override;
  void Initialize() override;
  void OnMove() override;
  void OnAttackCollide() override;
  bool IsAnimationAttack(int motion = -1) override;
  void OnArmsPlayer() override;
  void OnCheckAnimation() override;

  void SetAttackAP();
  void SetAttackBirds();  // makes it a bird by its type id

  int m_iEquipmentKind = kEquipmentPlain;
  int m_iAttackTick = 0;
  int m_iAttackCycle = 0;             // ticks between attacks; 0: it never attacks
  PVRTVec3 m_vAttackOffset{0, 0, 0};  // its place beside the hero while it attacks
  float m_fBaseAP = 0;
};
