#include "ui/modes/campaign_buildings.h"

#include <algorithm>
#include <cmath>

#include "data/file_io.h"
#include "data/game_gift.h"
#include "data/remaining_time.h"
#include "data/save_together.h"
#include "platform/clock.h"
#include "ui/battle/battle_ui.h"
#include "ui/shop/shop.h"

namespace {

// What a building without any level earns in half an hour
constexpr float kYield[3] = {1200, 20, 40};

// More for the harder kinds of battle
float GetBonus(int battleKind) {
  constexpr float kBonus[9] = {0, 0.2f, 0.4f, 0.2f, 0.1f, 0.05f, 0.05f, 0, 0.3f};
  return battleKind >= 0 && battleKind < 9 ? kBonus[battleKind] : 0;
}

// Saves may hold anything
float GetEarnLevel(const XCampaignSaveEntry& saved) {
  constexpr float kMost = 85;
  return saved.fEarnLV > 0 ? std::min(saved.fEarnLV, kMost) : 0;
}

int Now() { return static_cast<int>(platform::now()); }

}  // namespace

int CXCampaignBuildings::GetEnableEarn(float base, float factor, float level, int battleKind) {
  const float earned = base + factor * base * std::sqrt(level);
  return static_cast<int>(earned + earned * GetBonus(battleKind));
}

int CXCampaignBuildings::GetEnableCost(float base, float factor, float level) {
  return static_cast<int>(base + factor * base * level * level);
}

CXCampaignBuildings::CXCampaignBuildings(int building)
    : m_XInfo(c_XCampaignBuildings[building]),
      m_iBuildIndex(building),
      m_iBuildingLV(std::clamp(GetSaved().iLV, 0, kLevels - 1)),
      m_bConquered(GetSaved().iConquered != 0),
      m_iEarnKind(m_XInfo.iEarnKind) {}

XCampaignSaveEntry& CXCampaignBuildings::GetSaved() const {
  return GetSave<CXFileIOCampaignBuildings>()->m_XBuildings[0][m_iBuildIndex];
}

int CXCampaignBuildings::GetFamily() const {
  return HasShip() ? m_iEnemyFamily - kFirstShipFamily : m_iEnemyFamily;
}

// Also before it is conquered: what is promised is paid.
int CXCampaignBuildings::GetYield() const {
  constexpr int kConquered = 0;  // the kind of its battle, then
  const int base = GetEnableCost(kYield[m_iEarnKind], 0.001f, GetEarnLevel(GetSaved()));
  return GetEnableEarn(static_cast<float>(base), 0.1f, static_cast<float>(m_iBuildingLV),
                       kConquered);
}

int CXCampaignBuildings::GetUpgradePrice() const {
  const int base = GetEnableCost(100, 0.1f, GetEarnLevel(GetSaved()));
  return GetEnableCost(static_cast<float>(base), 0.1f, static_cast<float>(m_iBuildingLV));
}

int CXCampaignBuildings::GetFinishPrice() const {
  const int base = GetEnableEarn(10, 0.1f, GetEarnLevel(GetSaved()), m_iBattleKind);
  return GetEnableEarn(static_cast<float>(base), 0.1f, static_cast<float>(m_iBuildingLV),
                       m_iBattleKind);
}

int CXCampaignBuildings::GetUpgradeTime() const {
  return GetEnableCost(180, 0.1f, static_cast<float>(m_iBuildingLV));
}

CXCampaignLedger::~CXCampaignLedger() {
  const XSaveTogether together;
  if (m_bMoney) StoreSave<CXFileIOGame>();
  if (m_bStones) StoreSave<CXFileIOGameEquip>();
  if (m_bBuildings) StoreSave<CXFileIOCampaignBuildings>();
}

bool CXCampaignLedger::IsOver(int& start, int length) {
  if (StartNowIfAhead(start)) m_bBuildings = true;
  return GetRemainTime(start, length) == 0;
}

void CXCampaignLedger::EndProduction(const CXCampaignBuildings& building) {
  XCampaignSaveEntry& saved = building.GetSaved();
  if (saved.iState != kProducing || !IsOver(saved.iStateTime, kCycle)) return;
  saved.iState = kReady;
  m_bBuildings = true;
}

bool CXCampaignLedger::EndUpgrade(CXCampaignBuildings& building) {
  XCampaignSaveEntry& saved = building.GetSaved();
  if (saved.bUpgrade == 0 || !IsOver(saved.iUpgradeTime, building.GetUpgradeTime())) return false;
  RaiseLevel(building);
  return true;
}

bool CXCampaignLedger::IsReady(const CXCampaignBuildings& building) {
  const XCampaignSaveEntry& saved = building.GetSaved();
  return building.m_bConquered != 0 && saved.iState == kReady && saved.bUpgrade == 0;
}

bool CXCampaignLedger::CanUpgrade(const CXCampaignBuildings& building) {
  const XCampaignSaveEntry& saved = building.GetSaved();
  return building.m_bConquered != 0 && saved.iState == kProducing && saved.bUpgrade == 0 &&
         !building.IsFull();
}

int CXCampaignLedger::Collect(const CXCampaignBuildings& building) {
  const int amount = building.GetYield();
  GetBattleUI()->m_pGameUIShop->AddMoney(building.m_iEarnKind, static_cast<float>(amount));
  XCampaignSaveEntry& saved = building.GetSaved();
  saved.iState = kProducing;
  saved.iStateTime = Now();
  (building.m_iEarnKind == GIFT_BLACKSTONE ? m_bStones : m_bMoney) = true;
  m_bBuildings = true;
  return amount;
}

void CXCampaignLedger::StartUpgrade(CXCampaignBuildings& building) {
  GetSave<CXFileIOGame>()->m_fGold -= static_cast<float>(building.GetUpgradePrice());
  XCampaignSaveEntry& saved = building.GetSaved();
  saved.iUpgradeLV = building.m_iBuildingLV;
  saved.iUpgradeTime = Now();
  saved.bUpgrade = 1;
  m_bMoney = m_bBuildings = true;
}

void CXCampaignLedger::FinishUpgrade(CXCampaignBuildings& building) {
  GetSave<CXFileIOGame>()->m_fGems -= static_cast<float>(building.GetFinishPrice());
  m_bMoney = true;
  RaiseLevel(building);
}

void CXCampaignLedger::TakeLevelUp(CXCampaignBuildings& building) {
  building.GetSaved().bLevelUp = 0;
  m_bBuildings = true;
}

void CXCampaignLedger::RaiseLevel(CXCampaignBuildings& building) {
  XCampaignSaveEntry& saved = building.GetSaved();
  building.m_iBuildingLV = std::min(building.m_iBuildingLV + 1, CXCampaignBuildings::kLevels - 1);
  saved.iLV = building.m_iBuildingLV;
  saved.bUpgrade = 0;
  m_bBuildings = true;
}
