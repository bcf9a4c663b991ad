#pragma once

#include "platform/vectors.h"

// Every lobby element that exists, and how it is laid out: one row for each run of identifiers that
// are built alike. An identifier without a row is never made.

// Cards and deck slots, in a grid.
struct XElementRange {
  int iFirst, iLast;
  int iList;         // ShopSelect
  int iFirstLocked;  // locked from here on
  int iSheet;
  PVRTVec2 vOrigin;
  int iColumns;
  float fCell;
  float fBaseScale, fScale;  // as laid out, as shown
  int iMotion, iFrame;       // as shown
};

extern const XElementRange kHeroCards, kDroidCards, kBugCards, kDevilCards;
extern const XElementRange kDeckSlots[6];  // heroes, droids, bugs, devils, new decks 1 and 2
extern const XElementRange kToolCards, kShipCards, kWeaponCards, kFactoryCards;
extern const XElementRange kSuitCards, kMechanicCards, kCostumeCards;

// Headers of panels and buttons of the hub, each at its own place.
struct XElementPlace {
  int iID;
  int iSheet;
  int iMotion, iFrame;
  PVRTVec2 vPos;
  float fScale;
};

extern const XElementPlace kPanelHeaders[16];
extern const XElementPlace kHubButtons[25];
extern const XElementPlace kStagePanelButtons[4];  // of the panel that 285 opens
extern const XElementPlace kUpdateButton, kFreeGemButton;

inline constexpr int kRetryButton = 277;
inline constexpr int kResumeButton = 278;
inline constexpr int kPlayTypeButton = 283;
inline constexpr int kMoneyBar = 299;
