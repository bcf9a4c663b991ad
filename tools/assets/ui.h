#pragma once

#include <filesystem>
#include <map>
#include <string>
#include <vector>

#include "art.h"
#include "atlas.h"
#include "captions.h"
#include "jobs.h"
#include "layers.h"
#include "words.h"

// The sheets of buttons, panels, icons and effects. A description lists for each frame what it is
// put together from, one thing over the other (the words are explained at the top of battle.txt).
class UiSheets {
 public:
  UiSheets(const std::filesystem::path& folder, const Art& art, Captions& captions);
  void write(const std::filesystem::path& folder, Jobs& jobs) const;

 private:
  struct FrameText {
    int animation, frame;
    Line line;
    size_t first;  // the word where the drawing begins
  };
  struct Description {
    std::string name;
    int animations = 1;
    std::map<int, int> delays;
    std::map<int, int> coarse;  // by animation: drawn so many times smaller
    std::vector<FrameText> frames;
    std::map<std::string, std::vector<Line>> pieces;  // their elements
    std::vector<Line> seats;
  };
  // One picture of a frame: a piece, or what is drawn between two of them.
  struct Part {
    std::vector<Line> elements;
    int x = 0, y = 0;
  };
  // The fill of a gauge: the game stretches and cuts the whole texture.
  struct Gauge {
    std::string name, colour;
    int width, height;
  };
  void read(const std::filesystem::path& file);
  void readFrames(const Line& line, Description& sheet) const;
  void write(const std::filesystem::path& folder, const Description& sheet) const;
  void write(const std::filesystem::path& folder, const Gauge& gauge) const;
  static void addParts(const Description& sheet, const std::vector<Line>& elements, int x, int y,
                       std::vector<Part>& parts);
  Layers layersOf(const std::vector<Line>& elements, int animation) const;

  const Art& art_;
  Captions& captions_;
  std::vector<Description> sheets_;
  std::vector<Gauge> gauges_;
  std::vector<Line> pictures_;  // plain pictures without frames
};
