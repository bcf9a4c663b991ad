// Three bosses that only a map's marker calls, and today's map has none: a gunner that hovers, one
// that digs, one that flies.

#include <algorithm>

#include "battle/objects/create_obj.h"
#include "battle/objects/fx.h"
#include "battle/objects/render_camera.h"
#include "battle/structures/box.h"
#include "battle/units/attacks/attack_frames.h"
#include "data/game_player.h"
#include "data/sheet_ids.h"
#include "data/state_loader.h"
#include "platform/log.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/script.h"
#include "ui/battle/stage/stage.h"

namespace {

constexpr int kStand = 1;
constexpr int kJump = 3;
constexpr int kFlyerSheet = 596;

// The speed is in world directions because rings and aimed shots hand in finished vectors; whoever
// wants a shot to go ahead multiplies by the facing. The offset, in contrast, is turned and scaled
// by Fire.
struct BossShot {
  int sheet = 0;  // of the bank; 0: the boss's own
  int motion = 0;
  PVRTVec2 offset{0, 0};
  PVRTVec2 speed{0, 0};  // not turned with the boss
  int life = 100;
  bool heading = false;
  bool hold = false;
  bool turned = false;  // hits with a turned body
  bool plain = false;   // without the boss's scale, in front of it
};

void ShakeCamera(const CXPlayer& boss) {
  if (boss.m_pXCamera != nullptr) boss.m_pXCamera->m_iShakeTick = 1;
}

// Takes the power from the record of the given attack and passes it on with the boss. Without a
// state record the weapon keeps the power it had.
void SetPower(const CXPlayer& boss, CXPlayer& weapon, int attack) {
  if (boss.m_pXState == nullptr) return;
  weapon.m_fAP = boss.m_pXState->GetAttack(attack)->fAP;
  CXGameUIPlayer::SetAP(&boss, weapon.m_fAP);
}

// Builds a shot from the short BossShot list instead of a ShotSpec. The caller's changes come
// after it, so they win over what is set here.
CXShoot* Fire(CXPlayer& boss, const BossShot& spec, bool enemySide = false) {
  CXShoot* shot = CXCreateObj::SetShoot(enemySide ? kEnemyShot : boss.GetShotID());
  if (shot == nullptr) return nullptr;
  const PVRTVec3 offset{boss.GetRotateY() * spec.offset.x, spec.offset.y, 0};
  // An offset of 220 at scale 1.5 starts 330 ahead of the boss.
  shot->m_vTransform = boss.m_vTransform + offset * boss.m_vScale.x;
  shot->m_vScale = spec.plain ? PVRTVec3(1) : boss.m_vScale;
  if (spec.plain) shot->m_vTransform.z -= 0.05f;
  if (spec.sheet != 0) {
    shot->SetCreateID(spec.sheet, spec.motion);
  } else {
    shot->Create2D(boss.m_pXSprite);
    shot->SetMotion(spec.motion);
    // Must follow SetMotion, since it reads the attack rectangle of the shot's current frame.
    // SetCreateID does the same for a sheet of the bank.
    shot->SetCreateAttackCollide();
  }
  shot->m_vDelta = {spec.speed, 0};
  shot->m_iLifeTicks = spec.life;
  shot->m_iHoldLastFrame = spec.hold;
  shot->m_bRotateDelta = spec.heading;
  shot->m_bOBBCollide = spec.turned;
  shot->m_iMoveState = boss.m_iMoveState;
  SetPower(boss, *shot, boss.GetAttackID());
  return shot;
}

// The spec is a copy, so its speed can be rewritten for each shot. Twelve shots from 0 degrees lie
// 30 degrees apart; six from -45 go to -45, 15, 75 and so on.
void FireRing(CXPlayer& boss, BossShot spec, int count, float first, float speed) {
  for (int i = 0; i < count; ++i) {
    spec.speed = Toward(first + 360.0f / count * i, speed);
    Fire(boss, spec);
  }
}

void PassGround(CXShoot& shot) {
  shot.m_iHitTiles = shot.m_bCollideBox = shot.m_bBoxCollideShot = 0;
}

// A missile that no shot meets, from the enemy's side whoever the boss fights for.
void FireMissile(CXPlayer& boss, const BossShot& spec, float direction, const Homing& homing) {
  CXShoot* missile = Fire(boss, spec, true);
  if (missile == nullptr) return;
  PassGround(*missile);
  missile->m_vTransform.z = boss.m_vTransform.z - 0.05f;
  missile->m_bShootCollide = 0;
  missile->m_fHP = 0;
  // Only the height is given; Launch then adds the target, which may be null.
  missile->m_vTraceTarget = {0, boss.m_vTransform.y, 0};
  Launch(*missile, boss.m_ppTarget[ID_TARGET_TARGET], direction, homing);
}

// ---- Movement

// Jump attacks: speeds that the boss has in the air.
struct JumpAttack {
  int motion;
  float x, y;
  int crouch;     // last frame before it leaves the ground
  float falling;  // share of x
};
// Row 107 keeps the boss on the ground for frames 0 and 1, then sends it straight up at 30.
constexpr JumpAttack kJumpAttacks[] = {
    {61, 10, 25, 2, 0.9f}, {62, 20, 25, 0, 0.9f}, {107, 0, 30, 1, 0}, {108, 2, 35, 0, 0}};

// Acts only on the motions of its table and the two thrown ones, so every boss can call it before
// its own attacks.
void RunJumpAttack(CXPlayer& boss, const AttackFrames& frames) {
  constexpr int kWide = 61, kThrown[] = {110, 111};
  if (frames.motion == kThrown[0] || frames.motion == kThrown[1]) {
    // A thrown boss flies with the speed that the damage stored, except that its fall is fixed at
    // 30.
    boss.m_vDelta = boss.m_XMotionDamage.vDelta;
    boss.m_vDelta.y = 30;
  }
  for (const JumpAttack& jump : kJumpAttacks) {
    if (jump.motion != frames.motion) continue;
    const bool wide = jump.motion == kWide;
    // For the wide jump a jump direction of 1 or -1 doubles the speed from 10 to 20.
    frames.Step(jump.x + (wide ? 10 * std::abs(boss.m_fJumpDirect) : 0));
    boss.m_vDelta.y = jump.y;
    // The wide jump clears its rise and fall on frame 0 only, although it crouches until frame 2;
    // the others clear them during the whole crouch.
    if (frames.frame <= (wide ? 0 : jump.crouch)) boss.m_fJumpUp = boss.m_fJumpDown = 0;
    // Comes after the speeds are set, so the crouch holds the boss in place.
    if (frames.frame <= jump.crouch) boss.m_vDelta.x = boss.m_vDelta.y = 0;
    // Once it falls, a sideways speed of 20 drops to 18; a share of 0 makes it come straight down.
    if (boss.m_fJumpDown != 0) boss.m_vDelta.x *= jump.falling;
  }
}

// Called on each tick in the air, so no jump or fall builds up. Land gives both flags back.
void Float(CXPlayer& boss) {
  boss.m_fJumpUp = boss.m_fJumpDown = 0;
  boss.m_bJumpEnable = boss.m_bTurnEnable = 0;
}

// Up and down above its starting height. True: at its lowest point.
bool Wave(CXPlayer& boss) {
  constexpr int kWave = 300;
  constexpr float kLowest = 30, kHeight = 200, kRise = -10, kSink = 5;
  // The same counter times the pursuit and the gunner's shots, so Wave has to run before them in a
  // tick.
  const int tick = ++boss.m_iAttackStep;
  // The y axis points down, hence a rise is a negative speed and the height is start minus
  // current.
  const float height = boss.m_vStartPos.y - boss.m_vTransform.y;
  float& y = boss.m_vDelta.y;
  // Ticks 0 to 149 of each 300 rise by 10, the rest sink by 5.
  y = tick % kWave >= kWave / 2 ? kSink : kRise;
  const bool rising = y < 0;
  // Stops the rise above 230 and the sinking below 30, so the boss hovers for what is left of each
  // half. The result is true on every tick that it is held at the bottom, not just once.
  if (rising ? height > kLowest + kHeight : height < kLowest) y = 0;
  return !rising && y == 0;
}

// Toward its target and back, without weight.
void Pursue(CXPlayer& boss) {
  constexpr int kApproach = 200;
  const CXPlayer* target = boss.m_ppTarget[ID_TARGET_TARGET];
  if (target != nullptr) {
    const PVRTVec3 way = target->m_vTransform - boss.m_vTransform;
    // Turns only when the target is farther off than its own width, so it does not flip back and
    // forth right above it.
    if (std::abs(way.x) > boss.m_vCollide.x) boss.m_XRenderDESC.m_iFlip = way.x < 0;
    // Of each 200 ticks it approaches for 100 and backs off at half speed for the other 100.
    const bool away = boss.m_iAttackStep % kApproach >= kApproach / 2;
    // The direction is normalised over all axes, so a target far below slows the sideways pursuit.
    boss.m_vDelta.x = normalised(way).x * boss.m_vSpeed.x * (away ? -0.5f : 1.0f);
  }
  Float(boss);
}

// ---- The gunner

void FireWhileResting(CXPlayer& boss, const AttackFrames& frames) {
  const int tick = boss.m_iAttackStep, phase = tick % 200;
  // No vertical speed means that Wave holds it at the top or at the bottom; it does not fire on
  // the way between.
  if (boss.m_ppTarget[ID_TARGET_TARGET] == nullptr || boss.m_vDelta.y != 0) return;
  BossShot shot{.sheet = shoot01, .offset = {220, -50}, .life = 30, .heading = true};
  shot.hold = true;
  // Gives rings of twelve on ticks 120, 150 and 180, and from the next round on rings of six on
  // 200, 220 and 240, each only if it is hovering then.
  if (phase > 100 && tick % 30 == 0) {
    shot.motion = 9;
    FireRing(boss, shot, 12, 0, 20);
  } else if (phase < 50 && tick % 20 == 0) {
    shot.motion = 8;
    FireRing(boss, shot, 6, frames.facing * -45, 30);
  }
}

// ---- The digger

// Three fists break out of the ground where the hero stood.
void Punch(CXPlayer& boss, const AttackFrames& frames) {
  constexpr int kInterval = 10, kLast = 30, kPunch = 8;
  // 0 means that no series runs. RunDigger sets 1 to begin one, and the series then goes on by
  // itself even if the motion changes.
  if (boss.m_iAttackStep == 0) return;
  const int tick = ++boss.m_iAttackStep;
  // Tick 31 ends the series, after the fists on 10, 20 and 30.
  if (tick > kLast) boss.m_iAttackStep = 0;
  if (tick > kLast || tick % kInterval != 0) return;
  frames.PlayNow(37);
  CXShoot* fist = Fire(boss, {.motion = 96, .life = 0});
  if (fist == nullptr) return;
  // Gives -350, 0 and 350 for the three fists, so they come up from behind the aimed point to
  // beyond it as the boss faces.
  const float x = static_cast<float>(tick / kInterval * 350 - 700) * frames.facing;
  // The height is that of the ground under the boss, so a hero who was jumping does not lift the
  // fists.
  fist->m_vTransform = {boss.m_vPunchAim.x + x * frames.size, boss.m_vLandingPos.y,
                        boss.m_vPunchAim.z};
  fist->m_XRenderDESC.m_iFlip = boss.m_XRenderDESC.m_iFlip;
  fist->m_iLandEffect = 0;
  // Replaces the power that Fire took from the boss's current attack, which may be another one by
  // now.
  SetPower(boss, *fist, kPunch);
  platform::log("case CXIDObject::ID_ENEMY103: // 모래 펀치 3개 발사. (%.2f) (%.2f) \n", boss.m_fLV,
                fist->m_fAP);
  PassGround(*fist);
  fist->m_iHitMode = kShootHitNone;
  fist->SetName("Shoot-Object-Gun");
}

void Hide(CXPlayer& boss, bool hidden) {
  boss.m_bEnable = boss.m_bDamageEnable = !hidden;
  // The hold also makes OnAttackCollide return at once, so the boss strikes nobody while it is
  // underground.
  boss.m_bHold = hidden;
}

// Comes back up by itself after the first kind of digging; the laser ends the second.
void Resurface(CXPlayer& boss) {
  constexpr int kHidden = 60, kRise = 367;
  if (boss.m_iHideTimer2 != 0) ++boss.m_iHideTimer2;
  // Counts only once the digging has set it to 1, and passes on when it exceeds 60.
  if (boss.m_iHideTimer1 == 0 || ++boss.m_iHideTimer1 <= kHidden) return;
  boss.m_iHideTimer1 = 0;
  boss.SetMotion(kRise);
  const CXPlayer* hero = boss.GetFollowed();
  // Faces the hero, who may have passed by overhead in the meantime.
  if (hero != nullptr) boss.m_XRenderDESC.m_iFlip = boss.m_vTransform.x >= hero->m_vTransform.x;
  Hide(boss, false);
}

void CreateLaser(CXPlayer& boss) {
  constexpr int kLaser = 463, kAttackOfLaser = 366;
  // A landing position of zero means that the boss has not touched the ground yet, so the laser
  // waits for it. The flag keeps it to one laser.
  if (boss.m_bChangeState != 0 || boss.m_vLandingPos == PVRTVec3{0, 0, 0}) return;
  // Set before the box is made, so a failed creation is not tried again on each tick.
  boss.m_bChangeState = 1;
  CXBox* laser = CXCreateObj::SetBox(kLaser);
  if (laser == nullptr) return;
  laser->m_vTransform = boss.m_vLandingPos + PVRTVec3{1080, 0, 0};
  // The laser stands 1080 to the right but keeps the boss's own landing place.
  laser->m_vLandingPos = boss.m_vLandingPos;
  laser->m_bClipping = 0;
  SetPower(boss, *laser, boss.GetAttackID(kAttackOfLaser));
}

void RunDigger(CXPlayer& boss, const AttackFrames& frames) {
  switch (frames.motion) {
    case kAttack:
      frames.Play({{8, 2}});
      frames.StandStill();
      if (frames.During(2, 3)) frames.Step(20);
      break;
    case kSkill:
      frames.Play({{47, 7}});
      frames.StandStill();
      break;
    case 8:
      frames.Play({{47, 4}});
      frames.StandStill();
      // A running series is not started over. The hero's place is stored now, and the fists keep
      // to it however the hero moves; without a hero they rise around the boss.
      if (frames.At(6) && boss.m_iAttackStep == 0) {
        const CXPlayer* hero = boss.GetFollowed();
        boss.m_iAttackStep = 1;
        boss.m_vPunchAim = hero != nullptr ? hero->m_vTransform : boss.m_vTransform;
        ShakeCamera(boss);
      }
      break;
    case 361:
      frames.StandStill();
      if (frames.At(8)) ShakeCamera(boss);
      break;
    case 362:
      frames.StandStill();
      if (!frames.At(8)) break;
      ShakeCamera(boss);
      // Six missiles bend to alternate sides, with starting angles from 180 to 269 degrees that
      // spread them out.
      for (int i = 0; i < 6; ++i)
        FireMissile(boss, {.motion = 97, .offset = {20, -10}, .speed = {30 * frames.facing, 0}},
                    frames.facing, {0.05f, i % 2 ? 1.0f : -1.0f, 90 + RandomAngle(), 60});
      break;
    case 365:
    case 366:
      frames.Play({{33, 6}});
      frames.StandStill();
      if (!frames.At(12)) break;
      ShakeCamera(boss);
      // Hides on frame 12 and starts one of two timers. The first brings the boss back by itself,
      // the second only counts here.
      Hide(boss, true);
      (frames.motion == 365 ? boss.m_iHideTimer1 : boss.m_iHideTimer2) = 1;
      break;
    case 367: frames.StandStill(); break;
  }
}

// ---- The flyer

enum FlyerMotion { kEntry = 369, kFlight = 467, kLanding = 468 };
// The motions that RunFlyer directs itself. In any other, such as a jump, it must not touch the
// speed that RunJumpAttack has set.
constexpr int kFlyerMotions[] = {kAttack, kSkill, 8,   361,    362,     365,
                                 366,     367,    368, kEntry, kFlight, kLanding};

PVRTVec2 AimAtTarget(const CXPlayer& boss, const PVRTVec2& muzzle, float speed) {
  const CXPlayer* target = boss.m_ppTarget[ID_TARGET_TARGET];
  // Falls back from the target to the followed unit, and from there to a shot straight ahead.
  if (target == nullptr) target = boss.GetFollowed();
  if (target == nullptr) return {boss.GetRotateY() * speed, 0};
  // The muzzle is turned and scaled just as Fire does it, so the line of flight really passes
  // through the aimed point.
  const PVRTVec3 from =
      boss.m_vTransform + PVRTVec3{boss.GetRotateY() * muzzle.x, muzzle.y, 0} * boss.m_vScale.x;
  // Aims at half the body's height, since the position lies at the feet; depth is left out.
  const PVRTVec3 to = target->m_vTransform - PVRTVec3{0, target->m_vCollide.y / 2, 0};
  return PVRTVec2{normalised({to.x - from.x, to.y - from.y, 0})} * speed;
}

float TargetSide(const CXPlayer& boss) {
  const CXPlayer* target = boss.m_ppTarget[ID_TARGET_TARGET];
  if (target == nullptr) return boss.GetRotateY();
  return target->m_vTransform.x < boss.m_vTransform.x ? -1.0f : 1.0f;
}

void FaceLike(CXShoot* shot, const CXPlayer& boss) {
  if (shot != nullptr) shot->m_XRenderDESC.m_iFlip = boss.m_XRenderDESC.m_iFlip;
}

void FireBazooka(CXPlayer& boss, const AttackFrames& frames, float speed) {
  // One constant serves both as the start of the shot and for aiming, so the two cannot drift
  // apart.
  constexpr PVRTVec2 kMuzzle{200, -165};
  frames.PlayNow(4);
  CXShoot* shot = Fire(boss, {.sheet = kFlyerSheet,
                              .offset = kMuzzle,
                              .speed = AimAtTarget(boss, kMuzzle, speed),
                              .life = 60,
                              .heading = true,
                              .turned = true});
  FaceLike(shot, boss);
  if (shot != nullptr) shot->SetName("Shoot-Bazooka");
}

// Everything it carries, one after the other.
void FireVolley(CXPlayer& boss, const AttackFrames& frames) {
  constexpr PVRTVec2 kTurret{145, -400};
  // The straight shots go to the side where the target is, even if the boss faces away from it.
  const float side = TargetSide(boss);
  BossShot shot{.sheet = kFlyerSheet, .life = 60};
  shot.plain = true;
  // One weapon each on the first tick of frames 7, 10, 13 and 16, so a volley that is cut short
  // leaves out the later ones.
  if (frames.At(7)) {
    frames.PlayNow(4);
    shot.motion = 1;
    shot.offset = {270, -125};
    shot.speed = {50 * side, 0};
    FaceLike(Fire(boss, shot), boss);
  } else if (frames.At(10)) {
    frames.PlayNow(4);
    shot.motion = 2;
    shot.offset = kTurret;
    shot.speed = AimAtTarget(boss, kTurret, 50);
    shot.heading = shot.turned = true;
    FaceLike(Fire(boss, shot), boss);
  } else if (frames.At(13)) {
    shot.motion = 3;
    shot.offset = {-200, -345};
    shot.speed = {35 * side, 0};
    shot.life = 100;
    // Steers until tick 90, within its life of 100 ticks.
    FireMissile(boss, shot, side, {0.05f, 1, 110, 90});
  } else if (frames.At(16)) {
    frames.PlayNow(15);
    shot.motion = 4;
    shot.offset = {-335, -135};
    shot.speed = {40 * side, -25};
    CXShoot* bomb = Fire(boss, shot);
    FaceLike(bomb, boss);
    if (bomb != nullptr) bomb->m_fJumpUp = 45;
  }
}

// Waits above the field until the battle with it has begun.
void Enter(CXPlayer& boss) {
  constexpr float kHeight = 130;
  constexpr int kWait = 30;
  const CXGameUIStage* stage = GetGameUIStage();
  const CXGameUIScript* script = GetGameUIScript();
  // Held 130 above its starting place on each tick until the timer shows that it has entered.
  if (boss.m_iHideTimer1 == 0) boss.m_vTransform.y = boss.m_vStartPos.y - kHeight;
  // Without a script there is no boss countdown to wait for, but the stage has to show the boss's
  // health.
  const bool begun = stage != nullptr && stage->m_bBossHP != 0 &&
                     (script == nullptr || script->m_XEnemyRegenState.iBossTick == 0);
  // The count begins only after the battle has begun, and the 31st tick starts the flight.
  if (!begun || ++boss.m_iAttackStep <= kWait) return;
  // Back to 0 because Wave goes on with the same counter.
  boss.m_iAttackStep = 0;
  ++boss.m_iHideTimer1;
  boss.SetMotion(kFlight);
  // A reference, so the followed unit is really stored as the target when there was none.
  CXPlayer*& target = boss.m_ppTarget[ID_TARGET_TARGET];
  if (target == nullptr) target = boss.GetFollowed();
}

bool IsShotDown(CXPlayer& boss) {
  if (boss.m_pXState == nullptr || boss.m_fFullHP == 0) return false;
  // The limit is the lowest health in percent that the record of the first attack allows. Without
  // a record or full health the boss is never shot down.
  const float limit = boss.m_pXState->GetAttack(boss.GetAttackID(kAttack))->fMinHP;
  return boss.GetHPPercent() < limit;
}

void Land(CXPlayer& boss) {
  boss.m_iAttackStep = boss.m_iHideTimer1 = 0;
  boss.m_fJumpUp = 1;
  boss.m_fJumpDown = 0;
  // Undoes what Float took away in flight; without this the boss could neither jump nor turn on
  // the ground.
  boss.m_bJumpEnable = boss.m_bTurnEnable = 1;
  boss.SetMotion(kJump);
  // The landing is complete by now, so a missing smoke effect changes nothing else.
  CXFx* smoke = CreateLike(boss, boss.m_pXSprite, 97);
  if (smoke == nullptr) return;
  smoke->m_vTransform.z += 0.1f;
  smoke->SetDeleteAlpha(19);
  smoke->m_iDeleteTick = 30;
}

void RunFlyer(CXPlayer& boss, const AttackFrames& frames) {
  const bool landed = boss.m_bChangeState != 0;
  // After landing, the two basic attacks are answered with standing.
  if (landed && (frames.motion == kAttack || frames.motion == kSkill))
    return boss.SetMotion(kStand);
  if (std::count(std::begin(kFlyerMotions), std::end(kFlyerMotions), frames.motion) == 0) return;
  // Tested in flight only, so an attack that has begun is finished before the boss comes down.
  if (frames.motion == kFlight && IsShotDown(boss)) {
    boss.m_bChangeState = 1;
    return boss.SetMotion(kLanding);
  }
  // Every directed motion starts from rest, and the cases below add speed only where they need it.
  frames.StandStill();
  switch (frames.motion) {
    case kAttack:
      if (frames.At(6)) FireBazooka(boss, frames, 20);
      return;
    case 8:
      if (frames.During(4, 7)) frames.Step(30);
      return;
    case 361:
      if (frames.At(4)) FireBazooka(boss, frames, 30);
      return;
    case 362:
      if (!frames.At(7)) return;
      // Disappears and goes on to 365, which fires the ring on frame 12. The kBoss rule keeps
      // these frames running while it is disabled.
      boss.m_bEnable = 0;
      return boss.SetMotion(365);
    case 365:
      if (!frames.At(12)) return;
      return FireRing(boss,
                      {.sheet = kFlyerSheet,
                       .motion = 6,
                       .offset = {15, -95},
                       .life = 30,
                       .heading = true,
                       .hold = true,
                       .turned = true},
                      12, 0, 40);
    case 366: return FireVolley(boss, frames);
    case 367:
      if (!frames.At(7)) return;
      // The counter starts at 1 because 368 takes 0 to mean that it has stopped.
      boss.m_iInvincible = boss.m_iAttackStep = 1;
      boss.m_bEnable = 0;
      return boss.SetMotion(368);
    case 368:
      if (boss.m_iAttackStep != 0 && ++boss.m_iAttackStep > 180) boss.m_iAttackStep = 0;
      return;
    case kEntry: frames.Play({{21, 1}}); return Enter(boss);
    case kFlight:
      frames.Play({{21, 1}});
      // Wave sets the vertical speed and advances the counter; Pursue then reads that counter and
      // sets only the sideways speed.
      Wave(boss);
      return Pursue(boss);
    case kLanding:
      if (frames.At(1)) Land(boss);
  }
}

}  // namespace

void CXPlayer::SetEnemyAttack102() {
  const AttackFrames frames(*this, AttackFrames::kBoss);
  // Runs first, so the cases below have the last word on speed.
  RunJumpAttack(*this, frames);
  // Stops the boss after the sounds; a case that wants movement sets it after this call.
  const auto play = [&](FrameSounds sounds) {
    frames.Play(sounds);
    frames.StandStill();
  };
  switch (frames.motion) {
    case kAttack: return play({{45, 5}, {21, 7}});
    case kSkill: {
      frames.StandStill();
      if (!frames.At(4)) return;
      CXShoot* shot = Fire(*this, {.sheet = shoot01,
                                   .motion = 7,
                                   .offset = {220, -100},
                                   .speed = {50 * frames.facing, 0},
                                   .life = 30});
      if (shot != nullptr) shot->SetName("Shoot-Iced-Gun");
      return;
    }
    case 8:
      play({{33, 4}});
      // Rushes at 40 on frames 4 to 7 and slows to 10 on frame 8.
      if (frames.During(4, 8)) frames.Step(frames.frame == 8 ? 10 : 40);
      return;
    case 361:
      play({{33, 4}});
      if (!frames.During(4, 8)) return;
      frames.Step(frames.frame == 8 ? 10 : 40);
      // Climbs on frames 4 to 7 and drops on frame 8, as negative y is up.
      m_vDelta.y = frames.frame == 8 ? 25 : -22;
      return;
    case 362:
      play({{21, 1}});
      // Lasts until motion 365 takes it back.
      m_iInvincible = 1;
      return;
    case 365:
      play({{29, 1}});
      m_iInvincible = 0;
      // Wave stands on the left because it must run on each tick. It sinks from tick 150 for about
      // 40 ticks, so the first multiple of 100 at the bottom is usually 200.
      if (Wave(*this) && m_iAttackStep % 100 == 0) return SetMotion(367);
      Pursue(*this);
      return FireWhileResting(*this, frames);
    case 366: return play({{22, 1}});
    // Without weight here too, or the boss would drop between its flying motions.
    case 367: play({{22, 7}}); return Float(*this);
    case 368:
    case 369: return frames.StandStill();
  }
}

void CXPlayer::SetEnemyAttack103() {
  const AttackFrames frames(*this, AttackFrames::kBoss);
  // While the boss is being hit, the series of fists and the timers underground stand still with
  // it.
  if (frames.motion < 0) return;
  RunJumpAttack(*this, frames);
  RunDigger(*this, frames);
  // Follows RunDigger so that a series begun on this tick is counted from this tick.
  Punch(*this, frames);
  Resurface(*this);
  CreateLaser(*this);
}

void CXPlayer::SetEnemyAttack104() {
  if (m_iCurTick == 0) {
    platform::log("SetEnemyAttack104 \n");
    // Must come before AttackFrames is built, which copies the motion; otherwise the first tick
    // would still run the old one.
    SetMotion(kEntry);
  }
  const AttackFrames frames(*this, AttackFrames::kBoss);
  RunJumpAttack(*this, frames);
  RunFlyer(*this, frames);
}
