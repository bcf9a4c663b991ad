// The squad that a player can hire against zombies. It is drawn from his own units and fights
// beside him as side 2.

#include <algorithm>

#include "data/file_io.h"
#include "data/game_params.h"
#include "data/unit_families.h"
#include "net/upload_datas.h"
#include "ui/battle/production/unit_power.h"
#include "ui/battle/scene.h"
#include "ui/modes/match_steps.h"
#include "ui/modes/squad_roll.h"

namespace {

constexpr int kSquad = 2;

constexpr XSquadRules kOwnHeroes{
    .iMissing = 50, .iFirstHeroes = 50, .iOnceMore = 50, .iRested = 50};
constexpr XSquadRules kOwnBugs{.iAnyUnit = 2, .iMissing = 50, .iAttacks = 5};
constexpr XSquadRules kOthers{.iAnyUnit = 2, .iMissing = 50, .iFirstHeroes = 50};

const XSquadRules& GetRules(int own, int family) {
  if (own != family) return kOthers;
  return family == kHeroes ? kOwnHeroes : family == kBugs ? kOwnBugs : kOthers;
}

// The player's unit whose level one of another family takes.
int GetSource(int own, int family, int unit) {
  if (own == family || (own != kHeroes && family != kHeroes)) return unit;
  if (family == kHeroes) return GetUnitLikeHero(own, unit);
  const auto& heroes = family == kDroids ? kCombatRules.iDroidSource : kCombatRules.iOtherSource;
  return unit < static_cast<int>(std::size(heroes)) ? heroes[unit] : 0;
}

bool RestsInDeck(int hero) {
  const auto& deck = GetSave<CXFileIOGameExt>()->m_XBattleSlot[kLevelHeroes];
  return std::any_of(std::begin(deck), std::end(deck), [hero](const XBattleSlot& slot) {
    return slot.iDeckID == kUnitFamilies[kHeroes].iFirstSlot + hero && slot.bOpen == 0;
  });
}

XSquadSource FindSource(int own, int family, int unit) {
  const XPlayerLevelIO& level = GetUnitLevel(own, GetSource(own, family, unit));
  return {level.fLV, level.bBuy == 0, own == kHeroes && family == kHeroes && RestsInDeck(unit)};
}

void DrawBase() {
  constexpr int kMoreLevels = 2;  // than can be bought
  const CXFileIOGame& game = *GetSave<CXFileIOGame>();
  for (int part = 0; part < kBaseParts; ++part)
    Params().m_XGameVSBase[kSquad][part].iLV =
        RollBasePart(game.m_XBaseLevelIO[part].fLV, GetHighestLevel(GetPartCap(part), kMoreLevels));
}

// Gems, for all who stand in the deck
int GetPrice() {
  constexpr int kLeast = 10, kPilot = 5, kSuit = 20;
  const CXGameUIParams& params = Params();
  int total = 0;
  for (int entry = 0; entry < kArmyEntries; ++entry) {
    const XGameGetSuits& worn = params.m_XGameGetSuits[kSquad][entry];
    total += params.m_XGameVSPlayer[kSquad][entry].iLV + kPilot * worn.iPilotLV;
    total += kSuit * ((worn.iSuitsID[0] != 0) + (worn.iSuitsID[1] != 0));
  }
  return std::max(total / 2 * 2, kLeast);
}

}  // namespace

void CXGameUIScene::OnSetBattleZombeisMode() {
  CXGameUIParams& params = Params();
  const CXFileIOOptionsExt& options = *GetSave<CXFileIOOptionsExt>();
  params.m_iZombiesModeType = options.m_iZombiesAlly;
  XGameVSPlayer(&deck)[128] = params.m_XGameVSPlayer[kSquad];
  const int family = std::clamp(options.m_iZombiesAllyFamily, 0, 3);
  const int own = std::clamp(m_iHeroTab, 0, 3);
  deck[0].iType = family;
  for (int unit = 0; unit < kUnitFamilies[own].iCount; ++unit)
    params.m_XGameVSPlayer[0][unit].iType = own;

  // Devils are never drawn, nor is anybody from them.
  const float best = GetBestLevel(own);
  if (family != kDevils && own != kDevils)
    RollSquad(deck, family, GetRules(own, family), best,
              [own, family](int unit) { return FindSource(own, family, unit); });
  if (family != kDevils) FillThinSquad(deck, family, 0, best);
  DrawBase();
  params.ResetGetSuits();
  XSquadGear gear = RollGear(family);
  if (family == kDevils) std::fill(std::begin(gear.XWorn), std::end(gear.XWorn), XGameGetSuits());
  GiveGear(kSquad, family, gear, true);
  SetEnemySuitsLV(kSquad, kSquad + 1);
  params.m_iVSValue02 = GetPrice();
  for (const int side : {0, 2, 4}) m_XBattleSideInfo[side].iNation = GuessNation();
}
