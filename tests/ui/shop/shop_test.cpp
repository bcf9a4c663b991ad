#include "ui/shop/shop.h"

#include "support/hub_test.h"

namespace {

class ShopTest : public HubTest {
 protected:
  static CXGameUIShop& shop() { return *GetBattleUI()->m_pGameUIShop; }

  void TapAt(float x, float y) {
    platform::tap(x, y);
    game.steps(12);
  }

  void TapMoneyBar(int pill) {
    for (const CXGameUIBattleMiniShop* element : scene().m_pvShopPlayer[ID_SHOPSELECT_PANELS])
      if (element->m_iID == pill) return TapAt(element->m_vPos.x, element->m_vPos.y);
    FAIL() << "no such pill";
  }
};

}  // namespace

TEST_F(ShopTest, TheMoneyBarOpensItsPagesAndArrowAndBackKeyLeadOut) {
  ASSERT_NO_FATAL_FAILURE(EnterHub(20));
  for (const auto& [pill, tab] : {std::pair{kGemsBar, CXGameUIShop::kGems},
                                  {kMoneyBar, CXGameUIShop::kGold},
                                  {kStonesBar, CXGameUIShop::kGold}}) {
    TapMoneyBar(pill);
    EXPECT_EQ(shop().m_iShopTab, tab);
    TapAt(23, 43);
    EXPECT_FALSE(IsSomethingOpen());
    TapMoneyBar(pill);
    platform::back();
    game.steps(2);
    EXPECT_FALSE(IsSomethingOpen());
  }
}
