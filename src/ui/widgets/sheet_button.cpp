#include "ui/widgets/sheet_button.h"

#include <algorithm>

#include "app/engine.h"
#include "app/mouse.h"
#include "app/systems.h"
#include "app/view_entry.h"
#include "platform/picture.h"
#include "render/render2d.h"
#include "render/sprite_sheet.h"
#include "ui/battle/battle_state.h"

namespace {

const VXSPRITE* SheetOf(const XSheetFrame& frame) {
  return frame.pWindow != nullptr ? frame.pWindow : XBattleState::GetSheet(frame.iSheet);
}

PVRTVec3 ScaleOf(const XSheetFrame& frame) {
  return {frame.fScale, frame.fScaleY != 0 ? frame.fScaleY : frame.fScale, frame.fScale};
}

}  // namespace

PVRTVec4 GetTouchBox(const XSheetFrame& frame) {
  PVRTVec4 box{0, 0, 0, 0};
  CXRender2D::GetCollideBox(SheetOf(frame), frame.iMotion, frame.iFrame, ScaleOf(frame), box);
  return {frame.vPos.x + box.x, frame.vPos.y + box.y, box.z, box.w};
}

void DrawSheetFrame(const XSheetFrame& frame, const XRenderDESC& desc) {
  XRenderDESC own = desc;
  own.iCurMotion = frame.iMotion;
  own.iAniCurFrame = frame.iFrame;
  CXRender2D::DrawSpriteSDF(SheetOf(frame), {frame.vPos.x, frame.vPos.y, 0}, {0, 0, 0},
                            ScaleOf(frame), &own);
}

PVRTVec2 GetTextureSize(int sheet) {
  const VXSPRITE* found = XBattleState::GetSheet(sheet);
  if (found == nullptr || found->pBitmap == nullptr || !found->pBitmap->pTexture) return {0, 0};
  const auto& texture = *found->pBitmap->pTexture;
  return {static_cast<float>(texture.width()), static_cast<float>(texture.height())};
}

void DrawBar(int sheet, const PVRTVec2& corner, float share, float scale, int mode) {
  const PVRTVec2 size = GetTextureSize(sheet);
  if (size.x == 0) return;
  const float width = size.x * std::clamp(share, 0.0f, 1.0f);
  XRenderDESC desc;
  desc.m_pBitmap = XBattleState::GetSheet(sheet)->pBitmap;
  desc.m_iRenderMode = mode;
  CXRender2D::DrawSprite(corner.x, corner.y, width * scale, size.y * scale, 0, 0, width, size.y,
                         &desc);
}

bool IsClicked(CXButton& button, const XSheetFrame& frame, bool wayOut) {
  const PVRTVec4 box = GetTouchBox(frame);
  return GetMouse()->IsButton(&button, {box.x, box.y}, {box.z, box.w}, 1, 0, wayOut) == 1;
}

void DrawSheetButton(const CXButton& button, const XSheetFrame& frame, const XRenderDESC& desc) {
  XSheetFrame shown = frame;
  shown.fScale *= GetHeldScale(button);
  shown.fScaleY *= GetHeldScale(button);
  DrawSheetFrame(shown, desc);
}

float GetHeldScale(const CXButton& button) { return button.m_iPress != 0 ? kHeldScale : 1; }

bool IsTapped(const XSheetFrame& frame) {
  const PVRTVec4 box = GetTouchBox(frame);
  return GetMouse()->IsTouched(ID_TOUCH_BEGAN, {box.x, box.y}, {box.z, box.w}) == 1;
}

bool IsReleased(const XSheetFrame& frame) {
  const PVRTVec4 box = GetTouchBox(frame);
  return GetMouse()->IsTouched(ID_TOUCH_ENDED, {box.x, box.y}, {box.z, box.w}) == 1;
}

bool TakeBackKey() {
  int pressed = 0;
  if (CXViewEntry* view = GetView()) view->GetBackClicked(pressed);
  return pressed != 0;
}

bool IsClickedOrBack(CXButton& button, const XSheetFrame& frame) {
  const bool clicked = IsClicked(button, frame, true);
  return TakeBackKey() || clicked;
}

XRenderDESC Shaded(float light) {
  XRenderDESC desc;
  if (light == 1) return desc;
  desc.m_iRenderMode = kRenderTinted;
  desc.m_vColor = {light, light, light, 1};
  return desc;
}

int GetLoopFrame(int sheet, int motion, int tick) {
  return GetLoopFrame(XBattleState::GetSheet(sheet), motion, tick);
}

int GetLoopFrame(const VXSPRITE* sheet, int motion, int tick) {
  if (sheet == nullptr || !sheet->pVxAni || motion < 0 || motion >= sheet->nSprCount) return 0;
  const VXSPRITEANI& animation = sheet->pVxAni[motion];
  const float delay = std::max(animation.fDelay, 1.0f);
  return static_cast<int>(static_cast<float>(tick) / delay) % std::max(animation.nFrameCount, 1);
}
