#pragma once

#include <filesystem>
#include <functional>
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
  Picture far(const Line& set, int look, int length) const;
  Picture near(const Line& set, int look, int length) const;
  Picture front(const Line& set) const;
  std::string definitions(const Line& set) const;
  using Ground = std::function<double(double x)>;
  std::string row(const std::string& names, int seed, const Ground& ground, double scale,
                  double spread, int length, double jitter) const;

  const Art& art_;
  std::vector<Line> sets_;
};
