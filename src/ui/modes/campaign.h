#pragma once

#include <memory>
#include <vector>

#include "platform/vectors.h"

class CXButton;
class CXCampaignBuildings;
class CXCampaignFxManager;
class XSheetList;

// The colony map.
struct XCampaignState {
  static constexpr int kBuildings = 118;

  int m_iUIBattleCampaign = 0;
  int m_iCampaignBattleStart = 0;
  CXCampaignBuildings* m_pSelectBuilding = nullptr;
  CXCampaignBuildings* m_pLastBuilding = nullptr;
  std::vector<std::unique_ptr<CXCampaignBuildings>> m_vCampaignBuildings;
  std::unique_ptr<CXButton[]> m_pXBuildingButton;
  // Sheets of the map, by place, and of the bosses who hold buildings, by id
  std::unique_ptr<XSheetList> m_vCampaignSheets, m_vCampaignEnemySheets;
  std::unique_ptr<CXCampaignFxManager> m_pCampaignFxManager;
  PVRTVec3 m_vCampaignScroll{0, 0, 0};
  static PVRTVec3 m_svCampaignMapPos;  // outlives the views

  // Money that counts up after a grant: gold, gems, black stones
  int m_iGetColonyBonusTick[3] = {};
  float m_fGetColonyBonus[3][3] = {};  // amount before, step, spare
  int m_iGetColonyBonusFlag[3] = {};
};
