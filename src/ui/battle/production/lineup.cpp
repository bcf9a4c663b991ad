#include "ui/battle/production/lineup.h"

#include <algorithm>
#include <cstdio>

#include "battle/objects/create_obj.h"
#include "battle/structures/box.h"
#include "battle/units/unit_place.h"
#include "data/extra_teams.h"
#include "data/file_io.h"
#include "data/game_params.h"
#include "data/game_singletons.h"
#include "data/play_type.h"
#include "data/state_loader.h"
#include "platform/log.h"
#include "platform/picture.h"
#include "render/texture_loader.h"
#include "ui/battle/battle_sheets.h"
#include "ui/battle/battle_state.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/stage/stage.h"

namespace {

bool IsSecondStageSeason() { return CXGameUISingletons::GetInstPtr()->m_iSeasonStage == 1; }
bool IsSecondWaveSeason() { return CXGameUISingletons::GetInstPtr()->m_iSeasonWave == 1; }

// The stage that chooses line-up and background, its season, and its place in the season's table.
struct StageNumber {
  int stage = 0;
  int season = 0;
  int index = 0;
};

StageNumber FindStage() {
  const CXGameUIParams& params = Params();
  const int mode = params.m_iGameMode;
  StageNumber at;
  at.stage = mode == MODE_SHARK                          ? params.m_iCurrentShark
             : mode == MODE_WAVE || mode == MODE_ZOMBIES ? 0
                                                         : params.m_iCurrentStage;
  constexpr int kMost = 1000000000;
  at.stage = std::clamp(at.stage, 0, kMost);  // saves can hold any number
  at.season = std::min(at.stage / 100, 3);
  at.index = at.stage - 100 * at.season;
  if (mode == MODE_STAGE) {
    if (IsSecondStageSeason()) {
      at.season = std::min(at.stage / 100, 4);
      at.index = at.stage - 100 * at.season;
      at.index %= at.season == 3 && at.stage > 329 ? 30 : 100;
      platform::log("STAGE_SEASON02 %d, %d, %d", at.stage, at.season, at.index);
    } else if (at.stage > 329) {
      at.index %= 30;
    }
    if (params.m_iStageKind == MISSION_BOSSES) at.index = 0;
  }
  if (mode == MODE_SHARK && at.stage > 329) at.index %= at.stage > 999 ? 100 : 30;
  at.index = std::clamp(at.index, 0, kLineupStages - 1);
  return at;
}

const XLineup* ChooseLineup(const StageNumber& at) {
  constexpr int kSecondRun = 4, kFirstRunStages = 1000;
  const CXGameUIParams& params = Params();
  const int boss = params.m_iMissionParams[2];
  switch (params.m_iGameMode) {
    case MODE_STAGE:
      if (params.m_iStageKind == MISSION_BOSSES) return &MissionLineup(boss);
      // Missions are hard enough without the champion.
      return &StageLineup(IsSecondStageSeason() ? kSecondRun : at.season, at.index,
                          params.m_iStageKind == MISSION_NONE);
    case MODE_WAVE: return &WaveLineup(IsSecondWaveSeason());
    case MODE_COLONY:
      return params.m_iStageKind == MISSION_BOSSES && boss >= 0 && boss <= 2 ? &MissionLineup(boss)
                                                                             : nullptr;
    case MODE_ZOMBIES: return &ZombiesLineup();
    case MODE_SHARK:
      if (at.stage < kFirstRunStages) return &StageLineup(at.season, at.index);
      // Bosses of its first stage are invincible again and again: no march would get past them.
      return &StageLineup(kSecondRun, std::max(at.index, 1));
    default: return nullptr;  // the enemies come from decks
  }
}

const XLineup* ChooseExpiry() {
  if (Params().m_iGameMode == MODE_WAVE) return &WaveExpiry(IsSecondWaveSeason());
  return Params().m_iGameMode == MODE_ZOMBIES ? &ZombiesExpiry() : nullptr;
}

bool IsBossStage(int stage) {
  const CXGameUIParams& params = Params();
  const int mode = params.m_iGameMode;
  const bool never =
      mode == MODE_VS || mode == MODE_COMBAT || mode == MODE_COLONY || params.IsBaseMarch();
  return stage > 1000 && stage % 10 == 0 && !never;
}

// Kind of the background by the stage, in turns of 14.
constexpr int kBackgrounds[14] = {0, 0, 0, 0, 0, 0, 6, 11, 11, 6, 6, 11, 6, 11};
constexpr int kBackgrounds2[14] = {0, 0, 0, 3, 0, 5, 6, 11, 8, 6, 6, 11, 6, 11};
constexpr int kSharkBackgrounds[14] = {11, 11, 0, 0, 11, 11, 6, 6, 6, 11, 11, 11, 11, 11};
constexpr int kMapChoices[5] = {0, 11, 6, 5, 8};  // VS and combat

int StageBackground(int turn) {
  const int d = (IsSecondStageSeason() ? kBackgrounds2 : kBackgrounds)[turn];
  switch (Params().m_iStageKind) {
    case 1:
    case 2: return 0;
    case MISSION_TIME: return 8;
    case MISSION_FIRES: return 6;
    case MISSION_CLOUDS: return 0;
    case MISSION_BOSSES: return d % 2 == 1 ? 5 : 9;
    case MISSION_MARCH: return 13;
    default: return d;
  }
}

int ChooseBackground(int stage) {
  const CXFileIOOptionsExt& options = *GetSave<CXFileIOOptionsExt>();
  switch (Params().m_iGameMode) {
    case MODE_STAGE: return StageBackground(stage % 14);
    case MODE_WAVE: return IsSecondWaveSeason() ? 5 : 3;
    case MODE_VS: return kMapChoices[std::clamp(options.m_iVSAreaStep, 0, 4)];
    case MODE_COMBAT: return kMapChoices[std::clamp(options.m_iCombatRewardStep, 0, 4)];
    case MODE_SHARK:
      return Params().m_iStageKind == MISSION_TIME ? 9 : kSharkBackgrounds[stage / 30 % 14];
    default: return 0;
  }
}

std::vector<int> BackgroundLayers(int kind) {
  if (kind == 8) return {1, 2, 3, 4, 5};
  if (kind >= 5 && kind <= 11) return {1, 2, 4, 5};
  return kind < 2 || kind == 4 ? std::vector{1, 2, 3} : std::vector{1, 2};
}

std::string BackgroundName(int kind, int layer) {
  char name[64];
  std::snprintf(name, sizeof name, "backgnd%02d_%02d", kind + 1, layer);
  return name;
}

// Which sheet of its own a mission's boss is drawn with, and where its stat record stands.
struct BossSheet {
  int first, last;
  const char* pattern;
  int number;  // added to the id for the file
  int table;
  int state;  // added to the id for the record
};
constexpr BossSheet kBossSheets[] = {
    {37, 53, "player", 0, kStatePlayer, 0},       {406, 420, "enemy", -105, kStateEnemy, -105},
    {723, 724, "enemy", -614, kStateEnemy, 9287}, {733, 734, "enemy", -524, kStateEnemy, 9476},
    {735, 749, "enemy", -434, kStateEnemy, 9566},
};

void LoadBossSheet(int boss) {
  for (const BossSheet& row : kBossSheets) {
    if (boss < row.first || boss > row.last) continue;
    if (CXStateLoader::GetInstPtr()->GetXState(row.table, boss + row.state) == nullptr) return;
    const std::string name = SheetName(row.pattern, boss + row.number);
    platform::log("Boss png Name, %s", name.c_str());
    _MyBitmap* bitmap = CXTextureLoader::Load(name, -1);
    if (bitmap == nullptr) return;
    XSheetList& sheets = CXGameUIPlayType::GetInstPtr()->m_vecBattlePlayer[1];
    CXTextureLoader::SDF(name, sheets.Add(boss, bitmap));
  }
}

struct BossLevel {
  float level = 0;
  float spread = 0.5f;
};

BossLevel FindBossLevel() {
  CXGameUIParams& params = Params();
  BossLevel result;
  if (params.m_iGameMode == MODE_STAGE) {
    const auto stage = static_cast<float>(params.GetCurrentStage());
    params.m_iCurrentWave = static_cast<int>(stage * 0.1f);
    result.level = std::clamp(stage * 0.03f, 0.1f, 50.0f);
    if (params.m_fMissionValue02 != 0) result.spread = params.m_fMissionValue02;
  } else if (params.m_iGameMode == MODE_SHARK) {
    result.level = 1 + static_cast<float>(params.m_iCurrentShark) * params.m_fGamePlayParams[1];
  } else {
    const int group = std::clamp(params.m_iCampaignValue01, 0, 7);
    const int building = std::clamp(params.m_iCampaignBuilding, 0, 511);
    // A boss stands alone against an army whose units have the level that the map tells.
    const float saved = GetSave<CXFileIOCampaignBuildings>()->m_XBuildings[group][building].fEarnLV;
    const float level = saved > 0 ? std::min(saved, 85.0f) : 0;
    params.m_iCurrentWave = static_cast<int>(level);
    result.level = 300 * level;
  }
  return result;
}

// Shots that a mission's boss throws.
struct BossShot {
  int item, slot, texture, description;
};
constexpr BossShot kBossShots[] = {{239, kSheetMeteorEnemy, 4, 3},
                                   {240, kSheetLightningEnemy, 6, 5},
                                   {242, kSheetZombieBombEnemy, 8, 7}};

}  // namespace

void ExpectBackground() {
  const int kind = ChooseBackground(FindStage().stage);
  std::vector<std::string> files;
  for (const int layer : BackgroundLayers(kind))
    files.push_back(BackgroundName(kind, layer) + ".png");
  platform::expectTextures(files);
}

void XBattleState::OnLoadBattleObjects() {
  CXGameUIParams& params = Params();
  const StageNumber at = FindStage();
  m_iLineup = at.index;
  m_pLineup = ChooseLineup(at);
  m_pExpiry = ChooseExpiry();
  platform::log("1. m_iStageGameUnitsEnemy01, (%d, %d, %d)", at.season + 1, at.stage + 1,
                at.index + 1);

  m_bBossStage = IsBossStage(at.stage);
  if (m_bBossStage != 0) AddBattleSheet("box103", "box102", 530);

  const int background = ChooseBackground(at.stage);
  GetGameUIStage()->m_iBackGndStageID = background;
  platform::log("m_iBackGndStageID, %d %d", background, params.m_iGameMode);
  LoadBackgroundSheets(background);
  LoadMissionSheets();
}

void XBattleState::AddBattleSheet(const std::string& name, const std::string& description, int id) {
  if (GetBattleSheet(id) != nullptr) return;
  if (VXSPRITE* sheet = LoadOwnSheet(name, description, id)) m_vecBattleSprite.push_back(sheet);
}

void XBattleState::LoadBackgroundSheets(int kind) {
  constexpr int kSheet = 583;
  for (const int layer : BackgroundLayers(kind)) {
    const std::string name = BackgroundName(kind, layer);
    AddBattleSheet(name, layer == 3 ? BackgroundName(kind, 1) : name, kSheet + layer);
  }
}

void XBattleState::LoadMissionSheets() {
  const CXGameUIParams& params = Params();
  const int mode = params.m_iGameMode;
  if (mode != MODE_STAGE && mode != MODE_COLONY && mode != MODE_SHARK) return;
  const int props = mode == MODE_SHARK ? params.m_iMissionParams[1] : params.m_iStageKind;
  if (props == MISSION_FIRES) AddBattleSheet("box01", "box01", 428);
  if (props == MISSION_CLOUDS) AddBattleSheet("box03", "box03", 430);
  if (params.m_iStageKind != MISSION_BOSSES || params.m_iMissionParams[0] == 0) return;
  LoadBossSheet(params.m_iMissionParams[0]);
  CreateMissionBosses();
  for (const BossShot& shot : kBossShots)
    if (params.m_iMissionParams[3] == shot.item)
      LoadWindowSheet(shot.slot, SheetName("shoot", shot.texture),
                      SheetName("shoot", shot.description));
}

void XBattleState::LoadWindowSheet(int slot, const std::string& name,
                                   const std::string& description) {
  if (m_pXWindowSprite[slot] != nullptr) return;
  m_pXWindowSprite[slot] = LoadOwnSheet(name, description, 0);
  m_bOwnsWindowSprite[slot] = m_pXWindowSprite[slot] != nullptr;
}

void XBattleState::CreateMissionBosses() {
  CXGameUIParams& params = Params();
  const BossLevel level = FindBossLevel();
  CXBox* base = m_pXBase[1] != nullptr ? m_pXBase[1]->AsBox() : nullptr;
  if (base == nullptr) return;
  const int count = std::min(params.m_iMissionParams[1], 8);
  for (int i = 0; i < count; ++i) {
    CXObj* made = CXCreateObj::SetGroup(params.m_iMissionParams[0], kGroupEnemy);
    CXPlayer* boss = made != nullptr ? made->AsPlayer() : nullptr;
    if (boss == nullptr) return;
    boss->SetMotion(1);
    boss->m_vTransform = base->m_vTransform;
    boss->m_vTransform.x -= 1000;
    boss->m_vTransform.z += static_cast<float>((60 * i - 30) * (count - 1)) - 0.01f;
    boss->m_fAIScale = level.spread;
    boss->m_fJumpDown = 180;
    boss->m_iSideIndex = base->m_iBaseIndex;
    boss->m_iUnitFamily = kFamilyNone;
    // Those of a march are there only once it has come to them.
    if (params.m_iGameMode == MODE_SHARK) boss->m_bEnable = boss->m_bDamageEnable = 0;
    boss->m_fLV = level.level;
    if (boss->m_bFly == 1) {
      boss->m_vTransform.y = kFloorLine - boss->m_fFlyHeight;
      boss->m_fJumpDown = 0;
    }
    boss->m_iBossID = boss->m_iType;
    params.m_llBattleValues[i] = boss;
  }
}

void XBattleState::OnLoadEnemies() {
  const CXGameUIParams& params = Params();
  const bool mission = params.m_iGameMode == MODE_STAGE && MayHaveExtraTeams(params.m_iStageKind);
  if (params.m_iGameMode == MODE_COMBAT || (params.m_iBattleTeamMode != 0 && !mission)) return;
  if (params.m_iGameMode == MODE_ZOMBIES)
    OnLoadSpriteZombies(m_iLineup);
  else
    OnLoadSpriteEnemies(m_iLineup);
}
