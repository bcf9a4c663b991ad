#pragma once

#include <functional>
#include <memory>

#include "platform/node.h"

// A node that draws what a test tells it to.
class Painter : public platform::Node {
 public:
  explicit Painter(std::function<void()> paint) : m_paint(std::move(paint)) {}
  void draw() override { m_paint(); }

 private:
  std::function<void()> m_paint;
};
