#include "battle/structures/ui_button.h"

#include "data/file_io.h"
#include "support/structures.h"

namespace {

class FieldButtonTest : public StructuresTest {
 protected:
  FieldButtonTest() {
    GetSave<CXFileIOGame>()->iAutoControl = 0;
    for (int side : {0, 1}) {
      ships[side] = Make(side == 0 ? 528 : 529, 1000 + 2000.0f * static_cast<float>(side), 1);
      field.step();
      ships[side]->m_iBaseIndex = side;
      ships[side]->m_fHP = ships[side]->m_fFullHP = 1000;
      ships[side]->CreateModule(4);
      for (XPartsModule& part : ships[side]->m_pXPartsModule) part.m_vPos = {10, 10};
      ships[side]->m_piPartBlink.assign(4, {});
      field.scene().m_pXBase[side] = ships[side];
      field.scene().m_XBattleGAS[side].fGAS = 1000;
    }
    for (CXObj* obj : field.manager().m_listType[kGroupButton]) {
      obj->OnSendMessage(kMessageRelease, nullptr);
    }
    field.step();
  }

  CXUIButton* MakeButton(int side, int kind) {
    auto* button = dynamic_cast<CXUIButton*>(CXCreateObj::SetBox(618));
    button->m_ppTarget[ID_TARGET_PARENT] = ships[side];
    button->m_iButtonKind = kind;
    button->m_iButtonPrice = 300;
    button->m_XCoolTimeAttack.fMax = 10;
    button->m_XCoolTimeAttack.fRate = 1;
    button->SetGroupBase(side);
    return button;
  }
  float GAS(int side) { return field.scene().m_XBattleGAS[side].fGAS; }

  CXBox* ships[2];
};

}  // namespace

TEST_F(FieldButtonTest, APressCostsGASAndFiresTheShipsPart) {
  CXUIButton* button = MakeButton(0, kButtonWeapon1);
  field.step();
  button->Press();
  EXPECT_EQ(GAS(0), 1000);  // still charging
  field.step(10);
  button->Press();
  EXPECT_EQ(GAS(0), 700);
  EXPECT_EQ(ships[0]->m_piPartBlink[0].iBlink, 1);
  EXPECT_EQ(ships[0]->m_piPartBlink[1].iBlink, 0);
  EXPECT_TRUE(button->IsDeactive());
}

TEST_F(FieldButtonTest, ComputerSidesPressTheirs) {
  MakeButton(0, kButtonWeapon1);
  MakeButton(1, kButtonWeapon1);
  field.step(300);
  EXPECT_EQ(GAS(1), 700);
  EXPECT_EQ(GAS(0), 1000);  // the player has not touched his
  EXPECT_EQ(Count(kGroupButton, 618), 1u);
}

TEST_F(FieldButtonTest, OrdersWaitForTheGuns) {
  CXUIButton* gun = MakeButton(0, kButtonWeapon2);
  CXUIButton* order = MakeButton(0, kButtonAdvance);
  field.step(20);
  EXPECT_EQ(order->m_XCoolTimeAttack.fCharge, 1);
  gun->OnSendMessage(kMessageRelease, nullptr);
  field.step(20);
  EXPECT_EQ(order->m_XCoolTimeAttack.fCharge, 10);
  order->Press();
  EXPECT_EQ(ships[0]->m_bBaseAdvance, 1);
  EXPECT_FALSE(order->IsDeactive());
}

TEST_F(FieldButtonTest, GoesWithItsPartAndItsShip) {
  MakeButton(0, kButtonWeapon1);
  MakeButton(0, kButtonWeapon2);
  field.step();
  ships[0]->m_pXPartsModule[0].m_vPos = {0, 0};
  field.step(2);
  EXPECT_EQ(Count(kGroupButton, 618), 1u);
  field.stage().m_iStageClearTick = 1;
  field.step(2);
  EXPECT_EQ(Count(kGroupButton, 618), 0u);
}
