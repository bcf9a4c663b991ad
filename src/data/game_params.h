#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "app/singleton.h"
#include "data/rosters.h"
#include "data/save_records.h"

class CXGameUINetWork;
class CXPlayer;

// m_iGameMode
enum GameMode {
  MODE_STAGE = 0,
  MODE_VS = 1,
  MODE_WAVE = 2,
  MODE_COMBAT = 3,
  MODE_COLONY = 4,
  MODE_ZOMBIES = 5,
  MODE_SHOWDOWN = 6,
  MODE_SHARK = 7,
};

// m_iStageKind: the mission of a stage. 1 and 2 are plain stages with that many extra enemy sides.
enum StageKind {
  MISSION_NONE = 0,
  MISSION_TIME = 3,  // hold out
  MISSION_ITEMS = 4,
  MISSION_FIRES = 5,   // burn who walks through
  MISSION_CLOUDS = 6,  // and who flies through
  MISSION_BOSSES = 8,
  MISSION_OTHER_BASE = 9,
  MISSION_MARCH = 10,
};

// m_iLanguageCode
enum LanguageCode {
  LANGUAGE_ENGLISH,
  LANGUAGE_KOREAN,
  LANGUAGE_RUSSIAN,
  LANGUAGE_PORTUGUESE,
  LANGUAGE_VIETNAMESE,
  LANGUAGE_THAI,
  LANGUAGE_SPANISH,
  LANGUAGE_GERMAN,
  LANGUAGE_FRENCH,
  LANGUAGE_COUNT,
};

// Entries of m_iGameParams that something reads. The file gives all 22 by position.
enum GameParam {
  PARAM_FRIEND_GEMS = 0,    // gems for adding a friend
  PARAM_SHOWDOWN_ROWS = 2,  // rows of the showdown list
  PARAM_CASH_EVENT = 3,     // mode of the cash event
  PARAM_SEASON_LEVEL = 4,   // added to unit levels in the second stage season
  PARAM_WAVE_START = 5,     // first wave of a wave run
  PARAM_ZOMBIES_START = 6,  // first wave of a zombie run
  PARAM_SEASON_WAVE = 7,    // first wave of a run in the second wave season
  PARAM_SHOP_SHEET = 9,     // the shop has a sheet of its own
  PARAM_FREE_GEMS = 10,     // hub button 262 exists
  PARAM_ADS = 11,           // ads are on, by the rule of PARAM_ADS_PROVIDER
  PARAM_VIDEO_ADS_ID = 12,  // told to the Java part
  PARAM_TIME_AWAY = 14,     // limit of the time away, x 1000 s; 0 stands for 120
  PARAM_DECK_PRICE = 16,    // dollars of new deck 1
  PARAM_PREMIUM_SALE = 17,  // mode of the premium sale
  PARAM_MISSIONS = 18,      // stage missions are on
  PARAM_ADS_PROVIDER = 19,
  PARAM_HEROES_PACK = 20,  // heroes event pack is on
};

// A hero on sale, from the server's event file.
struct XGameEventHeroes {
  int m_iHeroID = 0;
  int m_iRank = 0;     // position of its start date among the featured heroes, from 1
  float m_fValue = 0;  // 0: not ranked
  int m_iMonth = 0, m_iDay = 0;
  int m_iEndMonth = 0, m_iEndDay = 0;
  int m_iYear = 0;
};

struct XGameEventParams {
  int m_iEventEnable = 0;
  int m_iEventValue = 0;
  int m_iEventLoaded = 0;  // 1 once the heroes are ranked
  XGameEventHeroes m_XEventHeroes[64];
};

// One opponent of a combat match.
struct XGameCombatEnemy {
  int iType = 0;
  int iLV = 0;
  int XParts[8][2] = {};
  int iValues[6] = {};
};

// Everything that screens, units and server replies share about the running game and that no save
// record keeps. Made once at start-up; all others read and write its members directly.
class CXGameUIParams : public CXSingleton<CXGameUIParams>, public CXGameRosters {
 public:
  enum { ID_PAID_DAY_01 = 0, ID_PAID_DAY_02 = 1 };  // sale dates
  enum {
    ID_OS_REWARD = 1,
    ID_OS_EVENTCASH = 3,
    ID_OS_IMAGE = 4,
    ID_OS_RANKING = 5
  };  // ad settings

  CXGameUIParams();
  ~CXGameUIParams() override;

  int GetLanguageCode() const { return m_iLanguageCode; }
  void SetLanguageCode(int code) { m_iLanguageCode = code; }
  void SetCurrentLanguage();  // the player's choice, else the device's language
  int GetCurrentStage() const { return m_iCurrentStage; }
  int GetClearedStages() const;  // also the newest stage that is open, from 0
  // The player's base marches to the enemy's.
  bool IsBaseMarch() const {
    return m_iGameMode == MODE_SHARK ||
           (m_iGameMode == MODE_STAGE && m_iStageKind == MISSION_MARCH);
  }
  // A march that is won when two bases have fallen.
  bool IsTwoBaseMarch() const {
    return m_iGameMode == MODE_SHARK && m_iStageKind == MISSION_OTHER_BASE &&
           m_iMissionParams[2] == 2;
  }
  // Only these modes have missions; elsewhere the kind is what an earlier battle left.
  bool HasMission(int kind) const {
    return m_iStageKind == kind &&
           (m_iGameMode == MODE_STAGE || m_iGameMode == MODE_COLONY || m_iGameMode == MODE_SHARK);
  }
  void SetBattle(int value) { m_iBattle = value; }
  void ResetBattle() { m_iBattle = 0; }
  int GetGameADV(int index) const;              // 0 outside 0 to 6
  void ResetBattleGameParams();                 // no mission
  void GetBattleFile(std::string& name) const;  // a stage's file keeps its name
  void ResetBattleFactory();                    // nothing to reset

  // Store purchases (store_grants.cpp). The bridge calls the first when a purchase starts and the
  // second when the store reports it complete; the shop then grants one product per tick.
  void OnRequestInApps(int product);  // remembers the present place
  void OnRequestInApps(int product, const XPurchasePlace& place);
  void OnBuyInApps(int product);
  void OnCompleteInApps();  // grants m_iInAppProductIndex; needs the battle view
  void OnResetInApps();     // goes on to the next completed product
  static void SetNameOrderID(int product, std::string& name, std::string& price);

  // Offerwall awards: the Java part reports one at any time, the running battle view grants it.
  void OnEarnOfferwall(int gems);
  void OnGrantOfferwall();  // every running frame; grants a reported award
  void OnCompleteOfferwall(int gems);

  // Mode, stage, start of a battle
  int m_iGameMode = MODE_STAGE;
  int m_iResetGameMode = 0;   // 1: the next scene returns to mode 0 without a mission
  int m_iBattleReady = 0;     // 1: the next battle view starts a battle
  int m_iCurrentStage = 0;    // from 0
  int m_iCurrentSeason = 0;   // index of the cleared-stage counter; stays 0
  int m_iBattleTeamMode = 0;  // 0 single, 1 to 3: 1vs1 to 3vs3
  // [0] is added to the world's width and to the enemy base's x, [1] to the right limit.
  float m_fWorldLimit[2] = {0, 0};
  // Decks of the battle, 24 pairs {in use, unit} in a row: base deck, new deck 1, new deck 2.
  int m_iBattleSlotOpen[8][6] = {};
  int m_iSharkGameOver = 0;  // a game over; the next background then has no shark item
  int m_iBattleResult = 0;   // a computed result is on show
  int m_iUnitGameMode = 0;   // 1: 25 more levels; stays 0
  int m_iBattle = 0;         // SetBattle; stays 0
  int m_iLanguageCode = LANGUAGE_ENGLISH;

  // Wave and zombies
  int m_iCurrentWave = 0;      // strength of the foes, grows during a run; boss missions set it
  int m_iDamagedWave = 0;      // score of the run
  int m_iCurrentZombies = 0;   // the same of zombies
  int m_iDamagedZombies = 0;   // score of the run
  int m_iZombiesModeType = 0;  // 1: an allied squad is hired, side 2 fights for the player
  int m_iZombiesStart = 0;     // set by the lobby's START

  // Mission of the stage
  int m_iStageKind = 0;         // StageKind
  int m_iStageValue = 0;        // modes 0 and 4, kinds 3, 8, 10: 1 or 2 extra enemy sides
  int m_iMissionSelect = 99;    // seconds of kind 3
  float m_fMissionValue01 = 0;  // rate on the level of enemies
  float m_fMissionValue02 = 0;  // spread of the bosses
  // By kind of mission:
  //   [0]       8 the boss; 5 its layout; in shark mode 9 the look of the enemy's base
  //   [1]       8 number of bosses; in shark mode 0 and 9: 5, 6 props, 7 item 241 for the enemy
  //   [2]       8 line-up; in shark mode 3 and 9: 2 for an extra enemy side
  //   [3], [4]  8 item that the boss throws, how often; colony: level of the building, its maximum
  int m_iMissionParams[5] = {};
  CXPlayer* m_llBattleValues[8] = {};  // living bosses of kind 8; null when dead
  int m_iMissionStage = 0;             // mission armed for the stage about to start
  int m_iMissionResult = 0;            // its copy, from which the hub arms again

  // Shark and march
  int m_iCurrentShark = 0;       // shark stage, from 0
  int m_iBaseDistanceShark = 0;  // length of the march: enemy base x = own base x + it; 0: over
  int m_iBaseLengthShark = 0;    // the march ends when the next word passes it
  int m_iBaseMovementShark = 0;  // way marched, later added to the saved total
  // 1 once the own base has reached the enemy's or a boss: both can be hit. 0 at every start.
  int m_iBaseAdvanceShark = 0;

  // VS and combat
  // Gold and gems of the prepared VS match; the second is also the price of the zombie squad.
  int m_iVSValue01 = 0, m_iVSValue02 = 0;
  int m_iVSLobbyValue = 0;                    // reward before the choice of currency
  int m_iVSValue04 = 0;                       // doubles the combat reward; stays 0
  int m_iCombatStep = 0;                      // reward shown in the combat lobby, paid as gold
  int m_iCurrentScore = 0;                    // points of the combat match that aren't banked yet
  int m_iCombatFactory = 0;                   // combat START pressed: the hub starts the battle
  int m_iCombatState[8] = {};                 // only cleared
  XGameCombatEnemy m_XGameCombatEnemy[2][8];  // only its first word is cleared
  int m_iVSReturn = 0;                        // back from a VS result: press 266 once
  int m_iCombatReturn = 0;                    // combat decided: press 269 once
  int m_iCombatLobby = 0;                     // its OK pressed: press 269 once

  // Colony and showdown
  int m_iCampaignPlay = 0;       // a colony battle is chosen: the hub starts it
  int m_iCampaignEnded = 0;      // back from a colony battle: open the map again
  int m_iCampaignBuilding = -1;  // 0 to 117
  int m_iCampaignValue01 = 0;    // its group (save page)
  int m_iCampaignValue02 = 0;    // its zone
  int m_iCampaignState = 0;      // 1: the map looks the building up again
  int m_iShowdownState = 0;      // 1: the hub starts a showdown battle
  int m_iBattleEnded = 0;        // back from a showdown battle: press 281 once
  int m_iShowdownRanking = 0;    // own rank
  int m_iShowdownRankingID = 0;  // the opponent's rank
  int m_iShowdownPoint = 0;      // first rank of the list page
  int m_iBattleShowdownEnemygold = 0, m_iBattleShowdownEnemygems = 0;  // at stake
  int m_iGameOverInfo[2] = {};         // drawn at game over; stays 0
  char m_cShowdownEnemyName[64] = {};  // the opponent's user id; stays empty
  char m_cAddFriendID[64] = {};        // last typed friend code

  // Purchases and offers
  int m_iInAppProductIndex = -1;       // completed store product that waits for its grant
  int m_iStoreMessage = 0;             // bonus gifts get type 5
  int m_iCashMultiple = 1;             // factor on gem and gold packs
  int m_iEventCash = 1;                // the cash event runs
  int m_iPremiumPack = 0;              // the premium sale runs
  int m_iPremiumPackPopUp = 0;         // its window opens with the next scene
  int m_iShowEventPack = 0;            // the hub opens the event packs
  int m_iShowEventPackStep = 0;        // counter to 2 of that offer
  int m_iGameMiniShopPaidDay[5] = {};  // sale dates: [ID_PAID_DAY_01] units, then suits and parts
  int m_iGameEventPaidShown = 0;       // the sale window was shown in this run

  // Ads, the Java part, counters of the run
  int m_iOfferwallDone = 0;      // one award per run
  int m_iContentShow = 0;        // full-screen ad shown
  int m_iContentDismiss = 0;     // full-screen ad closed
  int m_iVideoCount = 0;         // rewarded videos asked for
  int m_iInterstitialCount = 0;  // ends of battle, modulo 2
  uint64_t m_ulCurrentTime = 0;  // seconds away, not the time
  int m_iDeviceListed = 0;       // the list of devices with a gift is in force
  std::unique_ptr<CXGameUINetWork> m_pXGameUINetWork;  // opens links

  // Values from the server's files; until they come, these hold
  int m_iGameParams[22] = {2000, 100000, 30, 0, -500, 100, 200, 150, 0, 0, 1,
                           0,    0,      1,  0, 1,    3,   0,   0,   3, 0, 0};  // see GameParam
  // [0] first shark stage; per shark stage [1] boss, [2] unit, [3] base level
  float m_fGamePlayParams[6] = {0, 0.1f, 0.6f, 0.6f, 0, 0};
  int m_iGameCodeIOS = 0, m_iGameCodeAOS = 0;          // newest version
  std::string m_strGameUpdateIOS, m_strGameUpdateAOS;  // update links
  std::string m_strNewRelease[4];                      // iOS, Android, iOS 2, Android 2
  std::string m_strGameAds[4];                         // the same order
  std::string m_strAdsUpdate[3];                       // iOS, Android, message
  float m_fAdsUpdate = 0;
  int m_iAdsUpdate = 0;
  int m_iGameADV[7] = {};      // ad settings, see ID_OS_...
  int m_iGameADV_IOS[7] = {};  // the other platform's
  std::string m_strGamePlayID[16];
  int m_iCloudMessage[8] = {};  // gift of the cloud message
  XGameEventParams m_XGameEventParams;

 private:
  std::vector<int> m_vecInAppProducts;  // completed products behind m_iInAppProductIndex
  int m_iOfferwallEarned = 0;           // reported, not yet granted
};

// The one of the running game.
inline CXGameUIParams& Params() { return *CXGameUIParams::GetInstPtr(); }
