/*
 * Maps zombie bomb names to the side they infect, and sets or tests that infection on a unit.
 */
#include "battle/units/hits/infection.h"

#include "battle/units/player.h"
#include "data/object_names.h"

int GetInfectedGroup(int name) {
  if (name == objectName("Shoot-ID_SPRITE_ZOMBIEBOMB")) return kGroupEnemy;
  return name == objectName("eShoot-ID_SPRITE_ZOMBIEBOMB") ? kGroupPlayer : 0;
}

bool IsInfected(const CXPlayer& unit) {
  return unit.m_iZombieGroup != 0 || unit.m_bZombieState != 0;
}

void Infect(CXPlayer& unit) {
  unit.m_iDarkenTick = unit.m_iRebirthTime = 0;
  // Any group other than kGroupEnemy, not just the player's, turns to kGroupEnemy.
  unit.m_iZombieGroup = unit.m_iGroup == kGroupEnemy ? kGroupPlayer : kGroupEnemy;
  unit.m_bSuitsZombieMode = 1;
  unit.m_iZombieGrade = 1;
}
