#pragma once

#include "data/layout.h"
#include "platform/vectors.h"

struct XElementDraw;

// Pieces that many lobby elements are drawn with.

// The window of 62 units in which a card shows its content, cut off where its list ends.
PVRTVec4 GetCardWindow(const XElementDraw& draw, const PVRTVec4& list);

// The element's own picture, within its list.
void DrawClippedFace(const XElementDraw& draw, const PVRTVec4& list);

// The cover of a card, within its list: dark, or half see-through in `mode` 13.
void DrawCardCover(const XElementDraw& draw, const PVRTVec4& list, int mode);

inline constexpr PVRTVec4 kUnitListArea = g_vMenuArea01;
inline constexpr PVRTVec4 kSuitListArea = g_vMenuArea02;
inline constexpr PVRTVec4 kItemListArea = g_vMenuArea03;
