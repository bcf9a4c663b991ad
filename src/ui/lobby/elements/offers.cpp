#include "ui/lobby/elements/offers.h"

#include <algorithm>
#include <iterator>

#include "app/transform.h"
#include "data/game_params.h"
#include "ui/battle/battle_ui.h"
#include "ui/shop/shop.h"

namespace {

// Whole dollars and the product of that price
constexpr int kProducts[][2] = {{1, 38},  {2, 43},  {3, 39},  {5, 40},  {7, 41},  {9, 42},
                                {11, 44}, {13, 47}, {14, 45}, {15, 46}, {17, 48}, {19, 49}};
constexpr int kOtherPrice = 38;

}  // namespace

bool IsGamePaidDay(SaleItem item, int* days) {
  int day = 0, year = 0;
  CXSystemTime::GetYDay(&day, &year);
  const int today = (year + 1900) * 1000 + day;
  const int start = Params().m_iGameMiniShopPaidDay[item];
  if (start == 0) return true;
  if (days != nullptr) *days = start - today;
  return today >= start;
}

bool IsGamePaidWeekly(int* days) {
  constexpr int kFriday = 5;
  int weekday = 0;
  CXSystemTime::GetWeek(&weekday);
  const bool on = weekday == 0 || weekday >= kFriday;
  if (days != nullptr) *days = on ? 0 : std::max(kFriday - weekday, 1);
  return on;
}

int GetDrawStageBuy(int hero) { return hero * hero / 60; }

int GetSendInAppID(float dollars) {
  const auto* product =
      std::find_if(std::begin(kProducts), std::end(kProducts),
                   [&](const auto& row) { return row[0] == static_cast<int>(dollars); });
  return product != std::end(kProducts) ? (*product)[1] : kOtherPrice;
}

void SetBuyCashInApp(float dollars) {
  CXGameUIShop& shop = *GetBattleUI()->m_pGameUIShop;
  shop.m_iSendInAppIndex = GetSendInAppID(dollars);
  shop.OnSetSendInApps();
}
