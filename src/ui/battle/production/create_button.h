#pragma once

#include <memory>

#include "battle/cool_time.h"
#include "platform/vectors.h"
#include "render/render_desc.h"

class CXBox;
class CXButton;
class CXObj;
struct XProductionRow;

// The limit overlay of a unit button fades in by record 0 and out by record 1.
struct XButtonIconFxFade {
  int bShown = 0;
  int iFade = 0;  // 0 idle, else 1 to 15
};

// A production button: makes one kind of unit for its side, or raises the side's minerals, or
// fires a base skill. Computer-played sides have the same buttons and press them by rules.
class CXGameUIBattleCreateButton {
 public:
  enum Kind { kMineral = 0, kPlayerUnit = 1, kEnemyUnit = 2, kSkill = 3 };

  CXGameUIBattleCreateButton();
  virtual ~CXGameUIBattleCreateButton();
  CXGameUIBattleCreateButton(const CXGameUIBattleCreateButton&) = delete;
  CXGameUIBattleCreateButton& operator=(const CXGameUIBattleCreateButton&) = delete;

  virtual void OnTransform();
  virtual void OnRender2D();
  virtual void OnDraw();
  virtual void OnMove();
  virtual void OnCheck();

  void OnMovePlayer();
  void OnMoveEnemy();
  void OnDrawPlayer();
  void OnDrawEnemy() {}
  void OnCheckPlayer();
  void OnCheckEnemy();
  // 1 while at most n units of its team are on the field.
  int IsProduceContinue(int n) const;
  void SetUpgradeBaseLV(CXObj* base);
  void SetCameraControllerTutorial(CXObj* unit);

  bool IsUnit() const { return m_iButtonKind == kPlayerUnit || m_iButtonKind == kEnemyUnit; }
  bool IsComputer() const;  // presses itself
  void SetProduct(const XProductionRow& row);
  // What the next unit or level costs. An armour has a price of its own.
  float GetPrice();

  PVRTVec3 m_vPos{0, 0, 0};
  PVRTVec3 m_vScale{1, 1, 1};
  int m_iTick = 0;
  int m_iButtonKind = kMineral;
  int m_iPage = 0;        // deck row it was made for
  int m_iDeckOrigin = 0;  // deck whose slots it makes: 0 the battle family's, 1 and 2 the new ones
  int m_iID = 0;          // type id of the unit; 0: nothing. Skill buttons: 0 or 1
  int m_iSlot = 0;
  int m_bShowIcon = 0;
  int m_iSpecialID = 0;  // special unit from 140000 on, 0 none
  int m_bProduceEnabled = 1;
  int m_iFamily = 0;  // 0 hero, 1 droid, 2 bug, 3 devil

  float m_fBattleGAS = 0;         // cost of a unit, or of the next mineral level
  float m_fBattleGASBest = 0;     // cost of the side's strongest deck unit
  float m_fBattleGASMin = 0;      // smallest unit cost of the side
  float m_fBattleGASSpecial = 0;  // raised cost of a special unit

  int m_iTypeBase = 0;  // side
  int m_bReady = 1;     // 0 at the side's unit limit
  int m_bPressed = 0;
  int m_bUnlocked = 0;
  int m_bDoubleBoost = 0;
  int m_bActiveRow = 1;
  int m_iItemTick = 0;
  int m_iPressCount = 0;     // units of this batch; mineral button: its level
  int m_iUnitsPerPress = 0;  // batch size; mineral button: highest level
  int m_bGroupCount = 0;
  int m_bSingleGroup = 0;
  int m_iWaitTick = 0;  // wait between batches
  int m_iWaitMax = 0;
  int m_iLockValue = 0;  // when an enemy's unit starts to come
  int m_iPowerTick = 0;  // power-up period of an enemy
  int m_iPowerTickMax = 0;
  int m_iBoostTicks1 = 300;
  int m_iBoostTicks2 = 300;
  int m_bComputer = 0;
  int m_bActive = 1;
  int m_bVisible = 1;

  float m_fUpgradeGASMax = 0;  // mineral button: what a level adds
  float m_fUpgradeCost = 0;
  float m_fUpgradeRate = 0;
  int m_iExpireTick = 0;

  float m_fAttackPower = 0;
  int m_iPowerRank = 0;
  int m_iUpgradeSteps = 0;
  int m_iUpgradeFinish = 0;
  int m_iRuleTick = 0;
  int m_iBoostUnits = 0;
  int m_iProducedTotal = 0;
  int m_iRow = 0;
  int m_iSwipeStep = 0;
  int m_iSwipeTick = 0;

  XRenderDESC m_XRenderDESC;
  XCoolTimeAttack m_XCoolTime;
  XCoolTimeAttack m_XCoolTimeBase;
  std::unique_ptr<CXButton> m_pButton;
  std::unique_ptr<XButtonIconFxFade[]> m_pIconFxFade;  // two, made on the first move

 private:
  void SetSpecialCharge();
  void ChargeUnit(float level);
  float GetBonusShare() const;
  void CheckLock(const CXBox& base);
  void CheckFade();
};
