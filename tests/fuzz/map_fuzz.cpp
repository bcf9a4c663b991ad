#include <cstdint>
#include <string_view>

#include "data/map_loader.h"

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
  CXMapLoader map;
  map.LoadData({reinterpret_cast<const char*>(data), size});
  for (int row = 0; row < map.m_iTileY; ++row) map.GetTileInfo(map.m_pBlockAtt[0].Get(row, 0));
  return 0;
}
