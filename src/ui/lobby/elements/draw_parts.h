#pragma once

#include <string>

#include "data/constants.h"
#include "data/layout.h"
#include "platform/vectors.h"
#include "render/font_manager.h"
#include "render/render_desc.h"

struct VXSPRITE;
struct XElementDraw;
struct XSheetFrame;

// Pieces that many lobby elements are drawn with.

// The window of 62 units in which a card shows its content, cut off where its list ends.
PVRTVec4 GetCardWindow(const XElementDraw& draw, const PVRTVec4& list);

// The element's own picture, within its list.
void DrawClippedFace(const XElementDraw& draw, const PVRTVec4& list);

// The same place and scale, with the frame of another sheet.
void DrawClippedPicture(const XElementDraw& draw, const PVRTVec4& list, const VXSPRITE* sheet);

// The dark cover of a card, within its list: half see-through in `mode` 13.
void DrawCardCover(const XElementDraw& draw, const PVRTVec4& list, int mode);

// Light that is laid over a picture, which stays below it.
XRenderDESC Glowing(XRenderDESC desc = {});

// The frame around what is selected.
void DrawSelectFrame(const PVRTVec3& pos, const PVRTVec3& scale, int mode = 0);

// A walker at rest without its pilot; nothing without its sheet.
void DrawWalkerIcon(int walker, const PVRTVec3& pos, float scale, int tick);

// The hand that shows a new player where to press. It points upwards at angle 0.
inline constexpr float kFromBelow = 0, kFromLeft = 90, kFromRight = 270;
void DrawHand(const PVRTVec2& pos, float angle, float scale, int tick,
              XRenderDESC desc = XRenderDESC::Zero());
// The same between a screen's back button and its title
void DrawHandAtBack(int tick);

// A text of a panel, centred vertically.
inline constexpr PVRTVec3 kPanelBlue = colour(118, 199, 255);
inline constexpr PVRTVec3 kPanelGreen = colour(159, 255, 159);
void DrawPanelText(const std::string& text, const PVRTVec2& pos, float size,
                   const PVRTVec3& colour = g_vColorWhite,
                   TextHAlignment align = TextHAlignment::left,
                   int font = ID_FONT_REGULAR_NO_OUTLINE);

// How far something has been raised: level and cap count from 0, `cap` is one above the highest.
// Badge and numbers lie beside the middle of the bar.
struct XLevelBar {
  PVRTVec2 vPos{0, 0};
  float fBadge = 0, fNumbers = 0;
};
void DrawLevelBar(const XLevelBar& bar, int level, int cap);

// A battle ship, from 0, once the ship screen has loaded its sheet.
void DrawShip(const XElementDraw& draw, int ship, const PVRTVec3& pos, float scale);

// Above the details of a tool or a factory item: its picture, name and kind.
void DrawItemHead(const XSheetFrame& picture, int font, const std::string& name, const char* kind);

// One value of the column at the right: its plate, picture and mark, and what it is called.
struct XStatRow {
  PVRTVec2 vPos{0, 0};
  int iPlate = 0;
  int iIcon = 0;
  int iMark = 0;  // 0: none
  std::string strValue, strCaption;
  PVRTVec3 vColour = g_vColorWhite;
  float fCaptionSize = 26;
  int iFont = ID_FONT_BOLD_NO_OUTLINE;
};
inline constexpr float kStatRowHeight = 53;
void DrawStatRow(const XStatRow& row);
std::string GetStatText(float value);  // shortened

inline constexpr PVRTVec4 kUnitListArea = g_vMenuArea01;
inline constexpr PVRTVec4 kSuitListArea = g_vMenuArea02;
inline constexpr PVRTVec4 kItemListArea = g_vMenuArea03;
