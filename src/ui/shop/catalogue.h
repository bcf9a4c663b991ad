#pragma once

#include <vector>

#include "ui/widgets/sheet_button.h"

// One card of the game-pack tab: what it shows and what its purchase gives beside money. The
// card's store product is its id + 12. Its page stands in event_packs.cpp, its price in
// store_products.cpp, its money in data/constants.cpp.
struct XGameCard {
  int iID;
  int iUnits[4];  // lobby elements of the units, the main one first; 0 is none
  int iSuit;      // lobby element of the suit; 0 is none
};

inline constexpr int kFirstPackProduct = 12;

// Null for an id that is on no page.
const XGameCard* GetGameCard(int id);

// Levels that packs bring, from 1
inline constexpr int kPackLevel = 3, kPackShipLevel = 5;  // units; a ship and its weapons
int GetPackSuitLevel(int suit);                           // lobby element
inline constexpr int kPackDevils = 8;                     // the first ones
// The heroes of the packs that name none: of a start, and all that cost money.
bool IsStartHero(int hero);
bool IsPaidHero(int hero);
bool HasCostume(int hero);

// A pack of heroes and costumes without money, all of which the player has at its level: it would
// bring him nothing.
bool IsPackOwned(int card);

enum CardID {
  kCardSpeed = 0,  // two cards: 2X and 3X
  kCardFourHeroes = 1,
  kCardFactory = 2,
  kCardDevils = 3,
  kCardBeginner = 10,
  kCardOffers = 19,  // two grids: for one day and for thirty
  kCardAllHeroes = 24,
  kCardStart = 25,
  kCardDroids = 33,
  kCardBugs = 34,
};

// How a card is laid out. One that fills several places is handled at one of them.
enum class CardKind { none, pack, doublePack, speed2X, speed3X, dayOffers, monthOffers };
CardKind GetCardKind(int card, int slot);

// A button of a card and the product it sells. Input and drawing read the same rows.
inline constexpr int kWatchAd = -1;
struct XCardButton {
  int iButton;  // of the shop
  XSheetFrame frame;
  int iProduct;
};
// `pos`: of the card; `middle`: height of the page's middle.
std::vector<XCardButton> GetCardButtons(int card, int slot, const PVRTVec2& pos, float middle);

// The four places of a page, on the strip that begins at `origin`, and the arrows beside them.
PVRTVec3 GetCardPlace(const PVRTVec3& origin, int slot);
XSheetFrame GetPageArrow(int side);

// A one-time offer that runs or is held up by another. The first of a grid also waits while 3X
// time is left.
bool IsOfferTaken(bool forMonth, int offer);
