#pragma once

#include <algorithm>
#include <iterator>
#include <limits>
#include <vector>

#include "data/file_io.h"
#include "data/game_params.h"
#include "data/item_prices.h"
#include "ui/lobby/elements/item_offer.h"
#include "ui/modes/missions.h"

// Gold that the foes of a stage (from 0) leave behind, without the gold tool. Measured: the
// balance's tests compare it with what battles pay. Between these stages it changes evenly.
struct XKillGold {
  float fStage, fGold;
};
constexpr XKillGold kKillGold[] = {{0, 300},     {2, 500},     {9, 1100},    {19, 1900},
                                   {29, 4500},   {39, 4300},   {59, 8000},   {79, 11000},
                                   {99, 12400},  {100, 15000}, {199, 15000}, {200, 20000},
                                   {259, 20000}, {274, 27000}, {299, 27000}, {309, 18000},
                                   {399, 24000}, {499, 30000}, {599, 44000}, {999, 72000}};

inline float GetKillGold(int stage) {
  const auto at = static_cast<float>(stage);
  const XKillGold* next = std::begin(kKillGold) + 1;
  while (next + 1 != std::end(kKillGold) && next->fStage < at) ++next;
  const XKillGold &from = next[-1], &to = *next;
  return std::max(
      from.fGold + (to.fGold - from.fGold) * (at - from.fStage) / (to.fStage - from.fStage), 0.0f);
}

// What the first victory on a stage pays to a player with this level of the gold tool. His base is
// hardly touched, and up to the fortieth stage he is mostly quick enough for the bonus, later every
// second time.
inline float GetStagePay(int stage, float tool) {
  const auto number = static_cast<float>(stage);
  const float whole = 500 * number + 500;
  float clear = std::min(whole + whole * 0.1f * tool, 3000 * tool + 7000);
  if (stage % 10 == 0) clear += 100 * number;
  if (stage >= 3) clear *= stage < 40 ? 1.5f : 1.25f;
  return clear + GetKillGold(stage) * (1 + 0.5f * tool);
}

// What the mission pays that is fought before some stages: several times as much as the stage, most
// of all for a boss. The first line has the factors of MissionGold in stage_result.cpp.
inline float GetMissionPay(int stage, const XStageMission& mission, float tool) {
  const auto number = static_cast<float>(stage);
  const bool boss = mission.iMission == MISSION_BOSSES;
  const float clear = std::min((500 * number + 500) * (1 + 0.1f * tool), 3000 * tool + 7000);
  const float kills = boss                                ? 60000 + 40 * number
                      : mission.iMission == MISSION_TIME  ? 0
                      : mission.iMission == MISSION_MARCH ? 200 * number
                                                          : 130 * number;
  return clear * 3.6f * (boss ? 1.5f : 1) + kills * (1 + 0.5f * tool);
}

// What a player usually owns who has cleared `stages` stages: he has spent the gold of his battles
// on the cheapest next thing each time, be it a hero, a hero's level, or a level of his base, and
// his gems on his heroes' power-ups.
class UsualPlayer {
 public:
  explicit UsualPlayer(int stages) {
    m_units = CXFileIOGameExt();  // what an earlier save bought is gone
    m_ships = CXFileIOBattleShip();
    for (XPlayerLevelIO& tool : m_game.m_XBaseLevelIO) tool.fLV = 0;
    XPlayerLevelIO* heroes = m_units.m_XPlayerLevelIO[kLevelHeroes];
    for (int i = 0; i < kHeroCount; ++i)
      m_offers.push_back({&heroes[i].fLV, heroes[i].bBuy != 0, GetItemPrice(kFirstHero + i), 20});
    for (const int part : kTools)
      m_offers.push_back({&m_game.m_XBaseLevelIO[part].fLV, true, GetItemPrice(kFirstTool + part)});
    XPlayerLevelIO& ship = m_ships.m_XShipLevelIO[0];
    m_offers.push_back({&ship.fLV, true, GetItemPrice(kShip)});
    for (const int gun : {0, 1, 2, 3, 5})
      m_offers.push_back({&ship.XParts[gun].fLV, false, GetWeaponPrice(kFirstGun + gun, 0)});

    for (int stage = 0; stage < stages; ++stage) {
      Earn(stage);
      BuyAll();
      BuyPowerUps();
    }
    m_game.m_iStageProgress[0] = stages;
    Store();
  }

  // Buys what he can pay with the gold that battles have really brought.
  void SpendSavedGold() {
    m_fGold = m_game.m_fGold;
    BuyAll();
    m_game.m_fGold = m_fGold;
    Store();
  }

 private:
  // Items go by the numbers of their elements in the lobby.
  static constexpr int kFirstHero = 99, kFirstTool = 158, kShip = 194, kFirstGun = 207;
  static constexpr int kHeroCount = 13, kGoldTool = 3;  // heroes that gold buys
  static constexpr int kTools[] = {kGoldTool, 4, 5, 6, 7, 9, 11};
  static constexpr int kPowerUpPages[] = {1, 2, 3, 5};
  static constexpr float kFirstDay = 30000;  // gold that the shop gives for a video
  static constexpr int kStageGems = 27;      // quests, gifts and battles together

  struct Offer {
    float* pLevel;
    bool bOwned;
    const XItemPrice& Price;
    int iLastDearer = 1000;  // from this level on, further ones cost the same

    float GetPrice() const {
      if (!bOwned) return static_cast<float>(Price.iGold);
      const int level = static_cast<int>(*pLevel);
      if (level + 1 >= Price.iLevels) return std::numeric_limits<float>::infinity();
      return static_cast<float>(GetLevelPrice(Price.iUpgrade, std::min(level, iLastDearer)));
    }
  };

  void Earn(int stage) {
    const float tool = m_game.m_XBaseLevelIO[kGoldTool].fLV;
    if (const auto mission = FindStageMission(stage))
      m_fGold += GetMissionPay(stage, *mission, tool);
    m_fGold += GetStagePay(stage, tool);
    m_iGems += kStageGems;
    if (stage % 10 == 9) m_fGold += 3000.0f * static_cast<float>(stage + 1) + 10000;  // a gift
  }

  void Store() {
    for (const int part : kTools) {
      XPlayerLevelIO& saved = m_game.m_XBaseLevelIO[part];
      saved.bBuy = saved.fLV > 0;
    }
    StoreSave<CXFileIOGame>();
    StoreSave<CXFileIOGameExt>();
    StoreSave<CXFileIOBattleShip>();
  }

  void BuyAll() {
    while (Buy()) {
    }
  }

  bool Buy() {
    const auto best = std::min_element(
        m_offers.begin(), m_offers.end(),
        [](const Offer& a, const Offer& b) { return a.GetPrice() < b.GetPrice(); });
    if (best->GetPrice() > m_fGold) return false;
    m_fGold -= best->GetPrice();
    const int hero = static_cast<int>(best - m_offers.begin());
    if (best->bOwned || hero >= kHeroCount) *best->pLevel += 1;
    const bool newHero = !best->bOwned && hero < kHeroCount;
    best->bOwned = true;
    if (newHero) {
      m_units.m_XPlayerLevelIO[kLevelHeroes][hero].bBuy = 1;
      ArrangeDeck();
    }
    return true;
  }

  // Eight places: for the two cheapest heroes, who are quickly there, and for the six dearest.
  void ArrangeDeck() {
    constexpr size_t kPlaces = 8, kCheapest = 2;
    std::vector<int> own;
    for (int hero = 0; hero < kHeroCount; ++hero)
      if (m_offers[hero].bOwned) own.push_back(hero);
    std::ranges::sort(own, {}, [](int hero) { return GetItemPrice(kFirstHero + hero).iGold; });
    if (own.size() > kPlaces) own.erase(own.begin() + kCheapest, own.end() - kPlaces + kCheapest);
    for (size_t place = 0; place < own.size(); ++place)
      m_units.m_XBattleSlot[kLevelHeroes][place] = {1, 45 + own[place]};
  }

  void BuyPowerUps() {
    for (;;) {
      int price = m_iGems + 1;
      float* cheapest = nullptr;
      for (int hero = 0; hero < kHeroCount; ++hero)
        for (const int page : kPowerUpPages) {
          const XItemProgress unit = FindItem(kFirstHero + hero, 0);
          const XItemOffer offer = GetItemOffer(unit, page);
          if (!unit.IsOwned() || offer.eStep == OfferStep::none || offer.iGems >= price) continue;
          price = offer.iGems;
          cheapest = FindPowerUp(unit, page);
        }
      if (cheapest == nullptr) return;
      m_iGems -= price;
      *cheapest += 1;
    }
  }

  CXFileIOGame& m_game = *GetSave<CXFileIOGame>();
  CXFileIOGameExt& m_units = *GetSave<CXFileIOGameExt>();
  CXFileIOBattleShip& m_ships = *GetSave<CXFileIOBattleShip>();
  std::vector<Offer> m_offers;
  float m_fGold = kFirstDay;
  int m_iGems = 0;
};

// The day's reward has been paid: no calendar opens over the hub.
inline void SetUsualSave(int stages) {
  UsualPlayer player(stages);
  GetSave<CXFileIOOptionsExt>()->m_iDailyLastDate = 9999999;
  StoreSave<CXFileIOOptionsExt>();
}
