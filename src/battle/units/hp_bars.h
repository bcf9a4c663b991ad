#pragma once

#include "data/sheet_ids.h"
#include "platform/vectors.h"

// Places in the view's sprite bank; each is one plain picture.
enum BarSheet {
  kBarFrames = ui_battle10,
  kBarPlayer = ui_battle17,
  kBarEnemy = ui_battle18,
  kBarShield = ui_battle22,
  kBarBuster = ui_battle26,
};

// Bars over units and bases. A frame is one of kBarFrames; a gauge lies around its point and
// shrinks towards its left end.
void DrawBarFrame(const PVRTVec3& pos, float depth, int frame, const PVRTVec3& scale);
void DrawBarFill(int sheet, const PVRTVec3& pos, float depth, const PVRTVec3& scale, float value,
                 float full, int renderMode = 0);
