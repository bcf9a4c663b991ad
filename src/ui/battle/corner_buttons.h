#pragma once

#include "data/layout.h"
#include "data/sheet_ids.h"
#include "ui/widgets/sheet_button.h"

class CXGameUIScene;

// The buttons in the upper corners of a battle; the tutorial shows the same.
inline constexpr XSheetFrame kPauseCorner{
    ui_battle20, 87, 0, {g_vInfoTopLeft.x, g_vInfoTopLeft.y}, 1};
inline constexpr XSheetFrame kAutoCorner{
    ui_battle20, 86, 0, {g_vInfoTopRight.x, g_vInfoTopRight.y}, 0.85f};

// New players are told that their team fights by itself. No other hint shows beside it.
bool IsAutoHintShown(const CXGameUIScene& scene);
