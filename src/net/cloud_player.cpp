#include <algorithm>

#include "data/equipment.h"
#include "data/file_io.h"
#include "data/level_caps.h"
#include "data/unit_families.h"
#include "net/cloud_fields.h"
#include "net/network.h"
#include "net/opponent_record.h"
#include "net/upload.h"
#include "platform/clock.h"

using enum XCloudField;

int GuessNation() {
  int nation = GetSave<CXFileIOOptionsExt>()->m_iCurrentNation + platform::random() % 10 - 5;
  if (platform::random() % 5 == 0) nation = platform::random() % kNations;
  return std::clamp(nation, 0, kNations - 1);
}

namespace {

template <class T>
void Hold(T& level, float highest) {
  level = std::clamp(level, T{0}, static_cast<T>(std::max(highest, 0.0f)));
}

// A forged level would make its owner unbeatable, and a win over him worth a fortune.
void HoldLevels(XGameUploadDatas& player) {
  XPlayerLevelIO(*const units[4])[128] = {&player.tLevelHeroes, &player.tLevelDroids,
                                          &player.tLevelBugs, &player.tLevelDevils};
  for (int family = kHeroes; family <= kDevils; ++family)
    for (int unit = 0; unit < kUnitFamilies[family].iCount; ++unit) {
      XPlayerLevelIO& record = (*units[family])[unit];
      Hold(record.fLV, GetHighestLevel(GetUnitCap(family, unit)));
      for (int part = 0; part < 3; ++part)
        Hold(record.XParts[part].fLV, GetPowerUpCap(family, unit, part));
    }
  for (int part = 0; part < kBaseParts; ++part)
    Hold(player.tLevelGame[part].fLV, GetHighestLevel(GetPartCap(part)));
  for (int ship = 0; ship < kBattleShips; ++ship) {
    XPlayerLevelIO& record = player.tShipLevels[ship];
    Hold(record.fLV, GetHighestLevel(GetShipCap(ship)));
    for (int weapon = 0; weapon <= kLastWeapon - kFirstWeapon; ++weapon)
      Hold(record.XParts[weapon].fLV, GetHighestLevel(GetWeaponCap(weapon, ship)));
  }
  for (int suit = 0; suit < kSuitKind.iCount; ++suit)
    Hold(player.tEquipItems[suit].iLV, GetHighestLevel(GetSuitCap(suit)));
  for (int walker = 0; walker < kMechanicKind.iCount; ++walker)
    Hold(player.tEquipItems02[walker].iLV, GetHighestLevel(GetMechanicCap(walker)));
}

// A forged one would put whoever beats its owner at the top.
void HoldScore(XGameUploadDatas& player) {
  const auto score = static_cast<int64_t>(player.uiPVPScore);  // -1 has become the highest one
  player.uiPVPScore = static_cast<uint64_t>(std::clamp<int64_t>(score, 0, kMostVSScore));
}

}  // namespace

bool CCNetwork::SetUserIDGamePVP(const std::string& text, XGameUploadDatas& player) {
  bool hasNation = false;
  const auto take = [&](const XCloudRow& row) {
    hasNation = hasNation || row.eField == kNation;
    return row.eField != kVersion || player.iVersion >= 0;
  };
  if (ReadCloudText(text, player, kNewDeckOpen01, take) == kNothing) return false;
  if (player.strName.empty()) player.strName = GetDefaultName(player.strUserID);
  if (!hasNation) player.iNation = GuessNation();
  HoldLevels(player);
  HoldScore(player);
  player.iDownloaded = 1;
  return true;
}
