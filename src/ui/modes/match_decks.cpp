// The armies of a match: each unit that an opponent may have takes its level from a similar unit of
// the player's, and chance decides who stays at home.

#include <algorithm>
#include <iterator>

#include "app/surface.h"
#include "data/file_io.h"
#include "data/game_params.h"
#include "data/game_singletons.h"
#include "data/play_type.h"
#include "data/unit_families.h"
#include "net/upload_datas.h"
#include "platform/clock.h"
#include "platform/log.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/production/unit_power.h"
#include "ui/battle/scene.h"
#include "ui/battle/stage/stage.h"
#include "ui/modes/match_build.h"
#include "ui/modes/match_steps.h"
#include "ui/modes/vs_slots.h"

namespace {

constexpr int kRandomFamily = 4;
constexpr int kOthers[] = {2, 4, 1, 3, 5};  // allies first

// --- Who fights ---

void SetFamily(int slot, int family) {
  XGameVSPlayer& first = Params().m_XGameVSPlayer[slot][0];
  first.iType = family >= 0 && family <= 3 ? family : 0;
  first.iPlayType = CXGameUIPlayType::GetInstPtr()->GetRandomPlayType();
}

// Armies that are not drawn anew keep their family.
void DrawFamily(const CXGameUIScene& scene, int slot) {
  if (scene.m_iBattleVSmodeSlot[slot] == 0) return;
  const int choice = GetSlotFamily(slot);
  SetFamily(slot, choice == kRandomFamily ? platform::random() % 100 % 4 : choice);
}

// In combat allies field what the player does, and all enemies one family. Units of a player who
// was downloaded into the place would fight beside the drawn ones.
void DrawCombatFamilies(const CXGameUIScene& scene) {
  constexpr int kHeroesChance = 30;
  int enemies = platform::random() % 4;
  if (Roll(kHeroesChance)) enemies = kHeroes;
  for (const int slot : kOthers) {
    XGameVSPlayer(&army)[128] = Params().m_XGameVSPlayer[slot];
    std::fill(std::begin(army), std::end(army), XGameVSPlayer());
    SetFamily(slot, slot % 2 == 1 ? enemies : scene.m_iHeroTab);
  }
}

XMatch PlanMatch(CXGameUIScene& scene, const XMatchRules& rules, const XMatchBands& bands) {
  constexpr int kOften = 99, kOftenChance = 30;  // easy opponents rest as the player does
  XMatch match{scene, rules};
  match.iGrade = GetMatchGrade(rules);
  const int team = GetSave<CXFileIOOptionsExt>()->*rules.pTeamSize;
  match.iTeam = team == 2 || team == 3 ? team : 1;
  match.iFamily = std::clamp(scene.m_iHeroTab, 0, 3);
  match.fBestLevel = GetBestLevel(match.iFamily);
  const XMatchGrade& grade = match.Grade();
  match.XUnits = grade.XUnits;
  match.XShip = grade.XShip;
  match.iRestedHero = grade.iRestedHero;
  const int more = rules.iFamilyLevels[match.GetFamily(1)];
  match.iMoreUnits = grade.iMoreUnits + (grade.bMoreUnits ? more : 0);
  match.iMoreShip = grade.iMoreShip + (grade.bMoreShip ? more : 0);
  const int shares[3] = {bands.iEasyDeck, bands.iMiddleDeck, 100};
  match.fShare = static_cast<float>(shares[match.iGrade]);
  if (match.iGrade != 0) return match;
  match.XUnits.iLeast += bands.iLevels;
  if (Roll(kOftenChance)) match.iRestedHero = kOften;
  return match;
}

// --- Where levels come from ---

// The player's unit whose level an opponent's unit takes.
int GetSource(const XMatch& match, int family, int unit) {
  constexpr int kFurtherHeroes = 14;
  if ((match.iFamily == kHeroes) == (family == kHeroes)) return unit;
  if (match.iFamily == kHeroes) {
    const auto& first = family == kDroids ? match.rules.iDroidSource : match.rules.iOtherSource;
    return unit < static_cast<int>(std::size(first)) ? first[unit] : unit + kFurtherHeroes;
  }
  return GetUnitLikeHero(match.iFamily, unit);
}

// --- Who stays at home ---

// Heroes who rest in all three of the player's decks rest in others' too.
bool IsRestedOut(const XMatch& match, int hero) {
  constexpr int kDecks[] = {kLevelHeroes, 4, 5};
  const int code = kUnitFamilies[kHeroes].iFirstSlot + hero;
  int rests = 0;
  for (const int deck : kDecks)
    for (const XBattleSlot& slot : GetSave<CXFileIOGameExt>()->m_XBattleSlot[deck])
      if (slot.iDeckID == code && slot.bOpen == 0) ++rests;
  return rests >= static_cast<int>(std::size(kDecks)) && Roll(match.iRestedHero);
}

bool IsFirstOut(const XMatch& match, int family, int unit) {
  constexpr int kHeroChance = 50;
  constexpr int kDevilChances[3] = {10, 50, 50};
  if (family == kHeroes && unit < 3) return Roll(kHeroChance);
  return family == kDevils && unit < 6 && Roll(kDevilChances[match.iGrade]);
}

float DrawHeroAgainstHeroes(const XMatch& match, int hero, const XPlayerLevelIO& source) {
  constexpr int kEarly = 20, kHomeChance = 50;
  const XMatchGrade& grade = match.Grade();
  float level = source.fLV;
  const auto drop = [&level](bool out) {
    if (out) level = 0;
  };
  if (source.bBuy == 0) {
    level = match.fBestLevel;
    drop(Roll(grade.iUnownedHero));
    if (hero < kEarly) drop(Roll(grade.iUnownedEarlyHero));
  }
  drop(IsFirstOut(match, kHeroes, hero));
  drop(Roll(kHomeChance));
  drop(IsRestedOut(match, hero));
  drop(IsUnfieldedOut(match, hero));
  return level;
}

float DrawOther(const XMatch& match, int family, int unit, const XPlayerLevelIO& source) {
  const XMatchGrade& grade = match.Grade();
  float level = Roll(grade.iAnyUnit) ? 0 : source.fLV;
  if (source.bBuy == 0) level = Roll(grade.iUnownedUnit) ? 0 : match.fBestLevel;
  return IsFirstOut(match, family, unit) ? 0 : level;
}

float DrawLevel(const XMatch& match, int family, int unit) {
  // Devils may ask for more units than the player's family has; nobody owns those.
  const bool devils = match.rules.bOwnDevils && match.iFamily == kBugs && family == kDevils;
  const LevelFamily group = kUnitFamilies[devils ? kDevils : match.iFamily].eLevels;
  const XPlayerLevelIO& source =
      GetSave<CXFileIOGameExt>()->m_XPlayerLevelIO[group][GetSource(match, family, unit)];
  const bool heroes = family == kHeroes && match.iFamily == kHeroes;
  const float rate = match.DrawLevelRate(match.XUnits);
  float level =
      heroes ? DrawHeroAgainstHeroes(match, unit, source) : DrawOther(match, family, unit, source);
  if (!(heroes && match.rules.bKeepFirstLevel && level <= 1)) level *= rate;
  if (level < 1) level = 0;
  level = std::min(level, GetHighestLevel(GetUnitCap(family, unit), match.iMoreUnits));
  if (match.scene.IsGameModeBattleOut(family, unit, match.iGrade) != 0) level = 0;
  if (family == kHeroes)
    match.scene.SetBattleHeroLVMax(level, unit, match.iMoreUnits, match.iGrade);
  return level;
}

// --- What they wear ---

void DrawCostume(const XMatch& match, XGameVSPlayer& entry, int hero) {
  constexpr int kRareChance = 3;
  constexpr int kChances[3] = {0, 20, 50};
  constexpr int kExp[3] = {0, 0, 50}, kExpSpread[3] = {1, 100, 100};
  if (!CXGameRosters::IsEnableCostumeID(kUnitFamilies[kHeroes].iFirstCard + hero)) return;
  const int own = static_cast<int>(Params().m_XGameVSPlayer[0][hero].XParts[ID_PARTS06].fValue);
  int costume = Roll(kRareChance) ? platform::random() % 2 : 0;
  if (Roll(kRareChance)) costume = std::max(costume, own);
  if (Roll(kChances[match.iGrade])) costume = 1;
  if (costume == 0) return;
  entry.XParts[ID_PARTS06].fLV = static_cast<float>(costume);
  entry.fCostumeExp =
      static_cast<float>(kExp[match.iGrade] + platform::random() % kExpSpread[match.iGrade]);
}

void DrawDeck(const XMatch& match, int slot) {
  XGameVSPlayer(&army)[128] = Params().m_XGameVSPlayer[slot];
  const int family = match.GetFamily(slot);
  for (int unit = 0; unit < match.GetUnitCount(family); ++unit) {
    const float level = DrawLevel(match, family, unit);
    SetMatchUnit(army[unit], family, level);
    DrawPowerUps(army[unit], family, unit, match.iGrade);
    if (family != kHeroes) continue;
    if (match.iFamily == kHeroes)
      platform::log("ID_GROUP_BASE_ENEMY01 %d, %d, %.2f", slot - 1, unit, level);
    DrawCostume(match, army[unit], unit);
    match.scene.SetNewDeckPVPPlayers(slot - 1, unit, level);
  }
}

// --- The whole build ---

void StartBuild(CXGameUIScene& scene, const XMatchRules& rules) {
  int& team = GetSave<CXFileIOOptionsExt>()->*rules.pTeamSize;
  if (team == 0) team = 1;
  GetGameUIStage()->SetBaseStatLV();
  Registry().m_tGamePVPUploadDatas[0].iFamily = scene.m_iHeroTab;
}

void BuildTeams(XMatch match) {
  for (int slot = 1; slot < kVSSlots; ++slot) {
    XGameUploadDatas& player = Registry().m_tGamePVPUploadDatas[slot];
    player.iFamily = Params().m_XGameVSPlayer[slot][0].iType;
    player.iDownloaded = 0;
  }
  if (match.iGrade == 0) Params().ResetGetSuits();
  DrawDecks(match);
  CompleteTeams(match);
  SetMatchReward(match);
}

}  // namespace

bool Roll(int chance) { return CXSurface::IsRandom(100, static_cast<float>(chance)) != 0; }

float GetBestLevel(int family) {
  float best = 0, power = 0;
  for (int unit = 0; unit < kUnitFamilies[family].iCount; ++unit) {
    const XPlayerLevelIO& level = GetUnitLevel(family, unit);
    const float other = level.bBuy != 0 ? GetLeaderPower(family, unit, level) : 0;
    if (other <= power) continue;
    power = other;
    best = level.fLV;
  }
  return best;
}

int GetUnitLikeHero(int family, int hero) {
  constexpr int kUnits[28] = {0, 0, 0, 0, 0, 1, 2, 2, 3, 3, 1, 1, 2, 3,
                              2, 2, 5, 2, 2, 3, 3, 4, 7, 4, 4, 4, 5, 5};
  if (hero >= static_cast<int>(std::size(kUnits))) return 0;
  return hero == 27 && family == kDroids ? 6 : kUnits[hero];
}

int GetMatchGrade(const XMatchRules& rules) {
  const int grade = GetSave<CXFileIOOptionsExt>()->*rules.pGrade;
  return grade == 1 || grade == 2 ? grade : 0;
}

bool XMatch::IsPending(int slot) const {
  return !rules.bOpponents || scene.m_iBattleVSmodeSlot[slot] != 0;
}

int XMatch::GetUnitCount(int family) const {
  return static_cast<int>(static_cast<float>(kUnitFamilies[family].iCount) * fShare / 100);
}

int XMatch::GetFamily(int slot) const {
  return std::clamp(Params().m_XGameVSPlayer[slot][0].iType, 0, 3);
}

float XMatch::DrawLevelRate(const XLevelDraw& draw) const {
  const int spread = iTeam >= Grade().iLargeTeam ? draw.iTeamSpread : draw.iSpread;
  return static_cast<float>(draw.iLeast + platform::random() % spread) * 0.01f;
}

// The missing type id follows once all have been drawn: until then a guest may take the place.
void SetMatchUnit(XGameVSPlayer& entry, int family, float level) {
  entry.iType = family;
  entry.iLV = static_cast<int>(level);
  entry.iObjectID = 0;
}

bool IsUnfieldedOut(const XMatch& match, int hero) {
  const CXGameUIParams& params = Params();
  const auto isIn = [type = kUnitFamilies[kHeroes].iFirstObject + hero](const auto& deck) {
    return std::any_of(std::begin(deck), std::end(deck), [type](const XGameVSPlayer& unit) {
      return unit.iLV != 0 && unit.iObjectID == type;
    });
  };
  return !isIn(params.m_XGameVSPlayer[0]) && !isIn(params.m_XGameNewDeck01[0]) &&
         !isIn(params.m_XGameNewDeck02[0]) && Roll(match.rules.iUnfieldedHero);
}

void DrawDecks(const XMatch& match) {
  for (int slot = 1; slot <= match.LastSlot(); ++slot)
    if (match.IsPending(slot)) DrawDeck(match, slot);
}

XMatchBands DrawMatchBands() {
  XMatchBands bands;
  bands.iLevels = platform::random() % 20 - 25;
  bands.iEasyDeck = 70 + platform::random() % 30;
  bands.iMiddleDeck = 80 + platform::random() % 20;
  return bands;
}

void BuildMatch(CXGameUIScene& scene, const XMatchBands& bands) {
  StartBuild(scene, kVSRules);
  Params().m_iVSValue01 = Params().m_iVSValue02 = 0;
  for (const int slot : kOthers) DrawFamily(scene, slot);
  BuildTeams(PlanMatch(scene, kVSRules, bands));
  FindTeamLeaders(scene);
}

void BuildCombatMatch(CXGameUIScene& scene, const XMatchBands& bands) {
  StartBuild(scene, kCombatRules);
  scene.m_iBattleRewardBase = 0;
  DrawCombatFamilies(scene);
  const XMatch match = PlanMatch(scene, kCombatRules, bands);
  BuildTeams(match);
  FindCombatLeaders(match);
}
