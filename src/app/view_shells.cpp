#include "app/view_shells.h"

#include "app/systems.h"

namespace {

CXRenderBaseUI& Controller() { return *CXSystems::GetInstPtr()->m_pXRenderShellUI; }
CXRenderDebugTest& DebugTest() { return *CXSystems::GetInstPtr()->m_pXRenderDebugTest; }

}  // namespace

CXViewLogo::CXViewLogo() : CXViewShell(CXSystems::kLogoUI) {}
CXViewTitle::CXViewTitle() : CXViewShell(CXSystems::kTitleUI) {}
CXViewWorldMap::CXViewWorldMap() : CXViewShell(CXSystems::kWorldMapUI) {}
CXViewShop::CXViewShop() : CXViewShell(CXSystems::kShopUI) {}
CXViewScene::CXViewScene() : CXViewShell(CXSystems::kSceneUI) {}
CXViewSelect::CXViewSelect() : CXViewShell(CXSystems::kSelectUI) {}

void CXViewShell::Initialize() {
  CXViewEntry::Initialize();
  auto* systems = CXPoweredBy::Create<CXSystems>();
  systems->Create(CXSystems::kGames);
  systems->Create(CXSystems::kSurface);
  systems->Create(CXSystems::kMouse);
  systems->Create(m_iController);
  systems->Create(CXSystems::kDebugTest);
  systems->m_pXGames->Create(CXGames::kStateGlobal);
}

void CXViewShop::Initialize() {
  CXViewShell::Initialize();
  GetGames()->Create(CXGames::kMapLoaderTutorial);
}

void CXViewShell::Release() { CXPoweredBy::Release<CXSystems>(); }

void CXViewShell::OnRunning() {
  if (!IsNextView()) SetNextViewID(3);
  CXViewEntry::OnRunning();
}

void CXViewShell::OnTransform() {
  Controller().OnTransform();
  DebugTest().OnTransform();
}

void CXViewShell::OnRender2D() {
  Controller().OnRender2D();
  DebugTest().OnRender2D();
  Controller().IncCurTick();
}

int CXViewShell::OnLoadTexture() { return Controller().OnLoadTexture(); }
int CXViewShell::OnLoadingTexture() { return Controller().OnLoadingTexture(); }
int CXViewShell::OnLoadObjects() { return Controller().OnLoadObjects(); }

CXRenderShopUI* GetShopUI() {
  const CXSystems* systems = CXSystems::GetInstPtr();
  return systems != nullptr ? dynamic_cast<CXRenderShopUI*>(systems->m_pXRenderShellUI.get())
                            : nullptr;
}
