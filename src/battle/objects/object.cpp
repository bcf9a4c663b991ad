#include "battle/objects/object.h"

void CXObject::OnTransform() {}

void CXObject::SetObj() {}

void CXObject::OnCreateRegen() {}

void CXObject::CreateStart() {}

bool CXObject::IsRegenEnable() const { return false; }

void CXObject::DressEnemy(CXPlayer* /*enemy*/) {}

void CXObject::DressBox(CXBox* /*box*/) {}
