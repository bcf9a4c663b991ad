#include "data/game_singletons.h"

#include <gtest/gtest.h>

#include "data/object_names.h"
#include "support/battle_hub.h"
#include "ui/widgets/popup.h"

TEST(GameSingletonsTest, NumbersOfNamesAndPrices) {
  BattleHub hub;
  for (int id = 1; id <= 158; ++id) {
    EXPECT_EQ(hub.singletons->GetObjectNameID(c_strObjectNames[id - 1]), id);
  }
  static_assert(objectName("Fx-Particle-Stun") == 15 && objectName("Droids09-Explosion") == 158);
  EXPECT_EQ(hub.singletons->GetObjectNameID(""), 0);
  EXPECT_EQ(hub.singletons->GetObjectNameID("Fx"), 0);

  for (auto [label, tier] : {std::pair{"$ 0.99", 0},
                             {"$ 29.99", 29},
                             {"$ 36.99", 31},
                             {"$ 249.99", 42},
                             {"$ 30.99", 0},
                             {"", 0}}) {
    EXPECT_EQ(hub.singletons->GetInAppNameID(label), tier) << label;
  }
}

TEST(GameSingletonsTest, BadgesShowTwiceAndTheWeaponHintAlways) {
  BattleHub hub;
  CXGameUISingletons& s = *hub.singletons;
  const auto badges = [&] {
    s.SetGameAlertIcon();
    std::string shown;
    for (int flag : {s.m_bAlertSuits, s.m_bAlertHeroes, s.m_bAlertPlay, s.m_bAlertBattleShip,
                     s.m_bAlertBattleShipHint, s.m_bAlertDevils}) {
      shown += flag != 0 ? '1' : '0';
    }
    return shown;
  };
  EXPECT_EQ(badges(), "000000") << "not before the hub is open";

  GetSave<CXFileIOOptionsExt>()->m_iLobbyProgress = 1;
  EXPECT_EQ(badges(), "111101");
  GetSave<CXFileIOGameExt>()->m_XPlayerLevelIO[kLevelDevils][13].bBuy = 1;
  EXPECT_EQ(badges(), "111100");
  GetSave<CXFileIOGameExt>()->m_XPlayerLevelIO[kLevelDevils][13].bBuy = 0;
  EXPECT_EQ(badges(), "000001");

  GetSave<CXFileIOGame>()->m_iStageProgress[0] = 14;
  GetSave<CXFileIOBattleShip>()->m_XShipLevelIO[0].XParts[ID_PARTS05].fLV = 0;
  for (int time = 0; time < 4; ++time) EXPECT_EQ(badges(), "000110");
  GetSave<CXFileIOBattleShip>()->m_iShipIndex = 1;
  EXPECT_EQ(badges(), "000000") << "this fort can march";
}

TEST(GameSingletonsTest, WaitingPopups) {
  BattleHub hub;
  const auto& popups = hub.ui->m_vecPopUp;
  hub.singletons->CreateAcknowledged("Waiting for Ad...");
  hub.singletons->CreateAcknowledged("Purchase");
  ASSERT_EQ(popups.size(), 2u);
  EXPECT_EQ(popups[0]->m_bAutoClose, 0);
  hub.singletons->CreateAcknowledged("Ad Loading.");
  ASSERT_EQ(popups.size(), 3u);
  EXPECT_EQ(popups[0]->m_bAutoClose, 1) << "ends with its next tick";
  EXPECT_EQ(popups[2]->m_iTickMax, 90);
  hub.singletons->ResetAcknowledged();
  for (const auto& popup : popups) EXPECT_EQ(popup->m_bRelease, 1);
}
