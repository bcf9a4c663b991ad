#pragma once

// A building of the colony map.
class CXCampaignBuildings {
 public:
  virtual ~CXCampaignBuildings() = default;
};

// The effects that run over the colony map.
class CXCampaignFxManager {
 public:
  virtual ~CXCampaignFxManager() = default;
};
