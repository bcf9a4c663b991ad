#include "ui/battle/battle_ui.h"

#include "app/systems.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/popup.h"
#include "ui/shop/shop.h"

CXRenderBattleUI::CXRenderBattleUI() = default;
CXRenderBattleUI::~CXRenderBattleUI() = default;

// While the root is being built the view's systems don't know it yet.
CXRenderBattleUI* GetBattleUI() {
  CXSystems* systems = CXSystems::GetInstPtr();
  return systems != nullptr ? systems->m_pXRenderBattleUI.get() : nullptr;
}

void CXRenderBattleUI::OnTransform() {}

void CXRenderBattleUI::OnRender2D() {}

int CXRenderBattleUI::OnLoadingTexture() { return 0; }

int CXRenderBattleUI::OnLoadObjects() { return 0; }

void CXRenderBattleUI::OnMove() {}

void CXRenderBattleUI::OnCheck() {}

void CXRenderBattleUI::OnDraw() {}

CXGameUIPopUp*CXRenderBattleUI::AddPopUp(std::unique_ptr<CXGameUIPopUp> /*popup*/) { return nullptr; }

bool CXRenderBattleUI::IsBlockedByPopUps() { return 0; }
