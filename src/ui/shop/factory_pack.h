#pragma once

#include <array>

// The factory card: an ad that is watched once gives a few items, its pack many.
inline constexpr int kFactoryPackCounts[2][3] = {{3, 2, 1}, {30, 20, 10}};  // gift, pack

struct XFactoryPackItem {
  int iItem;   // lobby element
  int iCount;  // column of the counts
};
extern const std::array<XFactoryPackItem, 10> kFactoryPackItems;

void GrantFactoryPack(bool gift);  // saves nothing

// The gift is offered once, and only while there are ads: else the pack is sold. An ad that was
// watched to its end pays it even when no other will follow.
bool IsFactoryGiftLeft();
void AskFactoryGift();
void PayFactoryGift();
