#pragma once

#include "render/sprite_sheet.h"

// A sheet whose motions all have the same frames.
inline VXSPRITE UnitSheet(int motions = 490, int frames = 4) {
  VXSPRITE sheet;
  sheet.nSprCount = motions;
  sheet.pVxAni = std::shared_ptr<VXSPRITEANI[]>(new VXSPRITEANI[motions]);
  for (int i = 0; i < motions; ++i) {
    sheet.pVxAni[i].nFrameCount = frames;
    sheet.pVxAni[i].fDelay = 1;
    sheet.pVxAni[i].pVxFrame = std::make_unique<VXSPRITEFRAME[]>(frames);
  }
  return sheet;
}
