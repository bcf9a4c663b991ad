#include <algorithm>

#include "app/mouse.h"
#include "app/surface.h"
#include "app/system_basic.h"
#include "app/system_files.h"
#include "data/file_io.h"
#include "data/game_params.h"
#include "data/level_caps.h"
#include "data/play_type.h"
#include "data/unit_families.h"
#include "platform/clock.h"
#include "platform/log.h"
#include "render/texture_loader.h"
#include "ui/battle/battle_sheets.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/scene.h"
#include "ui/battle/stage.h"
#include "ui/modes/campaign_buildings.h"
#include "ui/modes/match_steps.h"

namespace {

using Building = CXCampaignBuildings;

constexpr int kMapTexts = 21, kHintTexts = 22;
constexpr int kBossBattle = 8;
constexpr int kFirstSuit = 100145, kSuits = 20;
constexpr int kPowerUps[3] = {0, 2, 4};  // factory items 225, 227 and 229
constexpr int kBaseParts = 13;
constexpr int kNations = 235;

bool Roll(int percent) { return CXSurface::IsRandom(100, static_cast<float>(percent)) != 0; }

int Between(int low, int high) { return low + platform::random() % (std::max(high - low, 0) + 1); }

VXSPRITE* AddSheet(XSheetList& list, int key, const std::string& name) {
  VXSPRITE* sheet = list.Add(key, CXTextureLoader::Load(name, -1));
  CXTextureLoader::SDF(name, sheet);
  return sheet;
}

// --- Who holds a building ---

int RollNation() {
  constexpr int kNear = 10;
  int nation =
      GetSave<CXFileIOOptionsExt>()->m_iCurrentNation + platform::random() % kNear - kNear / 2;
  if (Roll(20)) nation = platform::random() % kNations;
  return std::clamp(nation, 0, kNations - 1);
}

void RollSuits(Building& building) {
  building.m_pEnemySuits = std::make_unique<Building::XSuits>();
  Building::XSuits& suits = *building.m_pEnemySuits;
  const int family = building.GetFamily();
  if (family == kHeroes) suits.worn[kMachineHero].iPilotLV = Roll(5) ? platform::random() % 5 : 0;
  for (int unit = 0; unit < kUnitFamilies[family].iCount; ++unit)
    for (int place = 0; place < 2; ++place)
      suits.worn[unit].iSuitsID[place] = Roll(30) ? kFirstSuit + platform::random() % kSuits : 0;
  for (float& level : suits.levels)
    level = Roll(30) ? static_cast<float>(1 + platform::random() % 12) : 0;
}

void RollEnemy(Building& building, XSheetList& bosses) {
  const XCampaignBuildingInfo& info = building.m_XInfo;
  building.m_iEnemyNation = RollNation();
  building.GetSaved().fEarnLV = static_cast<float>(Between(info.iEarnLVMin, info.iEarnLVMax));
  building.m_iBaseLV = Between(info.iBaseLVMin, info.iBaseLVMax);
  building.m_iEnemyFamily = info.iEnemyFamily;
  building.m_iBattleKind = info.iBattleKind;
  std::copy(std::begin(info.iEnemyID), std::end(info.iEnemyID), building.m_iEnemyID);
  const int boss = info.iEnemyID[0];
  constexpr int kBossSheets = 105;  // bosses are numbered on from it
  if (info.iBattleKind == kBossBattle && boss != 0 && bosses.Find(boss) == nullptr)
    AddSheet(bosses, boss, SheetName("enemy", boss - kBossSheets));
  for (int& flag : building.m_iEnemyPartFlag) flag = Roll(25);
  RollSuits(building);
}

// --- His army ---

int GetSides() {
  const CXGameUIParams& params = Params();
  switch (params.m_iStageKind) {
    case 1: return 2;
    case 2: return 3;
    case 3:
      return params.m_iStageValue == 1 || params.m_iStageValue == 2 ? params.m_iStageValue + 1 : 1;
    default: return 1;
  }
}

float Vary(float level, int from, int spread) {
  return level * static_cast<float>(from + platform::random() % spread) / 100;
}

bool StaysAway(int family, int unit) {
  constexpr int kFirstHeroes = 3;
  if (family == kDroids) return Roll(2);
  bool away = Roll(50);
  if (family != kHeroes) return away;
  if (unit < kFirstHeroes) away |= Roll(50);
  return away | Roll(50);
}

float GetMostLevel(int family, int unit) { return GetHighestLevel(GetUnitCap(family, unit), 3); }

void RollParts(XGameVSPlayer& entry, int family, int unit) {
  for (int part = 0; part < 3; ++part)
    entry.XParts[part].fLV =
        std::min(static_cast<float>(platform::random() % 10), GetPowerUpCap(family, unit, part));
  const bool cheap = Roll(30 + platform::random() % 20) && HasHalfCost(family, unit);
  entry.XParts[ID_PARTS04].fLV = cheap ? 1 : 0;
}

// Nobody defends a building with less than four units.
void FillThinDeck(XGameVSPlayer* deck, int family, float level) {
  constexpr int kLeast = 4;
  const int count = kUnitFamilies[family].iCount;
  if (std::count_if(deck, deck + count, [](const XGameVSPlayer& e) { return e.iLV != 0; }) >=
      kLeast)
    return;
  for (int unit = 0; unit < count; ++unit)
    deck[unit].iLV =
        static_cast<int>(std::clamp(Vary(level, 80, 90), 1.0f, GetMostLevel(family, unit)));
}

void RollDeck(XGameVSPlayer* deck, const Building& building) {
  const int family = building.GetFamily();
  const float level = building.GetSaved().fEarnLV;
  for (int unit = 0; unit < kUnitFamilies[family].iCount; ++unit) {
    XGameVSPlayer& entry = deck[unit];
    entry.iType = family;
    entry.iObjectID = 0;
    const float own = Vary(StaysAway(family, unit) ? 0 : level, 80, 90);
    entry.iLV = static_cast<int>(std::min(own, GetMostLevel(family, unit)));
    RollParts(entry, family, unit);
  }
  FillThinDeck(deck, family, level);
}

// Parts of a base that a ship changes: first the plain base's cap
struct PartCap {
  int iPart, iPlain, iShip;
};
constexpr PartCap kPartCaps[] = {{0, 47, 26}, {1, 37, 18}, {2, 37, 18}, {8, 25, 14}, {10, 25, 14}};

int GetMostPart(int part, bool ship) {
  for (const PartCap& row : kPartCaps)
    if (row.iPart == part) return ship ? row.iShip : row.iPlain;
  return static_cast<int>(GetHighestLevel(GetPartCap(part), 2));
}

void RollBase(XGameVSPlayer* parts, const Building& building, bool exact) {
  for (int part = 0; part < kBaseParts; ++part) {
    const auto level = static_cast<float>(building.m_iBaseLV);
    const int most = GetMostPart(part, parts[0].iShipIndex > 0);
    parts[part].iLV =
        exact ? building.m_iBaseLV : std::min(static_cast<int>(Vary(level, 100, 120)), most);
  }
}

void Equip(int side, const Building& building) {
  CXGameUIParams& params = Params();
  for (int i = 0; i < 3; ++i) {
    XGameBattleFactoryItem& item = params.m_XBattleFactoryItem[side][kPowerUps[i]];
    item.iLV = item.bOwned = building.m_iEnemyPartFlag[i];
  }
  const int family = building.GetFamily();
  for (int unit = 0; unit < kUnitFamilies[family].iCount; ++unit) {
    if (params.m_XGameVSPlayer[side][unit].iLV == 0) continue;
    const XGameGetSuits& worn = building.m_pEnemySuits->worn[unit];
    XGameGetSuits& suits = params.m_XGameGetSuits[side][unit];
    std::copy(std::begin(worn.iSuitsID), std::end(worn.iSuitsID), suits.iSuitsID);
    suits.iPilotLV = worn.iPilotLV;
  }
  const auto& levels = building.m_pEnemySuits->levels;
  std::copy(std::begin(levels), std::end(levels), params.m_fVSSuitsLV[side]);
}

}  // namespace

void CXGameUIScene::CreateCampaignVxSprite() {
  ReleaseCampaignVxSprite();
  m_vCampaignSheets = std::make_unique<XSheetList>();
  m_vCampaignEnemySheets = std::make_unique<XSheetList>();
  for (int sheet = 0; sheet < 3; ++sheet)
    AddSheet(*m_vCampaignSheets, sheet, SheetName("ui_map", sheet + 1));
  CreateCampaignBuildings();
  m_pCampaignFxManager = std::make_unique<CXCampaignFxManager>();
  GetSystemFiles()->LoadFileTXT("context_colony01", kMapTexts);
  GetSystemFiles()->LoadFileTXT("context_colony02", kHintTexts);
}

// Whoever holds a building changes with every visit.
void CXGameUIScene::CreateCampaignBuildings() {
  platform::log("iCampaignBuildingMax, iSize %d, %d", kBuildings, kBuildings);
  for (int i = 0; i < kBuildings; ++i) {
    auto building = std::make_unique<Building>(i);
    building->m_iEnemyPlayType = CXGameUIPlayType::GetInstPtr()->GetRandomPlayType();
    if (building->m_bConquered == 0) RollEnemy(*building, *m_vCampaignEnemySheets);
    m_vCampaignBuildings.push_back(std::move(building));
  }
  m_pXBuildingButton = std::make_unique<CXButton[]>(kBuildings);
  // The lower ones stand in front
  std::stable_sort(
      m_vCampaignBuildings.begin(), m_vCampaignBuildings.end(),
      [](const auto& a, const auto& b) { return a->m_XInfo.iMapY < b->m_XInfo.iMapY; });
  StoreSave<CXFileIOCampaignBuildings>();
}

void CXGameUIScene::ReleaseCampaignVxSprite() {
  if (!m_vCampaignSheets) return;
  m_pCampaignFxManager.reset();  // shows frames of the sheets
  m_vCampaignSheets.reset();
  m_vCampaignEnemySheets.reset();
  ReleaseCampaignBuilding();
  GetSystemFiles()->ResetGameUIFileTXT(kMapTexts);
  GetSystemFiles()->ResetGameUIFileTXT(kHintTexts);
}

void CXGameUIScene::ReleaseCampaignBuilding() {
  m_pSelectBuilding = m_pLastBuilding = nullptr;
  m_pXBuildingButton.reset();
  m_vCampaignBuildings.clear();
}

// The enemy sides of the battle for the chosen building
void CXGameUIScene::CreateCampaignPlayer() {
  constexpr int kTimeLimit = 3;
  CXGameUIParams& params = Params();
  if (m_pSelectBuilding == nullptr) {
    params.m_iCampaignPlay = 0;
    return;
  }
  const Building& building = *m_pSelectBuilding;
  const bool timed = params.m_iStageKind == kTimeLimit;
  const int end = 2 * GetSides();
  std::fill_n(params.m_XGameVSBase[1], 128, XGameVSPlayer());
  params.ResetGetSuits();
  for (int side = 1; side < end; side += 2) {
    XGameVSPlayer* deck = params.m_XGameVSPlayer[side];
    deck[0].iPlayType = timed ? 0 : building.m_iEnemyPlayType;
    if (building.HasShip()) params.m_XGameVSBase[side][0].iShipIndex = 1;
    RollDeck(deck, building);
    Equip(side, building);
    SetEnemySuitsLV(side, side + 1);
  }
  GetGameUIStage()->SetBaseStatLV();
  for (int side = 1; side < end; side += 2) RollBase(params.m_XGameVSBase[side], building, timed);
}
