#pragma once

// The player's own saves, as they go into a text and come back from one.

#include <array>
#include <cstdint>
#include <string>

#include "data/level_caps.h"
#include "net/cloud_fields.h"

int& GetClearedStages();                  // of the present season
constexpr int kMostStages = 999999;       // that a text may bring: one more can always be played
constexpr int kMostCounted = 2000000000;  // the game counts on from any number that a text brings

// Fills a record with the whole progress of the player.
void TakeProgress(XGameUploadDatas& player);
// Puts units, tools, ships, equipment, costumes and factory items back into the saves. Nothing is
// stored yet.
void ApplyProgress(const XGameUploadDatas& player);
void ApplyDecks(const XGameUploadDatas& player);
void ApplyCounters(const XGameUploadDatas& player);  // totals, records, nation, family, packs
// The last field of a text, which holds all that older ones lack (cloud_later.cpp). It is applied
// behind the others. False when one of its own records could not be stored.
std::string WriteLater();
bool ApplyLater(const std::string& text);
// What a gift adds to a number of the player's. It stays within its range.
void AddTo(int& total, int64_t amount);
void AddTotals(const XGameUploadDatas& gift);
// A level that a text brought may lie above those that gold buys. The extra levels that it proves
// count as bought.
void RaiseLevelCap(const XCloudRow& row, const XGameUploadDatas& player);
void RaiseExtraLevels(float level, const XLevelCap& cap, XGameMaxLVIO& item);
// Three offers count the videos that were watched; texts and records have one number for them.
std::array<int*, 3> GetVideoCounts();
// Whoever spent much, or bought the faster game, sees no ads.
constexpr int kMuchGold = 1000000, kMuchGems = 1000;
void SetAdsFree(const XGameUploadDatas& player);
// Money, units and suits of a bought pack, from 1, that the server gives back (gifts.cpp). It needs
// the shop's view; nothing is stored yet.
void RestoreGamePack(int pack);
// After a restore: what it doesn't bring, but what hangs on it. Nothing is stored yet.
void SettleRestored(bool isSecondSeason);  // of the stages
// Stores the ten records that a text's other fields touch; false when one of them could not be
// stored.
bool StoreProgress();

// Whether a text is a whole backup.
bool IsBackup(const std::string& text);

enum class XRestored {
  kRefused,    // no save: nothing has changed
  kNotStored,  // the game goes on with it, but the device keeps it in part only
  kStored,
};
// Replaces the player's progress by that of a text, and has the view built anew.
XRestored RestoreProgress(const std::string& text);
