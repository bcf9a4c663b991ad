#pragma once

#include <memory>
#include <string_view>
#include <vector>

#include "platform/vectors.h"
#include "render/render_desc.h"

class CXBox;
class CXFx;
class CXItem;
class CXObjManager;
class CXPlayer;
class CXRenderCamera;
class CXShoot;
struct VXSPRITE;
struct VXSPRITEANI;
struct VXSPRITEFRAME;

// The type lists of the object manager; m_iGroup names the one that an object lives in.
enum ObjGroup {
  kGroupBackGnd = 0,
  kGroupBackBox = 1,  // structures of the back layer
  kGroupMap = 2,      // map markers and the camera objects
  kGroupProp = 3,     // also 5 and 13
  kGroupTile = 4,
  kGroupBox = 6,
  kGroupItem = 7,
  kGroupEnemy = 8,
  kGroupPlayer = 9,
  kGroupEnemyShoot = 10,
  kGroupPlayerShoot = 11,
  kGroupFx = 12,
  kGroupButton = 14,  // field buttons and the topmost effects
  kGroupCount = 15,
};

// What objects say to each other. A hit is worked out at once, on the live state of its sender.
enum ObjMessage {
  kMessageHit = 1,      // by an attack or a shot
  kMessageField = 2,    // by a field effect
  kMessageRelease = 3,  // the end of the receiver; the sender may be null
};

enum ObjState { kObjLive = 0, kObjReleased = 3 };

inline constexpr float kFloorLine = 1728;  // y of the ground

// Root of every thing on the battlefield. Made by CXCreateObj, owned by an object manager, ended
// only by message 3: the object then finishes its own frame and is deleted after the drawing.
class CXObj {
 public:
  CXObj();
  virtual ~CXObj();
  CXObj(const CXObj&) = delete;
  CXObj& operator=(const CXObj&) = delete;

  virtual void OnTransform();
  virtual void OnRender2D();   // m_vTransform is in screen terms here, and only here
  virtual void OnAnimation();  // right after OnRender2D, back in world terms
  virtual void OnSendMessage(int message, CXObj* sender);
  virtual void OnCheck() {}
  virtual void OnCheckRelease() {}  // an object that this one was linked to has been released
  virtual void IncCurTick();
  virtual void SetMotion(int motion);
  virtual void AddMoveDelta();
  virtual void ResetMoveDelta();

  // What this object is beside a CXObj; null when it is none. Cheaper and safer than a cast.
  virtual CXPlayer* AsPlayer() { return nullptr; }
  virtual CXBox* AsBox() { return nullptr; }
  virtual CXShoot* AsShoot() { return nullptr; }
  virtual CXFx* AsFx() { return nullptr; }

  bool IsDeactive() const { return m_iState == kObjReleased; }
  VXSPRITE* Create2D(int id);  // by place in the view's sprite bank
  VXSPRITE* Create2D(VXSPRITE* sheet);
  void SetXSprite(VXSPRITE* sheet, _MyBitmap* bitmap);
  void CreateModule(int count);
  // Names decide how shots and effects act: their number is looked up here, once.
  void SetName(std::string_view name);
  int GetNameID() const { return m_XRenderDESC.m_iNameID; }
  static bool GetCompareName(std::string_view a, std::string_view b) { return a == b; }
  // The rectangle by which the object is hit and touched.
  void SetTypeCollide(float& x, float& y, float& width, float& height) const;
  // Moves the object a hair in depth, so that objects at one depth keep their drawing order.
  void SetObjSortCountDepthZ(int index);
  // A negative frame plays at once, else on that tick of that frame; kind 1: limited sounds.
  void SetPlayWave(int sound, int frame = -1, int tick = 0, int kind = 0);
  int GetDeltaX() const { return m_vDelta.x < 0 ? -1 : m_vDelta.x > 0 ? 1 : 0; }
  float GetRotateY() const { return m_XRenderDESC.m_iFlip ? -1.0f : 1.0f; }
  // The first tick of a frame of its motion
  bool IsAtFrame(int frame) const {
    return m_XRenderDESC.iAniCurFrame == frame && m_iFrameTick == 0;
  }
  // The motion's frames have run out: whoever plays it says what follows.
  bool IsMotionEnd() const { return m_XRenderDESC.iAniCurFrame >= m_iFrameCount; }
  void DrawSprite();

  // The sheet's animation and frame that show now; null when the sheet has none there.
  const VXSPRITEANI* GetCurAnimation() const;
  // Ticks for each frame of the motion, as the sheet has it.
  float GetSheetDelay() const;
  const VXSPRITEFRAME* GetCurFrame() const;
  // What the view follows; null on a map without a start.
  CXPlayer* GetFollowed() const;

  int m_iType = 0;
  int m_iGroup = 0;
  int m_iState = kObjLive;

  // Plain rectangle of the sheet's texture, drawn while m_bSpriteSheet is 0
  float m_fBmpWidth = 0, m_fBmpHeight = 0;
  float m_fBmpSrcX = 0, m_fBmpSrcY = 0, m_fBmpSrcWidth = 0, m_fBmpSrcHeight = 0;
  int m_bSpriteSheet = 1;

  // Animation
  int m_iFrameCount = 0;
  float m_fFrameDelay = 1.0f;  // ticks per frame; 0: a frame per call
  int m_iFrameTick = 0;        // ticks spent on the frame: 0 on its first
  int m_iFrameStep = 1;
  int m_bAnimation = 1;  // frames advance while both switches are on
  int m_bAnimationEnable = 1;
  float m_fAnimationSpeed = 0;  // percent; 0: the sheet's own
  float m_fAnimationSpeedSaved = 0;
  int m_bTimingHundredths = 0;  // the sheet's delays count hundredths

  // Ticks; 0 in the first update
  int m_iCurTick = 0;
  int m_iMotionTick = 0;
  int m_iPrevMotionTick = 0;
  int m_bStampTick = 1;  // m_iStampTick may still be stamped
  int m_iStampTick = 0;  // when a death, landing or fade began

  int m_bClipping = 1;  // 0: never clipped
  int m_bClippingY = 1;
  // Where the size lies: 0 above the position, 1 m_vCollideSub as size, 2 half the height, 3 the
  // position is the top left corner, 4 lying down
  int m_iTypeCollide = 0;
  int m_bProjection = 1;
  int m_bSortDepthZ = 1;
  int m_iTypeTutorial = 0;  // 0 the battlefield, 1 the world of tutorials and scripted scenes
  int m_bHideBottom = 0;    // shots and effects on a crowded field
  int m_bSkipModulesBottom = 1;

  PVRTVec3 m_vTransform{0, 0, 0};  // x along the field, y downward, z depth (larger is farther)
  PVRTVec3 m_vRotate{0, 0, 0};     // degrees
  PVRTVec3 m_vScale{0, 0, 0};      // added to the frame's own scale
  PVRTVec3 m_vDelta{0, 0, 0};      // movement of this frame
  PVRTVec3 m_vCollide{0, 0, 0};
  PVRTVec3 m_vCollideSub{0, 0, 0};
  PVRTVec3 m_vParallax{1, 1, 1};
  PVRTVec3 m_vLinkOffset{0, 0, 0};  // from the object that this one follows
  PVRTVec3 m_vAxis{0, 0, -1};
  PVRTVec3 m_vDrawOffset{0, 0, 0};

  VXSPRITE* m_pXSprite = nullptr;  // of the sprite bank or a battle list
  _MyBitmap* m_pBitmap = nullptr;  // instead of the sheet's texture: colours, costumes
  std::vector<XPartsModule> m_pXPartsModule;
  XRenderDESC m_XRenderDESC;  // never holds a parts list of its own

  CXRenderCamera* m_pXCamera = nullptr;
  CXObjManager* m_pXObjManager = nullptr;
};
