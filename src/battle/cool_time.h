#pragma once

// A charge that fills by the tick: attacks, production buttons, field buttons and item indicators
// all wait by one of these.
struct XCoolTimeAttack {
  float fCharge = 0;  // ticks gathered so far
  float fMax = 0;     // ticks of a full charge
  float fRate = 0;    // gathered per tick; whoever starts a wait sets it, usually to 1
  int iBlink = 0;     // frames of the "ready" blink
  int iSpare[9] = {};
};
