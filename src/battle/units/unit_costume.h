#pragma once

class CXPlayer;
struct VXSPRITE;

// The costume that a hero wears: from the save for the player's own, else from its side's roster.
// 0: its own look, as for everybody who is no hero.
int GetWornCostume(const CXPlayer& unit);

// The costume's sheet; null for the own look and for a costume that the battle has not loaded.
const VXSPRITE* GetCostumeSheet(const CXPlayer& unit);

// Puts the costume on.
void WearCostume(CXPlayer& unit);
