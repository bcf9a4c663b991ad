// Runs a fuzz target over the files of its corpus, whole and cut short at many places.

#include <algorithm>
#include <cstdint>
#include <cstdio>
#include <filesystem>
#include <fstream>
#include <iterator>
#include <vector>

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size);

int main(int count, char** arguments) {
  int files = 0;
  for (int i = 1; i < count; ++i) {
    if (arguments[i][0] == '-') continue;  // meant for libFuzzer
    for (const auto& entry : std::filesystem::directory_iterator(arguments[i])) {
      std::ifstream file(entry.path(), std::ios::binary);
      const std::vector<char> bytes(std::istreambuf_iterator<char>(file), {});
      const size_t step = std::max<size_t>(bytes.size() / 1000, 1);
      for (size_t size = bytes.size();; size -= std::min(size, step)) {
        // A copy of just this size lets the sanitizer see the first byte read past it.
        const std::vector<uint8_t> cut(bytes.begin(), bytes.begin() + size);
        LLVMFuzzerTestOneInput(cut.data(), cut.size());
        if (size == 0) break;
      }
      ++files;
    }
  }
  std::printf("%d files\n", files);
  return files > 0 ? 0 : 1;
}
