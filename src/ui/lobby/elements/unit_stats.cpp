#include "ui/lobby/elements/unit_stats.h"

#include <algorithm>

#include "data/file_io.h"
#include "data/game_params.h"
#include "data/game_player.h"
#include "data/state_loader.h"
#include "data/unit_families.h"
#include "ui/battle/production/production_tables.h"
#include "ui/battle/production/unit_power.h"
#include "ui/lobby/elements/item_offer.h"

namespace {

constexpr int kAttackPages[3] = {2, 3, 5};

int FamilyOf(const XItemProgress& unit) {
  return static_cast<int>(unit.eKind) - static_cast<int>(ItemKind::hero);
}

XStatePlayer* GetState(const XItemProgress& unit) {
  constexpr int kWalkers = 2;
  if (unit.eKind == ItemKind::mechanic)
    return CXStateLoader::GetInstPtr()->GetXState(kWalkers, unit.iIndex + 1);
  return GetUnitState(FamilyOf(unit), unit.iIndex);
}

void GrowWithLevel(XUnitFigures& stats, const XItemProgress& unit, XStatePlayer& state) {
  XStateAbilities record;
  record.pXStatePlayer = &state;
  record.fAbilityLV = static_cast<float>(std::max(unit.GetLevel(), 0));
  for (int attack = 0; attack < std::clamp(state.iAttackMax, 1, 3); ++attack) {
    record.fAbilityHP = state.fHP;
    record.fAbilityAP = record.GetAttackAP(attack);
    CXGameUIPlayer::SetStrength(record);
    CXGameUIPlayer::SetAbilities(record);
    if (unit.eKind == ItemKind::hero) CXGameUIPlayer::SetPlayerLevelUpMax(record, unit.iIndex);
    stats.fHP = record.fAbilityHP;
    stats.fAttack[attack] = record.fAbilityAP;
  }
}

void Limit(XUnitFigures& stats) {
  stats.fCritical = std::min(stats.fCritical, 10.0f);
  stats.fAG = std::min(stats.fAG, 40.0f);
  stats.fUT = std::min(stats.fUT, 40.0f);
}

void AddPowerUps(XUnitFigures& stats, const XStatePlayer& state, const XPowerUps& powerUps) {
  const auto count = [&](int page) { return static_cast<float>(powerUps[page]); };
  stats.fHP += state.fHP * count(1) * state.fHPParam;
  for (int attack = 0; attack < std::min(state.iAttackMax, 3); ++attack)
    stats.fAttack[attack] +=
        state.GetAttack(attack)->fAP * count(kAttackPages[attack]) * state.fAPParam;
}

void AddEquipment(XUnitFigures& s, const XItemProgress& unit) {
  const CXGameUIParams& params = Params();
  auto& [A1, A2, A3] = s.fAttack;
  params.SetEquipSuits(FamilyOf(unit), unit.iIndex, s.fHP, A1, A2, A3, s.fCritical, s.fAG, s.fUT,
                       s.fCost);
  if (unit.eKind != ItemKind::hero) return;
  const float owned =
      GetSave<CXFileIOGameExt>()->m_XPlayerLevelIO[kLevelHeroes][unit.iIndex].XParts[5].fValue;
  const int costume = owned >= 1 ? 1 : 0;
  params.SetEquipCostumeID(unit.iIndex, costume, s.fHP, A1, A2, A3, s.fCritical, s.fAG, s.fUT,
                           s.fCost);
  params.SetEquipCostumeExp(0, unit.iIndex, costume, s.fHP, A1, A2, A3, s.fCritical, s.fAG, s.fUT,
                            s.fCost);
}

}  // namespace

XPowerUps GetPowerUps(const XItemProgress& unit) {
  XPowerUps counts{};
  for (int page = 1; page < static_cast<int>(counts.size()); ++page)
    counts[page] = std::max(GetPowerUpCount(unit, page), 0);
  return counts;
}

XUnitFigures GetPlainStats(const XItemProgress& unit, const XPowerUps& powerUps) {
  XUnitFigures stats;
  XStatePlayer* state = GetState(unit);
  if (state == nullptr) return stats;
  GrowWithLevel(stats, unit, *state);
  stats.iAttacks = std::clamp(state->iAttackMax, 1, 3);
  stats.fCritical = state->fCritical;
  stats.fAG = state->fAG;
  stats.fUT = state->fUT;
  Limit(stats);
  AddPowerUps(stats, *state, powerUps);
  return stats;
}

XUnitFigures GetUnitStats(const XItemProgress& unit, const XPowerUps& powerUps) {
  XUnitFigures stats = GetPlainStats(unit, powerUps);
  const int family = FamilyOf(unit);
  const XProductionRow* row = FindProductionRow(kUnitFamilies[family].iFirstObject + unit.iIndex);
  if (row != nullptr) stats.fCost = powerUps[kHalfCostPage] != 0 ? row->fCost / 2 : row->fCost;
  AddEquipment(stats, unit);
  Limit(stats);
  return stats;
}
