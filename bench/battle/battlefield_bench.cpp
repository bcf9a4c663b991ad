// Frames of a battle with many units, update and drawing apart.
#include <benchmark/benchmark.h>

#include "support/battlefield.h"
#include "support/unit_record.h"
#include "support/unit_sheet.h"
#include "ui/battle/script.h"

namespace {

constexpr int kHeroes = 53;

// Walks to its opponents and strikes.
XStatePlayer Fighter() {
  XStatePlayer record = PlainUnit();
  record.iMoveID = 1;
  record.fForwardMaxHP = record.fForwardRate = 100;
  record.iForwardTick = 30;
  for (XStateAttack& attack : record.pAttack) {
    attack.fMaxDist = 120;
    attack.fRate = 50;
  }
  return record;
}

void Fill(Battlefield& field, int units) {
  static XStatePlayer record = Fighter();
  GetGameUIScript()->m_XEnemyRegenState.bEnemyStop = 0;
  GetGameUIScript()->m_XEnemyRegenState.bPlayerStop = 0;
  for (int i = 0; i < units; ++i) {
    const bool enemy = i % 2 != 0;
    CXPlayer* unit = CXCreateObj::SetPlayer(enemy ? 106 + i % 48 : 1 + i % kHeroes);
    unit->SetParam(&record);
    unit->m_vTransform = {enemy ? 2200.0f : 1000.0f, 1728, 600};
    unit->m_vTransform.x += static_cast<float>(i * 7 % 400);
  }
  field.step();
  static VXSPRITE sheet = UnitSheet();
  for (const int group : {kGroupEnemy, kGroupPlayer})
    for (CXObj* obj : field.manager().m_listType[group]) {
      obj->m_pXSprite = &sheet;
      obj->SetMotion(1);
    }
  field.step();
}

void update(benchmark::State& state) {
  Battlefield field;
  Fill(field, static_cast<int>(state.range(0)));
  for (auto _ : state) {
    field.manager().OnTransform();
    state.PauseTiming();
    field.manager().OnRender2D();  // deaths end there
    field.manager().OBM_MessageProc();
    state.ResumeTiming();
  }
}

void draw(benchmark::State& state) {
  Battlefield field;
  Fill(field, static_cast<int>(state.range(0)));
  for (auto _ : state) field.manager().OnRender2D();
}

BENCHMARK(update)->ArgName("units")->Arg(50)->Arg(140)->Arg(500)->Unit(benchmark::kMicrosecond);
BENCHMARK(draw)->ArgName("units")->Arg(50)->Arg(140)->Arg(500)->Unit(benchmark::kMicrosecond);

}  // namespace
