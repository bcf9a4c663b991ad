#include "ui/battle/production/unit_power.h"

#include <algorithm>

#include "data/file_io.h"
#include "data/game_params.h"
#include "data/game_player.h"
#include "data/state_loader.h"
#include "data/unit_families.h"

namespace {

constexpr int kHeroFamily = 0;

// Bonuses change eight figures; only the power of one attack and the price count here.
struct Figures {
  float HP = 0, attacks[3] = {}, critical = 0, AG = 0, UT = 0, cost = 0;
};

void PutOn(Figures& f, int family, int unit, const XUnitWear& wear) {
  const CXGameUIParams& params = Params();
  auto& [A1, A2, A3] = f.attacks;
  if (wear.iSuitsSide < 0)
    params.SetEquipSuits(family, unit, f.HP, A1, A2, A3, f.critical, f.AG, f.UT, f.cost);
  else
    params.SetEnemyEquipSuits(wear.iSuitsSide, wear.iEntry < 0 ? unit : wear.iEntry, f.HP, A1, A2,
                              A3, f.critical, f.AG, f.UT, f.cost);
  if (family != kHeroFamily) return;
  params.SetEquipCostumeID(unit, wear.iCostume, f.HP, A1, A2, A3, f.critical, f.AG, f.UT, f.cost);
  params.SetEquipCostumeExp(wear.iCostumeSide, unit, wear.iCostume, f.HP, A1, A2, A3, f.critical,
                            f.AG, f.UT, f.cost);
}

int WornCostume(const XPlayerLevelIO& level) {
  return static_cast<int>(level.XParts[ID_PARTS06].fLV);
}

// The player's hero has the bonus of his costume also while he wears his old look.
int OwnedCostume(const XPlayerLevelIO& level) { return level.XParts[ID_PARTS06].fValue >= 1; }

}  // namespace

XStatePlayer* GetUnitState(int family, int unit) {
  const XUnitFamily& row = kUnitFamilies[std::clamp(family, 0, 3)];
  return CXStateLoader::GetInstPtr()->GetXState(row.iStateTable, row.iFirstState + unit);
}

const XPlayerLevelIO& GetUnitLevel(int family, int unit) {
  const XUnitFamily& row = kUnitFamilies[std::clamp(family, 0, 3)];
  return GetSave<CXFileIOGameExt>()
      ->m_XPlayerLevelIO[row.eLevels][std::clamp(unit, 0, row.iCount - 1)];
}

float GetAttackPower(int family, int unit, float level, int attack) {
  XStateAbilities abilities;
  abilities.pXStatePlayer = GetUnitState(family, unit);
  abilities.fAbilityLV = level;
  abilities.fAbilityAP = abilities.GetAttackAP(attack);
  CXGameUIPlayer::SetAbilities(abilities);
  return abilities.fAbilityAP;
}

float GetWornPower(float power, int family, int unit, int attack, const XUnitWear& wear) {
  Figures f;
  f.attacks[attack] = power;
  PutOn(f, family, unit, wear);
  return f.attacks[attack];
}

float GetLeaderPower(int family, int unit, const XPlayerLevelIO& level) {
  const int attack = family == kHeroFamily ? 1 : 0;
  return GetWornPower(GetAttackPower(family, unit, level.fLV, attack), family, unit, attack,
                      {.iCostume = WornCostume(level)});
}

float GetPlayerUnitPower(int family, int unit) {
  const XPlayerLevelIO& level = GetUnitLevel(family, unit);
  return GetWornPower(GetAttackPower(family, unit, level.fLV, 0), family, unit, 0,
                      {.iCostume = OwnedCostume(level)});
}

float GetPlayerUnitPrice(float price, int family, int unit) {
  Figures f;
  f.cost = price;
  PutOn(f, family, unit, {.iCostume = OwnedCostume(GetUnitLevel(family, unit))});
  return f.cost;
}

float GetDeckUnitPower(int side, int entry) {
  const XGameVSPlayer& record = Params().m_XGameVSPlayer[side][entry];
  const int unit = UnitOfType(record.iType, record.iObjectID);
  const float power = GetAttackPower(record.iType, unit, static_cast<float>(record.iLV), 0);
  return GetWornPower(power, record.iType, unit, 0,
                      {.iCostume = static_cast<int>(record.XParts[ID_PARTS06].fLV),
                       .iSuitsSide = side,
                       .iCostumeSide = side,
                       .iEntry = entry});
}
