#include "battle/units/player_equipment.h"

#include <gtest/gtest.h>

#include "support/battlefield.h"
#include "support/unit_record.h"
#include "ui/battle/script.h"

namespace {

class PlayerEquipmentTest : public testing::Test {
 protected:
  PlayerEquipmentTest() {
    hero = CXCreateObj::SetPlayer(1);
    hero->SetParam(&record);
    hero->m_vTransform = {1000, kFloorLine, 600};
    hero->m_iMoveState = 9;
    GetGameUIScript()->m_XEnemyRegenState.bPlayerStop = 0;
  }
  CXPlayerEquipment* Make(int type) {
    auto* made = static_cast<CXPlayerEquipment*>(CXCreateObj::SetPlayer(type));
    made->m_ppTarget[ID_TARGET_LINK] = hero;
    made->m_vTransform = hero->m_vTransform;
    made->m_vScale = {1, 1, 1};
    made->m_iType = type;
    made->SetAttackBirds();
    return made;
  }

  XStatePlayer record = PlainUnit();
  Battlefield field;
  CXPlayer* hero;
};

}  // namespace

TEST_F(PlayerEquipmentTest, ClosesATenthOfTheDistance) {
  CXPlayerEquipment* bird = Make(671);
  bird->m_vTransform.x = 0;
  bird->OnMove();
  EXPECT_FLOAT_EQ(bird->m_vTransform.x, 90);
  bird->OnMove();
  EXPECT_FLOAT_EQ(bird->m_vTransform.x, 171);
  hero->m_XRenderDESC.m_iFlip = 1;
  bird->OnMove();
  EXPECT_FLOAT_EQ(bird->m_vTransform.x, 171 + (1100 - 171) * 0.1f);
  EXPECT_EQ(bird->m_XRenderDESC.m_iFlip, 1);
  bird->m_bEnable = 0;
  bird->OnMove();
  EXPECT_FLOAT_EQ(bird->m_vTransform.x, 900);
}

TEST_F(PlayerEquipmentTest, EnchantsOnlyFollow) {
  CXPlayerEquipment* enchant = Make(681);
  for (int i = 0; i < 1000; ++i) enchant->OnCheckAnimation();
  EXPECT_EQ(enchant->m_iAttackTick, 0);
  enchant->SetAttackAP();
  EXPECT_FLOAT_EQ(enchant->m_fAP, 0.1f);
}

TEST_F(PlayerEquipmentTest, WaitsForTheBoss) {
  CXPlayerEquipment* bird = Make(672);
  for (int i = 0; i < 100; ++i) bird->OnCheckAnimation();
  EXPECT_EQ(bird->m_iAttackTick, 100);
  field.stage().m_bStopObjects = 1;
  bird->OnCheckAnimation();
  EXPECT_EQ(bird->m_iAttackTick, 0);
  field.stage().m_bBossHP = 1;
  bird->OnCheckAnimation();
  EXPECT_EQ(bird->m_iAttackTick, 1);
}

TEST_F(PlayerEquipmentTest, ABearerRaisesOneShield) {
  CXPlayerEquipment* bearer = Make(680);
  bearer->m_iEquipmentKind = kEquipmentShield;
  bearer->m_iAttackCycle = 10;
  for (int i = 0; i < 10; ++i) bearer->OnCheckAnimation();
  const CXPlayer* shield = bearer->m_ppTarget[ID_TARGET_SHIELD];
  ASSERT_NE(shield, nullptr);
  for (int i = 0; i < 100; ++i) bearer->OnCheckAnimation();
  EXPECT_EQ(bearer->m_ppTarget[ID_TARGET_SHIELD], shield);
}

TEST_F(PlayerEquipmentTest, EndsWithItsHero) {
  const size_t before = field.manager().m_listType[kGroupPlayer].size();
  Make(681);
  field.step(3);
  EXPECT_EQ(field.manager().m_listType[kGroupPlayer].size(), before + 2);
  hero->OnSendMessage(kMessageRelease, nullptr);
  field.step(3);
  EXPECT_EQ(field.manager().m_listType[kGroupPlayer].size(), before);
}
