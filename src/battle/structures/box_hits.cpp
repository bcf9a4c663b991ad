#include "battle/structures/box.h"

void CXBox::OnSendMessage(int /*message*/, CXObj* /*sender*/) {}

void CXBox::OnGetMsgHit(int /*message*/, CXObj* /*attacker*/) {}

void CXBox::ResetTargetAP(float& /*ap*/, CXObj* /*attacker*/, XAttackDamage* /*record*/) {}

void CXBox::CreateScore(CXObj* /*killer*/, float /*x*/, float /*y*/, float /*w*/, float /*h*/) {}

void CXBox::ResetBoxParamObjects() {}
