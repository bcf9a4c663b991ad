#pragma once

#include "platform/vectors.h"

// What the stage panel knows about the field. The map, structures and scripts write these words,
// the objects of the field read them.
struct XStageField {
  PVRTVec3 m_vBasePos{0, 0, 0};  // of the player's first base
  PVRTVec3 m_vEnemyDoor{0, 0, 0};
  PVRTVec3 m_vStageClearPos{0, 0, 0};
  float m_fMarkerX[2] = {};  // of the map
  float m_fMarkerChoice = 0;
  int m_bBossHP = 0;  // the boss's HP bar is shown
  int m_iBridge = 0;  // 1 a drawbridge comes down, 2 it lies
  float m_fCartSpeed = 0;

  // Backgrounds that scroll downward, and the weather
  PVRTVec3 m_vBackGndPos{0, 0, 0};
  PVRTVec3 m_vBackGndRef{0, 0, 0};
  int m_bWeather = 0;
  float m_fWeatherFloor = 0;  // drops end below it; 0: none

  // Limits
  float m_fCameraRight = 0;  // instead of the camera's right limit; 0: none
  int m_bMapEdge = 0;        // flying body parts stay within the map; nothing sets it

  // Enemies between these two x become stronger by the factor, which nothing sets
  float m_fAILevel = 0;
  PVRTVec2 m_vAILevelArea{0, 0};
};
