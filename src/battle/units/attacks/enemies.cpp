// Enemies, and the droids and bugs that attack like them. Some are copies of a hero.

#include "battle/units/attacks/hero_shots.h"
#include "battle/units/hits/knock_back.h"

namespace {

// A type may fill several rows: 312 and 731 have two each, so SetEnemyAttack01 reads the table to
// its end. A type without a row still strikes, but without a sound from here.
struct TypeSounds {
  int iType;
  FrameSound sound;
};

// Who only strikes, and with what sound.
constexpr TypeSounds kStrikers[] = {
    {106, {37, 3}}, {107, {12, 3}}, {108, {12, 3}}, {110, {15, 3}}, {113, {37, 4}}, {117, {1, 4}},
    {306, {1, 4}},  {307, {2, 4}},  {312, {41, 4}}, {312, {41, 6}}, {715, {12, 3}}, {716, {12, 3}},
    {718, {15, 3}}, {721, {37, 4}}, {725, {1, 4}},  {726, {2, 4}},  {731, {41, 4}}, {731, {41, 6}},
};

constexpr int kGuard = 37;
constexpr int kGuardCrush = 135;

bool IsGuarding(const AttackFrames& frames) {
  return frames.motion == kGuard || frames.motion == kGuardCrush;
}

// Guard and skill of a hero's copy: true while the skill runs.
bool RunSkill(CXPlayer& unit, const AttackFrames& frames) {
  // This stands before the skill test because a guarding unit gets false below, and its callers
  // then do nothing more for it.
  if (IsGuarding(frames)) SlideOn(unit);  // a hit pushes it back
  if (frames.motion != kSkill) return false;
  frames.Start();
  // Set again on each call while the skill motion lasts, not just once at its start.
  unit.SetAttackCoolTimeMax();
  return true;
}

// A hit that throws its target always does.
void RollSureHit(CXPlayer& unit, const AttackFrames& frames) {
  unit.m_bAttackExcept = 1;
  unit.m_bAttackChance = 0;
  // The mark is set only when RollHit reports true, and nothing here clears it again. The two
  // flags above are written on every call, whatever the roll gives.
  if (frames.RollHit()) unit.m_bAttackMark = 1;
}

// Works on its own copy of the spec, so shared constants such as kHero06Shot keep their burst for
// their other users.
ShotSpec WithoutBurst(ShotSpec shot) {
  shot.burst = 0;
  return shot;
}

}  // namespace

void CXPlayer::SetEnemyAttack01() {
  const AttackFrames frames(*this, AttackFrames::kEnemy);
  if (frames.motion != kAttack) return;
  for (const TypeSounds& row : kStrikers)
    if (row.iType == m_iType) frames.Play({row.sound});
  // Outside the loop on purpose: a type with two sound rows must still hit only once per call.
  frames.Hit();
}

void CXPlayer::SetEnemyAttack04() {
  const AttackFrames frames(*this, AttackFrames::kEnemy);
  // Clears the chance in every motion, not only in the attack. A negative motion leaves the flag
  // as it was.
  if (frames.motion >= 0) m_bAttackChance = 0;
  if (frames.motion != kAttack) return;
  if (frames.At(4)) {
    frames.Roll();
    frames.PlayNow(51);
    frames.Fire({.name = "Shoot-AttackJump01",
                 .offset = {100, -100, 0},
                 .speed = {20, 0},
                 .life = {40, 0, 0},
                 .range = 400,
                 .ownerMotion = false});
  }
  frames.Play({{25, 7}});
  // Runs on every attack frame, while the shot above leaves on frame 4 alone.
  frames.Step(0);
}

void CXPlayer::SetEnemyAttack06() {
  const AttackFrames frames(*this, AttackFrames::kEnemy);
  if (frames.motion == kSkill) frames.Step(0);
  if (frames.motion != kAttack) return;
  frames.Play({{24, 4}});
  frames.Ready();
  frames.RollHit(1);
}

void CXPlayer::SetEnemyAttack07() {
  constexpr int kDroid = 720;
  const AttackFrames frames(*this, AttackFrames::kEnemy);
  if (frames.motion != kAttack) return;
  frames.Ready();
  // The blow is rolled on each call of the attack, so it has to come before the frame test that
  // lets only the shot's frame through.
  frames.RollHit(0);
  if (!frames.At(4)) return;
  frames.PlayNow(51);
  // Type 720 shoots with a range of 800 where the others get 200. Nothing else in this attack
  // depends on the type.
  frames.Fire({.name = "Shoot-AttackEnemy07",
               .offset = {240, 0, 0},
               .speed = {10, 0},
               .scale = 1.3f,
               .life = {40, 0, 0},
               .range = m_iType == kDroid ? 800.0f : 200.0f,
               .effect = true,
               .ownerMotion = false});
}

void CXPlayer::SetEnemyAttack09() {
  const AttackFrames frames(*this, AttackFrames::kEnemy);
  if (frames.motion == kSkill) {
    frames.Play({{65, 2}});
    frames.Step(0);
  }
  if (frames.motion != kAttack) return;
  frames.Ready();
  frames.Play({{15, 2}, {15, 4}});
  // A span and not a single frame, so one attack lets off several missiles. Each draws its own
  // offset, bend and angle, which spreads them out.
  if (!frames.During(2, 5)) return;
  frames.Fire({.name = "Enemy09-Shoot-Missile",
               .motion = 10,
               .offset = {RandomBelow(150) + 50.0f, -70, 0},
               .speed = {25, 0},
               .range = 1000,
               .appear = true,
               .homing = {0.05f, RandomBend(), RandomAngle()}});
}

void CXPlayer::SetEnemyAttack10() {
  const AttackFrames frames(*this, AttackFrames::kEnemy);
  if (frames.motion != kAttack) return;
  frames.Play({{1, 4}});
  frames.Ready();
  frames.RollHit(2);
}

void CXPlayer::SetEnemyAttack11() {
  const AttackFrames frames(*this, AttackFrames::kEnemy);
  if (frames.motion != kAttack) return;
  frames.Ready();
  frames.RollHit(0);
  if (!frames.At(4)) return;
  frames.PlayNow(36, kPlain);
  // The flame gets no speed of its own. It is tied to this unit through the link target and the
  // link offset set below.
  CXShoot* flame = frames.Fire({.name = "Shoot-AttackEnemy11",
                                .offset = {240, 0, 0},
                                .life = {0, 0, 0},
                                .HP = 10,
                                .sturdy = true,
                                .effect = true,
                                .ownerMotion = false,
                                .landEffect = 0});
  // Fire can come back without a shot, and then there is nothing to link.
  if (flame == nullptr) return;
  flame->m_ppTarget[ID_TARGET_LINK] = this;
  flame->m_vLinkOffset = {100, -50, -0.001f};
}

void CXPlayer::SetEnemyAttack13() {
  const AttackFrames frames(*this, AttackFrames::kEnemy);
  if (frames.motion != kAttack) return;
  frames.Play({{11, 1}});
  frames.Step(0);
  // Written last and on every attack call, so the chance follows the striking frames and drops
  // again after them.
  m_bAttackChance = frames.IsStriking();
}

void CXPlayer::SetEnemyAttack14() {
  const AttackFrames frames(*this, AttackFrames::kEnemy);
  if (frames.motion == kAttack) {
    frames.Play({{9, 2}});
    frames.Hit();
  }
  // Called for every motion, also after the attack block, because RunSkill handles the guard as
  // well. For an attack it returns false and the method ends here.
  if (!RunSkill(*this, frames)) return;
  frames.Play({{18, 5}});
  frames.Leap(GetWeightJump(20));
}

void CXPlayer::SetEnemyAttack15() {
  const AttackFrames frames(*this, AttackFrames::kEnemy);
  if (frames.motion == kAttack) {
    frames.Play({{14, 3}});
    frames.Hit();
  }
  // RunSkill must stay on the left of the frame test. The other way round, its guard slide, start
  // and cooldown would happen on frame 3 only.
  if (!RunSkill(*this, frames) || !frames.At(3)) return;
  frames.PlayNow(69);
  FireBlades(frames);
}

void CXPlayer::SetEnemyAttack16() {
  const AttackFrames frames(*this, AttackFrames::kEnemy);
  if (frames.motion == kAttack) {
    frames.Ready();
    // Leaving early skips RunSkill, which would have nothing to do in the attack motion anyway.
    if (!frames.At(2)) return;
    frames.Roll();
    frames.PlayNow(25);
    // The hero's missile is built anew for each shot, then changed for the copy: no burst, a
    // fullHP of 1 and a chance of 0.
    ShotSpec missile = WithoutBurst(GuideHero03Missile());
    missile.fullHP = 1;
    missile.chance = 0;
    frames.Fire(missile);
  }
  if (!RunSkill(*this, frames) || !frames.At(4)) return;
  frames.PlayNow(20);
  frames.Fire(kHero03Shot);
}

void CXPlayer::SetEnemyAttack17() {
  const AttackFrames frames(*this, AttackFrames::kEnemy);
  if (frames.motion == kAttack) {
    frames.Play({{41, 4}});
    frames.StandStill();
    frames.Hit();
  }
  // This skill adds only sounds to what RunSkill does; it fires nothing.
  if (RunSkill(*this, frames)) frames.Play({{59, 5}, {58, 11}});
}

void CXPlayer::SetEnemyAttack36() {
  const AttackFrames frames(*this, AttackFrames::kEnemy);
  if (frames.motion == kAttack) {
    frames.Play({{9, 2}});
    frames.Hit();
  }
  if (!RunSkill(*this, frames)) return;
  // Has to come before the frame test, or the chance would be updated on frame 5 only and keep an
  // old value on the other skill frames.
  m_bAttackChance = frames.IsStriking();
  if (!frames.At(5)) return;
  frames.PlayNow(25);
  frames.Fire(kHero05Shot);
}

void CXPlayer::SetEnemyAttack37() {
  const AttackFrames frames(*this, AttackFrames::kEnemy);
  if (frames.motion == kAttack) {
    // Cleared on each attack frame, also on those that return just below without a shot.
    m_bAttackChance = 0;
    if (!frames.At(3)) return;
    frames.Roll();
    frames.PlayNow(0);
    frames.Fire(WithoutBurst(kHero06Shot));
  }
  if (RunSkill(*this, frames)) frames.Play({{25, 4}});
}

void CXPlayer::SetEnemyAttack38() {
  const AttackFrames frames(*this, AttackFrames::kEnemy);
  if (frames.motion == kAttack) {
    m_bAttackChance = 0;
    // Both fields are reset before Roll(1), so what the roll decides on frame 3 is not wiped in
    // the same call.
    m_iAttackEffect = -1;
    if (!frames.At(3)) return;
    frames.Roll(1);
    frames.PlayNow(24, kPlain);
    frames.Fire(WithoutBurst(kHero07Shot));
  }
  if (RunSkill(*this, frames)) frames.Play({{24, 7}, {24, 10}});
}

void CXPlayer::SetEnemyAttack39() {
  const AttackFrames frames(*this, AttackFrames::kEnemy);
  if (frames.motion == kAttack) {
    m_bAttackChance = 0;
    if (!frames.At(6)) return;
    frames.Roll();
    frames.PlayNow(39);
    frames.Fire(WithoutBurst(kHero08Shot));
  }
  if (!RunSkill(*this, frames)) return;
  frames.Play({{59, 5}, {58, 9}});
  // The bomb goes out with its spec unchanged, while the normal shot above loses its burst.
  if (frames.At(9)) frames.Fire(kHero08Bomb);
}

void CXPlayer::SetDroidsAttack09() {
  const AttackFrames frames(*this, AttackFrames::kTroop);
  if (frames.motion == kSkill) frames.Step(0);
  if (frames.motion != kAttack) return;
  frames.Step(0);
  // Runs on every attack frame, so the flags are already set when the shots leave on frames 5 and
  // 7.
  RollSureHit(*this, frames);
  if (!frames.At({5, 7})) return;
  frames.PlayNow(31, kPlain);
  // The muzzle moves between the two shots: frame 5 fires from 100, -83 and frame 7 from 130, -95.
  // A new firing frame in the test above would take the second place.
  const PVRTVec3 muzzle = frames.frame == 5 ? PVRTVec3{100, -83, 0} : PVRTVec3{130, -95, 0};
  frames.Fire({.name = "Droids09-Shoot01",
               .offset = muzzle,
               .speed = {40, 0},
               .flip = true,
               .life = {50, 0, 0},
               .range = 800,
               .sturdy = true,
               .chance = frames.IsThrowing(),
               .effect = true,
               .landEffect = 0});
}

void CXPlayer::SetDroidsAttack10() {
  const AttackFrames frames(*this, AttackFrames::kTroop);
  if (frames.motion == kSkill) frames.Step(0);
  if (frames.motion != kAttack) return;
  frames.Hit();
  // Set after Hit, so these values stand whatever Hit leaves in them. Unlike in RollSureHit, the
  // mark does not wait for a successful roll.
  m_bAttackExcept = m_bAttackMark = 1;
  if (frames.At(10)) frames.PlayNow(18, kPlain);
  // The sound comes one frame before the shots. With facing 1 the x offsets are 345, 405 and 345,
  // and with facing -1 they are 465, 405 and 465; the heights are -100, -140 and -180 both times.
  if (!frames.At(11)) return;
  // The three barrels stand the same way whichever way the droid looks.
  for (int i = 0; i < 3; ++i)
    frames.Fire({.offset = {405 + frames.facing * (i % 2 - 1) * 60, -100.0f - 40 * i, 0},
                 .speed = {40, 0},
                 .flip = true,
                 .life = {70, 0, 0},
                 .range = 1000,
                 .sturdy = true,
                 .effect = true,
                 .landEffect = 0});
}

void CXPlayer::SetEnemyAttack203() {
  const AttackFrames frames(*this, AttackFrames::kEnemy);
  // Comes before the frame test, so the chance is off through the whole attack and not just on the
  // shot's frame.
  if (frames.motion >= 0) m_bAttackChance = 0;
  if (frames.motion != kAttack || !frames.At(6)) return;
  frames.Roll();
  frames.PlayNow(25);
  frames.Fire({.name = "Shoot-AttackJump01",
               .offset = {130, -50, 0},
               .speed = {20, 0},
               .scale = 0.8f,
               .life = {40, 0, 0},
               .range = 500,
               .ownerMotion = false});
}

void CXPlayer::SetEnemyAttack204() {
  const AttackFrames frames(*this, AttackFrames::kEnemy);
  if (frames.motion >= 0) m_bAttackChance = 0;
  if (frames.motion != kAttack) return;
  frames.Play({{28, 5}});
  // One puff for each of the three frames. Random offset and scale, the latter starting at 1.5,
  // keep them from lying exactly on top of each other.
  if (!frames.At({5, 6, 7})) return;
  constexpr int kFade = 14;
  CXShoot* puff = frames.Fire({.name = "Shoot-AttackJump01",
                               .offset = {RandomBelow(100) + 200.0f, 10.0f - RandomBelow(50), 0},
                               .scale = 1.5f + RandomBelow(100) * 0.01f,
                               .life = kPlayOnce,
                               .sturdy = true,
                               .ownerMotion = false,
                               .landEffect = 0});
  if (puff == nullptr) return;
  puff->m_XRenderDESC.m_iRenderMode = kFade;
  puff->SetDeleteAlpha(kFade);
}

// A row of strikes that runs away along the ground.
void CXPlayer::SetEnemyAttack205() {
  // m_iAttackStep counts calls, and each fourth one places a strike. Step 4 gives 4 / 4 * 150 +
  // 150 = 300 and step 40 gives 1650, so a full row has ten strikes, 150 apart.
  constexpr int kStep = 4, kEnd = 40;
  const AttackFrames frames(*this, AttackFrames::kEnemy);
  if (frames.motion < 0) return;
  m_bAttackChance = 0;
  if (frames.motion != kAttack) {
    // Leaving the attack cuts the row off, so the next attack cannot go on from a half-finished
    // count.
    m_iAttackStep = 0;
    return;
  }
  frames.Play({{45, 2}, {45, 27}});
  // Frame 12 sets the counter back to 1 as well, so a row that is still running then starts over
  // from the near end.
  if (frames.At({7, 12})) {
    m_iAttackStep = 1;
    frames.PlayNow(46);
  }
  // Zero means that no row is running. Without this test 0 % 4 would count as a strike, and the
  // counter would start by itself.
  if (m_iAttackStep == 0) return;
  if (m_iAttackStep % kStep == 0)
    frames.Fire({.name = "Shoot-Normal-Down",
                 .offset = {m_iAttackStep / kStep * 150 + 150.0f, 0, 0},
                 .scale = 1.2f,
                 .flip = true,
                 .life = kPlayOnce,
                 .sturdy = true,
                 .ownerMotion = false,
                 .landEffect = 0});
  // Step 40 still places its strike above before the counter falls back to 0.
  m_iAttackStep = m_iAttackStep < kEnd ? m_iAttackStep + 1 : 0;
}

void CXPlayer::SetEnemyAttack206() {
  const AttackFrames frames(*this, AttackFrames::kEnemy);
  if (frames.motion >= 0) m_bAttackChance = 0;
  // Two shots per attack, each with its own roll and sound.
  if (frames.motion != kAttack || !frames.At({3, 5})) return;
  frames.Roll();
  frames.PlayNow(51);
  frames.Fire({.name = "Shoot-AttackJump01",
               .offset = {120, -25, 0},
               .speed = {20, 4},
               .scale = 1.2f,
               .life = {40, 0, 0},
               .range = 500,
               .sturdy = true,
               .ownerMotion = false});
}

void CXPlayer::SetEnemyAttack208() {
  const AttackFrames frames(*this, AttackFrames::kEnemy);
  if (frames.motion >= 0) m_bAttackChance = 0;
  if (frames.motion != kAttack) return;
  frames.Play({{31, 2}});
  if (!frames.At({9, 10, 11})) return;
  frames.PlayNow(68);
  frames.Roll();
  // The offset shrinks as the frames go on: 120 on frame 9, 70 on frame 10 and 20 on frame 11.
  // Another firing frame would shift along the same line, and frame 12 would already give -30.
  frames.Fire({.name = "Enemy208-Shoot-01",
               .offset = {570.0f - 50 * frames.frame, 0, 0},
               .speed = {15, 0},
               .scale = 0.45f,
               .life = {40, 0, 0},
               .range = 550,
               .ownerMotion = false});
}

void CXPlayer::SetEnemyAttack209() {
  const AttackFrames frames(*this, AttackFrames::kTroop);
  if (frames.motion != kAttack) return;
  // Needed on every attack frame, while the sound below belongs to frame 8 alone.
  RollSureHit(*this, frames);
  if (frames.At(8)) frames.PlayNow(44, kPlain);
}

void CXPlayer::SetEnemyAttack210() {
  const AttackFrames frames(*this, AttackFrames::kTroop);
  if (frames.motion >= 0) m_bAttackChance = 0;
  if (frames.motion != kAttack) return;
  frames.Hit();
  // Forced on after Hit and on every attack frame, so both flags are already up when the shot
  // leaves on frame 12.
  m_bAttackExcept = m_bAttackMark = 1;
  if (frames.At(11)) frames.PlayNow(72, kPlain);
  if (!frames.At(12)) return;
  frames.Fire({.offset = {250, -180, 0},
               .speed = {40, 0},
               .flip = true,
               .life = {70, 0, 0},
               .range = 1000,
               .sturdy = true,
               .effect = true,
               .landEffect = 0});
}
