#include "platform/input.h"
#include "support/whole_battle.h"
#include "ui/battle/items/item.h"
#include "ui/widgets/popup.h"

namespace {

class MessagesOverBattleTest : public WholeBattleTest, public testing::WithParamInterface<int> {};

// A march has windows above it: both they and the battle know the messages.
TEST_P(MessagesOverBattleTest, MoveOnceInEachFrame) {
  ASSERT_NO_FATAL_FAILURE(Begin(12, GetParam()));
  scene().m_pXGameUIItemManager->Add(0, ID_COUNTITEM_COOLINGTIME, 100);
  game.steps(1);
  platform::tap(568, 107);  // its button
  game.steps(2);
  const auto& popups = GetBattleUI()->m_vecPopUp;
  ASSERT_EQ(popups.size(), 1u);
  const int before = popups[0]->m_iTick;
  game.steps(10);
  ASSERT_EQ(popups.size(), 1u);
  EXPECT_EQ(popups[0]->m_iTick, before + 10);
}

INSTANTIATE_TEST_SUITE_P(Modes, MessagesOverBattleTest, testing::Values(MODE_STAGE, MODE_SHARK));

}  // namespace
