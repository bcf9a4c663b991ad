#pragma once

// What production buttons make and at what price.

// One kind of unit.
struct XProductionRow {
  int iID;        // object type id
  float fRate;    // charge per tick
  float fCharge;  // full charge: ticks between two units
  float fCost;
  int iBatch;  // units per press of automatic production
  int iGroup;  // a second batch size of some enemies, 0: none
  int iWait;   // ticks after a batch
};

struct XMineralRow {
  float fRate, fCharge, fCost;
  int iLevels;
  float fGASMax;  // added per level, as the cost and the share of the income are
  float fCostStep;
  float fIncome;
};

struct XSkillRow {
  float fRate, fCharge, fCost;
};

// Null when no button makes this unit.
const XProductionRow* FindProductionRow(int id);
// The armours from 140000 on; null for other ids.
const XProductionRow* FindSpecialUnitRow(int id);
// What an armour costs with a pilot who costs so much himself: a dear one makes it dearer.
float GetSpecialUnitCost(const XProductionRow& armour, float pilot);
const XMineralRow& MineralRow(int side);
const XSkillRow& SkillRow(int side, int skill);
