#pragma once

#include <memory>

#include "platform/vectors.h"
#include "ui/battle/production/gas.h"

class CXButton;
class CXObj;
struct VXSPRITE;

// Words that every window of the scene knows.
struct XSceneCore {
  static constexpr int kButtons = 41;
  static constexpr int kSheets = 38;

  int m_iCurTick = 0;                        // frames drawn; 0 and 1 run the first set-up
  int m_bPause = 0;                          // 0 running, 1 to 3 paused
  int m_bAdInterstitial = 0;                 // the ad decision of this view is taken
  std::unique_ptr<CXButton[]> m_pButtons;    // places: scene_buttons.h
  VXSPRITE* m_pXWindowSprite[kSheets] = {};  // loaded by windows on demand, see SceneSheet
  bool m_bOwnsWindowSprite[kSheets] = {};    // false: borrowed from elsewhere
  int m_iGameTotalUnitCount = 0;             // 1: crowded field, optional effects rest
  int m_iBattleUnitTotal = 0;
  int m_iCrowdTick = 0;
  int m_iWaveLimit = 0;  // limited sounds play only at 0
};

// Places in m_pXWindowSprite.
enum SceneSheet {
  kSheetCostume = 0,
  kSheetCostume01 = 1,
  kSheetHeroes = 2,
  kSheetFactory = 3,
  kSheetNewestStage = 4,
  kSheetMatchLobby = 6,
  kSheetCostume24 = 7,
  kSheetMeteorPlayer = 8,
  kSheetMeteorEnemy = 9,
  kSheetLightningPlayer = 10,
  kSheetLightningEnemy = 11,
  kSheetZombieBombPlayer = 12,
  kSheetZombieBombEnemy = 13,
  kSheetSuitSkill = 14,
  kSheetPremiumPack = 15,
  kSheetNewRelease = 16,
  kSheetBattleShip = 17,
  kSheetMechanicIcons = 18,
  kSheetShipBox = 19,
  kSheetBody01 = 20,
  kSheetBody02 = 21,
  kSheetBody101 = 22,
  kSheetBody201 = 23,
  kSheetBody301 = 24,
  kSheetChest = 25,
  kSheetWeapon = 26,  // seven sheets
  kSheetMechanic01 = 33,
  kSheetMechanic02 = 34,
  kSheetMechanic03 = 35,
};

// The slide of the two HUD groups.
struct XPlayerControllerAction {
  void Reset() { *this = {}; }
  bool IsHome() const { return vLeft.x == 0 && vRight.x == 0; }
  int bMove = 0;
  int bReturn = 0;
  float fDirection = 1.0f;  // 1 outward, -1 inward
  PVRTVec3 vLeft{0, 0, 0};
  PVRTVec3 vRight{0, 0, 0};
};

struct XGameUIGetReadyFight {
  void Reset() { *this = {}; }
  int iStep = 0;
  int bFight = 0;
};

// The running battle.
struct XSceneBattle {
  int m_iBattleTick = 0;  // 0 hub, 1 start, then counts
  XPlayerControllerAction m_XPlayerControllerAction;
  XGameUIGetReadyFight m_XGetReadyFight;
  CXObj* m_pXBase[kBattleSides] = {};  // the base of each side, links
  XBattleGAS m_XBattleGAS[kBattleSides];
  XBattleGAS m_XBattleGASReserve[kBattleSides];  // combat mode: 0 own, 1 enemy team
  float m_fBattleGASMax[kBattleSides] = {};      // highest unit cost
  XGameBattleAttackPower m_XBattleAttackPower[kBattleSides];
  int m_iBattleModeTick = 0;

  float m_fStageAreaLeft = 0;  // field limits
  float m_fStageAreaRight = 0;
  float m_fBaseFront[2] = {};  // x of the player's and the enemy's first base
  float m_fMarkerX = 0;

  int m_iGameTimeOver = 99;  // time left of a timed mission
  int m_iAutoSavedTick = 0;
  int m_iPlayerBaseHit = 0;  // hit timers, to 90
  int m_iEnemyBaseHit = 0;
  int m_iWeaponStopTime = 0;  // length of side 0's weapon stop
  int m_iWeaponStopLast = 0;  // of the newest stop of any side
  int m_bBossStage = 0;       // the enemy base comes back
  int m_iSpecialStage = 0;
  int m_bAttackSpecial = 0;
  int m_bMirrored = 0;
  int m_iEnemiesTotal = 0;  // spawners of the map
  int m_iEnemySpawnCount = 0;
  int m_bCostumeOff = 0;
  int m_iHPBarOption = 0;  // 1: every unit shows its HP, which the radar does
};
