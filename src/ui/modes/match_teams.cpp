// What drawn armies still lack: enough units, a battle ship, a place in the ranking, equipment.
// Here opponents whom the player has chosen or met before take their places too.

#include <algorithm>
#include <iterator>

#include "data/constants.h"
#include "data/equipment.h"
#include "data/file_io.h"
#include "data/game_params.h"
#include "data/game_singletons.h"
#include "data/item_ids.h"
#include "data/item_prices.h"
#include "data/unit_families.h"
#include "net/upload_datas.h"
#include "platform/clock.h"
#include "platform/log.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/production/gas.h"
#include "ui/battle/production/production_tables.h"
#include "ui/battle/production/unit_power.h"
#include "ui/battle/scene.h"
#include "ui/battle/stage/stage.h"
#include "ui/modes/match_steps.h"
#include "ui/modes/vs_slots.h"

namespace {

using Army = XGameVSPlayer (&)[128];

Army GetArmy(int slot) { return Params().m_XGameVSPlayer[slot]; }
XGameUploadDatas& Player(int slot) { return Registry().m_tGamePVPUploadDatas[slot]; }

int Draw(int least, int spread) { return least + platform::random() % spread; }

int CountUnits(Army army, int entries) {
  return static_cast<int>(
      std::count_if(army, army + entries, [](const auto& unit) { return unit.iLV != 0; }));
}

template <class T, size_t N>
void Copy(const T (&from)[N], T (&to)[N]) {
  std::copy_n(from, N, to);
}

// --- Armies that came out too small ---

// Heroes come in the order of the hub's cards.
int GetHero(const CXGameUIScene& scene, int place) {
  const int card = scene.m_piHeroCardOrder[place];
  return card != 0 ? FindUnitOfCard(card).iUnit : place;
}

float DrawAbsence(const XMatch& match, int hero, float level) {
  constexpr int kEarly = 20, kLate = 32;
  const XMatchGrade& grade = match.Grade();
  const bool owned = GetUnitLevel(kHeroes, hero).bBuy != 0;
  const bool late = match.iGrade < 2 && hero >= kLate;
  if ((!owned || late) && Roll(grade.iUnownedHero)) level = 0;
  if (!owned && hero < kEarly && Roll(grade.iUnownedEarlyHero)) level = 0;
  if (IsUnfieldedOut(match, hero)) level = 0;
  match.scene.SetBattleHeroLVMax(level, hero, match.iMoreUnits, match.iGrade);
  return level;
}

void FillThinArmy(const XMatch& match, int slot) {
  const int family = match.GetFamily(slot), count = match.GetUnitCount(family);
  const XMatchGrade& grade = match.Grade();
  Army army = GetArmy(slot);
  if (CountUnits(army, count) >= (family == kHeroes ? grade.iThinHeroes : grade.iThinOthers))
    return;
  for (int place = 0; place < count; ++place) {
    const int unit = family == kHeroes ? GetHero(match.scene, place) : place;
    float level = std::max(match.DrawLevelRate(match.XUnits) * match.fBestLevel, 1.0f);
    level = std::min(level, GetHighestLevel(GetUnitCap(family, unit), match.iMoreUnits));
    if (family == kHeroes) level = DrawAbsence(match, unit, level);
    SetMatchUnit(army[unit], family, level);
    platform::log("%c-iTotalCount, %d, %d, %d, %.2f", "HDBB"[family], slot - 1, place,
                  army[unit].iLV, level);
    if (family == kHeroes) match.scene.SetNewDeckPVPPlayers(slot - 1, unit, level);
  }
}

// --- Battle ships ---

float GetHighestPart(int part, int ship, int more) {
  const auto* weapon = std::find(std::begin(kShipWeapons), std::end(kShipWeapons), part);
  if (weapon != std::end(kShipWeapons))
    return GetHighestLevel(GetWeaponCap(static_cast<int>(weapon - kShipWeapons), ship), more);
  return GetHighestLevel(part == 0 ? GetShipCap(ship) : GetPartCap(part), more);
}

bool IsShipPart(int part) {
  return part == 0 || std::count(std::begin(kShipWeapons), std::end(kShipWeapons), part) != 0;
}

float DrawPart(const XMatch& match, int slot, int part, const XPlayerLevelIO (&own)[64]) {
  constexpr int kStart[3] = {3, 3, 5}, kMissing[3] = {50, 30, 0};  // parts that the player lacks
  constexpr int kMineralStore = 4, kMineralSpeed = 5;
  const float rate = match.DrawLevelRate(match.XShip);
  float level = own[part].fLV;
  if (level == 0)
    level = Roll(kMissing[match.iGrade]) ? 0 : static_cast<float>(kStart[match.iGrade]);
  if (match.iGrade != 0 && (part == kMineralStore || part == kMineralSpeed)) {
    platform::log("CXGameUIBattleMiniShop::ID_SHOP_BASE_05; // %s, %.2f, %d",
                  part == kMineralStore ? "미네랄 최대치 증가" : "미네랄 생산 속도 증가", level + 1,
                  slot - 1);
    level = std::max(level, own[part].fLV - 1);
  }
  level *= rate;
  if (level < 1) level = 0;
  const int more = match.iMoreShip;
  level = std::min(level, GetHighestPart(part, std::clamp(own[0].iLast, 0, 5), more));
  if (!IsShipPart(part)) match.scene.SetBattleBaseLVMax(level, part, more, match.iGrade);
  return level;
}

int DrawShip(const XMatch& match, int family) {
  constexpr int kOwnShips[4] = {0, 3, 4, 5};
  constexpr int kLargestChance = 5;
  const XMatchGrade& grade = match.Grade();
  const int chance = family == kHeroes ? grade.iHeroesShip : grade.iOthersShip;
  int ship = kOwnShips[family];
  if (family != kHeroes && Roll(chance)) ship = 0;
  if (ship == 0 && Roll(chance)) ship = Draw(3, 3);
  if (Roll(chance)) ship = Roll(kLargestChance) ? 2 : 1;
  return ship;
}

void DrawBase(const XMatch& match, int slot) {
  constexpr int kLookChances[3] = {2, 10, 30};  // of a base with a look of its own
  XGameVSPlayer(&base)[128] = Params().m_XGameVSBase[slot];
  const XPlayerLevelIO(&own)[64] = GetGameUIStage()->m_XBaseLevelIO[0];
  for (int part = 0; part < kBaseParts; ++part)
    base[part].iLV = static_cast<int>(DrawPart(match, slot, part, own));
  const int ship = base[0].iShipIndex = DrawShip(match, match.GetFamily(slot));
  GetArmy(slot)[0].iShipValue = ship != 1 && ship != 2 && Roll(kLookChances[match.iGrade]);
}

// --- Ranking ---

void DrawRank(const XMatch& match, int slot) {
  constexpr int kBest[3] = {10000, 500, 1}, kSpread[3] = {10000, 1000, 300};
  if (!match.IsPending(slot) || Player(slot).iLoadedLeader != 0) return;
  const CXFileIOOptionsExt& options = *GetSave<CXFileIOOptionsExt>();
  XBattleSideInfo& info = match.scene.m_XBattleSideInfo[slot];
  const int grade = slot % 2 == 1 ? match.iGrade : GetMatchGrade();  // allies keep that of VS
  const int rank = Draw(kBest[grade], kSpread[grade]);
  if (info.iKeepRank == 0) info.uRankValue = static_cast<uint64_t>(rank);
  info.iKeepRank = 0;

  const XMatchRules& rules = match.rules;
  const int own = std::clamp(options.m_iCurrentNation, 0, kNations - 1);
  int nation = Draw(own - 5, 10);  // neighbours in the list
  if (Roll(slot % 2 == 1 ? rules.iForeignEnemy : rules.iForeignAlly)) nation = Draw(0, kNations);
  if (rules.bRoundNations) nation = (nation < 0 ? nation + kNations - 1 : nation) % kNations;
  if (rules.bOpponents && options.m_iPVPFriendsTab == 1) nation = own;
  info.iNation = Player(slot).iNation = std::clamp(nation, 0, kNations - 1);
}

// --- Opponents of flesh and blood ---

void SeatKeptOpponent(const XMatch& match, int slot) {
  CXGameUIParams& params = Params();
  const XGameUploadDatas& kept = Registry().m_tGamePVPSavedID[slot];
  platform::log("XSingletons->m_tGamePVPSavedID, [%d] = %s", slot + 1,
                platform::masked(kept.strUserID).c_str());
  Player(slot) = kept;
  Copy(params.m_XGameVSPlayerSaved[slot], params.m_XGameVSPlayer[slot]);
  Copy(params.m_XGameVSBaseSaved[slot], params.m_XGameVSBase[slot]);
  Copy(params.m_XBattleFactoryItemSaved[slot], params.m_XBattleFactoryItem[slot]);
  Copy(params.m_XGameGetSuitsSaved[slot], params.m_XGameGetSuits[slot]);
  Copy(params.m_fVSSuitsLVSaved[slot], params.m_fVSSuitsLV[slot]);
  match.scene.SetEnemySuitsLV(slot, slot + 1);
  match.scene.m_XBattleSideInfo[slot].iNation = kept.iNation;
  match.scene.m_XBattleSideInfo[slot].uRankValue = kept.uiRank;
}

void SeatOpponents(XMatch& match) {
  if (!match.rules.bOpponents) return;
  if (match.scene.SetBattlePVPLoadInfo() != 0) match.iPicked = match.scene.m_iPVPFriendsSlot;
  for (int slot = 1; slot < kVSSlots; ++slot)
    if (slot != match.iPicked && HasKeptOpponent(slot)) SeatKeptOpponent(match, slot);
}

void SetTypes(int slot) {
  Army army = GetArmy(slot);
  int count = 0;
  for (int entry = 0; entry < kArmyEntries; ++entry) {
    XGameVSPlayer& unit = army[entry];
    if (unit.iLV == 0) continue;
    if (unit.iObjectID == 0)
      unit.iObjectID = kUnitFamilies[std::clamp(unit.iType, 0, 3)].iFirstObject + entry;
    platform::log("pvp enemy lv, %d, %d, %d, %d, %.2f,", ++count, slot + 1, entry + 1, unit.iLV,
                  unit.XParts[ID_PARTS03].fLV);
  }
}

// --- Equipment ---

// Who was picked, now or earlier, keeps his suits and items: nothing is drawn for him.
bool HasOwnThings(const XMatch& match, int slot) {
  const XGameUploadDatas& kept = Registry().m_tGamePVPSavedID[slot];
  return match.rules.bOpponents &&
         (slot == match.iPicked || (!kept.strUserID.empty() && kept.iLoadedLeader != 0));
}

bool IsEquipped(const XMatch& match, int slot) {
  return !HasOwnThings(match, slot) && (match.IsPending(slot) || match.iGrade == 2);
}

// Each thing exists once in an army. 0: nothing is drawn.
template <size_t N>
int DrawThing(const XMatch& match, const XEquipmentKind& kind, bool (&taken)[N]) {
  constexpr int kChances[3] = {0, 5, 20};
  if (!Roll(kChances[match.iGrade])) return 0;
  const int thing = Draw(0, N);
  if (taken[thing]) return 0;
  taken[thing] = true;
  return kind.iFirst + thing;
}

void DrawSuitLevels(const XMatch& match, int slot) {
  constexpr int kChances[3] = {0, 30, 100}, kLeast[3] = {0, 1, 5};
  for (int suit = 0; suit < kSuitKind.iCount; ++suit) {
    int level = Roll(kChances[match.iGrade]) ? Draw(kLeast[match.iGrade], 12) : 0;
    const XGameEquipItems& own = Player(slot).tEquipItems[suit];
    if (Player(slot).iDownloaded != 0 && own.bBuy != 0 && own.iLV != 0) level = own.iLV;
    const XLevelCap cap = GetSuitCap(suit);
    Params().m_fVSSuitsLV[slot][suit] = static_cast<float>(std::min(level, cap.iBase + cap.iExtra));
  }
}

void Equip(const XMatch& match, int slot) {
  constexpr int kPilotChances[3] = {0, 5, 100}, kPilots[3] = {0, 0, 5};
  CXGameUIParams& params = Params();
  XGameGetSuits(&suits)[128] = params.m_XGameGetSuits[slot];
  Army army = GetArmy(slot);
  std::fill(std::begin(suits), std::end(suits), XGameGetSuits());
  for (XGameVSPlayer& unit : army) unit.iMechanicID = 0;
  if (match.GetFamily(slot) == kHeroes && army[kMachineHero].iLV != 0 &&
      Roll(kPilotChances[match.iGrade]))
    suits[kMachineHero].iPilotLV = Draw(kPilots[match.iGrade], 5);

  bool suitsTaken[20] = {}, walkersTaken[3] = {};
  for (int entry = 0; entry < match.GetUnitCount(kHeroes); ++entry) {
    XGameVSPlayer& unit = army[entry];
    if (unit.iLV == 0) continue;
    for (int place = 0; place < 2; ++place) {
      const int suit = DrawThing(match, kSuitKind, suitsTaken);
      const bool lacks = suit != 0 && Player(slot).iDownloaded != 0 &&
                         Player(slot).tEquipItems[suit - kSuitKind.iFirst].bBuy == 0;
      suits[entry].iSuitsID[place] = lacks ? 0 : suit;
    }
    if (unit.iType != kHeroes || unit.iLV < GetMechanicLevel(entry)) continue;
    const int walker = DrawThing(match, kMechanicKind, walkersTaken);
    if (walker == 0) continue;
    const int number = walker - kMechanicKind.iFirst;
    suits[entry].iMechanicSlot = unit.iMechanicID = walker;
    params.m_XGameVSMechanic[slot][number].iLV = Draw(0, std::max(GetMechanicCap(number).iBase, 1));
    platform::log("iMechanicSlot, mechanic %d, (%d), %d = %d", slot, entry + 1, 4, walker);
  }
  DrawSuitLevels(match, slot);
  match.scene.SetEnemySuitsLV(slot, slot + 1);
}

// --- Armies that would never come, for they are empty or too dear ---

constexpr int kStorePart = kToolMinerals - kFirstPart, kIncomePart = kToolIncome - kFirstPart;

// Minerals that a side holds once it has raised its store as far as it goes
float GetLargestStore(int slot, int family) {
  const XMineralRow& row = MineralRow(0);  // all are players
  XBattleGAS gas;
  SetFamilyStart(gas, family);
  const float levels = static_cast<float>(row.iLevels) +
                       static_cast<float>(Params().m_XGameVSBase[slot][kStorePart].iLV);
  return gas.fGASMax + row.fGASMax * levels * (levels + 1) / 2;
}

bool IsPayable(int slot, int entry, float store) {
  const XGameVSPlayer& unit = GetArmy(slot)[entry];
  const XProductionRow* row = unit.iLV != 0 ? FindProductionRow(unit.iObjectID) : nullptr;
  if (row == nullptr) return false;
  const float cost = row->fCost * (unit.XParts[ID_PARTS04].fLV != 0 ? 0.5f : 1);
  const XProductionRow* walker = FindSpecialUnitRow(unit.iMechanicID);
  return (walker != nullptr ? GetSpecialUnitCost(*walker, cost) : cost) <= store;
}

// The family's first unit is the cheapest. It goes on foot; devils need a larger store even so.
void AddPayableUnit(const XMatch& match, int slot) {
  const int family = match.GetFamily(slot);
  const float store = GetLargestStore(slot, family);
  for (int entry = 0; entry < kArmyEntries; ++entry)
    if (IsPayable(slot, entry, store)) return;
  XGameVSPlayer& first = GetArmy(slot)[0];
  if (first.iLV == 0)
    SetMatchUnit(first, family,
                 std::clamp(match.fBestLevel, 1.0f, GetHighestLevel(GetUnitCap(family, 0))));
  first.iObjectID = kUnitFamilies[family].iFirstObject;
  first.iMechanicID = Params().m_XGameGetSuits[slot][0].iMechanicSlot = 0;
  int& more = Params().m_XGameVSBase[slot][kStorePart].iLV;
  if (!IsPayable(slot, 0, store)) more = std::max(more, 1);
}

// Droids and devils enlarge their store several times before their first unit. Early in a career
// that took longer than the battle, so they earn faster there. Devils cost twice as much as droids.
void HastenFirstUnit(const XMatch& match, int slot) {
  constexpr int kLeastIncome[4] = {0, 8, 0, 12};  // by family
  int& income = Params().m_XGameVSBase[slot][kIncomePart].iLV;
  income = std::max(income, kLeastIncome[match.GetFamily(slot)]);
}

// --- Factory items. Those of the first enemy count for all ---

void DrawItem(int item, int chance) {
  if (!Roll(std::clamp(chance, 0, 100))) return;
  XGameBattleFactoryItem& entry = Params().m_XBattleFactoryItem[1][item - kFirstFactoryItem];
  entry.iLV = entry.bOwned = 1;
  platform::log("iFactoryRate, %d, %d", item - kFirstFactoryItem + 1, chance);
}

// The first enemy's own items go before drawn ones, against hard opponents also those of another
// one who was kept.
bool TakeKeptItems(const XMatch& match) {
  if (HasOwnThings(match, 1)) return true;
  if (match.iGrade < 2 || !match.rules.bOpponents) return false;
  for (int slot = 1; slot < kVSSlots; ++slot) {
    if (!HasKeptOpponent(slot) || match.IsPending(slot)) continue;
    Copy(Params().m_XBattleFactoryItemSaved[slot], Params().m_XBattleFactoryItem[1]);
    return true;
  }
  return match.iPicked != 0;
}

void DrawFactoryItems(const XMatch& match) {
  constexpr int kPairs[] = {kFactoryLife, kFactoryAttack, kFactorySkill, kFactoryDoubleGold};
  const bool kept = TakeKeptItems(match);  // by a first enemy who is kept, not by a new one
  for (int slot = 1; slot <= match.LastSlot(); ++slot) {
    XGameBattleFactoryItem(&items)[128] = Params().m_XBattleFactoryItem[slot];
    if (match.IsPending(slot) && !HasOwnThings(match, slot))
      std::fill(std::begin(items), std::end(items), XGameBattleFactoryItem());
  }
  const int base = match.Grade().iFactory;
  if (kept || base == 0) return;
  const bool hard = match.iGrade == 2;
  for (int slot = 1; slot <= match.LastSlot() && hard; ++slot)
    for (const int item : kPairs)
      if (match.IsPending(slot)) DrawItem(item, GetItemChance(item, base, 10, 10));
  if (!match.IsPending(1) || !match.rules.bDearItems) return;
  const int team = 2 * match.iTeam;
  for (int item = kFirstDearItem; item <= kLastFactoryItem; ++item) {
    const int chance = GetItemChance(item, base, 10 + team);
    DrawItem(item, hard ? 2 * chance + team : chance);
  }
}

}  // namespace

int GetItemChance(int item, int base, int more, int priceStep) {
  const bool own = Params().m_XBattleFactoryItem[0][item - kFirstFactoryItem].iLV != 0;
  const int chance = base + (own ? more : 0);
  const int price = GetItemPrice(item).iGems / priceStep;
  return std::max(chance - std::min(price, chance * 90 / 100), 0);
}

void DrawPowerUps(XGameVSPlayer& entry, int family, int unit, int grade) {
  constexpr int kLeast[3] = {0, 0, 10}, kSpread[3] = {5, 10, 20}, kHalfCost[3] = {25, 45, 60};
  for (int part = 0; part < 3; ++part)
    entry.XParts[part].fLV = std::min(static_cast<float>(Draw(kLeast[grade], kSpread[grade])),
                                      GetPowerUpCap(family, unit, part));
  entry.XParts[ID_PARTS04].fLV = Roll(Draw(kHalfCost[grade], 20)) && HasHalfCost(family, unit);
}

void CompleteTeams(XMatch& match) {
  for (int slot = 1; slot <= match.LastSlot(); ++slot) {
    if (!match.IsPending(slot)) continue;
    FillThinArmy(match, slot);
    DrawBase(match, slot);
  }
  for (const int slot : {1, 3, 5, 2, 4}) DrawRank(match, slot);
  SeatOpponents(match);
  for (int slot = 1; slot < kVSSlots; ++slot) SetTypes(slot);
  for (int slot = 1; slot <= match.LastSlot(); ++slot)
    if (IsEquipped(match, slot)) Equip(match, slot);
  for (int slot = 1; slot <= match.LastSlot(); ++slot) {
    AddPayableUnit(match, slot);
    HastenFirstUnit(match, slot);
  }
  DrawFactoryItems(match);
}
