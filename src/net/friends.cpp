// The search for a friend, and the renewal of a listed one. Both look for the player's file in
// three folders, one after the other, and fetch it from the first that lists it.

#include <algorithm>
#include <cstring>
#include <iterator>
#include <memory>

#include "app/engine.h"
#include "app/system_basic.h"
#include "app/system_files.h"
#include "data/file_io.h"
#include "data/game_gift.h"
#include "data/game_params.h"
#include "data/game_singletons.h"
#include "data/save_together.h"
#include "data/tokens.h"
#include "net/cloud_fields.h"
#include "net/network.h"
#include "net/opponent_record.h"
#include "net/request_table.h"
#include "net/requests.h"
#include "net/upload_datas.h"
#include "platform/log.h"
#include "ui/battle/battle_ui.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/scene.h"

namespace {

constexpr int kFriendList = 2;  // of the scene's lists of players

// Lines of the texts
constexpr int kNotFound = 4, kKnown = 5, kNoConnection = 15;

// Answers may come when the friends window has closed. Nobody waits for them any more, and a notice
// would stop the battle that may run by now.
void Tell(int line) {
  const CXGameUIScene* scene = GetGameUIScene();
  if (scene != nullptr && scene->m_iUIPVPFriends != 0)
    GetBattleUI()->AddNotice(GameText(kTextFriends, line));
}

// --- Folders ---

// The file as the folder calls it, whose letters may be large or small; empty when there is none.
std::string FindFile(const std::string& listing, const std::string& file) {
  Tokens names(listing, "/\t\n\r\b");
  int count = 0;
  for (; !names.IsEnd() && !names.IsEndMark(); names.Next(), ++count)
    if (IsSamePlayer(std::string(names.Get()), file)) return std::string(names.Get());
  platform::log("OnDownloadReadFindFriendPVP, %d", count);
  return "";
}

// False when the next folder is being asked.
bool SearchFolder(CCNetwork& network, const XReply& reply, const std::string& code) {
  constexpr int kFolders = 3;
  if (network.m_XNetworkValue[reply.iID].m_iNumber != reply.iNumber) return true;  // it was left
  const std::string file = FindFile(reply.strText, code + ".txt");
  const int folder = reply.update.m_iSelect;
  if (!file.empty()) {
    network.m_XNetworkValue[kGetFriend].m_iValue = 0;
    AskForFile(reply.iID + 1, file, folder);
    return true;
  }
  if (folder + 1 < kFolders) {
    AskForFile(reply.iID, code, folder + 1);
    return false;
  }
  Tell(kNotFound);
  return true;
}

// --- Players ---

// Files are named by their players' codes. Null for a file that holds another player, or none, and
// for one that has broken off: the friend would be left without an army.
std::unique_ptr<XGameUploadDatas> ReadFriend(const XReply& reply) {
  auto player = std::make_unique<XGameUploadDatas>();
  const bool isWhole =
      !IsBrokenOff(reply.strText) && FindLastField(reply.strText) >= XCloudField::kDeckHeroes;
  const bool isPlayer = isWhole && CCNetwork::SetUserIDGamePVP(reply.strText, *player) &&
                        IsSamePlayer(player->strUserID + ".txt", reply.strFile);
  return isPlayer ? std::move(player) : nullptr;
}

CXFileIOGamePVPFriendList& Friends() { return *GetSave<CXFileIOGamePVPFriendList>(); }

// On a full list the new friend takes the last one's entry.
XFileGamePVPFriendList& AddEntry() {
  constexpr int kMost = 63;
  if (XFileGamePVPFriendList* free = FindFriend("")) return *free;
  int& count = Friends().m_iTotalList;
  count = std::min(count + 1, kMost);
  platform::log("1. m_iTotalList, %d", count);
  return Friends().m_XFriendList[count - 1];
}

template <class T, size_t N>
void Copy(const T (&from)[N], T (&to)[N]) {
  std::copy(std::begin(from), std::end(from), to);
}

void SetEntry(XFileGamePVPFriendList& entry, const XGameUploadDatas& player) {
  constexpr float kMostScore = 2147483520;  // that a float and an int can hold
  const XDeckLeader leader = FindDeckLeader(player, false);
  const auto record = std::make_unique<CXGameUIGameServer>();
  SetOpponent(*record, kFriendList, player, leader);
  entry = *std::make_unique<XFileGamePVPFriendList>();
  player.strUserID.copy(entry.strUserID, sizeof entry.strUserID - 1);
  player.strName.copy(entry.strNickName, sizeof entry.strNickName - 1);
  entry.iNation = player.iNation;
  entry.iScore = static_cast<int>(std::clamp(record->m_fScore, -kMostScore, kMostScore));
  entry.iBestUnit = leader.iUnit;
  entry.iBestCostume = leader.iCostume;
  entry.iFamily = record->m_iFamily;
  entry.iBestLevel = static_cast<int>(leader.fLevel);
  Copy(record->m_XLevels, entry.tLevels);
  Copy(record->m_XLevelsGame, entry.tLevelsGame);
  Copy(record->m_XEquipItems, entry.tEquipItems);
  Copy(record->m_XPairs, entry.tPairs);
  Copy(record->m_XCostumeFlags, entry.tCostumeFlags);
  if (entry.iFamily == kHeroes) Copy(player.tCostumeEquip, entry.tCostumeEquip);
  Copy(record->m_XBattleSlots, entry.tBattleSlots);
  Copy(record->m_XShipLevels, entry.tShipLevels);
  CXGameUIScene* scene = GetGameUIScene();
  if (scene != nullptr && leader.iCostume != 0)
    scene->CreatePVPCostumeList(leader.iUnit, leader.iCostume);
}

// Whoever was a friend before brings no gems again. False for one of them.
bool Remember(const std::string& code) {
  constexpr int kMost = 127;  // the first place stays empty
  XFileGamePVPFriendSaved* const names = Friends().m_XFriendSaved;
  int& count = Friends().m_iTotalSaved;
  const auto isKnown = [&](const auto& name) { return IsSamePlayer(name.strUserID, code); };
  if (std::any_of(names, names + count + 1, isKnown)) return false;
  count = std::min(count + 1, kMost);
  names[count] = {};
  code.copy(names[count].strUserID, sizeof names[count].strUserID - 1);
  return true;
}

// --- Windows ---

// The list of friends takes the place of the search. Whoever has left the search stays where he is:
// outside the friends window nothing would close the list.
void ShowNewFriend(CXGameUIScene& scene, const std::string& code) {
  constexpr int kCodeBox = 7;
  scene.m_strFriendFocus = code;
  if (scene.m_iUIAddFriend == 0) return;
  if (platform::Node* box = CXEngine::GetInstPtr()->m_pLayer->child(kCodeBox)) box->remove();
  scene.m_iUIAddFriend = 0;
  scene.m_iUIListFriend = 1;
}

// Into the saved gifts at once: the game may end before the gift box opens.
void GiveGems(CXGameUIScene& scene) {
  constexpr int kNewFriend = 2;
  Registry().AddGameUIGift(GIFT_GEMS, Params().m_iGameParams[PARAM_FRIEND_GEMS], kNewFriend);
  scene.OnSetGameGift();
  scene.m_bGameServerGiftLocal = 1;
}

}  // namespace

std::span<XFileGamePVPFriendList> GetFriendEntries() {
  return {Friends().m_XFriendList, static_cast<size_t>(Friends().m_iTotalList)};
}

XFileGamePVPFriendList* FindFriend(const std::string& code) {
  for (XFileGamePVPFriendList& entry : GetFriendEntries())
    if (IsSamePlayer(entry.strUserID, code)) return &entry;
  return nullptr;
}

bool CCNetwork::OnDownloadReadFindFriendPVP(const XReply& reply) {
  const bool isFirst = reply.update.m_iSelect == 0;
  const std::string typed = GetSave<CXFileIODeviceID>()->m_szFriendSearchID;
  return SearchFolder(*this, reply, isFirst ? typed : reply.update.m_szName2);
}

bool CCNetwork::OnDownloadReadReFriendPVP(const XReply& reply) {
  return SearchFolder(*this, reply, reply.update.m_szName2);
}

// An empty folder is an answer, and the next one is asked; without an answer the player is told.
void CCNetwork::GoOnSearching(const XReply& reply) {
  if (m_XNetworkValue[reply.iID].m_iNumber != reply.iNumber) return;  // it was left
  if (reply.iStatus < 200 || reply.iStatus > 299) return Tell(kNoConnection);
  if (reply.iID == kFindFriend)
    OnDownloadReadFindFriendPVP(reply);
  else
    OnDownloadReadReFriendPVP(reply);
}

// Players type codes in any case, and files are named by them: the name is tried as typed, then in
// small and in large letters. A search that was left ends here: the next one has the slot.
void CCNetwork::RetryFriend(const XReply& reply) {
  if (m_XNetworkValue[reply.iID].m_iNumber != reply.iNumber) return;
  int& attempt = m_XNetworkValue[reply.iID].m_iValue;
  if (attempt > 1) {
    attempt = 0;
    return Tell(kNoConnection);
  }
  XGameServerUpdate again = reply.update;
  again.m_iSendMode = 1;
  (attempt == 0 ? CXSystemFiles::ToLower : CXSystemFiles::ToUpper)(again.m_szName2, '.');
  OnSend(reply.iID, &again);
  ++attempt;
}

bool CCNetwork::OnDownloadUserIDFindFriendPVP(const XReply& reply) {
  CXGameUIScene* scene = GetGameUIScene();
  const auto player = ReadFriend(reply);
  if (scene == nullptr) return false;
  if (player == nullptr) {
    Error(reply);
    return false;
  }
  const XSaveTogether saves;  // nobody brings gems twice
  XFileGamePVPFriendList* listed = FindFriend(player->strUserID);
  SetEntry(listed != nullptr ? *listed : AddEntry(), *player);
  const bool isNew = Remember(player->strUserID);
  if (isNew) GiveGems(*scene);
  StoreSave<CXFileIOGamePVPFriendList>();
  ShowNewFriend(*scene, player->strUserID);
  if (!isNew) Tell(kKnown);
  return true;
}

bool CCNetwork::OnDownloadUserIDReFriendPVP(const XReply& reply) {
  CXGameUIScene* scene = GetGameUIScene();
  const auto player = ReadFriend(reply);
  if (scene == nullptr || player == nullptr) return false;
  XFileGamePVPFriendList* listed = FindFriend(player->strUserID);
  if (listed == nullptr) return false;  // no longer a friend
  SetEntry(*listed, *player);
  StoreSave<CXFileIOGamePVPFriendList>();
  if (m_XNetworkValue[reply.iID].m_iNumber != reply.iNumber) return true;  // it was left
  scene->m_strFriendFocus = player->strUserID;
  scene->m_iUIListFriend = 0;  // the list closes, and opens again with the new record
  scene->m_iUIListFriendCall = 1;
  scene->ReleaseRanking(kFriendList);
  return true;
}
