#include "platform/node.h"

#include <algorithm>

#include "platform/scene.h"

namespace platform {

Node::~Node() = default;

Node* Node::add(std::unique_ptr<Node> child, int z, int tag) {
  Node* added = child.get();
  added->m_parent = this;
  added->m_z = z;
  added->m_tag = tag;
  const auto place = std::upper_bound(m_children.begin(), m_children.end(), z,
                                      [](int a, const auto& b) { return a < b->m_z; });
  m_children.insert(place, std::move(child));
  return added;
}

Node* Node::child(int tag) const {
  for (const auto& child : m_children)
    if (child->m_tag == tag) return child.get();
  return nullptr;
}

void Node::remove() {
  if (m_parent == nullptr) return;
  auto& siblings = m_parent->m_children;
  const auto place = std::find_if(siblings.begin(), siblings.end(),
                                  [this](const auto& sibling) { return sibling.get() == this; });
  m_parent = nullptr;
  if (place == siblings.end()) return;
  Scene::bury(std::move(*place));
  siblings.erase(place);
}

void Node::removeChildren() {
  while (!m_children.empty()) m_children.back()->remove();
}

std::vector<std::unique_ptr<Node>>& Scene::graves() {
  static std::vector<std::unique_ptr<Node>> nodes;
  return nodes;
}

void Scene::bury(std::unique_ptr<Node> node) { graves().push_back(std::move(node)); }

void Scene::deleteRemoved() {
  // A destructor may remove further nodes.
  while (!graves().empty()) {
    auto removed = std::move(graves());
    graves().clear();
  }
}

void Scene::draw(Node& node) {
  if (!node.visible) return;
  node.draw();
  // A node may add or remove others while it draws.
  for (Node* child : children(node))
    if (child->m_parent == &node) draw(*child);
}

std::vector<Node*> Scene::children(const Node& node) {
  std::vector<Node*> result;
  result.reserve(node.m_children.size());
  for (const auto& child : node.m_children) result.push_back(child.get());
  return result;
}

void Scene::touch(Node& node, TouchPhase phase, const std::vector<Touch>& touches) {
  if (!node.visible) return;
  for (Node* child : children(node))
    if (child->m_parent == &node) touch(*child, phase, touches);
  node.touches(phase, touches);
}

void Scene::key(Node& node, int code) {
  for (Node* child : children(node))
    if (child->m_parent == &node) key(*child, code);
  node.keyReleased(code);
}

}  // namespace platform
