#include "support/unit_field.h"

namespace {

constexpr int kPerSide = 12;

struct Outcome {
  std::vector<PVRTVec3> places;
  std::vector<float> hp;
  size_t objects = 0;
  bool operator==(const Outcome&) const = default;
};

// Both sides march against each other and fight; whoever falls is replaced.
Outcome Fight(int frames) {
  XStatePlayer record = PlainUnit();
  record.iMoveID = 1;
  record.fForwardMaxHP = record.fForwardRate = 100;
  record.iForwardTick = 30;
  record.fJump = 20;
  for (XStateAttack& attack : record.pAttack) {
    attack.fMaxDist = 130;
    attack.fRate = 50;
    attack.fMaxHP = 100;
  }
  VXSPRITE sheet = UnitSheet(490, 6);
  for (int motion = 6; motion <= 8; ++motion) {  // strikes ahead on one frame
    VXSPRITEFRAME& frame = sheet.pVxAni[motion].pVxFrame[3];
    frame.iBox1Left = 0, frame.iBox1Right = 150;
    frame.iBox1Top = -100, frame.iBox1Bottom = 0;
    frame.iBox0Left = 0, frame.iBox0Right = 150;
    frame.iBox0Top = -100, frame.iBox0Bottom = 0;
  }
  Battlefield field;
  GetGameUIScript()->m_XEnemyRegenState.bEnemyStop = 0;
  GetGameUIScript()->m_XEnemyRegenState.bPlayerStop = 0;
  Outcome outcome;
  for (int frame = 0; frame < frames; ++frame) {
    for (const int group : {kGroupEnemy, kGroupPlayer}) {
      int living = 0;
      for (CXObj* obj : field.manager().m_listType[group]) {
        living += obj->AsPlayer()->m_fHP != 0;
        if (obj->m_pXSprite) continue;  // heroes look for a costume in their first frame
        obj->m_pXSprite = &sheet;
        obj->SetMotion(1);
      }
      if (living >= kPerSide || frame % 10 != 0) continue;
      const bool enemy = group == kGroupEnemy;
      CXPlayer* unit = CXCreateObj::SetPlayer(enemy ? 106 : 1 + frame % 16);
      unit->SetParam(&record);
      unit->m_vTransform = {enemy ? 3000.0f : 1200.0f, kFloorLine, 600};
      unit->m_XRenderDESC.m_iFlip = enemy;
    }
    field.step();
  }
  for (const int group : {kGroupEnemy, kGroupPlayer})
    for (CXObj* obj : field.manager().m_listType[group]) {
      outcome.places.push_back(obj->m_vTransform);
      outcome.hp.push_back(obj->AsPlayer()->m_fHP);
      obj->m_pXSprite = nullptr;
    }
  for (const XObjList& list : field.manager().m_listType) outcome.objects += list.size();
  return outcome;
}

}  // namespace

TEST(BattleRun, TheSameSeedGivesTheSameBattle) {
  const Outcome first = Fight(10000);
  EXPECT_GT(first.places.size(), 10u);
  EXPECT_EQ(first, Fight(10000));
}
