#pragma once

#include <filesystem>

#include "units.h"

// Textures and portrait sheets that are made from the units: costumes, their risen dead, and the
// pictures that the lobby shows.
class Skins {
 public:
  Skins(const std::filesystem::path& file, const Units& units, const Rigs& rigs, const Art& art)
      : units_(units), rigs_(rigs), art_(art), lines_(readLines(file)) {}
  void write(const std::filesystem::path& folder, Jobs& jobs) const;

 private:
  // How a portrait differs from its unit, so that its head fits the lobby's cards.
  struct Fit {
    double grow = 1;
    int x = 0, y = 0;
  };
  Fit fitOf(const Unit& unit) const;
  std::vector<const Unit*> chosen(const Line& line) const;
  Line recoloured(const Line& unit, const Line& how) const;
  void writePortraits(const std::filesystem::path& folder, const Line& line) const;

  const Units& units_;
  const Rigs& rigs_;
  const Art& art_;
  std::vector<Line> lines_;
};
