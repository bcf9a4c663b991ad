#include <algorithm>
#include <climits>
#include <cmath>
#include <cstdint>
#include <iterator>
#include <string>
#include <vector>

#include "app/engine.h"
#include "app/system_basic.h"
#include "app/view_entry.h"
#include "data/equipment.h"
#include "data/file_io.h"
#include "data/game_gift.h"
#include "data/game_params.h"
#include "data/game_player.h"
#include "data/item_ids.h"
#include "data/item_prices.h"
#include "data/level_caps.h"
#include "data/play_type.h"
#include "data/unit_families.h"
#include "ui/battle/battle_ui.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/scene.h"
#include "ui/lobby/elements/element_catalogue.h"
#include "ui/lobby/elements/mini_shop.h"
#include "ui/lobby/selection_save.h"
#include "ui/shop/catalogue.h"
#include "ui/shop/factory_pack.h"
#include "ui/shop/shop.h"
#include "ui/widgets/popup.h"

// What game packs and offers add to the saves. Levels are only raised, and whoever grants saves.

namespace {

constexpr int kStarterPack = 22;

// Saved levels count from 0.
void Own(XPlayerLevelIO& record, int level) {
  record.bBuy = 1;
  record.fLV = std::max({record.fLV, static_cast<float>(level - 1), 0.0f});
}

std::vector<int> GetUnits(int pack) {
  const XGameCard* card = GetGameCard(pack - kFirstPackProduct);
  if (card == nullptr) return {};
  return {std::begin(card->iUnits), std::end(card->iUnits)};
}

// The view is built anew when the player has read what he bought.
void RebuildAfterNotice() {
  if (CXViewEntry* view = GetView()) view->SetSavedNextViewID(3);
}

void TellPack(int line) {
  if (const std::string text = GameText(kTextShop, line); !text.empty())
    GetBattleUI()->AddNotice(text);
}

void GrantDoubleSpeed(CXGameUIShop&) { GetSave<CXFileIOOptionsExt>()->m_iGameSpeed2XBought = 1; }

void GrantCostumes(CXGameUIShop& shop) {
  const bool inBattle = GetGameUIScene()->m_iBattleTick != 0;
  for (const int unit : GetUnits(13)) {
    const int hero = unit - kUnitFamilies[kHeroes].iFirstCard;
    shop.SetBuyPlayerLV(hero, kPackLevel);
    GetSave<CXFileIOCostumeEquip>()->m_XCostumeEquip[0][hero].XCostume[1].bBuy = 1;
    GetSave<CXFileIOGameExt>()->m_XPlayerLevelIO[kLevelHeroes][hero].XParts[ID_PARTS06] = {1, 1};
    if (inBattle) CXGameUIPlayType::GetInstPtr()->CreateBattleCostume(0, hero, 1);
  }
  StoreSave<CXFileIOCostumeEquip>();
  StoreSave<CXFileIOGame>();
  StoreSave<CXFileIOGameExt>();
  RebuildAfterNotice();
}

void GrantFactory(CXGameUIShop& shop) {
  GrantFactoryPack(false);
  shop.OpenFactory();
  GetSave<CXFileIOOptionsExt>()->m_iFactoryPackClaimed = 1;
}

void GrantDevils(CXGameUIShop&) {
  for (int devil = 0; devil < kPackDevils; ++devil) {
    int& bought = GetSave<CXFileIOGameExt>()->m_XPlayerLevelIO[kLevelDevils][devil].bBuy;
    if (bought != 0) continue;
    bought = 1;
    GetGameUIScene()->SetBuyPlayerBattleSlotDevils(devil, 1);
  }
  StoreSave<CXFileIOGame>();
  StoreSave<CXFileIOGameExt>();
  TellPack(16);
}

void GrantShip(int ship) {
  CXFileIOBattleShip& ships = *GetSave<CXFileIOBattleShip>();
  XPlayerLevelIO& record = ships.m_XShipLevelIO[ship];
  Own(record, kPackShipLevel);
  for (int weapon = 0; weapon < 4; ++weapon)
    record.XParts[weapon].fLV = std::max(record.XParts[weapon].fLV, kPackShipLevel - 1.0f);
  ships.m_iShipIndex = ship;
  CXGameUIScene& scene = *GetGameUIScene();
  CXGameUIPlayer::ResetBattleShipLV(scene.m_pXBase[0], record.fLV, ship);
  RememberSelection(scene, kSelectBattleShip, kShipCards.iFirst + ship);
  RebuildAfterNotice();
}

void GrantAllHeroes(CXGameUIShop& shop) {
  for (int hero = 0; hero < kUnitFamilies[kHeroes].iCount; ++hero)
    if (IsPaidHero(hero)) shop.SetBuyPlayerLV(hero, 1);
  TellPack(29);
}

void GrantBeginner(CXGameUIShop& shop) {
  for (int hero = 0; hero < kUnitFamilies[kHeroes].iCount; ++hero)
    if (IsStartHero(hero)) shop.SetBuyPlayerLV(hero, 7);
  CXFileIOGame& game = *GetSave<CXFileIOGame>();
  for (int part = 0; part <= 12; ++part) Own(game.m_XBaseLevelIO[part], 7);
  shop.GamePackFactory(7, 0);
  Own(GetSave<CXFileIOBattleShip>()->m_XShipLevelIO[0], 15);
  int& cleared = game.m_iStageProgress[Params().m_iCurrentSeason];
  cleared = std::max(cleared, 99);
  RebuildAfterNotice();
}

// Packs that hold more than the heroes of their card
struct SpecialPack {
  int iPack;
  void (*pGrant)(CXGameUIShop& shop);
};
constexpr SpecialPack kSpecialPacks[] = {
    {12, GrantDoubleSpeed},
    {13, GrantCostumes},
    {14, GrantFactory},
    {15, GrantDevils},
    {25, [](CXGameUIShop&) { GrantShip(1); }},
    {28, [](CXGameUIShop&) { GrantShip(2); }},
    {36, GrantAllHeroes},
    {37, GrantBeginner},
};

void TellDailyGoods(const std::string& number) {
  GetBattleUI()->AddNotice(number + GameText(kTextReports, 5)).m_strTitle = "NOTICE";
}

// Against a team only the boosters help.
bool HelpsInBattle(int item) {
  return Params().m_iCombatFactory == 0 || item == kFactoryLife || item == kFactoryAttack ||
         item == kFactorySkill;
}

bool IsOffered(const CXGameUIBattleMiniShop* item) {
  return item != nullptr && item->m_bEnabled != 0 && item->m_bShown != 0 &&
         HelpsInBattle(item->m_iID);
}

bool IsBought(const CXGameUIBattleMiniShop* item) {
  return GetSave<CXFileIOGame>()->m_XFactoryItemIO[item->m_iID - kFactoryCards.iFirst].bOwned != 0;
}

}  // namespace

// --- Game packs ---

void CXGameUIShop::SetBuyPlayer(int pack) {
  const auto* special = std::find_if(std::begin(kSpecialPacks), std::end(kSpecialPacks),
                                     [pack](const auto& row) { return row.iPack == pack; });
  if (special != std::end(kSpecialPacks)) return special->pGrant(*this);
  for (const int unit : GetUnits(pack))
    if (unit != 0) SetBuyPlayerLV(unit - kUnitFamilies[kHeroes].iFirstCard, kPackLevel);
  if (pack != kStarterPack) return;
  for (const int part : {3, 4, 5, 6, 7, 9, 11, 12})
    Own(GetSave<CXFileIOGame>()->m_XBaseLevelIO[part], 3);
}

void CXGameUIShop::SetBuyPlayerLV(int hero, int level) {
  Own(GetSave<CXFileIOGameExt>()->m_XPlayerLevelIO[kLevelHeroes][hero], level);
  GetGameUIScene()->SetBuyPlayerBattleSlotHeroes(hero, 1);
}

void CXGameUIShop::SetBuySuits(int pack) {
  const XGameCard* card = GetGameCard(pack - kFirstPackProduct);
  if (card == nullptr || card->iSuit == 0) return;
  SetBuySuitsLV(card->iSuit - kSuitKind.iFirst, GetPackSuitLevel(card->iSuit));
}

void CXGameUIShop::SetBuySuitsLV(int suit, int level) {
  XGameEquipItems& record = GetSave<CXFileIOGameEquip>()->m_XGameEquipItems[0][suit];
  record.bBuy = 1;
  record.iLV = std::max(record.iLV, level - 1);
}

// --- Offers that run for a day or for thirty ---

void CXGameUIShop::GamePackMineral(int value, int popup) {
  CXFileIOGameExt& save = *GetSave<CXFileIOGameExt>();
  for (int family = kHeroes; family <= kDevils; ++family)
    for (int unit = 0; unit < kUnitFamilies[family].iCount; ++unit)
      if (HasHalfCost(family, unit))
        save.m_XPlayerLevelIO[levelFamily(family)][unit].XParts[ID_PARTS04].fLV +=
            static_cast<float>(value);
  GetGameUIScene()->ResetBattleCreateButtons();
  if (popup != 0) TellDailyGoods("2. ");
}

void CXGameUIShop::GamePackGold(float gold, float gems, float blackStones, int popup) {
  AddMoney(GIFT_GOLD, gold);
  AddMoney(GIFT_GEMS, gems);
  AddMoney(GIFT_BLACKSTONE, blackStones);
  if (popup != 0) TellDailyGoods("3. ");
}

void CXGameUIShop::GamePackFactory(int count, int popup) {
  for (const int item :
       {kFactoryLife, kFactoryAttack, kFactorySkill, kFactoryDoubleGold, kFactoryMinerals,
        kFactoryRevival, kFactoryShieldBreaker, kFactoryThaw, kFactoryMeteor, kFactoryLightning,
        kFactoryTraining, kFactoryZombieBomb, kFactoryStimpack, kFactoryRadar})
    AddFactoryItem(item, count);
  if (popup != 0) TellDailyGoods("4. ");
}

// --- What all of them add to ---

void CXGameUIShop::AddMoney(int kind, float amount) {
  float* saved[] = {&GetSave<CXFileIOGame>()->m_fGold, &GetSave<CXFileIOGame>()->m_fGems,
                    &GetSave<CXFileIOGameEquip>()->m_fBlackStone};
  CXGameUIScene& scene = *GetGameUIScene();
  scene.m_fGetColonyBonus[kind][0] = *saved[kind];
  scene.m_fGetColonyBonus[kind][1] = std::max(1.0f, std::trunc(amount / 30));
  scene.m_iGetColonyBonusTick[kind] = 1;
  *saved[kind] += amount;
}

void CXGameUIShop::AddFactoryItem(int item, int count) {
  const int place = item - kFactoryCards.iFirst;
  XGameItemStock& stock = GetSave<CXFileIOGame>()->m_XFactoryItemIO[place];
  stock.bOwned = 1;
  stock.iCount = static_cast<int>(std::min<int64_t>(int64_t{stock.iCount} + count, INT_MAX));
  if (GetGameUIScene()->m_iBattleVSmodeTeam != 0)
    Params().m_XBattleFactoryItem[0][place].bOwned = 1;
}

// It would open behind any other screen.
void CXGameUIShop::OpenFactory() {
  Reset();
  CXGameUIScene& scene = *GetGameUIScene();
  if (scene.IsMenuOpen() || scene.m_iBattleTick != 0) return;
  scene.m_iMenuFactory = 1;
  scene.SetMiniShopSelectSave();
  scene.m_iMenuList = kFactoryList;
  scene.m_iMiniShopSelectID = scene.m_iLastSelectID[kSelectFactory];
}

// --- The factory screen ---

// Whether nothing is left to take along, or the player has chosen already.
int CXGameUIShop::IsBuyFactory() {
  if (GetBattleUI()->m_bBuyFactory != 0) return 1;
  CXGameUIScene& scene = *GetGameUIScene();
  scene.OnSetFactoryLV();
  const auto& items = scene.m_pvShopPlayer[ID_SHOPSELECT_FACTORY];
  return std::none_of(items.begin(), items.end(),
                      [](const auto* item) { return IsOffered(item) && !IsBought(item); });
}

void CXGameUIShop::SetBuyFactoryItem() {
  CXGameUIScene& scene = *GetGameUIScene();
  const CXGameUIBattleMiniShop* dearest = nullptr;
  const auto price = [](const auto* item) { return GetItemPrice(item->m_iID).iGems; };
  for (const CXGameUIBattleMiniShop* item : scene.m_pvShopPlayer[ID_SHOPSELECT_FACTORY])
    if (IsOffered(item) && !IsBought(item) && (dearest == nullptr || price(item) > price(dearest)))
      dearest = item;
  if (dearest == nullptr) return;
  scene.m_iMiniShopSelectID = dearest->m_iID;
  RememberSelection(scene, kSelectFactory, dearest->m_iID);
}
