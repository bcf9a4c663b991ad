#include "ui/modes/vs_slots.h"

#include <algorithm>
#include <memory>

#include "app/engine.h"
#include "data/equipment.h"
#include "data/file_io.h"
#include "data/game_params.h"
#include "data/game_player.h"
#include "data/game_singletons.h"
#include "data/item_ids.h"
#include "data/level_caps.h"
#include "data/play_type.h"
#include "data/save_text.h"
#include "data/unit_families.h"
#include "net/network.h"
#include "net/opponent_record.h"
#include "net/requests.h"
#include "net/upload_datas.h"
#include "platform/clock.h"
#include "platform/log.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/scene.h"
#include "ui/battle/stage/stage.h"

namespace {

const XGameUploadDatas& Nobody() {
  static const XGameUploadDatas nobody;  // too large for the stack
  return nobody;
}

XGameUploadDatas& Player(int slot) { return Registry().m_tGamePVPUploadDatas[slot]; }
XGameUploadDatas& Kept(int slot) { return Registry().m_tGamePVPSavedID[slot]; }

template <class T, size_t N>
void Clear(T (&row)[N]) {
  std::fill_n(row, N, T());
}

template <class T, size_t N>
void Copy(const T (&from)[N], T (&to)[N]) {
  std::copy_n(from, N, to);
}

void ClearSlot(int slot) {
  Clear(Params().m_XGameVSPlayer[slot]);
  Clear(Params().m_XGameVSBase[slot]);
  Player(slot) = Nobody();
}

int* FamilyWord(int slot) {
  if (slot < 1 || slot >= kVSSlots) return nullptr;
  return slot % 2 == 1 ? &GetSave<CXFileIOOptions>()->m_iVSEnemyFamily[slot / 2]
                       : &GetSave<CXFileIOOptionsExt>()->m_iVSAllyFamily[slot / 2 - 1];
}

// --- A downloaded player takes a place ---

// The numbers come from other players' texts and may be any.
int ToLevel(float level) {
  constexpr float kMost = 999;
  return static_cast<int>(std::clamp(level, 0.0f, kMost));
}

void LoadUnit(int slot, const CXGameUIGameServer& player, int unit) {
  const XPlayerLevelIO& level = player.m_XLevels[unit];
  XGameVSPlayer& entry = Params().m_XGameVSPlayer[slot][unit];
  entry.iType = player.m_iFamily;
  entry.iObjectID = kUnitFamilies[entry.iType].iFirstObject + unit;
  entry.iLV = std::max(ToLevel(level.fLV), 1);
  platform::log("XParams->m_XGameVSPlayer[iIndex][iBattleID].iLV, %d, %d, %d", slot, unit,
                entry.iLV);
  for (int part = 0; part < 8; ++part)
    entry.XParts[part] = {level.XParts[part].fLV, level.XParts[part].fValue};
  const XPlayerPartIO& costume = player.m_XCostumeFlags[unit];
  entry.XParts[ID_PARTS06] = {costume.fLV, costume.fValue};
  if (costume.fLV != 0) entry.fCostumeExp = player.m_XCostumeEquip[unit].fProgress;
}

// Each suit goes to the first unit without one.
void LoadSuit(int slot, const CXGameUIGameServer& player, int unit, int& suit) {
  while (suit < kSuitKind.iCount && player.m_XEquipItems[suit].bBuy == 0) ++suit;
  if (suit >= kSuitKind.iCount) return;
  Params().m_XGameGetSuits[slot][unit].iSuitsID[0] = kSuitKind.iFirst + suit;
  Params().m_fVSSuitsLV[slot][suit] = static_cast<float>(player.m_XEquipItems[suit].iLV);
  ++suit;
}

void LoadDeck(int slot, const CXGameUIGameServer& player) {
  const XUnitFamily& family = kUnitFamilies[player.m_iFamily];
  int suit = 0;
  for (const XBattleSlot& place : player.m_XBattleSlots) {
    if (place.bOpen == 0 || place.iDeckID < 0) continue;
    const int unit = std::clamp(place.iDeckID - family.iFirstSlot, 0, family.iCount - 1);
    if (player.m_XLevels[unit].bBuy == 0) continue;
    LoadUnit(slot, player, unit);
    LoadSuit(slot, player, unit, suit);
  }
}

// The base parts that belong to the ship have its levels.
void LoadBase(int slot, const CXGameUIGameServer& player) {
  XGameVSPlayer(&base)[128] = Params().m_XGameVSBase[slot];
  for (int part = 0; part < kBaseParts; ++part)
    base[part].iLV = ToLevel(player.m_XLevelsGame[part].fLV);
  const int ship = FindStrongestShip(player.m_XShipLevels);
  const XPlayerLevelIO& level = player.m_XShipLevels[ship];
  base[0].iLV = ToLevel(level.fLV);
  for (int part = 0; part < 4; ++part)
    base[kShipWeapons[part]].iLV = ToLevel(level.XParts[part].fLV);
  base[0].iShipIndex = ship;
  base[0].iShipValue = ToLevel(level.XParts[ID_PARTS05].fLV);
}

void LoadProgress(XGameUploadDatas& record, const CXGameUIGameServer& player) {
  struct Places {
    XPlayerLevelIO (&levels)[128];
    XBattleSlot (&slots)[8];
  };
  const Places places[4] = {{record.tLevelHeroes, record.tSlotHeroes},
                            {record.tLevelDroids, record.tSlotDroids},
                            {record.tLevelBugs, record.tSlotBugs},
                            {record.tLevelDevils, record.tSlotDevils}};
  const int family = player.m_iFamily;
  for (const int place : {0, family}) {
    Copy(player.m_XLevels, places[place].levels);
    Copy(player.m_XBattleSlots, places[place].slots);
  }
  if (family != kHeroes) return;
  Copy(player.m_XCostumeFlags, record.tCostumeID);
  for (int hero = 0; hero < 128; ++hero) {
    XCostumeIO& costume = record.tCostumeEquip[hero].XCostume[1];
    costume.bBuy = player.m_XCostumeEquip[hero].iCount;
    costume.fExp = player.m_XCostumeEquip[hero].fProgress;
  }
}

void LoadRecord(CXGameUIScene& scene, int slot, const CXGameUIGameServer& player) {
  XGameUploadDatas& record = Player(slot);
  const XGameUploadDatas& kept = Kept(slot);
  const bool same = IsSamePlayer(kept.strUserID, player.m_strUserID);
  record.strUserID = player.m_strUserID;
  record.strName = same && !kept.strName.empty() ? kept.strName : player.m_strNickName;
  record.iNation = player.m_iNation;
  record.iFamily = player.m_iFamily;
  record.iLeaderUnit = player.m_iBestUnit;
  record.iLoadedLeader = player.m_iBestUnit + 1;
  record.iLeaderCostume = player.m_iBestCostume;
  record.iLeaderLevel = player.m_iBestLevel;
  record.uiPowerScore = static_cast<uint64_t>(std::max(player.m_fScore, 0.0f));
  record.uiPVPScore = player.m_uRankValue;
  record.uiRank = player.m_uRankShown;
  LoadProgress(record, player);
  scene.m_XBattleSideInfo[slot].uRankValue = record.uiRank;
  scene.m_XBattleSideInfo[slot].iNation = record.iNation;
}

// A battle uses its side up; the next match starts from the copies.
void KeepSlot(int slot) {
  CXGameUIParams& params = Params();
  Kept(slot) = Player(slot);
  Copy(params.m_XGameVSPlayer[slot], params.m_XGameVSPlayerSaved[slot]);
  Copy(params.m_XGameVSBase[slot], params.m_XGameVSBaseSaved[slot]);
  Copy(params.m_XBattleFactoryItem[slot], params.m_XBattleFactoryItemSaved[slot]);
  Copy(params.m_XGameGetSuits[slot], params.m_XGameGetSuitsSaved[slot]);
  Copy(params.m_fVSSuitsLV[slot], params.m_fVSSuitsLVSaved[slot]);
}

}  // namespace

int FindStrongestShip(std::span<const XPlayerLevelIO> ships) {
  int strongest = 0;
  float best = 0;
  for (int ship = 0; ship < kBattleShips; ++ship) {
    if (ships[ship].bBuy == 0) continue;
    float value = ships[ship].fLV;
    CXGameUIPlayer::SetBattleShipLV(value, kPartLife, ship);
    if (value <= best) continue;
    best = value;
    strongest = ship;
  }
  return strongest;
}

int GetSlotFamily(int slot) {
  const int* word = FamilyWord(slot);
  return word != nullptr ? *word : GetGameUIScene()->m_iHeroTab;
}

void SetSlotFamily(int slot, int family) {
  int* word = FamilyWord(slot);
  if (word == nullptr) return;
  *word = family;
  if (slot % 2 == 1)
    StoreSave<CXFileIOOptions>();
  else
    StoreSave<CXFileIOOptionsExt>();
}

int GetLastSlot() {
  const CXFileIOOptionsExt& options = *GetSave<CXFileIOOptionsExt>();
  const CXGameUIScene* scene = GetGameUIScene();
  const bool combat = scene != nullptr && scene->m_iBattleCombatmode != 0;
  return 2 * std::clamp(combat ? options.m_iCombatTeamSize : options.m_iVSTeamSize, 1, 3) - 1;
}

void EmptySlot(CXGameUIScene& scene, int slot) {
  scene.m_iBattleVSmodeSlot[slot] = 1;
  ClearSlot(slot);
}

bool HasKeptOpponent(int slot) { return !Kept(slot).strUserID.empty(); }

void ForgetOpponent(int slot) {
  Kept(slot) = Nobody();
  GetSave<CXFileIOGamePVPNameList>()->m_XNameList[slot] = {};
  StoreSave<CXFileIOGamePVPNameList>();
}

void ForgetOpponents() {
  for (int slot = 1; slot < kVSSlots; ++slot) Kept(slot) = Nobody();
  Clear(GetSave<CXFileIOGamePVPNameList>()->m_XNameList);
  StoreSave<CXFileIOGamePVPNameList>();
}

void CXGameUIScene::SetBattleVSmodeMatch() {
  m_iBattleVSmodeMatch = 1;
  if (m_iBattleVSmodeWait == 0) m_iBattleVSmodeWait = 1;
}

// A listing that is on its way already serves as well as another.
void CXGameUIScene::SetBattleVSmodeSwitch(int on) {
  std::fill(std::begin(m_iBattleVSmodeSlot), std::end(m_iBattleVSmodeSlot), on);
  if (on == 0) return;
  for (int slot = 1; slot < kVSSlots; ++slot) ClearSlot(slot);
  CCNetwork* network = GetNetwork();
  if (network == nullptr) return;
  network->m_iVSmodeEachID = 0;
  if (network->m_XNetworkValue[kOpponentListing].m_iBusy == 0) network->OnSend(kOpponentListing);
}

void CXGameUIScene::SetBattleVSmodeEach(int slot, int request) {
  if (slot < 0 || slot >= kVSSlots) return;
  EmptySlot(*this, slot);
  if (slot != 0) Kept(slot) = Nobody();  // record 0 holds the player's own score
  CCNetwork* network = GetNetwork();
  if (request < 0 || network == nullptr) return;
  network->m_iVSmodeEachID = request;
  network->OnSend(request);
}

void CXGameUIScene::SetBattlePVPLoadData(int slot, CXGameUIGameServer* player) {
  if (player == nullptr || slot < 0 || slot >= kVSSlots) return;
  CXGameUIParams& params = Params();
  ClearSlot(slot);
  Clear(params.m_XGameGetSuits[slot]);
  Clear(params.m_fVSSuitsLV[slot]);
  params.m_XGameVSPlayer[slot][0].iPlayType = CXGameUIPlayType::GetInstPtr()->GetRandomPlayType();
  params.m_XGameVSPlayer[slot][0].iType = player->m_iFamily;
  for (int item = 0; item < 24; ++item)
    params.m_XBattleFactoryItem[slot][item].iLV = std::max(player->m_XPairs[item].iCount, 0);
  LoadDeck(slot, *player);
  SetEnemySuitsLV(slot, slot + 1);
  LoadBase(slot, *player);
  LoadRecord(*this, slot, *player);
  if (slot != 0) KeepSlot(slot);
  SetSlotFamily(slot, player->m_iFamily);
}

// The player who was picked from a list takes his place.
int CXGameUIScene::SetBattlePVPLoadInfo() {
  if (m_pPVPFriendsPick == nullptr) return 0;
  const int slot = std::clamp(m_iPVPFriendsSlot, 0, kVSSlots - 1);
  SetBattlePVPLoadData(slot, m_pPVPFriendsPick.get());
  SetText(GetSave<CXFileIOGamePVPNameList>()->m_XNameList[slot].strUserID, Kept(slot).strUserID);
  StoreSave<CXFileIOGamePVPNameList>();
  m_pPVPFriendsPick.reset();
  ReleaseRanking(2);
  return 1;
}

void CXGameUIScene::SetBattlePVPFriends(int slot) {
  constexpr int kFriendsNotice = 267;
  m_iUIPVPFriends = 1;
  m_iPVPFriendsSlot = slot;
  m_pPVPFriendsPreset = nullptr;
  m_iUIListFriendCall = 0;  // from a list that went before it was opened again
  int& used = GetSave<CXFileIOOptionsExt>()->m_iPVPFriendsUsed;
  if (used == 0) used = 1;
  if (GetGameUIStage()->m_iPVPNoticeNext != 0) {
    m_iConfirmLevelUp = kFriendsNotice;
    GetGameUIStage()->m_iPVPNoticeNext = 0;
  }
  const std::string& code = Player(slot).strUserID;
  if (!code.empty() && FindFriend(code) != nullptr) m_iUIListFriend = 1;
}

// The weaker the grade, the fewer of a family's last units are left in an army.
int CXGameUIScene::IsGameModeBattleOut(int family, int index, int difficulty) {
  if (family < 0 || family > 3) return index > 0;
  struct Cut {
    int spread, least;
  };
  constexpr Cut kCuts[3] = {{5, 4}, {3, 2}, {1, 0}};
  constexpr Cut kWeakHeroes{6, 6};
  constexpr int kMost[4] = {26, 5, 5, 7};
  const bool heroes = family == kHeroes;
  const int grade = difficulty == 0 || difficulty == 1 ? difficulty : 2;
  const Cut& cut = heroes && grade == 0 ? kWeakHeroes : kCuts[grade];
  const int drawn = cut.least + platform::random() % (heroes ? 3 * cut.spread : cut.spread);
  return index > kUnitFamilies[family].iCount - std::min(kMost[family], drawn);
}
