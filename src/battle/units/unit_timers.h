#pragma once

// Periods that the unit goes through; a counter of 0 is off.
struct XUnitTimers {
  int m_iFullPowerTick = 0;
  int m_iFullPowerTime = 300;
  int m_iSlowTick = 0;
  int m_iStunTick = 0;
  int m_bStun = 0;
  int m_iStandTick = 0;
  int m_iEffectTick = 0;
};
