#pragma once

// What CXPlayer::OnCreateID makes. Where others follow a name, the next ids are further looks.
enum ChildID {
  kChildShadow = 0,
  kChildTrail = 1,
  kChildNumber = 2,  // the damage of a hit
  kChildStrongNumber = 3,
  kChildCriticalLabel = 4,
  kChildHighestLabel = 5,
  kChildLowestLabel = 6,
  kChildMissLabel = 7,
  kChildHighCriticalLabel = 8,
  kChildSpark = 11,
  kChildStun = 12,
  kChildImpact = 16,   // of a body that was hurled
  kChildCrust = 17,    // of a petrified unit
  kChildPlainFx = 18,  // dressed by whoever asks
  kChildRoller = 19,
  kChildSpray = 22,  // 3 looks
  kChildBurst = 25,
  kChildSplash = 26,   // 2 looks
  kChildHitMark = 28,  // 3 looks
  kChildJumpDust = 31,
  kChildTakeSpark = 32,  // of an item
  kChildSlideDust = 33,
  kChildBlast = 34,
  kChildFlame = 35,
  kChildDrop = 38,
  kChildTeleport = 40,
  kChildBrokenPart = 42,
  kChildGuard = 43,
  kChildGuardCrush = 44,
  kChildCarriedObject = 45,  // is worn down or let go
  kChildCoin = 46,
  kChildGem = 47,
  kChildSmallCoin = 48,
  kChildCoins = 49,   // 6 heaps
  kChildPrompt = 55,  // of a parked vehicle, with the two marks below
  kChildPointer = 56,
  kChildArrow = 57,
  kChildBossMark = 58,
  kChildHPBar = 59,
  kChildMissileTarget = 60,
  kChildBossBar = 63,     // in the HUD
  kChildCarriedBar = 65,  // the same for what the steered unit carries
  kChildCarriedHP = 66,
  kChildLeaderMark = 68,
  kChildPowerLog = 71,
  kChildEquipment = 72,
  kChildVehicle = 73,
  kChildSkillUse = 74,  // counts the uses of a skill
  kChildSkillReset = 75,
  kChildRider = 76,  // leaves the vehicle
  kChildCompanions = 77,
  kChildHeadShot = 80,
};
