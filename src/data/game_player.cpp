#include "data/game_player.h"

#include <algorithm>

#include "data/state_loader.h"
#include "platform/log.h"

namespace {

// Levels that gold buys, and that come on top of them
struct XLevelCap {
  int iFirst, iMore;
};

constexpr XLevelCap kHeroCap[64] = {
    {49, 15}, {48, 15}, {47, 15}, {45, 15}, {43, 15}, {41, 15}, {39, 15}, {38, 23}, {32, 23},
    {35, 23}, {44, 20}, {42, 20}, {37, 23}, {35, 23}, {40, 23}, {38, 23}, {28, 23}, {36, 23},
    {40, 23}, {38, 23}, {39, 23}, {28, 23}, {23, 23}, {29, 23}, {28, 23}, {32, 23}, {27, 23},
    {26, 23}, {22, 23}, {25, 23}, {21, 23}, {24, 23}, {21, 23}, {21, 23}, {21, 23}, {21, 23},
    {21, 20}, {20, 20}, {22, 20}, {22, 25}, {22, 25}, {22, 25}, {22, 22}, {22, 25}, {22, 25},
    {22, 22}, {22, 25}, {22, 22}, {22, 22}, {22, 22}, {22, 22}, {22, 22}, {22, 22}};
constexpr XLevelCap kBaseCap[16] = {{40, 5}, {30, 5}, {30, 5}, {19, 3}, {31, 6}, {30, 5}, {20, 8},
                                    {16, 3}, {20, 3}, {15, 3}, {20, 3}, {30, 0}, {10, 0}};
constexpr XLevelCap kBattleShipCap[16] = {{40, 5}, {24, 3}, {24, 3}, {25, 3}, {24, 3}, {24, 3}};

// By ship and weapon
using WeaponCaps = XLevelCap[8];
constexpr WeaponCaps kFirstShip = {{30, 8}, {30, 8}, {20, 6}, {20, 6}, {2, 0}, {10, 5}};
constexpr WeaponCaps kSmallShip = {{14, 5}, {14, 5}, {10, 5}, {10, 5}, {2, 0}, {10, 5}};
constexpr WeaponCaps kLargeShip = {{30, 5}, {30, 5}, {0, 0}, {0, 0}, {2, 0}, {10, 5}};
constexpr const WeaponCaps* kWeaponCap[6] = {&kFirstShip, &kSmallShip, &kSmallShip,
                                             &kLargeShip, &kLargeShip, &kLargeShip};

// What a ship adds to the parts of its base
struct XShipBonus {
  int iPart;
  float fRate[6];  // by ship
};

constexpr XShipBonus kShipBonus[] = {
    {158, {0, 2.5f, 8, 0.5f, 0.75f, 1.15f}}, {159, {2, 1000, 10000, 10, 20, 40}},
    {160, {7, 4000, 80000, 35, 70, 190}},    {166, {0, 10, 30, 0, 0, 0}},
    {168, {0.5f, 80, 800, 0, 0, 0}},
};
constexpr int kExtraPart = 172;
constexpr float kExtraRate = 0.05f;  // of every ship

constexpr float kLowestPower = 0.1f;

bool IsShip(int ship) { return ship >= 0 && ship < 6; }

float Over(float level, const XLevelCap& cap) {
  return level - static_cast<float>(cap.iFirst + cap.iMore);
}

// From the cap on, a value grows by a tenth and by a fiftieth for each level above it.
float OverCapRate(float over) { return over < 0 ? 0 : 0.1f + 0.02f * over; }

void Grow(float& level, const XLevelCap& cap, const char* name) {
  const float over = Over(level, cap);
  if (over < 0) return;
  level += level * OverCapRate(over);
  platform::log("%s, %.2f, %.2f", name, level, over);
}

template <size_t N>
XLevelCap Cap(const XLevelCap (&caps)[N], int index) {
  return index >= 0 && index < static_cast<int>(N) ? caps[index] : XLevelCap{0, 0};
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
  if (r.fAbilityAP != 0) {
    r.fAbilityAP += r.fAbilityAP * GetAP(r.pXStatePlayer, r.fAbilityLV, r.fAbilityAPGrowth);
    r.fAbilityAP += r.fAbilityAPAdd;
    r.fAbilityAP += r.fAbilityAP * r.fAbilityAPRate;
    SetAP(r.fAbilityAP, kLowestPower);
  }
  if (r.fAbilityHP != 0) {
    r.fAbilityHP += r.fAbilityHP * GetHP(r.pXStatePlayer, r.fAbilityLV, r.fAbilityHPGrowth);
    r.fAbilityHP += r.fAbilityHPAdd;
    r.fAbilityHP += r.fAbilityHP * r.fAbilityHPRate;
    SetAP(r.fAbilityHP, kLowestPower);
  }
}

void CXGameUIPlayer::SetPlayerLevelUpMax(XStateAbilities& record, int hero) {
  if (!record.pXStatePlayer) return;
  const float rate = OverCapRate(Over(record.fAbilityLV, Cap(kHeroCap, hero)));
  record.fAbilityAP += record.fAbilityAP * rate;
  record.fAbilityHP += record.fAbilityHP * rate;
}

void CXGameUIPlayer::SetBaseLevelUpMax(float& level, int part) {
  constexpr int kFixedPart = 4;
  if (part != kFixedPart) Grow(level, Cap(kBaseCap, part), "SetBaseLevelUpMax");
}

void CXGameUIPlayer::SetBattleShipLevelUpMax(float& level, int ship) {
  Grow(level, Cap(kBattleShipCap, ship), "SetBattleShipLevelUpMax");
}

void CXGameUIPlayer::SetWeaponsLevelUpMax(float& level, int weapon, int ship) {
  const WeaponCaps& caps = *kWeaponCap[std::clamp(ship, 0, 5)];
  Grow(level, caps[std::clamp(weapon, 0, 7)], "SetWeaponsLevelUpMax");
}

void CXGameUIPlayer::SetBattleShipLV(float& value, int part, int ship) {
  if (!IsShip(ship)) return;
  for (const XShipBonus& bonus : kShipBonus)
    if (bonus.iPart == part) value += value * bonus.fRate[ship];
}

void CXGameUIPlayer::SetBattleShipLVEX(float& value, int part, int ship, float bonus) {
  if (part == kExtraPart && IsShip(ship)) value += value * kExtraRate * bonus;
}
