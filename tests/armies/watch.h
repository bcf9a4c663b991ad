#pragma once

#include <gtest/gtest.h>

#include <cmath>
#include <map>
#include <set>
#include <sstream>

#include "battle/objects/obj_manager.h"
#include "battle/units/player.h"

// Watches a battle for units that neither live nor die, and for numbers that are none.
class Watch {
 public:
  explicit Watch(CXObjManager& manager) : m_manager(manager) {}

  void Look() {
    for (const XObjList& list : m_manager.m_listType) {
      for (CXObj* object : list) CheckNumbers(*object);
    }
    for (int side = 0; side < 2; ++side)
      m_living[side] = Count(side == 0 ? kGroupPlayer : kGroupEnemy);
  }
  int Living(int side) const { return m_living[side]; }

 private:
  // A dead zombie lies for at most 150 steps of its last motion before it rises.
  static constexpr int kLongestDeath = 1200;

  int Count(int group) {
    int living = 0;
    for (CXObj* object : m_manager.m_listType[group]) {
      CXPlayer& unit = *object->AsPlayer();
      if (unit.m_fHP > 0) {
        m_dying.erase(&unit);
        ++living;
      } else {
        EXPECT_NE(++m_dying[&unit], kLongestDeath) << Describe(unit);
      }
    }
    return living;
  }

  void CheckNumbers(CXObj& object) {
    const PVRTVec3& at = object.m_vTransform;
    const bool place = std::isfinite(at.x) && std::isfinite(at.y) && std::isfinite(at.z);
    const CXPlayer* player = object.AsPlayer();
    const bool health = !player || (std::isfinite(player->m_fHP) && player->m_fHP >= 0);
    if (place && health) return;
    if (m_wrong.insert(&object).second) ADD_FAILURE() << Describe(object);
  }

  static std::string Describe(CXObj& object) {
    std::ostringstream text;
    const XRenderDESC& desc = object.m_XRenderDESC;
    text << "type " << object.m_iType << " \"" << desc.m_cDebugName << "\" group "
         << object.m_iGroup << ", motion " << desc.iCurMotion << " frame " << desc.iAniCurFrame
         << ", at " << object.m_vTransform.x << ' ' << object.m_vTransform.y << ' '
         << object.m_vTransform.z;
    if (const CXPlayer* player = object.AsPlayer())
      text << ", HP " << player->m_fHP << " state " << player->m_iMoveState;
    return text.str();
  }

  CXObjManager& m_manager;
  std::map<const CXPlayer*, int> m_dying;  // frames without HP
  std::set<const CXObj*> m_wrong;
  int m_living[2] = {};
};
