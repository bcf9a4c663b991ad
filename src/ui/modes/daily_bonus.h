#pragma once

#include <cstdint>

struct XBattleState;

// Whether windows of the day can be seen and used: not in most battles, nor in a training.
bool HasRoomForTheDay(const XBattleState& scene);

// The bonus of each day in a cycle of 21. Its amounts grow with the days (GetGameGoldEventDaily).
struct XDailyReward {
  int iKind;  // GiftKind; from 3 on a factory item
  int iAmount;
};
inline constexpr int kDailyCycle = 21;
// In m_iDailyCounter, until today's is paid. Older saves have counts from 0 on there.
inline constexpr int kDailyRewardWaits = -1;
inline constexpr XDailyReward c_iGameEventDaily[kDailyCycle] = {
    {0, 5000},   {0, 10000}, {1, 5},      {0, 30000}, {0, 50000}, {1, 10},  {7, 3},
    {0, 30000},  {2, 100},   {1, 30},     {2, 300},   {0, 50000}, {1, 50},  {8, 3},
    {0, 100000}, {2, 500},   {0, 300000}, {2, 1000},  {1, 150},   {1, 200}, {9, 3},
};
