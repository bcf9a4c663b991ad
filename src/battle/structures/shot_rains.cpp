/*
 * Runs special attacks step by step, each function expecting one call per tick of its shot. The
 * rains wait for exact ticks to note where the shot is, then drop groups of pieces through
 * DropPieces, which makes them with LeaveShot. Between calls their state lives in the shot:
 * m_iAttackStep is a row counter or a direction, and two parts of m_vTraceTarget hold the noted
 * places. BreakGround follows animation frames instead and throws up effects and extra strikes.
 */
#include "battle/structures/shot_rains.h"

#include <algorithm>

#include "battle/random.h"
#include "battle/structures/shot_make.h"
#include "render/sprite_sheet.h"
#include "ui/battle/battle_state.h"
#include "ui/battle/game_ui.h"

namespace {

constexpr int kRow = 5;  // a row of pieces every so many steps
constexpr int kPieces = 3;
constexpr float kDesignHeight = 640;

void End(CXShoot& shot) { shot.OnSendMessage(kMessageRelease, &shot); }

// Taking off half the spread lets offsets fall on both sides of zero.
float Jitter(int spread) { return static_cast<float>(RandomBelow(spread) - spread / 2); }

// Places that the rains remember: the trace flight reads only the y of its target.
float& FirstMark(CXShoot& shot) { return shot.m_vTraceTarget.x; }
// RainFragments takes zero here as not noted yet and goes on without a limit until it is set.
float& SecondMark(CXShoot& shot) { return shot.m_vTraceTarget.z; }

struct Rain {
  int sheet;  // 0: the shot's own
  int motion;
  PVRTVec3 spread;
  float power;  // of the shot's; 0: none
};

void DropPieces(CXShoot& shot, const PVRTVec3& at, const Rain& rain) {
  for (int i = 0; i < kPieces; ++i) {
    // The pieces are player shots whichever side the maker is on.
    CXShoot* piece = LeaveShot(shot, rain.motion, 0.7f, kPlayerShot);
    if (piece == nullptr) return;
    if (rain.sheet != 0) {
      piece->m_pBitmap = nullptr;
      piece->Create2D(rain.sheet);
      // LeaveShot chose the motion on the maker's sheet, so it is chosen again on the new one.
      piece->SetMotion(rain.motion);
    }
    // Replaces the place that LeaveShot copied, including its small step to the front.
    piece->m_vTransform = at + PVRTVec3{Jitter(static_cast<int>(rain.spread.x)),
                                        Jitter(static_cast<int>(rain.spread.y)),
                                        Jitter(static_cast<int>(rain.spread.z))};
    // LeaveShot gave the full AP; at a power of 0.25, 100 becomes 25, and at 0 nothing is left.
    piece->m_fAP = shot.m_fAP * rain.power;
    piece->m_bCollideBox = piece->m_bAreaCheck = 0;
    piece->m_bAttackExcept = piece->m_bAttackChance = 1;
    piece->m_ppTarget[ID_TARGET_OWNER] = shot.m_ppTarget[ID_TARGET_OWNER];
    piece->SetName("Shoot-Normal-Down");
  }
}

bool IsSpecialMotion(const CXShoot& shot) {
  return shot.m_XRenderDESC.iCurMotion == 188 || shot.m_XRenderDESC.iCurMotion == 189;
}

}  // namespace

void RainFragments(CXShoot& shot) {
  if (shot.m_iCurTick == 0) FirstMark(shot) = shot.m_vTransform.x;
  if (shot.m_iCurTick == 39) SecondMark(shot) = shot.m_vTransform.x;
  if (shot.m_iCurTick < 9) return;
  int& row = shot.m_iAttackStep;
  const PVRTVec3 at{FirstMark(shot) + static_cast<float>(row * 30), shot.m_vTransform.y + 280,
                    shot.m_vTransform.z};
  // Rows start at tick 9, so tick 39 is row 30, 900 past the first mark. If the shot had moved 800
  // by then, the rain ends at once; if 1000, it goes on until row 34, at 1020.
  if (SecondMark(shot) != 0 && at.x > SecondMark(shot)) return End(shot);
  if (row % kRow == 0) DropPieces(shot, at, {0, 188, {200, 300, 80}, 0.25f});
  ++row;
}

// Stops at tick 19, plays motion 188 to its last frame, then falls in motion 189 until it is 960
// past the noted height. Pieces drop along a line at that height, which stays put while the shot
// falls.
void RainFallingFragments(CXShoot& shot) {
  if (shot.m_iCurTick == 19) {
    shot.m_vDelta = {0, 0, 0};
    shot.SetMotion(188);
    FirstMark(shot) = shot.m_vTransform.y;
  }
  const float height = FirstMark(shot);
  // Read once, so the tick that switches to 189 does not yet start the fall.
  const int motion = shot.m_XRenderDESC.iCurMotion;
  if (motion == 188 && shot.m_XRenderDESC.iAniCurFrame >= shot.m_iFrameCount - 1) {
    shot.SetMotion(189);
    shot.SetPlayWave(58);
  } else if (motion == 189) {
    shot.m_vDelta.y = 20;
    if (shot.m_vTransform.y > height + kDesignHeight * 1.5f) return End(shot);
  }
  if (!IsSpecialMotion(shot) || shot.m_iCurTick < 20) return;
  int& row = shot.m_iAttackStep;
  const float half = shot.m_vScale.x * 800;
  const PVRTVec3 at{shot.m_vTransform.x - half + static_cast<float>(row * 50), height - 50,
                    shot.m_vTransform.z};
  // At scale 1 the line runs from -800 to 800 in steps of 50. Every fifth row drops, rows 0 to 30,
  // which makes 7 groups 250 apart. Past the end only the pieces stop; the shot flies on.
  if (at.x > shot.m_vTransform.x + half) return;
  if (row % kRow == 0) DropPieces(shot, at, {589, 2, {100, 100, 80}, 0});
  ++row;
}

void RainSweepingFragments(CXShoot& shot) {
  constexpr float kHalf = 886, kSpeed = 25;
  // Here the step is no counter but the direction, 1 or -1, kept in the shot between calls.
  int& way = shot.m_iAttackStep;
  if (shot.m_iCurTick == 19) {
    shot.m_vDelta = {0, 0, 0};
    shot.SetMotion(188);
    FirstMark(shot) = shot.m_vTransform.x;
    way = 1;
    shot.m_iEndAtLastFrame = 1;
  }
  // The shot stands for ten ticks after its motion begins, then sweeps.
  if (shot.m_iCurTick == 29) shot.m_vDelta.x = kSpeed * static_cast<float>(way);
  if (shot.m_XRenderDESC.iCurMotion != 188) return;
  shot.SetPlayWave(58, 2);
  if (shot.m_XRenderDESC.iAniCurFrame >= 34) {
    shot.m_vDelta = {0, 0, 0};
    return;
  }
  const float middle = FirstMark(shot);
  if (std::abs(shot.m_vTransform.x - middle) > kHalf) {
    // Putting it back on the limit before turning keeps the next tick inside; left outside, it
    // could turn again at once. From the middle, 36 steps of 25 make 900, which is cut to 886.
    shot.m_vTransform.x = std::clamp(shot.m_vTransform.x, middle - kHalf, middle + kHalf);
    way = -way;
    shot.m_vDelta.x = kSpeed * static_cast<float>(way);
  }
  // Five ticks at speed 25 put the groups 125 apart.
  if (shot.m_iCurTick % kRow != 0) return;
  PVRTVec3 at = shot.m_vTransform;
  at.y += shot.m_vScale.y * 560;
  DropPieces(shot, at, {590, 2, {100, 100, 80}, 0});
}

namespace {

constexpr int kBreakFrames[] = {19, 21, 23, 25, 27};

void ThrowUp(CXFx& piece, const CXShoot& shot, int index) {
  constexpr float kForce = 1.75f;
  // The bound stays at least 1 even for a piece without frames.
  piece.m_XRenderDESC.iAniCurFrame = RandomBelow(std::max(piece.m_iFrameCount, 1));
  const float scale = 0.2f + static_cast<float>(RandomBelow(100)) * 0.003f;
  piece.m_vScale = {scale, scale, scale};
  // Fans the pieces out: indexes 0, 1 and 2 give -0.5, 0 and 0.5 before the random part and a
  // tenth of the shot's own speed.
  piece.m_vDelta.x = static_cast<float>(index * 2 - 2) * 0.25f +
                     static_cast<float>(RandomBelow(6) - 3) + shot.m_vDelta.x * 0.1f;
  piece.m_fJumpUp = static_cast<float>(RandomBelow(10) + 2) * kForce;
  piece.m_vJumpStep.y = static_cast<float>(RandomBelow(10) + 20) * kForce;
  piece.m_vSpeed.y = static_cast<float>(RandomBelow(10) + 10) * kForce;
  piece.m_bDamageEnable = 1;
  piece.m_bHoldLastFrame = 1;
  piece.m_iDeleteTick = 0;
  piece.m_bDeleteAnimationEnd = 0;
  piece.m_bJumpCountEnable = 1;
  piece.m_iJumpCountMax = 2;
  const int roll = RandomBelow(100);
  // One axis spins: x or y for 35 rolls in a hundred each, z for the other 30.
  piece.m_vRotateSpeed[roll < 35 ? 0 : roll < 70 ? 1 : 2] = static_cast<float>(RandomBelow(50));
}

void TearGround(CXShoot& shot, int frame) {
  // The tear runs forward with the animation: frame 19 lies 250 ahead, frame 27 lies 650.
  const float ahead = shot.GetRotateY() * static_cast<float>(frame * 50 - 700);
  for (int i = 0; i < 2 * kPieces; ++i) {
    // The first three pieces are small and thrown up; the other three stay where they are put,
    // slightly enlarged.
    const bool small = i < kPieces;
    CXFx* piece = LeaveEffect(shot, small ? 11 : 10);
    if (piece == nullptr) return;
    piece->m_vTransform += PVRTVec3{ahead + Jitter(50), Jitter(10), Jitter(50)};
    piece->m_XRenderDESC.m_iFlip = RandomBelow(2);
    if (small)
      ThrowUp(*piece, shot, i);
    else
      piece->m_vScale = {1.1f, 1.1f, 1.1f};
  }
}

void StrikeAhead(CXShoot& shot, int frame) {
  constexpr int kHero = 53;
  const XBattleState* scene = GetBattleState();
  VXSPRITE* sheet = scene != nullptr ? scene->GetWeaponSheet(kHero) : nullptr;
  // Only a shot scaled to 1.2 or more strikes, and only while the hero's weapon sheet can be had.
  if (shot.m_vScale.x < 1.2f || sheet == nullptr) return;
  CXShoot* strike = LeaveShot(shot, 0, 0.6f);
  if (strike == nullptr) return;
  strike->m_pBitmap = nullptr;
  strike->Create2D(sheet);
  strike->SetMotion(0);
  // Strikes outrun the torn ground: 200 ahead at frame 19, 1240 at frame 27.
  strike->m_vTransform.x += shot.GetRotateY() * static_cast<float>(frame * 130 - 2270);
  // Hardly any power: it throws about whom it hits, until its HP are used up.
  strike->m_fAP = 1;
  strike->m_fHP = strike->m_fFullHP = shot.m_fFullHP * 0.5f;
  strike->m_iHitMode = kShootHitHP;
  strike->m_iHitTiles = strike->m_iLandEffect = 1;
  strike->m_iAttackKind = 2;
  strike->m_bAttackChance = 1;
  strike->m_iAttackEffect = shot.m_iAttackEffect;
  strike->SetName("Hero53-Shoot03");
}

}  // namespace

void BreakGround(CXShoot& shot) {
  constexpr int kLimited = 1;
  shot.SetPlayWave(46, 5, 0, kLimited);
  shot.SetPlayWave(31, 17, 0, kLimited);
  for (const int frame : kBreakFrames) shot.SetPlayWave(21, frame, 0, kLimited);
  // A frame can last several ticks; acting on its first alone keeps the pieces from being made
  // again on each.
  if (shot.m_iFrameTick != 0) return;
  const int frame = shot.m_XRenderDESC.iAniCurFrame;
  if (frame == 1)
    if (CXFx* crack = LeaveEffect(shot, 9)) {
      crack->m_bHoldLastFrame = 1;
      crack->m_bReleaseUnits = 1;
    }
  if (std::find(std::begin(kBreakFrames), std::end(kBreakFrames), frame) == std::end(kBreakFrames))
    return;
  TearGround(shot, frame);
  StrikeAhead(shot, frame);
}
