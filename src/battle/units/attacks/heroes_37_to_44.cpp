#include "battle/objects/fx.h"
#include "battle/units/attacks/attack_frames.h"
#include "battle/units/child_ids.h"
#include "ui/battle/battle_state.h"
#include "ui/battle/game_ui.h"

namespace {

// What most of them play with their second skill
constexpr FrameSounds kFlurry = {{51, 3}, {54, 6}, {38, 11}};

// Strikes that run ahead along the ground.
void StrikeGround(const AttackFrames& frames, VXSPRITE* sheet) {
  const float ahead = 125.0f * frames.frame - 1050;
  CXFx* strike = frames.GroundEffect(11, sheet, ahead * frames.size);
  if (strike != nullptr) strike->SetAlphaFX(XRenderDESC::Zero());
}

// The ground that hero 42 breaks, frame by frame farther away.
struct Quake {
  int first, last;
  float step, start;
  float scale;
  bool debris;
};
constexpr Quake kQuakes[] = {{10, 12, 100, -800, 1.2f, false},
                             {14, 15, 100, -790, 1.2f, false},
                             {32, 33, 80, -2180, 1, false},
                             {34, 36, 80, -2410, 1.5f, true}};

void BreakGround(CXPlayer& hero, const AttackFrames& frames) {
  for (const Quake& row : kQuakes) {
    if (!frames.During(row.first, row.last)) continue;
    const float ahead = (row.step * frames.frame + row.start) * frames.size;
    if (!row.debris) {
      CXFx* crack = frames.GroundEffect(10, hero.m_pXSprite, ahead);
      if (crack != nullptr) crack->m_vScale = PVRTVec3(row.scale);
      return;
    }
    CXPlayer* made = hero.OnCreateID(kChildPlainFx);
    CXFx* debris = made != nullptr ? made->AsFx() : nullptr;
    if (debris == nullptr) return;
    debris->Create2D(hero.m_pXSprite);
    debris->SetMotion(9);
    debris->m_vTransform.x += frames.facing * ahead;
    debris->m_vTransform.y = kFloorLine;
    debris->m_vTransform.z -= 15.15f;
    debris->m_XRenderDESC.m_iFlip = hero.m_XRenderDESC.m_iFlip;
    debris->m_vScale = PVRTVec3(row.scale);
    debris->m_bReleaseUnits = 1;
  }
}

// One of the images around hero 43: two rows of them, near and far.
struct Ghost {
  int column;
  float distance;
  float scale;
  bool tall;    // other motions, on the back layer
  bool behind;  // looks the other way
};
constexpr Ghost kFarGhosts[] = {{3, 815, 1.0f, false, false}, {4, 965, 0.8f, true, false}};
constexpr Ghost kNearGhosts[] = {{0, 115, 0.9f, false, true}, {1, -35, 0.7f, true, true}};

constexpr float kGhostSpread = 1.35f;

PVRTVec3 GhostPlace(float distance, int row) {
  return PVRTVec3{distance, 0, 40.0f * row - 20} * kGhostSpread;
}

void ShowGhosts(const CXPlayer& hero, const AttackFrames& frames, VXSPRITE* sheet,
                const Ghost (&ghosts)[2]) {
  constexpr int kBackLayer = 1, kMotions = 4;
  for (int row = 0; row < 2; ++row)
    for (const Ghost& ghost : ghosts) {
      PVRTVec3 place = GhostPlace(ghost.distance, row) * frames.size;
      place.z -= 0.15f;
      const int motion = RandomBelow(kMotions) + (ghost.tall ? kMotions : 0);
      CXFx* fx = frames.Effect(motion, sheet, place, ghost.tall ? kBackLayer : 0);
      if (fx == nullptr) return;
      fx->m_vScale = hero.m_vScale * ghost.scale;
      fx->m_XRenderDESC.m_iFlip =
          ghost.behind ? !hero.m_XRenderDESC.m_iFlip : hero.m_XRenderDESC.m_iFlip;
      fx->m_bHoldLastFrame = 1;
      if (!ghost.behind) fx->m_bSkipModulesBottom = 0;
      Delay(*fx, 2 * ghost.column + 1);
    }
}

void FireGhosts(const CXPlayer& hero, const AttackFrames& frames, VXSPRITE* sheet) {
  for (int row = 0; row < 2; ++row)
    for (int column = 0; column < 3; ++column)
      frames.Fire({.name = "Hero43-Shoot-02",
                   .motion = RandomBelow(4),
                   .offset = GhostPlace(150.0f * column + 365, row),
                   .scale = column == 2 ? 1.2f : kGhostSpread,
                   .flip = true,
                   .life = kPlayOnce,
                   .chance = 1,
                   .except = 2,
                   .effect = true,
                   .landEffect = 0,
                   .whole = true,
                   .delay = 2 * column + 1},
                  sheet);
  ShowGhosts(hero, frames, sheet, kFarGhosts);
  ShowGhosts(hero, frames, sheet, kNearGhosts);
}

}  // namespace

void CXPlayer::SetPlayerAttack37() {
  const AttackFrames frames(*this);
  switch (frames.motion) {
    case kAttack:
      frames.Play({{61, 8}});
      frames.Ready();
      if (frames.At(8)) frames.Roll();
      return;
    case kSkill: frames.Play({{54, 5}, {54, 7}, {59, 11}, {58, 15}}); return frames.SkillHit();
    case kSecondSkill: frames.Play({{59, 3}, {58, 7}}); return frames.SkillHit(3);
  }
}

void CXPlayer::SetPlayerAttack38() {
  const AttackFrames frames(*this);
  switch (frames.motion) {
    case kAttack:
      frames.Play({{18, 5}});
      frames.Ready();
      if (frames.At(8)) frames.Roll();
      return;
    case kSkill: frames.Play({{54, 7}, {59, 11}, {58, 14}}); return frames.SkillHit();
    case kSecondSkill: frames.Play(kFlurry); return frames.SkillHit(3);
  }
}

void CXPlayer::SetPlayerAttack39() {
  const AttackFrames frames(*this, AttackFrames::kLateHero);
  const auto burst = [&](int motion, float scale) {
    const float near = scale * frames.size * 0.8f;
    const PVRTVec3 offset{RandomBelow(700) + 100.0f, -RandomBelow(200) - 130.0f, 0};
    CXFx* fx = frames.Effect(motion, offset * near);
    if (fx == nullptr) return;
    fx->m_pBitmap = m_pBitmap;
    fx->m_vTransform.z -= 0.1f;
    fx->m_vScale = PVRTVec3{scale, scale, 1} * frames.size;
    fx->m_XRenderDESC.m_iFlip = RandomBelow(2);
  };
  switch (frames.motion) {
    case kWalk:
      if (frames.During(0, 1) || frames.During(7, 8)) m_fMoveSpeed *= 0.5f;
      if (frames.During(3, 5)) m_fMoveSpeed *= 1.3f;
      return;
    case kAttack:
      frames.Play({{1, 5}, {25, 10}});
      frames.Ready();
      if (frames.At(10)) frames.Roll();
      return;
    case kSkill:
      frames.Play({{28, 5}, {80, 11}, {80, 14}, {80, 17}, {80, 20}});
      frames.SkillHit();
      if (!frames.During(12, 21) || m_iFrameTick != 0) return;
      burst(9, 1.5f);
      burst(9, 1.5f);
      return burst(10, 1.3f);
    case kSecondSkill: frames.Play(kFlurry); return frames.SkillHit(3);
  }
}

void CXPlayer::SetPlayerAttack40() {
  const AttackFrames frames(*this, AttackFrames::kLateHero);
  switch (frames.motion) {
    case kAttack:
      frames.Play({{31, 9}, {31, 13}});
      frames.Ready();
      if (!frames.At({9, 13})) return;
      frames.Roll();
      for (int i = 0; i < 3; ++i) {
        const PVRTVec3 muzzle = frames.frame == 9 ? PVRTVec3{150, -65, 0} : PVRTVec3{180, -70, 0};
        CXShoot* shot = frames.Fire({.offset = muzzle,
                                     .speed = {40, 0},
                                     .life = {50, 1, 1},
                                     .range = 657,
                                     .effect = true,
                                     .landEffect = 0,
                                     .delay = 2 * i + 1});
        if (shot != nullptr) shot->m_fFrameDelay *= 1.1f;
      }
      return;
    case kSkill:  // a hail from above
      frames.Play({{36, 1}, {38, 8}, {20, 14}, {20, 15}, {20, 16}, {49, 22}});
      frames.SkillHit();
      if (!frames.At({14, 15, 16})) return;
      for (int i = 0; i < 3; ++i) {
        const PVRTVec3 spread{RandomBelow(20) - 10.0f, -RandomBelow(30), RandomBelow(20) - 10.0f};
        frames.Fire({.name = "Hero40-Shoot02",
                     .motion = 10,
                     .offset = PVRTVec3{120 * i + 320, -500, 0} * frames.size + spread,
                     .grown = false,
                     .speed = {RandomBelow(15) + 1, 35 + RandomBelow(8)},
                     .scale = 1.9f,
                     .flip = true,
                     .heading = true,
                     .life = {40, 0, 0},
                     .chance = 1,
                     .effect = true,
                     .drift = 0,
                     .delay = 2 * i + 1});
      }
      return;
    case kSecondSkill: frames.Play(kFlurry); return frames.SkillHit(3);
  }
}

void CXPlayer::SetPlayerAttack41() {
  const AttackFrames frames(*this, AttackFrames::kLateHero);
  switch (frames.motion) {
    case kAttack: frames.Play({{31, 12}, {31, 16}, {31, 20}}); return frames.Hit();
    case kSkill: frames.Play({{5, 8}, {31, 12}, {80, 14}, {20, 17}}); return frames.SkillHit();
    case kSecondSkill: frames.Play(kFlurry); return frames.SkillHit(3);
  }
}

void CXPlayer::SetPlayerAttack42() {
  const AttackFrames frames(*this, AttackFrames::kLateHero);
  switch (frames.motion) {
    case kAttack: frames.Play({{4, 9}}); return frames.Hit();
    case kSkill:
      frames.Play({{11, 2}, {18, 9}, {4, 10}, {18, 26}, {4, 31}, {18, 45}});
      frames.BreakingHit();
      if (m_iFrameTick == 0) BreakGround(*this, frames);
      return;
    case kSecondSkill:
      frames.Play({{36, 8}, {29, 11}});
      frames.SkillHit(3);
      if (!frames.During(10, 15) || m_iFrameTick != 0) return;
      frames.ReachDown();
      return StrikeGround(frames, m_pXSprite);
  }
}

void CXPlayer::SetPlayerAttack43() {
  constexpr int kSelf = 43, kBackLayer = 1;
  constexpr float kCrack = 415;
  const AttackFrames frames(*this, AttackFrames::kLateHero);
  switch (frames.motion) {
    case kWalk: return frames.Limp();
    case kAttack:
      frames.Play({{1, 6}, {11, 12}});
      frames.Play({{18, 17}}, kPlain);
      m_bInvincibleAttack = 0;
      frames.Hit();
      if (frames.During(18, 20) && frames.IsStriking()) m_bAttackChance = 1;
      return frames.Invincible(17);
    case kSkill: {
      frames.Play({{21, 2}, {21, 4}, {21, 6}, {20, 15}});
      frames.Play({{12, 8}, {21, 16}, {29, 17}, {50, 18}, {51, 19}}, kLimited);
      frames.BreakingHit();
      m_bAttackExcept = m_bAttackChance;
      const XBattleState* scene = GetBattleState();
      VXSPRITE* sheet = scene != nullptr ? scene->GetWeaponSheet(kSelf) : nullptr;
      if (frames.At(14) && !GetAttackContinueFrameEnd()) FireGhosts(*this, frames, sheet);
      if (!frames.At(15)) return;
      frames.GroundEffect(13, sheet, kCrack * frames.size, kBackLayer);
      frames.GroundEffect(14, sheet, kCrack * frames.size);
      return;
    }
    case kSecondSkill:
      frames.Play({{36, 8}, {29, 11}});
      frames.SkillHit(3);
      if (frames.During(10, 15) && m_iFrameTick == 0) StrikeGround(frames, m_pXSprite);
  }
}

void CXPlayer::SetPlayerAttack44() {
  const AttackFrames frames(*this, AttackFrames::kLateHero);
  switch (frames.motion) {
    case kAttack: frames.Play({{24, 4}, {19, 10}}); return frames.Hit();
    case kSkill:
      frames.Play({{31, 8}, {59, 18}, {49, 27}});
      frames.BreakingHit();
      if (frames.At({27, 28, 29})) frames.ReachDown();
  }
}
