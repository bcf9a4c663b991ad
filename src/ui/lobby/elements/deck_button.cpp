#include "ui/lobby/elements/deck_button.h"

#include "app/music.h"
#include "data/file_io.h"
#include "data/game_params.h"
#include "ui/battle/scene.h"
#include "ui/lobby/elements/deck_rows.h"
#include "ui/lobby/elements/element_step.h"
#include "ui/lobby/elements/mini_shop.h"

namespace {

using Slot = CXGameUIBattleMiniShop;

constexpr int kDeckButton = 1;

// A unit on its way into the rows, or out of them. One press goes through the base deck and then
// through the new decks.
struct DeckPress {
  XElementStep& step;
  int iFamily;
  int iUnit;            // its code in a slot
  bool bInUse = false;  // in the row that was looked at last
  int iPlace = -1;      // its slot there
  bool bDone = false;
};

struct RowCount {
  int iResting = 0;  // slots that don't fight
  int iEmpty = 0;
};

RowCount Count(const std::vector<Slot*>& slots) {
  RowCount count;
  for (const Slot* slot : slots) {
    count.iResting += slot->m_bSlotInUse == 0;
    count.iEmpty += slot->m_iSlotUnit < 1;
  }
  return count;
}

// A new deck in front that shows the units of a chosen tab.
bool IsNewDeckShown(CXGameUIScene& scene, int row) {
  return IsRowInFront(scene, row) && scene.m_iNewDeckTab[row - kNewDeckRow] >= 0;
}

bool FightsIn(CXGameUIScene& scene, int row, int unit) {
  const Slot* slot = FindUnitInRow(scene, row, unit);
  return slot != nullptr && slot->m_bSlotInUse != 0;
}

void ShowFullRow(DeckPress& press, const std::vector<Slot*>& slots) {
  for (Slot* slot : slots) {
    if (slot->m_iStackLevel != 0) return;
    if (slot->m_bSlotInUse == 0) continue;
    slot->m_bSlotMark = 1;
    if (press.step.scene.m_iBattleSlotHint == 0) press.step.scene.m_iBattleSlotHint = 1;
  }
}

void Switch(DeckPress& press, Slot& slot) {
  slot.m_bSlotMark = 0;
  press.bDone = true;
  const XUnitFamily* family = FamilyOfDeckCode(slot.m_iSlotUnit);
  if (family == nullptr ||
      GetSave<CXFileIOGameExt>()
              ->m_XPlayerLevelIO[family->eLevels][slot.m_iSlotUnit - family->iFirstSlot]
              .bBuy == 0)
    return;
  slot.m_bSlotInUse = slot.m_bSlotInUse == 0 ? 1 : 0;
  if (!press.step.bPause) GetSavedSlot(slot).bOpen = slot.m_bSlotInUse;
  press.step.scene.SwitchBattleUnit(press.iFamily, UnitOfDeckCode(slot.m_iSlotUnit),
                                    slot.m_bSlotInUse);
}

void Enter(DeckPress& press, Slot& slot) {
  SetDeckSlot(slot, 1, press.iUnit);
  slot.m_bSlotMark = 0;
  press.bDone = true;
}

bool CanSwitch(const DeckPress& press, const Slot& slot, bool full) {
  if (slot.m_bSlotInUse == 0 && (press.bInUse || (slot.m_iStackLevel != 0 && !press.step.bPause)))
    return false;
  return press.iPlace >= 0 && !full;
}

bool CanEnter(const DeckPress& press, const Slot& slot, const RowCount& count) {
  return slot.m_iStackLevel == 0 && press.iPlace < 0 && !press.step.bPause &&
         slot.m_bSlotInUse == 0 && (count.iResting > 0 || count.iEmpty > 0);
}

// A unit that has just changed rows gives its old place up. A running battle goes on with the
// places it began with.
void Leave(const DeckPress& press, Slot& slot) {
  if (!press.bDone || slot.m_bSlotInUse != 0 || press.step.bPause) return;
  slot.m_iSlotUnit = GetSavedSlot(slot).iDeckID = -1;
}

// `elsewhere`: the unit fights in another row, from which it doesn't come here.
void ChangeRow(DeckPress& press, const std::vector<Slot*>& slots, bool elsewhere, bool full) {
  const RowCount count = Count(slots);
  if (!elsewhere && count.iEmpty == 0 && count.iResting == 0 && press.iPlace < 0 &&
      !press.step.bPause)
    ShowFullRow(press, slots);
  press.bDone = false;
  for (Slot* slot : slots) {
    if (slot->m_iStackLevel == 0 && elsewhere) continue;
    if (slot->m_iSlotUnit == press.iUnit) {
      if (CanSwitch(press, *slot, full)) Switch(press, *slot);
    } else if (CanEnter(press, *slot, count)) {
      Enter(press, *slot);
    }
    if (press.bDone) return;
  }
}

// True when the unit fights in the base deck and no new deck covers it.
bool ChangeBaseDeck(DeckPress& press) {
  CXGameUIScene& scene = press.step.scene;
  int fighting = 0;
  if (const Slot* slot = FindUnitInRow(scene, press.iFamily, press.iUnit)) {
    press.bInUse = slot->m_bSlotInUse != 0;
    press.iPlace = slot->m_iSlotIndex;
    for (const int row : {kNewDeckRow, kNewDeckRow + 1}) {
      if (!IsNewDeckShown(scene, row)) continue;
      press.bInUse = false;
      for (const Slot* other : GetDeckSlots(scene, row))
        fighting += other->m_bSlotInUse != 0 && other->m_iSlotUnit >= 1;
    }
  }
  const bool lock = press.bInUse;
  const bool mixed = FindUnitInRow(scene, kNewDeckRow, press.iUnit) != nullptr
                         ? FightsIn(scene, kNewDeckRow, press.iUnit)
                         : FightsIn(scene, kNewDeckRow + 1, press.iUnit);
  ChangeRow(press, GetDeckSlots(scene, press.iFamily), mixed, fighting >= kSlotsInDeck);
  return lock;
}

void ChangeNewDeck(DeckPress& press, int row, bool lock) {
  CXGameUIScene& scene = press.step.scene;
  if (GetDeckSlots(scene, row).empty() || !IsDeckBought(row)) {
    press.bDone = false;
    return;
  }
  if (!press.bInUse) press.iPlace = -1;
  if (Slot* slot = FindUnitInRow(scene, row, press.iUnit)) {
    press.bInUse = slot->m_bSlotInUse != 0;
    press.iPlace = slot->m_iSlotIndex;
    Leave(press, *slot);
  }
  ChangeRow(press, GetDeckSlots(scene, row), lock, false);
}

void Press(DeckPress& press) {
  CXMusic::OnPlayWave(kWaveClick);
  const bool lock = ChangeBaseDeck(press);
  ChangeNewDeck(press, kNewDeckRow, lock);
  ChangeNewDeck(press, kNewDeckRow + 1, lock);
  if (Slot* slot = FindUnitInRow(press.step.scene, press.iFamily, press.iUnit)) Leave(press, *slot);
  if (press.iFamily == 0) StoreSave<CXFileIOGame>();
  StoreSave<CXFileIOGameExt>();
}

// Whether the unit stands in a deck that can be seen.
bool StandsInDeck(const DeckPress& press) {
  CXGameUIScene& scene = press.step.scene;
  const bool covered = IsNewDeckShown(scene, kNewDeckRow) || IsNewDeckShown(scene, kNewDeckRow + 1);
  return (!covered && FightsIn(scene, press.iFamily, press.iUnit)) ||
         FightsIn(scene, kNewDeckRow, press.iUnit) || FightsIn(scene, kNewDeckRow + 1, press.iUnit);
}

}  // namespace

bool BeganBattle(int unit) {
  const int* pairs = &Params().m_iBattleSlotOpen[0][0];
  for (int i = 0; i < 24; ++i)
    if (pairs[2 * i] != 0 && pairs[2 * i + 1] == unit && unit >= 1) return true;
  return false;
}

void MoveDeckButton(XElementStep& step, int family) {
  const XUnitFamily& units = kUnitFamilies[family];
  DeckPress press{step, family, units.iFirstSlot + step.element.m_iID - units.iFirstCard};
  const bool guided = family == 0 && step.scene.m_iUpgradeGuideStep == 1;
  const bool pressed = IsPartTappedLarge(step, kDeckButton, 19, {334, 120});
  if (pressed && !guided && (!step.bPause || BeganBattle(press.iUnit))) Press(press);
  if (!StandsInDeck(press)) step.scene.m_bSelectInDeck[family] = 0;
}
