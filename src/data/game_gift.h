#pragma once

#include "data/save_records.h"

// m_iGiftKind; also the order in which the money bar keeps its counters
enum GiftKind { GIFT_GOLD = 0, GIFT_GEMS = 1, GIFT_BLACKSTONE = 2 };

// A gift on its way to the gift box, which copies the record into the save or credits it at once.
// m_iGiftType tells where it comes from, 0 to 7.
struct XGameUIGift : XFileGameGift {
  int m_iGiftStored = 0;  // 1 once it stands in the save
};
