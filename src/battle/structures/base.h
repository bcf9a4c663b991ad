#pragma once

#include <vector>

class CXBox;
class CXGameUIBattleCreateButton;
class CXPlayer;
struct XAttackDamage;
struct XDebris;

// The sides' bases: objects 528 to 535. The player's may be a battle ship.

constexpr bool IsPlayerBase(int id) { return id == 528 || (id >= 531 && id <= 533); }
constexpr bool IsEnemyBase(int id) { return id == 529 || id == 530; }
constexpr bool IsSideBase(int id) { return IsPlayerBase(id) || IsEnemyBase(id); }
constexpr bool IsShipModel(int model) { return model == 537 || model == 538; }

// Of the battle: the marching base flies into the picture, three times as fast.
constexpr int kMarchStartTicks = 39;

// Which of its four attacks, each with its own power, a motion of a base belongs to; -1: none.
constexpr int GetBaseAttack(int motion) {
  if (motion >= 6 && motion <= 11) return motion % 2;
  return motion >= 16 && motion <= 19 ? 2 + motion % 2 : -1;
}

// Battle-ship type of a base's side: 0 none, 1 and 2 the models 537 and 538, 3 to 5 the looks of
// objects 531 to 533.
int GetShipType(const CXBox& base);
// How strong each of them is, also as the lobby tells it: HP at level 0 and for each level more,
// the power of the guns, and the share of it that each of their levels adds.
struct XBaseStrength {
  float fHP, fAP, fAPRate;
};
inline constexpr XBaseStrength kBaseStrengths[6] = {
    {3000, 200, 0.5f},  {3000, 200, 0.5f},  {3000, 200, 0.5f},
    {3500, 300, 0.75f}, {2500, 400, 0.75f}, {4000, 500, 0.75f},
};
// Level of a part kind, 158 to 172, of its side; 0 without a stage panel.
float GetPartLevel(const CXBox& base, int part);
// The same, raised by the difficulty, for bases that the computer builds.
float GetRaisedLevel(const CXBox& base, int part);
// Power of one of their guns, 0 and 1. Below a level it is weak.
void SetGunPower(CXBox& base, int gun, float factor, float weakBelow = 0, float bonus = 0);
// Living opponents within a distance, for missiles.
std::vector<CXPlayer*> FindOpponentsNear(const CXBox& box, float reach);
// The side of another base of the battle, or null.
CXBox* GetSideBase(int side);
// Where the order to advance ends.
float GetAdvanceEnd(const CXBox& base);
// The first that stands of so many bases of one side; `first` is 0 or 1. Or null.
CXBox* FindBase(int first, int bases);
// How many second and third bases stand on the side of a unit group.
int CountPartners(int group);

// An enemy base neither strikes nor is hit in the modes where others decide, and until the
// player's base has come.
bool IsOutOfReach(const CXBox& base);
// What a hit on a base does besides its damage, which may change. False: there is none.
bool HitBase(CXBox& base, CXPlayer& attacker, XAttackDamage& record, float& ap, XDebris& debris);

// base_alarms.cpp: how the enemy answers when its base is hurt
// Units from this button are stronger for a while.
void BoostButton(CXGameUIBattleCreateButton& button, int length, int effect1, int effect2);
// The next hit of a base on each unit of the player does less, by up to this share.
void ProtectUnits(float share);

void SetUpBase(CXBox& base);  // base_set_up.cpp
// Until it is bought, a gun is see-through where the player can buy it, and unseen elsewhere. In
// the hub it is solid.
void SetGunLook(CXBox& base);
// Frame steps
void MoveBase(CXBox& base);         // base_march.cpp
void FireBaseWeapons(CXBox& base);  // base_weapons.cpp
void RunBaseParts(CXBox& base);     // base_parts.cpp
void RunBaseAlarms(CXBox& base);    // base_alarms.cpp
void AnimateBase(CXBox& base);      // base_animation.cpp
void CheckBase(CXBox& base);        // base_checks.cpp
void CheckMarch(CXBox& base);  // base_march.cpp: how far it is, its end, a shark stage's victory
