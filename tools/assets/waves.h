#pragma once

#include <cstdint>
#include <vector>

// What the sample sounds are made of.
constexpr int waveRate = 22050;
using Wave = std::vector<double>;

// A note's swing after so many periods; `bright`: from 0 (a flute) to 0.8 (a trumpet).
double tone(double periods, double bright);

class Noise {
 public:
  explicit Noise(uint32_t seed) : m_state(seed) {}
  double next();                // -1 to 1
  double around(double pitch);  // as loud at each

 private:
  uint32_t m_state;
  double m_low = 0, m_band = 0;
};

enum class Sound { tone, buzz, ring, hiss, wind };

// One of those that make up an effect or a drum.
struct Layer {
  Sound sound;
  double from, to;  // pitch
  double seconds, loud;
  double start = 0;
};

// From this second on; what is beyond the wave's end goes on at its beginning.
void addLayer(Wave& wave, double second, const Layer& layer, Noise& noise);
