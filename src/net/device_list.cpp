#include "net/device_list.h"

#include <algorithm>

#include "app/system_basic.h"
#include "app/system_files.h"
#include "data/game_params.h"
#include "net/network.h"
#include "net/text_groups.h"
#include "platform/log.h"
#include "ui/battle/battle_ui.h"

namespace {

constexpr const char* kFields = "\t\n\r/";  // a field may hold blanks

std::uint64_t Amount(int value) { return static_cast<std::uint64_t>(std::max(value, 0)); }

std::string Take(Tokens& tokens) {
  std::string text(tokens.Get());
  tokens.Next();
  return text;
}

template <class ReadGroup>
void ReadLists(Tokens& tokens, ReadGroup readGroup) {
  platform::log("#start \n\n");
  if (ReadGroups(tokens, readGroup)) platform::log("#end \n");
}

}  // namespace

CXGameDeviceIDLoader::CXGameDeviceIDLoader() {
  if (const auto text = GetSystemFiles()->Load("game_deviceid")) LoadGameDeviceID(*text);
}

// The text tells how many devices follow, but ends where it ends.
void CXGameDeviceIDLoader::LoadGameDeviceID(std::string_view text) {
  m_pXLoad.reset();
  Tokens tokens(text, kFields);
  ReadLists(tokens, [&] {
    if (tokens.IsEnd()) return false;
    m_pXLoad = std::make_unique<XGameDeviceIDLoad>();
    m_pXLoad->iReady = Params().m_iDeviceListed = tokens.Int();
    const int count = tokens.Int();
    platform::log("GameDeviceIDLoad.bEnable: %d ", m_pXLoad->iReady);
    platform::log("GameDeviceIDLoad.iTotal: %d ", count);
    m_pXLoad->uGems = Amount(tokens.Int());
    m_pXLoad->uGold = Amount(tokens.Int());
    tokens.Next();  // a third amount, given to nobody
    for (int i = 0; i < count && !tokens.IsEnd(); ++i)
      m_pXLoad->strDeviceID.push_back(Take(tokens));
    return true;
  });
}

CXGameNoticeLoader::CXGameNoticeLoader() {
  if (const auto text = GetSystemFiles()->Load("game_more01")) LoadGameMore01(*text);
}

void CXGameNoticeLoader::LoadGameMore01(std::string_view text) {
  m_pXMoreAdv.reset();
  Tokens tokens(text, kFields);
  ReadLists(tokens, [&] {
    if (tokens.IsEnd()) return false;
    m_pXMoreAdv = std::make_unique<XGameMoreAdv>();
    m_pXMoreAdv->bDraw = tokens.Int();
    const int count = tokens.Int();
    platform::log("GameMoreAdv.bDraw: %d ", m_pXMoreAdv->bDraw);
    platform::log("GameMoreAdv.iTotal: %d ", count);
    for (int i = 0; i < count && !tokens.IsEnd(); ++i) {
      std::string first = Take(tokens);
      m_pXMoreAdv->m_vecXMore.emplace_back(std::move(first), Take(tokens));
    }
    return true;
  });
}

bool CCNetwork::OnDownloadGameDeviceID(const std::string& text) {
  CXGameDeviceIDLoader* list = CXGameDeviceIDLoader::GetInstPtr();
  if (list == nullptr) return false;
  list->LoadGameDeviceID(text);
  if (CXRenderBattleUI* root = GetBattleUI()) root->OnNetLoadGameDeviceID();
  return true;
}

bool CCNetwork::OnDownloadGameMore01(const std::string& text) {
  CXGameNoticeLoader* list = CXGameNoticeLoader::GetInstPtr();
  if (list == nullptr) return false;
  list->LoadGameMore01(text);
  return true;
}
