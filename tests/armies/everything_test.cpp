#include "armies/real_battle.h"
#include "armies/watch.h"
#include "data/object_names.h"
#include "ui/battle/stage.h"

namespace {

constexpr int kUnits[] = {1,   106, 9,   115, 16,  119, 23,  128, 34,  141,
                          717, 148, 723, 310, 728, 312, 734, 408, 740, 419};

// Sends units of both sides to keep a fight going.
void Reinforce(RealBattle& battle, const Watch& watch, int frame) {
  for (int side = 0; side < 2; ++side)
    if (watch.Living(side) < 10)
      battle.Put(kUnits[2 * (frame / 20 % 10) + side], side, 900.0f + frame * 7 % 1700);
}

}  // namespace

TEST(Everything, EveryStructureStandsAmongFightingUnits) {
  RealBattle battle;
  battle.StopProduction();
  int count = 0;
  for (int id = 427; id <= 631; ++id) {
    CXBox* box = CXCreateObj::SetBox(id);
    if (!box) continue;
    box->m_vTransform = {900 + 15.0f * static_cast<float>(count++), 1728, 600};
  }
  EXPECT_GT(count, 100);
  Watch watch(battle.manager());
  for (int frame = 0; frame < LongFight(10000); ++frame) {
    if (frame % 20 == 0) Reinforce(battle, watch, frame);
    battle.KeepBases();
    battle.game.steps(1);
    watch.Look();
  }
}

TEST(Everything, EveryNameFliesAmongFightingUnits) {
  RealBattle battle;
  battle.StopProduction();
  battle.KeepBases();
  Watch watch(battle.manager());
  int frame = 0;
  for (const std::string_view name : c_strObjectNames) {
    SCOPED_TRACE(name);
    for (int step = 0; step < 12; ++step, ++frame) {
      if (frame % 20 == 0) Reinforce(battle, watch, frame);
      battle.KeepBases();
      battle.game.steps(1);
      GetGameUIStage()->m_iGameOverTick = 0;  // one effect ends the battle
      watch.Look();
    }
    for (const int id : {425, 426, 602}) {  // shots of both sides, and an effect
      const int side = id == 426 ? 1 : 0;
      auto& units = battle.manager().m_vecUnits[side];
      if (units.empty()) continue;
      CXPlayer& owner = *units.front();
      CXPlayer* made = CXCreateObj::SetPlayer(id);
      made->Create2D(owner.m_pXSprite);
      made->SetMotion(frame % 10);
      made->SetName(name);
      made->m_vTransform = owner.m_vTransform;
      made->m_vTransform.y -= 60;
      made->m_vDelta.x = side == 0 ? 10 : -10;
      made->m_XRenderDESC.m_iFlip = side;
      made->m_fHP = made->m_fFullHP = 100;
      made->m_fAP = 20;
      made->m_ppTarget[ID_TARGET_SHOOTER] = &owner;
    }
  }
  battle.game.steps(300);
}
