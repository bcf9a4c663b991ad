#include <gtest/gtest.h>

#include <cstdlib>

#include "data/unit_families.h"
#include "platform/clock.h"
#include "platform/hostapp.h"
#include "platform/picture.h"
#include "support/draws.h"
#include "support/hub_test.h"
#include "ui/battle/production/create_button.h"
#include "ui/battle/production/production_tables.h"
#include "ui/lobby/elements/element_blocks.h"
#include "ui/lobby/elements/element_step.h"
#include "ui/lobby/elements/item_offer.h"
#include "ui/lobby/elements/offers.h"
#include "ui/lobby/elements/unit_stats.h"
#include "ui/shop/shop.h"
#include "ui/widgets/popup.h"
#include "ui/widgets/sheet_button.h"

// The price that is written beside a header is the price that its press takes.

namespace {

using Element = CXGameUIBattleMiniShop;
// What was written, or taken.
struct Price {
  int iGold = 0, iGems = 0, iStones = 0;
  int iProduct = -1;  // of the store
  bool operator==(const Price&) const = default;
};

std::ostream& operator<<(std::ostream& out, const Price& price) {
  return out << price.iGold << " gold, " << price.iGems << " gems, " << price.iStones
             << " stones, product " << price.iProduct;
}

struct Screen {
  int iList, iHeader;
  int iTab, iMenu;
  SelectKind eSelect;
};
constexpr Screen kScreens[] = {
    {ID_SHOPSELECT_HEROES, kHeroesHeader, 0, -1, kSelectHero},
    {ID_SHOPSELECT_DROIDS, kHeroesHeader, 1, -1, kSelectDroid},
    {ID_SHOPSELECT_BUGS, kHeroesHeader, 2, -1, kSelectBug},
    {ID_SHOPSELECT_DEVILS, kHeroesHeader, 3, -1, kSelectDevil},
    {ID_SHOPSELECT_TOOLS, kToolsHeader, 0, 0, kSelectTools},
    {ID_SHOPSELECT_FACTORY, kFactoryHeader, 0, 1, kSelectFactory},
    {ID_SHOPSELECT_SUITS, kSuitsHeader, 0, 2, kSelectSuits},
    {ID_SHOPSELECT_COSTUME, kCostumeHeader, 0, 3, kSelectCostume},
    {ID_SHOPSELECT_BATTLESHIP, kBattleShipHeader, 0, 4, kSelectBattleShip},
    {ID_SHOPSELECT_WEAPONS, kWeaponsHeader, 0, 5, kSelectWeapon},
    {ID_SHOPSELECT_MECHANIC, kMechanicHeader, 0, 6, kSelectMechanic},
};

class ShownPricesTest : public HubTest {
 protected:
  void SetUp() override {
    HubTest::SetUp();
    if (IsSkipped()) return;
    platform::offer("OnRequest", [](const platform::HostArgs&) { return platform::HostValue{}; });
    for (int money = 0; money < 3; ++money)
      icons[money] = Trace([&] { DrawSheetFrame({736, 16, money, {300, 300}}); }).at(0).texels;
    GetSave<CXFileIOOptionsExt>()->m_iUpgradeGuide = 2;
    saved.m_iStageProgress[0] = 300;  // every family is open
  }

  // An amount is written before its icon.
  Price Read(const Draws& draws) const {
    Price price;
    std::string text;
    for (const platform::DrawRecord& draw : draws) {
      if (draw.kind == platform::DrawRecord::label) {
        text = draw.texture;
        if (price.iProduct == -1 && text.starts_with("$ "))
          price.iProduct = GetSendInAppID(std::strtof(text.c_str() + 2, nullptr));
      }
      if (draw.texels == icons[0]) price.iGold = Number(text);
      if (draw.texels == icons[1]) price.iGems = Number(text);
      if (draw.texels == icons[2]) price.iStones = Number(text);
    }
    return price;
  }

  static int Number(std::string text) {
    std::erase(text, ',');
    return std::atoi(text.c_str());
  }

  Price GetShown(const Screen& screen, Element& card, int page) {
    CXGameUIScene& hub = scene();
    hub.m_iHeroTab = screen.iTab;
    hub.m_iMenuList = screen.iMenu;
    hub.m_iMenuPowerUp = page;
    hub.m_iSelectID[screen.eSelect] = hub.m_iLastSelectID[screen.eSelect] = card.m_iID;
    hub.m_iMiniShopSelectID = card.m_iID;
    hub.m_pMiniShopSelect = &card;
    card.m_iCurTick = 1;
    return Read(Trace([&] {
      GetHeader(page != 0 ? kPowerUpHeader : screen.iHeader).OnDraw();
      card.OnDraw();
    }));
  }

  static Element& GetHeader(int id) {
    for (Element* header : scene().m_pvShopPlayer[ID_SHOPSELECT_PANELS])
      if (header->m_iID == id) {
        header->m_iCurTick = 1;
        return *header;
      }
    std::abort();
  }

  Price Press(Element& header) {
    saved.m_fGold = saved.m_fGems = equip.m_fBlackStone = kMoney;
    GetBattleUI()->m_vecPopUp.clear();
    platform::forgetHostCalls();
    header.m_iGoldItem = 0;  // he takes his time
    XElementStep step{header, scene()};
    step.uGold = step.uGems = static_cast<uint64_t>(kMoney);
    step.iClearedStages = saved.m_iStageProgress[0];
    PressPanelHeader(step);
    Price price{static_cast<int>(kMoney - saved.m_fGold), static_cast<int>(kMoney - saved.m_fGems),
                static_cast<int>(kMoney - equip.m_fBlackStone)};
    for (const platform::HostCall& call : platform::hostCalls())
      if (call.method == "OnRequest") price.iProduct = std::get<int>(call.arguments.at(0));
    return price;
  }

  // Questions are answered by the next press.
  Price GetTaken(const Screen& screen, int page) {
    CXGameUIShop& shop = *GetBattleUI()->m_pGameUIShop;
    shop.m_iWaitInAppElementID = shop.m_iLastAskElementID = 0;
    Element& header = GetHeader(page != 0 ? kPowerUpHeader : screen.iHeader);
    const Price price = Press(header);
    return price == Price{} && !GetBattleUI()->m_vecPopUp.empty() ? Press(header) : price;
  }

  void Compare(const Screen& screen, Element& card, int page = 0) {
    SCOPED_TRACE(testing::Message() << "card " << card.m_iID << ", page " << page);
    const Price shown = GetShown(screen, card, page);
    EXPECT_EQ(shown, GetTaken(screen, page));
    if (shown != Price{}) ++prices;
  }

  template <class Test>
  void ForEachCard(const Screen& screen, Test&& test) {
    for (Element* card : scene().m_pvShopPlayer[screen.iList])
      if (card->m_bEnabled != 0) test(*card);
  }

  static constexpr float kMoney = 15000000;  // floats still count single coins
  std::vector<PVRTVec2> icons[3];
  CXFileIOGame& saved = *GetSave<CXFileIOGame>();
  CXFileIOGameEquip& equip = *GetSave<CXFileIOGameEquip>();
  int prices = 0;
};

// How far an item is: its level as a share of the way to the cap, and extra levels that were bought
struct State {
  const char* szName;
  bool bOwned, bAtTop, bGemLevels, bStoreLevels;
};
constexpr State kStates[] = {
    {"missing", false, false, false, false},      {"new", true, false, false, false},
    {"at its cap", true, true, false, false},     {"after all gem levels", true, true, true, false},
    {"after all levels", true, true, true, true},
};

// Its hero is shown and has every level; the look before it is there.
void SetCostume(const XItemProgress& costume, const State& state) {
  const int hero = costume.iIndex / 2;
  GetGameUIScene()->m_iSelectID[kSelectHero] = kHeroCards.iFirst + hero;
  GetSave<CXFileIOGameExt>()->m_XPlayerLevelIO[kLevelHeroes][hero].fLV = 30;
  GetSave<CXFileIOCostumeEquip>()->m_XCostumeEquip[0][hero].XCostume[0].bBuy = 1;
  *costume.pLevel = state.bStoreLevels ? 100 : state.bAtTop ? 55.5f : 0;
}

void SetState(XItemProgress item, const State& state) {
  if (item.pOwned != nullptr) *item.pOwned = state.bOwned;
  if (item.eKind == ItemKind::costume) return SetCostume(item, state);
  item.SetExtraLevels((state.bGemLevels ? item.pPrice->iExtraLevels : 0) +
                      (state.bStoreLevels ? item.GetStoreLevels() : 0));
  const int lowest = state.bOwned && item.pOwned == nullptr ? 1 : 0;  // a weapon
  item.SetLevel(state.bAtTop ? item.GetLevelCap() - 1 : lowest);
}

}  // namespace

TEST_F(ShownPricesTest, EveryCardInEveryState) {
  for (const Screen& screen : kScreens) {
    prices = 0;
    ForEachCard(screen, [&](Element& card) {
      for (const State& state : kStates) {
        SCOPED_TRACE(state.szName);
        SetState(FindItem(card.m_iID, 0), state);
        Compare(screen, card);
      }
    });
    EXPECT_GT(prices, 2) << "list " << screen.iList;
  }
}

TEST_F(ShownPricesTest, SalesBeginAndEnd) {
  constexpr int kNextYear = 9999000;
  for (const int start : {0, kNextYear})
    for (int day = 0; day < 2; ++day) {
      SCOPED_TRACE(testing::Message() << "sale from " << start << ", day " << day);
      Params().m_iGameMiniShopPaidDay[kSaleUnits] =
          Params().m_iGameMiniShopPaidDay[kSaleEquipment] = start;
      platform::addSeconds(5 * 86400);  // a Saturday, then a Thursday
      for (const Screen& screen : kScreens)
        ForEachCard(screen, [&](Element& card) {
          SetState(FindItem(card.m_iID, 0), kStates[0]);
          Compare(screen, card);
        });
    }
}

TEST_F(ShownPricesTest, EveryPowerUp) {
  for (int family = 0; family < 4; ++family) {
    prices = 0;
    ForEachCard(kScreens[family], [&](Element& card) {
      const XItemProgress unit = FindItem(card.m_iID, 0);
      for (int page = 1; page <= 5; ++page) {
        if (FindPowerUp(unit, page) == nullptr) continue;
        for (const int count : {0, 3, GetPowerUpCap(unit, page) - 1}) {
          SetState(unit, kStates[1]);
          *FindPowerUp(unit, page) = static_cast<float>(count);
          Compare(kScreens[family], card, page);
        }
      }
    });
    EXPECT_GT(prices, 50);
  }
}

TEST_F(ShownPricesTest, EveryShipHasWeaponsOfItsOwn) {
  const Screen& weapons = kScreens[9];
  for (int ship = 0; ship < 6; ++ship) {
    SCOPED_TRACE(ship);
    scene().m_iLastSelectID[kSelectBattleShip] = kShipCards.iFirst + ship;
    ForEachCard(weapons, [&](Element& card) {
      for (const State& state : kStates) {
        SetState(FindItem(card.m_iID, ship), state);
        Compare(weapons, card);
      }
    });
  }
}

TEST_F(ShownPricesTest, TheGuidesFirstLevelIsFree) {
  Element& card = *scene().m_pvShopPlayer[ID_SHOPSELECT_HEROES].front();
  SetState(FindItem(kHeroCards.iFirst, 0), kStates[1]);
  GetSave<CXFileIOOptionsExt>()->m_iUpgradeGuide = 0;
  scene().m_iUpgradeGuideStep = 1;
  Compare(kScreens[0], card);
  EXPECT_EQ(prices, 0);
  EXPECT_EQ(FindItem(kHeroCards.iFirst, 0).GetLevel(), 1);
}

TEST_F(ShownPricesTest, AHeroWhoWaitsForAStageHasNoPriceYet) {
  saved.m_iStageProgress[0] = 16;  // of 17
  for (const int priced : {0, 1}) {
    ForEachCard(kScreens[0], [&](Element& card) {
      if (card.m_iID == 131) Compare(kScreens[0], card);
    });
    EXPECT_EQ(prices, priced);
    ++saved.m_iStageProgress[0];
  }
}

TEST_F(ShownPricesTest, AClosedFamilyHasNoPrices) {
  saved.m_iStageProgress[0] = 198;  // of 199 for droids and bugs, 299 for devils
  for (int family = 1; family < 4; ++family)
    ForEachCard(kScreens[family], [&](Element& card) { Compare(kScreens[family], card); });
  EXPECT_EQ(prices, 0);
}

// A suit or costume lowers the price on the card, and the button's.
TEST_F(ShownPricesTest, AUnitCostsWhatItsCardShows) {
  constexpr int kCheapSuit = 100153, kCheapCostume = 7;
  ASSERT_NO_FATAL_FAILURE(EnterHub(12));
  CXFileIOGameEquip& equip = *GetSave<CXFileIOGameEquip>();
  equip.m_XGameEquipItems[0][kCheapSuit - 100145] = {1, 0, 99, 0};
  equip.m_XGameEquipPlayerSlot[kHeroes][0].iItem[0] = kCheapSuit;
  CXFileIOGameExt& units = *GetSave<CXFileIOGameExt>();
  units.m_XPlayerLevelIO[kLevelHeroes][kCheapCostume].bBuy = 1;
  units.m_XPlayerLevelIO[kLevelHeroes][kCheapCostume].XParts[ID_PARTS06].fValue = 1;
  units.m_XBattleSlot[kLevelHeroes][1] = {1, kUnitFamilies[kHeroes].iFirstSlot + kCheapCostume};
  game.steps(2);
  Tap(kBattleButton);
  game.steps(60);
  for (const int hero : {0, kCheapCostume}) {
    const auto& deck = scene().m_vecDeckButtons[0];
    const auto button = std::ranges::find(deck, hero + 1, &CXGameUIBattleCreateButton::m_iID);
    ASSERT_NE(button, deck.end());
    const XItemProgress card = FindItem(kUnitFamilies[kHeroes].iFirstCard + hero, 0);
    EXPECT_EQ((*button)->GetPrice(), GetUnitStats(card, GetPowerUps(card)).fCost);
    EXPECT_LT((*button)->GetPrice(), FindProductionRow(hero + 1)->fCost);
  }
}
