#include <algorithm>

#include "battle/objects/create_obj.h"
#include "battle/objects/fx.h"
#include "battle/units/attack_damage.h"
#include "battle/units/child_ids.h"
#include "battle/units/mission_targets.h"
#include "battle/units/player.h"
#include "battle/units/unit_costume.h"
#include "data/file_io.h"
#include "data/game_params.h"
#include "data/play_type.h"
#include "data/state_loader.h"
#include "data/unit_families.h"
#include "ui/battle/battle_state.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/stage/stage.h"

namespace {

constexpr int kMachine = 38, kPilot = 37;

bool HasPilot(int side) {
  const int index = kMachine - 1;
  if (side == 0) return GetSave<CXFileIOGameExt>()->m_XPlayerLevelIO[kLevelHeroes][index].bBuy != 0;
  return CXGameUIParams::GetInstPtr()->m_XGameVSPlayer[side][index].iLV != 0;
}

void EjectPilot(CXPlayer& machine) {
  CXObj* made = CXCreateObj::SetGroup(kPilot, machine.m_iGroup);
  CXPlayer* pilot = made != nullptr ? made->AsPlayer() : nullptr;
  if (pilot == nullptr) return;
  pilot->Create2D(
      CXGameUIPlayType::GetInstPtr()->m_vecBattlePlayer[machine.m_iSideIndex].Find(kPilot));
  pilot->SetMotion(8);
  pilot->m_vTransform = machine.m_vTransform;
  pilot->m_XRenderDESC.m_iFlip = machine.m_XRenderDESC.m_iFlip;
  pilot->m_fJumpDown = 180;
  pilot->m_bControl = 0;
  pilot->m_iSideIndex = machine.m_iSideIndex;
  pilot->m_iUnitFamily = machine.m_iUnitFamily;
  pilot->m_bAppear = 0;
  pilot->m_iPilotMainBodyID = machine.m_iType;
  if (pilot->m_bFly != 1) return;
  pilot->m_vTransform.y = kFloorLine - pilot->m_fFlyHeight;
  pilot->m_fJumpDown = 0;
}

void BlowUpBody(const CXPlayer& machine) {
  CXFx* wreck = CreateLike(machine, machine.m_pXSprite, machine.m_XRenderDESC.iCurMotion);
  if (wreck == nullptr) return;
  wreck->m_XRenderDESC.iAniCurFrame = machine.m_XRenderDESC.iAniCurFrame;
  wreck->m_vCollide = machine.m_vCollide;
  wreck->m_vTransform.z += 0.001f;
  wreck->m_iDeleteTick = 7;
  wreck->m_bDeleteAnimationEnd = 0;
  wreck->m_bEnable = 0;
  wreck->m_bAnimation = 0;
  wreck->SetName("Fx-Boom-Pilot");
}

}  // namespace

// The pilot of a fallen machine jumps out and fights on.
void CXPlayer::SetCreatePilotID() {
  if (m_bSuitsZombieMode == 2 || m_iType != kMachine || m_iSideIndex < 0 || m_iSideIndex > 5 ||
      !HasPilot(m_iSideIndex))
    return;
  EjectPilot(*this);
  SetPlayWave(50, -1, 0, 1);
  BlowUpBody(*this);
  if (m_bSuitsZombieMode != 0) return;
  m_iHitFlash = 1;
  m_bHitFlashLong = 1;
  m_bEnable = 0;
}

// Parts break off as the HP fall below their marks; those marked 0 at the death, by chance.
void CXPlayer::SetXParts() {
  if (m_pXState == nullptr || m_fFullHP == 0) return;
  const float percent = GetHPPercent();
  const int count = std::min<int>(m_pXState->iPartsMax, static_cast<int>(m_pXPartsModule.size()));
  for (int i = 0; i < count; ++i) {
    const XStateParts& part = *m_pXState->GetParts(i);
    if (m_fPartsOnlyState != 0 && part.iID != 144 && part.iID != 145) continue;
    if (part.iID < 0 || m_pXPartsModule[i].m_iTag != 0) continue;
    const bool breaks = part.fHP != 0 ? percent < part.fHP : m_fEnemyParts != 0 && percent <= 0;
    if (!breaks) continue;
    m_pXPartsModule[i].m_pBitmap = nullptr;
    m_pXPartsModule[i].m_vPos = {part.sx, part.sy};
    m_pXPartsModule[i].m_iTag = 1;
    if (part.iID == 0) continue;
    XAttackDamage piece;
    piece.m_iParam = part.iID - 1;
    OnCreateID(kChildBrokenPart, &piece);
  }
}

void CXPlayer::SetSmallerMode() {
  const CXPlayer* shield = GetSuitsShield();
  if (shield != nullptr && shield->m_fHP != 0) return;
  if (m_iGroup == kGroupEnemy && m_fHP != 0 && IsMissionTarget(*this)) return;
  if (m_bZombieMark != 0 || m_bMechanicMode != 0 || m_iSmallerState != 0 || m_iHulkState != 0 ||
      m_iSuitsInvincible != 0 || m_iSuitsShadow != 0)
    return;
  m_iSmallerState = 1;
  m_iSmallerTick = m_iCurTick;
  m_fSmallerScale = 0;
  m_fAPRate = GetShrunkAPRate();
}

// Each kill teaches the costume that the killer wears.
void CXPlayer::SetPlayerCostumeExp() {
  constexpr float kPerKill = 0.00001f;
  const XBattleState* scene = GetBattleState();
  if (m_fHP == 0 || m_iSideIndex != 0 || scene == nullptr || scene->m_bPause != 0) return;
  const int costume = GetWornCostume(*this);
  if (costume <= 0 || costume >= 64) return;
  const int hero = UnitOfType(kHeroes, m_iType);
  GetGameUIStage()->m_XCostumeEquipIO[hero].XCostume[costume].fExp += kPerKill;
}
