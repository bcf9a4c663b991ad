#pragma once

#include "battle/objects/create_obj.h"
#include "battle/objects/fx.h"
#include "battle/units/attack_damage.h"
#include "battle/units/child_ids.h"

// How units make the objects around them, by creation id: each source file serves its ids,
// create.cpp finds the one in charge.

// What is asked for. The record may be null.
struct ChildOrder {
  CXPlayer& unit;
  int id;
  XAttackDamage* record;
};
// Answers the last object made, or null.
using ChildMaker = CXPlayer* (*)(const ChildOrder& order);

// child_effects.cpp
CXPlayer* CreateShadow(const ChildOrder& order);
CXPlayer* CreateTrail(const ChildOrder& order);
CXPlayer* CreateSpark(const ChildOrder& order);
CXPlayer* CreateStun(const ChildOrder& order);
CXPlayer* CreateStunCrust(const ChildOrder& order);
CXPlayer* CreateRoller(const ChildOrder& order);
CXPlayer* CreateTeleport(const ChildOrder& order);
CXPlayer* CreateBrokenPart(const ChildOrder& order);

// child_hits.cpp
CXPlayer* CreateNumber(const ChildOrder& order);
CXPlayer* CreateStrongNumber(const ChildOrder& order);
CXPlayer* CreateCriticalLabel(const ChildOrder& order);
CXPlayer* CreateLabel(const ChildOrder& order);
CXPlayer* CreateSpray(const ChildOrder& order);
CXPlayer* CreateBurst(const ChildOrder& order);
CXPlayer* CreateSplash(const ChildOrder& order);
CXPlayer* CreateHitMark(const ChildOrder& order);
CXPlayer* CreateDrop(const ChildOrder& order);
CXPlayer* CreateGuard(const ChildOrder& order);
CXPlayer* CreateGuardCrush(const ChildOrder& order);

// child_items.cpp
CXPlayer* DropCarriedObject(const ChildOrder& order);
CXPlayer* CreateCoin(const ChildOrder& order);
CXPlayer* CreateCoins(const ChildOrder& order);

// child_panels.cpp
CXPlayer* CreateArrow(const ChildOrder& order);
CXPlayer* CreateBanner(const ChildOrder& order);
CXPlayer* ShowBossBar(const ChildOrder& order);
CXPlayer* ShowCarriedBar(const ChildOrder& order);

// create_companions.cpp
CXPlayer* LogAttackPower(const ChildOrder& order);
CXPlayer* CreateEquipment(const ChildOrder& order);
CXPlayer* BoardVehicle(const ChildOrder& order);
CXPlayer* SetSkillUse(const ChildOrder& order);
CXPlayer* LeaveVehicle(const ChildOrder& order);
CXPlayer* CreateCompanions(const ChildOrder& order);

inline bool IsOddTick(const CXPlayer& unit) { return unit.m_iCurTick % 2 != 0; }

// An effect at the unit. `sheet` is a place in the view's sprite bank, -1: none.
CXFx* MakeChildFx(const CXPlayer& unit, int sheet, int motion, const PVRTVec3& offset,
                  int type = kPlainEffect);
inline void FaceLike(CXPlayer& child, const CXPlayer& unit) {
  child.m_XRenderDESC.m_iFlip = unit.m_XRenderDESC.m_iFlip;
}
void FollowMaster(CXFx& fx, CXPlayer* master, const PVRTVec3& offset);
// An item jumps out of what it falls from.
void Hop(CXPlayer& item);
// How fast it flies aside, in tenths: in whole steps a heap of coins would rise in columns.
float RollDrift();

// How a text on the field looks.
struct TextStyle {
  float size, base;
  int life, type;
  PVRTVec3 colour;
};
void SetText(CXFx& fx, const TextStyle& style);

// Shows its last frame for ever, or runs again and again, until something ends it.
void RunOn(CXFx& fx);
// The size of hit particles.
inline PVRTVec3 ParticleScale(const CXPlayer& unit) { return unit.m_vScale * unit.GetTypeScale(); }
