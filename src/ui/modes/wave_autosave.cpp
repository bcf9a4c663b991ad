#include "data/file_io.h"
#include "data/game_params.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/scene.h"
#include "ui/battle/stage.h"

namespace {

struct SavedRun {
  int score;
  int CXFileIOOptionsExt::*mark, CXFileIOOptionsExt::*savedScore, CXFileIOOptionsExt::*gold,
      CXFileIOOptionsExt::*gems;
};

}  // namespace

// Keeps what a run against waves or zombies has earned so far: a run that ends without a result is
// paid by the next battle view.
void CXGameUIScene::SetWaveModeSaved() {
  using Save = CXFileIOOptionsExt;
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
  if (run.score == 0) return;
  CXFileIOOptionsExt& options = *GetSave<CXFileIOOptionsExt>();
  const XGameResult& result = GetGameUIStage()->m_XGameResult;
  options.*run.mark = 1;
  options.*run.savedScore = run.score;
  options.*run.gold = static_cast<int>(result.fGetGold);
  options.*run.gems = result.iGems;
  StoreSave<CXFileIOOptionsExt>();
}
