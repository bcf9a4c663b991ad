#include <algorithm>
#include <iterator>

#include "data/file_io.h"
#include "data/game_params.h"
#include "data/item_ids.h"
#include "ui/battle/scene.h"
#include "ui/lobby/elements/deck_rows.h"
#include "ui/lobby/elements/element_catalogue.h"

// What new players find closed opens with the stages they clear, or as soon as they own something
// of the kind. Game modes open by the table of hub_buttons.cpp.

namespace {

constexpr int kSuits = 27, kMechanics = 12;

bool HasCleared(int stages) { return Params().GetClearedStages() >= stages; }

bool IsAllUnlocked() { return Options().m_iUnlockAll == 1 || Options().m_iUnlockAll == 2; }

template <class Item>
bool OwnsAny(const Item* items, int count, int Item::*owned) {
  return std::any_of(items, items + count, [owned](const Item& item) { return item.*owned != 0; });
}

bool OwnsEquipment(int page, int count) {
  return OwnsAny(GetSave<CXFileIOGameEquip>()->m_XGameEquipItems[page], count,
                 &XGameEquipItems::bBuy);
}

// The item of gold has no stock: its word is set while the next free gold is waited for.
bool OwnsFactoryItem() {
  const int gold = kFactoryFreeGold - kFirstFactoryItem;
  const auto& items = GetSave<CXFileIOGame>()->m_XFactoryItemIO;
  const int after = static_cast<int>(std::size(items)) - gold - 1;
  return OwnsAny(items, gold, &XGameItemStock::bOwned) ||
         OwnsAny(items + gold + 1, after, &XGameItemStock::bOwned);
}

bool OwnsUnit(UnitFamily family) { return CountOwnedUnits(family) != 0; }

// New deck 1 takes units of every family, so its owner may look at all of them.
bool IsTabOpen(UnitFamily family, int stages) {
  return IsAllUnlocked() || Options().m_iNewDeck01 != 0 || OwnsUnit(family) || HasCleared(stages);
}

}  // namespace

int CXGameUIScene::IsMainMenuUnlocked(int id) {
  if (IsAllUnlocked()) return 1;
  switch (id) {
    case kSuitsButton: return HasCleared(11) || OwnsEquipment(0, kSuits);
    case kFactoryButton:
      return HasCleared(6) || Options().m_iFactoryPackClaimed != 0 || OwnsFactoryItem();
    case kMechanicButton: return HasCleared(16) || OwnsEquipment(1, kMechanics);
    default: return 0;
  }
}

int CXGameUIScene::IsTabsDroidsUnlock() { return IsTabOpen(kDroids, 19); }
int CXGameUIScene::IsTabsBugsUnlock() { return IsTabOpen(kBugs, 19); }
int CXGameUIScene::IsTabsDevilsUnlock() { return IsTabOpen(kDevils, 29); }

int CXGameUIScene::IsPlayerDroidsUnlock() { return OwnsUnit(kDroids) || HasCleared(199); }
int CXGameUIScene::IsPlayerBugsUnlock() { return OwnsUnit(kBugs) || HasCleared(199); }
int CXGameUIScene::IsPlayerDevilzUnlock() { return OwnsUnit(kDevils) || HasCleared(299); }
