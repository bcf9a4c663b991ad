#include "battle/objects/object_presets.h"

#include "battle/objects/back_gnd.h"
#include "battle/objects/create_obj.h"
#include "battle/objects/fx.h"
#include "battle/objects/item.h"
#include "battle/objects/map_tile.h"
#include "battle/structures/shoot.h"
#include "battle/structures/ui_button.h"
#include "battle/units/move_states.h"
#include "ui/battle/battle_state.h"
#include "ui/battle/game_ui.h"

namespace {

void Dress(CXObj& obj, int group, float scale, const PVRTVec2& size) {
  obj.m_iGroup = group;
  obj.m_vScale = {scale, scale, 0};
  obj.m_vCollide = {size.x, size.y, 0};
}

void SetSheet(CXObj& obj, int sheet, int motion = 0) {
  obj.Create2D(sheet);
  obj.SetMotion(motion);
}

std::unique_ptr<CXObj> CreateShoot(int id) {
  auto shoot = std::make_unique<CXShoot>();
  Dress(*shoot, id == kPlayerShot ? kGroupPlayerShoot : kGroupEnemyShoot, 1, {100, 100});
  return shoot;
}

// The beam of a laser structure: it goes through everything and neither time nor its animation
// ends it.
std::unique_ptr<CXObj> CreateLaser() {
  auto laser = std::make_unique<CXShoot>();
  SetSheet(*laser, 475);
  Dress(*laser, kGroupEnemyShoot, 1, {0, 0});
  laser->SetName("ID_TYPE_BOX_LASER-ID_BOX45");
  laser->m_bClipping = 0;
  laser->m_bJumpEnable = 0;
  laser->m_bShootCollide = 0;
  laser->m_bCollideBox = 0;
  laser->m_bCollideFromFrame = 0;
  laser->m_iMoveState = kMovesAsBeam;
  laser->m_fAP = 1;
  laser->m_iHitMode = kShootHitNone;
  laser->m_iEndAtLastFrame = 0;
  laser->m_iLifeTicks = 0;
  laser->m_iHitTiles = 0;
  laser->m_iLandEffect = 0;
  return laser;
}

// Effects that their creator dresses: kPlainEffect, 603 among the enemy's units, 617
// topmost.
std::unique_ptr<CXObj> CreatePlainFx(int group) {
  auto fx = std::make_unique<CXFx>();
  Dress(*fx, group, 1, {80, 150});
  return fx;
}

struct FxPreset {
  int iID;
  int iSheet;
  float fScale;
  int bHoldLastFrame;
};

constexpr FxPreset kFxPresets[] = {
    {605, 599, 0.7f, 1}, {606, 600, 0.5f, 0}, {607, 601, 1, 0}, {608, 602, 1, 0},
    {609, 603, 1, 0},    {610, 604, 1, 0},    {611, 605, 1, 0}, {612, 606, 1, 0},
    {613, 607, 1, 0},    {614, 599, 0.7f, 1},
};

std::unique_ptr<CXObj> CreateSheetFx(int id) {
  for (const FxPreset& preset : kFxPresets) {
    if (preset.iID != id) continue;
    auto fx = std::make_unique<CXFx>();
    SetSheet(*fx, preset.iSheet);
    Dress(*fx, kGroupFx, preset.fScale, {80, 80});
    fx->m_bHoldLastFrame = preset.bHoldLastFrame;
    return fx;
  }
  return nullptr;
}

std::unique_ptr<CXObj> CreateWeatherDrop() {
  auto fx = std::make_unique<CXFx>();
  SetSheet(*fx, 671);
  Dress(*fx, kGroupFx, 1, {20, 20});
  fx->SetName("ID_TYPE_BOX_WEATHER-ID_FX_WEATHER01");
  fx->m_iDeleteTick = 70;
  fx->m_bDeleteAnimationEnd = 0;
  fx->m_bClippingY = 0;
  fx->m_bDamageEnable = 1;
  fx->m_bCollideTile = 1;
  fx->m_bRotateDelta = 1;
  return fx;
}

std::unique_ptr<CXObj> CreateButton() {
  auto button = std::make_unique<CXUIButton>();
  Dress(*button, kGroupButton, 1, {100, 100});
  return button;
}

std::unique_ptr<CXObj> CreateTile() {
  auto tile = std::make_unique<CXMapTile>();
  tile->Create2D(1);
  Dress(*tile, kGroupTile, 1, {54, 54});
  tile->m_iTypeCollide = 3;
  tile->m_XRenderDESC.m_vTexelMargin[0] = tile->m_XRenderDESC.m_vTexelMargin[1] = -1;
  return tile;
}

std::unique_ptr<CXObj> CreateBackGnd() {
  auto piece = std::make_unique<CXBackGnd>();
  Dress(*piece, kGroupBackGnd, 1, {999, 1024});
  return piece;
}

struct ItemPreset {
  int iID;
  int iKind;
  float fValue;
};

constexpr ItemPreset kItemPresets[] = {
    {619, kItemGold, 10}, {620, kItemGem, 1}, {621, kItemGold, 10},  {622, 1, 20},  {623, 1, 50},
    {624, 1, 100},        {625, 2, 100},      {626, 2, 100},         {627, 2, 100}, {628, 6, 50},
    {629, 6, 100},        {630, 6, 50},       {631, kItemChest, 50},
};

void DressMoney(CXItem& item) {
  SetSheet(item, item.m_iType + 54);
  Dress(item, kGroupItem, 0.5f, {60, 60});
  item.m_vItemCollide = {30, 30, 0};
}

void DressPowerUp(CXItem& item) {
  SetSheet(item, item.m_iType + 54);
  Dress(item, kGroupItem, 1.2f, {84, 168});
  if (item.m_iType <= 624) item.m_vLinkOffset = {0, 27, 0};
  item.m_iTypeCollide = 2;
  item.m_vDrawOffset.y = -70;
  item.m_bTrace = 1;
  item.SetAttack();
  item.SetCollide();
}

void DressChest(CXItem& item) {
  const XBattleState* scene = GetBattleState();
  item.SetXSprite(scene ? scene->m_pXWindowSprite[kSheetChest] : nullptr, nullptr);
  item.SetMotion(3);
  Dress(item, kGroupItem, 1, {70, 140});
  item.m_iTypeCollide = 2;
  item.m_bTouchEat = 1;
}

std::unique_ptr<CXObj> CreateItem(int id) {
  const ItemPreset& preset = kItemPresets[id - kItemPresets[0].iID];
  auto item = std::make_unique<CXItem>();
  item->m_iType = id;
  item->m_iBoxType = preset.iKind;
  item->m_fHP = preset.fValue;
  item->m_bShootCollide = 0;
  item->m_bBodyInTile = 1;
  item->m_bSolid = 0;
  if (id <= 621) {
    DressMoney(*item);
  } else if (id <= 630) {
    DressPowerUp(*item);
  } else {
    DressChest(*item);
  }
  return item;
}

}  // namespace

std::unique_ptr<CXObj> CreateObjectPreset(int id) {
  if (id == kPlayerShot || id == kEnemyShot) return CreateShoot(id);
  if (id == 472) return CreateLaser();
  if (id == 581) return CreateTile();
  if (id >= 584 && id <= 590) return CreateBackGnd();
  if (id == kPlainEffect) return CreatePlainFx(kGroupFx);
  if (id == 603) return CreatePlainFx(kGroupEnemy);
  if (id == 615) return CreateWeatherDrop();
  if (id == 617) return CreatePlainFx(kGroupButton);
  if (id == 618) return CreateButton();
  if (id >= 619 && id <= 631) return CreateItem(id);
  return CreateSheetFx(id);
}
