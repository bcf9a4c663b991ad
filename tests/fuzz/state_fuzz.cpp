#include <cstdint>
#include <string_view>

#include "data/state_global.h"
#include "data/state_loader.h"

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
  const std::string_view text(reinterpret_cast<const char*>(data), size);
  static CXStateLoader states;
  states.Release();
  states.LoadData(text, kStatePlayer);
  static CXStateGlobalLoader settings;
  settings.LoadData(text);
  return 0;
}
