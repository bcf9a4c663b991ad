#pragma once

// Life, level and fighting values.
struct XUnitStats {
  float m_fHP = 0;  // 0: dead
  float m_fFullHP = 0;
  float m_fFullSP = 0;
  float m_fGuardHP = 0;
  float m_fGuardFullHP = 0;
  float m_fShieldHP = 0;  // of a suit shield
  float m_fShieldFullHP = 0;
  float m_fShieldLifeHP = 0;
  float m_fBusterHP = 0;

  float m_fLV = 0;
  float m_fGrade = 0;
  float m_fExp = 0;
  int m_bLevelBoost = 0;  // gains levels on late stages
  int m_iPartsLV = 0;

  float m_fAP = 0;  // of the first, second and third attack
  float m_fAP2 = 0;
  float m_fAP3 = 0;
  float m_fAPAdd = 0;
  float m_fAPRate = 0;       // AP x (1 + rate)
  float m_fAPRateSaved = 0;  // of the unit's first frame; boosts end at it
  float m_fAPAdd01 = 0;      // of one attack, set by structures
  float m_fAPAdd02 = 0;
  float m_fAPAdd03 = 0;
  float m_fShopItem03 = 0;  // extra rates of the three attacks
  float m_fShopItem05 = 0;
  float m_fShopItem05Saved = 0;
  float m_fBusterAPRate = 5;
  float m_fHPAdd = 0;
  float m_fHPRate = 0;
  float m_fAbility06 = 0;                           // attack upgrades of structures
  float m_fExAttackParams[6] = {1, 1, 1, 1, 1, 1};  // factors on waits and chances

  float m_fAG = 0;           // agility: shorter waits, more chances
  float m_fUT = 0;           // ultra power, percent
  float m_fAvoidAttack = 0;  // percent
  float m_fWeight = 100;
  float m_fCritical = 0;   // percent
  float m_fAttackMin = 0;  // spread of the damage
  float m_fAttackMax = 0;
  float m_fView = 0;                  // sight; the factory may preset it
  float m_fDamagedAP = 0;             // damage bonus of the suit against structures
  float m_fDefenceRate = 0;           // share of all damage that is guarded off; nothing sets it
  float m_fShipDamageReduce = 0;      // share of a battle ship's damage that is guarded off
  float m_fShipDamageReduceOnce = 0;  // in its place for the next hit only; 0: none

  // Values to go back to
  float m_fAGSaved = 0;
  float m_fAvoidAttackSaved = 0;
  float m_fCriticalSaved = 0;
  float m_fAPAddSaved = 0;
  float m_fShopItem03Saved = 0;
};
