// Every attack of every unit strikes whom it is meant for, and nobody else.

#include <map>

#include "armies/real_battle.h"
#include "battle/cool_time.h"
#include "battle/objects/render_camera.h"
#include "render/geometry.h"
#include "ui/battle/joystick.h"
#include "ui/battle/joystick_layout.h"

namespace {

// Units that follow each other by number, on the side for which they fight
struct Troop {
  const char* name;
  int side, first, last;
};
std::ostream& operator<<(std::ostream& out, const Troop& troop) { return out << troop.name; }

constexpr Troop kOwnTroops[] = {{"heroes1", 0, 1, 18},
                                {"heroes2", 0, 19, 36},
                                {"heroes3", 0, 37, 53},
                                {"droidsAndBugs", 0, 715, 734},
                                {"devils", 0, 735, 749}};
constexpr Troop kEnemyTroops[] = {{"rivals1", 1, 1, 18},      {"rivals2", 1, 19, 36},
                                  {"rivals3", 1, 37, 53},     {"enemies1", 1, 106, 123},
                                  {"enemies2", 1, 124, 141},  {"enemies3", 1, 142, 144},
                                  {"enemies4", 1, 146, 154},  {"enemies5", 1, 156, 163},
                                  {"enemyBugs", 1, 306, 313}, {"enemyDevils", 1, 406, 420}};
// A program with sanitizers tries every fifth unit, since it is several times slower.
constexpr int kEach = LongFight(1) == 1 ? 1 : 5;
constexpr float kPlenty = 1e6f;

// Whom they fight, by their own side: somebody of usual size, the smallest, one who flies high
struct Foe {
  const char* name;
  int type[2];
};
constexpr Foe kUsual = {"a usual foe", {106, 1}}, kSmallest = {"the smallest", {735, 735}},
              kFlyer = {"a flyer", {721, 721}}, kSmallDroid = {"a small droid", {118, 118}},
              kBase = {"a base", {0, 0}};

struct Strikes {
  int begun = 0, landed = 0;
};

// One unit walks up to a foe, or to the other side's base, and fights as it decides.
class Duel {
 public:
  Duel(RealBattle& battle, int type, int side, const Foe& foe)
      : m_battle(battle), m_ahead(side == 0 ? 1.0f : -1.0f), m_home(GetLiveBase(side)) {
    const bool atBase = foe.type[side] == 0;
    m_target = atBase ? GetLiveBase(1 - side) : battle.Put(foe.type[side], 1 - side, kMiddle);
    m_place = m_target->m_vTransform.x;
    if (!atBase) m_comrade = battle.Put(side == 0 ? 1 : 106, side, m_place + m_ahead * 30);
    m_unit = battle.Put(type, side, m_place - m_ahead * 500);
    battle.game.steps(5);  // their first frames give them their HP
  }

  void Fight(int frames) {
    for (int i = 0; i < frames; ++i) {
      Prepare();
      m_battle.game.steps(1);
      CountBegun();
      CountLanded();
    }
  }

  const std::map<int, Strikes>& Attacks() const { return m_attacks; }
  bool HurtsItsOwn() const { return m_hurtsItsOwn; }

 private:
  static constexpr float kMiddle = 1900;

  void Prepare() {
    for (CXPlayer* unit : {m_unit, m_target, m_comrade, m_home})
      if (unit) unit->m_fHP = unit->m_fFullHP = kPlenty;
    if (m_target->m_iGroup != kGroupBox) Stand(*m_target, m_place);
    if (m_comrade) Stand(*m_comrade, m_place + m_ahead * 30);
    m_unit->m_bSkillLock = 0;
    if (m_unit->m_pXCoolTimeAttack)
      for (int i = 0; i < 4; ++i)
        m_unit->m_pXCoolTimeAttack[i].fCharge = m_unit->m_pXCoolTimeAttack[i].fMax;
    // Its last shot lands before it strikes again, so that each loss has one cause.
    m_unit->m_bHold = !m_unit->IsAnimationAttack() && HasShots();
  }

  // Keeps one on its feet who would strike, guard itself or be thrown back.
  void Stand(CXPlayer& unit, float x) {
    unit.m_bHold = 1;
    unit.m_vTransform = {x, unit.m_bFly == 1 ? 1728 - unit.m_fFlyHeight : 1728, 570};
    unit.m_fAvoidAttack = unit.m_fJumpUp = unit.m_fJumpDown = 0;
    unit.m_iInvincible = unit.m_iInvincibleTick = unit.m_iHitSkipTick = 0;
    unit.m_XMotionDamage = {};
    const bool rises = unit.IsAnimationDamage() && ++m_thrown % 15 == 0;
    if (rises || unit.IsAnimationAttack()) unit.CXObj::SetMotion(1);
  }

  bool HasShots() {
    return m_battle.manager()
               .m_listType[m_ahead > 0 ? kGroupPlayerShoot : kGroupEnemyShoot]
               .size() != 0;
  }

  void CountBegun() {
    const XRenderDESC& look = m_unit->m_XRenderDESC;
    const bool attacks = m_unit->IsAnimationAttack();
    const bool anew = look.iCurMotion != m_motion || look.iAniCurFrame < m_frame;
    if (m_attacks.empty() && attacks) m_stop = m_unit->m_vTransform.x;
    // Lunges carry it closer: the next attack begins again from where it stops by itself.
    if (!attacks && m_wasAttacking) m_unit->m_vTransform.x = m_stop;
    m_wasAttacking = attacks;
    if (attacks && anew) {
      ++m_attacks[m_current = look.iCurMotion].begun;
      m_open = true;
    }
    m_motion = look.iCurMotion;
    m_frame = look.iAniCurFrame;
  }

  void CountLanded() {
    if (m_open && m_target->m_fHP < kPlenty) {
      ++m_attacks[m_current].landed;
      m_open = false;
    }
    for (const CXPlayer* own : {m_comrade, m_home})
      if (own && own->m_fHP < kPlenty) m_hurtsItsOwn = true;
  }

  RealBattle& m_battle;
  float m_ahead, m_place = 0, m_stop = 0;
  CXPlayer *m_unit = nullptr, *m_target = nullptr, *m_comrade = nullptr, *m_home;
  std::map<int, Strikes> m_attacks;  // by motion
  int m_motion = -1, m_frame = 0, m_current = 0, m_thrown = 0;
  bool m_open = false;  // the attack that runs has not struck yet
  bool m_wasAttacking = false, m_hurtsItsOwn = false;
};

// A unit that the player steers, with a finger on the attack button.
class SteeredUnit {
 public:
  SteeredUnit(RealBattle& battle, int type) : m_battle(battle), m_unit(battle.Put(type, 0, 1700)) {
    battle.game.steps(30);
    GetCamera()->SetTarget(m_unit);
    // Whoever bows or hovers may be missed.
    for (float height = 0.3f; height < 1 && !IsSteered(); height += 0.1f) Tap(height);
    EXPECT_TRUE(IsSteered());
    m_place = m_unit->m_vTransform.x;
    platform::press(kJoyAttacks[0].vPos.x, kJoyAttacks[0].vPos.y);
  }
  ~SteeredUnit() {
    platform::release(kJoyAttacks[0].vPos.x, kJoyAttacks[0].vPos.y);
    m_battle.ClearUnits();
    m_battle.game.steps(30);
  }
  SteeredUnit(const SteeredUnit&) = delete;
  SteeredUnit& operator=(const SteeredUnit&) = delete;

  // Does it soon hurt a foe who stands so far from it?
  bool Strikes(int foe, float gap) {
    constexpr int kSomeAttacks = 240;  // frames
    CXPlayer* target = m_battle.Put(foe, 1, m_place + 300);
    m_battle.game.steps(3);
    const float place = m_place + (m_unit->m_vCollide.x + target->m_vCollide.x) / 2 + gap;
    bool hurt = false;
    for (int i = 0; i < kSomeAttacks && !hurt; ++i) {
      if (!m_unit->IsAnimationAttack()) m_unit->m_vTransform.x = m_place;  // after a lunge
      m_unit->m_fHP = m_unit->m_fFullHP;
      target->m_fHP = target->m_fFullHP = kPlenty;
      target->m_bHold = 1;
      target->m_fAvoidAttack = 0;
      target->m_vTransform.x = place;
      m_battle.KeepBases();
      m_battle.game.steps(1);
      hurt = target->m_fHP < kPlenty;
    }
    target->OnSendMessage(kMessageRelease, nullptr);
    m_battle.game.steps(2);
    return hurt;
  }

 private:
  bool IsSteered() const { return GetGameUIJoyStick()->IsControlPlayer(m_unit) != 0; }
  void Tap(float height) {
    const PVRTVec3 at = m_unit->m_vTransform - GetCamera()->m_vWorld;
    const float depth = m_unit->m_vTransform.z;
    platform::tap(CXGeometry::PROJ_X(at.x, depth),
                  CXGeometry::PROJ_Y(at.y - m_unit->m_vCollide.y * height, depth));
    m_battle.game.steps(20);
  }

  RealBattle& m_battle;
  CXPlayer* m_unit;
  float m_place = 0;
};

class AttacksTest : public testing::TestWithParam<Troop> {
 protected:
  // Whoever attacks somebody strikes him, too.
  void Fight(RealBattle& battle, std::initializer_list<Foe> foes) {
    const Troop& troop = GetParam();
    for (int type = troop.first; type <= troop.last; type += kEach) {
      for (const Foe& foe : foes) {
        battle.KeepBases();  // some shots fly on to the one behind the foe
        SCOPED_TRACE(testing::Message() << type << " against " << foe.name);
        Duel duel(battle, type, troop.side, foe);
        duel.Fight(1200);
        EXPECT_FALSE(duel.Attacks().empty());
        EXPECT_FALSE(duel.HurtsItsOwn());
        for (const auto& [motion, strikes] : duel.Attacks())
          EXPECT_TRUE(strikes.begun <= 2 || strikes.landed > 0)
              << "motion " << motion << " begun " << strikes.begun;
        battle.ClearUnits();
        battle.game.steps(60);
      }
    }
  }
};

// Those that the player steers and equips
class OwnAttacksTest : public AttacksTest {};

}  // namespace

TEST_P(AttacksTest, Strike) {
  RealBattle battle;
  battle.StopProduction();
  Fight(battle, {kUsual, kSmallest, kFlyer, kBase});
}

TEST_P(AttacksTest, StrikeAFlyingFort) {
  constexpr int kFlyingFort = 1;
  RealBattle battle(1);  // the other side has one
  GetSave<CXFileIOBattleShip>()->m_iShipIndex = kFlyingFort;
  StoreSave<CXFileIOBattleShip>();
  battle.Restart();
  ASSERT_LT(GetLiveBase(1 - GetParam().side)->m_vTransform.y, 1728);
  Fight(battle, {kBase});
}

// The player may bring a unit closer to its foes than it goes by itself.
TEST_P(OwnAttacksTest, StrikeByHand) {
  constexpr float kClose = 120;
  RealBattle battle;
  battle.StopProduction();
  for (int type = GetParam().first; type <= GetParam().last; type += kEach) {
    SteeredUnit unit(battle, type);
    for (const Foe& foe : {kUsual, kSmallest, kFlyer})
      for (float gap = 0; gap <= kClose; gap += 30)
        EXPECT_TRUE(unit.Strikes(foe.type[0], gap))
            << type << " against " << foe.name << " at " << gap;
  }
}

// One suit makes its wearer a giant, who must still strike those at his feet; in another one he
// comes closer for his skills, and a base must not hold him off.
TEST_P(OwnAttacksTest, StrikeInSuits) {
  constexpr int kFirstSuit = 100145, kGiants = 100156, kSkills = 100158, kTopLevel = 9;
  RealBattle battle;
  CXFileIOGameEquip& equip = *GetSave<CXFileIOGameEquip>();
  for (const int suit : {kGiants, kSkills}) {
    equip.m_XGameEquipItems[0][suit - kFirstSuit] = {1, kTopLevel};
    for (auto& family : equip.m_XGameEquipPlayerSlot)
      for (XGameEquipPlayerSlot& unit : family) unit.iItem[0] = suit;
    StoreSave<CXFileIOGameEquip>();
    battle.Restart();
    if (suit == kGiants)
      Fight(battle, {kUsual, kSmallDroid});
    else
      Fight(battle, {kBase});
  }
}

INSTANTIATE_TEST_SUITE_P(Own, AttacksTest, testing::ValuesIn(kOwnTroops),
                         testing::PrintToStringParamName());
INSTANTIATE_TEST_SUITE_P(Enemy, AttacksTest, testing::ValuesIn(kEnemyTroops),
                         testing::PrintToStringParamName());
INSTANTIATE_TEST_SUITE_P(Own, OwnAttacksTest, testing::ValuesIn(kOwnTroops),
                         testing::PrintToStringParamName());
