#include "ui/battle/scene.h"

void CXGameUIScene::OnCheckGameTimeOver() {}

void CXGameUIScene::OnCheckShowdownSaved() {}

void CXGameUIScene::OnCheckWaveModeSaved() {}

void CXGameUIScene::SetControlAuto(int /*on*/) {}

void CXGameUIScene::ResetControlAuto() {}

int CXGameUIScene::IsNotDrawStatus() { return 0; }

int CXGameUIScene::GetBattleUnitTotal() { return 0; }

void CXGameUIScene::SetBegineNPCTimer() {}
