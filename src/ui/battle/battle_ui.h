#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "ui/battle/render_base_ui.h"

class CXGameUI;
class CXGameUINetWork;
class CXGameUIPopUp;
class CXGameUIShop;
class XMessageRow;

// The battle view's UI root. It lives as long as one battle or one stay in the hub, owns the UI
// tree, the shop and the popups, and answers the popups.
class CXRenderBattleUI : public CXRenderBaseUI {
 public:
  CXRenderBattleUI();
  ~CXRenderBattleUI() override;

  void OnTransform() override;
  void OnRender2D() override;
  void Initialize() override;
  int OnLoadTexture() override;
  int OnLoadingTexture() override;
  int OnLoadObjects() override;
  void OnLoadTileObj();
  virtual void ReleaseSaveBitmap() {}

  void OnMove();
  void OnCheck();
  void OnDraw();

  // battle_ui_start.cpp: the first frame
  void SetFileGameID();
  void SetLoadDeviceID();
  void OnNetLoadGameDeviceID();
  void ResetEquipSuits();
  void ResetEquipMechanic();
  void ResetCostumeLVID();

  // battle_ui_daily.cpp: daily grants and saved progress of the modes
  void SetGameGoldEventDaily();
  void SetGameGoldVIPDaily();
  void SetGameGemsVIPDaily();
  void SetGamePowerUpMineralDaily();
  void SetGameWaveModeSaved();
  void SetGameZombiesModeSaved();
  void SetGameModeSeasonStage();
  void SetGameModeSeasonWave();
  static uint64_t GetGameGoldEventDaily(uint64_t day);  // modes/daily_bonus.cpp

  // battle_ui_answers.cpp: what the answers of popups do
  using CXRenderBaseUI::OnCheckPopUp;
  void OnCheckPopUp();
  void SetPopUp(CXGameUIPopUp* popup, int& action);

  // Appends a popup to the list, which owns it from then on, and answers it for dressing.
  CXGameUIPopUp* AddPopUp(std::unique_ptr<CXGameUIPopUp> popup);
  // A text with an OK button.
  CXGameUIPopUp& AddNotice(const std::string& text, int style = 0);
  CXGameUIPopUp& AddNotice(const XMessageRow* table, int style = 0);
  // A question with yes and no, and with a closing cross as a third answer. `kind` is a PopUpKind.
  CXGameUIPopUp& Ask(int kind, const std::string& text, int answers = 2);
  CXGameUIPopUp& Ask(int kind, const XMessageRow* table, int answers = 2);
  // A text that leaves by itself.
  CXGameUIPopUp& AddToast(const std::string& text);

  // Moves the popups of the list, newest first, and answers how many there were.
  int MovePopUpList();
  void DrawPopUpList() const;

  std::unique_ptr<CXGameUI> m_pGameUI;
  CXGameUINetWork* m_pGameUINetWork = nullptr;  // belongs to the shared state
  std::unique_ptr<CXGameUIShop> m_pGameUIShop;
  std::unique_ptr<CXGameUIPopUp> m_pPopUp;                 // the one reusable window
  std::vector<std::unique_ptr<CXGameUIPopUp>> m_vecPopUp;  // oldest first

  int m_bGamePackBonus = 0;  // the device list granted this device its gift
  int m_iCostumeLVID[3] = {};
  int m_iCostumeNoticeTick = 0;  // the headers glow after a costume became the goal
  int m_bSeasonNotice = 0;
  int m_bTutorialAnswer = 0;
  int m_iInfoAnswer = 0;
  int m_bBuyFactory = 0;
  int m_bSendInApps = 0;
  int m_bEventPackAnswer = 0;
  int m_iPopUpSettle = 0;  // frames the UI stays blocked after a popup closed
  int m_bBattleHeld = 0;   // by popups or the open shop: the battle's clock stands still

 private:
  void PassDay();
  void EndPacks();
  void RepairGems();
  void CheckDecks();
  void LoadCostumes();
  void OpenTimeAway();
  void ShowForcedAd();
  void AskNewRelease();
  bool StartPurchase();
  void FollowUp(int action);
  void EraseReleasedPopUp();
  bool MovePopUps();
  void HoldControls();
  bool IsBlockedByPopUps();
};

// The running battle view's root, or null when another view runs.
CXRenderBattleUI* GetBattleUI();
