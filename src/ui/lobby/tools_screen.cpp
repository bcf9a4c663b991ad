#include "app/text_tables.h"
#include "data/layout.h"
#include "ui/battle/scene.h"
#include "ui/lobby/elements/element_catalogue.h"
#include "ui/lobby/upgrade_screen.h"

namespace {

constexpr int kTitle = 15;

XCardList ToolCards(CXGameUIScene&) {
  XCardList list;
  list.eKind = kSelectTools;
  list.vDragArea = g_vMenuArea03;
  list.iCards = ID_SHOPSELECT_TOOLS;
  list.iOnlyOnMenu = kToolsList;
  return list;
}

void LoadUnits(CXGameUIScene& scene) { scene.OnLoadShopPlayer(ID_SHOPSELECT_HEROES, 0); }

void DrawPanels(const CXGameUIScene&) {
  DrawItemPanels();
  DrawSheetFrame({ui_battle09, 8, 3, {880, 310}, 1});
  DrawUpgradeTitle(kTitle);
}

// Cards that are scrolled out lie below them.
void DrawCovers(CXGameUIScene&) { DrawItemListCovers(); }

const XUpgradeScreen kTools{
    .pOpen = &CXGameUIScene::m_iMenuTools,
    .back = kBackButton,
    .iHeaders = {kToolsHeader},
    .texts = {{"context_tools01", kTextTools}},
    .bRestoresSelect = true,
    .bBaseLevels = true,
    .bMoneyBar = true,
    .list = ToolCards,
    .load = LoadUnits,
    .drawPanels = DrawPanels,
    .drawAbove = DrawCovers,
};

}  // namespace

void CXGameUIScene::OnMoveMainMenuTools() { MoveUpgradeScreen(*this, kTools); }

void CXGameUIScene::OnDrawMainMenuTools() { DrawUpgradeScreen(*this, kTools); }
