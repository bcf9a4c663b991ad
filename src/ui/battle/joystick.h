#pragma once

#include <memory>

#include "app/mouse.h"
#include "platform/vectors.h"

class CXObj;
class CXPlayer;
class CXRenderCamera;
struct XJoyControl;

struct XCommandCombo {
  void Reset() { *this = {}; }
  int m_iCommand = 0;
  int m_iTick = 0;
};

struct XButtonCommandCombo {
  void Reset() { *this = {}; }
  int m_iCommand = 0;
  int m_iTick = 0;
  int m_iCount = 0;
  int m_iState = 0;
  float m_fValue = 0;
};

// Skills of a unit that its buttons offer.
struct XJoySkills {
  bool bSkill[2] = {false, false};
};

// The stick and the buttons with which the player steers one unit. A unit is selected by a tap on
// the field; a unit that became selected otherwise waits for the player's first touch, or a while.
class CXGameUIJoyStick {
 public:
  CXGameUIJoyStick();
  virtual ~CXGameUIJoyStick();
  CXGameUIJoyStick(const CXGameUIJoyStick&) = delete;
  CXGameUIJoyStick& operator=(const CXGameUIJoyStick&) = delete;

  void OnMoveJoyStick();
  void OnDrawJoyStick();  // joystick_draw.cpp
  void SetEnablePlayerTouched();
  void ResetButtons();
  void LetGo();          // of the stick and the attack buttons, as no finger held them
  void FollowFingers();  // while nothing else listens to them: they may be lifted
  // Does the stick point there? 0 left, 1 right, 2 up, 3 down, 4 to 7 the diagonals.
  int IsControllerDirect(int direction, float angle) const;
  int IsControllerPress() const;
  // Does a press there belong to the stick or an attack button? Only while a unit is steered.
  bool IsOnControls(const PVRTVec2& pos) const;
  int IsControlPlayer(const CXPlayer* unit) const;
  int IsExistEnemyBack(CXPlayer* unit) const;
  // Forgets a candidate that is about to be deleted.
  void OnObjectReleased(const CXObj* object);

  // The pilot inside a living mechanic, or null.
  static CXPlayer* GetPilot(const CXPlayer* unit);
  static XJoySkills GetSkills(const CXPlayer* unit);

  std::unique_ptr<CXButton[]> m_pXButtonControl;  // 0 stick, 1 attack, 2 and 3 skills
  std::unique_ptr<CXButton[]> m_pXButtonMenu;     // 0 field tap, 1 follow, 2 eject, 3 release
  float m_fStickAngle = 0;                        // degrees, 0 to 360
  int m_bPanelIn = 0;
  int m_iTeamMode = 0;  // the others follow the steered unit
  int m_bEjectRequest = 0;
  int m_iShownTick = 0;
  int m_iTouchBlockTick = 0;  // no unit can be selected while it runs
  int m_iPendingTick = 0;
  int m_iTakeOverDelay = 60;
  CXPlayer* m_pCandidate = nullptr;  // the unit under a tap that is still held
  std::unique_ptr<XCommandCombo[]> m_pXCommandCombo;
  XTouchControl m_XTouchTap;
  PVRTVec3 m_vSlideLeft{0, 0, 0};   // of the stick and the unit panel
  PVRTVec3 m_vSlideRight{0, 0, 0};  // of the attack and skill buttons

 private:
  void Slide(float direction);  // 1 in, -1 out
  bool MoveStick();             // true: touched
  bool FollowFinger();          // true: the stick was moved
  void TurnStick();
  bool MoveAttackButtons(const CXPlayer* unit);
  bool MoveMenuButtons(CXPlayer* unit);  // false: the unit was released
  bool IsMenuClicked(int button, const XJoyControl& control);
  void AgeButtons();
  void TakeOver(CXRenderCamera& camera);
  void DrawStick(int mode);
  void DrawAttackButtons(CXPlayer* unit, int mode);
  void DrawUnitPanel(const CXPlayer* unit, int mode);
  void DrawMenuButtons(const CXPlayer* unit, int mode);
  void DrawReleaseHint();
};

// The button pad of vehicles and structures.
class CXGameUIJoyPad {
 public:
  CXGameUIJoyPad();
  virtual ~CXGameUIJoyPad();
  CXGameUIJoyPad(const CXGameUIJoyPad&) = delete;
  CXGameUIJoyPad& operator=(const CXGameUIJoyPad&) = delete;

  void OnResetButtons();
  // Phase 0 held, 1 let go, 2 pressed in this frame. Group 0 answers directions only while the
  // pad's mode has them; group 1 asks the button itself.
  int IsButtonEnviron(int group, int button, int phase) const;

  static constexpr int kButtons = 17;
  std::unique_ptr<CXButton[]> m_pXButton;
  XButtonCommandCombo m_XComboA, m_XComboB;
  int m_iPadMode = 0;
  XButtonCommandCombo m_XButtonCombo[5];
};
