#include "ui/lobby/parts_widgets.h"

#include <gtest/gtest.h>

#include "app/view_shells.h"
#include "platform/files.h"
#include "support/battle_hub.h"
#include "ui/lobby/elements/mini_shop.h"

// Pieces that no screen uses yet.

namespace {

class PartsWidgetsTest : public testing::Test {
 protected:
  void SetUp() override {
    if (!platform::assetExists("state_player.txt")) GTEST_SKIP() << "no assets have been built";
    CXSystems::GetInstPtr()->Create(CXSystems::kShopUI);
    shop = dynamic_cast<CXRenderShopUI*>(CXSystems::GetInstPtr()->m_pXRenderShellUI.get());
  }

  BattleHub hub;
  CXRenderShopUI* shop = nullptr;
};

}  // namespace

TEST_F(PartsWidgetsTest, SlotsAreHeldWithinTheirDeck) {
  constexpr int kIDs[][3] = {{40000, 40012, 40007}, {40000, 40003, 40003}, {40000, 45, 40000},
                             {40008, 40008, 40008}, {40008, 40020, 40015}, {0, 40012, 40012},
                             {40001, 45, 45}};
  CXGameUIBattleMiniShop element;
  for (const auto& [base, id, held] : kIDs) {
    element.m_iID = id;
    EXPECT_EQ(element.GetID(base), held) << base << ", " << id;
  }
  EXPECT_EQ(CXGameUIBattleMiniShop::IsMiniShopHeroID(98), 0);
  EXPECT_EQ(CXGameUIBattleMiniShop::IsMiniShopHeroID(156), 1);
  element.OnVisibleAdVideo();
  EXPECT_EQ(hub.params->m_iVideoCount, 1);
}

TEST_F(PartsWidgetsTest, TheSelectedPartLiesLowerOrBlinks) {
  CXGameUIPartsTypeList cell;
  cell.OnMove();
  EXPECT_EQ(cell.m_bRaised, 0);
  shop->m_iSelectMode = 1;
  for (int tick = 1; tick < 60; ++tick) {
    cell.OnMove();
    EXPECT_EQ(cell.m_bRaised, tick % 40 >= 20) << tick;
  }
  shop->m_iSelectItem = 3;
  cell.OnMove();
  EXPECT_EQ(cell.m_bRaised, 1);
  for (cell.m_iKind = 0; cell.m_iKind < 3; ++cell.m_iKind) cell.OnDraw();  // without its sheets
}

TEST_F(PartsWidgetsTest, ShopCostumesGoOneByOne) {
  for (int i = 0; i < 2; ++i) hub.scene->CreateShopCostumeVxSprite(0, 1);
  EXPECT_EQ(hub.scene->m_vecShopCostume.size(), 2u);
  hub.scene->ResetShopCostumeVxSprite(0, 1);
  EXPECT_EQ(hub.scene->m_vecShopCostume.size(), 1u);
  hub.scene->ResetShopCostumeVxSprite(3, 1);
  EXPECT_EQ(hub.scene->m_vecShopCostume.size(), 1u);
}
