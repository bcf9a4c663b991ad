#pragma once

#include <array>
#include <filesystem>
#include <string>
#include <vector>

#include "art.h"
#include "jobs.h"
#include "rig.h"

// One attack of a unit: how the figure moves, in which frames its blow lands, and the last frame in
// which the game's rules for this unit do something.
struct Blow {
  std::string style;
  std::vector<int> hits;  // empty: the unit shoots, the shot strikes
  int end = 2;
  int frames = 5;
};

// A limb that flies off once the HP fall below its mark, in percent; at the mark 0 with the death.
// The game finds what it hides by the place in the texture, and shows an animation instead.
struct BreakingLimb {
  int animation = 0, x = 0, y = 0;
  double mark = 0;
};

// One kind of fighting unit. Its sheet and its stat records both come from here, so that boxes,
// distances and frames agree.
struct Unit {
  std::string family;  // hero, droid, bug, devil, foe, walker
  int number = 0;      // within the family
  Line line;           // the words that describe looks and numbers
  Box cockpit;         // see Rigs::cockpit
  std::array<Blow, 3> blows;
  std::vector<BreakingLimb> breaking;

  std::string rig() const { return line.after("rig", "biped"); }
  double size() const { return line.after("size", 1.0); }  // on the battlefield
  double tall() const { return line.after("tall", 1.0); }  // of the picture
  double reach() const { return line.after("reach", 190.0); }
  // Shots start at some distance: who stands closer feels the barrel.
  int near() const { return static_cast<int>(line.after("near", 60.0) / size()); }
};

class Units {
 public:
  Units(const std::filesystem::path& file, const Art& art, const Rigs& rigs);

  void writeSheets(const std::filesystem::path& folder, Jobs& jobs) const;
  // One more sheet with all walkers at rest, each as an animation.
  void writeWalkerPortraits(const std::filesystem::path& folder, const std::string& name) const;
  // The stat records of some families, in the game's text form.
  std::string heroTable() const;
  std::string enemyTable() const;
  std::string walkerTable() const;
  const std::vector<Unit>& all() const { return units_; }

 private:
  Unit read(Line line) const;
  Sheet sheet(const Unit& unit) const;
  void addShots(const Unit& unit, Sheet& sheet) const;
  Animation attack(const Unit& unit, const Blow& blow) const;
  std::string ownRecords(const std::string& family) const;

  const Art& art_;
  const Rigs& rigs_;
  std::vector<Unit> units_;
};
