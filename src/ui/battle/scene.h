#pragma once

#include <bitset>
#include <string>

#include "ui/battle/battle_state.h"
#include "ui/lobby/hub_state.h"
#include "ui/lobby/upgrade_state.h"
#include "ui/modes/campaign.h"
#include "ui/modes/event_windows.h"
#include "ui/modes/match_state.h"
#include "ui/modes/mode_lobbies.h"
#include "ui/modes/reward_windows.h"
#include "ui/social/player_lists.h"
#include "ui/social/system_windows.h"

class CXGameUIGameServer;
struct XGameVSPlayer;
struct XPlayerPartsIO;
struct XRenderDESC;

// The battle view's scene: the lobby hub with all its windows while no battle runs, the HUD while
// one does. The words of each window stand in a plain record beside its source file; the steps
// below are grouped by source file too.
class CXGameUIScene : public XBattleState,
                      public XSceneHub,
                      public XUpgradeState,
                      public XMatchState,
                      public XModeLobbies,
                      public XCampaignState,
                      public XRewardWindows,
                      public XEventWindows,
                      public XPlayerLists,
                      public XSystemWindows {
 public:
  // scene.cpp: life, frame, checks
  CXGameUIScene();
  virtual ~CXGameUIScene();
  CXGameUIScene(const CXGameUIScene&) = delete;
  CXGameUIScene& operator=(const CXGameUIScene&) = delete;
  void Initialize();
  void OnTransform();
  void OnRender2D();
  void OnMove();
  void OnCheck();
  void OnDraw();
  int IsOpenMenuForPause();
  int IsOpenMenuForBattle() override;
  int IsOpenBattleMenuWindow() override;
  void ReleaseBattleCreateButton();
  void ReleaseBattleMiniShop();
  void ReleaseBattleVxSprite();
  void ReleaseSuitsVxSprite();
  void ReleaseBattleShipVxSprite();
  void ReleasePlayerVxSprite();

  // scene_windows.cpp: pause, window chain, ads
  void SetUIPause() override;
  void ResetUIPause();
  void ResetGetColonyBonus();
  void OnMoveUIMiniShop();
  void OnDrawUIMiniShop();
  void OnDrawUIMiniShopPause();
  void OnMoveAdInterstitial();
  void OnVisibleAdInterstitial();
  void OnMoveUIControlAuto() {}
  bool IsWindowOpen(int marks) const;  // any window with one of these WindowMarks
  bool IsChoosingArmies() const override;
  std::bitset<64> GetOpenWindows() const;
  bool IsMenuOpen() const;  // any window or the shop
  void CloseWindows(int marks) override;

  // scene_menu_layer.cpp: the lobby's windows over a running shark battle
  void MoveGameUIInformationMenuMini();
  void DrawGameUIInformationMenuMini();

  // scene_controller.cpp: battle start and step, HUD slide
  void OnMoveUIController(int active);
  void OnDrawUIController();
  void StartBattle();

  // scene_information.cpp: in-battle information
  void OnMoveUIInfomation(int active);
  void OnDrawUIInfomation();
  void DrawGameUIInformationTips();
  void DrawGameUIInformationTutorial();
  void OnDrawUICutScene();
  void OnDrawUICutSceneFx();
  void OnDrawUIControlAuto() {}
  void OnDrawUISpecialStage() {}
  void OnDrawUIGetReadyFight() {}
  void OnDrawUITest() {}

  // scene_tutorial.cpp
  void StartTraining();
  void DropTraining();
  void StartShortTraining();
  void OnMoveUITutorial();
  void OnDrawUITutorial();
  void OnMoveUIButtonTutorial();
  void OnDrawUIButtonTutorial();
  bool IsButtonTutorial() const override;
  void OnMoveUIMiniShopTutorial();
  void OnDrawUIMiniShopTutorial();
  void OnDrawUIControllerButton() {}

  // battle_start.cpp
  void OnLoadBattlePlayer();
  void OnLoadBattleEnemies();
  void OnLoadWeapons();
  void OnSetFactoryLV();
  void UseFactoryMineralBooster();
  void CreateColonyItemAttack();
  int GetBattleSlotFileIOGroup();
  void ReleaseBattleUnits();
  void OnLoadPlayers(int) {}
  void ResetCreateBattleShip() {}

  // deck_buttons.cpp
  void ResetBattleCreateButtons();
  void ResetBattleCreateButtons(int family, int id, int open);
  int GetSelectedBestLVID(int family);
  void ResetNewDeckBattleCreateButtons();
  void SetNewDeckBattleCreateButtons(int deck);
  void ResetDeckRows();                                 // decks were changed during a battle
  void SwitchBattleUnit(int family, int id, int open);  // a unit comes into it, or rests
  void ResetNewDeckPosition();

  // ui/lobby/elements/element_create.cpp, selection_save.cpp: the hub's elements
  void CreateMiniShop();
  void SetMiniShopSelectSave();
  void ResumeMiniShopSelectSave();

  // ui/lobby: upgrade screens
  void SetPlayerBaseLV();
  void ResetBattleSlotRotateZ() {}
  void OnMoveiPhoneColors() {}
  void OnDrawiPhoneColors() {}
  int IsMainMenuUnlocked(int id);
  int IsTabsDroidsUnlock();
  int IsTabsBugsUnlock();
  int IsTabsDevilsUnlock();
  int IsPlayerDroidsUnlock();
  int IsPlayerBugsUnlock();
  int IsPlayerDevilzUnlock();
  void OnMoveMainMenuHero();
  void OnDrawMainMenuHero();
  void OnLoadShopPlayers();
  void OnLoadShopPlayer(int family, int count);
  void DrawRenderPlayer(int hero, XPlayerPartsIO* parts, const PVRTVec3& pos, const PVRTVec3& scale,
                        const XRenderDESC& desc, VXSPRITE* sheet);
  void OnDrawGameEquipPlayerIcon(int family, int index, const PVRTVec3& pos, const PVRTVec3& offset,
                                 const PVRTVec3& scale, const XRenderDESC& desc);
  void OnMoveBattleSlot();
  void OnDrawBattleSlot();
  void OnMoveBuyBattleNewDeck();
  void OnDrawBuyBattleNewDeck();
  void MoveBuyBattleNewDeck();
  void DrawBuyBattleNewDeck();
  void SetBuyPlayerBattleSlotHeroes(int number, int state);
  void SetBuyPlayerBattleSlotDroids(int number, int state);
  void SetBuyPlayerBattleSlotBugs(int number, int state);
  void SetBuyPlayerBattleSlotDevils(int number, int state);
  void OnMoveMainMenuSuits();
  void OnDrawMainMenuSuits();
  void OnMoveEquippedSuits();
  void OnDrawEquippedSuits();
  void OnMoveResetSuits();
  void OnDrawResetSuits();
  void OnMoveMainMenuMechanic();
  void OnDrawMainMenuMechanic();
  void OnMoveEquippedMechanic();
  void OnDrawEquippedMechanic();
  void OnMoveResetMechanic();
  void OnDrawResetMechanic();
  void OnMoveMainMenuTools();
  void OnDrawMainMenuTools();
  void OnMoveMainMenuPilot();
  void OnDrawMainMenuPilot();
  void OnMoveMainMenuPowerUp();
  void OnDrawMainMenuPowerUp();
  void OnMoveMainMenuCostume();
  void OnDrawMainMenuCostume();
  void OnMoveMainMenuWeapons();
  void OnDrawMainMenuWeapons();
  void OnMoveMainMenuBattleShip();
  void OnDrawMainMenuBattleShip();
  void OnMoveMainMenuFactory();
  void OnDrawMainMenuFactory();
  void CreateShopCostumeVxSprite(int hero, int costume);
  void ResetShopCostumeVxSprite(int hero, int costume);
  void ReleaseShopCostumeVxSprite();
  void EraseShopCostumeVxSprite();

  // ui/modes: VS and combat
  void OnMoveGameModePVP();
  void OnDrawGameModePVP();
  void OnMoveUIBattleVSmodeButton();
  void OnDrawUIBattleVSmodeButton();
  void SetGameModePVP(int, int, int) {}
  void SetBattleVSmodeMatch();
  void SetBattleVSmodeSwitch(int on);
  void SetBattleVSmodeEach(int slot, int request);
  void SetBattlePVPLoadData(int slot, CXGameUIGameServer* player);
  int SetBattlePVPLoadInfo();
  void SetBattlePVPFriends(int slot);
  int IsGameModeBattleOut(int family, int index, int difficulty);
  void SetBattleHeroLVMax(float& level, int hero, int bonus, int mode);
  void SetBattleBaseLVMax(float& level, int base, int bonus, int mode);
  void SetNewDeckPVPPlayers(int side, int hero, float level);
  void SetNewDeckPVPPlayer(int side, int entry, float level);
  void SetEnemySuitsLV(int first, int end);
  void CreatePVPCostumeList(int hero, int costume);
  void ReleasePVPCostumeList();
  void GetPVPCostumeList(XRenderDESC& desc, int hero, int costume, VXSPRITE*& sheet);
  // Armies and leaders as both lobbies show them (rosters_draw.cpp)
  void OnDrawGamePVPPlayers(XGameVSPlayer (*table)[128], int slot, const PVRTVec3& position,
                            const PVRTVec3& spare, const PVRTVec3& scale, int& count, int limit,
                            const XRenderDESC* look);
  void OnDrawGamePVPPlayerIcon(int slot, int leader, const PVRTVec3& position,
                               const PVRTVec3& spare, const PVRTVec3& scale, XRenderDESC desc);
  // The same formation for a card of the shop, and for a deck
  void OnDrawGameShopPlayers(XGameVSPlayer (*table)[128], int slot, const PVRTVec3& position,
                             const PVRTVec3& spare, const PVRTVec3& scale, int& count, int limit,
                             const XRenderDESC* look);
  void OnDrawGamePVPNewDeck(XGameVSPlayer (*deck)[8], int slot, const PVRTVec3& position,
                            const PVRTVec3& spare, const PVRTVec3& scale, int& count, int limit,
                            const XRenderDESC* look);
  void OnMoveUIBattleCombatmode();
  void OnDrawUIBattleCombatmode();

  // ui/modes: colony
  void OnMoveUIBattleCampaign();
  void OnDrawUIBattleCampaign();
  void DrawGameUITimeAttack2DMap(const PVRTVec3& pos);
  void OnMoveBattleColonyBonus();
  void OnDrawBattleColonyBonus();
  void OnCheckBattleCampaignBonus() {}
  void CreateCampaignVxSprite();
  void CreateCampaignBuildings();
  void CreateCampaignPlayer();
  void ReleaseCampaignVxSprite();
  void ReleaseCampaignBuilding();

  // ui/modes: stage area, missions, zombies, showdown
  void SetModeStageArea();
  void CreateMissionPlayer() {}
  void OnMoveUIBattleZombiesMode();
  void OnDrawUIBattleZombiesMode();
  void OnSetBattleZombeisMode();
  void OnMoveUIBattleShowdownMode();
  void OnDrawUIBattleShowdownMode();
  void OnMoveGameShowdownButtons();
  void OnDrawGameShowdownButtons();
  void OnMoveUIBattleShowdownReward();
  void OnDrawUIBattleShowdownReward();
  void OnMoveUIBattleShowdownReady() {}
  void OnMoveUIBattleShowdownReady02() {}
  void OnMoveUIBattleShowdownInfo() {}
  void SetShowdownMultiPlayer() {}

  // ui/modes: rewards and events
  void OnMoveGameVideoTimer();
  void OnDrawGameVideoTimer();
  void OnMoveGameVideo();
  void OnDrawGameVideo();
  void OnMoveGameEventDaily();
  void OnDrawGameEventDaily();
  void OnMoveGameVideoDaily();
  void OnDrawGameVideoDaily();
  void SetGameVideoDaily(unsigned long long day, unsigned long long amount);
  void PayDailyReward();  // whatever of today's reward is still awaited
  void PayReward();       // what the open notice shows
  void KeepReward();      // the same when the scene goes
  void OnMoveGameRewardType();
  void OnDrawGameRewardType();
  int OnMoveConfirmLevelUp();
  void OnDrawConfirmLevelUp();
  void OnMoveGameServerGift();
  void OnDrawGameServerGift();
  void OnSetGameGift();
  int OnMoveGameEventPremiumPack();
  void OnDrawGameEventPremiumPack();
  void OnMoveGameEventPaid();
  void OnDrawGameEventPaid();
  void OnMoveADS_FullScreen();
  void OnDrawADS_FullScreen();

  // ui/social: players of the server. A window's `Close` runs once when its open word has gone to
  // 0, whoever did it, and when the scene goes: it takes away text boxes, texts and sheets.
  void ReleaseRanking();
  void ReleaseRanking(int kind);
  CXGameUIGameServer* CreateRanking(int kind);
  void ResetSelectRect();
  void OnMoveUIPVPFriends();
  void OnDrawUIPVPFriends();
  void CloseUIPVPFriends();
  void OnMoveGameShowdownListFriend();
  void OnDrawGameShowdownListFriend();
  void OnMoveGameShowdownAddFriend();
  void OnDrawGameShowdownAddFriend();
  void CloseGameShowdownAddFriend();
  void OnMoveUISharkRankings();
  void OnDrawUISharkRankings();
  void CloseUISharkRankings();
  void OnDrawUIRanking();

  // ui/social: settings, backup, leaderboards, nation, notices, guide
  void OnMoveGameServerUpload();
  void OnDrawGameServerUpload();
  void CloseGameServerUpload();
  void OnMoveGameServerDownload();
  void OnDrawGameServerDownload();
  void CloseGameServerDownload();
  void OnDrawGameServerLoading();
  void OnMoveGameSettings();
  void OnDrawGameSettings();
  void OnMoveUIRankingButton();
  void OnDrawUIRankingButton();
  void MoveRankingPages();
  void OnMoveUIRanking();
  void OnMoveUIRankingCreate();
  void OnDrawUIRankingCreate();
  void OnMoveUINation();
  void OnDrawUINation();
  void OnMoveNationChange();
  void OnDrawNationChange();
  void OnMoveGamePersonality();
  void OnDrawGamePersonality();
  void OnMoveGameRestrictions();
  void OnMoveGameTutorial();
  void OnDrawGameTutorial();
  void CloseGameTutorial();

  // ui/social/database_uploads.cpp: progress for the server's database
  void OnSetGameServerUpload02();
  void OnSetGameServerUpload03();
  void OnSetGameServerUpload04() {}
  void OnSetGameServerUploadSecretNum02();
  void OnSetGameServerUploadSecretNum03();
  void OnSetGameBattleUpload02();
  void OnSetGameBattleUpload03();
  void OnSetGameServerUploadZombies();
  void OnSetGameServerUploadShowdown();
  void OnSetUserInfo();

 private:
  // Steps of the first frame, of the checks and of the battle's start
  void OpenFirstWindows();
  void SetModeLimits();
  void ResumeSelections();
  void CheckReadyFight();
  void CheckControlAuto();
  void CheckDisplayTimers();
  void CheckIncome();
  void CheckSharkBases();
  void CheckCoolTimeItems();
  void LoadDeckSlots(int list);
  void DropMissionItems();
  void ShowMissionText();
  void SetHubStage();
  void SetModeStart();
  void SetModeWorld();
  void SetMissionWorld();
  void SetSides();
  void KeepBattleDecks();
  void SlideHUD();
  void AdvanceGauges();
  bool MovePopUps();
  bool MoveWindows();
  void CloseLeftWindows();
  void CloseAllWindows();
  void DrawWindows();
  void MoveSharkMenu();
  void DrawSharkMenu();
  void MoveHub();
  void DrawHub();
  void DrawPauseBackdrop();
  void DrawPauseTitle();
  bool IsInterstitialDue();

  std::bitset<64> m_bWindowOpen;  // those with a `Close` that were open in the last frame
};
