#pragma once

// A building of the colony map.
class CXCampaignBuildings {
 public:
  virtual ~CXCampaignBuildings() = default;

  int m_iBattleKind = 0;  // 0 to 8: team size and rules of its battle
};

// The effects that run over the colony map.
class CXCampaignFxManager {
 public:
  virtual ~CXCampaignFxManager() = default;
};
