#pragma once

#include "platform/vectors.h"
#include "render/render_desc.h"
#include "ui/lobby/elements/item_offer.h"

class CXGameUIBattleMiniShop;
class CXGameUIScene;

// One lobby element as it is drawn in one frame. The phases run in turn and share these values:
//
//   plate     the element as it stands now: hub buttons, headers, what lies below a card
//   card      its content, at its base place
//   overlay   deck slots: marks on top
//   extras    the selected unit: its worn things and power-ups
//   values    the selected element: what the details panel shows
//   details   the panel of the selected element
struct XElementDraw {
  CXGameUIBattleMiniShop& element;
  const CXGameUIScene& scene;
  XRenderDESC desc = XRenderDESC::Zero();
  PVRTVec3 vPos{0, 0, 0};
  PVRTVec3 vScale{1, 1, 1};
  float fTextScale = 1;  // grows with a held element
  int iClearedStages = 0;
  bool bPause = false;      // a menu is open over a paused battle
  bool bOffScreen = false;  // scrolled so far away that the card itself isn't drawn

  // The values phase finds these for the panel. A locked element has no item.
  bool bDetails = false;  // the panel is drawn
  XItemProgress item;
  XItemOffer offer;               // its next step and the price
  int iLevel = 0, iLevelCap = 0;  // of the item, or of the power-up whose page is open
  bool bMaxLevel = false;         // only the store sells more, if anybody
};

// Each answers whether the drawing goes on.
using DrawBlock = bool (*)(XElementDraw& draw);

// How the elements of one run of identifiers look.
struct XElementLook {
  int iFirst, iLast;
  int CXGameUIScene::*pShownBy;  // drawn only while this word has that value; null: always
  int iShownValue;
  DrawBlock plate, card, overlay, extras, values, details;
};
