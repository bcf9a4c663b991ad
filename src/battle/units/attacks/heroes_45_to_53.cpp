/*
 * Runs the attacks of heroes 45 to 53 frame by frame. Each SetPlayerAttack method builds an
 * AttackFrames from the unit, switches on its motion, hands Play a table of number pairs and asks
 * for the hit. In chosen frames it then fires shots, throws debris or adds effects. The methods
 * keep no state of their own: what is due follows from the current frame and tick and from fields
 * of the unit, so the frame tests decide how often something is created. What Fire and Effect
 * return may be null and is checked before it is changed.
 */
#include "battle/objects/fx.h"
#include "battle/units/attacks/attack_frames.h"
#include "data/sheet_ids.h"
#include "platform/log.h"
#include "render/sprite_sheet.h"
#include "ui/battle/battle_state.h"
#include "ui/battle/game_ui.h"

namespace {

// Gives null when no battle state exists. Otherwise the battle state decides which sheet belongs
// to the number.
VXSPRITE* WeaponSheet(int hero) {
  const XBattleState* scene = GetBattleState();
  return scene != nullptr ? scene->GetWeaponSheet(hero) : nullptr;
}

// Takes the result of Fire as it comes: a null shot is skipped, so callers need no check of their
// own.
void LogPower(const CXShoot* shot) {
  if (shot == nullptr) return;
  platform::log("((CXShoot*)pObj)->m_fAP, %.2f", shot->m_fAP);
  platform::log("((CXShoot*)pObj)->m_fHP, %.2f", shot->m_fHP);
}

// Without a target the attack ends after this frame.
void EndWithoutTarget(CXPlayer& hero, const AttackFrames& frames, int last) {
  // GetAttackContinueFrameEnd is true without a target, and also when the target is a battleship
  // box. Frame 0 clears the end frame first, so that a cut made by an earlier attack does not
  // shorten this one. With last = 16, a shot planned for frame 24 lies behind the cut.
  if (frames.frame == 0) hero.m_iMotionEndFrame = 0;
  if (frames.frame == last && hero.GetAttackContinueFrameEnd()) hero.m_iMotionEndFrame = last;
}

// Centres the random number on zero. Half the width is taken off as a float, so odd widths keep
// their half: width 5 and a draw of 0 give -2.5.
float Spread(int width) { return static_cast<float>(RandomBelow(width)) - width / 2.0f; }

// A piece of ground that flies up, falls, bounces and lies still.
struct Debris {
  // Callers fill this by position, so the order of the fields matters: {270, 250, 70, 50, 0.8f}
  // leaves jump at 1, bounces at 2 and rise at 0.
  float ahead;
  // Full extents of the random scatter on x, y and z, centred on the starting point: a width of
  // 250 reaches about 125 to either side.
  int width, height, depth;
  float scale;
  float jump = 1;
  int bounces = 2;
  // Taken off y. As y grows downwards, a larger value starts the pieces higher.
  float rise = 0;
};

// One call throws up to three pieces. The amount of debris in an attack therefore depends on how
// often the caller's frame test lets it through.
void ThrowDebris(const CXPlayer& hero, const AttackFrames& frames, const Debris& kind) {
  constexpr int kMotion = 11, kPieces = 3;
  const VXSPRITE* sheet = hero.m_pXSprite;
  // The pieces are drawn from motion 11 of the hero's own sheet, so the sheet needs at least 12
  // motions. With fewer, the attack goes on without debris.
  if (sheet == nullptr || sheet->nSprCount <= kMotion) return;
  for (int i = 0; i < kPieces; ++i) {
    CXFx* piece = frames.Effect(kMotion, {kind.ahead, 0, -0.15f});
    // A failed piece ends the loop; pieces thrown before it stay.
    if (piece == nullptr) return;
    // The frames of the motion serve as different looks of a piece: one is picked at random, and
    // it stays because the animation is switched off below.
    piece->m_XRenderDESC.iAniCurFrame = RandomBelow(piece->m_iFrameCount);
    piece->m_vTransform +=
        PVRTVec3{Spread(kind.width), Spread(kind.height) - kind.rise, Spread(kind.depth)};
    // The size varies upwards from the given scale: 0.8 becomes 0.8 to about 1.1.
    piece->m_vScale = PVRTVec3(kind.scale + RandomBelow(100) * 0.003f);
    piece->m_XRenderDESC.m_iFlip = RandomBelow(2);
    piece->m_bAnimationEnable = 0;
    Toss(*piece, i, kPieces, {.fForce = kind.jump, .iBounces = kind.bounces});
  }
}

}  // namespace

void CXPlayer::SetPlayerAttack45() {
  const AttackFrames frames(*this, AttackFrames::kLateHero);
  switch (frames.motion) {
    case kAttack:
      frames.Play({{32, 5}, {32, 7}, {32, 9}, {32, 11}, {32, 13}, {32, 15}});
      return frames.Hit();
    case kSkill:
      // The sixteen pairs go in as two calls of eight. Both run before the hit.
      frames.Play({{1, 4}, {2, 7}, {4, 10}, {18, 14}, {20, 19}, {32, 29}, {32, 30}, {32, 31}});
      frames.Play({{32, 32}, {32, 35}, {32, 36}, {32, 37}, {32, 38}, {32, 42}, {32, 43}, {32, 44}});
      return frames.BreakingHit();
    case kSecondSkill: {
      frames.Play({{0, 1}, {73, 6}, {25, 11}, {14, 15}, {29, 19}, {49, 23}});
      frames.BreakingHit(3);
      if (!frames.At({20, 24})) return;
      // One description serves two shots. Frame 20 gives a moving one, 670 ahead with speed 35 and
      // AP 0.3; frame 24 gives a standing one, 950 ahead with AP 0.5.
      const bool wave = frames.frame == 20;  // it runs ahead of the strike
      CXShoot* shot = frames.Fire({.name = wave ? "" : "Hero45-Shoot-03",
                                   .motion = wave ? 1 : 0,
                                   .offset = {wave ? 670.0f : 950.0f, 0, 0},
                                   .speed = {wave ? 35.0f : 0.0f, 0},
                                   .size = 1,
                                   .flip = true,
                                   .life = kPlayOnce,
                                   .AP = wave ? 0.3f : 0.5f,
                                   .fullHP = wave ? 0.3f : 0.5f,
                                   .chance = 1,
                                   .except = 2,
                                   .effect = true,
                                   .landEffect = 0,
                                   .drift = 0},
                                  WeaponSheet(45));
      if (shot == nullptr) return;
      // Replaces the height that Fire gave, so the shot lies on the floor line wherever the hero
      // is. It has to come after Fire.
      shot->m_vTransform.y = kFloorLine;
      if (wave) shot->m_vTransform.z += 0.3f;
      return LogPower(shot);
    }
  }
}

void CXPlayer::SetPlayerAttack46() {
  const AttackFrames frames(*this, AttackFrames::kLateHero);
  switch (frames.motion) {
    case kAttack:
      frames.Play({{80, 4}, {18, 10}, {18, 14}});
      frames.Hit();
      // Two equal shots, in frames 10 and 14. The offset of -80 starts them above the hero's
      // position, since y grows downwards.
      if (frames.At({10, 14}))
        frames.Fire({.offset = {170, -80, 0},
                     .speed = {40, 0},
                     .scale = 0.9f,
                     .flip = true,
                     .life = {50, 0, 0},
                     .range = 792,
                     .effect = true,
                     .landEffect = 0});
      return;
    case kSkill: {
      // In front of the hero, and behind it to both sides
      constexpr PVRTVec3 kPlaces[] = {{150, 0, 5}, {-100, 0, 50}, {-100, 0, -50}};
      frames.Play({{36, 3}, {21, 7}, {80, 17}, {58, 23}});
      // The hit is asked for before the early return below, so it does not depend on the shots
      // being fired.
      frames.BreakingHit();
      // Without a target, or against a battleship box, the three shots are left out.
      if (!frames.At(7) || GetAttackContinueFrameEnd()) return;
      // The delays are 1, 8 and 15, in the order of kPlaces: the shot in front comes first, then
      // the two behind.
      for (int i = 0; i < 3; ++i)
        frames.Fire({.name = "Hero46-Shoot02",
                     .motion = 39,
                     .offset = kPlaces[i],
                     .flip = true,
                     .life = kPlayOnce,
                     .except = 2,
                     .effect = true,
                     .landEffect = 0,
                     .whole = true,
                     .delay = 7 * i + 1});
      return;
    }
    case kSecondSkill:
      frames.Play({{80, 1}, {15, 7}});
      frames.SkillHit(3);
      // Unlike the skill above, these shots are fired with or without a target.
      if (!frames.At(7)) return;
      // A row of five that runs away from the hero: x is 200, 370, 540, 710 and 880, z alternates
      // between -50 and 50, and the delays are 1, 4, 7, 10 and 13. The AP shares of 0.2 add up to
      // 1.
      for (int i = 0; i < 5; ++i)
        LogPower(frames.Fire({.name = "Hero46-Shoot-03",
                              .motion = 0,
                              .offset = {170 * i + 200, 0, 100 * (i % 2) - 50},
                              .grown = false,
                              .size = 1.2f,
                              .flip = true,
                              .life = kPlayOnce,
                              .AP = 0.2f,
                              .fullHP = 0.2f,
                              .chance = 1,
                              .except = 1,
                              .effect = true,
                              .landEffect = 0,
                              .delay = 3 * i + 1},
                             WeaponSheet(46)));
  }
}

// Fires no shots of its own here; the damage is left to Hit and BreakingHit. ReachDown is asked
// for in frames 33 to 35, after the last table entry.
void CXPlayer::SetPlayerAttack47() {
  const AttackFrames frames(*this, AttackFrames::kLateHero);
  switch (frames.motion) {
    case kAttack: frames.Play({{14, 4}, {0, 12}, {25, 18}}); return frames.Hit();
    case kSkill:
      frames.Play({{27, 3}, {80, 8}, {80, 11}, {11, 14}, {59, 20}, {58, 24}});
      frames.BreakingHit();
      if (frames.At({33, 34, 35})) frames.ReachDown();
  }
}

void CXPlayer::SetPlayerAttack48() {
  const AttackFrames frames(*this, AttackFrames::kLateHero);
  switch (frames.motion) {
    case kAttack: frames.Play({{37, 4}, {38, 8}}); return frames.Hit();
    case kSkill:
      frames.Play({{27, 5}, {37, 18}, {27, 27}, {38, 36}, {49, 44}});
      // Runs ahead of the target test below, so a missing target costs the skill its shot but not
      // this call.
      frames.BreakingHit();
      if (!frames.At(44) || GetAttackContinueFrameEnd()) return;
      LogPower(frames.Fire({.name = "Hero48-Shoot-02",
                            .motion = 0,
                            .offset = {530, 0, 0},
                            .size = 1.5f,
                            .flip = true,
                            .life = kPlayOnce,
                            .chance = 1,
                            .except = 2,
                            .effect = true,
                            .landEffect = 0},
                           WeaponSheet(48)));
  }
}

namespace {

// Eight blades of hero 49 that fall ahead, each angle twice.
void RainBlades(const AttackFrames& frames) {
  // kFirstFrame must match the first frame in which the skill of hero 49 calls this, because late
  // is counted from it. kBlades is twice kAngles, which makes two passes over the same angles.
  constexpr int kBlades = 8, kAngles = 4, kFirstFrame = 19;
  constexpr float kSpeed = 40;
  const int late = frames.frame - kFirstFrame;
  for (int i = 0; i < kBlades; ++i) {
    // Frame 19 gives 5, 20, 35 and 50 degrees. One frame later all are 5 higher, so the new blades
    // fall between the earlier ones.
    const float angle = 15.0f * (i % kAngles) + 5.0f * late + 5;
    // The delay separates the two blades that share an angle. In frame 19 the first four get 0 and
    // the others 1; one frame later it is 4 and 6.
    frames.Fire({.name = "Hero49-Shoot02",
                 .motion = 39,
                 .offset = {200, -600, 0},
                 .speed = Toward(angle, kSpeed),
                 .scale = 1.6f,
                 .flip = true,
                 .heading = true,
                 .costume = false,
                 .life = {50, 0, 0},
                 .range = 1613,
                 .effect = true,
                 .delay = 4 * late + (i < kAngles ? 0 : 1 + late)});
  }
}

}  // namespace

void CXPlayer::SetPlayerAttack49() {
  const AttackFrames frames(*this, AttackFrames::kLateHero);
  switch (frames.motion) {
    case kWalk: return frames.Limp();
    case kAttack:
      frames.Play({{19, 5}, {19, 8}, {19, 11}, {19, 14}, {43, 20}, {50, 24}});
      frames.Hit();
      // The cut at 16 lies behind the four shots below, so they are still fired without a target,
      // while the lobbed shot of frame 24 is not reached.
      EndWithoutTarget(*this, frames, 16);
      if (frames.At({5, 8, 11, 14}))
        frames.Fire({.offset = {240, -115, 0},
                     .speed = {40, 0},
                     .scale = 1.2f,
                     .flip = true,
                     .costume = false,
                     .life = {50, 0, 0},
                     .range = 1290,
                     .fullHP = 0.5f,
                     .effect = true,
                     .landEffect = 0});
      // The last shot starts upwards, with a y speed of -10, and carries a fullHP of 3 against 0.5
      // for each of the four before it.
      if (frames.At(24))
        frames.Fire({.name = "Hero49-Shoot-02",
                     .motion = 10,
                     .offset = {175, -182, 0},
                     .speed = {36, -10},
                     .flip = true,
                     .heading = true,
                     .costume = false,
                     .life = {60, 0, 0},
                     .fullHP = 3,
                     .effect = true,
                     .burst = 8,
                     .lob = 45});
      return;
    case kSkill: {
      frames.Play({{35, 8}, {43, 14}, {69, 19}, {50, 33}});
      frames.BreakingHit();
      // Testing the tick as well as the frame keeps this to one aura for the attack; the frame
      // alone would match in several ticks.
      if (frames.frame == 0 && m_iFrameTick == 1) {
        CXShoot* aura = frames.Fire({.name = "Hero49-Shoot01",
                                     .motion = 1,
                                     .offset = {-60 * 1.61f, 0, 0},
                                     .scale = 1.61f,
                                     .flip = true,
                                     .life = kPlayOnce,
                                     .chance = 1,
                                     .except = 1,
                                     .effect = true,
                                     .landEffect = 0,
                                     .whole = true},
                                    WeaponSheet(49));
        // The depth is set from the hero and not from the shot, so the distance between them is
        // 0.1 whatever Fire gave.
        if (aura != nullptr) aura->m_vTransform.z = m_vTransform.z + 0.1f;
      }
      const bool rain = frames.During(19, 20);
      if (!rain && frames.frame != 34) return;
      // Set in all ticks of these frames, whereas the shots below belong to tick 0. Moving the
      // tick test above this line would set the flag in that one tick only.
      m_bAttackChance = 1;
      if (m_iFrameTick != 0) return;
      // Past this line only frame 34 is left, with its single shot on the ground ahead.
      if (rain) return RainBlades(frames);
      frames.Fire({.name = "Hero49-Shoot02-02",
                   .motion = 42,
                   .offset = {370, 0, 0},
                   .flip = true,
                   .costume = false,
                   .life = kPlayOnce,
                   .except = 2,
                   .effect = true,
                   .landEffect = 0});
    }
  }
}

void CXPlayer::SetPlayerAttack50() {
  const AttackFrames frames(*this, AttackFrames::kLateHero);
  switch (frames.motion) {
    case kAttack: {
      frames.Play({{36, 8}, {19, 11}, {31, 30}});
      // Cleared before Hit and Invincible run. Clearing it after them would wipe out whatever they
      // had set for this tick.
      m_bInvincibleAttack = 0;
      frames.Hit();
      frames.Invincible(29);
      // Here the cut at 23 comes before the shot of frame 32, so without a target the shot is not
      // reached.
      EndWithoutTarget(*this, frames, 23);
      if (!frames.At(32)) return;
      CXShoot* shot = frames.Fire({.name = "Hero50-Shoot01",
                                   .offset = {500, -90, 0},
                                   .speed = {35, 0},
                                   .flip = true,
                                   .costume = false,
                                   .life = {50, 0, 0},
                                   .range = 476,
                                   .fullHP = 0.5f,
                                   .chance = 1,
                                   .except = 1,
                                   .effect = true});
      if (shot == nullptr) return;
      shot->m_vScale.x *= 0.85f;
      // Taken after x was narrowed, so the base keeps that shape: x ends at 0.85 * 1.5 = 1.275
      // times the scale that Fire gave, the other axes at 1.5 times.
      shot->m_vScaleBase = shot->m_vScale * 1.5f;
      return;
    }
    case kSkill: {
      frames.Play({{36, 9}, {19, 11}, {58, 19}, {54, 34}, {20, 43}, {29, 49}});
      frames.BreakingHit();
      EndWithoutTarget(*this, frames, 31);
      if (!frames.At(50)) return;
      CXShoot* shot = frames.Fire({.name = "Hero50-Shoot02",
                                   .motion = 0,
                                   .offset = {670, 40, 0},
                                   .scale = 0.95f,
                                   .flip = true,
                                   .life = kPlayOnce,
                                   .fullHP = 0.5f,
                                   .chance = 1,
                                   .except = 2,
                                   .effect = true,
                                   .landEffect = 0},
                                  WeaponSheet(50));
      // Widens x alone; height and depth stay as Fire set them.
      if (shot != nullptr) shot->m_vScale.x *= 1.35f;
    }
  }
}

void CXPlayer::SetPlayerAttack51() {
  const AttackFrames frames(*this, AttackFrames::kLateHero);
  switch (frames.motion) {
    case kAttack:
      frames.Play({{16, 3}, {21, 4}, {29, 5}, {54, 6}, {18, 7}, {19, 18}, {18, 19}});
      frames.Hit();
      frames.Invincible(21);
      if (frames.During(5, 8)) ThrowDebris(*this, frames, {270, 250, 70, 50, 0.8f});
      return;
    case kSkill: {
      // Frames 2, 3, 4, 6, 8 and 9 are listed twice. The second entry of such a pair carries a
      // third value of 2.
      frames.Play({{16, 2},  {6, 2, 2},  {21, 3},  {13, 3, 2}, {29, 4},    {17, 4, 2}, {54, 5},
                   {21, 6},  {13, 6, 2}, {16, 7},  {54, 8},    {17, 8, 2}, {29, 9},    {6, 9, 2},
                   {36, 16}, {37, 18},   {36, 20}, {37, 22},   {18, 23},   {19, 24},   {20, 25}},
                  kLimited);
      frames.BreakingHit();
      // Debris flies in odd frames, so from 5 to 13 there are at most five bursts.
      if (!frames.During(5, 13) || frames.frame % 2 == 0) return;
      // The starting height climbs with the attack: 0 at frame 5 in tick 0, 30 at frame 7 in tick
      // 2, and 80 at frame 13 in tick 0.
      const float rise = 10.0f * (frames.frame - 5) + 5.0f * m_iFrameTick;
      ThrowDebris(*this, frames, {560, 550, 180, 100, 0.8f, 0.5f, 3, rise});
    }
  }
}

void CXPlayer::SetPlayerAttack52() {
  constexpr float kFar = 1350;
  const AttackFrames frames(*this, AttackFrames::kLateHero);
  // Adds count explosions around one place, at random heights. It stops at the first one that
  // cannot be created.
  const auto blast = [&](float ahead, int count, float height) {
    for (int i = 0; i < count; ++i) {
      // The height is taken off the random part: 120 places the effect between 120 and 71 above
      // the starting point.
      CXFx* fx = frames.Effect(9, {0, RandomBelow(50) - height, -0.1f});
      if (fx == nullptr) return;
      // The distance follows the hero's facing. The scatter needs no sign, being the same to both
      // sides.
      fx->m_vTransform.x += frames.facing * ahead + Spread(100);
      fx->m_vScale = m_vScale;
      fx->m_vDelta = {0, -6, 0};
      fx->m_XRenderDESC.m_iFlip = m_XRenderDESC.m_iFlip;
      fx->m_bMoveEnable = 0;
      fx->m_bHoldLastFrame = 1;
      fx->m_iJumpCountMax = 0;
      fx->SetName("Fx_Boom_Weapon");
      fx->m_vScaleBase.x = 1.3f;
    }
  };
  switch (frames.motion) {
    case kAttack:
      frames.Play({{7, 3}, {11, 8}});
      frames.Hit();
      // The hero moves forward during the strike, by 10 up to frame 7 and then by 5.
      if (frames.During(3, 9)) frames.Step(frames.frame < 8 ? 10 : 5);
      return frames.Invincible(9);
    case kSkill: {
      frames.Play({{74, 2}, {17, 8, 2}, {21, 17}}, kLimited);
      frames.BreakingHit();
      // This tests the frame and not the tick, so five effects are added whenever the method runs
      // in frame 8. The negative distance puts them behind the hero.
      if (frames.frame == 8) blast(-140, 5, 120);
      if (frames.frame == 17) blast(kFar, 6, 70);
      if (!frames.At(17)) return;
      // Uses the same distance as the second blast, so the flash lies under those explosions.
      CXFx* flash = frames.GroundEffect(8, XBattleState::GetSheet(shoot02), kFar);
      if (flash == nullptr) return;
      // A tiny step in depth from the hero, so that the two do not share the same z.
      flash->m_vTransform.z = m_vTransform.z - 0.001f;
      flash->m_vScale = PVRTVec3(0.9f);
      flash->m_bHoldLastFrame = 1;
    }
  }
}

void CXPlayer::SetPlayerAttack53() {
  const AttackFrames frames(*this, AttackFrames::kLateHero);
  switch (frames.motion) {
    case kAttack: {
      frames.Play({{43, 9}, {46, 11}, {31, 18}, {31, 22}, {31, 26}, {31, 29}, {31, 31}, {31, 33}});
      frames.Hit();
      // Even frames only, from 18 on.
      if (!frames.During(18, 38) || frames.frame % 2 != 0) return;
      // The place runs away from the hero by 50 per burst: frame 18 gives 180, frame 20 gives 230.
      const float ahead = 25.0f * frames.frame - 270;
      ThrowDebris(*this, frames, {ahead, 50, 10, 50, 0.1f, 1.75f});
      for (int i = 0; i < 3; ++i) {
        // Three sparks join the debris at the same distance, each scattered and flipped on its
        // own.
        CXFx* spark = frames.Effect(10, {ahead, 0, -0.15f});
        if (spark == nullptr) return;
        spark->m_vTransform += PVRTVec3{Spread(50), Spread(10), Spread(50)};
        spark->m_vScale = {1, 1, 1};
        spark->m_XRenderDESC.m_iFlip = RandomBelow(2);
      }
      return;
    }
    case kSkill:
      frames.Play({{59, 16}}, kLimited);
      frames.BreakingHit();
      if (frames.At(13))
        frames.Fire({.name = "Hero53-Shoot02",
                     .motion = 8,
                     .offset = {150, -10, -1},
                     .scale = 1.5f,
                     .flip = true,
                     .life = kPlayOnce,
                     .except = 2,
                     .effect = true,
                     .landEffect = 0,
                     .whole = true,
                     .delay = 1});
  }
}
