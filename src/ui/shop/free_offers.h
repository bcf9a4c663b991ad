#pragma once

#include <string>

class CXGameUIScene;

// Three offers of free money: each pays one watched ad, then waits. What it pays grows with every
// ad.
enum FreeOffer { kFreeGold, kFactoryGold, kFreeGemsOffer, kFreeOffers };

// Each offer of gold belongs to an element of the lobby, which may be missing.
bool IsFreeOffered(const CXGameUIScene& scene, int offer);
int GetFreeAmount(int offer, int further = 0);  // of gold or gems, now or some ads later
int GetFreeWait(int offer);                     // seconds until it is ready
std::string GetFreeWaitText(int seconds);
void CountFreeAd(int offer);  // it was watched: the wait begins
void EndFactoryGoldWait();    // once it is over, a clock that is set back doesn't renew it

// Shows the ad of an offer. Whoever asked looks in every frame whether it was watched to its end,
// which pays it once.
void AskFreeAd(int offer);
void PayFreeAd(CXGameUIScene& scene);

// On and off: the reminders that appear over a battle while an offer is ready
void SwitchFreeReminders();
