#pragma once

class CXPlayer;

// Gives a new unit the traits of its kind. Ids without traits of their own change nothing.
void SetUnitKind(CXPlayer& unit, int type);
bool CanFly(int type);
float GetFlyHeight(int type);  // 0: on the ground

// An enemy that fights as a copy of a hero.
struct XHeroCopy {
  int iType = 0;  // the copied unit
  int iZombieGrade = 0;
};

// Null for an id that is no copy.
const XHeroCopy* GetHeroCopy(int id);

// Its number among them, from 0.
int GetHeroCopyIndex(int id);
