/*
 * Puts boxes and units on a test battlefield, dressed in one home-made sheet instead of loaded
 * ones. The Make methods create an object and place it; Find and Count then tell which of a group
 * and type are still active.
 */
#pragma once

#include <gtest/gtest.h>

#include <vector>

#include "battle/structures/box.h"
#include "support/battlefield.h"
#include "support/sheets.h"

// A field with structures, a hero and a boss. Everything has a sheet whose motions are 12 frames
// long.
class StructuresTest : public testing::Test {
 protected:
  StructuresTest() : bitmap(BlankBitmap(64, 64)), maker(bitmap) {
    // Motions 0 to 119 exist, so a `motion` passed to Make has to stay below 120.
    for (int motion = 0; motion < 120; ++motion) maker.AddAnimation(12);
  }

  CXBox* Make(int id, float x = 1000, int motion = 0, int value = 0) {
    CXBox* box = CXCreateObj::SetBox(id);
    Dress(*box, x, motion);
    box->m_iMapValue = value;
    return box;
  }

  CXPlayer* MakeUnit(int id, float x) {
    CXPlayer* unit = CXCreateObj::SetPlayer(id);
    Dress(*unit, x, 1);
    unit->m_fHP = unit->m_fFullHP = 100;
    return unit;
  }
  CXPlayer* MakeHero(float x) {
    CXPlayer* hero = MakeUnit(1, x);
    hero->m_bControlHero = 1;
    return hero;
  }
  CXPlayer* MakeBoss(int id, float x) {
    CXPlayer* boss = MakeUnit(id, x);
    boss->m_iMoveState = 12;
    boss->m_bDeadStop = 1;  // it keeps its motion
    return boss;
  }

  std::vector<CXPlayer*> Find(int group, int id) {
    std::vector<CXPlayer*> found;
    for (CXObj* obj : field.manager().m_listType[group]) {
      if (obj->m_iType == id && !obj->IsDeactive()) found.push_back(obj->AsPlayer());
    }
    return found;
  }
  size_t Count(int group, int id) { return Find(group, id).size(); }

  // The order matters: `maker` keeps a pointer to `bitmap`, and the field's objects one to the
  // maker's sheet, so `field` comes last and is destroyed first.
  _MyBitmap bitmap;
  SheetMaker maker;
  Battlefield field;

 private:
  void Dress(CXPlayer& unit, float x, int motion) {
    unit.Create2D(&maker.sheet);
    unit.SetMotion(motion);
    unit.m_vTransform = {x, 1500, 600};
    unit.m_bJumpEnable = 0;  // there is no floor
  }
};
