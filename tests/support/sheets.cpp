/*
 * Builds a sheet's description as bytes: a head of 20, then for each animation two records of 24
 * with its frames and modules of 108 each, and last the delays.
 */
#include "support/sheets.h"

#include <cstdint>

namespace {

// Lowest byte first on any machine: 258 becomes 2, 1, 0, 0.
void Write(std::string& bytes, size_t at, int value) {
  for (size_t i = 0; i < 4; ++i)
    bytes[at + i] = static_cast<char>(static_cast<uint32_t>(value) >> (8 * i));
}

std::string Record(size_t size, const SheetRecord& numbers) {
  std::string bytes(size, '\0');
  for (const auto& [offset, value] : numbers) Write(bytes, static_cast<size_t>(offset), value);
  return bytes;
}

}  // namespace

std::string SheetBytes(int scale, const std::vector<SheetAnimation>& animations) {
  std::string bytes = Record(17, {{1, static_cast<int>(animations.size())}, {13, scale}});
  bytes += std::string(3, '\0');
  for (const SheetAnimation& animation : animations) {
    bytes += Record(24, {{16, static_cast<int>(animation.frames.size())}}) + Record(24, {});
    for (const SheetFrame& frame : animation.frames) {
      SheetRecord numbers = frame.frame;
      // The end follows from the start at 24, which is 0 unless given: 3 modules from 5 end at 8.
      numbers[28] = numbers[24] + static_cast<int>(frame.modules.size());
      bytes += Record(108, numbers);
      for (const SheetRecord& module : frame.modules) bytes += Record(108, module);
    }
  }
  for (const SheetAnimation& animation : animations) bytes += Record(24, {{20, animation.delay}});
  return bytes;
}
