#pragma once

#include "data/item_prices.h"

enum class ItemKind {
  none,
  hero,
  droid,
  bug,
  devil,
  tool,
  ship,
  weapon,
  factory,
  suit,
  mechanic,
  costume
};

// What the saves say of an item. Items are known by the number of their lobby element; a weapon
// belongs to a ship, which counts from 0.
struct XItemProgress {
  ItemKind eKind = ItemKind::none;
  int iIndex = 0;  // within its kind
  const XItemPrice* pPrice = nullptr;

  bool IsUnit() const { return eKind >= ItemKind::hero && eKind <= ItemKind::devil; }
  bool IsOwned() const;
  void Own();
  int GetLevel() const;  // from 0
  void SetLevel(int level);
  int GetExtraLevels() const;  // bought above the highest
  void SetExtraLevels(int count);
  int GetLevelCap() const;  // levels that can be reached, the highest + 1
  // Extra levels that only the store sells, and their price
  int GetStoreLevels() const;
  float GetStoreLevelPrice() const;

  // Where it is saved: one of the two types each
  float* pLevel = nullptr;
  int* pWholeLevel = nullptr;
  int* pOwned = nullptr;  // null: owned with its first level
  float* pExtra = nullptr;
  int* pWholeExtra = nullptr;
};
XItemProgress FindItem(int item, int ship);

// The card of the unit that wears a suit or a walker; 0: nobody, or no unit.
int GetWearer(const XItemProgress& item);

// One of a unit's power-ups, by the page of the power-up screen: 1 life, 2, 3 and 5 attacks, 4 half
// the cost, which is bought once.
inline constexpr int kHalfCostPage = 4;
float* FindPowerUp(const XItemProgress& unit, int page);
int GetPowerUpCount(const XItemProgress& unit, int page);  // days of half the cost
int GetPowerUpCap(const XItemProgress& unit, int page);

// What the header of an upgrade screen does next with its item.
enum class OfferStep {
  none,         // nothing is left
  buy,          // the item itself
  level,        // one level
  powerUp,      // a unit's power-up
  extraLevel,   // a level above the highest, for gems
  storeLevels,  // the same, from the store
};

// The next step of an item and its price. The screens show it, and the header takes it.
struct XItemOffer {
  OfferStep eStep = OfferStep::none;
  int iGold = 0;
  int iGems = 0;
  int iStones = 0;
  float fDollars = 0;
  int iStage = 0;  // cleared stages that a hero waits for, 0: none
};
XItemOffer GetItemOffer(const XItemProgress& item, int powerUpPage = 0);

// A price that grows with what was bought: base x (1 + n x n), within limits.
int GetLevelPrice(int base, int count);
int GetGemPrice(int base, int count, int divisor, float factor = 1);

// The next tenth of a percent of a costume, in gold.
int GetCostumePrice(int costume, float percent);
