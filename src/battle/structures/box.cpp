#include "battle/structures/box.h"

CXBox::CXBox() { m_bAppear = 0; }

CXBox::~CXBox() = default;

void CXBox::OnTransform() {}

void CXBox::OnRender2D() {}

void CXBox::Initialize() {}

void CXBox::OnMove() {}

void CXBox::AddMoveDelta() {}

void CXBox::ResetMoveDelta() {}

void CXBox::SetMotion(int /*motion*/) {}

void CXBox::SetAttackBox101() {}
