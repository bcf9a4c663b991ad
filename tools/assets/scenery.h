#pragma once

#include <filesystem>
#include <vector>

#include "art.h"
#include "jobs.h"
#include "picture.h"
#include "words.h"

// The landscapes behind the battles, drawn as tiles that join at their sides: far hills, the road
// with what lines it, both again with other things on them, and what stands before the fighters.
class Scenery {
 public:
  Scenery(const std::filesystem::path& file, const Art& art) : art_(art), sets_(readLines(file)) {}
  void write(const std::filesystem::path& folder, Jobs& jobs) const;

 private:
  Picture far(const Line& set, int look) const;
  Picture near(const Line& set, int look) const;
  Picture front(const Line& set) const;
  std::string definitions(const Line& set) const;
  std::string row(const std::string& names, int seed, double y, double scale, double spread,
                  double jitter = 8) const;

  const Art& art_;
  std::vector<Line> sets_;
};
