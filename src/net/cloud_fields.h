#pragma once

// A player's progress as text: what backups, uploads and other players' files hold, and gifts in
// part. One table (cloud_text.cpp) says which fields follow each other, how many tuples each has,
// how a tuple looks, and which members hold it. All writing and reading runs over it.

#include <array>
#include <cstdint>
#include <functional>
#include <string>
#include <string_view>
#include <variant>

#include "net/upload_datas.h"

// In the order of the text
enum class XCloudField {
  kNothing = -1,
  kCode,  // the first line
  kVersion,
  kProgress,
  kGold,
  kGems,
  kBlackStone,  // ends the second line, and with it the shortest gift
  kBoughtGold,
  kBoughtGems,
  kFreeGold,
  kPoint,
  kPointBest,
  kHeroLevels,
  kDroidLevels,
  kBugLevels,
  kToolLevels,
  kSuits,
  kCostumes,
  kDeckHeroes,
  kSeasonStage,
  kShipLevels,
  kWeapons,    // 0 to 3 of each ship
  kWeapons02,  // 4 to 7
  kCostumeItems,
  kGameSpeed2X,
  kGameSpeed3X,
  kName,
  kNation,
  kFactoryItems,
  kDevilLevels,
  kDeckDroids,
  kDeckBugs,
  kDeckDevils,
  kFamily,
  kVSScore,
  kSharkStages,
  kTotalShark,
  kUniform,
  kMechanics,
  kPacks,
  kNewDeck01,
  kNewDeckOpen01,
  kNewDeckOpen02,
  kNewDeck02,  // the last one of older texts
  kLater,
};

// The member that holds a value. Floats travel as whole numbers, but for the decimals.
struct XCloudDecimal {
  float* pValue;
};
using XCloudValue =
    std::variant<std::monostate, int*, float*, XCloudDecimal, uint64_t*, std::string*>;
using XCloudTuple = std::array<XCloudValue, 5>;  // the unused ones at the end
XCloudTuple GetCloudTuple(XCloudField field, int index, XGameUploadDatas& player);

std::string WriteCloudText(XGameUploadDatas& player);

// What was just read: the first values of a tuple, or all of them
struct XCloudRow {
  XCloudField eField;
  int iIndex;
  int iValues;
  bool bNumbers;  // each of them was one, and nothing else
};
// Called after each tuple; false ends the reading and refuses the text.
using XCloudHook = std::function<bool(const XCloudRow&)>;

// Reads the fields up to `last`. Members that the text doesn't reach stay as they are. Several
// records may follow each other, each over the one before. Answers the last field that the text
// reached: kNothing when it is empty or was refused.
XCloudField ReadCloudText(std::string_view text, XGameUploadDatas& player, XCloudField last,
                          const XCloudHook& hook = {});

// The last field that a text reaches, up to kNewDeck02. Older texts have fewer of them.
XCloudField FindLastField(std::string_view text);
// The connection has broken off amid the fields up to `last`: the text ends neither with a line nor
// with a whole field.
bool IsBrokenOff(std::string_view text, XCloudField last = XCloudField::kNewDeck02);

// Adds what was just read into `part` to `whole`.
void AddCloudRow(const XCloudRow& row, XGameUploadDatas& part, XGameUploadDatas& whole);
