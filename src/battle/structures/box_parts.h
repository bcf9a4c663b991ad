#pragma once

#include "platform/vectors.h"

class CXBox;
class CXPlayer;

// What the structures of a stage share: whom they watch, and the parts that they are made of.

// Does the unit that the structure waits for begin this frame of this motion?
bool IsTriggerAt(const CXBox& box, int motion, int frame);

// Another structure that stays at this place of the structure; null when there is none.
CXBox* AddPart(CXBox& box, int id, const PVRTVec3& offset, int flip = 0);
// An invisible block that units bump into.
CXBox* AddBlock(CXBox& box, const PVRTVec3& offset, const PVRTVec2& size);
// One on which they land.
CXBox* AddPlatform(CXBox& box, const PVRTVec3& offset, const PVRTVec2& size);

// Type id of the units of a weapon crate: it sends out two kinds in turn.
int GetCrateUnit(const CXBox& crate, bool second);
// Weapon crates that roll in, and those on towers
bool IsCarrierCrate(int id);
bool IsTowerCrate(int id);
