/*
 * Translates between the saves in memory and the numbered columns of the database, in both
 * directions. g_vecColumnRanges says which column holds which unit, item or suit, and ForCounters
 * does the same for single numbers such as gold. The GetDatabase functions collect update id,
 * column and value for a whole record, a deck or a showdown; the Restore functions write such
 * values back into the saves. Nothing here sends a request or stores a save, so that is left to
 * the caller.
 */
#include <algorithm>
#include <climits>
#include <type_traits>

#include "data/equipment.h"
#include "data/file_io.h"
#include "data/level_caps.h"
#include "data/unit_families.h"
#include "net/cloud_save.h"
#include "net/database.h"
#include "net/upload.h"

using enum XProgressKind;

// Each row starts with version, kind, first column and step. Levels and stats of units interleave
// with a step of 3: hero 2 has his level in column 3 + 2 * 3 = 9 and his stats in column 10.
// Changing a first column or step would make existing records read as something else.
const std::vector<XColumnRange> g_vecColumnRanges = {
    {2, kHeroLevel, 3, 3, 53, 40},   {2, kHeroStats, 4, 3, 53, 40},
    {2, kBaseLevel, 195, 1, 13, 16}, {3, kDroidLevel, 3, 3, 10, 8},
    {3, kDroidStats, 4, 3, 10, 8},   {3, kBugLevel, 99, 3, 10, 8},
    {3, kBugStats, 100, 3, 10, 8},   {3, kFactoryItem, 195, 1, 8, 10},
    {3, kSuit, 153, 1, 20, 15},
};

namespace {

constexpr int kUpdate02 = GetDatabaseUpdate(2);

// --- Places of the columns in the saves ---

struct XUnitPlaceOf {
  // The references point into the saves themselves, so writing through them changes the player's
  // progress; the cap is a copy.
  XPlayerLevelIO& levels;
  XLevelCap cap;
  XGameMaxLVIO& extra;
};

// The two saves are indexed differently: levels go by levelFamily(family), extra levels by the
// family itself.
XUnitPlaceOf UnitAt(int family, int index) {
  return {GetSave<CXFileIOGameExt>()->m_XPlayerLevelIO[levelFamily(family)][index],
          GetUnitCap(family, index), GetSave<CXFileIOGameMaxLV>()->m_XUnitMaxLV[family][index]};
}

XUnitPlaceOf PlaceOf(XProgressKind kind, int index) {
  switch (kind) {
    case kHeroLevel:
    case kHeroStats: return UnitAt(kHeroes, index);
    case kDroidLevel:
    case kDroidStats: return UnitAt(kDroids, index);
    case kBugLevel:
    case kBugStats: return UnitAt(kBugs, index);
    // Meant for kBaseLevel alone. Factory items and suits have other types, so GetProgressValue
    // and RestoreProgressValue deal with them before they come here.
    default:
      return {GetSave<CXFileIOGame>()->m_XBaseLevelIO[index], GetPartCap(index),
              GetSave<CXFileIOGameMaxLV>()->m_XItemMaxLV[0][index]};
  }
}

bool IsStats(XProgressKind kind) {
  return kind == kHeroStats || kind == kDroidStats || kind == kBugStats;
}

int64_t LevelOf(const XPlayerLevelIO& unit) {
  return unit.bBuy != 0 ? static_cast<int64_t>(ToWhole(unit.fLV)) : kNotOwned;
}

// Packs three part levels into one number, three decimal digits each: 12, 5 and 7 become 7005012.
// This holds while the first two stay below 1000. Unlike LevelOf, it doesn't tell whether the unit
// is owned.
int64_t StatsOf(const XPlayerLevelIO& unit) {
  const auto part = [&unit](int i) { return static_cast<int64_t>(ToWhole(unit.XParts[i].fLV)); };
  return part(0) + part(1) * 1000 + part(2) * 1000000;
}

int64_t GetProgressValue(XProgressKind kind, int index) {
  if (kind == kFactoryItem) {
    const XGameItemStock& item = GetSave<CXFileIOGame>()->m_XFactoryItemIO[index];
    return item.bOwned != 0 ? item.iCount : kNotOwned;
  }
  if (kind == kSuit) {
    const XGameEquipItems& suit = GetSave<CXFileIOGameEquip>()->m_XGameEquipItems[0][index];
    return suit.bBuy != 0 ? suit.iLV : kNotOwned;
  }
  const XPlayerLevelIO& unit = PlaceOf(kind, index).levels;
  return IsStats(kind) ? StatsOf(unit) : LevelOf(unit);
}

// A negative value means not owned and leaves level 0, while 0 is an owned unit at level 0.
void RestoreLevel(const XUnitPlaceOf& place, int value) {
  place.levels.bBuy = value >= 0;
  place.levels.fLV = static_cast<float>(std::max(value, 0));
  XLevelCap cap = place.cap;
  // The bonus is taken off a copy, so that the extra levels are worked out against the cap without
  // it.
  cap.iBonus = 0;
  if (value >= 0) RaiseExtraLevels(place.levels.fLV, cap, place.extra);
}

// Follows the sign rule of RestoreLevel, but the cap goes in unchanged. Extra levels of suits are
// in row 2 of m_XItemMaxLV, those of base parts in row 0.
void RestoreSuit(int index, int value) {
  XGameEquipItems& suit = GetSave<CXFileIOGameEquip>()->m_XGameEquipItems[0][index];
  suit.bBuy = value >= 0;
  suit.iLV = std::max(value, 0);
  if (value >= 0)
    RaiseExtraLevels(static_cast<float>(value), GetSuitCap(index),
                     GetSave<CXFileIOGameMaxLV>()->m_XItemMaxLV[2][index]);
}

// --- Single columns: money, stages, wins ---

constexpr int kStages = 227, kGems = 251, kVideos = 244, kBoughtGold = 245, kBoughtGems = 246;

// One list serves upload and restore, so the two can't disagree about a column. The function gets
// references to int and float fields and has to accept both. Videos are left out, because several
// counts stand behind their one column.
template <class Function>
void ForCounters(Function function) {
  CXFileIOGame& game = *GetSave<CXFileIOGame>();
  CXFileIOOptions& options = *GetSave<CXFileIOOptions>();
  CXFileIOOptionsExt& counters = *GetSave<CXFileIOOptionsExt>();
  function(247, game.m_fGold);
  function(kGems, game.m_fGems);
  function(253, GetSave<CXFileIOGameEquip>()->m_fBlackStone);
  function(kStages, GetClearedStages());
  function(255, counters.m_iPVPWin);
  function(257, counters.m_iPVPLose);
  function(kBoughtGold, options.m_iInAppsGoldTotal);
  function(kBoughtGems, options.m_iInAppsGemsTotal);
}

int64_t ToColumn(int value) { return value; }
int64_t ToColumn(float value) {
  // ToWhole can give more than a signed 64-bit number holds; without the limit the cast could turn
  // a huge amount negative.
  return static_cast<int64_t>(std::min<uint64_t>(ToWhole(value), INT64_MAX));
}

void AddCounters(XDatabaseValues& values) {
  ForCounters([&values](int column, const auto& value) {
    const int64_t whole = ToColumn(value);
    values.push_back(
        {kUpdate02, column, column == kGems ? std::min<int64_t>(whole, INT_MAX) : whole});
  });
  const auto videos = GetVideoCounts();
  // Three counts go up as one number, the largest: 4, 9 and 7 are sent as 9, and a restore then
  // sets 9 in each.
  values.push_back({kUpdate02, kVideos, std::max({*videos[0], *videos[1], *videos[2]})});
}

// --- Lists of columns ---

const XColumnRange& RangeOf(XProgressKind kind) {
  // The result is used without a check for the end of the list, so each kind that is asked for
  // must have a row in g_vecColumnRanges.
  return *std::find_if(g_vecColumnRanges.begin(), g_vecColumnRanges.end(),
                       [kind](const XColumnRange& range) { return range.eKind == kind; });
}

void Add(XDatabaseValues& values, XProgressKind kind, int index) {
  const XColumnRange& range = RangeOf(kind);
  values.push_back({GetDatabaseUpdate(range.iVersion), range.iFirst + index * range.iStep,
                    GetProgressValue(kind, index)});
}

// Units that aren't owned are sent too, as kNotOwned, which overwrites whatever the record held
// for them. AddOwned leaves their columns alone.
void AddAll(XDatabaseValues& values, XProgressKind kind) {
  for (int i = 0; i < RangeOf(kind).iSent; ++i) Add(values, kind, i);
}

void AddOwned(XDatabaseValues& values, XProgressKind kind) {
  for (int i = 0; i < RangeOf(kind).iSent; ++i)
    if (GetProgressValue(kind, i) != kNotOwned) Add(values, kind, i);
}

// The units of a family's deck that the player owns. An open slot without a unit counts as the unit
// of its own number.
std::vector<int> GetDeckUnits(int family) {
  const XUnitFamily& units = kUnitFamilies[family];
  const CXFileIOGameExt& save = *GetSave<CXFileIOGameExt>();
  std::vector<int> deck;
  for (int slot = 0; slot < 8; ++slot) {
    const XBattleSlot& entry = save.m_XBattleSlot[units.eLevels][slot];
    // A deck id counts from iFirstSlot, which is taken off to get the index; an id below that
    // start becomes unit 0.
    const int unit = entry.iDeckID < 1 ? slot : std::max(entry.iDeckID - units.iFirstSlot, 0);
    // The range check has to come before the look at bBuy, since the unit number is used as an
    // array index there.
    if (entry.bOpen != 0 && unit < units.iCount &&
        save.m_XPlayerLevelIO[units.eLevels][unit].bBuy != 0)
      deck.push_back(unit);
  }
  return deck;
}

// Level and stats of each unit of the deck. Devils share the columns of the bugs.
void AddDeck(XDatabaseValues& values, int family) {
  constexpr XProgressKind kLevels[] = {kHeroLevel, kDroidLevel, kBugLevel, kBugLevel};
  constexpr XProgressKind kStats[] = {kHeroStats, kDroidStats, kBugStats, kBugStats};
  const XColumnRange &levels = RangeOf(kLevels[family]), &stats = RangeOf(kStats[family]);
  for (const int unit : GetDeckUnits(family)) {
    // Read by family and not through GetProgressValue: for devils that would take kBugLevel and
    // send the levels of the bugs.
    const XPlayerLevelIO& levelsOf = UnitAt(family, unit).levels;
    const int id = GetDatabaseUpdate(levels.iVersion);
    values.push_back({id, levels.iFirst + unit * levels.iStep, LevelOf(levelsOf)});
    values.push_back({id, stats.iFirst + unit * stats.iStep, StatsOf(levelsOf)});
  }
}

void AddDeckSuits(XDatabaseValues& values, int family) {
  const CXFileIOGameEquip& equip = *GetSave<CXFileIOGameEquip>();
  for (const int unit : GetDeckUnits(family))
    for (int place = 0; place < 3; ++place) {
      const int suit = equip.m_XGameEquipPlayerSlot[family][unit].iItem[place];
      // A place may be empty or hold another kind of item, which is skipped. Suit ids start at
      // kSuitKind.iFirst, columns at suit 0. A suit worn by two units of the deck is added twice.
      if (IsOfKind(kSuitKind, suit)) Add(values, kSuit, suit - kSuitKind.iFirst);
    }
}

}  // namespace

XDatabaseValues GetDatabaseRecord(int version) {
  XDatabaseValues values;
  for (const XColumnRange& range : g_vecColumnRanges)
    if (range.iVersion == version) AddAll(values, range.eKind);
  if (version == 2) AddCounters(values);
  return values;
}

XDatabaseValues GetDatabaseDeck(int version, int family) {
  XDatabaseValues values;
  family = std::clamp<int>(family, kHeroes, kDevils);
  // Heroes have their columns in version 2, the other families in version 3. Version 2 with a
  // droid deck therefore gives just the owned base parts, and version 3 with heroes gives their
  // suits and the factory items.
  if ((version == 2) == (family == kHeroes)) AddDeck(values, family);
  if (version == 2) {
    AddOwned(values, kBaseLevel);
  } else {
    AddDeckSuits(values, family);
    AddOwned(values, kFactoryItem);
  }
  return values;
}

// Mixes columns of versions 2 and 3; each value carries its own update id. Devils, or a family out
// of range, add no deck, but base, items and suits still go in whole.
XDatabaseValues GetDatabaseShowdown(int family) {
  XDatabaseValues values;
  if (family >= kHeroes && family < kDevils) AddDeck(values, family);
  for (const XProgressKind kind : {kBaseLevel, kFactoryItem, kSuit}) AddAll(values, kind);
  return values;
}

void RestoreProgressValue(XProgressKind kind, int index, int value) {
  if (kind == kSuit) return RestoreSuit(index, value);
  if (kind == kFactoryItem) {
    XGameItemStock& item = GetSave<CXFileIOGame>()->m_XFactoryItemIO[index];
    item = {value >= 0, std::max(value, 0)};
    return;
  }
  const XUnitPlaceOf place = PlaceOf(kind, index);
  if (!IsStats(kind)) return RestoreLevel(place, value);
  const XPackedLevels stats = UnpackLevels(value);
  // Stats change the parts alone: whether the unit is owned comes from its level column.
  for (int i = 0; i < 3; ++i) place.levels.XParts[i].fLV = static_cast<float>(stats.iLV[i]);
}

// A restore that knows what was bought shows no ads.
void RestoreDatabaseCounters(const XDatabaseReply& reply) {
  ForCounters([&reply](int column, auto& value) {
    using Value = std::remove_reference_t<decltype(value)>;
    const auto restored = reply.GetColumn(column);
    // A column without a value leaves the number in the save as it is, instead of clearing it.
    if (!restored) return;
    // Stages have their own limit, other int counters stop at kMostCounted, and the float amounts
    // at INT_MAX, the most that the int from the reply can hold.
    const int most = column == kStages            ? kMostStages
                     : std::is_same_v<Value, int> ? kMostCounted
                                                  : INT_MAX;
    value = static_cast<Value>(std::clamp(*restored, 0, most));
    if (column == kBoughtGold || column == kBoughtGems) GetSave<CXFileIOOptions>()->m_iAdsFree = 1;
  });
  if (const auto videos = reply.GetColumn(kVideos))
    for (int* count : GetVideoCounts()) *count = std::clamp(*videos, 0, kMostCounted);
}
