#pragma once

#include <string>

class CXGameUIGameServer;
class CXGameUIScene;

// How a player of a list becomes an opponent of the VS match. The windows that offer players fill
// one place of it; the lobby seats whom they have picked when they close.

// The place in which this player sits; 0: none.
int FindSeat(const std::string& code);
// The same, but a place that the chosen team size hides doesn't count.
int FindShownSeat(const std::string& code);

// He is picked, or sits in the match already.
bool IsTaken(const CXGameUIScene& scene, const CXGameUIGameServer& player);
// He stands back: another one is picked, or without a pick he sits in the match.
bool IsOutOfChoice(const CXGameUIScene& scene, const CXGameUIGameServer& player);
// His row is lit: it is his place that is being filled, or he is picked for it.
bool IsChosen(const CXGameUIScene& scene, const CXGameUIGameServer& player);

// The button in a player's row picks him, lets him go again, or has his place filled anew.
void PressPick(CXGameUIScene& scene, const CXGameUIGameServer& player);
// The match is built again without whoever sits in this place.
void EmptySeat(CXGameUIScene& scene, int seat);
