#include "data/game_player.h"

#include <algorithm>

#include "data/item_ids.h"
#include "data/level_caps.h"
#include "data/state_loader.h"
#include "platform/log.h"

namespace {

// What a ship adds to the parts of its base
struct XShipBonus {
  int iPart;
  float fRate[6];  // by ship
};

constexpr XShipBonus kShipBonus[] = {
    {kPartLife, {0, 2.5f, 8, 0.5f, 0.75f, 1.15f}},  {kPartWeapon01, {2, 1000, 10000, 10, 20, 40}},
    {kPartWeapon02, {7, 4000, 80000, 35, 70, 190}}, {kPartWeapon03, {0, 10, 30, 0, 0, 0}},
    {kPartWeapon04, {0.5f, 80, 800, 0, 0, 0}},
};
constexpr float kExtraRate = 0.05f;  // of every ship

constexpr float kLowestPower = 0.1f;

bool IsShip(int ship) { return ship >= 0 && ship < 6; }

float Over(float level, const XLevelCap& cap) {
  return level - static_cast<float>(cap.iBase + cap.iExtra);
}

// From the cap on, a value grows by a tenth and by a fiftieth for each level above it.
float OverCapRate(float over) { return over < 0 ? 0 : 0.1f + 0.02f * over; }

void Grow(float& level, const XLevelCap& cap, const char* name) {
  const float over = Over(level, cap);
  if (over < 0) return;
  level += level * OverCapRate(over);
  platform::log("%s, %.2f, %.2f", name, level, over);
}

// The records of playable units grow faster than their level.
float GrowthPerLevel(const XStatePlayer& record, float param, float level) {
  const bool isPlayable =
      record.iTableKind == kStatePlayer || (record.iTableKind == kStateEnemy && record.iID > 9999);
  return isPlayable ? std::max(param + param * (level / 5) * (param * 0.5f), 0.0f) : param;
}

}  // namespace

float XStateAbilities::GetAttackAP(int attack) const {
  return pXStatePlayer ? pXStatePlayer->GetAttack(attack)->fAP : 0;
}

float CXGameUIPlayer::GetExp(float level) { return 500 + 2 * level * level; }

float CXGameUIPlayer::GetHP(const XStatePlayer* record, float level, float growth) {
  if (!record) return 0;
  return level * GrowthPerLevel(*record, record->fHPParam, level) + growth * record->fDFParam;
}

float CXGameUIPlayer::GetAP(const XStatePlayer* record, float level, float growth) {
  if (!record) return 0;
  return level * GrowthPerLevel(*record, record->fAPParam, level) + growth * record->fATParam;
}

void CXGameUIPlayer::SetAP(float& value, float minimum) { value = std::max(value, minimum); }

void CXGameUIPlayer::SetAbilities(XStateAbilities& r) {
  if (!r.pXStatePlayer) return;
  const auto raise = [](float& value, float growth, float add, float rate) {
    if (value == 0) return;
    value += value * growth;
    value += add;
    value += value * rate;
    SetAP(value, kLowestPower);
  };
  raise(r.fAbilityAP, GetAP(r.pXStatePlayer, r.fAbilityLV, r.fAbilityAPGrowth), r.fAbilityAPAdd,
        r.fAbilityAPRate);
  raise(r.fAbilityHP, GetHP(r.pXStatePlayer, r.fAbilityLV, r.fAbilityHPGrowth), r.fAbilityHPAdd,
        r.fAbilityHPRate);
}

void CXGameUIPlayer::SetPlayerLevelUpMax(XStateAbilities& record, int hero) {
  if (!record.pXStatePlayer) return;
  const float rate = OverCapRate(Over(record.fAbilityLV, GetUnitCap(kHeroes, hero)));
  record.fAbilityAP += record.fAbilityAP * rate;
  record.fAbilityHP += record.fAbilityHP * rate;
}

void CXGameUIPlayer::SetBaseLevelUpMax(float& level, int part) {
  constexpr int kFixedPart = 4;
  if (part != kFixedPart) Grow(level, GetPartCap(part), "SetBaseLevelUpMax");
}

void CXGameUIPlayer::SetBattleShipLevelUpMax(float& level, int ship) {
  Grow(level, GetShipCap(ship), "SetBattleShipLevelUpMax");
}

void CXGameUIPlayer::SetWeaponsLevelUpMax(float& level, int weapon, int ship) {
  Grow(level, GetWeaponCap(weapon, ship), "SetWeaponsLevelUpMax");
}

void CXGameUIPlayer::SetBattleShipLV(float& value, int part, int ship) {
  if (!IsShip(ship)) return;
  for (const XShipBonus& bonus : kShipBonus)
    if (bonus.iPart == part) value += value * bonus.fRate[ship];
}

void CXGameUIPlayer::SetBattleShipLVEX(float& value, int part, int ship, float bonus) {
  if (part == kPartWalls && IsShip(ship)) value += value * kExtraRate * bonus;
}
