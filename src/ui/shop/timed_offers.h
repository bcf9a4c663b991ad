#pragma once

class CXGameUIShop;

// Offers that run for a day or for thirty. Products and saved start times stand in the order faster
// game, half-price units, money, factory items.
struct XTimedOffers {
  // What the offer gives on its first day
  void Grant(CXGameUIShop& shop, int offer) const;

  int iProducts[4];
  int iHalfPrice;
  float fGold, fGems, fBlackStones;
  int iFactoryItems;
};

inline constexpr XTimedOffers c_XDailyOffers = {{38, 43, 41, 39}, 2, 6000000, 4500, 5000, 7};
inline constexpr XTimedOffers c_XMonthlyOffers = {{31, 25, 33, 32}, 3, 8000000, 6000, 7000, 10};
