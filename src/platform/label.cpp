#include "platform/label.h"

#include <SDL.h>
#include <SDL_ttf.h>

#include <algorithm>
#include <cmath>
#include <list>
#include <map>
#include <tuple>
#include <unordered_map>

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

bool hasAllLetters(TTF_Font* font, std::string_view text) {
  while (!text.empty()) {
    const char32_t letter = takeLetter(text);
    if (letter > ' ' && TTF_GlyphIsProvided32(font, letter) == 0) return false;
  }
  return true;
}

TTF_Font* fontFor(const std::string& file, const std::string& text, int pixels, int outline) {
  TTF_Font* own = file.empty() || file.back() == '/' ? nullptr : openFont(file, pixels, outline);
  if (own != nullptr && hasAllLetters(own, text)) return own;
  TTF_Font* any = own;
  for (const char* fallback : kFallbacks) {
    TTF_Font* font = openFont(fallback, pixels, outline);
    if (font == nullptr) continue;
    if (hasAllLetters(font, text)) return font;
    if (any == nullptr) any = font;
  }
  return any;
}

// White letters, multiplied by alpha.
SDL_Texture* renderText(const Key& key, int outline, int& width, int& height) {
  TTF_Font* font = fontFor(key.font, key.text, key.pixels, outline);
  if (font == nullptr) return nullptr;
  TTF_SetFontWrappedAlign(font, key.align);
  SDL_Surface* letters =
      TTF_RenderUTF8_Blended_Wrapped(font, key.text.c_str(), {255, 255, 255, 255}, 0);
  if (letters == nullptr) return nullptr;
  SDL_Surface* surface = SDL_ConvertSurfaceFormat(letters, SDL_PIXELFORMAT_RGBA32, 0);
  SDL_FreeSurface(letters);
  if (surface == nullptr) return nullptr;
  for (int y = 0; y < surface->h; ++y) {
    auto* pixel = static_cast<uint8_t*>(surface->pixels) + y * surface->pitch;
    for (int x = 0; x < surface->w; ++x, pixel += 4) pixel[0] = pixel[1] = pixel[2] = pixel[3];
  }
  width = surface->w;
  height = surface->h;
  SDL_Texture* texture = SDL_CreateTextureFromSurface(internal::renderer(), surface);
  SDL_FreeSurface(surface);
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
