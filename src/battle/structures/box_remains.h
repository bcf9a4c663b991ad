#pragma once

#include <string_view>

#include "platform/vectors.h"

class CXBox;
class CXFx;

// What destroyed structures leave behind.

// An effect that shows a motion of the structure's sheet, in its place and with its look; null
// when none could be made. A positive depth lies behind the structure.
CXFx* LeaveFx(const CXBox& box, int motion, float depth = 0);
// The same as a still picture that stays.
CXFx* LeaveWreck(const CXBox& box, int motion, float depth);
// The structure breaking: the motion plays once and fades.
CXFx* LeaveBroken(const CXBox& box, int motion, std::string_view name = {});

struct XDebris {
  int iCount = 0;
  float fScale = 1;
  const PVRTVec3* pPlace = nullptr;  // null: all over the structure
  float fFan = 0.25f;                // the pieces fly apart
  int iHeight = 20, iHeightSpread = 10;
  int iSpeed = 10, iSpeedSpread = 10;
};
void ScatterDebris(const CXBox& box, const XDebris& debris);

// Items to pick up: `creation` is kChildCoin, kChildGem or kChildSmallCoin.
void DropItems(CXBox& box, int creation, int count);
// Gold and the score, unless the structure belongs to the player's side.
void DropRewards(CXBox& box);
