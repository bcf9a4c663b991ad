#include <algorithm>

#include "app/music.h"
#include "data/file_io.h"
#include "data/game_params.h"
#include "data/game_singletons.h"
#include "ui/battle/battle_ui.h"
#include "ui/battle/scene.h"
#include "ui/lobby/elements/element_blocks.h"
#include "ui/lobby/elements/element_catalogue.h"
#include "ui/lobby/elements/element_step.h"
#include "ui/lobby/elements/mini_shop.h"

namespace {

constexpr int kSharkStages = 11;  // cleared stages from which on shark stages can be chosen

bool IsAsleep(const XElementStep& step) {
  return step.scene.m_bPause != 0 || Options().m_iLobbyProgress == 0;
}

// What the panel chooses at the moment: a stage or a shark stage.
struct StageChoice {
  int& iChosen;
  int& iRemembered;  // 0: the newest
  int iNewest;
};

StageChoice GetChoice(const XElementStep& step) {
  if (Options().m_iStagePanelTarget == 0)
    return {Params().m_iCurrentStage, Options().m_iLastStage, step.iClearedStages};
  return {Params().m_iCurrentShark, Options().m_iLastShark, Options().m_iSharkStagesCleared};
}

// What was remembered can lie above what is open: after lost battles, or from a backup.
void RecallStage(const XElementStep& step) {
  StageChoice choice = GetChoice(step);
  if (choice.iRemembered != 0)
    choice.iChosen = std::clamp(choice.iRemembered, 0, std::max(choice.iNewest, 0));
}

void ShowPanel(CXGameUIScene& scene, int shown) {
  for (CXGameUIBattleMiniShop* element : scene.m_pvShopPlayer[ID_SHOPSELECT_HUB])
    if (element->m_iID >= kStageDownButton && element->m_iID <= 310) element->m_bShown = shown;
}

}  // namespace

bool PressStagePanel(XElementStep& step) {
  if (IsAsleep(step)) return false;
  int& open = step.element.m_bPopupOpen;
  open = open == 0 ? 1 : 0;
  CXMusic::OnPlayWave(kWaveSelect);
  if (open != 0) RecallStage(step);
  ShowPanel(step.scene, open);
  if (Options().m_iHubHintStep == 2 && step.iClearedStages >= kSharkStages)
    Options().m_iHubHintStep = 3;
  Registry().m_bAlertPlay = 0;
  if (Options().m_iStagePanelCount < 3) ++Options().m_iStagePanelCount;
  StoreSave<CXFileIOOptionsExt>();
  return false;
}

// The longer an arrow is held, the more stages it passes.
bool PressStageArrow(XElementStep& step) {
  if (step.scene.m_bPause != 0) return false;
  const int width = 1 + step.element.m_iHoldTick / 30;
  const bool up = step.element.m_iID == kStageUpButton;
  StageChoice choice = GetChoice(step);
  const int newest = std::max(choice.iNewest, 0);
  const int wanted = choice.iChosen + (up ? width : -width);
  choice.iChosen = std::clamp(wanted, 0, newest);
  choice.iRemembered = up && choice.iChosen == newest ? 0 : choice.iChosen;
  if (choice.iChosen == wanted) CXMusic::OnPlayWave(kWaveClick);
  return false;
}

bool PressPlayLevel(XElementStep& step) {
  constexpr const char* kLevels[3] = {"Easy Play", "Normal Play: Gold +20%",
                                      "Hard Play: Gold +40%"};
  if (IsAsleep(step) || Options().m_iStagePanelTarget == 1) return false;
  int& level = GetSave<CXFileIOGame>()->m_iPlayLevel;
  level = (std::clamp(level, 0, 2) + 1) % 3;
  StoreSave<CXFileIOGame>();
  StoreSave<CXFileIOGameExt>();
  CXMusic::OnPlayWave(kWaveConfirm);
  GetBattleUI()->AddToast(kLevels[level]);
  return false;
}

bool PressStageMode(XElementStep& step) {
  if (IsAsleep(step) || step.iClearedStages < kSharkStages) return false;
  int& target = Options().m_iStagePanelTarget;
  target = target == 0 ? 1 : 0;
  StoreSave<CXFileIOOptionsExt>();
  CXMusic::OnPlayWave(kWaveConfirm);
  RecallStage(step);
  return false;
}
