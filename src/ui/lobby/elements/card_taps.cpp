/*
 * Handles taps on unit cards and item cards. Both kinds of tap are first checked against the
 * card's flags, then make the card the scene's mini shop selection, which the panel headers buy
 * from, and are remembered under a kind found from the card's id range. What follows depends on
 * the kind, such as wearing a costume or ending a guide step.
 */
#include <algorithm>
#include <iterator>

#include "app/mouse.h"
#include "app/music.h"
#include "app/system_basic.h"
#include "data/file_io.h"
#include "data/item_ids.h"
#include "data/unit_families.h"
#include "ui/battle/battle_ui.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/scene.h"
#include "ui/battle/stage/stage.h"
#include "ui/lobby/elements/deck_rows.h"
#include "ui/lobby/elements/element_blocks.h"
#include "ui/lobby/elements/element_catalogue.h"
#include "ui/lobby/elements/element_step.h"
#include "ui/lobby/elements/mini_shop.h"
#include "ui/lobby/selection_save.h"
#include "ui/widgets/popup.h"

namespace {

using Element = CXGameUIBattleMiniShop;

// Cards that the guide of the first stages leads to: a tap ends its step.
constexpr int kGuideHero = 151, kGuideHeroStep = 1;
constexpr int kGuideItemStep = 2;

// Card 151 moves the progress from 1 to 2, and the radar card moves it from 2 to 3. At any other
// progress a tap changes and saves nothing.
void EndGuideStep(int id, int card, int step) {
  int& progress = GetSave<CXFileIOOptionsExt>()->m_iLobbyProgress;
  if (id != card || progress != step) return;
  progress = step + 1;
  StoreSave<CXFileIOOptionsExt>();
}

bool TakesTaps(Element& card) {
  if (card.m_bSelectable != 0 && card.m_bTouchable != 0) return card.m_bEnabled != 0;
  card.m_pButton[0].m_iPress = 0;
  return false;
}

void Select(XElementStep& step) {
  step.scene.m_iMiniShopSelectID = step.element.m_iID;
  step.scene.m_pMiniShopSelect = &step.element;
  // Closes the power-up page, so the next header press offers the unit itself and not a power-up.
  step.scene.m_iMenuPowerUp = 0;
  CXMusic::OnPlayWave(kWaveClick);
}

void Remember(XElementStep& step, SelectKind kind) {
  RememberSelection(step.scene, kind, step.element.m_iID);
}

// --- Units ---

int FamilyOfCard(int id) {
  // The end is excluded: 13 cards from 100 on cover 100 to 112. Without a match the result is the
  // table's length, which is no valid row.
  const auto family = std::find_if(
      std::begin(kUnitFamilies), std::end(kUnitFamilies),
      [id](const auto& row) { return id >= row.iFirstCard && id < row.iFirstCard + row.iCount; });
  return static_cast<int>(family - std::begin(kUnitFamilies));
}

// In a pause only units that fight in this battle can be looked at.
bool IsOutOfBattle(const XElementStep& step, int family) {
  if (!step.bPause || step.scene.m_iHeroTab == GetSave<CXFileIOOptionsExt>()->m_iBattleFamily)
    return false;
  const XUnitFamily& row = kUnitFamilies[family];
  // Card ids and slot codes run in parallel: a family's third card has the code iFirstSlot + 2.
  return !IsInFrontDeck(step.scene, row.iFirstSlot + step.element.m_iID - row.iFirstCard);
}

// The rows behind the front stop turning.
void StopRowFlips(CXGameUIScene& scene) {
  const int baseDeck = ID_SHOPSELECT_DECK_HEROES + std::clamp(scene.m_iHeroTab, 0, 3);
  for (const int list : {baseDeck, +ID_SHOPSELECT_DECK_NEW01, +ID_SHOPSELECT_DECK_NEW02})
    for (Element* slot : scene.m_pvShopPlayer[list]) {
      // Relies on the slots behind the front being listed first. The break ends this list only.
      if (slot->m_iStackLevel == 0) break;
      // DrawSelected counts this mark up, slides the slot up to 4 and fades its frame from 6, so 0
      // starts that over.
      slot->m_iRowEndMark = 0;
    }
}

// --- Items ---

struct ItemKind {
  const XElementRange& range;
  SelectKind eKind;
};
const ItemKind kItemKinds[] = {{kToolCards, kSelectTools},       {kShipCards, kSelectBattleShip},
                               {kWeaponCards, kSelectWeapon},    {kFactoryCards, kSelectFactory},
                               {kSuitCards, kSelectSuits},       {kCostumeCards, kSelectCostume},
                               {kMechanicCards, kSelectMechanic}};

void WearCostume(XElementStep& step) {
  // Each hero has two costumes in a row: offset 7 is hero 3, costume 1.
  const int number = step.element.m_iID - kCostumeCards.iFirst;
  const int hero = number / 2, costume = number % 2;
  if (hero != step.scene.m_iSelectID[kSelectHero] - kHeroCards.iFirst ||
      GetSave<CXFileIOCostumeEquip>()->m_XCostumeEquip[0][hero].XCostume[costume].bBuy == 0)
    return;
  GetSave<CXFileIOGameExt>()->m_XPlayerLevelIO[kLevelHeroes][hero].XParts[5].fLV =
      static_cast<float>(costume);
  StoreSave<CXFileIOGame>();
  StoreSave<CXFileIOGameExt>();
}

void FollowUp(XElementStep& step, SelectKind kind) {
  switch (kind) {
    case kSelectBattleShip: GetGameUIStage()->SetBaseStatLV(); break;
    case kSelectFactory: EndGuideStep(step.element.m_iID, kFactoryRadar, kGuideItemStep); break;
    case kSelectSuits: step.scene.m_iSuitsEquipState = 0; break;
    case kSelectCostume: WearCostume(step); break;
    case kSelectMechanic: step.scene.m_iMechanicEquipState = 0; break;
    default: break;
  }
}

}  // namespace

bool PressUnitCard(XElementStep& step) {
  if (!TakesTaps(step.element)) return false;
  const int family = FamilyOfCard(step.element.m_iID);
  if (family > kSelectDevil) return false;  // a locked card behind the last unit
  // Checked before Select, so a refused tap leaves the previous selection in place.
  if (IsOutOfBattle(step, family)) {
    GetBattleUI()->AddToast(GameText(kTextRefusals, 1));
    return false;
  }
  Select(step);
  // The cast needs the rows of kUnitFamilies to stand in the order of the SelectKind values.
  Remember(step, static_cast<SelectKind>(family));
  StopRowFlips(step.scene);
  EndGuideStep(step.element.m_iID, kGuideHero, kGuideHeroStep);
  return false;
}

bool PressItemCard(XElementStep& step) {
  if (!TakesTaps(step.element)) return false;
  // Selecting comes before the kind is known, so a card in no range, or a weapon with m_bClipTest
  // at 0, is selected but not remembered.
  Select(step);
  const auto kind =
      std::find_if(std::begin(kItemKinds), std::end(kItemKinds), [&](const ItemKind& row) {
        return step.element.m_iID >= row.range.iFirst && step.element.m_iID <= row.range.iLast;
      });
  if (kind == std::end(kItemKinds)) return false;
  if (kind->eKind == kSelectWeapon && step.element.m_bClipTest == 0) return false;
  Remember(step, kind->eKind);
  FollowUp(step, kind->eKind);
  return false;
}
