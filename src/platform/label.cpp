#include "platform/label.h"

#include <SDL.h>
#include <SDL_ttf.h>

#include <algorithm>
#include <cmath>
#include <list>
#include <map>
#include <memory>
#include <sstream>
#include <tuple>
#include <utility>
#include <vector>

#include "platform/files.h"
#include "platform/internal.h"
#include "platform/log.h"
#include "platform/runtime.h"
#include "platform/utf8.h"

namespace platform {
namespace {

constexpr size_t kKeptTexts = 600;

// Fonts that step in for missing letters, the narrower ones first: the game's own, then one that
// also writes Russian and Korean, one with Vietnamese, one with Thai. The build lays them with the
// assets; without those they are found where Debian keeps them.
constexpr const char* kFallbacks[] = {
    "fonts/LilitaOne-Regular.ttf",
    "fonts/NanumGothicBold.ttf",
    "fonts/DejaVuSans-Bold.ttf",
    "fonts/Waree-Bold.ttf",
    "/usr/share/fonts/opentype/league-spartan/LeagueSpartan-ExtraBold.otf",
    "/usr/share/fonts/truetype/nanum/NanumGothicBold.ttf",
    "/usr/share/fonts/truetype/dejavu/DejaVuSans-Bold.ttf",
    "/usr/share/fonts/truetype/tlwg/Waree-Bold.ttf"};

struct Rendered {
  SDL_Texture* fill = nullptr;
  SDL_Texture* edge = nullptr;
  int width = 0, height = 0;  // of the fill, in frame pixels
  int rim = 0;                // by which the edge is larger on each side
};

struct Key {
  std::string font, text;
  int pixels, outline, align;
  auto operator<=>(const Key&) const = default;
};

struct Cache {
  std::map<std::string, std::string> files;  // read by their open fonts; empty when missing
  std::map<std::tuple<std::string, int, int>, TTF_Font*> fonts;  // by file, pixel size and outline
  std::list<std::pair<Key, Rendered>> texts;                     // last used first
  std::map<Key, std::list<std::pair<Key, Rendered>>::iterator> places;
  bool open = false;
};

Cache& cache() {
  static Cache instance;
  return instance;
}

const std::string& fontFile(const std::string& file) {
  const auto [place, fresh] = cache().files.try_emplace(file);
  if (fresh) place->second = readAsset(file).value_or("");
  return place->second;
}

// A font forgets its drawn letters when its outline changes, so each outline has its own.
TTF_Font* openFont(const std::string& file, int pixels, int outline) {
  const auto [place, fresh] = cache().fonts.try_emplace({file, pixels, outline});
  const std::string& bytes = fontFile(file);
  if (!fresh || bytes.empty()) return place->second;
  place->second =
      TTF_OpenFontRW(SDL_RWFromConstMem(bytes.data(), static_cast<int>(bytes.size())), 1, pixels);
  if (place->second != nullptr && outline > 0) TTF_SetFontOutline(place->second, outline);
  return place->second;
}

// What only changes the letters beside it, and is never seen alone.
bool isModifier(char32_t letter) {
  constexpr std::pair<char32_t, char32_t> kModifiers[] = {
      {0x61c, 0x61c},       // which way they run, as in names copied from a chat
      {0x200b, 0x200f},     // the same, and whether they join or may part
      {0x202a, 0x202e},     // which way they run
      {0x2060, 0x206f},     // the same, and whether they may part
      {0x20e3, 0x20e3},     // the key around a digit
      {0xfe00, 0xfe0f},     // as a sign or as a picture
      {0xfeff, 0xfeff},     // which byte comes first
      {0x1f3fb, 0x1f3ff},   // the colour of the skin
      {0xe0000, 0xe007f}};  // the part of a country whose flag it is
  return std::ranges::any_of(kModifiers, [letter](const auto& range) {
    return letter >= range.first && letter <= range.second;
  });
}

bool hasLetter(TTF_Font* font, char32_t letter) {
  return letter <= ' ' || TTF_GlyphIsProvided32(font, letter) != 0;
}

int countMissing(TTF_Font* font, std::string_view text) {
  int missing = 0;
  while (!text.empty()) {
    const char32_t letter = takeLetter(text);
    missing += !isModifier(letter) && !hasLetter(font, letter);
  }
  return missing;
}

// The text's own font, or the first one that has more of its letters. Null without any font.
const char* fontFor(const Key& key) {
  const char* best = nullptr;
  int fewest = 0;
  const auto consider = [&](const char* file) {
    TTF_Font* font = best != nullptr && fewest == 0 ? nullptr : openFont(file, key.pixels, 0);
    if (font == nullptr) return;
    const int missing = countMissing(font, key.text);
    if (best != nullptr && missing >= fewest) return;
    best = file;
    fewest = missing;
  };
  if (!key.font.empty() && key.font.back() != '/') consider(key.font.c_str());
  for (const char* fallback : kFallbacks) consider(fallback);
  return best;
}

// Hebrew, Arabic and what is written like them
bool runsLeft(char32_t letter) {
  return (letter >= 0x590 && letter < 0x900) || (letter >= 0xfb1d && letter < 0xfe00) ||
         (letter >= 0xfe70 && letter < 0xff00);
}

// Foreign words and numbers within a line that runs to the left. Its letters are drawn from the
// last one to the first, so these are turned round.
std::string turnForeign(std::string_view line) {
  std::vector<std::string_view> letters;
  while (!line.empty()) {
    const std::string_view from = line;
    takeLetter(line);
    letters.push_back(from.substr(0, from.size() - line.size()));
  }
  const auto isOwn = [](std::string_view letter) { return runsLeft(takeLetter(letter)); };
  const auto isForeign = [&](std::string_view letter) { return letter != " " && !isOwn(letter); };
  auto last = letters.begin();
  for (;;) {
    const auto first = std::find_if(last, letters.end(), isForeign);
    if (first == letters.end()) break;
    last = std::find_if(first, letters.end(), isOwn);
    while (last[-1] == " ") --last;
    std::reverse(first, last);
  }
  std::string result;
  for (const std::string_view letter : letters) result += letter;
  return result;
}

// How far the marks of a line's letters rise above the font's usual height.
int getRise(TTF_Font* font, std::string_view line) {
  const int usual = TTF_FontAscent(font);
  int top = usual;
  while (!line.empty()) {
    int highest = 0;
    TTF_GlyphMetrics32(font, takeLetter(line), nullptr, nullptr, nullptr, &highest, nullptr);
    top = std::max(top, highest);
  }
  return top - usual;
}

// The first letter that can be seen, 0 without one.
char32_t findFirst(std::string_view line) {
  while (!line.empty())
    if (const char32_t letter = takeLetter(line); !isModifier(letter)) return letter;
  return 0;
}

// No font has every letter, and some leave their places empty: a name of nothing else, as of emoji
// or in Hindi, could not be seen. Nor could one of modifiers alone.
std::string markMissing(TTF_Font* font, std::string_view line) {
  if (!line.empty() && findFirst(line) == 0) return "?";
  std::string result;
  while (!line.empty()) {
    const std::string_view from = line;
    const char32_t letter = takeLetter(line);
    if (hasLetter(font, letter))
      result += from.substr(0, from.size() - line.size());
    else if (!isModifier(letter))
      result += '?';
  }
  return result;
}

using Surface = std::unique_ptr<SDL_Surface, decltype(&SDL_FreeSurface)>;

// Null when there is nothing to see.
Surface renderLine(TTF_Font* font, const std::string& line) {
  const char32_t first = findFirst(line);  // tells which way the line runs
  const char* script = !runsLeft(first) ? "Zzzz" : first < 0x600 ? "Hebr" : "Arab";
  TTF_SetFontScriptName(font, script);
  TTF_SetFontDirection(font, runsLeft(first) ? TTF_DIRECTION_RTL : TTF_DIRECTION_LTR);
  const std::string text = runsLeft(first) ? turnForeign(line) : line;
  const Surface letters(TTF_RenderUTF8_Blended(font, text.c_str(), {255, 255, 255, 255}),
                        SDL_FreeSurface);
  SDL_Surface* converted = letters != nullptr
                               ? SDL_ConvertSurfaceFormat(letters.get(), SDL_PIXELFORMAT_RGBA32, 0)
                               : nullptr;
  return {converted, SDL_FreeSurface};
}

// Lays a line into the whole text. Marks may reach into the line above.
void lay(const SDL_Surface& line, const SDL_Surface& text, int align, int top) {
  const int room = text.w - line.w;
  const int left = align == TTF_WRAPPED_ALIGN_LEFT     ? 0
                   : align == TTF_WRAPPED_ALIGN_CENTER ? room / 2
                                                       : room;
  for (int y = 0; y < line.h; ++y) {
    const auto* from = static_cast<const uint8_t*>(line.pixels) + y * line.pitch;
    auto* to = static_cast<uint8_t*>(text.pixels) + (top + y) * text.pitch + 4 * left;
    for (int x = 0; x < line.w; ++x, from += 4, to += 4)
      to[0] = to[1] = to[2] = to[3] = std::max(to[3], from[3]);
  }
}

// White letters, multiplied by alpha. The lines lie evenly, one line skip apart; where marks rise
// above a lower line, as in Vietnamese, all move apart: in the line above they would change words.
SDL_Texture* renderText(const Key& key, int outline, int& width, int& height) {
  const char* file = fontFor(key);
  TTF_Font* font = file != nullptr ? openFont(file, key.pixels, outline) : nullptr;
  if (font == nullptr) return nullptr;
  struct Line {
    Surface letters;
    int rise, y;
  };
  std::vector<Line> lines;
  int highest = 0;
  std::istringstream text(key.text);
  for (std::string line; std::getline(text, line);) {
    line = markMissing(font, line);
    const int rise = getRise(openFont(file, key.pixels, 0), line);
    if (!lines.empty()) highest = std::max(highest, rise);
    lines.push_back({renderLine(font, line), rise, 0});
  }
  width = height = 0;
  int top = lines.front().rise;
  for (Line& line : lines) {
    line.y = top - line.rise;
    top += TTF_FontLineSkip(font) + highest;
    if (line.letters == nullptr) continue;
    width = std::max(width, line.letters->w);
    height = std::max(height, line.y + line.letters->h);
  }
  const Surface surface(
      SDL_CreateRGBSurfaceWithFormat(0, width, height, 32, SDL_PIXELFORMAT_RGBA32),
      SDL_FreeSurface);
  if (surface == nullptr) return nullptr;
  for (const Line& line : lines)
    if (line.letters != nullptr) lay(*line.letters, *surface, key.align, line.y);
  SDL_Texture* texture = SDL_CreateTextureFromSurface(internal::renderer(), surface.get());
  if (texture != nullptr) SDL_SetTextureScaleMode(texture, SDL_ScaleModeLinear);
  return texture;
}

void destroy(const Rendered& text) {
  if (text.fill != nullptr) SDL_DestroyTexture(text.fill);
  if (text.edge != nullptr) SDL_DestroyTexture(text.edge);
}

void dropOldest() {
  Cache& c = cache();
  internal::flush();  // the batch may still draw it
  destroy(c.texts.back().second);
  c.places.erase(c.texts.back().first);
  c.texts.pop_back();
}

const Rendered* rendered(Key key) {
  Cache& c = cache();
  if (!c.open || internal::renderer() == nullptr || key.text.empty()) return nullptr;
  if (const auto known = c.places.find(key); known != c.places.end()) {
    c.texts.splice(c.texts.begin(), c.texts, known->second);
    return &c.texts.front().second;
  }
  Rendered text;
  text.fill = renderText(key, 0, text.width, text.height);
  if (key.outline > 0) {
    int width = 0, height = 0;
    text.edge = renderText(key, key.outline, width, height);
    text.rim = key.outline;
  }
  c.texts.emplace_front(key, text);
  c.places.emplace(std::move(key), c.texts.begin());
  if (c.texts.size() > kKeptTexts) dropOldest();
  return &c.texts.front().second;
}

int driverAlign(Align align) {
  return align == Align::left     ? TTF_WRAPPED_ALIGN_LEFT
         : align == Align::center ? TTF_WRAPPED_ALIGN_CENTER
                                  : TTF_WRAPPED_ALIGN_RIGHT;
}

Key keyOf(const std::string& font, const std::string& text, float size, int outline, Align align) {
  const float scale = internal::scaleY();
  return {font, text, std::max(static_cast<int>(std::lround(size * scale)), 1),
          outline > 0 ? std::max(static_cast<int>(std::lround(outline * scale)), 1) : 0,
          driverAlign(align)};
}

// Letters are rendered for the frame's height; across they are stretched to it like pictures.
float stretch() { return internal::scaleX() / internal::scaleY(); }

}  // namespace

Label::Label(std::string font, float size) : m_font(std::move(font)), m_size(size) {}

PVRTVec2 Label::extent() const {
  const Rendered* text = rendered(keyOf(m_font, m_text, m_size, m_outline, m_align));
  if (text == nullptr) return {0, 0};
  return PVRTVec2{text->width, text->height} / internal::scaleY();
}

void Label::draw() const {
  internal::traceLabel(m_text, m_position, m_colour);
  const Rendered* text = rendered(keyOf(m_font, m_text, m_size, m_outline, m_align));
  if (text == nullptr || text->fill == nullptr) return;
  const float width = static_cast<float>(text->width) * stretch();
  const auto height = static_cast<float>(text->height);
  const float x = m_position.x * internal::scaleX() - width * m_anchor.x;
  const float y = (designHeight - m_position.y) * internal::scaleY() - height * (1 - m_anchor.y);
  const auto rim = static_cast<float>(text->rim);
  const float side = rim * stretch();
  if (m_shadow)
    internal::drawPixels(text->fill, x, y + 1.2f * internal::scaleY(), width, height, 0, 0, 0,
                         m_colour.a);
  if (text->edge != nullptr)
    internal::drawPixels(text->edge, x - side, y - rim, width + 2 * side, height + 2 * rim, 0, 0, 0,
                         m_colour.a);
  const auto mixed = [&](uint8_t channel) {
    return static_cast<uint8_t>(channel * m_colour.a / 255);
  };
  internal::drawPixels(text->fill, x, y, width, height, mixed(m_colour.r), mixed(m_colour.g),
                       mixed(m_colour.b), m_colour.a);
}

namespace internal {

void openLabels() {
  if (TTF_Init() != 0) log("no fonts: %s", TTF_GetError());
  cache().open = true;
}

void closeLabels() {
  Cache& c = cache();
  for (const auto& [key, text] : c.texts) destroy(text);
  for (const auto& [key, font] : c.fonts)
    if (font != nullptr) TTF_CloseFont(font);
  c = {};
  TTF_Quit();
}

}  // namespace internal
}  // namespace platform
