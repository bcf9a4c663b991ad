/*
 * Runs the boss dialogue on a bare battlefield and checks that units are held while it speaks and
 * let go afterwards. A boss tick of 1 starts it, taps lead through its lines, and its end releases
 * both sides at once or, if a boss bar exists, leaves that to the bar.
 */
#include "ui/battle/script.h"

#include <gtest/gtest.h>

#include "app/mouse.h"
#include "support/battlefield.h"
#include "ui/battle/damage_display.h"

namespace {

class ScriptTest : public testing::Test {
 protected:
  void frames(int count) {
    // The mouse is released after the update, so the script sees the touch first.
    while (count-- > 0) {
      script.OnTransform();
      field.systems.m_pXMouse->Release();
    }
  }
  // The platform counts from the bottom left.
  void tap(float x, float y) {
    // Both touch states are set before a frame runs; y is turned over within a height of 640, so
    // 550 becomes 90.
    for (const int state : {ID_TOUCH_BEGAN, ID_TOUCH_ENDED})
      field.systems.m_pXMouse->Set(state, {x, 640 - y}, {x, 640 - y});
    frames(2);
  }
  void speak() {
    // Starts the dialogue; 25 frames are enough for it to show.
    stop.iBossTick = 1;
    frames(25);
  }

  Battlefield field;
  CXGameUIScript& script = *GetGameUIScript();
  // Declared after the field, so that the battlefield exists when these references are bound.
  XEnemyRegenState& stop = script.m_XEnemyRegenState;
};

TEST_F(ScriptTest, BossDialogueHoldsBothSides) {
  CXPlayer* unit = CXCreateObj::SetPlayer(106);
  ASSERT_NE(unit, nullptr);
  field.step();
  unit->m_fHP = 10;
  stop.iBossTick = 1;
  frames(1);
  EXPECT_NE(unit->m_bHold, 0);
  EXPECT_EQ(script.m_bShow, 0);
  frames(20);
  EXPECT_EQ(script.m_bShow, 1);
}

TEST_F(ScriptTest, LinesAreTappedThrough) {
  // The number says how a line is left: 0 by a tap, 2 by the skip button alone. A tap within the
  // first frames of a line is ignored.
  XScriptLine lines[1][64] = {{{"first", 0}, {"second", 0}, {"fixed", 2}, {"last", 1}}};
  script.m_pScriptTable = lines;
  speak();
  tap(300, 550);
  EXPECT_EQ(script.m_iLine, 1);
  tap(300, 550);  // too soon
  EXPECT_EQ(script.m_iLine, 1);
  frames(20);
  tap(300, 550);
  frames(20);
  tap(300, 550);  // only the skip button leaves this line
  EXPECT_EQ(script.m_iLine, 2);
  tap(1060, 600);
  EXPECT_EQ(stop.iBossTick, 0);
  EXPECT_EQ(script.m_bShow, 0);
}

TEST_F(ScriptTest, WithoutLinesOneTapEndsIt) {
  speak();
  tap(300, 550);
  EXPECT_EQ(stop.iBossTick, 0);
}

// The battle must not stand still for a bar that never comes.
TEST_F(ScriptTest, WithoutABossBothSidesGoOn) {
  CXPlayer* unit = CXCreateObj::SetPlayer(106);
  field.step();
  unit->m_fHP = 10;
  speak();
  tap(300, 550);
  EXPECT_EQ(unit->m_bHold, 0);
  EXPECT_NE(field.scene().m_XGetReadyFight.iStep, 0);
}

TEST_F(ScriptTest, ABossBarKeepsThemUntilItIsFull) {
  CXPlayer* unit = CXCreateObj::SetPlayer(106);
  field.step();
  unit->m_fHP = 10;
  speak();
  // The bar must exist before the closing tap, else that tap would free the units.
  GetGameUIManager()->CreateObj(1);
  tap(300, 550);
  EXPECT_NE(unit->m_bHold, 0);
  GetGameUIManager()->OBM_ListAddProc();
  // Once the bar is gone, one script frame ends the hold.
  GetGameUIManager()->DeleteObj(nullptr, 2);
  frames(1);
  EXPECT_EQ(unit->m_bHold, 0);
}

TEST_F(ScriptTest, AFullBossBarStartsTheFight) {
  CXPlayer* unit = CXCreateObj::SetPlayer(106);
  field.step();
  unit->m_fHP = 10;
  script.SetMoveStopPlayers(1);
  CXGameUIDamageDisplay* bar = GetGameUIManager()->CreateObj(1);
  // Sixty drawn frames aren't enough; the 61st starts the fight without any script frame.
  for (int frame = 0; frame < 60; ++frame) bar->OnRender2D();
  EXPECT_EQ(field.scene().m_XGetReadyFight.iStep, 0);
  bar->OnRender2D();
  EXPECT_EQ(field.scene().m_XGetReadyFight.iStep, 1);
  EXPECT_EQ(unit->m_bHold, 0);
}

}  // namespace
