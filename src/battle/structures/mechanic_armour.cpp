// Mechanic armour: a structure that walks and fights like a unit and carries the hero who wears it.

#include <algorithm>
#include <cmath>
#include <vector>

#include "battle/objects/fx.h"
#include "battle/objects/obj_manager.h"
#include "battle/objects/render_camera.h"
#include "battle/random.h"
#include "battle/structures/base.h"
#include "battle/structures/box.h"
#include "battle/structures/box_kinds.h"
#include "battle/structures/box_remains.h"
#include "battle/structures/shoot.h"
#include "battle/units/attack_damage.h"
#include "battle/units/attacks/attack_frames.h"
#include "battle/units/child_ids.h"
#include "battle/units/hits/protection.h"
#include "data/equipment.h"
#include "data/file_io.h"
#include "data/game_params.h"
#include "data/game_player.h"
#include "data/state_loader.h"
#include "data/unit_families.h"
#include "platform/log.h"
#include "ui/battle/battle_state.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/joystick.h"

namespace {

constexpr int kFirstArmour = 578;
constexpr int kThirdAttack = 8;

// ---- Set-up

float GetArmourLevel(const CXBox& box) {
  const int number = box.m_iType - kFirstArmour;
  const int side = std::clamp(box.m_iBaseIndex, 0, 7);
  return static_cast<float>(
      side == 0 ? GetSave<CXFileIOGameEquip>()->m_XGameEquipItems[1][number].iLV
                : CXGameUIParams::GetInstPtr()->m_XGameVSMechanic[side][number].iLV);
}

void SetPower(CXBox& box) {
  const XStateAbilities record = CXGameUIPlayer::GetAbilities(box, kAttack);
  box.m_fAP += record.fAbilityAP;
  box.m_fHP = box.m_fFullHP = record.fAbilityHP;
  box.m_fGuardHP = box.m_fGuardFullHP = box.m_fFullSP = 0.8f * box.m_fFullHP;
  box.m_fAG = record.fAbilityAG;
  box.m_fUT = record.fAbilityUT;
  box.m_fCritical = record.fAbilityCritical;
  box.m_vSpeed.x = record.fAbilitySpeed;
  const XStatePlayer& state = *box.m_pXState;
  box.m_fMoveSpeed = box.m_fMoveSpeedSaved = box.m_vSpeed.x + (state.fRun - state.fSpeed);
}

// A pilot adds about half of its own power, power-ups included.
void AddPilot(CXBox& box, const CXPlayer& pilot) {
  XStatePlayer* state = CXStateLoader::GetInstPtr()->GetXState(kStatePlayer, pilot.m_iType);
  if (state == nullptr) return;
  const int hero = UnitOfType(kHeroes, pilot.m_iType);
  const int side = std::clamp(pilot.m_iSideIndex, 0, 7);
  XGameVSPlayer& entry = CXGameUIParams::GetInstPtr()->m_XGameVSPlayer[side][hero];
  if (side == 0) {
    const XPlayerLevelIO& saved = GetSave<CXFileIOGameExt>()->m_XPlayerLevelIO[kLevelHeroes][hero];
    for (int i = 0; i < 8; ++i) entry.XParts[i] = {saved.XParts[i].fLV, saved.XParts[i].fValue};
  }

  const auto weigh = [&](int attack) {
    XStateAbilities record;
    record.pXStatePlayer = state;
    record.fAbilityLV = pilot.m_fLV;
    record.fAbilityAP = record.GetAttackAP(attack);
    record.fAbilityHP = state->fHP;
    CXGameUIPlayer::SetStrength(record);
    CXGameUIPlayer::SetAbilities(record);
    CXGameUIPlayer::SetPlayerLevelUpMax(record, hero);
    return record;
  };
  const auto getAP = [&](int attack) {
    const float powerUp =
        state->GetAttack(attack)->fAP * entry.XParts[attack + 1].fLV * state->fAPParam;
    return kPilotAPShare * (weigh(attack).fAbilityAP + powerUp);
  };
  const float powerUp = state->fHP * entry.XParts[0].fLV * state->fHPParam;
  box.m_fHP += kPilotHPShare * (weigh(0).fAbilityHP + powerUp);
  box.m_fFullHP = box.m_fHP;
  box.m_fAPAdd01 = getAP(0);
  if (state->iAttackMax < 2) return;
  if (box.m_pXState->iAttackMax > 1) box.m_fAPAdd02 = getAP(1);
  if (box.m_pXState->iAttackMax > 2) box.m_fAPAdd03 = getAP(1);
}

void SetUpArmour(CXBox& box) {
  box.m_vFollow = {0, 0, 0};  // it carries its master
  box.SetParam(CXStateLoader::GetInstPtr()->GetXState(kStateMechanic, box.m_iType - 577));
  if (box.m_pXState == nullptr) return;
  box.CreateAttackAction();
  box.m_fAG = box.m_pXState->fAG;
  box.m_fUT = box.m_pXState->fUT;
  box.m_fCritical = box.m_pXState->fCritical;
  box.m_fLV = GetArmourLevel(box);
  SetPower(box);

  box.m_iFullPowerTick = box.m_iInvincibleTick = 1;
  box.m_iFullPowerTime = 90;
  box.m_iInvincibleTime = 150;
  if (const CXPlayer* pilot = box.m_ppTarget[ID_TARGET_PARENT]) {
    box.m_iSideIndex = pilot->m_iSideIndex;
    AddPilot(box, *pilot);
  }
  box.SetPlayerDataSaved();
}

// ---- Movement

bool IsSteered(const CXBox& box) {
  const CXGameUIJoyStick* stick = GetGameUIJoyStick();
  return stick != nullptr && stick->IsControlPlayer(&box) != 0;
}

void Move(CXBox& box) {
  if (box.m_pXState == nullptr || box.m_pXObjManager == nullptr || IsBattleEnding()) return;
  if (box.m_iBaseGroup == kGroupPlayer) {
    if (IsSteered(box)) {
      box.OnMoveControl();
      box.OnMoveTeam();
      return;
    }
    if (box.OnMoveTeam()) return;
  }
  CXPlayer* opponent = box.FindOpponent();
  if (opponent != nullptr) box.m_ppTarget[ID_TARGET_TARGET] = opponent;
  box.ActOn(opponent);
}

// The pilot sits inside, and its suit's strength counts for the armour.
void CarryPilot(CXBox& box) {
  CXPlayer*& pilot = box.m_ppTarget[ID_TARGET_PARENT];
  if (pilot == nullptr) return;
  if (pilot->m_fHP == 0) {
    pilot = nullptr;
    return;
  }
  pilot->m_bEnable = 0;
  pilot->m_vTransform = box.m_vTransform - PVRTVec3(0, box.m_fFlyHeight, 0);
  pilot->m_vDelta = {0, 0, 0};
  if (pilot->m_XRenderDESC.iCurMotion != 1) pilot->SetMotion(1);
  box.m_iAttackAPTick = pilot->m_iAttackAPTick;
  box.m_fAPRate = pilot->m_fAPRate;
  box.m_fShopItem03 = pilot->m_fShopItem03;
  box.m_fShopItem05 = pilot->m_fShopItem05;
}

// ---- Attacks

// Parts of the sheet that show the damage.
void SetLook(CXBox& box, std::initializer_list<PVRTVec2> damaged,
             std::initializer_list<PVRTVec2> whole) {
  constexpr float kDamaged = 37;
  const float percent = box.GetHPPercent();
  size_t part = 0;
  for (const PVRTVec2& pos : percent < kDamaged ? damaged : whole) {
    if (++part >= box.m_pXPartsModule.size()) return;
    box.m_pXPartsModule[part].m_vPos = pos;
    box.m_pXPartsModule[part].m_vScale = {0, 0};
  }
}

void Strike(CXBox& box, const AttackFrames& frames, FrameSounds sounds, bool goesOn) {
  frames.Play(sounds, kLimited);
  frames.Hit();
  box.m_bAttackMark = box.m_bAttackChance;
  box.m_bAttackContinuous = goesOn;
}

// Whom missiles may follow: units nearby, else a base.
std::vector<CXPlayer*> FindMissileTargets(const CXBox& box) {
  std::vector<CXPlayer*> targets = FindOpponentsNear(box, 1000);
  if (!targets.empty()) return targets;
  for (int side = box.m_iBaseGroup == kGroupEnemy ? 0 : 1; side < kBattleSides; side += 2) {
    if (CXBox* base = GetSideBase(side)) targets.assign(1, base);
  }
  return targets;
}

void FireMissiles(CXBox& box, const AttackFrames& frames) {
  constexpr PVRTVec3 kTubes[] = {{68, -123, -0.15f}, {116, -73, -0.15f}, {-56, -91, 0.15f}};
  const std::vector<CXPlayer*> targets = FindMissileTargets(box);
  for (const PVRTVec3& tube : kTubes) {
    CXShoot* missile = frames.Fire({.name = "Mechanic01-Shoot-Missile",
                                    .motion = 14,
                                    .offset = {tube.x, tube.y, 0},
                                    .speed = {25, 0},
                                    .scale = 0.5f,
                                    .flip = true,
                                    .fullHP = 0.25f,
                                    .chance = 1,
                                    .homing = {.steer = 0.15f,
                                               .bend = static_cast<float>(RandomBelow(3) - 1),
                                               .angle = RandomAngle()}});
    if (missile == nullptr) return;
    platform::log("Mechanic01-Shoot-Missile, %.2f, %.2f", missile->m_fAP, missile->m_fHP);
    missile->m_vTransform.z = box.m_vTransform.z + tube.z;
    missile->m_iHoldTick = 15;
    missile->m_fMaxDistance = 1000;
    missile->m_ppTarget[ID_TARGET_MISSILE] =
        targets.empty() ? nullptr : targets[RandomBelow(static_cast<int>(targets.size()))];
  }
}

// ---- The end: the pilot jumps out

// His suit builds on what he was before a power-up: that ends with its own time, not with him.
void TakeBackPowerUps(CXPlayer& pilot) {
  pilot.m_fAG = pilot.m_fAGSaved;
  pilot.m_fCritical = pilot.m_fCriticalSaved;
  pilot.m_fAPAdd = pilot.m_fAPAddSaved;
  pilot.m_fShopItem03 = pilot.m_fShopItem03Saved;
  pilot.m_fAnimationSpeed = pilot.m_fAnimationSpeedSaved;
  pilot.m_vSpeed.x = pilot.m_vSpeedSaved.x;
  const bool stimulated = pilot.m_fMoveSpeedBase != 0;
  pilot.m_fMoveSpeed = stimulated ? pilot.m_fMoveSpeedBase : pilot.m_fMoveSpeedSaved;
}

void FreePilot(CXBox& box, CXPlayer& pilot) {
  pilot.m_bEnable = 1;
  pilot.m_bMechanicMode = 0;
  Protect(pilot, 90);
  pilot.SetMotion(4);
  pilot.m_vTransform.y = box.m_vTransform.y + box.m_vLinkOffset.y - box.m_vCollide.y / 2;
  pilot.m_vDelta = {0, 0, 0};
  pilot.m_fJumpDown = 180;
  pilot.m_ppTarget[ID_TARGET_BOX_VEHICLE] = nullptr;
  TakeBackPowerUps(pilot);
  int shield = 0;
  pilot.SetCreateSuitsID(shield);
  pilot.SetPlayerDataSaved();
  if (pilot.m_fMoveSpeedBase != 0) pilot.m_fMoveSpeedBase = pilot.m_fMoveSpeed;
  if (shield != 0) pilot.CreateSuitsShield();
  pilot.CreateSuitsLife();

  CXRenderCamera* camera = box.m_pXCamera;
  if (camera == nullptr || !IsSteered(box)) return;
  camera->m_pMainCamera[kCameraHero] = camera->m_pSaved = &pilot;
  camera->SetTarget(&pilot);
}

void EndArmour(CXBox& box) {
  CXPlayer*& pilot = box.m_ppTarget[ID_TARGET_PARENT];
  if (pilot != nullptr && !pilot->IsDeactive() && pilot->m_fHP != 0) FreePilot(box, *pilot);
  pilot = nullptr;

  if (CXFx* explosion = LeaveFx(box, 9, 0.001f)) {
    explosion->SetDeleteAlpha(19);
    explosion->m_iDeleteTick = 60;
    explosion->m_bDeleteAnimationEnd = 0;
    XAttackDamage record;
    record.m_pAttacker = explosion;
    box.OnCreateID(kChildShadow, &record);
  }
  if (CXFx* wreck = LeaveWreck(box, box.m_XRenderDESC.iCurMotion, 0.001f)) {
    wreck->m_iDeleteTick = 30;
    wreck->m_bEnable = 0;  // it only smokes
    wreck->SetName("Fx-Boom-Mechanic");
  }
}

}  // namespace

const BoxRules kMechanicBox{SetUpArmour, nullptr, EndArmour};

int CXBox::GetFightGroup() const {
  return m_iBoxType == ID_TYPE_BOX_MECHANIC ? m_iBaseGroup : m_iGroup;
}

void CXBox::OnMoveAIMechanic() {
  CXObj::ResetMoveDelta();
  Move(*this);
  CarryPilot(*this);
}

void CXBox::OnAttackMechanic() { CXPlayer::OnAttack(); }

void CXBox::OnAttackCollide() {
  if (m_iBoxType == ID_TYPE_BOX_MECHANIC) CXPlayer::OnAttackCollide();
}

void CXBox::SetMechanicAttack01() {
  const AttackFrames frames(*this);
  if (m_iType != kFirstArmour || frames.motion < 0) return;
  SetLook(*this, {{303, 339}}, {{444, 657}});
  if (frames.motion == kAttack) Strike(*this, frames, {{30, 4}, {30, 7}, {30, 10}}, true);
  if (frames.motion == kSkill) Strike(*this, frames, {{73, 1}, {18, 11}, {14, 15}}, false);
}

void CXBox::SetMechanicAttack02() {
  const AttackFrames frames(*this);
  if (m_iType != kFirstArmour + 1 || frames.motion < 0) return;
  SetLook(*this, {{345, 407}, {765, 401}, {694, 749}}, {{399, 751}, {762, 716}, {694, 749}});
  if (frames.motion == kAttack) {
    Strike(*this, frames, {{30, 4}, {30, 6}, {30, 8}, {30, 10}, {30, 12}, {30, 14}}, true);
  }
  if (frames.motion == kSkill) {
    Strike(*this, frames, {{74, 1}, {18, 12}, {18, 15}, {18, 21}, {40, 23}}, false);
  }
}

void CXBox::SetMechanicAttack03() {
  const AttackFrames frames(*this);
  if (m_iType != kFirstArmour + 2 || frames.motion < 0) return;
  SetLook(*this, {{601, 246}, {26, 242}, {419, 555}, {413, 256}},
          {{806, 373}, {419, 750}, {799, 758}, {792, 244}});
  if (frames.motion == kAttack) {
    Strike(*this, frames, {{30, 4}, {30, 7}, {30, 10}, {30, 13}, {30, 16}, {30, 19}}, true);
  }
  if (frames.motion == kSkill) Strike(*this, frames, {{63, 1}, {12, 7}, {12, 11}}, false);
  if (frames.motion != kThirdAttack) return;
  frames.StandStill();
  frames.Play({{63, 1}, {18, 5}, {18, 7}, {18, 9}}, kLimited);
  m_bAttackContinuous = 1;
  if (frames.At({5, 7, 9})) FireMissiles(*this, frames);
}
