#include <cstdint>
#include <string_view>

#include "render/sheet_reader.h"

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
  const std::string_view bytes(reinterpret_cast<const char*>(data), size);
  for (const int limit : {0, 1}) {
    XSheetDescription sheet;
    ReadSheet(bytes, limit, 0, sheet);
  }
  return 0;
}
