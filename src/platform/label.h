#pragma once

#include <string>
#include <string_view>

#include "platform/picture.h"
#include "platform/vectors.h"

namespace platform {

enum class Align { left, center, right };

// A text in a font, set anew for each use. Fonts lie in the assets folder; one without a file name
// is a system font that writes every language. A text with letters that its font lacks is written
// in the font that has the most of them. Lines that begin with Hebrew or Arabic run to the left.
class Label {
 public:
  Label(std::string font, float size);

  void text(std::string_view text) { m_text = text; }
  void size(float size) { m_size = size; }
  // Design units from the bottom left.
  void position(const PVRTVec2& position) { m_position = position; }
  // Which point of the text lies there: 0 left and bottom, 1 right and top.
  void anchor(const PVRTVec2& anchor) { m_anchor = anchor; }
  void align(Align align) { m_align = align; }
  void colour(Colour colour) { m_colour = colour; }
  // A black rim; 0 for none.
  void outline(int width) { m_outline = width; }
  // A black shadow just below the text.
  void shadow(bool on) { m_shadow = on; }

  // Size of the text in design units.
  PVRTVec2 extent() const;
  // Draws at once: what is drawn next lies on top.
  void draw() const;

 private:
  std::string m_font;
  std::string m_text;
  float m_size;
  PVRTVec2 m_position{0, 0};
  PVRTVec2 m_anchor{0.5f, 0.5f};
  Align m_align = Align::left;
  Colour m_colour;
  int m_outline = 0;
  bool m_shadow = false;
};

}  // namespace platform
