#include "layers.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <cstdio>

namespace {

std::string text(const char* pattern, auto... values) {
  char buffer[900];
  std::snprintf(buffer, sizeof buffer, pattern, values...);
  return buffer;
}

std::string rectangle(double w, double h, double radius, const std::string& fill, double line) {
  return text(
      "<rect x=\"%.1f\" y=\"%.1f\" width=\"%.1f\" height=\"%.1f\" rx=\"%.1f\" fill=\"%s\" "
      "stroke=\"#2a2138\" stroke-width=\"%.1f\"/>",
      -w / 2, -h / 2, w, h, radius, fill.c_str(), line);
}

std::string rim(double w, double h, double radius, const std::string& colour, double line) {
  return text(
      "<rect x=\"%.1f\" y=\"%.1f\" width=\"%.1f\" height=\"%.1f\" rx=\"%.1f\" fill=\"none\" "
      "stroke=\"%s\" stroke-width=\"%.1f\"/>",
      (line - w) / 2, (line - h) / 2, w - line, h - line, radius, colour.c_str(), line);
}

std::string flat(double w, double h, double radius, const std::string& fill, double alpha = 1) {
  return text(
      "<rect x=\"%.1f\" y=\"%.1f\" width=\"%.1f\" height=\"%.1f\" rx=\"%.1f\" fill=\"%s\" "
      "fill-opacity=\"%.2f\"/>",
      -w / 2, -h / 2, w, h, radius, fill.c_str(), alpha);
}

// A raised button: a darker foot below, a gleam along the upper edge. Large cards gleam no higher.
std::string button(double w, double h, double radius, const std::string& colour) {
  const std::string fill = "url(#" + colour + "-down)";
  const double foot = std::min(7.0, h * 0.08), gleam = std::min((h - 14) * 0.36, 28.0);
  // Round ends leave it less room the higher it lies.
  const double deep = h / 2 - 8 - gleam * 0.4, room = std::sqrt(h * h / 4 - deep * deep);
  const double wide = radius < h / 2 - 3 ? w - 17 : std::min(w - 17, w - h + 2 * room - 4);
  return rectangle(w - 4, h - 4, radius, "#2a2138", 4) + flat(w - 7, h - 7, radius - 2, fill) +
         flat(w - 7, h - 7, radius - 2, "#2a1450", 0.35) +
         place(flat(w - 7, h - 7 - foot, radius - 2, fill), 0, -foot / 2) +
         place(flat(wide, gleam, std::max(2.0, radius - 6), "#ffffff", 0.22), 0,
               8 - h / 2 + gleam / 2);
}

std::string panel(double w, double h, const std::string& colour, const std::string& inside) {
  return rectangle(w - 5, h - 5, 20, "url(#" + colour + "-down)", 5) +
         text(
             "<rect x=\"%.1f\" y=\"%.1f\" width=\"%.1f\" height=\"%.1f\" rx=\"13\" fill=\"%s\" "
             "stroke=\"#2a2138\" stroke-opacity=\"0.45\" stroke-width=\"3\"/>",
             -w / 2 + 13, -h / 2 + 13, w - 26, h - 26, inside.c_str()) +
         text(
             "<linearGradient id=\"panel-light\" x1=\"0%%\" y1=\"0%%\" x2=\"0%%\" y2=\"100%%\">"
             "<stop offset=\"0\" stop-color=\"#ffffff\" stop-opacity=\"0.1\"/>"
             "<stop offset=\"0.45\" stop-color=\"#8088c0\" stop-opacity=\"0.02\"/>"
             "<stop offset=\"1\" stop-color=\"#2a2138\" stop-opacity=\"0.22\"/></linearGradient>"
             "<rect x=\"%.1f\" y=\"%.1f\" width=\"%.1f\" height=\"%.1f\" rx=\"11\" "
             "fill=\"url(#panel-light)\"/>",
             -w / 2 + 15, -h / 2 + 15, w - 30, h - 30);
}

// A made-up flag for every nation number: two or three stripes in the palette's colours.
std::string nation(double w, double h, int number) {
  static const std::array<const char*, 9> colours = {"#e2483d", "#f4f5f8", "#3f6fd1",
                                                     "#f8c43e", "#4da457", "#3b3650",
                                                     "#56b4e8", "#f2893b", "#8257c5"};
  int first = number % 9, second = (number / 9 + 1 + first) % 9,
      third = (number / 81 * 2 + first + 4) % 9;
  bool upright = (number / 3) % 2 == 0;
  std::string shapes;
  for (int i = 0; i < 3; ++i) {
    const char* colour = colours[i == 0 ? first : i == 1 ? second : third];
    double x = upright ? -w / 2 + w / 3 * i : -w / 2, y = upright ? -h / 2 : -h / 2 + h / 3 * i;
    shapes += text("<rect x=\"%.1f\" y=\"%.1f\" width=\"%.1f\" height=\"%.1f\" fill=\"%s\"/>", x, y,
                   upright ? w / 3 + 0.5 : w, upright ? h : h / 3 + 0.5, colour);
  }
  return shapes + text(
                      "<rect x=\"%.1f\" y=\"%.1f\" width=\"%.1f\" height=\"%.1f\" rx=\"3\" "
                      "fill=\"none\" stroke=\"#2a2138\" stroke-width=\"3\"/>",
                      -w / 2, -h / 2, w, h);
}

}  // namespace

void Layers::include(const Box& box) {
  if (layers_.size() <= 1) first_ = extent_ = box;
  extent_ = {std::min(extent_.left, box.left), std::min(extent_.top, box.top),
             std::max(extent_.right, box.right), std::max(extent_.bottom, box.bottom)};
}

void Layers::shape(const std::string& shapes, double x, double y, double width, double height) {
  layers_.push_back({place(shapes, x, y), paint_, {}, 0, 0});
  include({static_cast<int>(std::floor(x - width / 2)),
           static_cast<int>(std::floor(y - height / 2)), static_cast<int>(std::ceil(x + width / 2)),
           static_cast<int>(std::ceil(y + height / 2))});
}

void Layers::caption(const Line& words) {
  int size = words.whole(1);
  Picture drawn = captions_.draw(words.word(3), size, art_.colour(words.word(2)), size / 12 + 1);
  double x = words.has(4) ? words.value(4) : 0, y = words.has(5) ? words.value(5) : 0;
  Layer layer;
  layer.x = static_cast<int>(x - drawn.width() / 2.0);
  layer.y = static_cast<int>(y - drawn.height() / 2.0);
  Box box = {layer.x, layer.y, layer.x + drawn.width(), layer.y + drawn.height()};
  layer.caption = std::move(drawn);
  layers_.push_back(std::move(layer));
  include(box);
}

void Layers::add(const Line& words, int number) {
  const std::string& kind = words.word(0);
  auto at = [&](size_t i, double otherwise) { return words.has(i) ? words.value(i) : otherwise; };
  if (kind == "paint") {
    paint_.clear();
    for (size_t i = 1; i + 1 < words.words.size(); i += 2)
      paint_[words.word(i)] = words.word(i + 1);
  } else if (kind == "touch") {
    touched_ = true;
    touch_ = {words.whole(1), words.whole(2), words.whole(3), words.whole(4)};
  } else if (kind == "close") {
    constexpr double seen = 60, reach = 34;
    const double times = at(3, 1), d = seen / times;
    const int x = words.whole(1), y = words.whole(2), half = static_cast<int>(reach / times);
    const std::string cross = place(art_.group("cross"), 0, 0, 0.36);
    shape(place(button(seen, seen, seen / 2 - 2, "red") + cross, 0, 0, 1 / times), x, y, d, d);
    touched_ = true;
    touch_ = {x - half, y - half, x + half, y + half};
  } else if (kind == "label") {
    caption(words);
  } else if (kind == "icon") {
    double size = words.value(2);
    shape(place(art_.group(words.word(1)), 0, 0, size / 100, at(5, 0)), at(3, 0), at(4, 0), size,
          size);
  } else if (kind == "art") {
    double scale = words.value(2), w = words.value(3), h = words.value(4);
    shape(place(art_.group(words.word(1)), at(5, 0), at(6, 0), scale, at(7, 0)), 0, 0, w, h);
    if (words.has(8))  // "flip"
      layers_.back().shapes = "<g transform=\"scale(-1 1)\">" + layers_.back().shapes + "</g>";
  } else if (kind == "round") {
    double d = words.value(1);
    shape(button(d, d, d / 2 - 2, words.word(2)), at(3, 0), at(4, 0), d, d);
  } else {
    double w = words.value(1), h = words.value(2), x = at(4, 0), y = at(5, 0);
    if (kind == "nation")
      shape(nation(w - 4, h - 4, number), 0, 0, w, h);
    else if (kind == "box")
      shape(button(w, h, std::min(16.0, h / 3), words.word(3)), x, y, w, h);
    else if (kind == "pill")
      shape(button(w, h, h / 2 - 2, words.word(3)), x, y, w, h);
    else if (kind == "panel")
      shape(panel(w, h, words.word(3), mixColours(art_.colour(words.word(3)), "#262a4d", 0.8)), x,
            y, w, h);
    else if (kind == "page")
      shape(panel(w, h, words.word(3), "#f7ecd2"), x, y, w, h);
    else if (kind == "frame")
      shape(rim(w, h, at(7, 0), art_.colour(words.word(3)), at(6, 4)), x, y, w, h);
    else if (kind == "flat")
      shape(flat(w, h, at(7, 0), art_.colour(words.word(3)), at(6, 1)), x, y, w, h);
    else
      words.fail("what is " + kind + "?");
  }
}

Picture Layers::draw() const {
  int width = extent_.right - extent_.left, height = extent_.bottom - extent_.top;
  Picture picture(width, height);
  // Scenery has the colours of its stage; here it stands for itself.
  const Art::Fills scenery = {{"leaf", "green"}, {"bark", "wood"}, {"stone-c", "silver"}};
  std::string shapes;
  Art::Fills fills;
  auto flush = [&] {
    if (shapes.empty()) return;
    Art::Fills all = fills;
    all.insert(scenery.begin(), scenery.end());
    picture.lay(
        drawSvg(place(shapes, -extent_.left, -extent_.top), art_.gradients(all), width, height), 0,
        0);
    shapes.clear();
  };
  for (const Layer& layer : layers_) {
    if (layer.fills != fills) flush();
    fills = layer.fills;
    shapes += layer.shapes;
    if (layer.caption.width() == 0) continue;
    flush();
    picture.lay(layer.caption, layer.x - extent_.left, layer.y - extent_.top);
  }
  flush();
  return picture;
}
