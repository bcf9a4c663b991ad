// A unit dies the way its killer's attack demands.

#include <cmath>

#include "battle/id_list.h"
#include "battle/structures/shoot.h"
#include "battle/units/hits/death.h"
#include "battle/units/hits/knock_back.h"
#include "battle/units/player.h"
#include "data/object_names.h"
#include "render/sprite_sheet.h"

namespace {

struct XDeathMotion {
  int iMotion = 0;
  int iSound = -1;
  bool bLaunch = false;
};

constexpr XDeathMotion kBurnt{24, 25}, kCrumpled{24, -1, true}, kElectrified{27, 37, true};
constexpr XDeathMotion kFrozen{30, 28}, kIced{30}, kHalved{33, 14}, kSliced{34, 7};
constexpr XDeathMotion kBlown{35, 42, true}, kCharred{36, 31};

// The place on the killer's picture where its attack goes out.
PVRTVec3 GetAttackPoint(const CXPlayer& killer) {
  PVRTVec3 point = killer.m_vTransform;
  if (const VXSPRITEFRAME* frame = killer.GetCurFrame()) {
    const int x = frame->iFlip != 0 ? -frame->iShiftX : frame->iShiftX;
    point.x += static_cast<float>(x) * killer.m_vScale.x;
    point.y += static_cast<float>(frame->iShiftY) * killer.m_vScale.y;
  }
  return point;
}

bool IsNear(const XDeath& death, float reach) {
  return glm::distance(death.Killer.m_vTransform, death.Unit.m_vTransform) < reach;
}

bool IsPointNear(const XDeath& death, float reach) {
  return glm::distance(GetAttackPoint(death.Killer), death.Unit.m_vTransform) < reach;
}

bool IsShooterNear(const XDeath& death, float reach) {
  return death.pOwner != nullptr &&
         glm::distance(death.pOwner->m_vTransform, death.Unit.m_vTransform) < reach;
}

using Test = bool (*)(const XDeath& death, float value);
bool IsFrameAbove(const XDeath& death, float value) {
  return static_cast<float>(death.iKillerFrame) > value;
}

struct XKillerRow {
  const char* strKillers;
  int iAttack;
  XDeathMotion XDeath;
  Test IsMet = nullptr;
  float fValue = 0;
  XDeathMotion XElse = {};  // when the test fails
};

constexpr XKillerRow kKillers[] = {
    {"1", 6, kHalved},
    {"2-3 10 12 16 24 26-27 30 32 39 41 43 47 51-53 748-749", 6, kSliced},
    {"4 8-9 11 13-15 18-19 22 28-29 35 45 747", 6, kBlown},
    {"17 21 36-37", 6, kCharred},
    {"20", 6, kCrumpled},
    {"42 44 50", 6, kCharred, IsNear, 500},
    {"46", 6, kBlown, IsShooterNear, 500},
    {"49", 6, kCharred, IsShooterNear, 500},

    {"2", 7, kHalved},
    {"17 27 35", 7, kSliced},
    {"3 6 10 16 22 49", 7, kBlown},
    {"4 8 12-15 19-20 23-25 28 37-38 528 749", 7, kCharred},
    {"5", 7, kIced},
    {"7 39", 7, kElectrified},
    {"11 18 21 36", 7, kCrumpled},
    {"42", 7, kCharred, IsPointNear, 150, kCrumpled},
    {"45", 7, kBlown, IsFrameAbove, 23, kSliced},
    {"46", 7, kCharred, IsShooterNear, 500},
    {"47", 7, kCharred, IsPointNear, 350, kCrumpled},
    {"50-53", 7, kCharred, IsNear, 500},

    {"37", 8, kCharred},
    {"38", 8, kBlown},
    {"45", 8, kCharred, IsNear, 500},
    {"46", 8, kElectrified},
};

const XKillerRow* FindRow(int killer, int attack) {
  for (const XKillerRow& row : kKillers) {
    bool found = false;
    if (row.iAttack == attack) {
      ForEachID(row.strKillers, [&](int id) { found |= id == killer; });
    }
    if (found) return &row;
  }
  return nullptr;
}

void Play(XDeath& death, const XDeathMotion& motion) {
  if (motion.iMotion == 0) return;
  CXPlayer& unit = death.Unit;
  death.bHandled = true;
  unit.SetMotion(motion.iMotion);
  if (motion.iSound >= 0) unit.SetPlayWave(motion.iSound, -1, 0, 1);
  if (!motion.bLaunch) return;
  LaunchBody(unit, death.fDir, false);
  unit.m_XMotionDamage.iMotion = unit.m_XRenderDESC.iCurMotion;
  unit.m_XMotionDamage.pDamageMotionObj = &death.Killer;
}

void PlayByTable(XDeath& death) {
  constexpr int kIceTicks = 25, kDevil15 = 749;
  const int killer = death.iKillerID, attack = death.iKillerMotion;
  if (killer == 41 && attack == 7) death.Unit.SetSmallerMode();
  if (killer == 42 && attack == 8 && IsNear(death, 650)) EncaseInIce(death.Unit, kIceTicks);
  if (death.bWhole && (attack == 6 || killer == kDevil15)) return;
  const XKillerRow* row = FindRow(killer, attack);
  if (row == nullptr) return;
  Play(death, row->IsMet == nullptr || row->IsMet(death, row->fValue) ? row->XDeath : row->XElse);
}

}  // namespace

void DieByKiller(XDeath& death) {
  PlayByTable(death);
  if (death.pShot != nullptr && death.pShot->GetNameID() == objectName("Hero49-Shoot02") &&
      !death.bWhole && !death.bHandled) {
    Play(death, kSliced);
  }
  CXPlayer& unit = death.Unit;
  switch (death.Killer.m_iAttackEffect) {
    case 0:
      Play(death, kBurnt);
      unit.m_XMotionDamage = {};
      unit.ResetDamagedParams();
      break;
    case 1: Play(death, kElectrified); break;
    case 2:
      Play(death, kFrozen);
      unit.m_XMotionDamage.vDelta = {0, 0, 0};
      break;
    default: break;
  }
}
