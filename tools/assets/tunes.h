#pragma once

#include <string>
#include <vector>

#include "waves.h"

struct Chord {
  int base;  // steps above the tune's root
  bool minor;
};

// Eight bars of a piece of music.
struct TunePart {
  std::vector<Chord> chords;       // one a bar
  std::vector<std::string> notes;  // eight a bar: 1 to 9 of the scale, 0 below it, - holds, . rests
};

struct Tune {
  double beat = 0.5;  // seconds
  double root = 110;  // lowest pitch
  double swing = 0;   // how much of an eighth every second one is late
  std::string drums;  // sixteen a bar: k kick, s snare, h hat
  std::vector<int> scale;
  std::vector<TunePart> parts;
  std::string form;  // the order of the parts: AABA
};

// A loop without a seam.
Wave playTune(const Tune& tune);
