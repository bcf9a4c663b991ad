/*
 * Runs what a unit's type does in the current frame of its motion and then deals with the hold it
 * may have on another unit. OnMoveAnimation turns the type id into a member function through
 * FindFrames, which indexes a table for heroes and searches sorted ranges for the rest, and calls
 * it on the unit. The work shared by all types follows, whether or not a function was found.
 * Damage is handled before the check for a damage motion, so a hit that sets such a motion there
 * frees the held unit in the same call. ReleaseGrab then resets both sides of the hold.
 */
#include <algorithm>

#include "battle/units/player.h"

namespace {

using AttackFrames = void (CXPlayer::*)();

// The attack frames of heroes 1 to 53.
constexpr AttackFrames kHeroFrames[] = {
    // clang-format off
    &CXPlayer::SetPlayerAttack01, &CXPlayer::SetPlayerAttack02, &CXPlayer::SetPlayerAttack03,
    &CXPlayer::SetPlayerAttack04, &CXPlayer::SetPlayerAttack05, &CXPlayer::SetPlayerAttack06,
    &CXPlayer::SetPlayerAttack07, &CXPlayer::SetPlayerAttack08, &CXPlayer::SetPlayerAttack09,
    &CXPlayer::SetPlayerAttack10, &CXPlayer::SetPlayerAttack11, &CXPlayer::SetPlayerAttack12,
    &CXPlayer::SetPlayerAttack13, &CXPlayer::SetPlayerAttack14, &CXPlayer::SetPlayerAttack15,
    &CXPlayer::SetPlayerAttack16, &CXPlayer::SetPlayerAttack17, &CXPlayer::SetPlayerAttack18,
    &CXPlayer::SetPlayerAttack19, &CXPlayer::SetPlayerAttack20, &CXPlayer::SetPlayerAttack21,
    &CXPlayer::SetPlayerAttack22, &CXPlayer::SetPlayerAttack23, &CXPlayer::SetPlayerAttack24,
    &CXPlayer::SetPlayerAttack25, &CXPlayer::SetPlayerAttack26, &CXPlayer::SetPlayerAttack27,
    &CXPlayer::SetPlayerAttack28, &CXPlayer::SetPlayerAttack29, &CXPlayer::SetPlayerAttack30,
    &CXPlayer::SetPlayerAttack31, &CXPlayer::SetPlayerAttack32, &CXPlayer::SetPlayerAttack33,
    &CXPlayer::SetPlayerAttack34, &CXPlayer::SetPlayerAttack35, &CXPlayer::SetPlayerAttack36,
    &CXPlayer::SetPlayerAttack37, &CXPlayer::SetPlayerAttack38, &CXPlayer::SetPlayerAttack39,
    &CXPlayer::SetPlayerAttack40, &CXPlayer::SetPlayerAttack41, &CXPlayer::SetPlayerAttack42,
    &CXPlayer::SetPlayerAttack43, &CXPlayer::SetPlayerAttack44, &CXPlayer::SetPlayerAttack45,
    &CXPlayer::SetPlayerAttack46, &CXPlayer::SetPlayerAttack47, &CXPlayer::SetPlayerAttack48,
    &CXPlayer::SetPlayerAttack49, &CXPlayer::SetPlayerAttack50, &CXPlayer::SetPlayerAttack51,
    &CXPlayer::SetPlayerAttack52, &CXPlayer::SetPlayerAttack53,
    // clang-format on
};

// Those of enemies, droids, bugs and devils, by ranges of type ids in rising order.
struct FramesRow {
  // Both ends belong to the range, so a row for one type repeats its id.
  int iFirst, iLast;
  AttackFrames pFrames;
};
// Rows must stay sorted by iFirst and must not overlap, because FindFrames halves its way through
// them. Gaps are allowed: 131, 138, 145 and 155 have no row, and such types get no frames.
constexpr FramesRow kFrames[] = {
    {106, 108, &CXPlayer::SetEnemyAttack01},  {109, 109, &CXPlayer::SetEnemyAttack04},
    {110, 110, &CXPlayer::SetEnemyAttack01},  {111, 111, &CXPlayer::SetEnemyAttack06},
    {112, 112, &CXPlayer::SetEnemyAttack07},  {113, 113, &CXPlayer::SetEnemyAttack01},
    {114, 114, &CXPlayer::SetEnemyAttack09},  {115, 115, &CXPlayer::SetEnemyAttack10},
    {116, 116, &CXPlayer::SetEnemyAttack11},  {117, 117, &CXPlayer::SetEnemyAttack01},
    {118, 118, &CXPlayer::SetEnemyAttack13},  {119, 119, &CXPlayer::SetEnemyAttack14},
    {120, 120, &CXPlayer::SetEnemyAttack15},  {121, 121, &CXPlayer::SetEnemyAttack16},
    {122, 122, &CXPlayer::SetEnemyAttack17},  {123, 123, &CXPlayer::SetEnemyAttack14},
    {124, 124, &CXPlayer::SetEnemyAttack15},  {125, 125, &CXPlayer::SetEnemyAttack16},
    {126, 126, &CXPlayer::SetEnemyAttack17},  {127, 129, &CXPlayer::SetEnemyAttack01},
    {130, 130, &CXPlayer::SetEnemyAttack04},  {132, 132, &CXPlayer::SetEnemyAttack06},
    {133, 133, &CXPlayer::SetEnemyAttack07},  {134, 136, &CXPlayer::SetEnemyAttack01},
    {137, 137, &CXPlayer::SetEnemyAttack04},  {139, 139, &CXPlayer::SetEnemyAttack06},
    {140, 140, &CXPlayer::SetEnemyAttack07},  {141, 141, &CXPlayer::SetEnemyAttack36},
    {142, 142, &CXPlayer::SetEnemyAttack37},  {143, 143, &CXPlayer::SetEnemyAttack38},
    {144, 144, &CXPlayer::SetEnemyAttack39},  {146, 148, &CXPlayer::SetEnemyAttack01},
    {149, 149, &CXPlayer::SetEnemyAttack04},  {150, 150, &CXPlayer::SetEnemyAttack01},
    {151, 151, &CXPlayer::SetEnemyAttack06},  {152, 152, &CXPlayer::SetEnemyAttack07},
    {153, 153, &CXPlayer::SetEnemyAttack01},  {154, 154, &CXPlayer::SetEnemyAttack09},
    {156, 156, &CXPlayer::SetEnemyAttack14},  {157, 157, &CXPlayer::SetEnemyAttack15},
    {158, 158, &CXPlayer::SetEnemyAttack16},  {159, 159, &CXPlayer::SetEnemyAttack17},
    {160, 160, &CXPlayer::SetEnemyAttack36},  {161, 161, &CXPlayer::SetEnemyAttack37},
    {162, 162, &CXPlayer::SetEnemyAttack38},  {163, 163, &CXPlayer::SetEnemyAttack39},
    {207, 207, &CXPlayer::SetEnemyAttack102}, {208, 208, &CXPlayer::SetEnemyAttack103},
    {209, 209, &CXPlayer::SetEnemyAttack104}, {306, 307, &CXPlayer::SetEnemyAttack01},
    {308, 308, &CXPlayer::SetEnemyAttack203}, {309, 309, &CXPlayer::SetEnemyAttack204},
    {310, 310, &CXPlayer::SetEnemyAttack205}, {311, 311, &CXPlayer::SetEnemyAttack206},
    {312, 312, &CXPlayer::SetEnemyAttack01},  {313, 313, &CXPlayer::SetEnemyAttack208},
    {406, 420, &CXPlayer::SetEnemyAttack301}, {715, 716, &CXPlayer::SetEnemyAttack01},
    {717, 717, &CXPlayer::SetEnemyAttack04},  {718, 718, &CXPlayer::SetEnemyAttack01},
    {719, 719, &CXPlayer::SetEnemyAttack06},  {720, 720, &CXPlayer::SetEnemyAttack07},
    {721, 721, &CXPlayer::SetEnemyAttack01},  {722, 722, &CXPlayer::SetEnemyAttack09},
    {723, 723, &CXPlayer::SetDroidsAttack09}, {724, 724, &CXPlayer::SetDroidsAttack10},
    {725, 726, &CXPlayer::SetEnemyAttack01},  {727, 727, &CXPlayer::SetEnemyAttack203},
    {728, 728, &CXPlayer::SetEnemyAttack204}, {729, 729, &CXPlayer::SetEnemyAttack205},
    {730, 730, &CXPlayer::SetEnemyAttack206}, {731, 731, &CXPlayer::SetEnemyAttack01},
    {732, 732, &CXPlayer::SetEnemyAttack208}, {733, 733, &CXPlayer::SetEnemyAttack209},
    {734, 734, &CXPlayer::SetEnemyAttack210}, {735, 749, &CXPlayer::SetEnemyAttack301},
};

// Returns null for a type without frames, so the caller must test the result before calling
// through it.
AttackFrames FindFrames(int type) {
  // Hero ids start at 1 and the table at 0, so type 53 reads entry 52. Entries must therefore stay
  // in the order of the ids.
  if (type >= 1 && type <= static_cast<int>(std::size(kHeroFrames))) return kHeroFrames[type - 1];
  // Finds the first row that starts above the type, so only the row before it can hold the type.
  // Type 107 finds the row at 109, steps back to 106 to 108 and matches.
  const auto* row = std::upper_bound(std::begin(kFrames), std::end(kFrames), type,
                                     [](int id, const FramesRow& r) { return id < r.iFirst; });
  // Types outside the hero range and below 106, such as 0 or 60, have no row before them; stepping
  // back would leave the array.
  if (row == std::begin(kFrames)) return nullptr;
  --row;
  // The upper end still has to be checked: 131 steps back to the row for 130, which ends too
  // early, and yields null.
  return type <= row->iLast ? row->pFrames : nullptr;
}

}  // namespace

// What the unit's kind does in the current frame of its motion.
void CXPlayer::OnMoveAnimation() {
  // Without a state the vehicle parts and the damage are skipped too, not just the attack frames.
  if (!m_pXState) return;
  if (IsGroupPlayer()) {
    m_vRotate.z = 0;
    // A type without frames skips only this call; the boss attacks below still run.
    if (const AttackFrames frames = FindFrames(m_iType)) (this->*frames)();
    SetBossAttackFactory();
  }
  OnMoveVehicleMotionParts();
  SetPlayerMoveDamaged();
  // At zero health the hold is not released here, even in a damage motion.
  if (m_fHP != 0 && IsAnimationDamage()) ReleaseGrab();
}

// A unit that is hit lets go of the one it holds.
void CXPlayer::ReleaseGrab() {
  // The local pointer keeps the held unit reachable until both sides are reset. An empty slot
  // means nothing is held, and the unit's own motion and speed stay untouched.
  CXPlayer* held = m_ppTarget[ID_TARGET_GRAP];
  if (!held) return;
  m_vDelta = {0, 0, 0};
  held->ComeFree();
  m_ppTarget[ID_TARGET_GRAP] = nullptr;
  SetMotion(1);
}

// Called on the held unit, not on its holder. It replaces the whole damage motion record with a
// default one, so nothing of the hold remains in it.
void CXPlayer::ComeFree() {
  m_XMotionDamage = {};
  m_fJumpDown = 180;
  SetMotion(1);
  SetTargetAnimation(0);
}
