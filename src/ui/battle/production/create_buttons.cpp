#include <algorithm>

#include "data/constants.h"
#include "data/extra_teams.h"
#include "data/file_io.h"
#include "data/game_params.h"
#include "data/unit_families.h"
#include "platform/log.h"
#include "ui/battle/battle_state.h"
#include "ui/battle/production/create_button.h"
#include "ui/battle/production/lineup.h"
#include "ui/battle/production/production_tables.h"
#include "ui/battle/production/unit_power.h"
#include "ui/battle/sides.h"
#include "ui/modes/combat_lobby.h"

namespace {

using Button = CXGameUIBattleCreateButton;

constexpr int kRows = 3;
constexpr int kRowButtons = 8;
constexpr int kSlots = 128;
constexpr int kEasyStages = 26;  // before them the player earns more and the enemy less

// Faces in the HUD's sheet
enum Face { kFaceMineral = 5, kFaceUnit = 7, kFaceSkill01 = 8, kFaceSkill02 = 15 };

bool IsEasyStage() {
  return Params().m_iGameMode == MODE_STAGE && Params().m_iCurrentStage < kEasyStages;
}

// Missions of the stages have enemy teams of their own, but no allies.
int TeamSize() {
  const CXGameUIParams& params = Params();
  const bool mission = params.m_iGameMode == MODE_STAGE && MayHaveExtraTeams(params.m_iStageKind);
  return mission ? 0 : params.m_iBattleTeamMode;
}

bool HasZombiesAlly() {
  return Params().m_iGameMode == MODE_ZOMBIES && Params().m_iZombiesModeType;
}

int AllyCount() {
  const int team = TeamSize();
  return team == 3 ? 2 : team != 0 || HasZombiesAlly() ? 1 : 0;
}

// Some enemies come in batches of their own.
struct GroupBatch {
  int first, last, batch;
  bool single = false;
  int wait = 0;  // 0: that of the row
};
constexpr GroupBatch kStageGroups[] = {
    {414, 414, 7},       {415, 415, 6}, {417, 417, 6}, {418, 418, 1},
    {419, 420, 1, true}, {689, 689, 4}, {690, 690, 8}, {691, 696, 4},
    {697, 698, 1},       {699, 699, 4}, {700, 701, 1}, {702, 702, 4},
    {703, 703, 1, true}, {704, 704, 4}, {705, 706, 1}, {707, 708, 1, true},
};
constexpr GroupBatch kWaveGroups[] = {
    {313, 313, 1, false, 12000}, {414, 414, 7, false, 1800}, {415, 415, 6, false, 3600},
    {417, 417, 6, false, 3600},  {418, 418, 5, false, 3600}, {419, 419, 3, false, 5400},
    {420, 420, 1, false, 5400},
};

template <size_t N>
void SetGroupBatch(Button& button, const GroupBatch (&groups)[N]) {
  for (const GroupBatch& group : groups) {
    if (button.m_iID < group.first || button.m_iID > group.last) continue;
    button.m_iUnitsPerPress = group.batch;
    button.m_bSingleGroup = group.single;
    if (group.wait) button.m_iWaitMax = group.wait;
  }
}

bool IsStageBattle() {
  return Params().m_iGameMode == MODE_STAGE || Params().m_iGameMode == MODE_SHARK;
}

bool HasGroupBatch(const XProductionRow& row) {
  const auto hasRow = [&row](const GroupBatch& group) {
    return row.iID >= group.first && row.iID <= group.last;
  };
  return row.iGroup || (IsStageBattle() && std::ranges::any_of(kStageGroups, hasRow));
}

// Builds the buttons of a battle into the scene's lists.
class Builder {
 public:
  explicit Builder(XBattleState& scene) : m_scene(scene) {}

  void PlayerRow();
  void Ally(int side);
  void Lineup();
  void EnemyTeam(int side);
  void ExtraTeam(int side);

 private:
  Button& Add(int side, int kind);
  Button& AddMineral(int side, const XMineralRow& row);
  Button& AddSkill(int side, int skill, const XSkillRow& row);
  void AddDeckUnits(int side);
  void AddDeckUnit(int side, int slot, const XProductionRow& row, float best);
  void AddLineupUnit(int place);
  Button* AddLineupButton(int side, int place);
  void KeepCost(const Button& button);

  XBattleState& m_scene;
};

Button& Builder::Add(int side, int kind) {
  auto& list = IsPlayerTeam(side) ? m_scene.m_vecPlayerButtons : m_scene.m_vecEnemyButtons;
  list.push_back(std::make_unique<Button>());
  Button& button = *list.back();
  button.m_iTypeBase = side;
  button.m_iButtonKind = kind;
  button.m_bComputer = side == 2 || side == 4;
  button.m_bVisible = side == 0;
  if (button.IsUnit()) {
    auto& units = IsPlayerTeam(side) ? m_scene.m_vecPlayerUnits : m_scene.m_vecEnemyUnits;
    units.push_back(&button);
  }
  return button;
}

Button& Builder::AddMineral(int side, const XMineralRow& row) {
  Button& button = Add(side, Button::kMineral);
  button.m_XRenderDESC.iCurMotion = kFaceMineral;
  button.m_XCoolTime.fRate = row.fRate;
  button.m_XCoolTime.fMax = row.fCharge;
  button.m_fBattleGAS = row.fCost;
  button.m_iUnitsPerPress = row.iLevels;
  button.m_fUpgradeGASMax = row.fGASMax;
  button.m_fUpgradeCost = row.fCostStep;
  button.m_fUpgradeRate = row.fIncome;
  return button;
}

Button& Builder::AddSkill(int side, int skill, const XSkillRow& row) {
  Button& button = Add(side, Button::kSkill);
  button.m_XRenderDESC.iCurMotion = skill == 0 ? kFaceSkill01 : kFaceSkill02;
  button.m_iID = skill;
  button.m_iSlot = skill + 1;
  button.m_XCoolTime.fRate = row.fRate;
  button.m_XCoolTime.fMax = row.fCharge;
  button.m_fBattleGAS = row.fCost;
  return button;
}

void Builder::KeepCost(const Button& button) {
  float& highest = m_scene.m_fBattleGASMax[button.m_iTypeBase];
  highest = std::max(highest, button.m_fBattleGAS);
}

// The unit buttons are places for now: the deck fills them.
void Builder::PlayerRow() {
  Button& mineral = AddMineral(0, MineralRow(0));
  mineral.m_vPos = {85, 550, 0};
  mineral.m_vScale = {0.9f, 0.9f, 0.9f};
  for (int row = 0; row < kRows; ++row) {
    for (int place = 0; place < kRowButtons; ++place) {
      Button& button = Add(0, Button::kPlayerUnit);
      button.SetProduct(*FindProductionRow(place + 1));
      button.m_vPos = PVRTVec3{215 + 99 * place, 575, 0} + g_vDeckShift * static_cast<float>(row);
      button.m_vScale = {0.95f, 0.95f, 0.95f};
      button.m_XRenderDESC.iCurMotion = kFaceUnit;
      button.m_bShowIcon = 1;
      button.m_iSlot = place;
      button.m_iRow = button.m_iPage = button.m_iDeckOrigin = row;
      button.m_iFamily = Params().m_XGameVSPlayer[0][place].iType = m_scene.m_iHeroTab;
      m_scene.m_vecDeckButtons[row].push_back(&button);
      KeepCost(button);
    }
  }
  for (int skill = 0; skill < 2; ++skill) {
    Button& button = AddSkill(0, skill, SkillRow(0, skill));
    button.m_vPos = {1008 + 75 * skill, skill == 0 ? 575 : 555, 0};
    button.m_vScale = {0.7f, 0.7f, 0.7f};
    button.m_bShowIcon = 1;
    if (IsEasyStage()) button.m_XCoolTime.fRate *= 2;
  }
}

void Builder::Ally(int side) {
  AddMineral(side, MineralRow(side));
  for (int skill = 0; skill < 2; ++skill) AddSkill(side, skill, SkillRow(side, skill));
  AddDeckUnits(side);
}

// Teams of other players work like the player's own.
void Builder::EnemyTeam(int side) {
  AddMineral(side, MineralRow(0));
  for (int skill = 0; skill < 2; ++skill) AddSkill(side, skill, SkillRow(0, skill));
  AddDeckUnits(side);
}

void Builder::AddDeckUnits(int side) {
  const CXGameUIParams& params = Params();
  float best = 0, power = 0;
  const auto each = [&](auto step) {
    for (int slot = 0; slot < kSlots; ++slot) {
      const XGameVSPlayer& unit = params.m_XGameVSPlayer[side][slot];
      const XProductionRow* row = unit.iLV ? FindProductionRow(unit.iObjectID) : nullptr;
      if (row && GetUnitState(unit.iType, UnitOfType(unit.iType, unit.iObjectID))) step(slot, *row);
    }
  };
  each([&](int slot, const XProductionRow& row) {
    const float other = GetDeckUnitPower(side, slot);
    if (other <= power) return;
    power = other;
    best = row.fCost;
  });
  each([&](int slot, const XProductionRow& row) { AddDeckUnit(side, slot, row, best); });
}

void Builder::AddDeckUnit(int side, int slot, const XProductionRow& row, float best) {
  const XGameVSPlayer& unit = Params().m_XGameVSPlayer[side][slot];
  const XGameGetSuits& suits = Params().m_XGameGetSuits[side][slot];
  Button& button = Add(side, IsPlayerTeam(side) ? Button::kPlayerUnit : Button::kEnemyUnit);
  button.SetProduct(row);
  button.m_XCoolTimeBase = button.m_XCoolTime;
  const int number = UnitOfType(unit.iType, unit.iObjectID);
  button.m_iSlot = number;
  button.m_iFamily = unit.iType;
  button.m_fBattleGASBest = best;
  button.m_fAttackPower = GetDeckUnitPower(side, slot);
  if (unit.XParts[3].fLV) {
    button.m_fBattleGAS *= 0.5f;
    platform::log("pBattleCreateButton->m_fBattleGAS, %d %.2f", slot, button.m_fBattleGAS);
  }
  if (const float share = suits.fAbility[kAbilityCost]) {
    button.m_fBattleGAS -= button.m_fBattleGAS * share;
    platform::log("ID_ABILITY_MINERAL, %.2f %.2f", share, button.m_fBattleGAS);
  }
  if (unit.iType == 0) {
    if (FindSpecialUnitRow(suits.iMechanicSlot)) button.m_iSpecialID = suits.iMechanicSlot;
    if (suits.fAbility[kAbilityZombie]) m_scene.SetLoadSpriteSuitsZombies(side, unit.iType, number);
  }
  KeepCost(button);
  platform::log("%c01 pBattleCreateButton->m_iTypeBas, %d, %d, %d, %d",
                IsPlayerTeam(side) ? 'p' : 'e', side, slot, button.m_iID, unit.iLV);
}

void Builder::Lineup() {
  AddMineral(kMainEnemy, MineralRow(kMainEnemy));
  for (int skill = 0; skill < 2; ++skill) {
    Button& button = AddSkill(kMainEnemy, skill, SkillRow(kMainEnemy, skill));
    if (IsEasyStage()) button.m_XCoolTime.fRate *= 0.5f;
  }
  if (!m_scene.m_pLineup) return;
  for (int place = 0; place < XLineup::kEntries; ++place) AddLineupUnit(place);
}

// A team beside the main one, with the same line-up.
void Builder::ExtraTeam(int side) {
  AddMineral(side, MineralRow(side));
  for (int skill = 0; skill < 2; ++skill) AddSkill(side, skill, SkillRow(side, skill));
  if (!m_scene.m_pLineup) return;
  for (int place = 0; place < XLineup::kEntries; ++place) {
    if (const Button* button = AddLineupButton(side, place))
      platform::log("2. pBattleCreateButton->m_iID, %d, %d", place + 1, button->m_iID);
  }
}

// The unit at a place of the line-up, or nothing for an empty one.
Button* Builder::AddLineupButton(int side, int place) {
  const XLineupEntry& entry = m_scene.m_pLineup->XEntry[place];
  const XProductionRow* row = entry.iID ? FindProductionRow(entry.iID) : nullptr;
  if (!row) return nullptr;
  Button& button = Add(side, Button::kEnemyUnit);
  button.SetProduct(*row);
  button.m_iSlot = place;
  button.m_iLockValue = entry.iStart;
  button.m_XCoolTime.fCharge = button.m_XCoolTime.fMax;  // the first ones wait for nothing else
  auto batch = static_cast<float>(row->iBatch);
  m_scene.GetChangedStageLV(batch, 0.01f);
  m_scene.GetChangedModeLV(batch, 0.1f);
  button.m_iUnitsPerPress = static_cast<int>(batch);
  KeepCost(button);
  return &button;
}

void Builder::AddLineupUnit(int place) {
  Button* made = AddLineupButton(kMainEnemy, place);
  if (!made) return;
  Button& button = *made;
  const XLineupEntry& entry = m_scene.m_pLineup->XEntry[place];
  const XProductionRow& row = *FindProductionRow(entry.iID);
  if (HasGroupBatch(row)) {
    button.m_bGroupCount = 1;
    if (row.iGroup) button.m_iUnitsPerPress = row.iGroup;
    if (IsStageBattle()) SetGroupBatch(button, kStageGroups);
    if (Params().m_iGameMode == MODE_WAVE) SetGroupBatch(button, kWaveGroups);
  }
  if (m_scene.m_pExpiry && m_scene.m_pExpiry->XEntry[place].iID == entry.iID)
    button.m_iExpireTick = m_scene.m_pExpiry->XEntry[place].iStart;
  platform::log("1. pBattleCreateButton->m_iID, %d, %d", button.m_iID, button.m_iLockValue);
}

void SetCombatReserve(XBattleState& scene) {
  if (Params().m_iGameMode != MODE_COMBAT) return;
  const auto reserve = static_cast<float>(GetCombatReserve());
  for (XBattleGAS& gas : scene.m_XBattleGASReserve) gas.fGAS = gas.fGASMax = reserve;
}

void SetStartGAS(XBattleState& scene) {
  XBattleGAS* gas = scene.m_XBattleGAS;
  SetFamilyStart(gas[0], GetSave<CXFileIOOptionsExt>()->m_iBattleFamily);
  XBattleGAS& enemy = gas[kMainEnemy];
  enemy.fGASRate = 0.25f;
  enemy.fGASMax = 300;
  enemy.fGAS = 200;
  enemy.iUnitTotal = 50;
  if (IsEasyStage()) {
    gas[0].fGASRate *= 2;
    enemy.fGASRate *= 0.6f;
  }
  for (float* value : {&enemy.fGASRate, &enemy.fGASMax, &enemy.fGAS}) {
    scene.GetChangedStageLV(*value, 0.01f);
    scene.GetChangedModeLV(*value, 0.1f);
  }
  if (!TeamSize() && !HasZombiesAlly()) return;
  for (int side = 0; side < kBattleSides; ++side) {
    SetFamilyStart(gas[side], Params().m_XGameVSPlayer[side][0].iType);
    const int percent = side < 2 ? 100 : side < 4 ? 77 : 70;
    gas[side].iUnitTotal = gas[side].iUnitTotal * percent / 100;
  }
}

// Decks that came from elsewhere may lack the units' type ids.
void CompleteDecks() {
  CXGameUIParams& params = Params();
  std::fill_n(params.m_XGameVSPlayer[0], kSlots, XGameVSPlayer());
  for (int side = 1; side < kBattleSides; ++side) {
    for (int slot = 0; slot < kSlots; ++slot) {
      XGameVSPlayer& unit = params.m_XGameVSPlayer[side][slot];
      if (unit.iLV && !unit.iObjectID && unit.iType >= 0 && unit.iType < 4)
        unit.iObjectID = kUnitFamilies[unit.iType].iFirstObject + slot;
    }
  }
}

}  // namespace

void XBattleState::CreateBattleButton() {
  CompleteDecks();
  SetCombatReserve(*this);
  SetStartGAS(*this);
  platform::log("2. m_iStageGameUnitsEnemy01, %d", m_iLineup + 1);

  Builder builder(*this);
  builder.PlayerRow();
  for (int ally = 0; ally < AllyCount(); ++ally) builder.Ally(2 + 2 * ally);
  const int team = TeamSize();
  if (!team) builder.Lineup();
  for (int enemy = 0; enemy < team; ++enemy) builder.EnemyTeam(1 + 2 * enemy);
}

void XBattleState::AddExtraTeam(int side) {
  const XBattleGAS& main = m_XBattleGAS[kMainEnemy];
  XBattleGAS& own = m_XBattleGAS[side];
  own.fGAS = main.fGAS;
  own.fGASMax = main.fGASMax;
  own.fGASRate = main.fGASRate;
  own.iUnitTotal = main.iUnitTotal;
  Builder(*this).ExtraTeam(side);
}
