#include "battle/units/mission_targets.h"

#include <algorithm>

#include "battle/units/player.h"
#include "data/game_params.h"
#include "ui/battle/battle_state.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/stage/stage.h"

bool IsMissionTarget(const CXPlayer& unit) {
  const auto& bosses = Params().m_llBattleValues;
  return Params().HasMission(MISSION_BOSSES) &&
         std::find(std::begin(bosses), std::end(bosses), &unit) != std::end(bosses);
}

void LeaveMissionTargets(const CXPlayer& unit) {
  if (!IsMissionTarget(unit)) return;
  auto& bosses = Params().m_llBattleValues;
  std::replace(std::begin(bosses), std::end(bosses), const_cast<CXPlayer*>(&unit),
               static_cast<CXPlayer*>(nullptr));
  if (std::any_of(std::begin(bosses), std::end(bosses), [](CXPlayer* boss) { return boss; }))
    return;

  CXGameUIStage* stage = GetGameUIStage();
  const XBattleState* scene = GetBattleState();
  if (stage != nullptr && scene->m_iBattleTick != 0 && !IsBattleEnding()) {
    stage->m_iStageClearTick = 1;
  }
}
