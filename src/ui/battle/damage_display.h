#pragma once

#include "platform/vectors.h"

class CXObj;
class CXPlayer;

// A gauge of the HUD: a boss's HP or an object's equipment. Bound to a unit it follows it every
// frame; unbound it shows its last value until it has faded.
class CXGameUIDamageDisplay {
 public:
  CXGameUIDamageDisplay() = default;
  virtual ~CXGameUIDamageDisplay() = default;
  CXGameUIDamageDisplay(const CXGameUIDamageDisplay&) = delete;
  CXGameUIDamageDisplay& operator=(const CXGameUIDamageDisplay&) = delete;

  void OnTransform();
  void OnRender2D();
  void SetHP(CXObj* object);
  void SetHP(float hp, float maxHp);
  // Unbinds a unit that is about to be deleted; the value stays and fades.
  void OnObjectReleased(const CXObj* object);
  int IsDeactive() const { return m_iState == 3; }
  int GetList() const { return m_iListIndex; }

  PVRTVec3 m_vPos{0, 0, 0};
  PVRTVec3 m_vScale{1, 1, 1};
  float m_fMaxValue = 1;
  float m_fValue = 1;
  CXPlayer* m_pOwner = nullptr;
  int m_iKind = 0;  // 0 player, 1 boss, 2 enemy, 3 object, 4 NPC
  int m_iListIndex = 0;
  int m_iFade = 0;  // render mode: 0 opaque, then 19 down to 5
  int m_iTick = 0;
  int m_bActive = 1;
  int m_iLifeTick = 90;  // the fade begins there; 0: never
  int m_iIcon = 0;
  int m_iState = 0;  // 3: waits to be deleted

 private:
  void Initialize() {}
  void OnDeactive();
  void OnDraw();
  void DrawObject();
  void DrawBoss();
};
