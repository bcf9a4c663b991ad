#pragma once

#include "data/item_ids.h"
#include "data/save_records.h"

// What units wear: suits, and the walker that a hero boards. Saves can hold any number as an item
// or as its wearer; what isn't one counts as none.

struct XEquipmentKind {
  int iFirst, iCount;  // lobby elements of the items
  int iPage;           // of the saved items
  int iFirstSlot;      // of the eight places that a unit has
};
inline constexpr XEquipmentKind kSuitKind{kFirstSuit, 20, 0, 0},
    kMechanicKind{kFirstMechanic, 12, 1, 4};

constexpr bool IsOfKind(const XEquipmentKind& kind, int item) {
  return item >= kind.iFirst && item < kind.iFirst + kind.iCount;
}

// The saved record of an item of this kind.
XGameEquipItems& GetEquipment(const XEquipmentKind& kind, int item);

// One of the player's units, by its family and its number within it.
struct XOwnUnit {
  int iFamily = -1;  // -1: nobody
  int iUnit = 0;
};
XOwnUnit FindUnitOfCard(int card);  // by its lobby element, as saves name a wearer
XOwnUnit FindWearer(const XEquipmentKind& kind, int item);

// The places of a unit for one kind of equipment. The last of them opens with a level, except that
// older saves know no such level for suits.
struct XWornPlaces {
  int* pItems = nullptr;  // in the save
  int iCount = 0;         // 0: it wears nothing of this kind
  int iOpen = 0;
  int iLastLevel = 0;  // counted from 1
};
XWornPlaces GetWornPlaces(const XEquipmentKind& kind, const XOwnUnit& unit);

// The level at which a hero can board a walker, counted from 1.
int GetMechanicLevel(int hero);
// How much of his own he adds to it
inline constexpr float kPilotHPShare = 0.45f, kPilotAPShare = 0.5f;

// Takes an item off everybody who holds it. The caller saves.
void TakeOff(const XEquipmentKind& kind, int item);
// Takes off what the player doesn't own, and what units wear that he doesn't own or whose level is
// too low for it. What stays on stands both in its record and in its place. The caller saves.
void TakeOffLost();
