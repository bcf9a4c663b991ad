// The devils: fifteen kinds, each as an enemy and as the player's troop.

#include <algorithm>

#include "app/surface.h"
#include "battle/objects/fx.h"
#include "battle/units/attacks/attack_frames.h"
#include "battle/units/unit_place.h"

namespace {

// Kinds count from 1 here. These two throw bombs, so Attack returns for them before the hit roll
// and the fury table.
constexpr int kBomber = 5;
constexpr int kLargeBomber = 8;

// Packs frame numbers into a mask, one bit each: Frames(3, 4) is 8 + 16 = 24, and Frames() is 0. A
// frame must lie from 0 to 31 to fit the mask.
template <class... Frame>
constexpr unsigned Frames(Frame... frame) {
  return ((1u << frame) | ... | 0u);
}

// Heavy walkers rest on some frames of their gait and slow down on others.
struct Gait {
  int first, last;
  unsigned rest, slow;
};
// Kinds 6, 10 and 12 have no row, so Pace leaves their speed as it is.
constexpr Gait kGaits[] = {
    {1, 5, Frames(3, 4, 9, 10), Frames(5, 11)},
    {7, 7, Frames(0, 1, 6), Frames(2, 5, 7)},
    {8, 8, Frames(0, 1, 2, 7, 8), Frames(3, 6, 9)},
    {9, 9, Frames(0, 1, 8, 12), Frames(2, 7, 9)},
    {11, 11, Frames(0, 1, 9, 10), Frames(2, 8, 11)},
    {13, 13, Frames(0, 1, 2, 7, 8, 9), Frames(3, 6, 10)},
    {14, 14, Frames(3, 4, 5, 10, 11), Frames(2, 6, 9, 12)},
    {15, 15, Frames(), Frames(3)},
};

// From these frames on nothing stops the attack.
struct Fury {
  int kind, motion, frame;
};
constexpr Fury kFuries[] = {{9, kAttack, 11}, {10, kAttack, 7}, {11, kAttack, 6}, {12, kAttack, 7},
                            {13, kAttack, 8}, {14, kAttack, 8}, {15, kAttack, 8}, {15, kSkill, 10}};

struct DevilSound {
  int first, last, motion;
  FrameSound sound;
  bool troopOnly = false;
};
// Kind 15 has two attack rows on different frames, so PlaySounds walks the whole table and does
// not stop at the first match.
constexpr DevilSound kSounds[] = {
    {1, 3, kAttack, {0, 5}},     {1, 3, kSkill, {0, 6}},          {4, 4, kAttack, {1, 8}},
    {5, 5, kAttack, {9, 9}},     {6, 6, kAttack, {11, 8}},        {7, 7, kAttack, {15, 9}},
    {7, 7, kSkill, {5, 5}},      {8, 8, kAttack, {18, 10}},       {9, 9, kAttack, {11, 17}},
    {9, 9, kSkill, {1, 7}},      {10, 10, kAttack, {11, 7}},      {10, 10, kSkill, {11, 7}, true},
    {11, 11, kAttack, {28, 14}}, {11, 11, kSkill, {28, 9}, true}, {12, 12, kAttack, {29, 7}},
    {12, 12, kSkill, {41, 10}},  {13, 13, kAttack, {80, 5}},      {14, 14, kAttack, {25, 5}},
    {15, 15, kAttack, {28, 8}},  {15, 15, kAttack, {28, 21}},     {15, 15, kSkill, {54, 9}},
};

// Troops of kinds 6 to 9 sometimes laugh instead.
constexpr int kFirstLaugh = 6;
constexpr int kLaughs[][2] = {{70, 71}, {71, 72}, {72, 70}, {70, 70}};

// More than a test: when it returns true the laugh has already been started, and the caller must
// drop its usual sound. The random roll stands last in the condition, so it is drawn only for a
// troop that could laugh.
bool IsLaughing(const CXPlayer& devil, const AttackFrames& frames, int kind) {
  const int row = kind - kFirstLaugh;
  // Kind 5 gives row -1 and kind 10 gives row 4. Both are refused before kLaughs is indexed.
  if (!IsDeckTroop(devil.m_iType) || frames.motion != kAttack || row < 0 ||
      row >= static_cast<int>(std::size(kLaughs)) || CXSurface::IsRandom(100, 92))
    return false;
  frames.PlayNow(kLaughs[row][CXSurface::IsRandom(100, 60) ? 0 : 1], kPlain);
  return true;
}

void PlaySounds(const CXPlayer& devil, const AttackFrames& frames, int kind) {
  for (const DevilSound& row : kSounds) {
    if (kind < row.first || kind > row.last || row.motion != frames.motion) continue;
    if (!frames.At(row.sound.iFrame) || (row.troopOnly && !IsDeckTroop(devil.m_iType))) continue;
    // IsLaughing has to come after the frame test, or it would roll for a laugh on every call of
    // the attack.
    if (!IsLaughing(devil, frames, kind)) frames.PlayNow(row.sound.iSound);
  }
}

// Offset and scale both follow the devil's size: at size 0.6 the dust gets a y offset of about 20
// and a scale of about 1.25.
void RaiseDust(const CXPlayer& devil, const AttackFrames& frames) {
  const PVRTVec3 feet = PVRTVec3{0, 20, -0.001f} * (frames.size * 1.66666f);
  CXFx* dust = frames.Effect(9, feet);
  if (dust == nullptr) return;
  dust->m_vScale = PVRTVec3(frames.size * 2.08333f);
  dust->m_bHoldLastFrame = 1;
  dust->m_XRenderDESC.m_iFlip = devil.m_XRenderDESC.m_iFlip;
}

void Pace(CXPlayer& devil, const AttackFrames& frames, int kind) {
  constexpr int kStamping = 6;
  if (kind == kStamping && frames.At(4)) RaiseDust(devil, frames);
  // Frames past 31 share bit 31, which no gait sets, so they walk at full speed and the shift
  // stays in range.
  const unsigned now = 1u << std::min(frames.frame, 31);
  for (const Gait& gait : kGaits) {
    if (kind < gait.first || kind > gait.last) continue;
    // Rest wins over slow. Kind 9 keeps a hundredth of its speed on frame 8, half on frame 9 and
    // all of it on frame 10. Starting from the saved speed keeps the cuts from piling up.
    const float part = gait.rest & now ? 0.01f : gait.slow & now ? 0.5f : 1;
    devil.m_fMoveSpeed = devil.m_fMoveSpeedSaved * part;
  }
}

void ThrowBomb(const CXPlayer& devil, const AttackFrames& frames, bool large) {
  CXShoot* bomb = frames.Fire({.name = "Enemy305-Shoot01",
                               .motion = frames.motion == kAttack ? 9 : 10,
                               .offset = large ? PVRTVec3{300, -154, 0} : PVRTVec3{150, -90, 0},
                               .speed = {large ? 55 : 45, 0},
                               .flip = true,
                               .life = {60, 0, 0},
                               .range = large ? 800.0f : 750.0f,
                               .fullHP = 3,
                               .sturdy = true,
                               .effect = true,
                               .burst = 11});
  if (bomb == nullptr) return;
  bomb->m_iDuplicateMotion01 = 3;
  bomb->m_XRenderDESC.m_fAlpha = 255;
  bomb->m_iColoredAlphaMode = devil.m_iColoredAlphaMode;
  bomb->m_vColoredAlpha = devil.m_vColoredAlpha;
}

void Attack(CXPlayer& devil, const AttackFrames& frames, int kind) {
  frames.StandStill();
  // Cleared on each call, so the fury loop below has to set the chance again for as long as the
  // fury lasts.
  devil.m_bAttackChance = devil.m_bInvincibleAttack = 0;
  devil.m_iAttackEffect = -1;
  if (kind == kBomber || kind == kLargeBomber) {
    const bool large = kind == kLargeBomber;
    if (!frames.At(large ? 10 : 9)) return;
    frames.Roll();
    return ThrowBomb(devil, frames, large);
  }
  frames.RollHit();
  for (const Fury& fury : kFuries) {
    if (fury.kind != kind || fury.motion != frames.motion || frames.frame < fury.frame) continue;
    devil.m_bAttackChance = 1;
    frames.Invincible(fury.frame);
  }
}

}  // namespace

// Walking only changes the pace. Attack and skill share one path, the hit or bomb first and the
// sounds after it, and the tables tell the two motions apart where they differ.
void CXPlayer::SetEnemyAttack301() {
  const AttackFrames frames(*this, AttackFrames::kTroop);
  const int kind = GetDevilNumber(m_iType) + 1;
  if (frames.motion == kWalk) Pace(*this, frames, kind);
  if (frames.motion != kAttack && frames.motion != kSkill) return;
  Attack(*this, frames, kind);
  PlaySounds(*this, frames, kind);
}
