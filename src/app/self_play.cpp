#include "app/self_play.h"

#include <algorithm>

#include "battle/units/player.h"
#include "data/file_io.h"
#include "data/game_params.h"
#include "platform/runtime.h"
#include "ui/battle/battle_ui.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/popup.h"
#include "ui/battle/scene.h"
#include "ui/battle/stage.h"

namespace {

constexpr int kLoadingFrames = 6000;

float BaseShare(int side) {
  CXObj* object = GetGameUIScene()->m_pXBase[side];
  const CXPlayer* base = object != nullptr ? object->AsPlayer() : nullptr;
  return base != nullptr && base->m_fFullHP > 0 ? base->m_fHP / base->m_fFullHP : 0;
}

// Nobody is there to answer: what waits for a tap gets it soon.
void AnswerPopUps() {
  constexpr int kSoon = 570;  // of the 600 ticks after which a popup answers itself
  for (const auto& popup : GetBattleUI()->m_vecPopUp)
    popup->m_iAutoTick = std::max(popup->m_iAutoTick, kSoon);
}

// The first frames of a view read the saves anew: what was switched on before would be lost.
bool WaitForBattle(platform::Runtime& runtime) {
  for (int frame = 0; frame < kLoadingFrames; ++frame) {
    const CXGameUIScene* scene = GetGameUIScene();
    if (scene != nullptr && scene->m_iBattleTick > 1) return true;
    if (!runtime.step()) return false;
  }
  return false;
}

}  // namespace

XBattleReport PlayBattle(platform::Runtime& runtime, int limit,
                         const std::function<void(int tick)>& eachTick) {
  XBattleReport report;
  if (!WaitForBattle(runtime)) return report;
  report.iStage = CXGameUIParams::GetInstPtr()->GetCurrentStage();
  for (int frame = 0; frame < limit && report.eEnd == XBattleReport::kUndecided; ++frame) {
    GetSave<CXFileIOGame>()->iAutoControl = 1;
    if (!runtime.step()) break;
    CXGameUIStage& stage = *GetGameUIStage();
    stage.m_bReviewAsked = 1;
    AnswerPopUps();
    report.iTicks = GetGameUIScene()->m_iBattleTick;
    if (stage.m_iStageClearTick != 0) report.eEnd = XBattleReport::kWon;
    if (stage.m_iGameOverTick != 0) report.eEnd = XBattleReport::kLost;
    report.fBase = BaseShare(0);
    report.fEnemyBase = BaseShare(1);
    if (eachTick) eachTick(report.iTicks);
  }
  return report;
}
