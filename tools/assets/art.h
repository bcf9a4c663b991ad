#pragma once

#include <filesystem>
#include <map>
#include <string>

// The drawings that everything is put together from: the named groups of the SVG files in
// assets/art, and the game's palette. A drawing fills its shapes with the gradients "main", "trim",
// "skin" and so on, and whoever uses it says which colours of the palette these are.
class Art {
 public:
  explicit Art(const std::filesystem::path& folder);

  bool has(const std::string& name) const { return groups_.count(name) != 0; }
  const std::string& group(const std::string& name) const;
  // "#rrggbb" of a colour's name; a value that is already one passes through.
  std::string colour(const std::string& name) const;

  using Fills = std::map<std::string, std::string>;  // gradient name -> colour name
  std::string gradients(const Fills& fills) const;

 private:
  void readGroups(const std::filesystem::path& file);

  std::map<std::string, std::string> groups_;
  std::map<std::string, std::string> colours_;
};

std::string mixColours(const std::string& a, const std::string& b, double share);
std::string place(const std::string& shapes, double x, double y, double scale = 1, double turn = 0);
