#include "battle/units/stage_danger.h"

#include <algorithm>
#include <cmath>
#include <iterator>

namespace {

struct Point {
  float stage, factor;
};

// Between these stages the factors change evenly. They were measured with whole careers: who buys
// the cheapest next thing loses one stage in twenty at his first try, and in more than a third of
// them his fort is hurt.
constexpr Point kStrength[] = {{20, 1},      {35, 1.25f}, {50, 1.06f},  {75, 1.06f}, {100, 1.2f},
                               {118, 1.25f}, {140, 1.6f}, {165, 1.75f}, {200, 2},    {240, 1.9f},
                               {265, 2.3f},  {285, 1.2f}, {300, 1}};
// From stage 200 to 400 a player mostly buys levels of his cheapest heroes, and hardly grows
// stronger, least of all around 240. Later he does so faster than the champion's levels, but from
// 700 on he has to save for each purchase, until new heroes fight for him.
constexpr Point kChampion[] = {{220, 0.4f},  {236, 0.16f}, {243, 0.16f}, {265, 0.5f},
                               {285, 0.3f},  {375, 0.2f},  {550, 0.65f}, {690, 1.3f},
                               {710, 0.75f}, {820, 0.95f}, {835, 2.4f},  {1000, 4}};

// Normal and hard raise levels by half and more. All of that strength would want far more than what
// they pay, 1.3 and 1.5 times as much as easy. With these factors the champion has about as many HP
// as on easy, and from 835 on, where he decides the battle, fewer on normal: his blows are harder.
// Whoever has come that far on hard owns more heroes, and meets more.
constexpr float kStrengthByGrade[] = {1, 0.75f, 0.5f};
constexpr Point kChampionByGrade[][3] = {{{600, 1}, {820, 1}, {835, 1}},
                                         {{600, 0.6f}, {820, 0.6f}, {835, 0.45f}},
                                         {{600, 0.4f}, {820, 0.8f}, {835, 0.62f}}};
constexpr int kFirstGraded = 26;  // before, levels are low and add hardly anything

template <size_t N>
float GetFactor(const Point (&points)[N], int stage) {
  const float at = std::clamp(static_cast<float>(stage), points[0].stage, points[N - 1].stage);
  const Point* to = std::find_if(std::begin(points) + 1, std::end(points) - 1,
                                 [at](const Point& point) { return point.stage >= at; });
  const Point& from = to[-1];
  return std::lerp(from.factor, to->factor, (at - from.stage) / (to->stage - from.stage));
}

}  // namespace

float GetFoeStrength(int stage, int grade) {
  const float strength = GetFactor(kStrength, stage);
  return stage < kFirstGraded ? strength : strength * kStrengthByGrade[std::clamp(grade, 0, 2)];
}

float GetChampionToughness(int stage, int grade) {
  return GetFactor(kChampion, stage) * GetFactor(kChampionByGrade[std::clamp(grade, 0, 2)], stage);
}
