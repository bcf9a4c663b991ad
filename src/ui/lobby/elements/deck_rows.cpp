#include "ui/lobby/elements/deck_rows.h"

#include <algorithm>

#include "data/file_io.h"
#include "ui/battle/scene.h"
#include "ui/lobby/elements/mini_shop.h"

namespace {

constexpr XDeckRow kRows[kDeckRows] = {
    {45, ID_SHOPSELECT_DECK_HEROES, kLevelHeroes, 0, 15, false},
    {10000, ID_SHOPSELECT_DECK_DROIDS, kLevelDroids, 1, 5, true},
    {20000, ID_SHOPSELECT_DECK_BUGS, kLevelBugs, 2, 5, false},
    {30000, ID_SHOPSELECT_DECK_DEVILS, kLevelDevils, 3, 5, true},
    {40000, ID_SHOPSELECT_DECK_NEW01, 4, -1, 15, false},
    {40008, ID_SHOPSELECT_DECK_NEW02, 5, -1, 15, false},
};

}  // namespace

const XDeckRow& GetDeckRow(int row) { return kRows[row]; }

int FindDeckRow(int slot) {
  for (int row = 0; row < kDeckRows; ++row)
    if (slot >= kRows[row].iFirst && slot < kRows[row].iFirst + kDeckSlots) return row;
  return 0;
}

std::vector<CXGameUIBattleMiniShop*>& GetDeckSlots(CXGameUIScene& scene, int row) {
  return scene.m_pvShopPlayer[kRows[row].iList];
}

XBattleSlot& GetSavedSlot(const CXGameUIBattleMiniShop& slot) {
  const int deck = kRows[FindDeckRow(slot.m_iID)].iSaved;
  return GetSave<CXFileIOGameExt>()
      ->m_XBattleSlot[deck][std::clamp(slot.m_iSlotIndex, 0, kDeckSlots - 1)];
}

bool IsDeckBought(int row) {
  const CXFileIOOptionsExt& options = *GetSave<CXFileIOOptionsExt>();
  return row < kNewDeckRow ||
         (options.m_iNewDeck01 != 0 && (row == kNewDeckRow || options.m_iNewDeck02 != 0));
}

CXGameUIBattleMiniShop* FindUnitInRow(CXGameUIScene& scene, int row, int code) {
  const auto& slots = GetDeckSlots(scene, row);
  const auto slot = std::find_if(slots.begin(), slots.end(),
                                 [code](const auto* one) { return one->m_iSlotUnit == code; });
  return slot != slots.end() ? *slot : nullptr;
}
