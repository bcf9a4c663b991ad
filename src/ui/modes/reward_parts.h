#pragma once

#include <span>
#include <string>

#include "data/sheet_ids.h"
#include "platform/vectors.h"
#include "render/text_alignment.h"
#include "ui/widgets/sheet_button.h"

class CXGameUIScene;
struct XFileGameGift;

// What the windows of rewards and gifts share.

constexpr XSheetFrame GetRewardButton(int frame, float x, float y = 480) {
  return {ui_battle06, 19, frame, {x, y}, 0.68f, 0.8f};
}
void DrawRewardLabel(const CXButton& button, const std::string& text, const PVRTVec2& pos,
                     float size);
// Gold, gems or black stones, see GiftKind
void DrawRewardIcon(int kind, const PVRTVec2& pos, float scale = 1);
void DrawRewardText(int font, const std::string& text, const PVRTVec2& pos, float size,
                    const PVRTVec3& tint = {1, 1, 1},
                    TextHAlignment align = TextHAlignment::center);

// The gift box: its button, and how many gifts wait.
inline constexpr XSheetFrame kAcceptAll{ui_battle06, 19, 0, {855, 163}, 0.6f, 0.75f};
std::span<XFileGameGift> GetGiftPlaces();
XFileGameGift* FindFreeGiftPlace();  // null: the box is full
int CountGifts();
std::string GetGiftOrigin(const XFileGameGift& gift);

// A reward may be doubled by watching an ad.
bool IsDoublingOffered();
void AskToDouble();
bool IsDoubled();  // once, when the ad was watched to its end

// Opens the notice that credits a reward. Until then it also waits in the gift box, which outlives
// the view and the game.
void OfferReward(CXGameUIScene& scene, int kind, int amount);

// The time away was paid, or nobody pays it.
void EndTimeAway();

// Adds to gold, gems or black stones and stores the save; the money bar counts up to it.
void CreditReward(int kind, int amount);

// What the part brings that lets a fort march. Ships without guns of their own say so too.
void TellOfMarch(const CXGameUIScene& scene);
