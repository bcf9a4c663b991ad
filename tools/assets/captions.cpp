#include "captions.h"

#include <stdexcept>

Captions::Captions(const std::filesystem::path& font) : file_(font) {
  if (TTF_Init() != 0) throw std::runtime_error(TTF_GetError());
}

Captions::~Captions() {
  for (auto& [size, font] : fonts_) TTF_CloseFont(font);
  TTF_Quit();
}

TTF_Font* Captions::font(int size) {
  TTF_Font*& font = fonts_[size];
  if (!font) font = TTF_OpenFont(file_.c_str(), size);
  if (!font) throw std::runtime_error("cannot open the font " + file_.string());
  return font;
}

Picture Captions::draw(const std::string& text, int size, const std::string& colour, int outline) {
  std::lock_guard<std::mutex> hold(lock_);
  return render(font(size), text, colour, outline);
}

Captions::Letter Captions::drawLetter(const std::string& letter, int size, double stretch,
                                      int width, const std::string& colour, int outline) {
  constexpr unsigned plain = 72;
  std::lock_guard<std::mutex> hold(lock_);
  TTF_Font* face = font(size);
  TTF_SetFontSizeDPI(face, size, static_cast<unsigned>(plain * stretch), plain);
  int natural = 0;
  TTF_SizeUTF8(face, letter.c_str(), &natural, nullptr);
  natural += 2 * outline;
  if (natural > width)
    TTF_SetFontSizeDPI(face, size, static_cast<unsigned>(plain * stretch * width / natural), plain);
  Letter drawn{render(face, letter, colour, outline), TTF_FontAscent(face) + outline};
  TTF_SetFontSizeDPI(face, size, plain, plain);
  return drawn;
}

Picture Captions::render(TTF_Font* face, const std::string& text, const std::string& colour,
                         int outline) {
  unsigned rgb = std::stoul(colour.substr(1), nullptr, 16);
  SDL_Color fill = {uint8_t(rgb >> 16), uint8_t(rgb >> 8), uint8_t(rgb), 255};
  TTF_SetFontOutline(face, 0);
  Picture letters(TTF_RenderUTF8_Blended(face, text.c_str(), fill));
  if (outline == 0) return letters;
  TTF_SetFontOutline(face, outline);
  Picture result(TTF_RenderUTF8_Blended(face, text.c_str(), {42, 33, 56, 255}));
  TTF_SetFontOutline(face, 0);
  result.lay(letters, outline, outline);
  return result;
}
