#pragma once

#include "platform/vectors.h"

class CXBox;
class CXPlayer;
class CXShoot;

// Structures that shoot.

// A shot with the gun's power, where the gun is.
CXShoot* FireShot(const CXBox& gun, int id, int sheet, int motion);

struct XBarrel {
  float fLength = 150;
  float fHeight = 10;  // above the gun's position
  float fSide = 1;     // -1: it points to the left
};
// Flies off in the direction of the barrel, given in degrees.
CXShoot* FireBullet(const CXBox& gun, int id, float angle, const XBarrel& barrel);

// Climbs, then steers towards the target until that tick.
CXShoot* FireShell(const CXBox& gun, int id, int motion, const PVRTVec3& muzzle, float direction,
                   CXPlayer* target, int end);

// Turns the gun a little towards the target and answers its angle.
float AimGun(CXBox& gun, const CXPlayer& target, float highest);
