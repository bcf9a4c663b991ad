#include <algorithm>

#include "battle/random.h"
#include "data/file_io.h"
#include "data/unit_families.h"
#include "ui/panels/npc.h"

void CXGameUINPCManager::SetComputer() {
  constexpr int kParts = 4, kPartKinds = 10;
  CXFileIOGame& game = *GetSave<CXFileIOGame>();
  const XPlayerLevelIO* heroes = GetSave<CXFileIOGameExt>()->m_XPlayerLevelIO[kLevelHeroes];
  XNPCLevelIO& computer = game.m_XNPCList[1].XNPC[0];
  computer.iHeroID = RandomBelow(kHeroCount);
  float best = heroes[std::clamp(game.m_iLeadHero, 0, kHeroCount - 1)].fLV;
  for (int hero = 0; hero < kHeroCount; ++hero)
    if (heroes[hero].bBuy != 0)
      best = std::max(best, static_cast<float>(GetWhole(heroes[hero].fLV)));
  computer.XLevel.fLV = std::max(best + static_cast<float>(RandomBelow(7) - 3), 0.0f);
  for (int part = 0; part < kParts; ++part)
    computer.XLevel.XParts[part].fValue = static_cast<float>(RandomBelow(kPartKinds));
  StoreGameSaves();
}
