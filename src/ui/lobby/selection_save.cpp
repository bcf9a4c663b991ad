#include "ui/battle/scene.h"

void CXGameUIScene::SetMiniShopSelectSave() {
  m_iMainMenuPageSave = m_iMenuList;
  m_iMiniShopSelectSaveID = m_iMiniShopSelectID;
}

void CXGameUIScene::ResumeMiniShopSelectSave() {
  m_iMenuList = m_iMainMenuPageSave;
  m_iMiniShopSelectID = m_iMiniShopSelectSaveID;
}
