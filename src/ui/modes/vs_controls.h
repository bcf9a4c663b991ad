#pragma once

class CXGameUIScene;

// What the player can touch in the VS lobby, tested behind everything else in its frames.
void MoveVSControls(CXGameUIScene& scene);

// New opponents come for the new team size. False: it is still closed, and the player is told so.
bool ChooseTeamSize(CXGameUIScene& scene, int size);
bool IsTeamSizeOpen(int size);

// vs_lobby.cpp: the ways out of the lobby, back and START, end its windows and requests alike.
void CloseOpponentLists(CXGameUIScene& scene);
void LeaveVSLobby(CXGameUIScene& scene);
