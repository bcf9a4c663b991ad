#pragma once

#include <memory>
#include <vector>

#include "battle/units/unit_records.h"

class CXPlayer;
struct XCoolTimeAttack;
struct XStatePlayer;

// Who a unit is, whether it takes part, and what it is linked to.
struct XUnitLife {
  int m_bEnable = 1;       // drawn, touchable, hit
  int m_bVisible = 1;      // drawn
  int m_iUnitFamily = 0;   // 0 hero, 1 droid, 2 bug, 3 devil, -1 placed by the stage
  int m_iSideIndex = 0;    // 0 to 5, the base that produced it; even: the player's team
  int m_iEnemyHeroID = 0;  // an enemy that fights as a hero, or the item-using boss: its type id
  int m_iBossID = 0;       // a boss: its type id
  int m_bVehicle = 0;
  int m_iVehicleKind = 0;      // 6: ridden
  int m_iTypeScale = 0;        // 1: large body
  int m_iCopyIndex = 0;        // enemy copy of a hero: 0 to 19
  int m_iCopyID = 0;           // and its creation id
  int m_iPilotMainBodyID = 0;  // a pilot that left its hero: the hero's type id
  int m_bMechanicMode = 0;     // sits in mechanic armour: no movement, no attack
  int m_iMoveState = 0;  // MoveState of units/move_states.h: what leads its steps, and what its
                         // death means
  int m_bChangeState = 0;
  int m_bControl = 0;        // steered by the player's controls, not by its own decisions
  int m_bControlHero = 0;    // is or was the player's hero
  int m_iBeginPosition = 0;  // spawned hidden and waiting; 5 to 8: in the air too
  int m_bStartDead = 0;
  int m_bReleaseWithMaster = 0;  // its master has gone
  int m_bReward = 1;             // pays at its death

  XStatePlayer* m_pXState = nullptr;  // null before set-up and after the release: always test
  CXPlayer* m_ppTarget[ID_TARGET_COUNT] = {};

  std::unique_ptr<XCoolTimeAttack[]> m_pXCoolTimeAttack;  // four
  std::vector<XAttackAction> m_pXAttackAction;
  std::unique_ptr<XAttackSkillUse[]> m_pXAttackSkillUse;  // four
  std::vector<XAbility> m_pXAbility;                      // by ability number
  std::unique_ptr<float[]> m_pAttackType;   // bonus against structures, ground and air units
  std::unique_ptr<float[]> m_pDefenseType;  // one
};
