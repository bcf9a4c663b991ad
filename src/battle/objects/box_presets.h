#pragma once

#include <memory>

class CXBox;

// A new structure with the values of its type id; null for an id that is no structure.
std::unique_ptr<CXBox> CreateBoxPreset(int id);
