#pragma once

// Proof that the save records lie in memory as they lie in the players' files.

#include "data/save_records.h"

#define SAVE_SIZE(type, size)                            \
  static_assert(sizeof(type) == size, #type " changed"); \
  static_assert(std::is_trivially_copyable_v<type>)
#define SAVE_PLACE(type, member, place) static_assert(offsetof(type, member) == place)

SAVE_SIZE(XPlayerLevelIO, 92);
SAVE_PLACE(XPlayerLevelIO, XParts, 20);
SAVE_PLACE(XPlayerLevelIO, bBuy, 84);
SAVE_SIZE(XNPCLevelIO, 112);
SAVE_SIZE(XNPCListIO, 7176);
SAVE_SIZE(XGameRecordsIO, 64);
SAVE_SIZE(XGameInvenIO, 16);
SAVE_SIZE(XGameQuestIO, 20);
SAVE_SIZE(XGamePartIO, 12);
SAVE_SIZE(XGameEquipItems, 28);
SAVE_SIZE(XGameEquipPlayerSlot, 32);
SAVE_SIZE(XGameCostumeEquipIO, 768);
SAVE_SIZE(XCampaignSaveEntry, 36);
SAVE_SIZE(XFileGameGift, 84);
SAVE_SIZE(XFileGamePVPFriendSaved, 320);
SAVE_SIZE(XFileGamePVPFriendList, 136604);
SAVE_PLACE(XFileGamePVPFriendList, tLevels, 152);
SAVE_PLACE(XFileGamePVPFriendList, tLevelsGame, 11928);
SAVE_PLACE(XFileGamePVPFriendList, tEquipItems, 17816);
SAVE_PLACE(XFileGamePVPFriendList, tPairs, 24984);
SAVE_PLACE(XFileGamePVPFriendList, tCostumeFlags, 25176);
SAVE_PLACE(XFileGamePVPFriendList, tCostumeEquip, 26200);
SAVE_PLACE(XFileGamePVPFriendList, tBattleSlots, 124504);
SAVE_PLACE(XFileGamePVPFriendList, tShipLevels, 124568);
SAVE_PLACE(XFileGamePVPFriendList, iEquipSide, 136344);

SAVE_SIZE(XGameIO, 144936);
SAVE_PLACE(XGameIO, m_XBaseLevelIO, 11776);
SAVE_PLACE(XGameIO, m_iLeadHero, 17664);
SAVE_PLACE(XGameIO, m_XNPCList, 17668);
SAVE_PLACE(XGameIO, m_XPVSPList, 75076);
SAVE_PLACE(XGameIO, m_fGems, 133252);
SAVE_PLACE(XGameIO, m_fGold, 133256);
SAVE_PLACE(XGameIO, m_iPotions, 133272);
SAVE_PLACE(XGameIO, m_iStageProgress, 133276);
SAVE_PLACE(XGameIO, m_iPlayLevel, 135072);
SAVE_PLACE(XGameIO, m_XBattleSlot, 135080);
SAVE_PLACE(XGameIO, m_XFactoryItemIO, 135144);
SAVE_PLACE(XGameIO, m_XInven, 135336);
SAVE_PLACE(XGameIO, m_XGameRecords, 143528);
SAVE_PLACE(XGameIO, m_XQuest, 143592);
SAVE_PLACE(XGameIO, m_fShieldHP, 144876);
SAVE_SIZE(CXFileIOGame, 538152);
SAVE_SIZE(CXFileIOGameExt, 94720);
SAVE_PLACE(CXFileIOGameExt, m_XBattleSlot, 94208);
SAVE_SIZE(CXFileIOGamePilot, 94208);
SAVE_SIZE(CXFileIOGameMaxLV, 16384);
SAVE_SIZE(CXFileIOGameEquip, 90148);
SAVE_PLACE(CXFileIOGameEquip, m_XGameEquipPlayerSlot, 57344);
SAVE_PLACE(CXFileIOGameEquip, m_fBlackStone, 90112);
SAVE_SIZE(CXFileIOOptions, 256);
SAVE_PLACE(CXFileIOOptions, m_iAdsFree, 28);
SAVE_PLACE(CXFileIOOptions, m_iReviewCount, 56);
SAVE_PLACE(CXFileIOOptions, m_iLightningHint, 72);
SAVE_SIZE(CXFileIOOptionsExt, 768);
SAVE_PLACE(CXFileIOOptionsExt, m_iCurrentNation, 40);
SAVE_PLACE(CXFileIOOptionsExt, m_iLobbyProgress, 44);
SAVE_PLACE(CXFileIOOptionsExt, m_iBestDamagedWave, 100);
SAVE_PLACE(CXFileIOOptionsExt, m_iBattleFamily, 120);
SAVE_PLACE(CXFileIOOptionsExt, m_iScoreCombat, 144);
SAVE_PLACE(CXFileIOOptionsExt, m_iWaveSaved, 160);
SAVE_PLACE(CXFileIOOptionsExt, m_iZombiesAllyFamily, 204);
SAVE_PLACE(CXFileIOOptionsExt, m_iPlayType, 220);
SAVE_PLACE(CXFileIOOptionsExt, m_iPVPFriendsTab, 240);
SAVE_PLACE(CXFileIOOptionsExt, m_iCostumeIntro, 256);
SAVE_PLACE(CXFileIOOptionsExt, m_iGameSpeed2XBought, 280);
SAVE_PLACE(CXFileIOOptionsExt, m_iHubHintStep, 308);
SAVE_PLACE(CXFileIOOptionsExt, m_iLevelMigrated, 340);
SAVE_PLACE(CXFileIOOptionsExt, m_iUploaded, 360);
SAVE_PLACE(CXFileIOOptionsExt, m_iSharkStagesCleared, 392);
SAVE_PLACE(CXFileIOOptionsExt, m_iUnlockAll, 416);
SAVE_PLACE(CXFileIOOptionsExt, m_iCombatTeamSize, 452);
SAVE_PLACE(CXFileIOOptionsExt, m_iNewDeck01, 464);
SAVE_PLACE(CXFileIOOptionsExt, m_iControllerTutorialStep, 488);
SAVE_PLACE(CXFileIOOptionsExt, m_iNewDeck02, 504);
SAVE_SIZE(CXFileIOGameGiftServer, 1152);
SAVE_SIZE(CXFileIOGameParamsUint64, 512);
SAVE_PLACE(CXFileIOGameParamsUint64, m_ulServerTimeStamp, 80);
SAVE_SIZE(CXFileIODeviceID, 544);
SAVE_PLACE(CXFileIODeviceID, m_iGameDBAccount, 68);
SAVE_PLACE(CXFileIODeviceID, m_szPlayerName, 140);
SAVE_PLACE(CXFileIODeviceID, m_szSecretNum, 208);
SAVE_PLACE(CXFileIODeviceID, m_szFriendSearchID, 276);
SAVE_SIZE(CXFileIOGameGift, 5376);
SAVE_SIZE(CXFileIOGamePVPFriendList, 8783880);
SAVE_PLACE(CXFileIOGamePVPFriendList, m_XFriendSaved, 8742656);
SAVE_PLACE(CXFileIOGamePVPFriendList, m_iTotalList, 8783616);
SAVE_SIZE(CXFileIOGamePVPNameList, 5152);
SAVE_SIZE(CXFileIOCampaignBuildings, 147460);
SAVE_SIZE(CXFileIOCostumeEquip, 786432);
SAVE_SIZE(CXFileIOBattleShip, 47196);
SAVE_PLACE(CXFileIOBattleShip, m_XShipMaxLV, 23552);
SAVE_PLACE(CXFileIOBattleShip, m_iShipIndex, 47192);

#undef SAVE_SIZE
#undef SAVE_PLACE
