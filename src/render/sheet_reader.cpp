#include "render/sheet_reader.h"

#include <algorithm>
#include <cstdint>
#include <cstring>

#include "platform/log.h"

namespace {

// A description is a row of packed records of 32-bit numbers, lowest byte first: a file header, a
// colour key, then for each animation two info headers and its frames, each followed by its
// modules, and at last one info header with the delay of each animation.
constexpr size_t kFileHeaderSize = 17;
constexpr size_t kColourKeySize = 3;
constexpr size_t kInfoHeaderSize = 24;
constexpr size_t kFrameSize = 108;  // modules too

// Larger numbers make no picture; with this bound, sums and differences of two stay in range.
constexpr int kLargest = 1'000'000'000;

// "No rotation" and "no code" in files of the sheet editor.
constexpr int kUnset = 10000;

// Takes records off the front of a file. The file's counts are checked against what is left.
class Cursor {
 public:
  explicit Cursor(std::string_view bytes) : m_bytes(bytes) {}

  bool Fits(int64_t count, size_t size) const {
    return count >= 0 && static_cast<uint64_t>(count) <= m_bytes.size() / size;
  }
  // The next record; call only when it fits.
  std::string_view Take(size_t size) {
    const std::string_view record = m_bytes.substr(0, size);
    m_bytes.remove_prefix(size);
    return record;
  }

 private:
  std::string_view m_bytes;
};

int Number(std::string_view record, size_t offset) {
  uint32_t value = 0;
  for (size_t i = 0; i < 4; ++i)
    value |= static_cast<uint32_t>(static_cast<uint8_t>(record[offset + i])) << (8 * i);
  return std::clamp(static_cast<int32_t>(value), -kLargest, kLargest);
}

int Scaled(std::string_view record, size_t offset, float scale) {
  const float value = static_cast<float>(Number(record, offset)) * scale;
  return static_cast<int>(std::clamp(value, -static_cast<float>(kLargest), 1.0f * kLargest));
}

int ModuleCount(std::string_view record) {
  return std::max(Number(record, 28) - Number(record, 24), 0);
}

void FillFrame(VXSPRITEFRAME& frame, std::string_view record, float scale) {
  frame.iModuleFirst = Number(record, 24);
  frame.iModuleEnd = Number(record, 28);
  frame.iSkew = Number(record, 32);
  if (frame.iSkew < -1000) frame.iSkew = 0;
  frame.iFlip = Number(record, 36);
  frame.iRotate = Number(record, 40);
  if (frame.iRotate < 0 || frame.iRotate == kUnset) frame.iRotate = 0;

  frame.iBox0Left = Scaled(record, 44, scale);
  frame.iShiftX = Scaled(record, 48, scale);
  frame.iBox0Top = Scaled(record, 52, scale);
  frame.iShiftY = Scaled(record, 56, scale);
  frame.iBox0Right = Scaled(record, 60, scale);
  frame.iScaleAdd = Scaled(record, 64, scale);
  frame.iBox0Bottom = Scaled(record, 68, scale);
  frame.iFrameSpare = Scaled(record, 72, scale);

  frame.iDelay = Number(record, 76);
  if (frame.iDelay < 100 || frame.iDelay > 9999) frame.iDelay = 0;

  if (Number(record, 96) > Number(record, 80)) {
    frame.iBox1Left = Scaled(record, 80, scale);
    frame.iBox1Top = Scaled(record, 88, scale);
    frame.iBox1Right = Scaled(record, 96, scale);
    frame.iBox1Bottom = Scaled(record, 104, scale);
  }
}

void FillModule(VXSPRITEMODULE& module, std::string_view record, float scale) {
  module.iSrcX1 = Scaled(record, 0, scale);
  module.iSrcY1 = Scaled(record, 4, scale);
  module.iSrcX2 = Scaled(record, 8, scale);
  module.iSrcY2 = Scaled(record, 12, scale);
  module.iOffsetX = Scaled(record, 16, scale);
  module.iOffsetY = Scaled(record, 20, scale);
  module.iRotate = Number(record, 24);
  module.iSkew = Scaled(record, 28, scale);
  module.iFlipY = Number(record, 32);
  module.iFlipX = Number(record, 36);
  module.iCode = Number(record, 40);
  if (module.iCode == kUnset) module.iCode = 0;
  module.iScaleAddX = Number(record, 60);
  module.iScaleAddY = Number(record, 64);
  module.iPivotX = Scaled(record, 68, scale);
  module.iPivotY = Scaled(record, 72, scale);
}

// False when the file is shorter than the frame says.
bool ReadFrame(Cursor& file, VXSPRITEFRAME* frame, float scale) {
  const std::string_view record = file.Take(kFrameSize);
  const int modules = ModuleCount(record);
  if (!file.Fits(modules, kFrameSize)) return false;
  if (frame == nullptr) {
    file.Take(kFrameSize * static_cast<size_t>(modules));
    return true;
  }
  FillFrame(*frame, record, scale);
  frame->nModuleCount = modules;
  if (modules > 0) frame->pVxModule = std::make_unique<VXSPRITEMODULE[]>(modules);
  for (int i = 0; i < modules; ++i) FillModule(frame->pVxModule[i], file.Take(kFrameSize), scale);
  return true;
}

// Reads past the animation when `animation` is null.
bool ReadAnimation(Cursor& file, VXSPRITEANI* animation, int index, float scale) {
  if (!file.Fits(2, kInfoHeaderSize)) return false;
  const int frames = Number(file.Take(kInfoHeaderSize), 16);
  file.Take(kInfoHeaderSize);
  if (!file.Fits(frames, kFrameSize)) return false;
  if (frames == 0) {
    if (animation != nullptr)
      platform::log("(%d) FrameInfoHeader.nFrameCount (%d) \n", index, frames);
    return true;
  }
  if (animation != nullptr) {
    animation->nFrameCount = frames;
    animation->pVxFrame = std::make_unique<VXSPRITEFRAME[]>(frames);
  }
  for (int i = 0; i < frames; ++i) {
    VXSPRITEFRAME* frame = animation != nullptr ? &animation->pVxFrame[i] : nullptr;
    if (!file.Fits(1, kFrameSize) || !ReadFrame(file, frame, scale)) return false;
  }
  return true;
}

}  // namespace

XSheetResult ReadSheet(std::string_view bytes, int limit, int alignScale,
                       XSheetDescription& sheet) {
  Cursor file(bytes);
  if (!file.Fits(1, kFileHeaderSize + kColourKeySize)) return XSheetResult::damaged;
  const std::string_view header = file.Take(kFileHeaderSize);
  file.Take(kColourKeySize);

  const int stored = Number(header, 1);
  if (stored == 0) return XSheetResult::empty;
  if (!file.Fits(stored, 3 * kInfoHeaderSize)) return XSheetResult::damaged;

  sheet.nSprCount = limit > 0 ? std::min(limit, stored) : stored;
  sheet.iScale = alignScale != 0 ? alignScale : Number(header, 13);
  sheet.pVxAni = std::shared_ptr<VXSPRITEANI[]>(new VXSPRITEANI[sheet.nSprCount]);
  const float scale = static_cast<float>(sheet.iScale) / 100.0f;
  for (int i = 0; i < stored; ++i) {
    VXSPRITEANI* animation = i < sheet.nSprCount ? &sheet.pVxAni[i] : nullptr;
    if (!ReadAnimation(file, animation, i, scale)) return XSheetResult::damaged;
  }
  if (!file.Fits(sheet.nSprCount, kInfoHeaderSize)) return XSheetResult::damaged;
  for (int i = 0; i < sheet.nSprCount; ++i)
    sheet.pVxAni[i].fDelay = static_cast<float>(Number(file.Take(kInfoHeaderSize), 20)) / 100.0f;
  return XSheetResult::read;
}
