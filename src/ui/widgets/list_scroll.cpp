#include "ui/widgets/list_scroll.h"

#include <algorithm>
#include <cmath>

#include "app/mouse.h"

namespace {

constexpr int kPause = 3;  // a finger that rests longer stops the list
constexpr float kFriction = 1.5f;
constexpr float kSpring = 15;

void Coast(const XListScroll& list) {
  float& velocity = list.motion.x;
  velocity += velocity > 0 ? -kFriction : velocity < 0 ? kFriction : 0;
  if (std::abs(velocity) < kFriction) velocity = 0;
  list.scroll.y += velocity;
}

void WaitForFinger(const XListScroll& list) {
  if (list.motion.y == 0) return;
  if (++list.motion.y > kPause) list.motion = {0, 0, 0};
}

}  // namespace

bool DragList(CXMouse& mouse, const XListRules& rules, const XListScroll& list) {
  float &velocity = list.motion.x, &moved = list.motion.y, &coasting = list.motion.z;
  bool dragged = false;
  list.touched = 0;
  if (mouse.IsTouched(ID_TOUCH_BEGAN, rules.vPos, rules.vSize) == 1) {
    list.touched = 1;
    velocity = coasting = list.scroll.z = 0;
  }
  XTouchControl touch;
  if (mouse.IsTouched(ID_TOUCH_MOVED, rules.vPos, rules.vSize, &touch) == 1) {
    list.touched = 1;
    velocity = (touch.m_vPos.y - touch.m_vPrevPos.y) * rules.fPace;
    moved = 1;
    coasting = 0;
    dragged = std::abs(velocity) > rules.fLeast;
    if (dragged) {
      list.scroll.y += velocity;
      list.scroll.z = 1;
    }
  }
  if (mouse.IsTouched(ID_TOUCH_ENDED, rules.vPos, rules.vSize) == 1) {
    coasting = std::abs(velocity) < rules.fLeast ? 0 : 1;
    if (coasting == 0) velocity = 0;
  }
  coasting == 0 ? WaitForFinger(list) : Coast(list);
  return dragged;
}

void RestList(const XListRules& rules, const XListScroll& list, int rows) {
  float& offset = list.scroll.y;
  const auto rowsUp = [&](int count) { return static_cast<float>(-count) * rules.fPitch; };
  offset = std::max(std::min(offset, rules.fSlack), rowsUp(rows - 2));
  if (list.touched != 0) return;
  const float last = std::min(rowsUp(rows - 1) + rules.fSlack, 0.0f);
  if (offset <= 0 && offset >= last) return;
  list.motion.x = 0;
  offset = offset > 0 ? std::max(offset - kSpring, 0.0f) : std::min(offset + kSpring, last);
}
