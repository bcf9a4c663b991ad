#pragma once

#include "platform/vectors.h"

class CXGameUIScene;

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

// element_create.cpp: the weapons' order follows the ship in use.
void SortWeaponCards(CXGameUIScene& scene);

inline constexpr int kFirstHeroCard = 99, kLastHeroCard = 156;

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
extern const XElementPlace kUpdatePlace, kFreeGemPlace2;

// Buttons of the hub and the pause, and headers of the upgrade screens.
enum LobbyElement {
  kFreeGemButton = 262,
  kSettingsButton = 263,
  kGuideButton = 264,
  kRankingsButton = 265,
  kVSButton = 266,
  kBattleButton = 267,
  kWaveButton = 268,
  kCombatButton = 269,
  kColonyButton = 270,
  kSuitsButton = 271,
  kFactoryButton = 272,
  kToolsButton = 273,
  kHeroesButton = 274,
  kBattleShipButton = 275,
  kRetryButton = 277,   // pause
  kResumeButton = 278,  // pause
  kEventShopButton = 279,
  kZombiesButton = 280,
  kShowdownButton = 281,
  kGiftBoxButton = 282,
  kPlayTypeButton = 283,   // pause
  kEventPackButton = 284,  // pause
  kStagePanelButton = 285,
  kSharkButton = 286,
  kMechanicButton = 288,
  kHeroesHeader = 289,
  kPowerUpHeader = 290,
  kSuitsHeader = 291,
  kMechanicHeader = 292,
  kToolsHeader = 293,
  kFactoryHeader = 294,
  kFactoryStoreButton = 295,
  kBattleShipHeader = 296,
  kWeaponsHeader = 297,
  kGemsBar = 298,
  kMoneyBar = 299,  // gold
  kStonesBar = 300,
  kSuitPanel = 301,
  kMechanicPanel = 302,
  kShipSelectButton = 303,
  kCostumeHeader = 304,
  kStageDownButton = 305,
  kStageUpButton = 306,
  kPlayLevelButton = 307,
  kStageModeButton = 308,
  kUpdateButton = 311,
  kFreeGemButton2 = 318,  // stage mode only
};
