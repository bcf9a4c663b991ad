#include "platform/node.h"

#include <gtest/gtest.h>

#include "platform/scene.h"

using platform::Node;
using platform::Scene;

namespace {

// Notes its letter when it is drawn, and its end.
struct Letter : Node {
  Letter(std::string& log, char letter) : log(log), letter(letter) {}
  ~Letter() override { log += '-'; }
  void draw() override { log += letter; }
  std::string& log;
  char letter;
};

}  // namespace

TEST(NodeTest, ChildrenAreDrawnByHeightThenByAge) {
  std::string log;
  Node root;
  root.add(std::make_unique<Letter>(log, 'c'), 5, 1);
  root.add(std::make_unique<Letter>(log, 'a'), 0, 2);
  root.add(std::make_unique<Letter>(log, 'd'), 5, 3);
  root.add(std::make_unique<Letter>(log, 'b'), 1, 4)->visible = false;
  Scene::draw(root);
  EXPECT_EQ(log, "acd");
}

TEST(NodeTest, ARemovedChildIsGoneAtOnceButDeletedLater) {
  std::string log;
  Node root;
  Node* child = root.add(std::make_unique<Letter>(log, 'a'), 0, 7);
  EXPECT_EQ(root.child(7), child);
  child->remove();
  child->remove();
  EXPECT_EQ(root.child(7), nullptr);
  EXPECT_EQ(log, "");
  Scene::deleteRemoved();
  EXPECT_EQ(log, "-");
}
