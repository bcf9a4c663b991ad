#include <algorithm>
#include <iterator>

#include "app/surface.h"
#include "battle/objects/create_obj.h"
#include "battle/objects/fx.h"
#include "battle/objects/obj_manager.h"
#include "battle/objects/render_camera.h"
#include "battle/structures/base.h"
#include "battle/structures/box.h"
#include "battle/structures/box_kinds.h"
#include "battle/structures/box_remains.h"
#include "battle/units/attack_damage.h"
#include "battle/units/child_ids.h"
#include "data/game_params.h"
#include "ui/battle/battle_state.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/production/create_button.h"
#include "ui/battle/stage/stage.h"

namespace {

constexpr int kSecondBase = 530;
constexpr int kBurnt = 13, kBurntLook5 = 17;

bool IsEmpty(std::initializer_list<int> sides) {
  return std::all_of(sides.begin(), sides.end(),
                     [](int side) { return GetSideBase(side) == nullptr; });
}

void Start(int& counter) {
  if (counter == 0) counter = 1;
}

void DecideForEnemy(CXGameUIStage& stage) {
  const CXGameUIParams& params = *CXGameUIParams::GetInstPtr();
  bool lost = false;
  switch (params.m_iBattleTeamMode) {
    case 0: lost = params.m_iGameMode != MODE_ZOMBIES || IsEmpty({0}); break;
    case 1: lost = true; break;
    case 2: lost = IsEmpty({0, 2}); break;
    case 3: lost = IsEmpty({0, 2, 4}); break;
    default: break;
  }
  if (lost) Start(stage.m_iGameOverTick);
}

void DecideForPlayer(const CXBox& base, CXGameUIStage& stage) {
  const CXGameUIParams& params = *CXGameUIParams::GetInstPtr();
  bool won = base.m_iType == kSecondBase;
  if (!won && params.IsTwoBaseMarch()) {
    won = IsEmpty({1, 3});
  } else if (!won) {
    switch (params.m_iBattleTeamMode) {
      case 0:
      case 1: won = true; break;
      case 2: won = IsEmpty({1, 3}); break;
      case 3: won = IsEmpty({1, 3, 5}); break;
      default: break;
    }
  }
  if (won && stage.m_iGameOverTick == 0) Start(stage.m_iStageClearTick);
}

// The burnt base stays; a continued battle builds the player's again from it.
void LeaveBurntBase(CXBox& base) {
  const bool look5 = base.m_iType != kSecondBase && GetShipType(base) == 5;
  CXFx* wreck = LeaveWreck(base, look5 ? kBurntLook5 : kBurnt, 0.001f);
  if (wreck == nullptr) return;
  wreck->SetName("Fx-Boom-Base");
  if (IsPlayerBase(base.m_iType)) {
    wreck->m_iBaseID = base.m_iType;
    wreck->m_iBaseWord = base.m_iBaseUpgradeLV;
    for (int side : {0, 2, 4}) {
      if (GetSideBase(side) == &base) wreck->m_iBaseSlot = side / 2 + 1;
    }
  }
  if (CXGameUIParams::GetInstPtr()->m_iBattleTeamMode <= 1 && base.m_pXCamera != nullptr) {
    base.m_pXCamera->m_pMainCamera[kCameraHero] = wreck;
    base.m_pXCamera->SetTarget(wreck);
  }
  XAttackDamage record;
  record.m_pAttacker = wreck;
  if (CXPlayer* shadow = base.OnCreateID(kChildShadow, &record)) {
    shadow->m_vScale = shadow->m_vScaleBase = PVRTVec3(base.m_iType == 528 ? 4.0f : 3.0f);
  }
}

void LeaveSlot(CXBox& base, XBattleState& scene) {
  const int side = base.m_iBaseIndex;
  if (side < 0 || side >= kBattleSides || scene.m_pXBase[side] != &base) return;
  scene.m_pXBase[side] = nullptr;
  scene.m_XBattleGAS[side].iProduceStopTick = scene.m_XBattleGAS[side].iProduceStopTick2 = 0;
  if (side == 0) scene.m_iWeaponStopTime = scene.m_iWeaponStopLast = 0;
}

void DropTarget(const CXBox& base) {
  if (!CXGameUIParams::GetInstPtr()->IsBaseMarch()) return;
  for (int side : {0, 2, 4}) {
    CXBox* own = GetSideBase(side);
    if (own != nullptr && own->m_ppTarget[ID_TARGET_TARGET] == &base) {
      own->m_ppTarget[ID_TARGET_TARGET] = nullptr;
    }
  }
}

// The enemy's production starts anew, with stronger units for a while.
void BoostButtons(XBattleState& scene) {
  for (const auto& button : scene.m_vecEnemyButtons) {
    const int kind = button->m_iButtonKind;
    if (button->m_iTypeBase != 1 || kind == CXGameUIBattleCreateButton::kMineral) continue;
    button->m_iWaitTick = button->m_iPressCount = 0;
    if (kind == CXGameUIBattleCreateButton::kSkill) {
      button->m_XCoolTime.fCharge += button->m_XCoolTime.fMax;
      ProtectUnits(0.2f);
    } else {
      button->m_XCoolTime.fCharge = button->m_XCoolTime.fMax;
      BoostButton(*button, 450, 450, 150);
    }
  }
}

// The last stages' enemy has a second base.
void BuildSecondBase(CXBox& base, XBattleState& scene) {
  const int side = base.m_iBaseIndex;
  if (CXBox* next = CXCreateObj::SetBox(kSecondBase)) {
    next->Create2D(scene.GetBattleSheet(kSecondBase));
    next->SetMotion(1);
    next->SetBoxCollide();
    next->m_vTransform = base.m_vTransform;
    next->m_vScale = base.m_vScale;
    next->SetBaseIndex(side);
    next->m_iBaseEventTick = 1;
    scene.m_pXBase[side] = next;
  }
  XBattleGAS& gas = scene.m_XBattleGAS[side];
  gas.fGAS += gas.fGASMax * (CXSurface::IsRandom(100, 50) ? 0.8f : 1.0f);
  BoostButtons(scene);
}

void EndSideBase(CXBox& base) {
  XBattleState* scene = GetBattleState();
  CXGameUIStage* stage = GetGameUIStage();
  if (scene == nullptr || stage == nullptr) return;
  base.SetPlayWave(49);
  if (base.m_iType == 529) {
    DropTarget(base);
    if (scene->m_bBossStage != 0 && base.m_iBaseIndex >= 0 && base.m_iBaseIndex < kBattleSides) {
      BuildSecondBase(base, *scene);
      ScatterDebris(base, {.iCount = 1});
      DropRewards(base);
      return;
    }
  }
  LeaveBurntBase(base);
  LeaveSlot(base, *scene);
  if (IsPlayerBase(base.m_iType)) {
    DecideForEnemy(*stage);
  } else {
    DecideForPlayer(base, *stage);
    if (base.m_iType == 529 && CXGameUIParams::GetInstPtr()->IsTwoBaseMarch()) return;
  }
  ScatterDebris(base, {.iCount = 30, .fScale = 0.7f});
  DropRewards(base);
}

// A block that falls down from its place.
void DropBlock(const CXBox& box) {
  CXFx* block = LeaveWreck(box, box.m_XRenderDESC.iCurMotion, 0.001f);
  if (block == nullptr) return;
  block->m_XRenderDESC.iAniCurFrame = box.m_XRenderDESC.iAniCurFrame;
  block->m_bDamageEnable = 1;
  block->SetName("Fx-ID_BOX66");
  block->m_XMotionDamage.vAccel = {0, 2, 0};
  block->m_XMotionDamage.vDelta = {0, 1, 0};
  if (CXFx* front = LeaveWreck(box, 2, -0.001f)) {
    front->m_ppTarget[ID_TARGET_PARENT] = block;
    front->m_vLinkOffset = {0, 0, -0.001f};
  }
}

void EndBase(CXBox& box) {
  if (box.m_pDestroyer == nullptr) return;
  if (IsSideBase(box.m_iType)) {
    EndSideBase(box);
    return;
  }
  if (box.m_iType == 493) {
    DropBlock(box);
    ScatterDebris(box, {.iCount = 30, .fScale = 1.1f});
  } else {
    if (CXFx* wreck = LeaveWreck(box, 1, 0.001f)) {
      wreck->m_XRenderDESC.m_iFlip = box.m_pDestroyer->m_XRenderDESC.m_iFlip;
    }
    ScatterDebris(box, {.iCount = 12, .fScale = 0.7f});
  }
  DropRewards(box);
}

void StepBase(CXBox& base) {
  FireBaseWeapons(base);
  RunBaseParts(base);
  if (IsEnemyBase(base.m_iType)) RunBaseAlarms(base);
}

}  // namespace

const BoxRules kBaseBox = {SetUpBase, StepBase, EndBase};
