#pragma once

#include "platform/vectors.h"

struct XBattleState;

// HUD hints, cut-ins and the scene's tutorial.
struct XSceneInformation {
  int m_iTipsTick = 0;
  int m_iTipsClose = 0;
  int m_iTipsKind = 0;  // 1 minerals, 5 lightning, others items
  int m_iTipsCount = 0;
  int m_bLightningHint = 0;  // shown in this battle
  int m_iCreateFxFontCount = 0;
  int m_iCutSceneIn = 0;
  int m_iCutSceneOut = 0;
  int m_iCutSceneWait = 0;
  int m_iCutSceneFx = 0;
  int m_iImageTick = 0;
  int m_bSpeedEnd = 0;

  int m_iHealItemTick = 0;
  int m_bHealItem = 0;
  int m_iMineralItemTick = 0;
  int m_bMineralFull = 0;
  int m_iStimpackItemTick = 0;

  int m_iUITutorialStep = 0;
  int m_iUITutorialTick = 0;
  int m_bUITutorialShort = 0;
};

// The player's minerals, "current / maximum", at their place in the HUD.
void DrawMinerals(const XBattleState& scene, const PVRTVec3& colour);
