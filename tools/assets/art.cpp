#include "art.h"

#include <cmath>
#include <cstdio>
#include <stdexcept>

#include "words.h"

namespace {

// Light falls from the upper left; shadows lean to violet so that the palette holds together. What
// is wide, as buttons and panels are, takes the "-down" one: a slanting light would break there.
std::string gradient(const std::string& name, const std::string& colour) {
  std::string light = mixColours(colour, "#fffbe0", 0.28);
  std::string dark = mixColours(colour, "#3a1d5c", 0.27);
  return "<linearGradient id=\"" + name + "-down\" x1=\"50%\" y1=\"0%\" x2=\"50%\" y2=\"100%\">" +
         "<stop offset=\"0\" stop-color=\"" + mixColours(colour, "#fffbe0", 0.2) +
         "\"/><stop offset=\"1\" stop-color=\"" + mixColours(colour, "#3a1d5c", 0.12) +
         "\"/></linearGradient>" + "<linearGradient id=\"" + name +
         "\" x1=\"36%\" y1=\"0%\" x2=\"54%\" y2=\"100%\">" + "<stop offset=\"0\" stop-color=\"" +
         light + "\"/><stop offset=\"0.4\" stop-color=\"" + colour +
         "\"/><stop offset=\"0.62\" stop-color=\"" + colour +
         "\"/><stop offset=\"1\" stop-color=\"" + dark + "\"/></linearGradient>";
}

}  // namespace

Art::Art(const std::filesystem::path& folder) {
  for (const Line& line : readLines(folder / "palette.txt")) colours_[line.word(0)] = line.word(1);
  for (const auto& entry : std::filesystem::directory_iterator(folder))
    if (entry.path().extension() == ".svg") readGroups(entry.path());
}

// A group begins with <g id="name" at the start of a line and ends with </g> at the start of one,
// or on the same line. Its own transform only lays the file out for people, so the game's drawings
// leave it away.
void Art::readGroups(const std::filesystem::path& file) {
  std::string name, shapes;
  auto keep = [&] {
    if (!groups_.emplace(name, shapes).second)
      throw std::runtime_error(file.string() + ": drawn twice: " + name);
    name.clear();
  };
  for (const std::string& line : split(readText(file), '\n')) {
    if (line.rfind("<g id=\"", 0) == 0) {
      name = line.substr(7, line.find('"', 7) - 7);
      size_t start = line.find('>') + 1, end = line.rfind("</g>");
      shapes = line.substr(start, end == std::string::npos ? end : end - start);
      if (end != std::string::npos) keep();
    } else if (line.rfind("</g>", 0) == 0) {
      keep();
    } else if (!name.empty()) {
      shapes += line + "\n";
    }
  }
}

const std::string& Art::group(const std::string& name) const {
  auto found = groups_.find(name);
  if (found == groups_.end()) throw std::runtime_error("no drawing is named " + name);
  return found->second;
}

std::string Art::colour(const std::string& name) const {
  if (!name.empty() && name[0] == '#') return name;
  auto found = colours_.find(name);
  if (found == colours_.end()) throw std::runtime_error("the palette has no colour " + name);
  return found->second;
}

std::string Art::gradients(const Fills& fills) const {
  std::string text;
  for (const auto& [name, value] : colours_)
    if (!fills.count(name)) text += gradient(name, value);
  for (const auto& [name, value] : fills) text += gradient(name, colour(value));
  return text;
}

std::string mixColours(const std::string& a, const std::string& b, double share) {
  unsigned x = std::stoul(a.substr(1), nullptr, 16), y = std::stoul(b.substr(1), nullptr, 16);
  unsigned mixed = 0;
  for (int shift = 16; shift >= 0; shift -= 8) {
    double from = (x >> shift) & 255, to = (y >> shift) & 255;
    mixed = mixed << 8 | static_cast<unsigned>(std::lround(from + (to - from) * share));
  }
  char text[8];
  std::snprintf(text, sizeof text, "#%06x", mixed);
  return text;
}

std::string place(const std::string& shapes, double x, double y, double scale, double turn) {
  char text[120];
  std::snprintf(text, sizeof text,
                "<g transform=\"translate(%.2f %.2f) rotate(%.2f) scale(%.4f)\">", x, y, turn,
                scale);
  return text + shapes + "</g>\n";
}
