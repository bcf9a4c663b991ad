#pragma once

class CXPlayer;

// Periods that a unit or a base gets from items, shields and suits. One that would end earlier than
// what runs already changes nothing.

void Protect(CXPlayer& unit, int ticks);         // it can't be hurt
void StartFullPower(CXPlayer& unit, int ticks);  // every blow is critical

// A shield protects for a moment, again in each tick, and takes back no more than that.
void KeepShielded(CXPlayer& unit);
void EndShielded(CXPlayer& unit);
