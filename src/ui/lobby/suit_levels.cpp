#include "ui/lobby/suit_levels.h"

#include <algorithm>

#include "data/equipment.h"
#include "data/file_io.h"
#include "data/game_params.h"
#include "data/item_ids.h"
#include "data/unit_families.h"
#include "platform/log.h"
#include "ui/battle/battle_state.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/stage/stage.h"

namespace {

constexpr int kWornSuits = 3;

// What each suit does without a level
struct SuitRow {
  int suit;
  int ability;
  float value;
};
constexpr SuitRow kAbilities[] = {
    {kFirstSuit, kAbilitySpeed, 0.05f},   {100146, kAbilityTraining, 0.05f},
    {100147, kAbilityAttackTime, 0.025f}, {100148, kAbilityAG, 0.05f},
    {100149, kAbilityUT, 0.05f},          {100150, kAbilitySkillTime, 0.025f},
    {100151, kAbilityHP, 0.1f},           {100152, kAbilityAttack, 0.1f},
    {100152, kAbilityCritical, 0.01f},    {100153, kAbilityCost, 0.1f},
    {100154, kAbilityHP, 0.5f},           {100154, kAbilityAttack, 0.5f},
    {100154, kAbilityCritical, 0.05f},    {100155, kAbilityShield, 0.5f},
    {100156, kAbilityGiant, 900},         {100157, kAbilityZombie, 0.3f},
    {100158, kAbilitySkills, 1},          {100159, kAbilityBreaker, 0.1f},
    {100160, kAbilityLife, 0.5f},         {100161, kAbilityCritical, 0.003f},
    {100161, kAbilityAttackTime, 0.005f}, {100161, kAbilityQuickness, 0.15f},
    {100162, kAbilitySafety, 450},        {100163, kAbilityBuster, 0.24f},
    {100164, kAbilityShadow, 600},
};

bool IsSuit(int id) { return IsOfKind(kSuitKind, id); }

float AtLevel(const SuitRow& row, float level) {
  if (row.ability == kAbilitySkills) return row.value + level;  // one more for each level
  return GrowSuitAbility(row.value, level);
}

// One suit can't be worn twice: both places are emptied.
void TakeOffTwins(XGameEquipPlayerSlot& worn) {
  for (int slot = 1; slot < kWornSuits; ++slot) {
    const int suit = worn.iItem[slot];
    for (int other = 0; other < slot; ++other) {
      if (!IsSuit(suit) || worn.iItem[other] != suit) continue;
      platform::log("SetPlayerSuitsLV-1, %d, %d, %d", other + 1, slot + 1, suit);
      worn.iItem[other] = worn.iItem[slot] = 0;
      XGameEquipItems& record = GetEquipment(kSuitKind, suit);
      record.iWearer = record.iSlot = 0;
      StoreSave<CXFileIOGameEquip>();
    }
  }
}

void AddSuits(int family, int unit) {
  XGameEquipPlayerSlot& worn = GetSave<CXFileIOGameEquip>()->m_XGameEquipPlayerSlot[family][unit];
  TakeOffTwins(worn);
  XSuitsAbility& abilities = Params().m_fSuitsAbility[family][unit];
  for (int slot = 0; slot < kWornSuits; ++slot) {
    const int suit = worn.iItem[slot];
    if (!IsSuit(suit)) continue;
    if (suit == kShootingSuit) GetGameUIStage()->m_bSuitSkill = 1;
    XGameEquipItems& record = GetEquipment(kSuitKind, suit);
    record.iWearer = kUnitFamilies[family].iFirstCard + unit;
    record.iSlot = slot;
    const XSuitsAbility own = GetSuitAbilities(suit, static_cast<float>(record.iLV));
    for (size_t i = 0; i < own.size(); ++i) abilities[i] += own[i];
  }
}

}  // namespace

float GrowSuitAbility(float value, float level) {
  return value + std::max(0.1f * value, 0.01f) * level;
}

XSuitsAbility GetSuitAbilities(int suit, float level) {
  XSuitsAbility abilities{};
  for (const SuitRow& row : kAbilities)
    if (row.suit == suit) abilities[static_cast<size_t>(row.ability)] = AtLevel(row, level);
  return abilities;
}

// What their suits do for the player's units, in battle and on every panel.
void XBattleState::SetPlayerSuitsLV() {
  CXGameUIParams& params = Params();
  params.ResetSuitsAbility();
  for (int family = 0; family < 4; ++family)
    for (int unit = 0; unit < kUnitFamilies[family].iCount; ++unit) AddSuits(family, unit);
  const int shown = std::clamp(m_iHeroTab, 0, 3);
  for (int unit = 0; unit < kUnitFamilies[kHeroes].iCount; ++unit)
    params.m_XGameGetSuits[0][unit].fAbility = params.m_fSuitsAbility[shown][unit];
}
