/*
 * Gives a new unit the bonuses of its suit and costume and creates the shield that a suit can
 * bring. Both bonuses come as arrays indexed by ability, where 0 means the ability is absent; the
 * early entries scale stats, the later ones set flags, counters and periods that the hit code and
 * the timers use. The shield and the extra life are worked out from the full HP, so they depend on
 * the raises made before them. The saved copies are what the timers return to, so they have to be
 * taken once the stats are final.
 */
#include <algorithm>
#include <cmath>

#include "battle/objects/create_obj.h"
#include "battle/objects/fx.h"
#include "battle/units/hits/protection.h"
#include "battle/units/player.h"
#include "battle/units/unit_costume.h"
#include "battle/units/unit_place.h"
#include "data/file_io.h"
#include "data/game_params.h"
#include "data/object_names.h"
#include "data/sheet_ids.h"
#include "platform/log.h"

namespace {

// Every index by side is checked against this first. Side 0 reads the player's own saves and
// suits, the others read the game parameters.
constexpr int kSides = 6;

// What the abilities before the speed raise
float* GetStat(CXPlayer& unit, int ability) {
  // The order has to match the ability numbers, and an ability from kAbilitySpeed on would read
  // past the end, as nothing checks it here.
  float* const stats[] = {&unit.m_fHP,       &unit.m_fAP, &unit.m_fAP2, &unit.m_fAP3,
                          &unit.m_fCritical, &unit.m_fAG, &unit.m_fUT};
  return stats[ability];
}

void RaiseStats(CXPlayer& unit, const XSuitsAbility& abilities, float again) {
  for (int i = 0; i < kAbilitySpeed; ++i) {
    if (abilities[i] == 0) continue;
    float& stat = *GetStat(unit, i);
    stat += stat * abilities[i];
    // The second raise works on the result of the first: 1000 HP with 0.2 and then 0.1 becomes
    // 1200, then 1320. Stats that the abilities leave alone were skipped above and get neither.
    stat += stat * again;
    if (i == 0) unit.m_fFullHP = unit.m_fHP;
  }
}

void RaiseSpeed(CXPlayer& unit, float rate) {
  unit.m_vSpeed.x += unit.m_vSpeed.x * rate;
  unit.m_fMoveSpeed += unit.m_fMoveSpeed * rate;
}

// The player's suits are kept by family, those of other teams by side.
const XSuitsAbility* GetSuit(const CXPlayer& unit) {
  const XUnitPlace place = GetUnitPlace(unit.m_iType);
  const int side = unit.m_iSideIndex;
  // No family or a side out of range means no suit, and guards the table lookups below.
  if (place.iFamily == kFamilyNone || side < 0 || side >= kSides) return nullptr;
  const CXGameUIParams& params = *CXGameUIParams::GetInstPtr();
  return side == 0 ? &params.m_fSuitsAbility[place.iFamily][place.iIndex]
                   : &params.m_XGameGetSuits[side][params.FindEntry(side, unit.m_iType)].fAbility;
}

// Periods of suits last thirty ticks at least.
int GetSuitTime(float value) {
  const int time = static_cast<int>(value);
  // 12.7 becomes 12 and then 30, 45.9 becomes 45. A value below 1 ends as 0, which the hit code
  // and the timers take as no suit at all.
  return time > 0 ? std::max(time, 30) : time;
}

// Called only for abilities that are not 0. The shield is merely reported through the reference,
// for the caller to act on.
void SwitchOn(CXPlayer& unit, int ability, float value, int& shield) {
  switch (ability) {
    case kAbilityShield: shield = 1; break;
    case kAbilityGiant:
      unit.m_iHulkState = 1;
      unit.m_iSuitsHulkModeID = static_cast<int>(value);
      platform::log("m_iSuitsHulkModeID, %d, %d", unit.m_iType, unit.m_iSuitsHulkModeID);
      break;
    case kAbilityZombie:
      unit.m_bSuitsZombieMode = 1;
      unit.m_fSuitsZombieModeHP = value;
      ++unit.m_iZombieGrade;
      platform::log("m_fSuitsZombieModeHP, %.2f, %d", value, unit.m_iType);
      break;
    case kAbilitySkills:
      unit.m_iSuitsSkillCount = static_cast<int>(value);
      Protect(unit, 90);
      platform::log("m_iSuitsSkillCount, %d, %d", unit.m_iType, unit.m_iSuitsSkillCount);
      break;
    case kAbilityBreaker:
      unit.m_fDamagedAP = value;
      platform::log("m_fDamagedAP, %d, %.2f", unit.m_iType, value);
      break;
    // The cap means that CreateSuitsLife can at most double the unit's HP.
    case kAbilityLife: unit.m_fSuitsLife = std::min(value, 1.0f); break;
    case kAbilityQuickness: unit.m_fAttackSpeedRate += value; break;
    case kAbilitySafety:
      // Only equips the suit: its counter stays off until the first hit that counts.
      unit.m_bInvincibleSuitsEquip = 1;
      unit.m_iInvincibleSuitsTime = GetSuitTime(value);
      break;
    case kAbilityBuster:
      unit.m_iBusterState = 1;
      unit.m_fBusterAPRate += unit.m_fBusterAPRate * value;
      break;
    case kAbilityShadow:
      // The counter starts at once, so the shadow suit's time runs from creation, whether the unit
      // is hit or not.
      unit.m_iSuitsAlphaState = unit.m_iSuitsShadow = 1;
      unit.m_iShadowSuitsTime = GetSuitTime(value);
      break;
    default: break;
  }
}

// A pilot on foot has a part of its unit's HP, more with each pilot level. Saves can hold any
// level.
void SetPilotHP(CXPlayer& unit) {
  constexpr float kWhole = 14;  // the level of a pilot with all of the unit's HP
  // Body IDs start at 1, with 0 for no pilot, while the tables start at 0.
  const int hero = unit.m_iPilotMainBodyID - 1;
  const int side = unit.m_iSideIndex;
  if (hero < 0 || hero > 127 || side < 0 || side >= kSides) return;
  const float saved =
      side == 0
          ? GetSave<CXFileIOGamePilot>()->m_XPlayerLevelIO[0][hero].fLV
          : static_cast<float>(CXGameUIParams::GetInstPtr()->m_XGameGetSuits[side][hero].iPilotLV);
  // Below 0 counts as 0, above 14 as 14. The comparison is also false for a value that is not a
  // number, which then gives 0 too.
  const float level = saved > 0 ? std::min(saved, kWhole) : 0;
  // Level 0 leaves 30 percent of the full HP, level 4 half, level 14 all of it.
  unit.m_fHP = unit.m_fFullHP = unit.m_fFullHP * (0.3f + 0.05f * level);
  platform::log("m_iPilotMainBodyID, %.2f, %.2f", unit.m_fHP, level + 1);
}

float GetCostumeExp(const CXPlayer& unit, int hero) {
  if (unit.m_iSideIndex != 0) {
    return CXGameUIParams::GetInstPtr()->m_XGameVSPlayer[unit.m_iSideIndex][hero].fCostumeExp;
  }
  const int worn = GetWornCostume(unit);
  return GetSave<CXFileIOCostumeEquip>()->m_XCostumeEquip[0][hero].XCostume[worn].fExp;
}

// Whether the hero has a costume's bonus, by its own word: 0 or 1
int GetCostumeBonusWord(const CXPlayer& unit, int hero) {
  if (unit.m_iSideIndex != 0) return GetWornCostume(unit);
  return static_cast<int>(
      GetSave<CXFileIOGameExt>()->m_XPlayerLevelIO[kLevelHeroes][hero].XParts[ID_PARTS06].fValue);
}

// How much larger than the unit its shield is drawn
float GetShieldScale(int type) {
  // The first match wins, so the order of these tests decides where a type fits more than one.
  if (GetDevilNumber(type) >= 0) return 1.8f;
  if (type == 717 || type == 723 || type == 726 || type == 733) return 1.25f;
  constexpr int kLarge[] = {8, 23, 38, 39, 43, 49, 50, 126, 144, 163, 724, 734};
  const bool large = std::find(std::begin(kLarge), std::end(kLarge), type) != std::end(kLarge) ||
                     (type >= 719 && type <= 722) || (type >= 727 && type <= 732);
  return large ? 1.55f : 0.9f;
}

}  // namespace

void CXPlayer::SetCreateSuitsID(int& shield) {
  // A pilot on foot gets its share of HP and nothing else: no suit is looked up for it.
  if (m_iPilotMainBodyID != 0) {
    SetPilotHP(*this);
    return;
  }
  const XSuitsAbility* suit = m_bMechanicMode == 0 ? GetSuit(*this) : nullptr;
  if (suit == nullptr) return;
  const XSuitsAbility& abilities = *suit;
  // With 0 for the second raise only the suit's own rates count.
  RaiseStats(*this, abilities, 0);
  if (abilities[kAbilitySpeed] > 0)
    RaiseSpeed(*this, abilities[kAbilitySpeed]);  // suits slow nobody down
  m_fCoolTimeReduce01 += abilities[kAbilityAttackTime];
  m_fCoolTimeReduce02 += abilities[kAbilitySkillTime];
  for (int i = kAbilityShield; i < static_cast<int>(abilities.size()); ++i) {
    if (abilities[i] != 0) SwitchOn(*this, i, abilities[i], shield);
  }
}

void CXPlayer::SetCreateCostumeID() {
  const XUnitPlace place = GetUnitPlace(m_iType);
  if (place.iFamily != kHeroes || m_iSideIndex < 0 || m_iSideIndex >= kSides) return;
  const int costume = GetCostumeBonusWord(*this, place.iIndex);
  if (costume == 0) return;
  const XSuitsAbility& abilities = CXGameRosters::GetCostumeBonus(place.iIndex, costume);
  // Experience counts as half a percent per point: 20 points raise each stat that the costume
  // touches by a further 10 percent.
  RaiseStats(*this, abilities, GetCostumeExp(*this, place.iIndex) * 0.005f);
  RaiseSpeed(*this, abilities[kAbilitySpeed]);
  m_fCoolTimeReduce01 += abilities[kAbilityAttackTime];
  m_fCoolTimeReduce02 += abilities[kAbilitySkillTime];
}

void CXPlayer::CreateSuitsShield() {
  CXFx* fx = CXCreateObj::SetFx();
  if (fx == nullptr) return;
  fx->Create2D(ui_battle03);
  fx->SetMotion(7);
  fx->m_vTransform = m_vTransform;
  fx->m_vScale = fx->m_vScaleBase = m_vScale * GetShieldScale(m_iType);
  fx->m_XRenderDESC.m_iModuleMode = 3;
  fx->m_XRenderDESC.m_fAlpha = 127.5f;
  fx->m_iDeleteTick = 0;
  fx->m_bDeactive = 0;
  fx->m_bHoldLastFrame = 0;
  fx->m_bDeleteAnimationEnd = 0;
  fx->m_ppTarget[ID_TARGET_LINK] = this;
  fx->m_vLinkOffset = {0, -m_vCollide.y / 2, -0.15f};
  fx->SetName("Fx-ID_SUITS_SHIELD");
  fx->m_bSkipModulesBottom = 0;
  // Half of the full HP at this moment. Made after CreateSuitsLife, the shield would also get half
  // of the extra life.
  fx->m_fHP = fx->m_fFullHP = m_fFullHP / 2;
  m_ppTarget[ID_TARGET_SHIELD] = fx;
  platform::log("bSuitsShield, %d, %.2f", m_iType, fx->m_fHP);
}

CXPlayer* CXPlayer::GetSuitsShield() const {
  CXPlayer* shield = m_ppTarget[ID_TARGET_SHIELD];
  // The slot can hold some other shield, so the name tells them apart. It has to stay the same as
  // the one set in CreateSuitsShield.
  const bool suits = shield != nullptr && shield->GetNameID() == objectName("Fx-ID_SUITS_SHIELD");
  return suits ? shield : nullptr;
}

void CXPlayer::CreateSuitsLife() {
  if (m_fSuitsLife == 0) return;
  // With 1000 full HP and a life of 0.3 the shield part is 300, and both HP and full HP end at
  // 1300.
  m_fShieldHP = m_fFullHP * m_fSuitsLife;
  m_fShieldFullHP = std::max(m_fFullHP, m_fShieldHP);
  m_fHP += m_fShieldHP;
  // Takes the current HP as the new maximum, so it expects an unhurt unit. A second call would add
  // the life once more.
  m_fFullHP = m_fHP;
  m_fShieldLifeHP = m_fShieldHP;
}

void CXPlayer::SetPlayerDataSaved() {
  m_fAGSaved = m_fAG;
  m_fCriticalSaved = m_fCritical;
  m_fAPAddSaved = m_fAPAdd;
  // The timers use two copies: a slowed unit returns to the base speed, and agility works the base
  // out anew from the saved one.
  m_vSpeedBase.x = m_vSpeed.x;
  m_vSpeedSaved = m_vSpeedBase;
  m_fMoveSpeedSaved = m_fMoveSpeed;
  m_fShopItem03Saved = m_fShopItem03;
  m_fAnimationSpeedSaved = m_fAnimationSpeed;
}
