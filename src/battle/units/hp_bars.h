#pragma once

#include "platform/vectors.h"

// Places in the view's sprite bank; each is one plain picture.
enum BarSheet {
  kBarFrames = 745,
  kBarPlayer = 752,
  kBarEnemy = 753,
  kBarShield = 757,
  kBarBuster = 761,
};

// Bars over units and bases. A frame is one of kBarFrames; a gauge lies around its point and
// shrinks towards its left end.
void DrawBarFrame(const PVRTVec3& pos, float depth, int frame, const PVRTVec3& scale);
void DrawBarFill(int sheet, const PVRTVec3& pos, float depth, const PVRTVec3& scale, float value,
                 float full, int renderMode = 0);
