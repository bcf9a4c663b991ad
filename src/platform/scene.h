#pragma once

#include <memory>
#include <vector>

#include "platform/node.h"

namespace platform {

// What the runtime does with the node tree.
class Scene {
 public:
  static void draw(Node& node);
  static void touch(Node& node, TouchPhase phase, const std::vector<Touch>& touches);
  static void key(Node& node, int code);
  static void bury(std::unique_ptr<Node> node);
  static void deleteRemoved();

 private:
  static std::vector<Node*> children(const Node& node);
  static std::vector<std::unique_ptr<Node>>& graves();
};

}  // namespace platform
