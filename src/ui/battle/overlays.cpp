#include "ui/battle/overlays.h"

#include "app/mouse.h"

CXGameUIBattleScene::~CXGameUIBattleScene() { Release(); }

CXGameUIBattleTutorial::CXGameUIBattleTutorial() : m_pXButton(std::make_unique<CXButton>()) {}
CXGameUIBattleTutorial::~CXGameUIBattleTutorial() { Release(); }

void CXGameUIBattleScene::Release() {}

void CXGameUIBattleScene::ResetAllObjects() {}

void CXGameUIBattleScene::OnRender2D() {}

void CXGameUIBattleScene::DrawFade() {}

void CXGameUIBattleTutorial::Release() {}

void CXGameUIBattleTutorial::ResetAllObjects() {}

void CXGameUIBattleTutorial::OnRender2D() {}
