#pragma once

#include "app/singleton.h"

class CXObj;
class CXPlayer;
struct XStatePlayer;

// Working record of a unit's attack power and HP: in goes the base value, out comes the final one.
struct XStateAbilities {
  float GetAttackAP(int attack) const;  // 0 without a stat record

  float fAbilityAP = 0;
  float fAbilityAPAdd = 0;
  float fAbilityAPRate = 0;  // 0.1: 10 % more
  float fAbilityHP = 0;
  float fAbilityHPAdd = 0;
  float fAbilityHPRate = 0;
  float fAbilityAPGrowth = 0;
  float fAbilityHPGrowth = 0;
  float fAbilityAG = 0, fAbilityUT = 0, fAbilitySpeed = 0, fAbilityCritical = 0;
  XStatePlayer* pXStatePlayer = nullptr;
  float fAbilityLV = 0;
};

// The formulas by which units, bases and battle ships grow.
class CXGameUIPlayer : public CXSingleton<CXGameUIPlayer> {
 public:
  static float GetExp(float level);
  // What a unit kind gains at a level; 0 without a record.
  static float GetHP(const XStatePlayer* record, float level, float growth);
  static float GetAP(const XStatePlayer* record, float level, float growth);

  static void SetAP(float& value, float minimum);
  static void SetAP(const CXPlayer* unit, float& ap);
  static void SetAbilities(XStateAbilities& record);
  static void SetStrength(XStateAbilities&) {}
  // What a unit has at its level, with the power of one of its attacks.
  static XStateAbilities GetAbilities(CXPlayer& unit, int attack);
  // The power of one of a unit's attacks; -1: the present one.
  static float GetAbilitiesAP(CXPlayer* unit, int attack);

  // Extra growth from the highest level that can be bought on.
  static void SetPlayerLevelUpMax(XStateAbilities& record, int hero);
  static void SetBaseLevelUpMax(float& level, int part);
  static void SetBattleShipLevelUpMax(float& level, int ship);
  static void SetWeaponsLevelUpMax(float& level, int weapon, int ship);

  // What a ship adds to a part of the base (elements 158, 159, 160, 166, 168 and 172).
  static void SetBattleShipLV(float& value, int part, int ship);
  static void SetBattleShipLVEX(float& value, int part, int ship, float bonus);
  // Gives the player's base its ship's saved level; nothing when another ship stands on the field.
  static void ResetBattleShipLV(CXObj* base, float level, int ship);
};
