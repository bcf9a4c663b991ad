#pragma once

#include <cstdint>
#include <string>

// A sound file with half a second of silence.
inline std::string silentWave() {
  const std::string samples(22050, '\x80');
  std::string wave;
  const auto number = [&](size_t value, int bytes) {
    for (int i = 0; i < bytes; ++i) wave += static_cast<char>(value >> (8 * i));
  };
  wave += "RIFF";
  number(36 + samples.size(), 4);
  wave += "WAVEfmt ";
  number(16, 4);
  number(1, 2);  // plain samples
  number(1, 2);  // one channel
  number(44100, 4);
  number(44100, 4);
  number(1, 2);
  number(8, 2);
  wave += "data";
  number(samples.size(), 4);
  return wave + samples;
}
