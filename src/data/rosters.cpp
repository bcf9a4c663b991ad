#include "data/rosters.h"

#include <algorithm>
#include <cmath>

#include "data/file_io.h"
#include "data/unit_families.h"

namespace {

constexpr int kFirstHeroID = 99;
constexpr int kCostumeHeroes = 21;
constexpr float kLowestCost = 10;

constexpr int kPowerUpAbilities[3] = {kAbilityQuickness, kAbilityAttackTime, kAbilitySkillTime};

// What the second look of each hero does; the first looks do nothing.
constexpr XSuitsAbility kCostumeBonus[kCostumeHeroes] = {
    {0.5f, 1.46f, 0.5f, 0, 0.06f, 0, 0.18f, 0, 0, 0, 0.24f},
    {0.5f, 0.5f, 1.22f, 0, 0, 0.18f, 0, 0.16f, 0, 0, 0, 0.28f},
    {1.54f, 0.8f, 0.7f},
    {0.5f, 1.1f, 1.14f, 0, 0, 0, 0, 0, 0, 0, 0, 0.2f},
    {1.5f, 0.5f, 0.5f, 0, 0.04f, 0, 0.14f},
    {1, 1.87f, 1.45f, 0, 0, 0.3f, 0, 0, 0, 0, 0, 0.27f},
    {1, 2.35f, 1, 0, 0, 0, 0.18f, 0, 0, 0, 0.33f},
    {8.12f, 5.08f, 6.05f, 0, 0.5f, 0, 0.45f, 0, 0.05f, 0, 0.28f},
    {5.08f, 6, 4.77f, 0, 0.55f, 0, 0, 0, 0.09f, 0.32f, 0.28f, 0.32f},
    {4.6f, 3.8f, 5, 0, 0, 0.23f, 0, 0.2f, 0.03f, 0, 0.31f, 0.22f},
    {1, 1.9f, 1.3f, 0, 0, 0, 0, 0.09f, 0, 0, 0.24f, 0.18f},
    {1, 1, 1, 0, 0.09f, 0.21f, 0.36f, 0.15f},
    {4.5f, 4.8f, 3.07f, 0, 0, 0, 0.45f, 0, 0.06f, 0, 0, 0.28f},
    {6, 4.2f, 6.8f, 0, 0.42f, 0, 0, 0, 0.07f, 0, 0.35f, 0.37f},
    {3.5f, 2.7f, 3, 0, 0, 0.3f, 0.25f, 0, 0, 0, 0.32f},
    {2.5f, 3.2f, 3.7f, 0, 0.25f, 0, 0, 0, 0, 0, 0.27f, 0.3f},
    {0},
    {2.6f, 2.5f, 3.8f, 0, 0, 0.35f, 0, 0.21f, 0, 0.24f},
    {2.2f, 1.84f, 1, 0, 0, 0, 0.18f, 0, 0, 0, 0.27f},
    {5.5f, 4.9f, 6, 0, 0.4f, 0, 0.3f, 0, 0.08f, 0, 0.15f, 0.2f},
    {4.07f, 6.7f, 5.54f, 0, 0.4f, 0, 0, 0, 0, 0.45f, 0, 0.52f},
};
constexpr XSuitsAbility kNoBonus = {};

// HP, the three attacks, critical, AG, UT, cost
using Figures = float* [8];

// Places in the tables come from saves and from other players.
int Unit(int unit) { return std::clamp(unit, 0, 127); }
int Side(int side) { return std::clamp(side, 0, 7); }

void Raise(const XSuitsAbility& ability, const Figures& figure) {
  for (int i = 0; i < kAbilitySpeed; ++i) *figure[i] += *figure[i] * ability[i];
}

void SetSuits(const XSuitsAbility& ability, const Figures& figure) {
  Raise(ability, figure);
  float& cost = *figure[7];
  if (ability[kAbilityCost] != 0) cost = std::max(cost - cost * ability[kAbilityCost], kLowestCost);
  *figure[0] += *figure[0] * ability[kAbilityLife];
}

// Costumes round a cost down to tens.
void LowerByTens(float& cost, float rate) {
  cost -= cost * rate;
  cost = std::max(std::trunc(std::trunc(cost) / 10) * 10, kLowestCost);
}

// Experience of the costume that the player's hero wears
float WornCostumeExp(int hero) {
  const XPlayerLevelIO& level = GetSave<CXFileIOGameExt>()->m_XPlayerLevelIO[kLevelHeroes][hero];
  const int worn = level.XParts[ID_PARTS06].fLV >= 1 ? 1 : 0;
  return GetSave<CXFileIOCostumeEquip>()->m_XCostumeEquip[0][hero].XCostume[worn].fExp;
}

}  // namespace

void CXGameRosters::SetEquipSuits(int family, int unit, float& HP, float& A1, float& A2, float& A3,
                                  float& critical, float& AG, float& UT, float& cost) const {
  SetSuits(m_fSuitsAbility[Side(family)][Unit(unit)],
           {&HP, &A1, &A2, &A3, &critical, &AG, &UT, &cost});
}

void CXGameRosters::SetEnemyEquipSuits(int side, int unit, float& HP, float& A1, float& A2,
                                       float& A3, float& critical, float& AG, float& UT,
                                       float& cost) const {
  SetSuits(m_XGameGetSuits[Side(side)][Unit(unit)].fAbility,
           {&HP, &A1, &A2, &A3, &critical, &AG, &UT, &cost});
}

void CXGameRosters::SetEquipCostumeID(int hero, int costume, float& HP, float& A1, float& A2,
                                      float& A3, float& critical, float& AG, float& UT,
                                      float& cost) const {
  if (costume == 0 || !IsEnableCostumeID(hero + kFirstHeroID)) return;
  const XSuitsAbility& ability = GetCostumeBonus(hero, costume);
  Raise(ability, {&HP, &A1, &A2, &A3, &critical, &AG, &UT});
  if (ability[kAbilityCost] != 0) LowerByTens(cost, ability[kAbilityCost]);
}

void CXGameRosters::SetEquipCostumeExp(int side, int hero, int costume, float& HP, float& A1,
                                       float& A2, float& A3, float& critical, float& AG, float& UT,
                                       float& cost) const {
  if (costume == 0 || !IsEnableCostumeID(hero + kFirstHeroID)) return;
  const float exp =
      side == 0 ? WornCostumeExp(hero) : m_XGameVSPlayer[Side(side)][hero].fCostumeExp;
  const float rate = exp * 0.005f;
  if (rate == 0) return;
  for (float* figure : {&HP, &A1, &A2, &A3, &critical, &AG, &UT}) *figure += *figure * rate;
  if (cost != 0) LowerByTens(cost, rate * 0.1f);
}

void CXGameRosters::SetAttackParams(int family, int unit, float& a, float& b, float& c) const {
  const XSuitsAbility& ability = m_fSuitsAbility[Side(family)][Unit(unit)];
  float* const values[3] = {&a, &b, &c};
  for (int i = 0; i < 3; ++i) {
    const float share = ability[kPowerUpAbilities[i]];
    if (share != 0) *values[i] = std::max(*values[i] - *values[i] * share, 0.0f);
  }
}

bool CXGameRosters::IsEnableCostumeID(int id) {
  return id >= kFirstHeroID && id < kFirstHeroID + kCostumeHeroes && id != 115;
}

const XSuitsAbility& CXGameRosters::GetCostumeBonus(int hero, int costume) {
  return costume > 0 && hero >= 0 && hero < kCostumeHeroes ? kCostumeBonus[hero] : kNoBonus;
}

void CXGameRosters::ResetGetSuits() {
  for (int side = 0; side < 6; ++side) {
    std::fill_n(m_XGameGetSuits[side], 128, XGameGetSuits());
    std::fill_n(m_fVSSuitsLV[side], 128, 0.0f);
    if (side > 0) std::fill_n(m_XBattleFactoryItem[side], 128, XGameBattleFactoryItem());
  }
}

void CXGameRosters::ResetSuitsAbility() {
  for (auto& family : m_fSuitsAbility) std::fill_n(family, 128, XSuitsAbility());
}

int CXGameRosters::FindEntry(int side, int type) const {
  int own = 0;
  for (const XUnitFamily& family : kUnitFamilies)
    if (type >= family.iFirstObject && type < family.iFirstObject + family.iCount)
      own = type - family.iFirstObject;
  const XGameVSPlayer(&units)[128] = m_XGameVSPlayer[Side(side)];
  if (units[own].iObjectID == type) return own;
  const auto* found = std::find_if(std::begin(units), std::end(units), [type](const auto& unit) {
    return unit.iLV != 0 && unit.iObjectID == type;
  });
  return found != std::end(units) ? static_cast<int>(found - units) : own;
}
