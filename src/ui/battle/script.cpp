#include "ui/battle/script.h"

#include "app/mouse.h"

CXGameUIScript::CXGameUIScript() : m_pButton(std::make_unique<CXButton[]>(2)) {
  m_XEnemyRegenState.bEnemyStop = 1;  // both sides hold until the battle controller lets them go
}
CXGameUIScript::~CXGameUIScript() = default;

void CXGameUIScript::OnTransform() {}

void CXGameUIScript::OnRender2D() {}

void CXGameUIScript::Initialize() {}

void CXGameUIScript::OnMove() {}

void CXGameUIScript::OnCheck() {}

void CXGameUIScript::OnDraw() {}

void CXGameUIScript::SetMoveStopPlayers(int /*stop*/) {}

void CXGameUIScript::OnCreateBossHP() {}

void CXGameUIScript::SetScenePlayer() {}

void CXGameUIScript::ResetScenePlayer() {}

void CXGameUIScript::OnMoveSceneScript() {}

void CXGameUIScript::OnMoveBossScript() {}

void CXGameUIScript::OnDrawBossScript() {}

void CXGameUIScript::OnDrawGameSignScript() {}
