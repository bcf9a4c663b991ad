#include <algorithm>
#include <string>

#include "app/system_basic.h"
#include "data/file_io.h"
#include "platform/device.h"
#include "platform/log.h"
#include "ui/battle/battle_ui.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/production/unit_power.h"
#include "ui/battle/scene.h"
#include "ui/lobby/elements/mini_shop.h"
#include "ui/lobby/wearer_screen.h"

namespace {

const XEquipmentKind* FindKind(int item) {
  for (const XEquipmentKind* kind : {&kSuitKind, &kMechanicKind})
    if (IsOfKind(*kind, item)) return kind;
  return nullptr;
}

// A unit that the player lost gives back everything of this kind.
void Strip(const XEquipmentKind& kind, const XOwnUnit& unit) {
  const XWornPlaces places = GetWornPlaces(kind, unit);
  for (int place = 0; place < places.iCount; ++place) {
    const int worn = places.pItems[place];
    if (IsOfKind(kind, worn)) TakeOff(kind, worn);
    places.pItems[place] = 0;
  }
}

void TellLostUnit(int family) {
  const std::string text = std::to_string(family + 1) + ". Error Check, ID_SHOP_EQUIP_01";
  platform::log("%s", text.c_str());
  platform::messageBox(text + ".", "Alert");
}

// The record of an item may name a unit that has it no more.
void MendRecord(const XEquipmentKind& kind, int item, const XOwnUnit& wearer) {
  const bool owned = GetUnitLevel(wearer.iFamily, wearer.iUnit).bBuy != 0;
  const XWornPlaces places = GetWornPlaces(kind, wearer);
  int* const end = places.pItems + places.iCount;
  if (owned && std::find(places.pItems, end, item) != end) return;
  if (!owned) Strip(kind, wearer);
  XGameEquipItems& saved = GetEquipment(kind, item);
  saved.iWearer = saved.iSlot = 0;
  StoreSave<CXFileIOGameEquip>();
  if (!owned) TellLostUnit(wearer.iFamily);
}

}  // namespace

// Goes to the unit that wears the selected item.
void CXGameUIBattleMiniShop::MovePowerUpEquipPlayer() {
  CXGameUIScene& scene = *GetGameUIScene();
  const int item = scene.m_iMiniShopSelectID;
  const XEquipmentKind* kind = FindKind(item);
  if (kind == nullptr || GetEquipment(*kind, item).bBuy == 0) return;
  const XOwnUnit wearer = FindWearer(*kind, item);
  if (GetWornPlaces(*kind, wearer).iCount == 0) return;
  if (scene.IsOpenMenuForPause() != 0 && scene.m_iHeroTab != wearer.iFamily) {
    GetBattleUI()->AddToast(GameText(kTextRefusals, 1));
    return;
  }
  ShowUnit(scene, wearer);
  MendRecord(*kind, item, wearer);
}
