#pragma once

#include <string>

#include "ui/battle/production/scene_production.h"
#include "ui/battle/scene_core.h"
#include "ui/battle/scene_information.h"

// What an open window of the hub does to the rest.
enum WindowMarks {
  kWindowHidesHub = 1,
  kWindowBattleMenu = 2,  // stands over a running shark battle
  kWindowBattleInfo = 4,  // counts as open besides those
  kWindowBlocksExit = 8,  // the back key does not ask whether to leave the game
};

// What units, shots, bases and the HUD know of the scene: the words of the running battle, what it
// has loaded, and its steps. The lobby's windows stand in CXGameUIScene, which only the view
// includes.
struct XBattleState : XSceneCore, XSceneBattle, XSceneProduction, XSceneInformation {
  int GetGameTotalUnitCount() const { return m_iGameTotalUnitCount; }
  bool IsBattleRunning() const { return m_iBattleTick != 0 && m_bPause == 0; }
  int IsCutScene() const { return m_iCutSceneIn != 0 || m_iCutSceneOut != 0; }
  void SetCreateFxFontCount() { m_iCreateFxFontCount = (m_iCreateFxFontCount + 1) % 6; }
  // A sheet of the view's bank, or null when exactly this id is missing there.
  static VXSPRITE* GetSheet(int id);
  // One of the sheets that were loaded for this battle, or null.
  VXSPRITE* GetBattleSheet(int id) const;
  // What a hero's weapon leaves on the field; null for most heroes.
  VXSPRITE* GetWeaponSheet(int hero) const;

  // What the battle asks of the windows that stand over it
  virtual int IsOpenMenuForBattle() = 0;
  virtual int IsOpenBattleMenuWindow() = 0;
  virtual bool IsButtonTutorial() const = 0;
  virtual bool IsChoosingArmies() const = 0;  // in one of the lobbies for that
  virtual void CloseWindows(int marks) = 0;   // all windows with one of these WindowMarks
  virtual void SetUIPause() = 0;

  // gas.cpp: the economy of each side
  void OnCheckBattleGAS(int side);
  void GetChangedStageLV(float& value, float k);
  void GetChangedModeLV(float& value, float k);
  void GetChangedNormalLV(float& value, float k, float level);
  void SetTimeOverGameLevel(float& value, int base);
  void GetBattlePlayerMineralMin();

  // lineup.cpp, battle_sheets.cpp: what a battle loads
  void OnLoadBattleObjects();
  void OnLoadEnemies();
  void OnLoadSpriteEnemies(int lineup);
  void OnLoadSpriteZombies(int lineup);
  int GetLoadEnemyID(int id);
  void GetLoadEnemyFile(int id, std::string& name);
  void GetLoadZombieFile(int id, int& sheet, std::string& name);
  void SetLoadSpriteStageZombies(int slot);
  void SetLoadSpriteSuitsZombies(int side, int family, int unit);
  VXSPRITE* SetLoadSpriteBattleShip(int id);
  void OnReleaseEnemies();
  void LoadWindowSheet(int slot, const std::string& name, const std::string& description);
  void ReleaseWindowSheet(int slot);

  // attack_power.cpp: how strong the units of each side are
  void ResetBestAttackPower();
  void OnSetBestAttackPowerPlayer(CXGameUIBattleCreateButton* button);
  void OnSetBestAttackPowerEnemy(CXGameUIBattleCreateButton* button);
  void OnSetSortAttackPowerPlayer(CXGameUIBattleCreateButton* button, int& rank);
  void OnSetSortAttackPowerEnemy(CXGameUIBattleCreateButton* button, int& rank);

  // create_buttons.cpp, create_button_draw.cpp: production
  void CreateBattleButton();
  void AddExtraTeam(int side);
  void OnMoveUICreateButton(int active);
  void OnDrawUICreateButton();

  // map_camera.cpp, stage_items.cpp, scene_information.cpp
  void OnMoveUIMapCamera(int active);
  void OnDrawUIPlayer();
  void OnDrawUIFactoryFX();
  void DrawShadowIcon(const PVRTVec3& pos, const PVRTVec3& scale);

  // battle_checks.cpp
  void OnCheckGameTimeOver();
  void SetControlAuto(int on);
  void ResetControlAuto();
  int IsNotDrawStatus();
  int GetBattleUnitTotal();
  void SetBegineNPCTimer();

  // Elsewhere: suit_levels.cpp, scene_windows.cpp
  void SetPlayerSuitsLV();
  void ResetViewBattle();
  bool IsBattleOn() const;  // or about to begin: a view that is built anew would end it

  // ui/modes: missions, the saved run of waves and zombies
  void SetBattleMissionStage(int stage);
  void SetGameModeMissionStage();
  void SetGameModeMissionShark();
  void SetGameModeObjectShark();
  void SetWaveModeSaved();
  void OnCheckWaveModeSaved();
  void OnCheckShowdownSaved();

 private:
  void AddBattleSheet(const std::string& name, const std::string& description, int id);
  void LoadBackgroundSheets(int kind);
  void LoadMissionSheets();
  void CreateMissionBosses();
};
