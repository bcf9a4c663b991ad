#pragma once

// Suits, the buster, enlarged and shrunk bodies, zombies and revival.
struct XUnitSuits {
  float m_fSuitsLife = 0;
  int m_iSuitsSkillCount = 0;
  int m_bInvincibleSuitsEquip = 0;
  int m_iSuitsInvincible = 0;
  int m_iInvincibleSuitsTime = 0;
  int m_iSuitsAlphaState = 0;  // the shadow suit is worn
  int m_iSuitsShadow = 0;      // and switched on
  int m_iShadowSuitsTime = 0;
  int m_iBusterState = 0;  // 2 and 3 stop all movement
  int m_iBusterTime = 0;   // of the stimpack; 0: off
  float m_fAttackSpeedRate = 0;
  float m_fCoolTimeReduce01 = 0;  // of the first skill
  float m_fCoolTimeReduce02 = 0;  // of the others

  int m_iHulkState = 0;        // 0 none, 1 growing, 2 enlarged, 3 shrinking
  int m_iSuitsHulkModeID = 0;  // ticks that it stays enlarged
  int m_iHulkTick = 0;
  float m_fScaleMax = 1.5f;
  int m_iSmallerState = 0;  // 0 none, 1 shrinking, 2 shrunk, 3 growing back
  int m_iSmallerTick = 0;
  float m_fSmallerScale = 0;

  int m_bSuitsZombieMode = 0;  // 1: rises once more, 2: has risen
  float m_fSuitsZombieModeHP = 0;
  int m_iZombieGrade = 0;   // pending revivals
  int m_iZombieGroup = 0;   // the side it rises on; 0: its own
  int m_bZombieState = 0;   // has risen on the other side
  int m_bZombieMark = 0;    // infected
  int m_iRebirthState = 0;  // 5: one rebirth is ready, 6: used; stays 0
  int m_iDarkenTick = 0;    // a dead unit that will rise; 0: a normal death
  int m_iRebirthTime = 0;
  int m_iDeathCount = 0;
};
