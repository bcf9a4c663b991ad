// Growth of units and bases on the battlefield.

#include <algorithm>
#include <iterator>

#include "app/systems.h"
#include "battle/objects/create_obj.h"
#include "battle/objects/obj_manager.h"
#include "battle/structures/base.h"
#include "battle/structures/ui_button.h"
#include "data/file_io.h"
#include "data/game_player.h"
#include "data/item_ids.h"
#include "data/level_caps.h"
#include "data/sheet_ids.h"
#include "data/state_loader.h"
#include "platform/log.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/stage/stage.h"

namespace {

constexpr float kLowestPower = 0.1f;

// The guns take their new levels. What else made them strong stays: those of a fort that was built
// again have grown with its minerals.
void RaiseGuns(CXBox& base, CXGameUIStage& stage) {
  const float perLevel = kBaseStrengths[GetShipType(base)].fAPRate;
  const auto getGrowth = [&](int gun) {
    return 1 + perLevel * std::max(stage.m_XBaseLevelIO[0][kShipWeapons[gun]].fLV, 0.0f);
  };
  for (int gun = 0; gun < 4; ++gun) base.m_fBaseAttackAP[gun] /= getGrowth(gun);
  stage.SetBaseStatLV();
  for (int gun = 0; gun < 4; ++gun) base.m_fBaseAttackAP[gun] *= getGrowth(gun);
}

constexpr int kFieldButtonID = 618;

bool HasButton(const CXBox& base, int kind) {
  if (!base.m_pXObjManager) return false;
  for (CXObj* obj : base.m_pXObjManager->m_listType[kGroupButton]) {
    if (obj->m_iType != kFieldButtonID) continue;
    const auto* button = static_cast<const CXUIButton*>(obj->AsBox());
    if (button != nullptr && button->m_iGroupBase == base.m_iBaseIndex &&
        button->m_iButtonKind == kind)
      return true;
  }
  return false;
}

// The button that sends a flying battle ship forward
void CreateAdvanceButton(CXBox& base) {
  auto* button = static_cast<CXUIButton*>(CXCreateObj::SetBox(kFieldButtonID));
  if (!button) return;
  constexpr float kScale = 1.1f;
  button->Create2D(ui_battle23);
  button->SetMotion(28);
  button->SetAttack();
  button->m_ppTarget[ID_TARGET_LINK] = &base;
  button->m_vLinkOffset = {150, -250, -5};
  button->m_vScale = {kScale, kScale, kScale};
  button->m_iButtonKind = kButtonAdvance;
  button->SetGroupBase(base.m_iBaseIndex);
  button->m_vCollide = {90, 90, 1};
  button->m_XCoolTimeAttack.fRate = 1;
  button->m_XCoolTimeAttack.fMax = base.m_iShipModel == 537 ? 1000.0f : 1200.0f;
  button->m_XRenderDESC.m_iRenderMode = 17;
}

}  // namespace

void CXGameUIPlayer::SetAP(const CXPlayer* unit, float& ap) {
  SetAP(ap, 0.5f);
  ap += ap * GetAP(unit->m_pXState, unit->m_fLV, unit->m_fAbility06);
  ap += unit->m_fAPAdd;
  ap += ap * unit->m_fAPRate;
  SetAP(ap, kLowestPower);
}

XStateAbilities CXGameUIPlayer::GetAbilities(CXPlayer& unit, int attack) {
  XStateAbilities record;
  record.pXStatePlayer = unit.m_pXState;
  record.fAbilityAP = record.GetAttackAP(unit.GetAttackID(attack));
  record.fAbilityAPAdd = unit.m_fAPAdd;
  record.fAbilityAPRate = unit.m_fAPRate;
  record.fAbilityHP = unit.m_pXState->fHP;
  record.fAbilityHPAdd = unit.m_fHPAdd;
  record.fAbilityHPRate = unit.m_fHPRate;
  record.fAbilityAG = unit.m_fAG;
  record.fAbilityUT = unit.m_fUT;
  record.fAbilitySpeed = unit.m_vSpeed.x;
  record.fAbilityCritical = unit.m_fCritical;
  record.fAbilityLV = unit.m_fLV;
  SetStrength(record);
  SetAbilities(record);
  return record;
}

float CXGameUIPlayer::GetAbilitiesAP(CXPlayer* unit, int attack) {
  if (!unit) return 0;
  const int index = unit->GetAttackID(attack);

  // The first three attacks have bonuses and maybe a power of their own.
  const struct {
    float fAP, fAdd, fRate;
  } own[3] = {{unit->m_fAP, unit->m_fAPAdd01, unit->m_fShopItem03},
              {unit->m_fAP2, unit->m_fAPAdd02, unit->m_fShopItem05},
              {unit->m_fAP3, unit->m_fAPAdd03, unit->m_fShopItem05Saved}};
  XStateAbilities abilities;
  abilities.pXStatePlayer = unit->m_pXState;
  abilities.fAbilityLV = unit->m_fLV;
  abilities.fAbilityAP = abilities.GetAttackAP(index);
  abilities.fAbilityAPAdd = unit->m_fAPAdd;
  abilities.fAbilityAPRate = unit->m_fAPRate;
  abilities.fAbilityAPGrowth = unit->m_fAbility06;
  if (index >= 0 && index < 3) {
    abilities.fAbilityAPAdd += own[index].fAdd;
    abilities.fAbilityAPRate += own[index].fRate;
    if (own[index].fAP != 0) {
      const float power = own[index].fAP + abilities.fAbilityAPAdd;
      return std::max(power + power * abilities.fAbilityAPRate, kLowestPower);
    }
  }
  SetAbilities(abilities);
  return abilities.fAbilityAP;
}

void CXGameUIPlayer::ResetBattleShipLV(CXObj* obj, float level, int ship) {
  CXBox* base = obj ? obj->AsBox() : nullptr;
  CXGameUIStage* stage = GetGameUIStage();
  if (!base || !stage || stage->GetShip(0) != ship) return;
  const auto& ships = GetSave<CXFileIOBattleShip>()->m_XShipLevelIO;
  const int saved = std::clamp(ship, 0, static_cast<int>(std::size(ships)) - 1);
  float walls = ships[saved].XParts[ID_PARTS06].fLV;
  SetBattleShipLevelUpMax(level, ship);
  SetWeaponsLevelUpMax(walls, ID_PARTS06, ship);

  base->m_fLV = level;
  base->m_fHP = kBaseStrengths[GetShipType(*base)].fHP * (1 + level);
  SetBattleShipLV(base->m_fHP, kPartLife, ship);
  SetBattleShipLVEX(base->m_fHP, kPartWalls, ship, walls);
  base->m_fFullHP = base->m_fHP;
  platform::log("((CXBox*)pBase)->m_fFullHP, %.2f", base->m_fFullHP);
  RaiseGuns(*base, *stage);

  // Shot-off parts of a ship that was going down come back.
  const int motion = base->m_XRenderDESC.iCurMotion;
  if (motion == 13 || motion == 15)
    for (XPartsModule& part : base->m_pXPartsModule) part.m_vPos = {0, 0};
  base->SetMotion(1);
  base->m_iComboMotion = 0;  // it was to burn next
  // While it went down it lost the order to advance, but not the one to return. Where orders are
  // off it had neither.
  if (base->m_iShipModel != 0 && HasButton(*base, kButtonRetreat) &&
      !HasButton(*base, kButtonAdvance))
    CreateAdvanceButton(*base);
}
