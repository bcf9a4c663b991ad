#include "ui/battle/hub_cover.h"

#include "battle/structures/box.h"
#include "render/sprite_sheet.h"
#include "support/draws.h"
#include "support/hub_test.h"

namespace {

class HubCoverTest : public HubTest {
 protected:
  Draws TraceFrame() {
    return Trace([&] { game.steps(1); });
  }

  // Of the own base, which stands on the battlefield alone
  static int CountBaseParts(const Draws& draws) {
    const VXSPRITE* sheet = scene().m_pXBase[0]->m_pXSprite;
    const std::string file = sheet->pBitmap->pTexture->file();
    return static_cast<int>(std::count_if(draws.begin(), draws.end(),
                                          [&](const auto& draw) { return draw.texture == file; }));
  }

  static bool IsBackdrop(const platform::DrawRecord& draw) {
    return draw.texture.find("backgnd") != std::string::npos;
  }

  static bool Covers(const platform::DrawRecord& quad, float x, float y) {
    const auto& corners = quad.corners;
    return x >= corners[0].x && x <= corners[3].x && y >= corners[0].y && y <= corners[3].y;
  }
};

TEST_F(HubCoverTest, TheBattlefieldIsPaintedOnlyWhereItCanBeSeen) {
  ASSERT_NO_FATAL_FAILURE(EnterHub(30));
  ASSERT_GT(CountBaseParts(TraceFrame()), 0);
  Tap(274);  // heroes
  ASSERT_NE(scene().m_iMenuHero, 0);
  const Draws draws = TraceFrame();
  EXPECT_EQ(CountBaseParts(draws), 0);
  for (float x = 1; x < 1136; x += 63)
    for (float y = 1; y < 640; y += 71)
      EXPECT_TRUE(
          std::any_of(draws.begin(), draws.end(),
                      [&](const auto& draw) { return IsBackdrop(draw) && Covers(draw, x, y); }))
          << x << ", " << y;

  CXObj& base = *scene().m_pXBase[0];
  const int frame = base.m_XRenderDESC.iAniCurFrame, tick = base.m_iFrameTick;
  game.steps(1);
  EXPECT_TRUE(base.m_XRenderDESC.iAniCurFrame != frame || base.m_iFrameTick != tick)
      << "what stands there goes on";
}

}  // namespace
