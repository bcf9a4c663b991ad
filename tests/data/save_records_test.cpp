#include "data/save_records.h"

#include <gtest/gtest.h>

#include <memory>

#include "support/hidden_game.h"

namespace {

TEST(SaveRecords, NewPlayersStartWith) {
  const HiddenGame game;
  const auto main = std::make_unique<CXFileIOGame>();
  EXPECT_EQ(main->m_fGold, 10000.5f);
  EXPECT_EQ(main->m_fGems, 0.7f);
  EXPECT_EQ(main->m_iPotions, 10);
  EXPECT_EQ(main->iAutoControl, 1);
  for (int i = 0; i < 64; ++i) {
    EXPECT_EQ(main->m_XPlayerLevelIO[i].bBuy, i == 0);
    EXPECT_EQ(main->m_XBaseLevelIO[i].bBuy, i < 3);
  }
  EXPECT_EQ(main->m_XNPCList[7].iTime, HiddenGame::kStart);
  EXPECT_EQ(main->m_XNPCList[7].XNPC[63].iRestTime, HiddenGame::kStart);
  EXPECT_EQ(main->m_XPVSPList[0].iTime, 0);
  EXPECT_EQ(main->m_XInven[7][63].bOwned, 1);
  EXPECT_EQ(main->m_XInven[0][0].bComplete, 1);

  const auto ext = std::make_unique<CXFileIOGameExt>();
  for (int family = 0; family < 8; ++family) {
    EXPECT_EQ(ext->m_XPlayerLevelIO[family][0].bBuy, family == kLevelHeroes);
    EXPECT_EQ(ext->m_XBattleSlot[family][0].iDeckID, family == kLevelHeroes ? 45 : 0);
    EXPECT_EQ(ext->m_XBattleSlot[family][7].iDeckID, family == kLevelHeroes ? -1 : 0);
  }

  const CXFileIOOptions options;
  EXPECT_EQ(options.m_iMusic + options.m_iSound + options.m_iTutorialSwitch, 3);
  const auto ship = std::make_unique<CXFileIOBattleShip>();
  EXPECT_EQ(ship->m_XShipLevelIO[0].bBuy, 1);
  EXPECT_EQ(ship->m_XShipLevelIO[1].XParts[4].fLV, 1);
  EXPECT_EQ(ship->m_iShipIndex, 0);
}

TEST(SaveRecords, ResetInventoryEmptiesIt) {
  const auto main = std::make_unique<CXFileIOGame>();
  main->ResetInventory();
  for (const auto& page : main->m_XInven)
    for (const XGameInvenIO& item : page) EXPECT_EQ(item.bComplete + item.bOwned, 0);
}

TEST(SaveRecords, OpponentsAreDrawnForOneList) {
  const auto main = std::make_unique<CXFileIOGame>();
  main->SetNPCRandom(2, 0, 5);
  EXPECT_NE(main->m_XNPCList[2].XNPC[0].iRestTime, 5);
  main->SetNPCRandom(2, 64, 5);
  for (int i = 0; i < 64; ++i) {
    const XNPCLevelIO& npc = main->m_XNPCList[2].XNPC[i];
    EXPECT_EQ(npc.iHeroID, i);
    EXPECT_EQ(npc.iRestTime, 5);
    EXPECT_LT(npc.XLevel.fLV, 10);
    EXPECT_GE(npc.XLevel.fPoint, 10);
    EXPECT_LT(npc.XLevel.fPoint, 30);
    EXPECT_EQ(main->m_XNPCList[1].XNPC[i].iHeroID, 0);
    EXPECT_EQ(main->m_XPVSPList[2].XNPC[i].iHeroID, 0);
  }
}

}  // namespace
