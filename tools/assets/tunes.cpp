#include "tunes.h"

#include <algorithm>
#include <cmath>

namespace {

struct Instrument {
  double bright, attack, fade, loud;
  double tremble = 0;
};
constexpr Instrument bass{0.8, 0.006, 2.5, 0.2};
constexpr Instrument pad{0.5, 0.25, 0, 0.05};
constexpr Instrument pluck{0.7, 0.004, 9, 0.11};
constexpr Instrument brass{0.75, 0.02, 1.2, 0.17, 0.004};
constexpr Instrument flute{0.35, 0.04, 0.6, 0.19, 0.006};

class Player {
 public:
  explicit Player(const Tune& tune)
      : m_tune(tune),
        m_band(static_cast<size_t>(tune.form.size() * 32 * tune.beat * waveRate)),
        m_lead(m_band.size()) {}

  Wave play() {
    for (size_t part = 0; part < m_tune.form.size(); ++part)
      for (int bar = 0; bar < 8; ++bar) playBar(part, bar);
    // The tune comes back twice as an echo.
    size_t size = m_band.size(), delay = static_cast<size_t>(1.5 * m_tune.beat * waveRate);
    for (size_t i = 0; i < size; ++i) {
      double echo =
          0.25 * m_lead[(i + size - delay) % size] + 0.1 * m_lead[(i + size - 2 * delay) % size];
      m_band[i] = 0.95 * std::tanh(0.7 * (m_band[i] + m_lead[i] + echo));
    }
    return std::move(m_band);
  }

 private:
  double at(size_t part, int bar, double eighth) const {
    double late = m_tune.swing * (1 - std::abs(std::fmod(eighth, 2) - 1));
    return (part * 32 + bar * 4 + (eighth + late) / 2) * m_tune.beat;
  }

  void note(Wave& wave, double start, double seconds, double steps, const Instrument& sound) {
    size_t first = static_cast<size_t>(start * waveRate);
    size_t count = static_cast<size_t>(seconds * waveRate);
    double pitch = m_tune.root * std::pow(2, steps / 12), periods = 0;
    // Overtones beyond what the rate can hold would come back as wrong notes.
    double most = std::pow(0.01, 2 * pitch / waveRate);
    for (size_t i = 0; i < count; ++i) {
      double t = double(i) / waveRate;
      double loud = sound.loud * std::min({1.0, t / sound.attack, (seconds - t) / 0.03}) *
                    std::exp(-sound.fade * t);
      periods += pitch / waveRate * (1 + sound.tremble * std::min(1.0, t * 2) * std::sin(34 * t));
      // With a second one, hardly beside it, and duller as it fades.
      double bright = std::min(most, sound.bright * (0.7 + 0.3 * std::exp(-3 * t)));
      wave[(first + i) % wave.size()] +=
          loud * (tone(periods, bright) + 0.4 * tone(periods * 1.002, bright));
    }
  }

  void playBar(size_t part, int bar) {
    const TunePart& now = m_tune.parts.at(m_tune.form[part] - 'A');
    const auto [base, minor] = now.chords.at(bar);
    const int triad[] = {0, minor ? 3 : 4, 7};
    const double beat = m_tune.beat;
    const bool full = part % 2 != 0;  // every second part has more to it
    for (int eighth = 0; eighth < 8; ++eighth) {
      if (eighth % 2 == 0 || eighth == 3 || eighth == 7)
        note(m_band, at(part, bar, eighth), beat * (eighth % 2 == 0 ? 0.8 : 0.4),
             base + (eighth == 3 || eighth == 6 ? 7 : 0) - (base > 7 ? 12 : 0), bass);
      if (eighth % 2 != 0)
        for (int step : triad)
          note(m_band, at(part, bar, eighth), beat * 0.45, 12 + (base + step) % 12, pluck);
      if (full)
        note(m_band, at(part, bar, eighth), beat * 0.5, 24 + (base + triad[eighth % 3]) % 12,
             pluck);
    }
    for (int step : triad) note(m_band, at(part, bar, 0), beat * 4, 12 + (base + step) % 12, pad);
    playLead(part, bar, now.notes.at(bar));
    playDrums(part, bar);
  }

  void playLead(size_t part, int bar, const std::string& notes) {
    for (size_t i = 0; i < notes.size(); ++i) {
      if (notes[i] < '0' || notes[i] > '9') continue;
      size_t end = std::min(notes.find_first_not_of('-', i + 1), notes.size());
      int degree = notes[i] - '1', count = static_cast<int>(m_tune.scale.size());
      int steps = degree < 0 ? m_tune.scale.back() - 12
                             : m_tune.scale[degree % count] + degree / count * 12;
      double start = at(part, bar, i), seconds = at(part, bar, end) - start;
      note(m_lead, start, seconds, 24 + steps, m_tune.form[part] == 'A' ? brass : flute);
    }
  }

  void playDrums(size_t part, int bar) {
    const std::string fill = "k.h.s.h.s.s.ssss";
    const std::string& beats = bar == 7 ? fill : m_tune.drums;
    const bool calm = m_tune.form[part] != 'A' && bar < 4;  // a breath before it begins anew
    for (size_t i = 0; i < beats.size(); ++i) {
      if (calm && i != 0 && beats[i] != 'h') continue;
      double start = at(part, bar, i / 2.0);
      if (beats[i] == 'k') {
        addLayer(m_band, start, {Sound::tone, 170, 50, 0.18, 0.6}, m_noise);
        addLayer(m_band, start, {Sound::hiss, 1500, 800, 0.02, 0.2}, m_noise);
      } else if (beats[i] == 's') {
        addLayer(m_band, start, {Sound::tone, 260, 170, 0.1, 0.25}, m_noise);
        addLayer(m_band, start, {Sound::hiss, 3300, 2400, 0.15, 0.3}, m_noise);
      } else if (beats[i] == 'h') {
        addLayer(m_band, start, {Sound::hiss, 3390, 3390, 0.05, i % 4 == 0 ? 0.16 : 0.1}, m_noise);
      }
    }
  }

  const Tune& m_tune;
  Wave m_band, m_lead;
  Noise m_noise{7};
};

}  // namespace

Wave playTune(const Tune& tune) { return Player(tune).play(); }
