// What players own beyond the fields of older texts. It travels as one word behind them, which
// older readers skip: parts with a name and numbers, "pilot.3*packs.0.0.1704110400...". Backups
// wait on the server, so no number ever changes its place. New ones join at the end of their part,
// or in a new part: what a text lacks stays as the player has it, and unknown parts are skipped.

#include <algorithm>
#include <climits>
#include <cstdint>
#include <iterator>
#include <string>
#include <vector>

#include "data/equipment.h"
#include "data/file_io.h"
#include "data/game_gift.h"
#include "data/level_caps.h"
#include "data/tokens.h"
#include "data/unit_families.h"
#include "net/cloud_save.h"
#include "net/upload.h"
#include "ui/modes/campaign_buildings.h"
#include "ui/modes/reward_parts.h"

namespace {

int64_t ToNumber(float value) { return static_cast<int64_t>(ToWhole(value)); }
int64_t ToNumber(uint64_t value) { return static_cast<int64_t>(value); }
int64_t ToNumber(int value) { return value; }

// The numbers of a part, which it writes or reads.
class XNumbers {
 public:
  explicit XNumbers(std::string& text) : m_pText(&text) {}
  explicit XNumbers(Tokens& tokens) : m_pTokens(&tokens) {}

  // Writes the player's value, or puts that of the text in its place.
  template <class T>
  void Pass(T& value, int64_t least, int64_t most) {
    int64_t number = ToNumber(value);
    if (m_pText != nullptr) {
      *m_pText += "." + std::to_string(number);
    } else {
      if (!m_pTokens->IsEnd()) number = static_cast<int64_t>(m_pTokens->Uint64());
      value = static_cast<T>(std::clamp(number, least, most));
    }
  }

 private:
  std::string* m_pText = nullptr;
  Tokens* m_pTokens = nullptr;
};

void PassCounters(XNumbers& numbers) {
  using Saved = CXFileIOOptionsExt;
  constexpr int Saved::*kCounters[] = {
      &Saved::m_iScoreCombat, &Saved::m_iBestDamagedWave02, &Saved::m_iBestDamagedZombies,
      &Saved::m_iPVPLose, &Saved::m_iDailyBonusDays, &Saved::m_iDailyLastDate,
      &Saved::m_iGameSpeed2XSeconds, &Saved::m_iAllHeroesPackCount,
      // What older saves have unlocked, and where their second season begins
      &Saved::m_iUnlockAll, &Saved::m_iSeasonLimit,
      // Gifts that come only once
      &Saved::m_iFactoryPackClaimed, &Saved::m_iPageLinkReward,
      // The pay of runs that were left
      &Saved::m_iWaveSaved, &Saved::m_iWaveSavedScore, &Saved::m_iWaveSavedGold,
      &Saved::m_iWaveSavedGems, &Saved::m_iZombiesSaved, &Saved::m_iZombiesSavedScore,
      &Saved::m_iZombiesSavedGold, &Saved::m_iZombiesSavedGems};
  for (const auto counter : kCounters) numbers.Pass(Options().*counter, 0, kMostCounted);
  // Thanks that come only once, too: for a review, and for the first victories
  CXFileIOOptions& options = *GetSave<CXFileIOOptions>();
  numbers.Pass(options.m_bReviewDone, 0, 1);
  for (int& bonus : options.m_iReviewBonus) numbers.Pass(bonus, 0, 1);
}

void PassPacks(XNumbers& numbers) {
  constexpr int64_t kLastSecond = int64_t{1} << 40;
  CXFileIOGameParamsUint64& packs = *GetSave<CXFileIOGameParamsUint64>();
  for (uint64_t& start : packs.m_uPackDaily) numbers.Pass(start, 0, kLastSecond);
  for (auto& ended : packs.m_uPackEnded)
    for (uint64_t& start : ended) numbers.Pass(start, 0, kLastSecond);
  int& adsFree = GetSave<CXFileIOOptions>()->m_iAdsFree;
  int passed = adsFree;
  numbers.Pass(passed, 0, 1);
  adsFree = std::max(adsFree, passed);
}

void PassPilot(XNumbers& numbers) {
  constexpr int kHighest = 4;
  numbers.Pass(GetSave<CXFileIOGamePilot>()->m_XPlayerLevelIO[0][kMachineHero].fLV, 0, kHighest);
}

// --- Levels ---

template <class T>
void PassExtraLevels(XNumbers& numbers, T& extra, const XLevelCap& cap) {
  numbers.Pass(extra, 0, cap.iExtra + cap.iBonus);
}

template <UnitFamily kFamily>
void PassUnits(XNumbers& numbers) {
  constexpr int kMostDays = 9999;
  for (int unit = 0; unit < kUnitFamilies[kFamily].iCount; ++unit) {
    XPlayerPartIO* parts =
        GetSave<CXFileIOGameExt>()->m_XPlayerLevelIO[levelFamily(kFamily)][unit].XParts;
    numbers.Pass(parts[ID_PARTS04].fLV, 0, kMostDays);  // of half cost
    numbers.Pass(parts[ID_PARTS05].fLV, 0,              // the heroes' third attack
                 static_cast<int64_t>(GetPowerUpCap(kFamily, unit, 2)));
    PassExtraLevels(numbers, GetSave<CXFileIOGameMaxLV>()->m_XUnitMaxLV[kFamily][unit].iExtraLV,
                    GetUnitCap(kFamily, unit));
  }
}

void PassTools(XNumbers& numbers) {
  for (int part = 0; part < kBaseParts; ++part)
    PassExtraLevels(numbers, GetSave<CXFileIOGameMaxLV>()->m_XItemMaxLV[0][part].iExtraLV,
                    GetPartCap(part));
}

void PassShips(XNumbers& numbers) {
  for (int ship = 0; ship < kBattleShips; ++ship) {
    XPlayerLevelIO& extra = GetSave<CXFileIOBattleShip>()->m_XShipMaxLV[ship];
    PassExtraLevels(numbers, extra.fLV, GetShipCap(ship));
    for (int weapon = 0; weapon <= kLastWeapon - kFirstWeapon; ++weapon)
      PassExtraLevels(numbers, extra.XParts[weapon].fLV, GetWeaponCap(weapon, ship));
  }
}

// --- Equipment ---

// Where nothing is worn yet. What the player has put on since then stays.
void PutOn(const XEquipmentKind& kind, int item, int card, int slot) {
  XGameEquipItems& saved = GetEquipment(kind, item);
  const XWornPlaces places = GetWornPlaces(kind, FindUnitOfCard(card));
  const int place = slot - kind.iFirstSlot;
  if (saved.bBuy == 0 || saved.iWearer != 0 || place < 0 || place >= places.iOpen ||
      IsOfKind(kind, places.pItems[place]))
    return;
  places.pItems[place] = item;
  saved.iWearer = card;
  saved.iSlot = slot;
}

void PassWearer(XNumbers& numbers, const XEquipmentKind& kind, int item) {
  int card = GetEquipment(kind, item).iWearer, slot = GetEquipment(kind, item).iSlot;
  numbers.Pass(card, 0, INT_MAX);
  numbers.Pass(slot, 0, INT_MAX);
  PutOn(kind, item, card, slot);
}

void PassSuits(XNumbers& numbers) {
  for (int suit = 0; suit < kSuitKind.iCount; ++suit) {
    numbers.Pass(GetEquipment(kSuitKind, kSuitKind.iFirst + suit).iQuest, 0, kSuitKind.iCount);
    PassExtraLevels(numbers, GetSave<CXFileIOGameMaxLV>()->m_XItemMaxLV[2][suit].iExtraLV,
                    GetSuitCap(suit));
    PassWearer(numbers, kSuitKind, kSuitKind.iFirst + suit);
  }
}

void PassWalkers(XNumbers& numbers) {
  for (int walker = 0; walker < kMechanicKind.iCount; ++walker)
    PassWearer(numbers, kMechanicKind, kMechanicKind.iFirst + walker);
}

// --- Gifts and the colony ---

void PassGift(XNumbers& numbers, XFileGameGift& gift) {
  constexpr int kLastType = 7;
  numbers.Pass(gift.m_iGiftUse, 0, 1);
  if (gift.m_iGiftUse == 0) {
    gift = {};
    return;
  }
  numbers.Pass(gift.m_iGiftKind, GIFT_GOLD, GIFT_BLACKSTONE);
  numbers.Pass(gift.m_iGiftAmount, INT_MIN, INT_MAX);
  numbers.Pass(gift.m_iGiftType, 0, kLastType);
}

bool IsSameGift(const XFileGameGift& gift, const XFileGameGift& other) {
  return gift.m_iGiftUse == other.m_iGiftUse && gift.m_iGiftKind == other.m_iGiftKind &&
         gift.m_iGiftAmount == other.m_iGiftAmount && gift.m_iGiftType == other.m_iGiftType;
}

// Gifts that have come to this device stay, for their files on the server are gone. Those that the
// text has, too, don't come twice.
void PassGifts(XNumbers& numbers) {
  const auto places = GetGiftPlaces();
  std::vector<XFileGameGift> own(places.begin(), places.end());
  for (XFileGameGift& place : places) {
    PassGift(numbers, place);
    const auto same = std::ranges::find_if(
        own, [&](const XFileGameGift& gift) { return IsSameGift(gift, place); });
    if (same != own.end()) own.erase(same);
  }
  for (const XFileGameGift& gift : own)
    if (XFileGameGift* place = FindFreeGiftPlace(); gift.m_iGiftUse != 0 && place != nullptr)
      *place = gift;
}

void PassColony(XNumbers& numbers) {
  for (int i = 0; i < XCampaignState::kBuildings; ++i) {
    XCampaignSaveEntry& saved = GetSave<CXFileIOCampaignBuildings>()->m_XBuildings[0][i];
    const int conquered = saved.iConquered;
    numbers.Pass(saved.iConquered, 0, 1);
    if (saved.iConquered == 0) {
      if (conquered != 0) saved = {};
      continue;
    }
    const XCampaignBuildingInfo& info = c_XCampaignBuildings[i];
    numbers.Pass(saved.iLV, 0, CXCampaignBuildings::kLevels - 1);
    numbers.Pass(saved.fEarnLV, info.iEarnLVMin, info.iEarnLVMax);
    numbers.Pass(saved.iState, CXCampaignLedger::kProducing, CXCampaignLedger::kReady);
    numbers.Pass(saved.iStateTime, 0, INT_MAX);
    numbers.Pass(saved.bUpgrade, 0, 1);
    numbers.Pass(saved.iUpgradeTime, 0, INT_MAX);
  }
}

// --- The word ---

struct XPart {
  const char* strName;
  void (*pPass)(XNumbers& numbers);
};
constexpr XPart kParts[] = {
    {"counters", PassCounters},     {"packs", PassPacks},           {"pilot", PassPilot},
    {"heroes", PassUnits<kHeroes>}, {"droids", PassUnits<kDroids>}, {"bugs", PassUnits<kBugs>},
    {"devils", PassUnits<kDevils>}, {"tools", PassTools},           {"ships", PassShips},
    {"suits", PassSuits},           {"walkers", PassWalkers},       {"gifts", PassGifts},
    {"colony", PassColony}};

}  // namespace

std::string WriteLater() {
  std::string text;
  for (const XPart& part : kParts) {
    text += text.empty() ? "" : "*";
    text += part.strName;
    XNumbers numbers(text);
    part.pPass(numbers);
  }
  return text;
}

bool ApplyLater(const std::string& text) {
  for (Tokens parts(text, "*"); !parts.IsEnd(); parts.Next()) {
    Tokens tokens(parts.Get(), ".");
    const auto* part = std::ranges::find(kParts, tokens.Get(), &XPart::strName);
    if (part == std::end(kParts)) continue;
    tokens.Next();
    XNumbers numbers(tokens);
    part->pPass(numbers);
  }
  bool stored = StoreSave<CXFileIOGamePilot>();
  stored &= StoreSave<CXFileIOGameGift>();
  stored &= StoreSave<CXFileIOCampaignBuildings>();
  return stored;
}
