#include <algorithm>
#include <cstdio>

#include "app/system_basic.h"
#include "app/system_files.h"
#include "battle/objects/create_obj.h"
#include "battle/random.h"
#include "battle/structures/box.h"
#include "battle/units/children.h"
#include "data/extra_teams.h"
#include "data/file_io.h"
#include "data/game_params.h"
#include "data/game_singletons.h"
#include "data/item_ids.h"
#include "data/play_type.h"
#include "data/unit_families.h"
#include "platform/log.h"
#include "render/texture_loader.h"
#include "ui/battle/battle_sheets.h"
#include "ui/battle/battle_ui.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/items/item.h"
#include "ui/battle/production/create_button.h"
#include "ui/battle/scene.h"
#include "ui/lobby/elements/mini_shop.h"
#include "ui/modes/daily_bonus.h"
#include "ui/shop/shop.h"
#include "ui/widgets/popup.h"

namespace {

// Heroes whose weapon has a sheet of its own.
constexpr int kWeaponHeroes[] = {43, 45, 46, 48, 49, 50, 53};

// What a mission of items drops at the player's base, by kind of power-up from 1 on.
struct DroppedItem {
  int object;
  float scale;
  int kind;          // 0: as made
  float value;       // 0: as made
  float enemyValue;  // of the same item in the enemy's hands
};
constexpr DroppedItem kDroppedItems[8] = {
    {623, 1.2f, 0, 50, 50}, {625, 1.2f, 0, 100, 100}, {622, 1.3f, 3, 0, 100},
    {627, 1.3f, 4, 0, 100}, {626, 1.35f, 5, 0, 100},  {630, 1.2f, 0, 50, 50},
    {624, 1.4f, 7, 0, 50},  {629, 1.4f, 8, 0, 100},
};

void DropAtBase(const CXObj& base, const DroppedItem& row) {
  CXBox* item = CXCreateObj::SetBox(row.object);
  if (item == nullptr) return;
  const int width = static_cast<int>(base.m_vCollide.x),
            height = static_cast<int>(base.m_vCollide.y);
  item->m_vTransform = base.m_vTransform;
  item->m_vTransform.x += static_cast<float>(RandomBelow(width) - width / 2);
  item->m_vTransform.y -= static_cast<float>(height / 2);
  item->m_vTransform.z -= 0.05f;
  Hop(*item);
  item->SetMotion(0);
  item->m_XRenderDESC.m_iFlip = RandomBelow(2);
  item->m_vScale = PVRTVec3(row.scale);
  if (row.kind != 0) item->m_iBoxType = row.kind;
  if (row.value != 0) item->m_fHP = row.value;
}

int TeamSides() { return std::max(Params().m_iBattleTeamMode * 2, 1); }

// The sheets of the main enemy team, shared with the last extra one. The copies hold the textures
// too, so the order in which the teams are freed doesn't matter.
void ShareEnemySheets(int side) {
  CXGameUIPlayType& playType = *CXGameUIPlayType::GetInstPtr();
  for (const auto& sheet : playType.m_vecBattlePlayer[1]) {
    if (sheet->pName.empty()) continue;
    _MyBitmap* bitmap = sheet->pBitmap != nullptr ? new _MyBitmap(*sheet->pBitmap) : nullptr;
    VXSPRITE* copy = playType.m_vecBattlePlayer[side].Add(sheet->iIndex, bitmap);
    copy->pVxAni = sheet->pVxAni;
    copy->nSprCount = sheet->nSprCount;
    copy->iScale = sheet->iScale;
    copy->pName = sheet->pName;
    copy->bLoaded = sheet->bLoaded;
  }
}

}  // namespace

void CXGameUIScene::OnLoadBattlePlayer() {
  const CXGameUIParams& params = Params();
  CXGameUIPlayType& playType = *CXGameUIPlayType::GetInstPtr();
  const auto load = [&](int side, const XGameVSPlayer& unit) {
    if (unit.iLV != 0) playType.CreateBattlePlayer(side, unit.iObjectID, 0);
  };
  const int sides = TeamSides();
  for (int side = 0; side < sides; ++side)
    for (int slot = 0; slot < kHeroCount; ++slot) load(side, params.m_XGameVSPlayer[side][slot]);
  for (int side = 0; side < sides; ++side) {
    for (const XGameVSPlayer& unit : params.m_XGameNewDeck01[side]) load(side, unit);
    for (const XGameVSPlayer& unit : params.m_XGameNewDeck02[side]) {
      if (unit.iLV != 0)
        platform::log("2. XParams->m_XGameNewDeck02, %d, %d", unit.iLV, unit.iObjectID);
      load(side, unit);
    }
  }
  const int family = GetSave<CXFileIOOptionsExt>()->m_iBattleFamily;
  LoadDeckSlots(ID_SHOPSELECT_DECK_HEROES + family);
  LoadDeckSlots(ID_SHOPSELECT_DECK_NEW01);
  LoadDeckSlots(ID_SHOPSELECT_DECK_NEW02);
}

void CXGameUIScene::LoadDeckSlots(int list) {
  for (const CXGameUIBattleMiniShop* slot : m_pvShopPlayer[list]) {
    const int unit = slot->m_bSlotInUse != 0 ? UnitOfDeckCode(slot->m_iSlotUnit) : 0;
    if (unit != 0) CXGameUIPlayType::GetInstPtr()->CreateBattlePlayer(0, unit, 0);
  }
}

void CXGameUIScene::OnLoadBattleEnemies() {
  const int teams = GetExtraTeams();
  if (teams == 0) return;
  ShareEnemySheets(teams == 1 ? 3 : 5);
  for (int team = 0; team < teams; ++team) AddExtraTeam(2 * team + 3);
  ResetBattleCreateButtons();
}

void CXGameUIScene::OnLoadWeapons() {
  for (const XSheetList& list : CXGameUIPlayType::GetInstPtr()->m_vecBattlePlayer)
    for (const auto& sheet : list) {
      const auto hero =
          std::find(std::begin(kWeaponHeroes), std::end(kWeaponHeroes), sheet->iIndex);
      if (hero == std::end(kWeaponHeroes)) continue;
      const std::string name = SheetName("fx_particle", *hero);
      LoadWindowSheet(kSheetWeapon + static_cast<int>(hero - std::begin(kWeaponHeroes)), name,
                      name);
    }
}

VXSPRITE* XBattleState::GetWeaponSheet(int hero) const {
  const auto* place = std::find(std::begin(kWeaponHeroes), std::end(kWeaponHeroes), hero);
  if (place == std::end(kWeaponHeroes)) return nullptr;
  return m_pXWindowSprite[kSheetWeapon + (place - std::begin(kWeaponHeroes))];
}

void CXGameUIScene::OnSetFactoryLV() {
  constexpr int kUnused = 234;
  CXFileIOGame& game = *GetSave<CXFileIOGame>();
  const bool off = GetSave<CXFileIOOptionsExt>()->m_iFactoryOff != 0;
  for (CXGameUIBattleMiniShop* element : m_pvShopPlayer[ID_SHOPSELECT_FACTORY]) {
    const int id = element->m_iID;
    if (id < kFirstFactoryItem || id > kLastFactoryItem) continue;
    XGameItemStock& stock = game.m_XFactoryItemIO[id - kFirstFactoryItem];
    if (id == kFactoryFreeGold || id == kUnused) {
      element->m_iItemCount = stock.bOwned;
      continue;
    }
    if (element->m_bEnabled == 0) continue;
    if (stock.iCount < 0) {  // no item can be owned less than not at all
      stock = {};
      StoreSave<CXFileIOGame>();
      StoreSave<CXFileIOGameExt>();
    }
    element->m_iItemCount = stock.iCount;
    // A battle keeps the items that it began with.
    if (m_iBattleTick <= 1)
      Params().m_XBattleFactoryItem[0][id - kFirstFactoryItem].iLV = off ? 0 : stock.iCount;
  }
}

void CXGameUIScene::UseFactoryMineralBooster() {
  constexpr int kBoosterSteps = 4, kPlainDeck = 8;
  const CXGameUIParams& params = Params();
  if (CXGameUISingletons::GetInstPtr()->m_iTutorial == 0) {
    for (const Buttons* team : {&m_vecPlayerButtons, &m_vecEnemyButtons})
      for (const auto& button : *team) {
        const bool mineral = button->m_iButtonKind == CXGameUIBattleCreateButton::kMineral;
        if (!mineral || button->m_iPressCount != 0 || button->m_iUpgradeSteps != 0) continue;
        if (params.m_XBattleFactoryItem[button->m_iTypeBase][kFactoryMinerals - kFirstFactoryItem]
                .iLV == 0)
          continue;
        const int levels = button->m_iUnitsPerPress;
        button->m_iUpgradeSteps =
            std::max(levels != 0 ? std::min(kBoosterSteps, levels) : kBoosterSteps, 1);
      }
  }
  // A longer deck may field more units.
  const ButtonLinks* decks[2] = {&m_vecPlayerUnits, &m_vecEnemyUnits};
  for (int side = 0; side < 2; ++side) {
    const auto count = std::count_if(
        decks[side]->begin(), decks[side]->end(), [](const CXGameUIBattleCreateButton* button) {
          return button->m_bProduceEnabled != 0 && button->m_iTypeBase <= 1;
        });
    const int more = static_cast<int>(count) - kPlainDeck;
    if (more > 0) m_XBattleGAS[side].iUnitTotal += std::min(more, kPlainDeck);
  }
}

void CXGameUIScene::CreateColonyItemAttack() {
  CXGameUIParams& params = Params();
  const int mode = params.m_iGameMode;
  if (mode == MODE_STAGE || mode == MODE_COLONY) {
    if (params.m_iStageKind == MISSION_ITEMS) DropMissionItems();
    if (params.m_iStageKind != MISSION_NONE) ShowMissionText();
  }
  if (mode != MODE_SHARK) return;
  if (HasRoomForTheDay(*this) && params.m_ulCurrentTime / 500 > 0 &&
      GetBattleUI()->m_pGameUIShop->IsPlayGameVersion() != 0)
    m_iGameVideoTimer = 1;
  const int props = params.m_iMissionParams[1];
  const bool told = props == MISSION_FIRES || props == MISSION_CLOUDS ||
                    params.m_iStageKind == MISSION_TIME || params.m_iStageKind == MISSION_BOSSES;
  if (params.m_iCurrentShark > 198 || !told) return;
  m_iTipsTick = 1;
  GetSystemFiles()->LoadFileTXT("context_colony02", kTextColonyHints);
}

// A heap of power-ups for the player, and the same for the enemy.
void CXGameUIScene::DropMissionItems() {
  for (int kind = 1; kind <= 8; ++kind) {
    const DroppedItem& row = kDroppedItems[kind - 1];
    if (m_pXBase[0] != nullptr) DropAtBase(*m_pXBase[0], row);
    ++m_pXGameUIItemManager->m_iCoolTick[0][kind - 1];
    m_pXGameUIItemManager->Add(1, kind, row.enemyValue);
    ++m_pXGameUIItemManager->m_iCoolTick[1][kind - 1];
  }
}

void CXGameUIScene::ShowMissionText() {
  m_iTipsTick = 1;
  GetSystemFiles()->LoadFileTXT("context_colony02", kTextColonyHints);
  CXFileIOOptionsExt& options = *GetSave<CXFileIOOptionsExt>();
  if (options.m_iMissionNotice != 0) return;
  GetBattleUI()->AddNotice(GameText(kTextColonyHints, 10)).m_strTitle = GameText(kTextHeadings, 38);
  options.m_iMissionNotice = 1;
  StoreSave<CXFileIOOptionsExt>();
}

int CXGameUIScene::GetBattleSlotFileIOGroup() {
  switch (GetSave<CXFileIOOptionsExt>()->m_iBattleFamily) {
    case 1: return kLevelDroids;
    case 2: return kLevelBugs;
    case 3: return kLevelDevils;
    default: return kLevelHeroes;
  }
}

void CXGameUIScene::ReleaseBattleUnits() {
  m_vecPlayerUnits.clear();
  m_vecEnemyUnits.clear();
}
