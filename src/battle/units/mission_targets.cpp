#include "battle/units/mission_targets.h"

#include <algorithm>

#include "battle/units/player.h"
#include "data/game_params.h"
#include "ui/battle/battle_state.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/stage.h"

bool IsMissionTarget(const CXPlayer& unit) {
  const auto& bosses = CXGameUIParams::GetInstPtr()->m_llBattleValues;
  return std::find(std::begin(bosses), std::end(bosses), &unit) != std::end(bosses);
}

void LeaveMissionTargets(const CXPlayer& unit) {
  constexpr int kMissionBosses = 8;
  CXGameUIParams& params = *CXGameUIParams::GetInstPtr();
  const int mode = params.m_iGameMode;
  if (params.m_iStageKind != kMissionBosses ||
      (mode != MODE_STAGE && mode != MODE_COLONY && mode != MODE_SHARK)) {
    return;
  }
  CXPlayer*(&bosses)[8] = params.m_llBattleValues;
  const auto found = std::find(std::begin(bosses), std::end(bosses), &unit);
  if (found == std::end(bosses)) return;
  *found = nullptr;
  if (std::any_of(std::begin(bosses), std::end(bosses), [](CXPlayer* boss) { return boss; }))
    return;

  CXGameUIStage* stage = GetGameUIStage();
  const XBattleState* scene = GetBattleState();
  if (stage != nullptr && scene->m_iBattleTick != 0 && !IsBattleEnding()) {
    stage->m_iStageClearTick = 1;
  }
}
