#include "battle/units/player_equipment.h"

void CXPlayerEquipment::OnTransform() {}

void CXPlayerEquipment::OnRender2D() {}

void CXPlayerEquipment::OnAnimation() {}

void CXPlayerEquipment::OnCheckRelease() {}

void CXPlayerEquipment::Initialize() {}

void CXPlayerEquipment::OnMove() {}

void CXPlayerEquipment::OnAttackCollide() {}

bool CXPlayerEquipment::IsAnimationAttack(int /*motion*/) { return false; }

void CXPlayerEquipment::OnArmsPlayer() {}

void CXPlayerEquipment::OnCheckAnimation() {}

void CXPlayerEquipment::SetAttackAP() {}

void CXPlayerEquipment::SetAttackBirds() {}
