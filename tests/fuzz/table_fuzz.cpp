#include <cstdint>
#include <string_view>

#include "app/system_files.h"

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
  static CXSystemFiles texts;
  texts.LoadData({reinterpret_cast<const char*>(data), size}, 0);
  return 0;
}
