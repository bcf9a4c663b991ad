#pragma once

#include <cstddef>
#include <memory>
#include <string>

#include "platform/vectors.h"

class CXButton;
class XMessageRow;

// What an answer does, see battle_ui_answers.cpp. Nobody opens the kinds without a name.
enum PopUpKind {
  kPopUpNotice = 0,
  kPopUpBuyGems = 1,
  kPopUpLeaveBattle = 4,
  kPopUpSkipTutorial = 5,
  kPopUpLeaveMission = 6,
  kPopUpRestriction = 7,
  kPopUpRate = 8,
  kPopUpReview = 9,
  kPopUpReviewThanks = 10,
  kPopUpNewRelease = 12,
  kPopUpExitGame = 15,
  kPopUpStageBonus = 16,
  kPopUpVIPGold = 17,
  kPopUpVIPGems = 18,
  kPopUpDailyGold = 19,
  kPopUpDailyGems = 20,
  kPopUpWave = 21,
  kPopUpRaiseHero = 22,   // for a costume
  kPopUpBuyElement = 23,  // a pack or this one
  kPopUpWaitForStage = 24,
  kPopUpBuyDroid = 25,
  kPopUpBuyBug = 26,
  kPopUpBuyDevil = 27,
  kPopUpOpenHeroes = 28,
  kPopUpSpecialHero = 29,
  kPopUpSpecialItem = 30,
  kPopUpResetSuits = 31,
  kPopUpResetMechanic = 32,
  kPopUpPurchaseDone = 33,
  kPopUpRemoveFriend = 34,
};

// Every message above the battle view's screens: a notice, a question, a message that leaves by
// itself, a flying item icon, or a waiting overlay. The popup closes itself and keeps the answer;
// what an answer means is decided by the battle UI root, by kind.
class CXGameUIPopUp {
 public:
  CXGameUIPopUp();
  virtual ~CXGameUIPopUp();
  CXGameUIPopUp(const CXGameUIPopUp&) = delete;
  CXGameUIPopUp& operator=(const CXGameUIPopUp&) = delete;

  // A window with one text, or with title and three lines in the player's language.
  void SetMessage(const std::string& text, int style);
  void SetMessage(const XMessageRow* table, int style);
  void SetDisappear(const std::string& text, int autoClose);
  bool HasButtons() const { return m_iState > 2; }
  void SetVisibleTick() { m_iVisibleTick = 5; }
  void SetCount(int position) { m_iCount = position; }

  void OnTransform();
  void OnRender2D(bool dims = true);  // `dims`: what lies below it
  void OnCheckResult();
  void Release();

  const std::size_t m_uNumber;            // no other popup has had it
  std::unique_ptr<CXButton[]> m_pButton;  // A, B and C
  int m_iState = 0;  // 0 closed, 1 leaves by itself, 2 waiting, 3 notice, 4 A/B, 6 A/B/C, 7 B stays
  int m_iKind = 0;   // PopUpKind
  int m_iStyle = 0;  // 0 compact, 1 large
  int m_iDrawType = 0;  // look of a leaving message: 0 text, 1 and 2 icon, 3 to 6 flying icon
  int m_iParam1 = 0, m_iParam2 = 0;  // for the answer
  int m_iResult = 0;                 // 0 none, 1 A or OK, 2 B, 3 C
  int m_iVisibleTick = 0;            // frames it stays hidden and asleep
  int m_iTick = 0;
  int m_iTickMax = 110;
  int m_iHoldTick = 0;
  float m_fFontSize = 42.0f;
  std::string m_strTitle;
  std::string m_strMessage1, m_strMessage2, m_strMessage3;
  std::string m_strDisappear;
  PVRTVec3 m_vDisappearScale{1, 1, 1};
  int m_bAutoClose = 1;
  int m_bRelease = 0;      // closed; its owner deletes it
  int m_bPassThrough = 0;  // 1: the screens below go on; 2: but touches are the popup's
  int m_iAutoTick = 0;     // answers by itself after 600 updates; 0 off
  PVRTVec3 m_vWindowScale{1, 1, 1};
  PVRTVec3 m_vPos{0, 0, 0};
  PVRTVec3 m_vDelta{0, 0, 0};
  int m_iCount = 0;  // 0 for the newest popup, the only one that takes input

 private:
  void OnMoveLoading();
  void OnMoveDisappear();
  void OnMoveView();
  void OnCheck();
  void EndDisappear();
  PVRTVec3 IconTarget() const;
  void DrawLoading();
  void DrawDisappear(bool dims);
  void DrawIcon();
  void DrawView(bool dims);
  void DrawTitle(const PVRTVec2& pos);
  void DrawKindExtras() const;
};

// How a popup is found in the list of them
template <class T>
struct CXGameUIPopUpFindDelete {
  bool operator()(const std::unique_ptr<T>& p) const { return p->m_bRelease != 0; }
};

template <class T>
struct CXGameUIPopUpFindDrawType {
  explicit CXGameUIPopUpFindDrawType(int drawType) : m_iDrawType(drawType) {}
  bool operator()(const std::unique_ptr<T>& p) const { return p->m_iDrawType == m_iDrawType; }
  int m_iDrawType;
};
