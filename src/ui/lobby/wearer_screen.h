#pragma once

#include "data/equipment.h"
#include "ui/lobby/upgrade_screen.h"

// The screens of suits and walkers: the items on the left, on the right the one unit that would
// wear them. They share everything but the items.
struct XWearerScreen {
  const XEquipmentKind& kind;
  SelectKind eSelect;
  int CXGameUIScene::*pOpen;
  float fShift;            // of the right half
  float fListX;            // middle of the items
  int iPictures;           // items that the wearer's button knows; later ones count as the last
  PVRTVec2 vWearerButton;  // shows who wears the item that was chosen last, and leads to him
  int iResetPopUp, iResetQuestion;  // PopUpKind, and line of the short messages
};

// The unit: arrows, a swipe or a tap, which goes on to the heroes screen. False after such a tap.
bool MoveShownUnit(CXGameUIScene& scene, const XWearerScreen& screen);
// What lies above the cards: the ends of their list, and the unit.
void DrawAboveCards(const CXGameUIScene& scene, const XWearerScreen& screen);

void MoveWearerButton(CXGameUIScene& scene, const XWearerScreen& screen);
void DrawWearerButton(CXGameUIScene& scene, const XWearerScreen& screen);
void MoveResetButton(CXGameUIScene& scene, const XWearerScreen& screen);
void DrawResetButton(CXGameUIScene& scene);

void LoadShownUnits(CXGameUIScene& scene);
// The same, with the item that was chosen last
void LoadWearerScreen(CXGameUIScene& scene, const XWearerScreen& screen);
void CloseWearerScreen(CXGameUIScene& scene);

// Brings a unit into sight: its family's tab, its card and the new deck that lies in front.
void ShowUnit(CXGameUIScene& scene, const XOwnUnit& unit);
