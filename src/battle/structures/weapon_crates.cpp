// The large crates that bring enemies: they stand on towers or roll in, carry guns and guards, and
// send out units until they are destroyed.

#include <algorithm>
#include <cmath>

#include "battle/objects/create_obj.h"
#include "battle/objects/fx.h"
#include "battle/objects/obj_manager.h"
#include "battle/random.h"
#include "battle/structures/box.h"
#include "battle/structures/box_kinds.h"
#include "battle/structures/box_parts.h"
#include "battle/structures/box_remains.h"
#include "battle/structures/guns.h"
#include "battle/units/child_ids.h"
#include "battle/units/unit_place.h"
#include "data/game_params.h"
#include "data/game_player.h"

namespace {

constexpr int kTurret = 441, kLauncher = 478, kGun = 479, kBurstingCrate = 492;
constexpr float kTallHeight = 386.64f;  // of the taller towers

struct XCrate {
  float fAP, fHP;
  int iUnits[2];  // numbers of the enemies that it sends out in turn
};
// Rows come in groups of three with HP 100, 150 and 200; m_iKindRow picks one.
constexpr XCrate kCrates[] = {
    {1, 100, {2, 1}},   {1, 150, {2, 1}},   {1, 200, {2, 3}},   {1, 100, {13, 12}},
    {1, 150, {13, 12}}, {1, 200, {13, 14}}, {1, 100, {23, 22}}, {1, 150, {23, 22}},
    {1, 200, {23, 22}}, {1, 100, {33, 33}}, {1, 150, {33, 33}}, {1, 200, {33, 33}},
};

const XCrate& GetCrate(const CXBox& crate) {
  // A row outside the table takes the nearest end: -1 gives the first row, 20 the last.
  return kCrates[std::clamp(crate.m_iKindRow, 0, static_cast<int>(std::size(kCrates)) - 1)];
}

enum Build { kPart, kTower, kTallTower, kCarrier, kBursting };

Build GetBuild(int id) {
  switch (id) {
    case 440:
    case 459:
    case 466:
    case 474: return kTower;
    case 442:
    case 460:
    case 467:
    case 475: return kTallTower;
    case 449:
    case 461:
    case 465:
    case 473: return kCarrier;
    case kBurstingCrate: return kBursting;
    // The guns fall in here too: SetUpCrate adds no parts to them but still gives them their
    // power.
    default: return kPart;
  }
}

CXBox* AddGun(CXBox& crate, int id, const PVRTVec3& offset, int flip, int index, int motion) {
  CXBox* gun = AddPart(crate, id, offset, flip);
  if (gun == nullptr) return nullptr;
  gun->m_vScale = crate.m_vScale;
  // The gun is drawn from the crate's own sprite, so the crate needs its sprite before parts are
  // added.
  gun->Create2D(crate.m_pXSprite);
  gun->SetMotion(motion);
  // The index tells the run functions which mounting this is, for instance 4 for the left turret.
  gun->m_iBaseIndex = index;
  return gun;
}

CXBox* AddSpawner(CXBox& crate, const PVRTVec3& offset) {
  constexpr int kUnits = 10;
  CXBox* spawner = AddBlock(crate, offset, {54, 54});
  if (spawner == nullptr) return nullptr;
  spawner->m_iBoxType = ID_TYPE_BOX_CRATEREGEN;
  // The spawner neither blocks units nor takes damage, so it can sit inside the crate.
  spawner->m_bSolid = spawner->m_bDamageEnable = 0;
  spawner->m_iKindLimit = kUnits;
  return spawner;
}

// Guards stand on the crate until it breaks.
void AddGuard(CXBox& crate, int id, const PVRTVec3& offset, int flip) {
  CXPlayer* guard = CXCreateObj::SetPlayer(id);
  if (guard == nullptr) return;
  guard->m_vTransform = crate.m_vTransform;
  guard->m_vLinkOffset = offset;
  // This link is how FreeGuards recognises the guards of this crate; losing it would leave them
  // held for good.
  guard->m_ppTarget[ID_TARGET_OWNER] = &crate;
  guard->m_fJumpDown = 180;
  guard->SetArmor();
  guard->m_iUnitFamily = kFamilyNone;
  guard->m_XRenderDESC.m_iFlip = flip;
  // Held, unable to jump and immune to damage until FreeGuards reverses all three.
  guard->m_bHold = 1;
  guard->m_bJumpEnable = guard->m_bDamageEnable = 0;
}

// Negative y is up, so subtracting top raises guns, guards and platform: by 0 on a low tower, by
// 386.64 on a tall one. The spawner stays at the foot.
void BuildTower(CXBox& crate, float top) {
  const int id = crate.m_iType;
  const bool launches = id == 474 || id == 475;
  const bool icy = id == 459 || id == 460;
  constexpr float kGunHeight = 54;
  for (int i = 0; i < 2; ++i) {
    // Gives -1 for the left side and 1 for the right, which mirrors the offsets; 1 - i flips the
    // left parts only.
    const float side = static_cast<float>(2 * i - 1);
    const PVRTVec3 place{162 * side, (2 * kGunHeight - crate.m_vCollide.y) / 4 - top, -0.001f};
    if (launches && i == 1) {
      // Launching towers carry a turret on the left and a launcher on the right. RunLauncher reads
      // index 8 as unflipped.
      AddGun(crate, kLauncher, place, 1 - i, 8, 7);
    } else {
      AddGun(crate, kTurret, place, 1 - i, 4 + i, 4);
    }
    // Units {2, 1} put enemy 107 on the left and 106 on the right.
    AddGuard(crate, GetCrateUnit(crate, i == 1), {150 * side, -20 - top, 0.001f}, 1 - i);
  }
  CXBox* platform = AddPlatform(crate, {0, -216 - top, 0.001f}, {378, 54});
  if (platform != nullptr && icy) platform->m_iBoxType = ID_TYPE_BOX_KIND03;
  if (CXBox* spawner = AddSpawner(crate, {0, 0, 0.001f})) {
    // The plain table number, without the 105 that GetCrateUnit adds.
    spawner->m_iRegenID = GetCrate(crate).iUnits[0];
  }
}

void BuildCarrier(CXBox& crate) {
  const int id = crate.m_iType;
  // RunCarrier acts only in motion 3, so this is what lets the crate roll in.
  crate.SetMotion(3);
  crate.m_XRenderDESC.m_iFlip = 1;
  AddPlatform(crate, {0, -216, 0.001f}, {id == 465 || id == 473 ? 466.0f : 520.0f, 54});
  AddSpawner(crate, {id == 461 ? -54.0f : -162.0f, -60, 0.001f});
  if (id != 473) return;
  // Read after the flip is set; it mirrors the gun offsets to suit the side the crate faces.
  const float facing = crate.GetRotateY();
  const int flip = crate.m_XRenderDESC.m_iFlip;
  AddGun(crate, kGun, {230 * facing, -185, -0.001f}, flip, 6, 6);
  CXBox* top = AddGun(crate, kGun, {-80 * facing, -250, -0.001f}, flip, 7, 6);
  // RunGun fires along this rotation, so the upper gun shoots at a slant.
  if (top != nullptr) top->m_vRotate.z = -30;
  AddGun(crate, kGun, {-260 * facing, -175, -0.001f}, 1 - flip, 8, 6);
}

void SetPower(CXBox& crate) {
  const CXGameUIParams& params = *CXGameUIParams::GetInstPtr();
  const bool shark = params.m_iGameMode == MODE_SHARK;
  crate.m_fLV = static_cast<float>(shark ? params.m_iCurrentShark : params.GetCurrentStage());
  float bonus = 0;
  crate.SetGameMode(bonus);
  const XCrate& row = GetCrate(crate);
  // The table gives only the base: AP adds GetAP() and m_fAPAdd, HP adds GetHP() and the bonus. HP
  // and full HP match, so the crate starts undamaged.
  crate.m_fAP = row.fAP + crate.GetAP() + crate.m_fAPAdd;
  CXGameUIPlayer::SetAP(crate.m_fAP, 0.1f);
  crate.m_fHP = crate.m_fFullHP = row.fHP + crate.GetHP() + bonus;
}

void SetUpCrate(CXBox& crate) {
  crate.m_vTransform.z = 600.299f;
  switch (GetBuild(crate.m_iType)) {
    case kTower: BuildTower(crate, 0); break;
    case kTallTower: BuildTower(crate, kTallHeight); break;
    case kCarrier: BuildCarrier(crate); break;
    case kBursting:
      AddPlatform(crate, {0, -216, 0.001f}, {648, 54});
      if (CXBox* spawner = AddSpawner(crate, {-162, -60, 0.001f})) spawner->m_bKindRelease = 1;
      break;
    case kPart: break;
  }
  // RunCarrier measures its stopping point from here.
  crate.m_vStartPos = crate.m_vTransform;
  SetPower(crate);
}

// Starts the gun's motion with each period. Answers the tick within it.
int BeginPeriod(CXBox& gun, int motion) {
  // 0 means that a new period is due. The first call of a period sets the motion and answers 1, so
  // callers can fire on 1 once per period.
  if (gun.m_iKindTick == 0) {
    gun.m_iKindTick = 1;
    gun.SetMotion(motion);
  }
  return gun.m_iKindTick;
}

void RunTurret(CXBox& gun, const CXPlayer& target) {
  constexpr int kPeriod = 51;
  const float side = gun.m_iBaseIndex == 4 ? -1.0f : 1.0f;
  const float angle = AimGun(gun, target, 80);
  const int tick = BeginPeriod(gun, 5);
  // Fires at ticks 2, 4 and 6, three shots per period.
  if (tick <= 7 && tick % 2 == 0) {
    FireBullet(gun, kEnemyShot, angle, {.fSide = side});
    gun.SetPlayWave(4);
  }
  gun.m_vRotate.z = angle;
  // The tick runs from 1 to 50; on reaching 51 it goes back to 0, so a round takes 50 calls.
  if (++gun.m_iKindTick >= kPeriod) gun.m_iKindTick = 0;
}

void RunLauncher(CXBox& gun) {
  constexpr int kPeriod = 151;
  // Only these two mountings have a fixed direction, 7 flipped and 8 not; others keep the flip
  // they were given.
  if (gun.m_iBaseIndex == 7 || gun.m_iBaseIndex == 8) {
    gun.m_XRenderDESC.m_iFlip = gun.m_iBaseIndex == 7;
  }
  if (BeginPeriod(gun, 8) == 1) {
    gun.SetPlayWave(16);
    const float direction = gun.GetRotateY();
    FireShell(gun, kEnemyShot, 10, PVRTVec3(direction * 110, 0, 0) * gun.m_vScale.x, direction,
              gun.GetFollowed(), 90);
  }
  // One shell every 150 calls.
  if (++gun.m_iKindTick >= kPeriod) gun.m_iKindTick = 0;
}

void RunGun(CXBox& gun) {
  if (BeginPeriod(gun, 7) == 1) {
    FireBullet(gun, kEnemyShot, gun.m_vRotate.z, {.fSide = gun.GetRotateY()});
    gun.SetPlayWave(4);
  }
  // The limit is drawn anew on every call, so the pause varies: no round is shorter than 50 calls,
  // and each call after that may end it.
  if (++gun.m_iKindTick > 50 + RandomBelow(30)) gun.m_iKindTick = 0;
}

// Rolls in and stops where the player gets at it.
void RunCarrier(CXBox& crate, const CXPlayer& target) {
  if (crate.m_XRenderDESC.iCurMotion != 3) return;
  // Rolling left starts once the target is within 1620. At 20 a tick the crate passes the mark 432
  // left of its start after 22 ticks, since 21 * 20 is only 420.
  if (std::fabs(target.m_vTransform.x - crate.m_vTransform.x) < 1620) crate.m_vDelta.x = -20;
  if (crate.m_vTransform.x >= crate.m_vStartPos.x - 432) return;
  // Leaving motion 3 makes the first test above end later calls, so the crate stops once and
  // stays.
  crate.SetMotion(4);
  crate.m_vDelta.x = 0;
  crate.m_bDamageEnable = 1;
}

void ThrowLid(CXBox& crate) {
  CXFx* lid = LeaveFx(crate, 2);
  if (lid == nullptr) return;
  lid->m_vTransform += PVRTVec3(-270, -10, 0);
  lid->m_vScale = crate.m_vScale * 0.8f;
  lid->m_bDamageEnable = lid->m_bCollideTile = 1;
  // The lid flies as a body of its own: an up angle of 1 starts a jump, and the random step and
  // speed vary its arc.
  lid->m_fJumpUp = 1;
  lid->m_vJumpStep.y = static_cast<float>(40 + RandomBelow(15));
  lid->m_vSpeed.y = static_cast<float>(15 + RandomBelow(5));
  lid->m_vDelta.x = -20 * crate.GetRotateY();
  lid->m_vRotateSpeed.z = 5;
  lid->m_iDeleteTick = 30;
  lid->m_bJumpCountEnable = 1;
  lid->SetDeleteAlpha(19);
  crate.SetPlayWave(21);
}

void Burst(CXBox& crate) {
  constexpr int kPieces = 10;
  // A reference to the crate's own link, so the unit found below is also stored as the target that
  // RunCrate reads next.
  CXPlayer*& trigger = crate.m_ppTarget[ID_TARGET_OWNER];
  // m_iAttackStep makes the burst happen once; until a unit comes within 1080 it stays 0 and the
  // crate keeps waiting.
  if (crate.m_iAttackStep != 0) return;
  if (trigger == nullptr) trigger = crate.GetFollowed();
  if (trigger == nullptr || std::fabs(trigger->m_vTransform.x - crate.m_vTransform.x) >= 1080) {
    return;
  }
  crate.m_iAttackStep = 1;
  ThrowLid(crate);
  const PVRTVec3& size = crate.m_vCollide;
  for (int i = 0; i < kPieces; ++i) {
    // Picks one of three consecutive child kinds for each piece.
    CXPlayer* piece = crate.OnCreateID(kChildHitMark + RandomBelow(3));
    if (piece == nullptr) continue;
    piece->m_vTransform = crate.m_vTransform + PVRTVec3(RandomWithin(30) - size.x / 2,
                                                        RandomWithin(size.y) - size.y, -0.15f);
  }
}

void RunCrate(CXBox& crate) {
  // Has to run before the target is read, because it may be what fills the link in.
  if (crate.m_iType == kBurstingCrate) Burst(crate);
  const CXPlayer* target = crate.m_ppTarget[ID_TARGET_OWNER];
  if (target == nullptr) return;
  switch (crate.m_iType) {
    case kTurret: return RunTurret(crate, *target);
    case kLauncher: return RunLauncher(crate);
    case kGun: return RunGun(crate);
    default:
      if (GetBuild(crate.m_iType) == kCarrier) RunCarrier(crate, *target);
  }
}

// The guards jump down and fight on.
void FreeGuards(CXBox& crate) {
  if (crate.m_pXObjManager == nullptr) return;
  for (CXObj* obj : crate.m_pXObjManager->m_listType[kGroupEnemy]) {
    CXPlayer* guard = obj->AsPlayer();
    // Dead enemies and guards of other crates are passed over.
    if (guard == nullptr || guard->m_fHP == 0 || guard->m_ppTarget[ID_TARGET_OWNER] != &crate) {
      continue;
    }
    // Cut so that the guard no longer points at a crate that is ending.
    guard->m_ppTarget[ID_TARGET_OWNER] = nullptr;
    guard->m_vTransform.z = crate.m_vTransform.z - 0.1f;
    // An up angle of 1 starts the jump off the crate; the lines after it undo the holds set by
    // AddGuard.
    guard->m_fJumpUp = 1;
    guard->m_bHold = 0;
    guard->m_bJumpEnable = guard->m_bDamageEnable = guard->m_bEnable = 1;
  }
}

void EndCrate(CXBox& crate) {
  constexpr const char* kName = "Fx-ID_TYPE_BOX_WEAPON";
  const Build build = GetBuild(crate.m_iType);
  if (build == kCarrier) LeaveBroken(crate, 5, kName);
  // Only towers carry guards, so the other builds are finished here.
  if (build != kTower && build != kTallTower) return;
  CXFx* broken = LeaveBroken(crate, 3, kName);
  if (build == kTallTower) {
    if (broken != nullptr) {
      // The broken top begins at the tall tower's height and falls from there, while motion 6
      // shows the tower itself for a short time.
      broken->m_vLinkOffset.y -= kTallHeight;
      broken->m_vCollide.x /= 2;
      broken->m_bDamageEnable = 1;
      broken->m_fJumpDown = 180;
    }
    if (CXFx* tower = LeaveBroken(crate, 6)) {
      tower->m_vTransform.z += 0.1f;
      tower->m_iDeleteTick = 30;
    }
  }
  // Reached for both tower heights, even when no broken remains could be made.
  FreeGuards(crate);
}

}  // namespace

const BoxRules kWeaponCrate{SetUpCrate, RunCrate, EndCrate};

int GetCrateUnit(const CXBox& crate, bool second) {
  constexpr int kFirstEnemy = 105;
  // The flag serves as the index, false for the first number and true for the second: 13 becomes
  // enemy 118.
  return kFirstEnemy + GetCrate(crate).iUnits[second];
}

bool IsCarrierCrate(int id) { return GetBuild(id) == kCarrier; }

bool IsTowerCrate(int id) { return GetBuild(id) == kTower || GetBuild(id) == kTallTower; }
