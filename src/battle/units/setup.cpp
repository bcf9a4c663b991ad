#include "battle/units/player.h"

void CXPlayer::Initialize() {}

void CXPlayer::SetArmor() {}

void CXPlayer::SetParam(XStatePlayer* /*record*/) {}

void CXPlayer::SetXPartsInitial() {}

void CXPlayer::SetEnemyParts() {}

void CXPlayer::SetBmpPartsID() {}

void CXPlayer::SetAILevel() {}

void CXPlayer::SetAIScale() {}

void CXPlayer::SetEnemyBeginPosition() {}

void CXPlayer::SetAttackCoolTime(int /*kind*/) {}

void CXPlayer::CreateAttackAction() {}
