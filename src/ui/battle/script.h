#pragma once

#include <memory>
#include <string>

#include "platform/vectors.h"

class CXButton;

// What holds the two sides back: the opening, a boss that speaks, a scripted scene.
struct XEnemyRegenState {
  XEnemyRegenState() { Reset(); }
  void Reset() {
    bEnemyStop = 0;
    bPlayerStop = 1;
    iBossTick = 0;
  }

  int bEnemyStop;             // enemy-side units hold
  int bPlayerStop;            // player-side units hold, the controller only moves the camera
  int iBossTick;              // 0 no boss dialogue, else its frames
  PVRTVec3 vTarget{0, 0, 0};  // where the hero walks before a boss; all zero: nowhere
};

// One line of a boss dialogue. Kind 0: more follow, 1: the last, others can't be tapped away.
struct XScriptLine {
  const char* strText;
  int iKind;
};

// Boss dialogue and sign texts over the battlefield, and the record that stops both sides.
class CXGameUIScript {
 public:
  CXGameUIScript();
  virtual ~CXGameUIScript();
  CXGameUIScript(const CXGameUIScript&) = delete;
  CXGameUIScript& operator=(const CXGameUIScript&) = delete;

  void OnTransform();
  void OnRender2D();
  void Initialize();
  void OnMove();
  void OnCheck();
  void OnDraw();

  void SetMoveStopPlayers(int stop);
  void OnCreateBossHP();
  void SetScenePlayer();
  void ResetScenePlayer();
  void OnMoveSceneScript();
  void OnMoveBossScript();
  void OnDrawBossScript();
  void OnDrawGameSignScript();
  void ReleaseBackGnd() {}
  void DeleteScenePlayer() {}
  void SetSceneScript() {}

  int m_iCurTick = 0;
  std::string m_strText;  // when not empty, shown in place of the table's line
  int m_bShow = 0;
  int m_iLine = 0;
  int m_iNextWait = 0;
  XEnemyRegenState m_XEnemyRegenState;
  const XScriptLine (*m_pScriptTable)[64] = nullptr;  // by language code; null: no dialogue
  int m_bScenePlayer = 0;
  int m_bAwaitBossBar = 0;  // a boss has spoken: the sides hold until its HP bar has filled
  int m_iTick = 0;
  int m_bResetScene = 0;
  int m_bSign = 0;
  int m_iSignIndex = 0;
  int m_iSignIn = 0;
  int m_iSignOut = 0;
  std::unique_ptr<CXButton[]> m_pButton;  // 0 dialogue area, 1 skip

 private:
  const XScriptLine* GetLine() const;
  void EndBossScript();
  void ResetDialogue();
  void ReleaseWithoutBossBar();
};
