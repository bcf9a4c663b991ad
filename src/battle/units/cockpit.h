#pragma once

#include "platform/vectors.h"

// How a unit looks out of a mechanic or a buster: a cut of its own sheet.
struct XCockpit {
  PVRTVec4 vRect{0, 0, 0, 0};  // x, y, width, height in the texture
  float fScale = 1;            // of the unit's own
  bool bOpen = false;          // too large for the first mechanic's cockpit: rides in the open
};

XCockpit GetMechanicCockpit(int type);
XCockpit GetBusterCockpit(int type);
