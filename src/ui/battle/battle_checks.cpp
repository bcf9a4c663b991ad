#include "app/systems.h"
#include "battle/objects/obj_manager.h"
#include "ui/battle/scene.h"

void CXGameUIScene::OnCheckGameTimeOver() {}

void CXGameUIScene::OnCheckShowdownSaved() {}

void CXGameUIScene::OnCheckWaveModeSaved() {}

void CXGameUIScene::SetControlAuto(int /*on*/) {}

void CXGameUIScene::ResetControlAuto() {}

int CXGameUIScene::IsNotDrawStatus() { return 0; }

// Counts what fights; 0 while the field isn't crowded.
int CXGameUIScene::GetBattleUnitTotal() {
  constexpr int kCrowd = 140;
  const CXObjManager* manager = GetObjManager();
  if (!manager) return 0;
  m_iBattleUnitTotal = 0;
  for (int group : {6, 8, 9, 10, 11, 12}) {
    m_iBattleUnitTotal += static_cast<int>(manager->m_listType[group].size());
  }
  return m_iBattleUnitTotal > kCrowd ? m_iBattleUnitTotal : 0;
}

void CXGameUIScene::SetBegineNPCTimer() {}
