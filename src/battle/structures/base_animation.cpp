// Motions of the sides' bases: they walk with the movement, and the camera looks at a large attack.

#include <algorithm>

#include "battle/objects/camera.h"
#include "battle/objects/render_camera.h"
#include "battle/structures/base.h"
#include "battle/structures/box.h"

namespace {

bool IsCameraShip(const CXBox& base) {
  const CXRenderCamera* camera = base.m_pXCamera;
  return camera != nullptr && camera->m_pTarget == &base &&
         camera->m_pMainCamera[kCameraHero] == &base;
}

// The opening and the map camera take over from the ship's place.
void PlaceCameras(const CXBox& base) {
  for (int slot : {kCameraOpening, kCameraMap}) {
    if (CXPlayer* camera = base.m_pXCamera->m_pMainCamera[slot]) {
      camera->m_vTransform = base.m_vTransform;
    }
  }
}

void StartWalk(CXBox& base, int ahead, int back) {
  const float x = base.m_vDelta.x;
  if (x != 0) base.SetMotion(base.GetRotateY() * x > 0 ? ahead : back);
}

void GoOnWalking(CXBox& base, int stand) {
  if (base.IsMotionEnd()) base.m_XRenderDESC.iAniCurFrame = 0;
  if (base.m_vDelta.x == 0) base.SetMotion(stand);
}

// A whole, a damaged and a burning base have motions of their own.
void Walk(CXBox& base) {
  switch (base.m_XRenderDESC.iCurMotion) {
    case 1:
    case 16:
    case 17: return StartWalk(base, 2, 3);
    case 12:
    case 18:
    case 19: return StartWalk(base, 20, 21);
    case 13: return StartWalk(base, 22, 23);
    case 2:
    case 3: return GoOnWalking(base, 1);
    case 20:
    case 21: return GoOnWalking(base, 12);
    case 22:
    case 23: return GoOnWalking(base, 13);
    default: return;
  }
}

struct Pan {
  int iFrame;  // from which on the camera looks ahead
  float fDistance;
};

Pan GetPan(const CXBox& base, int attack) {
  constexpr Pan kNoPan{0, 0};
  if (attack == 0) {
    return base.m_iType == 528 && base.m_iShipModel == 538 ? Pan{10, 300} : kNoPan;
  }
  if (attack != 1) return kNoPan;
  switch (base.m_iType) {
    case 528:
      if (base.m_iShipModel == 538) return {12, 1100};
      return {base.m_iShipModel == 537 ? 13 : 14, 800};
    case 531: return {11, 800};
    case 532: return {6, 800};
    case 533: return {10, 350};
    default: return {base.m_iFrameCount, 800};
  }
}

void LookAhead(const CXBox& base) {
  const Pan pan = GetPan(base, GetBaseAttack(base.m_XRenderDESC.iCurMotion));
  if (pan.fDistance == 0 || base.m_XRenderDESC.iAniCurFrame < pan.iFrame || !IsCameraShip(base)) {
    return;
  }
  CXRenderCamera& camera = *base.m_pXCamera;
  auto* scout = dynamic_cast<CXCamera*>(camera.m_pMainCamera[kCameraOpening]);
  if (scout == nullptr) return;
  PlaceCameras(base);
  scout->m_vCamTarget = base.m_vTransform;
  scout->m_vCamTarget.x += pan.fDistance * base.GetRotateY();
  scout->m_iCamPhase = 1;
  camera.m_pMainCamera[kCameraHero] = scout;
  camera.SetTarget(scout);
}

void EndMotion(CXBox& base) {
  const int motion = base.m_XRenderDESC.iCurMotion;
  const int attack = GetBaseAttack(motion);
  const bool stands = motion == 1 || motion == 12 || motion == 13;
  base.m_XRenderDESC.iAniCurFrame = 0;
  if ((!stands || base.m_iCameraLock == 0) && IsCameraShip(base)) {
    PlaceCameras(base);
    base.m_pXCamera->SetTarget(base.m_pXCamera->m_pMainCamera[kCameraMap]);
  }
  if (attack >= 0 && motion != 10 && motion != 11) {
    for (XPartsModule& part : base.m_pXPartsModule) {
      if (part.m_vPos != PVRTVec2(0, 0)) part.m_iRenderMode = 9;
    }
  }
  if (base.m_iComboMotion == 0) return;
  base.SetMotion(base.m_iComboMotion);
  base.m_iComboMotion = 0;
}

}  // namespace

void AnimateBase(CXBox& base) {
  constexpr int kLockTicks = 50;
  if (base.m_iCameraLock != 0 && ++base.m_iCameraLock > kLockTicks) base.m_iCameraLock = 0;
  Walk(base);
  const int motion = base.m_XRenderDESC.iCurMotion;
  const bool ends = motion == 1 || (motion >= 6 && motion <= 19);
  if (ends) LookAhead(base);
  if (!base.IsMotionEnd()) return;
  if (ends) {
    EndMotion(base);
  } else {
    base.m_XRenderDESC.iAniCurFrame = std::max(base.m_iFrameCount - 1, 0);
  }
}
