#include "battle/units/player.h"

void CXPlayer::OnAttackCollide() {}

void CXPlayer::SetAttack() {}

void CXPlayer::SetCollide() {}

bool CXPlayer::IsAttackCollide(int /*index*/, CXObj* /*target*/, int /*mode*/) { return false; }

bool CXPlayer::IsOBBCollide(CXObj* /*target*/) { return false; }

void CXPlayer::SetAttackCollideBody(CXObj* /*a*/, CXObj* /*b*/, float& /*ax*/, float& /*ay*/,
                                    float& /*aw*/, float& /*ah*/, float& /*bx*/, float& /*by*/,
                                    float& /*bw*/, float& /*bh*/) {}

void CXPlayer::SetBoxCollide() {}

void CXPlayer::ResetAttack() {}
