#include <gtest/gtest.h>

#include "app/system_basic.h"
#include "app/system_files.h"
#include "data/game_params.h"
#include "platform/files.h"
#include "render/font_manager.h"
#include "support/running_game.h"

namespace {

// Texts that have little room, and how much. Each stands there as in the drawing code.
struct Place {
  const char* szWhere;
  int iTable, iFirst, iLast, iStep;
  int iFont;
  float fSize, fRoom;
};
constexpr Place kPlaces[] = {
    {"take all gifts", 1, 37, 37, 1, ID_FONT_REGULAR, 50, 168},
    {"title of the versus lobby", 12, 6, 6, 1, ID_FONT_BOLD, 55, 104},
    {"battlefield between its arrows", 19, 0, 5, 1, ID_FONT_REGULAR, 40, 108},
    {"take everything off", 15, 28, 28, 1, ID_FONT_REGULAR_NO_OUTLINE, 25, 47},
    {"gains of a costume", 34, 0, 22, 2, ID_FONT_REGULAR, 33, 122},
    {"title of the heroes screen", 13, 0, 3, 1, ID_FONT_REGULAR, 55, 135},
    {"tabs of the heroes screen", 13, 0, 3, 1, ID_FONT_REGULAR, 40, 88},
    {"the factory's descriptions", 11, 0, 19, 1, ID_FONT_REGULAR_NO_OUTLINE, 30, 340},
    {"the factory's switch", 8, 9, 9, 1, ID_FONT_REGULAR_NO_OUTLINE, 32, 407},
    {"what the time away brings", 4, 12, 12, 1, ID_FONT_REGULAR_NO_OUTLINE, 29, 385},
    {"why a suit isn't his yet", 2, 0, 1, 1, ID_FONT_REGULAR_NO_OUTLINE, 42, 510},
    {"the hub's hint", 7, 9, 9, 1, ID_FONT_REGULAR_NO_OUTLINE, 35, 370},
    {"hints beside the mineral button", 10, 15, 16, 1, ID_FONT_REGULAR_NO_OUTLINE, 35, 415},
    {"offers for a day and for thirty", 28, 20, 27, 1, ID_FONT_REGULAR, 33, 176},
    // Beside them stands who wears the suit or steers the walker.
    {"names of suits", 33, 0, 38, 2, ID_FONT_REGULAR_NO_OUTLINE, 47 * 0.9f, 138},
    {"what suits do", 33, 1, 39, 2, ID_FONT_REGULAR_NO_OUTLINE, 30, 138},
    {"names of walkers", 35, 0, 4, 2, ID_FONT_REGULAR_NO_OUTLINE, 47 * 0.9f, 138},
    {"what walkers do", 35, 1, 5, 2, ID_FONT_REGULAR_NO_OUTLINE, 30, 138},
};

TEST(LanguagesTest, TextsKeepToTheirPlacesInEveryLanguage) {
  platform::Settings settings;
  settings.width = 1136;  // letters are measured as they are drawn
  settings.height = 640;
  RunningGame game(settings);
  if (!platform::assetExists("context01.txt")) GTEST_SKIP() << "no assets have been built";
  game.steps(3);
  // These come with their screens.
  GetSystemFiles()->LoadFileTXT("context_pvp01", kTextDistances);
  GetSystemFiles()->LoadFileTXT("context_shop01", kTextShop);
  for (int language = 0; language < LANGUAGE_COUNT; ++language) {
    Params().SetLanguageCode(language);
    for (const Place& place : kPlaces)
      for (int line = place.iFirst; line <= place.iLast; line += place.iStep) {
        const std::string text = GetSystemFiles()->GetGameUIFileTXT(place.iTable, line);
        EXPECT_FALSE(text.empty()) << place.szWhere << " in language " << language;
        EXPECT_LE(GetFontManager()->GetWidth(place.iFont, text, place.fSize), place.fRoom)
            << place.szWhere << " in language " << language << ": " << text;
      }
  }
}

}  // namespace
