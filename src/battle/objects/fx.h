#pragma once

#include <string>
#include <string_view>

#include "battle/units/player.h"

// Every visual effect of the field: sparks, debris, shadows, shields, markers, countdowns, texts.
// Its type id and, for the general effect, its name decide what it does; the creator dresses it
// right after it is made. An effect neither attacks nor is hit, but it may have a master
// (ID_TARGET_LINK), whose state it shows.
class CXFx : public CXPlayer {
 public:
  CXFx();
  CXFx* AsFx() override { return this; }

  void OnTransform() override;
  void OnRender2D() override;
  void OnAnimation() override;
  void OnSendMessage(int message, CXObj* sender) override;
  void OnCheck() override;
  void OnCheckRelease() override;
  void ResetMoveDelta() override {}  // m_vDelta lasts from frame to frame
  void Initialize() override;
  void OnMove() override;
  void OnCollide() override;
  void Release() override;
  void OnCollideLanding(CXObj* surface) override;
  void OnCollideWall(CXObj* wall) override;

  // Dressing
  void SetDeleteAlpha(int kind);  // how it fades: 3 by alpha, 5 to 19 by steps from that level
  void SetInitialAlpha(int level);
  void SetAlpha(const XRenderDESC& desc) { m_XRenderDESC = desc; }
  void SetAlphaFX(const XRenderDESC& desc);
  void SetFont(std::string_view text) { m_strFont = text; }
  void SetFontTitle(std::string_view text) { m_strFontTitle = text; }
  void SetTargetDelta(const PVRTVec3& delta, int tick, int slowTick);

  CXObj* m_pMessageSender = nullptr;  // who released it; only during the release
  int m_iDeleteTick = 0;              // an armed end waits for this tick
  int m_bHoldLastFrame = 0;
  int m_bDeleteAnimationEnd = 1;
  int m_bDeactive = 0;  // the end is armed
  int m_bInitialAlpha = 0;
  int m_iInitialAlpha = 0;
  int m_iDeleteAlpha = 0;
  int m_bDeleteAlpha = 0;
  float m_fDeleteAlphaStart = 0;

  int m_iBlurIndex = 0;  // place of a motion-blur copy in its trail
  float m_fBlurSpeed = 0;
  float m_fShadowHeight = 0;
  PVRTVec3 m_vRotateSpeed{0, 0, 0};
  PVRTVec3 m_vRotateSpeedSaved{0, 0, 0};
  PVRTVec3 m_vLinkAxis{1, 1, 1};  // follows its master on these axes
  PVRTVec3 m_vLinkFlip{1, 1, 1};  // x: faces like its master
  int m_bLinkNoTurn = 0;
  int m_bLinkLife = 0;  // lives as long as its master
  PVRTVec3 m_vTargetDelta{0, 0, 0};
  int m_iTargetDeltaTick = 0;
  int m_iTargetSlowTick = 0;

  std::string m_strFont;
  std::string m_strFontTitle;
  float m_fFontSize = 50;
  float m_fFontSizeBase = 50;
  int m_iFontType = 0;  // 0 still, 1 pops, 2 rises
  int m_iFontID = 0;
  PVRTVec3 m_vFontColor{1, 1, 1};
  PVRTVec2 m_vGaugeScale{0, 0};
  XRenderDESC m_XRenderDESCFX;  // its render mode, alpha and colour hold while m_bAlphaFX is set
  int m_bAlphaFX = 0;

  int m_iJumpCount = 0;
  int m_iJumpCountMax = 2;
  int m_bJumpCountLeft = 1;
  int m_bJumpCountEnable = 0;  // bounces when it lands
  PVRTVec3 m_vSlide{0, 0, 0};
  PVRTVec3 m_vJumpCountScale{1, 1, 1};

  int m_bReleaseUnits = 0;  // ends on a crowded field
  int m_bReleaseUnitsHigh = 0;
  int m_bFlyOff = 0;
  int m_iPartsSprite = 0;
  int m_iShake = 0;
  float m_fShootRange = 0;
  // The explosion of a base: what a continued battle builds again
  int m_iBaseID = 0;     // its type id
  int m_iBaseSlot = 0;   // 1 to 3: the player's team
  int m_iBaseWord = 0;   // its upgrade level
  int m_iDelayTick = 0;  // appears at this tick
  PVRTVec3 m_vDelayDelta{0, 0, 0};

 private:
  // fx.cpp
  void OnDeactive();
  void EndWithOwner();
  void OnPop();
  void OnCheckFxArea();
  bool OnInitialAlpha();

  // fx_move.cpp
  void OnSlide();
  void OnKnockBack();
  void OnFollow(CXPlayer& owner);
  void OnFollowShadow(CXPlayer& owner);
  void OnFollowShield(CXPlayer& owner);
  void SetShadowSize(const CXPlayer& base);
  void SetShadowPosFromTools(const PVRTVec2& offset);
  void SetShieldPosFromTools(const PVRTVec2& offset, CXPlayer* source);
  float GetLinkDirection() const;
  void SetJumpCount() override;
  CXFx* LeaveDebris(int motion);
  void LandPiece(const CXObj* surface, int ground);
  void LandHead();
  void LieStill();

  // fx_kinds.cpp
  void OnMoveTarget();
  void OnAnimationStun();
  void OnCheckEnd();

  // fx_text.cpp
  bool OnRenderCount();
  bool OnRenderFont();
  void OnMoveFont();
};

// Piece `index` of `count` flies up and apart, falls, bounces and lies still.
struct XToss {
  float fFan = 0.25f;
  float fCarried = 0;  // speed of what it comes from
  int iArc = 20, iArcSpread = 10;
  int iSpeed = 10, iSpeedSpread = 10;
  float fForce = 1;
  int iBounces = 2;
};
void Toss(CXFx& piece, int index, int count, const XToss& toss);

// A new general effect in the place, size and facing of another object; null when none can be
// made.
CXFx* CreateLike(const CXPlayer& from);
CXFx* CreateLike(const CXPlayer& from, VXSPRITE* sheet, int motion);
CXFx* CreateLike(const CXPlayer& from, int sheet, int motion);
