#pragma once

#include <deque>
#include <string>
#include <string_view>
#include <vector>

#include "app/singleton.h"
#include "platform/vectors.h"

// A part that a unit shows and can lose.
struct XStateParts {
  int iID = 0;  // below 0: none
  float sx = 0, sy = 0;
  float fHP = 0;  // percent of HP at which it comes into play
};

struct XAniFrameDelay {
  int iID = 0;       // animation of the sheet, from 1
  float fDelay = 0;  // hundredths of a tick per frame; 0: the sheet's own
};

struct XStateAttack {
  int iMotion = 0;
  float fAP = 0;
  float fMinHP = 0, fMaxHP = 0;      // percent of HP in which it may be chosen
  float fMinDist = 0, fMaxDist = 0;  // and distance
  int iDelayMinInit = 0, iDelayMaxInit = 0;
  int iDelayMinAfter = 0, iDelayMaxAfter = 0;
  float fRate = 0;  // percent
  int iReAttack = 0;
  float fFinishAttack = 0;
  int iFinishAttack = 0;
  int iFinishStart = 0;
  int iInvincibleID = 0;
  int iLV = 0;  // unit level from which it is used
};

// Tuning of one unit kind. Units hold these records for their whole life.
struct XStatePlayer {
  // For an index outside the record: an attack without power, a part that is none, no delay.
  const XStateAttack* GetAttack(int index) const;
  const XAniFrameDelay* GetFrameDelay(int index) const;
  const XStateParts* GetParts(int index) const;

  int iID = 0;
  int iTableKind = 0;  // StateTable in which it stands

  // Body
  float fScale = 0;
  PVRTVec3 vCollide{0, 0, 0};
  float fWeight = 0;
  float fHeight = 0;
  float fScaleRand = 0;              // spread of the scale in percent
  float fFxHead = 0, fLiveHead = 0;  // chance in percent to take the second as parts setting
  float fFxBody = 0, fLiveBody = 0;

  // Decisions
  int iMoveID = 0;
  float fView = 0;
  float fMovePos = 0;
  float fJumpSpeed = 0, fJumpMax01 = 0, fJumpMax02 = 0, fJump = 0;
  float fJumpAttack = 0;  // percent
  int iJumpAttackID = 0;  // motion + 1; 0: none
  float fJumpAttackDefense = 0;
  int iJumpAttackDefenseID = 0;
  float fDelayAttackCount = 0;
  int iDelayAttackCountID = 0;
  float fGetUp = 0, fAvoidAttack = 0;
  int iUpAttackID = 0;
  float fHitGetBack = 0, fHitMaxRate = 0;
  float fGuard = 0;  // percent
  int iGuardTick = 0;
  float fGuardAttack = 0;
  int iGuardAttackID = 0, iGuardAttackID2 = 0;
  float fGuardAttackHP = 0, fGuardAttackCount = 0;
  int iLV = 0;  // jump attacks and guards from unit level iLV - 1

  // Chance to go forward, back or stop while HP lie in a window
  float fForwardMinHP = 0, fForwardMaxHP = 0, fForwardRate = 0;
  int iForwardTick = 0;
  float fBackMinHP = 0, fBackMaxHP = 0, fBackRate = 0;
  int iBackTick = 0;
  float fStopMinHP = 0, fStopMaxHP = 0, fStopRate = 0;
  int iStopTick = 0;
  float fPatternMinHP = 0, fPatternMaxHP = 0;
  int iPatternID = 0;

  // Fighting values and how they grow with the level
  float fLV = 0, fHP = 0, fDF = 0, fAG = 0, fUT = 0;
  float fHPParam = 0, fDFParam = 0, fAPParam = 0, fATParam = 0;
  float fSpeed = 0;
  float fRun = 0, fRunDist = 0;
  float fCritical = 0;
  float fAttackMin = 0, fAttackMax = 0;  // spread of the damage, 1 = all of it

  int iPartsMax = 0;
  std::vector<XStateParts> pParts;
  int iAniFrameDelayMax = 0;
  std::vector<XAniFrameDelay> pAniFrameDelay;
  int iAttackMax = 0;
  std::vector<XStateAttack> pAttack;
};

enum StateTable { kStatePlayer = 0, kStateEnemy = 1, kStateMechanic = 2, kStateTables = 4 };

// The stat records of all unit kinds, read once at start-up from three text tables. The server may
// add records behind them; records never move or go while the game runs.
class CXStateLoader : public CXSingleton<CXStateLoader> {
 public:
  CXStateLoader();

  void OnCreate();
  void LoadFiles();
  void Load(const std::string& name, int table);
  // Appends the records of a text.
  void LoadData(std::string_view text, int table);
  // The first record with the id; null when there is none.
  XStatePlayer* GetXState(int table, int id);
  void Release();
  // Called before a downloaded table is added, which goes behind the packaged one.
  void Release(int /*table*/) {}

  int GetCount(int table) const;

 private:
  std::deque<XStatePlayer> m_XStatePlayer[kStateTables];
};
