#pragma once

// The records that keep a player's progress. Each is stored as its plain memory image, so sizes and
// places of all words are fixed for ever: old saves are read by them. Words called iUnused are
// free.
//
// Two orders of the unit families are stored: LevelFamily for levels and decks, UnitFamily for
// maximum levels and equipment. Rosters, suits and everything else outside the saves use the
// second.

#include <cstddef>
#include <cstdint>
#include <type_traits>

enum LevelFamily { kLevelDroids = 0, kLevelBugs = 1, kLevelHeroes = 2, kLevelDevils = 3 };
enum UnitFamily { kHeroes = 0, kDroids = 1, kBugs = 2, kDevils = 3 };

constexpr LevelFamily levelFamily(int unitFamily) {
  return unitFamily == kDroids   ? kLevelDroids
         : unitFamily == kBugs   ? kLevelBugs
         : unitFamily == kDevils ? kLevelDevils
                                 : kLevelHeroes;
}

enum PartIndex { ID_PARTS01, ID_PARTS02, ID_PARTS03, ID_PARTS04, ID_PARTS05, ID_PARTS06 };

struct XPlayerPartIO {
  float fValue = 0;
  float fLV = 0;
};

// The parts that a unit carries into a picture: the first six of a level record.
struct XPlayerPartsIO {
  XPlayerPartIO XParts[6];
};

// Level of a hero, unit, base part or ship, counted from 0. A unit keeps in its parts 0, 1, 2 and 4
// the power-ups of HP and the three attacks, in part 3 the days of half cost, and in part 5 the
// costume owned (fValue) and worn (fLV); a ship keeps the levels of its weapons.
struct XPlayerLevelIO {
  float fGrade = 0;
  float fLV = 0;
  float fExp = 0;
  float fPoint = 0;
  float fUnused = 0;
  XPlayerPartIO XParts[8];
  int bBuy = 0;
  int iLast = 0;  // part 0 of a battle side: its ship
};

struct XNPCLevelIO {
  XPlayerLevelIO XLevel;
  int iHeroID = 0;
  int iRestTime = 0;
  int iAdTime = 0;
  int iGold = 0;
  int iGems = 0;
};

struct XNPCListIO {
  XNPCLevelIO XNPC[64];
  int iUnused = 0;
  int iTime = 0;
};

struct XGameRecordsIO {
  float fExp = 0;
  int iScore = 0;
  int iGold = 0;
  int iTicks = 0;
  int iWins = 0;
  int iUnused[11] = {};
};

struct XGameItemStock {
  int bOwned = 0;
  int iCount = 0;
};

struct XBattleSlot {
  int bOpen = 0;
  int iDeckID = 0;  // unit code; -1 or 0: empty
};

struct XGameInvenIO {
  int bComplete = 0;
  int bOwned = 0;
  int iProgress = 0;
  int bQuestDone = 0;
};

struct XGameQuestIO {
  int iState = 0;
  int iStep = 0;
  int iProgress = 0;
  int bCompleted = 0;
  int iCounter = 0;
};

struct XGamePartIO {
  int bBuy = 0;
  int iUnused = 0;
  int iEnchant = 0;
};

struct XGameMaxLVIO {
  int iUnused = 0;
  int iExtraLV = 0;
};

struct XGameEquipItems {
  int bBuy = 0;
  int iLV = 0;
  int iWearer = 0;
  int iSlot = 0;
  int iQuest = 0;
  int iUnused[2] = {};
};

struct XGameEquipPlayerSlot {
  int iItem[8] = {};  // 0 to 2 suits, 4 the mechanic; 0: empty
};

struct XCostumeIO {
  int bBuy = 0;
  int iUnused = 0;
  float fExp = 0;  // 0 to 100
};

struct XGameCostumeEquipIO {
  XCostumeIO XCostume[64];
};

struct XCampaignSaveEntry {
  int iConquered = 0;
  int iLV = 0;
  int iState = 0;
  int iStateTime = 0;
  int iUpgradeLV = 0;
  int bUpgrade = 0;
  int iUpgradeTime = 0;
  float fEarnLV = 0;
  int bLevelUp = 0;
};

struct XFileGameGift {
  int m_iGiftUse = 0;
  int iUnused = 0;
  int m_iGiftKind = 0;
  int m_iGiftAmount = 0;
  int m_iGiftType = 0;
  int bNew = 0;
  char cUnused[60] = {};
};

struct XFileGamePVPFriendSaved {
  char strUserID[64] = {};
  char cUnused[256] = {};
};

struct XFileGamePVPFriendList {
  char strUserID[64] = {};
  char strNickName[64] = {};
  int iNation = 0;
  int iScore = 0;
  int iBestUnit = 0;
  int iBestCostume = 0;
  int iFamily = 0;
  int iBestLevel = 0;
  XPlayerLevelIO tLevels[128];
  XPlayerLevelIO tLevelsGame[64];
  XGameEquipItems tEquipItems[256];
  XGameItemStock tPairs[24];
  XPlayerPartIO tCostumeFlags[128];
  XGameCostumeEquipIO tCostumeEquip[128];
  XBattleSlot tBattleSlots[8];
  XPlayerLevelIO tShipLevels[128];
  int iEquipSide = 0;
  char cUnused[256] = {};
};

// Kind 0, all but its last member: the main record.
struct XGameIO {
  XGameIO();

  void ResetInventory();  // all 0

  XPlayerLevelIO m_XPlayerLevelIO[128];  // the heroes' old place, copied once to the next record
  XPlayerLevelIO m_XBaseLevelIO[64];     // base parts and tools; entry = element - 158
  int m_iLeadHero = 0;
  XNPCListIO m_XNPCList[8];
  XNPCListIO m_XPVSPList[8];
  char cUnused1[768] = {};
  float m_fGems = 0.7f;
  float m_fGold = 10000.5f;
  float m_fScore = 0;
  int m_iKillTotal = 0;
  int iUnused2 = 0;
  int m_iPotions = 10;
  int m_iStageProgress[129] = {};  // cleared stages; index 0 is in use
  char cUnused3[1280] = {};
  int m_iPlayLevel = 0;  // 0 easy to 2 hard
  int iAutoControl = 1;
  XBattleSlot m_XBattleSlot[8];         // the hero deck's old place, copied once to the next record
  XGameItemStock m_XFactoryItemIO[24];  // entry = item - 225
  XGameInvenIO m_XInven[8][64];
  XGameRecordsIO m_XGameRecords;
  XGameQuestIO m_XQuest[64];
  int iUnused4 = 0;
  float m_fShieldHP = 0;
  char cUnused5[56] = {};
};

struct CXFileIOGame : XGameIO {
  // Draws the first `count` opponents of a list anew.
  void SetNPCRandom(int list, int count, int time);

  XGamePartIO m_XParts[64][64][8];  // hero, part kind, slot
};

// Kind 1
struct CXFileIOGameExt {
  CXFileIOGameExt();

  XPlayerLevelIO m_XPlayerLevelIO[8][128];  // by LevelFamily
  XBattleSlot m_XBattleSlot[8][8];          // by LevelFamily; 4 and 5 are the new decks
};

// Kind 2
struct CXFileIOGamePilot {
  XPlayerLevelIO m_XPlayerLevelIO[8][128];  // only [0][37].fLV: pilot level 0 to 4
};

// Kind 3
struct CXFileIOGameMaxLV {
  XGameMaxLVIO m_XUnitMaxLV[8][128];  // heroes, droids, bugs, devils
  XGameMaxLVIO m_XItemMaxLV[8][128];  // 0 tools, 2 suits, 3 mechanics
};

// Kind 4
struct CXFileIOGameEquip {
  XGameEquipItems m_XGameEquipItems[8][256];            // 0 suits, 1 mechanics
  XGameEquipPlayerSlot m_XGameEquipPlayerSlot[8][128];  // heroes, droids, bugs, devils
  float m_fBlackStone = 0;
  char cUnused[32] = {};
};

// Kind 5
struct CXFileIOOptions {
  int m_iMusic = 1;
  int m_iSound = 1;
  int iUnused1 = 0;
  int m_iInvenTutorial = 0;
  int iUnused2 = 0;
  int m_iAdsPictureShown = 0;
  int m_bReviewDone = 0;
  int m_iAdsFree = 0;
  int m_iInAppsGoldTotal = 0;
  int m_iTutorialSwitch = 1;  // vibration too
  int m_iInAppsGemsTotal = 0;
  int m_iReviewBonus[3] = {};
  int m_iReviewCount = 0;
  int m_iVSEnemyFamily[3] = {};
  int m_iLightningHint = 0;
  char cUnused3[180] = {};
};

// Where a store product was asked for. Products share numbers (one per price), so what a purchase
// grants depends on it.
struct XPurchasePlace {
  int iShopTab = 0;
  int iShopSelect = 0;  // selection within the tab
  int iNewDeck = 0;     // the shop's new-deck word: 1 or 2 while that deck is being bought
  int iElement = 0;     // the scene's selected element
  int iHero = 0;        // its selected hero element
  int iShip = 0;        // its selected ship element
  int iEventCash = 0;   // the shop promised the large bonus on money
};

struct XPendingPurchase {
  XPurchasePlace XPlace;
  int iOrder = 0;  // product + 1; 0: none
};

// Kind 6: counters, hints and timers; all start at 0
struct CXFileIOOptionsExt {
  int m_iPageLinkReward = 0;
  int iUnused4 = 0;
  int m_iDeviceGrant = 0;
  int m_iContinueAdTime = 0;
  int iUnused16[2] = {};
  int m_iPauseUsed = 0;
  int m_iGameTutorialRead = 0;
  int m_iFreeGoldAdTime = 0;
  int iUnused36 = 0;
  int m_iCurrentNation = 0;
  int m_iLobbyProgress = 0;  // 0 until the first battle, then what the guide marks next; 5: nothing
  int m_iGameTutorialFirst = 0;
  int m_iFreeGoldAdCount = 0;
  int m_iPVPWin = 0;
  int m_iPVPLose = 0;
  int m_iPVPLeave = 0;
  int iUnused68 = 0;
  int m_iDailyCounter = 0;
  int m_iDailyLastDate = 0;
  int m_iAllyRankLevel = 0;
  int m_iDailyBonusDays = 0;
  int m_iVSAreaStep = 0;
  int m_iVSTeamSize = 0;
  int iUnused96 = 0;
  int m_iBestDamagedWave = 0;
  int iUnused104[2] = {};
  int m_iFactoryGoldAdCount = 0;
  int iUnused116 = 0;
  int m_iBattleFamily = 0;    // 0 heroes, 1 droids, 2 bugs, 3 devils
  int m_iLanguageChoice = 0;  // language code + 1; 0: as the device
  int m_iUniform = 0;
  int m_iFreeGemsAdCount = 0;
  int m_iFreeGemsAdTime = 0;
  int iUnused140 = 0;
  int m_iScoreCombat = 0;
  int m_iGemRepair = 0;
  int iUnused152[2] = {};
  int m_iWaveSaved = 0;
  int m_iWaveSavedScore = 0;
  int m_iWaveSavedGold = 0;
  int m_iWaveSavedGems = 0;
  int m_iShowdownListMode = 0;
  int m_iPersonalityAgreed = 0;
  int m_iBestDamagedZombies = 0;
  int m_iZombiesSaved = 0;
  int m_iZombiesSavedScore = 0;
  int m_iZombiesSavedGold = 0;
  int m_iZombiesSavedGems = 0;
  int m_iZombiesAllyFamily = 0;
  int m_iZombiesAlly = 0;
  int m_iShowdownOpenCount = 0;
  int m_iShowdownTeam = 0;
  int m_iPlayType = 0;
  int m_iStagePanelCount = 0;
  int m_iVSRewardKind = 0;
  int m_iVSAllyFamily[2] = {};
  int m_iPVPFriendsTab = 0;
  int m_iBestDamagedWave02 = 0;
  int m_iWaveSeason = 0;
  int iUnused252 = 0;
  int m_iCostumeIntro = 0;
  int m_iVSHardHint = 0;
  int m_iStageSeason = 0;
  int iUnused268 = 0;
  int m_iGameSpeed = 0;
  int iUnused276 = 0;
  int m_iGameSpeed2XBought = 0;
  int m_iGameSpeed3XAdTime = 0;
  int m_iGameSpeed3XSeconds = 0;
  int m_iGameSpeed3XAdsLeft = 0;
  int m_iVSHintCount = 0;
  int m_iFactoryOff = 0;
  int m_iColonyHintTick = 0;
  int m_iHubHintStep = 0;  // the button that the hub marks next; 3: none
  int iUnused312 = 0;
  int m_iLobbyHintCount = 0;
  int m_iFactoryPackClaimed = 0;
  int m_iGamePackVisited = 0;
  int m_iServerDate = 0;
  int m_iServerTime = 0;
  int m_iDevilsVisited = 0;
  int m_iLevelMigrated = 0;
  int m_iVSBattleField = 0;
  int m_iShipMigrated = 0;
  int m_iWeaponSlotHint = 0;
  int m_iPVPFriendsUsed = 0;
  int m_iUploaded = 0;
  int m_iRankingScoreKind = 0;  // 1: lists go by points
  int m_iWeekFlag = 0;          // a new week's best score is 1 still to be sent, 2 sent
  int iUnused372 = 0;
  int m_iSettingsNotice = 0;
  int m_iLastStage = 0;
  int m_iGameSpeed2XSeconds = 0;
  int m_iGameSpeed2XAdTime = 0;
  int m_iSharkStagesCleared = 0;
  int m_iGameSpeed2XAdsLeft = 0;
  int m_iGameVideoSwitch = 0;
  int m_iFactoryNotice = 0;
  int m_iSharkTutorialShown = 0;
  int m_iRetryHint = 0;
  int m_iUnlockAll = 0;  // 1, 2: nothing waits for a stage; 1: nor for a level; 4: all does
  int m_iPauseMoveCount = 0;
  int m_iCombatRewardStep = 0;
  int m_iPVPGuideStep = 0;  // what the VS lobby's guide points at next
  int m_iCombatGrade = 0;
  int m_iStagePanelTarget = 0;  // 1: the hub's panel chooses the stage of the sharks
  int m_iVideoTimerChoice = 0;
  int m_iLastShark = 0;
  int m_iSeasonLimit = 0;  // the second season starts 1 early, for old saves; 2 as usual
  int m_iCombatTeamSize = 0;
  int m_iAllHeroesPackCount = 0;
  int m_iNewDeckStage = 0;  // 0 unknown, 1 told of, 2 on trial, 3 open
  int m_iNewDeck01 = 0;
  int m_iDeckHintCount = 0;
  int m_iUpgradeGuide = 0;
  int m_iPendingProduct = 0;
  int m_iMissionNotice = 0;
  int m_iNewGameNotice = 0;  // 100: reminded of a new release, and never again
  int m_iControllerTutorialStep = 0;
  int iUnused492[3] = {};
  int m_iNewDeck02 = 0;
  XPendingPurchase m_XPendingPurchases[8];  // the latest first
  int m_iAutoBeforeTraining = 0;  // automatic play, which returns if the training isn't ended
};

// Kind 7
struct CXFileIOGameGiftServer {
  // Marks of gifts that were paid, while their files may still lie on the server: the server's own,
  // then that of another player. 0 for none.
  std::uint64_t m_uPaidGifts[2] = {};
  char cUnused[1136] = {};
};

// Kind 8
struct CXFileIOGameParamsUint64 {
  std::uint64_t m_uTotalShark = 0;
  std::uint64_t m_uPackDaily[4] = {};    // starts of the one-day packs
  std::uint64_t m_uPackMonthly[4] = {};  // of the thirty-day packs
  std::uint64_t m_uPVPRank = 0;
  std::uint64_t m_ulServerTimeStamp = 0;
  std::uint64_t m_uPackEnded[2][4] = {};  // starts of those that have run out, one-day packs first
  std::uint64_t uUnused[45] = {};
};

// Kind 10
struct CXFileIODeviceID {
  int m_iGameIDSet = 0;
  char m_szGameID[64] = {};  // the player's code
  int m_iGameDBAccount = 0;
  char cUnused72[68] = {};
  char m_szPlayerName[64] = {};
  int iUnused204 = 0;
  char m_szSecretNum[64] = {};
  int iUnused272 = 0;
  char m_szFriendSearchID[64] = {};
  char cUnused340[204] = {};
};

// Kind 11
struct CXFileIOGameGift {
  XFileGameGift m_XFileGameGift[64];  // 0 to 49 are used
};

// Kind 12
struct CXFileIOGamePVPFriendList {
  XFileGamePVPFriendList m_XFriendList[64];
  XFileGamePVPFriendSaved m_XFriendSaved[128];
  int m_iTotalList = 0;
  int m_iTotalSaved = 0;
  char cUnused[256] = {};
};

// Kind 13
struct CXFileIOGamePVPNameList {
  XFileGamePVPFriendSaved m_XNameList[16];  // remembered opponents of the VS slots 1 to 5
  char cUnused[32] = {};
};

// Kind 14
struct CXFileIOCampaignBuildings {
  XCampaignSaveEntry m_XBuildings[8][512];
  int iUnused = 0;
};

// Kind 15
struct CXFileIOCostumeEquip {
  XGameCostumeEquipIO m_XCostumeEquip[8][128];  // [0][hero]
};

// Kind 16
struct CXFileIOBattleShip {
  CXFileIOBattleShip();

  XPlayerLevelIO m_XShipLevelIO[256];  // entry = ship - 194
  XPlayerLevelIO m_XShipMaxLV[256];    // extra levels bought
  char cUnused[88] = {};
  int m_iShipIndex = 0;  // 0 to 5
};

// Checks a record that was read from a file: texts have their end, and numbers that choose
// something lie within range.
template <class T>
void MendRecord(T&) {}
void MendRecord(CXFileIOGame& game);
void MendRecord(CXFileIOGameExt& units);
void MendRecord(CXFileIOGameEquip& equipment);
void MendRecord(CXFileIOOptionsExt& options);
void MendRecord(CXFileIODeviceID& device);
void MendRecord(CXFileIOGamePVPFriendList& friends);
void MendRecord(CXFileIOGamePVPNameList& names);
void MendRecord(CXFileIOBattleShip& ships);
