// What a match pays, how long its build takes, and who leads each side.

#include <algorithm>
#include <iterator>

#include "app/system_files.h"
#include "data/file_io.h"
#include "data/game_params.h"
#include "data/game_singletons.h"
#include "data/item_ids.h"
#include "data/play_type.h"
#include "data/state_loader.h"
#include "data/unit_families.h"
#include "net/upload_datas.h"
#include "platform/log.h"
#include "ui/battle/production/unit_power.h"
#include "ui/battle/scene.h"
#include "ui/modes/match_build.h"
#include "ui/modes/match_steps.h"
#include "ui/modes/vs_slots.h"

namespace {

XGameUploadDatas& Player(int slot) { return Registry().m_tGamePVPUploadDatas[slot]; }

// The worn number comes from other players too.
int GetCostume(const XGameVSPlayer& unit) {
  constexpr float kLast = 63;
  if (unit.iType != kHeroes) return 0;
  return static_cast<int>(std::clamp(unit.XParts[ID_PARTS06].fLV, 0.0f, kLast));
}

bool HasItem(int slot, int item) {
  return Params().m_XBattleFactoryItem[slot][item - kFirstFactoryItem].iLV != 0;
}

// --- Reward ---

float GetAttacks(int slot, int entry) {
  constexpr float kMost = 20'000'000;
  const XGameVSPlayer& unit = Params().m_XGameVSPlayer[slot][entry];
  const int family = std::clamp(unit.iType, 0, 3), number = UnitOfType(family, unit.iObjectID);
  const auto weigh = [&](int attack) {
    const float power = GetAttackPower(family, number, static_cast<float>(unit.iLV), attack);
    return GetWornPower(power, family, number, attack,
                        {.iCostume = GetCostume(unit), .iCostumeSide = slot});
  };
  float power = weigh(0);
  if (family == kHeroes) power = (power + weigh(1)) * (unit.iMechanicID != 0 ? 0.48f : 0.4f);
  if (family == kDevils) power *= 0.5f;
  return std::clamp(power, 0.0f, kMost);
}

// What a side adds to the gold of a win, or takes from it on the player's side.
struct XSideWorth {
  float fLevels = 0, fAttacks = 0;
};

XSideWorth WeighSide(int slot, float weight) {
  XSideWorth worth;
  for (int entry = 0; entry < kArmyEntries; ++entry) {
    const XGameVSPlayer& unit = Params().m_XGameVSPlayer[slot][entry];
    if (unit.iLV == 0) continue;
    const XGameGetSuits& suits = Params().m_XGameGetSuits[slot][entry];
    const int worn = (suits.iSuitsID[0] != 0) + (suits.iSuitsID[1] != 0);
    worth.fAttacks += GetAttacks(slot, entry);
    worth.fLevels += static_cast<float>(unit.iLV + 20 * worn) * weight;
    worth.fLevels += static_cast<float>(5 * suits.iPilotLV);
  }
  return worth;
}

// Only allies who were listed make a win cheaper, and listed enemies make it dearer.
XSideWorth WeighTeams(int team) {
  constexpr float kListedWeight = 1.5f;
  constexpr float kEnemyShare = 0.00001f, kAllyShare = 0.000003f;
  XSideWorth sum;
  for (int slot = 0; slot < 2 * team; ++slot) {
    const bool enemy = slot % 2 == 1, listed = Player(slot).iLoadedLeader != 0;
    if (!enemy && !listed) continue;
    const XSideWorth side = WeighSide(slot, enemy && listed ? kListedWeight : 1);
    sum.fLevels += enemy ? side.fLevels : -side.fLevels;
    sum.fAttacks += enemy ? side.fAttacks * kEnemyShare : -side.fAttacks * kAllyShare;
  }
  return {std::max(sum.fLevels, 0.0f), std::max(sum.fAttacks, 0.0f)};
}

float WeighItems(int team) {
  constexpr int kPairs[] = {kFactoryLife, kFactoryAttack, kFactorySkill};
  int worth = 0;
  for (int slot = 1; slot < 2 * team; slot += 2)
    for (int pair = 0; pair < 3; ++pair)
      if (HasItem(slot, kPairs[pair])) worth += 20 + 10 * pair;
  for (int item = kFirstDearItem; item <= kLastFactoryItem; ++item)
    if (HasItem(1, item)) worth += 10;
  return static_cast<float>(worth);
}

// --- Costumes ---

// Loading them all at once would hold a frame up. Opponents share textures, so each hero's costume
// comes for all of them together.
void LoadCostumes(int frames) {
  CXGameUIPlayType& sheets = *CXGameUIPlayType::GetInstPtr();
  const auto isMissing = [&](int slot, int hero) {
    const XGameVSPlayer& unit = Params().m_XGameVSPlayer[slot][hero];
    const int costume = unit.iLV != 0 ? GetCostume(unit) : 0;
    return costume != 0 && sheets.m_vecBattleCostume[slot].Find(2 * hero + costume) == nullptr;
  };
  std::vector<int> heroes;
  for (int hero = 0; hero < kArmyEntries; ++hero)
    for (int slot = 1; slot < kVSSlots; ++slot)
      if (isMissing(slot, hero)) {
        heroes.push_back(hero);
        break;
      }
  heroes.resize((heroes.size() + static_cast<size_t>(frames) - 1) / static_cast<size_t>(frames));
  for (const int hero : heroes)
    for (int slot = 1; slot < kVSSlots; ++slot)
      if (isMissing(slot, hero))
        sheets.CreateBattleCostume(slot, hero, GetCostume(Params().m_XGameVSPlayer[slot][hero]));
}

// False while opponents are asked for.
bool CountFrames(CXGameUIScene& scene, bool waiting) {
  constexpr int kFrames = 10;
  if (waiting) {
    if (scene.m_iBattleVSmodeWait != 0) ++scene.m_iBattleVSmodeWait;
    return false;
  }
  int& frame = scene.m_iBattleVSmodeMatch;
  if (frame != 0) LoadCostumes(std::max(kFrames + 1 - frame, 1));
  if (frame != 0 && ++frame > kFrames) {
    frame = scene.m_iBattleVSmodeRewardFixed = 0;
    std::fill(std::begin(scene.m_iBattleVSmodeSlot), std::end(scene.m_iBattleVSmodeSlot), 0);
  }
  scene.m_iBattleVSmodeTeam = 0;
  return true;
}

// --- Leaders ---

struct XLeader {
  int iUnit = 0;  // within the side's family
  int iEntry = 0;
  int iCostume = 0;
  float fLevel = 0, fPower = 0;
};

float GetPower(int slot, int entry, const XGameVSPlayer& record, int unit, float level,
               int costume) {
  const int family = record.iType, attack = family == kHeroes ? 1 : 0;
  float power = GetAttackPower(family, unit, level, attack);
  const XStatePlayer* state = GetUnitState(family, unit);
  if (family == kHeroes && state != nullptr)
    power += state->GetAttack(attack)->fAP * record.XParts[ID_PARTS03].fLV * state->fAPParam;
  return GetWornPower(
      power, family, unit, attack,
      {.iCostume = costume, .iSuitsSide = slot, .iCostumeSide = slot, .iEntry = entry});
}

// `entry` is where the unit stands in its deck.
void Compare(CXGameUIScene& scene, int grade, int slot, int entry, const XGameVSPlayer& record,
             XLeader& leader) {
  const int family = Player(slot).iFamily;
  if (record.iLV == 0 || record.iObjectID == 0 || record.iType != family) return;
  const int unit = UnitOfType(family, record.iObjectID);
  // The player's own units have their levels and costumes in the save.
  const XPlayerLevelIO* saved = slot == 0 ? &GetUnitLevel(family, unit) : nullptr;
  float level = saved != nullptr ? saved->fLV : static_cast<float>(record.iLV);
  level = std::min(level, GetHighestLevel(GetUnitCap(family, unit)));
  if (family == kHeroes) scene.SetBattleHeroLVMax(level, unit, 0, grade);
  int costume = GetCostume(record);
  if (saved != nullptr && family == kHeroes)
    costume = static_cast<int>(saved->XParts[ID_PARTS06].fLV);
  const float power = GetPower(slot, saved != nullptr ? unit : entry, record, unit, level, costume);
  if (power > leader.fPower) leader = {unit, entry, costume, level, power};
}

void StoreLeader(CXGameUIScene& scene, int slot, const XLeader& leader) {
  XBattleSideInfo& info = scene.m_XBattleSideInfo[slot];
  XGameUploadDatas& player = Player(slot);
  info.iLeaderIndex = leader.iEntry;
  info.iLeaderUnit = player.iLeaderUnit = leader.iUnit;
  info.iLeaderLV = player.iLeaderLevel = static_cast<int>(leader.fLevel);
  player.iLeaderCostume = leader.iCostume;
  if (slot % 2 == 1)
    platform::log("2. m_tGamePVPBattleInfo, %d, %d, %d, %d, %.2f", leader.iEntry, leader.iUnit,
                  Params().m_XGameVSPlayer[slot][leader.iEntry].iType, player.iFamily,
                  leader.fLevel);
}

// `unit` leads a side that fields nobody.
int FindLeader(CXGameUIScene& scene, int grade, int slot, int unit) {
  const CXGameUIParams& params = Params();
  XLeader leader{.iUnit = unit};
  for (int entry = 0; entry < kArmyEntries; ++entry)
    Compare(scene, grade, slot, entry, params.m_XGameVSPlayer[slot][entry], leader);
  if (slot % 2 == 0)
    for (int entry = 0; entry < 8; ++entry)
      Compare(scene, grade, slot, entry, params.m_XGameNewDeck01[slot][entry], leader);
  StoreLeader(scene, slot, leader);
  return leader.iUnit;
}

}  // namespace

void SetMatchReward(const XMatch& match) {
  const XSideWorth teams = WeighTeams(match.iTeam);
  platform::log("0. PVP Gold = %.2f, ", teams.fLevels);
  const float gold = std::max(teams.fLevels + WeighItems(match.iTeam), 2.0f);
  platform::log("1. PVP Gold = %.2f, ", gold);
  if (match.scene.m_iBattleVSmodeRewardFixed != 0) return;
  int& reward = Params().m_iVSLobbyValue;
  const float factor = match.Grade().fReward;
  reward =
      std::max(static_cast<int>((gold + teams.fAttacks) * 200 * factor), match.rules.iLeastReward);
  const auto text = [](float number) {
    return CXSystemFiles::GetComma(static_cast<uint64_t>(number));
  };
  platform::log("%s Old, \n%s m_iBattlePVPReward, \n%s fGold, \n%s fAPAdded,",
                text(gold * factor * 500).c_str(), text(static_cast<float>(reward)).c_str(),
                text(gold).c_str(), text(teams.fAttacks).c_str());
}

void SplitMatchReward() {
  constexpr int kGoldPerGem = 1050;
  CXGameUIParams& params = Params();
  const int reward = params.m_iVSLobbyValue;
  switch (GetSave<CXFileIOOptionsExt>()->m_iVSRewardKind) {
    case 0:
      params.m_iVSValue01 = std::max(reward, 1) * (HasItem(0, kFactoryDoubleGold) ? 2 : 1);
      params.m_iVSValue02 = 0;
      break;
    case 1:
      params.m_iVSValue01 = 0;
      params.m_iVSValue02 = std::max(reward / kGoldPerGem, 1);
      break;
    default: break;
  }
}

void CountMatch(CXGameUIScene& scene, bool waiting) {
  if (CountFrames(scene, waiting)) SplitMatchReward();
}

void CountCombatMatch(CXGameUIScene& scene, bool waiting) {
  if (!CountFrames(scene, waiting)) return;
  const CXGameUIParams& params = Params();
  constexpr float kShare = 1.25f;
  const int reward =
      std::max(static_cast<int>(static_cast<float>(params.m_iVSLobbyValue) * kShare), 1);
  scene.m_iBattleRewardBase = reward * (params.m_iVSValue04 != 0 ? 2 : 1);
  ShowCombatReward(scene);
}

void ShowCombatReward(CXGameUIScene& scene) {
  constexpr int kSteps = 3;
  constexpr float kPerStep = 0.3f;
  const int chosen = GetSave<CXFileIOOptionsExt>()->m_iCombatRewardStep;
  const int step = chosen > 0 && chosen < kSteps ? chosen : 0, base = scene.m_iBattleRewardBase;
  Params().m_iCombatStep =
      static_cast<int>(static_cast<float>(base) + static_cast<float>(base * step) * kPerStep);
}

void FindTeamLeaders(CXGameUIScene& scene) {
  const int team = GetSave<CXFileIOOptionsExt>()->m_iVSTeamSize;
  const int players = team == 1 || team == 2 ? team : 3;
  int unit = 0;  // a side that fields nobody shows the leader before it
  for (const int first : {0, 1})
    for (int slot = first; slot < 2 * players; slot += 2)
      unit = FindLeader(scene, GetMatchGrade(), slot, unit);
}

void FindCombatLeaders(const XMatch& match) {
  for (int slot = 0; slot < 2 * match.iTeam; ++slot) FindLeader(match.scene, match.iGrade, slot, 0);
}
