#include "glyphs.h"

#include "sheet.h"

namespace {

constexpr int columns = 26, cellHeight = 42, baseline = 36, outline = 3;
constexpr int smallWidth = 25;      // small letters advance less: they fill the left of their cell
const std::string narrow = "!,.:";  // and these half as far as capitals
const std::string letters =
    "abcdefghijklmnopqrstuvwxyzABCDEFGHIJKLMNOPQRSTUVWXYZ0123456789.,!\"?-:/+$%&";

struct Font {
  const char *name, *colour;
  int cellWidth;
  bool described;  // the others use the description of one with equal cells
};
constexpr Font fonts[] = {{"ui_font01", "white", 38, true},
                          {"ui_font02", "yellow", 39, true},
                          {"ui_font03", "red", 39, false},
                          {"ui_font04", "lime", 39, false},
                          {"ui_font05", "white", 38, true}};

Sheet describe(int cellWidth) {
  Sheet sheet{columns * cellWidth, 3 * cellHeight, {}};
  for (size_t i = 0; i < letters.size(); ++i) {
    int x = i % columns * cellWidth, y = i / columns * cellHeight;
    Frame frame;
    frame.modules = {{{x, y, x + cellWidth, y + cellHeight}, -cellWidth / 2, -cellHeight}};
    sheet.animations.push_back({300, {frame}});
  }
  return sheet;
}

}  // namespace

void writeGlyphs(const std::filesystem::path& folder, const Art& art, Captions& captions) {
  for (const Font& font : fonts) {
    Picture texture(columns * font.cellWidth, 3 * cellHeight);
    for (size_t i = 0; i < letters.size(); ++i) {
      bool small = i < columns;
      int room = small                                          ? smallWidth
                 : narrow.find(letters[i]) != std::string::npos ? font.cellWidth / 2
                                                                : font.cellWidth;
      Captions::Letter letter =
          captions.drawLetter(letters.substr(i, 1), small ? 40 : 46, small ? 1.12 : 1.35, room,
                              art.colour(font.colour), outline);
      int drop = std::string("gjpqy").find(letters[i]) < 5 ? 5 : 0;  // or the tail leaves the cell
      texture.lay(letter.picture,
                  i % columns * font.cellWidth + (room - letter.picture.width()) / 2,
                  i / columns * cellHeight + baseline - drop - letter.baseline);
    }
    texture.save(folder / (std::string(font.name) + ".png"));
    if (font.described)
      writeSheet(folder / (std::string(font.name) + ".sdf"), describe(font.cellWidth));
  }
}
