#pragma once

#include <cmath>
#include <initializer_list>
#include <string_view>

#include "battle/random.h"
#include "battle/structures/shoot.h"

class CXFx;

// The words in which each kind of unit says what the frames of its attacks do: sounds, steps, how
// its hits act, shots and effects.

inline constexpr int kWalk = 2;
inline constexpr int kAttack = 6;
inline constexpr int kSkill = 7;
inline constexpr int kDash = 8;         // heroes 1 to 36
inline constexpr int kSecondSkill = 8;  // the others

// A sound on one tick of a frame.
struct FrameSound {
  int iSound;
  int iFrame;
  int iTick = 0;
};
using FrameSounds = std::initializer_list<FrameSound>;
enum SoundKind { kPlain = 0, kLimited = 1, kUsual };

// A missile climbs along an arc that bends to one side, then it steers.
struct Homing {
  float steer = 0;  // 0: no missile
  float bend = 0;
  float angle = 0;  // degrees that the arc starts with
  int end = 80;     // no longer steers after this tick
};
inline float RandomBend() { return static_cast<float>(RandomBelow(30)) * 0.1f - 1; }
inline float RandomAngle() { return 90.0f + static_cast<float>(RandomBelow(90)); }
void Launch(CXShoot& missile, CXPlayer* target, float direction, const Homing& homing);

// What hits of a shot do when it says nothing itself: the same as those of its unit.
inline constexpr int kOfUnit = -9;

struct ShotLife {
  int iTicks = 100;
  int iHold = 0;  // its last frame
  int iEnd = 1;   // with its last frame
};
inline constexpr ShotLife kPlayOnce{0, 1, 1};

struct ShotSpec {
  std::string_view name{};
  int motion = 9;
  PVRTVec3 offset{0, 0, 0};  // from the unit; left and right are turned with it
  bool grown = true;         // the offset grows with the unit
  PVRTVec2 speed{0, 0};
  float scale = 1;  // times the unit's
  float size = 0;   // instead
  bool flip = false;
  bool heading = false;  // turns along its flight
  bool costume = true;   // wears the unit's

  ShotLife life{};
  float range = 0;
  int linger = 0;
  float AP = 1;  // times the unit's
  float HP = 0;
  float fullHP = 1;     // without HP: times the unit's
  bool sturdy = false;  // its hits cost it nothing
  bool meetsShots = false;

  int chance = kOfUnit;  // throws its targets into a reaction
  int except = kOfUnit;  // reaches those who lie down
  bool mark = false;     // always throws when the unit does
  bool effect = false;   // into the reaction that the unit chose
  bool owned = true;
  bool ownerMotion = true;  // hits like the motion that fires it

  int landEffect = 1;
  int endEffect = 1;
  int drift = 1;  // of its last effect
  int burst = 0;  // motion of what it leaves
  float spin = 0;
  float lob = 0;  // angle at which it is thrown
  bool appear = false;
  bool whole = false;  // drawn with all its modules on a crowded field too
  int delay = 0;       // ticks until it shows itself
  Homing homing{};
};

inline PVRTVec2 Toward(float degrees, float speed) {
  const float angle = degrees * 3.1415927f / 180;
  return PVRTVec2{std::cos(angle), std::sin(angle)} * speed;
}

class AttackFrames {
 public:
  enum Rules { kHero, kLateHero, kTroop, kEnemy, kBoss };
  // A unit that is being hit does nothing, and of those that are hidden only enemies and bosses
  // do: the motion of the others is -1.
  explicit AttackFrames(CXPlayer& unit, Rules rules = kHero);

  // On the first tick of a frame; on every tick of some
  bool At(int at) const { return m_unit.IsAtFrame(at); }
  bool At(std::initializer_list<int> frames) const;
  bool During(int first, int last) const { return frame >= first && frame <= last; }

  // Enemies play limited sounds, heroes for their first attack only, unless told otherwise.
  void Play(FrameSounds sounds, SoundKind kind = kUsual) const;
  void PlayNow(int sound, SoundKind kind = kUsual) const;

  void StandStill() const { m_unit.m_vDelta = {0, 0, 0}; }
  void Step(float speed) const { m_unit.m_vDelta.x = facing * speed; }

  // Rolls whether this tick's hits throw their targets into a reaction, and into which.
  bool IsThrowing() const;
  bool Roll(int effect = -1) const;
  bool RollHit(int effect = -1) const;  // needs an attack rectangle in the frame

  bool IsStriking() const { return m_unit.m_iFrameTick == 0 && m_unit.IsAttackCollideRect(); }

  void Limp() const;  // an uneven walk

  // Whole ticks of attacks
  void Ready() const;                                  // stands; its hits throw nobody
  void Hit() const;                                    // but may do so by chance
  void Start(int slot = 2, bool leaps = false) const;  // of a skill: no step, no rolls yet
  void Skill(int slot = 2) const;        // stands, restarts the slot's wait, reaches who lies down
  void SkillHit(int slot = 2) const;     // and throws who is hit
  void BreakingHit(int slot = 2) const;  // through invincibility too
  void Dash() const;
  void Leap(float rise) const;       // ahead, and off with a hop backwards
  void Invincible(int first) const;  // from a frame to the last but one
  void ReachDown() const;            // hits reach who is thrown down by them

  // Null when there is no sheet; without one given the unit's own is used.
  CXShoot* Fire(const ShotSpec& spec, VXSPRITE* sheet) const;
  CXShoot* Fire(const ShotSpec& spec) const { return Fire(spec, m_unit.m_pXSprite); }
  CXFx* Effect(int motion, VXSPRITE* sheet, const PVRTVec3& offset, int group = 0) const;
  // On the floor, so far ahead; it faces like the unit.
  CXFx* GroundEffect(int motion, VXSPRITE* sheet, float ahead, int group = 0) const;
  CXFx* Effect(int motion, const PVRTVec3& offset) const {
    return Effect(motion, m_unit.m_pXSprite, offset);
  }

  int motion = -1;
  const int frame;
  const float facing;  // 1 or -1
  const float size;    // scale of the unit

 private:
  bool IsEnemy() const { return m_rules == kTroop || m_rules == kEnemy; }

  CXPlayer& m_unit;
  const Rules m_rules;
};

// Hides an object until its delay is over.
void Delay(CXShoot& shot, int ticks);
void Delay(CXFx& fx, int ticks);

// The frames of heroes that only strike.
void PlayMelee(CXPlayer& hero, FrameSounds attack, FrameSounds skill);
