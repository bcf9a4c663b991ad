#pragma once

#include "platform/vectors.h"

struct XElementStep;

// The rows of decks lie on each other; a swipe up or down brings the last one to the front.

// Rows that can't be turned take the vertical speed away, some with a word why.
void HoldStack(XElementStep& step, int row, PVRTVec2& speed);
void BeginStackTurn(XElementStep& step, int row, const PVRTVec2& speed);
void EndNewDeckHint();  // once the player has seen new deck 1: from then on its price lies over it
// A turn ends by itself when the finger doesn't end it.
bool IsStackTurned(const XElementStep& step, float fingerMove);
void EndStackTurn(XElementStep& step, int row);
