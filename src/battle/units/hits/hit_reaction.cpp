// How a unit is thrown by a hit: the attacker's own way first, then the way that each attack motion
// throws by itself; and how the throw moves the unit frame by frame.

#include <algorithm>
#include <array>
#include <cmath>

#include "app/surface.h"
#include "app/systems.h"
#include "battle/id_list.h"
#include "battle/units/child_ids.h"
#include "battle/units/hits/death.h"
#include "battle/units/hits/knock_back.h"
#include "battle/units/player.h"
#include "data/constants.h"
#include "data/object_names.h"
#include "data/state_loader.h"
#include "data/unit_families.h"
#include "render/sprite.h"
#include "render/sprite_sheet.h"

namespace {

// Turns the motion that an attacker is in when its blow lands into a throw. SetPlayerHitBasic
// searches three tables in turn, and the matching row writes a motion number through the blow and
// fills the unit's m_XMotionDamage with speed, limit and length. SetPlayerMoveDamaged then copies
// that stored speed into the unit's movement while the thrown motion plays. A grab also ties two
// units together through ID_TARGET_GRAP and ID_TARGET_TARGET, and FollowHolder moves the held unit
// or breaks the tie. The rest handles a bounce from the ground, guard crush, a splash effect and
// the parts of a ridden vehicle.
constexpr int kHeld = 131, kLetGo = 132;  // motions of a grabbed unit

// What most attack motions do, unweighted and in the direction of the hit.
struct XPlainThrow {
  const char* strAttacks;
  int iMotion;
  // x is multiplied by the direction of the blow, so the -5 of attack 123 draws the unit against
  // the hit; y is used as it stands.
  PVRTVec2 vSpeed;
  // A base length: StartReaction passes it through the hit unit's GetWeightHit and drops the
  // fraction.
  int iTicks;
  // With fRise at 0 there is no Lift at all, and fForward is not read.
  float fRise = 0, fForward = 0;
  bool bTurnLock = true;
};

// Searched before kHooks and kSpecialThrows, so a number added here hides the same number there.
// Attack 7 with direction -1 gives motion 13 and a speed of {-20, 0, 0}.
const XPlainThrow kPlainThrows[] = {
    {"6", 12, {10, 0}, 20},
    {"7", 13, {20, 0}, 20},
    {"8", 14, {20, 0}, 20},
    {"121", 203, {35, 0}, 40},
    {"123", 206, {-5, 0}, 60, 25, 20, false},
    {"125", 16, {20, 0}, 30, 25, 10},
    {"361", 203, {40, -1}, 30},
    {"362", 202, {30, 0}, 30, 25, 2},
    {"365", 12, {5, 0}, 20},
    {"366", 13, {5, 0}, 20},
    {"367", 14, {5, 0}, 20},
    {"368", 16, {4, 0}, 60, 10, 10},
    {"369", 202, {30, 0}, 30, 25, 5},
};

// Hooks throw to a place in front of the attacker.
struct XHook {
  const char* strAttacks;
  int iMotion;
  PVRTVec2 vSpeed;
  PVRTVec2 vGoal;  // from the attacker, the way it faces
  // False makes Hook clear m_bMoveEnable and return before it touches m_fJumpDown.
  bool bCounted = true;
};

const XHook kHooks[] = {
    {"467", 202, {50, -50}, {100, -200}},
    {"469", 207, {50, 0}, {400, 0}},
    {"471 487", 16, {20, 50}, {100, 0}},
    {"481 489", 204, {10, 0}, {100, 0}, false},
};

// Serves every table whose rows have strAttacks. Null means that no row lists the attack, and the
// caller then goes on to its next table.
template <class Row, int Count>
const Row* FindRow(const Row (&rows)[Count], int attack) {
  for (const Row& row : rows) {
    bool found = false;
    // The callback sees each id of the row in turn, so a plain assignment would let a later id
    // wipe out a match.
    ForEachID(row.strAttacks, [&](int id) { found |= id == attack; });
    if (found) return &row;
  }
  return nullptr;
}

// Overwrites speed, limit and tick counters but leaves vAccel as it was. A throw that depends on a
// certain acceleration has to set it after this call.
void StartReaction(const XBlow& blow, int motion, const PVRTVec3& speed, const PVRTVec3& goal,
                   float ticks) {
  // The blow is const, yet this reaches the caller's variable because iMotion is a reference.
  blow.iMotion = motion;
  XMotionDamage& reaction = blow.Unit.m_XMotionDamage;
  reaction.vDelta = speed;
  reaction.vLimit = goal;
  reaction.iTick = 1;
  reaction.iTickMax = static_cast<int>(blow.Unit.GetWeightHit(ticks));
}

void ThrowPlainly(const XBlow& blow, const XPlainThrow& row) {
  StartReaction(blow, row.iMotion, {blow.fDir * row.vSpeed.x, row.vSpeed.y, 0}, {0, 0, 1},
                static_cast<float>(row.iTicks));
  // The flag is set but not cleared here, so a row without bTurnLock leaves whatever value the
  // unit had.
  if (row.bTurnLock) blow.Unit.m_bTurnLock = 1;
  if (row.fRise != 0) Lift(blow.Unit, row.fRise, row.fForward);
}

// The speed follows the direction of the blow, the goal follows the attacker's facing. For attack
// 467, an attacker at {300, 500} with facing 1 gives the goal {400, 300}.
void Hook(const XBlow& blow, const XHook& row, int attack) {
  const float facing = blow.Attacker.GetRotateY();
  const PVRTVec3 goal = blow.Attacker.m_vTransform;
  StartReaction(blow, row.iMotion, {blow.fDir * row.vSpeed.x, row.vSpeed.y, 0},
                {goal.x + facing * row.vGoal.x, goal.y + row.vGoal.y, 0}, 60);
  blow.Unit.m_bTurnLock = 1;
  if (!row.bCounted) {
    blow.Unit.m_bMoveEnable = 0;
    return;
  }
  blow.Unit.m_fJumpDown = 0;
  if (attack == 467) {
    // HitStep::Refresh zeroes m_vJumpStep before the next throw, so this step doesn't carry over
    // into a later hit.
    blow.Unit.m_vJumpStep.y = 10;
    blow.Unit.m_vSpeed.y = 20;
  }
}

// ---- Attacks with a way of their own

void PlaceBehind(const XBlow& blow) {
  blow.Unit.m_vTransform.z = blow.Attacker.m_vTransform.z - 0.001f;
}

void FaceAttacker(const XBlow& blow) {
  blow.Unit.m_XRenderDESC.m_iFlip = blow.Attacker.m_XRenderDESC.m_iFlip == 0;
  blow.Unit.m_bMoveEnable = 0;
}

void StopJump(CXPlayer& unit) { unit.m_fJumpUp = unit.m_fJumpDown = 0; }

void JumpAttack(const XBlow& blow) {
  Throw(blow, {18, 1, 7, 0, Weighted(30)});
  Lift(blow.Unit, 20, blow.Unit.GetWeight(10));
}

void ThrowObject(const XBlow& blow) {
  CXPlayer& unit = blow.Unit;
  const PVRTVec3 push{unit.GetWeight(5) * blow.fDir, 0, 0};
  StartReaction(blow, 16, push, {0, 0, 1}, 30);
  unit.m_XMotionDamage.vAccel = push;
  unit.m_bTurnLock = 1;
  Lift(unit, 25, unit.GetWeight(10));
}

// The goal lies the weighted distance from where the unit stands now, at its present height. With
// direction -1, a unit at x 500 and a weighted distance of 100 get the goal x 400.
void KickAway(const XBlow& blow, float distance, float ticks) {
  CXPlayer& unit = blow.Unit;
  PVRTVec3 goal = unit.m_vTransform;
  goal.x += unit.GetWeight(distance) * blow.fDir;
  StartReaction(blow, 14, {unit.GetWeight(1) * blow.fDir, 0, 0}, {goal.x, goal.y, 0}, ticks);
  unit.m_XMotionDamage.vAccel = {unit.GetWeight(5) * blow.fDir, 0, 0};
  unit.m_bTurnLock = 1;
  unit.m_fJumpDown = 0;
}

// Kicks up who lies there.
void Kick(const XBlow& blow) {
  CXPlayer& unit = blow.Unit;
  // The motion of the unit, not of the attacker, picks the branch: 42 goes up in 205, 38 and 203
  // go up in 204, and the others are sent sideways by KickAway.
  const int motion = unit.m_XRenderDESC.iCurMotion;
  const bool lifts = motion == 38 || motion == 203;
  if (motion != 42 && !lifts) {
    KickAway(blow, 100, 15);
  } else {
    StartReaction(blow, lifts ? 204 : 205, {0, 0, 0}, {0, 0, 1}, 30);
    // StartReaction doesn't touch vAccel, so the acceleration of an earlier reaction would
    // otherwise act on this throw.
    unit.m_XMotionDamage.vAccel = {0, 0, 0};
    unit.m_bTurnLock = 1;
    Lift(unit, 50, unit.GetWeight(20));
  }
  if (!lifts) unit.m_bMoveEnable = 0;
}

// Only starts the held motion, at no speed. FollowHolder does the moving, and it needs the
// attacker's ID_TARGET_GRAP to point at this unit, which is not set here.
void Grab(const XBlow& blow) {
  StartReaction(blow, kHeld, {0, 0, 0}, {0, 0, 1}, 50);
  StopJump(blow.Unit);
  PlaceBehind(blow);
}

void ThrowHeld(const XBlow& blow) {
  CXPlayer& unit = blow.Unit;
  // Cleared before the branch, so the attacker holds nobody whether the unit is thrown or merely
  // kicked away.
  blow.Attacker.m_ppTarget[ID_TARGET_GRAP] = nullptr;
  const int motion = unit.m_XRenderDESC.iCurMotion;
  if (motion != kHeld && motion != kLetGo) {
    KickAway(blow, 200, 20);
    return;
  }
  // HitStep::SetDirection leaves the direction at 0 for a unit in motion 131 or 132, so a speed
  // built on fDir would be 0. The attacker's facing is used instead.
  const float facing = blow.Attacker.GetRotateY();
  StartReaction(blow, kLetGo, {unit.GetWeight(20) * facing, 0, 0}, {0, 0, 0}, 30);
  unit.m_XMotionDamage.vAccel = {unit.GetWeight(5) * facing, 0, 0};
  unit.m_bTurnLock = 1;
  Lift(unit, 55, 0);
}

void DragOver(const XBlow& blow) {
  CXPlayer& unit = blow.Unit;
  const CXPlayer& attacker = blow.Attacker;
  const float facing = attacker.GetRotateY();
  // The goal lies on the attacker's back side: x 300, facing 1 and an m_vCollide.x of 60 give 240.
  const float x = attacker.m_vTransform.x - facing * attacker.m_vCollide.x;
  StartReaction(blow, 461, {-facing * 40, 0, 0}, {x, 0, 0}, 40);
  unit.m_XRenderDESC.m_iFlip = attacker.m_XRenderDESC.m_iFlip;
  unit.m_bMoveEnable = 0;
  Lift(unit, 24, 20);
  PlaceBehind(blow);
}

// Pulls the unit to the attacker's grip, from whichever side it stands.
void Pull(const XBlow& blow, int motion, float ticks) {
  const CXPlayer& attacker = blow.Attacker;
  const float facing = attacker.GetRotateY();
  // Nine tenths of the mean of both m_vCollide.x values: 40 and 60 give 45.
  const float grip = 0.9f * (blow.Unit.m_vCollide.x + attacker.m_vCollide.x) / 2;
  const float distance = std::abs(blow.Unit.m_vTransform.x - attacker.m_vTransform.x);
  // Multiplied by -20 below, so the speed runs opposite to this sign. With the attacker at x 300,
  // facing 1 and a grip of 45, the goal is 255: a unit at 200 gets speed +20 and one at 270 gets
  // -20, so both close in on it.
  const float way = distance > grip ? -facing : facing;
  StartReaction(blow, motion, {way * -20, 0, 0}, {attacker.m_vTransform.x - grip * facing, 0, 0},
                ticks);
  blow.Unit.m_bTurnLock = 1;
  FaceAttacker(blow);
  PlaceBehind(blow);
}

void Catch(const XBlow& blow) { Pull(blow, 463, 10); }

void CatchInAir(const XBlow& blow) {
  // A unit without vertical movement is not caught: it gets a short push in motion 12 and the rest
  // is skipped.
  if (blow.Unit.m_vDelta.y == 0) {
    StartReaction(blow, 12, {blow.Attacker.GetRotateY() * 10, 0, 0}, {0, 0, 1}, 20);
    blow.Unit.m_bTurnLock = 1;
    return;
  }
  Pull(blow, 464, 60);
  // Pull gives no vertical speed, so the attacker's height is taken over directly.
  blow.Unit.m_vTransform.y = blow.Attacker.m_vTransform.y;
  StopJump(blow.Unit);
}

void Hurl(const XBlow& blow) {
  StartReaction(blow, 465, {blow.Attacker.GetRotateY() * 60, 30, 0}, {0, 0, 1}, 60);
  blow.Unit.m_bTurnLock = 1;
  FaceAttacker(blow);
  // Makes the hurled body an attack of its own: HitStep reads this flag on its attacker and can
  // send whoever is struck into BeRammed.
  blow.Unit.m_bAttackCollideBody = 1;
  PlaceBehind(blow);
}

struct XSpecialThrow {
  const char* strAttacks;
  void (*OnBlow)(const XBlow& blow);
};

constexpr XSpecialThrow kSpecialThrows[] = {
    {"61-63 107-108", JumpAttack},
    {"126", Kick},
    {"127", Grab},
    {"130", ThrowHeld},
    {"229 232 235 238 241 244 247 250 253 256", ThrowObject},
    {"473", DragOver},
    {"475-476", Catch},
    {"477", CatchInAir},
    {"478", Hurl},
};

// ---- The throw, frame by frame

constexpr const char* kMovedMotions =
    "12-19 21-27 30 32-36 38 42 90-99 101-102 104-106 131-132 136 201-204 206-210 222-223 461-466";

// The list is parsed once, on the first call, into a table of flags. Ids in kMovedMotions must
// stay below 512, the size of that table; motions outside it count as not moved.
bool IsMoved(int motion) {
  static const auto moved = [] {
    std::array<bool, 512> table{};
    ForEachID(kMovedMotions, [&table](int id) { table[id] = true; });
    return table;
  }();
  return motion >= 0 && motion < static_cast<int>(moved.size()) && moved[motion];
}

// The impact of a body that was hurled.
void ShowImpact(CXPlayer& unit) {
  CXPlayer* fx = unit.OnCreateID(kChildImpact);
  if (fx == nullptr) return;
  // The offset is half of m_vCollide.y, against the facing: x 300, a value of 120 and facing 1
  // give 240.
  fx->m_vTransform.x = unit.m_vTransform.x - unit.m_vCollide.y / 2 * unit.GetRotateY();
  fx->m_vTransform.y = unit.m_vTransform.y;
  fx->m_XRenderDESC.m_iFlip = unit.m_XRenderDESC.m_iFlip;
}

// A smaller y is higher up. A unit at y 400 with an m_vCollide.x of 40 compares 360 with the
// place's y less the margin, so a place at 500 and a margin of 54 give true. A null place gives
// false.
bool IsAbove(const CXPlayer& unit, const CXPlayer* place, float margin) {
  return place != nullptr &&
         unit.m_vTransform.y - unit.m_vCollide.x < place->m_vTransform.y - margin;
}

void FollowHolder(CXPlayer& unit) {
  CXPlayer* holder = unit.m_ppTarget[ID_TARGET_TARGET];
  // The link must hold from both sides: ThrowHeld clears only the attacker's, so the unit's own
  // pointer may be out of date.
  if (unit.m_fHP == 0 || holder == nullptr || holder->m_ppTarget[ID_TARGET_GRAP] != &unit) return;
  const PVRTVec3& pos = holder->m_vTransform;
  // Either test ends the hold. With the holder at y 500 the unit is put at 440 with a landing
  // height of 490, goes back to motion 1, and the holder's link is cleared.
  if (IsAbove(unit, unit.m_ppTarget[ID_TARGET_TILE], 54) ||
      IsAbove(unit, unit.m_ppTarget[ID_TARGET_BOX], 0)) {
    unit.m_XCollideLanding.Reset();
    unit.m_vTransform.y = pos.y - 60;
    unit.m_fLandingHeight = pos.y - 10;
    unit.SetMotion(1);
    unit.m_fJumpDown = 180;
    holder->m_ppTarget[ID_TARGET_GRAP] = nullptr;
    return;
  }
  const int motion = holder->m_XRenderDESC.iCurMotion;
  const int frame = holder->m_XRenderDESC.iAniCurFrame;
  unit.m_XRenderDESC.m_iFlip = holder->m_XRenderDESC.m_iFlip == 0;
  unit.m_vTransform.x = pos.x;
  // The unit rises with the holder's frames: for a holder at y 500 it is at 440 in frame 2 of
  // motion 127 and at 380 in frame 3 and during 128 and 129. In other frames its y is left alone.
  if (motion == 127 && frame == 2) unit.m_vTransform.y = pos.y - 60;
  if ((motion == 127 && frame == 3) || motion == 128 || motion == 129) {
    unit.m_vTransform.y = pos.y - 120;
  }
}

}  // namespace

// Heroes and all others throw by tables of their own; a shot never comes here.
void CXPlayer::SetPlayerHits(CXObj* obj, float dir, int& motion) {
  const CXPlayer* attacker = obj != nullptr ? obj->AsPlayer() : nullptr;
  if (attacker == nullptr || !attacker->IsGroupPlayer()) return;
  if (attacker->m_iType >= 1 && attacker->m_iType <= kUnitFamilies[kHeroes].iCount) {
    SetPlayerHit(obj, dir, motion);
  } else {
    SetEnemyHit(obj, dir, motion);
  }
}

void CXPlayer::SetPlayerHitBasic(CXObj* obj, float dir, int& motion) {
  CXPlayer* attacker = obj != nullptr ? obj->AsPlayer() : nullptr;
  if (attacker == nullptr || !attacker->IsGroupPlayer()) return;
  const int attack = attacker->m_XRenderDESC.iCurMotion;
  if (attack == m_iLastHitMotion) return;  // has thrown the unit already
  const XBlow blow{*this, *attacker, dir, motion};
  // The first table with a match wins. Without one, motion keeps what the caller or an earlier
  // step put there.
  if (const XPlainThrow* plain = FindRow(kPlainThrows, attack)) {
    ThrowPlainly(blow, *plain);
  } else if (const XHook* hook = FindRow(kHooks, attack)) {
    Hook(blow, *hook, attack);
  } else if (const XSpecialThrow* special = FindRow(kSpecialThrows, attack)) {
    special->OnBlow(blow);
  }
}

// A unit that lies down bounces.
bool CXPlayer::SetAttackExceptDown(CXObj* /*attacker*/, int attack, float dir, int& motion) {
  if (!IsAnimationDown()) return false;
  m_iLastHitMotion = attack;
  m_bTurnLock = 0;
  // Hands back the motion that the unit is in already, so the bounce doesn't change it.
  motion = m_XRenderDESC.iCurMotion;
  const PVRTVec3 push{GetWeight(2) * dir, 0, 0};
  m_XMotionDamage.Start(push, push, {0, 0, 0}, static_cast<int>(GetWeightHit(20)));
  Lift(*this, GetWeightJump(50), GetWeight(10));
  return true;
}

void CXPlayer::OnMotionGuardCrush(CXObj* attacker, float dir) {
  m_bTurnLock = 1;
  int motion = m_XRenderDESC.iCurMotion;
  // Motions other than 37 and 133 are stored unchanged as the reaction.
  if (motion == 37) {
    motion = 135;
    ResetDamagedParams();
  } else if (motion == 133) {
    motion = 136;
    LaunchBody(*this, dir, false);
  }
  OnCreateID(kChildGuardCrush);
  m_XMotionDamage.iMotion = motion;
  m_XMotionDamage.pDamageMotionObj = attacker;
}

// Fire and poison of some devils leave something on whom they hit.
void CXPlayer::SetTargetAttackFx(CXObj* attacker) {
  if (attacker == nullptr) return;
  const int type = attacker->m_iType, motion = attacker->m_XRenderDESC.iCurMotion;
  const bool devil =
      type == 412 || type == 414 || type == 415 || type == 417 || type == 419 || type == 420;
  const bool shot =
      attacker->AsShoot() != nullptr && attacker->GetNameID() == objectName("Enemy305-Shoot01");
  if (!(devil && (motion == 6 || motion == 7)) && !shot) return;
  CXPlayer* fx = OnCreateID(kChildSplash);
  if (fx == nullptr) return;
  fx->m_vDelta.x = -2 * GetRotateY();
  fx->SetName("Fx-ID_CREATE_FX_PARTICLE16-10");
  fx->m_ppTarget[ID_TARGET_LINK] = nullptr;
  fx->m_bMoveEnable = 0;
  fx->m_vScale = m_vScale;
}

// Changes to reaction.vDelta have to come before it is copied to m_vDelta. Motions that IsMoved
// doesn't list leave early and keep their own movement.
void CXPlayer::SetPlayerMoveDamaged() {
  const int motion = m_XRenderDESC.iCurMotion, frame = m_XRenderDESC.iAniCurFrame;
  XMotionDamage& reaction = m_XMotionDamage;
  const auto impact = [&](int attack) {
    if (IsAtFrame(1) && m_iHitSourceMotion == attack) ShowImpact(*this);
  };
  if (motion == 28 || motion == 29) {  // frozen, thawing
    if (motion == 28 && (m_bUnitJumpCountLeft != 0 || m_bJumpCount != 0)) return;
    if (!IsJumping()) m_vDelta = reaction.vDelta;
    return;
  }
  if (!IsMoved(motion)) return;

  if (motion == kHeld || motion == 202 || motion == 464 || motion == 465) StopJump(*this);
  // Put back to 1 on each call, so that the length set by Grab doesn't run out while the unit is
  // held.
  if (motion == kHeld) reaction.iTick = 1;
  if (motion == kLetGo && frame >= 2) m_bAttackCollideBody = 1;
  if (motion == 461 && frame >= 2) {
    m_bAttackCollideBody = 1;
    // From frame 2 the drag begun by DragOver becomes a throw: the goal is dropped and the speed
    // follows the unit's own facing.
    reaction.vDelta = {GetRotateY() * 40, 0, 0};
    reaction.vLimit = {0, 0, 1};
  }
  // Assigned in both directions, so the body stops counting as an attack from frame 2 on.
  if (motion == 466) m_bAttackCollideBody = frame <= 1;
  m_vDelta = reaction.vDelta;

  const CXPlayer* target = m_ppTarget[ID_TARGET_TARGET];
  if (motion == 462 || motion == 463) {
    m_bMoveEnable = 0;
    if (target != nullptr) m_XRenderDESC.m_iFlip = target->m_XRenderDESC.m_iFlip == 0;
  }
  // Kick can also lead to motion 204, so the attack that caused it is checked as well.
  if (motion == 204) impact(481);
  if (motion == 466) impact(478);
  if (motion == kHeld) FollowHolder(*this);
}

// A ridden vehicle shows its own parts in place of the ones that the stat record leaves open.
void CXPlayer::OnMoveVehicleMotionParts() {
  constexpr int kFirstSheet = 10;
  const CXGames* games = GetGames();
  if (m_iVehicleKind == 0 || m_pXState == nullptr || games == nullptr || !games->m_pXSprite) return;
  const VXSPRITE* sheet = games->m_pXSprite->GetAppendSDF(m_iVehicleKind + kFirstSheet);
  // The smallest of three limits, so that neither the record nor the modules are read past their
  // end.
  const int count =
      std::min<int>({3, m_pXState->iPartsMax, static_cast<int>(m_pXPartsModule.size())});
  for (int i = 0; i < count; ++i) {
    const XStateParts& part = *m_pXState->GetParts(i);
    if (part.iID >= 0) continue;
    XPartsModule& module = m_pXPartsModule[i];
    module.m_pBitmap = sheet != nullptr ? sheet->pBitmap : nullptr;
    if (module.m_pBitmap != nullptr) module.m_vTexelRect = g_vVehiclePartsRects[i];
    module.m_vPos = {part.sx, part.sy};
    module.m_iTag = 1;
  }
}

// Who attacks or walks slides back from a heavy attack and doesn't fall.
bool CXPlayer::IsAttackDamagedSliding() {
  // The random draw comes last and is made only for a unit that neither attacks nor walks.
  return IsAnimationAttack() || IsAnimationBasicMove() || CXSurface::IsRandom(100, 30);
}
