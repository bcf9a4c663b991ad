#pragma once

#include "ui/battle/sheet_button.h"

// Buttons of the result and game-over screens, on their sheet.
inline constexpr int kResultSheet = 738;

inline constexpr int kLastStage = 999;
inline constexpr XSheetFrame kOKButton{kResultSheet, 2, 0, {463, 535}};
inline constexpr XSheetFrame kRightButton{kResultSheet, 2, 1, {673, 535}};
inline constexpr XSheetFrame kRewardButton{kResultSheet, 3, 0, {958, 535}};

// The result's: in the middle when nothing else can follow.
XSheetFrame GetOKButton();
