#pragma once

#include "platform/vectors.h"

class CXGameUIBattleMiniShop;

// A unit as it stands on its shadow beside a list: on the heroes screen, or beside the suits and
// walkers that it can wear.
struct XLargeFigure {
  int iFamily = 0;
  int iUnit = 0;
  PVRTVec2 vStand{0, 0};
  bool bBesideItems = false;
  bool bGrey = false;  // missing, or not in the deck
  float fGrown = 1;    // while it is held
};
void DrawLargeFigure(const CXGameUIBattleMiniShop& element, const XLargeFigure& figure);
