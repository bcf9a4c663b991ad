#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "app/singleton.h"
#include "platform/vectors.h"

struct XGameUIGift;       // data/game_gift.h
struct XGameUploadDatas;  // net/upload_datas.h

// The last card and scroll position of one list of cards.
struct XGameMiniShopPos {
  int iID = 0;
  PVRTVec3 vPos{0, 0, 0};
};

// Indexes of m_XGameMiniShopPos
enum CardList {
  CARDS_HEROES,
  CARDS_DROIDS,
  CARDS_BUGS,
  CARDS_DEVILS,
  CARDS_TOOLS,
  CARDS_SHIPS,
  CARDS_WEAPONS,
  CARDS_FACTORY,
  CARDS_SUITS,
  CARDS_COSTUMES,
  CARDS_MECHANIC,
  CARDS_COUNT,
};

// What battle, lobby and network share for the whole run: numbers for names and price labels, gifts
// on their way to the gift box, badges of the menu, opponents, flags of the lobby and the seasons.
// Made right after CXGameUIParams.
class CXGameUISingletons : public CXSingleton<CXGameUISingletons> {
 public:
  CXGameUISingletons();
  ~CXGameUISingletons() override;

  // 1 to 158, see data/object_names.h; 0: unknown
  int GetObjectNameID(std::string_view name) const;
  // Price tier of "$ 0.99" and so on; 0: unknown too
  int GetInAppNameID(std::string_view label) const;
  void AddGameUIGift(int kind, int amount, int type);
  void ReleaseGameUIGift();
  void SetGameAlertIcon();  // computes the badges anew
  int IsOS_Android() const { return 1; }
  void SetGameCoupons(const std::string& text);      // coupons are taken elsewhere
  void CreateAcknowledged(const std::string& text);  // a popup that waits for an ad
  void ResetAcknowledged();                          // closes all of them

  // Lobby and tutorial
  int m_iTutorial = 0;          // a battle tutorial runs
  int m_iBattleReserved = 0;    // the short training is done
  int m_iSeasonStage = 0;       // second stage season
  int m_iSeasonWave = 0;        // second wave season
  int m_iSeasonStageValue = 0;  // stage progress brought by a restore or a gift
  int m_iPopUpDone = 0;         // the wave question was answered yes, once per run
  int m_iWaveRepress = 0;       // the same answer: press 268 once
  int m_iPVPCleared = 0;        // notice 266 waits for the VS button

  // The player, as the server sees him
  int m_iNewVersion = 0;          // 1: a newer version exists, 2: told
  int m_iAdsFlag = 0;             // forced ads
  int m_iVIP = 0;                 // no forced ads
  int m_iFirstBuild[2] = {0, 0};  // [0] counter of forced ads, [1] new release checked

  // Badges of the menu. Each shows at most twice in a run; the screens clear what was seen.
  int m_bAlertSuits = 0;
  int m_bAlertHeroes = 0;
  int m_bAlertPlay = 0;
  int m_bAlertBattleShip = 0;
  int m_bAlertBattleShipHint = 0;
  int m_bAlertDevils = 0;
  int m_iAlertCount[6] = {};  // how often each was raised, in the order above

  std::vector<std::unique_ptr<XGameUIGift>> m_pvXGameUIGift;

  // Opponents
  std::string m_strGamePVPFileList[512];                      // files of the last VS listing
  std::string m_strGamePVPUserID[6];                          // file to fetch per VS slot
  std::unique_ptr<XGameUploadDatas[]> m_tGamePVPUploadDatas;  // [6]: who sits in each VS slot
  // [6]: kept opponents; [0] is the player's own record with his VS score
  std::unique_ptr<XGameUploadDatas[]> m_tGamePVPSavedID;
  int m_iKillCount[6] = {};  // kills per side, 100 for a base

  XGameMiniShopPos m_XGameMiniShopPos[CARDS_COUNT];

 private:
  std::unordered_map<std::string_view, int> m_mapObjectNameID, m_mapInAppNameID;
};

inline CXGameUISingletons& Registry() { return *CXGameUISingletons::GetInstPtr(); }
