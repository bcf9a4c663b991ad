#include "battle/units/player.h"

void CXPlayer::OnMove() {}

void CXPlayer::OnMoveJump() {}

void CXPlayer::AddMoveDelta() {}

void CXPlayer::OnMoveHeight() {}

void CXPlayer::OnMoveReduce() {}

void CXPlayer::ResetSpeedReduce() {}

void CXPlayer::OnMoveState() {}

void CXPlayer::OnMoveSceneScript() {}

void CXPlayer::SetMoveDeltaMax() {}

void CXPlayer::OnMoveCheck() {}

void CXPlayer::SetEllapseRotate(int /*rotate*/, CXObj* /*tile*/) {}

void CXPlayer::SetAttackObjectEnchant(float& /*value*/, int /*ability*/) {}

bool CXPlayer::IsEllapsedTile() { return false; }

int CXPlayer::GetOpponentGroup() const { return 0; }
