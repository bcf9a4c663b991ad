#include "ui/battle/unit_power.h"

#include <algorithm>

#include "data/file_io.h"
#include "data/game_params.h"
#include "data/game_player.h"
#include "data/state_loader.h"
#include "data/unit_families.h"

namespace {

constexpr int kHeroFamily = 0;

// Bonuses change eight figures; only the power of one attack counts here.
struct Figures {
  float HP = 0, attacks[3] = {}, critical = 0, AG = 0, UT = 0, cost = 0;
};

int WornCostume(const XPlayerLevelIO& level) {
  return static_cast<int>(level.XParts[ID_PARTS06].fLV);
}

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
  const CXGameUIParams& params = Params();
  Figures f;
  auto& [A1, A2, A3] = f.attacks;
  f.attacks[attack] = power;
  if (wear.iSuitsSide < 0)
    params.SetEquipSuits(family, unit, f.HP, A1, A2, A3, f.critical, f.AG, f.UT, f.cost);
  else
    params.SetEnemyEquipSuits(wear.iSuitsSide, wear.iEntry < 0 ? unit : wear.iEntry, f.HP, A1, A2,
                              A3, f.critical, f.AG, f.UT, f.cost);
  if (family == kHeroFamily) {
    params.SetEquipCostumeID(unit, wear.iCostume, f.HP, A1, A2, A3, f.critical, f.AG, f.UT, f.cost);
    params.SetEquipCostumeExp(wear.iCostumeSide, unit, wear.iCostume, f.HP, A1, A2, A3, f.critical,
                              f.AG, f.UT, f.cost);
  }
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
                      {.iCostume = WornCostume(level)});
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
