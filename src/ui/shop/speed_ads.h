#pragma once

struct CXFileIOOptionsExt;

// Time of a higher game speed that watched ads pay: three in a row with an hour between them, then
// a pause of three hours.
struct XSpeedAds {
  int CXFileIOOptionsExt::*pSeconds;  // left to play
  int CXFileIOOptionsExt::*pAdTime;   // end of the last ad
  int CXFileIOOptionsExt::*pAdsLeft;
};
extern const XSpeedAds kSpeed2XAds, kSpeed3XAds;

bool AdsAreOff();
bool OwnsDoubleSpeed();  // 2X for good, which 3X needs

void RefillSpeedAds(const XSpeedAds& ads);
int GetSpeedAdWait(const XSpeedAds& ads);  // seconds
void StartSpeedAd();                       // tells a player without a network
bool TakeSpeedAd(const XSpeedAds& ads);    // an ad that was watched to its end

// Phones load the ad when they are asked whether there is one.
void ShowRewardedAd();
// An ad of the shop's own cards. One that was asked for elsewhere pays there.
void StartAd();
bool TakeAd();  // it was watched to its end

// Asks for ads as soon as the cards that need one are shown; the player waits for the first.
void PrepareAds();
