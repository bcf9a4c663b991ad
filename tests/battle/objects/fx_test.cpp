#include "battle/objects/fx.h"

#include <gtest/gtest.h>

#include "data/object_names.h"
#include "support/battlefield.h"
#include "support/sheets.h"

namespace {

class FxTest : public testing::Test {
 protected:
  FxTest() { maker.AddAnimation(4); }

  CXFx* Add(const char* name = "", CXPlayer* owner = nullptr) {
    CXFx* fx = CXCreateObj::SetFx(602);
    fx->Create2D(&maker.sheet);
    fx->CXObj::SetMotion(0);
    fx->SetName(name);
    fx->m_vTransform = {1000, 1500, 600};
    fx->m_ppTarget[ID_TARGET_LINK] = owner;
    fx->m_bDeleteAnimationEnd = 0;
    return fx;
  }

  CXPlayer* AddOwner() {
    CXPlayer* owner = CXCreateObj::SetPlayer(1);
    owner->m_vTransform = {900, 1700, 600};
    owner->m_fHP = owner->m_fFullHP = 100;
    return owner;
  }

  // Frames until the effect has gone; it must not be touched afterwards.
  int FramesLeft(const CXFx* fx) {
    for (int frame = 0; frame < 1000; ++frame) {
      bool found = false;
      field.step();
      for (const CXObj* obj : field.manager().m_listType[kGroupFx]) found |= obj == fx;
      if (!found) return frame;
    }
    return -1;
  }

  _MyBitmap bitmap = BlankBitmap(200, 100);
  SheetMaker maker{bitmap};
  Battlefield field;
};

TEST_F(FxTest, FadesByStepsAfterItsTick) {
  CXFx* fx = Add();
  fx->m_iDeleteTick = 3;
  fx->SetDeleteAlpha(19);
  field.step(4);
  EXPECT_EQ(fx->m_XRenderDESC.m_iRenderMode, 19);
  field.step(14);
  EXPECT_EQ(fx->m_XRenderDESC.m_iRenderMode, 5);
  EXPECT_EQ(FramesLeft(fx), 0);
}

TEST_F(FxTest, FadesByAlpha) {
  CXFx* fx = Add();
  fx->m_iDeleteTick = 1;
  fx->SetDeleteAlpha(3);
  field.step(2);
  EXPECT_EQ(fx->m_XRenderDESC.m_fAlpha, 255);
  EXPECT_EQ(FramesLeft(fx), 12);
}

TEST_F(FxTest, EndsWithItsAnimation) {
  CXFx* fx = Add();
  fx->m_bDeleteAnimationEnd = 1;
  EXPECT_EQ(FramesLeft(fx), 3);
}

TEST_F(FxTest, FadesWhenItsMasterDiesOrLeaves) {
  for (const bool leaves : {false, true}) {
    CXPlayer* owner = AddOwner();
    CXFx* fx = Add("", owner);
    fx->m_bLinkLife = 1;
    fx->SetDeleteAlpha(19);
    field.step(2);
    EXPECT_FALSE(fx->m_bDeactive);
    if (leaves) {
      owner->CXObj::OnSendMessage(kMessageRelease, nullptr);
    } else {
      owner->m_fHP = 0;
    }
    field.step();
    EXPECT_TRUE(fx->m_bDeactive);
    EXPECT_EQ(fx->m_ppTarget[ID_TARGET_LINK], nullptr);
    EXPECT_GT(FramesLeft(fx), 10);
  }
}

TEST_F(FxTest, BouncesAndSlidesToAStop) {
  CXFx* fx = Add();
  fx->m_bJumpCountEnable = 1;
  fx->m_vDelta.x = 10;
  field.step();
  const float kSteps[] = {20, 40};
  for (float step : kSteps) {
    fx->CXPlayer::SetJumpCount();
    static_cast<CXPlayer*>(fx)->SetJumpCount();
    EXPECT_EQ(fx->m_vJumpStep.y, step);
    EXPECT_EQ(fx->m_fJumpUp, 1);
  }
  static_cast<CXPlayer*>(fx)->SetJumpCount();
  EXPECT_FALSE(fx->m_bJumpCountLeft);
  EXPECT_GT(fx->m_vSlide.x, 0);
  fx->m_fJumpUp = fx->m_fJumpDown = 0;
  field.step(40);
  EXPECT_EQ(fx->m_vDelta.x, 0);
}

TEST_F(FxTest, MineralPaysAllSidesOfThePlayerWhenItEnds) {
  CXFx* fx = Add("Fx-ID_SPRITE_FX_PARTICLE28");
  fx->m_fFullHP = 30;
  field.step();
  fx->OnSendMessage(kMessageRelease, fx);
  EXPECT_EQ(field.scene().m_XBattleGAS[0].fGAS, 30);
  EXPECT_EQ(field.scene().m_XBattleGAS[4].fGAS, 30);
  EXPECT_EQ(field.scene().m_XBattleGAS[1].fGAS, 0);
}

TEST_F(FxTest, BombFallsOnlyWhenSomebodyCallsIt) {
  CXFx* called = Add("Fx-ID_SPRITE_NUCLEARBOMB");
  CXFx* ended = Add("Fx-ID_SPRITE_NUCLEARBOMB");
  field.step();
  ended->OnSendMessage(kMessageRelease, nullptr);
  called->OnSendMessage(kMessageRelease, called);
  field.step();
  EXPECT_EQ(field.manager().m_listType[kGroupPlayerShoot].size(), 1u);
}

// Every name with rules, with and without a master, dead and alive.
TEST_F(FxTest, EveryKindRunsWithAndWithoutAMaster) {
  for (std::string_view name : c_strObjectNames) {
    Add(std::string(name).c_str());
    Add(std::string(name).c_str(), AddOwner());
    CXPlayer* dead = AddOwner();
    dead->m_fHP = 0;
    Add(std::string(name).c_str(), dead);
  }
  field.step(200);
}

}  // namespace

// A ship's sheet is known by its index: it belongs to no bank.
TEST_F(FxTest, TheShadowOfABaseTakesTheSizeOfItsShip) {
  CXPlayer* base = CXCreateObj::SetPlayer(529);
  maker.sheet.Set(&bitmap, 529);
  base->Create2D(&maker.sheet);
  CXFx* shadow = CXCreateObj::SetFx(605);
  shadow->m_ppTarget[ID_TARGET_LINK] = base;
  shadow->m_vScaleBase = {4, 4, 4};
  shadow->m_bDeleteAnimationEnd = 0;
  field.step();
  EXPECT_FLOAT_EQ(shadow->m_vScaleBase.x, 3);
}
