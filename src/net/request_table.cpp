#include "net/request_table.h"

#include <strings.h>

#include <algorithm>
#include <string_view>
#include <type_traits>

#include "app/system_basic.h"
#include "app/system_game_server.h"
#include "data/file_io.h"
#include "data/game_singletons.h"
#include "net/backup.h"
#include "net/network.h"
#include "net/requests.h"
#include "net/upload.h"
#include "platform/files.h"
#include "platform/log.h"
#include "platform/request.h"

namespace {

constexpr int kAny = kAnySelector;

#define CONTENT "ad/vornadelkastrin/"
#define PLAYERS "gameserver/"
constexpr const char* kContent = CONTENT;
constexpr const char* kGifts = CONTENT "game_gift/";
constexpr const char* kVSGifts = CONTENT "game_giftpvp/";
constexpr const char* kBanned = CONTENT "game_hakerlist/";
constexpr const char* kConsent = PLAYERS "vornadelkastrin/consent/";
constexpr const char* kRestrictions = PLAYERS "vornadelkastrin/restrictions/";
constexpr const char* kUpdates = PLAYERS "tarvolinupdate/";  // automatic copies, VS teams
constexpr const char* kBackups = PLAYERS "tarvolinupload/";
constexpr const char* kBackups02 = PLAYERS "tarvolinupload02/";
constexpr const char* kVSPlayers = PLAYERS "tarvolinpvp/";
constexpr const char* kSharkPlayers = PLAYERS "tarvolinshark/";
constexpr const char* kChats = PLAYERS "tarvolinpvpchat/";
#undef CONTENT
#undef PLAYERS

constexpr const char* kCreate = "_Create_File.php";
constexpr const char* kDelete = "_Delete_File.php";
constexpr const char* kPlayerList = "_Read_GamePVP.php";

// A parser that takes the text alone, or all of the reply.
template <auto kParser>
bool Read(CCNetwork& network, const XReply& reply) {
  if constexpr (std::is_invocable_v<decltype(kParser), CCNetwork&, const XReply&>)
    return (network.*kParser)(reply);
  else
    return (network.*kParser)(reply.strText);
}

// Texts that end with a mark: without it they have broken off, maybe amid a link, and are no
// answer.
template <auto kParser>
bool ReadMarked(CCNetwork& network, const XReply& reply) {
  return reply.strText.find('#') != std::string::npos && Read<kParser>(network, reply);
}

template <auto kFollowUp>
void Follow(CCNetwork& network, const XReply& reply) {
  (network.*kFollowUp)(reply);
}

void LogUpload(CCNetwork& /*network*/, const XReply& reply) {
  constexpr struct {
    int iID;
    const char* strName;
  } kNames[] = {{kDeleteCopy, "UpdateDelete"},
                {kPostSharkPlayer, "SharkDataSelf"},
                {kDeleteBackup, "DeleteFile"},
                {kDeleteBackup02, "DeleteFile02"},
                {kPostVSGift, "PVPReward"}};
  for (const auto& row : kNames)
    if (row.iID == reply.iID) platform::log("CCNetwork::OnFinishedPostGame%s", row.strName);
}

template <int kTable>
bool ReadStates(CCNetwork& network, const XReply& reply) {
  return network.OnDownloadStateData(reply.strText, kTable);
}

using enum XFileOf;
using N = CCNetwork;

const XRequestRow kRequests[] = {
    // Fetched
    {kGetStatePlayer, kAny, kContent, kFixed, "state_player.txt", ReadStates<0>},
    {kGetStateEnemy, kAny, kContent, kFixed, "state_enemy.txt", ReadStates<1>},
    {kGetStateVehicle, kAny, kContent, kFixed, "state_vehicle.txt"},
    {kGetStageTiles, kAny, kContent, kFixed, "tile_stage01.txt", Read<&N::OnDownloadTileData>},
    {kGetTutorialTiles, kAny, kContent, kFixed, "tile_stage_tutorial.txt",
     Read<&N::OnDownloadTileData>},
    {kGetAds, kAny, kContent, kFixed, "ui_ads_530.txt", ReadMarked<&N::OnDownloadGameAds>},
    {kGetAdsUpdate, kAny, kContent, kFixed, "ads_96.txt", ReadMarked<&N::OnDownloadAdsUpdate>},
    {kGetGameUpdate, kAny, kContent, kFixed, "game_update.txt",
     ReadMarked<&N::OnDownloadGameUpdate>},
    {kGetGameVersion, kAny, kContent, kFixed, "game_version.txt",
     ReadMarked<&N::OnDownloadGameVersion>},
    {kGetGameParams, kAny, kContent, kFixed, "game_params.txt", Read<&N::OnDownloadGameParams>},
    {kGetPlayParams, kAny, kContent, kFixed, "game_playparams.txt",
     Read<&N::OnDownloadGamePlayParams>},
    {kGetPlayID, kAny, kContent, kFixed, "game_playid.txt", Read<&N::OnDownloadGamePlayID>},
    {kGetPacks, kAny, kContent, kFixed, "game_pack01.txt", Read<&N::OnDownloadGamePackIndex>},
    {kGetNewRelease, kAny, kContent, kFixed, "game_newrelease.txt",
     ReadMarked<&N::OnDownloadGameNewRelease>},
    {kGetCloudMessage, kAny, kContent, kFixed, "game_cloudmessage.txt",
     Read<&N::OnDownloadCloudMessage>},
    {kGetGift, kAny, kGifts, kPlayer, "", Read<&N::OnDownloadGameGiftServer>, nullptr, DeleteGift},
    {kGetVSGift, kAny, kVSGifts, kPlayer, "", Read<&N::OnDownloadGameGiftPVP>, nullptr, DeleteGift},
    {kGetBanned, kAny, kBanned, kPlayer, "", Read<&N::OnDownloadGameHakerList>},
    {kGetPayers, kAny, "", kFixed, ""},  // a list of paying players that has no address
    {kGetConsent, kAny, kConsent, kPlayer, "", Read<&N::OnDownloadGameConsent>},
    {kGetRestrictions, kAny, kRestrictions, kPlayer, "", Read<&N::OnDownloadGameRestrictions>},
    {kGetCopy, kAny, kUpdates, kRestore, "", Read<&N::OnDownloadGameDownloadData>, nullptr,
     EndRestore},
    {kGetBackup, kAny, kBackups, kRestore, "", Read<&N::OnDownloadGameDownloadData>, nullptr,
     EndRestore},
    {kGetBackup02, kAny, kBackups02, kRestore, "", Read<&N::OnDownloadGameDownloadData02>, nullptr,
     EndRestore},
    {kOpponentListing, kAny, kUpdates, kFixed, "_Read_File.php",
     Read<&N::OnDownloadGameReadFilePVP>},
    {kOpponentListing + 1, kAny, kUpdates, kOpponent, "", Read<&N::OnDownloadGameVSPlayerID>},
    {kOpponentListing + 2, kAny, kUpdates, kOpponent, "", Read<&N::OnDownloadGameVSPlayerID>},
    {kOpponentListing + 3, kAny, kUpdates, kOpponent, "", Read<&N::OnDownloadGameVSPlayerID>},
    {kOpponentListing + 4, kAny, kUpdates, kOpponent, "", Read<&N::OnDownloadGameVSPlayerID>},
    {kOpponentListing + 5, kAny, kUpdates, kOpponent, "", Read<&N::OnDownloadGameVSPlayerID>},
    {kListVSPlayers, kAny, kVSPlayers, kListing, kPlayerList, Read<&N::OnDownloadReadGamePVP>},
    // A player of the list, a remembered opponent, the player's own file
    {kGetVSPlayer, 0, kVSPlayers, kRecord, "", Read<&N::OnDownloadUserIDGamePVP>},
    {kGetVSPlayer, 1, kVSPlayers, kRecord, "", Read<&N::OnDownloadUserIDListPVP>, nullptr,
     ForgetLostOpponent},
    {kGetVSPlayer, 2, kVSPlayers, kRecord, "", Read<&N::OnDownloadUserIDMyPVP>, nullptr,
     Follow<&N::OnScoreAnswered>},
    {kFindFriend, 0, kVSPlayers, kListing, kPlayerList, Read<&N::OnDownloadReadFindFriendPVP>},
    {kFindFriend, 1, kUpdates, kListing, kPlayerList, Read<&N::OnDownloadReadFindFriendPVP>},
    {kFindFriend, 2, kBackups, kListing, kPlayerList, Read<&N::OnDownloadReadFindFriendPVP>},
    {kGetFriend, 0, kVSPlayers, kRecord, "", Read<&N::OnDownloadUserIDFindFriendPVP>},
    {kGetFriend, 1, kUpdates, kRecord, "", Read<&N::OnDownloadUserIDFindFriendPVP>},
    {kGetFriend, 2, kBackups, kRecord, "", Read<&N::OnDownloadUserIDFindFriendPVP>},
    {kFindFriendAgain, 0, kVSPlayers, kListing, kPlayerList, Read<&N::OnDownloadReadReFriendPVP>},
    {kFindFriendAgain, 1, kUpdates, kListing, kPlayerList, Read<&N::OnDownloadReadReFriendPVP>},
    {kFindFriendAgain, 2, kBackups, kListing, kPlayerList, Read<&N::OnDownloadReadReFriendPVP>},
    {kGetFriendAgain, 0, kVSPlayers, kRecord, "", Read<&N::OnDownloadUserIDReFriendPVP>},
    {kGetFriendAgain, 1, kUpdates, kRecord, "", Read<&N::OnDownloadUserIDReFriendPVP>},
    {kGetFriendAgain, 2, kBackups, kRecord, "", Read<&N::OnDownloadUserIDReFriendPVP>},
    {kListSharkPlayers, kAny, kSharkPlayers, kListing, kPlayerList,
     Read<&N::OnDownloadReadGameShark>},
    // A player of the list, the player's own file
    {kGetSharkPlayer, 0, kSharkPlayers, kRecord, "", Read<&N::OnDownloadUserIDGameShark>},
    {kGetSharkPlayer, 2, kSharkPlayers, kRecord, "", Read<&N::OnDownloadUserIDMyShark>},
    {kGetEvent01, kAny, kContent, kFixed, "game_event01.txt",
     ReadMarked<&N::OnDownloadGameEvent01>},
    {kGetEvent02, kAny, kContent, kFixed, "game_event02.txt",
     ReadMarked<&N::OnDownloadGameEvent02>},
    {kGetADV, kAny, kContent, kFixed, "game_adv.txt", ReadMarked<&N::OnDownloadGameADV>},
    {kGetMore01, kAny, kContent, kFixed, "game_more01.txt", Read<&N::OnDownloadGameMore01>},
    {kGetDeviceIDs, kAny, kContent, kFixed, "game_deviceid.txt", Read<&N::OnDownloadGameDeviceID>},
    {kGetServerTime, kAny, kGifts, kFixed, "_GetTimer.php", Read<&N::OnDownloadGetCurrentTimer>},
    {kGetServerTimeAgain, kAny, kGifts, kFixed, "_GetTimer.php",
     Read<&N::OnDownloadGetSetCurrentTimer>},
    {kGetPackTime, kAny, kGifts, kFixed, "_GetGamePackTimer.php",
     Read<&N::OnDownloadGetGamePackTimer>},
    {kGetPackTimeAgain, kAny, kGifts, kFixed, "_GetGamePackTimer.php",
     Read<&N::OnDownloadGetSetGamePackTimer>},
    {kListChats, kAny, kChats, kFixed, "_Read_File.php", Read<&N::OnDownloadGameReadFilePVPChat>},
    {kGetChat, kAny, kChats, kRecord, "", Read<&N::OnDownloadUserIDGamePVPChat>},

    // Uploaded and deleted
    {kPostCopy, kAny, kUpdates, kPlayer, kCreate, nullptr, WriteSave, RememberCopy},
    {kDeleteCopy, kAny, kUpdates, kRestore, kDelete, nullptr, nullptr, LogUpload},
    {kPostBackup, kAny, kBackups, kPlayer, kCreate, nullptr, WriteSave, ShowBackupCode},
    {kPostBackup02, kAny, kBackups02, kPlayer, kCreate, nullptr, WriteSave, ShowBackupCode},
    {kPostVSPlayer, 0, kVSPlayers, kPlayer, kCreate, nullptr, WriteSave, FetchVSPlayers},
    {kPostVSPlayer, 1, kVSPlayers, kPlayer, kCreate, nullptr, WriteSave,
     Follow<&N::OnScoreStored>},  // with the score
    {kPostSharkPlayer, 0, kSharkPlayers, kPlayer, kCreate, nullptr, WriteSave, FetchSharkPlayers},
    {kPostSharkPlayer, 1, kSharkPlayers, kPlayer, kCreate, nullptr, WriteSave, LogUpload},
    {kDeleteBackup, kAny, kBackups, kRestore, kDelete, nullptr, nullptr, LogUpload},
    {kDeleteBackup02, kAny, kBackups02, kRestore, kDelete, nullptr, nullptr, LogUpload},
    {kDeleteGift, kAny, kGifts, kPlayer, kDelete, nullptr, nullptr, ForgetPaidGift},
    {kDeleteVSGift, kAny, kVSGifts, kPlayer, kDelete, nullptr, nullptr, ForgetPaidGift},
    {kPostGift, kAny, kGifts, kPlayer, kCreate, nullptr, WriteGift, OpenGiftBox},
    {kPostVSGift, kAny, kVSGifts, kReceiver, kCreate, nullptr, WriteGift, LogUpload},
    {kPostChat, kAny, kChats, kReceiver, kCreate, nullptr, WriteChat},
    {kDeleteChat, kAny, kChats, kRecord, kDelete},
};

bool NeedsParams(const XRequestRow& row) {
  return row.iSelect != kAnySelector || row.eFile == kRecord || row.eFile == kListing;
}

std::string FileOfCode(const std::string& code) { return IsSoundName(code) ? code + ".txt" : ""; }

// The folders of players hold the server's scripts too, also one that empties them: asking for it
// would run it.
bool IsScript(const std::string& name) {
  constexpr std::string_view kEnding = ".php";
  return name.size() >= kEnding.size() &&
         strcasecmp(name.c_str() + name.size() - kEnding.size(), kEnding.data()) == 0;
}

// A name that comes with its ending
std::string FileOfName(const std::string& name) {
  return IsSoundName(name) && !IsScript(name) ? name : "";
}

}  // namespace

const XRequestRow* FindRequest(int id, const XGameServerUpdate* params) {
  for (const XRequestRow& row : kRequests) {
    if (row.iID != id || (params == nullptr && NeedsParams(row))) continue;
    if (row.iSelect == kAnySelector || row.iSelect == params->m_iSelect) return &row;
  }
  return nullptr;
}

std::string GetRequestFile(const XRequestRow& row, const XGameServerUpdate* params) {
  const char* const player = GetSave<CXFileIODeviceID>()->m_szGameID;
  switch (row.eFile) {
    case kPlayer: return FileOfCode(player);
    case kRestore: {
      if (params != nullptr && params->m_szName[0] != 0) return FileOfCode(params->m_szName);
      const CXSystemGameServer& records = *CXSystemBasic::GetInstPtr()->m_pXGameServer;
      return FileOfCode(records.m_XSystemGameServer02.m_strLoadID);
    }
    case kRecord: return FileOfName(params->m_szName2);
    case kReceiver: return FileOfCode(params != nullptr ? params->m_szName2 : player);
    case kOpponent: return FileOfName(Registry().m_strGamePVPUserID[row.iID - kOpponentListing]);
    default: return row.strFile;
  }
}

std::string GetRequestAddress(const XRequestRow& row, const std::string& file,
                              const XGameServerUpdate* params) {
  if (file.empty()) return "";
  const std::string folder = platform::serverBase() + row.strFolder;
  if (row.iID >= CCNetwork::kFirstPost) return folder + row.strFile;
  std::string address = folder + platform::urlPiece(file);
  if (row.eFile == kListing) address += "?&Info=" + std::to_string(params->m_nInfo);
  return address;
}

bool IsSoundName(const std::string& name) {
  return platform::isPlainName(name) && name.size() <= 63 && name != ".txt" &&
         std::none_of(name.begin(), name.end(), [](unsigned char letter) {
           return letter < ' ' || letter == '"' || letter == '\'' || letter == 127;
         });
}
