#pragma once

// The ladder of stages and the battles against waves have a second season, with other foes.

inline constexpr int kSeasonStart = 1000;        // cleared stages that open it
inline constexpr int kWaveSeasonScore = 100000;  // damage that opens it
