#pragma once

#include "app/game_in_buy.h"
#include "app/java_natives.h"
#include "platform/hostapp.h"
#include "platform/runtime.h"

// The next ad is watched to its end, and the game learns meanwhile that no other will follow.
inline void OfferLastAd() {
  CXGameInBuy& ads = *CXGameInBuy::GetInstPtr();
  ads.m_iInitializeAds = 1;
  ads.m_iDisableAds = 0;
  platform::offer("OnFullReward", [&ads](const platform::HostArgs&) {
    ads.m_iDisableAds = 1;
    platform::onMainThread([] { java_natives::SetFullRewardCompleted(1); });  // in a later frame
    return platform::HostValue{};
  });
}
