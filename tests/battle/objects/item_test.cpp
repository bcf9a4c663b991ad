#include "battle/objects/item.h"

#include <gtest/gtest.h>

#include "app/mouse.h"
#include "data/file_io.h"
#include "support/battlefield.h"

namespace {

CXItem* Add(int id) {
  auto* item = dynamic_cast<CXItem*>(CXCreateObj::Set(id));
  item->m_vTransform = {1000, 1500, 600};
  return item;
}

TEST(Item, PaysWhatItIsWorth) {
  struct Case {
    int iMode, iSeasonWave;
    float fGold, fSaved;
  };
  for (const Case& c :
       {Case{MODE_STAGE, 0, 10, 0}, Case{MODE_WAVE, 1, 100, 0}, Case{MODE_SHARK, 0, 0, 10}}) {
    Battlefield field;
    field.params.m_iGameMode = c.iMode;
    field.registry.m_iSeasonWave = c.iSeasonWave;
    const float before = GetSave<CXFileIOGame>()->m_fGold;
    CXItem* coin = Add(619);
    coin->OnSendMessage(kMessageHit, coin);
    EXPECT_TRUE(coin->IsDeactive());
    EXPECT_EQ(field.stage().m_XGameResult.fGetGold, c.fGold) << c.iMode;
    EXPECT_NEAR(GetSave<CXFileIOGame>()->m_fGold - before, c.fSaved, 0.01f) << c.iMode;
  }
}

TEST(Item, OnlyTheSteeredUnitPicksItUp) {
  Battlefield field;
  CXPlayer* unit = CXCreateObj::SetPlayer(1);
  unit->m_vTransform = {1000, 1500, 600};
  unit->m_vCollide = {100, 100, 0};
  CXItem* coin = Add(619);
  field.manager().OBM_ListAddProc();
  coin->m_iCurTick = 30;
  coin->OnAttackCollide();
  EXPECT_FALSE(coin->IsDeactive());
  unit->m_bControl = 1;
  coin->OnAttackCollide();
  EXPECT_TRUE(coin->IsDeactive());
}

TEST(Item, FliesToItsCounterInWholeSteps) {
  Battlefield field;
  CXItem* coin = Add(619);
  const PVRTVec3 view = field.camera().m_vLookAt;
  coin->m_vTransform = {view.x + 532 - 3, view.y - 270 - 100, 600};
  coin->m_iCurTick = 50;
  coin->OnMove();
  EXPECT_EQ(coin->m_vDelta.x, 5);
  EXPECT_EQ(coin->m_vDelta.y, 40);
}

}  // namespace
