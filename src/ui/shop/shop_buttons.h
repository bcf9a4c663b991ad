#pragma once

// Places in the shop's m_pXButton, which keep how its buttons are held. In order, as the scene's in
// ui/battle/scene_buttons.h.
enum ShopButton {
  kShopClose = 0,
  kShopOptionsClose = 2,
  kShopOptionsMail = 3,
  kShopGems = 4,        // tab, and place of the small bar
  kShopGold = 5,        // the same
  kShopStones = 7,      // small bar
  kShopGemsCard = 8,    // to 13
  kShopSpeed = 8,       // speed offers; to 11
  kShopGoldCard = 14,   // to 19
  kShopEvent = 21,      // the small button of the day's pack
  kShopReminders = 23,  // of free offers
  kShopPacks = 24,      // tab
  kShopEventBuy = 25,   // the day's pack
  kShopPage = 26,       // back; 27: on
  kShopFree = 28,       // tab
  kShopFreeOffer = 30,  // to 32
  kShopBuy = 33,        // of the page's cards; to 40
};
