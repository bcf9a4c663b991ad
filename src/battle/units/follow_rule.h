#pragma once

#include "platform/vectors.h"

class CXObj;

// What sits on a unit (its shadow, its shield, its HP bar) follows the sheet while the unit
// attacks, by rules for each kind of unit.
enum FollowTable { kFollowShadow, kFollowShield, kFollowBar, kFollowTables };

enum FollowAction {
  kFollowPlace,       // at the anchor of the sheet's frame
  kFollowPlaceAhead,  // the same, a body further on
  kFollowShow,
  kFollowHide,
};

// The actions for what the unit shows now, to be carried out in order.
struct FollowActions {
  const FollowAction* begin() const { return iActions; }
  const FollowAction* end() const { return iActions + iCount; }
  FollowAction iActions[4] = {};
  int iCount = 0;
};
FollowActions GetFollowActions(FollowTable table, const CXObj& unit);

// Where the body stands in the sheet's present frame, from where it stood in the motion's first.
struct SheetAnchor {
  PVRTVec2 vMove{0, 0};
  float fFlip = 1;  // -1: the frame itself is mirrored
  float fRotate = 0;
  bool bVisible = true;  // the frame shows the unit, not only its effects
};
// False when the sheet has no such frame.
bool GetSheetAnchor(const CXObj& obj, SheetAnchor& anchor);
