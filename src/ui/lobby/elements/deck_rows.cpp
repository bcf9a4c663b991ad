#include "ui/lobby/elements/deck_rows.h"

#include <algorithm>
#include <utility>

#include "app/mouse.h"
#include "data/file_io.h"
#include "platform/log.h"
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
    if (slot >= kRows[row].iFirst && slot < kRows[row].iFirst + kSlotsInDeck) return row;
  return 0;
}

std::vector<CXGameUIBattleMiniShop*>& GetDeckSlots(CXGameUIScene& scene, int row) {
  return scene.m_pvShopPlayer[kRows[row].iList];
}

bool IsRowInFront(CXGameUIScene& scene, int row) {
  const auto& slots = GetDeckSlots(scene, row);
  return !slots.empty() && slots.front()->m_iStackLevel == 0;
}

bool IsInFrontDeck(const CXGameUIScene& scene, int code) {
  for (const int list : {ID_SHOPSELECT_DECK_NEW01, ID_SHOPSELECT_DECK_NEW02})
    for (const CXGameUIBattleMiniShop* slot : scene.m_pvShopPlayer[list])
      if (slot->m_iStackLevel == 0 && slot->m_bSlotInUse != 0 && slot->m_iSlotUnit == code)
        return true;
  return false;
}

int FindDeckPlace(float x) {
  const float first = GetDeckPlace(0, 0).x, distance = GetDeckPlace(1, 0).x - first;
  return std::clamp(static_cast<int>((x - first) / distance), 0, kSlotsInDeck - 1);
}

void PlaceDeckRow(CXGameUIScene& scene, int row, int place) {
  const PVRTVec3 step = GetDeckPlace(0, 1) - GetDeckPlace(0, 0);
  for (CXGameUIBattleMiniShop* slot : GetDeckSlots(scene, row)) {
    slot->m_pButton[0].Reset();
    slot->m_vPos += step * static_cast<float>(place - slot->m_iStackLevel);
    slot->m_vBasePos = slot->m_vPos;
    slot->m_iStackLevel = place;
    slot->m_bPassedOver = slot->m_iRowSpeed = slot->m_iRowTick = 0;
    slot->m_iRowEndMark = place == 0 ? 0 : 5;
  }
}

void EndDeckDrags(CXGameUIScene& scene) {
  for (int row = 0; row < kDeckRows; ++row) {
    const int held = std::exchange(scene.m_iDeckDragID[row], 0);
    const int hole = FindDeckPlace(scene.m_vDeckDragOrigin[row].x);
    for (CXGameUIBattleMiniShop* slot : GetDeckSlots(scene, row)) {
      if (slot->m_iID == held)
        slot->m_vPos = slot->m_vBasePos = GetDeckPlace(hole, slot->m_iStackLevel);
      slot->m_bPassedOver = slot->m_iRowSpeed = slot->m_iRowTick = 0;
    }
    scene.m_vDeckDragOrigin[row] = scene.m_vDeckDragPoint[row] = {0, 0, 0};
  }
  scene.m_vDeckSwipe = {0, 0, 0};
}

XBattleSlot& GetSavedSlot(const CXGameUIBattleMiniShop& slot) {
  const int deck = kRows[FindDeckRow(slot.m_iID)].iSaved;
  return GetSave<CXFileIOGameExt>()
      ->m_XBattleSlot[deck][std::clamp(slot.m_iSlotIndex, 0, kSlotsInDeck - 1)];
}

void SetDeckSlot(CXGameUIBattleMiniShop& slot, int open, int unit) {
  slot.m_bSlotInUse = open;
  slot.m_iSlotUnit = unit;
  GetSavedSlot(slot) = {open, unit};
}

bool IsUnitOwned(int code) {
  const XUnitFamily* family = FamilyOfDeckCode(code);
  return family != nullptr && GetSave<CXFileIOGameExt>()
                                      ->m_XPlayerLevelIO[family->eLevels][code - family->iFirstSlot]
                                      .bBuy != 0;
}

int CountOwnedUnits(int family) {
  const XUnitFamily& units = kUnitFamilies[family];
  const auto& saved = GetSave<CXFileIOGameExt>()->m_XPlayerLevelIO[units.eLevels];
  return static_cast<int>(
      std::count_if(saved, saved + units.iCount, [](const auto& unit) { return unit.bBuy != 0; }));
}

int GetBattleFamily() { return std::clamp(GetSave<CXFileIOOptionsExt>()->m_iBattleFamily, 0, 3); }

void ScrollToCard(CXGameUIScene& scene, int family, int card) {
  int* request = family == kHeroes   ? scene.m_iHeroListScroll
                 : family == kDevils ? scene.m_iDevilListScroll
                                     : nullptr;
  const auto found = std::find_if(scene.m_pvShopUnits.begin(), scene.m_pvShopUnits.end(),
                                  [card](const auto& unit) { return unit->m_iID == card; });
  if (request == nullptr || found == scene.m_pvShopUnits.end()) return;
  request[0] = 1;
  request[1] = (*found)->m_iNumber;
  platform::log("XManager->m_pXGameUIScene->m_pMiniShopSelect->m_iNumber, %d", request[1]);
}

bool IsFamilyOpen(CXGameUIScene& scene, int family) {
  switch (family) {
    case kHeroes: return true;
    case kDroids: return scene.IsPlayerDroidsUnlock() != 0;
    case kBugs: return scene.IsPlayerBugsUnlock() != 0;
    case kDevils: return scene.IsPlayerDevilzUnlock() != 0;
    default: return false;
  }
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
