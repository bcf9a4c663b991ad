#include "battle/units/player.h"

void CXPlayer::OnMovePlayer() {}

void CXPlayer::OnMoveBase() {}

bool CXPlayer::OnMoveTeam() { return false; }

void CXPlayer::OnMoveSceneScriptPlayer() {}

void CXPlayer::OnMoveSceneScriptEnemy() {}
