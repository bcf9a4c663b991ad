#include <algorithm>

#include "app/system_basic.h"
#include "data/file_io.h"
#include "data/game_params.h"
#include "data/layout.h"
#include "data/messages.h"
#include "ui/battle/battle_ui.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/scene.h"
#include "ui/battle/stage/stage.h"
#include "ui/lobby/elements/element_catalogue.h"
#include "ui/lobby/selection_save.h"
#include "ui/lobby/upgrade_screen.h"
#include "ui/widgets/popup.h"

namespace {

constexpr int kTitle = 2;

int ChosenShip() {
  const int ships = kShipCards.iFirstLocked - kShipCards.iFirst;
  return std::clamp(GetSave<CXFileIOBattleShip>()->m_iShipIndex, 0, ships - 1);
}

XCardList ShipCards(CXGameUIScene&) {
  XCardList list;
  list.eKind = kSelectBattleShip;
  list.vDragArea = g_vMenuArea01;
  list.iCards = ID_SHOPSELECT_BATTLESHIP;
  list.iRows = 1;
  list.iOnlyOnMenu = kShipsList;
  return list;
}

// --- The base on the field ---

bool StandsOnField(const CXGameUIScene& scene, int ship) {
  return scene.m_pXBase[0] == nullptr || GetGameUIStage()->GetShip(0) == ship;
}

void AskToLeave() {
  GetBattleUI()->Ask(kPopUpLeaveBattle, g_strAlertRetry);
  CXFileIOOptionsExt& options = *GetSave<CXFileIOOptionsExt>();
  if (options.m_iRetryHint != 0) return;
  options.m_iRetryHint = 1;
  StoreSave<CXFileIOOptionsExt>();
  GetBattleUI()->AddNotice(GameText(kTextRefusals, 8));
}

// A running battle keeps its base until its end: only the hub and the shark's march change it.
void BringShipToField(CXGameUIScene& scene, int ship) {
  if (scene.IsOpenMenuForPause() != 0) return;
  const bool stands = StandsOnField(scene, ship) && scene.m_bBattleShipConfirm == 0;
  scene.m_bBattleShipConfirm = 0;
  if (stands) return;
  if (Params().m_iGameMode == MODE_SHARK)
    AskToLeave();
  else
    scene.ResetViewBattle();
}

void Close(CXGameUIScene& scene) {
  const int ship = ChosenShip();
  BringShipToField(scene, ship);
  RememberSelection(scene, kSelectBattleShip, kShipCards.iFirst + ship);
}

// --- Drawing ---

void DrawPanels(const CXGameUIScene&) {
  DrawSheetFrame({ui_battle09, 0, 0, {700, 295}, 1});
  DrawSheetFrame({ui_battle09, 0, 1, {150, 312}, 0.75f});
  DrawPanelLabel("SELECT", {22, 95});
  DrawPanelLabel("STATS", {913, 95});
  DrawUpgradeTitle(kTitle);
}

void DrawCovers(CXGameUIScene&) {
  DrawSheetFrame({ui_battle09, 0, 2, {149, 508}, 0.76f});
  DrawSheetFrame({ui_battle09, 0, 3, {149, 114}, 0.76f});
}

const XUpgradeScreen kBattleShips{
    .pOpen = &CXGameUIScene::m_iMenuBattleShip,
    .back = kBackButton,
    .iHeaders = {kBattleShipHeader, kShipSelectButton},
    .texts = {{"context_battleship01", kTextFortNotes}, {"context_weapons01", kTextWeapons}},
    .bBaseLevels = true,
    .bMoneyBar = true,
    .list = ShipCards,
    .close = Close,
    .drawPanels = DrawPanels,
    .drawAbove = DrawCovers,
};

}  // namespace

void CXGameUIScene::OnMoveMainMenuBattleShip() { MoveUpgradeScreen(*this, kBattleShips); }

void CXGameUIScene::OnDrawMainMenuBattleShip() { DrawUpgradeScreen(*this, kBattleShips); }
