#pragma once

class CXGameUIScene;

// What the player can touch in the VS lobby, tested behind everything else in its frames.
void MoveVSControls(CXGameUIScene& scene);

// vs_lobby.cpp: the ways out of the lobby, back and START, end its windows and requests alike.
void CloseOpponentLists(CXGameUIScene& scene);
void LeaveVSLobby(CXGameUIScene& scene);
