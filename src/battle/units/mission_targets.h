#pragma once

class CXPlayer;

// One of the living bosses that the stage's mission asks for?
bool IsMissionTarget(const CXPlayer& unit);

// Strikes a unit off the list of bosses that a mission stage asks for. The last one clears the
// stage. Nothing for a unit that is not in the list.
void LeaveMissionTargets(const CXPlayer& unit);
