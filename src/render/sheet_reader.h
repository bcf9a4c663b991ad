#pragma once

#include <memory>
#include <string_view>

#include "render/sprite_sheet.h"

// What a sheet description (".sdf") holds.
struct XSheetDescription {
  int nSprCount = 0;
  int iScale = 100;
  std::shared_ptr<VXSPRITEANI[]> pVxAni;
};

enum class XSheetResult { read, empty, damaged };

// Reads a description. `limit` other than 0 keeps only the first animations; `alignScale` other
// than 0 replaces the scale that the file gives.
XSheetResult ReadSheet(std::string_view bytes, int limit, int alignScale, XSheetDescription& sheet);
