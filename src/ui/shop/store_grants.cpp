// What a completed purchase gives.

#include <algorithm>
#include <cstdint>
#include <utility>

#include "app/engine.h"
#include "app/system_basic.h"
#include "app/system_files.h"
#include "app/system_game_server.h"
#include "app/view_entry.h"
#include "data/constants.h"
#include "data/file_io.h"
#include "data/game_gift.h"
#include "data/game_params.h"
#include "data/game_player.h"
#include "data/game_singletons.h"
#include "data/item_ids.h"
#include "data/item_prices.h"
#include "data/pending_purchases.h"
#include "data/play_type.h"
#include "data/save_together.h"
#include "data/totals.h"
#include "net/network.h"
#include "net/requests.h"
#include "platform/clock.h"
#include "platform/log.h"
#include "ui/battle/battle_ui.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/scene.h"
#include "ui/battle/stage/stage.h"
#include "ui/lobby/elements/element_catalogue.h"
#include "ui/shop/shop.h"
#include "ui/shop/timed_offers.h"
#include "ui/widgets/popup.h"

namespace {

enum Product {
  PRODUCT_GEMS = 0,
  PRODUCT_GOLD = 6,
  PRODUCT_GAMEPACK = 12,
  PRODUCT_SPEED_48H = 13,
  PRODUCT_SPEED_12H = 15,
  PRODUCT_ALL_HEROES = 36,
  PRODUCT_BEGINNER = 37,
  PRODUCT_ITEM = 38,
  PRODUCT_ITEM_299 = 43,
  PRODUCT_NOTHING = 50,
  PRODUCT_UNIFORM = 51,
};

// Selections of the game-pack tab whose products are no game packs.
enum Card { CARD_SPEED = 0, CARD_OFFERS = 19, CARD_DROIDS = 33, CARD_BUGS = 34 };

// Rows of the game-pack tables; 0 is product 12.
constexpr int PACK_DROIDS = 26, PACK_BUGS = 27;

CXGameUIShop* GetShop() {
  CXRenderBattleUI* ui = GetBattleUI();
  return ui != nullptr ? ui->m_pGameUIShop.get() : nullptr;
}

void ShowNotice(const std::string& text, int style, const std::string& second = {}) {
  GetBattleUI()->AddNotice(text, style).m_strMessage2 = second;
}

void ShowDisappearing(const std::string& text) { GetBattleUI()->AddToast(text); }

void SendAmount(int selector, double amount) {
  CXSystemBasic::GetInstPtr()->m_pXGameServer->OnSendGameServer(kDBUpdateUserInfo02, selector,
                                                                Saturate(amount));
}

// One completed purchase on its way into the saves.
class CXStoreGrant {
 public:
  CXStoreGrant(int product, const XPurchasePlace& place)
      : m_iProduct(product),
        m_XPlace(place),
        m_Params(*CXGameUIParams::GetInstPtr()),
        m_Game(*GetSave<CXFileIOGame>()),
        m_GameExt(*GetSave<CXFileIOGameExt>()),
        m_Equip(*GetSave<CXFileIOGameEquip>()),
        m_Ships(*GetSave<CXFileIOBattleShip>()),
        m_Options(*GetSave<CXFileIOOptions>()),
        m_OptionsExt(*GetSave<CXFileIOOptionsExt>()),
        m_Scene(*GetGameUIScene()),
        m_Shop(*GetShop()) {}

  void Grant();
  void QueueBonus() const;

 private:
  bool IsCard(int card) const {
    return m_XPlace.iShopTab == CXGameUIShop::kGamePacks && m_XPlace.iShopSelect == card;
  }
  void GrantPackProduct();
  void GrantItemProduct();

  void GrantGems();
  void GrantGold();
  int GrantBlackStones(int pack);
  void AddPack(int row);
  void GrantGamePack(int row);
  void GrantSpeed();
  void GrantTimedOffer(const XTimedOffers& offers, uint64_t (&startTimes)[4]);
  void GrantOpenPack(int row, int family, void (CXGameUIScene::*toDeck)(int, int));
  void GrantNewDeck();

  void GrantItem();
  void GrantHero(int hero);
  void GrantTool(int tool);
  void GrantShip(int ship);
  void GrantWeapon(int weapon);
  void GrantFactoryItem(int item);
  void GrantDroid(int droid);
  void GrantBug(int bug);
  void GrantDevil(int devil);
  void GrantSuit(int suit);
  void GrantCostume(int costume);
  void GrantMechanic(int mechanic);

  bool GrantUnit(int family, int unit, void (CXGameUIScene::*toDeck)(int, int));
  void ShowLevelUp(float level);
  void BuildFortAnew() const;
  int PackBonus(int amount) const;

  struct XItemKind {
    int iFirst, iLast;  // element ids
    int iBase;          // element id of index 0
    void (CXStoreGrant::*pGrant)(int);
  };
  static const XItemKind c_XItemKinds[];

  const int m_iProduct;
  const XPurchasePlace m_XPlace;
  CXGameUIParams& m_Params;
  CXFileIOGame& m_Game;
  CXFileIOGameExt& m_GameExt;
  CXFileIOGameEquip& m_Equip;
  CXFileIOBattleShip& m_Ships;
  CXFileIOOptions& m_Options;
  CXFileIOOptionsExt& m_OptionsExt;
  CXGameUIScene& m_Scene;
  CXGameUIShop& m_Shop;
  int m_iBonus[3] = {};  // by gift kind
};

void CXStoreGrant::Grant() {
  if (m_iProduct < 0) return;
  if (m_iProduct < PRODUCT_GOLD) {
    GrantGems();
  } else if (m_iProduct < PRODUCT_GAMEPACK) {
    GrantGold();
  } else if (m_iProduct < PRODUCT_ITEM) {
    GrantPackProduct();
  } else if (m_iProduct < PRODUCT_NOTHING) {
    GrantItemProduct();
  } else if (m_iProduct == PRODUCT_UNIFORM) {
    m_OptionsExt.m_iUniform = 1;
  }
}

void CXStoreGrant::GrantPackProduct() {
  const bool doublePack = m_iProduct == PRODUCT_ALL_HEROES || m_iProduct == PRODUCT_BEGINNER;
  if (!doublePack) {
    if (IsCard(CARD_OFFERS)) {
      GrantTimedOffer(c_XMonthlyOffers, GetSave<CXFileIOGameParamsUint64>()->m_uPackMonthly);
      return;
    }
    const bool ownsDoubleSpeed = m_OptionsExt.m_iGameSpeed2XBought != 0;
    if (m_XPlace.iShopTab == CXGameUIShop::kSpeed3X || (IsCard(CARD_SPEED) && ownsDoubleSpeed)) {
      GrantSpeed();
      return;
    }
  }
  GrantGamePack(m_iProduct - PRODUCT_GAMEPACK);
  m_Shop.SetBuyPlayer(m_iProduct);
  if (!doublePack) m_Shop.SetBuySuits(m_iProduct);
  if (m_iProduct == PRODUCT_ALL_HEROES) AddTo(m_OptionsExt.m_iAllHeroesPackCount, 1);
}

void CXStoreGrant::GrantItemProduct() {
  const bool packTab = m_XPlace.iShopTab == CXGameUIShop::kGamePacks;
  if (IsCard(CARD_OFFERS)) {
    GrantTimedOffer(c_XDailyOffers, GetSave<CXFileIOGameParamsUint64>()->m_uPackDaily);
  } else if (IsCard(CARD_DROIDS)) {
    GrantOpenPack(PACK_DROIDS, kLevelDroids, &CXGameUIScene::SetBuyPlayerBattleSlotDroids);
  } else if (IsCard(CARD_BUGS)) {
    GrantOpenPack(PACK_BUGS, kLevelBugs, &CXGameUIScene::SetBuyPlayerBattleSlotBugs);
  } else if (!packTab && (m_XPlace.iNewDeck == 1 || m_XPlace.iNewDeck == 2)) {
    GrantNewDeck();
  } else {
    GrantItem();
  }
}

void CXStoreGrant::QueueBonus() const {
  CXGameUISingletons& singletons = *CXGameUISingletons::GetInstPtr();
  for (int kind : {GIFT_GOLD, GIFT_GEMS, GIFT_BLACKSTONE}) {
    if (m_iBonus[kind] == 0) continue;
    const bool messaged = m_Params.m_iStoreMessage != 0 && kind != GIFT_BLACKSTONE;
    singletons.AddGameUIGift(kind, m_iBonus[kind], messaged ? 5 : 4);
    m_Scene.m_bGameServerGiftLocal = 1;
  }
}

int CXStoreGrant::PackBonus(int amount) const {
  const bool event = m_XPlace.iEventCash != 0 || m_Params.m_iEventCash != 0;
  return static_cast<int>(int64_t{amount} * (event ? 100 : 10) / 100);
}

void CXStoreGrant::GrantGems() {
  const int gems = g_XCashPack[m_iProduct].iGems * m_Params.m_iCashMultiple;
  platform::log("1. OnCompleteInApps %.2f gem", m_Game.m_fGems);
  m_Shop.AddMoney(GIFT_GEMS, static_cast<float>(gems));
  platform::log("2. OnCompleteInApps %.2f gem", m_Game.m_fGems);
  AddTo(m_Options.m_iInAppsGemsTotal, gems);
  m_iBonus[GIFT_GEMS] = PackBonus(gems);

  m_iBonus[GIFT_BLACKSTONE] = PackBonus(GrantBlackStones(m_iProduct));
  SendAmount(246, gems);
  SendAmount(251, m_Game.m_fGems);
  SendAmount(253, m_Equip.m_fBlackStone);
}

void CXStoreGrant::GrantGold() {
  const int pack = m_iProduct - PRODUCT_GOLD;
  const int gold = g_XCashPack[pack].iGold * m_Params.m_iCashMultiple;
  platform::log("1. OnCompleteInApps %.2f gold", m_Game.m_fGold);
  m_Shop.AddMoney(GIFT_GOLD, static_cast<float>(gold));
  platform::log("2. OnCompleteInApps %.2f gold", m_Game.m_fGold);
  AddTo(m_Options.m_iInAppsGoldTotal, gold);
  m_iBonus[GIFT_GOLD] = PackBonus(gold);

  m_iBonus[GIFT_BLACKSTONE] = PackBonus(GrantBlackStones(pack));
  SendAmount(245, gold);
  SendAmount(247, m_Game.m_fGold);
  SendAmount(253, m_Equip.m_fBlackStone);
}

int CXStoreGrant::GrantBlackStones(int pack) {
  const int stones = g_XCashPack[pack].iBlackStones * m_Params.m_iCashMultiple;
  if (stones == 0) return 0;
  const float before = m_Equip.m_fBlackStone;
  m_Shop.AddMoney(GIFT_BLACKSTONE, static_cast<float>(stones));
  platform::log("%d. XFileIO->m_pXFileIOGameEquip->GetClass()->m_fBlackStone = %.2f, %.2f",
                m_iProduct < PRODUCT_GOLD ? 1 : 2, before, m_Equip.m_fBlackStone);
  return stones;
}

void CXStoreGrant::AddPack(int row) {
  const PVRTVec2& pack = g_vGamePackGemsGold[row];
  const float money[] = {pack.y, pack.x, g_vGamePackStones[row].x};  // by gift kind
  for (const int kind : {GIFT_GOLD, GIFT_GEMS, GIFT_BLACKSTONE})
    if (money[kind] != 0) m_Shop.AddMoney(kind, money[kind]);
  AddTo(m_Options.m_iInAppsGemsTotal, static_cast<int>(pack.x));
  AddTo(m_Options.m_iInAppsGoldTotal, static_cast<int>(pack.y));
}

void CXStoreGrant::GrantGamePack(int row) {
  AddPack(row);
  m_iBonus[GIFT_GEMS] =
      static_cast<int>(g_vGamePackGemsGold[row].x) / 10;  // the cash event leaves these alone
  m_iBonus[GIFT_GOLD] = static_cast<int>(g_vGamePackGemsGold[row].y) / 10;
}

void CXStoreGrant::GrantSpeed() {
  int hours = 3;
  if (m_iProduct == PRODUCT_SPEED_12H) hours = 12;
  if (m_iProduct == PRODUCT_SPEED_48H) hours = 48;
  AddTo(m_OptionsExt.m_iGameSpeed3XSeconds, hours * 3600);
  m_OptionsExt.m_iGameSpeed2XBought = 1;
}

void CXStoreGrant::GrantTimedOffer(const XTimedOffers& offers, uint64_t (&startTimes)[4]) {
  const int* product =
      std::find(std::begin(offers.iProducts), std::end(offers.iProducts), m_iProduct);
  const int offer = static_cast<int>(product - offers.iProducts);
  const long long time = platform::now();
  platform::log(&offers == &c_XMonthlyOffers ? "2. 월간 상품, %d, %lld" : "1. 특별 상품, %d, %lld",
                m_iProduct, time);
  if (offer < 4) startTimes[offer] = static_cast<uint64_t>(time);
  offers.Grant(m_Shop, offer);
  if (offer == 3) m_Shop.OpenFactory();
  StoreSave<CXFileIOGameParamsUint64>();
}

void CXStoreGrant::GrantOpenPack(int row, int family, void (CXGameUIScene::*toDeck)(int, int)) {
  AddPack(row);
  for (int unit = 0; unit < 10; ++unit) GrantUnit(family, unit, toDeck);
}

void CXStoreGrant::GrantNewDeck() {
  if (m_XPlace.iNewDeck == 1) {
    m_OptionsExt.m_iNewDeckStage = std::max(3, m_OptionsExt.m_iNewDeckStage);
    m_OptionsExt.m_iNewDeck01 = 1;
  } else {
    m_OptionsExt.m_iNewDeck02 = 1;
    m_Scene.ResetNewDeckPosition();
    m_Scene.m_iDeckBPreview = 0;
  }
  m_Shop.m_iInAppPurpose = 0;
  if (m_Scene.m_bPause != 0) ShowDisappearing(GameText(kTextRefusals, 1));
  ShowDisappearing(GameText(kTextHeadings, 23));
}

const CXStoreGrant::XItemKind CXStoreGrant::c_XItemKinds[] = {
    {kHeroCards.iFirst, kHeroCards.iLast, kHeroCards.iFirst, &CXStoreGrant::GrantHero},
    {kToolCards.iFirst, kToolCards.iLast, kToolCards.iFirst, &CXStoreGrant::GrantTool},
    {kShipCards.iFirst, kShipCards.iLast, kShipCards.iFirst, &CXStoreGrant::GrantShip},
    {kWeaponCards.iFirst, kWeaponCards.iLast, kWeaponCards.iFirst, &CXStoreGrant::GrantWeapon},
    {kFactoryMeteor, kFactoryStimpack, kFactoryCards.iFirst, &CXStoreGrant::GrantFactoryItem},
    {327, 328, kDroidCards.iFirst, &CXStoreGrant::GrantDroid},
    {340, 341, kBugCards.iFirst, &CXStoreGrant::GrantBug},
    {353, 359, kDevilCards.iFirst, &CXStoreGrant::GrantDevil},
    {kSuitCards.iFirst, kSuitCards.iLast, kSuitCards.iFirst, &CXStoreGrant::GrantSuit},
    {kCostumeCards.iFirst, kCostumeCards.iLast, kCostumeCards.iFirst, &CXStoreGrant::GrantCostume},
    {kMechanicCards.iFirst, kMechanicCards.iLast, kMechanicCards.iFirst,
     &CXStoreGrant::GrantMechanic},
};

void CXStoreGrant::GrantItem() {
  platform::log("CXIDInAppPurchase::ID_STR_ITEM1001, %d", m_iProduct);
  const int element = m_XPlace.iElement;
  for (const XItemKind& kind : c_XItemKinds) {
    if (element >= kind.iFirst && element <= kind.iLast) (this->*kind.pGrant)(element - kind.iBase);
  }
  m_iBonus[GIFT_GEMS] =
      m_iProduct == PRODUCT_ITEM_299 ? 800 : 400 * (m_iProduct - PRODUCT_ITEM + 1);
}

// False when the player has the unit already.
bool CXStoreGrant::GrantUnit(int family, int unit, void (CXGameUIScene::*toDeck)(int, int)) {
  XPlayerLevelIO& record = m_GameExt.m_XPlayerLevelIO[family][unit];
  if (record.bBuy != 0) return false;
  record.bBuy = 1;
  (m_Scene.*toDeck)(unit, 1);
  return true;
}

void CXStoreGrant::ShowLevelUp(float level) {
  m_Scene.m_iConfirmLevelUp = m_XPlace.iElement;
  m_Scene.m_fConfirmLevelUp = level;
}

void CXStoreGrant::GrantHero(int hero) {
  if (GrantUnit(kLevelHeroes, hero, &CXGameUIScene::SetBuyPlayerBattleSlotHeroes)) return;
  XPlayerLevelIO& record = m_GameExt.m_XPlayerLevelIO[kLevelHeroes][hero];
  record.fLV += 1;
  GetSave<CXFileIOGameMaxLV>()->m_XUnitMaxLV[0][hero].iExtraLV += 1;
  StoreSave<CXFileIOGameMaxLV>();
  ShowLevelUp(record.fLV);
}

void CXStoreGrant::GrantTool(int tool) {
  XPlayerLevelIO& record = m_Game.m_XBaseLevelIO[tool];
  if (record.bBuy == 0) return;
  record.fLV += 1;
  GetSave<CXFileIOGameMaxLV>()->m_XItemMaxLV[0][tool].iExtraLV += 1;
  StoreSave<CXFileIOGameMaxLV>();
  ShowLevelUp(record.fLV);
  if (tool == 0)
    CXGameUIPlayer::ResetBattleShipLV(m_Scene.m_pXBase[0], record.fLV,
                                      GetGameUIStage()->GetShip(0));
}

// The screen of the ships does it when it closes. A payment may come late, without it.
void CXStoreGrant::BuildFortAnew() const {
  CXViewEntry* view = GetView();
  if (view != nullptr && m_Scene.m_iMenuBattleShip == 0) view->SetSavedNextViewID(3);
}

void CXStoreGrant::GrantShip(int ship) {
  XPlayerLevelIO& record = m_Ships.m_XShipLevelIO[ship];
  if (record.bBuy == 0) {
    record.bBuy = 1;
    m_Ships.m_iShipIndex = ship;
    BuildFortAnew();
    return;
  }
  record.fLV += 1;
  m_Ships.m_XShipMaxLV[ship].fLV += 1;
  ShowLevelUp(record.fLV);
  CXGameUIPlayer::ResetBattleShipLV(m_Scene.m_pXBase[0], record.fLV, ship);
}

void CXStoreGrant::GrantWeapon(int weapon) {
  const int ship = std::clamp(m_XPlace.iShip - 194, 0, 63);
  const int slot = std::min(weapon, 7);
  XPlayerLevelIO& record = m_Ships.m_XShipLevelIO[ship];
  if (record.bBuy == 0) return;
  record.XParts[slot].fLV += 1;
  m_Ships.m_XShipMaxLV[ship].XParts[slot].fLV += 1;
  ShowLevelUp(record.XParts[slot].fLV);
  CXGameUIPlayer::ResetBattleShipLV(m_Scene.m_pXBase[0], record.fLV, ship);
  if (slot == ID_PARTS05) BuildFortAnew();  // it may advance now
}

void CXStoreGrant::GrantFactoryItem(int item) {
  m_Shop.AddFactoryItem(kFirstFactoryItem + item, GetStorePackSize(kFirstFactoryItem + item));
}

void CXStoreGrant::GrantDroid(int droid) {
  GrantUnit(kLevelDroids, droid, &CXGameUIScene::SetBuyPlayerBattleSlotDroids);
}

void CXStoreGrant::GrantBug(int bug) {
  GrantUnit(kLevelBugs, bug, &CXGameUIScene::SetBuyPlayerBattleSlotBugs);
}

void CXStoreGrant::GrantDevil(int devil) {
  GrantUnit(kLevelDevils, std::min(devil, 13), &CXGameUIScene::SetBuyPlayerBattleSlotDevils);
}

void CXStoreGrant::GrantSuit(int suit) { m_Equip.m_XGameEquipItems[0][suit].bBuy = 1; }

void CXStoreGrant::GrantMechanic(int mechanic) { m_Equip.m_XGameEquipItems[1][mechanic].bBuy = 1; }

// Each hero has two costumes, the plain look first. The new one is put on.
void CXStoreGrant::GrantCostume(int costume) {
  const int hero = std::clamp(m_XPlace.iHero - 99, 0, 127);
  XCostumeIO(&costumes)[64] = GetSave<CXFileIOCostumeEquip>()->m_XCostumeEquip[0][hero].XCostume;
  costumes[costume % 2].bBuy = 1;
  XPlayerPartIO& worn = m_GameExt.m_XPlayerLevelIO[kLevelHeroes][hero].XParts[ID_PARTS06];
  worn.fValue = costumes[1].bBuy != 0 ? 1.0f : 0.0f;
  worn.fLV = static_cast<float>(costume % 2);
  StoreSave<CXFileIOCostumeEquip>();
  if (m_Scene.m_iBattleTick != 0)
    CXGameUIPlayType::GetInstPtr()->CreateBattleCostume(0, hero, costume % 2);
}

XPurchasePlace TakeCurrentPlace() {
  XPurchasePlace place;
  place.iEventCash = Params().m_iEventCash;
  if (CXGameUIShop* shop = GetShop()) {
    const int asked = shop->m_iSendInAppTab;  // its card may stand beside another tab's page
    place.iShopTab = asked != CXGameUIShop::kClosed ? asked : shop->m_iShopTab;
    place.iShopSelect = shop->m_iEventPackID;
    // Taken along, for a deck that is not paid for must not replace the next item bought.
    place.iNewDeck = std::exchange(shop->m_iInAppPurpose, 0);
  }
  if (CXGameUIScene* scene = GetGameUIScene()) {
    place.iElement = scene->m_iMiniShopSelectID;
    place.iHero = scene->m_iSelectID[kSelectHero];
    place.iShip = scene->m_iLastSelectID[kSelectBattleShip];
  }
  return place;
}

}  // namespace

void CXGameUIParams::OnRequestInApps(int product) { OnRequestInApps(product, TakeCurrentPlace()); }

void CXGameUIParams::OnRequestInApps(int product, const XPurchasePlace& place) {
  RememberPurchase(*GetSave<CXFileIOOptionsExt>(), product, place);
}

void CXGameUIParams::OnBuyInApps(int product) {
  if (product < 0 || product == m_iInAppProductIndex) return;
  if (m_iInAppProductIndex < 0) {
    m_iInAppProductIndex = product;
  } else if (std::find(m_vecInAppProducts.begin(), m_vecInAppProducts.end(), product) ==
             m_vecInAppProducts.end()) {
    m_vecInAppProducts.push_back(product);
  }
}

void CXGameUIParams::OnResetInApps() {
  m_iInAppProductIndex = -1;
  if (m_vecInAppProducts.empty()) return;
  m_iInAppProductIndex = m_vecInAppProducts.front();
  m_vecInAppProducts.erase(m_vecInAppProducts.begin());
}

void CXGameUIParams::OnCompleteInApps() {
  const XSaveTogether saves;  // all of what was bought
  const int product = m_iInAppProductIndex;
  m_iCashMultiple = std::max(m_iCashMultiple, 1);

  const auto asked = TakePurchase(*GetSave<CXFileIOOptionsExt>(), product);
  CXStoreGrant grant(product, asked ? *asked : TakeCurrentPlace());
  grant.Grant();

  // The first purchase, small packs aside, ends the banner ads and says so.
  CXFileIOOptions& options = *GetSave<CXFileIOOptions>();
  const bool smallPack = product == PRODUCT_GEMS || product == PRODUCT_GOLD;
  if ((!smallPack || m_iPremiumPack != 0) && options.m_iAdsFree == 0) {
    ShowNotice(GameText(kTextHeadings, 8), 1, GameText(kTextHeadings, 17));
    options.m_iAdsFree = 1;
  }

  StoreSave<CXFileIOGame>();
  StoreSave<CXFileIOGameExt>();
  StoreSave<CXFileIOOptions>();
  StoreSave<CXFileIOGameEquip>();
  StoreSave<CXFileIOBattleShip>();
  StoreSave<CXFileIOOptionsExt>();
  if (CCNetwork* network = GetNetwork()) {
    XGameServerUpdate update;
    update.m_iSendMode = 1;
    network->OnPost(kPostCopy, &update);
  }
  grant.QueueBonus();
  GetGameUIScene()->OnSetGameGift();
  CXGameUISingletons::GetInstPtr()->SetGameAlertIcon();
}

void CXGameUIParams::OnEarnOfferwall(int gems) {
  if (m_iOfferwallEarned == 0 && gems > 0) m_iOfferwallEarned = gems;
}

void CXGameUIParams::OnGrantOfferwall() {
  if (m_iOfferwallEarned != 0) OnCompleteOfferwall(std::exchange(m_iOfferwallEarned, 0));
}

void CXGameUIParams::OnCompleteOfferwall(int gems) {
  if (m_iOfferwallDone != 0) return;
  ShowNotice(
      "You've just earned Free Gems. \n" + CXSystemFiles::GetComma(static_cast<uint64_t>(gems)), 0);
  CXFileIOGame& game = *GetSave<CXFileIOGame>();
  platform::log("1. OnCompleteOfferwall %.2f", game.m_fGems);
  game.m_fGems += gems;
  platform::log("2. OnCompleteOfferwall %.2f", game.m_fGems);
  StoreSave<CXFileIOGame>();
  StoreSave<CXFileIOGameExt>();
  m_iOfferwallDone = 1;
}
