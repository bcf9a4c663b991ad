#include "app/engine.h"
#include "data/file_io.h"
#include "data/game_params.h"
#include "net/network.h"
#include "net/requests.h"
#include "platform/log.h"
#include "ui/battle/battle_state.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/stage/stage.h"

namespace {

struct SavedRun {
  int score;
  int CXFileIOOptionsExt::*mark, CXFileIOOptionsExt::*savedScore, CXFileIOOptionsExt::*gold,
      CXFileIOOptionsExt::*gems;
};

}  // namespace

// Keeps what a run against waves or zombies has earned so far: a run that ends without a result is
// paid by the next battle view. The result pays by itself.
void XBattleState::SetWaveModeSaved() {
  using Save = CXFileIOOptionsExt;
  const CXGameUIStage& stage = *GetGameUIStage();
  if (stage.m_bResultShown != 0) return;
  const CXGameUIParams& params = Params();
  SavedRun run;
  if (params.m_iGameMode == MODE_WAVE)
    run = {params.m_iDamagedWave, &Save::m_iWaveSaved, &Save::m_iWaveSavedScore,
           &Save::m_iWaveSavedGold, &Save::m_iWaveSavedGems};
  else if (params.m_iGameMode == MODE_ZOMBIES)
    run = {params.m_iDamagedZombies, &Save::m_iZombiesSaved, &Save::m_iZombiesSavedScore,
           &Save::m_iZombiesSavedGold, &Save::m_iZombiesSavedGems};
  else
    return;
  const XGameResult& result = stage.m_XGameResult;
  if (run.score == 0 && result.fGetGold < 1 && result.iGems == 0) return;
  CXFileIOOptionsExt& options = *GetSave<CXFileIOOptionsExt>();
  options.*run.mark = 1;
  options.*run.savedScore = run.score;
  options.*run.gold = static_cast<int>(result.fGetGold);
  options.*run.gems = result.iGems;
  StoreSave<CXFileIOOptionsExt>();
}

void XBattleState::OnCheckWaveModeSaved() {
  constexpr int kSavePeriod = 36000;
  constexpr int kNoticeTicks = 90;
  const int mode = Params().m_iGameMode;
  if ((mode != MODE_WAVE && mode != MODE_ZOMBIES) || !m_iBattleTick ||
      GetGameUIStage()->IsGameStageEnd())
    return;
  if (mode == MODE_ZOMBIES && Params().m_iZombiesModeType) OnCheckBattleGAS(2);
  if (m_iBattleTick % kSavePeriod == 0) {
    m_iAutoSavedTick = 1;
    SetWaveModeSaved();
  }
  if (m_iAutoSavedTick && ++m_iAutoSavedTick > kNoticeTicks) m_iAutoSavedTick = 0;
}

// The database has told what the opponent of a showdown has at stake.
void XBattleState::OnCheckShowdownSaved() {
  constexpr int kGems = 14;
  CCNetwork* network = GetNetwork();
  if (Params().m_iGameMode != MODE_SHOWDOWN || m_iBattleTick == 0 || network == nullptr) return;
  XGameNetworkValue& slot = network->m_XNetworkValue[kDBGetUserInfo04];
  if (slot.m_iSelect != kGems) return;
  if (slot.m_iDone != 0)
    platform::log("showdown, gold %d, gems %d", Params().m_iBattleShowdownEnemygold,
                  Params().m_iBattleShowdownEnemygems);
  slot.m_iDone = slot.m_iSelect = 0;
}
