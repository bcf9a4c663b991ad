#include <gtest/gtest.h>

#include <set>

#include "battle/structures/shoot.h"
#include "battle/units/player_equipment.h"
#include "support/battlefield.h"
#include "support/sheets.h"
#include "support/unit_record.h"

namespace {

constexpr int kMotions = 470;
constexpr int kFrames = 60;
constexpr int kAttackMotion = 6;
constexpr int kSkillMotion = 7;

// One animation for all motions; its frames strike.
VXSPRITE StrikingSheet() {
  VXSPRITE sheet;
  sheet.nSprCount = kMotions;
  sheet.pVxAni = std::make_unique<VXSPRITEANI[]>(kMotions);
  for (int i = 0; i < kMotions; ++i) {
    VXSPRITEANI& animation = sheet.pVxAni[i];
    animation.nFrameCount = kFrames;
    animation.fDelay = 1;
    animation.pVxFrame = std::make_unique<VXSPRITEFRAME[]>(kFrames);
    for (int frame = 0; frame < kFrames; ++frame)
      animation.pVxFrame[frame].iBox0Right = animation.pVxFrame[frame].iBox0Bottom = 100;
  }
  return sheet;
}

// Copies share their animations.
const VXSPRITE& Sheet() {
  static const VXSPRITE sheet = StrikingSheet();
  return sheet;
}

XStatePlayer ThrowingUnit() {
  XStatePlayer record = PlainUnit();
  for (XStateAttack& attack : record.pAttack) attack.fFinishAttack = 100;
  return record;
}

class AttackFramesTest : public testing::Test {
 protected:
  ~AttackFramesTest() override { field.manager().EraseAll(); }

  CXPlayer* Make(int type, int group = kGroupPlayer) {
    CXObj* made = CXCreateObj::SetGroup(type, group);
    if (made == nullptr) return nullptr;
    CXPlayer* unit = made->AsPlayer();
    unit->SetParam(&record);
    unit->m_pXSprite = &sheet;
    unit->m_vTransform = {1000, kFloorLine, 600};
    unit->m_vScale = {1, 1, 1};
    unit->m_fFullHP = unit->m_fHP = 1000;
    unit->m_iCurTick = 1;
    field.manager().OBM_ListAddProc();
    return unit;
  }

  // Runs one tick of a frame.
  void Tick(CXPlayer* unit, int motion, int frame, int tick = 0) {
    unit->m_XRenderDESC.iCurMotion = motion;
    unit->m_XRenderDESC.iAniCurFrame = frame;
    unit->m_iFrameCount = kFrames;
    unit->m_iFrameTick = tick;
    unit->m_vAttackRect[0] = {0, 0, 100, 100};
    unit->OnMoveAnimation();
  }
  void Play(CXPlayer* unit, int motion, int ticks = 1) {
    for (int frame = 0; frame < kFrames; ++frame)
      for (int tick = 0; tick < ticks; ++tick) Tick(unit, motion, frame, tick);
  }

  // What has been fired since the last call
  std::vector<CXShoot*> Shots(int group = kGroupPlayerShoot) {
    field.manager().OBM_ListAddProc();
    std::vector<CXShoot*> fresh;
    for (CXObj* obj : field.manager().m_listType[group])
      if (m_seen.insert(obj).second) fresh.push_back(obj->AsShoot());
    return fresh;
  }

  XStatePlayer record = ThrowingUnit();
  VXSPRITE sheet = Sheet();
  Battlefield field;

 private:
  std::set<CXObj*> m_seen;
};

}  // namespace

TEST_F(AttackFramesTest, ShotsPerAttack) {
  const struct {
    int type, motion, ticks;
    size_t shots;
  } kRows[] = {
      {2, kSkillMotion, 3, 3},     {3, kAttackMotion, 3, 1},   {11, kSkillMotion, 2, 4},
      {17, kSkillMotion, 2, 9},    {29, kSkillMotion, 2, 5},   {33, kAttackMotion, 1, 2},
      {40, kAttackMotion, 2, 6},   {40, kSkillMotion, 1, 9},   {46, kAttackMotion, 1, 2},
      {49, kAttackMotion, 2, 5},   {49, kSkillMotion, 2, 17},  {53, kSkillMotion, 2, 1},
      {1, kSkillMotion, 1, 0},     {13, kAttackMotion, 1, 0},  {717, kAttackMotion, 2, 1},
      {722, kAttackMotion, 3, 12}, {724, kAttackMotion, 2, 3}, {728, kAttackMotion, 2, 3},
      {739, kSkillMotion, 2, 1},   {742, kAttackMotion, 1, 1},
  };
  for (const auto& row : kRows) {
    CXPlayer* unit = Make(row.type);
    Play(unit, row.motion, row.ticks);
    EXPECT_EQ(Shots().size(), row.shots) << "type " << row.type << " motion " << row.motion;
  }
}

TEST_F(AttackFramesTest, ShotsBelongToTheSideOfTheirUnit) {
  CXPlayer* copy = Make(120, kGroupEnemy);
  copy->m_XRenderDESC.m_iFlip = 1;
  Tick(copy, kSkillMotion, 3);
  EXPECT_TRUE(Shots().empty());
  const std::vector<CXShoot*> shots = Shots(kGroupEnemyShoot);
  ASSERT_EQ(shots.size(), 3u);
  EXPECT_STREQ(shots[0]->m_XRenderDESC.m_cDebugName, "Hero02-Shoot");
  EXPECT_EQ(shots[0]->m_vTransform.x, 800);
  EXPECT_EQ(shots[0]->m_vDelta.x, -30);
  EXPECT_EQ(shots[0]->m_fMaxDistance, 800);
  EXPECT_EQ(shots[0]->m_ppTarget[ID_TARGET_SHOOTER], copy);
  EXPECT_EQ(shots[2]->m_vTransform.y, kFloorLine - 30);
}

TEST_F(AttackFramesTest, HiddenHeroesAndThoseWhoAreHitDoNothing) {
  CXPlayer* hero = Make(6);
  hero->m_bEnable = 0;
  Tick(hero, kAttackMotion, 3);
  EXPECT_TRUE(Shots().empty());
  CXPlayer* enemy = Make(717);
  enemy->m_bEnable = 0;
  Tick(enemy, kAttackMotion, 4);
  EXPECT_EQ(Shots().size(), 1u);
}

TEST_F(AttackFramesTest, MissilesTakeTheTarget) {
  CXPlayer* target = Make(106, kGroupEnemy);
  CXPlayer* hero = Make(3);
  hero->m_ppTarget[ID_TARGET_TARGET] = target;
  Tick(hero, kAttackMotion, 2);
  const std::vector<CXShoot*> shots = Shots();
  ASSERT_EQ(shots.size(), 1u);
  EXPECT_EQ(shots[0]->m_ppTarget[ID_TARGET_MISSILE], target);
  EXPECT_EQ(shots[0]->m_iLifeTicks, 110);
  EXPECT_EQ(shots[0]->m_iHomingEndTick, 80);
  EXPECT_GE(shots[0]->m_vTrace.z, 90);
  EXPECT_EQ(shots[0]->m_fHP, 3000);
}

TEST_F(AttackFramesTest, StrikesRunAwayAlongTheGround) {
  CXPlayer* bug = Make(729);
  bug->m_vScale = {2, 2, 2};
  Tick(bug, kAttackMotion, 7);
  for (int tick = 1; tick < 50; ++tick) Tick(bug, kAttackMotion, 7, tick);
  const std::vector<CXShoot*> shots = Shots();
  ASSERT_EQ(shots.size(), 10u);
  for (int i = 0; i < 10; ++i) EXPECT_EQ(shots[i]->m_vTransform.x, 1000 + 2 * (300 + 150 * i));
  // Another motion ends the row.
  Tick(bug, kAttackMotion, 7);
  Tick(bug, 1, 0);
  EXPECT_EQ(bug->m_iAttackStep, 0);
}

TEST_F(AttackFramesTest, ThreeBarrelsDoNotMirror) {
  for (int flip : {0, 1}) {
    CXPlayer* droid = Make(724);
    droid->m_XRenderDESC.m_iFlip = flip;
    Tick(droid, kAttackMotion, 11);
    const std::vector<CXShoot*> shots = Shots();
    ASSERT_EQ(shots.size(), 3u);
    const float middle = flip ? -405 : 405;
    for (int i = 0; i < 3; ++i)
      EXPECT_EQ(shots[i]->m_vTransform.x, 1000 + middle - (i == 1 ? 0 : 60));
  }
}

TEST_F(AttackFramesTest, RowsOfShotsShowThemselvesOneByOne) {
  CXPlayer* hero = Make(40);
  Tick(hero, kAttackMotion, 9);
  const std::vector<CXShoot*> shots = Shots();
  ASSERT_EQ(shots.size(), 3u);
  for (int i = 0; i < 3; ++i) {
    EXPECT_EQ(shots[i]->m_iAppearTick, 2 * i + 1);
    EXPECT_EQ(shots[i]->m_bEnable, 0);
    EXPECT_EQ(shots[i]->m_vDelta.x, 0);
    EXPECT_EQ(shots[i]->m_vAppearDelta.x, 40);
  }
}

TEST_F(AttackFramesTest, BladesRainAtEightAngles) {
  CXPlayer* hero = Make(49);
  std::multiset<int> angles, delays;
  for (int frame : {19, 20}) {
    Tick(hero, kSkillMotion, frame);
    for (const CXShoot* shot : Shots()) {
      const PVRTVec3 way = shot->m_iAppearTick != 0 ? shot->m_vAppearDelta : shot->m_vDelta;
      angles.insert(static_cast<int>(std::lround(std::atan2(way.y, way.x) * 180 / 3.1415927)));
      delays.insert(shot->m_iAppearTick);
    }
  }
  EXPECT_EQ(angles,
            (std::multiset<int>{5, 5, 10, 10, 20, 20, 25, 25, 35, 35, 40, 40, 50, 50, 55, 55}));
  EXPECT_EQ(delays, (std::multiset<int>{0, 0, 0, 0, 1, 1, 1, 1, 4, 4, 4, 4, 6, 6, 6, 6}));
}

TEST_F(AttackFramesTest, ThrownGroundLandsAndGoes) {
  const auto pieces = [this] {
    int count = 0;
    for (const CXObj* piece : field.manager().m_listType[kGroupFx]) count += piece != nullptr;
    return count;
  };
  for (const auto& [hero, frame] : {std::pair{51, 5}, {53, 18}}) {
    CXPlayer* unit = Make(hero);
    Tick(unit, kAttackMotion, frame);
    field.manager().OBM_ListAddProc();
    EXPECT_GE(pieces(), 3) << hero;
    unit->OnSendMessage(kMessageRelease, nullptr);
    field.step(600);
    EXPECT_EQ(pieces(), 0) << hero;
  }
}

TEST_F(AttackFramesTest, BreakingHitsPassInvincibilityOnTheirFirstTick) {
  CXPlayer* hero = Make(47);
  Tick(hero, kSkillMotion, 10, 0);
  EXPECT_EQ(hero->m_iIcedHit, 1);
  EXPECT_EQ(hero->m_bAttackExcept, 1);
  Tick(hero, kSkillMotion, 10, 1);
  EXPECT_EQ(hero->m_iIcedHit, 0);
  Tick(hero, kSkillMotion, 33, 0);
  EXPECT_EQ(hero->m_bAttackExcept, 2);
}

TEST_F(AttackFramesTest, InvincibleUpToTheLastFrameButOne) {
  const struct {
    int type, motion, first;
  } kRows[] = {{43, kAttackMotion, 17}, {50, kAttackMotion, 29}, {52, kAttackMotion, 9},
               {749, kAttackMotion, 8}, {749, kSkillMotion, 10}, {743, kAttackMotion, 11}};
  for (const auto& row : kRows) {
    CXPlayer* unit = Make(row.type);
    for (int frame = 0; frame < kFrames; ++frame) {
      Tick(unit, row.motion, frame);
      EXPECT_EQ(unit->m_bInvincibleAttack, frame >= row.first && frame < kFrames - 1)
          << row.type << " frame " << frame;
    }
  }
}

TEST_F(AttackFramesTest, HeavyDevilsStopBetweenTheirSteps) {
  CXPlayer* devil = Make(735);
  devil->m_fMoveSpeedSaved = 10;
  const std::map<int, float> pace = {{3, 0.1f}, {4, 0.1f}, {5, 5}, {6, 10}, {9, 0.1f}, {11, 5}};
  for (const auto& [frame, speed] : pace) {
    Tick(devil, 2, frame);
    EXPECT_FLOAT_EQ(devil->m_fMoveSpeed, speed) << frame;
  }
}

TEST_F(AttackFramesTest, TheGunnersFan) {
  CXPlayer* target = Make(1);
  for (int flip : {0, 1}) {
    CXPlayer* boss = Make(207, kGroupEnemy);
    boss->m_XRenderDESC.m_iFlip = flip;
    boss->m_ppTarget[ID_TARGET_TARGET] = target;
    boss->m_vStartPos = boss->m_vTransform;
    boss->m_iAttackStep = 219;
    boss->m_vTransform.y -= 10;  // at its lowest point, where it rests
    boss->m_vTransform.x -= flip ? 0 : 1;
    Tick(boss, 365, 10);
    std::set<int> angles;
    for (const CXShoot* shot : Shots(kGroupEnemyShoot))
      angles.insert(
          (std::lround(std::atan2(shot->m_vDelta.y, shot->m_vDelta.x) * 180 / 3.1415927) + 360) %
          360);
    EXPECT_EQ(angles, flip ? (std::set<int>{45, 105, 165, 225, 285, 345})
                           : (std::set<int>{15, 75, 135, 195, 255, 315}));
  }
}

TEST_F(AttackFramesTest, FistsBreakOutWhereTheHeroStood) {
  CXPlayer* boss = Make(208, kGroupEnemy);
  boss->m_bChangeState = 1;
  boss->m_vLandingPos = {0, 1700, 0};
  boss->m_XRenderDESC.m_iFlip = 0;
  CXPlayer* hero = Make(1);
  hero->m_vTransform.x = 500;
  field.camera().m_pTarget = hero;
  Tick(boss, 8, 6);
  hero->m_vTransform.x = 3000;
  std::map<int, float> places;
  for (int tick = 1; tick < 40; ++tick) {
    Tick(boss, 8, 7, tick);
    for (const CXShoot* fist : Shots(kGroupEnemyShoot)) places[tick] = fist->m_vTransform.x;
  }
  EXPECT_EQ(places, (std::map<int, float>{{8, 150}, {18, 500}, {28, 850}}));
}

TEST_F(AttackFramesTest, TheDiggerComesBackUp) {
  CXPlayer* boss = Make(208, kGroupEnemy);
  boss->m_bChangeState = 1;
  Tick(boss, 365, 12);
  EXPECT_EQ(boss->m_bEnable, 0);
  EXPECT_EQ(boss->m_bHold, 1);
  int hidden = 0;
  while (boss->m_bEnable == 0 && hidden < 100) Tick(boss, 365, 13, ++hidden);
  EXPECT_EQ(hidden, 59);
  EXPECT_EQ(boss->m_bDamageEnable, 1);
}

TEST_F(AttackFramesTest, AMissionBossUsesItsItem) {
  CXPlayer* boss = Make(106, kGroupEnemy);
  VXSPRITE*& meteors = field.scene().m_pXWindowSprite[kSheetMeteorEnemy];
  meteors = &sheet;
  field.params.m_iMissionParams[3] = 239;
  boss->m_iEnemyHeroID = boss->m_iType;
  boss->m_iBossAttackFactory = 2;
  boss->m_fHP = 701;
  for (int i = 0; i < 100; ++i) Tick(boss, kAttackMotion, 0);
  EXPECT_EQ(boss->m_iBossAttackFactory, 2);
  boss->m_fHP = 700;
  for (int i = 0; i < 3000; ++i) Tick(boss, kAttackMotion, 0);
  EXPECT_EQ(boss->m_iBossAttackFactory, 1);
  EXPECT_EQ(Shots(kGroupEnemyShoot).size(), 10u);
  for (int i = 0; i < 20000; ++i) Tick(boss, kAttackMotion, 0);
  EXPECT_EQ(boss->m_iBossAttackFactory, 0);
  EXPECT_EQ(Shots(kGroupEnemyShoot).size(), 10u);
  meteors = nullptr;
}

// Every kind through every frame of every motion, with and without a target, to both sides.
TEST_F(AttackFramesTest, EveryKindPlaysEveryMotion) {
  const std::pair<int, int> kKinds[] = {{1, 53},    {106, 163}, {207, 209},
                                        {306, 313}, {406, 420}, {715, 749}};
  CXPlayer* target = Make(1);
  for (const auto& [first, last] : kKinds)
    for (int type = first; type <= last; ++type)
      for (int flip : {0, 1}) {
        CXPlayer* unit = Make(type, flip ? kGroupEnemy : kGroupPlayer);
        if (unit == nullptr) continue;
        unit->m_XRenderDESC.m_iFlip = flip;
        if (flip) unit->m_ppTarget[ID_TARGET_TARGET] = target;
        for (int motion :
             {2, 6, 7, 8, 37, 61, 107, 110, 135, 361, 362, 365, 366, 367, 368, 369, 467, 468})
          Play(unit, motion);
        EXPECT_TRUE(std::isfinite(unit->m_vDelta.x) && std::isfinite(unit->m_vDelta.y)) << type;
        field.manager().OBM_ListAddProc();
        for (CXObj* shot : field.manager().m_listType[kGroupEnemyShoot])
          shot->OnSendMessage(kMessageRelease, nullptr);
        for (CXObj* shot : field.manager().m_listType[kGroupPlayerShoot])
          shot->OnSendMessage(kMessageRelease, nullptr);
        for (CXObj* fx : field.manager().m_listType[kGroupFx])
          fx->OnSendMessage(kMessageRelease, nullptr);
        field.manager().OBM_MessageProc();
      }
}
