#include "data/extra_teams.h"

#include "data/game_params.h"

bool MayHaveExtraTeams(int stageKind) {
  switch (stageKind) {
    case 1:
    case 2:
    case MISSION_TIME:
    case MISSION_BOSSES:
    case MISSION_MARCH: return true;
    default: return false;
  }
}

int GetExtraTeams() {
  const CXGameUIParams& params = *CXGameUIParams::GetInstPtr();
  const int kind = params.m_iStageKind;
  if (params.m_iGameMode == MODE_STAGE) {
    if (kind == 1 || kind == 2) return kind;
    const int teams = params.m_iStageValue;
    return MayHaveExtraTeams(kind) && (teams == 1 || teams == 2) ? teams : 0;
  }
  if (params.m_iGameMode != MODE_SHARK || (kind != MISSION_TIME && kind != MISSION_OTHER_BASE))
    return 0;
  const int bases = params.m_iMissionParams[2];
  return bases == 2 || bases == 3 ? bases - 1 : 0;
}
