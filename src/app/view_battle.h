#pragma once

#include "app/view_entry.h"

// View 3: the battlefield and every lobby screen, window and shop of the game.
class CXViewBattle : public CXViewEntry {
 public:
  void Initialize() override;
  void Release() override;
  void OnRunning() override;
  void OnTransform() override;
  void OnRender2D() override;
  void OnLoadParams() override;
  int OnLoadTexture() override;
  int OnLoadingTexture() override;
  int OnLoadObjects() override;

  int m_bResetSprite = 0;  // 1: the next battle view loads its sheets anew

 private:
  int OnPause();
  void SetPause();
  int OnBattleTutorial();
  int OnBattleScene();
  void SetTutorial();
};
