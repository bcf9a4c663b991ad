#include "battle/objects/render_camera.h"

#include <gtest/gtest.h>

#include <cmath>

#include "render/geometry.h"
#include "support/battlefield.h"

namespace {

TEST(RenderCamera, ShowsMoreOfWhatLiesBeforeTheHero) {
  Battlefield field;
  CXPlayer* hero = CXCreateObj::SetPlayer(1);
  hero->m_vTransform = {2000, 1700, 600};
  field.camera().SetCamera(hero);
  field.camera().OnMoveCamera();
  EXPECT_EQ(field.camera().m_vScreenPos.x, 568 - 100);  // some unit: along its facing
  field.camera().SetMainCamera(hero, kCameraHero);
  field.camera().OnMoveCamera();
  EXPECT_EQ(field.camera().m_vScreenPos.x, 568 - 300);
  field.camera().m_bControlView = 1;
  hero->m_XRenderDESC.m_iFlip = 1;
  field.camera().OnMoveCamera();
  EXPECT_EQ(field.camera().m_vScreenPos.x, 568 + 150);
}

TEST(RenderCamera, StaysInTheWorldOfTheMode) {
  Battlefield field;
  CXPlayer* base = CXCreateObj::SetPlayer(528);
  base->m_vTransform = {2000, 1700, 600};
  base->m_fHP = 100;
  field.scene().m_pXBase[0] = base;
  struct Case {
    int iMode, iStageKind;
    float fWorldEnd, fFrom, fTo;
  };
  for (const Case& c :
       {Case{MODE_STAGE, 10, 0, 100, 1800}, Case{MODE_STAGE, 10, 0, 9000, 2400},
        Case{MODE_ZOMBIES, 0, 3000, 100, 950}, Case{MODE_ZOMBIES, 0, 3000, 9000, 3000},
        Case{MODE_STAGE, 0, 0, 100, 772}}) {
    field.params.m_iGameMode = c.iMode;
    field.params.m_iStageKind = c.iStageKind;
    field.params.m_fWorldLimit[0] = field.params.m_fWorldLimit[1] = 0;
    CXGeometry::m_fWorldPosX = c.fWorldEnd;
    field.camera().m_vWorld.x = c.fFrom;
    field.camera().OnCheckWorld();
    EXPECT_EQ(field.camera().m_vWorld.x, c.fTo) << c.iMode << " from " << c.fFrom;
  }
  CXGeometry::m_fWorldPosX = 0;
}

TEST(RenderCamera, ShakesForItsTime) {
  Battlefield field;
  field.camera().SetCamShake(30, {80, 0, 0});
  for (int frame = 0; frame < 30; ++frame) {
    EXPECT_NE(field.camera().m_iShakeTick, 0);
    field.camera().OnMoveCamera();
    EXPECT_LE(std::fabs(CXGeometry::PROJ_AXIS_X - 568), 80);
  }
  EXPECT_EQ(field.camera().m_iShakeTick, 0);
}

}  // namespace
