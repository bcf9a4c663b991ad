#include "ui/shop/timed_offers.h"

#include "ui/shop/shop.h"

void XTimedOffers::Grant(CXGameUIShop& shop, int offer) const {
  if (offer == 1) shop.GamePackMineral(iHalfPrice, 0);
  if (offer == 2) shop.GamePackGold(fGold, fGems, fBlackStones, 0);
  if (offer == 3) shop.GamePackFactory(iFactoryItems, 0);
}
