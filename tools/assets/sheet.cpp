#include "sheet.h"

#include <array>
#include <cstdint>
#include <cstring>
#include <fstream>
#include <iterator>
#include <stdexcept>

#include "words.h"

namespace {

constexpr int recordInts = 27;  // frame and module records: 108 bytes
constexpr int infoInts = 6;     // info headers: 24 bytes
using Record = std::array<int32_t, recordInts>;

class Writer {
 public:
  void number(int32_t value) { bytes_.append(reinterpret_cast<const char*>(&value), 4); }
  void byte(char value) { bytes_.push_back(value); }
  void record(const Record& values) {
    for (int32_t value : values) number(value);
  }
  void info(int frames, int delay) {
    for (int i = 0; i < infoInts - 2; ++i) number(0);
    number(frames);
    number(delay);
  }
  const std::string& bytes() const { return bytes_; }

 private:
  std::string bytes_;
};

Record frameRecord(const Frame& frame) {
  Record r{};
  r[7] = static_cast<int32_t>(frame.modules.size());
  r[11] = frame.hit.left;
  r[13] = frame.hit.top;
  r[15] = frame.hit.right;
  r[17] = frame.hit.bottom;
  r[19] = frame.delay;
  r[20] = frame.hit2.left;
  r[22] = frame.hit2.top;
  r[24] = frame.hit2.right;
  r[26] = frame.hit2.bottom;
  return r;
}

Record moduleRecord(const Module& module) {
  Record r{};
  r[0] = module.source.left;
  r[1] = module.source.top;
  r[2] = module.source.right;
  r[3] = module.source.bottom;
  r[4] = module.x;
  r[5] = module.y;
  r[6] = module.rotate;
  r[9] = module.mirror;
  r[10] = module.code;
  r[15] = module.growX;
  r[16] = module.growY;
  return r;
}

class Reader {
 public:
  explicit Reader(std::string bytes) : bytes_(std::move(bytes)) {}
  void skip(size_t count) { at_ += count; }
  int32_t number() {
    if (at_ + 4 > bytes_.size()) throw std::runtime_error("sheet description is too short");
    int32_t value;
    std::memcpy(&value, bytes_.data() + at_, 4);
    at_ += 4;
    return value;
  }
  Record record() {
    Record r;
    for (int32_t& value : r) value = number();
    return r;
  }

 private:
  std::string bytes_;
  size_t at_ = 0;
};

Module readModule(const Record& r) {
  return {{r[0], r[1], r[2], r[3]}, r[4], r[5], r[6], r[9], r[10], r[15], r[16]};
}

}  // namespace

void writeSheet(const std::filesystem::path& file, const Sheet& sheet) {
  Writer out;
  out.byte(0);
  out.number(static_cast<int32_t>(sheet.animations.size()));
  out.number(sheet.width);
  out.number(sheet.height);
  out.number(100);
  for (int i = 0; i < 3; ++i) out.byte(0);  // colour key, unused
  for (const Animation& animation : sheet.animations) {
    out.info(static_cast<int>(animation.frames.size()), 0);
    out.info(0, 0);
    for (const Frame& frame : animation.frames) {
      out.record(frameRecord(frame));
      for (const Module& module : frame.modules) out.record(moduleRecord(module));
    }
  }
  for (const Animation& animation : sheet.animations) out.info(0, animation.delay);
  writeText(file, out.bytes());
}

Sheet readSheet(const std::filesystem::path& file) {
  std::ifstream in(file, std::ios::binary);
  if (!in) throw std::runtime_error("no sheet description " + file.string());
  Reader reader({std::istreambuf_iterator<char>(in), {}});
  Sheet sheet;
  reader.skip(1);
  sheet.animations.resize(reader.number());
  sheet.width = reader.number();
  sheet.height = reader.number();
  reader.skip(4 + 3);
  for (Animation& animation : sheet.animations) {
    reader.skip(16);
    animation.frames.resize(reader.number());
    reader.skip(4 + 24);
    for (Frame& frame : animation.frames) {
      Record r = reader.record();
      frame.hit = {r[11], r[13], r[15], r[17]};
      frame.hit2 = {r[20], r[22], r[24], r[26]};
      frame.delay = r[19];
      for (int i = r[6]; i < r[7]; ++i) frame.modules.push_back(readModule(reader.record()));
    }
  }
  for (Animation& animation : sheet.animations) {
    reader.skip(20);
    animation.delay = reader.number();
  }
  return sheet;
}
