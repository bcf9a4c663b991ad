/*
 * Builds a structure from its type id out of one constant table, where a row holds the numbers and
 * switches of one id. CreateBoxPreset finds the row by binary search, makes a CXBox and copies the
 * row into it, while small helpers translate the sheet number, the bits of the words and the
 * fighting values. A word that a row leaves out changes nothing, so that property keeps whatever
 * CXBox starts with. The sheet is set early, because the rectangles taken from it at the end
 * depend on it. The table is never changed, and the caller owns the result.
 */
#include "battle/objects/box_presets.h"

#include <algorithm>
#include <iterator>

#include "battle/structures/box.h"
#include "battle/structures/box_kinds.h"
#include "data/sheet_ids.h"
#include "ui/battle/battle_state.h"
#include "ui/battle/game_ui.h"

namespace {

// What a structure has or lacks compared to a plain one.
enum Words : unsigned {
  // Each word is one bit, so a row joins them with | and they are tested one by one. Words that
  // begin with kNo clear a flag of the box. A new word has no effect until SetWords or
  // CreateBoxPreset reads it.
  kNoJump = 1u << 0,  // does not fall
  kNoShoot = 1u << 1,
  kNoTile = 1u << 2,
  kNoBox = 1u << 3,
  kNoMove = 1u << 4,
  kNoDamage = 1u << 5,
  kNotSolid = 1u << 6,
  kNoClip = 1u << 7,
  kNoClipY = 1u << 8,
  kHidden = 1u << 9,
  kKeepDepth = 1u << 10,
  kInFront = 1u << 11,
  kNoAttackRect = 1u << 12,
  kNoDropOff = 1u << 13,
  kNoEdgeJump = 1u << 14,
  // Sets m_iCollideType to 2. That is another field than m_iTypeCollide, which takes the size rule
  // of the row.
  kOneWay = 1u << 15,
  kCarries = 1u << 16,
  kUnitHit = 1u << 17,
  kAttacks = 1u << 18,
  kBodyInTile = 1u << 19,
  kBodyBlock = 1u << 20,
  kLeft = 1u << 21,
  kAppears = 1u << 22,
  kFrameRects = 1u << 23,  // attack and collision rectangles come from the sheet
  // Leads to SetBoxCollide, where kFrameRects leads to SetAttack and SetCollide. SetWords ignores
  // both words; CreateBoxPreset reads them at its end. They do not exclude each other, so a row
  // with both would make all three calls.
  kFrameBox = 1u << 24,

  // The bundles are starting points: a row adds words with | and can take one out again with & ~,
  // as row 530, which has no sheet, does with kFrameBox of kShip.
  kFixed = kNoJump | kNoShoot | kNoTile | kNoBox | kNoMove,
  // Not simply kFixed with more words: kNoBox is left out, so m_bCollideBox keeps its default
  // here.
  kDropStop = kNoJump | kNoShoot | kNoTile | kNoMove | kNoClip | kCarries | kOneWay,
  // Says nothing of falling, moving or tiles, so the rows decide: 440 adds kNoMove, while 441 adds
  // kNoJump, kNoTile and kNoBox and may still move.
  kGunCrate = kUnitHit | kAttacks | kNoShoot | kNotSolid,
  kFragile = kUnitHit | kNoShoot | kBodyInTile | kNotSolid | kFrameRects,
  kMarker = kHidden | kNoJump | kNoShoot | kNoTile | kNoBox,
  // kFights and kShip leave out kNoShoot, unlike kGunCrate and kFragile, so m_bShootCollide keeps
  // its default. Rows built on these two also name an attacker, without which SetFighter would not
  // set their hit group.
  kFights = kUnitHit | kBodyInTile | kNotSolid,
  kShip = kUnitHit | kAttacks | kBodyBlock | kNotSolid | kFrameBox,
  kNoHits = kNoDamage | kNoShoot | kNotSolid,
  kProp = kNoHits | kNoJump,
};

// Sheets that the scene loads; others are places in the sprite bank.
constexpr int kNoSheet = -1;
// From this number on a sheet is no place in the sprite bank, so bank numbers must stay below it,
// and ship ids must be below 10000 to stay under kMechanicSheet.
constexpr int kShipSheet = 10000;      // + ship id
constexpr int kMechanicSheet = 20000;  // + 0 to 2

constexpr const char* kWeaponName = "ID_TYPE_BOX_WEAPON-ID_BOX13";
constexpr float kStepHeight = 54;  // of the part of a platform on which units land

// A plain aggregate whose omitted parts are 0: {80, 80} has depth 0, and {0} is an empty size.
struct Triple {
  float x = 0, y = 0, z = 0;
};

// The rows are filled by position, so the order of these fields is the order of the columns, and a
// new field belongs at the end with a default. A row may stop early, but it can't skip a column:
// to give 2 HP and 1 AP, row 451 must first write index 0, size rule 0, no name and attacker 0.
struct BoxPreset {
  int iID;
  int iGroup;
  int iKind;
  int iSheet;
  // Has no effect in a row with kNoSheet, because SetSheet returns before it sets the motion.
  int iMotion;
  float fScale;
  Triple vSize, vOffset;
  unsigned uWords;
  // Ends up in m_iKindRow for the kind ID_TYPE_BOX_WEAPON and in m_iBaseIndex for every other
  // kind, so its meaning depends on iKind.
  int iIndex = 0;        // weapon of a crate, base index, variant
  int iTypeCollide = 0;  // see CXObj
  const char* strName = nullptr;
  int iAttacker = 0;  // 8, 9: units and shots of this side damage it; 11: all units, player's shots
  // Written to both the current and the full HP even when it is 0, so unlike a missing word, a
  // missing HP does replace the default of CXBox.
  float fHP = 0;
  float fAP = 0;
  // Doubles as the switch for flying: anything but 0 sets m_bFly. Row 580 flies at 97.2, and a row
  // without a height stays grounded.
  float fFlyHeight = 0;
};

// Sorted by type id.
constexpr BoxPreset kBoxPresets[] = {
    // id, list, kind, sheet, motion, scale, size, offset, words, index, size rule, name, attacker,
    // HP, AP, height
    // clang-format off
    {427, 6, 0, shoot01, 0, 0.7f, {80, 80}, {}, kNoShoot | kNoBox | kNotSolid},
    {428, 1, 10, kNoSheet, 0, 1, {80, 54}, {}, kFixed | kNoDropOff | kFrameRects},
    {429, 6, 5, kNoSheet, 0, 1, {80, 200}, {}, kFixed | kNoDropOff | kFrameRects},
    {430, 1, 13, kNoSheet, 0, 1, {80, 200}, {}, kFixed | kNoDropOff | kFrameRects},
    {431, 6, 5, 434, 0, 1, {108, 432}, {0, 54}, kFixed},
    {432, 6, 11, 435, 0, 1, {540, 108}, {-27, 0}, kFixed},
    {433, 6, 9, 436, 0, 1, {810, 108}, {}, kFixed, 207, 2},
    {434, 6, 3, 437, 0, 1, {108, 108}, {}, kNoBox | kNoMove},
    {435, 6, 14, 438, 0, 1, {216, 54}, {}, kFixed | kNoClip | kCarries | kOneWay},
    {436, 6, 16, 439, 0, 1, {540, 108}, {-27, 0}, kFixed | kNoClip},
    {437, 6, 22, kNoSheet, 0, 1, {54, 54}, {}, kMarker | kNoClip | kNoDamage | kNotSolid},
    {438, 6, 25, 441, 0, 1, {82, 270}, {}, kNoJump | kNoTile | kNoBox},
    {439, 6, 25, 441, 0, 1, {82, 270}, {}, kNoJump | kNoTile | kNoBox, 1},
    {440, 6, 26, 443, 0, 1, {108, 250}, {}, kGunCrate | kNoMove, 0, 0, kWeaponName},
    {441, 6, 26, 443, 4, 0.7f, {54, 54}, {}, kGunCrate | kNoJump | kNoTile | kNoBox},
    {442, 6, 26, 445, 0, 1, {108, 250}, {}, kGunCrate | kNoMove, 1, 0, kWeaponName},
    {443, 6, 29, 446, 0, 0.7f, {108, 108}, {0, -1, -0.2f},
     kNoShoot | kNoMove | kAttacks | kNotSolid},
    {444, 6, 29, 447, 0, 0.7f, {108, 108}, {0, 0, -0.2f},
     kNoJump | kNoShoot | kNoMove | kAttacks | kNotSolid, 1},
    {445, 6, 30, 448, 0, 1, {82, 270}, {}, kNoJump | kNoTile | kNoBox | kNoMove},
    {446, 6, 30, 449, 0, 1, {82, 270}, {}, kNoJump | kNoTile | kNoBox | kNoMove, 1},
    {447, 6, 31, 450, 0, 1, {162, 162}, {0, -1}, kNoShoot | kNoMove | kNotSolid},
    {448, 6, 15, 451, 0, 1, {324, 54}, {-27, 0}, kFixed, 0, 2},
    {449, 6, 26, 452, 0, 1, {520, 250}, {}, kGunCrate, 2},
    {450, 6, 33, kNoSheet, 0, 1, {54, 54}, {}, kMarker},
    {451, 6, 34, 454, 0, 0.7f, {54, 54}, {}, kFragile, 0, 0, nullptr, 0, 2, 1},
    {452, 6, 48, 455, 0, 0.7f, {0}, {0, -1}, kFights | kFrameRects, 24, 0, nullptr, 9, 50},
    {453, 6, 1, 456, 0, 1, {108, 108}, {27, 108}, kNoJump | kNoMove | kOneWay | kNoEdgeJump, 0, 1},
    {454, 6, 2, 457, 0, 1, {904.5f, 108}, {}, kFixed | kOneWay, 0, 1},
    {455, 6, 35, 458, 0, 1, {54, 54}, {0, 324}, kNoJump | kNoShoot | kNoTile | kNoBox | kNotSolid},
    {456, 6, 15, 459, 0, 0.7f, {81, 81}, {}, 0, 0, 0, "Shoot-IceRock-Down"},
    {457, 6, 34, 460, 0, 0.7f, {54, 54}, {}, kFragile, 0, 0, nullptr, 0, 2, 1},
    {458, 6, 34, 461, 0, 0.7f, {54, 54}, {}, kFragile, 0, 0, nullptr, 0, 1, 1},
    {459, 6, 26, 462, 0, 1, {108, 250}, {}, kGunCrate | kNoMove, 3, 0, kWeaponName},
    {460, 6, 26, 463, 0, 1, {108, 250}, {}, kGunCrate | kNoMove, 4, 0, kWeaponName},
    {461, 6, 26, 464, 0, 1, {520, 250}, {}, kGunCrate, 5},
    {462, 6, 7, kNoSheet, 0, 1, {54, 54}, {}, kMarker},
    {463, 6, 27, 466, 0, 1, {0}, {0, 13.5f}, kHidden | kNoDamage | kFixed | kNotSolid},
    {464, 6, 1, 467, 0, 1, {108, 108}, {27, 108}, kNoJump | kNoMove | kOneWay | kNoEdgeJump, 0, 1},
    {465, 6, 26, 468, 0, 1, {466, 250}, {}, kGunCrate, 8},
    {466, 6, 26, 469, 0, 1, {108, 250}, {}, kGunCrate | kNoMove, 6, 0, kWeaponName},
    {467, 6, 26, 470, 0, 1, {108, 250}, {}, kGunCrate | kNoMove, 7, 0, kWeaponName},
    {468, 6, 34, 471, 0, 0.7f, {54, 54}, {}, kFragile, 0, 0, nullptr, 0, 2, 1},
    {469, 6, 1, 472, 0, 1, {108, 108}, {27, 108}, kNoJump | kNoMove | kOneWay | kNoEdgeJump, 0, 1},
    {470, 6, 27, kNoSheet, 0, 1, {54, 54}, {}, kMarker | kNoClip | kNoDamage | kNotSolid},
    {471, 6, 28, kNoSheet, 0, 1, {54, 54}, {}, kMarker | kNoClip | kNoDamage | kNotSolid},
    {473, 6, 26, 476, 0, 1, {466, 250}, {}, kGunCrate, 11},
    {474, 6, 26, 477, 0, 1, {108, 250}, {}, kGunCrate | kNoMove, 9, 0, kWeaponName},
    {475, 6, 26, 478, 0, 1, {108, 250}, {}, kGunCrate | kNoMove, 10, 0, kWeaponName},
    {477, 6, 38, 480, 0, 0.7f, {108, 108}, {0, -1}, kNoShoot | kNotSolid},
    {478, 6, 26, 477, 7, 0.7f, {54, 54}, {}, kGunCrate | kNoJump | kNoTile | kNoBox},
    {479, 6, 26, 477, 7, 0.7f, {54, 54}, {}, kGunCrate | kNoJump | kNoTile | kNoBox},
    {480, 6, 39, 726, 0, 1, {54, 54}, {}, kNoShoot | kBodyInTile | kNotSolid | kFrameRects},
    {481, 6, 40, 484, 0, 0.7f, {108, 216}, {0, -1}, kFights | kFrameRects, 0, 0, nullptr, 8, 500},
    {482, 6, 41, 485, 0, 0.7f, {108, 162}, {0, -1},
     kUnitHit | kBodyInTile | kBodyBlock | kFrameRects, 0, 0, nullptr, 8, 500},
    {483, 6, 0, 13, 88, 1, {108, 108}, {},
     kNoShoot | kNoMove | kNotSolid, 0, 0, "Box-Ranger-Pink-Bunker"},
    {484, 6, 10, 487, 0, 1, {540, 108}, {-27, 0}, kFixed | kNoDropOff},
    {485, 6, 43, 488, 0, 1, {54, 54}, {}, kFixed | kNotSolid},
    {486, 6, 12, 489, 0, 1, {540, 108}, {}, kFixed | kNoDropOff},
    {487, 6, 44, 490, 0, 0.8f, {54, 54}, {0, -1},
     kFights | kNoMove | kFrameRects, 0, 0, nullptr, 9, 150, 20},
    {488, 6, 42, 491, 0, 0.8f, {108, 270}, {-27, -1},
     kFights | kBodyBlock | kNoBox | kNoAttackRect, 0, 0, nullptr, 11, 800},
    {489, 6, 1, 492, 0, 1, {158, 54}, {0, 54}, kNoJump | kNoMove | kNoAttackRect | kNoEdgeJump},
    {490, 6, 45, 493, 0, 1, {0}, {-27, 0}, kNoJump | kNoShoot},
    {491, 6, 15, 494, 0, 1, {108, 54}, {}, kFixed | kFrameRects, 0, 2},
    {492, 6, 26, 495, 0, 1, {648, 270}, {0, -1, 0.1f}, kGunCrate | kFrameRects},
    {493, 6, 47, 496, 0, 1, {756, 270}, {}, kFights | kNoJump, 0, 0, nullptr, 9, 300},
    {494, 6, 47, 497, 0, 1, {0}, {}, kFights | kNoJump, 0, 0, nullptr, 9, 50},
    {495, 6, 47, 498, 0, 0.7f, {0}, {0, 0, 0.15f}, kFights | kNoJump, 0, 0, nullptr, 9, 100},
    {496, 6, 48, 499, 0, 0.7f, {0}, {}, kFights | kNoJump | kFrameRects, 0, 0, nullptr, 9, 100},
    {497, 6, 48, 500, 0, 0.7f, {0}, {0, -1}, kFights | kFrameBox, 25, 0, nullptr, 9, 80},
    {498, 6, 48, 501, 0, 0.7f, {0}, {0, -1}, kFights | kFrameRects, 26, 0, nullptr, 9, 120},
    {499, 6, 49, 502, 0, 1, {0}, {}, kDropStop},
    {500, 6, 50, 503, 0, 1, {1080, 300}, {}, kDropStop},
    {501, 6, 51, 504, 0, 1, {1080, 300}, {}, kDropStop},
    {528, 6, 52, kShipSheet + 528, 1, 1.5f, {300, 300, 300}, {0, -0.1f},
     kShip, 0, 0, nullptr, 8, 300, 1},
    {529, 6, 52, kShipSheet + 529, 1, 1.5f, {300, 400}, {0, -0.1f},
     kShip | kLeft, 1, 0, nullptr, 9, 800, 1},
    {530, 6, 52, kNoSheet, 0, 2, {300, 450}, {0, -0.1f},
     (kShip & ~kFrameBox) | kLeft, 1, 0, nullptr, 9, 800, 1},
    {531, 6, 52, kShipSheet + 529, 1, 1.5f, {300, 400, 300}, {0, -0.1f},
     kShip, 0, 0, nullptr, 8, 800, 1},
    {532, 6, 52, kShipSheet + 532, 1, 1.25f, {300, 250, 300}, {0, -0.1f},
     kShip, 0, 0, nullptr, 8, 800, 1},
    {533, 6, 52, kShipSheet + 533, 1, 1.3f, {300, 360, 300}, {0, -0.1f},
     kShip, 0, 0, nullptr, 8, 800, 1},
    {534, 6, 52, kShipSheet + 534, 1, 1.5f, {300, 300, 300}, {0, -0.1f},
     kShip, 0, 0, nullptr, 8, 300, 1},
    {535, 6, 52, kShipSheet + 535, 1, 1.5f, {300, 300, 300}, {0, -0.1f},
     kShip, 0, 0, nullptr, 8, 300, 1},
    {536, 3, 0, 539, 0, 0.8f, {80, 80}, {-13.5f, -13.5f}, kProp | kNoTile | kNoBox},
    {537, 3, 0, 540, 0, 1, {540, 108}, {-27, 0}, kProp | kNoTile | kNoBox},
    {538, 5, 21, 541, 0, 1, {80, 80}, {0, 13.5f}, kProp},
    {539, 5, 21, 542, 0, 1, {80, 80}, {0, 13.5f}, kProp},
    {540, 5, 0, 543, 0, 0.7f, {80, 80}, {-13.5f, 0}, kProp | kNoTile | kNoBox},
    {541, 5, 0, 544, 0, 0.7f, {80, 80}, {}, kProp | kNoTile | kNoBox},
    {542, 5, 21, 545, 0, 1, {80, 80}, {0, 13.5f}, kProp},
    {543, 5, 0, 546, 0, 1, {80, 80}, {-13.5f, -13.5f}, kProp},
    {544, 5, 0, 547, 0, 0.7f, {80, 80}, {0, 13.5f}, kProp},
    {545, 3, 0, 548, 0, 0.7f, {80, 80}, {0, 13.5f}, kProp | kNoTile | kNoBox},
    {546, 13, 0, 549, 0, 1, {80, 80}, {}, kProp},
    {547, 3, 0, 550, 0, 1, {80, 80}, {}, kNoHits | kNoClip | kNoTile | kNoBox},
    {548, 5, 20, 551, 0, 1, {80, 80}, {0, 0, 1}, kNoJump | kNoDamage},
    {549, 5, 36, 552, 0, 0.65f, {80, 80}, {0, 13.5f}, kNoJump | kNoDamage},
    {550, 6, 37, kNoSheet, 0, 1, {54, 54}, {}, kMarker | kNoClipY | kNoDamage | kNotSolid},
    {551, 3, 0, 554, 0, 1, {972, 972}, {-13.5f, -13.5f}, kNoHits | kKeepDepth | kNoTile | kNoBox},
    {552, 13, 0, 555, 0, 1, {80, 80}, {}, kProp},
    {553, 5, 0, 556, 0, 1, {80, 80}, {}, kProp | kInFront},
    {554, 3, 0, 557, 0, 1, {972, 972}, {-13.5f, -13.5f, -0.001f},
     kNoHits | kKeepDepth | kNoTile | kNoBox},
    {555, 3, 0, 558, 0, 1, {972, 972}, {-13.5f, -13.5f}, kNoHits | kKeepDepth | kNoTile | kNoBox},
    {556, 3, 0, 559, 0, 1, {972, 972}, {-13.5f, -13.5f, -0.001f},
     kNoHits | kKeepDepth | kNoTile | kNoBox},
    {557, 3, 0, 560, 0, 1, {972, 972}, {-13.5f, -13.5f, -0.001f},
     kNoHits | kKeepDepth | kNoTile | kNoBox},
    {558, 3, 0, 561, 0, 1, {972, 972}, {-13.5f, -13.5f}, kNoHits | kKeepDepth | kNoTile | kNoBox},
    {559, 5, 0, 562, 0, 1, {80, 80}, {}, kProp},
    {560, 3, 0, 563, 0, 1, {972, 972}, {}, kNoHits | kKeepDepth | kNoTile | kNoBox},
    {561, 3, 0, 564, 0, 1, {972, 972}, {}, kNoHits | kKeepDepth | kNoTile | kNoBox},
    {562, 3, 0, 565, 0, 1, {972, 972}, {}, kNoHits | kKeepDepth | kNoTile | kNoBox},
    {563, 3, 0, 566, 0, 1, {80, 80}, {}, kNoHits | kNoClip | kNoTile | kNoBox},
    {564, 5, 0, 567, 0, 1, {80, 80}, {0, 0, 1}, kNoJump | kNoDamage},
    {565, 3, 0, 568, 0, 1, {80, 80}, {}, kNoHits | kNoClip | kNoTile | kNoBox},
    {566, 3, 0, 569, 0, 1, {80, 80}, {}, kNoHits | kNoClip | kNoTile | kNoBox},
    {567, 3, 0, 570, 0, 1, {80, 80}, {}, kNoHits | kNoClip | kNoTile | kNoBox},
    {568, 3, 0, 571, 0, 1, {80, 80}, {}, kNoHits | kNoClip | kNoTile | kNoBox},
    {569, 3, 0, 572, 0, 1, {80, 80}, {}, kNoHits | kNoClip | kNoTile | kNoBox},
    {570, 3, 0, 573, 0, 1, {972, 972}, {}, kNoHits | kKeepDepth | kNoTile | kNoBox},
    {572, 3, 0, 575, 0, 1, {486, 486}, {}, kNoHits | kKeepDepth | kNoTile | kNoBox},
    {573, 3, 0, 576, 0, 1, {80, 80}, {0, 13.5f}, kProp | kNoTile | kNoBox},
    {574, 3, 0, 577, 0, 1, {80, 80}, {}, kProp | kNoBox},
    {575, 5, 0, 578, 0, 1, {80, 80}, {0, 0, -0.001f}, kProp},
    {576, 3, 0, 579, 0, 1, {2160, 864}, {}, kNoHits | kNoClip | kNoTile | kNoBox},
    {577, 13, 0, 580, 0, 1, {2048, 730}, {}, kNoHits | kNoClip | kNoTile | kNoBox},
    {578, 6, 53, kMechanicSheet + 0, 1, 1, {200, 150, 100}, {},
     kShip | kAppears, 0, 0, nullptr, 8, 300, 1},
    {579, 6, 53, kMechanicSheet + 1, 1, 1, {200, 150, 100}, {},
     kShip | kAppears, 0, 0, nullptr, 8, 300, 1},
    {580, 6, 53, kMechanicSheet + 2, 1, 1, {200, 150, 100}, {},
     kShip | kAppears, 0, 0, nullptr, 8, 300, 1, 97.2f},
    // clang-format on
};

// Tells the source of the sheet by the range of its number. 434 is loaded from the bank as it
// stands, 10528 becomes ship 528, and 20002 becomes the sprite two places after kSheetMechanic01.
// Row 531 shows that a ship may borrow a sheet: it uses 10529, that of ship 529.
void SetSheet(CXBox& box, const BoxPreset& preset) {
  // Must come first: kNoSheet is -1 and would otherwise pass the next test as a place in the bank.
  if (preset.iSheet == kNoSheet) return;
  XBattleState* scene = GetBattleState();
  if (preset.iSheet < kShipSheet) {
    box.Create2D(preset.iSheet);
  } else if (preset.iSheet < kMechanicSheet) {
    // Ship and mechanic sheets belong to the battle scene. Without a scene the box is created with
    // a null sprite, and the motion is still set.
    box.Create2D(scene ? scene->SetLoadSpriteBattleShip(preset.iSheet - kShipSheet) : nullptr);
  } else {
    const int slot = kSheetMechanic01 + (preset.iSheet - kMechanicSheet);
    box.Create2D(scene ? scene->m_pXWindowSprite[slot] : nullptr);
  }
  box.SetMotion(preset.iMotion);
}

// Applies the words to the flags of a box. Both helpers write only when the word is present, so a
// flag can be moved away from its default but not restored to it, and the order of the calls does
// not matter as long as no two words share a flag.
void SetWords(CXBox& box, unsigned words) {
  const auto off = [words](unsigned word, int& flag) {
    if (words & word) flag = 0;
  };
  const auto on = [words](unsigned word, int& flag) {
    if (words & word) flag = 1;
  };
  off(kNoJump, box.m_bJumpEnable);
  off(kNoShoot, box.m_bShootCollide);
  off(kNoTile, box.m_bCollideTile);
  off(kNoBox, box.m_bCollideBox);
  off(kNoMove, box.m_bMoveEnable);
  off(kNoDamage, box.m_bDamageEnable);
  off(kNotSolid, box.m_bSolid);
  off(kNoClip, box.m_bClipping);
  off(kNoClipY, box.m_bClippingY);
  off(kHidden, box.m_bEnable);
  off(kKeepDepth, box.m_bSortDepthZ);
  off(kNoAttackRect, box.m_bAttackRect);
  off(kNoDropOff, box.m_bDropOff);
  off(kNoEdgeJump, box.m_bEdgeJump);
  on(kUnitHit, box.m_bUnitHit);
  on(kAttacks, box.m_bAttackBox);
  on(kBodyInTile, box.m_bBodyInTile);
  on(kBodyBlock, box.m_bBodyBlock);
  on(kLeft, box.m_XRenderDESC.m_iFlip);
  on(kAppears, box.m_bAppear);
  if (words & kOneWay) box.m_iCollideType = 2;
  if (words & kCarries) box.m_vCarry = {1, 1, 0};
  // This is a position, not a flag: code that later writes the whole m_vTransform, z included,
  // undoes it.
  if (words & kInFront) box.m_vTransform.z = 600 - 0.001f;
}

// Fills the fighting values. Attacker 0 returns before the last two fields, which then keep the
// defaults of CXBox, though HP and AP are already written.
void SetFighter(CXBox& box, const BoxPreset& preset) {
  box.m_fHP = box.m_fFullHP = preset.fHP;
  box.m_fAP = preset.fAP;
  if (preset.iAttacker == 0) return;
  // The attacker column is split in two: m_iBoxParam says whose units count, m_iHitGroup whose
  // shots. kGroupPlayerShoot stands for all units and is therefore stored as 0. Only kGroupEnemy
  // leads to the enemy's shots; any other value leads to the player's.
  box.m_iBoxParam = preset.iAttacker == kGroupPlayerShoot ? 0 : preset.iAttacker;
  box.m_iHitGroup = preset.iAttacker == kGroupEnemy ? kGroupEnemyShoot : kGroupPlayerShoot;
}

}  // namespace

std::unique_ptr<CXBox> CreateBoxPreset(int id) {
  // The binary search relies on the ascending ids of the table; a row in the wrong place could
  // make itself or others impossible to find. It stops at the first id that is not smaller, so
  // 472, which has no row, stops at 473 and the comparison below turns that into null.
  const auto* preset =
      std::lower_bound(std::begin(kBoxPresets), std::end(kBoxPresets), id,
                       [](const BoxPreset& p, int wanted) { return p.iID < wanted; });
  // The end must be tested first, since an id above 580 leaves no row to read.
  if (preset == std::end(kBoxPresets) || preset->iID != id) return nullptr;

  // The type id itself is not stored in the box. CXCreateObj::AddList writes it when the object
  // joins a world.
  auto box = std::make_unique<CXBox>();
  SetSheet(*box, *preset);
  box->m_iGroup = preset->iGroup;
  box->m_iBoxType = preset->iKind;
  box->m_vScale = {preset->fScale, preset->fScale, 0};
  box->m_vCollide = {preset->vSize.x, preset->vSize.y, preset->vSize.z};
  box->m_iTypeCollide = preset->iTypeCollide;
  // Size rule 1 adds a second, lower rectangle of the same width: row 453 measures 108 by 108 and
  // gets one of 108 by 54.
  if (preset->iTypeCollide == 1) box->m_vCollideSub = {preset->vSize.x, kStepHeight, 0};
  box->m_vLinkOffset = {preset->vOffset.x, preset->vOffset.y, preset->vOffset.z};
  (preset->iKind == ID_TYPE_BOX_WEAPON ? box->m_iKindRow : box->m_iBaseIndex) = preset->iIndex;
  box->m_bFly = preset->fFlyHeight != 0;
  box->m_fFlyHeight = preset->fFlyHeight;
  if (preset->strName) box->SetName(preset->strName);
  SetWords(*box, preset->uWords);
  SetFighter(*box, *preset);

  // Has to follow SetSheet, because these rectangles come from the sheet. Moving it up would have
  // it work on a box without one.
  if (preset->uWords & kFrameRects) {
    box->SetAttack();
    box->SetCollide();
  }
  if (preset->uWords & kFrameBox) box->SetBoxCollide();
  return box;
}
