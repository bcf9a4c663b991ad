#include "battle/structures/box.h"
#include "battle/structures/box_kinds.h"
#include "support/unit_field.h"

namespace {

class ContactTest : public UnitFieldTest {
 protected:
  // A structure, 200 by 100, with its top at 1628; it is met by hand in the tests.
  CXBox* MakeBox(int kind, int attribute, float x = 1000) {
    CXBox* box = CXCreateObj::SetBox(427);
    field.step();
    box->m_pXSprite = nullptr;
    box->m_iBoxType = kind;
    box->m_iCollideType = attribute;
    box->m_iTypeCollide = 0;
    box->m_iSolidGroup = 0;
    box->m_bSolid = box->m_bDamageEnable = box->m_bEnable = 1;
    box->m_vTransform = {x, kFloorLine, 600};
    box->m_vCollide = {200, 100, 1};
    box->m_vDelta = {0, 0, 0};
    box->GetVector();
    field.manager().m_vecContact = {box};
    return box;
  }

  static void Place(CXPlayer& unit, float x, float y, float dx, float dy) {
    unit.m_vTransform = {x, y, 600};
    unit.m_vDelta = {dx, dy, 0};
  }
};

}  // namespace

TEST_F(ContactTest, NothingFallsThroughTheFloor) {
  CXPlayer* hero = Make(1, 1000);
  Place(*hero, 1000, 1740, 0, 12);
  hero->m_fJumpDown = 250;
  hero->OnCollideTile();
  EXPECT_EQ(hero->m_vTransform.y, kFloorLine);
  EXPECT_EQ(hero->m_vDelta.y, 0);
  EXPECT_EQ(hero->m_fJumpDown, 0);
  Place(*hero, 1000, 1740, 0, -12);
  hero->OnCollideTile();
  EXPECT_EQ(hero->m_vTransform.y, 1740);
}

TEST_F(ContactTest, AUnitLandsOnAPlatformFromAboveOnly) {
  MakeBox(ID_TYPE_BOX_NORMAL, 2);
  CXPlayer* hero = Make(1, 1000);
  SetMotion(*hero, 3);
  hero->m_fJumpUp = 50;
  Place(*hero, 1000, 1650, 0, -30);  // on its way up
  hero->OnCollide();
  EXPECT_EQ(hero->m_vTransform.y, 1650);

  Place(*hero, 1000, 1600, 0, -30);  // above it
  hero->OnCollide();
  hero->m_fJumpUp = 0;
  hero->m_fJumpDown = 220;
  SetMotion(*hero, 4);
  Place(*hero, 1000, 1640, 0, 30);
  hero->m_bDropDown = 1;
  hero->OnCollide();
  EXPECT_EQ(hero->m_vTransform.y, 1640);  // falls through
  hero->m_bDropDown = 0;
  hero->OnCollide();
  EXPECT_EQ(hero->m_vTransform.y, 1628);
  EXPECT_EQ(hero->m_fJumpDown, 0);
  EXPECT_EQ(Motion(*hero), 5);
}

TEST_F(ContactTest, ASolidStructureStopsAtItsSidesAndBelow) {
  MakeBox(ID_TYPE_BOX_NORMAL, 0);
  CXPlayer* hero = Make(1, 1000);
  SetMotion(*hero, 2);
  Place(*hero, 860, 1728, 8, 0);
  hero->OnCollideBox();
  EXPECT_EQ(hero->m_vTransform.x, 852);
  EXPECT_EQ(hero->m_vDelta.x, 8);  // and walks on against it
  Place(*hero, 860, 1628, 8, 0);   // stands on top
  hero->OnCollideBox();
  EXPECT_EQ(hero->m_vTransform.x, 860);

  CXBox* roof = MakeBox(ID_TYPE_BOX_NORMAL, 0);
  roof->m_vTransform.y = 1600;
  Place(*hero, 1000, 1690, 0, -20);
  hero->m_fJumpUp = 60;
  hero->OnCollideBox();
  EXPECT_EQ(hero->m_fJumpUp, 0);
  EXPECT_EQ(hero->m_fJumpDown, 180);
  EXPECT_GE(hero->m_vTransform.y, 1700);
}

TEST_F(ContactTest, AUnitFallsWhenItsStructureGoes) {
  CXBox* box = MakeBox(ID_TYPE_BOX_NORMAL, 0);
  CXPlayer* hero = Make(1, 1000);
  Place(*hero, 1000, 1628, 0, 0);
  hero->OnCollideBox();
  EXPECT_EQ(hero->m_ppTarget[ID_TARGET_BOX], box);
  Place(*hero, 1500, 1628, 0, 0);
  hero->OnCollideBox();
  EXPECT_EQ(hero->m_ppTarget[ID_TARGET_BOX], nullptr);
  EXPECT_EQ(hero->m_fJumpDown, 180);
  EXPECT_EQ(Motion(*hero), 4);
}

TEST_F(ContactTest, Conveyors) {
  CXBox* box = MakeBox(ID_TYPE_CONVEYOR, 0);
  box->m_pXSprite = &sheet;
  box->m_XRenderDESC.iCurMotion = 1;
  box->m_vJumpStep.x = -1;
  CXPlayer* hero = Make(1, 1000);
  hero->m_vSpeedBase.x = 10;
  for (const auto& [way, push] : {std::pair{5.0f, -8.4f}, {-5.0f, -4.2f}, {0.0f, -8.4f}}) {
    hero->m_vDelta = {way, 0, 0};
    EXPECT_TRUE(hero->SetBoxType(box));
    EXPECT_FLOAT_EQ(hero->m_vAccel.x, push);
  }
}

TEST_F(ContactTest, IceIsSolidUnlessTheUnitIsImmune) {
  CXBox* ice = MakeBox(ID_TYPE_BOX_KIND03, 0);
  CXPlayer* hero = Make(1, 1000);
  hero->m_vDelta = {10, 0, 0};
  EXPECT_FALSE(hero->SetBoxType(ice));
  EXPECT_FLOAT_EQ(hero->m_fSlideSpeed, 8);
  hero->m_fSlideSpeed = 0;
  hero->m_pXAbility.resize(20);
  hero->m_pXAbility[19].bEnable = 1;
  EXPECT_TRUE(hero->SetBoxType(ice));
  EXPECT_EQ(hero->m_fSlideSpeed, 0);
}

TEST_F(ContactTest, TheDeadLineSparesTheSteeredHero) {
  CXPlayer* hero = Make(1, 1000);
  CXPlayer* enemy = Make(106, 1000);
  CXBox* line = MakeBox(ID_TYPE_BOX_DEADLINE, 0);
  hero->m_bControlHero = 1;
  hero->SetBoxType(line);
  enemy->SetBoxType(line);
  EXPECT_EQ(hero->m_bEnable, 0);
  EXPECT_FALSE(hero->IsDeactive());
  EXPECT_TRUE(enemy->IsDeactive());
}

TEST_F(ContactTest, ThrownUnitsBounceAndThenLie) {
  CXPlayer* hero = Make(1, 1000);
  const auto land = [hero](int motion, float push) {
    SetMotion(*hero, motion);
    hero->m_XMotionDamage = {};
    hero->m_XMotionDamage.vDelta.x = push;
    hero->m_vDelta = {push, 10, 0};
    hero->m_fJumpUp = 0;
    hero->m_fJumpDown = 220;
    hero->OnCollideLanding(nullptr);
    return hero->m_XMotionDamage.vDelta.x;
  };
  EXPECT_FLOAT_EQ(land(15, 20), 4 * 0.9f);
  EXPECT_EQ(Motion(*hero), 32);
  EXPECT_EQ(hero->m_fJumpUp, 1);
  EXPECT_FLOAT_EQ(hero->m_vSpeed.y, 9);
  EXPECT_FLOAT_EQ(hero->m_vJumpStep.y, 50 * 100 / 110.0f);
  EXPECT_FLOAT_EQ(land(15, -5), -2 * 0.9f);
  EXPECT_EQ(land(15, 0), 0);
  land(24, 10);
  EXPECT_EQ(hero->m_fJumpUp, 1);
  land(24, 10);
  EXPECT_EQ(hero->m_fJumpUp, 0);
}

TEST_F(ContactTest, WalkingOpponentsStopEachOther) {
  CXPlayer* hero = Make(1, 1000);
  CXPlayer* enemy = Make(106, 1080);
  SetMotion(*enemy, 2);
  enemy->m_vDelta = {-6, 0, 0};
  enemy->OnMoveCollide();
  EXPECT_EQ(enemy->m_vTransform.x, 1086);
  EXPECT_EQ(enemy->m_vDelta.x, 0);
  SetMotion(*hero, 2);
  hero->m_bControl = 1;
  hero->m_vDelta = {6, 0, 0};
  hero->OnMoveCollide();
  EXPECT_EQ(hero->m_vDelta.x, 6);
  EXPECT_EQ(hero->m_bBodyBlocked, 1);
  hero->m_vDelta = {-6, 0, 0};  // may walk away
  hero->OnMoveCollide();
  EXPECT_EQ(hero->m_bBodyBlocked, 0);
}
