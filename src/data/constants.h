#pragma once

// Content shared by many screens: texts of the app, limits and prices of the upgrade screens,
// costumes, parameters of battles, packs of the store, colours.

#include <array>
#include <string>

#include "platform/vectors.h"

// --- Identity ---

extern const std::string g_strProductID;
extern const std::string g_strStoreLinkPrefix;
extern const std::string g_strStoreDetailsPrefix;
extern const std::string g_strJavaClassPath;  // of the Java part
extern const std::string g_strStoreLink;
extern const std::string g_strStoreLink2;

// --- Upgrade screens. Rows: heroes by number - 1, droids from unit type 715, bugs from 725, devils
// from 735, base parts from element 158, ships from 194, weapons from 207 ---

// x: levels that the offer adds to the highest level, 0: no offer; y: dollars
extern const std::array<PVRTVec2, 64> g_vHeroLevelCapOffer;
extern const std::array<PVRTVec2, 24> g_vBaseLevelCapOffer;
extern const std::array<PVRTVec2, 16> g_vBattleShipLevelCapOffer;
extern const std::array<PVRTVec2, 48> g_vWeaponLevelCapOffer;

// Highest levels of a unit's three power-ups
extern const std::array<PVRTVec3, 64> g_vHeroUpgradeMax;
extern const std::array<PVRTVec3, 16> g_vDroidsUpgradeMax;
extern const std::array<PVRTVec3, 16> g_vBugsUpgradeMax;
extern const std::array<PVRTVec3, 16> g_vDevilsUpgradeMax;

// Level from which a value is checked, the value there, its growth per level. All 0: no check.
extern const std::array<PVRTVec3, 64> g_vHeroLevelThreshold;

// Added to the place of a unit's icon
extern const std::array<PVRTVec3, 60> g_vHeroIconOffset;
extern const std::array<PVRTVec3, 12> g_vDroidsIconOffset;
extern const std::array<PVRTVec3, 12> g_vBugsIconOffset;
extern const std::array<PVRTVec3, 16> g_vDevilsIconOffset;

// --- Costumes ---

struct XGameHeroCostume {
  std::string m_strName;
  float m_fPrice = 0;  // dollars
  int m_iLevel = 0;    // hero level that it asks for
};

// Row = element - 120000 = 2 x hero index + 1; the even rows are the heroes' own looks.
extern const std::array<XGameHeroCostume, 42> g_XHeroCostume;

// Darkened portraits
inline constexpr PVRTVec4 g_vTintDark{0.2f, 0.2f, 0.2f, 1};
inline constexpr PVRTVec4 g_vTintMid{0.4f, 0.4f, 0.4f, 1};
inline constexpr PVRTVec4 g_vTintLight{0.6f, 0.6f, 0.6f, 1};

inline constexpr PVRTVec3 g_vDeckShift{10, -10, 0};

// --- Battle ---

inline constexpr PVRTVec2 g_vSpawnScatter{-40, 100};  // shift of a new object: x + random() % y
inline constexpr PVRTVec3 g_vHitRange{30, 30, 0};
inline constexpr PVRTVec3 g_vMoveDeltaMax{50, 50, 0};
inline constexpr PVRTVec2 g_vBoxMoveRange{30, 60};
inline constexpr PVRTVec3 g_vCreateIDOffset01{90, 90, 0};
inline constexpr PVRTVec3 g_vCreateIDOffset02{400, 20, 0};
inline constexpr PVRTVec3 g_vCameraStart{-100, 550, 400};
inline constexpr PVRTVec3 g_vProjectionCentre{568, -60, 400};
inline constexpr PVRTVec4 g_vVehiclePartsRects[3] = {
    {15, 5, 193, 192}, {20, 338, 124, 132}, {475, 350, 83, 53}};
inline constexpr PVRTVec2 g_vCreateExPairs[2] = {{1, 2}, {1, 1}};

// By object id - 1000, at least 0: x, HP, z scale of the object, w
extern const std::array<PVRTVec4, 30> g_vPartsParams;
// By creation kind; z and w are the scale of the object
extern const std::array<PVRTVec4, 11> g_vCreateExParams;

// --- Store ---

// What a gem or a gold pack holds; black stones come with either.
struct XCashPack {
  int iGems;
  int iGold;
  int iBlackStones;
};
inline constexpr int kCashPacks = 6;
extern const XCashPack g_XCashPack[kCashPacks];

// Bought in all above which a player is a V.I.P. and gets some every day
inline constexpr int kVIPGoldAbove = 39999999, kVIPGemsAbove = 35999;

// Game packs: rows by product - 12

extern const std::array<PVRTVec2, 30> g_vGamePackGemsGold;  // gems, gold
extern const std::array<PVRTVec2, 30> g_vGamePackStones;    // black stones

// --- Colours ---

constexpr PVRTVec3 colour(int red, int green, int blue) {
  return {red / 255.0f, green / 255.0f, blue / 255.0f};
}
inline constexpr PVRTVec3 g_vColorGold = colour(242, 217, 75);
inline constexpr PVRTVec3 g_vColorBrown = colour(171, 82, 71);
inline constexpr PVRTVec3 g_vColorBrown2 = colour(171, 82, 71);
inline constexpr PVRTVec3 g_vColorYellow = colour(255, 217, 0);
inline constexpr PVRTVec3 g_vColorPink = colour(254, 145, 254);
inline constexpr PVRTVec3 g_vColorWhite = colour(255, 255, 255);
inline constexpr PVRTVec3 g_vColorGreen = colour(21, 252, 98);
inline constexpr PVRTVec3 g_vColorPale = colour(240, 240, 240);
