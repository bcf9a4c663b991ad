#pragma once

// What each team can spend beside its income in a combat battle. The player chooses it in the
// lobby: the less there is, the higher is the reward.
int GetCombatReserve();
