// The objects that a stage map places on the battlefield.

#include <iterator>

#include "app/systems.h"
#include "battle/objects/create_obj.h"
#include "battle/objects/map_tile.h"
#include "battle/objects/object.h"
#include "battle/structures/box.h"
#include "data/map_loader.h"
#include "platform/clock.h"
#include "platform/log.h"
#include "platform/picture.h"
#include "render/sprite.h"
#include "ui/battle/battle_state.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/stage/stage.h"

namespace {

constexpr int kTileSheet = 1;
constexpr int kTileID = 581;
constexpr int kMarkerID = 582;
constexpr int kLadderID = 575;

constexpr float kDepth = 600;
// Larger depth is farther away: the first layer at 600.5 lies behind ladders (600.3) and items
// (600.1), the second at 599.8 in front of them.
constexpr float kTileDepth[CXMapLoader::kAttributeLayers] = {600.5f, 599.8f};
constexpr float kLadderDepth = 600.3f;

// Map objects from here on are tiles with an attribute of their own.
constexpr int kFirstTileObject = 1500;
// Indexed by create ID minus 1500, so 1503 gives attribute 12. From 1507 on the tile's own
// attribute counts.
constexpr int kTileObjectAttribute[] = {9, 10, 11, 12, 13, 17, 18};

// Numbers of items, structures and props in the map, and their object ids
struct XMapItems {
  int iFirst, iObjectID;
};
// Highest first number on top, because the search in CreateItem stops at the first row that fits;
// the row of 1 ends it.
constexpr XMapItems kMapItems[] = {{1001, 536}, {501, 632}, {1, 619}};

// What a map says about the motion of an object. 1 to 999: motion + 1; 1001 to 1999: mirrored.
struct XMapMotion {
  // 3 gives motion 2, 1003 the same motion mirrored. 0, 1000, negative values and those from 2000
  // up leave bSet false, and the other two fields then mean nothing.
  explicit XMapMotion(int value)
      : bSet(value % 1000 != 0 && value > 0 && value < 2000),
        iMotion(value % 1000 - 1),
        iFlip(value > 1000) {}

  bool bSet;
  int iMotion, iFlip;
};

void CreateMarker(const XMapTileInfo& info, const PVRTVec3& pos, float size) {
  auto* marker = static_cast<CXObject*>(CXCreateObj::Set(kMarkerID));
  if (!marker) return;
  marker->m_vTransform = pos;
  marker->m_vCollide = {size, size, 0};
  marker->m_iType = info.iCreateID;
  marker->m_iMapParam01 = info.iItemID;
  marker->m_iMapParam02 = info.iCurMotion;
  // A marker has no sheet; it hands the motion on to what it makes.
  if (const XMapMotion motion(info.iCurMotion); motion.bSet) {
    marker->m_XRenderDESC.iCurMotion = motion.iMotion;
    marker->m_XRenderDESC.m_iFlip = motion.iFlip;
    platform::log("iCreateID %d iCurMotion %d ", info.iCreateID, info.iCurMotion);
  }
  marker->SetObj();
}

void CreateItem(const XMapTileInfo& info, const PVRTVec3& centre) {
  const XMapItems* items = kMapItems;
  while (info.iItemID < items->iFirst && items->iFirst > 1) ++items;
  // Item 505 passes the row of 1001 and stops at the row of 501: number 4, object 636.
  const int number = info.iItemID - items->iFirst;
  CXObj* obj = CXCreateObj::Set(items->iObjectID + number);
  if (!obj) return;
  obj->m_vTransform = centre + PVRTVec3(0, 0, 0.3f) + obj->m_vLinkOffset;
  switch (obj->m_iGroup) {
    case 3:
    case 5:
    case kGroupBox:
    case 13:
      if (CXBox* box = obj->AsBox()) {
        box->m_iRegenID = number;
        box->m_iMapValue = info.iCurMotion;
      }
      break;
    // Items drop both the 0.3 and the depth of their link offset, and lie at 600.1.
    case kGroupItem: obj->m_vTransform.z = kDepth + 0.1f; break;
  }
  if (const XMapMotion motion(info.iCurMotion); motion.bSet) {
    obj->SetMotion(motion.iMotion);
    obj->m_XRenderDESC.m_iFlip = motion.iFlip;
  }
}

void CreateLadder(int attribute, const PVRTVec3& pos, float size) {
  CXObj* ladder = CXCreateObj::Set(kLadderID);
  if (!ladder) return;
  // pos is the cell's upper left corner; the ladder is placed at the middle of the lower edge, as
  // y runs downward.
  ladder->m_vTransform = {pos.x + size / 2, pos.y + size, kLadderDepth};
  ladder->SetMotion(attribute - CXIDMap::ID_GO_LADDER_UP);
}

// Some attributes tell stage panel and scene where something is.
void SetMapMarks(int attribute, const PVRTVec3& pos) {
  CXGameUIStage* stage = GetGameUIStage();
  XBattleState* scene = GetBattleState();
  if (!stage || !scene) return;
  if (attribute >= 30 && attribute <= 39) {
    // 30 to 39 fill entries 0 to 9. A cell read later with the same attribute overwrites the
    // point, so the second layer wins over the first and, within a layer, the higher row.
    stage->m_XAreaPointSet[attribute - 30].vPos = {pos.x, pos.y, 0};
  } else if (attribute == CXIDMap::ID_GO_STAGECLEAR) {
    stage->m_vStageClearPos = {pos.x, pos.y, 0};
    platform::log("case CXIDMap::ID_GO_STAGECLEAR: %.2f, %.2f", pos.x, pos.y);
  } else if (attribute == 43) {
    stage->m_fMarkerX[0] = pos.x;
    platform::log("1. vTile.x- %.2f", pos.x);
  } else if (attribute == 44) {
    stage->m_fMarkerX[1] = pos.x;
    stage->m_fMarkerChoice = static_cast<float>(platform::random() % 3);
    platform::log("2. vTile.x- %.2f %.2f", pos.x, stage->m_fMarkerChoice);
  } else if (attribute == 45) {
    scene->m_fMarkerX = pos.x;
  }
}

bool IsLadder(int attribute) { return attribute >= 40 && attribute <= 42; }

// Asked with the result of DrawnAttribute. Ladders, 40 to 42, are among these: CreateLadder adds
// an object of its own at such a cell.
bool IsInvisible(int attribute) {
  return (attribute >= 13 && attribute <= 16) || (attribute >= 20 && attribute <= 42);
}

// Attributes that count on the first layer only
bool IsGroundOnly(int attribute) {
  return attribute == 0 || attribute == 3 || (attribute >= 6 && attribute <= 11) ||
         (attribute >= 17 && attribute <= 19) || attribute >= 43;
}

int TileAttribute(const XMapTileInfo& info) {
  const int object = info.iCreateID - kFirstTileObject;
  return object >= 0 && object < static_cast<int>(std::size(kTileObjectAttribute))
             ? kTileObjectAttribute[object]
             : info.iAttribute;
}

// As the tile keeps them
int DrawnAttribute(int attribute) {
  // 11 passes the non-zero test in SetCell and becomes 0 only here, so it still gets a tile, while
  // a cell with a plain 0 gets none.
  switch (attribute) {
    case 11: return 0;
    case 17: return 1;
    case 18: return 2;
    default: return attribute;
  }
}

}  // namespace

void CXMapLoader::SetMap() {
  const CXGames* games = GetGames();
  const VXSPRITE* sheet =
      games && games->m_pXSprite ? games->m_pXSprite->GetAppendSDF(kTileSheet) : nullptr;
  if (sheet && sheet->pBitmap && sheet->pBitmap->pTexture) {
    // Whole tiles side by side in the sheet. A count of 0 is not taken over, since CreateTile
    // divides by it.
    const int count = static_cast<int>(sheet->pBitmap->pTexture->width() / m_fTileSize);
    if (count > 0) m_iTileRowCount = count;
  }
  platform::log("m_iTileRowCount = %d", m_iTileRowCount);

  for (int layer = 0; layer < kAttributeLayers; ++layer)
    for (int row = m_iTileY - 1; row >= 0; --row)
      for (int column = 0; column < m_iTileX; ++column) SetCell(layer, row, column);
  // Comes after the last cell, since SetCell still reads the blocks and tile info of the map.
  Release();
}

void CXMapLoader::SetCell(int layer, int row, int column) {
  const int cell = m_pBlockAtt[layer].Get(row, column);
  const XMapTileInfo* info = GetTileInfo(cell);
  if (!info) return;
  const PVRTVec3 pos(column * m_fTileSize, row * m_fTileSize, kDepth);
  // The order decides when a cell has several: a create ID below 1500 makes a marker, which takes
  // the item ID along as a parameter; otherwise an item ID goes before the attribute.
  if (info->iCreateID > 0 && info->iCreateID < kFirstTileObject)
    CreateMarker(*info, pos, m_fTileSize);
  else if (info->iItemID > 0)
    CreateItem(*info, pos + PVRTVec3(m_fTileSize / 2, m_fTileSize / 2, 0));
  else if (const int attribute = TileAttribute(*info))
    CreateTile(layer, cell, attribute, pos);
}

void CXMapLoader::CreateTile(int layer, int cell, int attribute, const PVRTVec3& pos) {
  // Marks come first: they need the attribute before DrawnAttribute changes it, and are stored
  // even if no tile can be made.
  SetMapMarks(attribute, pos);
  attribute = DrawnAttribute(attribute);
  auto* tile = static_cast<CXMapTile*>(CXCreateObj::SetGroup(kTileID, kGroupTile));
  if (!tile) return;
  tile->m_vTransform = {pos.x, pos.y, kTileDepth[layer]};
  tile->m_vCollide = {m_fTileSize, m_fTileSize, 0};
  tile->m_fBmpWidth = tile->m_fBmpHeight = m_fTileSize;
  // Cells count from 1, left to right and then down. With 10 tiles in a row, cell 12 is column 1,
  // row 1 of the sheet, counted from 0.
  tile->m_fBmpSrcX = static_cast<float>((cell - 1) % m_iTileRowCount) * m_fTileSize;
  tile->m_fBmpSrcY = static_cast<float>((cell - 1) / m_iTileRowCount) * m_fTileSize;
  tile->m_fBmpSrcWidth = tile->m_fBmpSrcHeight = m_fTileSize;
  tile->m_iInvisible = IsInvisible(attribute);
  tile->m_iAttribute = layer > 0 && IsGroundOnly(attribute) ? CXIDMap::ID_GO : attribute;
  if (attribute == CXIDMap::ID_GO_LAYER_04) {
    // Such a tile takes the second layer's depth on whichever layer it stands. Its collision size
    // is three cells square, while its picture stays one cell.
    tile->m_vTransform.z = kTileDepth[1];
    tile->m_vCollide = {3 * m_fTileSize, 3 * m_fTileSize, 0};
  }
  if (IsLadder(attribute)) CreateLadder(attribute, pos, m_fTileSize);
}
