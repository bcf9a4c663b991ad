#pragma once

#include "app/application.h"
#include "app/engine.h"
#include "app/view_entry.h"
#include "support/hidden_game.h"

// The game as it is installed: not even its privacy notice is ticked.
class InstalledGame : public HiddenGame {
 public:
  explicit InstalledGame(const platform::Settings& settings) : HiddenGame(settings) {
    runtime.launch(app);
    WaitForView();
  }

  // False when the battle view, which holds the hub too, never shows itself.
  bool WaitForView() {
    for (int i = 0; i < 3000 && !IsRunning() && !platform::ended(); ++i) runtime.step();
    return IsRunning();
  }

  static bool IsRunning() {
    const CXViewEntry* view = GetView();
    return view != nullptr && view->GetViewID() == 3 && view->GetState() == CXViewEntry::kRunning &&
           view->IsNextView() == 0;
  }

 private:
  XApplication app;
};
