#include "ui/lobby/selection_save.h"

#include "data/game_singletons.h"
#include "ui/battle/scene.h"

void RememberSelection(CXGameUIScene& scene, int kind, int card) {
  scene.m_iSelectID[kind] = scene.m_iLastSelectID[kind] = Registry().m_XGameMiniShopPos[kind].iID =
      card;
}

void CXGameUIScene::SetMiniShopSelectSave() {
  m_iMainMenuPageSave = m_iMenuList;
  m_iMiniShopSelectSaveID = m_iMiniShopSelectID;
}

void CXGameUIScene::ResumeMiniShopSelectSave() {
  m_iMenuList = m_iMainMenuPageSave;
  m_iMiniShopSelectID = m_iMiniShopSelectSaveID;
}
