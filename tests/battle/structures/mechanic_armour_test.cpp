#include "battle/structures/shoot.h"
#include "data/file_io.h"
#include "data/object_names.h"
#include "support/structures.h"
#include "support/unit_record.h"

namespace {

class MechanicArmourTest : public StructuresTest {
 protected:
  MechanicArmourTest() {
    GetSave<CXFileIOGameEquip>()->m_XGameEquipItems[1][2].iLV = 4;
    pilot = MakeHero(1000);
    pilot->SetParam(&record);
    field.step();
    pilot->Create2D(&maker.sheet);
    pilot->m_bMechanicMode = 140002;
    armour = Make(580, 1000, 1);
    armour->m_ppTarget[ID_TARGET_PARENT] = pilot;
    pilot->m_ppTarget[ID_TARGET_BOX_VEHICLE] = armour;
    armour->m_iBaseGroup = kGroupPlayer;
    field.step();
    armour->SetParam(&record);
    armour->CreateAttackAction();
    armour->m_fHP = armour->m_fFullHP = 1000;
    armour->m_fMoveSpeed = 6;
  }

  XStatePlayer record = PlainUnit();
  CXPlayer* pilot;
  CXBox* armour;
};

}  // namespace

TEST_F(MechanicArmourTest, WalksAtTheEnemyWithItsPilot) {
  CXPlayer* enemy = MakeUnit(106, 1500);
  record.fForwardMaxHP = record.fForwardRate = 100;
  record.iForwardTick = 30;
  field.step(10);
  EXPECT_EQ(armour->m_ppTarget[ID_TARGET_TARGET], enemy);
  EXPECT_GT(armour->m_vTransform.x, 1010);
  EXPECT_NEAR(pilot->m_vTransform.x, armour->m_vTransform.x, 10);
  EXPECT_EQ(pilot->m_bEnable, 0);
}

TEST_F(MechanicArmourTest, ItsEndSetsThePilotFree) {
  armour->OnSendMessage(kMessageRelease, nullptr);
  EXPECT_EQ(pilot->m_bEnable, 1);
  EXPECT_EQ(pilot->m_bMechanicMode, 0);
  EXPECT_EQ(pilot->m_ppTarget[ID_TARGET_BOX_VEHICLE], nullptr);
  field.step(5);
  EXPECT_EQ(Count(kGroupBox, 580), 0u);
}

TEST_F(MechanicArmourTest, TheThirdFiresThreeMissiles) {
  CXPlayer* enemy = MakeUnit(106, 1700);
  armour->SetMotion(8);
  armour->m_XRenderDESC.iAniCurFrame = 5;
  armour->m_iFrameTick = 0;
  field.step(2);
  const std::vector<CXPlayer*> missiles = Find(kGroupPlayerShoot, 425);
  ASSERT_EQ(missiles.size(), 3u);
  for (const CXPlayer* missile : missiles) {
    EXPECT_EQ(missile->GetNameID(), objectName("Mechanic01-Shoot-Missile"));
    EXPECT_EQ(missile->m_ppTarget[ID_TARGET_MISSILE], enemy);
    EXPECT_FLOAT_EQ(missile->m_fHP, 250);
  }
}
