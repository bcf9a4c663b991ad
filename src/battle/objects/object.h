#pragma once

#include "battle/objects/obj.h"

struct XStatePlayer;

enum RegenKind { kRegenStart = 0, kRegenSpawner = 1, kRegenStructure = 3 };

// An invisible marker of the stage map. It makes once what its number stands for, the player's
// start, an enemy or a structure, and is gone.
class CXObject : public CXObj {
 public:
  void OnTransform() override;
  void OnRender2D() override {}

  void SetObj();  // binds the marker to its number, its type id
  void OnCreateRegen();

  int m_iIDRegen = 0;
  int m_iRegenKind = kRegenStart;
  int m_bRegenOnce = 1;   // the creation is still to come
  int m_iMapParam01 = 0;  // of the map cell
  int m_iMapParam02 = 0;
  XStatePlayer* m_pXState = nullptr;

 private:
  void CreateStart();
  bool IsRegenEnable() const;
  void DressEnemy(CXPlayer* enemy);
  void DressBox(CXBox* box);
};
