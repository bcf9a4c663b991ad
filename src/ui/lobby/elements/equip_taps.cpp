#include <algorithm>

#include "app/mouse.h"
#include "app/music.h"
#include "app/system_basic.h"
#include "app/systems.h"
#include "data/equipment.h"
#include "data/file_io.h"
#include "data/game_params.h"
#include "data/unit_families.h"
#include "platform/log.h"
#include "ui/battle/battle_ui.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/production/unit_power.h"
#include "ui/battle/scene.h"
#include "ui/lobby/elements/element_catalogue.h"
#include "ui/lobby/elements/mini_shop.h"
#include "ui/widgets/popup.h"
#include "ui/widgets/sheet_button.h"

// The places for suits, walker and pilot beside a unit lead to their screens.

namespace {

using Scene = CXGameUIScene;

// How suits and walkers differ.
struct PlaceRow {
  const XEquipmentKind& kind;
  int iHubButton;  // opens with it
  SelectKind eSelect;
  int iMenuList;
  int Scene::*pOpen;
};
const PlaceRow kSuitRow{kSuitKind, kSuitsButton, kSelectSuits, kSuitsList, &Scene::m_iMenuSuits};
const PlaceRow kMechanicRow{kMechanicKind, kMechanicButton, kSelectMechanic, kMechanicsList,
                            &Scene::m_iMenuMechanic};

int* FindTappedPlace(const XWornPlaces& places, PVRTVec3 anchor) {
  for (int place = 0; place < places.iCount; ++place) {
    if (IsTapped({ui_battle09, 2, 0, {anchor.x, anchor.y}})) return places.pItems + place;
    anchor.x += anchor.z;
  }
  return nullptr;
}

// An empty place shows the item that was looked at last. A screen that only opens selects it when
// it loads: until then the heroes stay in sight, with their own card.
void SelectItem(Scene& scene, const PlaceRow& row, int item) {
  if (IsOfKind(row.kind, item))
    scene.m_iSelectID[row.eSelect] = scene.m_iLastSelectID[row.eSelect] = item;
  if (scene.*row.pOpen != 0) scene.m_iMiniShopSelectID = scene.m_iLastSelectID[row.eSelect];
  scene.m_iMenuList = row.iMenuList;
  scene.m_iMenuPowerUp = 0;
}

void ScrollToSuit(Scene& scene, int suit) {
  for (const CXGameUIBattleMiniShop* card : scene.m_pvShopPlayer[ID_SHOPSELECT_SUITS])
    if (card->m_iID == suit) {
      scene.m_iScrollToCount = 1;
      scene.m_iScrollToNumber = card->m_iNumber;
      platform::log("2. XManager->m_pXGameUIScene->m_pMiniShopSelect->m_iNumber, %d",
                    card->m_iNumber);
      return;
    }
}

void OpenScreen(Scene& scene, const PlaceRow& row) {
  if (scene.*row.pOpen == 0) {
    const bool overBattle = Params().m_iGameMode == MODE_SHARK && scene.m_iBattleTick != 0;
    if (scene.m_bPause == 0 && !overBattle) scene.m_iPreviewReload = 1;
    scene.ResetBattleSlotRotateZ();
    scene.*row.pOpen = 1;
    const bool fights = scene.m_iHeroTab == GetSave<CXFileIOOptionsExt>()->m_iBattleFamily;
    scene.m_iNewDeckTab[0] = fights ? -1 : scene.m_iHeroTab;
  }
  GetMouse()->Release();
  CXMusic::OnPlayWave(kWaveClick);
}

void TellNotOwned() { GetBattleUI()->AddToast(GameText(kTextRefusals, 0)); }

bool OwnsHero(int hero) { return GetUnitLevel(kHeroes, hero).bBuy != 0; }

}  // namespace

void CXGameUIBattleMiniShop::MovePowerUpEquip(PVRTVec3 anchor, int family, int unit, int owned) {
  Scene& scene = *GetGameUIScene();
  if (scene.IsMainMenuUnlocked(kSuitRow.iHubButton) == 0) return;
  const int* place = FindTappedPlace(GetWornPlaces(kSuitKind, {family, unit}), anchor);
  if (place == nullptr) return;
  SelectItem(scene, kSuitRow, *place);
  if (family == 0 && IsOfKind(kSuitKind, *place)) ScrollToSuit(scene, *place);
  OpenScreen(scene, kSuitRow);
  if (owned == 0) TellNotOwned();
}

void CXGameUIBattleMiniShop::MoveEquipMechanic(PVRTVec3 anchor, int family, int unit) {
  Scene& scene = *GetGameUIScene();
  if (scene.IsMainMenuUnlocked(kMechanicRow.iHubButton) == 0) return;
  const int* place = FindTappedPlace(GetWornPlaces(kMechanicKind, {family, unit}), anchor);
  if (place == nullptr) return;
  SelectItem(scene, kMechanicRow, *place);
  OpenScreen(scene, kMechanicRow);
  if (!OwnsHero(unit)) TellNotOwned();
}

// The card of the machine leads to its pilot.
void CXGameUIBattleMiniShop::MoveEquipPilot() {
  if (m_iID != kUnitFamilies[kHeroes].iFirstCard + kMachineHero ||
      !IsClicked(m_pButton[8], {ui_battle02, 3, 4, {820, 355}, 0.5f}))
    return;
  CXMusic::OnPlayWave(kWaveClick);
  if (!OwnsHero(kMachineHero) || !OwnsHero(kPilotHero)) TellNotOwned();
  GetGameUIScene()->m_iMenuPilot = 1;
}
