#include "ui/battle/production/gas.h"

#include <algorithm>

#include "app/systems.h"
#include "battle/objects/obj_manager.h"
#include "battle/structures/box.h"
#include "data/file_io.h"
#include "data/game_params.h"
#include "data/game_singletons.h"
#include "data/item_ids.h"
#include "platform/log.h"
#include "ui/battle/battle_state.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/production/create_button.h"
#include "ui/battle/script.h"
#include "ui/battle/sides.h"
#include "ui/battle/stage/stage.h"

namespace {

using Button = CXGameUIBattleCreateButton;

struct FamilyStart {
  float fRate, fMax, fGAS;
  int iUnits;
};
constexpr FamilyStart kFamilyStarts[4] = {
    {0.2f, 200, 0, 67},   // heroes
    {0.2f, 250, 0, 64},   // droids
    {0.24f, 150, 0, 77},  // bugs
    {0.17f, 300, 0, 47},  // devils
};

constexpr int kWaveLevelMax = 90000;

void Grow(float& value, float share) { value = std::max(value + value * share, 0.0f); }

// What the enemy's income gains with each level of its base.
float EnemyIncomeShare() {
  const CXGameUIParams& params = Params();
  float share = params.m_iBattleTeamMode == 0   ? 0.2f
                : params.m_iBattleTeamMode == 1 ? 0.35f
                                                : 0.44f;
  if (params.m_iGameMode == MODE_VS && params.m_iVSValue04) share = 0.3f;
  if (params.m_iGameMode == MODE_STAGE && params.m_iCurrentStage < 13) share -= 0.07f;
  return share;
}

// Ticks between two waves; they follow each other more slowly later on.
int WavePeriod(int wave, int first, int step) {
  return first + (wave <= 999 ? wave / 500 : wave / 1000) * step;
}

// The second season rewards staying power: now and then the wave falls back, rich enemies lose
// minerals, and their strongest units recover.
void RunSeasonWave(XBattleState& scene) {
  CXGameUIParams& params = Params();
  const int tick = ++scene.m_iBattleModeTick;
  if (tick >= 5401 && tick % 900 == 0) {
    params.m_iCurrentWave = std::max(params.m_iCurrentWave - params.m_iCurrentWave * 50 / 100, 0);
    platform::log("1. iChangeWaveTick, %d", params.m_iCurrentWave);
  }
  XBattleGAS& gas = scene.m_XBattleGAS[kMainEnemy];
  if (tick % 1200 == 0 && gas.fGASMax > 3000) {
    gas.fGAS = std::max(gas.fGAS - gas.fGASMax / 2, 0.0f);
    platform::log("2. fChangeWaveHP, %.2f, %.2f", gas.fGAS, gas.fGASMax);
  }
  if (tick % 1500 != 0) return;
  for (CXObj* obj : GetObjManager()->m_listType[kGroupEnemy]) {
    CXPlayer* unit = obj->AsPlayer();
    const bool isBoss = obj->m_iType >= 417 && obj->m_iType <= 420;
    if (!unit || isBoss || unit->m_fHP <= 0 || unit->m_fFullHP < 601) continue;
    if (unit->m_fHP < unit->m_fFullHP * 0.8f) unit->m_fHP = unit->m_fFullHP * 0.95f;
  }
}

void RunWaves(XBattleState& scene) {
  CXGameUIParams& params = Params();
  if (!scene.m_iCurTick) return;
  if (params.m_iGameMode == MODE_WAVE) {
    const bool season = CXGameUISingletons::GetInstPtr()->m_iSeasonWave == 1;
    if (scene.m_iCurTick % WavePeriod(params.m_iCurrentWave, 5, season ? 2 : 10)) return;
    if (season) RunSeasonWave(scene);
    ++params.m_iCurrentWave;
    GetGameUIStage()->SetGameBaseLV(kMainEnemy, std::min(params.m_iCurrentWave, kWaveLevelMax));
    platform::log("WAVE m_iBattleModeTick, %d, %d", scene.m_iBattleModeTick, params.m_iCurrentWave);
  }
  if (params.m_iGameMode == MODE_ZOMBIES) {
    if (scene.m_iCurTick % WavePeriod(params.m_iCurrentZombies, 25, 10)) return;
    ++params.m_iCurrentZombies;
    GetGameUIStage()->SetGameBaseLV(kMainEnemy, std::min(params.m_iCurrentZombies, kWaveLevelMax));
  }
}

// A poor enemy with few units catches up.
void CatchUp(XBattleState& scene, const CXBox& base) {
  XBattleGAS& gas = scene.m_XBattleGAS[kMainEnemy];
  scene.m_bEnemyCatchUp = gas.fGAS < gas.fGASMax * 0.3f && gas.iUnitTotal &&
                          gas.iUnitCount < base.m_iBaseUpgradeLV / 2 + 3;
  if (scene.m_bEnemyCatchUp) gas.fGAS += gas.fGASMax * 0.008f;
}

// One tick's income; false when the side earns nothing at all now.
bool Earn(XBattleState& scene, int side) {
  if (IsFightOnHold()) return false;
  XBattleGAS& gas = scene.m_XBattleGAS[side];
  if (gas.bIncomePause) return true;
  const CXBox* base = GetLiveBase(side);
  if (!base) return false;

  float level = GetBaseUpgrade(side, kToolIncome);
  if (!IsPlayerTeam(side)) scene.GetChangedModeLV(level, 0.1f);
  const float share = IsPlayerTeam(side) ? 0.35f : EnemyIncomeShare();
  gas.fGAS += gas.fGASRate + level * gas.fGASRate * share;
  if (scene.m_XBattleGAS[side % 2].iCoolTimeItemTick) gas.fGAS += gas.fGASMax * 0.02f;
  if (side == kMainEnemy && !Params().m_iBattleTeamMode) {
    CatchUp(scene, *base);
    RunWaves(scene);
  }
  return true;
}

// The smallest cost among a team's unit buttons, by side; its mineral buttons know it.
void SetMineralMin(const XSceneProduction::Buttons& buttons, int kind, const char* unitLog,
                   const char* mineralLog) {
  int least[kBattleSides] = {};
  for (const auto& button : buttons) {
    const bool counts = button->m_iButtonKind == kind && button->m_bProduceEnabled &&
                        (kind == Button::kEnemyUnit || button->m_bUnlocked);
    if (!counts) continue;
    int& min = least[button->m_iTypeBase];
    const int cost = static_cast<int>(button->m_fBattleGAS);
    if (min && cost >= min) continue;
    min = cost;
    platform::log(unitLog, button->m_iTypeBase, min);
  }
  for (const auto& button : buttons) {
    if (button->m_iButtonKind != Button::kMineral) continue;
    button->m_fBattleGASMin = static_cast<float>(least[button->m_iTypeBase]);
    platform::log(mineralLog, button->m_fBattleGASMin, button->m_iTypeBase);
  }
}

}  // namespace

void SetFamilyStart(XBattleGAS& gas, int family) {
  if (family < 0 || family > 3) return;
  const FamilyStart& start = kFamilyStarts[family];
  gas.fGASRate = start.fRate;
  gas.fGASMax = start.fMax;
  gas.fGAS = start.fGAS;
  gas.iUnitTotal = start.iUnits;
}

CXBox* GetLiveBase(int side) {
  CXObj* object = GetBattleState()->m_pXBase[side];
  CXBox* base = object ? object->AsBox() : nullptr;
  return base && base->m_fHP > 0 ? base : nullptr;
}

bool IsFull(const XBattleGAS& gas) {
  return gas.iUnitTotal != 0 && gas.iUnitCount >= gas.iUnitTotal;
}

float GetBaseUpgrade(int side, ItemID tool) {
  return GetGameUIStage()->m_XBaseLevelIO[side][tool - kFirstPart].fLV;
}

bool IsEconomyClosed() {
  const CXGameUIStage& stage = *GetGameUIStage();
  return CXGameUISingletons::GetInstPtr()->m_iTutorial || IsBattleEnding() || stage.m_bResultShown;
}

bool IsFightOnHold() {
  const XBattleState& scene = *GetBattleState();
  const XPlayerControllerAction& hud = scene.m_XPlayerControllerAction;
  return GetGameUIScript()->m_bShow || (hud.bMove && hud.bReturn) || !scene.m_XGetReadyFight.bFight;
}

void XBattleState::OnCheckBattleGAS(int side) {
  if (IsEconomyClosed()) return;
  XBattleGAS& gas = m_XBattleGAS[side];
  // Combat battles are fought with what both teams brought.
  XBattleGAS* reserve =
      Params().m_iGameMode == MODE_COMBAT ? &m_XBattleGASReserve[side % 2] : nullptr;
  if (reserve && reserve->fGAS <= 0) {
    gas.fGAS = std::max(gas.fGAS, 0.0f);
    return;
  }
  const float before = gas.fGAS;
  if (!Earn(*this, side)) return;
  gas.fGAS = std::clamp(gas.fGAS, 0.0f, std::max(gas.fGASMax, 0.0f));
  if (reserve && gas.fGAS > before)
    reserve->fGAS = std::max(reserve->fGAS - (gas.fGAS - before), 0.0f);
}

void XBattleState::GetChangedStageLV(float& value, float k) {
  const CXGameUIParams& params = Params();
  int level = params.GetCurrentStage();
  if (params.m_iGameMode == MODE_WAVE) level = params.m_iCurrentWave;
  if (params.m_iGameMode == MODE_ZOMBIES) level = params.m_iCurrentZombies;
  if (params.m_iGameMode == MODE_SHARK) level = params.m_iCurrentShark;
  Grow(value, k * static_cast<float>(level));
}

void XBattleState::GetChangedModeLV(float& value, float k) {
  if (Params().m_iGameMode == MODE_STAGE)
    Grow(value, k * static_cast<float>(GetSave<CXFileIOGame>()->m_iPlayLevel));
}

void XBattleState::GetChangedNormalLV(float& value, float k, float level) {
  Grow(value, k * level);
}

// Timed battles grow harder without end after half an hour.
void XBattleState::SetTimeOverGameLevel(float& value, int base) {
  const int over = m_iBattleTick - (base * 10 + 108000);
  if (m_iBattleTick && over >= 0)
    value += value * std::min(static_cast<float>(over) * 0.001f, 19.0f);
}

void XBattleState::GetBattlePlayerMineralMin() {
  SetMineralMin(m_vecPlayerButtons, Button::kPlayerUnit,
                "pBattleCreateButton->m_fBattleGASMin, %d, %d",
                "iMineral[pBattleCreateButton->m_iTypeBase], %.2f, %d");
  SetMineralMin(m_vecEnemyButtons, Button::kEnemyUnit,
                "e.pBattleCreateButton->m_fBattleGASMin, %d, %d",
                "e.iMineral[pBattleCreateButton->m_iTypeBase], %.2f, %d");
}
