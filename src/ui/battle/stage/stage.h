#pragma once

#include <memory>
#include <string>
#include <vector>

#include "data/save_records.h"
#include "platform/vectors.h"
#include "ui/battle/stage/stage_field.h"

class CXButton;
struct VXSPRITE;

// One area of the field that the hero has to reach.
struct XAreaPointSet {
  PVRTVec3 vPos{0, 0, 0};
  int bReached = 0;
  int bPass = 0;
};

// What a battle earned. The shown values count up towards the targets on the result screen.
struct XGameResult {
  float fScore = 0;
  float fGoldTotal = 0;
  float fClearGold = 0;
  float fKillScore = 0;  // gathered during the battle
  float fExp = 0;
  float fGetGold = 0;  // picked up during the battle
  float fExtraScore = 0;
  float fShown[8] = {};  // the six first targets, the gems, the seventh
  int iSpare = 0;
  int iGems = 0;
  float fBookedGold = 0;  // of the gold that was picked up, and of the gems: already in the save
  int iBookedGems = 0;
};

// One row of a VS battle's ranking.
class CXGameRankingPVP {
 public:
  virtual ~CXGameRankingPVP() = default;

  std::string strName;
  int iPortrait = 221;
  int iCount = 0;
  int iScore = 0;
  int iScoreEx = 0;
  int iSide = 0;
  int iUnitID = 0;
  int iUnitGroup = 0;  // 0 hero, 1 droid, 2 bug, 3 devil
  int iCostume = 0;
  int iLevel = 0;
  int bDimmed = 0;
};

// The stage panel: area checkpoints, how a battle ends, its result, continue and what it pays.
class CXGameUIStage : public XStageField {
 public:
  CXGameUIStage();
  virtual ~CXGameUIStage();
  CXGameUIStage(const CXGameUIStage&) = delete;
  CXGameUIStage& operator=(const CXGameUIStage&) = delete;

  // Which ship is a side's base, see GetShipType
  int GetShip(int side) const { return m_XBaseLevelIO[side][0].iLast; }
  void SetShip(int side, int ship) { m_XBaseLevelIO[side][0].iLast = ship; }

  // stage.cpp: frame, levels of the base parts
  void OnTransform();
  void OnRender2D();
  void Initialize();
  void OnMove();
  void OnCheck();
  void OnDraw();
  void OnSetInit();
  void SetBaseStatLV();
  void OnMoveAreaPoint() {}
  void OnMoveAreaTime() {}
  void OnDrawGameContinue() {}
  void OnDrawStageClear() {}
  void OnDrawAreaTime() {}
  void OnDrawAreaGoMessage();

  // stage_end.cpp: clear, game over, result buttons
  void OnMoveStageClear();
  void OnMoveGameOver();
  void OnSetGameOver();
  void OnMoveGameContinue();
  void OnMoveGameResult();
  void OnMoveButtonGameResult();
  void SetRenderBattle();
  void SetRenderRetry();
  void ResetVisibleAdFullReward();
  void SetVisibleAdFullReward();
  void SetEnableAdFullReward(int& done);

  // stage_draw.cpp
  void OnDrawGameOver();
  void OnDrawGameResult();

  // stage_quests.cpp
  static void SetGameQuest(int unused);
  static void OnSetGameQuest(int unused);
  void SetGameEquipQuest();
  int SetGameEquipSuitsContents(int suit);
  void SetGameEquipSuitsMessage(int suit);

  // stage_ranking.cpp
  void ReleaseGameRankingPVP();
  void OnMoveGameClearPVP();
  void OnDrawGameClearPVP();
  int GetReviewQuestion() const;
  int SetDrawGameReview();

  // stage_result.cpp
  void OnSetStageClear();
  void OnSetGameResult(int newProgress);
  void BookLateMoney();
  static int TakeCombatScore();
  void OnSetGamePlayerExp();
  void SetRewardStageMode(int clearedCount);
  void OpenStageGift();
  void SetGameClearPVP();

  // stage_revive.cpp
  void OnMoveGameOverMissionStage();
  void OnDrawGameOverMissionStage();
  int GetGameOverContinue();
  void SetGameOverContinue();
  void SetRebirthPlayer();
  void OnSetEnemiesDead();
  void SetRenderShop();
  void SetObjectMoveStop(int stop);
  int IsGameStageEnd();
  int IsCameraAreaMax();
  void SetGameBaseLV(int side, int level);

  // stage_background.cpp
  void OnCreateBackGnd();
  void OnRealTimeBackGnd() {}
  void DrawStageTutorialTitle();
  void DrawStageTutorialRect(const PVRTVec3& centre, float height);

  // stage_items.cpp
  void SetUseFactoryItems();
  void SetFactoryItemsResult();
  void ResetFactoryItemsResult(int id);
  void SetUseSuitsItems();
  void SetUseMechanicItems();

  // body_sheets.cpp
  int IsSpritePlayerIDBody01(int id);
  int IsSpritePlayerIDBody02(int id);
  int IsSpritePlayerIDBody101(int id);
  int IsSpritePlayerIDBody201(int id);
  int IsSpritePlayerIDBody301(int id);
  int IsSpritePlayerIDFace(int id);
  VXSPRITE* GetSpritePlayerBodyID(int id);
  void CreateSpritePlayerBodyID();
  void ReleaseSpritePlayerBodyID();

  // Frame and area checkpoints
  int m_iTick = 0;
  int m_iCurrentArea = 0;
  int m_iAreaMessageTick = 0;
  int m_iAreaPassTick = 0;
  int m_iAreaTime = 300;
  int m_bAreaMessageOff = 0;
  XAreaPointSet m_XAreaPointSet[10];

  // End of the stage. The first two start an ending when they are set to 1.
  int m_iGameOverTick = 0;
  int m_iStageClearTick = 0;
  int m_iGameOverWaitTick = 0;
  int m_bGameOverProceed = 0;
  int m_bGameOverTouched = 0;
  int m_iTouchPause = 0;  // frames since the last touch of a lost battle
  int m_bTitleTouched = 0;
  int m_iCombatIdleTick = 0;
  int m_iCombatDefeatTick = 0;
  int m_bStopObjects = 0;
  int m_bResultShown = 0;
  int m_bGameOverDone = 0;
  int m_bStageClearDone = 0;
  int m_iClearedStage = 0;  // the index that was won; the next stage is chosen before the view goes
  int m_bEnemiesSwept = 0;

  // Result screen
  int m_iResultTick = 0;
  int m_iResultCountTick = 0;
  int m_iResultButtonTick = 0;
  XGameResult m_XGameResult;
  std::unique_ptr<CXButton[]> m_pXButton;  // 1 retry, 2 OK, 4 video, 5 next stage
  int m_iNextCountTick = 0;
  int m_iNextCountDown = 9;
  int m_bFullRewardTaken = 0;
  int m_bStageGift = 0;  // its box opens when the result was seen
  int m_iFullRewardGold = 0;
  int m_iFullRewardGems = 0;
  int m_iClearFrames = 0;
  int m_iParMinutes = 0;
  int m_iPlayedMinutes = 0;
  int m_iMissionKind = 0;
  int m_iBackGndStageID = 0;

  // Continue
  int m_bContinueEnable = 1;
  int m_iReviveCount = 1;
  int m_bContinueOpen = 0;
  int m_bRevivedByItem = 0;
  int m_bReviewAsked = 0;
  int m_iContinueState = 0;  // 1 game over continued, 2 player reborn; the bases read it

  // Levels of the base parts by side; part kind - 158
  XPlayerLevelIO m_XBaseLevelIO[6][64];

  std::unique_ptr<XGameCostumeEquipIO[]> m_XCostumeEquipIO;  // 128, gathered in this battle
  std::vector<std::unique_ptr<CXGameRankingPVP>> m_vecRankingPVP;

  int m_bSuitSkill = 0;      // a worn suit throws something
  int m_bTutorialTitle = 0;  // the band with the tutorial's title
  int m_iPVPNoticeNext = 0;  // notice 266 was read: the list of opponents opens with 267

 private:
  // stage.cpp
  void LoadSides(bool mainEnemy);
  void CheckCombat();
  // stage_end.cpp
  bool BeginGameOver();
  void LoseSharkStage();
  void DispatchGameOver();
  void SendShowdownResult();
  void MoveGameOverScreen();
  void OnMoveDefeat();
  bool IsDefeatTouched();
  static void LeadToHub();
  bool IsResultLookedAt();
  void RestartRun();
  void MoveFullReward();
  void MoveNextStage();
  void LeaveBattle();
  // stage_draw.cpp
  void DrawResultTitle();
  void DrawResultMoney();
  void DrawResultButtons();
  void DrawFullReward();
  // stage_result.cpp
  int CountProgress();
  float ClearGold(int level) const;
  void SetVSResult();
  void SetTimeBonus();
  void SetCombatResult();
  void SetScore();
  void BookResult();
  void OfferReviewBonus(bool mission);
  void BookRecords();
  void PayRanking(CXGameRankingPVP& row, int side);
  void TakeRankingPoints(int side);
  // stage_revive.cpp
  void RebuildBase();
  // stage_background.cpp
  void CreateMissionProps();
  // stage_items.cpp
  void AddStrikeItem(int side, int id);
};
