#pragma once

#include "platform/vectors.h"

class CXObj;
class CXPlayer;

// Places in CXRenderCamera::m_pMainCamera.
enum MainCameraSlot { kCameraHero = 0, kCameraOpening = 1, kCameraMap = 2 };

// The camera of one world: follows an object along the field, eases the projection, shakes, zooms
// and stays inside the bounds of the game mode.
class CXRenderCamera {
 public:
  CXRenderCamera() = default;
  virtual ~CXRenderCamera() = default;

  void OnTransform();
  void OnMoveCamera();
  void OnCheck() {}
  void OnCheckWorld();

  void SetCamera(CXObj* obj);      // follows at once, without easing
  void SetTarget(CXPlayer* unit);  // eases to it
  void SetMainCamera(CXObj* obj, int slot);
  void SetCamZoom(const PVRTVec3& zoom, CXObj* obj);
  void SetCamZoomDelta(const PVRTVec3& rates);
  void ResetCamZoom();
  void ResetCamSaved();
  void SetCamShake(int ticks, const PVRTVec3& amplitude);
  void SetDeviceVibrate(float seconds);
  bool GetCameraGroup(int group) const;
  // Leaves its target and goes on from the same place with the map's own camera.
  void FollowMap();
  // Forgets objects that are about to be deleted; without its target it follows the map camera.
  void ClearReleased();
  void AddWorld() { m_vWorld += m_vWorldOffset; }
  void SubWorld() { m_vWorld -= m_vWorldOffset; }

  PVRTVec3 m_vWorld{0, 0, 0};  // world position of the screen's origin
  PVRTVec3 m_vWorldOffset{0, 0, 0};
  PVRTVec3 m_vVelocity{0, 0, 0};
  PVRTVec3 m_vScreenPos{0, 0, 0};  // where the target is placed on the screen
  PVRTVec3 m_vLookAt{0, 0, 0};
  PVRTVec3 m_vFixPos{0, 0, 0};  // x: pans there instead of following; 0: none
  PVRTVec3 m_vZoom{0, 0, 0};
  PVRTVec3 m_vZoomEase{0, 0, 0};
  PVRTVec3 m_vTargetScreen{0, 0, 0};  // of the last drawing
  float m_fAreaLeft = 0;              // limits set by structures; 0: none
  float m_fAreaRight = 0;
  float m_fPanEase = 0;
  float m_fWorldMinX = 0;
  float m_fWorldMaxX = 0;
  int m_bCheckWorld = 1;
  PVRTVec3 m_vFollowAxis{1, 1, 1};  // 0 freezes an axis
  int m_iShakeTick = 0;
  int m_iShakeMax = 30;
  PVRTVec3 m_vShake{80, 80, 80};
  int m_bCamZoom = 0;
  int m_iTypeTutorial = 0;
  int m_bWorldMinHit = 0;  // pushed back from the left bound in this frame
  int m_bControlView = 0;  // the player steers the hero with the stick
  int m_bControlTeam = 0;
  int m_bWorldBound = 1;

  // Links, cleared when their object goes
  CXPlayer* m_pTarget = nullptr;  // followed; null on a map without a start
  CXPlayer* m_pMainCamera[3] = {};
  CXPlayer* m_pSaved = nullptr;  // the unit selected with the stick

 private:
  struct Aim;
  void PlaceTarget(Aim& aim) const;
  void AddZoom(Aim& aim);
  void Shake(Aim& aim);
  void MoveProjection(const Aim& aim) const;
  void MoveWorld(const Aim& aim);
  void KeepInBase();
  bool KeepInMode();  // true: the areas don't limit this mode
  void KeepInAreas(float margin);
};
