#pragma once

#include "data/file_io.h"
#include "platform/clock.h"
#include "support/hub_test.h"
#include "ui/modes/campaign_buildings.h"

// A player in the hub who has found the colony's map.
class ColonyTest : public HubTest {
 protected:
  using Building = CXCampaignBuildings;
  static constexpr int kColonyButton = 270;

  void SetUp() override {
    HubTest::SetUp();
    EnterHub(30);
  }

  void OpenMap() {
    Tap(kColonyButton);
    game.steps(25);
    ASSERT_GT(scene().m_iUIBattleCampaign, 20);
  }

  static XCampaignSaveEntry& Saved(int building) {
    return GetSave<CXFileIOCampaignBuildings>()->m_XBuildings[0][building];
  }

  static Building* Find(int building) {
    for (const auto& entry : scene().m_vCampaignBuildings)
      if (entry->m_iBuildIndex == building) return entry.get();
    return nullptr;
  }

  void Conquer(int building, int state = 1) {
    XCampaignSaveEntry& saved = Saved(building);
    saved.iConquered = 1;
    saved.iState = state;
    saved.iStateTime = static_cast<int>(platform::now());
    saved.fEarnLV = 10;
    StoreSave<CXFileIOCampaignBuildings>();
  }

  // Brings a building as near to the middle as the map goes, and taps it.
  void Choose(int building) {
    const Building* found = Find(building);
    CXGameUIScene::m_svCampaignMapPos = {568 - static_cast<float>(found->m_XInfo.iMapX),
                                         320 - static_cast<float>(found->m_XInfo.iMapY), 0};
    game.steps(1);
    const PVRTVec2 pos = GetBuildingFrame(scene(), *found, false).vPos;
    platform::tap(pos.x, pos.y);
    game.steps(6);
  }

  // The panel's one button
  void Press() {
    platform::tap(665, 405);
    game.steps(3);
  }
};
