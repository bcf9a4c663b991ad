// What a death pays: coins, gold and power-up items for the player, GAS for both sides, experience,
// scores of the mode. On a crowded field only power-up items and unit cards are dropped: the rest
// is credited at once.

#include <algorithm>
#include <iterator>

#include "app/surface.h"
#include "battle/objects/create_obj.h"
#include "battle/objects/fx.h"
#include "battle/objects/render_camera.h"
#include "battle/random.h"
#include "battle/structures/box.h"
#include "battle/structures/shoot.h"
#include "battle/units/attack_damage.h"
#include "battle/units/children.h"
#include "battle/units/hits/death.h"
#include "battle/units/mission_targets.h"
#include "battle/units/player.h"
#include "data/extra_teams.h"
#include "data/file_io.h"
#include "data/game_params.h"
#include "data/game_singletons.h"
#include "data/item_ids.h"
#include "data/sheet_ids.h"
#include "data/totals.h"
#include "platform/log.h"
#include "ui/battle/battle_state.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/items/item.h"
#include "ui/battle/sides.h"
#include "ui/battle/stage/stage.h"
#include "ui/modes/missions.h"

namespace {

constexpr int kGoldTool = kToolGold - kFirstPart, kItemTool = kToolItems - kFirstPart;

// What mode and mission make of a death.
struct XRules {
  int iStage = 0;
  int iPlayLevel = 0;  // of ordinary stages
  float fCoinRate = 1;
  float fDropRate = 1;
  bool bNoReward = false;
  bool bWave = false;  // zombies too
  bool bZombies = false;
  bool bShark = false;
  bool bCombat = false;
  bool bNoRareItem = false;
  bool bCountKills = false;
  bool bFewDrops = false;
};

bool IsOneOf(int value, std::initializer_list<int> values) {
  return std::find(values.begin(), values.end(), value) != values.end();
}

XRules GetRules(const XBattleState& scene) {
  const CXGameUIParams& params = *CXGameUIParams::GetInstPtr();
  const int kind = params.m_iStageKind;
  const bool early = scene.m_iBattleTick <= 8999;
  XRules rules;
  rules.iStage = params.GetCurrentStage();
  if (params.m_iBattleTeamMode != 0) rules.fDropRate = 0.5f;
  switch (params.m_iGameMode) {
    case MODE_STAGE: {
      const bool late = rules.iStage >= 100;
      if (kind == MISSION_NONE && GetFileIO() != nullptr)
        rules.iPlayLevel = std::clamp(GetSave<CXFileIOGame>()->m_iPlayLevel, 0, 2);
      rules.bNoReward = kind == MISSION_ITEMS;
      rules.bNoRareItem = kind == MISSION_TIME || kind == MISSION_BOSSES;
      rules.bCountKills = kind == MISSION_ITEMS || (late && !rules.bNoRareItem);
      rules.bFewDrops = late && !IsOneOf(kind, {MISSION_TIME, MISSION_ITEMS, MISSION_BOSSES});
      break;
    }
    case MODE_VS: rules.bCountKills = true; break;
    case MODE_WAVE:
      rules.bWave = true;
      rules.fDropRate = early ? 0.25f : 0.15f;
      if (CXGameUISingletons::GetInstPtr()->m_iSeasonWave == 1) rules.fCoinRate = 8;
      break;
    case MODE_COMBAT: rules.bCombat = true; break;
    case MODE_COLONY:
      rules.bNoReward = IsOneOf(kind, {MISSION_TIME, MISSION_ITEMS, MISSION_BOSSES});
      rules.bCountKills = true;
      break;
    case MODE_ZOMBIES:
      rules.bWave = rules.bZombies = true;
      rules.fDropRate = early ? 0.15f : 0.05f;
      break;
    case MODE_SHARK:
      rules.iStage = params.m_iCurrentShark;
      rules.bShark = true;
      rules.bNoReward = kind == MISSION_TIME && GetExtraTeams() != 0;
      rules.bNoRareItem = kind == MISSION_BOSSES;
      rules.bCountKills = rules.bFewDrops = rules.iStage >= 100;
      break;
    default: break;
  }
  if (params.m_iBattleTeamMode != 0) rules.bCountKills = true;
  return rules;
}

float Truncate(float value) { return static_cast<float>(static_cast<int>(value)); }

float GetWorth(const CXPlayer& unit) { return std::clamp(unit.m_fFullHP * 0.001f, 1.0f, 100.0f); }

float GetToolLevel(int tool) {
  return GetFileIO() != nullptr ? GetSave<CXFileIOGame>()->m_XBaseLevelIO[tool].fLV : 0;
}

// A battle's three counters of kills are kept by side.
void CountKill(const CXPlayer* source) {
  const int side = source != nullptr ? GetCreditedSide(*source) : -1;
  if (side >= 0 && side < kBattleSides) ++CXGameUISingletons::GetInstPtr()->m_iKillCount[side];
}

void AddGAS(XBattleState& scene, int firstSide, float gas) {
  for (int side = firstSide; side < kBattleSides; side += 2) scene.m_XBattleGAS[side].fGAS += gas;
}

// ---- The stretch between the two bases, where items drop

struct XDropZone {
  bool bOpen = false;  // the unit died inside
  float fCentre = 0;
};

XDropZone GetDropZone(const XBattleState& scene, const CXPlayer& unit) {
  const CXPlayer* bases[2] = {};
  for (int side : {0, 1}) {
    bases[side] = scene.m_pXBase[side] != nullptr ? scene.m_pXBase[side]->AsPlayer() : nullptr;
    if (bases[side] == nullptr || bases[side]->m_fHP == 0) return {};
  }
  const float left = bases[0]->m_vTransform.x, right = bases[1]->m_vTransform.x;
  const float x = unit.m_vTransform.x;
  return {x > left + 50 && x < right - 50, (left + right) / 2};
}

void FallFrom(const CXPlayer& unit, CXPlayer& item) {
  item.m_vTransform = unit.m_vTransform;
  item.m_vTransform.y -= unit.m_vCollide.y / 2;
  item.m_vTransform.z -= 0.05f;
  Hop(item);
}

// ---- Coins and gold

void DropCoin(const XRules& rules, const CXPlayer& unit, XBattleState& scene,
              CXGameUIStage& stage) {
  const float value = rules.bZombies ? 2.0f : 1.0f;
  if (scene.GetGameTotalUnitCount() != 0) {
    stage.m_XGameResult.iGems += static_cast<int>(value * rules.fCoinRate);
    if (rules.bShark) PayMarch();
    return;
  }
  CXBox* coin = CXCreateObj::SetBox(620);
  if (coin == nullptr) return;
  FallFrom(unit, *coin);
  coin->m_bMoveEnable = RandomBelow(2);
  coin->m_vDelta.x = RollDrift() + unit.m_vDelta.x * 0.1f;
  coin->m_fHP = value;
}

bool DropCoins(const XRules& rules, const XDeath& death, XBattleState& scene,
               CXGameUIStage& stage) {
  if (!rules.bWave && !rules.bShark) return false;
  float chance = rules.bShark ? 2.0f : rules.bZombies ? 6.0f : 3.0f;
  const CXPlayer* source = death.GetSource();
  if (source != nullptr && source->m_iGroup == kGroupPlayer) {
    const int motion = source->m_XRenderDESC.iCurMotion;
    if (motion == 7 || motion == 8) chance *= 20;
  }
  if (!CXSurface::IsRandom(100, chance)) return false;
  for (int i = 0; i < death.Unit.m_iDeadReward; ++i) DropCoin(rules, death.Unit, scene, stage);
  return true;
}

float GetReward(const XRules& rules, const CXPlayer& unit) {
  const CXGameUIParams& params = *CXGameUIParams::GetInstPtr();
  // Harder play sends more foes, with more HP, and raises the gold tool. Together with the clear
  // gold this pays about what the play level's button tells.
  constexpr float kHPForGold[] = {200, 300, 800};
  float reward = unit.m_fFullHP / kHPForGold[rules.iPlayLevel];
  if (rules.bWave) reward *= 0.25f;
  if (rules.bZombies) reward *= 2;
  if (params.m_iBattleTeamMode == 3) reward *= 0.1f;
  reward = std::clamp(reward, 10.0f, 100.0f);
  if (params.m_iGameMode == MODE_STAGE && params.m_iStageKind != MISSION_NONE) {
    reward *= unit.m_iEnemyHeroID != 0 ? 9.0f : 3.0f;
  }
  const int item = params.m_XBattleFactoryItem[0][kFactoryDoubleGold - kFirstFactoryItem].iLV;
  if (item != 0) {
    reward *= 2;
    platform::log("m_XBattleFactoryItem, %d, %d, %.2f", unit.m_iSideIndex, item, reward);
  }
  return reward;
}

void DropReward(const XRules& rules, CXPlayer& unit, XBattleState& scene, CXGameUIStage& stage) {
  float reward = GetReward(rules, unit);
  if (scene.GetGameTotalUnitCount() == 0) {
    XAttackDamage record;
    record.m_iParam = 1;
    if (CXPlayer* gold = unit.OnCreateID(kChildSmallCoin, &record)) gold->m_fHP = reward;
    return;
  }
  float level = GetToolLevel(kGoldTool);
  scene.GetChangedModeLV(level, 0.3f);
  reward += reward * 0.5f * level;
  XGameResult& result = stage.m_XGameResult;
  result.fGetGold += Truncate(reward * rules.fCoinRate);
  result.fKillScore += Truncate(reward * 0.1f);
  if (rules.bShark) PayMarch();
}

// ---- Power-up items. Each drops again when its cooling time is over.

struct XDropSlot {
  float fChance;  // percent
  int iObject;
  int iKind;  // 0: as made
  float fValue;
  float fScale;
  float fEnemyValue;  // when it drops for the enemy; 0: never
};

constexpr XDropSlot kDropSlots[] = {
    {25, 623, 0, 50, 1.2f, 50}, {20, 625, 0, 100, 1.2f, 100}, {12, 622, 3, 0, 1.3f, 100},
    {1, 627, 4, 0, 1.3f, 100},  {3, 626, 5, 0, 1.35f, 100},   {10, 630, 0, 50, 1.2f, 50},
    {5, 624, 7, 0, 1.4f, 50},   {1, 629, 8, 0, 1.4f, 0},
};
constexpr int kRareSlot = 7;

void DropItem(const CXPlayer& unit, const XDropSlot& slot, float centre) {
  CXBox* item = CXCreateObj::SetBox(slot.iObject);
  if (item == nullptr) return;
  FallFrom(unit, *item);
  item->m_bMoveEnable = 0;
  item->m_vDelta.x = unit.m_vTransform.x < centre ? 1.0f : -1.0f;
  item->SetMotion(0);
  item->m_vScale = PVRTVec3(slot.fScale);
  if (slot.iKind != 0) item->m_iBoxType = slot.iKind;
  if (slot.fValue != 0) item->m_fHP = slot.fValue;
}

bool MayDropRare(const XRules& rules, const XBattleState& scene) {
  return !rules.bWave && !rules.bNoRareItem && scene.m_iBattleTick > 2699 &&
         CXGameUIParams::GetInstPtr()->m_iBattleTeamMode == 0;
}

void DropPowerUp(const XRules& rules, CXPlayer& unit, XBattleState& scene) {
  const XDropZone zone = GetDropZone(scene, unit);
  if (!zone.bOpen) return;
  const float level = GetToolLevel(kItemTool) * (rules.bWave ? 0.5f : 1.0f);
  float rate = std::clamp(2 + level, 1.0f, 25.0f);
  int slots = std::size(kDropSlots);
  if (CXGameUIParams::GetInstPtr()->m_iBattleTeamMode == 0 && !rules.bWave && rules.iStage <= 8) {
    rate = std::max(rate, rules.iStage == 0 ? 10.0f : 20.0f);
    if (rules.iStage >= 1 && level < 1) slots = rules.iStage / 2 + 1;
  }
  if (rules.bCombat) rate *= 0.85f;
  const float chance = rate * rules.fDropRate;
  unit.SetItemCoolTimeCreate(kGroupEnemy, chance, zone.fCentre);

  CXGameUIItemManager* items = scene.m_pXGameUIItemManager.get();
  if (items == nullptr || !CXSurface::IsRandom(100, chance)) return;
  if (rules.bWave && unit.m_iCurTick < 300) return;
  for (int i = 0; i < slots; ++i) {
    int& dropped = items->m_iCoolTick[0][i];
    if (dropped != 0 || (i == kRareSlot && !MayDropRare(rules, scene))) continue;
    if (!CXSurface::IsRandom(100, kDropSlots[i].fChance)) continue;
    ++dropped;
    if (i == 0) scene.m_bHealItem = scene.m_iHealItemTick = 1;
    DropItem(unit, kDropSlots[i], zone.fCentre);
    return;
  }
}

void DropEnemyPowerUp(const XRules& rules, CXPlayer& unit, XBattleState& scene,
                      const CXGameUIStage& stage) {
  if (!GetDropZone(scene, unit).bOpen) return;
  const float level = stage.m_XBaseLevelIO[1][kItemTool].fLV;
  const float chance = std::clamp(10 + level, 1.0f, 25.0f) * rules.fDropRate;
  unit.SetItemCoolTimeCreate(kGroupPlayer, chance, 0);
  CXGameUIItemManager* items = scene.m_pXGameUIItemManager.get();
  if (items == nullptr || !CXSurface::IsRandom(100, chance)) return;
  for (int i = 0; i < static_cast<int>(std::size(kDropSlots)); ++i) {
    int& dropped = items->m_iCoolTick[1][i];
    if (dropped != 0 || kDropSlots[i].fEnemyValue == 0) continue;
    if (rules.bFewDrops && i != 2 && i != 4) continue;
    if (!CXSurface::IsRandom(100, kDropSlots[i].fChance)) continue;
    ++dropped;
    items->Add(1, i + 1, kDropSlots[i].fEnemyValue);
    return;
  }
}

// ---- GAS and experience

void PayGAS(const XRules& rules, const CXPlayer& unit, XBattleState& scene) {
  if (scene.m_iSpecialStage == 1) return;
  const int mode = CXGameUIParams::GetInstPtr()->m_iGameMode;
  float gas = GetWorth(unit);
  if ((mode == MODE_STAGE || mode == MODE_SHARK) && rules.iStage < 26) {
    gas = std::min(gas * 10, 500.0f);
  }
  AddGAS(scene, 1, GetWorth(unit));
  if (scene.GetGameTotalUnitCount() != 0) {
    AddGAS(scene, 0, gas);
    return;
  }
  CXFx* mineral = CXCreateObj::SetFx();  // pays when it goes
  if (mineral == nullptr) return;
  mineral->Create2D(fx_particle28);
  mineral->SetMotion(0);
  mineral->m_vTransform = unit.m_vTransform;
  mineral->m_vTransform.y -= unit.m_vCollide.y;
  mineral->m_vTransform.z -= 0.15f;
  mineral->m_vScale = PVRTVec3(1.1f);
  mineral->m_iDeleteTick = 30;
  mineral->m_bHoldLastFrame = mineral->m_bDeleteAnimationEnd = 0;
  mineral->m_fFullHP = gas;
  mineral->SetName("Fx-ID_SPRITE_FX_PARTICLE28");
  mineral->m_bReleaseUnits = 1;
}

void AddExperience(const XDeath& death, CXGameUIStage& stage) {
  CXPlayer* source = death.GetSource();
  if (source != nullptr && source->m_iGroup == kGroupPlayer) source->SetPlayerCostumeExp();
  const float worth = GetWorth(death.Unit);
  const int points = static_cast<int>(worth);
  stage.m_XGameResult.fKillScore += Truncate(worth);
  CXGameUIParams& params = *CXGameUIParams::GetInstPtr();
  if (params.m_iGameMode == MODE_WAVE) params.m_iDamagedWave += points / 10;
  if (params.m_iGameMode == MODE_ZOMBIES) params.m_iDamagedZombies += points / 10;
  if (params.m_iGameMode == MODE_COMBAT && GetFileIO() != nullptr) {
    constexpr int kShares[] = {4, 3, 2};
    const int grade = GetSave<CXFileIOOptionsExt>()->m_iCombatGrade;
    if (grade >= 0 && grade < 3) {
      params.m_iCurrentScore += static_cast<int>(worth * 2) / kShares[grade];
    }
  }
}

void PayForEnemy(const XRules& rules, const XDeath& death, XBattleState& scene,
                 CXGameUIStage& stage) {
  CXPlayer& unit = death.Unit;
  if (rules.bNoReward || unit.m_bReward == 0) return;
  const int opponent = CXGameUIParams::GetInstPtr()->m_iBattleTeamMode;
  if (!DropCoins(rules, death, scene, stage) && (opponent == 0 || opponent == 3)) {
    for (int i = 0; i < unit.m_iDeadReward; ++i) DropReward(rules, unit, scene, stage);
  }
  if (unit.m_iDeathCount >= 2) return;  // has risen and paid before
  DropPowerUp(rules, unit, scene);
  PayGAS(rules, unit, scene);
  AddExperience(death, stage);
  if (GetFileIO() != nullptr) AddTo(GetSave<CXFileIOGame>()->m_iKillTotal, 1);
  if (opponent != 0) CountKill(death.GetSource());
}

void PayForPlayer(const XRules& rules, const XDeath& death, XBattleState& scene,
                  const CXGameUIStage& stage) {
  if (rules.bNoReward) return;
  AddGAS(scene, 1, GetWorth(death.Unit));
  if (!rules.bCountKills) return;
  CountKill(death.GetSource());
  DropEnemyPowerUp(rules, death.Unit, scene, stage);
}

}  // namespace

int GetCreditedSide(const CXPlayer& killer) {
  if (killer.m_iGroup == kGroupBox) return const_cast<CXPlayer&>(killer).AsBox()->m_iBaseIndex;
  if (killer.m_bZombieState != 0) return killer.m_iGroup == kGroupEnemy ? kMainEnemy : 0;
  return killer.m_iSideIndex;
}

void PayForDeath(const XDeath& death) {
  CXPlayer& unit = death.Unit;
  CXRenderCamera* camera = unit.m_pXCamera;
  if (unit.m_iGroup == kGroupPlayer && camera != nullptr && camera->m_pSaved == &unit) {
    camera->ResetCamSaved();
  }
  XBattleState* scene = GetBattleState();
  CXGameUIStage* stage = GetGameUIStage();
  if (scene != nullptr && stage != nullptr) {
    const XRules rules = GetRules(*scene);
    if (unit.m_iGroup == kGroupEnemy) PayForEnemy(rules, death, *scene, *stage);
    if (unit.m_iGroup == kGroupPlayer) PayForPlayer(rules, death, *scene, *stage);
  }
  LeaveMissionTargets(unit);
}
