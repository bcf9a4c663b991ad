#pragma once

#include "app/system_basic.h"

// The services holder with the save files alone, for GetSave and its like.
struct SaveServices : CXSystemBasic {
  SaveServices() { Create(1); }
};
