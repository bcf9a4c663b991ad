/*
 * Runs a production button of an enemy base for one tick. It checks that the base stands and the
 * battle goes on, lets the mineral button hand out an item, holds unit buttons back where the
 * stage asks for it, and leaves the decision to Production::Run, untapped. Minerals and skills go
 * on while units are held back. The item timer lives in the button, but the item's cool tick is
 * shared through the scene.
 */
#include "app/engine.h"
#include "app/systems.h"
#include "app/view_entry.h"
#include "battle/objects/obj_manager.h"
#include "battle/structures/box.h"
#include "data/game_params.h"
#include "platform/log.h"
#include "ui/battle/battle_state.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/items/item.h"
#include "ui/battle/production/create_button.h"
#include "ui/battle/production/produce_rules.h"
#include "ui/battle/sides.h"
#include "ui/battle/stage/stage.h"

namespace {

constexpr int kItemTicks = 450;

// A stage with an end of its own stops sending enemies at some point.
bool HasSentAll(const XBattleState& scene) {
  // In stage 3 the limit is 3 * 5 + 29 = 44, so sending stops once 45 units are counted.
  return scene.m_iSpecialStage == 1 && scene.m_iEnemySpawnCount > Params().m_iCurrentStage * 5 + 29;
}

// Extra teams of shark battles join late.
bool IsTeamWaiting(const CXGameUIBattleCreateButton& button) {
  const CXGameUIParams& params = Params();
  if (params.m_iGameMode != MODE_SHARK || button.m_iTypeBase == kMainEnemy) return false;
  if (params.m_iBaseLengthShark &&
      params.m_iBaseMovementShark * 100 <= params.m_iBaseLengthShark * 60)
    return true;
  const int level = params.m_iCurrentShark;
  // The wait drops in jumps: 221 ticks at level 49, 100 at level 50, 51 at level 99, none from 100
  // on.
  const int wait = level < 50 ? 270 - level : level < 100 ? 150 - level : 0;
  return button.m_iTick < wait;
}

// An outnumbered enemy of the stage gets a mineral item now and then.
void GiveMineralItem(CXGameUIBattleCreateButton& button, XBattleState& scene) {
  if (Params().m_iBattleTeamMode || Params().m_iGameMode == MODE_COLONY) return;
  int& tick = button.m_iItemTick;
  if (tick) {
    if (++tick > kItemTicks) tick = 0;
    return;
  }
  const auto& units = GetObjManager()->m_vecUnits;
  CXGameUIItemManager& items = *scene.m_pXGameUIItemManager;
  // The halving rounds down: 5 units in row 1 let the item come against 3 in row 0 (2 < 3), but
  // not against 2.
  if (button.m_iTick < kItemTicks || units[1].size() / 2 >= units[0].size() ||
      items.m_iCoolTick[1][ID_COUNTITEM_MINERAL - 1])
    return;
  items.m_iCoolTick[1][ID_COUNTITEM_MINERAL - 1] = 1;
  items.Add(1, ID_COUNTITEM_MINERAL, 50);
  platform::log("CXGameUIItemManager::ID_COUNTITEM_MINERAL, Create");
  tick = 1;
}

}  // namespace

void CXGameUIBattleCreateButton::OnMoveEnemy() {
  CXBox* base = GetLiveBase(m_iTypeBase);
  XBattleState& scene = *GetBattleState();
  if (!base || GetView()->IsNextView() || GetGameUIStage()->IsGameStageEnd()) return;
  if (m_iButtonKind == kMineral) GiveMineralItem(*this, scene);
  if (IsUnit() && (HasSentAll(scene) || IsTeamWaiting(*this))) return;
  Production(*this, *base).Run(false);
}
