#pragma once

#include "platform/vectors.h"

class CXMouse;

// How a vertical list of a window follows the finger, coasts and comes to rest.
struct XListRules {
  PVRTVec2 vPos, vSize;  // where touches count
  float fPace;           // steps of the list for one of the finger
  float fLeast;          // slower than this the list stands still
  float fPitch;          // from one row to the next
  float fSlack;          // how far the ends may be pulled into the view
};

// A list's place in the scene's words: offset y, dragged z; velocity x, frames since the finger
// moved y, coasting z; whether a finger is on it.
struct XListScroll {
  PVRTVec3& scroll;
  PVRTVec3& motion;
  int& touched;
};

// The finger's part: drag, throw and coasting. Answers whether a drag moved the list.
bool DragList(CXMouse& mouse, const XListRules& rules, const XListScroll& list);
// Holds the ends within reach, and brings them back once the finger is gone.
void RestList(const XListRules& rules, const XListScroll& list, int rows);
