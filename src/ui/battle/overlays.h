#pragma once

#include <memory>

class CXButton;

// A scripted scene's overlay. It stays disabled: it paints the field black for the one frame it
// lives and is then taken away by the running step.
class CXGameUIBattleScene {
 public:
  CXGameUIBattleScene() = default;
  virtual ~CXGameUIBattleScene();
  CXGameUIBattleScene(const CXGameUIBattleScene&) = delete;
  CXGameUIBattleScene& operator=(const CXGameUIBattleScene&) = delete;

  void Release();
  void ResetAllObjects();
  void OnCreate() {}
  int IsEnable() const { return m_bEnable; }
  void OnTransform() {}
  void OnRender2D();
  void DrawFade() {}  // no scene starts a fade

  int m_iTick = 0;
  int m_bEnable = 0;
  int m_iType = 0;
  int m_iFade = 0;
  int m_iFadeType = 0;
};

// The battle tutorial's overlay, the twin of the above.
class CXGameUIBattleTutorial {
 public:
  CXGameUIBattleTutorial();
  virtual ~CXGameUIBattleTutorial();
  CXGameUIBattleTutorial(const CXGameUIBattleTutorial&) = delete;
  CXGameUIBattleTutorial& operator=(const CXGameUIBattleTutorial&) = delete;

  void Release();
  void ResetAllObjects();
  void OnCreate() {}
  int IsEnable() const { return m_bEnable; }
  void OnTransform() {}
  void OnRender2D();

  int m_iTick = 0;
  int m_bEnable = 0;
  int m_iType = 0;
  int m_iDisplayType = 0;
  int m_bResetPosition = 0;
  int m_iFade = 0;
  int m_iFadeType = 0;
  std::unique_ptr<CXButton> m_pXButton;
  int m_iKeyTick[7] = {};
};
