#include <algorithm>

#include "data/play_type.h"
#include "platform/log.h"
#include "render/render_desc.h"
#include "render/texture_loader.h"
#include "ui/battle/battle_sheets.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/stage/stage.h"

namespace {

// Droids, bugs and devils have sheets of their own numbering; heroes are numbered by unit id.
struct XEnemySheets {
  int iFirst, iLast;  // unit ids
  int iSheet, iFace;  // of the first unit
};
constexpr XEnemySheets kEnemySheets[] = {
    {715, 722, 2, 1001}, {723, 724, 109, 1009}, {725, 734, 201, 2001}, {735, 749, 301, 3001}};

const XEnemySheets* EnemySheets(int unit) {
  for (const XEnemySheets& sheets : kEnemySheets)
    if (unit >= sheets.iFirst && unit <= sheets.iLast) return &sheets;
  return nullptr;
}

std::string BodyName(int unit) {
  const XEnemySheets* sheets = EnemySheets(unit);
  return sheets ? SheetName("enemy", sheets->iSheet + unit - sheets->iFirst)
                : SheetName("player", unit);
}

std::string FaceName(int unit) {
  const XEnemySheets* sheets = EnemySheets(unit);
  return SheetName("ui_face", sheets ? sheets->iFace + unit - sheets->iFirst : unit);
}

int CostumeKey(int hero, int costume) { return hero * 2 + costume; }

// Units that come into battle with others
struct XCompanions {
  int iUnit;
  int iWith[5];
};
constexpr XCompanions kCompanions[] = {{34, {21, 29, 30, 31, 32}}, {38, {37}}};

}  // namespace

XSheetList::XSheetList() = default;

XSheetList::~XSheetList() { Release(); }

VXSPRITE* XSheetList::Find(int key) const {
  for (const auto& sheet : m_sheets)
    if (sheet->iIndex == key) return sheet.get();
  return nullptr;
}

VXSPRITE* XSheetList::Add(int key, _MyBitmap* bitmap) {
  m_sheets.push_back(std::make_unique<VXSPRITE>());
  m_sheets.back()->Set(bitmap, key);
  return m_sheets.back().get();
}

void XSheetList::Erase(int key) {
  const auto found = std::find_if(m_sheets.begin(), m_sheets.end(),
                                  [key](const auto& sheet) { return sheet->iIndex == key; });
  if (found == m_sheets.end()) return;
  CXTextureLoader::FreeMyBitmap((*found)->pBitmap);
  m_sheets.erase(found);
}

void XSheetList::Release() {
  for (const auto& sheet : m_sheets) CXTextureLoader::FreeMyBitmap(sheet->pBitmap);
  m_sheets.clear();
}

VXSPRITE* XSheetList::FindCostume(int hero, int costume) const {
  return Find(CostumeKey(hero, costume));
}

// A costume moves like the hero's own look.
void XSheetList::AddCostume(int hero, int costume) {
  const std::string texture =
      SheetName(SheetName("costume", hero + 1).append("_").c_str(), costume + 1);
  VXSPRITE* sheet = Add(CostumeKey(hero, costume), CXTextureLoader::Load(texture, -1));
  CXTextureLoader::SDF(SheetName("player", hero + 1), sheet);
}

void CXGameUIPlayType::CreateBattleCostume(int side, int hero, int costume) {
  if (costume == 0) {
    platform::log("Cancel, CreateBattleCostume");
    return;
  }
  XSheetList& list = m_vecBattleCostume[side];
  if (list.FindCostume(hero, costume) == nullptr) list.AddCostume(hero, costume);
}

void CXGameUIPlayType::SetBattleCostume(VXSPRITE* sheet, int side, int hero, int costume) {
  XSheetList& list = m_vecBattleCostume[side];
  if (!sheet || list.FindCostume(hero, costume)) return;
  // A holder of its own: the other list may free its sheet first.
  list.Add(CostumeKey(hero, costume), sheet->pBitmap ? new _MyBitmap(*sheet->pBitmap) : nullptr);
}

void CXGameUIPlayType::GetBattleCostume(XRenderDESC& desc, int side, int hero, int costume,
                                        VXSPRITE*& out) const {
  if (costume == 0) return;
  VXSPRITE* sheet = m_vecBattleCostume[side].FindCostume(hero, costume);
  if (sheet == nullptr || sheet->pBitmap == nullptr) return;  // he keeps his own look
  desc.m_pBitmap = sheet->pBitmap;
  out = sheet;
}

void CXGameUIPlayType::ResetBattleCostume(int side, int hero, int costume) {
  m_vecBattleCostume[side].Erase(CostumeKey(hero, costume));
}

void CXGameUIPlayType::ReleaseBattleCostume() {
  for (XSheetList& list : m_vecBattleCostume) list.Release();
}

void CXGameUIPlayType::ReleaseBattleCostume(int side) { m_vecBattleCostume[side].Release(); }

void CXGameUIPlayType::CreateBattlePlayer(int side, int unit, int option) {
  XSheetList& list = m_vecBattlePlayer[side];
  if (list.Find(unit)) return;
  for (const XCompanions& companions : kCompanions)
    if (companions.iUnit == unit)
      for (const int with : companions.iWith)
        if (with != 0) CreateBattlePlayer(side, with, option);

  const std::string name = BodyName(unit);
  _MyBitmap* texture = unit != 0 ? CXTextureLoader::Load(name, -1) : nullptr;
  platform::log("CreateBattlePlayer, %d %d, %s", side, unit, name.c_str());
  // Also without a texture, so that the unit is not tried again.
  VXSPRITE* sheet = list.Add(unit, texture);
  if (texture) CXTextureLoader::SDF(name, sheet, option);
}

void CXGameUIPlayType::ReleaseBattlePlayer() {
  for (XSheetList& list : m_vecBattlePlayer) list.Release();
}

void CXGameUIPlayType::ReleaseBattlePlayer(int side) { m_vecBattlePlayer[side].Release(); }

// Menus draw the bodies with the textures of the stage panel.
void CXGameUIPlayType::CreateShopPlayer(int group, int unit) {
  constexpr int kAnimations = 9;
  XSheetList& list = m_vecShopPlayer[group];
  if (list.Find(unit)) return;
  CXTextureLoader::SDF(BodyName(unit), list.Add(unit, nullptr), 0, kAnimations);
  platform::log("CreateShopPlayer, %s", FaceName(unit).c_str());
}

// Only a few heroes ride walkers, so menus load their textures when they show them.
_MyBitmap* CXGameUIPlayType::GetPilotTexture(int hero) {
  const int unit = hero + 1;
  const VXSPRITE* sheet = m_vecBattlePlayer[0].Find(unit);
  if (sheet == nullptr) sheet = m_vecPilot.Find(unit);
  if (sheet == nullptr) sheet = m_vecPilot.Add(unit, CXTextureLoader::Load(BodyName(unit), -1));
  return sheet->pBitmap;
}

void CXGameUIPlayType::ReleaseShopPlayer() {
  for (XSheetList& list : m_vecShopPlayer) list.Release();
  m_vecPilot.Release();
  if (CXGameUIStage* stage = GetGameUIStage()) stage->ReleaseSpritePlayerBodyID();
}
