#pragma once

#include <cstdint>
#include <optional>

// Some stages carry a special rule for one battle. The kinds are those of
// CXGameUIParams::m_iStageKind.
struct XStageMission {
  int iMission = 0;
  float fRate = 0;                          // on the level of enemies
  int iValue = 0;                           // extra enemy teams
  int iTime = 0;                            // seconds
  int iObject = 0, iParam = 0, iLevel = 0;  // boss, how many, line-up of its companions
  float fFactor = 0;                        // spread of the bosses
  int iItem = 0, iItemCount = 0;            // what the boss throws
};

struct XSharkModeMission {
  int iMission = 0;
  float fDistance = 0, fLength = 0;  // factors on the march, 0: none
  int iObject = 0, iParam = 0;
  float fValue = 0;  // a rate for kind 0, else whole
};

// One of the stages is fought with such a rule.
bool IsMissionStage();
// Forgets the mission, for whatever is fought next.
void EndMission();
// True once the player has answered that he leaves his mission: the next view is the stage itself.
bool LeavesMission();
// The number of the stage that is fought, from 0; marches have their own.
int GetPlayedStage();
// The last march that is open.
int GetNewestSharkStage();

std::optional<XStageMission> FindStageMission(int stage);
std::optional<XSharkModeMission> FindSharkMission(int stage);

// Sets how far the own base marches at a shark stage, and where the enemy's stands.
void SetSharkMarch(int stage);
// How far all marches of the player went, with the present one.
std::uint64_t GetSharkWay();
// Books the present march; it begins anew.
void BookSharkMarch();
// What a march earns goes to the player at once, as the money bar shows it. While it is being left
// nothing is paid any more: the record is already stored, and the next view reads that.
void PayMarch();
