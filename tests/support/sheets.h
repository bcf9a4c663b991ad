#pragma once

// Small sprite sheets for tests, in memory and as descriptions (".sdf").

#include <map>
#include <memory>
#include <string>
#include <vector>

#include "platform/picture.h"
#include "render/sprite_sheet.h"

// A texture of a size, without pixels: enough to record what is drawn.
inline _MyBitmap BlankBitmap(int width, int height, std::string file = "sheet.png") {
  _MyBitmap bitmap;
  bitmap.pTexture = std::make_shared<platform::Texture>(nullptr, width, height, std::move(file));
  return bitmap;
}

// A sheet without animations; add them in order.
class SheetMaker {
 public:
  explicit SheetMaker(_MyBitmap& bitmap) { sheet.pBitmap = &bitmap; }

  VXSPRITEANI& AddAnimation(int frames, float delay = 1) {
    std::shared_ptr<VXSPRITEANI[]> all(new VXSPRITEANI[sheet.nSprCount + 1]);
    for (int i = 0; i < sheet.nSprCount; ++i) all[i] = std::move(sheet.pVxAni[i]);
    sheet.pVxAni = all;
    VXSPRITEANI& added = all[sheet.nSprCount++];
    added.nFrameCount = frames;
    added.fDelay = delay;
    added.pVxFrame = std::make_unique<VXSPRITEFRAME[]>(frames);
    return added;
  }

  static void SetModules(VXSPRITEFRAME& frame, const std::vector<VXSPRITEMODULE>& modules) {
    frame.nModuleCount = frame.iModuleEnd = static_cast<int>(modules.size());
    frame.pVxModule = std::make_unique<VXSPRITEMODULE[]>(modules.size());
    std::copy(modules.begin(), modules.end(), frame.pVxModule.get());
  }

  VXSPRITE sheet;
};

// Numbers of a description's record by their offset; all others are 0.
using SheetRecord = std::map<int, int>;

struct SheetFrame {
  SheetRecord frame;
  std::vector<SheetRecord> modules;
};

struct SheetAnimation {
  int delay;  // hundredths of a tick
  std::vector<SheetFrame> frames;
};

// The bytes of a description; each frame names its module count itself.
std::string SheetBytes(int scale, const std::vector<SheetAnimation>& animations);
