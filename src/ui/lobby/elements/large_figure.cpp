#include "ui/lobby/elements/large_figure.h"

#include <algorithm>
#include <iterator>

#include "data/state_loader.h"
#include "data/unit_families.h"
#include "ui/battle/battle_state.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/production/unit_power.h"
#include "ui/lobby/elements/mini_shop.h"
#include "ui/widgets/unit_icon.h"

namespace {

constexpr int kWalking = 1, kStanding = 2;  // motions

// How a unit stands. Those without a row stand as their family.
struct Pose {
  int iFirst, iLast;  // cards
  float fScale = 1;
  PVRTVec2 vShift{0, 0};
  float fShadow = 1;
  int iMotion = kWalking;
  float fDrop = 0;  // of the figure, not of its shadow
};
constexpr Pose kFamilyPoses[4] = {
    {0, 0, 1, {0, 0}, 1, kStanding}, {0, 0}, {0, 0}, {0, 0, 1, {0, 0}, 1.4f}};

constexpr Pose kPoses[] = {
    {106, 106, 0.8f, {0, 20}, 2, kWalking, 30},
    {107, 108, 1, {0, 10}, 1, kStanding},
    {121, 121, 0.7f, {-10, 20}, 2.5f},
    {131, 131, 1, {10, -10}, 1.5f, kStanding},
    {136, 136, 0.8f, {-10, 20}, 2, kStanding},
    {137, 137, 0.8f, {-10, 0}, 2.5f},
    {141, 141, 0.7f, {-10, 20}, 2.5f},
    {147, 147, 1.48f, {0, 0}, 1.5f},
    {148, 148, 0.8f, {-10, 20}, 2.5f},
    {150, 150, 0.8f, {-10, 20}, 2.5f},
    {138, 151},
    {321, 321, 1, {0, -10}},
    {324, 324, 1, {0, -15}},
    {326, 326, 1, {0, 0}, 2},
    {327, 327, 0.9f, {0, -15}},
    {328, 328, 0.81f, {0, -30}, 1.3f},
    {334, 334, 1, {0, -20}},
    {335, 335, 1, {0, -30}, 2},
    {336, 336, 1, {0, -10}},
    {337, 339, 1, {0, 0}, 2},
    {340, 340, 0.85f},
    {341, 341, 0.81f, {0, -30}, 1.4f},
    {350, 350, 1, {10, 0}, 2.5f},
    {351, 352, 1, {0, 0}, 2.5f},
    {353, 353, 1, {10, -30}, 2.5f},
    {354, 354, 1, {20, -30}, 2},
    {355, 355, 1, {-10, -40}, 2.5f},
    {356, 356, 0.72f, {20, -30}, 3.5f},
    {357, 358, 0.81f, {-30, -70}, 3.5f},
};

// Where they differ beside suits and walkers
constexpr Pose kPosesBesideItems[] = {
    {106, 106, 0.8f, {0, 20}, 2, kWalking, 20},
    {137, 137, 0.85f, {-10, 0}, 2.5f},
    {356, 356, 0.8f, {20, -30}, 3.5f},
    {357, 358, 0.9f, {-30, -70}, 3.5f},
};

template <class Table>
const Pose* Find(const Table& table, int card) {
  const auto* row = std::find_if(std::begin(table), std::end(table), [card](const Pose& pose) {
    return card >= pose.iFirst && card <= pose.iLast;
  });
  return row != std::end(table) ? row : nullptr;
}

const Pose& GetPose(const XLargeFigure& figure) {
  const int card = kUnitFamilies[figure.iFamily].iFirstCard + figure.iUnit;
  const Pose* pose = figure.bBesideItems ? Find(kPosesBesideItems, card) : nullptr;
  if (pose == nullptr) pose = Find(kPoses, card);
  return pose != nullptr ? *pose : kFamilyPoses[figure.iFamily];
}

// Without the size that the unit's stat record adds.
float FamilyScale(const XLargeFigure& figure, float portrait) {
  constexpr float kLarge = 1.25f, kLargeDevil = 1.4f;
  switch (figure.iFamily) {
    case kHeroes: return kLarge;
    case kDevils: return 0.73f * 0.75f * (figure.bBesideItems ? kLarge : kLargeDevil);
    default: return 2 * portrait * kLarge;
  }
}

float ShadowScale(const XLargeFigure& figure) {
  if (figure.iFamily == kDevils) return 1;
  if (figure.iFamily != kHeroes) return 1.4f;
  const XStatePlayer* state = GetUnitState(figure.iFamily, figure.iUnit);
  return state != nullptr ? state->fScale : 1;
}

PVRTVec3 GetPlace(const XLargeFigure& figure, const PVRTVec3& portrait) {
  PVRTVec3 place{figure.vStand.x, figure.vStand.y, 0};
  if (figure.iFamily == kHeroes) return place;
  if (figure.iFamily != kDevils || figure.bBesideItems) place.y -= 30;
  return place + PVRTVec3{portrait.x, portrait.y, 0};
}

void MakeGrey(const XLargeFigure& figure, XRenderDESC& desc) {
  constexpr int kKeepModules = 1;
  constexpr int kTintedWhole[] = {12, 36};  // heroes
  desc.m_iModuleMode = kRenderTinted;
  desc.m_vColor = {0.7f, 0.7f, 0.7f, 1};
  if (figure.iFamily != kHeroes) return;
  desc.m_iModulePolicy = kKeepModules;
  if (figure.iUnit == kTintedWhole[0] || figure.iUnit == kTintedWhole[1])
    desc.m_iRenderMode = kRenderTinted;
}

}  // namespace

void DrawLargeFigure(const CXGameUIBattleMiniShop& element, const XLargeFigure& figure) {
  const Pose& pose = GetPose(figure);
  const XIconPlace portrait = GetIconPlace(figure.iFamily, figure.iUnit);
  const PVRTVec3 place =
      GetPlace(figure, portrait.vOffset) + PVRTVec3{pose.vShift.x, pose.vShift.y, 0};
  float scale = FamilyScale(figure, portrait.fScale) * pose.fScale * figure.fGrown;
  const float shadow = scale * ShadowScale(figure) * pose.fShadow;
  GetBattleState()->DrawShadowIcon(place, {shadow, shadow, shadow});

  XRenderDESC desc;
  desc.iCurMotion = pose.iMotion;
  if (figure.bGrey) MakeGrey(figure, desc);
  XUnitIcon icon;
  icon.iFamily = figure.iFamily;
  icon.iUnit = figure.iUnit;
  scale *= DressPortrait(icon, desc);
  element.DrawRenderPlayer(figure.iFamily, figure.iUnit,
                           place + PVRTVec3{0, portrait.vOffset.z + pose.fDrop, 0},
                           {scale, scale, scale}, desc, icon.pSprite);
}
