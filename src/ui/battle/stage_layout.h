#pragma once

#include "platform/vectors.h"

// Buttons of the result and game-over screens, on their sheet.
inline constexpr int kResultSheet = 738;

struct StageButton {
  PVRTVec2 pos;
  int animation, frame;
};
inline constexpr int kLastStage = 999;
inline constexpr StageButton kOKButton{{463, 535}, 2, 0};
inline constexpr StageButton kRightButton{{673, 535}, 2, 1};
inline constexpr StageButton kRewardButton{{958, 535}, 3, 0};

// The result's: in the middle when nothing else can follow.
StageButton GetOKButton();
