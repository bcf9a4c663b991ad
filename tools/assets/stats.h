#pragma once

#include <string>

struct Unit;

// The unit's record for the game's stat tables, under the given number. `worth` is its price on the
// battlefield, as production_tables.cpp has it; toughness and strength follow from it.
std::string statRecord(const Unit& unit, int record, double worth, double larger = 1);
