#include <algorithm>

#include "app/music.h"
#include "app/system_basic.h"
#include "app/system_files.h"
#include "data/equipment.h"
#include "data/file_io.h"
#include "data/game_params.h"
#include "data/item_ids.h"
#include "data/unit_families.h"
#include "platform/log.h"
#include "ui/battle/battle_ui.h"
#include "ui/battle/production/unit_power.h"
#include "ui/battle/scene.h"
#include "ui/lobby/elements/element_blocks.h"
#include "ui/lobby/elements/element_catalogue.h"
#include "ui/lobby/elements/element_step.h"
#include "ui/lobby/elements/item_offer.h"
#include "ui/lobby/elements/offers.h"
#include "ui/lobby/elements/payment.h"
#include "ui/widgets/popup.h"

// The buttons beside the headers of the upgrade screens: they wear the selected item, choose the
// selected ship and buy factory items from the store.

namespace {

void Toast(int table, int line) { GetBattleUI()->AddToast(GameText(table, line)); }

void TellWhyNotOwned(int suit) {
  if (GetEquipment(kSuitKind, suit).iQuest != 0)
    Toast(kTextAbilities, 1);
  else if (GetItemPrice(suit).iPack != 0)
    Toast(kTextAbilities, 0);
}

void TellOpeningLevel(int level) {
  GetBattleUI()->AddToast(GameText(kTextCostumes, 12) + CXSystemFiles::GetComma(level) + " " +
                          GameText(kTextCostumes, 19));
}

void Wear(const XEquipmentKind& kind, int item, const XOwnUnit& unit, int* place) {
  TakeOff(kind, item);  // whoever else holds it in a damaged save
  *place = item;
  XGameEquipItems& saved = GetEquipment(kind, item);
  saved.iWearer = kUnitFamilies[unit.iFamily].iFirstCard + unit.iUnit;
  saved.iSlot = static_cast<int>(
      place - GetSave<CXFileIOGameEquip>()->m_XGameEquipPlayerSlot[unit.iFamily][unit.iUnit].iItem);
  StoreSave<CXFileIOGameEquip>();
}

// Puts an item on the shown unit. Without a free place the unit's places blink, which `blink`
// starts.
void PutOn(const XElementStep& step, const XEquipmentKind& kind, int item, int& blink) {
  const XOwnUnit unit = GetShownUnit(step.scene);
  const XWornPlaces places = GetWornPlaces(kind, unit);
  if (places.iCount == 0) return;
  if (GetUnitLevel(unit.iFamily, unit.iUnit).bBuy == 0) {
    Toast(kTextRefusals, 0);
    return;
  }
  int* const end = places.pItems + places.iOpen;
  int* place = std::find(places.pItems, end, item);
  if (place != end)  // its record had lost the wearer
    platform::log("%d. XGameSlot, iSlot %d", std::min(unit.iFamily, 2) + 1, item);
  else
    place = std::find_if(places.pItems, end, [&](int worn) { return !IsOfKind(kind, worn); });
  if (place != end) {
    Wear(kind, item, unit, place);
    return;
  }
  blink = 1;
  if (places.iOpen < places.iCount) TellOpeningLevel(places.iLastLevel);
}

bool IsOverBattle(const XElementStep& step) {
  return step.bPause || (Params().m_iGameMode == MODE_SHARK && step.scene.m_iBattleTick != 0);
}

}  // namespace

bool PressSuitPanel(XElementStep& step) {
  CXMusic::OnPlayWave(kWaveClick);
  const int suit = step.scene.m_iMiniShopSelectID;
  if (!IsOfKind(kSuitKind, suit)) return false;
  if (step.bPause) {
    Toast(kTextRefusals, 1);
  } else if (GetEquipment(kSuitKind, suit).bBuy == 0) {
    TellWhyNotOwned(suit);
  } else if (FindWearer(kSuitKind, suit).iFamily >= 0) {
    TakeOff(kSuitKind, suit);
    StoreSave<CXFileIOGameEquip>();
  } else {
    PutOn(step, kSuitKind, suit, step.scene.m_iSuitsEquipState);
  }
  return false;
}

// A walker can be left during a battle, but not boarded.
bool PressMechanicPanel(XElementStep& step) {
  const int mechanic = step.scene.m_iMiniShopSelectID;
  if (!IsOfKind(kMechanicKind, mechanic) || step.scene.m_iHeroTab != 0) return false;
  const bool worn = FindWearer(kMechanicKind, mechanic).iFamily >= 0;
  if (!worn && IsOverBattle(step)) {
    CXMusic::OnPlayWave(kWaveSelect);
    Toast(kTextRefusals, 1);
    return false;
  }
  if (GetEquipment(kMechanicKind, mechanic).bBuy == 0) return false;
  CXMusic::OnPlayWave(worn ? kWaveSelect : kWaveBack);
  if (worn) {
    TakeOff(kMechanicKind, mechanic);
    StoreSave<CXFileIOGameEquip>();
  } else {
    PutOn(step, kMechanicKind, mechanic, step.scene.m_iMechanicEquipState);
  }
  return false;
}

bool PressShipSelect(XElementStep& step) {
  const int id = step.scene.m_iMiniShopSelectID;
  if (id < kShipCards.iFirst || id >= kShipCards.iFirstLocked) return false;
  CXFileIOBattleShip& ships = *GetSave<CXFileIOBattleShip>();
  const int ship = id - kShipCards.iFirst;
  if (ships.m_XShipLevelIO[ship].bBuy == 0 || ships.m_iShipIndex == ship) return false;
  if (step.bPause) {
    Toast(kTextRefusals, 1);
    return false;
  }
  ships.m_iShipIndex = ship;
  StoreSave<CXFileIOBattleShip>();
  return false;
}

bool PressFactoryStore(XElementStep& step) {
  const int id = step.scene.m_iMiniShopSelectID;
  if (id < kFactoryMeteor || id > kFactoryCards.iLast) return false;
  TellAfterBattle(step);
  if (id <= kFactoryStimpack && AskBeforeSpecial(step, id, kPopUpSpecialItem)) return false;
  const XItemProgress item = FindItem(id, 0);
  if (item.GetLevel() >= item.GetLevelCap() - 1 || item.pPrice->fDollars == 0) return false;
  SetBuyCashInApp(item.pPrice->fDollars);
  return false;
}
