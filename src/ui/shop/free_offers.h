#pragma once

// The three offers of the free-gems tab: each pays one watched ad, then waits. What it pays grows
// with every ad.
enum FreeOffer { kFreeGold, kFactoryGold, kFreeGemsOffer, kFreeOffers };

int GetFreeAmount(int offer);  // of gold or gems
int GetFreeWait(int offer);    // seconds until it is ready
void CountFreeAd(int offer);   // it was watched: the wait begins
void EndFactoryGoldWait();     // once it is over, a clock that is set back doesn't renew it
