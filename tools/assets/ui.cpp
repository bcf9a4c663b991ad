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

std::string drawingOf(const Line& line, size_t first, int animation) {
  std::string name;
  for (size_t i = first; i < line.words.size(); ++i) name += line.words[i] + ' ';
  return name.find("nation ") == std::string::npos ? name : name + std::to_string(animation);
}

}  // namespace

UiSheets::UiSheets(const std::filesystem::path& folder, const Art& art, Captions& captions)
    : art_(art), captions_(captions) {
  for (const auto& entry : std::filesystem::directory_iterator(folder)) read(entry.path());
}

void UiSheets::read(const std::filesystem::path& file) {
  for (const Line& line : readLines(file)) {
    if (line.word(0) == "sheet") {
      sheets_.push_back(
          {line.word(1), static_cast<int>(line.after("animations", 1.0)), {}, {}, {}});
    } else if (line.word(0) == "texture") {
      gauges_.push_back({line.word(1), line.word(4), line.whole(2), line.whole(3)});
    } else if (line.word(0) == "picture") {
      pictures_.push_back(line);
    } else if (sheets_.empty()) {
      line.fail("no sheet yet");
    } else if (line.word(0) == "delay") {
      for (int a : numbers(line, 1, 'a')) sheets_.back().delays[a] = line.whole(2);
    } else if (line.word(0) == "coarse") {
      for (int a : numbers(line, 1, 'a')) sheets_.back().coarse[a] = line.whole(2);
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
      layersOf(line, 2, 0).draw().save(folder / (line.word(1) + ".png"));
    });
}

Layers UiSheets::layersOf(const Line& line, size_t first, int animation) const {
  Layers layers(art_, captions_);
  for (const Line& element : elements(line, first))
    if (!element.words.empty()) layers.add(element, animation);
  return layers;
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
  struct Placed {
    size_t picture;
    Box extent, touch;
    int grow;  // percent
  };
  Atlas atlas;
  std::map<size_t, Placed> drawn;  // by picture
  Sheet result{0, 0, std::vector<Animation>(sheet.animations)};
  std::vector<std::pair<Frame*, size_t>> shown;
  for (const FrameText& text : sheet.frames) {
    auto& frames = result.animations[text.animation].frames;
    frames.resize(std::max<size_t>(frames.size(), text.frame + 1));
  }
  for (const FrameText& text : sheet.frames) {
    std::string name = drawingOf(text.line, text.first, text.animation);
    if (!atlas.has(name)) {
      Layers layers = layersOf(text.line, text.first, text.animation);
      if (layers.empty()) continue;
      auto coarse = sheet.coarse.find(text.animation);
      int times = coarse != sheet.coarse.end() ? coarse->second : 1;
      Picture picture = layers.draw();
      if (times > 1) picture = picture.shrunk(times);
      size_t index = atlas.add(name, std::move(picture));
      drawn[index] = {index, layers.extent(), layers.touch(), 100 * (times - 1)};
    }
    shown.push_back({&result.animations[text.animation].frames[text.frame], atlas.index(name)});
  }
  Picture texture = atlas.pack();
  for (auto [frame, index] : shown) {
    const Placed& placed = drawn.at(index);
    frame->hit = placed.touch;
    frame->modules = {{atlas.place(index), placed.extent.left, placed.extent.top}};
    frame->modules[0].growX = frame->modules[0].growY = placed.grow;
  }
  for (const auto& [animation, delay] : sheet.delays) result.animations.at(animation).delay = delay;
  result.width = texture.width();
  result.height = texture.height();
  texture.save(folder / (sheet.name + ".png"));
  writeSheet(folder / (sheet.name + ".sdf"), result);
}
