#pragma once

#include <memory>
#include <vector>

#include "platform/vectors.h"

class CXGameUIBattleCreateButton;
class CXGameUIItemCoolTimeManager;
class CXGameUIItemManager;
struct VXSPRITE;
struct XLineup;

// Fills during a battle: by hits on enemies, and by plates of the field.
struct XChargeGauge {
  int iValue = 0;
  int iLimit = 1000;
  int bReady = 0;
  int bRunning = 0;
  int bFull = 0;
};

struct XPotionGauge {
  int iValue = 0;
  int iLimit = 0;
  int bReady = 0;
  int bFull = 0;
};

// Production buttons of both sides, and what is loaded for one battle.
struct XSceneProduction {
  using Buttons = std::vector<std::unique_ptr<CXGameUIBattleCreateButton>>;
  using ButtonLinks = std::vector<CXGameUIBattleCreateButton*>;

  Buttons m_vecPlayerButtons;
  Buttons m_vecEnemyButtons;
  ButtonLinks m_vecPlayerUnits;  // sorted by power
  ButtonLinks m_vecEnemyUnits;
  ButtonLinks m_vecDeckButtons[3];  // side 0, by deck
  int m_iDeckCount[3] = {};         // usable buttons per deck
  int m_iHeroTab = 0;               // the family whose units the player sees, also in the hub
  PVRTVec3 m_vDeckSwipe{0, 0, 0};   // a swipe turns the decks, here and in the hub

  int m_iLineup = 0;
  const XLineup* m_pLineup = nullptr;  // of this battle; null: none, the enemies come from decks
  const XLineup* m_pExpiry = nullptr;  // the same units with the tick after which each ends
  int m_bEnemyCatchUp = 0;

  int m_iDragUnitID = 0;
  int m_bMapDrag = 0;
  int m_iFlingTick = 0;
  int m_iFlingTime = 0;
  float m_fFlingSpeed = 0;
  int m_iControlAuto = 0;
  int m_iControlAutoTime = 0;

  std::unique_ptr<CXGameUIItemManager> m_pXGameUIItemManager;
  std::unique_ptr<CXGameUIItemCoolTimeManager> m_pXGameUIItemCoolTimeManager;
  XChargeGauge m_XChargeGauge;
  XPotionGauge m_XPotionGauge;
  int m_iFactoryFxTick = 0;
  float m_fFactoryFxY = 0;

  // Sheets of this battle; owned, freed with their textures by the scene.
  std::vector<VXSPRITE*> m_vecBattleSprite;      // background, enemies, bosses
  std::vector<VXSPRITE*> m_vecZombieSprite;      // zombie skins
  std::vector<VXSPRITE*> m_vecBattleShipSprite;  // by ship id
};
