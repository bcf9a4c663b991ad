#include "battle/structures/shoot.h"
#include "data/object_names.h"
#include "support/structures.h"

using CratesTest = StructuresTest;

TEST_F(CratesTest, ATowerHasGunsOnBothSidesAndGuardsThatItsEndFrees) {
  CXBox* tower = Make(475);
  field.step(2);
  EXPECT_EQ(Count(kGroupBox, 437), 2u);  // its platform and the spawner
  ASSERT_EQ(Count(kGroupBox, 441), 1u);
  ASSERT_EQ(Count(kGroupBox, 478), 1u);
  EXPECT_FLOAT_EQ(Find(kGroupBox, 441)[0]->m_vTransform.x, 1000 - 162);
  EXPECT_FLOAT_EQ(Find(kGroupBox, 478)[0]->m_vTransform.x, 1000 + 162);

  const std::vector<CXPlayer*> guards = Find(kGroupEnemy, 138);
  ASSERT_EQ(guards.size(), 2u);
  EXPECT_EQ(guards[0]->m_bHold, 1);
  for (CXPlayer* guard : guards) guard->m_fHP = 10;
  tower->OnSendMessage(kMessageRelease, nullptr);
  EXPECT_EQ(guards[0]->m_bHold, 0);
  EXPECT_EQ(guards[1]->m_ppTarget[ID_TARGET_OWNER], nullptr);
  EXPECT_FLOAT_EQ(field.stage().m_XGameResult.fKillScore, 30);
}

TEST_F(CratesTest, TheGunsOfACarrierLookAhead) {
  Make(473);
  field.step(2);
  const std::vector<CXPlayer*> guns = Find(kGroupBox, 479);
  ASSERT_EQ(guns.size(), 3u);
  EXPECT_LT(guns[0]->m_vTransform.x, 1000);  // it rolls to the left
  EXPECT_EQ(guns[0]->m_XRenderDESC.m_iFlip, 1);
  EXPECT_GT(guns[2]->m_vTransform.x, 1000);
  EXPECT_EQ(guns[2]->m_XRenderDESC.m_iFlip, 0);
}

TEST_F(CratesTest, UnitsComeInTurnUntilThereAreEnough) {
  Make(440);
  MakeHero(900);
  field.step(35);
  EXPECT_EQ(Count(kGroupEnemy, 106), 2u);  // a guard of each kind, then the first kind
  EXPECT_EQ(Count(kGroupEnemy, 107), 2u);
  for (CXObj* enemy : field.manager().m_listType[kGroupEnemy]) enemy->AsPlayer()->m_fHP = 10;
  field.step(100);
  EXPECT_EQ(Count(kGroupEnemy, 106) + Count(kGroupEnemy, 107), 4u);
}

TEST_F(CratesTest, AStruckCrateFliesAtTheEnemy) {
  CXBox* crate = Make(498);
  CXPlayer* hero = MakeHero(900);
  hero->m_fAP = 100;
  field.step();
  crate->OnSendMessage(kMessageRelease, hero);
  field.step();
  const std::vector<CXPlayer*> shots = Find(kGroupPlayerShoot, 425);
  ASSERT_EQ(shots.size(), 1u);
  EXPECT_EQ(shots[0]->GetNameID(), objectName("Shoot-Object-Throw"));
  EXPECT_FLOAT_EQ(shots[0]->m_fAP, 100 * 0.5f * 2.4f * 1.2f);
  EXPECT_GT(shots[0]->m_vDelta.x, 0);
}

TEST_F(CratesTest, ABreakableCrateFliesOnceAndOnlyWhenStruck) {
  CXBox* crate = Make(451);
  field.step(2);
  EXPECT_EQ(Count(kGroupBox, 437), 1u);
  crate->OnSendMessage(kMessageRelease, nullptr);
  field.step();
  EXPECT_EQ(Count(kGroupBox, 451), 0u);

  crate = Make(451, 1400);
  field.step();
  crate->OnSendMessage(kMessageRelease, MakeHero(1300));
  field.step();
  ASSERT_EQ(Count(kGroupBox, 451), 1u);
  CXPlayer* copy = Find(kGroupBox, 451)[0];
  EXPECT_EQ(copy->m_XRenderDESC.iCurMotion, 1);
  copy->OnSendMessage(kMessageRelease, copy);
  field.step();
  EXPECT_EQ(Count(kGroupBox, 451), 0u);
}

TEST_F(CratesTest, ATurretFiresThreeShotsEveryFiftyFrames) {
  CXBox* turret = Make(441);
  turret->m_iBaseIndex = 4;
  MakeHero(600);
  field.step(10);
  const std::vector<CXPlayer*> shots = Find(kGroupEnemyShoot, 426);
  ASSERT_EQ(shots.size(), 3u);
  EXPECT_LT(shots[0]->m_vDelta.x, 0);
  field.step(39);
  EXPECT_EQ(Count(kGroupEnemyShoot, 426), 0u);
  field.step(10);
  EXPECT_EQ(Count(kGroupEnemyShoot, 426), 3u);
}
