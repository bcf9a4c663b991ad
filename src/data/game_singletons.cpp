#include "data/game_singletons.h"

#include <algorithm>

#include "data/file_io.h"
#include "data/game_gift.h"
#include "data/game_params.h"
#include "data/object_names.h"
#include "data/unit_families.h"
#include "net/upload_datas.h"
#include "platform/log.h"

namespace {

// Price labels of the store by tier.
constexpr std::string_view c_strPrices[] = {
    "$ 0.99",  "$ 1.99",   "$ 2.99",  "$ 3.99",  "$ 4.99",  "$ 5.99",  "$ 6.99",  "$ 7.99",
    "$ 8.99",  "$ 9.99",   "$ 10.99", "$ 11.99", "$ 12.99", "$ 13.99", "$ 14.99", "$ 15.99",
    "$ 16.99", "$ 17.99",  "$ 18.99", "$ 19.99", "$ 20.99", "$ 21.99", "$ 22.99", "$ 23.99",
    "$ 24.99", "$ 25.99",  "$ 26.99", "$ 27.99", "$ 28.99", "$ 29.99", "$ 34.99", "$ 36.99",
    "$ 39.99", "$ 41.99",  "$ 44.99", "$ 49.99", "$ 54.99", "$ 56.99", "$ 59.99", "$ 61.99",
    "$ 99.99", "$ 124.99", "$ 249.99"};

int Find(const std::unordered_map<std::string_view, int>& map, std::string_view text) {
  const auto found = map.find(text);
  return found == map.end() ? 0 : found->second;
}

constexpr int NATION_NONE = 221;

}  // namespace

CXGameUISingletons::CXGameUISingletons()
    : m_tGamePVPUploadDatas(new XGameUploadDatas[6]), m_tGamePVPSavedID(new XGameUploadDatas[6]) {
  for (int slot = 0; slot < 6; ++slot) m_tGamePVPUploadDatas[slot].iNation = NATION_NONE;
  int id = 0;
  for (std::string_view name : c_strObjectNames) m_mapObjectNameID[name] = ++id;
  int tier = 0;
  for (std::string_view price : c_strPrices) m_mapInAppNameID[price] = tier++;
}

CXGameUISingletons::~CXGameUISingletons() { ReleaseGameUIGift(); }

int CXGameUISingletons::GetObjectNameID(std::string_view name) const {
  return Find(m_mapObjectNameID, name);
}

int CXGameUISingletons::GetInAppNameID(std::string_view label) const {
  return Find(m_mapInAppNameID, label);
}

void CXGameUISingletons::AddGameUIGift(int kind, int amount, int type) {
  auto gift = std::make_unique<XGameUIGift>();
  gift->m_iGiftUse = 1;
  gift->m_iGiftKind = kind;
  gift->m_iGiftAmount = amount;
  gift->m_iGiftType = type;
  m_pvXGameUIGift.push_back(std::move(gift));
}

void CXGameUISingletons::ReleaseGameUIGift() {
  platform::log("ReleaseGameUIGift, %d", static_cast<int>(m_pvXGameUIGift.size()));
  m_pvXGameUIGift.clear();
}

void CXGameUISingletons::SetGameAlertIcon() {
  const CXFileIOOptionsExt& options = *GetSave<CXFileIOOptionsExt>();
  if (options.m_iLobbyProgress == 0) return;

  const XPlayerLevelIO(&units)[8][128] = GetSave<CXFileIOGameExt>()->m_XPlayerLevelIO;
  const CXFileIOBattleShip& forts = *GetSave<CXFileIOBattleShip>();
  const XPlayerLevelIO(&ships)[256] = forts.m_XShipLevelIO;
  const bool hubIsNew = options.m_iStagePanelCount == 0;

  // A badge shows after two computations of a run at most.
  int badge = 0;
  const auto set = [&](int& flag, bool wanted) {
    int& count = m_iAlertCount[badge++];
    flag = wanted && ++count <= 2;
  };
  set(m_bAlertSuits, hubIsNew && GetSave<CXFileIOGameEquip>()->m_XGameEquipItems[0][19].bBuy == 0);
  set(m_bAlertHeroes,
      (hubIsNew || options.m_iLobbyProgress == 1) && units[kLevelHeroes][kHeroCount - 1].bBuy == 0);
  set(m_bAlertPlay, options.m_iStagePanelCount < 2);
  set(m_bAlertBattleShip, hubIsNew && ships[2].bBuy == 0);

  // The hint that the fort in use can learn to march comes as often as it takes, with the badge.
  m_bAlertBattleShipHint = options.m_iWeaponSlotHint == 0 && Params().GetClearedStages() >= 14 &&
                           ships[forts.m_iShipIndex].XParts[ID_PARTS05].fLV == 0;
  if (m_bAlertBattleShipHint) {
    m_bAlertBattleShip = 1;
    ++m_iAlertCount[badge];
  }
  ++badge;

  const XPlayerLevelIO* devils = units[kLevelDevils];
  set(m_bAlertDevils, options.m_iDevilsVisited == 0 &&
                          std::none_of(devils, devils + 14, [](const XPlayerLevelIO& devil) {
                            return devil.bBuy != 0;
                          }));
}

void CXGameUISingletons::SetGameCoupons(const std::string& /*text*/) {}
