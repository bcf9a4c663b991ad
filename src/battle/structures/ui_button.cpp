#include "battle/structures/ui_button.h"

#include "app/mouse.h"

CXUIButton::CXUIButton() = default;

CXUIButton::~CXUIButton() = default;

void CXUIButton::OnTransform() {}

void CXUIButton::OnRender2D() {}

void CXUIButton::OnCheck() {}

void CXUIButton::Initialize() {}

void CXUIButton::OnMove() {}

void CXUIButton::SetGroupBase(int /*side*/) {}

void CXUIButton::OnDrawButton() {}

void CXUIButton::OnTouch() {}

int CXUIButton::GetBattleGunCount() { return 0; }
