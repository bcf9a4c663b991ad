#include "data/layout.h"
#include "data/sheet_ids.h"
#include "ui/battle/battle_sheets.h"
#include "ui/battle/scene.h"
#include "ui/lobby/elements/element_catalogue.h"
#include "ui/lobby/wearer_screen.h"
#include "ui/widgets/popup.h"

namespace {

constexpr int kTitle = 0;

const XWearerScreen kWearer{
    .kind = kSuitKind,
    .eSelect = kSelectSuits,
    .pOpen = &CXGameUIScene::m_iMenuSuits,
    .fShift = 0,
    .fListX = 237,
    .iPictures = 20,
    .vWearerButton = {615, 169},
    .iResetPopUp = kPopUpResetSuits,
    .iResetQuestion = 15,
};

XCardList SuitCards(CXGameUIScene& scene) {
  XCardList list;
  list.eKind = kSelectSuits;
  list.vDragArea = g_vMenuArea02;
  list.iCards = ID_SHOPSELECT_SUITS;
  list.iOnlyOnMenu = kSuitsList;
  list.pScrollTo = {&scene.m_iScrollToCount, &scene.m_iScrollToNumber};
  return list;
}

void Load(CXGameUIScene& scene) {
  const std::string shots = SheetName("shoot", 9);
  scene.LoadWindowSheet(kSheetSuitSkill, shots, shots);
  LoadWearerScreen(scene, kWearer);
}

bool MoveControls(CXGameUIScene& scene) { return MoveShownUnit(scene, kWearer); }

void EndFrame(CXGameUIScene& scene) {
  scene.OnMoveResetSuits();
  scene.OnMoveEquippedSuits();
  scene.SetPlayerSuitsLV();
}

// The battle's shots have the same sheet.
void Close(CXGameUIScene& scene) {
  CloseWearerScreen(scene);
  if (scene.m_iBattleTick == 0) scene.ReleaseWindowSheet(kSheetSuitSkill);
}

void DrawPanels(const CXGameUIScene&) {
  DrawSheetFrame({ui_battle09, 0, 0, {890, 265}, 1});
  DrawSheetFrame({ui_battle09, 0, 1, {238, 312}, 0.75f});
  DrawUpgradeTitle(kTitle);
  DrawPanelLabel("SELECT", {107, 95});
  DrawPanelLabel("SUITS", {785, 405});
}

void DrawAbove(CXGameUIScene& scene) {
  DrawAboveCards(scene, kWearer);
  scene.OnDrawResetSuits();
  scene.OnDrawEquippedSuits();
}

const XUpgradeScreen kSuits{
    .pOpen = &CXGameUIScene::m_iMenuSuits,
    .back = kBackButton,
    .iHeaders = {kSuitsHeader, kSuitPanel},
    .bShowsUnits = true,
    .bBaseLevels = true,
    .bMoneyBar = true,
    .list = SuitCards,
    .load = Load,
    .controls = MoveControls,
    .endFrame = EndFrame,
    .close = Close,
    .drawPanels = DrawPanels,
    .drawAbove = DrawAbove,
};

}  // namespace

void CXGameUIScene::OnMoveMainMenuSuits() { MoveUpgradeScreen(*this, kSuits); }
void CXGameUIScene::OnDrawMainMenuSuits() { DrawUpgradeScreen(*this, kSuits); }

void CXGameUIScene::OnMoveEquippedSuits() { MoveWearerButton(*this, kWearer); }
void CXGameUIScene::OnDrawEquippedSuits() { DrawWearerButton(*this, kWearer); }
void CXGameUIScene::OnMoveResetSuits() { MoveResetButton(*this, kWearer); }
void CXGameUIScene::OnDrawResetSuits() { DrawResetButton(*this); }
