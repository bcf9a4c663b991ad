#include "battle/structures/base.h"
#include "battle/structures/box.h"
#include "battle/structures/box_remains.h"
#include "battle/structures/shoot.h"
#include "battle/units/attack_damage.h"
#include "battle/units/child_ids.h"
#include "data/file_io.h"
#include "data/game_params.h"
#include "ui/battle/battle_state.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/items/item.h"
#include "ui/battle/stage/stage.h"

namespace {

enum Side { kPlayerSide = 0, kEnemySide = 1 };

// A weak base has its side use the base shield, once.
bool CallShield(const CXBox& base, Side side) {
  const XBattleState& scene = *GetBattleState();
  const bool automatic = side == kEnemySide || GetSave<CXFileIOGame>()->iAutoControl != 0;
  if (!automatic || base.m_fHP > base.m_fFullHP * 0.2f || !scene.m_pXGameUIItemManager) {
    return false;
  }
  CXGameUIItemManager& items = *scene.m_pXGameUIItemManager;
  int& call = items.m_bForceUse[side][ID_COUNTITEM_BASESHIELD];
  if (call != 0) return false;
  for (const auto& item : items.m_listItem[side]) {
    if (item->m_iKind == ID_COUNTITEM_BASESHIELD) call = 1;
  }
  return call != 0;
}

void Change(CXBox& base, int motion, int next, XDebris& debris) {
  base.SetMotion(motion);
  base.m_iComboMotion = next;
  if (!IsShipModel(base.m_iShipModel)) return;
  const bool large = base.m_iShipModel == 538;
  debris.fScale = large ? 0.8f : 0.7f;
  debris.iCount = large ? 35 : 30;
}

// Below 60 percent the base smokes, below 30 it burns.
void ShowDamage(CXBox& base, XDebris& debris) {
  const float percent = base.GetHPPercent();
  const int motion = base.m_XRenderDESC.iCurMotion;
  if (percent < 30) {
    if (motion == 12 || motion == 20 || motion == 21) Change(base, 15, 13, debris);
  } else if (percent < 60) {
    if (motion >= 1 && motion <= 3) Change(base, 14, 12, debris);
  }
}

bool ShowsNumber(CXPlayer& attacker) {
  const CXBox* box = attacker.AsBox();
  return box == nullptr || box->m_bNoHitNumber == 0;
}

}  // namespace

bool IsOutOfReach(const CXBox& base) {
  const CXGameUIParams& params = *CXGameUIParams::GetInstPtr();
  const bool arrived = params.m_iBaseAdvanceShark != 0 && base.m_bEnable != 0;
  const int kind = params.m_iStageKind;
  switch (params.m_iGameMode) {
    case MODE_WAVE:
    case MODE_ZOMBIES: return true;
    case MODE_STAGE:
    case MODE_COLONY:
      return kind == MISSION_TIME || kind == MISSION_BOSSES || (kind == MISSION_MARCH && !arrived);
    case MODE_SHARK: return !arrived;
    default: return false;
  }
}

bool HitBase(CXBox& base, CXPlayer& attacker, XAttackDamage& record, float& ap, XDebris& debris) {
  XBattleState* scene = GetBattleState();
  const CXGameUIStage* stage = GetGameUIStage();
  if (scene == nullptr || stage == nullptr) return false;
  const Side side = IsEnemyBase(base.m_iType) ? kEnemySide : kPlayerSide;
  if (side == kEnemySide && (scene->m_iSpecialStage == 1 || IsOutOfReach(base))) return false;

  // The battle is decided once one side's end runs.
  int& hit = side == kEnemySide ? scene->m_iEnemyBaseHit : scene->m_iPlayerBaseHit;
  if ((side == kEnemySide ? stage->m_iGameOverTick : stage->m_iStageClearTick) != 0) {
    base.m_iShakeTick = hit = 0;
    return false;
  }
  hit = 1;
  const int group = side == kEnemySide ? kGroupPlayer : kGroupEnemy;
  const int shots = side == kEnemySide ? kGroupPlayerShoot : kGroupEnemyShoot;
  if (attacker.m_iGroup == group) ++base.m_XBattleShipWeapon[1].iCount;
  if ((attacker.m_iGroup == group || attacker.m_iGroup == shots) && CallShield(base, side)) {
    return false;
  }
  ShowDamage(base, debris);
  base.ResetTargetAP(ap, &attacker, &record);
  if (side == kEnemySide) {
    record.m_fAP = ap;
    if (ShowsNumber(attacker))
      base.OnCreateID(record.m_iCritical != 0 ? kChildStrongNumber : kChildNumber, &record);
  }
  return true;
}
