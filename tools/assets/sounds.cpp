#include "sounds.h"

#include <algorithm>
#include <cmath>
#include <cstdint>
#include <cstdio>
#include <iterator>
#include <utility>

#include "tunes.h"
#include "waves.h"
#include "words.h"

namespace {

// Whatever ending the game's file has: what plays it looks at its first bytes.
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
  writeText(file, bytes);
}

Sound readSound(const Line& line, const std::string& word) {
  const char* names[] = {"tone", "buzz", "ring", "hiss", "wind"};
  const auto found = std::find(std::begin(names), std::end(names), word);
  if (found == std::end(names)) line.fail("no such sound: " + word);
  return static_cast<Sound>(found - names);
}

std::vector<Layer> readLayers(const Line& line) {
  std::vector<Layer> layers;
  for (size_t i = 2; i == 2 || line.has(i); i += 4) {
    const auto sound = split(line.word(i), '@'), pitch = split(line.word(i + 1), ',');
    const double start = sound.size() > 1 ? line.toNumber(sound[1]) : 0;
    const double from = line.toNumber(pitch[0]), to = line.toNumber(pitch.back());
    const double seconds = line.value(i + 2);
    if (from <= 0 || to <= 0 || seconds <= 0)
      line.fail("no such pitch or length: " + line.word(i + 1) + " " + line.word(i + 2));
    layers.push_back({readSound(line, sound[0]), from, to, seconds, line.value(i + 3), start});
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

// So many letters, each one of these.
void expect(const Line& line, const std::string& word, size_t count, const char* letters) {
  if (word.size() != count || word.find_first_not_of(letters) != std::string::npos)
    line.fail("expected " + std::to_string(count) + " of " + letters + ": " + word);
}

Tune readTune(const Line& line) {
  Tune tune;
  tune.beat = line.after("beat", tune.beat);
  tune.root = line.after("root", tune.root);
  tune.swing = line.after("swing", 0.0);
  tune.drums = line.after("drums", "");
  tune.form = line.after("form", "A");
  for (const std::string& step : split(line.after("scale", "0"), ','))
    tune.scale.push_back(static_cast<int>(line.toNumber(step)));
  if (tune.beat <= 0 || tune.root <= 0) line.fail("no such beat or root");
  expect(line, tune.drums, 16, "ksh.");
  return tune;
}

TunePart readPart(const Line& line) {
  TunePart part{{}, split(line.word(2), ',')};
  for (const std::string& chord : split(line.word(1), ',')) {
    if (chord[0] != 'm' && chord[0] != 'M') line.fail("no such chord: " + chord);
    part.chords.push_back({static_cast<int>(line.toNumber(chord.substr(1))), chord[0] == 'm'});
  }
  if (part.chords.size() != 8 || part.notes.size() != 8) line.fail("a part has eight bars");
  for (const std::string& bar : part.notes) expect(line, bar, 8, "0123456789-.");
  return part;
}

std::string name(const char* pattern, int index) {
  char text[32];
  std::snprintf(text, sizeof text, pattern, index);
  return text;
}

}  // namespace

void writeSounds(const std::filesystem::path& description, const std::filesystem::path& folder,
                 Jobs& jobs) {
  std::vector<std::pair<Line, Tune>> tunes;
  for (const Line& line : readLines(description)) {
    if (line.word(0) == "music") {
      tunes.emplace_back(line, readTune(line));
    } else if (line.word(0) == "part") {
      if (tunes.empty()) line.fail("a part of no music");
      tunes.back().second.parts.push_back(readPart(line));
    } else {
      jobs.add([line, folder] {
        for (const std::string& number : split(line.word(1), ',')) {
          int index = static_cast<int>(line.toNumber(number));
          save(folder / name("wave%02d.ogg", index + 1), effect(readLayers(line), index));
        }
      });
    }
  }
  for (const auto& [line, tune] : tunes) {
    for (char part : tune.form)
      if (part < 'A' || part >= 'A' + static_cast<int>(tune.parts.size()))
        line.fail(std::string("no part ") + part);
    jobs.add([index = line.whole(1), tune = tune, folder] {
      save(folder / name("music%02d.mp3", index + 1), playTune(tune));
    });
  }
}
