/*
 * Starts timed invincibility and full power unless as much time is already left, and ends the
 * short shield.
 */
#include "battle/units/hits/protection.h"

#include "battle/units/player.h"

namespace {

constexpr int kShieldTicks = 5;

// The current tick counts as left: time 10 at tick 6 leaves 5, enough for 5; tick 7 leaves 4.
bool Lasts(int tick, int time, int ticks) { return tick != 0 && time - tick + 1 >= ticks; }

}  // namespace

void Protect(CXPlayer& unit, int ticks) {
  if (Lasts(unit.m_iInvincibleTick, unit.m_iInvincibleTime, ticks)) return;
  unit.m_iInvincible = unit.m_iInvincibleTick = 1;
  unit.m_iInvincibleTime = ticks;
}

void StartFullPower(CXPlayer& unit, int ticks) {
  if (Lasts(unit.m_iFullPowerTick, unit.m_iFullPowerTime, ticks)) return;
  unit.m_iFullPowerTick = 1;
  unit.m_iFullPowerTime = ticks;
}

void KeepShielded(CXPlayer& unit) { Protect(unit, kShieldTicks); }

void EndShielded(CXPlayer& unit) {
  // A run set for more than kShieldTicks isn't the shield's, so it goes on.
  if (unit.m_iInvincibleTick != 0 && unit.m_iInvincibleTime > kShieldTicks) return;
  unit.m_iInvincible = unit.m_iInvincibleTick = unit.m_iInvincibleTime = 0;
  if (unit.m_iInvincibleTimeSaved != 0) unit.m_iInvincibleRepeat = 1;  // a boss's next one follows
}
