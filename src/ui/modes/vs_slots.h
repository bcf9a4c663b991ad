#pragma once

#include <span>

class CXGameUIScene;
struct XPlayerLevelIO;

// The six places of a VS match. Place 0 is the player; the even ones fight with him, the odd ones
// against him.
inline constexpr int kVSSlots = 6;

// The last place that fights in a match of the chosen team size; those above it are hidden.
int GetLastSlot();

// The player's choice of family for a place: 4 is random. The player's own follows his deck.
int GetSlotFamily(int slot);
void SetSlotFamily(int slot, int family);  // stored at once

// The next build fills the place anew; who is kept for it stays.
void EmptySlot(CXGameUIScene& scene, int slot);

// Opponents who were chosen or met before sit in their places again in every match, also in the
// next run. Record 0, which is the player's own, stays.
bool HasKeptOpponent(int slot);
void ForgetOpponent(int slot);
void ForgetOpponents();

// Of the ships that the player owns, or an opponent: the one with the most life.
int FindStrongestShip(std::span<const XPlayerLevelIO> ships);

// Frees the costumes that nobody wears in the new match (pvp_costumes.cpp).
void ReleaseOldCostumes();
