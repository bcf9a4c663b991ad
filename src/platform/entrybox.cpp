#include "platform/entrybox.h"

#include <algorithm>

#include "platform/internal.h"
#include "platform/utf8.h"

namespace platform {
namespace {

constexpr float kMargin = 8;  // beside the text

internal::TextTarget*& target() {
  static internal::TextTarget* current = nullptr;
  return current;
}

int letterCount(const std::string& text) {
  return static_cast<int>(std::count_if(text.begin(), text.end(), beginsLetter));
}

// The first `limit` letters of a text.
std::string cutLetters(const std::string& text, int limit) {
  int count = 0;
  for (size_t i = 0; i < text.size(); ++i)
    if (beginsLetter(text[i]) && ++count > limit) return text.substr(0, i);
  return text;
}

}  // namespace

struct EntryBox::Target : internal::TextTarget {
  explicit Target(EntryBox& owner) : box(owner) {}

  bool listens() const override { return box.isShown(); }

  void typed(const std::string& text) override {
    box.begin();
    const int room = box.m_maxLength - letterCount(box.m_text);
    if (room <= 0) return;
    box.m_text += cutLetters(text, room);
    changed();
  }

  void erased() override {
    box.begin();
    if (box.m_text.empty()) return;
    while (!box.m_text.empty() && !beginsLetter(box.m_text.back())) box.m_text.pop_back();
    if (!box.m_text.empty()) box.m_text.pop_back();
    changed();
  }

  void entered() override {
    box.begin();
    box.m_begun = false;
    EntryBoxEvents* events = box.m_events;
    if (events == nullptr) return;
    events->entryEnded(box);
    events->entryReturned(box);
  }

  void changed() {
    if (box.m_events != nullptr) box.m_events->entryChanged(box, box.m_text);
  }

  EntryBox& box;
};

EntryBox::EntryBox(const PVRTVec2& size, const std::string& frame)
    : m_size(size), m_frame(loadTexture(frame)), m_target(std::make_unique<Target>(*this)) {}

EntryBox::~EntryBox() { focus(false); }

void EntryBox::font(const std::string& file, float size, Colour colour) {
  m_font = file;
  m_fontSize = size;
  m_colour = colour;
}

void EntryBox::placeholder(const std::string& text, float size, Colour colour) {
  m_placeholder = text;
  m_placeholderSize = size;
  m_placeholderColour = colour;
}

bool EntryBox::isShown() const {
  for (const Node* node = this; node != nullptr; node = node->parent())
    if (!node->visible) return false;
  return true;
}

void EntryBox::focus(bool on) {
  const bool has = target() == m_target.get();
  if (on != has) internal::setTextTarget(on ? m_target.get() : nullptr);
  if (!on) m_begun = false;
}

void EntryBox::begin() {
  if (m_begun) return;
  m_begun = true;
  if (m_events != nullptr) m_events->entryBegan(*this);
}

void EntryBox::touches(TouchPhase phase, const std::vector<Touch>& touches) {
  if (phase != TouchPhase::began) return;
  for (const Touch& touch : touches) {
    const PVRTVec2 inside = touch.at - m_position;
    if (inside.x < 0 || inside.y < 0 || inside.x > m_size.x || inside.y > m_size.y) continue;
    focus(true);
    begin();
  }
}

// Nine pieces: the corners keep their size, the rest is stretched.
void EntryBox::drawFrame() {
  if (!m_frame) {
    blend(Factor::srcAlpha, Factor::oneMinusSrcAlpha);
    fillRect(m_position, m_position + m_size, {240, 240, 240, 255});
    return;
  }
  blend(Factor::one, Factor::oneMinusSrcAlpha);
  const float cornerX = std::min(static_cast<float>(m_frame->width()) / 3, m_size.x / 2);
  const float cornerY = std::min(static_cast<float>(m_frame->height()) / 3, m_size.y / 2);
  const float x[4] = {0, cornerX, m_size.x - cornerX, m_size.x};
  const float y[4] = {0, cornerY, m_size.y - cornerY, m_size.y};
  const float part[4] = {0, 1.0f / 3, 2.0f / 3, 1};
  for (int row = 0; row < 3; ++row)
    for (int column = 0; column < 3; ++column) {
      Quad quad;
      for (int corner = 0; corner < 4; ++corner) {
        const int right = column + corner % 2, top = row + corner / 2;
        quad.corners[corner] = m_position + PVRTVec2{x[right], y[top]};
        quad.texels[corner] = {part[right], 1 - part[top]};
      }
      drawQuad(*m_frame, quad);
    }
}

void EntryBox::draw() {
  focus(isShown());
  drawFrame();
  const bool empty = m_text.empty();
  Label label(m_font, empty ? m_placeholderSize : m_fontSize);
  std::string_view shown = empty ? m_placeholder : m_text;
  label.text(shown);
  // Of a long text the end is shown, where the player types.
  while (!shown.empty() && label.extent().x > m_size.x - 2 * kMargin) {
    takeLetter(shown);
    label.text(shown);
  }
  label.colour(empty ? m_placeholderColour : m_colour);
  label.anchor({0, 0.5f});
  label.position(m_position + PVRTVec2{kMargin, m_size.y / 2});
  label.draw();
}

namespace internal {

void setTextTarget(TextTarget* next) { target() = next; }

// A hidden box no longer listens.
TextTarget* textTarget() { return target() != nullptr && target()->listens() ? target() : nullptr; }

}  // namespace internal
}  // namespace platform
