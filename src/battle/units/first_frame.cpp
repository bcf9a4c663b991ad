// A unit's first frame: level, power and equipment from its stage, its side and the saves.

#include <algorithm>

#include "battle/cool_time.h"
#include "battle/units/child_ids.h"
#include "battle/units/move_states.h"
#include "battle/units/player.h"
#include "battle/units/stage_level.h"
#include "battle/units/unit_costume.h"
#include "battle/units/unit_kinds.h"
#include "battle/units/unit_place.h"
#include "data/file_io.h"
#include "data/game_params.h"
#include "data/game_player.h"
#include "data/game_singletons.h"
#include "data/level_caps.h"
#include "data/play_type.h"
#include "data/state_loader.h"
#include "platform/log.h"
#include "ui/battle/battle_state.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/sides.h"

namespace {

// What power-ups add to HP and to the power of the three attacks.
struct XPowerUp {
  float fHP = 0;
  float fAP[3] = {};
};

// Levels of the power-ups of HP and the three attacks, in the records of saves and of sides.
template <class Parts>
XPowerUp GetPowerUp(const XStatePlayer& state, const Parts& parts, int family) {
  XPowerUp result;
  result.fHP = state.fHP * parts[ID_PARTS01].fLV * state.fHPParam;
  const float levels[] = {parts[ID_PARTS02].fLV, parts[ID_PARTS03].fLV, parts[ID_PARTS05].fLV};
  const int attacks = std::min(state.iAttackMax, family == kHeroes ? 3 : 2);
  for (int i = 0; i < attacks; ++i) {
    result.fAP[i] = state.GetAttack(i)->fAP * levels[i] * state.fAPParam;
  }
  return result;
}

void LockSkills(CXPlayer& unit, float level) {
  const XUnitPlace place = GetUnitPlace(unit.m_iType);
  const int skillLevel = GetSkillLevel(place.iFamily, place.iIndex);
  if (GetSave<CXFileIOOptionsExt>()->m_iUnlockAll != 1 && level < skillLevel - 1 &&
      unit.m_pXState->iAttackMax >= 2) {
    unit.m_bSkillLock = 1;
  }
}

void SetAvoidAttack(CXPlayer& unit, float base, float limit) {
  GetBattleState()->GetChangedNormalLV(base, unit.m_fLV, 0.1f);
  unit.m_fAvoidAttack = unit.m_fAvoidAttackSaved = std::min(base, limit);
}

// Units of a team battle have the level and power-ups of their side's roster.
XPowerUp SetRosterLevel(CXPlayer& unit) {
  const XUnitPlace place = GetUnitPlace(unit.m_iType);
  const int side = unit.m_iSideIndex;
  if (place.iFamily == kFamilyNone || side < 0 || side >= 8) return {};
  const CXGameUIParams& params = Params();
  const XGameVSPlayer& entry = params.m_XGameVSPlayer[side][params.FindEntry(side, unit.m_iType)];
  unit.m_fLV = static_cast<float>(entry.iLV);
  if (place.iFamily == kHeroes) {
    platform::log("%sm_iGameVSEnemyHero, %d, %.2f", unit.m_iGroup == kGroupEnemy ? "e, " : "",
                  unit.m_iType, unit.m_fLV);
  }
  WearCostume(unit);
  if (place.iFamily == kHeroes || place.iFamily == kDevils) LockSkills(unit, unit.m_fLV);
  return GetPowerUp(*unit.m_pXState, entry.XParts, place.iFamily);
}

// The player's own units have theirs in the save.
XPowerUp SetSavedLevel(CXPlayer& unit) {
  XUnitPlace place = GetUnitPlace(unit.m_iType);
  if (place.iFamily == kFamilyNone) return {};
  place.iIndex = std::min(place.iIndex, kUnitFamilies[place.iFamily].iCount - 1);
  const XPlayerLevelIO& record =
      GetSave<CXFileIOGameExt>()->m_XPlayerLevelIO[levelFamily(place.iFamily)][place.iIndex];

  // The roster holds the battle's own family; guests of new decks don't belong to it.
  if (place.iFamily == GetSave<CXFileIOOptionsExt>()->m_iBattleFamily) {
    XGameVSPlayer& entry = CXGameUIParams::GetInstPtr()->m_XGameVSPlayer[0][place.iIndex];
    entry.iType = place.iFamily;
    entry.iLV = static_cast<int>(record.fLV);
  }
  if (place.iFamily == kHeroes || place.iFamily == kDevils) LockSkills(unit, record.fLV);
  if (unit.m_iMoveState != kMovesAsOwn) return {};

  unit.m_fLV = record.fLV;
  unit.m_fGrade = record.fGrade;
  unit.m_fExp = record.fExp;
  SetAvoidAttack(unit, 50, 95);
  WearCostume(unit);
  return GetPowerUp(*unit.m_pXState, record.XParts, place.iFamily);
}

// Place of a player-side unit's sheet in the sprite bank.
int GetPlayerSheet(int type) {
  switch (GetUnitPlace(type).iFamily) {
    case kDroids: return type < 723 ? type - 598 : type - 499;
    case kBugs: return type - 409;
    case kDevils: return type - 319;
    default: return type + 5;
  }
}

// The sheet that the side loaded for this unit goes before the bank's.
void TakeSideSheet(CXPlayer& unit) {
  const int side = unit.m_iSideIndex;
  if (side < 0 || side >= CXGameUIPlayType::kSides) return;
  VXSPRITE* sheet = CXGameUIPlayType::GetInstPtr()->m_vecBattlePlayer[side].Find(unit.m_iType);
  if (sheet != nullptr) unit.m_pXSprite = sheet;
}

// Hero copies of the zombie mode stay below these levels / 3; by hero number - 1.
constexpr int kZombieCaps[kHeroCount] = {49, 48, 47, 45, 43, 41, 39, 38, 32, 35, 44, 42, 37, 35,
                                         40, 38, 28, 36, 40, 38, 39, 28, 23, 29, 28, 32, 27, 26,
                                         22, 25, 21, 24, 21, 21, 21, 21, 21, 20, 22, 22, 22, 22,
                                         22, 22, 22, 22, 22, 22, 22, 22, 22, 22, 22};

void SetZombieLevel(CXPlayer& unit) {
  unit.m_iFullPowerTick = 1;
  unit.m_iFullPowerTime = 90;
  unit.m_iInvincibleTick = 1;
  unit.m_iInvincibleTime = 240;

  const bool dark = unit.m_iType >= 106 && unit.m_iType <= 110;
  const int row = dark ? unit.m_iType - 106 : unit.m_iType - 1;
  if (IsDeckTroop(unit.m_iType) || row < 0 || row >= kHeroCount) return;
  const int wave = CXGameUIParams::GetInstPtr()->m_iCurrentZombies;
  const float cap = static_cast<float>(3 * kZombieCaps[row] - 3 + wave / 14);
  if (unit.m_fLV <= cap) return;
  unit.m_fLV = cap;
  platform::log("ID_BATTLEMODE_ZOMBIES, %sm_fLV, (%.2f) %d", dark ? "Dark, " : "", unit.m_fLV,
                unit.m_iType);
}

XPowerUp SetEnemy(CXPlayer& unit, const XStageLevel& stage) {
  const CXGameUIParams& params = *CXGameUIParams::GetInstPtr();
  const int mode = params.m_iGameMode;
  XBattleState& scene = *GetBattleState();

  unit.m_fLV = GetEnemyLevel(unit, stage);
  if ((mode == MODE_STAGE || mode == MODE_SHARK) && GetHeroCopy(unit.m_iCopyID)) unit.m_fLV *= 0.1f;
  if (mode == MODE_ZOMBIES) SetZombieLevel(unit);

  const int sheet = scene.GetLoadEnemyID(unit.m_iType);
  const bool hasStageSheet = (sheet >= 107 && sheet <= 114) || (sheet >= 306 && sheet <= 313);
  if (stage.bEnemySheet && hasStageSheet) unit.Create2D(sheet + 10);

  XPowerUp powerUp;
  if (params.m_iBattleTeamMode != 0 && stage.bVSData) powerUp = SetRosterLevel(unit);
  TakeSideSheet(unit);
  unit.SetEnemyParts();

  unit.m_fAG = std::min(unit.m_fAG, 100.0f);
  unit.m_fUT = std::min(unit.m_fUT, 100.0f);
  SetAvoidAttack(unit, 30, 60);
  if (mode == MODE_STAGE) scene.SetTimeOverGameLevel(unit.m_fLV, stage.iLevel);
  if (mode == MODE_COLONY) scene.SetTimeOverGameLevel(unit.m_fLV, 0);
  // Who has lost his fort can only watch his partners: foes grow after ten minutes, not thirty.
  constexpr int kWatched = -7200;
  if (mode == MODE_VS && GetLiveBase(0) == nullptr)
    scene.SetTimeOverGameLevel(unit.m_fLV, kWatched);
  unit.SetObjSortCountDepthZ(1);
  return powerUp;
}

XPowerUp SetPlayerSide(CXPlayer& unit) {
  XPowerUp powerUp;
  if (unit.m_iSideIndex == 0) powerUp = SetSavedLevel(unit);
  if (unit.m_iSideIndex == 2 || unit.m_iSideIndex == 4) powerUp = SetRosterLevel(unit);
  if (unit.m_iSideIndex % 2 == 0) unit.Create2D(GetPlayerSheet(unit.m_iType));
  TakeSideSheet(unit);
  unit.SetObjSortCountDepthZ(0);
  return powerUp;
}

XStateAbilities GetAbilities(CXPlayer& unit, int attack) {
  XStateAbilities record = CXGameUIPlayer::GetAbilities(unit, attack);
  if (unit.m_iCopyID == 0 && unit.m_iType >= 1 && unit.m_iType <= kLastHero) {
    CXGameUIPlayer::SetPlayerLevelUpMax(record, UnitOfType(kHeroes, unit.m_iType));
  }
  return record;
}

void SetPower(CXPlayer& unit, const XPowerUp& powerUp, const XStageLevel& stage) {
  const XStateAbilities record = GetAbilities(unit, 6);
  unit.m_fAP = stage.fStrength * (record.fAbilityAP + powerUp.fAP[0]);
  unit.m_fHP = unit.m_fFullHP = stage.fToughness * (record.fAbilityHP + powerUp.fHP);
  unit.m_fGuardHP = unit.m_fGuardFullHP = unit.m_fFullSP = 0.8f * unit.m_fFullHP;
  unit.m_fAbility06 = record.fAbilityAPGrowth;
  unit.m_fAG = record.fAbilityAG;
  unit.m_fUT = record.fAbilityUT;
  unit.m_vSpeed.x = record.fAbilitySpeed;
  unit.m_fCritical = record.fAbilityCritical;
  const int attacks = unit.m_pXState->iAttackMax;
  if (attacks >= 2)
    unit.m_fAP2 = stage.fStrength * (GetAbilities(unit, 7).fAbilityAP + powerUp.fAP[1]);
  if (attacks >= 3)
    unit.m_fAP3 = stage.fStrength * (GetAbilities(unit, 8).fAbilityAP + powerUp.fAP[2]);
}

void SetSpeedAndPlace(CXPlayer& unit) {
  const XStatePlayer& state = *unit.m_pXState;
  unit.m_fMoveSpeed = unit.m_fMoveSpeedSaved = unit.m_vSpeed.x + (state.fRun - state.fSpeed);
  unit.m_fAttackMin = state.fAttackMin;
  unit.m_fAttackMax = state.fAttackMax;
  unit.m_iTypeCollideSaved = unit.m_iTypeCollide;
  unit.m_vTransform.y += unit.m_fBeginHeight;
  unit.m_vStartPos = unit.m_vJumpPos = unit.m_vTransform;
}

// Three items of the factory strengthen all units of their side.
void SetShopItems(CXPlayer& unit) {
  const int side = unit.m_iSideIndex;
  if (side < 0 || side >= 8) return;
  const XGameBattleFactoryItem(&items)[128] =
      CXGameUIParams::GetInstPtr()->m_XBattleFactoryItem[side];
  const char* prefix = unit.m_iGroup == kGroupEnemy ? "e-" : "";
  if (items[0].iLV != 0) {
    unit.m_fHP *= 1.5f;
    unit.m_fFullHP = unit.m_fHP;
    platform::log("%sID_SHOP_ITEM_01, %.2f", prefix, unit.m_fHP);
  }
  if (items[2].iLV != 0) {
    unit.m_fShopItem03 = 0.5f;
    platform::log("%sID_SHOP_ITEM_03, %.2f", prefix, unit.m_fShopItem03);
  }
  if (items[4].iLV != 0) {
    unit.m_fShopItem05 = unit.m_fShopItem05Saved = 0.5f;
    platform::log("%sID_SHOP_ITEM_05, %.2f", prefix, unit.m_fShopItem05);
  }
}

void GrowLateBoss(CXPlayer& unit, int level) {
  if (unit.m_iType != 312 || level <= 400) return;
  unit.m_vScale += PVRTVec3(std::min((level - 400) * 0.0005f, 0.15f));
  unit.m_vScaleBase = unit.m_vScale;
}

void ReadyEnemy(CXPlayer& unit, int level) {
  const CXGameUIParams& params = *CXGameUIParams::GetInstPtr();
  const int type = unit.m_iType;
  if ((params.m_iBattleTeamMode != 0 || unit.m_iEnemyHeroID != 0) && type < 106) {
    unit.SetAttackCoolTime(type - 1);
  }
  switch (params.m_iGameMode) {
    case MODE_STAGE:
    case MODE_SHARK:
      if (GetHeroCopy(unit.m_iCopyID)) unit.SetAttackCoolTime(type - 1);
      unit.SetInvinciblePlayer(level);
      break;
    case MODE_WAVE:
      unit.m_bWaveMode = 1;
      unit.SetInvinciblePlayer(level);
      if ((type == 312 || type == 313) && CXGameUISingletons::GetInstPtr()->m_iSeasonWave == 1) {
        unit.m_iInvincibleTick = 1;
        unit.m_iInvincibleTime = std::min(300 + level / 30, 1200);
      }
      break;
    case MODE_ZOMBIES:
      if ((type < 106 || type > 110) && !IsDeckTroop(type)) unit.SetAttackCoolTime(type - 1);
      break;
    default: break;
  }

  const bool charges =
      (type >= 119 && type <= 126) || (type >= 141 && type <= 144) || (type >= 156 && type <= 163);
  if (charges) {
    unit.m_pXCoolTimeAttack = std::make_unique<XCoolTimeAttack[]>(4);
    unit.m_pXCoolTimeAttack[2].fRate = 1;
    unit.SetAttackCoolTimeMax();
  }
  if (params.m_iGameMode != MODE_WAVE) GrowLateBoss(unit, level);
}

}  // namespace

void CXPlayer::Initialize() {
  if (m_iCurTick != 0) return;
  const XStageLevel stage = SetStageLevel(*this);
  SetArmor();
  if (m_pXState == nullptr) return;
  m_fLV = m_pXState->fLV;
  m_fAG = m_pXState->fAG;
  m_fUT = m_pXState->fUT;
  m_fCritical = m_pXState->fCritical;

  XPowerUp powerUp;
  if (m_iGroup == kGroupEnemy) powerUp = SetEnemy(*this, stage);
  if (m_iGroup == kGroupPlayer) powerUp = SetPlayerSide(*this);
  OnCreateID(kChildPowerLog);
  OnCreateID(kChildEquipment);
  CXObj::SetMotion(m_XRenderDESC.iCurMotion);  // its frames are those of the new sheet
  SetPower(*this, powerUp, stage);
  SetSpeedAndPlace(*this);
  CreateAttackAction();
  OnCreateID(kChildShadow);
  OnCreateID(kChildSkillUse);
  m_bBodyInTile = 1;
  SetShopItems(*this);

  SetAILevel();
  SetAIScale();
  SetXPartsInitial();
  SetCreateCostumeID();
  SetCreateMechanicID();
  int shield = 0;
  SetCreateSuitsID(shield);
  SetPlayerDataSaved();
  m_fAPRateSaved = m_fAPRate;
  if (m_bStartDead != 0) m_fHP = 0;
  SetAniFrameDelay();
  SetBmpPartsID();
  SetEnemyBeginPosition();
  m_fWeight = std::clamp(m_vCollide.x * m_vCollide.y / 100, 98.0f, 300.0f);

  if (m_iMoveState == kMovesFree || m_iMoveState == kMovesAsOwn) {
    // Whoever made it asked for that motion before it had a sheet.
    const bool still = m_XRenderDESC.iCurMotion == 0;
    if ((m_bFly == 1 || still) && m_iPilotMainBodyID == 0) SetMotion(1);
    if (m_bFly == 1) m_fJumpUp = m_fJumpDown = 0;
    if (m_iGroup == kGroupEnemy) ReadyEnemy(*this, stage.iLevel);
    if (m_iGroup == kGroupPlayer && !IsDeckTroop(m_iType)) SetAttackCoolTime(m_iType - 1);
    if (shield != 0) CreateSuitsShield();
  }
  CreateSuitsLife();
}
