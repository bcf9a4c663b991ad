#pragma once

// What a new motion starts from: OnResetParam sets the whole record back at once.
struct XUnitMotionWords {
  int m_bMoveEnable = 1;  // may move and turn

  int m_bDoubleJump = 0;
  int m_bDoubleJumpDone = 0;
  int m_bDropDown = 0;  // falls through one-way platforms
  float m_fJumpDirectBase = 1;
  float m_fJumpAccelUp = 3.5f;
  float m_fJumpAccelDown = 2;
  int m_bGetUpAfterLanding = 0;
  int m_bLandingAlt = 0;
  int m_iWallHitCount = 0;
  int m_iBoxEffect = 0;  // kind of the structure whose effect it is under
  int m_iWaitCount = 0;

  int m_iComboMotion = 0;  // queued to follow the current one
  int m_iAttackChainFrame = 0;
  int m_iSkillComboInput = 0;
  int m_iAttackCollideCount = 0;  // frames with an attack rectangle so far
  int m_bAttackChance = 0;        // the hit throws its target into a reaction
  int m_bAttackMark = 0;          // always
  int m_bAttackContinuous = 0;
  int m_bAttackDashMove = 0;
  int m_bAttackExcept = 0;       // reaches targets that lie down
  int m_bAttackCollideBody = 0;  // strikes with the whole body
  int m_iAttackJumpDownCount = 0;
  int m_bJumpDownCount = 0;  // 1 after a reset, 0 at the start
  int m_iJumpDownCount = 0;
  int m_bJumpDownStop = 0;
  int m_bLandingReAttack = 0;

  int m_bHitFlying = 0;
  int m_iHitSourceMotion = 0;  // the attacker's motion
  float m_fSavedAP = 0;        // damage held back until a message 2 delivers it
  int m_bGrabEscapeTried = 0;
  int m_iTargetAnimation = 0;    // the motion that a holder makes it show
  int m_iDuplicateMotion01 = 0;  // render mode of the first extra drawing; 3: hit flash
};
