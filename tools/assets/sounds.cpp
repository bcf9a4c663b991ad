#include "sounds.h"

#include <algorithm>
#include <cmath>
#include <cstdint>
#include <cstdio>
#include <fstream>
#include <iterator>
#include <utility>

#include "tunes.h"
#include "waves.h"
#include "words.h"

namespace {

void save(const std::filesystem::path& file, const Wave& wave) {
  std::string bytes;
  auto number = [&](uint32_t value, int count) {
    for (int i = 0; i < count; ++i) bytes.push_back(static_cast<char>(value >> (8 * i)));
  };
  uint32_t size = static_cast<uint32_t>(wave.size() * 2);
  bytes += "RIFF", number(36 + size, 4), bytes += "WAVEfmt ", number(16, 4), number(1, 2);
  number(1, 2), number(waveRate, 4), number(waveRate * 2, 4), number(2, 2), number(16, 2);
  bytes += "data", number(size, 4);
  for (double value : wave)
    number(static_cast<uint16_t>(static_cast<int16_t>(std::clamp(value, -1.0, 1.0) * 32000)), 2);
  std::ofstream(file, std::ios::binary) << bytes;
}

Sound readSound(const Line& line, const std::string& word) {
  const char* names[] = {"tone", "buzz", "ring", "hiss", "wind"};
  const auto found = std::find(std::begin(names), std::end(names), word);
  if (found == std::end(names)) line.fail("no such sound: " + word);
  return static_cast<Sound>(found - names);
}

std::vector<Layer> readLayers(const Line& line) {
  std::vector<Layer> layers;
  for (size_t i = 2; i < line.words.size(); i += 4) {
    const auto sound = split(line.word(i), '@'), pitch = split(line.word(i + 1), ',');
    layers.push_back({readSound(line, sound[0]), toNumber(pitch[0]), toNumber(pitch.back()),
                      line.value(i + 2), line.value(i + 3),
                      sound.size() > 1 ? toNumber(sound[1]) : 0});
  }
  return layers;
}

// Sounds of one kind differ a little, so that a battle does not sound like a machine.
Wave effect(std::vector<Layer> layers, int index) {
  double shift = 0.88 + index % 7 * 0.04, seconds = 0;
  for (const Layer& layer : layers) seconds = std::max(seconds, layer.start + layer.seconds);
  Wave wave(static_cast<size_t>(seconds * waveRate) + 2);
  Noise noise(99 + static_cast<uint32_t>(index) * 7919);
  for (Layer& layer : layers) {
    layer.from *= shift, layer.to *= shift;
    addLayer(wave, 0, layer, noise);
  }
  return wave;
}

Tune readTune(const Line& line) {
  Tune tune;
  tune.beat = line.after("beat", tune.beat);
  tune.root = line.after("root", tune.root);
  tune.swing = line.after("swing", 0.0);
  tune.drums = line.after("drums", "");
  tune.form = line.after("form", "A");
  for (const std::string& step : split(line.after("scale", "0"), ','))
    tune.scale.push_back(static_cast<int>(toNumber(step)));
  return tune;
}

std::string name(const char* pattern, int index) {
  char text[32];
  std::snprintf(text, sizeof text, pattern, index);
  return text;
}

}  // namespace

void writeSounds(const std::filesystem::path& description, const std::filesystem::path& folder,
                 Jobs& jobs) {
  std::vector<std::pair<int, Tune>> tunes;
  for (const Line& line : readLines(description)) {
    if (line.word(0) == "music") {
      tunes.emplace_back(line.whole(1), readTune(line));
    } else if (line.word(0) == "part") {
      TunePart part{split(line.word(1), ','), split(line.word(2), ',')};
      if (tunes.empty() || part.chords.size() != 8 || part.notes.size() != 8)
        line.fail("a part is eight bars of a piece of music");
      tunes.back().second.parts.push_back(std::move(part));
    } else {
      jobs.add([line, folder] {
        for (const std::string& number : split(line.word(1), ',')) {
          int index = static_cast<int>(toNumber(number));
          save(folder / name("wave%02d.ogg", index + 1), effect(readLayers(line), index));
        }
      });
    }
  }
  for (const auto& [index, tune] : tunes)
    jobs.add(
        [index, tune, folder] { save(folder / name("music%02d.mp3", index), playTune(tune)); });
}
