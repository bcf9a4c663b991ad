#pragma once

#include <memory>

class CXObj;

// A new shot, effect, field button, map tile, background or item with the values of its type id;
// null for other ids.
std::unique_ptr<CXObj> CreateObjectPreset(int id);
