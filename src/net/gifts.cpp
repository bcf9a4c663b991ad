// Gifts that wait in the server's folders. A gift is written like a save, but what it holds is
// added to the player's own. Players' gifts to each other end behind gold, gems and black stones.

#include <algorithm>
#include <array>
#include <climits>
#include <cstdint>
#include <memory>
#include <utility>
#include <vector>

#include "app/engine.h"
#include "app/system_files.h"
#include "data/constants.h"
#include "data/file_io.h"
#include "data/game_gift.h"
#include "data/game_params.h"
#include "data/game_singletons.h"
#include "data/save_together.h"
#include "net/cloud_save.h"
#include "net/network.h"
#include "net/request_table.h"
#include "net/requests.h"
#include "platform/clock.h"
#include "platform/device.h"
#include "platform/log.h"
#include "ui/battle/battle_ui.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/scene.h"
#include "ui/shop/catalogue.h"
#include "ui/shop/shop.h"
#include "ui/shop/timed_offers.h"

using enum XCloudField;

namespace {

// m_iGiftType
constexpr int kFromServer = 0, kFromPlayer = 6, kShortGift = 7;

// The request that deletes the gift which another one fetches; 0 when that fetches none.
int GetDelete(int id) {
  if (id == kGetGift) return kDeleteGift;
  if (id == kGetVSGift) return kDeleteVSGift;
  return 0;
}

// --- Gifts that were paid, but whose files may still lie on the server ---

// By the request for the gift, or by that which deletes it
std::uint64_t& GetPaidGift(int id) {
  const bool isPlayers = id == kGetVSGift || id == kDeleteVSGift;
  return GetSave<CXFileIOGameGiftServer>()->m_uPaidGifts[isPlayers ? 1 : 0];
}

// Tells texts apart; never 0.
std::uint64_t GetMark(const std::string& text) {
  constexpr std::uint64_t kStart = 14695981039346656037u, kPrime = 1099511628211u;
  std::uint64_t mark = kStart;
  for (const unsigned char letter : text) mark = (mark ^ letter) * kPrime;
  return mark | 1;
}

bool IsPaid(const XReply& reply) { return GetPaidGift(reply.iID) == GetMark(reply.strText); }

void MarkPaid(int id, std::uint64_t mark) {
  if (std::exchange(GetPaidGift(id), mark) != mark) StoreSave<CXFileIOGameGiftServer>();
}

// A gift on its way from its text into the saves.
class XGiftText {
 public:
  explicit XGiftText(const std::string& text) : m_bBrokenOff(IsBrokenOff(text)) {
    TakeProgress(m_player);
    m_player.iProgressShared = Registry().m_iSeasonStageValue;
    m_eReached =
        ReadCloudText(text, m_gift, kNewDeck02, [this](const XCloudRow& row) { return Take(row); });
  }

  // Anything may come in place of a gift: it has a name and five numbers. Of a longer one that has
  // broken off the rest would be lost.
  bool IsGift() const {
    return m_eReached == kBlackStone || (m_eReached > kBlackStone && !m_bBrokenOff);
  }
  void QueueMoney(int type, int64_t least) const;
  void AddProgress();
  bool ChangesView() const;

 private:
  bool Take(const XCloudRow& row);
  void OwnCostume(int hero);
  void AddCounters() const;
  void AddDecks() const;
  void FlyNewShip() const;
  void SpareBigSpender() const;
  bool RaisesFort() const;
  void StartOffers() const;
  void AddGamePack() const;

  XCloudField m_eReached = kNothing;
  XGameUploadDatas m_gift;    // as it stands in the text
  XGameUploadDatas m_player;  // what the player has, and the gift's units and items with it
  std::vector<XCloudRow> m_rows;
  int m_iNewShip = 0;
  bool m_bNewCostume = false;
  bool m_bBrokenOff;
};

bool XGiftText::Take(const XCloudRow& row) {
  m_rows.push_back(row);
  switch (row.eField) {
    case kVersion:
    case kProgress:
    case kGold:
    case kGems:
    case kBlackStone: return row.bNumbers;
    case kCostumes: OwnCostume(row.iIndex); break;
    case kSeasonStage: m_player.iProgressShared = m_gift.iProgressShared; break;
    case kShipLevels:
      if (m_gift.tShipLevels[row.iIndex].bBuy != 0 && row.iIndex < kBattleShips)
        m_iNewShip = row.iIndex;
      [[fallthrough]];
    case kHeroLevels:
    case kDroidLevels:
    case kBugLevels:
    case kDevilLevels:
    case kToolLevels:
    case kSuits:
    case kMechanics:
    case kWeapons:
    case kWeapons02:
    case kCostumeItems:
    case kFactoryItems:
    case kNewDeckOpen01:
    case kNewDeckOpen02: AddCloudRow(row, m_gift, m_player); break;
    default: break;
  }
  return true;
}

void XGiftText::OwnCostume(int hero) {
  if (m_gift.tCostumeID[hero].fValue == 0) return;
  m_player.tCostumeID[hero] = m_gift.tCostumeID[hero];
  for (int costume : {0, 1}) m_player.tCostumeEquip[hero].XCostume[costume].bBuy = 1;
  m_bNewCostume = true;
}

// The fort that stands in the hub would fight the next battle with its old levels.
bool XGiftText::RaisesFort() const {
  const auto isRaised = [](const auto& part) { return part.fLV != 0; };
  return std::ranges::any_of(m_gift.tShipLevels, [&](const XPlayerLevelIO& ship) {
    return isRaised(ship) || std::ranges::any_of(ship.XParts, isRaised);
  });
}

// A short gift does so only by the units of a game pack: their sheets are not loaded.
bool XGiftText::ChangesView() const {
  if (m_gift.iVersion != 0 || m_eReached == kBlackStone) return m_gift.iVersion != 0;
  return m_bNewCostume || m_iNewShip != 0 || RaisesFort() || m_gift.iProgress != 0 ||
         m_gift.iPointBest != 0 || m_gift.iProgressShared != 0 || m_gift.iOptionsExtEntry17 != 0 ||
         m_gift.uiParam00 != 0 || m_gift.iOptionsExt32 != 0;
}

void XGiftText::QueueMoney(int type, int64_t least) const {
  const uint64_t amounts[] = {m_gift.uiGold, m_gift.uiGems, m_gift.uiBlackStone};
  for (int kind : {GIFT_GOLD, GIFT_GEMS, GIFT_BLACKSTONE}) {
    const auto amount = std::clamp<int64_t>(static_cast<int64_t>(amounts[kind]), least, INT_MAX);
    if (amount == 0) continue;
    Registry().AddGameUIGift(kind, static_cast<int>(amount),
                             m_eReached == kBlackStone ? kShortGift : type);
  }
}

void XGiftText::AddProgress() {
  constexpr int kMostStages = 999;
  AddTo(GetClearedStages(), std::min(m_gift.iProgress, kMostStages));
  AddCounters();
  for (const XCloudRow& row : m_rows) RaiseLevelCap(row, m_player);
  ApplyProgress(m_player);
  AddDecks();
  FlyNewShip();
  SpareBigSpender();
  StartOffers();
  AddGamePack();
}

void XGiftText::AddCounters() const {
  AddTotals(m_gift);
  for (int* count : GetVideoCounts()) AddTo(*count, m_gift.iOptionsExt13);
  GetSave<CXFileIOGameParamsUint64>()->m_uTotalShark += m_gift.uiParam00;
  if (m_gift.iOptionsExt32 != 0) GetSave<CXFileIOOptionsExt>()->m_iUniform = m_gift.iOptionsExt32;
  Registry().m_iSeasonStageValue = m_player.iProgressShared;
}

// The second new deck brings the first one too.
void XGiftText::AddDecks() const {
  CXFileIOOptionsExt& counters = *GetSave<CXFileIOOptionsExt>();
  const bool opens01 = m_player.iOptionsExtEntry26 != counters.m_iNewDeck01;
  const bool opens02 = m_player.iOptionsExtEntry31 != counters.m_iNewDeck02;
  if (!opens01 && !opens02) return;
  counters.m_iNewDeck01 = opens02 ? 1 : m_player.iOptionsExtEntry26;
  counters.m_iNewDeck02 = m_player.iOptionsExtEntry31;
  counters.m_iNewDeckStage = std::max(counters.m_iNewDeckStage, 3);
}

void XGiftText::FlyNewShip() const {
  if (m_iNewShip != 0) GetSave<CXFileIOBattleShip>()->m_iShipIndex = m_iNewShip;
}

// A large gift makes up for what a player has paid: he sees no ads.
void XGiftText::SpareBigSpender() const {
  const auto isAbove = [](uint64_t amount, int64_t most) {
    return static_cast<int64_t>(amount) > most;
  };
  if (m_gift.iBoughtGold <= kMuchGold && m_gift.iBoughtGems <= kMuchGems &&
      !isAbove(m_gift.uiGold, kMuchGold) && !isAbove(m_gift.uiGems, kMuchGems) &&
      !isAbove(m_gift.uiBlackStone, 10000))
    return;
  GetSave<CXFileIOOptions>()->m_iAdsFree = 1;
  Registry().m_iVIP = 1;
  Registry().m_iAdsFlag = 0;
}

void XGiftText::StartOffers() const {
  for (int offer = 0; offer < 4; ++offer) {
    if (m_gift.uiParams[offer] == 0) continue;
    GetSave<CXFileIOGameParamsUint64>()->m_uPackMonthly[offer] =
        static_cast<uint64_t>(platform::now());
    c_XMonthlyOffers.Grant(*GetBattleUI()->m_pGameUIShop, offer);
  }
}

void XGiftText::AddGamePack() const {
  constexpr int kPacks = 35;
  if (m_gift.iVersion != 0) RestoreGamePack(std::clamp(m_gift.iVersion, 1, kPacks));
}

}  // namespace

void RestoreGamePack(int pack) {
  platform::messageBox("Restored Game Pack: " + CXSystemFiles::GetComma(pack), "DUL-VEX");
  const size_t row = static_cast<size_t>(pack) - 1;
  if (row < g_vGamePackGemsGold.size()) {
    GetSave<CXFileIOGame>()->m_fGems += g_vGamePackGemsGold[row].x;
    GetSave<CXFileIOGame>()->m_fGold += g_vGamePackGemsGold[row].y;
    GetSave<CXFileIOGameEquip>()->m_fBlackStone += g_vGamePackStones[row].x;
  }
  CXGameUIShop& shop = *GetBattleUI()->m_pGameUIShop;
  shop.SetBuyPlayer(kFirstPackProduct + pack - 1);
  shop.SetBuySuits(kFirstPackProduct + pack - 1);
}

namespace {

// A view that is built anew ends the battle, and closes what the player reads. Only the gift box,
// which has asked for the gift, doesn't keep it waiting.
bool IsViewInUse(const CXGameUIScene& scene) {
  return scene.IsBattleOn() ||
         (scene.m_iGameServerGift == 0 &&
          (scene.IsMenuOpen() || !GetBattleUI()->m_vecPopUp.empty()));
}

// False when the text is none, or when the gift has to wait on the server.
bool PayServerGift(CCNetwork& network, CXGameUIScene& scene, const XReply& reply) {
  const auto gift = std::make_unique<XGiftText>(reply.strText);
  if (!gift->IsGift()) return false;
  network.m_bGiftWaits = gift->ChangesView() && IsViewInUse(scene);
  if (network.m_bGiftWaits) return false;
  const bool atStart = reply.update.m_vValue.x >= 1;
  if (atStart && scene.m_iGameServerGift == 0) scene.m_bGameServerGiftHold = 1;
  gift->QueueMoney(kFromServer, INT_MIN);
  gift->AddProgress();
  scene.OnSetGameGift();
  scene.m_bGameServerGiftHold = 0;  // this gift may have brought no money
  if (gift->ChangesView()) scene.ResetViewBattle();
  return true;
}

// Other players' programs write these files: only money is taken from them.
bool PayPlayersGift(CXGameUIScene& scene, const XReply& reply) {
  const auto gift = std::make_unique<XGiftText>(reply.strText);
  if (!gift->IsGift()) return false;
  gift->QueueMoney(kFromPlayer, 0);
  scene.OnSetGameGift();
  return true;
}

// Whenever the game ends, the gift is there together with the mark that it was paid, or neither is.
bool StoreGift(const XReply& reply, XSaveTogether& saves) {
  StoreSave<CXFileIOGameGift>();
  MarkPaid(reply.iID, GetMark(reply.strText));
  StoreSave<CXFileIOGameGiftServer>();
  return saves.Store();
}

// On a full disk a gift could find room, but not the mark that it was paid, and each start would
// pay it again. No record takes more room than this one.
bool IsRoomForGift() { return StoreSave<CXFileIOGame>(); }

}  // namespace

// Until the view is there, and room for them, gifts wait on the server. One that was paid, but
// couldn't be stored then, is stored when it comes again.
bool CCNetwork::OnDownloadGameGiftServer(const XReply& reply) {
  CXGameUIScene* scene = GetGameUIScene();
  if (scene == nullptr || !IsRoomForGift()) return false;
  XSaveTogether saves;
  if (!IsPaid(reply) && !PayServerGift(*this, *scene, reply)) return false;
  StoreProgress();
  return StoreGift(reply, saves);
}

bool CCNetwork::OnDownloadGameGiftPVP(const XReply& reply) {
  CXGameUIScene* scene = GetGameUIScene();
  if (scene == nullptr || !IsRoomForGift()) return false;
  XSaveTogether saves;
  if (!IsPaid(reply) && !PayPlayersGift(*scene, reply)) return false;
  return StoreGift(reply, saves);
}

void AskForWaitingGift() {
  CCNetwork* network = GetNetwork();
  if (network == nullptr || IsViewInUse(*GetGameUIScene())) return;
  if (std::exchange(network->m_bGiftWaits, false)) SendNow(kGetGift);
}

bool IsGiftOnItsWay(const CCNetwork& network, int id) {
  const int deletes = GetDelete(id);
  return deletes != 0 && (network.m_XNetworkValue[id].m_iBusy != 0 ||
                          network.m_XNetworkValue[deletes].m_iBusy != 0);
}

// A file that was taken must not come again; any other one waits.
void DeleteGift(CCNetwork& network, const XReply& reply) {
  constexpr int kNotFound = 404;
  if (reply.bAccepted) return SendNow(GetDelete(reply.iID));
  network.m_XNetworkValue[reply.iID].Reset();
  if (reply.iStatus == kNotFound) MarkPaid(reply.iID, 0);
}

// Until the server has answered, the same file is the same gift. Later on it is another one.
void ForgetPaidGift(CCNetwork& /*network*/, const XReply& reply) {
  platform::log("CCNetwork::OnFinishedPostGameGift%sDelete",
                reply.iID == kDeleteVSGift ? "PVP" : "");
  if (reply.bAccepted) MarkPaid(reply.iID, 0);
}
