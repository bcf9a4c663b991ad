#pragma once

#include "platform/vectors.h"

struct VXSPRITE;
struct XRenderDESC;

// A unit as a small animated figure, as buttons, cards and lists show it.
struct XUnitIcon {
  int iFamily = 0;  // 0 heroes, 1 droids, 2 bugs, 3 devils
  int iUnit = 0;    // within the family
  int iSide = 0;    // whose sheets are searched first
  int iTick = 0;
  float fPace = 0;              // stretches the frames' delay, 0 leaves it
  bool bKeepColour = false;     // units the player lacks are grey otherwise
  PVRTVec4 vClip{0, 0, 0, 0};   // without a width nothing is cut off
  VXSPRITE* pSprite = nullptr;  // instead of the unit's own sheet
};
// What the player lacks shows little of itself.
void DarkenIcon(XRenderDESC& desc);
// A hero wears his costume.
void DressIcon(XUnitIcon& icon, XRenderDESC& desc);
// The lobby's sheet of a family shows each of its units walking. Answers how much larger than the
// unit's own sheet it is to be drawn.
float TakeLobbySheet(XUnitIcon& icon, XRenderDESC& desc);
// Loads one of these sheets in each of a window's first frames, counted from 0: all of them at once
// would hold a frame up.
void LoadLobbySheet(int frame);
// A hero's costume, else the lobby's sheet.
float DressPortrait(XUnitIcon& icon, XRenderDESC& desc);
// Nothing without a sheet. Units without a stat record have the sheet's own size and pace.
void DrawUnitIcon(const XUnitIcon& icon, const PVRTVec3& pos, const PVRTVec3& scale,
                  XRenderDESC desc);

// How much smaller than on the field each unit stands in a square of 85 units, and how far from its
// middle. Every screen multiplies both.
struct XIconPlace {
  float fScale;
  PVRTVec3 vOffset;
};
XIconPlace GetIconPlace(int family, int unit);
// The same for the battlefield, where a unit's own sheet is drawn and not the lobby's.
XIconPlace GetFigurePlace(int family, int unit);
// Devils are large: on the battlefield they are drawn so much smaller, with their faces moved by
// `shift` into the window.
XIconPlace GetDevilPlace(int unit, float size, const PVRTVec3& shift);
// Where the battlefield shows a unit's face in a square of 60 units.
XIconPlace GetFacePlace(int family, int unit);

// The same for a card of the lobby's lists, whose window is 62 units wide.
XIconPlace GetCardPlace(int family, int unit);
