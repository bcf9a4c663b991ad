#pragma once

#include "render/render_desc.h"

// How the unit shows.
struct XUnitDraw {
  int m_bAppear = 1;  // fades in after its creation
  int m_iAppearMode = 0;
  int m_iCreateTick = 0;
  PVRTVec4 m_vColoredAlpha{0, 0, 0, 0};  // tint drawn over it
  int m_iColoredAlphaMode = 0;           // and its render mode; 0: none
  int m_iDuplicateMotion02 = 0;          // render mode of the second extra drawing
  int m_iFxBackground = 0;               // strength of the glow behind it
  int m_iBlink = 0;
  int m_iFxVariant = 0;
  float m_fEnemyParts = 0;
  float m_fPartsOnlyState = 0;
  int m_iPartsIndex = 0;
  int m_iBmpPartsID = 0;
  PVRTVec3 m_vScaleBase{0, 0, 0};
  float m_fAIScale = 0;  // enlargement of a spawned enemy
  float m_fTeamBar = 0;
  XRenderDESC m_XRenderDESCPrev;  // at the start of the frame
};
