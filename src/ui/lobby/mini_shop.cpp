#include "ui/lobby/mini_shop.h"

#include "app/mouse.h"

CXGameUIBattleMiniShop::CXGameUIBattleMiniShop() : m_pButton(std::make_unique<CXButton[]>(kButtons)) {}
CXGameUIBattleMiniShop::~CXGameUIBattleMiniShop() = default;

void CXGameUIBattleMiniShop::OnTransform() {}

void CXGameUIBattleMiniShop::OnRender2D() {}

void CXGameUIBattleMiniShop::OnDraw() {}

void CXGameUIBattleMiniShop::OnMove() {}

void CXGameUIBattleMiniShop::OnCheck() {}

void CXGameUIBattleMiniShop::Initialize() {}

int CXGameUIBattleMiniShop::GetPlayerID(int /*base*/) const { return 0; }
