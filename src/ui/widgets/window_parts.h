#pragma once

#include <string>

#include "data/sheet_ids.h"
#include "platform/vectors.h"
#include "render/font_manager.h"
#include "ui/widgets/sheet_button.h"

class CXGameUIScene;

// What the system windows share: the cross in the corner, texts around a point.

inline constexpr XSheetFrame kWindowCross{ui_battle20, 52, 0, {1080, 75}, 1.2f};
inline constexpr XSheetFrame kCornerCross{ui_battle20, 52, 0, {1095, 35}, 1.2f};  // large windows

// The cross was clicked or the back key pressed.
bool IsWindowClosed(CXGameUIScene& scene, const XSheetFrame& cross = kWindowCross);
void DrawCentred(const std::string& text, const PVRTVec2& pos, float size,
                 int font = ID_FONT_REGULAR, const PVRTVec3& tint = {1, 1, 1});
// `size`, or less where the text would be wider than `room`.
float FitText(int font, const std::string& text, float size, float room);
std::string GetLoadingText(int tick);  // its dots run
bool WarnIfOffline();                  // whether there is no network
void TellOffline();                    // also when a server stays silent
