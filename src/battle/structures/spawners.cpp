#include <algorithm>
#include <cmath>

#include "battle/objects/create_obj.h"
#include "battle/objects/obj_manager.h"
#include "battle/random.h"
#include "battle/structures/box.h"
#include "battle/structures/box_kinds.h"
#include "battle/structures/box_parts.h"
#include "battle/structures/shoot.h"
#include "battle/units/move_states.h"
#include "battle/units/unit_place.h"
#include "data/game_player.h"
#include "data/state_loader.h"
#include "platform/log.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/script.h"
#include "ui/battle/stage/stage.h"

namespace {

// Nobody comes any more once the battle is decided.
bool IsStageOver() {
  const CXGameUIStage* stage = GetGameUIStage();
  return stage != nullptr &&
         (stage->m_bResultShown != 0 || stage->m_bGameOverDone != 0 || stage->m_bEnemiesSwept != 0);
}

int CountEnemies(const CXBox& box, float reach) {
  const float x = box.m_vTransform.x;
  return box.m_pXObjManager->GetListCount(kGroupEnemy, {x - reach, x + reach});
}

// ---- Enemies that a boss calls

void SetUpCall(CXBox& box) {
  const int id = box.m_iRegenID;
  if (!(id >= 1000 && id < 1500) && !(id >= 2000 && id < 2500)) return;
  box.m_iBoxType = ID_TYPE_BOX_REGEN;
  box.m_iBaseIndex = box.m_iMapValue - 2000;
  platform::log("ID_TYPE_BOX_ENEMYCALL %d %d \n", box.m_iBaseIndex, box.m_iMapValue);
}

void CallEnemy(CXBox& box) {
  constexpr int kPeriod = 150, kEnough = 2;
  const CXPlayer* boss = box.m_ppTarget[ID_TARGET_OWNER];
  const CXGameUIStage* stage = GetGameUIStage();
  const CXGameUIScript* script = GetGameUIScript();
  if (boss == nullptr || stage == nullptr || script == nullptr || box.m_iCurTick % kPeriod != 0 ||
      IsStageOver() || stage->m_bBossHP == 0 || script->m_XEnemyRegenState.iBossTick != 0 ||
      script->m_XEnemyRegenState.bPlayerStop != 0) {
    return;
  }
  const int id = boss->m_iType;
  if ((id != 109 && id != 117 && id != 128) || CountEnemies(box, 2700) >= kEnough) return;
  ++box.m_iKindCount;
  box.SetEnemyRegen(0);
}

// ---- Structures and shots of the last bosses

// While the boss has between 60 and 30 percent of its HP: four boxes, then a pause.
void SendBoxes(CXBox& box, const CXPlayer& boss) {
  constexpr int kBoxes = 3, kPauseTicks = 900, kStepTicks = 100;
  const float percent = boss.GetHPPercent();
  if (percent <= 30 || percent > 60) return;
  if (box.m_iKindTick == 0) box.m_iKindTick = 1;
  if (box.m_iKindCount > kBoxes) {
    if (++box.m_iWaitCount <= kPauseTicks) return;
    box.m_iWaitCount = box.m_iKindCount = box.m_iKindTick = 0;
    return;
  }
  if (box.m_iKindTick++ != box.m_iBaseIndex * kStepTicks + 1) return;
  box.m_iBaseIndex += 2;
  ++box.m_iKindCount;
  box.SetBoxRegen();
}

// A platform that crumbles and comes back; it starts the count by m_iAttackStep when it breaks.
void RenewPlatform(CXBox& box) {
  constexpr int kTicks = 1200;
  if (box.m_iKindStep == 0) {
    box.m_iKindStep = 1;
    if (CXBox* platform = CXCreateObj::SetBox(box.m_iRegenID - 1001 + 428)) {
      platform->m_vTransform = box.m_vTransform + PVRTVec3(0, 0, 0.5f);
      platform->m_bAppear = 1;
      platform->m_ppTarget[ID_TARGET_OWNER] = &box;
    }
  }
  if (box.m_iAttackStep != 0 && ++box.m_iAttackStep > kTicks) {
    box.m_iAttackStep = box.m_iKindStep = 0;
  }
}

void RunRegen(CXBox& box) {
  CXPlayer* boss = box.m_ppTarget[ID_TARGET_OWNER];
  if (boss == nullptr) return;
  if (boss->m_iType == 207) SendBoxes(box, *boss);
  if (boss->m_iType != 208) return;
  if (box.m_iRegenID == 2103 && IsTriggerAt(box, 365, 12)) box.SetShootRegen(boss);
  if (box.m_iRegenID == 1037 || box.m_iRegenID == 1042) RenewPlatform(box);
}

// ---- Units out of weapon crates

void SendFromBurstCrate(CXBox& box, const CXPlayer& crate) {
  constexpr int kFirst = 106, kLast = 108;
  CXPlayer* unit = box.SetEnemyRegen(box.m_iAttackStep == 5 ? kLast : kFirst + RandomBelow(2));
  if (unit == nullptr) return;
  unit->m_vTransform.x = crate.m_vTransform.x - 324;
  unit->m_vTransform.y = crate.m_vTransform.y;
  unit->m_fJumpDown = 0;
  ++box.m_iAttackStep;
}

void RunCrateRegen(CXBox& box) {
  constexpr int kBurstingCrate = 492, kEnough = 4;
  const CXPlayer* hero = box.m_ppTarget[ID_TARGET_OWNER];
  if (hero == nullptr || std::abs(hero->m_vTransform.x - box.m_vTransform.x) >= 810) return;
  if (box.m_iKindLimit != 0 && box.m_iKindCount > box.m_iKindLimit) {
    if (box.m_bKindRelease != 0) box.OnSendMessage(kMessageRelease, nullptr);
    return;
  }
  CXPlayer* parent = box.m_ppTarget[ID_TARGET_PARENT];
  const CXBox* crate = parent != nullptr ? parent->AsBox() : nullptr;
  if (crate == nullptr) return;
  const int id = crate->m_iType;
  const bool burst = id == kBurstingCrate;
  if (IsCarrierCrate(id) && crate->m_XRenderDESC.iCurMotion >= 3) return;  // still on its way
  if (box.m_iCurTick % (burst ? 10 : 30) != 0 || (!burst && CountEnemies(box, 1080) >= kEnough)) {
    return;
  }
  ++box.m_iKindCount;
  if (burst) {
    SendFromBurstCrate(box, *crate);
    return;
  }
  const bool known = IsCarrierCrate(id) || IsTowerCrate(id);
  CXPlayer* unit = box.SetEnemyRegen(known ? GetCrateUnit(*crate, box.m_iKindCount % 2 != 0) : 0);
  if (unit == nullptr || !IsTowerCrate(id)) return;
  unit->m_vTransform.y -= crate->m_vCollide.y;  // jumps out of it
  unit->m_fJumpDown = 0;
  unit->m_fJumpUp = 1;
}

}  // namespace

const BoxRules kEnemyCall{SetUpCall, CallEnemy, nullptr};
const BoxRules kRegenBox{nullptr, RunRegen, nullptr};
const BoxRules kCrateRegen{nullptr, RunCrateRegen, nullptr};

CXPlayer* CXBox::SetBoxRegen() {
  constexpr int kFirst = 1001, kRollingRock = 28;
  constexpr float kSpeed = 20;
  const int number = m_iRegenID - kFirst;
  if (IsStageOver() || number < 0) return nullptr;
  const float direction = m_iMapValue == 2000 ? 1.0f : m_iMapValue == 2001 ? -1.0f : 0;
  platform::log("CXBox::SetBoxRegen %d (%.2f) (%.2f) \n", m_iBaseIndex, direction,
                kSpeed * direction);
  if (number != kRollingRock) return nullptr;
  CXBox* rock = CXCreateObj::SetBox(number + 428);
  if (rock == nullptr) return nullptr;
  rock->m_vTransform = m_vTransform + PVRTVec3(0, 0, 0.001f);
  rock->m_fJumpDown = 180;
  rock->m_vMoveSpeed = {kSpeed * direction, 0, 0};
  return rock;
}

CXPlayer* CXBox::SetShootRegen(CXObj* unit) {
  constexpr int kFirst = 2001, kThorn = 102;
  const int number = m_iRegenID - kFirst;
  if (IsStageOver() || number != kThorn) return nullptr;
  CXShoot* thorn = CXCreateObj::SetShoot(kEnemyShot);
  if (thorn == nullptr) return nullptr;
  thorn->SetCreateID(number + 116, m_iMapValue - 1001);
  thorn->m_vTransform = m_vTransform + PVRTVec3(0, 0, 0.001f);
  thorn->m_iLifeTicks = 0;
  thorn->m_iLandEffect = 0;
  thorn->m_iHitTiles = 0;
  thorn->m_iHitMode = kShootHitNone;
  thorn->m_bCollideBox = 0;
  thorn->m_vCollide = {0, 0, 0};
  thorn->m_iMoveState = kMovesAsBoss;
  thorn->SetName("Shoot-Normal-Down");
  const CXPlayer* boss = unit != nullptr ? unit->AsPlayer() : nullptr;
  if (boss != nullptr && boss->m_pXState != nullptr) {
    thorn->m_fAP = boss->m_pXState->GetAttack(GetAttackID(365))->fAP;
    CXGameUIPlayer::SetAP(boss, thorn->m_fAP);
  }
  platform::log("case CXIDObject::ID_ENEMY103: // 가시 (%.2f) \n", thorn->m_fAP);
  return thorn;
}

CXPlayer* CXBox::SetEnemyRegen(int id) {
  constexpr int kFirst = 106;
  if (IsStageOver()) return nullptr;
  const int type = id != 0 ? id : std::max(m_iRegenID - 1, 0) + kFirst;
  CXPlayer* unit = type >= kFirst ? CXCreateObj::SetPlayer(type) : nullptr;
  if (unit == nullptr) return nullptr;
  unit->m_vTransform = m_vTransform + PVRTVec3(0, 0, 0.001f);
  unit->m_fJumpDown = 180;
  unit->SetArmor();
  unit->m_iUnitFamily = kFamilyNone;
  const int kind = m_iMapValue / 1000;
  if (kind == 1 && id == 0) unit->CreateParts(m_iMapValue);
  if (kind == 4) unit->m_iBeginPosition = m_iMapValue - 4000;
  const CXPlayer* hero = GetFollowed();
  unit->m_XRenderDESC.m_iFlip = hero != nullptr && m_vTransform.x > hero->m_vTransform.x;
  return unit;
}
