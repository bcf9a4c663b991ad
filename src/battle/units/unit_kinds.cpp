#include "battle/units/unit_kinds.h"

#include <algorithm>
#include <iterator>

#include "battle/units/player.h"

namespace {

// Immunity to the three reactions that an attack may ask for.
enum Immunity { k0 = 1, k1 = 2, k2 = 4, kAll = 7 };

enum Trait {
  kResists = 1,      // ordinary hits play no motion
  kGainsLevels = 2,  // on late stages
};

struct UnitKind {
  int iType;
  float fFlyHeight;  // 0: on the ground
  int iImmune;
  int iDeathEffect;  // 1 after-image, 2 and an explosion
  int iTraits;
  float fShipDamageReduce;
};

// Sorted by type id.
constexpr UnitKind kUnitKinds[] = {
    {3, 0, k0, 0, 0, 0},
    {4, 27, k0 | k1, 1, 0, 0},
    {5, 0, kAll, 0, 0, 0},
    {6, 0, k0 | k2, 0, 0, 0},
    {7, 27, k1 | k2, 0, 0, 0},
    {8, 27, kAll, 1, 0, 0},
    {9, 54, kAll, 0, 0, 0},
    {10, 54, kAll, 0, 0, 0},
    {11, 0, k0, 0, 0, 0},
    {12, 0, k0 | k1, 0, 0, 0},
    {13, 37.8f, kAll, 0, 0, 0},
    {14, 0, kAll, 0, 0, 0},
    {15, 32.4f, k0 | k1, 0, 0, 0},
    {16, 0, k0 | k1, 0, 0, 0},
    {17, 0, kAll, 0, 0, 0},
    {18, 37.8f, k0 | k1, 0, 0, 0},
    {19, 0, k0 | k2, 0, 0, 0},
    {20, 16.2f, kAll, 0, 0, 0},
    {21, 10.8f, kAll, 0, 0, 0},
    {22, 0, kAll, 0, 0, 0},
    {23, 0, kAll, 0, 0, 0},
    {24, 0, kAll, 0, 0, 0},
    {25, 21.6f, kAll, 0, 0, 0},
    {26, 0, kAll, 0, 0, 0},
    {27, 0, kAll, 0, 0, 0},
    {28, 0, kAll, 0, 0, 0},
    {29, 0, kAll, 0, 0, 0},
    {30, 0, kAll, 0, 0, 0},
    {31, 0, kAll, 0, 0, 0},
    {32, 0, kAll, 0, 0, 0},
    {33, 37.8f, kAll, 0, 0, 0},
    {34, 0, kAll, 0, 0, 0},
    {35, 59.4f, kAll, 0, 0, 0},
    {36, 48.6f, kAll, 0, 0, 0},
    {37, 64.8f, kAll, 0, 0, 0},
    {38, 48.6f, kAll, 1, 0, 0},
    {39, 0, kAll, 0, 0, 0},
    {40, 27, kAll, 0, 0, 0},
    {41, 37.8f, kAll, 0, 0, 0},
    {42, 32.4f, kAll, 0, 0, 0.1f},
    {43, 0, kAll, 0, 0, 0.3f},
    {44, 27, kAll, 0, 0, 0.1f},
    {45, 0, kAll, 0, 0, 0.05f},
    {46, 27, kAll, 0, 0, 0.1f},
    {47, 27, kAll, 0, 0, 0.05f},
    {48, 27, kAll, 0, 0, 0.15f},
    {49, 0, kAll, 0, 0, 0.2f},
    {50, 48.6f, kAll, 1, 0, 0.35f},
    {51, 27, kAll, 0, 0, 0.15f},
    {52, 0, kAll, 0, 0, 0.15f},
    {53, 0, kAll, 0, 0, 0.15f},
    {109, 0, 0, 1, 0, 0},
    {111, 27, k1, 1, 0, 0},
    {112, 0, k0, 1, 0, 0},
    {113, 97.2f, k1, 1, 0, 0},
    {114, 97.2f, k1, 1, kResists | kGainsLevels, 0},
    {115, 0, k2, 0, kGainsLevels, 0},
    {116, 0, k0, 0, kGainsLevels, 0},
    {117, 0, k0, 0, kGainsLevels, 0},
    {118, 0, kAll, 1, kResists, 0},
    {121, 0, k0, 0, 0, 0},
    {122, 27, k0 | k1, 1, 0, 0},
    {125, 0, k0, 0, 0, 0},
    {126, 27, k0 | k1, 1, 0, 0},
    {128, 0, 0, 0, kGainsLevels, 0},
    {129, 0, 0, 0, kGainsLevels, 0},
    {130, 0, 0, 1, kGainsLevels, 0},
    {132, 27, k1, 1, 0, 0},
    {133, 0, k0, 1, 0, 0},
    {137, 0, 0, 1, 0, 0},
    {139, 27, k1, 1, 0, 0},
    {140, 0, k0, 1, 0, 0},
    {141, 0, kAll, 0, 0, 0},
    {142, 0, k0 | k2, 0, 0, 0},
    {143, 27, k1 | k2, 0, 0, 0},
    {144, 27, kAll, 1, 0, 0},
    {146, 0, 0, 0, kGainsLevels, 0},
    {147, 0, 0, 0, kGainsLevels, 0},
    {148, 0, 0, 0, kGainsLevels, 0},
    {149, 0, 0, 1, kGainsLevels, 0},
    {150, 0, 0, 0, kGainsLevels, 0},
    {151, 27, k1, 1, kGainsLevels, 0},
    {152, 0, k0, 1, kGainsLevels, 0},
    {153, 97.2f, k1, 1, kGainsLevels, 0},
    {154, 97.2f, k1, 1, kResists | kGainsLevels, 0},
    {158, 0, k0, 0, 0, 0},
    {159, 27, k0 | k1, 1, 0, 0},
    {160, 0, kAll, 0, 0, 0},
    {161, 0, k0 | k2, 0, 0, 0},
    {162, 27, k1 | k2, 0, 0, 0},
    {163, 27, kAll, 1, 0, 0},
    {306, 0, 0, 0, kGainsLevels, 0},
    {307, 0, 0, 0, kGainsLevels, 0},
    {308, 54, 0, 0, kGainsLevels, 0},
    {309, 0, 0, 0, kGainsLevels, 0},
    {310, 0, 0, 0, kResists | kGainsLevels, 0},
    {311, 81, 0, 0, kGainsLevels, 0},
    {312, 0, 0, 0, kResists, 0},
    {313, 0, 0, 0, kResists, 0},
    {410, 0, k0, 0, 0, 0},
    {411, 0, k0, 0, 0, 0},
    {412, 0, k0, 0, 0, 0},
    {413, 0, k0, 0, 0, 0},
    {415, 67.5f, 0, 0, 0, 0},
    {418, 0, k0, 0, kResists, 0},
    {419, 0, k0, 0, kResists, 0},
    {420, 0, k0, 0, kResists, 0},
    {717, 0, 0, 1, 0, 0},
    {719, 27, k1, 1, 0, 0},
    {720, 0, k0, 1, 0, 0},
    {721, 97.2f, k1, 1, 0, 0},
    {722, 97.2f, k1, 1, kResists, 0},
    {723, 0, k1, 2, 0, 0},
    {724, 37.8f, k1 | k2, 0, 0, 0},
    {727, 54, 0, 0, 0, 0},
    {729, 0, 0, 0, kResists, 0},
    {730, 81, 0, 0, 0, 0},
    {731, 0, 0, 0, kResists, 0},
    {732, 0, 0, 0, kResists, 0},
    {733, 37.8f, k0, 0, 0, 0},
    {734, 0, k0 | k2, 0, 0, 0},
    {739, 0, k0, 0, 0, 0},
    {740, 0, k0, 0, 0, 0},
    {741, 0, k0, 0, 0, 0},
    {742, 0, k0, 0, 0, 0},
    {744, 67.5f, 0, 0, 0, 0},
    {747, 0, k0, 0, kResists, 0},
    {748, 0, k0, 0, kResists, 0},
    {749, 0, k0, 0, kResists, 0},
};

// Bonus against structures, ground and air units.
constexpr struct {
  int iType;
  float fRates[3];
} kAttackTypes[] = {
    {306, {0.3f, 0, 0}},        {307, {0.2f, 0.2f, 0}},  {308, {0.2f, -0.3f, 0}},
    {309, {0.2f, 0, -0.3f}},    {310, {0.2f, 0, -0.3f}}, {311, {0.2f, 0.3f, 0}},
    {312, {0.3f, 0.2f, -0.2f}}, {313, {0.2f, 0, -0.3f}},
};

constexpr int kFirstCopy = 689;
constexpr XHeroCopy kHeroCopies[] = {
    {110, 1}, {1, 1},  {2, 1},  {3, 1},  {5, 1},  {6, 1},  {7, 1},  {8, 1},  {9, 2},  {10, 1},
    {11, 1},  {13, 1}, {14, 2}, {16, 2}, {17, 2}, {19, 2}, {20, 2}, {21, 2}, {22, 2}, {23, 3},
};

constexpr float kScaleMaxDevils = 1.25f;

const UnitKind* FindKind(int type) {
  const auto* kind = std::lower_bound(std::begin(kUnitKinds), std::end(kUnitKinds), type,
                                      [](const UnitKind& k, int id) { return k.iType < id; });
  return kind != std::end(kUnitKinds) && kind->iType == type ? kind : nullptr;
}

}  // namespace

float GetFlyHeight(int type) {
  const UnitKind* kind = FindKind(type);
  return kind != nullptr ? kind->fFlyHeight : 0;
}

bool CanFly(int type) { return GetFlyHeight(type) != 0; }

void SetUnitKind(CXPlayer& unit, int type) {
  if (const UnitKind* kind = FindKind(type)) {
    unit.m_bFly = kind->fFlyHeight != 0;
    unit.m_fFlyHeight = kind->fFlyHeight;
    for (int i = 0; i < 3; ++i) unit.m_bEffectImmune[i] = kind->iImmune >> i & 1;
    unit.m_iDeathEffect = kind->iDeathEffect;
    unit.m_bHitResist = (kind->iTraits & kResists) != 0;
    unit.m_bLevelBoost = (kind->iTraits & kGainsLevels) != 0;
    unit.m_fShipDamageReduce = kind->fShipDamageReduce;
  }
  if (type >= 745 && type <= 749) unit.m_fScaleMax = kScaleMaxDevils;
  for (const auto& rates : kAttackTypes) {
    if (rates.iType != type) continue;
    unit.CreateAttackType();
    for (int i = 0; i < 3; ++i) unit.SetAttackType(i, rates.fRates[i]);
  }
}

const XHeroCopy* GetHeroCopy(int id) {
  const int index = id - kFirstCopy;
  return index >= 0 && index < static_cast<int>(std::size(kHeroCopies)) ? &kHeroCopies[index]
                                                                        : nullptr;
}

int GetHeroCopyIndex(int id) { return id - kFirstCopy; }
