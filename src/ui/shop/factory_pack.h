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

// The gift, while it wasn't taken: its button asks for the ad, and a watched ad is paid.
bool IsFactoryGiftLeft();
void MoveFactoryGift(bool pressed);
