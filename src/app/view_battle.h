#pragma once

#include "app/view_entry.h"

// View 3: the battlefield and every lobby screen, window and shop of the game.
//
// Its frame, step by step, and where each is taken:
//   in a pause: popups, the shop, windows, else the hub    ui/battle/scene_windows.cpp
//   else the camera and whatever lives on the field        battle/objects/obj_manager.cpp
//     popups, which may keep the rest; the shop or the UI  ui/battle/battle_ui.cpp
//     of the UI: stage panel, bosses' words, the scene     ui/battle/game_ui.cpp
//     the scene without a battle: as in a pause            ui/battle/scene_windows.cpp
//     the scene in a battle: production, power-ups, HUD    ui/battle/scene_controller.cpp
//   drawing in the same order; released objects go         app/view_battle.cpp
//   the fade, and the next view                            app/view_entry.cpp
// Overlays with a camera of their own (ui/battle/overlays.cpp) would have a frame too, SetTutorial;
// nothing opens one.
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
