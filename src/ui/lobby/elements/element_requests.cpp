#include <algorithm>

#include "app/engine.h"
#include "app/mouse.h"
#include "app/systems.h"
#include "data/file_io.h"
#include "data/game_params.h"
#include "data/game_singletons.h"
#include "platform/log.h"
#include "ui/battle/battle_ui.h"
#include "ui/battle/scene.h"
#include "ui/battle/stage/stage.h"
#include "ui/lobby/elements/element_blocks.h"
#include "ui/lobby/elements/element_catalogue.h"
#include "ui/lobby/elements/element_step.h"
#include "ui/lobby/elements/mini_shop.h"
#include "ui/shop/shop.h"
#include "ui/widgets/sheet_button.h"

namespace {

// A request that presses once.
bool Take(int& request) {
  const bool set = request != 0;
  request = 0;
  return set;
}

// A battle button that sent the player to the factory waits for its close, which adds 1 to the
// step that the button had set.
constexpr int kFactoryDone = 3;

bool TakeFactoryReturn(XElementStep& step, int expected) {
  if (step.scene.m_iFactoryStep != expected) return false;
  step.scene.m_iFactoryStep = kFactoryDone;
  return true;
}

bool PressIf(XElementStep& step, bool pressed) {
  step.bPressed = step.bPressed || pressed;
  return true;
}

void BankCombatScore() {
  if (Params().m_iCurrentScore == 0 && GetSave<CXFileIOOptionsExt>()->m_iScoreCombat >= 0) return;
  CXGameUIStage::TakeCombatScore();
  StoreSave<CXFileIOOptionsExt>();
}

void CloseStagePanel(XElementStep& step) {
  step.element.m_bPopupOpen = 0;
  for (CXGameUIBattleMiniShop* element : step.scene.m_pvShopPlayer[ID_SHOPSELECT_HUB])
    if (element->m_iID >= kStageDownButton && element->m_iID <= 310) element->m_bShown = 0;
  platform::log("ID_SHOP_MENU_24, _BUTTON_STATE_OUTOFRANGE_");
  StoreSave<CXFileIOOptionsExt>();
  GetMouse()->Release();
}

}  // namespace

bool RequestVS(XElementStep& step) {
  if (step.scene.m_bPause != 0 || Params().m_iShowEventPack != 0) return true;
  return PressIf(step, Take(Params().m_iVSReturn));
}

bool RequestBattle(XElementStep& step) {
  CXGameUIScene& scene = step.scene;
  if (scene.m_bPause != 0) return true;
  const CXFileIOOptionsExt& options = *GetSave<CXFileIOOptionsExt>();
  if (scene.m_iBattleVSmodeTeam != 0) step.bPressed = true;
  if (Params().m_iCombatFactory != 0) step.bPressed = false;
  if (options.m_iLobbyProgress == 0 && options.m_iGameTutorialRead != 0) step.bPressed = true;
  if (scene.m_iUpgradeGuideStep == 3) {
    step.bPressed = true;
    scene.m_iUpgradeGuideStep = 4;
  }
  return PressIf(step, TakeFactoryReturn(step, 2));
}

bool RequestWave(XElementStep& step) {
  PressIf(step, Take(Registry().m_iWaveRepress));
  return PressIf(step, TakeFactoryReturn(step, 7));
}

bool RequestCombat(XElementStep& step) {
  if (Params().m_iShowEventPack != 0) return true;
  PressIf(step, Take(Params().m_iCombatReturn));
  if (Params().m_iCombatFactory != 0) {
    step.bPressed = true;
    TakeFactoryReturn(step, 5);
  }
  PressIf(step, Take(Params().m_iCombatLobby));
  if (step.scene.m_iBattleTick == 0) BankCombatScore();  // a paused battle goes on counting
  return true;
}

bool RequestColony(XElementStep& step) {
  if (Params().m_iShowEventPack != 0 || step.scene.m_iMenuHero != 0) return true;
  PressIf(step, Params().m_iCampaignPlay != 0);
  if (Take(Params().m_iCampaignEnded)) {
    Params().m_iCampaignState = 1;
    step.bPressed = true;
  }
  return PressIf(step, TakeFactoryReturn(step, 2));
}

// The back key ends the pause like its button.
bool RequestResume(XElementStep& step) {
  return PressIf(step, step.scene.m_bPause != 0 && !step.bPressed && TakeBackKey());
}

// Asked for after a lost battle. If the player tries again at once, the next hub shows it.
bool RequestEventShop(XElementStep& step) {
  if (step.scene.m_iBattleTick != 0 || Params().m_iCashMultiple == 0 ||
      !Take(Params().m_iShowEventPack))
    return true;
  GetBattleUI()->m_pGameUIShop->SetShowEventPackBasic();
  return PressIf(step, true);
}

bool RequestZombies(XElementStep& step) { return PressIf(step, TakeFactoryReturn(step, 9)); }

bool RequestShowdown(XElementStep& step) {
  PressIf(step, Params().m_iShowdownState != 0);
  return PressIf(step, Take(Params().m_iBattleEnded));
}

bool RequestShark(XElementStep& step) { return PressIf(step, TakeFactoryReturn(step, 11)); }

// The back key closes the open panel. A finger that has just come down on the button waits for its
// end, so that the key doesn't take the panel from under it.
bool RequestStagePanel(XElementStep& step) {
  if (step.scene.m_bPause != 0) return false;
  if (step.bPressed || step.element.m_bPopupOpen == 0) return true;
  const PVRTVec3& pos = step.element.m_vPos;
  if (GetMouse()->IsTouched(ID_TOUCH_BEGAN, {pos.x - 50, pos.y - 50}, {100, 100}) == 1)
    return false;
  if (!TakeBackKey()) return true;
  CloseStagePanel(step);
  return false;
}

// The player said yes to the question that this button had asked.
bool RequestPurchase(XElementStep& step) {
  if (!Take(GetBattleUI()->m_bEventPackAnswer)) return true;
  step.bConfirmed = true;
  return PressIf(step, true);
}

bool RequestCostume(XElementStep& step) {
  if (GetBattleUI()->m_iCostumeLVID[1] == 0 || step.scene.m_iMenuCostume == 0) return true;
  GetBattleUI()->ResetCostumeLVID();
  return PressIf(step, true);
}

// A tap moves by one stage; an arrow that is held longer presses in every frame.
bool RequestStageArrow(XElementStep& step) {
  constexpr int kLongestTap = 20, kLongestHold = 90;
  CXGameUIBattleMiniShop& element = step.element;
  if (element.m_pButton[0].m_iPress == 0) {
    element.m_iHoldTick = 0;
    return true;
  }
  const bool repeats = element.m_iHoldTick >= kLongestTap;
  element.m_iHoldTick = std::min(element.m_iHoldTick + 1, kLongestHold);
  return PressIf(step, repeats && element.m_bEnabled != 0);
}

bool RequestUpdate(XElementStep& step) {
  if (step.element.m_iCurTick < 10 || Registry().m_iNewVersion != 1) return true;
  Registry().m_iNewVersion = 2;
  return PressIf(step, true);
}
