#include "battle/units/player.h"

void CXPlayer::SetCreateSuitsID(int& /*shield*/) {}

void CXPlayer::SetCreateCostumeID() {}

void CXPlayer::CreateSuitsShield() {}

void CXPlayer::CreateSuitsLife() {}

void CXPlayer::SetPlayerDataSaved() {}
