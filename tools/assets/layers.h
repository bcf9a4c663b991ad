#pragma once

#include <string>
#include <vector>

#include "art.h"
#include "captions.h"
#include "picture.h"
#include "sheet.h"
#include "words.h"

// A picture being put together from the elements that a description lists, around the middle 0,0.
class Layers {
 public:
  Layers(const Art& art, Captions& captions) : art_(art), captions_(captions) {}

  // Adds the element that `words` describe; `number` is the animation's, for numbered drawings.
  void add(const Line& words, int number);
  Picture draw() const;

  bool empty() const { return layers_.empty(); }
  const Box& extent() const { return extent_; }
  const Box& touch() const { return touched_ ? touch_ : first_; }

 private:
  struct Layer {
    std::string shapes;
    Art::Fills fills;  // besides those of the palette
    Picture caption;
    int x = 0, y = 0;
  };
  void shape(const std::string& shapes, double x, double y, double width, double height);
  void caption(const Line& words);
  void include(const Box& box);

  const Art& art_;
  Captions& captions_;
  std::vector<Layer> layers_;
  Art::Fills paint_;  // of what is added next
  Box extent_, first_, touch_;
  bool touched_ = false;
};
