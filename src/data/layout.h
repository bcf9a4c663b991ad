#pragma once

// Where screens put their buttons, labels and touch areas, in design coordinates. Areas are left,
// top, width and height; an offset is added to a position that the screen already holds.

#include "platform/vectors.h"

// A picture of a sheet that works as a button.
struct XUISpriteButton {
  int m_iAni = 0;
  int m_iFrame = 0;
  PVRTVec3 m_vPos{0, 0, 0};
  PVRTVec3 m_vScale{1, 1, 1};
};

// --- Windows of the battle scene ---

inline constexpr PVRTVec3 g_vInfoTopLeft{35, 35, 0};     // pause button
inline constexpr PVRTVec3 g_vInfoTopRight{1104, 33, 0};  // button of the automatic play
inline constexpr PVRTVec3 g_vPanelShift{0, 30, 0};
inline constexpr PVRTVec3 g_vPanelCenter{568, 320 + g_vPanelShift.y, 0};

// --- Touch and list areas ---

inline constexpr PVRTVec4 g_vTouchArea{325, 100, 595, 400};   // the middle of the battlefield
inline constexpr PVRTVec4 g_vMenuArea01{0, 120, 300, 380};    // cards of units and ships
inline constexpr PVRTVec4 g_vMenuArea02{110, 120, 250, 380};  // suits
inline constexpr PVRTVec4 g_vMenuArea03{70, 130, 610, 510};   // tools, weapons
inline constexpr PVRTVec4 g_vMenuArea04{70, 130, 610, 510};   // factory items

// --- Damage displays and dialogue of a battle ---

inline constexpr PVRTVec3 g_vDamageObject01{0, 110, 0};   // panel of a carried object
inline constexpr PVRTVec3 g_vDamageObject02{68, 118, 0};  // its bar
inline constexpr PVRTVec3 g_vDamageObject03{26, 135, 0};  // its icon
inline constexpr PVRTVec3 g_vDamageBoss01{568, 80, 0};    // frame
inline constexpr PVRTVec3 g_vDamageBoss02{352, 64, 0};    // upper left corner of the bar
inline constexpr PVRTVec4 g_vScriptArea{0, 476, 1136, 164};
inline constexpr PVRTVec4 g_vScriptButton{1060, 600, 100, 50};

// --- List panels ---

inline constexpr PVRTVec3 g_vInvenCenter{568, 373, 0};
inline constexpr PVRTVec3 g_vInvenOrigin{137, 277, 0};
inline constexpr PVRTVec3 g_vInvenSlot{80, 80, 0};
inline constexpr PVRTVec3 g_vInvenStep{96, 96, 0};
inline constexpr XUISpriteButton g_xQuestTab01{2, 0, {823, 73, 0}, {0.8f, 0.8f, 0.8f}};
inline constexpr XUISpriteButton g_xQuestTab02{2, 1, {823, 73, 0}, {0.8f, 0.8f, 0.8f}};
inline constexpr XUISpriteButton g_xQuestTab03{2, 2, {823, 73, 0}, {0.8f, 0.8f, 0.8f}};
inline constexpr XUISpriteButton g_xQuestIcon{4, 0, {148, 56, 0}, {1, 1, 1}};
inline constexpr XUISpriteButton g_xNPCButton01{2, 0, {860, 90, 0}, {1, 1, 1}};
inline constexpr XUISpriteButton g_xNPCButton02{4, 0, {760, 90, 0}, {1, 1, 1}};
