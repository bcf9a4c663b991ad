#include "app/system_basic.h"
#include "data/layout.h"
#include "data/sheet_ids.h"
#include "data/state_loader.h"
#include "render/font_manager.h"
#include "render/render2d.h"
#include "ui/battle/scene.h"
#include "ui/lobby/elements/element_catalogue.h"
#include "ui/lobby/elements/mini_shop.h"
#include "ui/lobby/wearer_screen.h"
#include "ui/widgets/popup.h"

namespace {

constexpr int kTitle = 22;

const XWearerScreen kWearer{
    .kind = kMechanicKind,
    .eSelect = kSelectMechanic,
    .pOpen = &CXGameUIScene::m_iMenuMechanic,
    .fShift = 100,
    .fListX = 149,
    .iPictures = 3,
    .vWearerButton = {490, 131},
    .iResetPopUp = kPopUpResetMechanic,
    .iResetQuestion = 17,
};

XCardList MechanicCards(CXGameUIScene&) {
  XCardList list;
  list.eKind = kSelectMechanic;
  list.vDragArea = g_vMenuArea01;
  list.iCards = ID_SHOPSELECT_MECHANIC;
  list.iRows = 1;
  list.iOnlyOnMenu = kMechanicsList;
  return list;
}

bool MoveControls(CXGameUIScene& scene) { return MoveShownUnit(scene, kWearer); }

void EndFrame(CXGameUIScene& scene) {
  scene.OnMoveResetMechanic();
  scene.OnMoveEquippedMechanic();
}

// Walkers with many attacks need the room of this heading.
bool HasHeading(const CXGameUIScene& scene) {
  constexpr int kMechanicStates = 2, kManyAttacks = 3;
  if (scene.m_pMiniShopSelect == nullptr) return true;
  const XStatePlayer* state = CXStateLoader::GetInstPtr()->GetXState(
      kMechanicStates, scene.m_pMiniShopSelect->m_iID - kMechanicKind.iFirst + 1);
  return state == nullptr || state->iAttackMax < kManyAttacks;
}

void DrawNote(int line, const PVRTVec2& pos, TextHAlignment align) {
  constexpr PVRTVec3 kLightBlue{118 / 255.0f, 199 / 255.0f, 1};
  CXRender2D::DrawString(ID_FONT_REGULAR_NO_OUTLINE, GameText(kTextWalkerHints, line), pos, 25,
                         kLightBlue, align, TextVAlignment::top);
}

void Load(CXGameUIScene& scene) { LoadWearerScreen(scene, kWearer); }

void DrawPanels(const CXGameUIScene& scene) {
  DrawSheetFrame({ui_battle09, 0, 0, {990, 265}, 1});
  DrawSheetFrame({ui_battle09, 0, 0, {430, 380}, 1});
  DrawSheetFrame({ui_battle09, 0, 1, {150, 312}, 0.75f});
  DrawUpgradeTitle(kTitle);
  DrawPanelLabel("SELECT", {22, 95});
  if (HasHeading(scene)) DrawPanelLabel("STATS", {610, 95});
  if (scene.m_iHeroTab == 0) DrawPanelLabel("MECHANIC", {885, 405});
  DrawNote(0, {22, 520}, TextHAlignment::left);
  DrawNote(1, {1114, 520}, TextHAlignment::right);
}

void DrawAbove(CXGameUIScene& scene) {
  DrawAboveCards(scene, kWearer);
  scene.OnDrawResetMechanic();
  scene.OnDrawEquippedMechanic();
}

const XUpgradeScreen kMechanics{
    .pOpen = &CXGameUIScene::m_iMenuMechanic,
    .back = kBackButton,
    .iHeaders = {kMechanicHeader, kMechanicPanel},
    .bShowsUnits = true,
    .bMoneyBar = true,
    .list = MechanicCards,
    .load = Load,
    .controls = MoveControls,
    .endFrame = EndFrame,
    .close = CloseWearerScreen,
    .drawPanels = DrawPanels,
    .drawAbove = DrawAbove,
};

}  // namespace

void CXGameUIScene::OnMoveMainMenuMechanic() { MoveUpgradeScreen(*this, kMechanics); }
void CXGameUIScene::OnDrawMainMenuMechanic() { DrawUpgradeScreen(*this, kMechanics); }

void CXGameUIScene::OnMoveEquippedMechanic() { MoveWearerButton(*this, kWearer); }
void CXGameUIScene::OnDrawEquippedMechanic() { DrawWearerButton(*this, kWearer); }
void CXGameUIScene::OnMoveResetMechanic() { MoveResetButton(*this, kWearer); }
void CXGameUIScene::OnDrawResetMechanic() { DrawResetButton(*this); }
