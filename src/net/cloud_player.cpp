#include <algorithm>

#include "data/file_io.h"
#include "net/cloud_fields.h"
#include "net/network.h"
#include "platform/clock.h"

using enum XCloudField;

int GuessNation() {
  constexpr int kNations = 235;
  int nation = GetSave<CXFileIOOptionsExt>()->m_iCurrentNation + platform::random() % 10 - 5;
  if (platform::random() % 5 == 0) nation = platform::random() % kNations;
  return std::clamp(nation, 0, kNations - 1);
}

bool CCNetwork::SetUserIDGamePVP(const std::string& text, XGameUploadDatas& player) {
  bool hasNation = false;
  const auto take = [&](const XCloudRow& row) {
    hasNation = hasNation || row.eField == kNation;
    return row.eField != kVersion || player.iVersion >= 0;
  };
  if (ReadCloudText(text, player, kNewDeckOpen01, take) == kNothing) return false;
  constexpr size_t kDefaultName = 9;  // letters of the code
  if (player.strName.empty()) player.strName = player.strUserID.substr(0, kDefaultName);
  if (!hasNation) player.iNation = GuessNation();
  player.iDownloaded = 1;
  return true;
}
