#pragma once

struct XRenderDESC;

// Walkers show the head of the hero who rides them, or the whole hero, cut from his own texture.
// `hero` counts from 0; -1 leaves the walker empty. Release the descriptor's parts after drawing.
void SeatPilot(XRenderDESC& desc, int walker, int hero);
