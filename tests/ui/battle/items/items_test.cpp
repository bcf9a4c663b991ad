#include <gtest/gtest.h>

#include <vector>

#include "app/systems.h"
#include "battle/objects/create_obj.h"
#include "battle/objects/obj_manager.h"
#include "battle/objects/render_camera.h"
#include "battle/structures/base.h"
#include "battle/structures/box.h"
#include "battle/units/player.h"
#include "data/object_names.h"
#include "platform/input.h"
#include "support/draws.h"
#include "support/running_game.h"
#include "ui/battle/battle_ui.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/items/item.h"
#include "ui/battle/items/item_cool_time.h"
#include "ui/battle/production/create_button.h"
#include "ui/battle/scene.h"
#include "ui/battle/sides.h"
#include "ui/battle/stage/stage.h"
#include "ui/widgets/popup.h"

namespace {

class ItemsTest : public testing::Test {
 protected:
  ItemsTest() { startFight(); }

  void startFight() {
    EXPECT_TRUE(game.startStage());
    for (int i = 0; i < 300 && IsFightOnHold(); ++i) game.steps(1);
    game.steps(1);
  }
  CXGameUIItemManager& items() { return *GetGameUIScene()->m_pXGameUIItemManager; }

  // Uses the only item of the row as the player does.
  void use(int kind) {
    items().Add(0, kind, 100);
    game.steps(1);
    platform::tap(568, 107);
    game.steps(2);
    EXPECT_TRUE(items().m_listItem[0].empty());
  }

  RunningGame game;
};

TEST_F(ItemsTest, TheRowIsSortedAndCentred) {
  for (const int kind : {5, 1, 3}) items().Add(0, kind, 50);
  game.steps(1);
  float x = 488;
  int before = 0;
  for (const auto& item : items().m_listItem[0]) {
    EXPECT_FLOAT_EQ(item->m_vPos.x, x);
    EXPECT_GT(item->m_iKind, before);
    before = item->m_iKind;
    x += 80;
  }
}

// What an item may give a unit of a side, its base or its store.
std::vector<float> HelpOf(int side, const CXPlayer& unit) {
  GetObjManager()->OBM_ListAddProc();
  const CXPlayer* base = GetSideBase(side);
  int shields = 0;
  for (CXObj* object : GetObjManager()->m_listType[kGroupFx]) {
    const CXPlayer* owner = object->AsPlayer()->m_ppTarget[ID_TARGET_LINK];
    shields += object->GetNameID() == objectName("Fx-ID_SPRITE_FX_PARTICLE12") &&
               (owner == &unit || owner == base);
  }
  const XBattleGAS& gas = GetGameUIScene()->m_XBattleGAS[side];
  return {unit.m_fHP,
          gas.fGAS,
          static_cast<float>(unit.m_iFullPowerTick != 0),
          static_cast<float>(unit.m_bItemCombo),
          static_cast<float>(unit.m_iBusterTime),
          static_cast<float>(base->m_iInvincibleTime),
          static_cast<float>(gas.iCoolTimeItemTick),
          static_cast<float>(shields)};
}

TEST_F(ItemsTest, EveryKindWorksForBothSides) {
  for (int side = 0; side < 2; ++side) {
    startFight();
    CXPlayer* units[] = {CXCreateObj::SetPlayer(1), CXCreateObj::SetPlayer(106)};
    game.steps(2);
    for (CXPlayer* unit : units) unit->m_fHP = unit->m_fFullHP * 0.8f;
    for (int kind = ID_COUNTITEM_HEAL; kind <= ID_COUNTITEM_STIMPACK; ++kind) {
      if (side == 1 && kind == ID_COUNTITEM_NUCLEARCOUNT) continue;
      const std::vector<float> before = HelpOf(1 - side, *units[1 - side]);
      items().Add(side, kind, 50)->OnUseItem();
      EXPECT_EQ(HelpOf(1 - side, *units[1 - side]), before)
          << "item " << kind << " of side " << side << " helps the other one";
    }
    EXPECT_EQ(units[side]->m_fHP, units[side]->m_fFullHP);
    int meteors[2] = {};
    game.steps(1);
    for (const CXObj* shot : GetObjManager()->m_listType[kGroupPlayerShoot])
      meteors[0] += shot->GetNameID() == objectName("Shoot-ID_SPRITE_METEOR");
    for (const CXObj* shot : GetObjManager()->m_listType[kGroupEnemyShoot])
      meteors[1] += shot->GetNameID() == objectName("eShoot-ID_SPRITE_METEOR");
    EXPECT_EQ(meteors[side], 38);
    EXPECT_EQ(meteors[1 - side], 0);
    game.steps(60);
  }
}

TEST_F(ItemsTest, TheViewComesBackFromAStruckBase) {
  const CXRenderCamera& camera = *GetCamera();
  for (const int kind :
       {ID_COUNTITEM_LIGHTNING, ID_COUNTITEM_BASESHIELD, ID_COUNTITEM_ZOMBIEBOMB}) {
    use(kind);
    const CXObj* base = GetGameUIScene()->m_pXBase[kind == ID_COUNTITEM_LIGHTNING ? 1 : 0];
    EXPECT_EQ(camera.m_pTarget, base);
    game.steps(45);
    EXPECT_EQ(camera.m_pTarget, base) << "left item " << kind << " too early";
    game.steps(120);
    EXPECT_EQ(camera.m_pTarget, camera.m_pMainCamera[kCameraMap]) << "stays for item " << kind;
  }
}

TEST_F(ItemsTest, AMessageLeavesAlsoInAPause) {
  use(ID_COUNTITEM_COOLINGTIME);
  const auto& popups = GetBattleUI()->m_vecPopUp;
  ASSERT_FALSE(popups.empty());
  platform::back();
  game.steps(200);
  EXPECT_NE(GetGameUIScene()->m_bPause, 0);
  EXPECT_TRUE(popups.empty());
}

TEST_F(ItemsTest, CoolingTimeGivesUnitsWithoutAWait) {
  CXGameUIScene& scene = *GetGameUIScene();
  CXGameUIBattleCreateButton& button = *scene.m_vecDeckButtons[0].front();
  const float rate = button.m_XCoolTime.fRate;
  use(ID_COUNTITEM_COOLINGTIME);
  EXPECT_NE(scene.m_XBattleGAS[0].iCoolTimeItemTick, 0);
  for (int made = 1; made <= 3; ++made) {
    scene.m_XBattleGAS[0].fGAS = scene.m_XBattleGAS[0].fGASMax;
    platform::tap(button.m_vPos.x, button.m_vPos.y);
    game.steps(2);
    EXPECT_EQ(button.m_iProducedTotal, made);
  }
  game.steps(430);
  EXPECT_EQ(scene.m_XBattleGAS[0].iCoolTimeItemTick, 0);
  EXPECT_EQ(button.m_XCoolTime.fRate, rate);
}

TEST_F(ItemsTest, AUnitCardDoublesAUnitForItsTime) {
  CXGameUIScene& scene = *GetGameUIScene();
  CXGameUIBattleCreateButton& button = *scene.m_vecDeckButtons[0].front();
  button.m_bDoubleBoost = 1;
  scene.m_pXGameUIItemCoolTimeManager->Add(0, 0, kHeroes, button.m_iID, 150);
  game.steps(145);
  EXPECT_EQ(button.m_bDoubleBoost, 1);
  game.steps(10);
  EXPECT_EQ(button.m_bDoubleBoost, 0);
}

// Nothing of them stays on the field when it is won, or in front of DEFEAT.
TEST_F(ItemsTest, TheRowsLeaveWithTheFight) {
  CXGameUIScene& scene = *GetGameUIScene();
  items().Add(0, ID_COUNTITEM_LIGHTNING, 100);
  scene.m_pXGameUIItemCoolTimeManager->Add(0, 0, kHeroes, 1, 1000);
  game.steps(1);
  const auto drawn = [&scene] { return Trace([&scene] { scene.OnDrawUICreateButton(); }).size(); };
  EXPECT_GT(drawn(), 0u);
  for (int CXGameUIStage::*end :
       {&CXGameUIStage::m_iStageClearTick, &CXGameUIStage::m_iGameOverTick}) {
    GetGameUIStage()->*end = 1;
    EXPECT_EQ(drawn(), 0u);
    GetGameUIStage()->*end = 0;
  }
}

// Neither the player's taps nor automatic play bring anything out of a base that is stunned.
TEST_F(ItemsTest, AStunnedBaseMakesNothing) {
  constexpr int kLightning = 240 - 225;
  Params().m_XBattleFactoryItem[1][kLightning].iLV = 1;
  GetGameUIStage()->SetUseFactoryItems();
  CXGameUIScene& scene = *GetGameUIScene();
  XBattleGAS& gas = scene.m_XBattleGAS[0];
  CXGameUIBattleCreateButton& unit = *scene.m_vecDeckButtons[0].front();
  CXGameUIBattleCreateButton& minerals = *scene.m_vecPlayerButtons.front();
  const auto press = [&] {
    for (const CXGameUIBattleCreateButton* button : {&unit, &minerals}) {
      gas.fGAS = gas.fGASMax;
      platform::tap(button->m_vPos.x, button->m_vPos.y);
      game.steps(2);
    }
  };
  game.steps(300);
  ASSERT_EQ(unit.m_XCoolTime.fCharge, unit.m_XCoolTime.fMax);
  ASSERT_EQ(items().m_listItem[1].size(), 1u);
  items().m_listItem[1].front()->OnUseItem();
  for (int i = 0; i < 200 && !gas.IsSilenced(); ++i) game.steps(1);
  ASSERT_TRUE(gas.IsSilenced());
  press();
  GetSave<CXFileIOGame>()->iAutoControl = 1;
  game.steps(60);
  EXPECT_TRUE(gas.IsSilenced());
  EXPECT_EQ(unit.m_iProducedTotal, 0);
  EXPECT_EQ(minerals.m_iPressCount, 0);

  GetSave<CXFileIOGame>()->iAutoControl = 0;
  for (int i = 0; i < 1000 && gas.IsSilenced(); ++i) game.steps(1);
  press();
  EXPECT_EQ(unit.m_iProducedTotal, 1);
  EXPECT_EQ(minerals.m_iPressCount, 1);
}

TEST(FactoryItems, TheRadarShowsTheStrengthOfAllUnits) {
  constexpr int kRadar = 244 - 225;
  RunningGame game;
  ASSERT_TRUE(game.loadView());
  for (const int owned : {0, 1}) {
    XGameItemStock& stock = GetSave<CXFileIOGame>()->m_XFactoryItemIO[kRadar];
    stock = {owned, 2 * owned};
    StoreSave<CXFileIOGame>();
    ASSERT_TRUE(game.startStage());
    game.steps(2);
    EXPECT_EQ(GetGameUIScene()->m_iHPBarOption, owned);
    EXPECT_EQ(stock.iCount, owned);
  }
}

}  // namespace
