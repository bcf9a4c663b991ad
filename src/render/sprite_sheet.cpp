/*
 * Set zeroes nSprCount but leaves pVxAni as it was, so GetFrame returns null for every motion
 * until a description has been read.
 */
#include "render/sprite_sheet.h"

void VXSPRITE::Set(_MyBitmap* bitmap, int index) {
  iID = -1;
  iSpare0 = 0;
  iCurFrame = 0;
  nSprCount = 0;
  pBitmap = bitmap;
  iIndex = index;
}

const VXSPRITEFRAME* VXSPRITE::GetFrame(int motion, int frame) const {
  if (!pVxAni || motion < 0 || motion >= nSprCount) return nullptr;
  const VXSPRITEANI& animation = pVxAni[motion];
  if (!animation.pVxFrame || frame < 0 || frame >= animation.nFrameCount) return nullptr;
  return &animation.pVxFrame[frame];
}
