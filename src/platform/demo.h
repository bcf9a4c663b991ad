#pragma once

#include <memory>

#include "platform/runtime.h"

namespace platform {

// A small scene that shows what the layer does, until the game has one of its own.
std::unique_ptr<App> makeDemo();

}  // namespace platform
