#include "app/systems.h"
#include "battle/objects/obj_manager.h"
#include "battle/units/player.h"
#include "data/file_io.h"
#include "data/level_caps.h"
#include "data/unit_families.h"
#include "ui/lobby/elements/mini_shop.h"

namespace {

// An attack that was locked when the unit came opens with its level.
void UnlockSkills(CXPlayer& unit, int family, int index) {
  const int level = GetSkillLevel(family, index);
  if (level != 0 && unit.m_fLV >= static_cast<float>(level - 1)) unit.m_bSkillLock = 0;
}

// The player's units of this card that fight now take its saved level and all their strength. Later
// ones read it themselves; those of his partners have levels of their own.
void RaiseLivingUnits(int family, int card) {
  const XUnitFamily& units = kUnitFamilies[family];
  const int index = card - units.iFirstCard;
  const CXObjManager* field = GetObjManager();
  if (index < 0 || index >= units.iCount || field == nullptr) return;
  const float level = GetSave<CXFileIOGameExt>()->m_XPlayerLevelIO[units.eLevels][index].fLV;
  for (CXPlayer* unit : field->m_vecUnits[0]) {
    if (unit->m_iSideIndex != 0 || unit->m_fHP == 0 ||
        unit->m_iType != units.iFirstObject + index || unit->m_pXState == nullptr)
      continue;
    unit->m_fLV = level;
    unit->m_fHP = unit->m_fFullHP;
    unit->m_bFieldDamaged = 1;  // shows its bar
    UnlockSkills(*unit, family, index);
  }
}

}  // namespace

void CXGameUIBattleMiniShop::SetPlayerUpgradeLevelUp(int id) { RaiseLivingUnits(kHeroes, id); }

void CXGameUIBattleMiniShop::SetDroidsUpgradeLevelUp(int id) { RaiseLivingUnits(kDroids, id); }

void CXGameUIBattleMiniShop::SetBugsUpgradeLevelUp(int id) { RaiseLivingUnits(kBugs, id); }

void CXGameUIBattleMiniShop::SetDevilsUpgradeLevelUp(int id) { RaiseLivingUnits(kDevils, id); }
