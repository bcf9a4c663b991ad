#pragma once

#include <memory>

#include "ui/widgets/queued_lists.h"

class CXGameUIBattleScene;
class CXGameUIBattleTutorial;
class CXGameUIDamageDisplay;
class CXGameUIJoyPad;
class CXGameUIJoyStick;
class CXGameUIManager;
class CXGameUIScene;
class CXGameUIScript;
class CXGameUIStage;
class CXObj;
struct XBattleState;

// Hits in quick succession, with the pulses of their label and number.
struct XGameUICombo {
  int iCount = 0;
  int iTick = 0;         // frames since the last hit; lapses after 50
  int iLabelPulse = 0;   // 0 idle, else 1 to 40
  int iNumberPulse = 0;  // 0 idle, else 1 to 20
};

// Root of the battle UI tree.
class CXGameUI {
 public:
  CXGameUI();
  virtual ~CXGameUI();
  CXGameUI(const CXGameUI&) = delete;
  CXGameUI& operator=(const CXGameUI&) = delete;

  void OnTransform();
  void OnRender2D();
  void OnLoadObjects();

  void SetAttackCombo();
  void SetSkillCombo();
  void ResetAttackCombo() { m_XAttackCombo = {}; }
  void ResetSkillCombo() { m_XSkillCombo = {}; }
  float GetAttackComboAP() const { return 0.0f; }

  int m_iTick = 0;
  XGameUICombo m_XAttackCombo;
  XGameUICombo m_XSkillCombo;
  std::unique_ptr<CXGameUIManager> m_pXGameUIManager;

 private:
  void Initialize() {}
  void OnMove();
  void OnCheck();
  void OnMoveCamera() {}
  void ResetUIEnemyPosition() {}
  void OnSetReceivedNetwork();
  void OnDrawUI();
  void OnAttackCombo();
  void OnSkillCombo();
};

// Owns the parts that live as long as the battle view, and the lists of floating HP displays.
class CXGameUIManager : public XQueuedLists<CXGameUIDamageDisplay, 5> {
 public:
  CXGameUIManager();
  virtual ~CXGameUIManager();
  CXGameUIManager(const CXGameUIManager&) = delete;
  CXGameUIManager& operator=(const CXGameUIManager&) = delete;

  void Initialize() {}
  void OnReset() {}
  void OnTransform();
  void OnRender2D();

  // Displays: kind 0 player, 1 boss, 2 enemy, 3 object, 4 NPC.
  CXGameUIDamageDisplay* CreateObj(int kind);
  int DeleteObj(CXObj* object, int listIndex);
  void OnMoveDamageDisplay();
  void OnDrawDamageDisplay();
  // Unbinds every display from an object that is about to be deleted.
  void OnObjectReleased(const CXObj* object);

  // Overlays that replace the world for a tutorial or a scripted scene.
  void OnCreateBattleTutorial(int kind);
  void OnDeleteBattleTutorial();
  void OnCreateBattleScene(int kind);
  void OnDeleteBattleScene();

  std::unique_ptr<CXGameUIStage> m_pXGameUIStage;
  std::unique_ptr<CXGameUIScript> m_pXGameUIScript;
  std::unique_ptr<CXGameUIScene> m_pXGameUIScene;
  std::unique_ptr<CXGameUIJoyPad> m_pXGameUIJoyPad;
  std::unique_ptr<CXGameUIJoyStick> m_pXGameUIJoyStick;
  std::unique_ptr<CXGameUIBattleTutorial> m_pXGameUIBattleTutorial;
  std::unique_ptr<CXGameUIBattleScene> m_pXGameUIBattleScene;

  int m_iTick = 0;  // frames in which the normal tree was drawn
};

// Short ways into the tree of the running battle view; null while there is none.
CXGameUI* GetGameUI();
CXGameUIManager* GetGameUIManager();
CXGameUIScene* GetGameUIScene();
XBattleState* GetBattleState();  // the scene's battle, all that battle code needs of it
CXGameUIStage* GetGameUIStage();
CXGameUIScript* GetGameUIScript();
CXGameUIJoyStick* GetGameUIJoyStick();
CXGameUIJoyPad* GetGameUIJoyPad();

// The opening, a boss that speaks or a scene holds the units of a type list.
bool IsSideStopped(int side);
// The battle is won or lost; its end may still be playing. No while there is no stage.
bool IsBattleEnding();
// And nothing can change that: no while the player's fort may still be built again.
bool IsBattleDecided();

// So many objects fight that small effects are left out.
bool IsFieldCrowded();
