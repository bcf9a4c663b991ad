#pragma once

#include <string>

#include "render/font_manager.h"
#include "ui/widgets/sheet_button.h"

class CXGameUIScene;

// The panels that show one value which can be raised: a power-up of a unit, the machine of a pilot,
// a weapon of a fort.
struct XValuePanel {
  int iPlate = 0;
  int iIcon = 0;          // once large, once beside the value
  bool bHasLevel = true;  // on a badge
  XSheetFrame picture;    // in place of the large icon, if it has a sheet
};
void DrawValuePanel(const XValuePanel& panel);
void DrawValueTitle(const std::string& title, const std::string& value);
void DrawValueNote(const std::string& note, float y, TextVAlignment align);  // above the title

// Long lines are a little smaller.
float FitLine(const std::string& line, float size);

// Two of them tell of the unit that is selected on the heroes screen below. Their open word counts
// no frames, so they run outside the frame of the upgrade screens.
bool IsUnitPanelShown(const CXGameUIScene& scene, int open);
bool MoveUnitPanel(CXGameUIScene& scene, int& open);  // false: it isn't there, or was closed now
