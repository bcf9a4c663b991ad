#include "battle/units/player.h"

void CXPlayer::OnSendMessage(int /*message*/, CXObj* /*sender*/) {}

void CXPlayer::OnGetMsgHit(int /*message*/, CXObj* /*attacker*/) {}

void CXPlayer::SetDamagedShoot(CXObj* /*attacker*/) {}

bool CXPlayer::GetEquipmentHP(CXObj* /*attacker*/, float /*hp*/, float /*damage*/) { return false; }

void CXPlayer::SetAttackCoolingTime(CXObj* /*attacker*/) {}

void CXPlayer::SetAttackComboUI(CXObj* /*attacker*/) {}

void CXPlayer::SetSaveLevel() {}
