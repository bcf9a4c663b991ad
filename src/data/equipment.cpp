#include "data/equipment.h"

#include <algorithm>
#include <iterator>

#include "data/file_io.h"
#include "data/unit_families.h"

namespace {

int GetSuitPlaces(const XOwnUnit& unit) { return unit.iFamily == 0 && unit.iUnit >= 36 ? 3 : 2; }

// The level that opens the last place for a suit.
int GetSuitLevel(const XOwnUnit& unit) {
  constexpr int kSmallFamily[] = {5, 5, 5, 5, 3, 3, 3, 3, 4, 5};  // droids and bugs
  switch (unit.iFamily) {
    case 0: break;
    case 3: return unit.iUnit < 8 ? 5 : 3;
    default: return kSmallFamily[unit.iUnit];
  }
  if (unit.iUnit < 28 || unit.iUnit > 46) return 5;
  return unit.iUnit == 44 || unit.iUnit == 45 ? 4 : 3;
}

constexpr int kMechanicLevels[] = {44, 43, 42, 40, 38, 36, 34, 31, 25, 28, 37, 35, 30, 28,
                                   33, 31, 18, 26, 30, 28, 29, 18, 13, 19, 16, 20, 15, 14,
                                   10, 13, 9,  12, 7,  7,  7,  7,  7,  6,  6,  6,  6,  6,
                                   6,  6,  7,  7,  6,  8,  8,  9,  9,  8,  9};
static_assert(std::size(kMechanicLevels) == kUnitFamilies[0].iCount);

bool IsUnit(const XOwnUnit& unit) {
  return unit.iFamily >= 0 && unit.iFamily < 4 && unit.iUnit >= 0 &&
         unit.iUnit < kUnitFamilies[unit.iFamily].iCount;
}

bool IsOwned(const XOwnUnit& unit) {
  const LevelFamily levels = kUnitFamilies[unit.iFamily].eLevels;
  return GetSave<CXFileIOGameExt>()->m_XPlayerLevelIO[levels][unit.iUnit].bBuy != 0;
}

XGameEquipPlayerSlot& SavedPlaces(const XOwnUnit& unit) {
  return GetSave<CXFileIOGameEquip>()->m_XGameEquipPlayerSlot[unit.iFamily][unit.iUnit];
}

bool IsRightlyWorn(const XEquipmentKind& kind, int item) {
  const XOwnUnit wearer = FindWearer(kind, item);
  const XWornPlaces places = GetWornPlaces(kind, wearer);
  int* const end = places.pItems + places.iOpen;
  return std::find(places.pItems, end, item) != end && IsOwned(wearer) &&
         GetEquipment(kind, item).bBuy != 0;
}

}  // namespace

XGameEquipItems& GetEquipment(const XEquipmentKind& kind, int item) {
  return GetSave<CXFileIOGameEquip>()->m_XGameEquipItems[kind.iPage][item - kind.iFirst];
}

XOwnUnit FindUnitOfCard(int card) {
  for (int family = 0; family < 4; ++family) {
    const XUnitFamily& row = kUnitFamilies[family];
    if (card >= row.iFirstCard && card < row.iFirstCard + row.iCount)
      return {family, card - row.iFirstCard};
  }
  return {};
}

XOwnUnit FindWearer(const XEquipmentKind& kind, int item) {
  return FindUnitOfCard(GetEquipment(kind, item).iWearer);
}

XWornPlaces GetWornPlaces(const XEquipmentKind& kind, const XOwnUnit& unit) {
  const bool suits = kind.iFirst == kSuitKind.iFirst;
  if (!IsUnit(unit) || (!suits && unit.iFamily != 0)) return {};
  XWornPlaces places{SavedPlaces(unit).iItem + kind.iFirstSlot};
  places.iCount = suits ? GetSuitPlaces(unit) : 1;
  places.iLastLevel = suits ? GetSuitLevel(unit) : GetMechanicLevel(unit.iUnit);
  const LevelFamily levels = kUnitFamilies[unit.iFamily].eLevels;
  const float level = GetSave<CXFileIOGameExt>()->m_XPlayerLevelIO[levels][unit.iUnit].fLV;
  const bool levelLocks = !suits || Options().m_iUnlockAll != 1;
  const bool locked = levelLocks && !(level >= static_cast<float>(places.iLastLevel - 1));
  places.iOpen = places.iCount - (locked ? 1 : 0);
  return places;
}

int GetMechanicLevel(int hero) {
  return kMechanicLevels[std::clamp(hero, 0, kUnitFamilies[kHeroes].iCount - 1)];
}

void TakeOff(const XEquipmentKind& kind, int item) {
  for (int family = 0; family < 4; ++family)
    for (int unit = 0; unit < kUnitFamilies[family].iCount; ++unit)
      for (int& worn : SavedPlaces({family, unit}).iItem)
        if (worn == item) worn = 0;
  XGameEquipItems& saved = GetEquipment(kind, item);
  saved.iWearer = saved.iSlot = 0;
}

void TakeOffLost() {
  for (const XEquipmentKind& kind : {kSuitKind, kMechanicKind})
    for (int item = kind.iFirst; item < kind.iFirst + kind.iCount; ++item)
      if (!IsRightlyWorn(kind, item)) TakeOff(kind, item);
}
