#pragma once

#include <gtest/gtest.h>

#include "support/battlefield.h"
#include "support/unit_record.h"
#include "support/unit_sheet.h"
#include "ui/battle/script.h"

// A battlefield on which a test sets up units by hand.
class UnitFieldTest : public testing::Test {
 protected:
  UnitFieldTest() {  // both sides may move
    XEnemyRegenState& stop = GetGameUIScript()->m_XEnemyRegenState;
    stop.bEnemyStop = stop.bPlayerStop = 0;
  }
  ~UnitFieldTest() override {
    for (int group = 0; group < kGroupCount; ++group)
      for (CXObj* obj : field.manager().m_listType[group]) obj->m_pXSprite = nullptr;
  }

  // A unit that has joined the field and stands on the ground. Type 1 is a hero, 106 an enemy.
  CXPlayer* Make(int type, float x) {
    CXPlayer* unit = CXCreateObj::SetPlayer(type);
    unit->SetParam(&record);
    unit->m_iMoveState = 9;
    unit->m_vTransform = {x, kFloorLine, 600};
    field.step();
    m_units.emplace_back(unit, x);
    for (const auto& [made, place] : m_units) Settle(*made, place);
    return unit;
  }

  // Past the filters of a unit's own SetMotion.
  static void SetMotion(CXPlayer& unit, int motion) { unit.CXObj::SetMotion(motion); }
  static int Motion(const CXPlayer& unit) { return unit.m_XRenderDESC.iCurMotion; }

  XStatePlayer record = PlainUnit();  // both outlive the field
  VXSPRITE sheet = UnitSheet();
  Battlefield field;

 private:
  void Settle(CXPlayer& unit, float x) {
    unit.m_pXSprite = &sheet;
    unit.m_vTransform = {x, kFloorLine, 600};
    unit.m_vCollide = {100, 100, 1};
    unit.m_fHP = unit.m_fFullHP = 1000;
    unit.m_fWeight = 100;
    unit.m_bRushBase = 0;
    unit.m_fJumpUp = unit.m_fJumpDown = 0;
    unit.m_vDelta = {0, 0, 0};
    SetMotion(unit, 1);
  }

  std::vector<std::pair<CXPlayer*, float>> m_units;
};
