#include <algorithm>
#include <cmath>
#include <limits>

#include "platform/log.h"
#include "render/geometry.h"
#include "render/render2d.h"
#include "render/render_desc.h"
#include "render/rotation.h"
#include "render/sprite.h"
#include "render/sprite_sheet.h"

namespace {

constexpr float kEpsilon = std::numeric_limits<float>::epsilon();

// Descriptors with this filter leave out the modules that are mere effects.
constexpr int kNoEffects = 20;

// Render effects that the sheet editor writes into modules.
constexpr int kCodeHalf = 1;
constexpr int kCodePale = 10;
constexpr int kCodeBright = 11;
constexpr int kCodePlain = 12;       // ends the descriptor's own module mode
constexpr int kCodeStep = 2000;      // + steps towards opaque
constexpr int kCodeAdditive = 3000;  // + alpha
constexpr int kCodeTint = 9000;      // + three digits: red, green, blue in tenths

constexpr int kModeAdditive = 3;
constexpr int kModeTint = 4;
constexpr int kModeFirstStep = 5;
constexpr int kModeLastStep = 19;

// What all modules of one drawn frame have in common.
struct FrameDrawing {
  const VXSPRITEFRAME& frame;
  PVRTVec3 pos;
  PVRTVec3 rot;
  const XRenderDESC& desc;  // the caller's
  XRenderDESC work;         // colour and alpha that modules set stay for those that follow
  _MyBitmap* bitmap;
  float sheetScale;
  float sx, sy;
  bool mirrored;
  float angle;  // of the whole frame
  int moduleMode;
};

// What a matching part makes of a module.
struct ModulePart {
  _MyBitmap* bitmap;
  bool drawn = true;
  int sheetMode = 0;  // mode that keeps the sheet's texture
  int mode = 0;       // mode of the part's own, with its colour
  PVRTVec4 colour{0, 0, 0, 0};
  PVRTVec2 scale{0, 0};
};

// A rectangle of the texture, or its place on the screen.
struct Area {
  float x, y, w, h;
};

bool IsBetween(int value, int first, int last) { return value >= first && value <= last; }

bool IsEffect(int code) { return IsBetween(code, 2000, 3999); }

const XPartsModule* FindPart(const FrameDrawing& draw, const Area& source) {
  for (int i = 0; i < draw.desc.m_iPartsModuleCount; ++i) {
    const XPartsModule& part = draw.desc.m_pPartsModule[i];
    float divisor = part.m_fMatchScale;
    if (divisor == 0) divisor = draw.sheetScale;
    if (divisor < 0) divisor = 1;
    if (std::abs(part.m_vPos.x - source.x / divisor) <= kEpsilon &&
        std::abs(part.m_vPos.y - source.y / divisor) <= kEpsilon)
      return &part;
  }
  return nullptr;
}

ModulePart ApplyPart(FrameDrawing& draw, Area& source) {
  ModulePart result{draw.bitmap};
  if (draw.desc.m_pPartsModule == nullptr) return result;
  if (const XPartsModule* part = FindPart(draw, source)) {
    result.sheetMode = draw.desc.m_iPartsRenderMode;
    if (result.sheetMode == 0) {
      result.drawn = part->m_pBitmap != nullptr;
      if (result.drawn) result.bitmap = part->m_pBitmap;
    }
    result.scale = part->m_vScale;
    if (part->m_iRenderMode != 0) {
      result.mode = part->m_iRenderMode;
      result.colour = part->m_vColor;
      result.drawn = true;
      draw.work.m_fAlpha = part->m_fAlpha;
    }
    const PVRTVec4& rect = part->m_vTexelRect;
    if (rect.z != 0) source = {rect.x, rect.y, rect.z, rect.w};
  }
  if (draw.desc.m_bPartsOnly && result.mode == 0) result.drawn = false;
  return result;
}

// The render mode that a module's code asks for, 0 for none.
int CodeMode(int code, XRenderDESC& work) {
  if (code == kCodeHalf) return 1;
  if (code == kCodePale || code == kCodeBright) {
    const float light = code == kCodePale ? 0.95f : 1.0f;
    work.m_vColor = {light, light, light, 1};
    return kModeTint;
  }
  if (IsBetween(code, kCodeStep, kCodeStep + 999)) return code - kCodeStep + kModeFirstStep;
  if (IsBetween(code, kCodeAdditive, kCodeAdditive + 999)) {
    work.m_fAlpha = static_cast<float>(code - kCodeAdditive);
    return kModeAdditive;
  }
  if (IsBetween(code, kCodeTint, kCodeTint + 999)) {
    const int digits = code - kCodeTint;
    work.m_vColor = {static_cast<float>(digits / 100) / 10.0f,
                     static_cast<float>(digits / 10 % 10) / 10.0f,
                     static_cast<float>(digits % 10) / 10.0f, 1};
    return kModeTint;
  }
  return 0;
}

// Settles mode, colour and alpha of a module from its code, the descriptor and its part. False when
// the module is not drawn.
bool ChooseMode(FrameDrawing& draw, int code, const ModulePart& part) {
  XRenderDESC& work = draw.work;
  const int own = CodeMode(code, work);
  int mode = own != 0 ? own : draw.desc.m_iRenderMode;
  if (draw.moduleMode != 0 || code == kCodePlain) {
    if (code == kCodePlain) draw.moduleMode = 0;
    mode = draw.moduleMode;
    work.m_fAlpha = draw.desc.m_fAlpha;
    work.m_vColor = draw.desc.m_vColor;
    const int policy = draw.desc.m_iModulePolicy;
    if (own != 0 && policy == 2) return false;
    const bool isStep = IsBetween(own, kModeFirstStep, kModeLastStep);
    if (own != 0 && (policy == 1 || (policy == 3 && !isStep))) mode = own;
  }
  if (part.sheetMode != 0) {
    mode = part.sheetMode;
    work.m_vColor = draw.desc.m_vColor;
  }
  if (part.mode != 0) {
    mode = part.mode;
    work.m_vColor = part.colour;
  }
  work.m_iRenderMode = mode;
  CXRender2D::SetAlpha(work);
  return true;
}

// Size and top left corner of a module before it is turned.
Area Place(const FrameDrawing& draw, const VXSPRITEMODULE& module, const Area& source,
           const PVRTVec2& partScale) {
  const VXSPRITEFRAME& frame = draw.frame;
  const bool plain = draw.desc.m_iDrawStyle != 1;
  Area quad{draw.pos.x + static_cast<float>(module.iOffsetX) * draw.sx +
                static_cast<float>(frame.iOffsetX) * draw.sx,
            draw.pos.y + static_cast<float>(module.iOffsetY) * draw.sy +
                static_cast<float>(frame.iOffsetY) * draw.sy,
            source.w * draw.sx, source.h * draw.sy};
  const auto enlarged = [](float size, int percent) {
    return percent != 0 ? size * (static_cast<float>(percent) + 100) / 100 : size;
  };
  quad.w = enlarged(quad.w, plain ? module.iScaleAddX : module.iScaleAddY);
  quad.h = enlarged(quad.h, module.iScaleAddY);
  if (partScale.x != 0) {  // about its centre
    quad.x -= (quad.w * partScale.x - quad.w) / 2;
    quad.w *= partScale.x;
  }
  if (partScale.y != 0) {  // up from its lower edge
    quad.y -= quad.h * partScale.y - quad.h;
    quad.h *= partScale.y;
  }
  if (!plain) {
    quad.w = enlarged(quad.w, frame.iScaleAdd);
    quad.h = enlarged(quad.h, frame.iScaleAdd);
  }
  return quad;
}

// How a module is turned: by its own angle about its centre and pivot, and with the whole frame.
struct Angles {
  float module;
  float frame;
  PVRTVec2 pivot{0, 0};
};

Angles ChooseAngles(const FrameDrawing& draw, const VXSPRITEMODULE& module) {
  Angles angles{static_cast<float>(module.iRotate), draw.angle};
  if (draw.desc.m_bModuleRotateZ) angles.module += draw.rot.z;
  if (draw.desc.m_iDrawStyle == 0) {
    angles.pivot = {static_cast<float>(module.iPivotX) * draw.sx,
                    static_cast<float>(module.iPivotY) * draw.sy};
    if (draw.mirrored) {
      angles.pivot.x = -angles.pivot.x;
      angles.module = -angles.module;
      angles.frame = -angles.frame;
    }
  } else if (draw.desc.m_iDrawStyle == 1 && draw.mirrored) {
    angles.module = 360 - angles.module;
    if (angles.module < 0) angles.module += 360;
    angles.module = std::fmod(angles.module, 360.0f);
  }
  return angles;
}

// Carries a module around the drawing position, to where the turned or mirrored sprite has it.
void Carry(const FrameDrawing& draw, const Angles& angles, Area& quad) {
  if (draw.desc.m_iDrawStyle != 0 && draw.desc.m_iDrawStyle != 1) return;
  const float rotateY = draw.rot.y + (draw.mirrored ? 180.0f : 0.0f);
  const float rotateZ = draw.desc.m_iDrawStyle == 0 ? angles.frame : angles.module;
  if (draw.rot.x == 0 && rotateY == 0 && rotateZ == 0) return;
  if (draw.rot.x == 0 && rotateY == 180 && rotateZ == 0) {  // most mirrored sprites
    quad.x = 2 * draw.pos.x - quad.w - quad.x;
    return;
  }
  float z = draw.pos.z;
  CXGeometry::SetRotationAxis(draw.pos.x - quad.w / 2, draw.pos.y - quad.h / 2, z);
  CXGeometry::OnRotationf(quad.x, quad.y, z, Radians(draw.rot.x), Radians(rotateY),
                          Radians(rotateZ));
}

// How far the upper edge is shifted against the lower one.
float Slant(const FrameDrawing& draw, const VXSPRITEMODULE& module, float sourceHeight) {
  float slant = static_cast<float>(draw.frame.iSkew) * draw.sx;
  if (slant != 0 && sourceHeight != 0) {
    const float offset =
        static_cast<float>(draw.frame.iOffsetY) + static_cast<float>(module.iOffsetY);
    slant = std::abs(offset) * slant / sourceHeight / sourceHeight;
  }
  slant += static_cast<float>(module.iSkew) * draw.sx;
  return draw.mirrored ? -slant : slant;
}

void SetCorners(const Area& quad, const Area& source, bool flipX, bool flipY, float slant,
                tpoint (&corners)[4]) {
  const float left = flipX ? quad.x + quad.w : quad.x;
  const float right = flipX ? quad.x : quad.x + quad.w;
  const float top = flipY ? quad.y + quad.h : quad.y;
  const float bottom = flipY ? quad.y : quad.y + quad.h;
  corners[0] = {left + slant, top, 0, source.x, source.y};
  corners[1] = {left, bottom, 0, source.x, source.y + source.h};
  corners[2] = {right, bottom, 0, source.x + source.w, source.y + source.h};
  corners[3] = {right + slant, top, 0, source.x + source.w, source.y};
}

void TurnCorners(const FrameDrawing& draw, const Angles& angles, const Area& quad,
                 const PVRTVec2& shift, tpoint (&corners)[4]) {
  const PVRTVec2 centre{quad.x + quad.w / 2, quad.y + quad.h / 2};
  Turn(corners, centre + angles.pivot, angles.module);
  if (draw.desc.m_iDrawStyle == 0) {
    const PVRTVec2 frameCentre =
        draw.desc.m_bUsePivot ? centre - shift + draw.desc.m_vPivot : centre;
    Turn(corners, frameCentre, angles.frame);
    TiltY(corners, centre.y - shift.y, draw.rot.x);
    TiltX(corners, centre.x + shift.x, draw.rot.y);
  } else if (draw.desc.m_iDrawStyle == 1) {
    TiltY(corners, centre.y, draw.rot.x);
    TiltX(corners, centre.x, draw.rot.y);
  }
}

void Project(const XRenderDESC& desc, tpoint (&corners)[4]) {
  if (!desc.m_bProjection) return;
  for (tpoint& corner : corners) {
    corner.x = CXGeometry::PROJ_X(corner.x + desc.m_vProjectionOffset.x, desc.m_fProjectionZ);
    corner.y = CXGeometry::PROJ_Y(corner.y + desc.m_vProjectionOffset.y, desc.m_fProjectionZ);
  }
}

void DrawModule(FrameDrawing& draw, const VXSPRITEMODULE& module) {
  const XRenderDESC& desc = draw.desc;
  Area source{static_cast<float>(module.iSrcX1), static_cast<float>(module.iSrcY1),
              static_cast<float>(module.iSrcX2 - module.iSrcX1),
              static_cast<float>(module.iSrcY2 - module.iSrcY1)};
  const ModulePart part = ApplyPart(draw, source);
  if (!part.drawn) return;
  source.x += desc.m_vTexelAdjust[0];
  source.y += desc.m_vTexelAdjust[1];
  source.w += desc.m_vTexelAdjust[2];
  source.h += desc.m_vTexelAdjust[3];

  if (desc.m_iEffectFilter == kNoEffects && IsEffect(module.iCode)) return;
  if (!ChooseMode(draw, module.iCode, part)) return;

  Area quad = Place(draw, module, source, part.scale);
  const Angles angles = ChooseAngles(draw, module);
  Carry(draw, angles, quad);
  const PVRTVec2 shift{static_cast<float>(draw.frame.iShiftX) * draw.sx,
                       static_cast<float>(draw.frame.iShiftY) * draw.sy};
  quad.x += draw.mirrored ? -shift.x : shift.x;
  quad.y += shift.y;

  tpoint corners[4];
  SetCorners(quad, source, draw.mirrored != (module.iFlipX != 0), module.iFlipY != 0,
             Slant(draw, module, source.h), corners);
  TurnCorners(draw, angles, quad, shift, corners);
  Project(desc, corners);
  draw.work.m_pBitmap = part.bitmap;
  CXRender2D::DrawTexture(corners, &draw.work);
}

// The frame that the descriptor names. A number outside the sheet is told to the log.
const VXSPRITEFRAME* ChooseFrame(const VXSPRITE& sheet, const XRenderDESC& desc) {
  if (!sheet.pVxAni) return nullptr;
  if (desc.iCurMotion < 0 || desc.iCurMotion >= sheet.nSprCount) {
    platform::log("%s, %d, Current(%d) \n", desc.m_cDebugName, sheet.nSprCount,
                  desc.iCurMotion + 1);
    return nullptr;
  }
  const int frames = sheet.pVxAni[desc.iCurMotion].nFrameCount;
  if (frames > 0 && desc.iAniCurFrame >= frames)
    platform::log("nFrameCount = %d (%d) %d \n", frames, desc.iCurMotion + 1,
                  desc.iAniCurFrame + 1);
  return sheet.GetFrame(desc.iCurMotion, desc.iAniCurFrame);
}

int LimitedInt(float value) { return static_cast<int>(std::clamp(value, -1e9f, 1e9f)); }

}  // namespace

void CXRender2D::DrawSpriteSDF(const VXSPRITE* sheet, const PVRTVec3& pos, const PVRTVec3& rot,
                               const PVRTVec3& scale, const XRenderDESC* desc) {
  if (sheet == nullptr || desc == nullptr) return;
  _MyBitmap* bitmap = desc->m_pBitmap != nullptr ? desc->m_pBitmap : sheet->pBitmap;
  if (bitmap == nullptr) return;
  const VXSPRITEFRAME* frame = ChooseFrame(*sheet, *desc);
  if (frame == nullptr) return;

  const float scaleAdd = static_cast<float>(frame->iScaleAdd) / 100.0f;
  const float turned = desc->m_bModuleRotateZ ? 0 : rot.z;
  FrameDrawing draw{*frame,
                    pos,
                    rot,
                    *desc,
                    *desc,
                    bitmap,
                    static_cast<float>(sheet->iScale) / 100.0f,
                    scale.x + scaleAdd,
                    scale.y + scaleAdd,
                    (desc->m_iFlip + frame->iFlip) % 2 != 0,
                    static_cast<float>(frame->iRotate) + turned,
                    desc->m_iModuleMode};
  const int modules = std::min(frame->iModuleEnd - frame->iModuleFirst, frame->nModuleCount);
  for (int i = 0; i < modules; ++i) DrawModule(draw, frame->pVxModule[i]);
}

void CXRender2D::DrawSprite(int sheetIndex, float x, float y, float sx, float sy, int motion,
                            int tick, const XRenderDESC* desc) {
  const CXSprite* bank = CXSprite::GetCurrent();
  const VXSPRITE* sheet = bank != nullptr ? bank->GetAppendSDF(sheetIndex) : nullptr;
  if (sheet == nullptr || sheet->GetFrame(motion, 0) == nullptr) return;

  XRenderDESC work = desc != nullptr ? *desc : XRenderDESC::Zero();
  work.iCurMotion = motion;
  if (desc == nullptr) {
    const VXSPRITEANI& animation = sheet->pVxAni[motion];
    const float delay = animation.fDelay != 0 ? animation.fDelay : 1;
    work.iAniCurFrame = LimitedInt(static_cast<float>(tick) / delay) % animation.nFrameCount;
  }
  DrawSpriteSDF(sheet, {x, y, 0}, {0, 0, 0}, {sx, sy, 1}, &work);
}

void CXDraw2D::DrawSpriteAnimation(VXSPRITE* sheet, const PVRTVec3& pos, const PVRTVec3& rot,
                                   const PVRTVec3& scale, XRenderDESC* desc, int tick,
                                   float factor) {
  if (sheet == nullptr || desc == nullptr) return;
  desc->iAniCurFrame = sheet->iCurFrame;
  const int motion = desc->iCurMotion;
  if (sheet->pVxAni && motion >= 0 && motion < sheet->nSprCount) {
    const VXSPRITEANI& animation = sheet->pVxAni[motion];
    // Animations of one sheet share the counter and differ in length: there may be no such frame.
    const VXSPRITEFRAME* frame = sheet->GetFrame(motion, sheet->iCurFrame);
    float delay = animation.fDelay;
    if (frame != nullptr && frame->iDelay != 0) delay = static_cast<float>(frame->iDelay) / 100;
    if (factor != 0) delay *= factor;
    if (tick % LimitedInt(std::max(delay, 1.0f)) == 0 && animation.nFrameCount > 0)
      sheet->iCurFrame = (sheet->iCurFrame + 1) % animation.nFrameCount;
  }
  CXRender2D::DrawSpriteSDF(sheet, pos, rot, scale, desc);
}
