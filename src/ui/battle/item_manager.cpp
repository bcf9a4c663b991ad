#include "ui/battle/item.h"

#include "app/mouse.h"

CXGameUIItemManager::~CXGameUIItemManager() { Release(); }

void CXGameUIItemManager::Release() {}

void CXGameUIItemManager::OnTransform() {}

void CXGameUIItemManager::OnRender2D() {}

void CXGameUIItemManager::OnMove() {}

void CXGameUIItemManager::OnDraw() {}

void CXGameUIItemManager::OnCheck() {}

CXGameUIItem*CXGameUIItemManager::Add(int /*side*/, int /*kind*/, float /*value*/) { return nullptr; }

void CXGameUIItemManager::OBM_SendDelObjMsg(CXGameUIItem* /*item*/) {}

void CXGameUIItemManager::OBM_MessageProc() {}

void CXGameUIItemManager::OBM_ListAddProc() {}

void CXGameUIItemManager::Erase(CXGameUIItem* /*item*/) {}
