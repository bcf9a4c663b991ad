#pragma once

#include "platform/vectors.h"

struct XRenderDESC;
struct _MyBitmap;

// Walkers show the head of the hero who rides them, or the whole hero, cut from his own texture.
// `hero` counts from 0; -1 leaves the walker empty. Release the descriptor's parts after drawing.
void SeatPilot(XRenderDESC& desc, int walker, int hero);
void SeatPilot(XRenderDESC& desc, int walker, int hero, _MyBitmap* texture);

// A hero of any side of a match in his walker, `mechanic` from 140000 on. The first hero rides
// none.
void DrawRenderPVPMechanic(int side, int hero, int costume, int mechanic, const PVRTVec3& pos,
                           const PVRTVec3& scale, XRenderDESC desc);
