#include "app/engine.h"
#include "app/view_entry.h"
#include "platform/log.h"
#include "ui/battle/scene.h"
#include "ui/lobby/elements/element_catalogue.h"
#include "ui/modes/campaign_buildings.h"

namespace {

// All that was earned comes in, also after a long absence.
void CollectAll(CXGameUIScene& scene) {
  CXCampaignLedger ledger;
  int flights = 0;
  for (int i = 0; i < XCampaignState::kBuildings; ++i) {
    CXCampaignBuildings building(i);
    ledger.EndProduction(building);
    ledger.EndUpgrade(building);
    if (!CXCampaignLedger::IsReady(building)) continue;
    const int kind = building.m_iEarnKind;
    const int amount = ledger.Collect(building);
    scene.m_iGetColonyBonusFlag[kind] = 1;
    if (flights < kMostFlights)
      scene.m_pCampaignFxManager->Fly(kind, GetElementPlace(kColonyButton));
    platform::log("2. OnCheckBattleCampaignBonus (%d) %d, %d, %d", ++flights, kind, amount, i);
  }
}

}  // namespace

void CountColonyMoney(CXGameUIScene& scene) {
  constexpr int kCountFrames = 30;
  for (int kind = 0; kind < 3; ++kind) {
    int& tick = scene.m_iGetColonyBonusTick[kind];
    if (tick == 0 || ++tick <= kCountFrames) continue;
    tick = scene.m_iGetColonyBonusFlag[kind] = 0;
  }
}

// The colony goes on earning while its map is closed.
void CXGameUIScene::OnMoveBattleColonyBonus() {
  if (GetView()->IsNextView() != 0) return;
  CountColonyMoney(*this);
  if (m_bPause != 0 || m_iBattleTick != 0) return;
  if (!m_pCampaignFxManager) {
    ResetGetColonyBonus();
    m_pCampaignFxManager = std::make_unique<CXCampaignFxManager>();
  }
  CollectAll(*this);
  m_pCampaignFxManager->OnTransform();
}

// The open map draws its effects itself.
void CXGameUIScene::OnDrawBattleColonyBonus() {
  if (m_bPause != 0 || m_iUIBattleCampaign != 0 || GetView()->IsNextView() != 0 ||
      m_iBattleTick != 0 || !m_pCampaignFxManager)
    return;
  m_pCampaignFxManager->OnRender2D();
}
