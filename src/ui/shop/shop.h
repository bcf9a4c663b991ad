#pragma once

#include <memory>
#include <string>

#include "platform/vectors.h"

class CXButton;
struct VXSPRITE;

// The money counter of one currency, running towards the new amount.
struct XCashScroll {
  float fShown = 0;
  float fStep = 0;
  int iFrames = 0;
};

// Cards of the game-pack tab in the order of display.
inline constexpr int ID_GAME_EVENT_PACKS = 36;
inline constexpr int kCardsOnPage = 4;
extern const int c_iGameEventPackIndex[ID_GAME_EVENT_PACKS];

// The shop: gems, gold, game packs with cards and event packs, and free gems for ads. The battle
// UI's root owns it.
class CXGameUIShop {
 public:
  enum Tab { kClosed = 0, kGems = 1, kGold = 2, kGamePacks = 3, kFreeGems = 4, kSpeed3X = 5 };

  CXGameUIShop();
  virtual ~CXGameUIShop();

  // shop.cpp: the frame, in its order, and the tab bar
  void OnTransform();
  void OnRender2D();
  void Set(int tab);
  void Reset();
  void ResetGamePackSelected();
  bool IsOpen() const { return m_iShopTab != kClosed || m_iOptionOpen != 0; }
  bool IsSliding() const;  // the strip moves: its pages take no touches
  void ResetCashScroll();
  void ResetButtons();

  // purchase.cpp: a purchase is noted, sent to the store, and granted when that reports it
  void ChooseCard(int card);      // its highlight ends
  void BuyFromCard(int product);  // of the chosen game pack, whichever tab is open
  void OnSetSendInApps();
  void OnResetInApps();
  void OnSetCompleteInApps();

  // money_pages.cpp: gem and gold packs
  void OnMoveBuyMoney();
  void OnDrawGems();
  void OnDrawGold();

  // options_page.cpp
  void OnMoveOption();
  void OnDrawOption();

  // card_input.cpp, card_draw.cpp: game packs. A card is drawn and pressed with the same
  // arguments; its shape is the background frame, its slot the place on the page.
  void OnMoveGamePack();
  void OnMoveGameCard(PVRTVec3 pos, int shape, int slot, int card);
  void OnDrawGamePack();
  void OnDrawGameCard(PVRTVec3 pos, int shape, int slot, int card);
  void DrawLoadingCard(PVRTVec3 pos);
  void LoadUnits();  // of the open page, after a frame with its empty cards

  // speed_ads.cpp: game speed for watched ads
  void MoveGamePack2XADS();
  void MoveGamePack3XADS();
  void OnMoveGamePack2XADS();
  void OnMoveGamePack3XADS();

  // free_gems.cpp: gold and gems for watched ads
  void OnMoveFreeGems();
  void OnDrawFreeGems();

  // speed_offers.cpp: the window that sells 3X time, and its parts on the page of one pack
  void OnMoveGameSpeed3X();
  void OnDrawGameSpeed3X();
  void MoveGameSpeed2XButtons();
  void MoveGameSpeed3XButtons();
  void DrawGameSpeed2XButtons();
  void DrawGameSpeed3XButtons();
  void DrawGameSpeed3XTitle();

  // event_page.cpp: one pack in large
  void OnMoveEventPack();
  void OnDrawEventPack();
  void OnDrawButton();    // closing, and the money
  void OnDrawShopBack();  // the ground below

  // grants.cpp: what a game pack grants
  void SetBuyPlayer(int pack);
  void SetBuyPlayerLV(int hero, int level);
  void SetBuySuits(int pack);
  void SetBuySuitsLV(int suit, int level);
  void GamePackMineral(int value, int popup);
  void GamePackGold(float gold, float gems, float blackStones, int popup);
  void GamePackFactory(int count, int popup);
  void AddMoney(int kind, float amount);  // a GiftKind; the money bar counts up to it
  void AddFactoryItem(int item, int count);
  int IsBuyFactory();
  void SetBuyFactoryItem();  // selects the dearest one that the player lacks
  void OpenFactory();        // leads from the shop to new items on the factory screen

  // event_packs.cpp: offers of the day
  int GetGameEventIndexID(int product);
  void ShowGamePack(int product);  // opens the game packs at this one
  void SetShowEventPackBasic();
  void SetEventCashEnable();
  void SetShopEventPremiumPack();
  void SetShopEventHeroesPack();
  void OnDrawEventText();
  void OnMoveEventButtonSmall();
  void OnDrawEventButtonSmall();

  // prices.cpp: labels of the form "$ 1.99"
  void SetCountryCost(std::string& label);               // as the player reads it
  void SetCountryCost(int product, std::string& label);  // of a store product
  void SetSalesEventCost(std::string& label);            // while the premium packs are on sale
  std::string GetDollaToCost(float price);
  float SetBuyCashDiscount(float price);  // the regular price beside an offer

  // money_bar.cpp: the bar of hub and screens, and the small one of the battle
  void OnMoveMiniShop();
  void OnDrawMiniShop();
  void MoveGameMoneyMini(const PVRTVec3& pos, const PVRTVec3& slots);
  void DrawGameMoneyMini(const PVRTVec3& pos, const PVRTVec3& slots);

  int IsPlayGameVersion();  // the server knows a version above 1171
  int IsNewGameVersion();   // above 1172: the game is out of date
  void GetSystemMDay(int* month, int* day, int* year);

  static constexpr int kButtons = 41;
  std::unique_ptr<CXButton[]> m_pXButton;  // places: shop_buttons.h

  int m_iShopTab = kClosed;
  int m_iNextTab = 0;  // the back key reopens it after the game packs
  int m_iOptionOpen = 0;
  int m_iSendInAppIndex = -1;     // store product to buy now
  int m_iSendInAppTab = kClosed;  // the tab that sells it; closed: the open one
  int m_iWaitInAppIndex = -1;     // store product waiting for the player's yes
  int m_iWaitInAppElementID = 0;  // lobby element that asked for it
  int m_iLastAskElementID = 0;
  int m_iInAppPurpose = 0;  // 1 a product of the heroes screen, 2 a new battle deck
  int m_iGameCardIndex = 0;
  int m_iTick = 0;
  int m_iSaleDayFrom = 0;
  int m_iSaleDayTo = 0;
  int m_iEventPackID = c_iGameEventPackIndex[0];
  int m_iEventPackOpen = 0;
  int m_iEventPackIndex = 0;
  int m_iGamePackPage = 0;
  int m_iGamePackSelectedID = 0;
  int m_iGamePackSelected = 0;
  int m_iGameCardFocus = 0;
  int m_iFromSettings = 0;
  int m_iShopPlayerLoadStep = 0;
  int m_iWaitAdRequest = 0;
  int m_iSpriteIDShop = 0;
  int m_iSpriteIDOption = 0;
  VXSPRITE* m_pXSprite = nullptr;  // the sheet that the shop loads for itself
  XCashScroll m_XCashScroll[3];    // gold, gems, spare

  // The pages stand side by side on one strip, which slides to the open tab.
  PVRTVec3 m_vPos{568, 320, 0};
  PVRTVec3 m_vDelta{0, 0, 0};
  PVRTVec3 m_vTargetPos = m_vPos;

 private:
  void Initialize();
  void OnMove();
  void OnCheck();
  void OnDraw();
  void OnDrawShop();
  void OnMoveCashTab();
  void OnDrawCashTab();
  bool IsOnStrip() const;
  bool MoveSwipe();
  void Leave();
  void SelectGamePack(int product);
  void BeginEventPack();
};
