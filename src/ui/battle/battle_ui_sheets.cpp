#include <algorithm>
#include <iterator>

#include "app/systems.h"
#include "data/map_loader.h"
#include "platform/log.h"
#include "platform/picture.h"
#include "render/sprite.h"
#include "ui/battle/battle_sheets.h"
#include "ui/battle/battle_ui.h"

namespace {

// Sheets with running numbers: "ui_battle01" with id 736 and so on.
struct SheetRange {
  const char* pattern;
  int first, last;
  int id;  // of the first
  const char* logged;
};
constexpr const char* kUI = "ID_SPRITE_UI_BATTLE01 %d";
constexpr const char* kFx = "ID_SPRITE_FX_PARTICLE01 %d";
constexpr const char* kItem = "ID_SPRITE_ITEM01 %d";

constexpr SheetRange kInterface[] = {
    {"ui_battle", 1, 4, 736, kUI},   {"ui_battle", 6, 6, 741, kUI},
    {"ui_battle", 9, 10, 744, kUI},  {"ui_battle", 14, 20, 749, kUI},
    {"ui_battle", 22, 23, 757, kUI}, {"ui_battle", 25, 32, 760, kUI},
};
constexpr SheetRange kOthers[] = {
    {"ui_battle01_", 1, 8, 770, nullptr}, {"ui_battle09_", 1, 1, 779, nullptr},
    {"ui_battle12_", 6, 7, 780, nullptr}, {"fx_particle", 2, 3, 599, kFx},
    {"fx_particle", 10, 10, 607, kFx},    {"fx_particle", 16, 16, 613, kFx},
    {"fx_particle", 18, 18, 615, kFx},    {"fx_particle", 19, 19, 616, kFx},
    {"fx_particle", 23, 23, 620, kFx},    {"fx_particle", 27, 30, 624, kFx},
    {"shoot", 1, 2, 581, nullptr},        {"item", 1, 12, 673, kItem},
    {"ui_shop", 4, 4, 803, nullptr},      {"ui_shop", 6, 6, 804, nullptr},
    {"ui_shop", 11, 11, 806, nullptr},    {"ui_shop", 14, 14, 809, nullptr},
    {"ui_popup", 1, 1, 799, nullptr},
};
// Pictures that windows load for themselves. The bank keeps them too, so that their windows open
// within a frame; nobody draws them by these ids.
constexpr const char* kOfWindows[] = {"ui_body01",   "ui_body02",     "ui_body101",  "ui_body201",
                                      "ui_body301",  "ui_mechanic01", "ui_battle07", "ui_battle08",
                                      "ui_battle11", "ui_map01",      "ui_map02",    "ui_shop07",
                                      "ui_shop13"};
constexpr int kFirstOfWindows = 1000;

constexpr int kParticleOf18 = 616;  // moves like the sheet before it

void Queue(CXSprite& bank, const SheetRange& range) {
  for (int number = range.first; number <= range.last; ++number) {
    const int id = range.id + number - range.first;
    const std::string motion = id == kParticleOf18 ? SheetName(range.pattern, 18) : std::string();
    bank.Loading(SheetName(range.pattern, number), id, nullptr, motion);
    if (range.logged != nullptr) platform::log(range.logged, number);
  }
}

// What a cell of the map wants to be drawn with, by the range that its number lies in.
struct Cell {
  int layer, row, column;
};

void LogError(const Cell& cell, int id) {
  platform::log("Error %d %d %d (%d) \n", cell.layer, cell.row, cell.column, id);
}

void QueueMapUnit(CXSprite& bank, const Cell& cell, int id) {
  if (id < 0 || (id >= 1000 && id < 1500)) return LogError(cell, id);
  if (id >= 1000) return;
  platform::log(id < 500 ? "1. iCreateID < c_iPlayerID: " : "1. iCreateID < c_iObjectID: ");
  if (id < 500) bank.Loading(SheetName("enemy", id), id + 115);
}

struct ItemRange {
  int iEnd;
  const char* pattern;  // null: no sheet
  int iFirst, iSheet;   // number 0 of the range, and its sheet id
  const char* logged;
  bool bError;
};
constexpr ItemRange kItemRanges[] = {
    {500, "item", 0, 672, "1. iItemID < c_iEffectiveItemID: ", false},
    {1000, "item_effective", 500, -1, "1. iItemID < c_iBoxObjID: ", true},
    {1500, "boxobj", 1000, 538, "1. iItemID < c_iFxObjID: ", false},
    {2000, nullptr, 0, 0, "1. iItemID < c_iFxObjID+c_iTileUnitID: ", true},
};

void QueueMapItem(CXSprite& bank, const Cell& cell, int id) {
  if (id == 0) return;
  const auto* range = std::find_if(std::begin(kItemRanges), std::end(kItemRanges),
                                   [id](const ItemRange& row) { return id < row.iEnd; });
  if (id < 0 || range == std::end(kItemRanges)) return LogError(cell, id);
  platform::log("%s", range->logged);
  const int number = id - range->iFirst;
  if (range->pattern != nullptr && number != 0) {
    const std::string name = SheetName(range->pattern, number);
    bank.Loading(name, range->iSheet + number);
    platform::log("3. %s (%02d) \n", name.c_str(), number - 1);
  }
  if (range->bError) LogError(cell, id);
}

}  // namespace

void ExpectFirstSheets() {
  constexpr int kFirst = 6;
  std::vector<std::string> files;
  for (int i = 0; i < kFirst; ++i) files.push_back(kOfWindows[i] + std::string(".png"));
  platform::expectTextures(files);
}

int CXRenderBattleUI::OnLoadTexture() {
  CXSprite* bank = GetGames()->m_pXSprite;
  if (m_bEnable != 0 || bank == nullptr || bank->m_bLoadingDone != 0) return 1;
  SetEnable();
  for (int i = 0; i < static_cast<int>(std::size(kOfWindows)); ++i)
    bank->Loading(kOfWindows[i], kFirstOfWindows + i);
  for (const SheetRange& range : kInterface) Queue(*bank, range);
  OnLoadTileObj();
  for (const SheetRange& range : kOthers) Queue(*bank, range);
  return 1;
}

void CXRenderBattleUI::OnLoadTileObj() {
  const CXMapLoader* map = GetMapLoader();
  if (map == nullptr) return;
  CXSprite& bank = *GetGames()->m_pXSprite;
  constexpr int kLadderUp = 40;
  Cell cell{0, 0, 0};
  for (const XMapLayer& layer : map->m_pBlockAtt) {
    for (cell.row = 0; cell.row < map->m_iTileY; ++cell.row)
      for (cell.column = 0; cell.column < map->m_iTileX; ++cell.column) {
        const XMapTileInfo* info = map->GetTileInfo(layer.Get(cell.row, cell.column));
        if (info == nullptr) continue;
        if (info->iAttribute == kLadderUp && cell.layer == 0)
          platform::log("CXIDMap::ID_GO_LADDER_UP %d \n", info->iAttribute);
        if (info->iAttribute != 0) continue;
        if (info->iCreateID != 0)
          QueueMapUnit(bank, cell, info->iCreateID);
        else
          QueueMapItem(bank, cell, info->iItemID);
      }
    ++cell.layer;
  }
}
