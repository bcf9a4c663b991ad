#pragma once

#include "app/systems.h"
#include "battle/objects/obj_manager.h"

class CXBox;
struct XBattleGAS;

// The battlefield as an item of one side sees it. Items of both sides run by the same rules.
struct XItemSide {
  explicit XItemSide(int itemSide) : iSide(itemSide) {}

  int OwnUnits() const { return iSide == 0 ? kGroupPlayer : kGroupEnemy; }
  int OpposingUnits() const { return iSide == 0 ? kGroupEnemy : kGroupPlayer; }
  int OwnShots() const { return iSide == 0 ? kGroupPlayerShoot : kGroupEnemyShoot; }
  int OpposingShots() const { return iSide == 0 ? kGroupEnemyShoot : kGroupPlayerShoot; }
  float Forward() const { return iSide == 0 ? 1.0f : -1.0f; }

  // The first base that a team still has; null when all are gone.
  CXBox* OwnBase() const { return FindBase(iSide); }
  CXBox* OpposingBase() const { return FindBase(1 - iSide); }
  bool HasFirstBase() const;
  // The side can never hold what its cheapest unit costs.
  bool HasTooDearUnits() const;
  XBattleGAS& GAS() const;  // of the side's first member
  XBattleGAS& OpposingGAS() const;

  int iSide;

 private:
  static CXBox* FindBase(int side);
};

// A unit that fights: switched on and not dead.
bool IsFighting(const CXPlayer& unit);

// A unit that power-ups of its own side reach: also a hero who is hidden inside a walker.
bool IsFightingOrInWalker(const CXPlayer& unit);

// Null: the unit fights on its own feet.
CXPlayer* GetWalker(const CXPlayer& unit);

// Calls for every unit, structure, shot or effect of a type list that has not been released.
template <class Function>
void ForEachPlayer(int group, Function function) {
  for (CXObj* object : GetObjManager()->m_listType[group])
    if (CXPlayer* unit = object->IsDeactive() ? nullptr : object->AsPlayer()) function(*unit);
}
