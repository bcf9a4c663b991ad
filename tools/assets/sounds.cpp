#include "sounds.h"

#include <algorithm>
#include <cmath>
#include <cstdint>
#include <cstdio>
#include <fstream>
#include <vector>

#include "words.h"

namespace {

constexpr int rate = 22050;
// Several effects sound at once, above the music.
constexpr double effectVolume = 0.35;
using Wave = std::vector<double>;

void save(const std::filesystem::path& file, const Wave& wave) {
  std::string bytes;
  auto number = [&](uint32_t value, int count) {
    for (int i = 0; i < count; ++i) bytes.push_back(static_cast<char>(value >> (8 * i)));
  };
  uint32_t size = static_cast<uint32_t>(wave.size() * 2);
  bytes += "RIFF", number(36 + size, 4), bytes += "WAVEfmt ", number(16, 4), number(1, 2);
  number(1, 2), number(rate, 4), number(rate * 2, 4), number(2, 2), number(16, 2);
  bytes += "data", number(size, 4);
  for (double value : wave)
    number(static_cast<uint16_t>(static_cast<int16_t>(std::clamp(value, -1.0, 1.0) * 32000)), 2);
  std::ofstream(file, std::ios::binary) << bytes;
}

double noise(uint32_t& state) {
  state = state * 1664525u + 1013904223u;
  return (state >> 8) / double(1u << 23) - 1;
}

// A tone that slides from one pitch to another, mixed with noise, and fades. The seed keeps the
// noises of several at once apart: equal ones would add up.
Wave effect(double seconds, double from, double to, double rough, double square, uint32_t seed) {
  Wave wave(static_cast<size_t>(seconds * rate));
  double phase = 0, soft = 0;
  uint32_t state = seed;
  for (size_t i = 0; i < wave.size(); ++i) {
    double t = double(i) / wave.size(), pitch = from * std::pow(to / from, t);
    phase += 2 * M_PI * pitch / rate;
    soft += (noise(state) - soft) * std::min(1.0, pitch / 3000 + 0.08);
    double tone = std::sin(phase);
    if (square > 0) tone = tone * (1 - square) + (tone > 0 ? 0.5 : -0.5) * square;
    double loud = std::min(1.0, t * 60) * std::pow(1 - t, 1.8);
    wave[i] = loud * (tone * (1 - rough) * 0.5 + soft * rough * 1.6);
  }
  return wave;
}

void addNote(Wave& wave, double start, double length, double pitch, double loud, double bright) {
  size_t first = static_cast<size_t>(start * rate), count = static_cast<size_t>(length * rate);
  for (size_t i = 0; i < count; ++i) {
    double t = double(i) / rate, a = 2 * M_PI * pitch * t;
    double tone = std::sin(a) + bright * std::sin(2 * a) * 0.5 + bright * std::sin(3 * a) * 0.25;
    double fade = std::min(1.0, t * 80) * std::exp(-3.5 * t / length);
    wave[(first + i) % wave.size()] += tone * loud * fade;
  }
}

void addDrum(Wave& wave, double start, double pitch, double rough, double loud) {
  Wave drum = effect(0.12, pitch, pitch / 3, rough, 0, 99);
  size_t first = static_cast<size_t>(start * rate);
  for (size_t i = 0; i < drum.size(); ++i) wave[(first + i) % wave.size()] += drum[i] * loud;
}

// Eight bars over four chords: bass, arpeggio, a small tune, drums.
Wave music(double beat, double root, const std::vector<std::string>& chords, int seed) {
  Wave wave(static_cast<size_t>(32 * beat * rate));
  uint32_t dice = seed * 77u + 5;
  auto pitch = [&](int step) { return root * std::pow(2, step / 12.0); };
  const int minor[] = {0, 3, 7, 12}, major[] = {0, 4, 7, 12};
  for (int bar = 0; bar < 8; ++bar) {
    const std::string& chord = chords[bar % chords.size()];
    const int* steps = chord[0] == 'm' ? minor : major;
    int base = static_cast<int>(toNumber(chord.substr(1)));
    for (int eighth = 0; eighth < 8; ++eighth) {
      double at = (bar * 4 + eighth * 0.5) * beat;
      if (eighth % 2 == 0) addNote(wave, at, beat, pitch(base - 12), 0.2, 0.6);
      addNote(wave, at, beat * 0.6, pitch(base + 12 + steps[eighth % 4]), 0.07, 0.3);
      if (noise(dice) > 0.1)
        addNote(wave, at, beat * 0.9, pitch(base + 24 + steps[(dice >> 20) % 4]), 0.1, 0.5);
      if (eighth % 4 == 0) addDrum(wave, at, 150, 0.2, 0.6);
      if (eighth % 4 == 2) addDrum(wave, at, 900, 0.9, 0.3);
    }
  }
  return wave;
}

std::string name(const char* pattern, int index) {
  char text[32];
  std::snprintf(text, sizeof text, pattern, index);
  return text;
}

}  // namespace

void writeSounds(const std::filesystem::path& description, const std::filesystem::path& folder,
                 Jobs& jobs) {
  for (const Line& line : readLines(description)) {
    if (line.word(0) == "music") {
      jobs.add([line, folder] {
        save(folder / name("music%02d.mp3", line.whole(1)),
             music(line.after("beat", 0.5), line.after("root", 110.0),
                   split(line.after("chords", "m0"), ','), line.whole(1)));
      });
      continue;
    }
    jobs.add([line, folder] {
      for (const std::string& number : split(line.word(1), ',')) {
        // Sounds of one kind differ a little, so that a battle does not sound like a machine.
        int index = static_cast<int>(toNumber(number));
        double shift = 0.88 + index % 7 * 0.04;
        Wave wave = effect(line.after("time", 0.2), line.after("from", 400.0) * shift,
                           line.after("to", 200.0) * shift, line.after("rough", 0.0),
                           line.after("square", 0.0), 99 + static_cast<uint32_t>(index) * 7919);
        for (double& value : wave) value *= effectVolume;
        save(folder / name("wave%02d.ogg", index + 1), wave);
      }
    });
  }
}
