#include "ui/lobby/wearer_screen.h"

#include <algorithm>
#include <cmath>
#include <iterator>
#include <utility>

#include "app/engine.h"
#include "app/mouse.h"
#include "app/music.h"
#include "app/surface.h"
#include "app/system_basic.h"
#include "app/systems.h"
#include "app/view_entry.h"
#include "data/file_io.h"
#include "data/game_params.h"
#include "data/game_singletons.h"
#include "data/sheet_ids.h"
#include "data/unit_families.h"
#include "render/font_manager.h"
#include "render/render2d.h"
#include "ui/battle/battle_ui.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/production/unit_power.h"
#include "ui/battle/scene.h"
#include "ui/battle/scene_buttons.h"
#include "ui/battle/stage/stage.h"
#include "ui/lobby/elements/deck_rows.h"
#include "ui/lobby/elements/mini_shop.h"
#include "ui/lobby/selection_save.h"
#include "ui/shop/shop.h"
#include "ui/widgets/popup.h"

namespace {

using Element = CXGameUIBattleMiniShop;
using Scene = CXGameUIScene;

constexpr XSheetFrame kReset{ui_battle09, 2, 1, {300, 575}, 0.7f};

bool IsTab(int family) { return family >= 0 && family <= 3; }

bool IsOwned(const XOwnUnit& unit) { return GetUnitLevel(unit.iFamily, unit.iUnit).bBuy != 0; }

// --- Stepping through the units ---

// The cards of a family in the order of its list. Heroes without a stat record have none.
std::vector<int> GetCards(const Scene& scene, int family) {
  std::vector<int> cards;
  const XUnitFamily& row = kUnitFamilies[family];
  for (int unit = 0; unit < row.iCount; ++unit) {
    const int card = family == 0 ? scene.m_piHeroCardOrder[unit] : row.iFirstCard + unit;
    if (FindUnitOfCard(card).iFamily == family) cards.push_back(card);
  }
  return cards;
}

// On to the next unit that the player owns; without one, to the next.
void StepUnit(Scene& scene, int direction) {
  const int family = scene.m_iHeroTab;
  if (!IsTab(family)) return;
  const std::vector<int> cards = GetCards(scene, family);
  if (cards.empty()) return;
  const int count = static_cast<int>(cards.size());
  const auto shown = std::find(cards.begin(), cards.end(), scene.m_iSelectID[family]);
  const int from = shown != cards.end() ? static_cast<int>(shown - cards.begin()) : 0;
  const auto ahead = [&](int steps) {
    return cards[static_cast<size_t>((from + direction * steps % count + count) % count)];
  };
  int steps = 1;
  while (steps <= count && !IsOwned(FindUnitOfCard(ahead(steps)))) ++steps;
  RememberSelection(scene, family, ahead(steps <= count ? steps : 1));
}

XSheetFrame Arrow(const XWearerScreen& screen, int side) {
  return {
      ui_shop14, 3, 1 + side, {786 + screen.fShift + 200 * static_cast<float>(side), 270}, 0.7f};
}

int TappedArrow(Scene& scene, const XWearerScreen& screen) {
  for (const int side : {0, 1})
    if (IsTapped(Arrow(screen, side))) {
      scene.m_iSuitsEquipState = scene.m_iMechanicEquipState = 0;
      CXMusic::OnPlayWave(kWaveClick);
      return side == 0 ? -1 : 1;
    }
  return 0;
}

// One finger goes on by one unit, however long its way is.
int SwipeDirection(Scene& scene, const XWearerScreen& screen) {
  const PVRTVec2 pos{760 + screen.fShift, 120}, size{250, 280};
  CXButton& figure = scene.m_pButtons[kPressFigure];
  int& swiped = figure.m_iHold;
  if (GetMouse()->IsTouched(ID_TOUCH_BEGAN, {0, 0}, CXSurface::GetSize()) == 1) swiped = 0;
  XTouchControl touch;
  if (GetMouse()->IsTouched(ID_TOUCH_MOVED, pos, size, &touch) != 1) return 0;
  const float step = (touch.m_vPos.x - touch.m_vPrevPos.x) * 1.65f;
  if (std::abs(step) <= 5) return 0;
  figure.Reset();
  if (std::exchange(swiped, 1) != 0) return 0;
  return step < 0 ? 1 : -1;
}

// --- New decks ---

// The new deck in front shows this family's units from now on, unless that one fights anyway.
void MarkFrontDeck(Scene& scene, int deck, int family) {
  if (IsRowInFront(scene, kNewDeckRow + deck))
    scene.m_iNewDeckTab[deck] = family == GetBattleFamily() ? -1 : family;
}

// Decks are searched by the unit's number alone, whatever its family. The first of a family never
// counts.
bool HoldsNumber(Scene& scene, int deck, int number) {
  const auto& slots = GetDeckSlots(scene, kNewDeckRow + deck);
  return number > 0 && std::any_of(slots.begin(), slots.end(), [number](const Element* slot) {
           const XUnitFamily* family = FamilyOfDeckCode(slot->m_iSlotUnit);
           return family != nullptr && slot->m_iSlotUnit - family->iFirstSlot == number;
         });
}

bool IsInSavedDeck(int row, int code) {
  const XBattleSlot(&deck)[8] = GetSave<CXFileIOGameExt>()->m_XBattleSlot[GetDeckRow(row).iSaved];
  return std::any_of(std::begin(deck), std::end(deck), [code](const XBattleSlot& slot) {
    return slot.bOpen != 0 && slot.iDeckID == code;
  });
}

bool Fights(const XOwnUnit& unit) {
  const int code = kUnitFamilies[unit.iFamily].iFirstSlot + unit.iUnit;
  return (unit.iFamily == GetBattleFamily() && IsInSavedDeck(unit.iFamily, code)) ||
         IsInSavedDeck(kNewDeckRow, code) || IsInSavedDeck(kNewDeckRow + 1, code);
}

// --- Cards ---

// The heroes screen opens with this unit, and at once: the hub must not flash between the two.
void GoToHeroes(Scene& scene, const XWearerScreen& screen) {
  const int family = scene.m_iHeroTab;
  scene.*screen.pOpen = 0;
  scene.m_iMenuHero = kUnseenFrames;
  if (family == GetBattleFamily()) scene.m_iNewDeckTab[0] = scene.m_iNewDeckTab[1] = -1;
  if (IsTab(family)) {
    scene.m_iMiniShopSelectID = scene.m_iLastSelectID[family];
    const XOwnUnit unit = FindUnitOfCard(scene.m_iMiniShopSelectID);
    if (unit.iFamily == family) ScrollToCard(scene, family, scene.m_iMiniShopSelectID);
    for (const int deck : {0, 1})
      if (HoldsNumber(scene, deck, unit.iUnit)) MarkFrontDeck(scene, deck, family);
  }
  EndUpgradeScreen();
}

void DrawShownUnit(const CXGameUIScene& scene, const XWearerScreen& screen) {
  const int family = scene.m_iHeroTab;
  if (!IsTab(family)) return;
  if (CountOwnedUnits(family) != 1)
    for (const int side : {0, 1}) DrawSheetFrame(Arrow(screen, side));
  const XOwnUnit unit = FindUnitOfCard(scene.m_iSelectID[family]);
  const bool fights = unit.iFamily == family && Fights(unit);
  CXRender2D::DrawString(ID_FONT_REGULAR_NO_OUTLINE, GameText(kTextCaptions, fights ? 20 : 10),
                         {890 + screen.fShift, 370}, 35, {1, 1, 1}, TextHAlignment::center,
                         TextVAlignment::center);
}

// --- Buttons for what is worn ---

// The shop and the pause cover both buttons.
bool IsCovered(Scene& scene) {
  return GetView()->IsNextView() != 0 || GetBattleUI()->m_pGameUIShop->IsOpen() ||
         scene.IsOpenMenuForPause() != 0;
}

XOwnUnit GetChosenWearer(Scene& scene, const XWearerScreen& screen) {
  const int open = scene.*screen.pOpen;
  if (IsCovered(scene) || scene.m_iPreviewReload != 0 || open == 1 || open == 2) return {};
  const int first = screen.kind.iFirst;
  return FindWearer(screen.kind, std::clamp(scene.m_iLastSelectID[screen.eSelect], first,
                                            first + screen.iPictures - 1));
}

bool IsAnyWorn(const XEquipmentKind& kind) {
  const auto& items = GetSave<CXFileIOGameEquip>()->m_XGameEquipItems[kind.iPage];
  return std::any_of(items, items + kind.iCount, [](const XGameEquipItems& item) {
    return item.bBuy != 0 && item.iWearer != 0;
  });
}

}  // namespace

bool MoveShownUnit(CXGameUIScene& scene, const XWearerScreen& screen) {
  int direction = TappedArrow(scene, screen);
  const int swipe = SwipeDirection(scene, screen);
  if (direction == 0) direction = swipe;
  if (direction != 0) StepUnit(scene, direction);
  const bool tapped = GetMouse()->IsButton(&scene.m_pButtons[kPressFigure],
                                           {825 + screen.fShift, 120}, {125, 280}, 1, 0) == 1;
  if (!tapped || direction != 0) return true;
  GoToHeroes(scene, screen);
  return false;
}

void DrawAboveCards(const CXGameUIScene& scene, const XWearerScreen& screen) {
  DrawSheetFrame({ui_battle09, 0, 2, {screen.fListX, 508}, 0.76f});
  DrawSheetFrame({ui_battle09, 0, 3, {screen.fListX, 114}, 0.76f});
  DrawShownUnit(scene, screen);
}

void MoveWearerButton(CXGameUIScene& scene, const XWearerScreen& screen) {
  if (GetChosenWearer(scene, screen).iFamily < 0) return;
  if (IsClicked(scene.m_pButtons[kPressWearer], {ui_battle09, 2, 1, screen.vWearerButton}) &&
      scene.m_pMiniShopSelect != nullptr)
    scene.m_pMiniShopSelect->MovePowerUpEquipPlayer();
}

void DrawWearerButton(CXGameUIScene& scene, const XWearerScreen& screen) {
  const XOwnUnit wearer = GetChosenWearer(scene, screen);
  if (wearer.iFamily < 0) return;
  const CXButton& button = scene.m_pButtons[kPressWearer];
  const PVRTVec2& at = screen.vWearerButton;
  DrawSheetButton(button, {ui_battle09, 2, 1, at});
  const float scale = 0.5f * GetHeldScale(button);
  scene.OnDrawGameEquipPlayerIcon(wearer.iFamily, wearer.iUnit, {at.x, at.y, 0}, {0, 0, 0},
                                  {scale, scale, scale}, XRenderDESC::Zero());
}

void MoveResetButton(CXGameUIScene& scene, const XWearerScreen& screen) {
  if (!IsCovered(scene) && IsClicked(scene.m_pButtons[kPressWearerReset], kReset) &&
      IsAnyWorn(screen.kind))
    GetBattleUI()->Ask(screen.iResetPopUp, GameText(kTextCostumes, screen.iResetQuestion));
}

void DrawResetButton(CXGameUIScene& scene) {
  if (IsCovered(scene)) return;
  DrawSheetButton(scene.m_pButtons[kPressWearerReset], kReset);
  CXRender2D::DrawString(ID_FONT_REGULAR_NO_OUTLINE, GameText(kTextCaptions, 28), kReset.vPos, 25,
                         {1, 1, 1}, TextHAlignment::center, TextVAlignment::center);
}

void LoadShownUnits(CXGameUIScene& scene) {
  GetGameUIStage()->CreateSpritePlayerBodyID();
  if (scene.m_iBattleTick != 0)
    scene.OnLoadShopPlayer(scene.m_iHeroTab, 0);
  else
    scene.OnLoadShopPlayers();
}

void LoadWearerScreen(CXGameUIScene& scene, const XWearerScreen& screen) {
  scene.m_iMiniShopSelectID = scene.m_iLastSelectID[screen.eSelect];
  LoadShownUnits(scene);
}

void CloseWearerScreen(CXGameUIScene& scene) {
  scene.m_iNewDeckTab[0] = scene.m_iNewDeckTab[1] = -1;
  scene.m_iHeroTab = GetBattleFamily();
  scene.m_iMiniShopSelectID = scene.m_iLastSelectID[scene.m_iHeroTab];
}

void ShowUnit(CXGameUIScene& scene, const XOwnUnit& unit) {
  scene.m_iHeroTab = unit.iFamily;
  for (const int deck : {0, 1}) MarkFrontDeck(scene, deck, unit.iFamily);
  const int card = kUnitFamilies[unit.iFamily].iFirstCard + unit.iUnit;
  RememberSelection(scene, unit.iFamily, card);
  // A battle goes on with its own family, and has loaded no other.
  if (scene.m_iBattleTick == 0)
    Params().m_XGameVSPlayer[0][0].iType = unit.iFamily;
  else
    scene.OnLoadShopPlayer(unit.iFamily, 0);
  ScrollToCard(scene, unit.iFamily, card);
}
