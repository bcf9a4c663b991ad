#pragma once

class CXObj;

// One hit, worked out on the stack of the object that is hit. Also carries a few values to
// OnCreateID, which reads them by creation id.
struct XAttackDamage {
  int m_bMinRoll = 0;   // the spread rolled its lowest value; a width for some creation ids
  int m_bMaxRoll = 0;   // its highest value; a height for some creation ids
  int m_iCritical = 0;  // 0 none, 1 plain, 3 to 9 by the attacker's AP rate
  int m_bMiss = 0;
  int m_bDownHit = 0;  // may strike a target that lies down or gets up
  int m_bPierce = 0;
  int m_iMessage = 0;
  int m_iParam = 0;  // the attacker's attack word
  float m_fAP = 0;   // the damage
  char m_szName[128] = {};
  CXObj* m_pAttacker = nullptr;
};
