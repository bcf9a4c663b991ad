#include "ui/shop/catalogue.h"

#include <algorithm>
#include <iterator>

#include "data/constants.h"
#include "data/file_io.h"
#include "data/item_prices.h"
#include "data/unit_families.h"
#include "ui/shop/shop_buttons.h"

namespace {

constexpr XGameCard c_XGameCards[] = {
    {0, {}, 0},
    {1, {107, 106, 118, 112}, 0},
    {2, {}, 0},
    {3, {}, 0},
    {4, {123, 124}, 0},
    {5, {135}, 100155},
    {6, {131, 132}, 0},
    {7, {133, 134}, 0},
    {8, {121, 120, 122}, 0},
    {9, {136}, 100156},
    {10, {102, 106, 104, 105}, 0},
    {11, {137}, 100157},
    {12, {138}, 100158},
    {13, {195}, 0},  // a ship
    {14, {139}, 100159},
    {15, {140}, 100160},
    {16, {196}, 0},  // a ship
    {17, {141}, 100161},
    {18, {142}, 100162},
    {19, {}, 0},
    {22, {143}, 100164},
    {23, {144}, 100163},
    {24, {}, 0},
    {25, {}, 0},
    {33, {}, 0},
    {34, {}, 0},
};

// Two cards wide, at the place where they begin
constexpr struct {
  int iCard, iSlot, iFrame;
} kDoublePacks[] = {
    {kCardAllHeroes, 2, 5}, {kCardStart, 0, 6}, {kCardDroids, 0, 6}, {kCardBugs, 2, 5}};
constexpr float kDoubleShift = 120;

constexpr int kCardSheetMotion = 5;

// Small buttons lie on a grid, row by row, that begins above the page's middle.
struct XButtonGrid {
  CardKind eKind;
  int iFirstButton;
  int iFrame;
  int iColumns;
  float fShift;
  int iProducts[4];
  int iCount;
};
constexpr XButtonGrid kGrids[] = {
    {CardKind::speed2X, kShopBuy + 1, 0, 1, 0, {kWatchAd, 12}, 2},
    {CardKind::speed3X, kShopBuy + 3, 3, 2, 23, {kWatchAd, 14, 15, 13}, 4},
    {CardKind::dayOffers, kShopBuy, 0, 2, 23, {38, 43, 41, 39}, 4},
    {CardKind::monthOffers, kShopBuy + 4, 3, 2, 23, {31, 25, 33, 32}, 4},
};
constexpr PVRTVec2 kGridCell{200, 205};
constexpr float kGridTop = -23;

}  // namespace

CardKind GetCardKind(int card, int slot) {
  if (card == kCardSpeed)
    return slot == 1 ? CardKind::speed2X : slot == 2 ? CardKind::speed3X : CardKind::none;
  if (card == kCardOffers)
    return slot == 0 ? CardKind::dayOffers : slot == 2 ? CardKind::monthOffers : CardKind::none;
  for (const auto& pack : kDoublePacks)
    if (pack.iCard == card) return pack.iSlot == slot ? CardKind::doublePack : CardKind::none;
  return GetGameCard(card) != nullptr ? CardKind::pack : CardKind::none;
}

std::vector<XCardButton> GetCardButtons(int card, int slot, const PVRTVec2& pos, float middle) {
  std::vector<XCardButton> buttons;
  const CardKind kind = GetCardKind(card, slot);
  const int product = card + kFirstPackProduct;
  if (kind == CardKind::pack) {
    constexpr int kShips = 16;  // the second one's card has the other colour
    const int frame = card == kShips ? 1 : 2 - slot % 2;
    buttons.push_back({kShopBuy + slot, {ui_shop14, kCardSheetMotion, frame, pos}, product});
  } else if (kind == CardKind::doublePack) {
    const auto* pack = std::find_if(std::begin(kDoublePacks), std::end(kDoublePacks),
                                    [card](const auto& row) { return row.iCard == card; });
    buttons.push_back({kShopBuy + slot,
                       {ui_shop14, kCardSheetMotion, pack->iFrame, {pos.x + kDoubleShift, pos.y}},
                       product});
  }
  for (const XButtonGrid& grid : kGrids) {
    if (grid.eKind != kind) continue;
    for (int i = 0; i < grid.iCount; ++i) {
      const PVRTVec2 cell{static_cast<float>(i % grid.iColumns),
                          static_cast<float>(i / grid.iColumns)};
      buttons.push_back(
          {grid.iFirstButton + i,
           {ui_shop14,
            kCardSheetMotion,
            grid.iFrame,
            {pos.x + grid.fShift + kGridCell.x * cell.x, middle + kGridTop + kGridCell.y * cell.y}},
           grid.iProducts[i]});
    }
  }
  return buttons;
}

PVRTVec3 GetCardPlace(const PVRTVec3& origin, int slot) {
  constexpr PVRTVec3 kFirst{-1136, 68, 0};
  constexpr float kDistance = 233;
  return origin + kFirst + PVRTVec3{kDistance * static_cast<float>(slot), 0, 0};
}

XSheetFrame GetPageArrow(int side) {
  return {ui_shop14, 3, side + 1, {1036 * static_cast<float>(side) + 50, 390}};
}

bool IsOfferTaken(bool forMonth, int offer) {
  const CXFileIOGameParamsUint64& packs = *GetSave<CXFileIOGameParamsUint64>();
  if (offer == 0 && GetSave<CXFileIOOptionsExt>()->m_iGameSpeed3XSeconds != 0) return true;
  if (forMonth) return packs.m_uPackMonthly[offer] != 0;
  const bool byMonth = offer < 2 && packs.m_uPackMonthly[offer] != 0;
  return byMonth || packs.m_uPackDaily[offer] != 0;
}

int GetPackSuitLevel(int suit) {
  constexpr int kSkillSuit = 100158;
  return suit == kSkillSuit ? 2 : 3;
}

bool IsStartHero(int hero) { return hero >= 3 && hero <= 20 && hero != 16; }

bool IsPaidHero(int hero) {
  return GetItemPrice(kUnitFamilies[kHeroes].iFirstCard + hero).fDollars >= 1;
}

bool HasCostume(int hero) {
  return GetSave<CXFileIOCostumeEquip>()->m_XCostumeEquip[0][hero].XCostume[1].bBuy != 0;
}

bool IsPackOwned(int card) {
  const XGameCard* row = GetGameCard(card);
  if (row == nullptr || row->iUnits[0] == 0) return false;
  const PVRTVec2& money = g_vGamePackGemsGold[card];
  if (money.x != 0 || money.y != 0 || g_vGamePackStones[card].x != 0) return false;
  return std::all_of(std::begin(row->iUnits), std::end(row->iUnits), [card](int unit) {
    if (unit == 0) return true;
    const int hero = unit - kUnitFamilies[kHeroes].iFirstCard;
    const XPlayerLevelIO& saved = GetSave<CXFileIOGameExt>()->m_XPlayerLevelIO[kLevelHeroes][hero];
    return saved.bBuy != 0 && saved.fLV >= kPackLevel - 1 &&
           (card != kCardFourHeroes || HasCostume(hero));
  });
}

const XGameCard* GetGameCard(int id) {
  const auto* card = std::find_if(std::begin(c_XGameCards), std::end(c_XGameCards),
                                  [id](const XGameCard& row) { return row.iID == id; });
  return card == std::end(c_XGameCards) ? nullptr : card;
}
