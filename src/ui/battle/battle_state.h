#pragma once

#include "ui/battle/scene_core.h"
#include "ui/battle/scene_information.h"
#include "ui/battle/scene_production.h"

// What units, shots and bases know of the scene: the words of the running battle and its sheets.
// The lobby's windows stand in CXGameUIScene, which only the view includes.
struct XBattleState : XSceneCore, XSceneBattle, XSceneProduction, XSceneInformation {
  int GetGameTotalUnitCount() const { return m_iGameTotalUnitCount; }
  // A sheet of the view's bank, or null when exactly this id is missing there.
  static VXSPRITE* GetSheet(int id);
  // One of the sheets that were loaded for this battle, or null.
  VXSPRITE* GetBattleSheet(int id) const;
  // What a hero's weapon leaves on the field; null for most heroes.
  VXSPRITE* GetWeaponSheet(int hero) const;
};
