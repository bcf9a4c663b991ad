/*
 * Runs a scripted battle twice in one process and demands that both runs agree exactly. Fight
 * drives the frames and taps, and every tenth frame Look boils the whole field down to a Moment.
 * The test then compares the two series entry by entry, so a failure names the first sampled frame
 * at which the runs part.
 */
#include "armies/real_battle.h"

namespace {

// What a battle looks like at one moment.
struct Moment {
  size_t objects = 0;
  double places = 0;
  double health = 0;
  bool operator==(const Moment& other) const {
    return objects == other.objects && places == other.places && health == other.health;
  }
};

std::ostream& operator<<(std::ostream& out, const Moment& moment) {
  return out << moment.objects << " objects, places " << moment.places << ", HP " << moment.health;
}

Moment Look(CXObjManager& manager) {
  Moment moment;
  for (const XObjList& list : manager.m_listType) {
    for (CXObj* object : list) {
      ++moment.objects;
      const PVRTVec3& at = object->m_vTransform;
      // Uneven weights keep opposite shifts on two axes from cancelling: x + 1 with y - 1 still
      // changes the sum by 1 - 3 = -2.
      moment.places += at.x + 3 * at.y + 7 * at.z;
      if (const CXPlayer* player = object->AsPlayer()) moment.health += player->m_fHP;
    }
  }
  return moment;
}

// Both sides send what they have as soon as they can.
std::vector<Moment> Fight(int frames) {
  RealBattle battle;
  battle.KeepBases();
  std::vector<Moment> moments;
  for (int frame = 0; frame < frames; ++frame) {
    if (frame % 90 == 0) {
      auto& button = *battle.scene().m_vecDeckButtons[0].front();
      button.m_XCoolTime.fCharge = button.m_XCoolTime.fMax;
      battle.scene().m_XBattleGAS[0].fGAS = battle.scene().m_XBattleGAS[0].fGASMax;
      platform::tap(button.m_vPos.x, button.m_vPos.y);
    }
    battle.game.steps(1);
    if (frame % 10 == 0) moments.push_back(Look(battle.manager()));
  }
  return moments;
}

}  // namespace

TEST(Determinism, TheSameSeedGivesTheSameBattle) {
  const int frames = LongFight(10000);
  const std::vector<Moment> first = Fight(frames);
  const std::vector<Moment> second = Fight(frames);
  ASSERT_EQ(first.size(), second.size());
  // Entry i was sampled at frame 10 * i, so entry 7 belongs to frame 70.
  for (size_t i = 0; i < first.size(); ++i) ASSERT_EQ(first[i], second[i]) << "frame " << 10 * i;
  // Two empty battles would agree as well, so the last moment must hold more than ten objects.
  EXPECT_GT(first.back().objects, 10u);
}
