#include "waves.h"

#include <algorithm>
#include <cmath>

double tone(double periods, double bright) {
  double angle = 2 * M_PI * periods, square = bright * bright;
  return std::sin(angle) * std::sqrt(1 - square) / (1 - 2 * bright * std::cos(angle) + square);
}

double Noise::next() {
  m_state = m_state * 1664525u + 1013904223u;
  return (m_state >> 8) / double(1u << 23) - 1;
}

double Noise::around(double pitch) {
  pitch = std::min(pitch, waveRate / 6.5);
  double step = 2 * std::sin(M_PI * pitch / waveRate);
  m_low += step * m_band;
  m_band += step * (next() - m_low - m_band);
  return m_band * std::sqrt(waveRate / (4 * pitch));
}

void addLayer(Wave& wave, double second, const Layer& layer, Noise& noise) {
  size_t first = static_cast<size_t>((second + layer.start) * waveRate);
  size_t count = static_cast<size_t>(layer.seconds * waveRate);
  double periods = 0;
  for (size_t i = 0; i < count; ++i) {
    double t = double(i) / count, left = 1 - t;
    double pitch = layer.to * std::pow(layer.from / layer.to, left * left);
    periods += pitch / waveRate;
    double struck = std::min(1.0, i / (0.002 * waveRate)) * left * std::exp(-3 * t);
    double value = 0;
    switch (layer.sound) {
      case Sound::tone: value = struck * tone(periods, 0.3); break;
      case Sound::buzz: value = std::min(1.0, t * 12) * left * tone(periods, 0.65); break;
      case Sound::ring:  // metal or glass: the overtones are no multiples, and die sooner
        value = std::sin(2 * M_PI * periods);
        value += 0.35 * left * left * std::sin(2 * M_PI * 2.76 * periods);
        if (pitch < 1800) value += 0.2 * std::exp(-9 * t) * std::sin(2 * M_PI * 5.4 * periods);
        value *= struck;
        break;
      case Sound::hiss: value = struck * noise.around(pitch); break;
      case Sound::wind:  // swells
        value = std::pow(std::sin(M_PI * std::sqrt(t)), 2) * noise.around(pitch);
        break;
    }
    wave[(first + i) % wave.size()] += value * layer.loud;
  }
}
