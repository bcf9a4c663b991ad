#include "ui/battle/unit_power.h"

#include <algorithm>

#include "data/file_io.h"
#include "data/game_params.h"
#include "data/game_player.h"
#include "data/state_loader.h"
#include "data/unit_families.h"

namespace {

constexpr int kHeroFamily = 0;

float GetPower(int family, int unit, float level) {
  XStateAbilities abilities;
  abilities.pXStatePlayer = GetUnitState(family, unit);
  abilities.fAbilityLV = level;
  abilities.fAbilityAP = abilities.GetAttackAP(0);
  CXGameUIPlayer::SetAbilities(abilities);
  return abilities.fAbilityAP;
}

// Bonuses change eight figures; only the power of the first attack counts here.
struct Figures {
  float HP = 0, power = 0, A2 = 0, A3 = 0, critical = 0, AG = 0, UT = 0, cost = 0;
};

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

float GetPlayerUnitPower(int family, int unit) {
  const CXGameUIParams& params = *CXGameUIParams::GetInstPtr();
  const XPlayerLevelIO& level = GetUnitLevel(family, unit);
  Figures f;
  f.power = GetPower(family, unit, level.fLV);
  params.SetEquipSuits(family, unit, f.HP, f.power, f.A2, f.A3, f.critical, f.AG, f.UT, f.cost);
  if (family != kHeroFamily) return f.power;
  const int costume = static_cast<int>(level.XParts[ID_PARTS06].fLV);
  params.SetEquipCostumeID(unit, costume, f.HP, f.power, f.A2, f.A3, f.critical, f.AG, f.UT,
                           f.cost);
  params.SetEquipCostumeExp(0, unit, costume, f.HP, f.power, f.A2, f.A3, f.critical, f.AG, f.UT,
                            f.cost);
  return f.power;
}

float GetDeckUnitPower(int side, int unit) {
  const CXGameUIParams& params = *CXGameUIParams::GetInstPtr();
  const XGameVSPlayer& slot = params.m_XGameVSPlayer[side][unit];
  Figures f;
  f.power = GetPower(slot.iType, unit, static_cast<float>(slot.iLV));
  params.SetEnemyEquipSuits(side, unit, f.HP, f.power, f.A2, f.A3, f.critical, f.AG, f.UT, f.cost);
  if (slot.iType != kHeroFamily) return f.power;
  const int costume = static_cast<int>(slot.XParts[5].fLV);
  params.SetEquipCostumeID(unit, costume, f.HP, f.power, f.A2, f.A3, f.critical, f.AG, f.UT,
                           f.cost);
  params.SetEquipCostumeExp(side, unit, costume, f.HP, f.power, f.A2, f.A3, f.critical, f.AG, f.UT,
                            f.cost);
  return f.power;
}
