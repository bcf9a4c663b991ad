#pragma once

#include <string>

#include "ui/widgets/sheet_button.h"

class CXGameUIStage;

inline constexpr int kLastStage = 999;

// Frames after a fort's fall. Who still orders units when it falls presses none of the buttons that
// come up below his finger.
inline constexpr int kDefeatFrom = 30;
inline constexpr int kDefeatButtonsFrom = 90;

// Buttons of the result and game-over screens
inline constexpr XSheetFrame kOKButton{ui_battle03, 2, 0, {463, 535}};
inline constexpr XSheetFrame kRightButton{ui_battle03, 2, 1, {673, 535}};
inline constexpr XSheetFrame kRewardButton{ui_battle03, 3, 0, {958, 535}};
// In the header of a match's ranking, whose last counts would lie below it
inline constexpr XSheetFrame kMatchRewardButton{ui_battle03, 3, 0, {1010, 35}, 0.7f};

// What the result screen offers besides its end
bool HasNextStage();
bool HasRetry();
bool HasFullReward(const CXGameUIStage& stage);  // for an ad

// The result's: in the middle when nothing else can follow.
XSheetFrame GetOKButton();
XSheetFrame GetFullRewardButton();

void DrawDefeat(const std::string& advice);

// Gold for each of the first stages
inline constexpr int kBonusStages = 3;
constexpr int GetStageBonus(int stage) { return 1000 * (stage + 1); }
