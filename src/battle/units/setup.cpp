#include <algorithm>
#include <iterator>

#include "app/surface.h"
#include "app/systems.h"
#include "app/transform.h"
#include "battle/cool_time.h"
#include "battle/random.h"
#include "battle/units/move_states.h"
#include "battle/units/player.h"
#include "battle/units/unit_kinds.h"
#include "battle/units/unit_place.h"
#include "data/game_params.h"
#include "data/state_loader.h"
#include "platform/log.h"
#include "render/sprite.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/stage/stage.h"

namespace {

constexpr int kFirstEnemy = 106;
constexpr int kFirstVehicle = 638;

// Enemies have a table of their own; heroes that fight for the enemy stay in theirs.
XStatePlayer* FindEnemyRecord(const CXPlayer& unit) {
  const CXGameUIParams& params = *CXGameUIParams::GetInstPtr();
  const int type = unit.m_iType;
  const int mode = params.m_iGameMode;
  bool hero = (params.m_iBattleTeamMode != 0 || unit.m_iEnemyHeroID != 0) && type < kFirstEnemy;
  if (mode == MODE_ZOMBIES ||
      ((mode == MODE_STAGE || mode == MODE_SHARK) && GetHeroCopy(unit.m_iCopyID))) {
    hero = unit.m_iCopyIndex != 0;
  }
  CXStateLoader& states = *CXStateLoader::GetInstPtr();
  return hero ? states.GetXState(kStatePlayer, type)
              : states.GetXState(kStateEnemy, type - kFirstEnemy + 1);
}

XStatePlayer* FindRecord(const CXPlayer& unit) {
  CXStateLoader& states = *CXStateLoader::GetInstPtr();
  const XUnitPlace place = GetUnitPlace(unit.m_iType);
  switch (place.iFamily) {
    case kDroids: return states.GetXState(kStateEnemy, place.iIndex + 10002);
    case kBugs: return states.GetXState(kStateEnemy, place.iIndex + 10201);
    case kDevils: return states.GetXState(kStateEnemy, place.iIndex + 10301);
    default: break;
  }
  if (unit.m_iGroup == kGroupEnemy) return FindEnemyRecord(unit);
  if (unit.m_iGroup != kGroupPlayer) return states.GetXState(kStatePlayer, 1);
  return states.GetXState(kStatePlayer,
                          unit.m_bVehicle ? unit.m_iType - kFirstVehicle + 1 : unit.m_iType);
}

// Charge of the first skill in ticks, by hero number - 1. Heroes between two rows lie between them.
struct XSkillCharge {
  int iHero;
  float fTicks;
};
constexpr XSkillCharge kSkillCharges[] = {{0, 600},   {1, 750},   {2, 1050},  {8, 3000}, {16, 3510},
                                          {22, 4050}, {36, 2700}, {37, 2850}, {54, 4170}};
constexpr int kSkillHeroes = 55;

float GetFirstSkillCharge(int hero) {
  const XSkillCharge* next = std::find_if(std::begin(kSkillCharges), std::end(kSkillCharges),
                                          [=](const auto& row) { return row.iHero >= hero; });
  if (next->iHero == hero) return next->fTicks;
  const XSkillCharge& last = next[-1];
  const float share = static_cast<float>(hero - last.iHero) / (next->iHero - last.iHero);
  return CXTransform::RoundOff(last.fTicks + (next->fTicks - last.fTicks) * share);
}

float GetSecondSkillCharge(int hero) {
  if (hero == 0) return 800;
  if (hero == 1) return 600;
  return hero < 37 ? 1000 : 3300;
}

}  // namespace

void CXPlayer::SetArmor() {
  if (m_pXState == nullptr) SetParam(FindRecord(*this));
  CreateModule(m_pXState != nullptr ? m_pXState->iPartsMax : 0);
}

void CXPlayer::SetParam(XStatePlayer* record) {
  if (record == nullptr) return;
  m_pXState = record;
  m_vSpeed.x = record->fSpeed;
  m_vCollide = record->vCollide;
  m_vScale = PVRTVec3(record->fScale);
  m_fAvoidAttack = record->fAvoidAttack;
  if (m_fView == 0) m_fView = record->fView;
  m_fWeight = record->fWeight;
  m_vSpeedBase.x = m_vSpeed.x;
  if (record->fScaleRand != 0) {
    const float spread = (RandomBelow(200) - 100) * record->fScaleRand * 0.0001f;
    m_vScale.x += spread;
    m_vScale.y += spread;
  }
  m_vScaleBase = m_vScale;
}

void CXPlayer::SetEnemyParts() {
  if (CXSurface::IsRandom(100, m_pXState->fFxHead)) m_fEnemyParts = m_pXState->fLiveHead;
}

// Parts that show at full HP; hits bring on the others.
void CXPlayer::SetXPartsInitial() {
  if (m_pXState == nullptr) return;
  const float percent = GetHPPercent();
  const int count = std::min<int>(m_pXState->iPartsMax, m_pXPartsModule.size());
  for (int i = 0; i < count; ++i) {
    const XStateParts& part = *m_pXState->GetParts(i);
    XPartsModule& module = m_pXPartsModule[i];
    if (m_fPartsOnlyState != 0 && part.iID != 144 && part.iID != 145) continue;
    if (part.iID < 0 || module.m_iTag != 0 || part.fHP == 0) continue;
    if (percent < part.fHP || !CXTransform::IsEpsilonCompare(part.fHP, 100)) continue;
    module.m_vPos = {part.sx, part.sy};
    module.m_vScale = {0, 0};
    module.m_iTag = 1;
    m_iPartsIndex = i;
  }
}

void CXPlayer::SetBmpPartsID() {
  constexpr int kFirstBmpParts = 115;
  const CXGames* games = GetGames();
  if (m_iBmpPartsID == 0 || games == nullptr || games->m_pXSprite == nullptr) return;
  const VXSPRITE* sheet = games->m_pXSprite->GetAppendSDF(m_iBmpPartsID + kFirstBmpParts);
  if (sheet != nullptr) m_pBitmap = sheet->pBitmap;
}

// Enemies near certain places of the map are stronger.
void CXPlayer::SetAILevel() {
  const CXGameUIStage* stage = GetGameUIStage();
  if (m_iGroup != kGroupEnemy || stage == nullptr || m_iMoveState == kMovesInRow) return;
  const float a = stage->m_fAILevel;
  const PVRTVec2& area = stage->m_vAILevelArea;
  if (a == 0 || m_vTransform.x <= area.x || m_vTransform.x >= area.y) return;

  m_fLV += 2 * a;
  m_fHP = m_fFullHP = m_fFullHP * 1.2f * a;
  m_fGuardHP = m_fGuardFullHP = 0.8f * m_fFullHP;
  m_fCritical = m_fCriticalSaved = 2 * a * m_fCriticalSaved;
  m_fAPAdd = m_fAPAddSaved = 2 * a * m_fAPAddSaved;
  const float wait = (100 - 10 * a) / 100;
  std::fill(std::begin(m_fExAttackParams), std::end(m_fExAttackParams), wait);
  m_fExAttackParams[4] = a;
}

void CXPlayer::SetAIScale() {
  const float v = m_fAIScale;
  if (v == 0) return;
  m_vScale += PVRTVec3(v, v, 0);
  m_vScaleBase = m_vScale;
  m_fHP += 2 * v * m_fFullHP;
  m_fFullHP = m_fHP;
  m_fWeight += v * m_fWeight;
  platform::log("m_fWeight = %.2f \n", m_fWeight);
  m_vCollide *= 1 + v;
  platform::log("m_vCollide = %.2f \n", m_vCollide.x);
}

void CXPlayer::SetEnemyBeginPosition() {
  if (m_iBeginPosition == 0) return;
  m_bDamageEnable = 0;
  m_bEnable = 0;
  m_bHold = 1;
  m_iMoveState = kMovesInFormation;
  if (m_iBeginPosition >= 5 && m_iBeginPosition <= 8) m_bJumpEnable = 0;
}

// Units without records of their own are always ready.
void CXPlayer::SetAttackCoolTime(int kind) {
  if (m_pXCoolTimeAttack || kind < 0 || kind >= kSkillHeroes) return;
  const float combo = kind == 0 ? 20.0f : kind == 1 ? 30.0f : 80.0f;
  const float charges[] = {20, combo, GetFirstSkillCharge(kind), GetSecondSkillCharge(kind)};
  m_pXCoolTimeAttack = std::make_unique<XCoolTimeAttack[]>(4);
  for (int i = 0; i < 4; ++i) {
    m_pXCoolTimeAttack[i].fMax = charges[i];
    m_pXCoolTimeAttack[i].fRate = 1;
  }
}

void CXPlayer::CreateAttackAction() {
  if (m_pXState->iAttackMax > 0) m_pXAttackAction.assign(m_pXState->iAttackMax + 1, {});
}
