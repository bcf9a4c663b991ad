#include "ui/lobby/heroes_screen.h"

#include <algorithm>

#include "app/engine.h"
#include "app/mouse.h"
#include "app/music.h"
#include "app/system_basic.h"
#include "app/systems.h"
#include "app/view_entry.h"
#include "data/file_io.h"
#include "data/game_params.h"
#include "data/game_singletons.h"
#include "data/layout.h"
#include "data/sheet_ids.h"
#include "data/unit_families.h"
#include "render/render2d.h"
#include "ui/battle/battle_ui.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/scene.h"
#include "ui/battle/scene_buttons.h"
#include "ui/battle/stage/stage.h"
#include "ui/lobby/elements/deck_rows.h"
#include "ui/lobby/elements/element_catalogue.h"
#include "ui/lobby/elements/mini_shop.h"
#include "ui/lobby/wearer_screen.h"
#include "ui/shop/shop.h"
#include "ui/widgets/popup.h"
#include "ui/widgets/sheet_button.h"
#include "ui/widgets/window_parts.h"

namespace {

using Scene = CXGameUIScene;
using Slot = CXGameUIBattleMiniShop;

constexpr int kFirstPlayableFrame = 4;  // the hint and the offer let the screen show itself first

bool IsTabOpen(Scene& scene, int family) {
  switch (family) {
    case kDroids: return scene.IsTabsDroidsUnlock() != 0;
    case kBugs: return scene.IsTabsBugsUnlock() != 0;
    case kDevils: return scene.IsTabsDevilsUnlock() != 0;
    default: return true;
  }
}

// The guide through the first level wants the first hero.
bool IsGuided(const Scene& scene) {
  return scene.m_iUpgradeGuideStep == 1 || scene.m_iUpgradeGuideStep == 2;
}

void StartBlink(int& blink) {
  if (blink == 0) blink = 1;
}

// --- Opening ---

void HoldSelection(Scene& scene) {
  const XUnitFamily& units = kUnitFamilies[std::clamp(scene.m_iHeroTab, 0, 3)];
  scene.m_iMiniShopSelectID =
      std::clamp(scene.m_iMiniShopSelectID, units.iFirstCard, units.iFirstCard + units.iCount - 1);
}

void LoadNewDeckSheet(Scene& scene) {
  scene.LoadWindowSheet(kSheetHeroes, "ui_battle08", "ui_battle08");
}

void Load(Scene& scene) {
  if (Options().m_iNewDeckStage != 0 || Options().m_iNewDeck01 != 0) LoadNewDeckSheet(scene);
  LoadShownUnits(scene);
  GetMouse()->Release();  // who touches now still means what lay below
}

// --- Tabs ---

void ShowTab(Scene& scene, int family) {
  scene.m_iMiniShopSelectID = scene.m_iLastSelectID[family];
  scene.m_iHeroTab = Params().m_XGameVSPlayer[0][0].iType = family;
  scene.m_iMenuPowerUp = 0;
  scene.m_iDeckAlertBlink = scene.m_iSuitsEquipState = 0;
  scene.m_iNewDeckTab[0] = scene.m_iNewDeckTab[1] = -1;
}

// A new deck in front takes the units of any family, so that the one that fights stays.
bool ChooseForNewDeck(Scene& scene, int family) {
  constexpr int kMostHints = 3;
  for (const int deck : {0, 1}) {
    if (!IsRowInFront(scene, kNewDeckRow + deck)) continue;
    scene.m_iNewDeckTab[deck] = family != GetBattleFamily() ? family : -1;
    if (deck == 0 && scene.m_iNewDeckTab[0] >= 0 && Options().m_iDeckHintCount < kMostHints) {
      GetBattleUI()->AddToast(GameText(kTextHeadings, 26));
      ++Options().m_iDeckHintCount;
    }
    return true;
  }
  return false;
}

// A locked family can be looked at, but doesn't fight.
void ChooseFamily(Scene& scene, int family) {
  ShowTab(scene, family);
  if (family == kDevils) {
    Registry().m_bAlertDevils = 0;
    Options().m_iDevilsVisited = 1;
  }
  if (ChooseForNewDeck(scene, family) || !IsFamilyOpen(scene, family)) return;
  Options().m_iBattleFamily = family;
  StoreSave<CXFileIOOptionsExt>();
}

void MoveTabs(Scene& scene) {
  for (const XFamilyTab& tab : GetFamilyTabs(scene)) {
    if (!IsTapped(tab.plate)) continue;
    const bool title = tab.iFamily == GetBattleFamily();
    if (scene.m_bPause != 0 || IsGuided(scene) || (title && scene.m_iHeroTab == tab.iFamily))
      return;
    if (title)
      ShowTab(scene, tab.iFamily);
    else
      ChooseFamily(scene, tab.iFamily);
    CXMusic::OnPlayWave(kWaveClick);
    return;
  }
}

// --- New decks ---

// A purchase kind that no store order has taken along would turn the next order into a deck.
void BuyNewDeck() {
  // Store products by the price in whole dollars
  constexpr int kProducts[10] = {38, 38, 43, 39, 39, 40, 40, 41, 41, 42};
  const int price = Params().m_iGameParams[PARAM_DECK_PRICE];
  if (price < 0 || price >= 10) return;
  CXGameUIShop& shop = *GetBattleUI()->m_pGameUIShop;
  shop.m_iInAppPurpose = 1;
  shop.m_iSendInAppIndex = kProducts[price];
  shop.OnSetSendInApps();
}

void MoveDecks(Scene& scene) {
  for (const int row : {std::clamp(scene.m_iHeroTab, 0, 3), kNewDeckRow, kNewDeckRow + 1}) {
    const auto slots = GetDeckSlots(scene, row);  // a slot may rebuild the lists
    for (Slot* slot : slots) slot->OnTransform();
  }
}

// With enough heroes for a second deck, the player learns of it.
void BeginNewDeckHint(Scene& scene) {
  constexpr int kStages = 2, kHeroesOfADeck = 8;
  if (Options().m_iNewDeckStage != 0 || scene.m_iHeroTab != kHeroes ||
      Registry().m_iTutorial != 0 || Params().GetClearedStages() < kStages ||
      CountOwnedUnits(kHeroes) < kHeroesOfADeck)
    return;
  Options().m_iNewDeckStage = 1;
  LoadNewDeckSheet(scene);
}

// --- Closing ---

// True when the back key only ends an offer.
bool EndOffer(Scene& scene) {
  if (Options().m_iNewDeckStage == 2) {
    int& purpose = GetBattleUI()->m_pGameUIShop->m_iInAppPurpose;
    if (purpose == 1) purpose = 0;
    if (Options().m_iNewDeck01 == 0 && IsRowInFront(scene, kNewDeckRow)) {
      scene.ResetNewDeckPosition();
      return true;
    }
  }
  const bool open = scene.m_iDeckBPreview != 0;
  scene.m_iDeckBPreview = 0;
  return open;
}

void TellMissingUnits(Scene& scene, int family) {
  constexpr int kFirstRefusal = 9;
  GetBattleUI()->AddToast(GameText(kTextWaves, kFirstRefusal + family));
  StartBlink(scene.m_iDeckAlertBlink);
  for (const int row : {family, kNewDeckRow, kNewDeckRow + 1})
    for (Slot* slot : GetDeckSlots(scene, row))
      if (slot->m_iStackLevel == 0 && slot->m_bSlotInUse == 0) slot->m_bSlotMark = 1;
}

// The player leaves with a family that can fight.
bool MayLeave(Scene& scene, int shown) {
  if (Registry().m_iTutorial != 0 || Params().GetClearedStages() == 0 || scene.m_iBattleTick != 0 ||
      Params().m_iGameMode == MODE_SHARK)
    return true;
  if (!IsFamilyOpen(scene, shown)) return false;
  if (CountOwnedUnits(shown) != 0) return true;
  TellMissingUnits(scene, shown);
  return false;
}

void EndGuide(Scene& scene) {
  if (!IsGuided(scene)) return;
  scene.m_iUpgradeGuideStep = 3;
  if (scene.m_bUITutorialShort == 0 || scene.m_bPause == 0) return;
  scene.ResetUIPause();
  CXMusic::GetInstPtr()->PauseMusic(0);
}

// A shark battle goes on below the screen: its buttons follow the decks.
void FollowDecks(Scene& scene) {
  if (Params().m_iGameMode != MODE_SHARK || scene.m_iBattleTick == 0 || scene.m_iMenuSuits != 0)
    return;
  scene.ResetDeckRows();
  scene.OnLoadBattlePlayer();
  scene.OnLoadWeapons();
}

void Close(Scene& scene) {
  EndDeckDrags(scene);
  if (EndOffer(scene)) return;
  const int shown = std::clamp(scene.m_iHeroTab, 0, 3);
  ShowTab(scene, GetBattleFamily());
  scene.m_iAnswerFlash = 0;
  if (!MayLeave(scene, shown)) return;
  scene.m_iMenuHero = 0;
  FollowDecks(scene);
  GetBattleUI()->m_bEventPackAnswer = 0;
  EndGuide(scene);
  StoreSave<CXFileIOOptionsExt>();
  StoreSave<CXFileIOGameExt>();
  StoreSave<CXFileIOGameMaxLV>();
  EndUpgradeScreen();
  scene.ReleaseWindowSheet(kSheetHeroes);
  scene.ResetNewDeckPosition();
}

// --- Cards ---

// A locked family comes with a pack of the shop. The packs of droids and bugs share a page.
void OfferFamily(Scene& scene) {
  constexpr struct { int iProduct, iSlot; } kPacks[4] = {{0, 0}, {45, 0}, {46, 2}, {15, 0}};
  if (IsFamilyOpen(scene, scene.m_iHeroTab) ||
      !IsClicked(scene.m_pButtons[kPressFamilyPack], kFamilyPackButton))
    return;
  CXGameUIShop& shop = *GetBattleUI()->m_pGameUIShop;
  shop.ShowGamePack(kPacks[scene.m_iHeroTab].iProduct);
  shop.m_iGameCardIndex = kPacks[scene.m_iHeroTab].iSlot;
  scene.ResetGetColonyBonus();
  CXMusic::OnPlayWave(kWaveBack);
}

// A finger that holds a deck slot doesn't move the cards.
bool AreDecksHeld(const Scene& scene) {
  return scene.m_vDeckSwipe.x != 0 || scene.m_vDeckSwipe.y != 0 ||
         std::any_of(std::begin(scene.m_iDeckDragID), std::end(scene.m_iDeckDragID),
                     [](int held) { return held != 0; });
}

void MoveUnits(Scene& scene) {
  XCardList cards = GetUnitCards(scene, scene.m_iHeroTab);
  if (AreDecksHeld(scene)) cards.vDragArea = {0, 0, 0, 0};
  const float moved = DragCards(scene, cards);
  OfferFamily(scene);
  MoveHeaders(scene, {kHeroesHeader, 0});
  MoveCards(scene, cards, moved != 0);
}

}  // namespace

std::vector<XFamilyTab> GetFamilyTabs(CXGameUIScene& scene) {
  constexpr XSheetFrame kPlate{ui_shop14, 0, 7, {85, 40}, 0.8f};
  PVRTVec4 box{0, 0, 0, 0};
  CXRender2D::GetCollideBox(Scene::GetSheet(kPlate.iSheet), kPlate.iMotion, kPlate.iFrame,
                            {1, 1, 1}, box);
  XFamilyTab title{GetBattleFamily(), kPlate};
  title.plate.vPos.x += static_cast<float>(static_cast<int>(box.z / 2)) * kPlate.fScale;
  std::vector<XFamilyTab> tabs{title};
  if (scene.m_bPause != 0) return tabs;
  float x = 175;
  for (int family = 0; family < 4; ++family) {
    if (family == title.iFamily || !IsTabOpen(scene, family)) continue;
    x += 90;
    XFamilyTab tab{family, kPlate};
    tab.plate.vPos.x = x;
    tab.plate.fScale = 0.5f;
    tabs.push_back(tab);
  }
  return tabs;
}

XCardList GetUnitCards(CXGameUIScene& scene, int family) {
  constexpr int kNever = 1000;  // no menu has this number: the few cards of these families rest
  static int noRequest[2];
  XCardList list;
  list.eKind = static_cast<SelectKind>(family);
  list.iCards = ID_SHOPSELECT_HEROES + family;
  list.vDragArea = g_vMenuArea01;
  if (family == kHeroes) {
    list.pScrollTo = scene.m_iHeroListScroll;
  } else if (family == kDevils) {
    list.pScrollTo = scene.m_iDevilListScroll;
    if (scene.IsPlayerDevilzUnlock() == 0) list.vDragArea = {0, 0, 0, 0};
  } else {
    list.pScrollTo = noRequest;
    list.iOnlyOnMenu = kNever;
  }
  return list;
}

bool IsNewDeckHinted(const CXGameUIScene& scene) {
  return Options().m_iNewDeckStage == 1 && scene.m_iHeroTab == kHeroes;
}

bool IsNewDeckOffered(CXGameUIScene& scene) {
  return Options().m_iNewDeckStage == 2 && Options().m_iNewDeck01 == 0 &&
         IsRowInFront(scene, kNewDeckRow);
}

// While a new deck is shown to the player only the decks take touches, and the way out.
void CXGameUIScene::OnMoveMainMenuHero() {
  if (GetView()->IsNextView() != 0 || m_iMenuHero == 0 || RefreshCostumes(*this)) return;
  if (m_iMenuHero == 1) {
    HoldSelection(*this);
    ++m_iMenuHero;
    return;
  }
  if (m_iMenuHero == 2) Load(*this);
  ++m_iMenuHero;
  const bool offered = IsNewDeckOffered(*this);
  const bool introduced = m_iMenuHero > kFirstPlayableFrame && (offered || IsNewDeckHinted(*this));
  if (introduced) {
    MoveDecks(*this);
  } else {
    OnMoveBattleSlot();
    OnMoveBuyBattleNewDeck();
  }
  MoveBuyBattleNewDeck();
  if (IsWindowClosed(*this, kBackButton)) {
    Close(*this);
    return;
  }
  if (introduced) {
    if (offered && IsClicked(m_pButtons[kPressBuyNewDeck01], kBuyNewDeckButton)) BuyNewDeck();
    return;
  }
  if (m_iDeckBPreview != 0) return;
  MoveTabs(*this);
  MoveUnits(*this);
  MoveDecks(*this);
  SetPlayerBaseLV();
  SetPlayerSuitsLV();
  GetBattleUI()->m_pGameUIShop->OnMoveMiniShop();
  BeginNewDeckHint(*this);
}
