#include "app/application.h"

#include "app/desktop_part.h"
#include "app/engine.h"
#include "app/games_main.h"
#include "app/music.h"
#include "app/surface.h"
#include "app/view_entry.h"
#include "data/file_io.h"
#include "data/game_params.h"
#include "data/game_singletons.h"
#include "platform/log.h"
#include "ui/battle/battle_state.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/stage/stage.h"

namespace {

bool IsBattleView() { return GetView() && GetView()->GetViewID() == 3; }

// A battle that is fought, and not being decided or part of a tutorial.
bool IsBattleToPause() {
  if (!IsBattleView() || GetView()->IsNextView() || !GetGameUI()) return false;
  // A scene that hasn't shown itself yet has no buttons that would end the pause.
  if (GetBattleState()->m_iCurTick == 0) return false;
  return !IsBattleEnding() && !CXGameUISingletons::GetInstPtr()->m_iTutorial &&
         GetBattleState()->m_iBattleTick;
}

// What a battle has earned: the system may end the game in the background.
void KeepEarnings() {
  if (!IsBattleView() || !GetGameUI() || !GetBattleState()->m_iBattleTick) return;
  const int mode = Params().m_iGameMode;
  GetBattleState()->SetWaveModeSaved();
  GetGameUIStage()->BookLateMoney();
  // Marches pay while they are fought, and runs keep the items that they have used.
  if (mode == MODE_SHARK || mode == MODE_WAVE || mode == MODE_ZOMBIES) StoreSave<CXFileIOGame>();
}

}  // namespace

XApplication::XApplication() { OfferDesktopPart(); }

bool XApplication::launch() {
  const auto height = static_cast<float>(platform::frameSize().height);
  platform::log("CXSurface::m_fScale = %.2f \n", height / CXSurface::GetSize().y);
  platform::frameInterval(1.0 / 60.0);
  platform::setScene(CCGamesMain::Create());
  return true;
}

void XApplication::background() {
  if (auto* music = CXMusic::GetInstPtr()) music->PauseMusic(1);
  if (IsBattleToPause()) GetBattleState()->SetUIPause();
  KeepEarnings();
}

void XApplication::foreground() {
  auto* music = CXMusic::GetInstPtr();
  if (!music) return;
  if (IsBattleView()) {
    if (GetView()->IsNextView()) {
      music->PauseMusic(0);
      return;
    }
    const XBattleState* scene = GetBattleState();
    // Behind the pause the music stays silent, but for that of the training.
    const bool paused = scene && scene->m_iBattleTick && scene->m_bPause && !Registry().m_iTutorial;
    if (!paused) music->PauseMusic(0);
  } else {
    music->PauseMusic(0);
  }
  CXMusic::InitVolume();
}
