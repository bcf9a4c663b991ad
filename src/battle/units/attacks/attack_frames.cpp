/*
 * Translates the animation frame a unit is in into sounds, movement, hit flags, shots and effects.
 * An AttackFrames copies the motion, frame, facing and scale when it is built, and its methods
 * then write straight into the unit's fields, so one is made anew for each tick. Calls within a
 * tick build on each other: a base such as standing still clears flags and speed, and later calls
 * overwrite parts of that. Firing fills a shot step by step and delays it last, because the delay
 * stores the speed set before.
 */
#include "battle/units/attacks/attack_frames.h"

#include <algorithm>

#include "app/surface.h"
#include "battle/cool_time.h"
#include "battle/objects/create_obj.h"
#include "battle/objects/fx.h"
#include "data/game_player.h"
#include "data/state_loader.h"

namespace {

constexpr float kInFront = 0.15f;

// kOfUnit lies outside the flag values, so a spec can still say 0 and mean it.
int Choose(int own, int unit) { return own == kOfUnit ? unit : own; }

// Moves the speed into saved, so set the speed first; one written to m_vDelta afterwards would not
// be part of what was saved.
template <class Object>
void Hide(Object& object, PVRTVec3& saved) {
  object.m_bEnable = object.m_bDamageEnable = 0;
  saved = object.m_vDelta;
  object.m_vDelta = {0, 0, 0};
}

// Values are copied at the moment of firing: what the unit rolls later in its attack does not
// change these fields of a shot in flight. Mark and effect are written only on request, otherwise
// the shot keeps what it was created with.
void SetHits(CXShoot& shot, CXPlayer& unit, const ShotSpec& spec) {
  shot.m_bShootCollide = spec.meetsShots;
  shot.m_bAreaCheck = 0;
  shot.m_bAttackChance = Choose(spec.chance, unit.m_bAttackChance);
  shot.m_bAttackExcept = Choose(spec.except, unit.m_bAttackExcept);
  if (spec.mark) shot.m_bAttackMark = unit.m_bAttackMark;
  if (spec.effect) shot.m_iAttackEffect = unit.m_iAttackEffect;
  if (spec.owned) shot.m_ppTarget[ID_TARGET_SHOOTER] = &unit;
  if (spec.ownerMotion) shot.m_iOwnerMotion = unit.m_XRenderDESC.iCurMotion;
}

void SetLife(CXShoot& shot, const ShotSpec& spec) {
  shot.m_iLifeTicks = spec.life.iTicks;
  shot.m_iHoldLastFrame = spec.life.iHold;
  shot.m_iEndAtLastFrame = spec.life.iEnd;
  shot.m_iStopCount = spec.linger;
  shot.m_iLandEffect = spec.landEffect;
  shot.m_iEndEffect = spec.endEffect;
  shot.m_iEndBurst = spec.drift;
  // Burst is both switch and motion number, so motion 0 cannot be left behind.
  shot.m_iItemDrop = spec.burst != 0;
  shot.m_iItemDropMotion = spec.burst;
  shot.m_vSpin.z = spec.spin;
  if (spec.whole) shot.m_bSkipModulesBottom = 0;
  if (!spec.appear) return;
  shot.m_bAppear = 1;
  shot.m_iAppearMode = shot.m_iCreateTick = 3;
}

}  // namespace

// The default end of 80 lies 50 ticks after the hold of 30; an end of 30 or less would leave no
// ticks between them. The target is stored as given, null included.
void Launch(CXShoot& missile, CXPlayer* target, float direction, const Homing& homing) {
  constexpr int kSteersFrom = 30;
  missile.m_iMissile = missile.m_bRotateDelta = 1;
  missile.m_iHoldTick = kSteersFrom;
  missile.m_iHomingEndTick = homing.end;
  missile.m_fSteer = homing.steer;
  missile.m_ppTarget[ID_TARGET_MISSILE] = target;
  missile.m_vTrace = {direction, homing.bend, homing.angle};
}

// Zero ticks leave the shot visible and its speed untouched.
void Delay(CXShoot& shot, int ticks) {
  shot.m_iAppearTick = ticks;
  if (ticks != 0) Hide(shot, shot.m_vAppearDelta);
}

void Delay(CXFx& fx, int ticks) {
  fx.m_iDelayTick = ticks;
  if (ticks != 0) Hide(fx, fx.m_vDelayDelta);
}

void PlayMelee(CXPlayer& hero, FrameSounds attack, FrameSounds skill) {
  const AttackFrames frames(hero);
  switch (frames.motion) {
    case kAttack: frames.Play(attack); return frames.Hit();
    case kSkill: frames.Play(skill); return frames.SkillHit();
    case kDash: return frames.Dash();
  }
}

AttackFrames::AttackFrames(CXPlayer& unit, Rules rules)
    : frame(unit.m_XRenderDESC.iAniCurFrame),
      facing(unit.GetRotateY()),
      size(unit.m_vScale.x),
      m_unit(unit),
      m_rules(rules) {
  // Bosses must go on while hidden: the digger switches itself off underground and counts the
  // ticks until it resurfaces through this same path. On this early return frame and facing are
  // filled in all the same, so callers have to branch on motion.
  const bool hiddenToo = rules == kEnemy || rules == kBoss;
  if (unit.IsAnimationHit() || (unit.m_bEnable == 0 && !hiddenToo)) return;
  motion = unit.m_XRenderDESC.iCurMotion;
  // Restored every tick, so the uneven speed that Limp sets does not outlast the walk.
  if (rules == kLateHero) unit.m_fMoveSpeed = unit.m_fMoveSpeedSaved;
}

bool AttackFrames::At(std::initializer_list<int> frames) const {
  return std::any_of(frames.begin(), frames.end(), [this](int at) { return At(at); });
}

// Frame and tick must both match: {17, 5} plays sound 17 on tick 0 of frame 5 and not on its later
// ticks.
void AttackFrames::Play(FrameSounds sounds, SoundKind kind) const {
  for (const FrameSound& sound : sounds)
    if (frame == sound.iFrame && m_unit.m_iFrameTick == sound.iTick) PlayNow(sound.iSound, kind);
}

void AttackFrames::PlayNow(int sound, SoundKind kind) const {
  const bool limited = IsEnemy() || (m_rules != kBoss && motion == kAttack);
  if (kind == kUsual) kind = limited ? kLimited : kPlain;
  m_unit.SetPlayWave(sound, -1, 0, kind);
}

// The record gives the chance out of a hundred; a unit without a record throws nobody.
bool AttackFrames::IsThrowing() const {
  const XStatePlayer* record = m_unit.m_pXState;
  return record != nullptr &&
         CXSurface::IsRandom(100, record->GetAttack(m_unit.GetAttackID())->fFinishAttack);
}

// The old reaction is cleared before the roll, so a failed roll leaves -1 and not the last one. A
// failure does not clear m_bAttackChance; Ready does that.
bool AttackFrames::Roll(int effect) const {
  if (effect >= 0) m_unit.m_iAttackEffect = -1;
  if (!IsThrowing()) return false;
  m_unit.m_bAttackChance = 1;
  if (effect >= 0) m_unit.m_iAttackEffect = effect;
  return true;
}

bool AttackFrames::RollHit(int effect) const {
  // Cleared here as well, because without an attack rectangle Roll is not reached.
  if (effect >= 0) m_unit.m_iAttackEffect = -1;
  return m_unit.IsAttackCollideRect() && Roll(effect);
}

void AttackFrames::Limp() const {
  // Starts from the saved speed, so the factor does not pile up: a saved 10 gives 9 on frames 2
  // and 6 and 11 on the others.
  m_unit.m_fMoveSpeed = m_unit.m_fMoveSpeedSaved * (frame == 2 || frame == 6 ? 0.9f : 1.1f);
}

// Enemies lose only their sideways speed, the others all three axes.
void AttackFrames::Ready() const {
  if (IsEnemy())
    Step(0);
  else
    StandStill();
  m_unit.m_bAttackChance = 0;
}

// Ready has to come first, or it would wipe out the roll.
void AttackFrames::Hit() const {
  Ready();
  RollHit();
}

void AttackFrames::Start(int slot, bool leaps) const {
  if (m_unit.m_pXCoolTimeAttack) m_unit.m_pXCoolTimeAttack[slot].fCharge = 0;
  m_unit.m_bAttackContinuous = m_unit.m_bAttackDashMove = leaps;
  m_unit.m_bAttackExcept = !leaps;
  m_unit.m_bAttackMark = 1;
}

void AttackFrames::Skill(int slot) const {
  StandStill();
  Start(slot);
}

// Throws without a roll, but only on the first tick of a frame with an attack rectangle; the other
// ticks write 0.
void AttackFrames::SkillHit(int slot) const {
  Skill(slot);
  m_unit.m_bAttackChance = IsStriking();
}

void AttackFrames::BreakingHit(int slot) const {
  SkillHit(slot);
  // Reads the flag that SkillHit has just set.
  m_unit.m_iIcedHit = m_unit.m_bAttackChance;
}

void AttackFrames::Dash() const {
  constexpr float kSteps[] = {40, 40, 20, 5};
  constexpr int kFirstStep = 4, kCombo = 53;
  Play({{10, 0}, {17, 5}});
  m_unit.SetAttackComboRate(kCombo);
  m_unit.m_bAttackExcept = m_unit.m_bAttackDashMove = 1;
  // Frames 4 to 7 pick entries 0 to 3, so frame 6 steps 20; the range test also keeps the index
  // inside the table.
  if (During(kFirstStep, kFirstStep + 3)) Step(kSteps[frame - kFirstStep]);
  m_unit.m_iAttackChainFrame = 6;
}

void AttackFrames::Leap(float rise) const {
  constexpr int kHop = 12;
  Start(2, true);
  // Must precede the steps below: frames 11 and 12 stand still first and then get their backward
  // speed.
  if (During(0, 4) || During(8, 12)) StandStill();
  if (During(5, 7)) m_unit.m_vDelta = {facing * 30, 0, m_unit.m_vDelta.z};
  if (!During(11, kHop)) return;
  Step(frame == kHop ? -18.0f : -10.0f);
  m_unit.m_bMoveEnable = 0;
  // The hop starts once, on the first tick of frame 12, and not while a jump is already rising.
  if (!At(kHop) || m_unit.m_fJumpUp != 0) return;
  m_unit.m_fJumpDown = 0;
  m_unit.m_fJumpUp = 1;
  m_unit.m_vJumpStep.y = rise;
  m_unit.m_vSpeed.y = 10;
  if (m_unit.m_iComboMotion == 0) m_unit.m_iComboMotion = 3;
}

void AttackFrames::Invincible(int first) const {
  // Tested first so that the last frame ends it: of 10 frames, 8 is still covered and 9 clears the
  // flag.
  if (frame > m_unit.m_iFrameCount - 2)
    m_unit.m_bInvincibleAttack = 0;
  else if (frame >= first)
    m_unit.m_bInvincibleAttack = 1;
}

void AttackFrames::ReachDown() const {
  if (m_unit.IsAttackCollideRect()) m_unit.m_bAttackExcept = 2;
}

CXShoot* AttackFrames::Fire(const ShotSpec& spec, VXSPRITE* sheet) const {
  if (sheet == nullptr) return nullptr;
  CXShoot* shot = CXCreateObj::SetShoot(m_unit.GetShotID());
  if (shot == nullptr) return nullptr;
  // The unit's bitmap goes only with its own sheet; a shot from another sheet gets none.
  const bool costume = spec.costume && sheet == m_unit.m_pXSprite;
  shot->SetXSprite(sheet, costume ? m_unit.m_pBitmap : nullptr);
  shot->SetMotion(spec.motion);
  const PVRTVec3 offset{facing * spec.offset.x, spec.offset.y, spec.offset.z};
  shot->m_vTransform = m_unit.m_vTransform + offset * (spec.grown ? size : 1);
  shot->m_vTransform.z -= kInFront;
  shot->m_vDelta = {facing * spec.speed.x, spec.speed.y, 0};
  shot->m_vScale = spec.size != 0 ? PVRTVec3(spec.size) : m_unit.m_vScale * spec.scale;
  if (spec.flip) shot->m_XRenderDESC.m_iFlip = m_unit.m_XRenderDESC.m_iFlip;

  shot->m_fAP = CXGameUIPlayer::GetAbilitiesAP(&m_unit, -1) * spec.AP;
  // HP 0 means a share of the unit's full health, not a shot without health.
  shot->m_fHP = spec.HP != 0 ? spec.HP : m_unit.m_fFullHP * spec.fullHP;
  if (!spec.name.empty()) shot->SetName(spec.name);
  SetLife(*shot, spec);
  SetHits(*shot, m_unit, spec);
  shot->m_fMaxDistance = IsEnemy() ? spec.range : spec.range * size;
  shot->m_iHitMode = spec.sturdy || m_rules == kLateHero ? kShootHitNone : kShootHitHP;
  shot->m_iAttackKind = spec.homing.steer != 0 ? 3 : 2;
  shot->m_fJumpUp = spec.lob;

  // The turn is taken while m_vDelta still holds the flight speed, which a delay would zero.
  if (spec.heading) {
    shot->m_bRotateDelta = 1;
    shot->SetRotateDelta();
  }
  if (spec.homing.steer != 0) {
    // Replaces the life from the spec, and outlasts the default end of steering at 80.
    shot->m_iLifeTicks = 110;
    shot->m_iMoveState = m_unit.m_iMoveState;
    shot->m_vTraceTarget = {0, shot->m_vTransform.y, 0};
    Launch(*shot, m_unit.m_ppTarget[ID_TARGET_TARGET], facing, spec.homing);
  }
  Delay(*shot, spec.delay);
  return shot;
}

CXFx* AttackFrames::Effect(int motion, VXSPRITE* sheet, const PVRTVec3& offset, int group) const {
  if (sheet == nullptr) return nullptr;
  CXObj* made =
      group != 0 ? CXCreateObj::SetGroup(kPlainEffect, group) : CXCreateObj::Set(kPlainEffect);
  CXFx* fx = made != nullptr ? made->AsFx() : nullptr;
  if (fx == nullptr) return nullptr;
  fx->Create2D(sheet);
  fx->SetMotion(motion);
  fx->m_vTransform = m_unit.m_vTransform + PVRTVec3{facing * offset.x, offset.y, offset.z};
  return fx;
}

CXFx* AttackFrames::GroundEffect(int motion, VXSPRITE* sheet, float ahead, int group) const {
  CXFx* fx = Effect(motion, sheet, {ahead, 0, -kInFront}, group);
  if (fx == nullptr) return nullptr;
  // Overwrites the height that Effect took from the unit, so the effect lies on the floor even
  // under a jumping unit.
  fx->m_vTransform.y = kFloorLine;
  fx->m_XRenderDESC.m_iFlip = m_unit.m_XRenderDESC.m_iFlip;
  fx->m_vScale = {1, 1, 1};
  return fx;
}
