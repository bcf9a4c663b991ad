#pragma once

#include "battle/units/unit_records.h"

// How the unit takes hits.
struct XUnitHits {
  XMotionDamage m_XMotionDamage;
  XTargetDamageCheck m_XTargetDamageCheck;
  int m_bEffectImmune[3] = {};  // by kind of reaction
  int m_bHitResist = 0;         // ordinary hits play no motion
  int m_bFirstHit = 0;          // has taken the one that never throws
  int m_bWaveMode = 0;
  int m_iDeadReward = 1;     // drops rolled at its death
  int m_iDeathEffect = 0;    // 1 after-image, 2 and an explosion
  int m_iLastHitMotion = 0;  // the attack that caused the running reaction
  int m_iCarriedHits = 0;    // hits taken while another unit carries it
  int m_bNoGrab = 0;         // nothing sets it
  int m_bNoCombo = 0;        // nothing sets it

  int m_iInvincible = 0;
  int m_iInvincibleTick = 0;
  int m_iInvincibleTime = 0;
  int m_iInvincibleTimeSaved = 0;
  int m_iInvincibleRepeat = 0;
  int m_bCountIceHits = 0;  // hits on the invincible unit are counted
  int m_iIceHits = 0;

  // Guard and ice share two words
  int m_bIced = 0;
  int m_iIcedState = 0;
  int m_bIceThaw = 0;
  int m_iGuardBreakTick = 0;

  // Counters started by hits; 0: off
  int m_iHitFlash = 0;
  int m_bHitFlashLong = 0;
  int m_iHitRecent = 0;
  int m_iHitRepeatLock = 0;
  int m_iHitSkipTick = 0;
  int m_iFireFirst = 0;  // ticks of the first and the last shot of a fire without a pause
  int m_iFireLast = 0;
  int m_iHitMotionTick = 0;
  int m_bFieldHit = 0;
  int m_bFieldDamaged = 0;
};
