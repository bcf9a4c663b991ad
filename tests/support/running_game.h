#pragma once

#include "app/application.h"
#include "app/engine.h"
#include "app/view_entry.h"
#include "support/hidden_game.h"

// The whole game, launched and driven frame by frame.
class RunningGame : public HiddenGame {
 public:
  explicit RunningGame(platform::Settings settings = {}) : HiddenGame(std::move(settings)) {
    runtime.launch(app);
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

  XApplication app;
};
