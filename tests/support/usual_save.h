#pragma once

#include <algorithm>
#include <array>

#include "data/file_io.h"

// What a player usually owns who has cleared `stages` stages: he has spent the gold of his battles
// on the cheapest next thing each time, be it a hero, a hero's level, or a level of base and ship.
inline void SetUsualSave(int stages) {
  struct Hero {
    float price, levelPrice;
  };
  constexpr std::array<Hero, 8> kHeroes{{{0, 900},
                                         {2500, 1400},
                                         {7500, 2400},
                                         {15000, 4000},
                                         {55000, 8000},
                                         {120000, 12000},
                                         {200000, 18000},
                                         {300000, 24000}}};
  constexpr int kParts = 8;
  constexpr float kPartPrice = 1500;
  const auto levelPrice = [](float base, float level) {
    return std::max(base * (1 + level * level), 10000.0f);
  };

  CXFileIOGame& game = *GetSave<CXFileIOGame>();
  CXFileIOGameExt& units = *GetSave<CXFileIOGameExt>();
  XPlayerLevelIO* heroes = units.m_XPlayerLevelIO[kLevelHeroes];
  float gold = 0;
  for (int stage = 0; stage < stages; ++stage) {
    const float bank = game.m_XBaseLevelIO[3].fLV;  // raises what a stage pays at most
    gold += 1.5f * std::min(500.0f * static_cast<float>(stage + 1), 7000 + 3000 * bank) + 2000;
    if (stage % 10 == 9) gold += 3000.0f * static_cast<float>(stage) + 10000;
    for (bool bought = true; bought;) {
      float* best = nullptr;
      float cheapest = gold;
      int newHero = -1;
      const auto offer = [&](float* level, float price, int hero) {
        if (price > cheapest) return;
        cheapest = price;
        best = level;
        newHero = hero;
      };
      for (int i = 0; i < static_cast<int>(kHeroes.size()); ++i) {
        if (heroes[i].bBuy != 0)
          offer(&heroes[i].fLV, levelPrice(kHeroes[i].levelPrice, heroes[i].fLV), -1);
        else
          offer(&heroes[i].fLV, kHeroes[i].price, i);
      }
      for (int part = 0; part < kParts; ++part) {
        float& level = game.m_XBaseLevelIO[part].fLV;
        offer(&level, levelPrice(kPartPrice, level), -1);
      }
      bought = best != nullptr;
      if (!bought) break;
      gold -= cheapest;
      if (newHero < 0) {
        *best += 1;
      } else {
        heroes[newHero].bBuy = 1;
        units.m_XBattleSlot[kLevelHeroes][newHero] = {1, 45 + newHero};
      }
    }
  }
  game.m_iStageProgress[0] = stages;
  StoreSave<CXFileIOGame>();
  StoreSave<CXFileIOGameExt>();
}
