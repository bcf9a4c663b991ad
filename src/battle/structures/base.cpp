#include "battle/structures/base.h"

#include "battle/objects/create_obj.h"
#include "battle/objects/obj_manager.h"
#include "battle/structures/box.h"
#include "battle/structures/box_kinds.h"
#include "data/file_io.h"
#include "data/game_params.h"
#include "data/game_player.h"
#include "data/item_ids.h"
#include "ui/battle/battle_state.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/stage/stage.h"

namespace {

constexpr int kGunParts[4] = {kPartWeapon01, kPartWeapon02, kPartWeapon03, kPartWeapon04};
constexpr int kTypes = 6;

// Missions name a base's sheet by its place among all sheets, battle ships go by their objects.
constexpr int kSheetsBeforeShips = 3;

constexpr float kStep = 0.1f;  // of GetChangedModeLV and GetChangedNormalLV

void SetHidden(CXBox& base) { base.m_bEnable = base.m_bDamageEnable = 0; }

// Early stages have weak bases.
float GetEarlyFactor(int stage) {
  constexpr int kLastEarly = 23;
  if (stage > kLastEarly) return 1;
  return (static_cast<float>(stage / 2) * 0.0375f + 0.25f) * 0.6f;
}

float GetSharkHP(float level) { return 1000 * level + 2000 + level / 10 * 400; }

}  // namespace

int GetShipType(const CXBox& base) {
  const CXGameUIStage* stage = GetGameUIStage();
  if (stage == nullptr || base.m_iBaseIndex < 0 || base.m_iBaseIndex >= kBattleSides) return 0;
  const int type = stage->GetShip(base.m_iBaseIndex);
  return type >= 0 && type < kTypes ? type : 0;
}

float GetPartLevel(const CXBox& base, int part) {
  const CXGameUIStage* stage = GetGameUIStage();
  if (stage == nullptr || base.m_iBaseIndex < 0 || base.m_iBaseIndex >= kBattleSides) return 0;
  return stage->m_XBaseLevelIO[base.m_iBaseIndex][part - kFirstPart].fLV;
}

float GetRaisedLevel(const CXBox& base, int part) {
  float level = GetPartLevel(base, part);
  GetBattleState()->GetChangedModeLV(level, kStep);
  return level;
}

void SetGunPower(CXBox& base, int gun, float factor, float weakBelow, float bonus) {
  const float level = GetRaisedLevel(base, kGunParts[gun]);
  float power = (225 * level + 300 + 60 * level / 10) * factor;
  if (level < weakBelow) power *= 0.05f;
  power += power * bonus;
  GetBattleState()->GetChangedNormalLV(power, static_cast<float>(base.m_iBaseUpgradeLV), kStep);
  base.m_fBaseAttackAP[gun] = power;
}

std::vector<CXPlayer*> FindOpponentsNear(const CXBox& box, float reach) {
  std::vector<CXPlayer*> found;
  if (box.m_pXObjManager == nullptr) return found;
  const int opponents = box.m_iBaseGroup == kGroupEnemy ? kGroupPlayer : kGroupEnemy;
  for (CXObj* obj : box.m_pXObjManager->m_listType[opponents]) {
    CXPlayer* unit = obj->AsPlayer();
    if (unit != nullptr && !unit->IsDeactive() && unit->m_fHP != 0 &&
        glm::distance(unit->m_vTransform, box.m_vTransform) < reach) {
      found.push_back(unit);
    }
  }
  return found;
}

CXBox* GetSideBase(int side) {
  const XBattleState* scene = GetBattleState();
  CXObj* base = scene != nullptr ? scene->m_pXBase[side] : nullptr;
  return base != nullptr ? base->AsBox() : nullptr;
}

CXBox* FindBase(int first, int bases) {
  for (int i = 0; i < bases; ++i) {
    if (CXBox* base = GetSideBase(first + 2 * i)) return base;
  }
  return nullptr;
}

int CountPartners(int group) {
  if (group != kGroupEnemy && group != kGroupPlayer) return 0;
  const int first = group == kGroupEnemy ? 3 : 2;
  return (GetSideBase(first) != nullptr) + (GetSideBase(first + 2) != nullptr);
}

void CXBox::SetBaseIndex(int index) {
  m_iBaseIndex = index;
  SetBaseGroup();
}

void CXBox::SetBaseGroup() {
  if (m_iBaseIndex < 0 || m_iBaseIndex >= kBattleSides) return;
  m_iBaseGroup = m_iBaseIndex % 2 == 0 ? kGroupPlayer : kGroupEnemy;
}

void CXBox::SetAttackBoxBase(float base, float rate) {
  for (int gun = 0; gun < 4; ++gun) {
    const int part = kGunParts[gun];
    float power = base + base * rate * GetPartLevel(*this, part);
    CXGameUIPlayer::SetBattleShipLV(power, part, GetShipType(*this));
    GetBattleState()->GetChangedNormalLV(power, static_cast<float>(m_iBaseUpgradeLV), kStep);
    m_fBaseAttackAP[gun] = power;
  }
}

bool CXBox::ResetCreateBase(int appear) {
  if (m_iBoxType != ID_TYPE_BOX_BATTLESHIP || m_iBaseIndex != 0) return false;
  constexpr int kLooks[kTypes] = {528, 0, 0, 531, 532, 533};
  const int type = IsSideBase(m_iType) && m_iType != 530 ? GetShipType(*this) : 0;
  if (type == 1 || type == 2) m_iShipModel = 536 + type;
  const int wanted = IsShipModel(m_iShipModel) ? 528 : kLooks[type];
  if (wanted == m_iType) return false;
  CXBox* base = CXCreateObj::SetBox(wanted);
  if (base == nullptr) return false;

  m_bEnable = 0;
  OnSendMessage(kMessageRelease, nullptr);
  base->m_vTransform = m_vTransform - PVRTVec3(0, 2, 0);
  base->m_XRenderDESC.m_iFlip = m_XRenderDESC.m_iFlip;
  base->m_fJumpDown = 180;
  base->SetBaseIndex(0);
  base->m_bStopOnLanding = 1;
  base->m_bAppear = appear;
  if (XBattleState* scene = GetBattleState()) scene->m_pXBase[0] = base;
  return true;
}

void CXBox::SetAvilitiesEnemyBase() {
  const CXGameUIParams& params = *CXGameUIParams::GetInstPtr();
  const int kind = params.m_iStageKind;
  m_fLV = GetRaisedLevel(*this, kPartLife);
  m_fHP = (3500 * m_fLV + 3500 + m_fLV / 10 * 700) * GetEarlyFactor(params.GetCurrentStage());

  float bonus = 0;
  if (params.m_iGameMode == MODE_STAGE) {
    bonus = static_cast<float>(2 * GetSave<CXFileIOGame>()->m_iPlayLevel);
    if (kind == MISSION_MARCH) {
      m_fHP *= 0.3f;
      m_iBaseHP03 = 1;
    }
    if (kind == MISSION_TIME || kind == MISSION_BOSSES || kind == MISSION_MARCH) SetHidden(*this);
  } else if (params.m_iGameMode == MODE_SHARK) {
    if (CXBox* own = GetSideBase(0)) own->SetTargetBase();
    m_fHP = GetSharkHP(m_fLV);
    const int sheet = params.m_iMissionParams[0];
    if (kind != MISSION_NONE && kind != MISSION_TIME && kind != MISSION_BOSSES && sheet != 0)
      Create2D(GetBattleState()->SetLoadSpriteBattleShip(sheet - kSheetsBeforeShips));
    SetHidden(*this);
  }
  m_fFullHP = m_fHP;
  SetGunPower(*this, 0, 625, 30, bonus);
  SetGunPower(*this, 1, 1250, 40, bonus);
}
