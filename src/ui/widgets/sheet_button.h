#pragma once

#include "data/sheet_ids.h"
#include "platform/vectors.h"
#include "render/render_desc.h"

class CXButton;
struct VXSPRITE;

// A frame of a sheet of the battle view's bank, at a place of the screen.
struct XSheetFrame {
  int iSheet = 0;  // SheetID
  int iMotion = 0;
  int iFrame = 0;
  PVRTVec2 vPos{0, 0};
  float fScale = 1;
  float fScaleY = 0;                  // 0: the same as fScale
  const VXSPRITE* pWindow = nullptr;  // a sheet that a window loaded, in place of the bank's
};

// Draws nothing when the bank doesn't have exactly this sheet.
void DrawSheetFrame(const XSheetFrame& frame, const XRenderDESC& desc = {});

// The size of a sheet's texture, nothing when the bank doesn't have it. A bar is a whole texture
// from its upper left corner on, cut off at its share.
PVRTVec2 GetTextureSize(int sheet);
void DrawBar(int sheet, const PVRTVec2& corner, float share, float scale = 1, int mode = 0);

// A frame works as a button with its own touch box; while it is held it is larger. A click is a
// touch that begins inside and ends near where it began; on a screen that has just come up only its
// way out hears a finger that was there before.
inline constexpr float kHeldScale = 1.1f;
bool IsClicked(CXButton& button, const XSheetFrame& frame, bool wayOut = false);
void DrawSheetButton(const CXButton& button, const XSheetFrame& frame,
                     const XRenderDESC& desc = {});
float GetHeldScale(const CXButton& button);      // for what is written on it
bool IsTapped(const XSheetFrame& frame);         // a touch that begins inside
bool IsReleased(const XSheetFrame& frame);       // a touch that ends inside
PVRTVec4 GetTouchBox(const XSheetFrame& frame);  // its upper left corner and size

// What closes a window: its button, or the back key, which nobody else gets then.
inline constexpr XSheetFrame kBackButton{ui_shop14, 3, 0, {23, 43}, 0.44f};  // of full screens
bool TakeBackKey();
bool IsClickedOrBack(CXButton& button, const XSheetFrame& frame);

// Whatever rests is darker; a light of 1 changes nothing.
XRenderDESC Shaded(float light);

// The frame that a looping animation shows at a tick, by its own pace.
int GetLoopFrame(int sheet, int motion, int tick);
int GetLoopFrame(const VXSPRITE* sheet, int motion, int tick);
