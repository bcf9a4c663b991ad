// What the server left in the player's records: gifts, and purchases that are given back. Each
// column that was taken is set back there, so that it comes once.

#include <algorithm>

#include "app/system_basic.h"
#include "app/system_files.h"
#include "app/system_game_server.h"
#include "data/file_io.h"
#include "data/game_gift.h"
#include "data/game_singletons.h"
#include "data/save_text.h"
#include "data/save_together.h"
#include "net/cloud_save.h"
#include "net/database.h"
#include "platform/device.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/scene.h"

namespace {

constexpr int kUpdate02 = GetDatabaseUpdate(2), kUpdate03 = GetDatabaseUpdate(3), kUpdate04 = 106;

void Tell(const std::string& text) { platform::messageBox(text, "DUL-VEX"); }

// A level or count that the server has sold stands as -1000 and below.
constexpr int kSold = -1000;
// Takes the level or count out of a sold value: -1000 gives 0 and -1025 gives 25.
int GetSold(int value) { return -(value - kSold); }

void SetBack(int column, int64_t value = 0) { SendDatabase(kUpdate02, column, value, true); }

// The gift kind is a template argument so that one function body fits XGrant::pTake for each money
// column. The column is set to 0 before the gift is added.
template <int kKind>
void TakeMoney(int column, int amount) {
  SetBack(column);
  Registry().AddGameUIGift(kKind, amount, 0);
}

void TakeStages(int column, int more) {
  Tell("Game Stage: " + (more >= 1 ? CXSystemFiles::GetComma(more) : std::to_string(more)));
  int& stages = GetClearedStages();
  // Added in 64 bits, since the sum could overflow an int before the clamp sees it. A negative
  // number takes stages away, down to 0.
  stages =
      static_cast<int>(std::clamp<int64_t>(static_cast<int64_t>(stages) + more, 0, kMostStages));
  StoreSave<CXFileIOGame>();
  StoreSave<CXFileIOGameExt>();
  SetBack(column);
  // No null check is needed: ReadGrants02 returns before any grant is taken when there is no
  // scene.
  GetGameUIScene()->ResetViewBattle();
}

// The total is replaced, not added to, so taking the same purchase twice doesn't double it. The
// column gets the positive amount, which lies above kSold and so is passed over at the next read.
void TakeBigPurchase(int column, int value, int CXFileIOOptions::*total, int amount,
                     const char* text) {
  if (value > kSold) return;
  Tell(text);
  CXFileIOOptions& options = *GetSave<CXFileIOOptions>();
  options.m_iAdsFree = 1;
  options.*total = amount;
  StoreSave<CXFileIOOptions>();
  SetBack(column, amount);
}

void TakeBoughtGold(int column, int value) {
  TakeBigPurchase(column, value, &CXFileIOOptions::m_iInAppsGoldTotal, 80000000,
                  "Restored VIP Gold");
}

void TakeBoughtGems(int column, int value) {
  TakeBigPurchase(column, value, &CXFileIOOptions::m_iInAppsGemsTotal, 72000, "Restored VIP Gems");
}

// The counts behind GetVideoCounts share one column and get the same number: -1025 sets each of
// them to 25.
void TakeVideos(int column, int value) {
  if (value > kSold) return;
  Tell("Restored ADS count");
  for (int* count : GetVideoCounts()) *count = GetSold(value);
  StoreSave<CXFileIOOptionsExt>();
  SetBack(column);
}

// A number that no pack has stays for a version of the game that knows it.
void TakePack(int column, int pack) {
  constexpr int kPacks = 30;
  if (pack < 1 || pack > kPacks) return;
  const XSaveTogether together;
  RestoreGamePack(pack);
  StoreProgress();  // a pack may hold a fort, too
  SetBack(column);
}

struct XGrant {
  int iColumn;
  void (*pTake)(int column, int value);  // any value but 0
};
constexpr XGrant kMoneyAndStages[] = {{248, TakeMoney<GIFT_GOLD>},
                                      {252, TakeMoney<GIFT_GEMS>},
                                      {258, TakeMoney<GIFT_GEMS>},
                                      {254, TakeMoney<GIFT_BLACKSTONE>},
                                      {256, TakeStages}};
constexpr XGrant kPurchases[] = {
    {245, TakeBoughtGold}, {246, TakeBoughtGems}, {244, TakeVideos}, {243, TakePack}};

// False at the first column that is missing: what came before it stands.
template <size_t N>
bool Take(const XDatabaseReply& reply, const XGrant (&grants)[N]) {
  for (const XGrant& grant : grants) {
    if (!reply.Has(GetDatabaseColumn(2, grant.iColumn))) return false;
    // A column that is there but yields no number counts as 0: nothing is taken and the loop goes
    // on.
    const int value = reply.GetColumn(grant.iColumn).value_or(0);
    if (value != 0) grant.pTake(grant.iColumn, value);
  }
  return true;
}

// These are level columns of g_vecColumnRanges: hero 32 stands at 3 + 3 * 32 = 99, hero 39 at 120.
// A value of -1005 in column 99 buys hero 32 at level 5 and leaves 5 in the column, which then
// reads as an ordinary level. A column without a value counts as 0 and is passed over.
void TakeHeroes(const XDatabaseReply& reply) {
  constexpr int kFirstColumn = 99, kFirstHero = 32, kHeroes = 8;
  for (int i = 0; i < kHeroes; ++i) {
    const int column = kFirstColumn + 3 * i, hero = kFirstHero + i;
    const int value = reply.GetColumn(column).value_or(0);
    if (value > kSold) continue;
    Tell("Completed Buy Hero: " + CXSystemFiles::GetComma(hero + 1));
    XPlayerLevelIO& levels = GetSave<CXFileIOGameExt>()->m_XPlayerLevelIO[kLevelHeroes][hero];
    levels.bBuy = 1;
    levels.fLV = static_cast<float>(GetSold(value));
    GetGameUIScene()->SetBuyPlayerBattleSlotHeroes(hero, 1);
    StoreSave<CXFileIOGame>();
    StoreSave<CXFileIOGameExt>();
    SetBack(column, GetSold(value));
  }
}

// A player without a record gets one.
bool CreateRecord(XSystemGameServer02& record, int request) {
  if (record.cUserID[0] != '\0') return false;
  // The placeholder marks the creation as under way: a second empty reply finds an id here and
  // sends no further request.
  SetText(record.cUserID, "CreateID");
  SendDatabase(request);
  return true;
}

void TakeUserID(const XDatabaseReply& reply, XSystemGameServer02& record) {
  const auto id = reply.GetText("UserID");
  // The id needs room for its closing zero; one that is too long leaves the old id in place.
  if (id && id->size() < sizeof record.cUserID) SetText(record.cUserID, *id);
}

}  // namespace

// Without the scene a grant couldn't be finished: the server keeps it.
bool ReadGrants02(const XDatabaseReply& reply) {
  XSystemGameServer02& record = CXSystemBasic::GetInstPtr()->m_pXGameServer->m_XSystemGameServer02;
  if (!reply.json) return CreateRecord(record, 82);
  if (GetGameUIScene() == nullptr || !reply.Has("UserID")) return false;
  TakeUserID(reply, record);
  // Grants are taken and set back one by one, so a missing column ends the reading with the
  // earlier ones kept and iInitialized untouched.
  if (!Take(reply, kMoneyAndStages)) return false;
  TakeHeroes(reply);
  if (!Take(reply, kPurchases)) return false;
  if (record.iInitialized == 0) record.iInitialized = 1;
  return true;
}

// Suits
bool ReadGrants03(const XDatabaseReply& reply) {
  // Columns 161 to 167 hold suits 8 to 14, in line with the first suit column, 153 + 8 = 161.
  constexpr int kFirstColumn = 161, kFirstSuit = 8, kSuits = 7;
  XSystemGameServer02& record = CXSystemBasic::GetInstPtr()->m_pXGameServer->m_XSystemGameServer03;
  if (!reply.json) return CreateRecord(record, 95);
  if (!reply.Has("UserID")) return false;
  TakeUserID(reply, record);
  for (int i = 0; i < kSuits; ++i) {
    const int value = reply.GetColumn(kFirstColumn + i).value_or(0);
    if (value > kSold) continue;
    Tell("Completed Buy Suits: " + CXSystemFiles::GetComma(kFirstSuit + i + 1));
    XGameEquipItems& suit = GetSave<CXFileIOGameEquip>()->m_XGameEquipItems[0][kFirstSuit + i];
    suit.bBuy = 1;
    suit.iLV = GetSold(value);
    StoreSave<CXFileIOGameEquip>();
    // The level goes back as a positive number, once the save is stored. SetBack won't do here, as
    // it writes under kUpdate02.
    SendDatabase(kUpdate03, kFirstColumn + i, suit.iLV, true);
  }
  return true;
}

// Gold and gems that showdowns have won
bool ReadGrants04(const XDatabaseReply& reply) {
  constexpr struct { int iColumn, iKind; } kAmounts[] = {{13, GIFT_GOLD}, {14, GIFT_GEMS}};
  CXGameUIScene* scene = GetGameUIScene();
  if (!reply.json || scene == nullptr) return false;
  for (const auto& row : kAmounts) {
    if (!reply.Has(GetDatabaseColumn(4, row.iColumn))) return false;
    const int amount = reply.GetColumn(row.iColumn).value_or(0);
    if (amount == 0) continue;
    // Set back first, then handed out. If column 14 is missing, the gold of column 13 has already
    // been taken.
    SendDatabase(kUpdate04, row.iColumn, 0, true);
    Registry().AddGameUIGift(row.iKind, amount, 1);
    scene->m_iGameServerGift = 1;
  }
  return true;
}
