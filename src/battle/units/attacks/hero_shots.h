#pragma once

#include "battle/units/attacks/attack_frames.h"

// Shots of heroes 2 to 8, which their enemy copies fire too.

inline constexpr ShotSpec kHero02Blade{.name = "Hero02-Shoot",
                                       .offset = {200, -70, 0},
                                       .speed = {30, 0},
                                       .life = {40, 1, 1},
                                       .range = 800,
                                       .HP = 10,
                                       .sturdy = true,
                                       .chance = 1,
                                       .mark = true,
                                       .ownerMotion = false,
                                       .spin = 60};
inline constexpr ShotSpec kHero02SmallBlade{.name = "Hero02-Shoot",
                                            .offset = {50, -110, 0},
                                            .speed = {30, 0},
                                            .scale = 0.5f,
                                            .life = {40, 1, 1},
                                            .range = 800,
                                            .HP = 3,
                                            .sturdy = true,
                                            .meetsShots = true,
                                            .chance = 1,
                                            .except = 0,
                                            .mark = true,
                                            .ownerMotion = false,
                                            .spin = 40};
inline constexpr ShotSpec kHero03Missile{.name = "Hero03-Shoot-Missile",
                                         .offset = {50, -70, 0},
                                         .speed = {25, 0},
                                         .range = 400,
                                         .fullHP = 3,
                                         .burst = 11,
                                         .appear = true,
                                         .homing = {.steer = 0.15f}};
inline constexpr ShotSpec kHero03Shot{.name = "Hero03-Shoot-02",
                                      .motion = 10,
                                      .offset = {200, -70, 0},
                                      .speed = {20, 0},
                                      .life = {40, 0, 0},
                                      .range = 800,
                                      .HP = 10,
                                      .sturdy = true,
                                      .chance = 1,
                                      .mark = true};
inline constexpr ShotSpec kHero05Shot{.name = "Hero05-Shoot",
                                      .offset = {200, -70, 0},
                                      .speed = {30, 0},
                                      .life = {40, 1, 1},
                                      .range = 800,
                                      .HP = 10,
                                      .sturdy = true,
                                      .mark = true};
inline constexpr ShotSpec kHero06Shot{.name = "Hero06-Shoot",
                                      .offset = {100, -60, 0},
                                      .speed = {30, 0},
                                      .life = {40, 1, 1},
                                      .range = 400,
                                      .fullHP = 3,
                                      .burst = 11};
inline constexpr ShotSpec kHero07Shot{.name = "Hero07-Shoot",
                                      .offset = {100, 0, 0},
                                      .speed = {20, 0},
                                      .life = {40, 1, 1},
                                      .range = 400,
                                      .fullHP = 3,
                                      .effect = true,
                                      .burst = 11};
inline constexpr ShotSpec kHero08Shot{.name = "Hero08-Shoot",
                                      .offset = {200, -95, 0},
                                      .speed = {20, 0},
                                      .life = {50, 1, 1},
                                      .range = 500,
                                      .fullHP = 3,
                                      .burst = 11};
inline constexpr ShotSpec kHero08Bomb{.name = "Hero08-Shoot-02",
                                      .motion = 10,
                                      .offset = {100, -130, 0},
                                      .speed = {20, 0},
                                      .life = {50, 1, 1},
                                      .range = 300,
                                      .HP = 20,
                                      .sturdy = true,
                                      .chance = 1,
                                      .mark = true};

inline void FireBlades(const AttackFrames& frames) {
  frames.Fire(kHero02Blade);
  ShotSpec small = kHero02SmallBlade;
  frames.Fire(small);
  small.offset.y += 80;
  frames.Fire(small);
}

inline ShotSpec GuideHero03Missile() {
  ShotSpec missile = kHero03Missile;
  missile.homing.bend = static_cast<float>(RandomBelow(3) - 1);
  missile.homing.angle = RandomAngle();
  return missile;
}
