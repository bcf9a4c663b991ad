#include <algorithm>
#include <array>
#include <utility>

#include "data/file_io.h"
#include "data/game_params.h"
#include "data/play_type.h"
#include "ui/battle/scene.h"
#include "ui/lobby/elements/deck_rows.h"
#include "ui/lobby/elements/mini_shop.h"

// A unit that was just bought takes a free place in the decks, so that it fights without any
// editing, also in the battle that runs or waits. Whoever calls saves.

namespace {

using Slot = CXGameUIBattleMiniShop;

int GetStackLevel(CXGameUIScene& scene, int row) {
  const auto& slots = GetDeckSlots(scene, row);
  return slots.empty() ? 0 : slots.front()->m_iStackLevel;
}

// The row in front comes first, and new decks go before a family's own row that lies behind them.
std::array<int, 3> GetRowsToFill(CXGameUIScene& scene, int family) {
  std::array<int, 3> rows{family, kNewDeckRow, kNewDeckRow + 1};
  if (GetStackLevel(scene, rows[2]) < GetStackLevel(scene, rows[1])) std::swap(rows[1], rows[2]);
  if (GetStackLevel(scene, family) != 0) std::rotate(rows.begin(), rows.begin() + 1, rows.end());
  return rows;
}

// A unit that only rests in a pause keeps its place: the save still has it fighting.
bool IsFree(const Slot& slot) { return slot.m_bSlotInUse == 0 && GetSavedSlot(slot).bOpen == 0; }

// The first free place from the left. After a drag the list has another order.
Slot* FindFreeSlot(CXGameUIScene& scene, int row) {
  Slot* first = nullptr;
  if (!IsDeckBought(row)) return first;
  for (Slot* slot : GetDeckSlots(scene, row))
    if (IsFree(*slot) && (first == nullptr || slot->m_iSlotIndex < first->m_iSlotIndex))
      first = slot;
  return first;
}

// Packs also bring units that the player has.
bool IsFighting(CXGameUIScene& scene, int row, int code) {
  const auto& slots = GetDeckSlots(scene, row);
  return IsDeckBought(row) && std::any_of(slots.begin(), slots.end(), [code](const Slot* slot) {
           const XBattleSlot& saved = GetSavedSlot(*slot);
           return (slot->m_bSlotInUse != 0 && slot->m_iSlotUnit == code) ||
                  (saved.bOpen != 0 && saved.iDeckID == code);
         });
}

// Free slots may name the unit already that they are meant for.
void ForgetWaiting(CXGameUIScene& scene, int row, int code) {
  for (Slot* slot : GetDeckSlots(scene, row))
    if (slot->m_iSlotUnit == code && IsFree(*slot)) SetDeckSlot(*slot, 0, -1);
}

// The battle knows the units that it began with by their places: the base deck, then the new ones.
// Those of another family wait for theirs.
void JoinBattle(const Slot& slot, int row) {
  if (row < kNewDeckRow && row != GetBattleFamily()) return;
  const int first = row < kNewDeckRow ? 0 : (row - kNewDeckRow + 1) * kSlotsInDeck;
  int* pair = &Params().m_iBattleSlotOpen[0][0] + 2 * (first + slot.m_iSlotIndex);
  pair[0] = slot.m_bSlotInUse;
  pair[1] = slot.m_iSlotUnit;
}

void PlaceUnit(CXGameUIScene& scene, int family, int unit, int state) {
  const XUnitFamily& units = kUnitFamilies[family];
  const int code = units.iFirstSlot + unit;
  const bool inBattle = scene.m_iBattleTick != 0;
  const std::array<int, 3> rows = GetRowsToFill(scene, family);
  for (const int row : rows) ForgetWaiting(scene, row, code);
  const bool fights =
      std::any_of(rows.begin(), rows.end(), [&](int row) { return IsFighting(scene, row, code); });
  for (const int row : rows) {
    if (fights) break;
    Slot* slot = FindFreeSlot(scene, row);
    if (slot == nullptr) continue;
    SetDeckSlot(*slot, 1, code);
    if (inBattle) JoinBattle(*slot, row);
    break;
  }
  if (!inBattle) return;
  const int object = units.iFirstObject + unit;
  CXGameUIPlayType::GetInstPtr()->CreateBattlePlayer(0, object, 0);
  scene.OnLoadWeapons();
  scene.SwitchBattleUnit(family, object, state);
}

}  // namespace

void CXGameUIScene::SetBuyPlayerBattleSlotHeroes(int number, int state) {
  PlaceUnit(*this, kHeroes, number, state);
}

void CXGameUIScene::SetBuyPlayerBattleSlotDroids(int number, int state) {
  PlaceUnit(*this, kDroids, number, state);
}

void CXGameUIScene::SetBuyPlayerBattleSlotBugs(int number, int state) {
  PlaceUnit(*this, kBugs, number, state);
}

void CXGameUIScene::SetBuyPlayerBattleSlotDevils(int number, int state) {
  PlaceUnit(*this, kDevils, number, state);
}
