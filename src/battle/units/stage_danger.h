#pragma once

// What an ordinary stage makes of its foes, beside what their levels say. It keeps the player's
// fort in danger all the way, whatever the season's kinds and his purchases do.

// How hard foes strike. `grade` is the difficulty, 0 to 2.
float GetFoeStrength(int stage, int grade);

// How much the champion of the late stages can take.
float GetChampionToughness(int stage, int grade);
