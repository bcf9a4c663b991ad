#include "ui/battle/next_battle.h"

#include "data/file_io.h"
#include "data/game_params.h"
#include "data/game_singletons.h"
#include "platform/files.h"

namespace {

// New players steer and produce themselves.
void SetFirstRun() {
  const auto& slot = GetFileIO()->Get<CXFileIOGame>();
  std::string bytes;
  if (platform::readFile(platform::savePath(slot.m_strFileName), bytes) ==
      platform::ReadResult::missing)
    GetSave<CXFileIOGame>()->iAutoControl = 0;
}

}  // namespace

void ArmNextBattle() {
  CXGameUIParams& params = *CXGameUIParams::GetInstPtr();
  if (params.m_iBattleReady != 0) return;
  SetFirstRun();
  params.m_iBattleReady = 1;
  params.m_iGameMode = MODE_STAGE;
  params.m_iResetGameMode = 0;
  params.m_iBattleTeamMode = 0;
  params.m_iStageKind = 0;
  params.m_iMissionStage = 0;
  CXGameUISingletons& registry = *CXGameUISingletons::GetInstPtr();
  registry.m_iBattleReserved = 1;  // no tutorial on stage 1
  registry.m_iTutorial = 0;
}
