#pragma once

#include <vector>

#include "battle/units/player.h"

// One weapon of a battle ship.
struct XBattleShipWeapon {
  PVRTVec2 vRange{0, 0};
  int iCount = 0;  // targets in range, counted every frame
};

struct XPartsModuleFx {
  void Reset() { iBlink = 0; }
  int iBlink = 0;
};

// Structures: blocks, platforms, crates, doors, traps, towers, bases, battle ships, mechanic
// armour. m_iBoxType, 0 to 53, decides what one does; box_kinds.h names the kinds.
class CXBox : public CXPlayer {
 public:
  CXBox();
  ~CXBox() override;
  CXBox* AsBox() override { return this; }

  // box.cpp: frame
  void OnTransform() override;
  void OnRender2D() override;
  void Initialize() override;
  void OnMove() override;
  void AddMoveDelta() override;
  void ResetMoveDelta() override;
  void SetMotion(int motion) override;
  void SetAttackBox101();
  float GetAP() const { return m_fLV * 0.5f; }
  float GetHP() const { return m_fLV * 5.0f; }

  // box_hits.cpp
  void OnSendMessage(int message, CXObj* sender) override;
  void OnGetMsgHit(int message, CXObj* attacker) override;
  void ResetTargetAP(float& ap, CXObj* attacker, XAttackDamage* record);
  void CreateScore(CXObj* killer, float x, float y, float w, float h);
  void ResetBoxParamObjects();

  // box_checks.cpp
  void OnCheck() override;
  void OnCollide() override;
  void OnCollideBox() override;
  void OnCollideLanding(CXObj* surface) override;
  void OnCollideWall(CXObj* wall) override;
  void OnCheckFX();  // base_checks.cpp
  bool OnCheckBackGnd();
  void SetJumpCount() override;

  // box_animation.cpp
  void OnAnimation() override;
  void OnMoveAnimation() override;
  void OnDrawPlayerHPBar() override;
  void CreateBoxObject();

  // box_kinds.cpp: tables by kind; the steps stand in the file of the kind's family
  void InitBoxState();
  void OnMoveBox();
  void Release() override;

  // box_attack.cpp
  void OnMoveAI() override;
  void OnMoveBase() override;
  void OnAttack() override;
  void SetTargetBase() override;

  // Bases; base.h has more. base.cpp, base_march.cpp
  void SetBaseIndex(int index);
  void SetBaseGroup();
  void SetAttackBoxBase(float base, float rate);
  bool ResetCreateBase(int appear);  // true: replaced, this box has been released
  void SetAvilitiesEnemyBase();
  void OnMoveBaseTarget(float speed);

  // spawners.cpp; null when nothing was made
  CXPlayer* SetBoxRegen();
  CXPlayer* SetShootRegen(CXObj* unit);
  CXPlayer* SetEnemyRegen(int id);

  // mechanic_armour.cpp
  int GetFightGroup() const override;
  void OnAttackCollide() override;
  void OnMoveAIMechanic();
  void OnAttackMechanic();
  void SetMechanicAttack01();
  void SetMechanicAttack02();
  void SetMechanicAttack03();

  // Kind and side
  int m_iBoxType = 0;
  int m_iBaseIndex = 0;    // bases: 0 to 5, even: the player's team; others: a variant or marker
  int m_iBaseGroup = 9;    // side of a base or mechanic, 9 player, 8 enemy
  int m_iKindRow = 0;      // weapon number of a crate
  int m_iRegenID = 0;      // parameters of the map: what a spawner makes; of a unit card: family
  int m_iMapValue = 0;     // and unit id
  int m_iBoxCoolTime = 0;  // duration of a unit card

  // Who strikes it and what it strikes
  int m_bUnitHit = 0;   // units strike it
  int m_iBoxParam = 0;  // only those of this group; 0: any
  int m_iHitGroup = 0;  // shots of this group damage it, the others pass; 0: shots stop at it
  int m_bAttackBox = 0;
  int m_bNoHitNumber = 0;
  int m_iHPRefill = 0;  // not 0: takes no damage

  // How units touch it
  int m_bSolid = 1;
  int m_iSolidGroup = 0;   // only units of this group; 0: any
  int m_iCollideType = 0;  // attribute of the map: 0 solid, 2 one-way platform ...
  int m_bBodyBlock = 0;
  int m_bDropOff = 1;   // who walks off its top falls
  int m_bEdgeJump = 1;  // or jumps
  int m_iStepCount = 0;
  int m_bStepped = 0;

  // Movement
  PVRTVec3 m_vFollow{1, 1, 1};  // follows its master on these axes
  PVRTVec3 m_vSpin{0, 0, 0};
  PVRTVec3 m_vSpinStart{0, 0, 0};
  PVRTVec3 m_vCollideStart{0, 0, 0};
  PVRTVec3 m_vMoveSpeed{0, 0, 0};
  int m_bStopOnLanding = 0;
  int m_bBounceObject = 0;
  int m_bBounce = 1;
  int m_iBounceCount = 0;
  int m_iBounceMax = 5;
  PVRTVec3 m_vBounceScale{1, 1, 1};
  PVRTVec3 m_vLandDelta{0, 0, 0};
  float m_fBoxSlideSpeed = 0;
  int m_iShakeTick = 0;
  int m_iBoxHitFlash = 0;  // render mode of the hit flash
  int m_iHitFlashTick = 0;

  // Work words of the kinds
  float m_fAimAngle = 0;
  int m_iKindTick = 0;
  int m_iKindStep = 0;  // phase of ice bridges and icicles; an icicle moves while it is not 0
  int m_iKindCount = 0;
  int m_iKindLimit = 0;
  int m_bKindRelease = 0;
  int m_bDoorView = 0;
  int m_bDoorLimit = 0;
  int m_bGachaRun = 0;
  int m_iReleaseWord1 = 1;
  int m_iReleaseWord2 = 1;
  int m_iBaseAreaPass = 0;

  // Bases and battle ships
  int m_iShipModel = 0;  // 0, 537 or 538
  int m_iGunPrice1 = 0;
  int m_iGunPrice2 = 0;
  int m_bBaseAdvance = 0;
  int m_bBaseRetreat = 0;
  float m_fAdvanceRange = 0;
  int m_iBaseUpgradeLV = 0;   // level of the side's minerals
  int m_iBaseUpgradeMax = 0;  // the highest that it can reach
  int m_iCameraLock = 0;
  int m_iBaseHP01 = 0;  // running stages of the opposing base's HP
  int m_iBaseHP02 = 0;
  int m_iBaseHP03 = 0;
  float m_fBaseAttackAP[4] = {};
  XBattleShipWeapon m_XBattleShipWeapon[4];
  std::vector<XPartsModuleFx> m_piPartBlink;  // one for each sprite part
  int m_iBaseShieldFx = 0;                    // late enemies wait for these two
  int m_iBaseEventTick = 0;

  CXObj* m_pDestroyer = nullptr;  // sender of message 3; only during the release
};
