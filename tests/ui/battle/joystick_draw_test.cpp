#include <string>
#include <vector>

#include "app/system_basic.h"
#include "battle/units/hits/infection.h"
#include "support/draws.h"
#include "support/steered_unit.h"

namespace {

// The names that stand on the panel
std::vector<std::string> GetNames() {
  std::vector<std::string> names;
  for (const platform::DrawRecord& draw : Trace([] { GetGameUIJoyStick()->OnDrawJoyStick(); }))
    if (draw.kind == platform::DrawRecord::label && draw.texture.substr(0, 3) != "LV ")
      names.push_back(draw.texture);
  return names;
}

}  // namespace

// Foes of the stage belong to no family, and rise on the player's side when they were infected.
TEST_F(SteeredUnitTest, AFoeWhoHasChangedSidesHasNoName) {
  GetSave<CXFileIOOptionsExt>()->m_iControllerTutorialStep = 3;  // he knows the panel
  EXPECT_EQ(GetNames(), std::vector{GameText(kTextHeroNames, 0)});
  unit = nullptr;
  for (int i = 0; i < 1000 && unit == nullptr; ++i) {
    game.steps(1);
    if (!GetObjManager()->m_vecUnits[1].empty()) unit = GetObjManager()->m_vecUnits[1].front();
  }
  ASSERT_NE(unit, nullptr);
  Infect(*unit);
  unit->m_fHP = 0;
  unit->m_iDarkenTick = unit->m_iRebirthTime = 1;
  unit->SetMotion(17);
  for (int i = 0; i < 300 && unit->m_iGroup == kGroupEnemy; ++i) game.steps(1);
  ASSERT_EQ(unit->m_iGroup, kGroupPlayer);
  camera().m_pSaved = unit;  // he is far away
  EXPECT_TRUE(GetNames().empty());
}
