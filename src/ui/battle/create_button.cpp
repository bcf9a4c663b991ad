#include "ui/battle/create_button.h"

#include "app/mouse.h"

CXGameUIBattleCreateButton::CXGameUIBattleCreateButton() : m_pButton(std::make_unique<CXButton>()) {}
CXGameUIBattleCreateButton::~CXGameUIBattleCreateButton() = default;

void CXGameUIBattleCreateButton::OnTransform() {}

void CXGameUIBattleCreateButton::OnRender2D() {}

void CXGameUIBattleCreateButton::OnDraw() {}

void CXGameUIBattleCreateButton::OnMove() {}

void CXGameUIBattleCreateButton::OnCheck() {}

void CXGameUIBattleCreateButton::OnCheckPlayer() {}

void CXGameUIBattleCreateButton::OnCheckEnemy() {}

int CXGameUIBattleCreateButton::IsProduceContinue(int /*n*/) const { return 0; }

void CXGameUIBattleCreateButton::SetUpgradeBaseLV(CXObj* /*base*/) {}

void CXGameUIBattleCreateButton::SetCameraControllerTutorial(CXObj* /*unit*/) {}
