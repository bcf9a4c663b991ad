#include "stats.h"

#include <algorithm>
#include <cmath>
#include <cstdio>

#include "units.h"

namespace {

// What the cheapest hero and the first foe are like; dearer units grow from there, by these powers
// of their price. Foes only grow tougher.
struct Cheapest {
  double worth, toughness, strength, toughnessGrowth, strengthGrowth;
};
constexpr Cheapest cheapestHero = {50, 3600, 380, 1.1, 0.97}, cheapestFoe = {30, 280, 1240, 0.8, 0};

// At this price a hero has half of that toughness, a foe half of that strength; cheaper ones have
// less, dear ones nearly all. So a player soon feels what his second and third hero are worth.
constexpr double halfToughHero = 100, halfStrongFoe = 80;

// Droids are the player's dearest fighters for what they do: without more power they hardly ever
// win a match against heroes.
constexpr double droidStrength = 1.5;

// What a level adds, as a share. A friend's heroes always come with their first level, so it must
// not make much of a difference.
struct Level {
  double toughness, strength;
};
constexpr Level allyLevel = {0.34, 0.34};

// What a unit is like at its first level. `speed` multiplies the pace of its line.
struct Body {
  double toughness, strength;
  Level level;
  double speed = 1;
  double reach = 0;  // 0: that of its sheet
};

// Sieges get shorter when heroes are soon at the gate.
constexpr double heroSpeed = 1.3;

// How foes grow, by their records, and how tough they are beside others of their price. Foes gain
// more than one level with every stage: they grow stronger, so that a fort needs its heroes, but
// hardly tougher, for gold and score follow the HP of who is killed. The first row that holds a
// record is its own.
struct Foes {
  int first, last;
  double tough;
  Level level;
  double speed = 1;
};
constexpr Level cheapLevel = {0.02, 0.05}, foeLevel = {0.0003, 0.05};
constexpr Level steady = {0.0003, 0.0003}, strong = {0.0003, 0.07}, stronger = {0.0003, 0.12};
// The champion of the late stages (154) keeps up with the player's heroes. With more toughness he
// can't be beaten, with more strength the fort falls on his first visit.
constexpr Level champion = {0.27, 1.5};
// Those that grow strong: who breaks through is soon at the fort. The cheapest never hurry.
constexpr double quick = 2, quickest = 3, neverHurries = 150;
constexpr Foes foes[] = {
    // A beginner meets them with a single hero's first level (109, 127).
    {4, 4, 0.4, cheapLevel, quick},
    {22, 22, 0.5, cheapLevel, quick},
    {5, 5, 0.3, steady},  // 110, who opens the waves
    {10, 11, 1, strong, quick},
    {27, 28, 1, strong, quick},
    {30, 30, 0.5, stronger, quick},
    {32, 32, 0.5, strong, quick},  // 137: his first one comes at once
    {33, 33, 0.5, stronger, quick},
    {41, 48, 0.3, steady},              // late crowds: 146 to 153
    {49, 49, 0.3, champion, quickest},  // he flies
    {51, 53, 0.3, steady},              // late crowds: 156 to 158
    {29, 199, 1 / 3., {0.0003, 0.08}, quick},
    {207, 207, 0.3, steady},  // waves: 312
    // The two who rule buildings of the colony: theirs are to hold for some hundred stages. The
    // second one is stronger from the start.
    {307, 307, 1, {0.01, 0.01}, quick},
    {308, 308, 1, {0.003, 0.003}, quick},
    {309, 400, 0.3, steady},  // waves: 414 to 420
    {204, 400, 1, steady},
};
// The others: cheap ones must stay worth a blow.
constexpr double cheap = 600;

Foes foesLike(int record, double worth) {
  for (const Foes& row : foes)
    if (record >= row.first && record <= row.last) return row;
  return {record, record, 1, worth < cheap ? cheapLevel : foeLevel, quick};
}

// Who only fights in waves has toughness and strength of his own, whatever his price. There levels
// rise by the hundred every minute, so hardly anybody grows with them. A kill pays the more the
// tougher its foe was, up to 100,000 HP: those that come without end have just that. The others
// come for a minute or two, or singly, and decide how far a player gets; the last ones end every
// run. The player's army holds a line there. Who comes without end hurries up to it: strong heroes
// would hold him where the others can't strike, and earn less than weak ones.
struct WaveFoe {
  int record;
  Body body;
};
constexpr WaveFoe waveFoes[] = {
    {36, {12000, 1700, steady}},                    // 141
    {57, {60000, 7000, {0, 0}}},                    // 162
    {58, {102000, 7000, {0, 0.002}, 5 / 3., 250}},  // 163, without end
    {37, {300000, 20000, {0, 0}}},                  // 142
    {56, {500000, 20000, {0, 0}}},                  // 161
    {38, {700000, 20000, {0, 0}}},                  // 143
    {55, {500000, 20000, {0, 0}}},                  // 160
    {39, {3000000, 400000, steady}},                // 144, the last
    {208, {2000000, 400000, {0.001, 0.001}}},       // 313, the second season's single giant
};

Body grownBody(const Cheapest& base, double worth, const Level& level) {
  const double times = worth / base.worth;
  return {base.toughness * std::pow(times, base.toughnessGrowth),
          base.strength * std::pow(times, base.strengthGrowth), level};
}

Body allyBody(double worth) {
  Body body = grownBody(cheapestHero, worth, allyLevel);
  body.toughness *= worth / (worth + halfToughHero);
  body.speed = heroSpeed;
  return body;
}

Body foeBody(int record, double worth) {
  for (const WaveFoe& foe : waveFoes)
    if (foe.record == record) return foe.body;
  const Foes like = foesLike(record, worth);
  Body body = grownBody(cheapestFoe, worth, like.level);
  body.toughness *= like.tough;
  body.strength *= worth / (worth + halfStrongFoe);
  if (worth > neverHurries) body.speed = like.speed;
  return body;
}

// How strong each attack is beside the first, and its waits in ticks: before the first use at
// most, then between uses, and until the same one may come again. `reaction` is the chance
// (percent) that it throws its target.
struct Attack {
  double share;
  int firstWait, shortest, longest, again, reaction;
};
constexpr Attack attacks[] = {
    {1, 5, 10, 20, 30, 8}, {3.6, 10, 10, 20, 30, 50}, {2.4, 10, 10, 20, 200, 50}};

// Percent by which a unit waits less before it strikes, and more of it when it is nearly dead. Some
// suits raise them by a share, so they must not be 0.
constexpr int agility = 20, lastPower = 20;

std::string format(const char* pattern, auto... values) {
  char text[300];
  std::snprintf(text, sizeof text, pattern, values...);
  return text;
}

std::string attackText(const Unit& unit, int index, const Body& body) {
  const Attack& attack = attacks[index];
  double blows = std::max<size_t>(1, unit.blows[index].hits.size());
  double strength = body.strength * unit.line.after("power" + std::to_string(6 + index), 1.0);
  double power = std::max(1.0, std::round(strength * attack.share / std::pow(blows, 0.8)));
  bool steady = index == 0 && unit.line.after("steady", 0.0) != 0;
  return format("{ %d %.0f  0 100  0 %g  0 %d %d %d  100 %d  %d 0 %g %d  1 }\n", 7 + index, power,
                body.reach != 0 ? body.reach : unit.reach(), attack.firstWait, attack.shortest,
                attack.longest, attack.again, attack.reaction, unit.line.after("finish", 0.0),
                steady);
}

std::string breakingText(const Unit& unit) {
  std::string text = format("parts: %d", static_cast<int>(unit.breaking.size()));
  for (const BreakingLimb& limb : unit.breaking)
    text += format("  { %d %d %d %g }", limb.animation + 1, limb.x, limb.y, limb.mark);
  return text;
}

// Of those whose head may come off, every second one loses it.
int looseHeads(const Unit& unit) {
  return std::any_of(unit.breaking.begin(), unit.breaking.end(),
                     [](const BreakingLimb& limb) { return limb.mark == 0; })
             ? 50
             : 0;
}

}  // namespace

// The order is the game's. Its reader skips letters, so the labels are for people; they must not
// hold digits, nor small numbers an exponent.
std::string statRecord(const Unit& unit, int record, double worth, double larger) {
  const bool ally = unit.family == "hero" || unit.family == "walker" || record > 10000;
  Body body = ally ? allyBody(worth) : foeBody(record, worth);
  if (ally && unit.family == "droid") body.strength *= droidStrength;
  double scale = unit.size() * larger, size = scale * unit.tall();
  double width = 56 * size, height = 104 * size;
  double speed = unit.line.after("speed", 3.0) * body.speed;
  int count = static_cast<int>(unit.line.after("attacks", unit.family == "hero" ? 3.0 : 1.0));
  std::string text =
      format("id: %d  scale: %g  collide: %g %g %g  weight: %g  height: 0  spread: %g\n", record,
             scale, width, height, width, std::round(100 * size), unit.line.after("varies", 0.0)) +
      format("effects: %d 1 0 0  ", looseHeads(unit)) +
      "move: 1  view: 700  offset: 0  jump: 0 0 0 0  leap: 0 0 0 0 0 0\n" +
      format("up: 0 0 0  hit: 0 0  guard: %g 0 0 0 0 0 0  gate: 1\n",
             unit.line.after("guard", 0.0)) +
      "forward: 0 100 100 30  back: 0 0 0 0  stop: 0 0 0 0  pattern: 0 0 0 0\n" +
      format(
          "base: 0 %.0f 0 %d %d  growth: %.6f 0 %.6f 0  speed: %g %g 0  critical: 5  damage: 98 "
          "102\n",
          std::round(body.toughness), agility, lastPower, body.level.toughness, body.level.strength,
          speed, speed) +
      breakingText(unit) + format("  delays: 0  attacks: %d\n", count);
  for (int i = 0; i < count; ++i) text += attackText(unit, i, body);
  return text + "\n";
}
