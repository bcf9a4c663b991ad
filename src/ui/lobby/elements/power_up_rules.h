#pragma once

// What keeps the power-ups of a unit closed.

// The second and third attack of many units wait for a level. `unit` counts within the family.
bool IsSkillOpen(int family, int unit);

// The minerals that the player's base holds for a family: dearer units are never made.
int GetMineralLimit(int family);
