#include "ui/battle/joystick.h"

CXGameUIJoyStick::CXGameUIJoyStick()
    : m_pXButtonControl(std::make_unique<CXButton[]>(4)),
      m_pXButtonMenu(std::make_unique<CXButton[]>(4)),
      m_pXCommandCombo(std::make_unique<XCommandCombo[]>(2)) {}
CXGameUIJoyStick::~CXGameUIJoyStick() = default;

void CXGameUIJoyStick::OnMoveJoyStick() {}

void CXGameUIJoyStick::OnDrawJoyStick() {}

void CXGameUIJoyStick::SetEnablePlayerTouched() {}

void CXGameUIJoyStick::ResetButtons() {}

int CXGameUIJoyStick::IsControllerDirect(int /*direction*/, float /*angle*/) const { return 0; }

int CXGameUIJoyStick::IsControllerPress() const { return 0; }

int CXGameUIJoyStick::IsControlPlayer(const CXPlayer* /*unit*/) const { return 0; }

int CXGameUIJoyStick::IsExistEnemyBack(CXPlayer* /*unit*/) const { return 0; }

void CXGameUIJoyStick::OnObjectReleased(const CXObj* /*object*/) {}
