#pragma once

#include <memory>
#include <vector>

#include "platform/input.h"

namespace platform {

// A part of the scene. A node owns its children; they are drawn after it, lower z first.
class Node {
 public:
  Node() = default;
  virtual ~Node();
  Node(const Node&) = delete;
  Node& operator=(const Node&) = delete;

  virtual void draw() {}
  virtual void touches(TouchPhase, const std::vector<Touch>&) {}
  virtual void keyReleased(int /*key*/) {}

  Node* add(std::unique_ptr<Node> child, int z = 0, int tag = -1);
  // The child with this tag, or null.
  Node* child(int tag) const;
  Node* parent() const { return m_parent; }
  int tag() const { return m_tag; }
  // Takes the node out of the scene at once; it is deleted after the frame.
  void remove();
  void removeChildren();

  bool visible = true;

 private:
  friend class Scene;
  Node* m_parent = nullptr;
  int m_z = 0;
  int m_tag = -1;
  std::vector<std::unique_ptr<Node>> m_children;
};

}  // namespace platform
