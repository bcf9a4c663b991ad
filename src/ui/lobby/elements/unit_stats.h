#pragma once

#include <array>

struct XItemProgress;

// What a unit of the player does with its level, power-ups, suits and costume, as screens show it.
struct XUnitFigures {
  float fHP = 0;
  float fAttack[3] = {0, 0, 0};
  float fCritical = 0, fAG = 0, fUT = 0;  // screens show a hundred times as much
  float fCost = 0;                        // minerals
  int iAttacks = 0;
};

// How often each power-up was bought, by the page of its panel; for half the cost its days.
using XPowerUps = std::array<int, 6>;
XPowerUps GetPowerUps(const XItemProgress& unit);

// What level and power-ups alone give a unit or a walker, without its cost. Nothing without a stat
// record.
XUnitFigures GetPlainStats(const XItemProgress& unit, const XPowerUps& powerUps);

// Nothing but the cost without a stat record.
XUnitFigures GetUnitStats(const XItemProgress& unit, const XPowerUps& powerUps);
