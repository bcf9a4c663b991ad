#pragma once

#include <array>
#include <cstdint>
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "net/server_update.h"
#include "platform/node.h"

// What became of the last request of one id. Screens look at it every frame and reset it when they
// have taken the result.
struct XGameNetworkValue {
  void Reset() { *this = {}; }

  int m_iBusy = 0;         // under way
  int m_iDone = 0;         // the last reply was accepted
  int m_iSelect = 0;       // the selector that it was sent with
  int m_iValue = 0;        // 33: spellings of the name tried so far
  int m_iNumber = 0;       // of the request that all this is about
  char m_szName[64] = {};  // 70, 105: the name that was found
};

struct XGameUploadDatas;
struct XGameUploadExt;
struct XReply;
namespace platform {
struct Response;
}

// The game's only client of its server. One node lives in the root layer for the whole run. The
// table of requests (request_table.h) says where each id goes and which parser takes its reply; it
// also tells how a request is added. Callers look at the id's slot every frame: a request ends
// there sooner or later, unless nothing was sent because the device is offline.
class CCNetwork : public platform::Node {
 public:
  static constexpr int kTag = 1;
  static constexpr int kRequests = 136;  // 0 to 119 are fetched, 120 to 135 uploaded
  static constexpr int kFirstPost = 120;

  void Reset();
  void OnSend(int id, const XGameServerUpdate* params = nullptr);
  void OnPost(int id, const XGameServerUpdate* params = nullptr);
  // Whether the loading of a view should go on waiting for downloads
  int IsNetWorkLoading();
  void ReleaseContentsType();
  void EraseContestsType(int list);  // empties one list of markers

  // Texts of uploads (upload.cpp); an empty one is not sent
  static std::string SetGameUploadDatas(const XGameUploadExt& extra);
  static std::string SetCloudMessageDatas(const XGameServerUpdate* params);

  // Parsers of the server's files. Each takes the whole text and tells whether it was one. A parser
  // may take the XReply instead, which also knows the file and the parameters.
  // config_files.cpp
  bool OnDownloadStateData(const std::string& text, int table);
  bool OnDownloadTileData(const std::string& text);
  bool OnDownloadGameAds(const std::string& text);
  bool OnDownloadAdsUpdate(const std::string& text);
  bool OnDownloadGameUpdate(const std::string& text);
  bool OnDownloadGameVersion(const std::string& text);
  bool OnDownloadGameParams(const std::string& text);
  bool OnDownloadGamePlayParams(const std::string& text);
  bool OnDownloadGamePlayID(const std::string& text);
  bool OnDownloadGamePackIndex(const std::string& text);
  bool OnDownloadGameNewRelease(const std::string& text);
  // cloud_message.cpp
  bool OnDownloadCloudMessage(const std::string& text);
  // player_flags.cpp
  bool OnDownloadGameHakerList(const std::string& text);
  bool OnDownloadGameConsent(const std::string& text);
  bool OnDownloadGameRestrictions(const std::string& text);
  // event_files.cpp
  bool OnDownloadGameEvent01(const std::string& text);
  bool OnDownloadGameEvent02(const std::string& text);
  bool OnDownloadGameADV(const std::string& text);
  // server_time.cpp
  bool OnDownloadGetCurrentTimer(const std::string& text);
  bool OnDownloadGetSetCurrentTimer(const std::string& text);
  bool OnDownloadGetGamePackTimer(const std::string& text);
  bool OnDownloadGetSetGamePackTimer(const std::string& text);
  // device_list.cpp
  bool OnDownloadGameDeviceID(const std::string& text);
  bool OnDownloadGameMore01(const std::string& text);

  // Players' progress (cloud_save.cpp, backup.cpp, gifts.cpp). A text that is none changes nothing.
  static bool SetUserIDGamePVP(const std::string& text, XGameUploadDatas& player);
  bool OnDownloadGameDownloadData(const XReply& reply);    // restores the player's own saves
  bool OnDownloadGameDownloadData02(const XReply& reply);  // the second folder of backups
  bool OnDownloadGameGiftServer(const XReply& reply);
  bool OnDownloadGameGiftPVP(const XReply& reply);
  // Listings of players' files, which ask for the files (listings.cpp)
  bool OnDownloadGameReadFilePVP(const std::string& text);
  bool OnDownloadReadGamePVP(const std::string& text);
  bool OnDownloadReadGameShark(const std::string& text);
  // Other players (opponents.cpp)
  bool OnDownloadGameVSPlayerID(const XReply& reply);
  bool OnDownloadUserIDGamePVP(const XReply& reply);
  bool OnDownloadUserIDListPVP(const XReply& reply);
  bool OnDownloadUserIDGameShark(const XReply& reply);
  bool OnDownloadUserIDMyShark(const XReply& reply);
  // The player's own VS score (vs_score.cpp)
  void AskForOwnScore();
  void OnScoreStored(const XReply& reply);
  bool OnDownloadUserIDMyPVP(const XReply& reply);
  void OnScoreAnswered(const XReply& reply);  // his file came, or failed to
  // Friends: a search through three folders, and the refresh of a listed one (friends.cpp)
  bool OnDownloadReadFindFriendPVP(const XReply& reply);
  bool OnDownloadReadReFriendPVP(const XReply& reply);
  bool OnDownloadUserIDFindFriendPVP(const XReply& reply);
  bool OnDownloadUserIDReFriendPVP(const XReply& reply);
  // The game's database (database.h)
  void OnFinishedGameDB(int id, const platform::Response& response);
  // Messages between players (chat.cpp)
  bool OnDownloadGameReadFilePVPChat(const std::string& text);
  bool OnDownloadUserIDGamePVPChat(const XReply& reply);

  std::array<XGameNetworkValue, kRequests> m_XNetworkValue;
  int m_iPendingCount = 0;    // downloads under way
  int m_iLoadingCount = 0;    // polls of the loading since the view started
  int m_iLoadingTimeOut = 0;  // loading no longer waits
  uint64_t m_nRestore = 0;    // the restore that the player waits for (backup.h)
  bool m_bGiftWaits = false;  // on the server, until the hub lies open
  int m_iVSmodeEachID = 0;    // 25 to 29: the next VS listing renews that opponent only
  // Lists that are on their way: [0] VS players, [1] shark players
  std::array<std::vector<int>, 2> m_vecContentsType;
  // A list of the scene is emptied. Whoever is still on his way there joins no later one.
  void ForgetList(int list) { m_iForgotten[list] = m_iLastNumber; }
  std::vector<std::pair<std::string, int>> m_vecNotices;  // for the next view: text and style

 private:
  void Start(int id, const XGameServerUpdate* params);
  void OnFinished(XReply& reply);
  static bool IsOnline();
  std::vector<int>* GetContentsType(const XReply& reply);  // null for most requests
  void Error(const XReply& reply);  // reply.cpp: frees the screens that wait for a failed request
  bool IsListGone(int list, const XReply& reply) const;  // for which a player was asked
  // friends.cpp
  void RetryFriend(const XReply& reply);
  void GoOnSearching(const XReply& reply);  // a folder listed nothing
  // vs_score.cpp
  bool IsScoreKnown() const;
  void PostVSPlayer(XGameServerUpdate upload);
  void PostAfterScore(const XGameServerUpdate& upload);

  int m_iLastNumber = 0;
  std::array<int, 7> m_iForgotten{};       // by list: the last request before it was emptied
  std::string m_strScoreOf;                // the code whose VS score is known
  std::optional<uint64_t> m_nStoredScore;  // what his file holds, when that is certain
  std::vector<XGameServerUpdate> m_vecUploadsForScore;
};
