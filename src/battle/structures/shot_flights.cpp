/*
 * Moves shots that fly by special rules and ends them when their flight is over. OnMoveTarget runs
 * the fade-in first and then the one step in kFlights that matches the shot's name; steps set the
 * speed by animation frame, leave trails, play sounds, send out further shots or watch the floor.
 * A step that finishes the flight calls End, whose release message starts the end effects, so
 * values those effects read must be set beforehand. The remaining methods cover shots struck by an
 * ice item, the laser turret's beams and the rolling zombie bombs.
 */
#include <algorithm>
#include <cmath>

#include "battle/random.h"
#include "battle/structures/shot_make.h"
#include "battle/structures/shot_rains.h"
#include "battle/units/move_states.h"
#include "data/object_names.h"
#include "platform/log.h"
#include "render/sprite_sheet.h"
#include "ui/battle/battle_state.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/items/item.h"

// Special flights, chosen by the shot's name.

namespace {

constexpr int kStruck = 5;
constexpr int kLimited = 1;  // sounds that are left out on a crowded field

// The shot names itself as the sender. Later messages are ignored once it is deactive, so a second
// call does no harm.
void End(CXShoot& shot) { shot.OnSendMessage(kMessageRelease, &shot); }

// ---- Speed by frame. x counts in the direction of flight; later frames keep the last speed.

struct Pace {
  int from, to;
  PVRTVec2 speed;
};
// Negative y is upward. With GetRotateY at -1, frames 2 and 3 give a speed of -20 across and 15
// up.
constexpr Pace kPink[] = {{0, 1, {10, 0}}, {2, 3, {20, -15}}, {4, 5, {20, 15}},
                          {6, 7, {0, 0}},  {8, 9, {20, -15}}, {10, 10, {0, 0}}};
constexpr Pace kYellow[] = {{0, 1, {0, 0}},  {2, 3, {30, 0}}, {4, 4, {0, 0}},
                            {5, 6, {30, 0}}, {7, 7, {20, 0}}, {8, 8, {0, 0}}};
constexpr Pace kBlue[] = {{0, 1, {0, 0}},  {2, 3, {30, 0}}, {4, 5, {20, 0}}, {6, 7, {30, 0}},
                          {8, 8, {20, 0}}, {9, 9, {10, 0}}, {10, 10, {0, 0}}};
constexpr Pace kBlack[] = {{0, 2, {0, 0}}, {3, 4, {30, -15}}, {5, 7, {20, 0}},
                           {8, 9, {0, 0}}, {10, 12, {30, 0}}, {13, 14, {0, 0}}};
// The last row reaches far beyond the real frames so that the shot stands still for the rest of
// its motion.
constexpr Pace kHero29[] = {
    {0, 7, {0, 0}}, {8, 14, {30, 0}}, {15, 15, {20, 0}}, {16, 20, {10, 0}}, {21, 9999, {0, 0}}};

template <size_t N>
void SetPace(CXShoot& shot, const Pace (&table)[N]) {
  const int frame = shot.m_XRenderDESC.iAniCurFrame;
  for (const Pace& pace : table)
    if (frame >= pace.from && frame <= pace.to)
      shot.m_vDelta = {pace.speed.x * shot.GetRotateY(), pace.speed.y, 0};
}

// Table, sound and frame are template arguments, which makes each use a plain function that fits
// into kFlights.
template <const auto& table, int sound, int frame>
void Dash(CXShoot& shot) {
  shot.SetPlayWave(sound, frame);
  SetPace(shot, table);
}

// ---- Sounds and trails

void Strike43(CXShoot& shot) {
  const int motion = shot.m_XRenderDESC.iCurMotion;
  // Motions 158 to 160 play sounds 10 to 12, at frame 7.
  if (motion >= 158 && motion <= 160) shot.SetPlayWave(motion - 148, 7);
}

CXFx* LeaveAfterimage(CXShoot& shot) {
  // An image is left only on even ticks, so callers must expect null half of the time.
  if (shot.m_iCurTick % 2 != 0) return nullptr;
  CXFx* image = LeaveEffect(shot, shot.m_XRenderDESC.iCurMotion);
  if (image == nullptr) return nullptr;
  image->m_vRotate.z = shot.m_vRotate.z;
  image->m_bHoldLastFrame = 1;
  image->m_iDeleteTick = 1;
  image->SetDeleteAlpha(9);
  return image;
}
void PlainAfterimage(CXShoot& shot) { LeaveAfterimage(shot); }
void PaleAfterimage(CXShoot& shot) {
  if (CXFx* image = LeaveAfterimage(shot))
    image->m_XRenderDESC.m_iRenderMode = image->m_XRenderDESC.m_iModuleMode = 14;
}

CXFx* LeaveTrail(CXShoot& shot, int motion, bool bySpeed) {
  CXFx* smoke = LeaveEffect(shot, motion, 0.9f);
  if (smoke == nullptr) return nullptr;
  if (bySpeed && shot.m_vDelta.x != 0) {
    // Smoke of a moving shot is drawn out along the flight and flattened. For a standing shot it
    // is set back behind the shot instead, against the direction it faces.
    smoke->m_vScale.x *= 1.2f;
    smoke->m_vScale.y *= 0.5f;
  } else if (bySpeed) {
    smoke->m_vTransform.x -= smoke->m_vScale.x * 40 * shot.GetRotateY();
    smoke->m_vTransform.z -= kInFront;
  }
  // Adds 0.05 to 0.25 on each axis, so that the puffs differ in size.
  smoke->m_vScale += static_cast<float>(RandomBelow(5) + 1) * 0.05f;
  smoke->m_vDelta.x = shot.m_vDelta.x * 0.05f;
  smoke->m_vRotate.z = shot.m_vSpin.z;
  smoke->m_bHoldLastFrame = 1;
  smoke->m_iDeleteTick = 3;
  smoke->SetDeleteAlpha(19);
  return smoke;
}

void BaseStraight(CXShoot& shot) {
  const bool flies = shot.m_iCurTick > shot.m_iHoldTick;
  // Until m_iHoldTick has passed, smoke comes on every second tick, and after that on every tick.
  // A shot with a depth trace leaves none.
  if (shot.m_vTrace.z != 0 || (!flies && shot.m_iCurTick % 2 != 0)) return;
  CXFx* smoke = LeaveTrail(shot, 44, true);
  if (smoke != nullptr && shot.m_iCurTick % 5 == 0) smoke->m_bReleaseUnits = 1;
}
void BaseMissile(CXShoot& shot) {
  if (shot.m_iCurTick % 2 != 0) return;
  CXFx* smoke = LeaveTrail(shot, 44, false);
  // Smoke is made on even ticks only, so the test for 5 comes true on every tenth tick.
  if (smoke != nullptr && shot.m_iCurTick % 5 == 0) smoke->m_bReleaseUnits = 1;
}
void MechanicMissile(CXShoot& shot) {
  if (shot.m_iCurTick % 2 != 0) return;
  if (CXFx* smoke = LeaveTrail(shot, 13, false)) smoke->m_bReleaseUnits = 1;
}

void Grow(CXShoot& shot) {
  const float full = shot.m_vScaleBase.x;
  shot.m_vScale += 0.1f;
  // The last step can overshoot, so the scale is cut back to the full size: with a base of 1, 0.95
  // goes to 1.05 and then to 1.
  if (shot.m_vScale.x > full) shot.m_vScale = {full, full, full};
}

void HoldCamera(CXShoot&) {
  if (XBattleState* scene = GetBattleState())
    scene->m_pXGameUIItemManager->m_iCurrentID = CXGameUIItemManager::kHoldsCamera;
}

// ---- The ground

template <int ahead>
bool EndBelowFloor(CXShoot& shot, const char* logged) {
  // Looks the given number of ticks ahead. With 4 and a fall of 30 per tick, the shot ends as soon
  // as it is less than 120 above the floor; with 0 it must already be below it.
  if (shot.m_vTransform.y + static_cast<float>(ahead) * shot.m_vDelta.y <= kFloorLine) return false;
  platform::log(logged, shot.m_vTransform.y);
  End(shot);
  return true;
}
void Meteor(CXShoot& shot) { EndBelowFloor<4>(shot, "Shoot-ID_SPRITE_METEOR, %.2f"); }
void EnemyMeteor(CXShoot& shot) { EndBelowFloor<4>(shot, "eShoot-ID_SPRITE_METEOR, %.2f"); }
void Hero46Meteor(CXShoot& shot) { EndBelowFloor<4>(shot, "Hero46-Shoot03, %.2f"); }
void EnemyNuclear(CXShoot& shot) { EndBelowFloor<0>(shot, "eID_SPRITE_NUCLEARBOMB, %.2f"); }
void Nuclear(CXShoot& shot) {
  HoldCamera(shot);
  EndBelowFloor<0>(shot, "ID_SPRITE_NUCLEARBOMB, %.2f");
}

bool StopAt(CXShoot& shot, float floor) {
  if (shot.m_vTransform.y + shot.m_vDelta.y <= floor) return false;
  // Speed and height are settled before End, because the end effects start from the shot's place
  // and speed at that moment.
  shot.m_vDelta = {0, 0, 0};
  shot.m_vTransform.y = floor;
  End(shot);
  return true;
}
// The position is the shot's centre here: a shot 60 high stops 30 above the floor line.
float FloorOf(const CXShoot& shot) { return kFloorLine - shot.m_vCollide.y / 2; }
void StopOnFloor(CXShoot& shot) { StopAt(shot, kFloorLine); }
void StopAboveFloor(CXShoot& shot) { StopAt(shot, FloorOf(shot)); }

// It comes down on the ground: its end then belongs there.
bool StopWithDrift(CXShoot& shot) {
  // The same test as in StopAt is made first, because the flag and the last speed must be stored
  // before StopAt clears the speed and releases the shot.
  if (shot.m_vTransform.y + shot.m_vDelta.y <= FloorOf(shot)) return false;
  shot.m_iEndBurst = 0;
  // While m_iAppearTick is set, m_vAppearDelta still holds the speed that Appear will use, so it
  // is not overwritten.
  if (shot.m_iAppearTick == 0) shot.m_vAppearDelta = shot.m_vDelta;
  return StopAt(shot, FloorOf(shot));
}
void Drift(CXShoot& shot) { StopWithDrift(shot); }

void FadeFlash(CXShoot& shot) {
  float& alpha = shot.m_XRenderDESC.m_fAlpha;
  if (alpha == 0) return;
  // The flash loses 15 per call and stops at 0, where the second motion is switched off: 40 goes
  // to 25, 10 and 0.
  alpha = std::max(alpha - 15, 0.0f);
  if (alpha == 0) shot.m_iDuplicateMotion01 = 0;
}

void Hero11First(CXShoot& shot) {
  FadeFlash(shot);
  // LeaveCopy reads this during the release, so it must be cleared before the call that ends the
  // shot.
  if (shot.m_vTransform.y + shot.m_vDelta.y > FloorOf(shot)) shot.m_iEndBurst = 0;
  StopAboveFloor(shot);
}

void Hero49Second(CXShoot& shot) {
  if (CXFx* puff = LeaveTrail(shot, 40, false)) puff->m_bReleaseUnits = 1;
  FadeFlash(shot);
  // The result is true only in the call that brings the shot down, so the landing sound belongs to
  // that moment.
  if (StopWithDrift(shot)) shot.SetPlayWave(17);
}

// ---- Zombie bombs: they puff while they roll

void ZombieBomb(CXShoot& shot) {
  // The first puff comes on tick 18, the first multiple of 9 after the start, and only while the
  // bomb is moving.
  if (shot.m_vDelta.x == 0 || shot.m_iCurTick < 11 || shot.m_iCurTick % 9 != 0) return;
  CXFx* puff = LeaveEffect(shot, 3, 0.7f);
  if (puff == nullptr) return;
  puff->m_pBitmap = nullptr;
  puff->SetInitialAlpha(19);
  puff->SetDeleteAlpha(19);
  puff->m_iDeleteTick = 15;
  puff->m_bHoldLastFrame = 1;
}

// ---- A suit's hand that grabs a unit and throws it down

enum Grab { kFree = 2, kHeld = 3, kThrown = 4 };

// The unit is switched off while the hand holds it. ThrowUnit does not switch it on again:
// GrabUnit does so right after, and GrabEnd does it if the hand ends early.
void HoldUnit(CXShoot& hand, CXPlayer& unit) {
  unit.SetMotion(1);
  unit.m_vDelta = {0, 0, 0};
  unit.m_bEnable = 0;
  unit.m_fAPRate = unit.m_fBusterAPRate;
  unit.m_iBusterState = kHeld;
  hand.m_vLinkOffset.z = -0.001f;
  hand.m_iOwnerMotionStart = 7;
}

void ThrowUnit(CXShoot& hand, CXPlayer& unit) {
  unit.m_iBusterState = kThrown;
  unit.SetMotion(4);
  unit.m_vTransform.y = hand.m_vTransform.y + hand.m_vLinkOffset.y;
  unit.m_vDelta = {0, 0, 0};
  // The fall is set up as a jump that is already on its way down, with no speed of its own.
  unit.m_fJumpDown = 180;
  hand.m_vFollow = {0, 0, 0};
}

void GrabUnit(CXShoot& hand) {
  CXPlayer* unit = hand.m_ppTarget[ID_TARGET_PARENT];
  if (unit == nullptr) return End(hand);
  // The hand can hurt only in frames that have an attack rectangle with both a width and a height.
  hand.m_bDamageEnable =
      std::any_of(std::begin(hand.m_vAttackRect), std::end(hand.m_vAttackRect),
                  [](const PVRTVec4& rect) { return rect.z != 0 && rect.w != 0; });
  const int frame = hand.m_XRenderDESC.iAniCurFrame;
  // The unit is free before frame 5, held from 5 to 24 and thrown at 25.
  if (frame >= 5 && frame <= 24) {
    HoldUnit(hand, *unit);
  } else {
    if (hand.IsAtFrame(25)) ThrowUnit(hand, *unit);
    if (frame < 5) {
      unit->SetMotion(1);
      unit->m_vDelta = {0, 0, 0};
    }
    unit->m_bEnable = 1;
    // The thrown state lasts only as long as frame 25. On the other frames of this branch the unit
    // goes back to kFree.
    if (unit->m_iBusterState != kThrown || frame != 25) unit->m_iBusterState = kFree;
    hand.m_vLinkOffset.z = 0.001f;
    // A very small depth offset fixes the order of hand and unit: the hand lies on one side while
    // it holds and on the other when the unit is free.
    hand.m_vTransform.z = unit->m_vTransform.z + 0.001f;
  }
  if (unit->m_fHP == 0) End(hand);
}

// ---- A bearer's shield shows in the frames that have a place for it

void CarryShield(CXShoot& shield) {
  const CXPlayer* unit = shield.m_ppTarget[ID_TARGET_PARENT];
  // The link has two steps, from the shield to its unit and from there to the bearer. If either is
  // gone, or the bearer is dead, the shield ends.
  const CXPlayer* bearer = unit != nullptr ? unit->m_ppTarget[ID_TARGET_PARENT] : nullptr;
  if (bearer == nullptr || bearer->m_fHP == 0) return End(shield);
  const VXSPRITEFRAME* frame = bearer->GetCurFrame();
  shield.m_bEnable = frame != nullptr && frame->iShiftX != frame->iShiftY ? 1 : 0;
}

void EndWithAttack(CXShoot& shot) {
  const CXPlayer* parent = shot.m_ppTarget[ID_TARGET_PARENT];
  // The shot lives only as long as its parent stays in motion 6. Without a parent it is left
  // alone.
  if (parent != nullptr && parent->m_XRenderDESC.iCurMotion != 6) End(shot);
}

// ---- Shots that strike the ground ahead of them, frame by frame

struct GroundStrike {
  int frame;
  float ahead;
};

CXShoot* StrikeGround(CXShoot& shot, int motion, float ahead, float aside, float scale) {
  CXShoot* strike = LeaveShot(shot, motion, scale);
  if (strike == nullptr) return nullptr;
  shot.m_bAttackChance = 1;
  strike->m_vTransform.x += shot.GetRotateY() * ahead;
  strike->m_vTransform.z += aside;
  strike->m_iHoldLastFrame = 1;
  strike->m_bShootCollide = strike->m_bAreaCheck = 0;
  // The owner is the striking shot itself, not the unit that fired it.
  strike->m_ppTarget[ID_TARGET_OWNER] = &shot;
  strike->m_iOwnerMotion = shot.m_XRenderDESC.iCurMotion;
  strike->m_iAttackKind = 2;
  TakeHitWords(*strike, shot);
  return strike;
}

void Hero34First(CXShoot& shot) {
  // The strikes run out and come back: 50 to 149 ahead on frame 3, up to 600 to 699 on frame 7,
  // then nearer again.
  constexpr GroundStrike kStrikes[] = {{3, 50}, {5, 300}, {7, 600}, {9, 400}, {11, 200}};
  for (const GroundStrike& row : kStrikes) {
    if (!shot.IsAtFrame(row.frame)) continue;
    shot.SetPlayWave(18);
    const float ahead = row.ahead + static_cast<float>(RandomBelow(100));
    CXShoot* strike =
        StrikeGround(shot, 11, ahead, static_cast<float>(RandomBelow(40) - 20), 1.25f);
    if (strike != nullptr) strike->SetName("Hero29-Shoot02");
  }
}
void Hero34Second(CXShoot& shot) {
  if (!shot.IsAtFrame(8)) return;
  shot.SetPlayWave(58);
  CXShoot* strike = StrikeGround(shot, 9, 340, static_cast<float>(RandomBelow(40) - 20), 2.55f);
  if (strike != nullptr) strike->SetName("Hero30-Shoot02");
}
void Hero34Third(CXShoot& shot) {
  if (!shot.IsAtFrame(4)) return;
  shot.SetPlayWave(49);
  if (CXShoot* strike = StrikeGround(shot, 9, 400, 0, 2)) strike->m_fMaxDistance = 1000;
}

void Hero49First(CXShoot& shot) {
  constexpr int kFrames[] = {16, 19, 22, 25, 28, 30, 41, 44, 47, 50, 56, 59, 62, 66, 69, 72};
  for (const int frame : kFrames) shot.SetPlayWave(30, frame, 0, kLimited);
}

void Hero46Burst(CXShoot& shot) {
  shot.SetPlayWave(19, 1, 0, kLimited);
  shot.SetPlayWave(80, 5, 0, kLimited);
  shot.SetPlayWave(18, 11, 0, kLimited);
  if (shot.IsAtFrame(1))
    if (CXFx* flash = LeaveEffect(shot, 11, 0.6f)) {
      flash->m_vTransform.z -= kInFront;
      flash->m_bHoldLastFrame = 1;
      flash->m_bReleaseUnits = 1;
    }
  if (!shot.IsAtFrame(11)) return;
  CXShoot* bolt = LeaveShot(shot, 10);
  if (bolt == nullptr) return;
  // The bolt's offsets grow with the scale of the shot, so it leaves from the same place in the
  // picture at any size.
  bolt->m_vTransform.x += shot.GetRotateY() * 200 * shot.m_vScale.x;
  bolt->m_vTransform.y -= 80 * shot.m_vScale.x;
  bolt->m_vDelta.x = shot.GetRotateY() * 40;
  bolt->m_iLifeTicks = 100;
  bolt->m_iEndAtLastFrame = 0;
  // The bolt carries 30 percent of the shot's power and HP: 500 becomes 150.
  bolt->m_fAP = shot.m_fAP * 0.3f;
  bolt->m_fHP = bolt->m_fFullHP = shot.m_fHP * 0.3f;
  bolt->m_bShootCollide = 0;
  bolt->m_ppTarget[ID_TARGET_OWNER] = shot.m_ppTarget[ID_TARGET_OWNER];
  bolt->m_iOwnerMotion = 7;
  bolt->m_iAttackKind = 2;
  // At 40 per tick this range is used up after about 30 ticks, long before the life of 100.
  bolt->m_fMaxDistance = 1200;
  bolt->m_iEndBurst = 1;
  TakeHitWords(*bolt, shot);
  platform::log("((CXShoot*)pObj)->m_fAP, %.2f", bolt->m_fAP);
  platform::log("((CXShoot*)pObj)->m_fHP, %.2f", bolt->m_fHP);
}

// ---- The rules by name

template <int sound, int frame, int kind = 0>
void Sound(CXShoot& shot) {
  shot.SetPlayWave(sound, frame, 0, kind);
}

struct FlightRule {
  int name;
  void (*step)(CXShoot&);
};
// The first matching row is used and the search stops. Some names differ only by a hyphen and are
// separate shots, such as Hero46-Shoot-03 and Hero46-Shoot03, or Hero49-Shoot-02 and
// Hero49-Shoot02.
constexpr FlightRule kFlights[] = {
    {objectName("Shoot-Normal-Down-Ninja"), Strike43},
    {objectName("Shoot-Ranger-Pink"), Dash<kPink, 11, 8>},
    {objectName("Shoot-Ranger-Yellow"), Dash<kYellow, 11, 5>},
    {objectName("Shoot-Ranger-Blue"), Dash<kBlue, 11, 6>},
    {objectName("Shoot-Ranger-Black"), Dash<kBlack, 11, 10>},
    {objectName("Shoot-Special-Player02"), RainFragments},
    {objectName("Shoot-Special-Player07"), RainFallingFragments},
    {objectName("Shoot-Special-Player08"), RainSweepingFragments},
    {objectName("Hero02-Shoot"), PaleAfterimage},
    {objectName("Hero03-Shoot-Missile"), PlainAfterimage},
    {objectName("Hero05-Shoot"), PaleAfterimage},
    {objectName("Hero46-Shoot-03"), Sound<29, 4, kLimited>},
    {objectName("Hero50-Shoot01"), Grow},
    {objectName("Shoot-ID_SPRITE_NUCLEARBOMB-Exp"), HoldCamera},
    {objectName("Shoot-ID_SPRITE_METEOR"), Meteor},
    {objectName("eShoot-ID_SPRITE_METEOR"), EnemyMeteor},
    {objectName("Hero46-Shoot03"), Hero46Meteor},
    {objectName("Shoot-ID_SPRITE_ZOMBIEBOMB"), ZombieBomb},
    {objectName("eShoot-ID_SPRITE_ZOMBIEBOMB"), ZombieBomb},
    {objectName("Hero11-Shoot-03"), StopAboveFloor},
    {objectName("Hero40-Shoot02"), StopOnFloor},
    {objectName("Hero49-Shoot-03"), Sound<38, 1>},
    {objectName("Base02-Shoot-Straight"), BaseStraight},
    {objectName("Base02-Shoot-Missile"), BaseMissile},
    {objectName("Mechanic01-Shoot-Missile"), MechanicMissile},
    {objectName("Suits19-Shoot-09"), GrabUnit},
    {objectName("Hero11-Shoot-01"), Hero11First},
    {objectName("Hero49-Shoot-02"), Hero49Second},
    {objectName("Hero49-Shoot02"), Drift},
    {objectName("Shoot-Attack_Shield01"), CarryShield},
    {objectName("Shoot-AttackEnemy11"), EndWithAttack},
    {objectName("Shoot-ID_SPRITE_NUCLEARBOMB"), Nuclear},
    {objectName("eShoot-ID_SPRITE_NUCLEARBOMB"), EnemyNuclear},
    {objectName("Hero29-Shoot"), [](CXShoot& shot) { SetPace(shot, kHero29); }},
    {objectName("Hero34-Shoot29"), Hero34First},
    {objectName("Hero34-Shoot30"), Hero34Second},
    {objectName("Hero34-Shoot31"), Hero34Third},
    {objectName("Hero49-Shoot01"), Hero49First},
    {objectName("Hero46-Shoot02"), Hero46Burst},
    {objectName("Hero53-Shoot02"), BreakGround},
};

}  // namespace

// `reached` when the fade has just come to its limit.
void CXShoot::SetFadeIn(bool& reached) {
  XRenderDESC& desc = m_XRenderDESC;
  if (m_iFadeKind >= 5 && m_iFadeKind <= 19) {
    // The mode rises by one per tick from 5. With a limit of 10 it is reached on tick 5; without a
    // limit the fade ends on tick 15, when 20 is reached and the mode goes back to 0.
    desc.m_iRenderMode = desc.m_iModuleMode = m_iCurTick + 5;
    if (m_iFadeInLimit != 0 && desc.m_iRenderMode >= m_iFadeInLimit) {
      desc.m_iRenderMode = m_iFadeInLimit;
      reached = true;
    } else if (m_iFadeInLimit == 0 && desc.m_iRenderMode >= 20) {
      desc.m_iRenderMode = desc.m_iModuleMode = 0;
      m_iFadeIn = 0;
    }
  } else if (m_iFadeKind == 3) {
    // Alpha grows by 10 per tick. A limit of 120 counts as reached only when it is passed, on tick
    // 13, and without a limit the fade ends on tick 26.
    desc.m_fAlpha = static_cast<float>(m_iCurTick) * 10;
    desc.m_iRenderMode = desc.m_iModuleMode = 3;
    const auto limit = static_cast<float>(m_iFadeInLimit);
    if (m_iFadeInLimit != 0 && desc.m_fAlpha > limit) {
      desc.m_fAlpha = limit;
      reached = true;
    } else if (m_iFadeInLimit == 0 && desc.m_fAlpha > 255) {
      desc.m_fAlpha = 255;
      m_iFadeIn = 0;
    }
  }
  if (reached) m_iFadeIn = 0;
}

void CXShoot::OnMoveTarget() {
  if (m_iFadeIn != 0 && m_iFadeOut != 0) {
    bool reached = false;
    SetFadeIn(reached);
    // The flight rule is left out on the tick that reaches the limit. From the next tick m_iFadeIn
    // is 0 and the rule runs again.
    if (reached) return;
  }
  for (const FlightRule& rule : kFlights)
    if (rule.name == GetNameID()) return rule.step(*this);
}

// A shot that an ice item has struck falls out of the sky, if it is one that can.
void CXShoot::OnMovedItems() {
  if (m_iItemMark != kStruck) return;
  // The mark is used up even if this shot is not one that can fall.
  m_iItemMark = 0;
  if (m_iItemDrop != 1) return;
  // The shot itself is released, and what falls is an effect with its picture. It keeps a tenth of
  // the speed and gets a random step of 20 to 29 for the drop.
  End(*this);
  m_bEnable = m_iItemDrop = 0;
  CXFx* fall =
      LeaveEffect(*this, m_iItemDropMotion != 0 ? m_iItemDropMotion : m_XRenderDESC.iCurMotion);
  if (fall == nullptr) return;
  fall->m_vDelta = m_vDelta * 0.1f;
  fall->m_fJumpUp = 0;
  fall->m_fJumpDown = 180;
  fall->m_vJumpStep.y = static_cast<float>(RandomBelow(10) + 20);
  fall->m_vSpeed.y = static_cast<float>(RandomBelow(10) + 10);
  fall->m_bDamageEnable = 1;
  fall->SetDeleteAlpha(19);
  fall->m_iDeleteTick = 30;
  fall->m_bDeactive = 1;
  fall->m_bHoldLastFrame = 1;
}

namespace {

struct Beam {
  PVRTVec2 from;
  float angle;
  float length;
  bool visible;
};
// The rows belong to the firing motions in order. The first four beams are not shown; only the
// last two are.
constexpr Beam kBeams[6] = {{{40, 40}, -30, 648, false}, {{40, 40}, -20, 757, false},
                            {{-40, 40}, 30, 648, false}, {{-40, 40}, 20, 757, false},
                            {{0, 40}, 30, 757, true},    {{0, 40}, -30, 757, true}};

}  // namespace

// The laser turret's emitter sends a beam in each of its firing motions.
void CXShoot::OnBoxLaser() {
  if (GetNameID() != objectName("ID_TYPE_BOX_LASER-ID_BOX45")) return;
  const int motion = m_XRenderDESC.iCurMotion;
  // The last digit of the motion picks the beam, so 7 and 17 both use row 3. Motions 10 to 13 give
  // a negative row and send nothing.
  const int row = motion % 10 - 4;
  // Motions below 10 fire on their first frame, those from 14 on at frame 21.
  if (motion < 4 || motion > 19 || row < 0 || !IsAtFrame(motion < 10 ? 0 : 21)) return;
  CXShoot* beam = LeaveShot(*this, 20, 1, kEnemyShot);
  if (beam == nullptr) return;
  const Beam& shape = kBeams[row];
  beam->m_vTransform = m_vTransform + PVRTVec3{shape.from.x, shape.from.y, 0};
  beam->m_vRotate.z = shape.angle;
  beam->m_vCollide = {20, shape.length, 0};
  beam->m_fAP = 1;
  beam->m_iLifeTicks = row < 4 ? 25 : 30;
  // OnDeactive ignores the life ticks of a shot that is not armed, so without this the beam would
  // not end after them.
  beam->m_iLifeArmed = 1;
  // The beam is long and turned, so touching must be tested with its oriented box and not with
  // upright rectangles.
  beam->m_bOBBCollide = 1;
  beam->m_bCollideFromFrame = 0;
  beam->m_iFinished = shape.visible ? 0 : 1;
  beam->m_iEndAtLastFrame = 0;
  beam->m_bJumpEnable = beam->m_bCollideBox = beam->m_bShootCollide = 0;
  beam->m_iMoveState = kMovesAsBeam;
}

// Zombie bombs roll to the opposing base and burst there.
void CXShoot::OnAnimationShoot() {
  const bool player = GetNameID() == objectName("Shoot-ID_SPRITE_ZOMBIEBOMB");
  if (!player && GetNameID() != objectName("eShoot-ID_SPRITE_ZOMBIEBOMB")) return;
  const int motion = m_XRenderDESC.iCurMotion;
  const float way = player ? 1.0f : -1.0f;
  if (motion == 0 && m_XRenderDESC.iAniCurFrame >= m_iFrameCount) {
    SetMotion(1);
    m_vDelta.x = 15 * way;
  }
  if (motion != 1) return;
  // Used when no base is found, and set apart for the two directions.
  float front = player ? 6000.0f : -1000.0f;
  const XBattleState* scene = GetBattleState();
  // The player's bombs look at the odd sides and the enemy's at the even ones. The first base that
  // exists is the goal.
  for (int side = player ? 1 : 0; scene != nullptr && side < kBattleSides; side += 2) {
    if (scene->m_pXBase[side] == nullptr) continue;
    // This is the edge of the base that faces the bomb: for a base at 5000 with width 200, a
    // player's bomb stops at 4900.
    front = scene->m_pXBase[side]->m_vTransform.x - way * scene->m_pXBase[side]->m_vCollide.x / 2;
    break;
  }
  // Multiplying both sides by the direction lets one comparison serve bombs that roll left and
  // right.
  if (m_vTransform.x * way > front * way) m_fHP = 0;
  if (m_fHP > 0) return;
  // Leaving motion 1 also keeps this part from running a second time.
  SetMotion(2);
  m_iHoldLastFrame = m_iEndAtLastFrame = 1;
  m_iLifeTicks = 0;
  // Disarmed, so that OnDeactive does not release the bomb at once now that its life is 0.
  m_iLifeArmed = 0;
  m_vDelta.x = 0;
  m_vCollide = {0, 0, 0};  // it has struck what it touched, and the cloud stays for a while
}
