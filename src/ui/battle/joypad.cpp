#include "ui/battle/joystick.h"

CXGameUIJoyPad::CXGameUIJoyPad() : m_pXButton(std::make_unique<CXButton[]>(kButtons)) {}
CXGameUIJoyPad::~CXGameUIJoyPad() = default;

void CXGameUIJoyPad::OnResetButtons() {}

int CXGameUIJoyPad::IsButtonEnviron(int /*group*/, int /*button*/, int /*phase*/) const { return 0; }
