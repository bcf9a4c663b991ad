#include "ui/battle/battle_sheets.h"

#include <algorithm>
#include <cstdio>
#include <iterator>

#include "data/extra_teams.h"
#include "data/file_io.h"
#include "data/game_params.h"
#include "data/play_type.h"
#include "data/unit_families.h"
#include "platform/log.h"
#include "render/sprite.h"
#include "render/texture_loader.h"
#include "ui/battle/battle_state.h"
#include "ui/battle/production/lineup.h"

namespace {

// Enemies that are drawn with the sheet of another.
struct Variant {
  int first, last, looksLike;  // the first looks like `looksLike`, the next like the next
};
constexpr Variant kVariants[] = {
    {123, 126, 119}, {127, 133, 106}, {134, 140, 106}, {146, 152, 106},
    {153, 153, 113}, {154, 154, 114}, {156, 159, 119}, {160, 163, 141},
};

// Enemies that move like a hero: their description is the hero's.
struct HeroFrames {
  int first, last, hero;
};
constexpr HeroFrames kHeroFrames[] = {{119, 122, 1}, {123, 126, 1}, {141, 144, 5}, {156, 163, 1}};

// The heroes that the zombies 690 to 708 once were.
constexpr int kZombieHeroes[] = {1,  2,  3,  5,  6,  7,  8,  9,  10, 11,
                                 13, 14, 16, 17, 19, 20, 21, 22, 23};

// Zombie skins of the first 23 heroes; the others follow in order.
constexpr int kHeroSkins[] = {2,  3,  4,  21, 5,  6,  7,  8,  9,  10, 11, 22,
                              12, 13, 23, 14, 15, 24, 16, 17, 18, 19, 20};

constexpr int kFirstZombie = 689;

XSheetList& EnemySheets() { return CXGameUIPlayType::GetInstPtr()->m_vecBattlePlayer[1]; }

void AddEnemySheet(int id, const std::string& texture, const std::string& description,
                   int keepName) {
  _MyBitmap* bitmap = CXTextureLoader::Load(texture, -1);
  if (bitmap == nullptr) return;
  CXTextureLoader::SDF(description, EnemySheets().Add(id, bitmap), keepName);
}

int StageSkin(int id) {
  if (id >= 107 && id <= 109) return id - 6;
  if (id == 110) return 1;
  if (id >= 111 && id <= 114) return id - 7;
  if (id >= 306 && id <= 314) return id - 105;
  return 0;
}

int HeroSkin(int unit) {
  return unit < static_cast<int>(std::size(kHeroSkins)) ? kHeroSkins[unit] : unit + 2;
}

int UnitSkin(int family, int unit) {
  constexpr int kFirstDroids[] = {101, 102, 103, 1};
  switch (family) {
    case 0: return HeroSkin(unit);
    case 1: return unit < 4 ? kFirstDroids[unit] : unit + 100;
    case 2: return unit + 201;
    default: return unit + 301;
  }
}

int WornCostume(int side, int hero) {
  if (!CXGameRosters::IsEnableCostumeID(hero + 99)) return 0;
  const float worn =
      side == 0
          ? GetSave<CXFileIOGameExt>()->m_XPlayerLevelIO[kLevelHeroes][hero].XParts[ID_PARTS06].fLV
          : Params().m_XGameVSPlayer[side][hero].XParts[ID_PARTS06].fLV;
  return static_cast<int>(worn);
}

}  // namespace

std::string SheetName(const char* pattern, int number) {
  char name[64];
  std::snprintf(name, sizeof name, "%s%02d", pattern, number);
  return name;
}

VXSPRITE* LoadOwnSheet(const std::string& name, const std::string& description, int id) {
  _MyBitmap* bitmap = CXTextureLoader::Load(name, -1);
  if (bitmap == nullptr) return nullptr;
  auto* sheet = new VXSPRITE;
  sheet->Set(bitmap, id);
  if (!description.empty()) CXTextureLoader::SDF(description, sheet);
  return sheet;
}

void FreeOwnSheet(VXSPRITE* sheet) {
  if (sheet == nullptr) return;
  CXTextureLoader::FreeMyBitmap(sheet->pBitmap);
  CXSprite::ReleaseSDF(sheet);
}

int XBattleState::GetLoadEnemyID(int id) {
  for (const Variant& row : kVariants)
    if (id >= row.first && id <= row.last) return row.looksLike + id - row.first;
  return id;
}

void XBattleState::GetLoadEnemyFile(int id, std::string& name) {
  for (const HeroFrames& row : kHeroFrames)
    if (id >= row.first && id <= row.last) name = SheetName("player", row.hero + id - row.first);
}

void XBattleState::GetLoadZombieFile(int id, int& sheet, std::string& name) {
  const int hero = id - kFirstZombie - 1;
  if (id == kFirstZombie) {
    sheet = 110;
    name = SheetName("enemy", 5);
  } else if (hero >= 0 && hero < static_cast<int>(std::size(kZombieHeroes))) {
    sheet = kZombieHeroes[hero];
    name = SheetName("player", sheet);
  }
}

void XBattleState::OnLoadSpriteEnemies(int) {
  if (m_pLineup == nullptr) return;
  // Extra enemy teams copy the sheets of the first; those are found by their kept names.
  const int keepName = GetExtraTeams() != 0;
  for (const XLineupEntry& entry : m_pLineup->XEntry) {
    if (entry.iID == 0) continue;
    const int looks = GetLoadEnemyID(entry.iID);
    const bool zombie = looks >= kFirstZombie;
    const std::string texture =
        zombie ? SheetName("zombie", looks - kFirstZombie + 1) : SheetName("enemy", looks - 105);
    int id = entry.iID;
    std::string description = texture;
    if (zombie)
      GetLoadZombieFile(looks, id, description);
    else
      GetLoadEnemyFile(entry.iID, description);
    AddEnemySheet(id, texture, description, keepName);
  }
}

void XBattleState::OnLoadSpriteZombies(int) {
  if (m_pLineup == nullptr) return;
  for (const XLineupEntry& entry : m_pLineup->XEntry) {
    if (entry.iID == 0) continue;
    const std::string texture = SheetName("zombie", entry.iID - kFirstZombie + 1);
    int id = entry.iID;
    std::string description = texture;
    GetLoadZombieFile(entry.iID, id, description);
    AddEnemySheet(id, texture, description, 0);
  }
}

void XBattleState::SetLoadSpriteStageZombies(int slot) {
  if (m_pLineup == nullptr || slot < 0 || slot >= XLineup::kEntries) return;
  const int id = m_pLineup->XEntry[slot].iID;
  const int skin = id != 0 ? StageSkin(GetLoadEnemyID(id)) : 0;
  if (skin == 0) return;
  const bool known = std::any_of(m_vecZombieSprite.begin(), m_vecZombieSprite.end(),
                                 [id](const VXSPRITE* sheet) { return sheet->iIndex == id; });
  if (known) return;
  if (VXSPRITE* sheet = LoadOwnSheet(SheetName("zombie", skin), "", id)) {
    m_vecZombieSprite.push_back(sheet);
    platform::log("SetLoadSpriteStageZombies %d, %d", id, skin);
  }
}

void XBattleState::SetLoadSpriteSuitsZombies(int side, int family, int unit) {
  if (family < 0 || family > 3) return;
  const int id = kUnitFamilies[family].iFirstObject + unit;
  const int costume = family == 0 ? WornCostume(side, unit) : 0;
  const bool known = std::any_of(
      m_vecZombieSprite.begin(), m_vecZombieSprite.end(),
      [&](const VXSPRITE* sheet) { return sheet->iIndex == id && sheet->iSpare0 == costume; });
  if (known) return;
  char name[64];
  std::snprintf(name, sizeof name, "zombie%02d_%02d", unit + 1, costume + 1);
  VXSPRITE* sheet = LoadOwnSheet(
      costume != 0 ? std::string(name) : SheetName("zombie", UnitSkin(family, unit)), "", id);
  if (sheet == nullptr) return;
  sheet->iSpare0 = costume;
  m_vecZombieSprite.push_back(sheet);
  platform::log("2. SetLoadSpriteSuitsZombies %d, %d, %d \n", side, family, unit);
}

VXSPRITE* XBattleState::SetLoadSpriteBattleShip(int id) {
  const auto known = std::find_if(m_vecBattleShipSprite.begin(), m_vecBattleShipSprite.end(),
                                  [id](const VXSPRITE* sheet) { return sheet->iIndex == id; });
  if (known != m_vecBattleShipSprite.end()) return *known;
  const std::string name = SheetName("box", id > 533 ? id + 467 : id - 427);
  VXSPRITE* sheet = LoadOwnSheet(name, name, id);
  if (sheet == nullptr) return nullptr;
  m_vecBattleShipSprite.push_back(sheet);
  platform::log("SetLoadSpriteBattleShip %d, %d", id,
                static_cast<int>(m_vecBattleShipSprite.size()));
  return sheet;
}

void XBattleState::OnReleaseEnemies() {
  for (VXSPRITE* sheet : m_vecBattleSprite) FreeOwnSheet(sheet);
  m_vecBattleSprite.clear();
}
