#include "ui/battle/overlays.h"

#include "app/mouse.h"
#include "app/systems.h"
#include "data/map_loader.h"
#include "render/geometry.h"
#include "render/render2d.h"

namespace {

void ReleaseOverlayMap() {
  const CXGames* games = GetGames();
  if (games != nullptr && games->m_pXMapLoaderTutorial) games->m_pXMapLoaderTutorial->Release();
}

// The overlay hides the field until the running step takes it away.
void DrawBlack() { CXRender2D::DrawRectFull({0, 0, 0, 1}); }

}  // namespace

CXGameUIBattleScene::~CXGameUIBattleScene() { Release(); }

void CXGameUIBattleScene::Release() {
  ResetAllObjects();
  CXGeometry::Reset();
}

void CXGameUIBattleScene::ResetAllObjects() { ReleaseOverlayMap(); }

void CXGameUIBattleScene::OnRender2D() {
  if (!IsEnable()) DrawBlack();
}

CXGameUIBattleTutorial::CXGameUIBattleTutorial() : m_pXButton(std::make_unique<CXButton>()) {}
CXGameUIBattleTutorial::~CXGameUIBattleTutorial() { Release(); }

void CXGameUIBattleTutorial::Release() {
  ResetAllObjects();
  CXGeometry::Reset();
}

void CXGameUIBattleTutorial::ResetAllObjects() { ReleaseOverlayMap(); }

void CXGameUIBattleTutorial::OnRender2D() {
  if (!IsEnable()) DrawBlack();
}
