#pragma once

#include "battle/units/player.h"
#include "render/sprite_sheet.h"
#include "support/battlefield.h"
#include "support/unit_record.h"
#include "ui/battle/script.h"

// A hero and an enemy who stand in reach of each other, without set-up of their own: 1000 HP each,
// a power of 100, and weights that scale nothing.
class Duel {
 public:
  explicit Duel(int heroType = 1, int enemyType = 106)
      : hero(Make(heroType, 1000)), enemy(Make(enemyType, 1100)) {
    field.manager().OBM_ListAddProc();
    GetGameUIScript()->m_XEnemyRegenState.bPlayerStop = 0;
  }

  static CXPlayer& Make(int type, float x) {
    CXPlayer& unit = *CXCreateObj::SetPlayer(type);
    unit.m_vTransform = {x, kFloorLine, 600};
    unit.m_vScale = {1, 1, 1};
    unit.m_vCollide = {80, 130, 0};
    unit.m_fHP = unit.m_fFullHP = 1000;
    unit.m_fAP = 100;
    unit.m_fWeight = 90;
    unit.m_bAppear = 0;
    unit.m_pXSprite = &GetSheet();
    unit.m_XRenderDESC.iCurMotion = 1;
    return unit;
  }

  // Every motion, with ten empty frames.
  static VXSPRITE& GetSheet() {
    static VXSPRITE sheet = [] {
      VXSPRITE made;
      made.nSprCount = 500;
      made.pVxAni = std::make_unique<VXSPRITEANI[]>(made.nSprCount);
      for (int i = 0; i < made.nSprCount; ++i) {
        made.pVxAni[i].nFrameCount = 10;
        made.pVxAni[i].fDelay = 1;
        made.pVxAni[i].pVxFrame = std::make_unique<VXSPRITEFRAME[]>(10);
      }
      return made;
    }();
    return sheet;
  }

  template <class Object>
  static Object& Place(Object* object, const CXPlayer& target) {
    object->m_vTransform = target.m_vTransform;
    object->m_bAppear = 0;
    return *object;
  }

  // HP that a blow of the attacker costs.
  static float Hit(CXPlayer& target, CXPlayer& attacker, int message = kMessageHit) {
    const float before = target.m_fHP;
    target.OnSendMessage(message, &attacker);
    return before - target.m_fHP;
  }

  Battlefield field;
  XStatePlayer record = PlainUnit();
  CXPlayer& hero;
  CXPlayer& enemy;
};
