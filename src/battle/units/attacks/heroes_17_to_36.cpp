#include "battle/objects/fx.h"
#include "battle/units/attacks/attack_frames.h"
#include "data/play_type.h"
#include "data/sheet_ids.h"
#include "ui/battle/battle_state.h"

namespace {

// The heroes whose image hero 34 calls up.
struct Image {
  int hero;
  const char* name;
  float size;
};
constexpr Image kImages[] = {{21, "Hero34-Shoot21", 1.0f},
                             {29, "Hero34-Shoot29", 0.73f},
                             {30, "Hero34-Shoot30", 0.98f},
                             {31, "Hero34-Shoot31", 0.88f},
                             {32, "Hero34-Shoot32", 1.05f}};

}  // namespace

void CXPlayer::SetPlayerAttack17() {
  const AttackFrames frames(*this);
  switch (frames.motion) {
    case kAttack: frames.Play({{19, 4}}); return frames.Hit();
    case kSkill:
      frames.Skill();
      frames.Play({{7, 6}, {7, 8}, {7, 10}});
      m_bAttackChance = frames.During(6, 8);
      if (!frames.At({6, 7, 8})) return;
      for (int i = 0; i < 3; ++i)
        frames.Fire({.offset = {RandomBelow(150) + 50.0f, RandomBelow(50) - 140.0f, 0},
                     .speed = {25, 0},
                     .scale = 0.8f,
                     .range = 971,
                     .sturdy = true,
                     .landEffect = 0,
                     .appear = true,
                     .homing = {0.05f, RandomBend(), RandomAngle()}});
      return;
    case kDash: return frames.Dash();
  }
}

void CXPlayer::SetPlayerAttack18() { PlayMelee(*this, {{31, 3}, {31, 7}}, {{58, 5}}); }

void CXPlayer::SetPlayerAttack19() { PlayMelee(*this, {{15, 3}}, {{15, 6}, {15, 8}, {15, 10}}); }

void CXPlayer::SetPlayerAttack20() {
  const AttackFrames frames(*this);
  switch (frames.motion) {
    case kAttack:
      frames.Play({{36, 6}});
      frames.Ready();
      m_iAttackEffect = -1;
      if (frames.At(6)) frames.Roll(0);
      if (!frames.At({4, 9})) return;
      frames.PlayNow(24);
      frames.Fire({.offset = {150, -65, 0},
                   .speed = {40, 0},
                   .life = {40, 1, 1},
                   .range = 657,
                   .effect = true,
                   .endEffect = 0});
      return;
    case kSkill:
      frames.Play({{36, 2}, {18, 8}});
      frames.SkillHit();
      m_iAttackEffect = m_bAttackChance ? 0 : -1;
      return;
    case kDash: return frames.Dash();
  }
}

void CXPlayer::SetPlayerAttack21() {
  PlayMelee(*this, {{31, 2}, {31, 4}, {31, 6}}, {{0, 18}, {20, 5}, {20, 7}});
}

void CXPlayer::SetPlayerAttack22() {
  PlayMelee(*this, {{16, 3}, {16, 5}, {16, 7}, {16, 9}},
            {{5, 5}, {6, 8}, {21, 10}, {21, 12}, {21, 14}});
}

void CXPlayer::SetPlayerAttack23() {
  PlayMelee(*this, {{21, 4}, {21, 8}, {20, 14}}, {{63, 0}, {7, 5}, {20, 10}, {20, 13}});
  const AttackFrames frames(*this);
  if (frames.motion == kWalk) frames.Limp();
}

void CXPlayer::SetPlayerAttack24() { PlayMelee(*this, {{25, 4}}, {{29, 8}}); }

void CXPlayer::SetPlayerAttack25() { PlayMelee(*this, {{36, 6}}, {{31, 6}, {59, 16}, {38, 21}}); }

void CXPlayer::SetPlayerAttack26() { PlayMelee(*this, {{23, 7}}, {{23, 6}, {20, 12}}); }

void CXPlayer::SetPlayerAttack27() {
  PlayMelee(*this, {{46, 2}, {19, 7}}, {{46, 2}, {46, 4}, {46, 6}, {46, 12}, {19, 8}});
  const AttackFrames frames(*this);
  if (frames.motion != kAttack) return;
  m_bAttackDashMove = m_bAttackContinuous = 1;
  m_iAttackEffect = -1;
}

void CXPlayer::SetPlayerAttack28() {
  PlayMelee(*this, {{5, 6}}, {{9, 4}, {9, 6}, {24, 9}, {20, 15}});
}

void CXPlayer::SetPlayerAttack29() {
  const AttackFrames frames(*this);
  switch (frames.motion) {
    case kAttack:
      frames.Ready();
      if (!frames.At({2, 4})) return;
      frames.Roll();
      frames.PlayNow(80);
      frames.Fire({.name = "Hero29-Shoot",
                   .offset = {150, 0, 0},
                   .speed = {25, 0},
                   .scale = 1.5f,
                   .flip = true,
                   .life = kPlayOnce,
                   .range = 890,
                   .fullHP = 3,
                   .effect = true,
                   .landEffect = 0,
                   .burst = 11});
      return;
    case kSkill: {
      // Strikes land in front of the hero, farther and nearer again.
      constexpr float kDistances[] = {100, 350, 650, 450, 250};
      frames.SkillHit();
      if (!frames.At({3, 5, 7, 9, 11})) return;
      m_bAttackChance = 1;
      frames.PlayNow(18);
      const float distance = kDistances[(frames.frame - 3) / 2] + RandomBelow(100);
      frames.Fire({.name = "Hero29-Shoot02",
                   .motion = 11,
                   .offset = {distance, 0, RandomBelow(40) - 20.0f},
                   .grown = false,
                   .scale = 1.25f,
                   .flip = true,
                   .life = kPlayOnce,
                   .fullHP = 3,
                   .sturdy = true,
                   .effect = true,
                   .landEffect = 0});
      return;
    }
    case kDash: return frames.Dash();
  }
}

void CXPlayer::SetPlayerAttack30() {
  PlayMelee(*this, {{15, 5}, {14, 8}, {12, 10}, {11, 12}}, {{10, 1}, {58, 8}});
  const AttackFrames frames(*this);
  if (frames.motion != kSkill || !frames.At(8)) return;
  m_bAttackChance = 1;
  frames.Fire({.name = "Hero30-Shoot02",
               .offset = {340, 0, RandomBelow(40) - 20.0f},
               .grown = false,
               .scale = 2.55f,
               .flip = true,
               .life = kPlayOnce,
               .fullHP = 3,
               .sturdy = true,
               .effect = true,
               .landEffect = 0});
}

void CXPlayer::SetPlayerAttack31() {
  const AttackFrames frames(*this);
  switch (frames.motion) {
    case kAttack: frames.Play({{24, 2}}); return frames.Hit();
    case kSkill:
      frames.Skill();
      m_bAttackChance = frames.At(4);
      if (!frames.At(4)) return;
      frames.PlayNow(49);
      frames.Fire({.offset = {400, 0, 0},
                   .grown = false,
                   .scale = 2,
                   .flip = true,
                   .life = kPlayOnce,
                   .range = 1136,
                   .fullHP = 3,
                   .sturdy = true,
                   .effect = true,
                   .landEffect = 0});
      return;
    case kDash: return frames.Dash();
  }
}

void CXPlayer::SetPlayerAttack32() {
  const AttackFrames frames(*this);
  switch (frames.motion) {
    case kAttack:
      frames.Ready();
      if (!frames.At(3)) return;
      frames.Roll();
      frames.PlayNow(41);
      frames.Fire({.offset = {100, -55, 0},
                   .flip = true,
                   .life = kPlayOnce,
                   .range = 619,
                   .fullHP = 3,
                   .sturdy = true,
                   .effect = true,
                   .landEffect = 0});
      return;
    case kSkill: frames.Play({{0, 3}, {29, 8}}); return frames.SkillHit();
    case kDash: return frames.Dash();
  }
}

void CXPlayer::SetPlayerAttack33() {
  const AttackFrames frames(*this);
  switch (frames.motion) {
    case kAttack:
      frames.Ready();
      if (!frames.At(2)) return;
      frames.Roll();
      frames.PlayNow(59);
      frames.Fire({.offset = {static_cast<float>(RandomBelow(200)), RandomBelow(100) - 105.0f, 0},
                   .speed = {25, 0},
                   .scale = 0.6f,
                   .flip = true,
                   .life = {0, 0, 0},
                   .range = 611,
                   .linger = 1,
                   .sturdy = true,
                   .effect = true,
                   .endEffect = 0,
                   .burst = 11,
                   .appear = true});
      // Its steering ends before it begins.
      frames.Fire({.offset = {RandomBelow(150) + 50.0f, RandomBelow(50) - 120.0f, 0},
                   .speed = {25, 0},
                   .scale = 0.6f,
                   .range = 611,
                   .linger = 1,
                   .endEffect = 0,
                   .burst = 11,
                   .homing = {0.01f, RandomBend(), RandomAngle() * 0.75f, 24}});
      return;
    case kSkill:
      frames.Play({{24, 5}, {20, 15}});
      frames.SkillHit();
      if (!frames.At(18)) return;
      for (int i = 0; i < 3; ++i) {
        const float distance = (RandomBelow(350) + 100.0f) * frames.size;
        CXFx* flames =
            frames.Effect(8, XBattleState::GetSheet(fx_particle30), {distance, 0, -0.15f});
        if (flames != nullptr) flames->m_vScale = m_vScale * 2.8f;
      }
      return;
    case kDash: return frames.Dash();
  }
}

// Calls up the image of another hero, which performs that hero's skill.
void CXPlayer::SetPlayerAttack34() {
  const AttackFrames frames(*this);
  switch (frames.motion) {
    case kAttack:
      frames.Play({{24, 5}});
      frames.Ready();
      if (frames.At(5)) frames.Roll();
      return;
    case kSkill: {
      frames.Play({{31, 2}, {38, 6}, {41, 6}});
      frames.SkillHit();
      if (!frames.At(6)) return;
      const Image& image = kImages[RandomBelow(std::size(kImages))];
      const XSheetList& sheets = CXGameUIPlayType::GetInstPtr()->m_vecBattlePlayer[m_iSideIndex];
      frames.Fire({.name = image.name,
                   .motion = kSkill,
                   .offset = {-100, 0, 0},
                   .size = image.size,
                   .flip = true,
                   .life = kPlayOnce,
                   .fullHP = 3,
                   .sturdy = true,
                   .effect = true,
                   .endEffect = 0,
                   .drift = 0,
                   .appear = true},
                  sheets.Find(image.hero));
      return;
    }
    case kDash: return frames.Dash();
  }
}

void CXPlayer::SetPlayerAttack35() {
  const AttackFrames frames(*this);
  switch (frames.motion) {
    case kAttack: {
      frames.Play({{44, 5}});
      frames.Ready();
      if (!frames.At({5, 6, 7, 8})) return;
      frames.Roll();
      const PVRTVec3 offset{RandomBelow(300) + 100.0f, 0, RandomBelow(10) - 5.0f};
      CXFx* blaze = frames.Effect(9, offset);
      if (blaze == nullptr) return;
      blaze->m_vTransform.y = kFloorLine;
      blaze->m_XRenderDESC.m_iFlip = m_XRenderDESC.m_iFlip;
      return;
    }
    case kSkill: frames.Play({{18, 2}, {20, 10}}); return frames.SkillHit();
    case kDash: return frames.Dash();
  }
}

void CXPlayer::SetPlayerAttack36() {
  const AttackFrames frames(*this);
  switch (frames.motion) {
    case kAttack:
      frames.Play({{19, 9}});
      frames.Ready();
      if (frames.At(9)) frames.Roll();
      return;
    case kSkill: frames.Play({{58, 5}, {58, 12}}); return frames.SkillHit();
    case kDash: return frames.Dash();
  }
}
