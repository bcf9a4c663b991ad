#include <algorithm>

#include "battle/objects/create_obj.h"
#include "battle/objects/fx.h"
#include "battle/objects/obj_manager.h"
#include "battle/random.h"
#include "battle/structures/base.h"
#include "battle/structures/box.h"
#include "data/game_params.h"
#include "data/sheet_ids.h"
#include "ui/battle/battle_state.h"
#include "ui/battle/game_ui.h"

namespace {

// How long lightning silences a side's guns and production.
int GetLightningTicks(const CXBox& base) {
  constexpr int kLong = 720, kPlain = 630, kPartner = 30, kOwnMission = 180;
  const CXGameUIParams& params = *CXGameUIParams::GetInstPtr();
  const bool mission = params.m_iStageKind == MISSION_TIME || params.m_iStageKind == MISSION_BOSSES;
  switch (params.m_iGameMode) {
    case MODE_STAGE:
      if (mission) return base.m_iBaseGroup == kGroupPlayer ? kOwnMission : kLong;
      return kPlain;
    case MODE_VS: return kPlain - kPartner * CountPartners(base.m_iBaseGroup);
    case MODE_WAVE:
    case MODE_ZOMBIES: return kLong;
    case MODE_COLONY:
    case MODE_SHARK: return mission ? kLong : kPlain;
    default: return kPlain;
  }
}

CXFx* LeaveSpark(const CXBox& base, int sheet, int motion, float width) {
  CXFx* spark = CXCreateObj::SetFx();
  if (spark == nullptr) return nullptr;
  const auto within = [](float size) {
    return static_cast<float>(RandomBelow(static_cast<int>(size)));
  };
  const float w = width * base.m_vCollide.x, h = 0.9f * base.m_vCollide.y;
  spark->Create2D(sheet);
  spark->SetMotion(motion);
  spark->m_vScale = {1, 1, 1};
  spark->m_XRenderDESC.m_iFlip = RandomBelow(2);
  spark->m_vTransform =
      base.m_vTransform + PVRTVec3(base.GetRotateY() * (within(w) - w / 2), within(h) - h, -0.1f);
  spark->m_bReleaseUnits = 1;
  return spark;
}

void LeaveGlow(const CXBox& base) {
  CXFx* spark = LeaveSpark(base, fx_particle03, 9, 0.9f);
  if (spark == nullptr) return;
  spark->m_XRenderDESC.m_iRenderMode = 3;
  spark->m_XRenderDESC.m_fAlpha = 255;
}

// The enemy's second base grows into its place.
void GrowIn(CXBox& base) {
  constexpr int kTicks = 100;
  constexpr float kSize = 2;
  const bool growing = base.m_iCurTick < kTicks;
  base.m_iInvincible = growing;
  base.m_iDuplicateMotion02 = growing && base.m_iCurTick % 2 != 0 ? 3 : 0;
  if (growing) {
    base.m_XRenderDESC.m_fAlpha = 255;
    const float step = static_cast<float>(base.m_iCurTick) * 0.005f;
    base.m_vScale.x = std::min(base.m_vScale.x + step, kSize);
    base.m_vScale.y = std::min(base.m_vScale.y + step, kSize);
  } else {
    base.m_bEnable = 1;
    base.m_vScale = PVRTVec3(kSize);
  }
  base.m_vScaleBase = base.m_vScale;
}

void CountUp(int& counter) {
  if (counter != 0) ++counter;
}

}  // namespace

void CheckBase(CXBox& base) {
  const CXGameUIParams& params = *CXGameUIParams::GetInstPtr();
  if (GetBattleState() == nullptr) return;
  if (IsEnemyBase(base.m_iType) && params.m_iBattleTeamMode == 0) {
    for (int* stage : {&base.m_iBaseHP01, &base.m_iBaseHP02, &base.m_iBaseHP03}) CountUp(*stage);
  }
  if (base.m_iType == 530) GrowIn(base);
  if (params.IsBaseMarch()) CheckMarch(base);
}

// The two silences of a side's guns and production, started by power-up items, run out here.
void CXBox::OnCheckFX() {
  constexpr int kBombTicks = 180;
  XBattleState* scene = GetBattleState();
  if (scene == nullptr || m_iBaseIndex < 0 || m_iBaseIndex >= kBattleSides) return;
  XBattleGAS& gas = scene->m_XBattleGAS[m_iBaseIndex];
  const bool own = m_iBaseIndex == 0;
  if (gas.iProduceStopTick2 != 0) {
    const int ticks = GetLightningTicks(*this);
    scene->m_iWeaponStopLast = ticks;
    if (own) scene->m_iWeaponStopTime = ticks;
    LeaveGlow(*this);
    if (gas.iProduceStopTick2 > 5 && m_iCurTick % 5 == 0)
      LeaveSpark(*this, fx_particle16, 22, 0.6f);
    if (++gas.iProduceStopTick2 > ticks) {
      gas.iProduceStopTick2 = 0;
      if (own) scene->m_iWeaponStopTime = 0;
    }
  }
  if (gas.iProduceStopTick != 0) {
    LeaveGlow(*this);
    if (++gas.iProduceStopTick > kBombTicks) gas.iProduceStopTick = 0;
  }
}
