#pragma once

// Rewards and gifts.
struct XRewardWindows {
  int m_iGameVideoTimer = 0;
  int m_iGameVideo = 0;
  int m_iGameVideoReward = 0;
  int m_iGameVideoGems = 0;
  int m_iGameVideoDaily = 0;
  int m_iGameVideoDailyWait = 0;
  int m_bGameVideoDailyAsked = 0;
  int m_iGameEventDaily = 0;
  int m_iGameEventDailyClose = 0;
  int m_iGameEventDailyBlink = 0;
  int m_iGameRewardOpen = 0;
  int m_iGameRewardKind = 0;  // 0 gold, 1 gems, 2 stones
  int m_iGameRewardBonus = 0;
  int m_iGameRewardGift = 0;  // place in the gift box + 1 that it was taken from
  int m_iGameServerGift = 0;
  int m_iGameServerGiftWait = 0;
  int m_bGameServerGiftHold = 0;
  int m_bGameServerGiftLocal = 0;
  int m_iGameServerGiftAutoClose = 0;
  int m_iConfirmLevelUp = 0;
  float m_fConfirmLevelUp = 0;
};
