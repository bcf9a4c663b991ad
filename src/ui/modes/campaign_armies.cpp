#include <algorithm>

#include "app/mouse.h"
#include "app/system_basic.h"
#include "app/system_files.h"
#include "data/file_io.h"
#include "data/game_params.h"
#include "data/level_caps.h"
#include "data/play_type.h"
#include "platform/clock.h"
#include "platform/log.h"
#include "render/texture_loader.h"
#include "ui/battle/battle_sheets.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/scene.h"
#include "ui/battle/stage/stage.h"
#include "ui/lobby/elements/battle_ready.h"
#include "ui/modes/campaign_buildings.h"
#include "ui/modes/match_steps.h"

namespace {

using Building = CXCampaignBuildings;

int Between(int low, int high) { return low + platform::random() % (std::max(high - low, 0) + 1); }

VXSPRITE* AddSheet(XSheetList& list, int key, const std::string& name) {
  VXSPRITE* sheet = list.Add(key, CXTextureLoader::Load(name, -1));
  CXTextureLoader::SDF(name, sheet);
  return sheet;
}

// --- Who holds a building ---

void RollEnemy(Building& building, XSheetList& bosses) {
  const XCampaignBuildingInfo& info = building.m_XInfo;
  building.GetSaved().fEarnLV = static_cast<float>(Between(info.iEarnLVMin, info.iEarnLVMax));
  building.m_iBaseLV = Between(info.iBaseLVMin, info.iBaseLVMax);
  building.m_iEnemyFamily = info.iEnemyFamily;
  building.m_iBattleKind = info.iBattleKind;
  std::copy(std::begin(info.iEnemyID), std::end(info.iEnemyID), building.m_iEnemyID);
  const int boss = info.iEnemyID[0];
  constexpr int kBossSheets = 105;  // bosses are numbered on from it
  if (info.iBattleKind == MISSION_BOSSES && boss != 0 && bosses.Find(boss) == nullptr)
    AddSheet(bosses, boss, SheetName("enemy", boss - kBossSheets));
  building.m_pEnemyGear = std::make_unique<XSquadGear>(RollGear(building.GetFamily()));
}

// --- His army ---

constexpr int kMoreLevels = 3;  // than can be bought

constexpr XSquadRules kOthers{.iAnyUnit = 50, .iMoreLevels = kMoreLevels};
constexpr XSquadRules kRules[4] = {  // by family
    {.iAnyUnit = 50, .iFirstHeroes = 50, .iOnceMore = 50, .iMoreLevels = kMoreLevels},
    {.iAnyUnit = 2, .iMoreLevels = kMoreLevels},
    kOthers,
    kOthers};

void RollDeck(XGameVSPlayer (&deck)[128], const Building& building) {
  const int family = building.GetFamily();
  const float level = building.GetSaved().fEarnLV;
  RollSquad(deck, family, kRules[family], level, [level](int) { return XSquadSource{level}; });
  FillThinSquad(deck, family, kMoreLevels, level);
}

// Parts of a base that a ship changes: first the plain base's cap
struct PartCap {
  int iPart, iPlain, iShip;
};
constexpr PartCap kPartCaps[] = {{0, 47, 26}, {1, 37, 18}, {2, 37, 18}, {8, 25, 14}, {10, 25, 14}};

float GetMostPart(int part, bool ship) {
  for (const PartCap& row : kPartCaps)
    if (row.iPart == part) return static_cast<float>(ship ? row.iShip : row.iPlain);
  return GetHighestLevel(GetPartCap(part), 2);
}

void RollBase(XGameVSPlayer* parts, const Building& building, bool exact) {
  const bool ship = parts[0].iShipIndex > 0;
  const int level = building.m_iBaseLV;
  for (int part = 0; part < kBaseParts; ++part)
    parts[part].iLV =
        exact ? level : RollBasePart(static_cast<float>(level), GetMostPart(part, ship));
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
  GetSystemFiles()->LoadFileTXT("context_colony01", kTextColony);
  GetSystemFiles()->LoadFileTXT("context_colony02", kTextColonyHints);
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
  GetSystemFiles()->ResetGameUIFileTXT(kTextColony);
  GetSystemFiles()->ResetGameUIFileTXT(kTextColonyHints);
}

void CXGameUIScene::ReleaseCampaignBuilding() {
  m_pSelectBuilding = m_pLastBuilding = nullptr;
  m_pXBuildingButton.reset();
  m_vCampaignBuildings.clear();
}

int GetColonyTeam() {
  const CXGameUIParams& params = Params();
  switch (params.m_iStageKind) {
    case 1: return 2;
    case 2: return 3;
    case MISSION_TIME:
      return params.m_iStageValue == 1 || params.m_iStageValue == 2 ? params.m_iStageValue + 1 : 1;
    case MISSION_BOSSES: return 0;
    default: return 1;
  }
}

// The enemy sides of the battle for the chosen building
void CXGameUIScene::CreateCampaignPlayer() {
  CXGameUIParams& params = Params();
  if (m_pSelectBuilding == nullptr) {
    params.m_iCampaignPlay = 0;
    return;
  }
  const Building& building = *m_pSelectBuilding;
  const bool timed = params.m_iStageKind == MISSION_TIME;
  const int end = 2 * std::max(GetColonyTeam(), 1);
  ForgetArmies();
  params.ResetGetSuits();
  for (int side = 1; side < end; side += 2) {
    RollDeck(params.m_XGameVSPlayer[side], building);
    params.m_XGameVSPlayer[side][0].iPlayType = timed ? 0 : building.m_iEnemyPlayType;
    if (building.HasShip()) params.m_XGameVSBase[side][0].iShipIndex = 1;
    GiveGear(side, building.GetFamily(), *building.m_pEnemyGear, false);
    SetEnemySuitsLV(side, side + 1);
  }
  GetGameUIStage()->SetBaseStatLV();
  for (int side = 1; side < end; side += 2) RollBase(params.m_XGameVSBase[side], building, timed);
}
