#pragma once

#include <memory>
#include <string>

#include "platform/label.h"
#include "platform/node.h"

namespace platform {

class EntryBox;

// What a screen learns of its entry box.
struct EntryBoxEvents {
  virtual ~EntryBoxEvents() = default;
  virtual void entryBegan(EntryBox&) {}
  virtual void entryChanged(EntryBox&, const std::string& /*text*/) {}
  virtual void entryEnded(EntryBox&) {}
  virtual void entryReturned(EntryBox&) {}
};

// A box in which the player types one line. It takes the keyboard while it is shown; the entry
// begins with the first touch of the box or the first key.
class EntryBox : public Node {
 public:
  // `frame` is a picture that is stretched by its thirds.
  EntryBox(const PVRTVec2& size, const std::string& frame);
  ~EntryBox() override;

  void position(const PVRTVec2& lowerLeft) { m_position = lowerLeft; }
  void size(const PVRTVec2& size) { m_size = size; }
  void font(const std::string& file, float size, Colour colour);
  void placeholder(const std::string& text, float size, Colour colour);
  void maxLength(int characters) { m_maxLength = characters; }
  void events(EntryBoxEvents* events) { m_events = events; }
  void text(const std::string& text) { m_text = text; }
  const std::string& text() const { return m_text; }

  void draw() override;
  void touches(TouchPhase phase, const std::vector<Touch>& touches) override;

 private:
  struct Target;
  bool isShown() const;
  void focus(bool on);
  void begin();
  void drawFrame();

  PVRTVec2 m_position{0, 0};
  PVRTVec2 m_size;
  std::shared_ptr<Texture> m_frame;
  std::string m_text, m_placeholder;
  std::string m_font;
  float m_fontSize = 20, m_placeholderSize = 20;
  Colour m_colour, m_placeholderColour;
  int m_maxLength = 15;
  bool m_begun = false;
  EntryBoxEvents* m_events = nullptr;
  std::unique_ptr<Target> m_target;
};

}  // namespace platform
