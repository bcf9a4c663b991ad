#include "battle/units/attacks/hero_shots.h"
#include "ui/battle/game_ui.h"

void CXPlayer::SetPlayerAttack01() {
  const AttackFrames frames(*this);
  switch (frames.motion) {
    case kAttack: frames.Play({{9, 2}}); return frames.Hit();
    case kSkill:
      frames.Play({{18, 5}});
      m_bAttackChance = frames.IsStriking();
      return frames.Leap(20);
    case kDash: return frames.Dash();
  }
}

void CXPlayer::SetPlayerAttack02() {
  const AttackFrames frames(*this);
  switch (frames.motion) {
    case kAttack: frames.Play({{14, 3}}); return frames.Hit();
    case kSkill:
      frames.Skill();
      if (!frames.At(3)) return;
      frames.PlayNow(69);
      m_bAttackChance = 1;
      FireBlades(frames);
      return;
    case kDash: return frames.Dash();
  }
}

void CXPlayer::SetPlayerAttack03() {
  const AttackFrames frames(*this);
  switch (frames.motion) {
    case kAttack:
      frames.Ready();
      if (!frames.At(2)) return;
      frames.Roll();
      frames.PlayNow(25);
      frames.Fire(GuideHero03Missile());
      return;
    case kSkill:
      frames.Skill();
      if (!frames.At(4)) return;
      frames.PlayNow(20);
      m_bAttackChance = 1;
      frames.Fire(kHero03Shot);
      return;
    case kDash: return frames.Dash();
  }
}

void CXPlayer::SetPlayerAttack04() { PlayMelee(*this, {{41, 4}}, {{59, 5}, {58, 11}}); }

void CXPlayer::SetPlayerAttack05() {
  PlayMelee(*this, {{11, 3}}, {{25, 5}});
  const AttackFrames frames(*this);
  if (frames.motion != kSkill || !frames.At(5)) return;
  frames.Fire(kHero05Shot);
}

void CXPlayer::SetPlayerAttack06() {
  const AttackFrames frames(*this);
  switch (frames.motion) {
    case kAttack:
      frames.Ready();
      if (!frames.At(3)) return;
      frames.Roll();
      frames.PlayNow(0);
      frames.Fire(kHero06Shot);
      return;
    case kSkill: frames.Play({{25, 4}}); return frames.SkillHit();
    case kDash: return frames.Dash();
  }
}

void CXPlayer::SetPlayerAttack07() {
  const AttackFrames frames(*this);
  switch (frames.motion) {
    case kAttack:
      frames.Ready();
      m_iAttackEffect = -1;
      if (!frames.At(3)) return;
      frames.Roll(1);
      frames.PlayNow(24);
      frames.Fire(kHero07Shot);
      return;
    case kSkill: frames.Play({{24, 7}, {24, 10}}); return frames.SkillHit();
    case kDash: return frames.Dash();
  }
}

void CXPlayer::SetPlayerAttack08() {
  const AttackFrames frames(*this);
  switch (frames.motion) {
    case kAttack:
      frames.Ready();
      if (!frames.At(6)) return;
      frames.Roll();
      frames.PlayNow(39);
      frames.Fire(kHero08Shot);
      return;
    case kSkill:
      frames.Skill();
      frames.Play({{59, 5}, {58, 9}});
      if (!frames.At(9)) return;
      m_bAttackChance = 1;
      frames.Fire(kHero08Bomb);
      return;
    case kDash: return frames.Dash();
  }
}

void CXPlayer::SetPlayerAttack09() {
  const AttackFrames frames(*this);
  switch (frames.motion) {
    case kAttack: frames.Play({{61, 2}}); return frames.Hit();
    case kSkill:
      frames.Skill();
      frames.Play({{20, 5}});
      if (!frames.At(5)) return;
      m_bAttackChance = 1;
      frames.Fire({.name = "Hero09-Shoot",
                   .motion = 10,
                   .offset = {100, 0, 0},
                   .speed = {20, 0},
                   .size = 5,
                   .life = {0, 0, 0},
                   .range = 600,
                   .HP = 20,
                   .sturdy = true,
                   .mark = true,
                   .endEffect = 0});
      return;
    case kDash: return frames.Dash();
  }
}

void CXPlayer::SetPlayerAttack10() { PlayMelee(*this, {{11, 2}}, {{19, 4}}); }

void CXPlayer::SetPlayerAttack11() {
  const AttackFrames frames(*this);
  const bool crowded = IsFieldCrowded();
  switch (frames.motion) {
    case kAttack: {
      frames.Ready();
      m_iAttackEffect = -1;
      if (!frames.At(8)) return;
      frames.Roll();
      frames.PlayNow(5);
      CXShoot* bomb = frames.Fire({.name = "Hero11-Shoot-01",
                                   .offset = {160, -100, 0},
                                   .speed = {36, -10},
                                   .flip = true,
                                   .heading = true,
                                   .life = {60, 0, 0},
                                   .fullHP = 3,
                                   .sturdy = true,
                                   .effect = true,
                                   .burst = 11,
                                   .lob = 45});
      if (bomb == nullptr) return;
      bomb->m_iNoShadow = crowded;
      bomb->m_iDuplicateMotion01 = crowded ? 0 : 3;
      bomb->m_XRenderDESC.m_fAlpha = crowded ? 0 : 255;
      return;
    }
    case kSkill:
      frames.Skill();
      m_iAttackEffect = -1;
      if (!frames.At(10)) return;
      m_bAttackChance = 1;
      frames.PlayNow(14);
      for (int i = 0; i < 4; ++i) {
        CXShoot* flare = frames.Fire({.name = "Hero11-Shoot-02",
                                      .motion = crowded ? 9 : 10,
                                      .offset = {70, -150, 0},
                                      .speed = {3.0f * i + 25, -50},
                                      .flip = true,
                                      .heading = true,
                                      .life = {15 + i, 0, 0},
                                      .fullHP = 3,
                                      .sturdy = true,
                                      .effect = true,
                                      .owned = false,
                                      .drift = 0});
        if (flare == nullptr) return;
        flare->m_bHideBottom = 1;
        flare->m_bDamageEnable = 0;
        flare->m_iNoShadow = crowded;
      }
      return;
    case kDash: return frames.Dash();
  }
}

void CXPlayer::SetPlayerAttack12() {
  const AttackFrames frames(*this);
  switch (frames.motion) {
    case kAttack:  // runs on while it strikes
      frames.Play({{46, 3}, {19, 10}});
      m_bAttackDashMove = m_bAttackContinuous = 1;
      m_bAttackChance = 0;
      m_iAttackEffect = -1;
      if (frames.frame == 0 || frames.During(10, 13)) frames.StandStill();
      if (frames.During(1, 9))
        m_vDelta = {frames.facing * (frames.frame < 3 ? 20 : 40), 0, m_vDelta.z};
      if (frames.During(10, 13)) {
        frames.Step(frames.frame == 13 ? -15 : -40);
        m_bMoveEnable = 0;
      }
      if (frames.During(3, 9) && m_iFrameTick == 0) frames.Roll();
      return;
    case kSkill:
      frames.SkillHit();
      m_iAttackEffect = -1;
      return frames.Play({{5, 1}, {5, 4}, {5, 12}, {19, 3}, {19, 6}, {46, 10}, {8, 17}});
    case kDash: return frames.Dash();
  }
}

void CXPlayer::SetPlayerAttack13() {
  PlayMelee(*this, {{20, 7}, {20, 9}, {20, 11}, {20, 14}}, {{36, 8}, {51, 20}});
}

void CXPlayer::SetPlayerAttack14() { PlayMelee(*this, {{1, 5}}, {{21, 7}, {45, 10}}); }

void CXPlayer::SetPlayerAttack15() { PlayMelee(*this, {{19, 4}}, {{0, 2}, {33, 9}}); }

void CXPlayer::SetPlayerAttack16() { PlayMelee(*this, {{11, 5}}, {{18, 4}}); }
