#pragma once

#include <vector>

struct VXSPRITE;

// Open words of the upgrade screens; each counts up while its screen is open.
struct XUpgradeState {
  int m_iMenuPilot = 0;
  int m_iMenuPowerUp = 0;  // page 1 to 5
  int m_iMenuWeapons = 0;
  int m_iMenuBattleShip = 0;
  int m_iMenuTools = 0;
  int m_iMenuFactory = 0;
  int m_iMenuSuits = 0;
  int m_iMenuMechanic = 0;
  int m_iMenuCostume = 0;
  int m_iMenuHero = 0;
  std::vector<VXSPRITE*> m_vecShopCostume;  // owned
};
