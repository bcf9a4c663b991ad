#include <array>
#include <cstdint>

#include "battle/id_list.h"
#include "battle/units/player.h"
#include "data/state_loader.h"

namespace {

enum MotionClass {
  kStandWalk,
  kStand,
  kJump,
  kLanding,
  kObjects,
  kObjectsStand,
  kObjectsWalk,
  kObjectJump,
  kAttackObjectJump,
  kAttackShoot,
  kLadder,
  kRiding,
  kGuardLand,
  kGuardAir,
  kGuardCrush,
  kHit,
  kHitBase,
  kHitAir,
  kHitDownFlying,
  kHitObject,
  kHitNoDirection,
  kDown,
  kLieDown,
  kGetUp,
  kGrap,
  kAir,
  kAttack,
  kAttackBase,
  kAttackJump,
  kAttackAir,
  kAttackDash,
  kAttackWait,
  kAttackDelay,
  kAttackGrap,
  kAttackSpecial,
  kAttackDamaged,
  kAttackExcept,
  kAttackInvalidate,
  kInvincible,
  kClasses,
};

// The motions of each class.
struct MotionList {
  MotionClass iClass;
  const char* strMotions;  // ids and ranges of ids
};

constexpr MotionList kMotionLists[] = {
    {kStandWalk, "1-2 43-44 115 227-228 233-234 239-240 245-246 251-252"},
    {kStand, "1 43 44 227 233 239 245 251"},
    {kJump, "3-4 49-50"},
    {kLanding, "5 51"},
    {kObjects, "227-256"},
    {kObjectsStand, "227 233 239 245 251"},
    {kObjectsWalk, "228 234 240 246 252"},
    {kObjectJump, "230-231 236-237 242-243 248-249 254-255"},
    {kAttackObjectJump, "232 238 244 250 256"},
    {kAttackShoot, "235 238 241 244 247 250 253 256"},
    {kLadder, "194-196"},
    {kRiding, "139-140"},
    {kGuardLand, "37"},
    {kGuardAir, "133"},
    {kGuardCrush, "135-136"},
    {kHit, "12-19 21-23 25-26 28-29 90-98 131-132 201-210 222-223 461-466"},
    {kHitBase, "12-15"},
    {kHitAir, "16 201-203"},
    {kHitDownFlying, "15-19 96 206"},
    {kHitObject, "19 21 132"},
    {kHitNoDirection, "121-124 204-205"},
    {kDown, "15-19 24 27 30 32-36 38 42 99 101-102 104-106"},
    {kLieDown, "15-19 38 42 96 99 101-102 131-132 201-206 461 465-466"},
    {kGetUp, "20 100 103 116"},
    {kGrap, "131-132 207-221 461 463-464"},
    {kAir,
     "45-48 66-86 90-103 257-258 261-284 384-386 391-410 431 438 447 449-451 453-454 456-458"},
    {kAttack,
     "6-8 52 54 56 58 60-69 71 73 75 77 79 81-86 107-108 110-111 121-123 125-130 149-183 185-189 "
     "197-200 229 232 235 238 241 244 247 250 253 256 361-362 365-369 384-386 416 467-489"},
    {kAttackBase, "6-8 66-68 361-362 365-369 384-386"},
    {kAttackJump, "61-65 107-108 110-111 232 238 244 250 256"},
    {kAttackAir, "151-170"},
    {kAttackDash, "121-123"},
    {kAttackWait, "145-148 197 199"},
    {kAttackDelay, "51 128-129 145-148 171-173 177-179 190-191 197 199 251-252"},
    {kAttackGrap, "127 475-478"},
    {kAttackSpecial, "185-189"},
    {kAttackDamaged, "7-8 52 54 56 69 75 77 79 81 86"},
    {kAttackExcept, "61-65 107-108 110-111 126-127 472 481 489"},
    {kAttackInvalidate, "127-130 473 475-478"},
    {kInvincible, "86 127 139-140 362 369 473-475 477-478 482-484"},
};

constexpr int kMotions = 490;
using ClassBits = std::array<uint64_t, kMotions>;

// The classes of each motion, as bits: every unit asks several times a frame.
constexpr ClassBits kClassBits = [] {
  ClassBits bits{};
  for (const MotionList& list : kMotionLists) {
    ForEachID(list.strMotions, [&](int id) { bits[id] |= uint64_t{1} << list.iClass; });
  }
  return bits;
}();
static_assert(kClasses <= 64);

bool Is(MotionClass wanted, const CXPlayer* unit, int motion) {
  if (motion < 0) motion = unit->m_XRenderDESC.iCurMotion;
  return motion >= 0 && motion < kMotions && (kClassBits[motion] >> wanted & 1);
}

constexpr int kAttackSpecialXState = 126;

// Skill attacks, by the kind of the attack entry, and the skill that unlocks each.
constexpr struct {
  int iKind, iSkill;
} kSkillAttacks[] = {{150, 0}, {151, 1}, {152, 4}, {162, 5}, {172, 2}, {178, 3}};

}  // namespace

bool CXPlayer::IsAnimationStandWalk(int motion) const { return Is(kStandWalk, this, motion); }
bool CXPlayer::IsAnimationStand(int motion) const { return Is(kStand, this, motion); }
bool CXPlayer::IsAnimationJump(int motion) const { return Is(kJump, this, motion); }
bool CXPlayer::IsAnimationLanding(int motion) const { return Is(kLanding, this, motion); }
bool CXPlayer::IsAnimationObjects(int motion) const { return Is(kObjects, this, motion); }
bool CXPlayer::IsAnimationObjectsStand(int motion) const { return Is(kObjectsStand, this, motion); }
bool CXPlayer::IsAnimationObjectsWalk(int motion) const { return Is(kObjectsWalk, this, motion); }
bool CXPlayer::IsAnimationObjectJump(int motion) const { return Is(kObjectJump, this, motion); }
bool CXPlayer::IsAnimationAttackObjectJump(int motion) const {
  return Is(kAttackObjectJump, this, motion);
}
bool CXPlayer::IsAnimationAttackShoot(int motion) const { return Is(kAttackShoot, this, motion); }
bool CXPlayer::IsAnimationGuardLand(int motion) const { return Is(kGuardLand, this, motion); }
bool CXPlayer::IsAnimationGuardAir(int motion) const { return Is(kGuardAir, this, motion); }
bool CXPlayer::IsAnimationGuardCrush(int motion) const { return Is(kGuardCrush, this, motion); }
bool CXPlayer::IsAnimationHit(int motion) const { return Is(kHit, this, motion); }
bool CXPlayer::IsAnimationHitBase(int motion) const { return Is(kHitBase, this, motion); }
bool CXPlayer::IsAnimationHitAir(int motion) const { return Is(kHitAir, this, motion); }
bool CXPlayer::IsAnimationHitDownFlying(int motion) const {
  return Is(kHitDownFlying, this, motion);
}
bool CXPlayer::IsAnimationHitObject(int motion) const { return Is(kHitObject, this, motion); }
bool CXPlayer::IsAnimationHitNoDirection(int motion) const {
  return Is(kHitNoDirection, this, motion);
}
bool CXPlayer::IsAnimationGrap(int motion) const { return Is(kGrap, this, motion); }
bool CXPlayer::IsAnimationAir(int motion) const { return Is(kAir, this, motion); }
bool CXPlayer::IsAnimationAttackBase(int motion) const { return Is(kAttackBase, this, motion); }
bool CXPlayer::IsAnimationAttackJump(int motion) const { return Is(kAttackJump, this, motion); }
bool CXPlayer::IsAnimationAttackAir(int motion) const { return Is(kAttackAir, this, motion); }
bool CXPlayer::IsAnimationAttackDash(int motion) const { return Is(kAttackDash, this, motion); }
bool CXPlayer::IsAnimationAttackWait(int motion) const { return Is(kAttackWait, this, motion); }
bool CXPlayer::IsAnimationAttackDelay(int motion) const { return Is(kAttackDelay, this, motion); }
bool CXPlayer::IsAnimationAttackGrap(int motion) const { return Is(kAttackGrap, this, motion); }
bool CXPlayer::IsAnimationAttackSpecial(int motion) const {
  return Is(kAttackSpecial, this, motion);
}
bool CXPlayer::IsAnimationAttackDamaged(int motion) const {
  return Is(kAttackDamaged, this, motion);
}
bool CXPlayer::IsAnimationLadder() const { return Is(kLadder, this, -1); }
bool CXPlayer::IsAnimationRiding() const { return Is(kRiding, this, -1); }
bool CXPlayer::IsAnimationLieDown() const { return Is(kLieDown, this, -1); }

// The virtual one: equipment and others have attacks of their own.
bool CXPlayer::IsAnimationAttack(int motion) { return Is(kAttack, this, motion); }

bool CXPlayer::IsAnimationBasicMove(int motion) const {
  return (motion < 0 ? m_XRenderDESC.iCurMotion : motion) == 2;
}

bool CXPlayer::IsAnimationGuard(int motion) const {
  return IsAnimationGuardLand(motion) || IsAnimationGuardAir(motion);
}

bool CXPlayer::IsAnimationHitDown() const { return m_XRenderDESC.iCurMotion == 203; }

bool CXPlayer::IsAnimationDown(int motion) const {
  return IsGroupPlayer() && Is(kDown, this, motion);
}

bool CXPlayer::IsAnimationGetUp(int motion) const {
  return IsGroupPlayer() && Is(kGetUp, this, motion);
}

bool CXPlayer::IsAnimationDamage(int motion) const {
  return IsAnimationHit(motion) || IsAnimationDown(motion);
}

bool CXPlayer::IsAnimationAttackDashMove(int motion) const {
  return IsAnimationAttackDash(motion) || m_bAttackDashMove != 0;
}

bool CXPlayer::IsAnimationAttackInvincible(int motion) const {
  return (motion < 0 ? m_XRenderDESC.iCurMotion : motion) == 125;
}

// Skills: the second and third attack of heroes.
bool CXPlayer::IsAnimationAttackSkill(int motion) const {
  if (motion < 0) motion = m_XRenderDESC.iCurMotion;
  return (motion == 7 || motion == 8) && m_iUnitFamily == 0;
}

bool CXPlayer::IsAnimationAttackExcept() const {
  return m_bAttackExcept != 0 || (IsGroupPlayer() && Is(kAttackExcept, this, -1));
}

bool CXPlayer::IsAnimationAttackInvalidate() const {
  return IsGroupPlayer() && Is(kAttackInvalidate, this, -1);
}

bool CXPlayer::IsAnimationInvincible() const {
  return m_bInvincibleAttack != 0 || IsAnimationAttackSkill() || Is(kInvincible, this, -1);
}

bool CXPlayer::IsAnimationAttackSpecialXState(int index) const {
  return m_pXState && m_pXState->GetAttack(index)->iMotion == kAttackSpecialXState;
}

bool CXPlayer::IsAnimationAttackSkillUse(int index) {
  if (!m_pXState) return false;
  const int kind = m_pXState->GetAttack(index)->iMotion;
  for (const auto& attack : kSkillAttacks) {
    if (attack.iKind == kind) return IsAttackSkillUseLV(attack.iSkill);
  }
  return true;
}

bool CXPlayer::IsGuardLanding(int landed) {
  if (m_XRenderDESCPrev.iCurMotion != 37 || landed != 1) return false;
  SetMotion(1);
  return true;
}
