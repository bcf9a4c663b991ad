#include "ui/lobby/elements/power_up_rules.h"

#include "data/file_io.h"
#include "data/item_ids.h"
#include "data/level_caps.h"
#include "ui/battle/production/unit_power.h"
#include "ui/lobby/elements/item_offer.h"

bool IsSkillOpen(int family, int unit) {
  constexpr int kNoLocks = 1;  // older saves know no locks by level
  if (GetSave<CXFileIOOptionsExt>()->m_iUnlockAll == kNoLocks) return true;
  return GetUnitLevel(family, unit).fLV >= static_cast<float>(GetSkillLevel(family, unit) - 1);
}

int GetMineralLimit(int family) {
  return GetMineralStore(family, FindItem(kToolMinerals, 0).GetLevel());
}
