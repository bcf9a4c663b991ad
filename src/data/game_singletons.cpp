#include "data/game_singletons.h"

#include "data/object_names.h"

CXGameUISingletons::CXGameUISingletons() {
  int id = 0;
  for (std::string_view name : c_strObjectNames) m_mapObjectNameID.emplace(name, ++id);
}

CXGameUISingletons::~CXGameUISingletons() = default;

int CXGameUISingletons::GetObjectNameID(std::string_view name) {
  auto found = m_mapObjectNameID.find(std::string(name));
  return found == m_mapObjectNameID.end() ? 0 : found->second;
}

int CXGameUISingletons::GetInAppNameID(std::string_view /*label*/) { return 0; }
void CXGameUISingletons::AddGameUIGift(int /*kind*/, int /*amount*/, int /*type*/) {}
void CXGameUISingletons::ReleaseGameUIGift() {}
void CXGameUISingletons::SetGameAlertIcon() {}
void CXGameUISingletons::SetGameCoupons(const std::string& /*text*/) {}
void CXGameUISingletons::CreateAcknowledged(const std::string& /*text*/) {}
void CXGameUISingletons::ResetAcknowledged() {}
