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
  } kNames[] = {{120, "UpdateData"}, {121, "UpdateDelete"}, {125, "SharkDataSelf"},
                {126, "DeleteFile"}, {127, "DeleteFile02"}, {132, "PVPReward"}};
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
    {0, kAny, kContent, kFixed, "state_player.txt", ReadStates<0>},
    {1, kAny, kContent, kFixed, "state_enemy.txt", ReadStates<1>},
    {2, kAny, kContent, kFixed, "state_vehicle.txt"},
    {3, kAny, kContent, kFixed, "tile_stage01.txt", Read<&N::OnDownloadTileData>},
    {4, kAny, kContent, kFixed, "tile_stage_tutorial.txt", Read<&N::OnDownloadTileData>},
    {5, kAny, kContent, kFixed, "ui_ads_530.txt", ReadMarked<&N::OnDownloadGameAds>},
    {6, kAny, kContent, kFixed, "ads_96.txt", ReadMarked<&N::OnDownloadAdsUpdate>},
    {7, kAny, kContent, kFixed, "game_update.txt", ReadMarked<&N::OnDownloadGameUpdate>},
    {8, kAny, kContent, kFixed, "game_version.txt", ReadMarked<&N::OnDownloadGameVersion>},
    {9, kAny, kContent, kFixed, "game_params.txt", Read<&N::OnDownloadGameParams>},
    {10, kAny, kContent, kFixed, "game_playparams.txt", Read<&N::OnDownloadGamePlayParams>},
    {11, kAny, kContent, kFixed, "game_playid.txt", Read<&N::OnDownloadGamePlayID>},
    {12, kAny, kContent, kFixed, "game_pack01.txt", Read<&N::OnDownloadGamePackIndex>},
    {13, kAny, kContent, kFixed, "game_newrelease.txt", ReadMarked<&N::OnDownloadGameNewRelease>},
    {14, kAny, kContent, kFixed, "game_cloudmessage.txt", Read<&N::OnDownloadCloudMessage>},
    {15, kAny, kGifts, kPlayer, "", Read<&N::OnDownloadGameGiftServer>, nullptr, DeleteGift},
    {16, kAny, kVSGifts, kPlayer, "", Read<&N::OnDownloadGameGiftPVP>, nullptr, DeleteGift},
    {17, kAny, kBanned, kPlayer, "", Read<&N::OnDownloadGameHakerList>},
    {18, kAny, "", kFixed, ""},  // a list of paying players that has no address
    {19, kAny, kConsent, kPlayer, "", Read<&N::OnDownloadGameConsent>},
    {20, kAny, kRestrictions, kPlayer, "", Read<&N::OnDownloadGameRestrictions>},
    {21, kAny, kUpdates, kRestore, "", Read<&N::OnDownloadGameDownloadData>, nullptr, EndRestore},
    {22, kAny, kBackups, kRestore, "", Read<&N::OnDownloadGameDownloadData>, nullptr, EndRestore},
    {23, kAny, kBackups02, kRestore, "", Read<&N::OnDownloadGameDownloadData02>, nullptr,
     EndRestore},
    {24, kAny, kUpdates, kFixed, "_Read_File.php", Read<&N::OnDownloadGameReadFilePVP>},
    {25, kAny, kUpdates, kOpponent, "", Read<&N::OnDownloadGameVSPlayerID>},
    {26, kAny, kUpdates, kOpponent, "", Read<&N::OnDownloadGameVSPlayerID>},
    {27, kAny, kUpdates, kOpponent, "", Read<&N::OnDownloadGameVSPlayerID>},
    {28, kAny, kUpdates, kOpponent, "", Read<&N::OnDownloadGameVSPlayerID>},
    {29, kAny, kUpdates, kOpponent, "", Read<&N::OnDownloadGameVSPlayerID>},
    {30, kAny, kVSPlayers, kListing, kPlayerList, Read<&N::OnDownloadReadGamePVP>},
    // A player of the list, a remembered opponent, the player's own file
    {31, 0, kVSPlayers, kRecord, "", Read<&N::OnDownloadUserIDGamePVP>},
    {31, 1, kVSPlayers, kRecord, "", Read<&N::OnDownloadUserIDListPVP>, nullptr,
     ForgetLostOpponent},
    {31, 2, kVSPlayers, kRecord, "", Read<&N::OnDownloadUserIDMyPVP>, nullptr,
     Follow<&N::OnScoreAnswered>},
    {32, 0, kVSPlayers, kListing, kPlayerList, Read<&N::OnDownloadReadFindFriendPVP>},
    {32, 1, kUpdates, kListing, kPlayerList, Read<&N::OnDownloadReadFindFriendPVP>},
    {32, 2, kBackups, kListing, kPlayerList, Read<&N::OnDownloadReadFindFriendPVP>},
    {33, 0, kVSPlayers, kRecord, "", Read<&N::OnDownloadUserIDFindFriendPVP>},
    {33, 1, kUpdates, kRecord, "", Read<&N::OnDownloadUserIDFindFriendPVP>},
    {33, 2, kBackups, kRecord, "", Read<&N::OnDownloadUserIDFindFriendPVP>},
    {34, 0, kVSPlayers, kListing, kPlayerList, Read<&N::OnDownloadReadReFriendPVP>},
    {34, 1, kUpdates, kListing, kPlayerList, Read<&N::OnDownloadReadReFriendPVP>},
    {34, 2, kBackups, kListing, kPlayerList, Read<&N::OnDownloadReadReFriendPVP>},
    {35, 0, kVSPlayers, kRecord, "", Read<&N::OnDownloadUserIDReFriendPVP>},
    {35, 1, kUpdates, kRecord, "", Read<&N::OnDownloadUserIDReFriendPVP>},
    {35, 2, kBackups, kRecord, "", Read<&N::OnDownloadUserIDReFriendPVP>},
    {36, kAny, kSharkPlayers, kListing, kPlayerList, Read<&N::OnDownloadReadGameShark>},
    // A player of the list, the player's own file
    {37, 0, kSharkPlayers, kRecord, "", Read<&N::OnDownloadUserIDGameShark>},
    {37, 2, kSharkPlayers, kRecord, "", Read<&N::OnDownloadUserIDMyShark>},
    {38, kAny, kContent, kFixed, "game_event01.txt", ReadMarked<&N::OnDownloadGameEvent01>},
    {39, kAny, kContent, kFixed, "game_event02.txt", ReadMarked<&N::OnDownloadGameEvent02>},
    {40, kAny, kContent, kFixed, "game_adv.txt", ReadMarked<&N::OnDownloadGameADV>},
    {41, kAny, kContent, kFixed, "game_more01.txt", Read<&N::OnDownloadGameMore01>},
    {42, kAny, kContent, kFixed, "game_deviceid.txt", Read<&N::OnDownloadGameDeviceID>},
    {43, kAny, kGifts, kFixed, "_GetTimer.php", Read<&N::OnDownloadGetCurrentTimer>},
    {44, kAny, kGifts, kFixed, "_GetTimer.php", Read<&N::OnDownloadGetSetCurrentTimer>},
    {45, kAny, kGifts, kFixed, "_GetGamePackTimer.php", Read<&N::OnDownloadGetGamePackTimer>},
    {46, kAny, kGifts, kFixed, "_GetGamePackTimer.php", Read<&N::OnDownloadGetSetGamePackTimer>},
    {47, kAny, kChats, kFixed, "_Read_File.php", Read<&N::OnDownloadGameReadFilePVPChat>},
    {48, kAny, kChats, kRecord, "", Read<&N::OnDownloadUserIDGamePVPChat>},

    // Uploaded and deleted
    {120, kAny, kUpdates, kPlayer, kCreate, nullptr, WriteSave, LogUpload},
    {121, kAny, kUpdates, kRestore, kDelete, nullptr, nullptr, LogUpload},
    {122, kAny, kBackups, kPlayer, kCreate, nullptr, WriteSave, ShowBackupCode},
    {123, kAny, kBackups02, kPlayer, kCreate, nullptr, WriteSave, ShowBackupCode},
    {124, 0, kVSPlayers, kPlayer, kCreate, nullptr, WriteSave, FetchVSPlayers},
    {124, 1, kVSPlayers, kPlayer, kCreate, nullptr, WriteSave,
     Follow<&N::OnScoreStored>},  // with the score
    {125, 0, kSharkPlayers, kPlayer, kCreate, nullptr, WriteSave, FetchSharkPlayers},
    {125, 1, kSharkPlayers, kPlayer, kCreate, nullptr, WriteSave, LogUpload},
    {126, kAny, kBackups, kRestore, kDelete, nullptr, nullptr, LogUpload},
    {127, kAny, kBackups02, kRestore, kDelete, nullptr, nullptr, LogUpload},
    {128, kAny, kGifts, kPlayer, kDelete, nullptr, nullptr, ForgetPaidGift},
    {129, kAny, kVSGifts, kPlayer, kDelete, nullptr, nullptr, ForgetPaidGift},
    {130, kAny, kGifts, kPlayer, kCreate, nullptr, WriteGift, OpenGiftBox},
    {132, kAny, kVSGifts, kReceiver, kCreate, nullptr, WriteGift, LogUpload},
    {133, kAny, kChats, kReceiver, kCreate, nullptr, WriteChat},
    {134, kAny, kChats, kRecord, kDelete},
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
    case kOpponent: return FileOfName(Registry().m_strGamePVPUserID[row.iID - 24]);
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
