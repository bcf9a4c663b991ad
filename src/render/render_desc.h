#pragma once

#include "platform/vectors.h"

struct _MyBitmap;

// One entry of a parts list: it replaces, recolours or rescales the module of a sheet whose texture
// position it names.
struct XPartsModule {
  PVRTVec2 m_vPos{0, 0};           // texture position of the replaced module, in texels
  _MyBitmap* m_pBitmap = nullptr;  // texture of the part
  int m_iTag = 0;                  // carried along; no drawing step reads it
  PVRTVec2 m_vScale{0, 0};         // 0: none
  int m_iRenderMode = 0;           // not 0: drawn with it, m_vColor and m_fAlpha
  PVRTVec4 m_vColor{0, 0, 0, 0};
  float m_fAlpha = 255;
  // Source rectangle (x, y, w, h) that replaces the module's when it has a width.
  PVRTVec4 m_vTexelRect{0, 0, 0, 0};
  // Divides the module's position before it is compared; 0: the sheet's scale, below 0: 1.
  float m_fMatchScale = 0;
};

// Render modes: 0 as it is, 1 half seen, 3 as light on what lies below, 5 to 19 from unseen to
// solid. These take m_vColor: a tint, and a shade in the picture's shape, for which the colour is
// black. With any other the shade would square the picture's own colours.
inline constexpr int kRenderTinted = 21, kRenderShade = 2;

// Tells the renderer how to draw something. Plain data, copied whole; copies share the parts list,
// and only one of them may release it.
struct XRenderDESC {
  int iCurMotion = 0;    // animation of the sheet
  int iAniCurFrame = 0;  // frame of the animation
  int m_iFlip = 0;       // 1: mirrored
  int m_iRenderMode = 0;
  int m_iModuleMode = 0;  // not 0: render mode of every module
  float m_fAlpha = 255;   // of render mode 3
  int m_bProjection = 0;
  float m_fProjectionZ = 0;
  PVRTVec4 m_vColor{0, 0, 0, 0};
  XPartsModule* m_pPartsModule = nullptr;
  int m_iPartsModuleCount = 0;
  int m_iPartsRenderMode = 0;      // not 0: matching parts keep the sheet's texture
  int m_bPartsOnly = 0;            // 1: modules without a part stay away
  _MyBitmap* m_pBitmap = nullptr;  // instead of the sheet's texture
  float m_vTexelMargin[2] = {0, 0};
  float m_vTexelAdjust[4] = {0, 0, 0, 0};
  int m_bUsePivot = 0;
  int m_bModuleRotateZ = 0;
  PVRTVec2 m_vPivot{0, 0};
  PVRTVec2 m_vProjectionOffset{0, 0};
  int m_iModulePolicy = 0;      // how module codes combine with m_iModuleMode
  int m_iDrawStyle = 0;         // 1: the other rules of rotation
  char m_cDebugName[128] = {};  // name of the drawn thing; shots and effects act by it
  int m_iNameID = 0;            // number of that name, looked up when an object is named
  int m_iEffectFilter = 0;      // 20: no effect modules

  // A descriptor that is zero throughout, its alpha too.
  static XRenderDESC Zero();

  void Reset();  // everything but the flip; does not free a parts list
  void AppendModule(const PVRTVec2& pos, _MyBitmap* bitmap, XPartsModule* module = nullptr);
  void Release();  // frees the parts list
};
