#pragma once

#include <map>
#include <string>
#include <vector>

#include "picture.h"
#include "sheet.h"

// Packs pictures into one texture, without their clear rims and with little of what repeats itself
// from column to column. The same name is stored once.
class Atlas {
 public:
  // Remembers the picture and gives its index.
  size_t add(const std::string& name, const Picture& picture);
  bool has(const std::string& name) const { return names_.count(name) != 0; }
  size_t index(const std::string& name) const { return names_.at(name); }

  Picture pack();
  // What shows a picture, so many times larger, with its top left corner at x, y. Call it once all
  // are packed.
  std::vector<Module> modules(size_t index, int x, int y, int times = 1) const;

 private:
  // Neighbouring columns of a picture.
  struct Band {
    int at;    // in the picture
    int from;  // in what is stored of it
    int size;  // stored
    int grow;  // percent by which it is larger in the picture
  };
  struct Stored {
    Picture picture;
    int top;  // rows above it that aren't stored
    std::vector<Band> bands;
  };
  static std::vector<Band> cut(const Picture& picture, const Box& seen);
  int arrange(int width);  // returns the height needed

  std::map<std::string, size_t> names_;
  std::vector<Stored> pictures_;
  std::vector<Box> places_;
};
