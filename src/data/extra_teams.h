#pragma once

// Missions in which several enemy teams may fight. Those of the stages have no allies.
bool MayHaveExtraTeams(int stageKind);

// How many enemy teams fight beside the main one, 0 to 2.
int GetExtraTeams();
