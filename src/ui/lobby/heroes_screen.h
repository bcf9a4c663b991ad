#pragma once

#include <vector>

#include "data/sheet_ids.h"
#include "ui/lobby/upgrade_screen.h"

// What the step and the drawing of the heroes screen share: the cards of one family, the tabs of
// all, and the rows of decks with the offer of new ones.

// A family's name above the cards. The first one, the title, is the family that fights.
struct XFamilyTab {
  int iFamily;
  XSheetFrame plate;
};
std::vector<XFamilyTab> GetFamilyTabs(CXGameUIScene& scene);

XCardList GetUnitCards(CXGameUIScene& scene, int family);

inline constexpr XSheetFrame kFamilyPackButton{ui_battle06, 20, 0, {568, 440}, 0.8f};
inline constexpr XSheetFrame kBuyNewDeckButton{ui_battle06, 20, 0, {568, 438}, 0.7f};

// The first new deck is shown to the player in two steps: a hint how to turn the decks, on the
// heroes' tab, and the price while the deck lies in front.
bool IsNewDeckHinted(const CXGameUIScene& scene);
bool IsNewDeckOffered(CXGameUIScene& scene);

// Draws the slots of a row that lies at one of these places of the stack, where they slide to.
void DrawDeckRow(CXGameUIScene& scene, int row, int first, int last);
void DrawNewDeckIntroduction(CXGameUIScene& scene);
