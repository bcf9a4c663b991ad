#include <algorithm>
#include <iterator>

#include "app/mouse.h"
#include "app/music.h"
#include "app/systems.h"
#include "data/file_io.h"
#include "data/game_params.h"
#include "data/game_singletons.h"
#include "ui/battle/scene.h"
#include "ui/lobby/elements/deck_rows.h"
#include "ui/lobby/elements/element_blocks.h"
#include "ui/lobby/elements/element_catalogue.h"
#include "ui/lobby/elements/element_step.h"
#include "ui/lobby/elements/mini_shop.h"
#include "ui/lobby/selection_save.h"

namespace {

int& Progress() { return GetSave<CXFileIOOptionsExt>()->m_iLobbyProgress; }

void EnterSuits(XElementStep& step) {
  step.scene.m_iMenuPowerUp = 0;
  Registry().m_bAlertSuits = 0;
}

// A player who comes here by himself isn't sent to the factory any more.
void EnterFactory(XElementStep& step) {
  if (Params().m_iGameMode == MODE_STAGE && step.scene.m_iFactoryStep == 0 &&
      step.iClearedStages >= 3 && step.iClearedStages <= 5)
    step.scene.m_iFactoryStep = 3;
  step.scene.SetMiniShopSelectSave();
}

// The first visit begins with the first hero.
void BeginHeroesGuide(XElementStep& step) {
  CXGameUIScene& scene = step.scene;
  if (Params().m_iGameMode != MODE_STAGE || scene.m_iUpgradeGuideStep != 0) return;
  if (step.iClearedStages < 3) {
    scene.m_iUpgradeGuideStep = 4;
  } else if (!step.bPause && GetSave<CXFileIOOptionsExt>()->m_iCostumeIntro == 0) {
    RememberSelection(scene, kSelectHero, kHeroCards.iFirst);
    ScrollToCard(scene, kHeroes, kHeroCards.iFirst);
  }
}

void EnterHeroes(XElementStep& step) {
  BeginHeroesGuide(step);
  step.scene.m_iHeroLabelBlink = 0;
  Registry().m_bAlertHeroes = 0;
}

void EnterBattleShips(XElementStep&) { Registry().m_bAlertBattleShip = 0; }

void EnterMechanics(XElementStep& step) {
  step.scene.m_iMenuPowerUp = 0;
  if (Progress() != 3) return;
  Progress() = 4;
  StoreSave<CXFileIOOptionsExt>();
}

struct ScreenButton {
  int iID;
  int CXGameUIScene::*pOpen;
  int iMenuList;
  SelectKind eKind;
  bool bNeedsUnlock;  // by a stage, or by what the player owns
  bool bNotOverFactory;
  bool bLoadsUnits;  // shows units, whose sheets are loaded in the next frames
  void (*enter)(XElementStep& step);
};
const ScreenButton kScreens[] = {
    {kSuitsButton, &CXGameUIScene::m_iMenuSuits, kSuitsList, kSelectSuits, true, false, true,
     EnterSuits},
    {kFactoryButton, &CXGameUIScene::m_iMenuFactory, kFactoryList, kSelectFactory, true, false,
     false, EnterFactory},
    {kToolsButton, &CXGameUIScene::m_iMenuTools, kToolsList, kSelectTools, false, true, false,
     nullptr},
    {kHeroesButton, &CXGameUIScene::m_iMenuHero, kKeepMenuList, kSelectHero, false, false, true,
     EnterHeroes},
    {kBattleShipButton, &CXGameUIScene::m_iMenuBattleShip, kShipsList, kSelectBattleShip, false,
     true, false, EnterBattleShips},
    {kMechanicButton, &CXGameUIScene::m_iMenuMechanic, kMechanicsList, kSelectMechanic, true, false,
     true, EnterMechanics},
};

bool IsClosed(const ScreenButton& screen, const XElementStep& step) {
  return (Params().m_iGameMode == MODE_STAGE && Progress() == 0) ||
         (screen.bNeedsUnlock && step.scene.IsMainMenuUnlocked(screen.iID) == 0) ||
         (screen.bNotOverFactory && step.scene.m_iMenuFactory != 0);
}

void SelectCard(const ScreenButton& screen, CXGameUIScene& scene) {
  if (screen.eKind != kSelectHero)
    scene.m_iMiniShopSelectID = scene.m_iLastSelectID[screen.eKind];
  else if (scene.m_iHeroTab >= 0 && scene.m_iHeroTab <= 3)
    scene.m_iMiniShopSelectID = scene.m_iSelectID[scene.m_iHeroTab];
}

// While a battle is there, its units are loaded already.
bool IsOverBattle(const XElementStep& step) {
  const int mode = Params().m_iGameMode;
  return step.scene.m_bPause != 0 || (mode == MODE_STAGE && step.bPause) ||
         (mode == MODE_SHARK && (step.bPause || step.scene.m_iBattleTick != 0));
}

}  // namespace

bool PressScreenButton(XElementStep& step) {
  const auto* screen =
      std::find_if(std::begin(kScreens), std::end(kScreens),
                   [&](const ScreenButton& row) { return row.iID == step.element.m_iID; });
  if (screen == std::end(kScreens) || IsClosed(*screen, step)) return false;
  CXGameUIScene& scene = step.scene;
  scene.*(screen->pOpen) = 1;
  if (screen->enter != nullptr) screen->enter(step);
  if (screen->iMenuList != kKeepMenuList) scene.m_iMenuList = screen->iMenuList;
  SelectCard(*screen, scene);
  GetMouse()->Release();
  CXMusic::OnPlayWave(kWaveClick);
  if (screen->bLoadsUnits && !IsOverBattle(step)) scene.m_iPreviewReload = 1;
  return false;
}
