#include "app/engine.h"

#include "app/game_in_buy.h"
#include "app/music.h"
#include "app/system_basic.h"
#include "app/view_battle.h"
#include "app/view_shells.h"
#include "data/game_params.h"
#include "data/game_player.h"
#include "data/game_singletons.h"
#include "data/play_type.h"
#include "data/state_loader.h"
#include "net/device_list.h"
#include "net/network.h"
#include "platform/picture.h"
#include "ui/battle/battle_sheets.h"

namespace {

constexpr int kBattleView = 3;

std::unique_ptr<CXViewEntry> MakeView(int id) {
  switch (id) {
    case 1: return std::make_unique<CXViewLogo>();
    case 2: return std::make_unique<CXViewTitle>();
    case 3: return std::make_unique<CXViewBattle>();
    case 4: return std::make_unique<CXViewWorldMap>();
    case 5: return std::make_unique<CXViewShop>();
    case 6: return std::make_unique<CXViewScene>();
    case 7: return std::make_unique<CXViewSelect>();
    default: return nullptr;
  }
}

}  // namespace

CXEngine::CXEngine() = default;

CXEngine::~CXEngine() {
  if (m_pViewEntry) {
    m_pViewEntry->SetViewID(0, 0);  // no view follows that would take over its sheets
    m_pViewEntry->Release();
    m_pViewEntry.reset();
  }
  Release();
}

void CXEngine::OnCreateNetwork() {
  m_pLayer->add(std::make_unique<CCNetwork>(), 0, CCNetwork::kTag);
}

// Each constructor may use what stands above it.
void CXEngine::Initialize() {
  ExpectFirstSheets();
  CXPoweredBy::Create<CXGameInBuy>();
  auto* basic = CXPoweredBy::Create<CXSystemBasic>();
  for (int kind = 0; kind < 4; ++kind) basic->Create(kind);
  CXPoweredBy::Create<CXGameUIParams>();
  CXPoweredBy::Create<CXGameUISingletons>();
  CXPoweredBy::Create<CXStateLoader>();
  CXPoweredBy::Create<CXMusic>();
  CXPoweredBy::Create<CXGameUIPlayer>();
  CXPoweredBy::Create<CXGameUIPlayType>();
  CreateView(kBattleView);
}

int CXEngine::CreateView(int id) {
  // Nothing of the old view may be left when the new one builds its own parts.
  auto view = MakeView(id);
  if (!view) return 0;
  view->m_vecOldTextures = platform::loadedTextures();
  if (m_pViewEntry) m_pViewEntry->Release();
  m_pViewEntry = std::move(view);
  m_pViewEntry->SetViewID(id, 0);
  m_pViewEntry->SetState(CXViewEntry::kLoading);
  m_pViewEntry->Initialize();
  return 1;
}

void CXEngine::Release() {
  CXPoweredBy::Release<CXGameInBuy>();
  CXPoweredBy::Release<CXSystemBasic>();
  CXPoweredBy::Release<CXGameUIParams>();
  CXPoweredBy::Release<CXGameUISingletons>();
  CXPoweredBy::Release<CXStateLoader>();
  CXPoweredBy::Release<CXMusic>();
  CXPoweredBy::Release<CXGameUIPlayer>();
  CXPoweredBy::Release<CXGameUIPlayType>();
  CXPoweredBy::Release<CXGameDeviceIDLoader>();
}

CXViewEntry* GetView() {
  auto* engine = CXEngine::GetInstPtr();
  return engine ? engine->m_pViewEntry.get() : nullptr;
}

CCNetwork* GetNetwork() {
  auto* engine = CXEngine::GetInstPtr();
  if (!engine || !engine->m_pLayer) return nullptr;
  return static_cast<CCNetwork*>(engine->m_pLayer->child(CCNetwork::kTag));
}
