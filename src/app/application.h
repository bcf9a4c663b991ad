#pragma once

#include "platform/runtime.h"

// What the platform calls when the game starts, goes to the background and comes back.
class XApplication : public platform::App {
 public:
  XApplication();
  bool launch() override;
  void background() override;
  void foreground() override;
};
