/*
 * Fills an XStatePlayer by hand with fixed, round numbers, without reading a state file.
 */
#pragma once

#include "data/state_loader.h"

// The stat record of a plain unit with three attacks.
inline XStatePlayer PlainUnit() {
  XStatePlayer record;
  record.fScale = 1;
  record.vCollide = {100, 100, 1};
  record.fView = 500;
  record.fHP = 1000;
  record.fSpeed = 4;
  record.fRun = 6;
  record.fAvoidAttack = 10;
  record.fHPParam = record.fAPParam = 0.1f;
  record.iGuardTick = 5;
  record.iAttackMax = 3;
  // One attack per motion, alike in all else; iAttackMax above equals the number of entries pushed
  // here.
  for (int motion : {7, 8, 9}) {
    XStateAttack attack;
    attack.iMotion = motion;
    attack.fAP = 100;
    attack.iReAttack = 40;
    attack.iDelayMinInit = 10;
    attack.iDelayMaxInit = 20;
    record.pAttack.push_back(attack);
  }
  return record;
}
