#include "ui/battle/scene.h"

// The screen has no content yet: it closes at once. Who came by the guide goes on to the battle.
void CXGameUIScene::OnMoveMainMenuHero() {
  if (m_iMenuHero == 0) return;
  m_iMenuHero = 0;
  if (m_iUpgradeGuideStep != 1 && m_iUpgradeGuideStep != 2) return;
  m_iUpgradeGuideStep = 3;
  if (m_bUITutorialShort != 0 && m_bPause != 0) ResetUIPause();
}
