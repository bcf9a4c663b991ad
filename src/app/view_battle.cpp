#include "app/view_battle.h"

#include <algorithm>

#include "app/engine.h"
#include "app/mouse.h"
#include "app/system_basic.h"
#include "app/systems.h"
#include "battle/objects/obj_manager.h"
#include "battle/objects/render_camera.h"
#include "data/file_io.h"
#include "data/game_params.h"
#include "data/game_singletons.h"
#include "net/network.h"
#include "net/open_url.h"
#include "net/requests.h"
#include "platform/unseen.h"
#include "render/font_manager.h"
#include "render/sprite.h"
#include "ui/battle/battle_sheets.h"
#include "ui/battle/battle_ui.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/hub_cover.h"
#include "ui/battle/overlays.h"
#include "ui/battle/scene.h"
#include "ui/widgets/shown_screen.h"

namespace {

constexpr float kTutorialHeroLevel = 27;  // up to it the tutorial may still run

CXRenderBattleUI& BattleUI() { return *CXSystems::GetInstPtr()->m_pXRenderBattleUI; }
CXRenderDebugTest& DebugTest() { return *CXSystems::GetInstPtr()->m_pXRenderDebugTest; }

bool NeedsTutorialMap() {
  const int hero = std::clamp(GetSave<CXFileIOGame>()->m_iLeadHero, 0, 127);
  const float level = GetSave<CXFileIOGameExt>()->m_XPlayerLevelIO[kLevelHeroes][hero].fLV;
  return level < kTutorialHeroLevel + 1 || CXGameUIParams::GetInstPtr()->GetCurrentStage() == 0;
}

}  // namespace

// The UI root is built before the world: its constructor reads the saves that the world asks for.
void CXViewBattle::Initialize() {
  CXViewEntry::Initialize();
  auto* systems = CXPoweredBy::Create<CXSystems>();
  systems->Create(CXSystems::kGames);
  systems->Create(CXSystems::kSurface);
  systems->Create(CXSystems::kMouse);
  systems->Create(CXSystems::kBattleUI);
  systems->Create(CXSystems::kDebugTest);
  CXGames& games = *systems->m_pXGames;
  games.Create(CXGames::kCamera);
  games.Create(CXGames::kMapLoader);
  games.Create(CXGames::kStateGlobal);
  games.Create(CXGames::kObjManager);
  if (NeedsTutorialMap()) games.Create(CXGames::kMapLoaderTutorial);
}

// m_iViewID is already the id of the view that follows. Another battle view takes over the sheets.
void CXViewBattle::Release() {
  if (GetViewID() != 3) {
    CXGames::ms_pXSprite = nullptr;
    BattleUI().m_pGameUINetWork = nullptr;
    CXGameUIParams::GetInstPtr()->m_pXGameUINetWork.reset();
  } else if (m_bResetSprite) {
    CXGames::ms_pXSprite = nullptr;
  }
  CXPoweredBy::Release<CXSystems>();
}

void CXViewBattle::OnLoadParams() {
  // A bank that has to be loaded itself has its own pictures read first.
  if (const CXSprite* bank = GetGames()->m_pXSprite; bank != nullptr && bank->m_bLoadingDone)
    ExpectBackground();
  CXFontManager& fonts = *GetFontManager();
  if (!fonts.m_bSendLoadParams) {
    fonts.m_bSendLoadParams = 1;
    XGameServerUpdate params;
    params.m_iSendMode = 1;
    if (auto* network = GetNetwork()) network->OnSend(kGetGameParams, &params);
  }
}

int CXViewBattle::OnLoadTexture() {
  BattleUI().OnLoadTexture();
  return 1;
}

int CXViewBattle::OnLoadingTexture() { return BattleUI().OnLoadingTexture() ? 1 : 0; }

int CXViewBattle::OnLoadObjects() {
  BattleUI().OnLoadObjects();
  return 1;
}

// Pause, tutorials and scripted scenes replace the normal frame. They leave out the fade, so a
// switch to another view waits for the next normal frame.
void CXViewBattle::OnRunning() {
  GetMouse()->SetScreen(GetShownScreen());
  CXGameUIParams::GetInstPtr()->OnGrantOfferwall();
  if (OnPause()) {
    SetPause();
  } else if (OnBattleTutorial() || OnBattleScene()) {
    SetTutorial();
  } else {
    CXViewEntry::OnRunning();
  }
}

int CXViewBattle::OnPause() {
  CXGameUIScene& scene = *GetGameUIScene();
  if (!scene.m_bPause) return 0;
  if (CXGameUISingletons::GetInstPtr()->m_iTutorial) {
    scene.OnMoveUIMiniShopTutorial();
    scene.OnDrawUIMiniShopPause();
    scene.OnDrawUIMiniShopTutorial();
  } else {
    scene.OnMoveUIMiniShop();
    if (!IsHubCovered(scene)) scene.OnDrawUIMiniShopPause();
    scene.OnDrawUIMiniShop();
  }
  BattleUI().OnCheckPopUp();
  return scene.m_bPause;  // the player may have resumed
}

void CXViewBattle::SetPause() {
  DebugTest().OnTransform();
  DebugTest().OnRender2D();
  IncCurTick();
}

// Both answer 1 while their overlay runs, and take a finished one away.
int CXViewBattle::OnBattleTutorial() {
  CXGameUIManager& manager = *GetGameUIManager();
  if (!manager.m_pXGameUIBattleTutorial) return 0;
  if (manager.m_pXGameUIBattleTutorial->IsEnable()) return 1;
  manager.OnDeleteBattleTutorial();
  return 0;
}

int CXViewBattle::OnBattleScene() {
  CXGameUIManager& manager = *GetGameUIManager();
  if (!manager.m_pXGameUIBattleScene) return 0;
  if (manager.m_pXGameUIBattleScene->IsEnable()) return 1;
  manager.OnDeleteBattleScene();
  return 0;
}

void CXViewBattle::SetTutorial() {
  CXObjManager& objects = *GetGames()->m_pXObjManagerTutorial;
  GetGames()->m_pXCameraTutorial->OnTransform();
  objects.OnTransform();
  BattleUI().OnTransform();
  DebugTest().OnTransform();

  objects.OnRender2D();
  BattleUI().OnRender2D();
  DebugTest().OnRender2D();
  objects.OBM_MessageProc();
  IncCurTick();
}

void CXViewBattle::OnTransform() {
  GetCamera()->OnTransform();
  GetObjManager()->OnTransform();
  BattleUI().OnTransform();
  DebugTest().OnTransform();
}

// Objects go on by their drawing, seen or not.
void CXViewBattle::OnRender2D() {
  const CXGameUIScene& scene = *GetGameUIScene();
  {
    const platform::Unseen covered(scene.m_iBattleTick == 0 && IsHubCovered(scene));
    GetObjManager()->OnRender2D();
  }
  BattleUI().OnRender2D();
  DebugTest().OnRender2D();
  GetObjManager()->OBM_MessageProc();
  BattleUI().IncCurTick();
}
