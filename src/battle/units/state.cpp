#include <algorithm>
#include <iterator>

#include "app/surface.h"
#include "battle/objects/create_obj.h"
#include "battle/objects/fx.h"
#include "battle/objects/obj_manager.h"
#include "battle/units/child_ids.h"
#include "battle/units/player.h"
#include "data/constants.h"
#include "data/game_params.h"
#include "render/geometry.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/stage/stage.h"

namespace {

constexpr int kAttackTypes = 3;
constexpr int kDefenseTypes = 1;
constexpr int kSkillLevels[] = {2, 5, 9, 14, 20, 27};  // one skill opens at each

void SetValue(float* values, int count, int index, float value) {
  if (values != nullptr && index >= 0 && index < count) values[index] = value;
}

}  // namespace

int CXPlayer::GetShotID() const { return GetGroupDirect() != 0 ? kEnemyShot : kPlayerShot; }

float CXPlayer::GetHPPercent() const {
  return m_fFullHP > 0 ? std::clamp(m_fHP * 100 / m_fFullHP, 0.0f, 100.0f) : 0;
}

const XAbility* CXPlayer::GetAbility(size_t number) const {
  if (number >= m_pXAbility.size() || m_pXAbility[number].bEnable == 0) return nullptr;
  return &m_pXAbility[number];
}

void CXPlayer::CreateAttackType() { m_pAttackType = std::make_unique<float[]>(kAttackTypes); }

void CXPlayer::CreateDefenseType() { m_pDefenseType = std::make_unique<float[]>(kDefenseTypes); }

void CXPlayer::SetAttackType(int index, float value) {
  SetValue(m_pAttackType.get(), kAttackTypes, index, value);
}

void CXPlayer::SetDefenseType(int index, float value) {
  SetValue(m_pDefenseType.get(), kDefenseTypes, index, value);
}

// The map names carried objects by numbers from 1000 on.
void CXPlayer::CreateParts(int id) {
  const int kind = std::max(id - 1000, 0);
  if (kind >= static_cast<int>(g_vPartsParams.size())) return;
  m_XObjectState.iID = kind;
  m_XObjectState.SetHP(g_vPartsParams[kind].y);
}

bool CXPlayer::IsAttackSkillUsePartsLV(int slot) const {
  return m_iPartsLV >= 3 && slot <= m_iPartsLV - 3;
}

bool CXPlayer::IsAttackSkillUseLV(int index) {
  if (IsAttackSkillUsePartsLV(index)) return true;
  return index >= 0 && index < static_cast<int>(std::size(kSkillLevels)) &&
         m_fLV >= kSkillLevels[index];
}

// Tells that the hero's level has opened a skill.
void CXPlayer::SetPlayerSkillUp() {
  const CXGameUIStage* stage = GetGameUIStage();
  if (stage != nullptr && stage->m_bGameOverDone != 0) return;
  const auto* skill =
      std::find(std::begin(kSkillLevels), std::end(kSkillLevels), static_cast<int>(m_fLV));
  const int slot = static_cast<int>(skill - std::begin(kSkillLevels));
  if (skill == std::end(kSkillLevels) || IsAttackSkillUsePartsLV(slot)) return;

  DeleteDisplayFxFont();
  CXFx* fx = CXCreateObj::SetFx(617);
  if (fx == nullptr) return;
  fx->Create2D(798);
  fx->SetMotion(slot);
  fx->m_vTransform = {CXSurface::GetSize().x / 2, 150, CXGeometry::GetGameModeProjZ()};
  fx->m_bSortDepthZ = 0;
  fx->m_vParallax = {0, 0, 0};
  fx->m_bClipping = 0;
  fx->m_iDeleteTick = 50;
  fx->SetDeleteAlpha(19);
  fx->SetName("Fx-New-SkillUp");
  fx->m_iFontID = slot;
}

void CXPlayer::DeleteDisplayFxFont() {
  if (m_pXObjManager == nullptr) return;
  for (CXObj* obj : m_pXObjManager->m_listType[kGroupFx]) {
    const CXFx* fx = obj->AsFx();
    if (fx == nullptr || obj == this || (fx->m_strFont.empty() && fx->m_strFontTitle.empty())) {
      continue;
    }
    obj->OnSendMessage(kMessageRelease, this);
  }
}

void CXPlayer::SetGameMode(float& value) {
  if (CXGameUIParams::GetInstPtr()->m_iUnitGameMode != 1) return;
  m_fLV += 25;
  m_fAPAdd = 20;
  value += 200;
}

CXPlayer* CXPlayer::SetPlayerMissileTarget() { return OnCreateID(kChildMissileTarget); }

// Freezes everybody but the player's hero, or sets them free.
void CXPlayer::SetAttackMoveStop(int stop) {
  if (m_pXObjManager == nullptr) return;
  for (int group : {kGroupPlayer, kGroupPlayerShoot, kGroupEnemy, kGroupEnemyShoot, kGroupBox}) {
    for (CXObj* obj : m_pXObjManager->m_listType[group]) {
      CXPlayer* unit = obj->AsPlayer();
      if (unit == nullptr || unit->m_fHP == 0) continue;
      if (group == kGroupPlayer && unit->m_bControl != 0) continue;
      unit->m_bDeadStop = stop != 0;
      if (stop != 0) continue;
      unit->m_XMotionDamage = {};
      if (unit->IsGroupPlayer()) unit->OnResetParam();
    }
  }
}
