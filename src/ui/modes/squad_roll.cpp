/*
 * Rolls random armies with their gear and writes them into decks and the shared parameters.
 * RollSquad turns what its callback tells about a unit into a level and a deck entry;
 * FillThinSquad has to run after it, as it counts the levels found in the deck. RollGear draws
 * into a structure of its own, and GiveGear copies that to a side whose deck must already hold its
 * levels.
 */
#include "ui/modes/squad_roll.h"

#include <algorithm>

#include "data/equipment.h"
#include "data/game_params.h"
#include "data/unit_families.h"
#include "platform/clock.h"
#include "ui/modes/match_steps.h"

namespace {

constexpr int kWornSuits = 2;

// A level that lies `from` to `from` + 89 percent of another.
float Vary(float level, int from, int spread) {
  // The remainder runs from 0 to spread - 1: with 80 and 90 a level of 20 ends between 16 and
  // 33.8, and 0 stays 0.
  return level * static_cast<float>(from + platform::random() % spread) / 100;
}

float RollLevel(int family, int unit, const XSquadRules& rules, float usualLevel,
                const XSquadSource& source) {
  constexpr int kFirstHeroes = 3;
  float level = Roll(rules.iAnyUnit) ? 0 : source.fLevel;
  // A missing unit gets its level anew here, whatever the first roll gave; the rolls below can
  // still set it to 0.
  if (source.bMissing) level = Roll(rules.iMissing) ? 0 : usualLevel;
  if (family == kHeroes && unit < kFirstHeroes && Roll(rules.iFirstHeroes)) level = 0;
  if (Roll(rules.iOnceMore)) level = 0;
  if (source.bRests && Roll(rules.iRested)) level = 0;
  return level;
}

void RollAttacks(XGameVSPlayer& entry, int family, int unit, int end) {
  for (int attack = 0; attack < 3; ++attack)
    entry.XParts[attack].fLV =
        std::min(static_cast<float>(platform::random() % end), GetPowerUpCap(family, unit, attack));
  const bool cheap = Roll(30 + platform::random() % 20) && HasHalfCost(family, unit);
  entry.XParts[ID_PARTS04].fLV = cheap ? 1 : 0;
}

}  // namespace

void RollSquad(XGameVSPlayer* deck, int family, const XSquadRules& rules, float usualLevel,
               const std::function<XSquadSource(int unit)>& source) {
  for (int unit = 0; unit < kUnitFamilies[family].iCount; ++unit) {
    const float level = Vary(RollLevel(family, unit, rules, usualLevel, source(unit)), 80, 90);
    const float highest = GetHighestLevel(GetUnitCap(family, unit), rules.iMoreLevels);
    SetMatchUnit(deck[unit], family, std::min(level, highest));
    RollAttacks(deck[unit], family, unit, rules.iAttacks);
  }
}

void FillThinSquad(XGameVSPlayer* deck, int family, int moreLevels, float usualLevel) {
  constexpr int kLeast = 4;
  const int count = kUnitFamilies[family].iCount;
  if (std::count_if(deck, deck + count, [](const XGameVSPlayer& e) { return e.iLV != 0; }) >=
      kLeast)
    return;
  // Units that already had a level are drawn anew too. The lower limit of 1 brings everyone along
  // even if the usual level is 0; clamp needs highest to be at least 1.
  for (int unit = 0; unit < count; ++unit) {
    const float highest = GetHighestLevel(GetUnitCap(family, unit), moreLevels);
    SetMatchUnit(deck[unit], family, std::clamp(Vary(usualLevel, 80, 90), 1.0f, highest));
  }
}

int RollBasePart(float level, float highest) {
  return static_cast<int>(std::min(Vary(level, 100, 120), highest));
}

XSquadGear RollGear(int family) {
  XSquadGear gear;
  for (int& item : gear.iPowerUps) item = Roll(25);
  // A hit can still draw 0, so a pilot of level 1 to 4 comes in about 4 percent of the draws.
  if (family == kHeroes) gear.XWorn[kMachineHero].iPilotLV = Roll(5) ? platform::random() % 5 : 0;
  for (int unit = 0; unit < kUnitFamilies[family].iCount; ++unit)
    for (int place = 0; place < kWornSuits; ++place)
      gear.XWorn[unit].iSuitsID[place] =
          Roll(30) ? kSuitKind.iFirst + platform::random() % kSuitKind.iCount : 0;
  for (float& level : gear.fSuitsLV)
    level = Roll(30) ? static_cast<float>(1 + platform::random() % 12) : 0;
  return gear;
}

void GiveGear(int side, int family, const XSquadGear& gear, bool suitsOnce) {
  constexpr int kItems[3] = {0, 2, 4};  // factory items 225, 227 and 229
  CXGameUIParams& params = Params();
  for (int i = 0; i < 3; ++i) {
    XGameBattleFactoryItem& item = params.m_XBattleFactoryItem[side][kItems[i]];
    item.iLV = item.bOwned = gear.iPowerUps[i];
  }
  bool given[kSuitKind.iCount] = {};
  for (int unit = 0; unit < kUnitFamilies[family].iCount; ++unit) {
    if (params.m_XGameVSPlayer[side][unit].iLV == 0) continue;
    XGameGetSuits& worn = params.m_XGameGetSuits[side][unit];
    worn.iPilotLV = gear.XWorn[unit].iPilotLV;
    for (int place = 0; place < kWornSuits; ++place) {
      const int suit = gear.XWorn[unit].iSuitsID[place];
      // With suitsOnce a suit goes to the first unit in deck order that drew it; the place of a
      // later one is left unwritten, not cleared.
      if (suit == 0 || (suitsOnce && given[suit - kSuitKind.iFirst])) continue;
      given[suit - kSuitKind.iFirst] = true;
      worn.iSuitsID[place] = suit;
    }
  }
  std::copy(std::begin(gear.fSuitsLV), std::end(gear.fSuitsLV), params.m_fVSSuitsLV[side]);
}
