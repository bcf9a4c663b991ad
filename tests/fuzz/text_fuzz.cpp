#include <cstdint>
#include <string_view>

#include "platform/picture.h"
#include "render/render_font.h"

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
  CXRenderFont font;
  MyBitmapPtr bitmap(new _MyBitmap);
  bitmap->pTexture = std::make_shared<platform::Texture>(nullptr, 988, 126, "glyphs");
  font.Initialize(std::move(bitmap), 38, 42, 26, 0);
  const std::string_view text(reinterpret_cast<const char*>(data), size);
  font.DrawString(text, 0, 0, TextHAlignment::center, TextVAlignment::top, nullptr);
  return 0;
}
