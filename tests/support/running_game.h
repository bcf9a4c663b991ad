#pragma once

#include "app/application.h"
#include "app/engine.h"
#include "app/view_entry.h"
#include "data/file_io.h"
#include "data/game_params.h"
#include "data/game_singletons.h"
#include "support/hidden_game.h"

// For tests that don't look at pictures: sheets that nobody draws load in an instant.
inline platform::Settings NoPicture() {
  platform::Settings settings;
  settings.width = 0;
  return settings;
}

// For those that do, or that have the drawing code run.
inline platform::Settings SmallPicture() {
  platform::Settings settings;
  settings.width = 71;
  settings.height = 40;
  return settings;
}

// The whole game, launched and driven frame by frame. It opens in the hub.
class RunningGame : public HiddenGame {
 public:
  explicit RunningGame(platform::Settings settings = NoPicture()) : HiddenGame(std::move(settings)) {
    runtime.launch(app);
    // Otherwise nothing reacts before the privacy notice is ticked.
    GetSave<CXFileIOOptionsExt>()->m_iPersonalityAgreed = 1;
    StoreSave<CXFileIOOptionsExt>();
  }

  // Runs frames until the view with this id shows itself; false when it never does.
  bool loadView(int id = 3) {
    for (int frame = 0; frame < 3000 && runtime.step(); ++frame) {
      const CXViewEntry* view = GetView();
      if (view->GetViewID() == id && view->GetState() == CXViewEntry::kRunning &&
          !view->IsNextView())
        return true;
    }
    return false;
  }

  // Leaves whatever runs for a battle on this stage (from 0), without its training. The player
  // steers and produces himself.
  bool startStage(int stage = 0) {
    CXGameUIParams& params = Params();
    params.m_iBattleReady = 1;
    params.m_iResetGameMode = 0;
    params.m_iGameMode = MODE_STAGE;
    params.m_iBattleTeamMode = 0;
    params.m_iCurrentStage = stage;
    Registry().m_iTutorial = 0;
    Registry().m_iBattleReserved = 1;
    CXEngine::GetInstPtr()->CreateView(3);
    GetSave<CXFileIOGame>()->iAutoControl = 0;
    StoreSave<CXFileIOGame>();
    return loadView();
  }

  XApplication app;
};
