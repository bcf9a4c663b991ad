#pragma once

// What the upgrade screens sell besides units and ships, by the numbers of its lobby elements.
// Saves and battles keep levels and stocks in this order, each kind from its first.
enum ItemID {
  // Parts and tools of the base
  kFirstPart = 158,
  kPartLife = 158,
  kPartWeapon01 = 159,
  kPartWeapon02 = 160,
  kToolGold = 161,
  kToolMinerals = 162,    // that fit in
  kToolIncome = 163,      // of minerals
  kToolProduction = 164,  // time until the next unit
  kToolSkills = 165,      // time until the next skill
  kPartWeapon03 = 166,
  kToolAttacks = 167,  // time until the next blow
  kPartWeapon04 = 168,
  kToolItems = 169,      // that foes leave
  kToolUnitCards = 170,  // that they leave
  kPartWalls = 172,

  // Weapons of the fort
  kFirstWeapon = 207,
  kWeaponAdvance = 211,  // has no levels
  kLastWeapon = 212,

  // Items of the factory. The first eight come in pairs: the second of each is paid for by an ad.
  kFirstFactoryItem = 225,
  kFactoryLife = 225,
  kFactoryAttack = 227,
  kFactorySkill = 229,
  kFactoryDoubleGold = 231,
  kFactoryFreeGold = 233,
  kFirstDearItem = 235,
  kFactoryMinerals = 235,
  kFactoryRevival = 236,
  kFactoryShieldBreaker = 237,
  kFactoryThaw = 238,
  kFactoryMeteor = 239,
  kFactoryLightning = 240,
  kFactoryTraining = 241,
  kFactoryZombieBomb = 242,
  kFactoryStimpack = 243,
  kFactoryRadar = 244,
  kLastFactoryItem = 244,

  kFirstSuit = 100145,
  kShootingSuit = 100163,
  kFirstMechanic = 140000,
};
