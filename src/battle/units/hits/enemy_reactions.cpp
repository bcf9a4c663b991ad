// How a unit takes the blows of enemies, of the player's droids, bugs and devils, and of a vehicle.

#include "battle/objects/create_obj.h"
#include "battle/objects/fx.h"
#include "battle/units/hits/knock_back.h"
#include "battle/units/player.h"
#include "battle/units/unit_place.h"
#include "data/state_loader.h"

namespace {

constexpr XKnock kShove{12, 1, 1, 10, {20}};
constexpr XKnock kPush{13, 3, 1, 50, Weighted(15)};
constexpr XKnock kThrow{18, 1, 1, 0, Weighted(30), 20, 20};

// Bosses throw everybody alike, whatever the weight.
void Launch(const XBlow& blow) {
  // Unlike the table throws, this fills the reaction by hand: 30 ticks at 20 per tick along the
  // blow's direction, with fixed numbers passed to Lift where RunOver and FallOn pass theirs
  // through GetWeight.
  CXPlayer& unit = blow.Unit;
  unit.m_iLastHitMotion = blow.Attacker.m_XRenderDESC.iCurMotion;
  unit.m_bTurnLock = 1;
  // The blow is const, but this assignment still goes through: it sets the motion that SetEnemyHit
  // was given by its caller.
  blow.iMotion = 16;
  XMotionDamage& reaction = unit.m_XMotionDamage;
  reaction.vDelta = {20 * blow.fDir, 0, 0};
  reaction.vLimit = {0, 0, 1};
  reaction.iTick = 1;
  reaction.iTickMax = 30;
  Lift(unit, 25, 10);
}

// Who strikes out of its guard only moves the unit, with the reaction that still runs.
void StrikeFromGuard(const XBlow& blow) { SlideOn(blow.Unit); }

void Infest(const XBlow& blow) {
  CXPlayer& unit = blow.Unit;
  // The throw comes before the effects, so a unit is still knocked back when either effect can't
  // be made.
  Throw(blow, {12, 1, 1, 120, {50}});
  if (AttachFx(blow, "Bugs09-Shoot-Fx") == nullptr) return;
  CXFx* burst = CXCreateObj::SetFx();
  if (burst == nullptr) return;
  burst->Create2D(blow.Attacker.m_pXSprite);
  burst->SetMotion(9);
  burst->m_vTransform = unit.m_vTransform;
  // Moves the burst by half the scaled collision height: with a height of 200 and a scale of 0.8
  // that is 0.5 * 200 * 0.8 = 80. The tiny step in z keeps it from sharing the unit's exact depth.
  burst->m_vTransform.y -= 0.5f * unit.m_vCollide.y * unit.m_vScale.y;
  burst->m_vTransform.z -= 0.001f;
  burst->m_XRenderDESC.m_iFlip = unit.m_XRenderDESC.m_iFlip;
  burst->m_vScale = {0.8f, 0.8f, 0.8f};
  burst->m_iDeleteTick = 0;
  burst->m_bHoldLastFrame = 0;
  burst->m_bDeleteAnimationEnd = 1;
}

void Stun(const XBlow& blow) {
  Throw(blow, {14, 3, 1, 50, {40}});
  StunOnGround(blow);
}

// ---- Devils: some frames of their first attack do more, by a roll.

struct XDevilBlow {
  // One row holds the special frames of one devil. Both frame ranges are inclusive, and a devil
  // with a single window simply repeats it; number 14 has two, 8 to 9 and 21 to 22.
  int iDevil;  // 0 to 14
  int iFrames[2][2];
  XKnock XThrow;
  bool bStun;
};

constexpr XDevilBlow kDevilBlows[] = {
    {8, {{17, 18}, {17, 18}}, {21, 1, 10, 150, Weighted(20)}, false},
    {9, {{7, 8}, {7, 8}}, {14, 1, 1, 50, Weighted(40)}, true},
    {10, {{15, 20}, {15, 20}}, {14, 1, 1, 1, Weighted(40)}, true},
    {11, {{8, 11}, {8, 11}}, {22, 1, 1, 1, Weighted(30), 0, 0, 23}, false},
    {12, {{8, 9}, {8, 9}}, {14, 1, 1, 150, Weighted(60)}, true},
    {13, {{8, 9}, {8, 9}}, {14, 1, 1, 100, Weighted(80)}, true},
    {14, {{8, 9}, {21, 22}}, {21, 1, 10, 150, Weighted(80)}, false},
};

void DevilAttack(const XBlow& blow) {
  const int devil = GetDevilNumber(blow.Attacker.m_iType),
            frame = blow.Attacker.m_XRenderDESC.iAniCurFrame;
  const auto in = [frame](const int(&range)[2]) { return frame >= range[0] && frame <= range[1]; };
  for (const XDevilBlow& row : kDevilBlows) {
    if (row.iDevil != devil || !(in(row.iFrames[0]) || in(row.iFrames[1]))) continue;
    // A failed roll leaves the loop instead of trying further rows, so the blow ends in the
    // ordinary push below. Devil 12 in frame 8 is stunned and thrown on success, but gets kWeak on
    // failure.
    if (!RollFinish(blow, 0)) break;
    if (row.bStun) StunOnGround(blow);
    Throw(blow, row.XThrow);
    return;
  }
  // Reached outside the special frames, after a failed roll, and by devils without a row. Devil 8
  // keeps a stronger push even then.
  constexpr XKnock kWeak{12, 1, 1, 10, Weighted(20)}, kStrong{12, 3, 1, 100, Weighted(15)};
  Throw(blow, devil == 8 ? kStrong : kWeak);
}

void DevilSkill(const XBlow& blow) {
  const int frame = blow.Attacker.m_XRenderDESC.iAniCurFrame;
  // The roll stands last, so it is drawn only for devil 14 in frames 10 and 11. The stun is an
  // extra; the push below follows in either case.
  if (GetDevilNumber(blow.Attacker.m_iType) == 14 && (frame == 10 || frame == 11) &&
      RollFinish(blow, 1)) {
    StunOnGround(blow);
  }
  Throw(blow, kPush);
}

// ---- The vehicle

void RunOver(const XBlow& blow) {
  CXPlayer& unit = blow.Unit;
  Throw(blow, {206, -1, -5, 0, Weighted(30)});
  // These settings and the lift must come after Throw, because they adjust the reaction it has
  // just started.
  unit.m_bTurnLock = 0;
  unit.m_XMotionDamage.vLimit = {0, 0, 1};
  Lift(unit, 25, unit.GetWeight(20));
}

void FallOn(const XBlow& blow) {
  Throw(blow, {18, 1, 1, 0, Weighted(30)});
  Lift(blow.Unit, 20, blow.Unit.GetWeight(20));
}

// Unit types as text: spaces separate the entries and a dash spans a range with both ends, so
// "106-108 110" means 106, 107, 108 and 110. The second column of the table uses the same form for
// the attacker's motions.
constexpr const char* kSoldiers =
    "106-108 110 113 117 127-129 134-136 146-148 150 153 306-307 312 715-716 718 721 725-726 731";
constexpr const char* kDevils = "406-420 735-749";

// The table is built on the first call and shared by later ones, so its rows can't depend on a
// single blow. Rows with an empty throw leave the movement to the function they name.
const XReactions& GetEnemyReactions() {
  static const XReactions reactions{
      {kSoldiers, "6", kShove},
      {kSoldiers, "7", kPush},
      {kSoldiers, "8", kThrow},
      {"109 130 137 149 308-311 313 717 727-730 732 734", "6", {12, 1, 1, 10, {10}}},
      {"111 132 139 151 719", "6", {25, 0.1f, 0.1f, 1, {10}, 0, 0, 26}},
      {"111 132 139 151 719", "7", kPush},
      {"112 116 133 140 152 720", "6", {22, 0.1f, 0.1f, 1, {10}, 0, 0, 23}},
      {"114 154 722", "6", {12, 3, 1, 50, Weighted(15)}},
      {"115", "6", {28, 0.1f, 0.1f, 1, {20}, 0, 0, 29}},
      {"118", "6", {}, ThrowUp},

      // Enemies that fight as heroes do
      {"119-121 123-125 156-158", "7", {}, ThrowUp, true},
      {"122 126 159", "7 52 54 56 58 60 69 71 73 75 77 79 81 85 86", {}, ThrowUp, true},
      {"121 125 142-143 158 161-162", "37 135", {}, StrikeFromGuard},
      {"141 160", "7", {28, 1, 1, 10, {20}, 0, 0, 29}, nullptr, true},
      {"142 161", "7 67", {}, Brand, true},
      {"143 162", "7", {25, 1, 1, 10, {20}, 0, 0, 26}, nullptr, true},
      {"144 163", "7 67", {12, 5, 1, 100, {20}}},

      {"207", "6-8 361-362 366", {}, Launch},
      {"208-209", "6-8 361-362 365-367", {}, Launch},
      {"723", "6", {}, Stun, true},
      {"733", "6", {}, Infest, true},
      {kDevils, "6", {}, DevilAttack},
      {kDevils, "7", {}, DevilSkill},
      {kDevils, "8", kThrow},

      {"638", "6", {12, 5, 1, 50, Weighted(15)}},
      {"638", "7", {}, RunOver},
      {"638", "61", {12, 5, 1, 150, Weighted(15)}},
      {"638", "107", {}, FallOn},
  };
  return reactions;
}

}  // namespace

// The blow refers to the attacker as a player, so the attacker must be non-null and convertible by
// AsPlayer. The motion is passed along so that a reaction such as Launch can change it.
void CXPlayer::SetEnemyHit(CXObj* attacker, float dir, int& motion) {
  GetEnemyReactions().React({*this, *attacker->AsPlayer(), dir, motion});
}
