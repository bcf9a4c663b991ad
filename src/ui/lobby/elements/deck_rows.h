#pragma once

#include <vector>

#include "data/save_records.h"
#include "data/unit_families.h"
#include "platform/vectors.h"

class CXGameUIBattleMiniShop;
class CXGameUIScene;

// The six rows of deck slots, as the hub shows them: one for each family and the two new decks,
// which mix the families. The rows lie on each other like cards; the front one can be edited.
struct XDeckRow {
  int iFirst;          // slot element
  int iList;           // ShopSelect
  int iSaved;          // deck in the saves
  int iFamily;         // -1: mixed
  float fFollowsFrom;  // sideways speed at which a slot follows the finger
  bool bMovesInSwipe;  // a slot follows also while the stack turns
};
inline constexpr int kDeckRows = 6, kSlotsInDeck = 8, kNewDeckRow = 4;
const XDeckRow& GetDeckRow(int row);

// The row of a slot element.
int FindDeckRow(int slot);

std::vector<CXGameUIBattleMiniShop*>& GetDeckSlots(CXGameUIScene& scene, int row);
bool IsRowInFront(CXGameUIScene& scene, int row);
// Whether a new deck in front fields the unit with this code.
bool IsInFrontDeck(const CXGameUIScene& scene, int code);

// Where a slot stands. Each row lies a little higher and further right than the one before it.
constexpr PVRTVec3 GetDeckPlace(int slot, int row) {
  return {static_cast<float>(215 + 99 * slot + 10 * row), static_cast<float>(575 - 10 * row), 0};
}

int FindDeckPlace(float x);  // the slot that stands there

// Moves a row to its place in the stack, 0 in front. Whatever moved it before has ended.
void PlaceDeckRow(CXGameUIScene& scene, int row, int place);

// Whatever a finger was doing with the rows has ended: each slot stands at its place.
void EndDeckDrags(CXGameUIScene& scene);

// The saved pair of a slot, by the place where it stands now.
XBattleSlot& GetSavedSlot(const CXGameUIBattleMiniShop& slot);

// Gives a slot another unit, on the screen and in the save. `unit` is its code, -1 for none.
void SetDeckSlot(CXGameUIBattleMiniShop& slot, int open, int unit);

// Whether the player has the unit with this code in a deck.
bool IsUnitOwned(int code);
int CountOwnedUnits(int family);
int GetBattleFamily();  // whose deck fights

// The list of a family's cards goes on to one of them.
void ScrollToCard(CXGameUIScene& scene, int family, int card);

// Whether the units of a family can be used; false for an unknown one.
bool IsFamilyOpen(CXGameUIScene& scene, int family);

// New decks have to be bought, the second after the first.
bool IsDeckBought(int row);

// The first slot that holds a unit; null when there is none.
CXGameUIBattleMiniShop* FindUnitInRow(CXGameUIScene& scene, int row, int code);
