#include <cmath>

#include "platform/picture.h"
#include "support/draws.h"
#include "support/hub_test.h"

// What the money bar on top of the hub says, read from the picture.

namespace {

class MoneyBarTest : public HubTest {
 protected:
  // What is written on a pill in the next frame.
  std::string Read(int pill) {
    float x = 0;
    for (const CXGameUIBattleMiniShop* element : scene().m_pvShopPlayer[ID_SHOPSELECT_PANELS])
      if (element->m_iID == pill) x = element->m_vPos.x + 2;
    const Draws draws = Trace([&] { game.steps(1); });
    for (const platform::DrawRecord& draw : draws)
      if (draw.kind == platform::DrawRecord::label && std::abs(draw.corners[0].x - x) < 1)
        return draw.texture;
    return "";
  }

  static int Number(std::string text) {
    std::erase(text, ',');
    return std::atoi(text.c_str());
  }

  CXFileIOGame& saved = *GetSave<CXFileIOGame>();
};

}  // namespace

TEST_F(MoneyBarTest, AGrantCountsUpToExactlyTheSavedAmount) {
  ASSERT_NO_FATAL_FAILURE(EnterHub(5));
  const struct {
    int iPill, iProduct;
    float& fSaved;
  } grants[] = {
      {kMoneyBar, 6, saved.m_fGold}, {kGemsBar, 0, saved.m_fGems}, {kGemsBar, 17, saved.m_fGems}};
  for (const auto& grant : grants) {
    grant.fSaved = 1234;
    EXPECT_EQ(Read(grant.iPill), "1,234");
    Params().m_iInAppProductIndex = grant.iProduct;
    Params().OnCompleteInApps();
    ASSERT_GT(grant.fSaved, 1300);
    int last = 1234, frames = 0;
    while (last < static_cast<int>(grant.fSaved) && ++frames < 60) {
      const int shown = Number(Read(grant.iPill));
      EXPECT_GT(shown, last);
      last = shown;
    }
    EXPECT_GE(frames, 30);
    game.steps(20);
    EXPECT_EQ(Number(Read(grant.iPill)), static_cast<int>(grant.fSaved));
  }
}

TEST_F(MoneyBarTest, LargeAmountsAreShort) {
  ASSERT_NO_FATAL_FAILURE(EnterHub(5));
  for (const auto& [gold, text] :
       {std::pair{12345.0f, "12,345"}, {123456.0f, "123K"}, {1e12f, "9,999M"}, {-5.0f, "0"}}) {
    saved.m_fGold = gold;
    EXPECT_EQ(Read(kMoneyBar), text);
  }
}
