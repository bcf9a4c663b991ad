#pragma once

#include <memory>

#include "platform/node.h"

// The root layer. Its drawing is the game's only frame entry; touches and keys come in here too.
// The engine object lives as long as the layer.
class CCGamesMain : public platform::Node {
 public:
  static std::unique_ptr<CCGamesMain> Create();
  ~CCGamesMain() override;

  void draw() override;
  void touches(platform::TouchPhase phase, const std::vector<platform::Touch>& touches) override;
  void keyReleased(int key) override;

  int IsEnableTouch() const;
  void ExitProgram();

 private:
  void Initialize();
};
