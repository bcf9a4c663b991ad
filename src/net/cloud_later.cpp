// What players own beyond the fields of older texts. Their readers skip what follows, but only so
// many numbers: these values share them, bit by bit. Backups wait on the server, so new values join
// at the end, where 270 bits are free, and none changes its width.

#include <algorithm>
#include <array>
#include <cstdint>
#include <iterator>
#include <utility>

#include "data/file_io.h"
#include "data/game_gift.h"
#include "data/unit_families.h"
#include "net/cloud_save.h"
#include "net/upload.h"
#include "platform/clock.h"
#include "ui/lobby/elements/element_catalogue.h"
#include "ui/lobby/elements/item_offer.h"
#include "ui/modes/campaign_buildings.h"
#include "ui/modes/reward_parts.h"

namespace {

uint64_t Whole(float value) { return ToWhole(value); }
uint64_t Whole(uint64_t value) { return value; }
uint64_t Whole(int value) { return static_cast<uint64_t>(std::max(value, 0)); }

// Writes the player's values into the numbers of a text, or reads what these say in their place.
class XBits {
 public:
  XBits(int (&numbers)[kLaterNumbers], bool reads) : m_bReads(reads), m_numbers(numbers) {
    if (!reads) std::fill(std::begin(numbers), std::end(numbers), 0);
  }

  // Answers the value that counts from now on.
  template <class T>
  T Pass(T own, int width) {
    uint64_t value = m_bReads ? 0 : std::min(Whole(own), (uint64_t{1} << width) - 1);
    for (int bit = 0; bit < width; ++bit, ++m_iPlace) {
      int& number = m_numbers[m_iPlace / kBits];
      const int mask = 1 << m_iPlace % kBits;
      if (m_bReads && (number & mask) != 0) value |= uint64_t{1} << bit;
      if (!m_bReads && (value >> bit & 1) != 0) number |= mask;
    }
    return m_bReads ? static_cast<T>(value) : own;
  }

  const bool m_bReads;

 private:
  static constexpr int kBits = 30;  // of a number: restores hold them below kMostCounted

  int (&m_numbers)[kLaterNumbers];
  int m_iPlace = 0;
};

void PassCounters(XBits& bits) {
  CXFileIOOptionsExt& counters = *GetSave<CXFileIOOptionsExt>();
  const auto pass = [&bits](auto& value, int width) { value = bits.Pass(value, width); };
  for (int* score :
       {&counters.m_iScoreCombat, &counters.m_iBestDamagedZombies, &counters.m_iBestDamagedWave02})
    pass(*score, 31);
  pass(counters.m_iPVPLose, 20);
  pass(counters.m_iGameSpeed2XSeconds, 24);
  pass(counters.m_iDailyBonusDays, 16);
  pass(counters.m_iDailyLastDate, 24);
  pass(counters.m_iAllHeroesPackCount, 4);
  for (uint64_t& start : GetSave<CXFileIOGameParamsUint64>()->m_uPackDaily) pass(start, 36);
  pass(GetSave<CXFileIOGamePilot>()->m_XPlayerLevelIO[0][kMachineHero].fLV, 3);
  int& adsFree = GetSave<CXFileIOOptions>()->m_iAdsFree;
  adsFree = std::max(adsFree, bits.Pass(adsFree, 1));
}

// Days of half cost, and the heroes' third attack
void PassPowerUps(XBits& bits) {
  constexpr int kUnits[4] = {64, 10, 10, 20};  // as many as the other fields have
  for (int family = kHeroes; family <= kDevils; ++family)
    for (int unit = 0; unit < kUnits[family]; ++unit) {
      XPlayerPartIO* parts =
          GetSave<CXFileIOGameExt>()->m_XPlayerLevelIO[levelFamily(family)][unit].XParts;
      parts[ID_PARTS04].fLV = bits.Pass(parts[ID_PARTS04].fLV, 4);
      if (family == kHeroes) parts[ID_PARTS05].fLV = bits.Pass(parts[ID_PARTS05].fLV, 4);
    }
}

// The last extra level that was bought may wait for the gold to reach it. The levels prove the
// others.
void PassExtraLevel(XBits& bits, XItemProgress item) {
  const int reached = item.GetLevel() - item.pPrice->iLevels + 1;
  const int waiting = bits.Pass(reached >= 0 && item.GetExtraLevels() > reached ? 1 : 0, 1);
  if (!bits.m_bReads || item.pPrice->iLevels == 0 || reached < 0) return;
  item.SetExtraLevels(
      std::min(reached + waiting, item.pPrice->iExtraLevels + item.GetStoreLevels()));
}

void PassExtraLevels(XBits& bits) {
  constexpr std::pair<int, int> kItems[] = {{kHeroCards.iFirst, 58}, {kDroidCards.iFirst, 10},
                                            {kBugCards.iFirst, 10},  {kDevilCards.iFirst, 20},
                                            {kToolCards.iFirst, 15}, {kShipCards.iFirst, 6},
                                            {kSuitCards.iFirst, 20}, {kMechanicCards.iFirst, 4}};
  for (const auto& [first, count] : kItems)
    for (int item = first; item < first + count; ++item) PassExtraLevel(bits, FindItem(item, 0));
  for (int ship = 0; ship < 6; ++ship)
    for (int weapon = kFirstWeapon; weapon <= kLastWeapon; ++weapon)
      PassExtraLevel(bits, FindItem(weapon, ship));
}

// What waits in the gift box comes back as one gift of each kind.
void PassGifts(XBits& bits) {
  constexpr int kYourReward = 7;  // m_iGiftType
  std::array<int, 3> own{}, passed{};
  for (const XFileGameGift& gift : GetGiftPlaces())
    if (gift.m_iGiftUse != 0 && gift.m_iGiftKind >= GIFT_GOLD &&
        gift.m_iGiftKind <= GIFT_BLACKSTONE)
      AddTo(own[gift.m_iGiftKind], gift.m_iGiftAmount);
  for (int kind : {GIFT_GOLD, GIFT_GEMS, GIFT_BLACKSTONE}) passed[kind] = bits.Pass(own[kind], 31);
  if (passed == own) return;
  std::ranges::fill(GetGiftPlaces(), XFileGameGift{});
  for (int kind : {GIFT_GOLD, GIFT_GEMS, GIFT_BLACKSTONE})
    if (passed[kind] != 0) GetGiftPlaces()[kind] = {1, 0, kind, passed[kind], kYourReward, 1};
}

void PassColony(XBits& bits) {
  struct XState {
    int iLevel = 0;  // from 1; 0: not conquered
    int iEarn = 0;   // above the building's least
    int iReady = 0;
    bool operator==(const XState&) const = default;
  };
  for (int i = 0; i < XCampaignState::kBuildings; ++i) {
    XCampaignSaveEntry& saved = GetSave<CXFileIOCampaignBuildings>()->m_XBuildings[0][i];
    const auto least = static_cast<float>(c_XCampaignBuildings[i].iEarnLVMin);
    XState own;
    if (saved.iConquered != 0) {
      own.iLevel = std::clamp(saved.iLV, 0, CXCampaignBuildings::kLevels - 1) + 1;
      if (saved.bUpgrade != 0) ++own.iLevel;  // it was paid
      own.iEarn = static_cast<int>(std::min<uint64_t>(Whole(saved.fEarnLV - least), 7));
      own.iReady = saved.iState == CXCampaignLedger::kReady ? 1 : 0;
    }
    const XState passed{bits.Pass(own.iLevel, 4), bits.Pass(own.iEarn, 3),
                        bits.Pass(own.iReady, 1)};
    if (passed == own) continue;
    saved = {};
    if (passed.iLevel == 0) continue;
    saved.iConquered = 1;
    saved.iLV = std::min(passed.iLevel, CXCampaignBuildings::kLevels) - 1;
    saved.fEarnLV = least + static_cast<float>(passed.iEarn);
    saved.iState = passed.iReady != 0 ? CXCampaignLedger::kReady : CXCampaignLedger::kProducing;
    saved.iStateTime = static_cast<int>(platform::now());
  }
}

void PassAll(XBits bits) {
  PassCounters(bits);
  PassPowerUps(bits);
  PassExtraLevels(bits);
  PassGifts(bits);
  PassColony(bits);
}

}  // namespace

void TakeLater(XGameUploadDatas& player) { PassAll({player.iLater, false}); }

bool ApplyLater(XGameUploadDatas& player) {
  PassAll({player.iLater, true});
  bool stored = StoreSave<CXFileIOGamePilot>();
  stored &= StoreSave<CXFileIOGameGift>();
  stored &= StoreSave<CXFileIOCampaignBuildings>();
  return stored;
}
