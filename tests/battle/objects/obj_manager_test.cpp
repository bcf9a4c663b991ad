#include "battle/objects/obj_manager.h"

#include <gtest/gtest.h>

#include "battle/objects/fx.h"
#include "battle/structures/box.h"
#include "support/battlefield.h"

namespace {

CXPlayer* Add(int id, float x = 1000, float z = 600) {
  CXPlayer* unit = CXCreateObj::SetPlayer(id);
  unit->m_vTransform = {x, 1700, z};
  unit->m_fHP = unit->m_fFullHP = 100;
  if (CXFx* fx = unit->AsFx()) fx->m_bDeleteAnimationEnd = 0;
  if (unit->AsShoot()) unit->m_bDamageEnable = 0;  // hits nobody
  return unit;
}

// The end that is common to all objects, whatever else their classes do.
void Release(CXObj* obj) { obj->CXObj::OnSendMessage(kMessageRelease, nullptr); }

TEST(ObjManager, ObjectsJoinAtTheNextUpdateAndLeaveAfterTheDrawing) {
  Battlefield field;
  field.step();
  const size_t before = field.manager().m_listType[kGroupPlayer].size();
  CXPlayer* unit = Add(1);
  EXPECT_EQ(field.manager().m_listType[kGroupPlayer].size(), before);
  field.manager().OnTransform();
  EXPECT_EQ(field.manager().m_listType[kGroupPlayer].size(), before + 1);
  EXPECT_EQ(unit->m_iCurTick, 1);
  Release(unit);
  field.manager().OnTransform();
  EXPECT_EQ(field.manager().m_listType[kGroupPlayer].size(), before + 1);
  EXPECT_EQ(unit->m_iCurTick, 1);
  field.manager().OBM_MessageProc();
  EXPECT_EQ(field.manager().m_listType[kGroupPlayer].size(), before);
}

TEST(ObjManager, AnObjectReleasedBeforeItJoinsNeverDoes) {
  Battlefield field;
  field.step();
  Release(Add(602));
  field.step();
  EXPECT_EQ(field.manager().m_listType[kGroupFx].size(), 0u);
}

// The sanitizers watch: nothing may read a deleted object afterwards.
TEST(ObjManager, NoLinkOutlivesItsObject) {
  constexpr int kTypes[] = {1, 115, 425, 426, 481, 602, 619, 638, 641, 717};
  for (int type : kTypes) {
    Battlefield field;
    std::vector<CXPlayer*> holders;
    for (int holder : kTypes) holders.push_back(Add(holder));
    field.step();
    holders.push_back(Add(602));  // one that has not joined yet
    CXPlayer* gone = Add(type);
    field.manager().OnTransform();
    holders.push_back(Add(602));
    for (CXPlayer* holder : holders) {
      for (int slot = 0; slot < ID_TARGET_COUNT; ++slot) {
        if (slot != ID_TARGET_LINK) holder->m_ppTarget[slot] = gone;
      }
    }
    field.camera().SetCamera(gone);
    field.camera().m_pSaved = gone;
    field.camera().m_pMainCamera[kCameraHero] = gone;
    field.scene().m_pXBase[3] = gone;
    field.params.m_llBattleValues[5] = gone;
    Release(gone);
    field.manager().OBM_MessageProc();

    for (const CXPlayer* holder : holders) {
      for (const CXPlayer* link : holder->m_ppTarget) EXPECT_EQ(link, nullptr) << type;
    }
    EXPECT_EQ(field.camera().m_pTarget, field.camera().m_pMainCamera[kCameraMap]);
    EXPECT_EQ(field.camera().m_pSaved, nullptr);
    EXPECT_EQ(field.camera().m_pMainCamera[kCameraHero], nullptr);
    EXPECT_EQ(field.scene().m_pXBase[3], nullptr);
    EXPECT_EQ(field.params.m_llBattleValues[5], nullptr);
    field.manager().OnRender2D();  // a paused battle draws without an update
    field.step(3);
  }
}

TEST(ObjManager, DrawsFromBackToFront) {
  Battlefield field;
  const CXObj* near = Add(602, 100, 500);
  const CXObj* right = Add(602, 300, 600);
  const CXObj* left = Add(602, 200, 600);
  const CXObj* far = Add(602, 100, 700);
  for (const CXObj* obj : {near, right, left, far}) const_cast<CXObj*>(obj)->m_bSortDepthZ = 0;
  field.manager().OnTransform();
  std::vector<const CXObj*> order;
  for (const XOBJSORT& entry : field.manager().m_vecDraw[1]) {
    if (entry.pObj->m_iType == 602) order.push_back(entry.pObj);
  }
  EXPECT_EQ(order, (std::vector<const CXObj*>{far, right, left, near}));
}

TEST(ObjManager, CountsUnitsForTheirSide) {
  Battlefield field;
  field.scene().m_XBattleGAS[0].iUnitTotal = 2;
  Add(1);
  Add(2);
  Add(115);
  field.step();
  EXPECT_EQ(field.scene().m_XBattleGAS[0].iUnitCount, 2);
  EXPECT_EQ(field.scene().m_XBattleGAS[1].iUnitCount, 1);
  EXPECT_TRUE(field.manager().m_bSideLimit[0]);
  EXPECT_FALSE(field.manager().m_bSideLimit[1]);
}

TEST(ObjManager, ACrowdedFieldStaysSoForAWhile) {
  Battlefield field;
  for (int i = 0; i < 141; ++i) Add(1);
  field.step();
  EXPECT_NE(field.scene().GetGameTotalUnitCount(), 0);
  for (CXObj* unit : field.manager().m_listType[kGroupPlayer]) Release(unit);
  field.step(29);
  EXPECT_NE(field.scene().GetGameTotalUnitCount(), 0);
  field.step();
  EXPECT_EQ(field.scene().GetGameTotalUnitCount(), 0);
}

}  // namespace
