// The press of a production button: what it costs and what comes of it.

#include <algorithm>

#include "app/music.h"
#include "app/systems.h"
#include "battle/objects/create_obj.h"
#include "battle/objects/obj_manager.h"
#include "battle/objects/render_camera.h"
#include "battle/random.h"
#include "battle/structures/box.h"
#include "battle/units/hits/protection.h"
#include "data/file_io.h"
#include "data/game_params.h"
#include "data/game_singletons.h"
#include "data/item_ids.h"
#include "ui/battle/battle_state.h"
#include "ui/battle/items/item.h"
#include "ui/battle/production/create_button.h"
#include "ui/battle/production/produce_rules.h"
#include "ui/battle/sides.h"

namespace {

using Button = CXGameUIBattleCreateButton;

constexpr int kSoundLevelUp = 55;
constexpr int kFirstLevels = 4;  // of the minerals; an upgrade adds to them
constexpr float kFrontDepth = 560;
constexpr float kTutorialDepth = 600;

// A base answers each skill from the pose it stands in, and returns there.
struct SkillPose {
  int first, last;  // motions of the pose
  int skill;        // motion of the first skill; the second follows
  int next;         // motion after it
};
constexpr SkillPose kSkillPoses[] = {{0, 3, 6, 1},     {16, 17, 6, 1},  {12, 12, 8, 12},
                                     {14, 14, 8, 12},  {18, 21, 8, 12}, {13, 13, 10, 13},
                                     {15, 15, 10, 13}, {22, 23, 10, 13}};

bool IsStriking(int motion) { return motion == 2 || motion == 3 || (motion >= 20 && motion <= 23); }

// Units appear at their base, those of a march well ahead of it. They don't turn back: not beyond
// the foe who stops the march, and behind one whom the base has passed.
float GetExit(const CXBox& base, bool march) {
  constexpr float kBeforeFoe = 50;
  const float facing = base.GetRotateY(), x = base.m_vTransform.x;
  const float home = march ? 0 : (base.m_vStartPos.x - x) * facing;
  float exit = march ? base.m_vCollide.x * 2 : 0;
  const int foes = base.m_iBaseGroup == kGroupPlayer ? kGroupEnemy : kGroupPlayer;
  for (const CXPlayer* foe : GetObjManager()->GetRow(foes)) {
    const float way = (foe->m_vTransform.x - x) * facing;
    if (way > home && foe->m_fHP > 0) exit = std::min(exit, std::max(way - kBeforeFoe, home));
  }
  return x + exit * facing;
}

bool HasBase(const XBattleState& scene, int side) { return scene.m_pXBase[side] != nullptr; }

}  // namespace

// Levels that a booster gave are played one after the other, while the income rests.
bool Production::PrepareMineral() {
  constexpr int kStepTicks = 8;
  float more = m_iSide == 0
                   ? GetSave<CXFileIOGame>()->m_XBaseLevelIO[kToolMinerals - kFirstPart].fLV
                   : GetBaseUpgrade(m_iSide, kToolMinerals);
  if (!m_bPlayer) m_scene.GetChangedModeLV(more, 0.1f);
  m_button.m_iUnitsPerPress = m_base.m_iBaseUpgradeMax = kFirstLevels + static_cast<int>(more);
  if (!m_button.m_iUpgradeSteps) return true;

  m_gas.bIncomePause = 1;
  const int tick = m_button.m_iTick;
  if (!tick || m_button.m_iUpgradeFinish || tick % kStepTicks) return false;
  CXMusic::OnPlayWave(kSoundLevelUp);
  m_button.SetUpgradeBaseLV(&m_base);
  if (--m_button.m_iUpgradeSteps == 0) m_button.m_iUpgradeFinish = 1;
  return false;
}

void Production::PrepareUnit() {
  const XBattleGAS& team = m_scene.m_XBattleGAS[m_iSide % 2];
  const auto isReached = [&team](int limit) { return limit && team.iUnitCount >= limit; };
  const bool full = !m_button.m_iBoostUnits &&
                    (isReached(m_gas.iUnitTotal) || (!m_bPlayer && isReached(team.iUnitTotal)));
  m_button.m_bReady = !full;
  if (m_iSide != 0 || !m_button.m_pIconFxFade) return;
  // The "MAX" overlay fades in with the first record and out with the second.
  XButtonIconFxFade& in = m_button.m_pIconFxFade[0];
  XButtonIconFxFade& out = m_button.m_pIconFxFade[1];
  if (full && !out.bShown && !in.iFade) {
    in.iFade = 1;
    out = {1, 0};
  } else if (!full && in.bShown) {
    in = {};
    out = {1, 1};
  }
}

bool Production::Press(bool tapped) {
  const XCoolTimeAttack& charge = m_button.m_XCoolTime;
  if (charge.fMax && charge.fCharge < charge.fMax && !m_button.m_iBoostUnits) return false;
  if (m_gas.fGAS < m_fPrice) {
    if (tapped) HintMinerals();
    return false;
  }
  if (m_gas.IsSilenced()) return false;
  const int kind = m_button.m_iButtonKind;
  const bool done = kind == Button::kMineral ? PressMineral(tapped)
                    : kind == Button::kSkill ? PressSkill(tapped)
                                             : PressUnit(tapped);
  if (!done) return false;
  m_gas.fGAS -= m_fPrice;
  m_button.m_XCoolTime.fCharge = 0;
  return true;
}

void Production::HintMinerals() {
  const bool fast = m_scene.m_XBattleGAS[0].iCoolTimeItemTick && !m_gas.iProduceStopTick2;
  if (!fast || m_scene.m_iTipsTick || m_scene.m_iTipsCount > 1) return;
  m_scene.m_iTipsTick = 1;
  m_scene.m_iTipsKind = 1;
  ++m_scene.m_iTipsCount;
  CXMusic::OnPlayWave(kWaveConfirm);
}

bool Production::PressMineral(bool tapped) {
  if (m_scene.m_iSpecialStage == 1 || m_button.m_iPressCount >= m_button.m_iUnitsPerPress)
    return false;
  if (!tapped) {
    for (const int hit : {m_base.m_iBaseHP01, m_base.m_iBaseHP02, m_base.m_iBaseHP03})
      if (hit && static_cast<float>(hit) < Common(96)) return false;
  }
  m_button.SetUpgradeBaseLV(&m_base);
  if (m_iSide == 0) CXMusic::OnPlayWave(kWaveClick);
  // The level raised the price for the next one; this one cost what it was.
  return true;
}

bool Production::PressSkill(bool tapped) {
  const int skill = m_button.m_iID;
  if (tapped && m_scene.IsCutScene()) return false;
  // The computer keeps its skills while units of the other side stand under an item's ice.
  const int* shielded = m_scene.m_pXGameUIItemManager->m_iTargetCount;
  if (!tapped && (!m_base.m_XBattleShipWeapon[skill].iCount || shielded[m_bPlayer ? 1 : 0]))
    return false;
  const int motion = m_base.m_XRenderDESC.iCurMotion;
  if (!Params().IsBaseMarch() && (IsStriking(motion) || m_base.m_vDelta.x != 0)) return false;
  if (m_base.m_bBaseAdvance || m_base.m_bBaseRetreat) return false;
  const auto* pose = std::find_if(
      std::begin(kSkillPoses), std::end(kSkillPoses),
      [motion](const SkillPose& row) { return motion >= row.first && motion <= row.last; });
  if (pose == std::end(kSkillPoses)) return false;
  m_base.SetMotion(pose->skill + skill);
  m_base.m_iComboMotion = pose->next;

  CXRenderCamera& camera = *GetCamera();
  if (m_iSide == 0 && !m_scene.m_pXGameUIItemManager->HoldsCamera() &&
      camera.m_pTarget == camera.m_pMainCamera[kCameraMap]) {
    camera.m_pMainCamera[kCameraHero] = &m_base;
    camera.SetTarget(&m_base);
  }
  return true;
}

bool Production::PressUnit(bool tapped) {
  const bool closed = m_bPlayer ? m_scene.m_iSpecialStage == 1 : false;
  if (closed || !m_button.m_iID || !m_button.m_bReady || !m_button.m_bActiveRow ||
      !m_button.m_bProduceEnabled || m_button.m_iLockValue ||
      (m_iSide == 0 && !m_button.m_bUnlocked))
    return false;
  int batch = m_button.m_iUnitsPerPress;
  if (!tapped && (!AgreesToUnit() || !PassesBatch(batch))) return false;
  CXPlayer* unit = MakeUnit();
  if (!unit) return false;

  if (++m_button.m_iPressCount >= batch) {
    m_button.m_iWaitTick = 1;
    m_button.m_iPressCount = 0;
  }
  if (m_button.m_iBoostUnits) --m_button.m_iBoostUnits;
  ++m_button.m_iProducedTotal;
  if (!m_bPlayer) ++m_scene.m_iEnemySpawnCount;
  if (m_iSide == 0) {
    CXMusic::OnPlayWave(kWaveClick);
    m_button.SetCameraControllerTutorial(unit);
  }
  return true;
}

CXPlayer* Production::MakeUnit() {
  // In team battles the enemy fights with the same units as the player.
  const bool foreign = !m_bPlayer && Params().m_iBattleTeamMode;
  CXObj* object = foreign ? CXCreateObj::SetGroup(m_button.m_iID, kGroupEnemy)
                          : CXCreateObj::Set(m_button.m_iID);
  CXPlayer* unit = object ? object->AsPlayer() : nullptr;
  if (!unit) return nullptr;
  unit->SetMotion(1);
  unit->m_iSideIndex = m_base.m_iBaseIndex;
  unit->m_iUnitFamily = m_button.m_iFamily;
  PlaceUnit(*unit);
  BoostUnit(*unit);
  unit->m_ppTarget[ID_TARGET_TARGET] = ChooseTarget();
  if (!m_bPlayer) SetMissionAttack(*unit);
  return unit;
}

// Units fall out of their base onto the field, spread in depth. The first ones, and those that
// defend, stand in front.
void Production::PlaceUnit(CXPlayer& unit) {
  unit.m_vTransform = m_base.m_vTransform;
  const bool front = IsPressed() || !m_button.m_iProducedTotal;
  unit.m_vTransform.z = kFrontDepth + (front ? static_cast<float>(RandomBelow(40)) * 0.5f
                                             : static_cast<float>(RandomBelow(100)));
  if (m_bPlayer && CXGameUISingletons::GetInstPtr()->m_iTutorial)
    unit.m_vTransform.z = kTutorialDepth;
  unit.m_vTransform.x = GetExit(m_base, m_bPlayer && Params().IsBaseMarch());
  unit.m_fJumpUp = 0;
  unit.m_fJumpDown = 180;
  if (unit.m_bFly != 1) return;
  unit.m_vTransform.y = kFloorLine - unit.m_fFlyHeight;
  unit.m_fJumpDown = 0;
}

void Production::BoostUnit(CXPlayer& unit) {
  constexpr int kFairStages = 13;  // until then no enemy is boosted
  if (!m_bPlayer && Params().m_iGameMode == MODE_STAGE && Params().m_iCurrentStage < kFairStages)
    m_button.m_iBoostUnits = m_button.m_bDoubleBoost = m_button.m_iPowerTick = 0;
  const auto boost = [&unit](float share, int power, int invincible) {
    unit.m_fAPRate = unit.m_fHPRate = share;
    if (!power) return;
    StartFullPower(unit, power);
    Protect(unit, invincible);
  };
  if (m_button.m_iBoostUnits) boost(1.7f, m_iSide < 2 ? 60 : 0, 180);
  if (m_button.m_bDoubleBoost) boost(2, 60, 90);
  if (m_button.m_iPowerTick) {
    const float health = unit.m_fHPRate;
    boost(1.9f, m_button.m_iBoostTicks1, m_button.m_iBoostTicks2);
    unit.m_fHPRate = health;
  }
}

// The first base of the other team that still stands, as far as its battle has several.
CXPlayer* Production::ChooseTarget() const {
  const CXGameUIParams& params = Params();
  const int first = m_bPlayer ? kMainEnemy : 0;
  const bool team = params.m_iBattleTeamMode >= 2;
  const bool pair = m_bPlayer ? params.IsTwoBaseMarch() : params.m_iGameMode == MODE_ZOMBIES;
  const int last = team ? first + 4 : pair ? first + 2 : first;
  for (int side = first; side <= last; side += 2)
    if (HasBase(m_scene, side)) return m_scene.m_pXBase[side]->AsPlayer();
  return nullptr;
}

// Enemies of some missions strike harder against structures.
void Production::SetMissionAttack(CXPlayer& unit) const {
  const CXGameUIParams& params = Params();
  float share = 0;
  if (params.m_iGameMode == MODE_COLONY && params.m_iStageKind == MISSION_BOSSES) {
    const int id = m_button.m_iID;
    share = id == 406 || id == 735   ? 0.3f
            : id == 407 || id == 736 ? 0.2f
            : id == 408 || id == 737 ? 0.1f
                                     : 0;
  }
  if (params.m_iGameMode == MODE_SHARK && params.m_iStageKind == MISSION_TIME) share = 0.2f;
  if (!share) return;
  unit.CreateAttackType();
  unit.SetAttackType(0, share);
}
