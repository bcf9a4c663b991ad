#include "ui/battle/sheet_button.h"

#include <algorithm>

#include "app/mouse.h"
#include "app/systems.h"
#include "render/render2d.h"
#include "render/sprite_sheet.h"
#include "ui/battle/scene.h"

namespace {

struct Rect {
  PVRTVec2 vPos{0, 0}, vSize{0, 0};
};

Rect TouchBox(const XSheetFrame& frame) {
  PVRTVec4 box{0, 0, 0, 0};
  const float scale = frame.fScale;
  CXRender2D::GetCollideBox(CXGameUIScene::GetSheet(frame.iSheet), frame.iMotion, frame.iFrame,
                            {scale, scale, scale}, box);
  return {{frame.vPos.x + box.x, frame.vPos.y + box.y}, {box.z, box.w}};
}

}  // namespace

void DrawSheetFrame(const XSheetFrame& frame, const XRenderDESC& desc) {
  XRenderDESC own = desc;
  own.iCurMotion = frame.iMotion;
  own.iAniCurFrame = frame.iFrame;
  CXRender2D::DrawSpriteSDF(CXGameUIScene::GetSheet(frame.iSheet), {frame.vPos.x, frame.vPos.y, 0},
                            {0, 0, 0}, {frame.fScale, frame.fScale, frame.fScale}, &own);
}

bool IsClicked(CXButton& button, const XSheetFrame& frame) {
  const Rect box = TouchBox(frame);
  return GetMouse()->IsButton(&button, box.vPos, box.vSize, 1, 0) == 1;
}

bool IsTapped(const XSheetFrame& frame) {
  const Rect box = TouchBox(frame);
  return GetMouse()->IsTouched(ID_TOUCH_BEGAN, box.vPos, box.vSize) == 1;
}

int GetLoopFrame(int sheet, int motion, int tick) {
  const VXSPRITE* found = CXGameUIScene::GetSheet(sheet);
  if (found == nullptr || !found->pVxAni || motion < 0 || motion >= found->nSprCount) return 0;
  const VXSPRITEANI& animation = found->pVxAni[motion];
  const float delay = std::max(animation.fDelay, 1.0f);
  return static_cast<int>(static_cast<float>(tick) / delay) % std::max(animation.nFrameCount, 1);
}
