#include "data/rosters.h"

void CXGameRosters::SetEquipSuits(int, int, float&, float&, float&, float&, float&, float&, float&,
                                  float&) const {}
void CXGameRosters::SetEnemyEquipSuits(int, int, float&, float&, float&, float&, float&, float&,
                                       float&, float&) const {}
void CXGameRosters::SetEquipCostumeID(int, int, float&, float&, float&, float&, float&, float&,
                                      float&, float&) const {}
void CXGameRosters::SetEquipCostumeExp(int, int, int, float&, float&, float&, float&, float&,
                                       float&, float&, float&) const {}
void CXGameRosters::SetAttackParams(int, int, float&, float&, float&) const {}
bool CXGameRosters::IsEnableCostumeID(int) { return false; }
void CXGameRosters::ResetGetSuits() {}
void CXGameRosters::ResetSuitsAbility() {}
