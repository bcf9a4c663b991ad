#include "ui.h"

#include <algorithm>

#include "sheet.h"

namespace {

// "3", "0-2" or "1-4,33" after the leading letter.
std::vector<int> numbers(const Line& line, size_t word, char letter) {
  const std::string& text = line.word(word);
  if (text.empty() || text[0] != letter) line.fail(std::string("expected ") + letter + "NUMBER");
  std::vector<int> all;
  for (const std::string& part : split(text.substr(1), ',')) {
    std::vector<std::string> ends = split(part, '-');
    int from = static_cast<int>(toNumber(ends[0])), to = static_cast<int>(toNumber(ends.back()));
    for (int i = from; i <= to; ++i) all.push_back(i);
  }
  return all;
}

// The elements of a frame stand between bars.
std::vector<Line> elements(const Line& line, size_t first) {
  std::vector<Line> all(1, Line{line.file, line.number, {}});
  for (size_t i = first; i < line.words.size(); ++i) {
    if (line.words[i] == "|")
      all.push_back({line.file, line.number, {}});
    else
      all.back().words.push_back(line.words[i]);
  }
  return all;
}

std::string drawingOf(const std::vector<Line>& elements, int animation) {
  std::string name;
  for (const Line& element : elements) {
    for (const std::string& word : element.words) name += word + ' ';
    name += "| ";
  }
  return name.find("nation ") == std::string::npos ? name : name + std::to_string(animation);
}

// The game knows the module that it replaces by its place in the texture.
void addSeat(const Line& line, Sheet& sheet) {
  constexpr int x = 8, y = 6;
  const Module seat{{x, y, x + line.whole(5), y + line.whole(6)}, line.whole(3), line.whole(4)};
  for (int animation : numbers(line, 1, 'a'))
    for (int number : numbers(line, 2, 'f')) {
      std::vector<Module>& modules = sheet.animations.at(animation).frames.at(number).modules;
      modules.insert(modules.begin(), seat);
    }
}

Box moved(const Box& box, int x, int y) {
  return {box.left + x, box.top + y, box.right + x, box.bottom + y};
}

}  // namespace

UiSheets::UiSheets(const std::filesystem::path& folder, const Art& art, Captions& captions)
    : art_(art), captions_(captions) {
  for (const auto& entry : std::filesystem::directory_iterator(folder)) read(entry.path());
}

void UiSheets::read(const std::filesystem::path& file) {
  decltype(Description::pieces) shared;
  bool begun = false;
  for (const Line& line : readLines(file)) {
    if (line.word(0) == "sheet") {
      begun = true;
      sheets_.emplace_back().name = line.word(1);
      sheets_.back().pieces = shared;
      sheets_.back().animations = static_cast<int>(line.after("animations", 1.0));
    } else if (line.word(0) == "texture") {
      gauges_.push_back({line.word(1), line.word(4), line.whole(2), line.whole(3)});
    } else if (line.word(0) == "picture") {
      pictures_.push_back(line);
    } else if (line.word(0) == "piece") {
      (begun ? sheets_.back().pieces : shared)[line.word(1)] = elements(line, 2);
    } else if (!begun) {
      line.fail("no sheet yet");
    } else if (line.word(0) == "delay") {
      for (int a : numbers(line, 1, 'a')) sheets_.back().delays[a] = line.whole(2);
    } else if (line.word(0) == "coarse") {
      for (int a : numbers(line, 1, 'a')) sheets_.back().coarse[a] = line.whole(2);
    } else if (line.word(0) == "seat") {
      sheets_.back().seats.push_back(line);
    } else {
      readFrames(line, sheets_.back());
    }
  }
}

void UiSheets::readFrames(const Line& line, Description& sheet) const {
  for (int animation : numbers(line, 0, 'a')) {
    if (animation >= sheet.animations) line.fail("the sheet has fewer animations");
    for (int frame : numbers(line, 1, 'f')) sheet.frames.push_back({animation, frame, line, 2});
  }
}

void UiSheets::write(const std::filesystem::path& folder, Jobs& jobs) const {
  for (const Description& sheet : sheets_)
    jobs.add([this, &sheet, folder] { write(folder, sheet); });
  for (const Gauge& gauge : gauges_) jobs.add([this, &gauge, folder] { write(folder, gauge); });
  for (const Line& line : pictures_)
    jobs.add([this, &line, folder] {
      layersOf(elements(line, 2), 0).draw().save(folder / (line.word(1) + ".png"));
    });
}

Layers UiSheets::layersOf(const std::vector<Line>& elements, int animation) const {
  Layers layers(art_, captions_);
  for (const Line& element : elements)
    if (!element.words.empty()) layers.add(element, animation);
  return layers;
}

void UiSheets::addParts(const Description& sheet, const std::vector<Line>& elements, int x, int y,
                        std::vector<Part>& parts) {
  bool own = false;  // the last part takes more elements
  for (const Line& element : elements) {
    const bool piece = !element.words.empty() && element.word(0) == "piece";
    if (piece) {
      const auto found = sheet.pieces.find(element.word(1));
      if (found == sheet.pieces.end()) element.fail("no such piece: " + element.word(1));
      addParts(sheet, found->second, x + element.whole(2), y + element.whole(3), parts);
    } else {
      if (!own) parts.push_back({{}, x, y});
      parts.back().elements.push_back(element);
    }
    own = !piece;
  }
}

void UiSheets::write(const std::filesystem::path& folder, const Gauge& gauge) const {
  std::string w = std::to_string(gauge.width), fill = art_.colour(gauge.colour);
  auto band = [&](double top, double height, const std::string& colour) {
    return "<rect x=\"0\" y=\"" + std::to_string(top * gauge.height) + "\" width=\"" + w +
           "\" height=\"" + std::to_string(height * gauge.height) + "\" fill=\"" + colour + "\"/>";
  };
  std::string shapes = band(0, 1, mixColours(fill, "#3a1d5c", 0.3)) + band(0, 0.8, fill) +
                       band(0.12, 0.26, mixColours(fill, "#ffffff", 0.55));
  drawSvg(shapes, "", gauge.width, gauge.height).save(folder / (gauge.name + ".png"));
  Frame frame;
  frame.modules = {{{0, 0, gauge.width, gauge.height}, -gauge.width / 2, -gauge.height / 2}};
  writeSheet(folder / (gauge.name + ".sdf"), {gauge.width, gauge.height, {{300, {frame}}}});
}

void UiSheets::write(const std::filesystem::path& folder, const Description& sheet) const {
  struct Drawn {
    Box extent, touch;
    int times;  // so much larger than stored
  };
  struct Shown {
    int animation, frame;
    size_t picture;
    int x, y;
  };
  Atlas atlas;
  std::map<size_t, Drawn> drawn;  // by picture
  Sheet result{0, 0, std::vector<Animation>(sheet.animations)};
  std::vector<Shown> shown;
  for (const FrameText& text : sheet.frames) {
    auto& frames = result.animations[text.animation].frames;
    frames.resize(std::max<size_t>(frames.size(), text.frame + 1));
    auto coarse = sheet.coarse.find(text.animation);
    int times = coarse != sheet.coarse.end() ? coarse->second : 1;
    std::vector<Part> parts;
    addParts(sheet, elements(text.line, text.first), 0, 0, parts);
    for (const Part& part : parts) {
      std::string name = drawingOf(part.elements, text.animation);
      if (!atlas.has(name)) {
        Layers layers = layersOf(part.elements, text.animation);
        if (layers.empty()) continue;
        const Picture picture = times > 1 ? layers.draw().shrunk(times) : layers.draw();
        drawn[atlas.add(name, picture)] = {layers.extent(), layers.touch(), times};
      }
      shown.push_back({text.animation, text.frame, atlas.index(name), part.x, part.y});
    }
  }
  Picture texture = atlas.pack();
  for (const Shown& one : shown) {
    const Drawn& picture = drawn.at(one.picture);
    Frame& frame = result.animations[one.animation].frames[one.frame];
    if (frame.modules.empty()) frame.hit = moved(picture.touch, one.x, one.y);
    const auto modules = atlas.modules(one.picture, picture.extent.left + one.x,
                                       picture.extent.top + one.y, picture.times);
    frame.modules.insert(frame.modules.end(), modules.begin(), modules.end());
  }
  for (const Line& seat : sheet.seats) addSeat(seat, result);
  for (const auto& [animation, delay] : sheet.delays) result.animations.at(animation).delay = delay;
  result.width = texture.width();
  result.height = texture.height();
  texture.save(folder / (sheet.name + ".png"));
  writeSheet(folder / (sheet.name + ".sdf"), result);
}
