#pragma once

#include "platform/vectors.h"

// The box in which a lobby lets the player type his name. It lies above the game's own picture, in
// the root layer.

bool IsNameBoxOpen();
void OpenNameBox(const PVRTVec2& pos, const PVRTVec2& size);
bool IsNameBoxUntouched();  // open, and the player hasn't begun to type
// The player has pressed the return key: nothing is shown any more.
bool IsNameEntered();
void FinishNameBox();  // as if he had: a window covers the lobby
// Closes an open box; true when the player has a new name, which is stored.
bool CloseNameBox();
