#pragma once

#include <cstdint>

#include "data/equipment.h"
#include "platform/vectors.h"

class CXGameUIBattleMiniShop;
class CXGameUIScene;
struct VXSPRITE;

// One frame of one lobby element. Its blocks run in turn and share these values:
//
//   state     what elements of its kind do in every frame
//   hit test  the touch box, cut off by the list that the element lies in
//   request   presses that something else in the game asked for
//   edit      deck slots: drags and swipes
//   press     what the press does
struct XElementStep {
  CXGameUIBattleMiniShop& element;
  CXGameUIScene& scene;
  bool bPause = false;  // a menu is open over a paused battle
  std::uint64_t uGold = 0;
  std::uint64_t uGems = 0;
  int iClearedStages = 0;
  const VXSPRITE* pSheet = nullptr;
  PVRTVec2 vMargin{0, 0};     // widens the touch box to each side
  PVRTVec4 vHit{0, 0, 0, 0};  // place and size of the touch box
  bool bPressed = false;
  bool bConfirmed = false;  // the question before the purchase was answered already
};

// Each answers whether the step goes on.
using ElementBlock = bool (*)(XElementStep& step);

// How the elements of one run of identifiers work.
struct XElementKind {
  int iFirst, iLast;
  const PVRTVec4* pListArea;  // place and size of the list that cuts them off
  ElementBlock state, request, edit, press;
};

const XElementKind* FindElementKind(int id);

// The unit beside the suits and walkers, which would wear them; nobody for an unknown tab.
XOwnUnit GetShownUnit(const CXGameUIScene& scene);

// The touch box of a sheet's frame at a place, tested on one of the element's further buttons.
bool IsPartTapped(XElementStep& step, int button, int sheet, int motion, int frame, float scale,
                  const PVRTVec2& pos);
