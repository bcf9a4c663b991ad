#pragma once

#include <memory>
#include <vector>

#include "data/item_ids.h"
#include "data/unit_families.h"
#include "platform/vectors.h"

class CXGameUIBattleMiniShop;

// Element lists of the hub, by index of m_pvShopPlayer.
enum ShopSelect {
  ID_SHOPSELECT_HEROES,
  ID_SHOPSELECT_DROIDS,
  ID_SHOPSELECT_BUGS,
  ID_SHOPSELECT_DEVILS,
  ID_SHOPSELECT_DECK_HEROES,
  ID_SHOPSELECT_DECK_DROIDS,
  ID_SHOPSELECT_DECK_BUGS,
  ID_SHOPSELECT_DECK_DEVILS,
  ID_SHOPSELECT_DECK_NEW01,
  ID_SHOPSELECT_DECK_NEW02,
  ID_SHOPSELECT_HUB,
  ID_SHOPSELECT_PANELS,
  ID_SHOPSELECT_VERSION,
  ID_SHOPSELECT_TOOLS,
  ID_SHOPSELECT_FACTORY,
  ID_SHOPSELECT_SUITS,
  ID_SHOPSELECT_MECHANIC,
  ID_SHOPSELECT_COSTUME,
  ID_SHOPSELECT_BATTLESHIP,
  ID_SHOPSELECT_WEAPONS,
  ID_SHOPSELECT_COUNT
};

// Kinds of selection: one remembered card each.
enum SelectKind {
  kSelectHero,
  kSelectDroid,
  kSelectBug,
  kSelectDevil,
  kSelectTools,
  kSelectBattleShip,
  kSelectWeapon,
  kSelectFactory,
  kSelectSuits,
  kSelectCostume,
  kSelectMechanic,
  kSelectKinds
};

// The list that the upgrade screens show beside their panel.
enum MenuList {
  kKeepMenuList = -1,  // a screen without one
  kToolsList,
  kFactoryList,
  kSuitsList,
  kCostumesList,
  kShipsList,
  kWeaponsList,
  kMechanicsList,
};

// Hub, lists and selections.
struct XSceneHub {
  // Lists 0 to 3 link the cards of m_pvShopUnits, the others own their elements.
  std::vector<CXGameUIBattleMiniShop*> m_pvShopPlayer[ID_SHOPSELECT_COUNT];
  std::vector<std::unique_ptr<CXGameUIBattleMiniShop>> m_pvShopUnits;

  int m_iMiniShopSelectID = 99;
  CXGameUIBattleMiniShop* m_pMiniShopSelect = nullptr;
  int m_iSelectID[kSelectKinds] = {99,         319,    332,           345,
                                   kToolGold,  194,    kFirstWeapon,  kFirstFactoryItem,
                                   kFirstSuit, 120000, kFirstMechanic};
  int m_iLastSelectID[kSelectKinds] = {99,         319,    332,           345,
                                       kToolGold,  194,    kFirstWeapon,  kFirstFactoryItem,
                                       kFirstSuit, 120000, kFirstMechanic};
  int m_iMainMenuPageSave = 0;
  int m_iMiniShopSelectSaveID = 99;
  int m_bToolsResumeSelect = 0;
  int m_iMenuList = kToolsList;
  PVRTVec3 m_vShopScroll[kSelectKinds] = {};

  // Requests to scroll a list to a card: counter, position
  int m_iHeroListScroll[2] = {};
  int m_iDevilListScroll[2] = {};
  int m_iScrollToCount = 0;
  int m_iScrollToNumber = 0;

  int m_bSelectInDeck[4] = {};
  int m_piHeroCardOrder[kHeroCount] = {};
  int m_iNewDeckTab[2] = {-1, -1};
  int m_iDeckDragID[6] = {};
  PVRTVec3 m_vDeckDragOrigin[6] = {};
  PVRTVec3 m_vDeckDragPoint[6] = {};
  float m_fDeckMinX = 215;
  float m_fDeckMaxX = 908;
  CXGameUIBattleMiniShop* m_pSelectedDeckSlot = nullptr;
  int m_iBattleSlotHint = 0;
  int m_iDeckBPreview = 0;
  int m_iDeckAlertBlink = 0;
  int m_iHeroLabelBlink = 0;
  int m_iSuitsEquipState = 0;
  int m_iMechanicEquipState = 0;
  int m_iAnswerFlash = 0;
  int m_iUpgradeGuideStep = 0;
  int m_iFactoryStep = 0;
  int m_iFieldPlayLevel = 0;  // for which the hub's field was built
  int m_iPreviewReload = 0;
  int m_bBattleShipConfirm = 0;
  int m_iFreeRewardTick = 0;
  int m_iFreeRewardCount = 0;
};
