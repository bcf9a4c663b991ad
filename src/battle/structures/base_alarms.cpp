// The enemy's base answers its own damage with three alarms, then watches how the battle ends.

#include "app/surface.h"
#include "app/systems.h"
#include "battle/objects/create_obj.h"
#include "battle/objects/fx.h"
#include "battle/objects/obj_manager.h"
#include "battle/random.h"
#include "battle/structures/base.h"
#include "battle/structures/box.h"
#include "data/game_params.h"
#include "data/item_ids.h"
#include "platform/log.h"
#include "ui/battle/battle_state.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/production/create_button.h"
#include "ui/battle/stage/stage.h"
#include "ui/modes/missions.h"

namespace {

struct Alarm {
  float fBelow;  // percent of the HP
  int CXBox::*pDone;
  const char* strName;
  float fGAS;  // share of the side's maximum
  int iBoost, iEffect;
  int iStep;  // early stages boost shorter, by their number
  float fCharge;
  float fProtect;
};

// The lowest one that is reached runs alone.
constexpr Alarm kAlarms[] = {
    {20, &CXBox::m_iBaseHP03, "ID_BASE_HP03", 1.5f, 450, 150, 5, 0.1f, 0.25f},
    {50, &CXBox::m_iBaseHP02, "ID_BASE_HP02", 1.0f, 300, 90, 10, 0.3f, 0.5f},
    {80, &CXBox::m_iBaseHP01, "ID_BASE_HP01", 0.7f, 300, 90, 10, 0.3f, 0.5f},
};

constexpr float kDearestUnit = 50000;

void GiveGAS(const CXBox& base, const Alarm& alarm, bool teams) {
  XBattleGAS& gas = GetBattleState()->m_XBattleGAS[base.m_iBaseIndex];
  float bonus = gas.fGASMax * (teams ? 0.5f : alarm.fGAS);
  if (CXSurface::IsRandom(100, 50)) bonus *= 0.8f;
  platform::log("%s, %.2f, %.2f", alarm.strName, gas.fGAS, bonus);
  gas.fGAS += bonus;
}

void BoostUnits(CXGameUIBattleCreateButton& button, const Alarm& alarm, bool teams) {
  if (alarm.pDone == &CXBox::m_iBaseHP01)
    platform::log("ID_TYPE_BASE_ENEMY, m_iGroup = %d", button.m_iButtonKind);
  const int mode = CXGameUIParams::GetInstPtr()->m_iGameMode;
  const int number = GetPlayedStage();
  if (teams) {
    BoostButton(button, 300, 300, 90);
  } else if ((mode == MODE_STAGE || mode == MODE_SHARK) && number < 41) {
    const int effect = number / alarm.iStep + 1;
    BoostButton(button, 2 * effect, 2 * effect, effect);
  } else {
    BoostButton(button, alarm.iBoost, alarm.iBoost, alarm.iEffect);
  }
  if (button.m_fBattleGAS > kDearestUnit) return;
  button.m_iWaitTick = button.m_iPressCount = 0;
  button.m_XCoolTime.fCharge = button.m_XCoolTime.fMax;
}

void BoostSkill(CXGameUIBattleCreateButton& button, const Alarm& alarm) {
  button.m_iWaitTick = button.m_iPressCount = 0;
  button.m_XCoolTime.fCharge += button.m_XCoolTime.fMax * alarm.fCharge;
  ProtectUnits(alarm.fProtect);
}

void RaiseShield(CXBox& base) {
  CXFx* shield = CXCreateObj::SetFx();
  if (shield == nullptr) return;
  base.m_iBaseShieldFx = 1;
  shield->Create2D(GetBattleState()->SetLoadSpriteBattleShip(528));
  shield->SetMotion(42);
  shield->m_vTransform = base.m_vTransform;
  shield->m_vScale = {2.2f, 2.7f, 0};
  shield->m_XRenderDESC.m_iRenderMode = 3;
  shield->m_XRenderDESC.m_fAlpha = 127.5f;
  shield->m_iDeleteTick = 450;
  shield->m_ppTarget[ID_TARGET_PARENT] = &base;
  shield->m_vLinkOffset = {0, -base.m_vCollide.y / 2 - 30, -0.15f};
  shield->SetName("Fx-ID_SPRITE_FX_PARTICLE12");
}

void Answer(CXBox& base, const Alarm& alarm) {
  constexpr float kStrong = 50;
  const bool teams = CXGameUIParams::GetInstPtr()->m_iBattleTeamMode != 0;
  base.*alarm.pDone = 1;
  GiveGAS(base, alarm, teams);
  for (const auto& button : GetBattleState()->m_vecEnemyButtons) {
    switch (button->m_iButtonKind) {
      case CXGameUIBattleCreateButton::kPlayerUnit:
      case CXGameUIBattleCreateButton::kEnemyUnit: BoostUnits(*button, alarm, teams); break;
      case CXGameUIBattleCreateButton::kSkill:
        if (!teams && GetPlayedStage() > 39) BoostSkill(*button, alarm);
        break;
      default: break;
    }
  }
  const bool last = alarm.pDone == &CXBox::m_iBaseHP03;
  if (last && !teams && base.m_iType == 529 && GetPartLevel(base, kPartLife) > kStrong) {
    RaiseShield(base);
  }
}

void WatchEnd(CXBox& base) {
  const XBattleState& scene = *GetBattleState();
  CXGameUIStage& stage = *GetGameUIStage();
  const int limit = CXGameUIParams::GetInstPtr()->GetCurrentStage() * 5 + 29;
  if (static_cast<int>(stage.m_XGameResult.fKillScore) <= limit) return;
  if (scene.m_iSpecialStage == 1) {
    if (!IsBattleEnding()) stage.m_iStageClearTick = 1;
  } else if (base.m_iBaseAreaPass == 0) {
    base.m_iBaseAreaPass = 1;
    if (stage.m_iAreaPassTick == 0) stage.m_iAreaPassTick = 1;
  }
}

}  // namespace

void BoostButton(CXGameUIBattleCreateButton& button, int length, int effect1, int effect2) {
  button.m_iPowerTick = 1;
  button.m_iPowerTickMax = length;
  button.m_iBoostTicks1 = effect1;
  button.m_iBoostTicks2 = effect2;
}

void ProtectUnits(float share) {
  const CXObjManager* manager = GetObjManager();
  if (manager == nullptr || CXGameUIParams::GetInstPtr()->m_iBattleTeamMode != 0) return;
  for (CXObj* obj : manager->m_listType[kGroupPlayer]) {
    CXPlayer* unit = obj->AsPlayer();
    if (unit == nullptr || unit->IsDeactive() || unit->m_fHP == 0) continue;
    unit->m_fShipDamageReduceOnce = static_cast<float>(RandomBelow(100)) * 0.01f * share;
  }
}

void RunBaseAlarms(CXBox& base) {
  if (GetBattleState() == nullptr || GetGameUIStage() == nullptr) return;
  const int mode = CXGameUIParams::GetInstPtr()->m_iGameMode;
  const bool hasSide = base.m_iBaseIndex >= 0 && base.m_iBaseIndex < kBattleSides;
  if (mode != MODE_VS && mode != MODE_COMBAT && hasSide) {
    const float percent = base.GetHPPercent();
    for (const Alarm& alarm : kAlarms) {
      if (percent >= alarm.fBelow) continue;
      if (base.*alarm.pDone == 0) Answer(base, alarm);
      break;
    }
  }
  WatchEnd(base);
}
