#pragma once

#include <string>
#include <vector>

#include "data/constants.h"
#include "platform/vectors.h"
#include "render/text_alignment.h"

// A text that the guide writes over a page's picture, or below it. [TABLE:LINE] in it stands for a
// line of the text tables.
struct XGuideText {
  int iFirst = 0, iLast = 0;  // frames of the picture in which it shows
  std::string strText;
  PVRTVec2 vPos{0, 0};
  float fSize = 0;
  TextHAlignment eAlign = TextHAlignment::center;
  PVRTVec3 vColour = g_vColorWhite;
  TextVAlignment eVertical = TextVAlignment::center;
};

// The pages' sheets, and the text files that only the guide uses.
enum { kGuideBattles, kGuideTools, kGuideSheets };

struct XGuidePage {
  int iSheet = 0;
  int iMotion = 0;
  std::string strHeading;
  std::vector<XGuideText> texts;  // in the order in which they are drawn
  bool bStill = false;            // its picture stays at its first frame
};

const std::vector<XGuidePage>& GetGuidePages();

// A text with the lines that it names, in the language of the moment.
std::string GetGuideText(const std::string& text);
