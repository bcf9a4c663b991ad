#pragma once

#include <map>
#include <string>
#include <vector>

#include "picture.h"
#include "sheet.h"

// Packs pictures into one texture. The same name is stored once.
class Atlas {
 public:
  // Remembers the picture and gives its index.
  size_t add(const std::string& name, Picture picture);
  bool has(const std::string& name) const { return names_.count(name) != 0; }
  size_t index(const std::string& name) const { return names_.at(name); }

  Picture pack();
  const Box& place(size_t index) const { return places_.at(index); }

 private:
  int arrange(int width);  // returns the height needed

  std::map<std::string, size_t> names_;
  std::vector<Picture> pictures_;
  std::vector<Box> places_;
};
