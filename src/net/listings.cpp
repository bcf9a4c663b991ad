#include <strings.h>

#include <algorithm>
#include <iterator>
#include <memory>
#include <string_view>
#include <utility>
#include <vector>

#include "data/file_io.h"
#include "data/game_singletons.h"
#include "data/tokens.h"
#include "net/network.h"
#include "net/opponent_record.h"
#include "net/request_table.h"
#include "net/requests.h"
#include "net/upload_datas.h"
#include "platform/clock.h"
#include "platform/log.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/scene.h"
#include "ui/modes/vs_slots.h"

namespace {

constexpr const char* kDelimiters = "/\t\n\r\b";  // names may hold blanks

// What a listing of players' files names. The last name doesn't count: behind the others stands
// the place that it was read into.
struct XListing {
  std::vector<std::string> vecNames;
  int iCount = 0;
  bool bPlayers = false;  // else the text was no listing
};

bool IsPlayerFile(std::string_view name) {
  constexpr std::string_view kEnding = ".txt";
  return name.size() > kEnding.size() && strncasecmp(name.data() + name.size() - kEnding.size(),
                                                     kEnding.data(), kEnding.size()) == 0;
}

// Reads until `most` names count. Of a hundred, `skipped` are left out by chance.
XListing ReadListing(const std::string& text, int most, int skipped) {
  XListing listing;
  Tokens tokens(text, kDelimiters);
  while (!tokens.IsEnd() && !tokens.IsEndMark() && listing.iCount < most) {
    listing.vecNames.resize(listing.iCount + 1);
    listing.vecNames.back() = tokens.Get();
    listing.bPlayers = listing.bPlayers || IsPlayerFile(tokens.Get());
    tokens.Next();
    if (tokens.IsEnd() || tokens.IsEndMark()) break;
    if (skipped == 0 || platform::random() % 100 >= skipped) ++listing.iCount;
  }
  return listing;
}

// --- Opponents of a VS match ---

// Whether a file belongs to the player himself, to whoever has another place of the match, or to
// somebody who was chosen for a place, also a hidden one.
bool IsInMatch(const std::string& file, int slot) {
  const auto isOf = [&file](const std::string& code) { return IsSamePlayer(file, code + ".txt"); };
  if (isOf(GetSave<CXFileIODeviceID>()->m_szGameID)) return true;
  const int last = GetLastSlot();
  for (int other = 1; other < kVSSlots; ++other)
    if (other != slot &&
        ((other <= last && IsSamePlayer(file, Registry().m_strGamePVPUserID[other])) ||
         isOf(Registry().m_tGamePVPSavedID[other].strUserID)))
      return true;
  return false;
}

void ChooseOpponent(CCNetwork& network, int slot) {
  if (IsPlaceKept(slot)) return;
  Registry().m_tGamePVPUploadDatas[slot] = *std::make_unique<XGameUploadDatas>();
  Registry().m_strGamePVPUserID[slot] = DrawOpponentFile(slot, slot - 1);
  network.OnSend(kOpponentListing + slot);
}

// --- Lists of players ---

// The player himself is always among them.
void AskForPlayers(int id, const XListing& listing) {
  const std::string own = std::string(GetSave<CXFileIODeviceID>()->m_szGameID) + ".txt";
  bool isListed = false;
  for (int i = 0; i < listing.iCount; ++i) {
    const std::string& file = listing.vecNames[i];
    isListed = isListed || IsSamePlayer(file, own);
    AskForFile(id, file);
  }
  if (!isListed) AskForFile(id, own);
}

void AskForOpponentsAndFriends() {
  std::vector<std::string> codes;
  for (int slot = 1; slot <= 5; ++slot)
    codes.push_back(Registry().m_tGamePVPSavedID[slot].strUserID);
  for (const auto& entry : GetFriendEntries()) codes.push_back(entry.strUserID);
  for (const std::string& code : codes)
    if (!code.empty()) AskForFile(kGetVSPlayer, code + ".txt");
}

// The server's script spreads its answers by this number.
void AskForListing(int id, int first, int count) {
  SendNow(id, {.m_nInfo = static_cast<uint64_t>(first + platform::random() % count)});
}

struct XPlayerList {
  const char* strLog;
  int iList;     // of the scene
  int iRequest;  // for one of its players
  int iMore;     // players of a long list, which takes its time: the player may choose to have it
};

bool ListPlayers(const std::string& text, const XPlayerList& list) {
  constexpr int kMost = 199, kSkipped = 30;
  const bool isLong = GetSave<CXFileIOOptionsExt>()->m_iPVPFriendsTab == 1;
  const XListing listing = ReadListing(text, kMost + (isLong ? list.iMore : 0), kSkipped);
  platform::log("%s, %d", list.strLog, listing.iCount);
  CXGameUIScene* scene = GetGameUIScene();
  if (!listing.bPlayers || scene == nullptr) return false;
  scene->ReleaseRanking(list.iList);
  AskForPlayers(list.iRequest, listing);
  return true;
}

}  // namespace

std::string DrawOpponentFile(int slot, int part) {
  constexpr int kPart = 50;
  const auto& files = Registry().m_strGamePVPFileList;
  const int last = static_cast<int>(std::size(files)) - 1;
  const std::string& file = files[std::min(kPart * part + platform::random() % kPart, last)];
  if (!file.empty() && !IsInMatch(file, slot)) return file;
  const auto end = std::find(std::begin(files), std::end(files), "");
  std::vector<std::string> others;
  std::copy_if(std::begin(files), end, std::back_inserter(others),
               [slot](const std::string& other) { return !IsInMatch(other, slot); });
  if (!others.empty()) return others[platform::random() % others.size()];
  const auto count = end - std::begin(files);
  return file.empty() && count != 0 ? files[platform::random() % count] : file;
}

bool CCNetwork::OnDownloadGameReadFilePVP(const std::string& text) {
  constexpr int kMost = 300;
  const XListing listing = ReadListing(text, kMost, 0);
  platform::log("OnDownloadGameReadFilePVP, %d", listing.iCount);
  if (!listing.bPlayers) return false;
  if (GetOpenLobby() == nullptr) return true;
  auto& files = Registry().m_strGamePVPFileList;
  const auto end = listing.vecNames.begin() + listing.iCount;
  std::fill(std::copy_if(listing.vecNames.begin(), end, files, IsPlayerFile), std::end(files), "");
  // When one place was asked for anew, the others keep whom they have.
  const int only = std::exchange(m_iVSmodeEachID, 0) - kOpponentListing;
  for (int slot = 1; slot <= 5; ++slot)
    if (only < 1 || slot == only || Registry().m_tGamePVPUploadDatas[slot].strUserID.empty())
      ChooseOpponent(*this, slot);
  return true;
}

// Hundreds of files would follow for nobody when their screen has closed meanwhile.
bool CCNetwork::OnDownloadReadGamePVP(const std::string& text) {
  const CXGameUIScene* scene = GetGameUIScene();
  if (scene != nullptr && scene->m_iGameModePVPStep == 0) return true;
  if (!ListPlayers(text, {"OnDownloadReadGamePVP", 1, kGetVSPlayer, 300})) return false;
  AskForOpponentsAndFriends();
  return true;
}

bool CCNetwork::OnDownloadReadGameShark(const std::string& text) {
  const CXGameUIScene* scene = GetGameUIScene();
  if (scene != nullptr && scene->m_iUISharkRankings == 0) return true;
  return ListPlayers(text, {"OnDownloadReadGameShark", 5, kGetSharkPlayer, 200});
}

void FetchVSPlayers(CCNetwork& network, const XReply& reply) {
  network.OnScoreStored(reply);
  if (reply.bAccepted) AskForListing(kListVSPlayers, 2000, 1000);
}

void FetchSharkPlayers(CCNetwork& network, const XReply& reply) {
  platform::log("CCNetwork::OnFinishedPostGameSharkData");
  if (reply.bAccepted) AskForListing(kListSharkPlayers, 1500, 500);
}
