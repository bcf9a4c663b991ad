#pragma once

#include <filesystem>

#include "app/game_in_buy.h"
#include "app/systems.h"
#include "battle/objects/create_obj.h"
#include "battle/objects/obj_manager.h"
#include "battle/objects/render_camera.h"
#include "battle/units/player.h"
#include "data/game_params.h"
#include "data/game_singletons.h"
#include "data/play_type.h"
#include "data/state_loader.h"
#include "platform/clock.h"
#include "support/save_services.h"
#include "support/temp_folder.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/scene.h"
#include "ui/battle/stage/stage.h"

// Without a runtime, files lie in the current folder: an empty one for each test.
class EmptyWorkFolder {
 public:
  EmptyWorkFolder() : m_before(std::filesystem::current_path()) {
    std::filesystem::current_path(m_folder.path());
  }
  ~EmptyWorkFolder() { std::filesystem::current_path(m_before); }

 private:
  TempFolder m_folder;
  std::filesystem::path m_before;
};

// A battle without loader, sheets or lobby: the object world with its camera and the battle UI.
// Objects made by CXCreateObj join it; `step` runs whole frames, drawing included.
class Battlefield {
 public:
  Battlefield() {
    platform::seedRandom(1);
    systems.Create(CXSystems::kGames);
    systems.Create(CXSystems::kMouse);
    systems.Create(CXSystems::kBattleUI);
    systems.m_pXGames->Create(CXGames::kCamera);
    systems.m_pXGames->Create(CXGames::kObjManager);
    scene().m_iBattleTick = 100;
    camera().SetMainCamera(CXCreateObj::SetPlayer(583), kCameraMap);
    camera().m_pMainCamera[kCameraMap]->m_vTransform = {1000, 1500, 600};
    camera().SetCamera(camera().m_pMainCamera[kCameraMap]);
  }

  void step(int frames = 1) {
    while (frames-- > 0) {
      camera().OnTransform();
      manager().OnTransform();
      manager().OnRender2D();
      manager().OBM_MessageProc();
    }
  }

  CXObjManager& manager() { return *systems.m_pXGames->m_pXObjManager; }
  CXRenderCamera& camera() { return *systems.m_pXGames->m_pXCamera; }
  CXGameUIScene& scene() { return *GetGameUIScene(); }
  CXGameUIStage& stage() { return *GetGameUIStage(); }

  EmptyWorkFolder folder;
  SaveServices saves;
  CXGameUIParams params;
  CXGameUISingletons registry;
  CXStateLoader states;  // empty: units without a record stay as they were made
  CXGameUIPlayType playTypes;
  CXGameInBuy bridge;
  CXSystems systems;
};
