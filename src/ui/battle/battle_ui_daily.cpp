#include "ui/battle/battle_ui.h"

void CXRenderBattleUI::SetGameModeSeasonStage() {}

void CXRenderBattleUI::SetGameModeSeasonWave() {}

void CXRenderBattleUI::SetDailyGrants() {}

void CXRenderBattleUI::SetSavedModeResults() {}
