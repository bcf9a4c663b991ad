#include <strings.h>

#include <algorithm>
#include <memory>

#include "data/file_io.h"
#include "data/game_singletons.h"
#include "data/unit_families.h"
#include "net/network.h"
#include "net/opponent_record.h"
#include "net/request_table.h"
#include "net/requests.h"
#include "net/upload_datas.h"
#include "platform/log.h"
#include "platform/request.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/production/unit_power.h"
#include "ui/battle/scene.h"
#include "ui/modes/vs_slots.h"

namespace {

constexpr int kVSList = 1, kSharkList = 5;

// Two empty places hold nobody.
bool IsSomebody(const std::string& code, const std::string& other) {
  return !code.empty() && IsSamePlayer(code, other);
}

// --- What a player's text says of his deck ---

struct XDeck {
  const XPlayerLevelIO (&levels)[128];
  const XBattleSlot (&slots)[8];
};

int GetFamily(const XGameUploadDatas& player) {
  return player.iFamily >= kDroids && player.iFamily <= kDevils ? player.iFamily : kHeroes;
}

XDeck GetDeck(const XGameUploadDatas& player) {
  switch (GetFamily(player)) {
    case kDroids: return {player.tLevelDroids, player.tSlotDroids};
    case kBugs: return {player.tLevelBugs, player.tSlotBugs};
    case kDevils: return {player.tLevelDevils, player.tSlotDevils};
    default: return {player.tLevelHeroes, player.tSlotHeroes};
  }
}

void Compare(XDeckLeader& best, int family, const XBattleSlot& slot,
             const XPlayerLevelIO (&levels)[128]) {
  if (slot.bOpen == 0 || slot.iDeckID < 0) return;
  const XUnitFamily& units = kUnitFamilies[family];
  const int unit = std::clamp(slot.iDeckID - units.iFirstSlot, 0, units.iCount - 1);
  if (levels[unit].bBuy == 0) return;
  const float power = GetLeaderPower(family, unit, levels[unit]);
  if (power > best.fPower) best = {unit, 0, levels[unit].fLV, power};
}

float GetPowerScore(const CXGameUIGameServer& record, float leader) {
  constexpr float kMost = 10000000;
  float score = leader * 0.01f;
  score += static_cast<float>(record.m_iProgress);
  score += static_cast<float>(int64_t{record.m_iPoint} * 100);
  score += static_cast<float>(record.m_iPointBest) * 0.01f;
  score += static_cast<float>(record.m_iExtraScore);
  return std::min(score * 0.01f, kMost) + static_cast<float>(record.m_uRankValue);
}

void SetShark(CXGameUIGameServer& record, const XGameUploadDatas& player) {
  record.m_fScore = static_cast<float>(player.iOptionsExtEntry17);
  record.m_uRankValue = player.uiParam00;
}

// --- Replies ---

struct XDownload {
  bool bRead = false;  // false: the text was refused, or cut before the player's progress
  std::unique_ptr<XGameUploadDatas> pPlayer = std::make_unique<XGameUploadDatas>();
  XDeckLeader leader;
  std::unique_ptr<CXGameUIGameServer> pRecord = std::make_unique<CXGameUIGameServer>();

  // Else there is nobody to fight
  bool HasArmy() const { return bRead && leader.fPower > 0; }
};

XDownload ReadPlayer(const XReply& reply, int kind, bool secondDeck) {
  XDownload download;
  download.bRead = CCNetwork::SetUserIDGamePVP(reply.strText, *download.pPlayer);
  download.leader = FindDeckLeader(*download.pPlayer, secondDeck);
  SetOpponent(*download.pRecord, kind, *download.pPlayer, download.leader);
  return download;
}

// A player whom a list shows
void ListPlayer(CXGameUIScene& scene, std::unique_ptr<CXGameUIGameServer> record) {
  if (record->m_iBestCostume != 0) {
    const size_t costumes = scene.m_vecPVPCostume.size();
    scene.CreatePVPCostumeList(record->m_iBestUnit, record->m_iBestCostume);
    if (scene.m_vecPVPCostume.size() > costumes) platform::postponeReplies();  // it read a texture
  }
  auto& list = scene.m_plRanking[record->m_iRankingKind];
  list.push_back(std::move(record));
  list.sort([](const auto& a, const auto& b) {
    return CXGamePVPFriendsSortList<CXGameUIGameServer>()(a.get(), b.get());
  });
}

// Those who were chosen or remembered play in VS matches only: the other lobby draws its own.
CXGameUIScene* GetVSLobby() {
  CXGameUIScene* lobby = GetOpenLobby();
  return lobby != nullptr && lobby->m_iGameModePVPStep != 0 ? lobby : nullptr;
}

// His progress has come anew; the place keeps the number that it showed. The match is built again:
// leader and reward follow his army.
void RenewOpponent(CXGameUIScene& scene, int slot, CXGameUIGameServer& record) {
  record.m_uRankShown = Registry().m_tGamePVPSavedID[slot].uiRank;
  scene.SetBattlePVPLoadData(slot, &record);
  scene.SetBattleVSmodeMatch();
}

// The place of a match whose opponent was remembered by this code; 0: none
int FindRemembered(const std::string& code) {
  const auto& names = GetSave<CXFileIOGamePVPNameList>()->m_XNameList;
  for (int slot = 1; slot <= 5; ++slot)
    if (IsSomebody(code, names[slot].strUserID)) return slot;
  return 0;
}

}  // namespace

std::string GetDefaultName(const std::string& code) { return code.substr(0, 9); }

bool IsSamePlayer(const std::string& code, const std::string& other) {
  return strcasecmp(code.c_str(), other.c_str()) == 0;
}

template <>
bool CXGamePVPFriendsSortList<CXGameUIGameServer>::operator()(const CXGameUIGameServer* a,
                                                              const CXGameUIGameServer* b) const {
  if (a == nullptr || b == nullptr) return false;
  if (GetSave<CXFileIOOptionsExt>()->m_iRankingScoreKind != 1) return a->m_fScore > b->m_fScore;
  return a->m_iPoint > b->m_iPoint;
}

XDeckLeader FindDeckLeader(const XGameUploadDatas& player, bool secondDeck) {
  const int family = GetFamily(player);
  const XDeck deck = GetDeck(player);
  XDeckLeader best;
  for (const XBattleSlot& slot : deck.slots) Compare(best, family, slot, deck.levels);
  const XUnitFamily& units = kUnitFamilies[family];
  for (const XBattleSlot& slot : player.tSlotSet02) {  // holds units of all families
    const XUnitFamily* own = FamilyOfDeckCode(slot.iDeckID);
    const bool fits = own == nullptr || own == &units;
    if (secondDeck && fits && slot.iDeckID < units.iFirstSlot + units.iCount)
      Compare(best, family, slot, deck.levels);
  }
  if (family == kHeroes)
    best.iCostume = static_cast<int>(player.tLevelHeroes[best.iUnit].XParts[ID_PARTS06].fLV);
  return best;
}

void SetOpponent(CXGameUIGameServer& record, int kind, const XGameUploadDatas& player,
                 const XDeckLeader& leader) {
  record.m_iRankingKind = kind;
  record.m_strUserID = player.strUserID;
  record.m_iProgress = player.iProgress;
  record.m_iPoint = player.iPoint;
  record.m_iPointBest = player.iPointBest;
  record.m_strNickName = player.strName;
  record.m_iNation = player.iNation;
  record.m_iExtraScore = player.iScoreAddend;
  record.m_iFamily = GetFamily(player);
  record.m_iBestUnit = leader.iUnit;
  record.m_iBestCostume = leader.iCostume;
  record.m_iBestLevel = static_cast<int>(leader.fLevel);
  record.m_uRankValue = player.uiPVPScore;
  record.m_fScore = GetPowerScore(record, leader.fPower);
  if (kind == kSharkList) SetShark(record, player);

  const XDeck deck = GetDeck(player);
  std::copy(std::begin(deck.levels), std::end(deck.levels), record.m_XLevels);
  std::copy(std::begin(deck.slots), std::end(deck.slots), record.m_XBattleSlots);
  std::copy(std::begin(player.tLevelGame), std::end(player.tLevelGame), record.m_XLevelsGame);
  std::copy(std::begin(player.tEquipItems), std::end(player.tEquipItems), record.m_XEquipItems);
  std::copy(std::begin(player.tGamePairs), std::end(player.tGamePairs), record.m_XPairs);
  std::copy(std::begin(player.tShipLevels), std::end(player.tShipLevels), record.m_XShipLevels);
  if (GetFamily(player) != kHeroes) return;
  std::copy(std::begin(player.tCostumeID), std::end(player.tCostumeID), record.m_XCostumeFlags);
  for (int hero = 0; hero < 128; ++hero) {
    const XCostumeIO& costume = player.tCostumeEquip[hero].XCostume[1];
    record.m_XCostumeEquip[hero] = {costume.bBuy, costume.fExp};
  }
}

CXGameUIScene* GetOpenLobby() {
  CXGameUIScene* scene = GetGameUIScene();
  if (scene == nullptr) return nullptr;
  return scene->m_iGameModePVPStep != 0 || scene->m_iBattleCombatmode != 0 ? scene : nullptr;
}

bool IsPlaceKept(int slot) {
  return GetVSLobby() != nullptr && !Registry().m_tGamePVPSavedID[slot].strUserID.empty();
}

// A player whom chance has put into a place of the match. Meanwhile it may have chosen another one.
bool CCNetwork::OnDownloadGameVSPlayerID(const XReply& reply) {
  const int slot = reply.iID - kOpponentListing;
  auto player = std::make_unique<XGameUploadDatas>();
  if (!SetUserIDGamePVP(reply.strText, *player)) return false;
  platform::log("OnDownloadGameVSPlayerID, %d, %zu", slot - 1, reply.strText.size());
  const bool isChosen = IsSamePlayer(reply.strFile, Registry().m_strGamePVPUserID[slot]);
  if (GetOpenLobby() == nullptr || IsPlaceKept(slot) || !isChosen) return true;
  XGameUploadDatas& place = Registry().m_tGamePVPUploadDatas[slot];
  player->iLeaderCostume = place.iLeaderCostume;  // the match may stand already
  place = *player;
  return true;
}

bool CCNetwork::IsListGone(int list, const XReply& reply) const {
  return reply.iNumber <= m_iForgotten[list];
}

bool CCNetwork::OnDownloadUserIDGamePVP(const XReply& reply) {
  CXGameUIScene* lobby = GetVSLobby();
  if (lobby == nullptr || IsListGone(kVSList, reply)) return true;
  XDownload download = ReadPlayer(reply, kVSList, true);
  if (download.pPlayer->strUserID.empty()) return false;
  for (int slot = 1; slot <= 5; ++slot) {
    if (!IsSomebody(Registry().m_tGamePVPSavedID[slot].strUserID, download.pPlayer->strUserID))
      continue;
    if (download.HasArmy()) RenewOpponent(*lobby, slot, *download.pRecord);
    break;
  }
  ListPlayer(*lobby, std::move(download.pRecord));
  return true;
}

// An opponent of an earlier run takes his place again.
bool CCNetwork::OnDownloadUserIDListPVP(const XReply& reply) {
  const XDownload download = ReadPlayer(reply, kVSList, false);
  CXGameUIScene* lobby = GetVSLobby();
  const int slot = FindRemembered(download.pPlayer->strUserID);
  if (lobby == nullptr || slot == 0 || !download.HasArmy()) return download.bRead;
  RenewOpponent(*lobby, slot, *download.pRecord);
  return true;
}

void ForgetLostOpponent(CCNetwork& /*network*/, const XReply& reply) {
  constexpr int kNotFound = 404;
  if (reply.iStatus != kNotFound) return;
  const int slot = FindRemembered(reply.strFile.substr(0, reply.strFile.rfind('.')));
  if (slot == 0) return;
  ForgetOpponent(slot);
  CXGameUIScene* lobby = GetVSLobby();
  if (lobby == nullptr) return;
  lobby->SetBattleVSmodeMatch();
  lobby->SetBattleVSmodeEach(slot, -1);
}

bool CCNetwork::OnDownloadUserIDGameShark(const XReply& reply) {
  CXGameUIScene* scene = GetGameUIScene();
  if (scene == nullptr || scene->m_iUISharkRankings == 0 || IsListGone(kSharkList, reply))
    return true;
  XDownload download = ReadPlayer(reply, kSharkList, false);
  if (download.pPlayer->strUserID.empty()) return false;
  ListPlayer(*scene, std::move(download.pRecord));
  return true;
}

bool CCNetwork::OnDownloadUserIDMyShark(const XReply& /*reply*/) { return true; }
