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

// An ad that is watched to its end pays the gift, once. Without ads the pack is sold instead.
bool IsFactoryGiftLeft();
void MoveFactoryGift(bool pressed);  // its button asks for the ad
