#include "scenery.h"

#include <cmath>
#include <cstdio>

#include "sheet.h"

namespace {

constexpr int tile = 1023;  // the last column of a texture is never drawn
constexpr int longTile = 2 * tile;
constexpr int farHeight = 700, farAbove = 620;  // above the ground line
constexpr int nearHeight = 600, nearAbove = 260;
constexpr int frontHeight = 120, frontAbove = 30;
constexpr const char* defaultSoil = "#9a6a45";
constexpr int plainRows = 50;  // at the bottom of a picture that goes on below

std::string number(double value) {
  char text[32];
  std::snprintf(text, sizeof text, "%.1f", value);
  return text;
}

// The upper edge of a ridge whose ends meet: waves that fit the length a whole number of times, and
// not its half.
double edge(double x, double y, double height, int seed, int length) {
  constexpr int inTile[] = {2, 3, 7}, inLongTile[] = {3, 7, 13};
  const int* waves = length == tile ? inTile : inLongTile;
  double t = 2 * M_PI * std::min<double>(x, length) / length;
  double h = std::sin(waves[0] * t + seed) * 0.55 + std::sin(waves[1] * t + seed * 2.3) * 0.3 +
             std::sin(waves[2] * t + seed * 1.7) * 0.15;
  return y - height * (h + 1) / 2;
}

std::string ridge(double y, double height, int seed, const std::string& fill, int bottom,
                  int length) {
  std::string path = "M0 " + std::to_string(bottom);
  for (int x = 0; x <= length + 16; x += 16)
    path += " L" + std::to_string(x) + " " + number(edge(x, y, height, seed, length));
  return "<path d=\"" + path + " L" + std::to_string(length + 16) + " " + std::to_string(bottom) +
         " Z\" fill=\"" + fill + "\"/>";
}

std::string band(double y, double height, const std::string& fill, int length) {
  return "<rect x=\"0\" y=\"" + number(y) + "\" width=\"" + std::to_string(length + 1) +
         "\" height=\"" + number(height) + "\" fill=\"" + fill + "\"/>";
}

std::string upright(const std::string& name, const std::string& top, const std::string& bottom) {
  return "<linearGradient id=\"" + name +
         "\" x1=\"0%\" y1=\"0%\" x2=\"0%\" y2=\"100%\"><stop offset=\"0\" "
         "stop-color=\"" +
         top + "\"/><stop offset=\"1\" stop-color=\"" + bottom + "\"/></linearGradient>";
}

// The same for every build: a small generator with a fixed start.
class Dice {
 public:
  explicit Dice(int seed) : state_(seed * 7919u + 17u) {}
  double roll(double from, double to) {
    state_ = state_ * 1664525u + 1013904223u;
    return from + (to - from) * (state_ >> 8) / double(1u << 24);
  }

 private:
  unsigned state_;
};

// A soft bank of round tops whose ends meet, as distant clouds and woods have it.
std::string bank(double y, double height, int seed, double size, const std::string& fill,
                 double alpha, int bottom, int length) {
  Dice dice(seed);
  std::string shapes;
  const int count = static_cast<int>(1.25 * length / size);
  for (int i = 0; i < count; ++i) {
    const double x = length * (i + dice.roll(0.2, 0.8)) / count, r = size * dice.roll(0.8, 1.25);
    for (const double at : {x - length, x, x + length}) {
      if (at < -r || at > length + r) continue;
      const double top = edge(x, y, height, seed, length) - r * 0.4;
      shapes += "M" + number(at - r) + " " + number(top + r) + " A" + number(r) + " " + number(r) +
                " 0 0 1 " + number(at + r) + " " + number(top + r) + " L" + number(at + r) + " " +
                std::to_string(bottom) + " L" + number(at - r) + " " + std::to_string(bottom) +
                " Z ";
    }
  }
  return "<path d=\"" + shapes + "\" fill=\"" + fill + "\" fill-opacity=\"" + number(alpha) +
         "\"/>";
}

// Puts the end of each piece before its start as well: tiles fit each other, and a march begins a
// little left of the first one.
void beginEarlier(Frame& frame, int length) {
  constexpr int overhang = 40;
  for (size_t i = 0, count = frame.modules.size(); i < count; ++i) {
    Module end = frame.modules[i];
    end.source.left = length - overhang;
    end.x = -overhang;
    frame.modules.push_back(end);
  }
}

// With `below`, the plain last rows of the picture go on that much further down; with `over`, the
// first rows further up, and all of it a little to the left.
void save(const std::filesystem::path& folder, const std::string& name, const Picture& picture,
          int above, int below = 0, int over = 0) {
  constexpr int skyStrip = 10;
  picture.save(folder / (name + ".png"));
  int bottom = picture.height() - above, length = picture.width() - 1;
  Frame frame;
  frame.hit = {0, -above, length, bottom};
  frame.modules = {{{0, 0, length, picture.height()}, 0, -above}};
  if (below > 0) {
    Module ground{{0, picture.height() - plainRows, length, picture.height()}, 0, bottom - 1};
    ground.growY = 100 * below / plainRows - 100;
    frame.modules.push_back(ground);
  }
  if (over > 0) {
    Module sky{{0, 0, length, skyStrip}, 0, -above - over + 1};
    sky.growY = 100 * over / skyStrip - 100;
    frame.modules.push_back(sky);
    beginEarlier(frame, length);
  }
  writeSheet(folder / (name + ".sdf"),
             {picture.width(), picture.height(), {{300, {frame}}, {300, {frame}}}});
}

constexpr double kRoot = 7;  // what stands on a slope reaches into it

std::function<double(double)> level(double y) {
  return [y](double) { return y; };
}

std::string deepSoil(const std::string& soil) { return mixColours(soil, "#2a2138", 0.55); }

}  // namespace

std::string Scenery::definitions(const Line& set) const {
  Art::Fills fills = {{"leaf", set.after("leaf", "green")},
                      {"bark", set.after("bark", "wood")},
                      {"stone-c", set.after("stone", "steel")},
                      {"mist", mixColours(set.after("glow", ""), "#ffffff", 0.7)}};
  std::string soil = set.after("soil", defaultSoil);
  return art_.gradients(fills) + upright("sky-fall", set.after("sky", ""), set.after("glow", "")) +
         upright("soil-fall", soil, deepSoil(soil));
}

// Things side by side at uneven distances, clear of the ends, each with its foot on the ground.
std::string Scenery::row(const std::string& names, int seed, const Ground& ground, double scale,
                         double spread, int length, double jitter) const {
  std::vector<std::string> things = split(length == tile ? names : names + "," + names, ',');
  Dice dice(seed);
  std::string shapes;
  double step = (length - 2 * spread) / things.size();
  for (size_t i = 0; i < things.size(); ++i) {
    // Within one call each compiler would roll them in an order of its own.
    const double x = spread + step * (i + dice.roll(0.2, 0.8)),
                 size = scale * dice.roll(0.85, 1.15), y = ground(x) + dice.roll(-jitter, jitter);
    shapes += place(art_.group(things[(i + seed) % things.size()]), x, y, size);
  }
  return shapes;
}

Picture Scenery::far(const Line& set, int look, int length) const {
  int seed = set.whole(1), own = seed + look * 5;
  std::string mountain = set.after("mountain", ""), hill = set.after("hill", "");
  const std::string above = set.after("above", "cloud"), glow = set.after("glow", "");
  const std::string wood = mixColours(mountain, hill, 0.6);
  const auto hills = [=](double x) { return edge(x, farAbove - 10, 40, 2, length) + kRoot; };
  std::string shapes =
      band(0, farAbove, "url(#sky-fall)", length) +
      row(above + "," + above, own + 6, level(270), 0.5, 40, length, 90) +
      row(above, own, level(250), 1, 140, length, 8) +
      bank(farAbove - 110, 70, seed, 62, mixColours(glow, "#ffffff", 0.3), 0.3, farHeight, length) +
      ridge(farAbove - 40, 190, 1, mixColours(mountain, glow, 0.35), farHeight, length) +
      ridge(farAbove - 20, 120, 4, mountain, farHeight, length) +
      bank(farAbove - 32, 36, 2, 17, wood, 1, farHeight, length) +
      ridge(farAbove - 28, 36, 2, wood, farHeight, length) +
      row(set.after("far", "tree"), own + 2, hills, 0.8, 70, length, 2) +
      ridge(farAbove - 10, 40, 2, hill, farHeight, length);
  return drawSvg(shapes, definitions(set), length + 1, farHeight);
}

// A meadow, the road, and the soil below.
Picture Scenery::near(const Line& set, int look, int length) const {
  constexpr int plainFrom = nearHeight - plainRows;
  const int seed = set.whole(1) * 3 + look * 7, tiles = length / tile;
  std::string grass = set.after("grass", ""), road = set.after("road", "");
  std::string dark = mixColours(grass, "#2a2138", 0.25), line = mixColours(road, "#2a2138", 0.22);
  std::string meadow = mixColours(set.after("hill", ""), grass, 0.45);
  std::string things = set.after("near", "bush");
  const auto rise = [=](double x) { return edge(x, nearAbove - 108, 26, 4, length) + kRoot / 2; };
  std::string shapes = row(things, seed + 3, rise, 0.55, 60, length, 2) +
                       ridge(nearAbove - 108, 26, 4, meadow, nearAbove, length) +
                       ridge(nearAbove - 62, 16, 3, dark, nearAbove, length) +
                       row(things, seed, level(nearAbove - 58), 0.75, 60, length, 8) +
                       ridge(nearAbove - 50, 10, 5, grass, nearAbove + 60, length) +
                       ridge(nearAbove - 22, 6, 2, line, nearAbove + 60, length) +
                       ridge(nearAbove - 17, 6, 2, road, nearAbove + 60, length) +
                       ridge(nearAbove + 46, 6, 6, line, nearHeight, length) +
                       ridge(nearAbove + 51, 6, 6, grass, nearHeight, length) +
                       ridge(nearAbove + 116, 12, 1, dark, nearHeight, length) +
                       ridge(nearAbove + 126, 12, 1, "url(#soil-fall)", plainFrom, length) +
                       band(plainFrom, plainRows, deepSoil(set.after("soil", defaultSoil)), length);
  Dice dice(seed);
  for (int i = 0; i < 26 * tiles; ++i) {
    double x = dice.roll(30, length - 30), y = dice.roll(nearAbove + 148, plainFrom - 16),
           r = dice.roll(4, 14);
    shapes += "<ellipse cx=\"" + number(x) + "\" cy=\"" + number(y) + "\" rx=\"" + number(r * 1.5) +
              "\" ry=\"" + number(r) + "\" fill=\"#ffffff\" fill-opacity=\"0.1\"/>";
  }
  for (int i = 0; i < 14 * tiles; ++i) {
    double x = dice.roll(30, length - 30), y = nearAbove + dice.roll(-8, 36);
    shapes += "<ellipse cx=\"" + number(x) + "\" cy=\"" + number(y) + "\" rx=\"" +
              number(dice.roll(4, 16)) + "\" ry=\"2.6\" fill=\"" + line + "\"/>";
  }
  constexpr double sides[] = {-40, 72, -92, 96};  // beyond the road and before it
  std::string tufts;
  for (int i = 0; i < 30 * tiles; ++i) {
    const std::string x = number(dice.roll(20, length - 20));
    const std::string foot = "M" + x + " " + number(nearAbove + sides[i % 4] + dice.roll(0, 10));
    tufts += foot + " q-2 -6 -7 -9 " + foot + " l0 -12 " + foot + " q2 -6 7 -9 ";
  }
  shapes += "<path d=\"" + tufts + "\" fill=\"none\" stroke=\"" + dark +
            "\" stroke-width=\"2.6\" stroke-linecap=\"round\"/>";
  return drawSvg(shapes, definitions(set), length + 1, nearHeight);
}

Picture Scenery::front(const Line& set) const {
  std::string names = set.after("front", "bush");
  std::string shapes =
      row(names + "," + names, set.whole(1), level(frontHeight - 18), 0.9, 80, tile, 8);
  return drawSvg(shapes, definitions(set), tile + 1, frontHeight);
}

// The game has two looks of a row take turns, or repeats one, which is long then.
void Scenery::write(const std::filesystem::path& folder, Jobs& jobs) const {
  for (const Line& set : sets_) {
    char name[32];
    std::snprintf(name, sizeof name, "backgnd%02d_", set.whole(1));
    std::string start = name;
    const std::string turns = set.after("turns", "near");
    const int farLength = turns == "far" ? tile : longTile;
    const int above = nearAbove - static_cast<int>(set.after("lower", 0.0));
    const int nearLength = turns == "near" ? tile : longTile;
    jobs.add([=, this, &set] {
      save(folder, start + "01", far(set, 0, farLength), farAbove, 300, 200);
    });
    jobs.add([=, this, &set] { save(folder, start + "02", near(set, 0, nearLength), above, 120); });
    jobs.add([=, this, &set] {
      save(folder, start + "03", far(set, 1, farLength), farAbove, 300, 200);
    });
    jobs.add([=, this, &set] { save(folder, start + "04", near(set, 1, nearLength), above, 120); });
    jobs.add([=, this, &set] { save(folder, start + "05", front(set), frontAbove); });
  }
}
