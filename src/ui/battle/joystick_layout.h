#pragma once

#include "data/sheet_ids.h"
#include "platform/vectors.h"

// A control of the panel: where it stands and which frame of which sheet it is.
struct XJoyControl {
  PVRTVec3 vPos;
  float fScale;
  int iSheet, iMotion;
};

inline constexpr XJoyControl kJoyStick{{130, 390, 0}, 1.0f, ui_battle14, 0};
inline constexpr XJoyControl kJoyKnob{{130, 390, 0}, 0.8f, ui_battle14, 0};
// The attack button and both skill buttons: buttons 1 to 3 of the stick's controls.
inline constexpr XJoyControl kJoyAttacks[3] = {
    {{962, 460, 0}, 0.9f, ui_battle14, 1},
    {{1072, 430, 0}, 0.9f, ui_battle14, 2},
    {{1012, 340, 0}, 0.9f, ui_battle14, 3},
};
inline constexpr XJoyControl kJoyRelease{{35, 150, 0}, 0.75f, ui_battle09, 17};
inline constexpr XJoyControl kJoyTeam{{100, 150, 0}, 0.56f, ui_battle09, 18};
inline constexpr XJoyControl kJoyEject{{165, 150, 0}, 0.56f, ui_battle09, 19};

enum JoyMenuButton { kMenuField = 0, kMenuTeam = 1, kMenuEject = 2, kMenuRelease = 3 };
