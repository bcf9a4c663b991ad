#pragma once

#include "data/item_ids.h"
#include "data/sheet_ids.h"
#include "platform/vectors.h"
#include "ui/lobby/hub_state.h"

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

inline constexpr XElementRange kHeroCards{
    99, 156, ID_SHOPSELECT_HEROES, 152, ui_battle02, {70, 183}, 3, 80, 0.5f, 0.5f, 3, 0};
inline constexpr XElementRange kDroidCards{
    319, 330, ID_SHOPSELECT_DROIDS, 329, ui_battle02, {70, 183}, 3, 80, 0.5f, 0.5f, 3, 1};
inline constexpr XElementRange kBugCards{
    332, 343, ID_SHOPSELECT_BUGS, 342, ui_battle02, {70, 183}, 3, 80, 0.5f, 0.5f, 3, 2};
inline constexpr XElementRange kDevilCards{
    345, 365, ID_SHOPSELECT_DEVILS, 359, ui_battle02, {70, 183}, 3, 80, 0.5f, 0.5f, 3, 3};

constexpr XElementRange DeckSlots(int first, int list, const PVRTVec2& origin, int motion) {
  return {first, first + 7, list, first + 8, ui_battle10, origin, 8, 99, 0.95f, 0.95f, motion, 0};
}

// The new decks stand behind the base deck like cards of a stack.
inline constexpr XElementRange kDeckSlots[6] = {
    DeckSlots(45, ID_SHOPSELECT_DECK_HEROES, {215, 575}, 7),
    DeckSlots(10000, ID_SHOPSELECT_DECK_DROIDS, {215, 575}, 7),
    DeckSlots(20000, ID_SHOPSELECT_DECK_BUGS, {215, 575}, 7),
    DeckSlots(30000, ID_SHOPSELECT_DECK_DEVILS, {215, 575}, 7),
    DeckSlots(40000, ID_SHOPSELECT_DECK_NEW01, {225, 565}, 20),
    DeckSlots(40008, ID_SHOPSELECT_DECK_NEW02, {235, 555}, 20),
};

inline constexpr XElementRange kToolCards{
    158, 192, ID_SHOPSELECT_TOOLS, 171, ui_battle02, {122, 200}, 6, 100, 0.85f, 0.6f, 3, 0};
inline constexpr XElementRange kShipCards{
    194, 205, ID_SHOPSELECT_BATTLESHIP, 200, ui_battle02, {70, 168}, 3, 80, 0.5f, 0.5f, 3, 0};
inline constexpr XElementRange kWeaponCards{
    207, 218, ID_SHOPSELECT_WEAPONS, 213, ui_battle02, {338, 148}, 3, 80, 1, 0.5f, 3, 1};
inline constexpr XElementRange kFactoryCards{kFirstFactoryItem,
                                             260,
                                             ID_SHOPSELECT_FACTORY,
                                             kLastFactoryItem + 1,
                                             ui_battle02,
                                             {122, 200},
                                             6,
                                             100,
                                             1.2f,
                                             0.6f,
                                             3,
                                             0};
inline constexpr XElementRange kSuitCards{
    kFirstSuit, 100171, ID_SHOPSELECT_SUITS, 100165, ui_battle02, {157, 163}, 3, 80, 1, 0.5f, 3, 0};
inline constexpr XElementRange kMechanicCards{kFirstMechanic,
                                              140011,
                                              ID_SHOPSELECT_MECHANIC,
                                              140003,
                                              ui_battle02,
                                              {70, 168},
                                              3,
                                              80,
                                              0.5f,
                                              0.5f,
                                              3,
                                              0};
inline constexpr XElementRange kCostumeCards{
    // a hero's two costumes below each other
    120000, 120041, ID_SHOPSELECT_COSTUME, 120042, ui_battle07, {212, 180}, 1, 85, 1, 1, 3, 5};

// element_create.cpp: the weapons' order follows the ship in use.
void SortWeaponCards(CXGameUIScene& scene);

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
  kHomeButton = 277,    // pause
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

// Where a header or a button of the hub stands
PVRTVec3 GetElementPlace(LobbyElement element);
