#include <algorithm>
#include <iterator>

#include "app/system_basic.h"
#include "app/system_files.h"
#include "data/file_io.h"
#include "data/game_params.h"
#include "data/game_singletons.h"
#include "data/item_ids.h"
#include "data/layout.h"
#include "ui/battle/battle_sheets.h"
#include "ui/battle/scene.h"
#include "ui/lobby/elements/draw_parts.h"
#include "ui/lobby/elements/element_catalogue.h"
#include "ui/lobby/elements/mini_shop.h"
#include "ui/lobby/upgrade_screen.h"
#include "ui/lobby/value_panel.h"
#include "ui/modes/reward_parts.h"

// The weapons of a battle ship, as a panel over the ship screen.

namespace {

int ShownShip(const CXGameUIScene& scene) {
  return std::clamp(scene.m_iLastSelectID[kSelectBattleShip], kShipCards.iFirst,
                    kShipCards.iFirstLocked - 1);
}

// The text table of what this ship's weapons do.
int UsesTable(const CXGameUIScene& scene) {
  return kTextFirstFort + ShownShip(scene) - kShipCards.iFirst;
}

// --- Steps ---

XCardList WeaponCards(CXGameUIScene&) {
  XCardList list;
  list.eKind = kSelectWeapon;
  list.vDragArea = g_vMenuArea03;
  list.iCards = ID_SHOPSELECT_WEAPONS;
  list.iOnlyOnMenu = kWeaponsList;
  return list;
}

// Once, when the panel of that part stands there for the first time
void ExplainMarch(const CXGameUIScene& scene) {
  constexpr int kHintStage = 14;
  CXFileIOOptionsExt& options = *GetSave<CXFileIOOptionsExt>();
  if (scene.m_iLastSelectID[kSelectWeapon] != kWeaponAdvance || options.m_iWeaponSlotHint != 0 ||
      Params().GetClearedStages() < kHintStage)
    return;
  Registry().m_bAlertBattleShip = Registry().m_bAlertBattleShipHint = 0;
  options.m_iWeaponSlotHint = 1;
  StoreSave<CXFileIOOptionsExt>();
  TellOfMarch(scene);
}

void LoadUses(CXGameUIScene& scene) {
  const int number = ShownShip(scene) - kShipCards.iFirst + 1;
  GetSystemFiles()->LoadFileTXT(SheetName("context_weapon", number), UsesTable(scene));
  ExplainMarch(scene);
}

void BackToShip(CXGameUIScene& scene) {
  GetSystemFiles()->ResetGameUIFileTXT(UsesTable(scene));
  const int ship = ShownShip(scene);
  scene.m_iMenuList = kShipsList;
  scene.m_iSelectID[kSelectBattleShip] = scene.m_iMiniShopSelectID = ship;
  for (CXGameUIBattleMiniShop* card : scene.m_pvShopPlayer[ID_SHOPSELECT_BATTLESHIP])
    if (card->m_iID == ship) scene.m_pMiniShopSelect = card;
}

// --- Drawing ---

struct Weapon {
  int iID;
  int iPlate, iIcon;  // frames
  int iNameTable, iNameLine;
  const char* szNumber = "";
};
constexpr Weapon kWeapons[] = {
    {207, 0, 2, kTextCaptions, 15}, {208, 5, 3, kTextCaptions, 15, "2"},
    {209, 0, 1, kTextWeapons, 5},   {210, 3, 5, kTextWeapons, 7},
    {211, 1, 6, kTextWeapons, 9},   {212, 0, 7, kTextWeapons, 10},
};

const Weapon& ShownWeapon(const CXGameUIScene& scene) {
  const auto* found = std::find_if(std::begin(kWeapons), std::end(kWeapons), [&](const auto& row) {
    return row.iID == scene.m_iLastSelectID[kSelectWeapon];
  });
  return found != std::end(kWeapons) ? *found : kWeapons[0];
}

void DrawWeapon(const CXGameUIScene& scene) {
  const Weapon& weapon = ShownWeapon(scene);
  DrawValuePanel({weapon.iPlate, weapon.iIcon, weapon.iID != kWeaponAdvance});
  const std::string name = GameText(weapon.iNameTable, weapon.iNameLine) + weapon.szNumber;
  DrawValueTitle(name, name);
  DrawValueNote(GameText(UsesTable(scene), weapon.iID - kWeapons[0].iID), 170,
                TextVAlignment::bottom);
  DrawSheetFrame({ui_battle09, 7, 1, {568, 365}, 0.85f});
}

const XUpgradeScreen kWeaponsPanel{
    .pOpen = &CXGameUIScene::m_iMenuWeapons,
    .back = kPanelBackButton,
    .iHeaders = {kWeaponsHeader},
    .bBaseLevels = true,
    .bPanel = true,
    .list = WeaponCards,
    .begin = SortWeaponCards,
    .load = LoadUses,
    .close = BackToShip,
    .drawPanels = DrawWeapon,
};

}  // namespace

void CXGameUIScene::OnMoveMainMenuWeapons() { MoveUpgradeScreen(*this, kWeaponsPanel); }

void CXGameUIScene::OnDrawMainMenuWeapons() { DrawUpgradeScreen(*this, kWeaponsPanel); }
