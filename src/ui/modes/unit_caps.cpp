// How far opponents' levels go, the guests of other families that join their heroes, and what their
// suits do.

#include <algorithm>
#include <iterator>

#include "app/surface.h"
#include "data/equipment.h"
#include "data/file_io.h"
#include "data/game_params.h"
#include "data/item_ids.h"
#include "data/unit_families.h"
#include "platform/log.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/scene.h"
#include "ui/battle/stage/stage.h"
#include "ui/lobby/suit_levels.h"
#include "ui/modes/match_steps.h"

namespace {

constexpr int kFirstGuestHero = 25;  // earlier heroes make no room

// Who comes for a hero, by the last hero of each group
struct XGuestGroup {
  int iLastHero;
  int iDevil, iDroid, iBug;
};
constexpr XGuestGroup kGuests[] = {
    {28, 735, 715, 725}, {32, 736, 716, 726}, {36, 737, 717, 727}, {40, 738, 718, 728},
    {41, 739, 719, 729}, {42, 740, 720, 730}, {43, 741, 721, 731}, {44, 742, 722, 732},
    {45, 743, 722, 732}, {46, 744, 723, 733}, {47, 745, 723, 733}, {48, 746, 723, 733},
    {52, 747, 724, 734},
};

// Strong units of the player that opponents bring along too
constexpr int kMirrored[] = {723, 724, 733, 734, 748};

int FamilyOfType(int type) { return type >= 735 ? kDevils : type >= 725 ? kBugs : kDroids; }

void LimitLevel(const char* name, float& level, const XLevelCap& cap, int bonus, int mode) {
  if (mode < 0 || mode > 2) return;
  const int extra = mode == 0 ? cap.iExtra / 2 : cap.iExtra;
  const auto highest =
      static_cast<float>(cap.iBase - 1 + extra + (mode == 2 ? cap.iBonus : 0) + bonus);
  if (level <= highest) return;
  level = highest;
  platform::log("%s, (%d), %.2f", name, mode + 1, level);
}

int DrawGuest(int hero) {
  const XGuestGroup& group =
      *std::find_if(std::begin(kGuests), std::end(kGuests),
                    [hero](const auto& row) { return hero <= row.iLastHero; });
  const bool often = hero == 45 || hero == 46;
  if (CXSurface::IsRandom(100, often ? 50 : 30) != 0) return group.iDevil;
  return CXSurface::IsRandom(100, 50) != 0 ? group.iDroid : group.iBug;
}

// The guest takes the first free place of the army, and the hero leaves it.
bool SeatGuest(CXGameUIScene& scene, int side, int hero, int type, float level) {
  XGameVSPlayer(&army)[128] = Params().m_XGameVSPlayer[side + 1];
  XGameVSPlayer* const end = army + kArmyEntries;
  if (std::any_of(army, end, [type](const auto& unit) { return unit.iObjectID == type; }))
    return false;
  XGameVSPlayer* const place =
      std::find_if(army + 1, end, [](const auto& unit) { return unit.iLV == 0; });
  if (place == end) return false;
  *place = {};
  place->iType = FamilyOfType(type);
  place->iObjectID = type;
  place->iLV = static_cast<int>(level);
  army[hero].iLV = army[hero].iObjectID = 0;
  scene.SetNewDeckPVPPlayer(side, static_cast<int>(place - army), level);
  return true;
}

// With opponents the count of skills grows like everything else, not by one with each level.
void AddSuit(XSuitsAbility& sum, int suit, float level) {
  const XSuitsAbility plain = GetSuitAbilities(suit, 0);
  for (size_t i = 0; i < sum.size(); ++i)
    if (plain[i] != 0) sum[i] += GrowSuitAbility(plain[i], level);
}

}  // namespace

void CXGameUIScene::SetBattleHeroLVMax(float& level, int hero, int bonus, int mode) {
  LimitLevel("SetBattleHeroLVMax", level, GetUnitCap(kHeroes, hero), bonus, mode);
}

void CXGameUIScene::SetBattleBaseLVMax(float& level, int base, int bonus, int mode) {
  LimitLevel("SetBattleBaseLVMax", level, GetPartCap(base), bonus, mode);
}

// Some heroes of the first enemy make room for units of other families, from the middle grade on.
void CXGameUIScene::SetNewDeckPVPPlayers(int side, int hero, float level) {
  constexpr int kAloneChance = 70, kMirrorChance = 5;
  constexpr int kChances[3] = {0, 13, 20};
  const int chance = kChances[GetMatchGrade()];
  if (CXSurface::IsRandom(100, kAloneChance) != 0 || chance == 0 || side != 0 || level == 0 ||
      CXSurface::IsRandom(100, static_cast<float>(chance)) == 0)
    return;
  for (const XBattleSlot& slot :
       GetSave<CXFileIOGameExt>()->m_XBattleSlot[GetBattleSlotFileIOGroup()]) {
    const int type = slot.bOpen != 0 ? UnitOfDeckCode(slot.iDeckID) : 0;
    if (std::count(std::begin(kMirrored), std::end(kMirrored), type) == 0 ||
        CXSurface::IsRandom(100, kMirrorChance) == 0)
      continue;
    if (SeatGuest(*this, side, hero, type, level)) return;
  }
  if (hero >= kFirstGuestHero && hero < kArmyEntries)
    SeatGuest(*this, side, hero, DrawGuest(hero), level);
}

void CXGameUIScene::SetNewDeckPVPPlayer(int side, int entry, float level) {
  if (entry < 0) return;
  XGameVSPlayer& unit = Params().m_XGameVSPlayer[side + 1][entry];
  const int family = std::clamp(unit.iType, 0, 3);
  const int number = UnitOfType(family, unit.iObjectID);
  const float highest = GetHighestLevel(GetUnitCap(family, number));
  unit.iLV = level < 1 ? 0 : static_cast<int>(std::min(level, highest));
  // Guests are raised like devils, whatever they are.
  DrawPowerUps(unit, kDevils, std::min(number, kUnitFamilies[kDevils].iCount - 1), GetMatchGrade());
}

void CXGameUIScene::SetEnemySuitsLV(int first, int end) {
  constexpr int kWornSuits = 3;
  CXGameUIParams& params = Params();
  for (int side = first; side < end; ++side)
    for (int entry = 0; entry < kArmyEntries; ++entry) {
      XGameGetSuits& worn = params.m_XGameGetSuits[side][entry];
      worn.fAbility = {};
      for (int place = 0; place < kWornSuits; ++place) {
        const int suit = worn.iSuitsID[place];
        if (!IsOfKind(kSuitKind, suit)) continue;
        if (suit == kShootingSuit) GetGameUIStage()->m_bSuitSkill = 1;
        const float level = params.m_fVSSuitsLV[side][suit - kSuitKind.iFirst];
        platform::log("SetEnemySuitsLV fSuitsLV, (%d), %.2f, %d, %d", side, level, entry, suit);
        AddSuit(worn.fAbility, suit, level);
      }
    }
}
