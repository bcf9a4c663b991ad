#include "battle/units/follow_rule.h"

#include <array>
#include <iterator>

#include "battle/id_list.h"
#include "battle/objects/obj.h"
#include "render/sprite_sheet.h"

namespace {

constexpr int kLastFrame = 9999;

struct FollowStep {
  int iMotion = -1;  // -1: no step
  FollowAction iAction = kFollowPlace;
  int iFirst = 0;
  int iLast = kLastFrame;
};

struct FollowRule {
  const char* strTypes;
  bool bShowElse;  // in motions without a step
  FollowStep steps[5];
};

// Units with fewer modules in a frame than this show only their effects there.
constexpr int kBodyModules = 5;

constexpr FollowAction Place = kFollowPlace, Ahead = kFollowPlaceAhead, Show = kFollowShow,
                       Hide = kFollowHide;

constexpr FollowRule kShadowRules[] = {
    {"10 21 24", true, {{6, Place}}},
    {"12 27", true, {{6, Place}, {7, Hide}}},
    {"13 15 16 17 25", true, {{6, Place}, {7, Place}}},
    {"14 18 19 20 26 28 29", true, {{7, Place}}},
    {"23 36-39 42 43 411 740", true, {{6, Place}, {7, Place}, {8, Place}}},
    {"30", true, {{6, Hide, 8}, {7, Place}}},
    {"32", true, {{7, Hide, 3, 14}}},
    {"33", true, {{7, Hide, 0, 21}}},
    {"35", true, {{6, Hide, 1, 12}, {7, Place}}},
    {"40 44", true, {{6, Place}, {7, Place, 0, 8}, {7, Hide, 9}}},
    {"41", true, {{6, Hide}, {7, Hide}}},
    {"45-48 51-53", false, {{6, Place}, {7, Place}, {8, Place}}},
    {"49", true, {{6, Place}, {7, Place}, {7, Hide, 9, 16}, {7, Show, 17}}},
    {"50", false, {{6, Place}, {7, Place}}},
    {"310 729", true, {{6, Hide}}},
    {"414 415 743 744",
     true,
     {{6, Place, 0, 16}, {6, Ahead, 17, 19}, {6, Place, 20}, {7, Place}, {8, Place}}},
    {"723 724 733 734", false, {{6, Place}}},
};

constexpr FollowRule kShieldRules[] = {
    {"10 12 13 15 743 744", true, {{6, Place}, {7, Place}}},
    {"14 19 20 23 26 28 29", true, {{7, Place}}},
    {"16-18 21 25 27 30 32 35-43", true, {{6, Place}, {7, Place}, {8, Place}}},
    {"24", true, {{6, Place}}},
    {"33", true, {{7, Hide}, {8, Hide}}},
    {"729", true, {{6, Hide}, {7, Hide}}},
    {"44", true, {{6, Place}, {7, Place, 0, 8}, {7, Hide, 9}}},
    {"45-48 51-53", false, {{6, Place}, {7, Place}, {8, Place}}},
    {"49", true, {{6, Place}, {7, Place}, {7, Hide, 9, 16}, {7, Show, 17}}},
    {"50", false, {{6, Place}, {7, Place}}},
    {"723 724 733 734", false, {{6, Place}}},
};

constexpr FollowRule kBarRules[] = {
    {"10 12 13 15 50", true, {{6, Place}, {7, Place}}},
    {"14 19 20 23 26 28 29", true, {{7, Place}}},
    {"24", true, {{6, Place}}},
    {"16-18 21 25 27 30 32 35-43 45-48 51-53", true, {{6, Place}, {7, Place}, {8, Place}}},
    {"33", true, {{7, Hide}, {8, Hide}}},
    {"44", true, {{6, Place}, {7, Place, 0, 8}, {7, Hide, 9}}},
    {"49", true, {{6, Place}, {7, Place}, {7, Hide, 9, 16}, {7, Show, 17}}},
};

// The place of each type id's rule, from 1; 0: none.
constexpr int kTypes = 750;
using RuleIndex = std::array<unsigned char, kTypes>;

template <size_t N>
constexpr RuleIndex MakeIndex(const FollowRule (&rules)[N]) {
  RuleIndex index{};
  for (size_t i = 0; i < N; ++i) {
    ForEachID(rules[i].strTypes,
              [&](int type) { index[type] = static_cast<unsigned char>(i + 1); });
  }
  return index;
}

constexpr RuleIndex kIndex[kFollowTables] = {MakeIndex(kShadowRules), MakeIndex(kShieldRules),
                                             MakeIndex(kBarRules)};
constexpr const FollowRule* kRules[kFollowTables] = {kShadowRules, kShieldRules, kBarRules};

}  // namespace

FollowActions GetFollowActions(FollowTable table, const CXObj& unit) {
  FollowActions result;
  if (unit.m_iType < 0 || unit.m_iType >= kTypes) return result;
  const int place = kIndex[table][unit.m_iType];
  if (place == 0) return result;

  const FollowRule& rule = kRules[table][place - 1];
  const int motion = unit.m_XRenderDESC.iCurMotion;
  const int frame = unit.m_XRenderDESC.iAniCurFrame;
  bool known = false;
  for (const FollowStep& step : rule.steps) {
    if (step.iMotion != motion) continue;
    known = true;
    if (frame >= step.iFirst && frame <= step.iLast) {
      result.iActions[result.iCount++] = step.iAction;
    }
  }
  if (!known && rule.bShowElse) result.iActions[result.iCount++] = kFollowShow;
  return result;
}

bool GetSheetAnchor(const CXObj& obj, SheetAnchor& anchor) {
  const VXSPRITEFRAME* frame = obj.GetCurFrame();
  if (!frame) return false;
  const VXSPRITEFRAME& first = obj.GetCurAnimation()->pVxFrame[0];
  anchor.vMove = {frame->iShiftX - first.iShiftX, frame->iShiftY - first.iShiftY};
  anchor.fFlip = frame->iFlip ? -1.0f : 1.0f;
  anchor.fRotate = static_cast<float>(frame->iRotate);
  anchor.bVisible = frame->nModuleCount >= kBodyModules;
  return true;
}
