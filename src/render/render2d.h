#pragma once

#include <string_view>

#include "platform/vectors.h"
#include "render/quad.h"
#include "render/text_alignment.h"

struct VXSPRITE;
struct XRenderDESC;

// Draws everything the player sees, at once and in the order of the calls: later calls lie on top.
// Positions are design units (1136 by 640, origin top left), angles degrees, colours 0 to 1.
// Missing sheets, frames and textures draw nothing. Call it only while a frame is drawn.
class CXRender2D {
 public:
  // One frame of a sheet, as the descriptor tells, with its origin at `pos`.
  static void DrawSpriteSDF(const VXSPRITE* sheet, const PVRTVec3& pos, const PVRTVec3& rot,
                            const PVRTVec3& scale, const XRenderDESC* desc);
  // A sheet of the view's bank by its number; without a descriptor `tick` chooses the frame.
  static void DrawSprite(int sheetIndex, float x, float y, float sx, float sy, int motion, int tick,
                         const XRenderDESC* desc = nullptr);
  // A rectangle of the descriptor's bitmap, stretched into another.
  static void DrawSprite(float x, float y, float w, float h, float srcX, float srcY, float srcW,
                         float srcH, const XRenderDESC* desc, const PVRTVec3& rot = {0, 0, 0});
  static void DrawTexture(tpoint* quad, const XRenderDESC* desc);

  static void DrawRect(float x, float y, float w, float h, const PVRTVec4& colour,
                       const XRenderDESC* desc = nullptr);
  static void DrawRectFull(const PVRTVec4& colour, const XRenderDESC* desc = nullptr);
  static void DrawRectLine(float x, float y, float w, float h, const PVRTVec4& colour,
                           const XRenderDESC* desc = nullptr);
  // A vertical gradient; its colours run from 0 to 255.
  static void DrawRectGradient(float x, float y, float w, float h, const PVRTVec4& from,
                               const PVRTVec4& to, const XRenderDESC* desc = nullptr);
  static void DrawLine(float x1, float y1, float x2, float y2, const PVRTVec4& colour,
                       const XRenderDESC* desc = nullptr);
  static void DrawPoint(float x, float y, const PVRTVec4& colour,
                        const XRenderDESC* desc = nullptr);
  // Points of a circle, `step` degrees apart.
  static void DrawCircle(float cx, float cy, float radius, int step, const PVRTVec4& colour,
                         const XRenderDESC* desc = nullptr);
  // The points are left in the platform's coordinates.
  static void DrawPoly(PVRTVec3* points, int count, const PVRTVec4& colour);

  // A text; see CXFontManager::DrawString for the fonts.
  static void DrawString(int font, std::string_view text, const PVRTVec2& pos, float size,
                         const PVRTVec3& colour, TextHAlignment h, TextVAlignment v,
                         const XRenderDESC* desc = nullptr);

  // Box 0 or 1 of a frame as (x, y, w, h) from the drawing position. Unchanged without such a
  // frame.
  static void GetCollideBox(const VXSPRITE* sheet, int motion, int frame, const PVRTVec3& scale,
                            PVRTVec4& out, int kind = 0);
  static void GetBoxPos(PVRTVec3& pos, PVRTVec3& size, const PVRTVec4& box);

  // The two halves of a render mode: the colour it gives a descriptor, and how it is mixed.
  static void SetAlpha(XRenderDESC& desc);
  static void SetBlendFunc(const XRenderDESC* desc);
};

class CXDraw2D {
 public:
  // Draws a sheet with the frame counter that it shares with all its users, and moves the counter
  // on when `tick` is a multiple of the frame's delay. `factor` stretches the delay, 0 leaves it.
  static void DrawSpriteAnimation(VXSPRITE* sheet, const PVRTVec3& pos, const PVRTVec3& rot,
                                  const PVRTVec3& scale, XRenderDESC* desc, int tick,
                                  float factor = 0);
};
